/*
 * Turns a request for a vibration level into calls on the motors of each joystick. A request with
 * a delay waits in a single slot until UpdateRumble finds its timer elapsed and hands it to
 * StartRumble, which checks the settings, the level and the priority before it drives the pads.
 * Levels are looked up in the table that UpdateSettings copied last; that table starts empty, and
 * an empty table drops each request.
 */
#include "input/Rumble.h"

#include "core/boot/ConfigurationManager.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"

namespace Talvo {

FIELDS(Rumble, PS4Settings, SwitchSettings, XboxSettings, PS4Delay, SwitchDelay, XboxDelay);
FIELDS(RumbleSettings, Duration, Intensity, RumblePriority);

void Rumble::UpdateSettings(ControllerType type) {
  switch (type) {
    case ControllerType::Switch: CurrentSettings = SwitchSettings, CurrentDelay = SwitchDelay; break;
    case ControllerType::PS4: CurrentSettings = PS4Settings, CurrentDelay = PS4Delay; break;
    default: CurrentSettings = XboxSettings, CurrentDelay = XboxDelay; break;
  }
}

float Rumble::GetIntensity(int level) const {
  // A negative level turns into a huge unsigned number, so this one comparison rejects it too: -1
  // gives 0.
  auto i = static_cast<std::size_t>(level);
  return i < CurrentSettings.size() ? CurrentSettings[i] : 0;
}

void RumbleSettings::Execute() const {
  if (CustomInputManager* input = MainManager::InputManager()) input->StartRumble(Intensity, Duration, RumblePriority);
}

// --- the input manager's side ----------------------------------------------------------------------------------

void CustomInputManager::StartRumble(int level, float duration, RumblePriority priority) {
  const ConfigurationManager* settings = MainManager::ConfigurationManager();
  // Without a configuration manager vibration counts as allowed.
  if (settings && !settings->PadVibration) return;
  if (level < 0 || level >= static_cast<int>(Rumble.CurrentSettings.size())) return;
  // Only a lower priority is refused; an equal one replaces the rumble that is playing.
  if (priority < CurrentRumblePriority()) return;
  m_CurrentRumblePriority = priority;
  const float motorLevel = Rumble.GetIntensity(level);
  // At most two motors of a pad are driven, both at the same level, and a negative duration is
  // passed on as 0.
  for (const auto& joystick : InputPlayer::Get().joysticks)
    for (int motor = 0; motor < Min(joystick->motors, 2); ++motor)
      joystick->Vibrate(motor, motorLevel, Max(duration, 0.0f));
}

void CustomInputManager::StartRumbleWithDelay(int level, float duration, RumblePriority priority) {
  // A later request overwrites one that is still waiting.
  m_RumbleRequestData = {level, duration, priority};
  m_RumbleRequestTimer.Start(Rumble.CurrentDelay);
}

void CustomInputManager::UpdateRumble() {
  if (!m_RumbleRequestTimer.IsElapsed()) return;
  // Stopped first, so that one request starts one rumble and not another on each later call.
  m_RumbleRequestTimer.Stop();
  StartRumble(m_RumbleRequestData.Intensity, m_RumbleRequestData.Duration, m_RumbleRequestData.Priority);
}

void CustomInputManager::StopRumble() {
  if (!InputPlayer::Get().isReady) return;
  for (const auto& joystick : InputPlayer::Get().joysticks)
    if (joystick->motors > 0) joystick->StopVibration();
}

float CustomInputManager::GetRumbleIntensity() const {
  const InputPlayer& player = InputPlayer::Get();
  // -1 means that there is no pad to ask, which 0 could not tell from a motor at rest.
  return player.isReady && !player.joysticks.empty() ? player.joysticks.front()->LeftMotorLevel() : -1;
}

RumblePriority CustomInputManager::CurrentRumblePriority() {
  // The priority falls back here, when it is asked for, and not at the moment a rumble ends.
  if (!IsPlayingRumble()) m_CurrentRumblePriority = RumblePriority::Low;
  return m_CurrentRumblePriority;
}

bool CustomInputManager::HasPS4ControllerAttached() const {
  for (const auto& joystick : InputPlayer::Get().joysticks)
    if (joystick->hasLight) return true;
  return false;
}

void CustomInputManager::SetControllerLight(const Color& color) {
  for (const auto& joystick : InputPlayer::Get().joysticks)
    if (joystick->hasLight) joystick->SetLight(color);
}

}  // namespace Talvo
