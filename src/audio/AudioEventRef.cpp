/*
 * Reads a sound event's name from level data into the id it is posted by, and tells the engine
 * that name.
 */
#include "audio/AudioEventRef.h"

#include "audio/SoundIds.h"
#include "platform/sound/SoundEngine.h"

void platform::detail::Value<Talvo::AudioEventRef>::Read(Talvo::AudioEventRef& event, const Json& data,
                                                         ReadContext& context) {
  if (!data.IsString()) context.Fail("expected the name of a sound event");
  // The empty name is tested first, since IdOf would return its non-zero start value for it.
  event.m_Id = data.ToString().empty() ? 0 : Talvo::SoundIds::IdOf(data.ToString());
  if (event.IsValid()) SoundEngine::NameEvent(event.m_Id, data.ToString());
}

void platform::detail::Value<Talvo::AudioEventRef>::Write(const Talvo::AudioEventRef& event, Json& data) {
  data = Json(static_cast<double>(event.m_Id));
}
