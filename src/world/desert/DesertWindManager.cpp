/*
 * Runs the cycle of the desert gusts and switches what belongs to them: the wind areas, the storm,
 * the rumble and the sounds. OnUpdate watches one timer, and the Enter methods do the work of each
 * change. The timer started in EnterWait covers the wait and both announcements, and EnterWind
 * starts it anew for the gust. The current settings are the switch of the cycle: once they are
 * null, the next EnterWait or EnterWind ends in EnterDisabled. Areas add and remove themselves,
 * and followers elsewhere read the state.
 */
#include "world/desert/DesertWindManager.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/math/Random.h"
#include "world/desert/DesertStormComponent.h"

namespace Talvo {

FIELDS(DesertWindArea);
FIELDS(DesertWindManager::DesertWindSettings, WaitTime, WindTime);
FIELDS(DesertWindManager::DesertWindAudioEvent, PlayEvent, StopEvent);
FIELDS(DesertWindManager, m_AnticipationAudioEvents, m_WindAudioEvents, m_InifiniteWindAnticipationAudioEvent,
       m_InifiniteWindAudioEvent, m_FirstAnticipationTime, m_SecondAnticipationTime, m_Storm);

static void Post(SoundId event) {
  if (AudioManager* audio = MainManager::AudioManager()) audio->LaunchEventIfValid(event);
}

// --- the areas ---------------------------------------------------------------------------------------------------

void DesertWindArea::OnStart() {
  if (auto* manager = MainManager::GetGameplayManager<DesertWindManager>()) manager->RegisterWind(*this);
}
void DesertWindArea::OnDestroy() {
  // The manager is looked up again instead of kept, since it may be gone before the area is.
  if (auto* manager = MainManager::GetGameplayManager<DesertWindManager>()) manager->UnregisterWind(*this);
}
void DesertWindManager::RegisterWind(DesertWindArea& area) {
  m_Winds.push_back(&area);
  // An area that starts in the middle of a gust blows at once; in the other states it is switched
  // off until the next one.
  area.SetActive(m_CurrentState == State::Wind);
}
void DesertWindManager::UnregisterWind(DesertWindArea& area) {
  auto found = std::find(m_Winds.begin(), m_Winds.end(), &area);
  if (found != m_Winds.end()) m_Winds.erase(found);
}
void DesertWindManager::SwitchWinds(bool active) {
  for (DesertWindArea* wind : m_Winds)
    if (wind) wind->SetActive(active);
}

// --- the cycle ---------------------------------------------------------------------------------------------------

void DesertWindManager::OnUpdate() {
  switch (m_CurrentState) {
    case State::Disabled: break;
    case State::Wait:
      // With a WaitTime of 20 and the default times, the first announcement comes after 15
      // seconds, the second after 17 and the gust after 20. A WaitTime of 4 is below the first
      // limit, so that announcement comes at the next update.
      if (m_Timer.GetRemainingTime() <= m_FirstAnticipationTime) EnterFirstAnticipation();
      break;
    case State::FirstAnticipation:
      if (m_Timer.GetRemainingTime() <= m_SecondAnticipationTime) EnterSecondAnticipation();
      break;
    case State::SecondAnticipation:
      if (m_Timer.IsElapsed()) EnterWind();
      break;
    case State::Wind:
      if (m_Timer.IsElapsed()) EnterWait();
      break;
  }
}

void DesertWindManager::EnterDisabled(bool stopAmbianceSound) {
  StopStorm();
  SwitchWinds(false);
  if (CustomInputManager* input = MainManager::InputManager()) input->StopRumble();
  m_CurrentState = State::Disabled;
  m_Timer.Stop();
  // OnRegister passes false, as no gust of this manager has started that sound yet.
  if (stopAmbianceSound) Post(SoundIds::EVENTS::STOP_A_DESERT_WIND_SANDSTORM);
  Post(m_CurrentAnticipationAudioEvent.StopEvent);
  Post(m_CurrentWindAudioEvent.StopEvent);
}

void DesertWindManager::EnterWait() {
  Post(SoundIds::EVENTS::STOP_A_DESERT_WIND_SANDSTORM);
  if (CustomInputManager* input = MainManager::InputManager()) input->StopRumble();
  SwitchWinds(false);
  StopStorm();
  // The gust is undone above before the settings are checked, so this is also the way out for a
  // gust whose settings were withdrawn.
  if (!m_CurrentWindSettings) return EnterDisabled(true);
  // The choice has to come before the play event below, which posts the announcement picked here.
  ChooseSounds();
  m_Timer.Start(m_CurrentWindSettings->WaitTime);
  m_CurrentState = State::Wait;
  Post(m_CurrentAnticipationAudioEvent.PlayEvent);
}

void DesertWindManager::EnterFirstAnticipation() {
  m_CurrentState = State::FirstAnticipation;
  // By default the storm needs 4 seconds until its picture starts and this comes 5 seconds before
  // the gust, so the picture begins about 1 second ahead of it.
  if (m_Storm) m_Storm->StartStorm();
  ChooseSounds();
}

void DesertWindManager::EnterSecondAnticipation() {
  Post(m_CurrentWindAudioEvent.PlayEvent);
  m_CurrentState = State::SecondAnticipation;
}

void DesertWindManager::EnterWind() {
  constexpr int Rumble = 3;
  Post(SoundIds::EVENTS::PLAY_A_DESERT_WIND_SANDSTORM_START);
  if (CustomInputManager* input = MainManager::InputManager()) input->StartRumble(Rumble, 0, RumblePriority::High);
  SwitchWinds(true);
  // The settings may have been withdrawn during the announcements. EnterDisabled then undoes the
  // rumble, the sound and the areas started above, and State::Wind is not reached.
  if (!m_CurrentWindSettings) return EnterDisabled(true);
  const float duration = m_CurrentWindSettings->WindTime;
  // An endless gust has no duration, but the timer still runs because its elapsed time is read
  // when the settings change.
  if (duration < 0) m_Timer.Start();
  else m_Timer.Start(duration);
  m_CurrentState = State::Wind;
}

void DesertWindManager::StopStorm() {
  if (m_Storm && m_Storm->IsStartRequested()) m_Storm->StopStorm();
}

void DesertWindManager::ChooseSounds() {
  const bool endless = m_CurrentWindSettings && m_CurrentWindSettings->WindTime < 0;
  auto choose = [&](const std::vector<DesertWindAudioEvent>& events, const DesertWindAudioEvent& ofEndlessWind) {
    // An endless wind uses its own fixed sounds even if the lists are filled. For a normal gust an
    // empty list gives an empty event.
    if (endless || events.empty()) return endless ? ofEndlessWind : DesertWindAudioEvent();
    return events[static_cast<std::size_t>(Random::Shared().Range(0, static_cast<int>(events.size())))];
  };
  m_CurrentWindAudioEvent = choose(m_WindAudioEvents, m_InifiniteWindAudioEvent);
  m_CurrentAnticipationAudioEvent = choose(m_AnticipationAudioEvents, m_InifiniteWindAnticipationAudioEvent);
}

// --- what the story asks for -------------------------------------------------------------------------------------

void DesertWindManager::ActivateSettings(std::shared_ptr<const DesertWindSettings> settings) {
  // Pointers are compared, not values: another object with equal times counts as new settings.
  if (!settings || settings == m_CurrentWindSettings) return;
  const bool wasOff = !m_CurrentWindSettings;
  m_CurrentWindSettings = std::move(settings);
  // This also holds while a gust without settings is still blowing out: it is cut short and a new
  // wait begins.
  if (wasOff) return EnterWait();
  // The wait starts again in full. During the announcements the timer runs on, and the new
  // WindTime is read in EnterWind.
  if (m_CurrentState == State::Wait) m_Timer.Start(m_CurrentWindSettings->WaitTime);
  if (m_CurrentState != State::Wind) return;
  // The time already blown counts: a new WindTime of 8 after 5 seconds leaves 3, while one of 4
  // gives -1 and ends the gust. A negative WindTime ends it too, so an endless wind starts after a
  // wait.
  const float left = m_CurrentWindSettings->WindTime - m_Timer.GetElapsedTime();
  if (left >= 0) m_Timer.Start(left);
  else EnterWait();
}

void DesertWindManager::DeactivateCurrentSettings(const DesertWindAudioEvent* overrideWindAudioEvent) {
  constexpr float ShortestWind = 2;
  m_CurrentWindSettings = nullptr;
  // Replaced before any of the exits below, so the stop events they post are those of the given
  // sounds.
  if (overrideWindAudioEvent) m_CurrentWindAudioEvent = *overrideWindAudioEvent;
  if (m_CurrentState == State::Wait) return EnterDisabled(true);
  if (m_CurrentState != State::Wind) {   // the announcement runs out, and ends the cycle
    StopStorm();
    return Post(m_CurrentWindAudioEvent.StopEvent);
  }
  const float elapsed = m_Timer.GetElapsedTime();
  // A gust lasts at least 2 seconds: stopped after 0.5, it gets 1.5 more, and EnterWait then finds
  // no settings and disables the cycle.
  if (elapsed > ShortestWind) EnterWait();
  else m_Timer.Start(ShortestWind - elapsed);
}

void DesertWindManager::OnUnregister() {
  if (m_CurrentState != State::Disabled) EnterDisabled(true);
}

}  // namespace Talvo
