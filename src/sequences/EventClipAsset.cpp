/*
 * Turns the timeline's bare times into start, update and end calls by comparing each time with the
 * one before, which OnPlay sets to Never so that the first counts as coming from outside.
 */
#include "sequences/EventClipAsset.h"

namespace Talvo {

FIELDS(EventClipAsset);
FIELDS(EventTrackAsset);

void EventClipAsset::OnPlay() {
  m_LastTime = Never;
  IsActive = false;
}

void EventClipAsset::OnTime(double time) {
  double last = std::exchange(m_LastTime, time);
  bool isInside = start <= time && time < End();
  bool isPast = time >= End();
  if (isInside && (last < start || last >= End())) OnStart();
  if (isPast && last < End()) OnEnd(time);
  if (isPast && last == Never) OnInstantEnd();
  if (IsActive) OnUpdate(time - start);
}

void EventClipAsset::OnStop() {
  if (IsActive) OnEnd(Never);
}

}  // namespace Talvo
