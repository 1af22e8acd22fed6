/*
 * Passes the game's requests for events, parameters, states and banks on to the sound engine.
 * Events launched without a target sound on the manager's own object, and an event id of 0 is
 * dropped before it reaches the engine. Activated echoes are kept in one list: a change goes at
 * once to the girl's emitter and to the manager's object, while another emitter receives the list
 * when an event is launched on it. The end of a game empties that list.
 */
#include "audio/AudioManager.h"

#include <algorithm>

#include "audio/SoundIds.h"
#include "character/CharacterComponent.h"
#include "character/effects/CharacterAudio.h"
#include "core/boot/MainManager.h"

namespace Talvo {

FIELDS(AudioManager);

using namespace SoundIds;

constexpr std::size_t MostEnvironments = 4;

// 0.25 seconds become 250; a product beyond the range of int is held at its limit.
static int ToMilliseconds(float seconds) { return ToIntSaturated(seconds * 1000); }

// Without the test an empty name would be hashed to a non-zero id, and the checks for
// INVALID_EVENT_ID would let it through.
SoundId::SoundId(std::string_view name) : value(name.empty() ? 0 : IdOf(name)) {}

// --- events ------------------------------------------------------------------------------------------------------

std::uint32_t AudioManager::Post(SoundId event, SceneObject* target) {
  AudioManager* audio = MainManager::AudioManager();
  return audio ? audio->LaunchEventIfValid(event, target) : INVALID_INSTANCE_ID;
}

std::uint32_t AudioManager::LaunchEventIfValid(SoundId event, SceneObject* target, SoundCallback callback) {
  if (event.value == INVALID_EVENT_ID) return INVALID_INSTANCE_ID;
  SceneObject& emitter = target ? *target : Object();
  // The manager and the girl have had the echoes since these began; others take them when they sound.
  if (!m_ActiveEnvironments.empty() && &emitter != &Object() && &emitter != CharacterEmitter())
    UpdateObjectAuxValues(emitter);
  return SoundEngine::Post(event.value, emitter, std::move(callback));
}

void AudioManager::StopEvent(SoundId event, float fadeOut) {
  if (event.value != INVALID_EVENT_ID) SoundEngine::Stop(event.value, Object(), ToMilliseconds(fadeOut));
}

// Takes the id by reference and clears it, so a second call with the same variable does nothing.
void AudioManager::StopEventInstance(std::uint32_t& playingId, float fadeOut) {
  if (playingId == INVALID_INSTANCE_ID) return;
  SoundEngine::StopPlaying(playingId, ToMilliseconds(fadeOut));
  playingId = INVALID_INSTANCE_ID;
}

void AudioManager::CancelEventCallback(std::uint32_t playingId) { SoundEngine::CancelCallback(playingId); }

// --- what sounds depend on ---------------------------------------------------------------------------------------

void AudioManager::SetRTPCValue(SoundId parameter, float value, SceneObject& target, int changeTimeInMs) {
  SoundEngine::SetParameter(parameter.value, value, &target, changeTimeInMs);
}
void AudioManager::SetGlobalRTPCValue(SoundId parameter, float value) {
  SoundEngine::SetParameter(parameter.value, value, nullptr);
}

void AudioManager::SetState(SoundId group, SoundId state) { SoundEngine::SetState(group.value, state.value); }

void AudioManager::SetSwitch(SoundId group, SoundId state, SceneObject& target) {
  SoundEngine::SetSwitch(group.value, state.value, target);
}

void AudioManager::ActivateEnvironment(std::uint32_t bus) {
  // A bus that is listed already keeps its place, which matters because only the earliest four are
  // heard.
  if (std::ranges::find(m_ActiveEnvironments, bus) != m_ActiveEnvironments.end()) return;
  m_ActiveEnvironments.push_back(bus);
  RebuildAuxSendList();
}

void AudioManager::DeactivateEnvironment(std::uint32_t bus) {
  std::erase(m_ActiveEnvironments, bus);
  RebuildAuxSendList();
}

std::span<const std::uint32_t> AudioManager::HeardEnvironments() const {
  // With six active, the first four are sent; when one of those is deactivated, the fifth moves
  // up. The span points into the vector, so it must be used before the list changes.
  return std::span(m_ActiveEnvironments).first(std::min(m_ActiveEnvironments.size(), MostEnvironments));
}

void AudioManager::UpdateObjectAuxValues(SceneObject& emitter) { SoundEngine::SetReverbs(emitter, HeardEnvironments()); }

void AudioManager::RebuildAuxSendList() {
  if (SceneObject* girl = CharacterEmitter()) UpdateObjectAuxValues(*girl);
  UpdateObjectAuxValues(Object());
}

// Looked up at each use and not stored, so the answer fits the present character. It is null while
// there is no character or she has no audio part.
SceneObject* AudioManager::CharacterEmitter() const {
  CharacterComponent* character = MainManager::MainCharacter();
  CharacterAudio* audio = character ? character->Audio() : nullptr;
  return audio ? &audio->Object() : nullptr;
}

// --- banks -------------------------------------------------------------------------------------------------------

void AudioManager::LoadBank(const std::string& bankName) {
  if (!bankName.empty()) SoundEngine::LoadBank(bankName);
}
void AudioManager::LoadBankAsync(const std::string& bankName, std::function<void()> done) {
  if (!bankName.empty()) SoundEngine::LoadBankAsync(bankName, std::move(done));
}
void AudioManager::UnloadBank(const std::string& bankName) {
  if (!bankName.empty()) SoundEngine::UnloadBank(bankName);
}

// --- the whole game ----------------------------------------------------------------------------------------------

void AudioManager::SetMuteAll(MuteAllType muteType) {
  using Mute = STATES::ST_MIXER_MUTEALL;
  // MuteAll, UnmuteAll and KeepHUD set the same group, each replacing the last. MuteAll_FromMenu
  // leaves that group alone and only posts an event.
  switch (muteType) {
    case MuteAllType::MuteAll:
      SetState(Mute::GROUP, Mute::STATE::ST_MIXER_MUTEALL_ACTIVATE);
      LaunchEventIfValid(EVENTS::STOP_ALL_GAME);
      break;
    case MuteAllType::UnmuteAll: SetState(Mute::GROUP, Mute::STATE::ST_MIXER_MUTEALL_OFF); break;
    case MuteAllType::KeepHUD: SetState(Mute::GROUP, Mute::STATE::ST_MIXER_MUTEALL_KEEPHUD); break;
    case MuteAllType::MuteAll_FromMenu: LaunchEventIfValid(EVENTS::STOP_ALL_GAME_FADE); break;
  }
}

void AudioManager::Pause() { LaunchEventIfValid(EVENTS::PAUSE_GAME); }
void AudioManager::Resume() { LaunchEventIfValid(EVENTS::RESUME_GAME); }
void AudioManager::PauseOnApplet() { LaunchEventIfValid(EVENTS::PAUSE_GAME_ONAPPLET); }
void AudioManager::ResumeOnApplet() { LaunchEventIfValid(EVENTS::RESUME_GAME_ONAPPLET); }

void AudioManager::OnGameEnded() {
  SetMuteAll(MuteAllType::MuteAll_FromMenu);
  SoundEngine::ResetStates();
  // Cleared before the rebuild, which then hands an empty list to the girl and the manager;
  // without that both would keep their last echoes.
  m_ActiveEnvironments.clear();
  RebuildAuxSendList();
}

void AudioManager::OnResetGame() {
  SetState(STATES::ST_KODAMA_MUTE::GROUP, STATES::ST_KODAMA_MUTE::STATE::ST_KODAMA_MUTE_OFF);
}

}  // namespace Talvo
