#pragma once
// The way to every sound. The manager stands on an object of the camera; what is posted without a target sounds there.
//
//   AudioManager::Post(SoundIds::EVENTS::PLAY_HUD_POSITIVE);
//   MainManager::AudioManager()->SetState("ST_Ending", "ST_Ending_Activate");

#include <string_view>

#include "audio/AudioEventRef.h"
#include "core/boot/IGameListener.h"
#include "platform/sound/SoundEngine.h"

namespace Talvo {

// What the sound project names: one of the SoundIds, an event of level data, or the name itself in any case.
struct SoundId {
  std::uint32_t value;
  SoundId(std::uint32_t id) : value(id) {}
  SoundId(const AudioEventRef& event) : value(event.Id()) {}
  SoundId(std::string_view name);                                // "" is none
  SoundId(const std::string& name) : SoundId(std::string_view(name)) {}
  SoundId(const char* name) : SoundId(std::string_view(name)) {}
};

class AudioManager : public Component, public IGameListener {
  COMPONENT(AudioManager, Component);

 public:
  static constexpr std::uint32_t INVALID_EVENT_ID = 0;
  static constexpr std::uint32_t INVALID_INSTANCE_ID = 0;        // nothing plays
  static constexpr std::uint32_t DEFAULT_SWITCH_ID = 0;

  // --- events: the answer names what plays ---
  static std::uint32_t Post(SoundId event, SceneObject* target = nullptr);   // by the game's manager, if there is one
  std::uint32_t LaunchEventIfValid(SoundId event, SceneObject* target = nullptr, SoundCallback callback = {});
  void StopEvent(SoundId event, float fadeOut);                  // what sounds on the manager's own object
  void StopEventInstance(std::uint32_t& playingId, float fadeOut);   // the caller's id becomes none
  void CancelEventCallback(std::uint32_t playingId);             // the sound goes on

  // --- what sounds depend on ---
  void SetRTPCValue(SoundId parameter, float value) { SetRTPCValue(parameter, value, Object()); }
  void SetRTPCValue(SoundId parameter, float value, SceneObject& target, int changeTimeInMs = 0);
  void SetGlobalRTPCValue(SoundId parameter, float value);       // for whatever has no value of its own
  void SetState(SoundId group, SoundId state);
  void SetSwitch(SoundId group, SoundId state, SceneObject& target);

  // Areas with an echo of their own. The first four that are active are heard.
  void ActivateEnvironment(std::uint32_t bus);
  void DeactivateEnvironment(std::uint32_t bus);
  void UpdateObjectAuxValues(SceneObject& emitter);              // it is heard with the present echoes

  // --- banks: each load needs its unload; "" is no bank ---
  void LoadBank(const std::string& bankName);
  void LoadBankAsync(const std::string& bankName, std::function<void()> done = {});
  void UnloadBank(const std::string& bankName);

  // --- the whole game ---
  NESTED_ENUM_TABLE(MuteAllType, MuteAll = 0, UnmuteAll = 1, KeepHUD = 2, MuteAll_FromMenu = 3);
  void SetMuteAll(MuteAllType muteType);
  void Pause();
  void Resume();
  void PauseOnApplet();
  void ResumeOnApplet();
  void Suspend() { SoundEngine::Suspend(); }
  void WakeupFromSuspend() { SoundEngine::Wakeup(); }
  void OnResetGame();
  void OnGameEnded() override;                                   // nothing of it is heard any more

 private:
  std::span<const std::uint32_t> HeardEnvironments() const;
  void RebuildAuxSendList();
  SceneObject* CharacterEmitter() const;

  std::vector<std::uint32_t> m_ActiveEnvironments;               // by activation
};

}  // namespace Talvo
