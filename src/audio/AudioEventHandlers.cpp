// Sounds of animated objects. Animations call the operations by name at chosen frames.

#include "audio/AudioManager.h"
#include "character/effects/GameplayEventHandler.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "creatures/birdboss/BirdBossComponent.h"
#include "presentation/animation/SimpleSpriteAnimator.h"

namespace Talvo {

// Its operations differ only in the target and in how the event is named, and all end in Play. A
// global event goes to the manager's own object, as does any event when m_SoundObject is not set.
class AudioEventHandler : public Component {
  COMPONENT(AudioEventHandler, Component);

 public:
  bool PlaySound = true;   // false: it is silent

  void PlayAudioEvent(const std::string& name) { Play(name, m_SoundObject); }
  void PlayAudioGlobalEvent(const std::string& name) { Play(name, nullptr); }
  void PlayAudioEventByIndex(int index) { PlayAudioEvent(EventAt(index)); }
  void PlayAudioGlobalEventByIndex(int index) { PlayAudioGlobalEvent(EventAt(index)); }

 private:
  // The flag is read only when a sound begins, so clearing it does not cut off one that already
  // plays.
  void Play(const std::string& name, SceneObject* target) {
    AudioManager* audio = MainManager::AudioManager();
    if (PlaySound && audio) audio->LaunchEventIfValid(name, target);
  }
  // An index outside the list gives "", which SoundId turns into no event, so nothing is posted.
  // With three Events, 0 to 2 are valid, while -1 and 3 stay silent.
  std::string EventAt(int index) const {
    return index >= 0 && index < static_cast<int>(Events.size()) ? Events[index] : "";
  }

  Ref<SceneObject> m_SoundObject;
  std::vector<std::string> Events;
};
FIELDS(AudioEventHandler, m_SoundObject, PlaySound, Events);
// Animations find these by name, so renaming a method here also means changing the animations that
// call it.
OPERATIONS(AudioEventHandler, PlayAudioEvent, PlayAudioGlobalEvent, PlayAudioEventByIndex, PlayAudioGlobalEventByIndex);

class BirdBossAudioEventHandler : public AudioEventHandler {
  COMPONENT(BirdBossAudioEventHandler, AudioEventHandler);

 public:
  void PlayScreamSound() {   // as long as the attack
    // A time of 0 or less plays nothing. The limits are inclusive: 2.5 takes Scream1_5s, 2.6 and
    // 3.5 take Scream3s, and 3.6 takes Scream4s.
    float time = BirdBossComponent::GetCurrentSituationScreamTime();
    if (time > 0) PlayAudioEvent(time <= 2.5f ? Scream1_5s : time <= 3.5f ? Scream3s : Scream4s);
  }
  void PlayDeathSound() { PlayAudioEvent("Play_SFX_BossBird_BellsDeath"); }

 private:
  std::string Scream1_5s, Scream3s, Scream4s;
};
FIELDS(BirdBossAudioEventHandler, Scream1_5s, Scream3s, Scream4s);
OPERATIONS(BirdBossAudioEventHandler, PlayScreamSound, PlayDeathSound);

// --- objects far from the girl are silent ------------------------------------------------------------------------

class BaseAudioEventHandlerEnabler : public Component {
  COMPONENT(BaseAudioEventHandlerEnabler, Component);

 public:
  // Silent until the first update has measured where she is, so nothing sounds from afar in
  // between.
  void OnStart() override { SetHandlersTo(false); }
  // Written in each frame, so a PlaySound set elsewhere on a listed handler lasts only until the
  // next update.
  void OnUpdate() override { SetHandlersTo(IsNear(Pivot->Position())); }

 protected:
  virtual bool IsNear(const Vector3& pivot) const = 0;

 private:
  void SetHandlersTo(bool playSound) {
    for (Ref<::Talvo::AudioEventHandler>& handler : AudioEventHandler)
      if (handler) handler->PlaySound = playSound;
  }

  // Bears the name of the class and hides it within this one, hence the ::Talvo:: wherever the
  // type is meant.
  std::vector<Ref<::Talvo::AudioEventHandler>> AudioEventHandler;
  Ref<SceneObject> Pivot;
};
FIELDS(BaseAudioEventHandlerEnabler, AudioEventHandler, Pivot);

class AudioEventHandlerBoxEnabler : public BaseAudioEventHandlerEnabler {
  COMPONENT(AudioEventHandlerBoxEnabler, BaseAudioEventHandlerEnabler);

 protected:
  // With the pivot at x 10, Offset.x 2 and Extents.x 3, the box spans x 9 to 15.
  bool IsNear(const Vector3& pivot) const override { return Utils::IsMainCharacterInsideBox(pivot + Offset, Extents); }

 private:
  Vector3 Offset;
  Vector2 Extents{1, 1};   // half of its size
};
FIELDS(AudioEventHandlerBoxEnabler, Offset, Extents);

class AudioEventHandlerDistanceEnabler : public BaseAudioEventHandlerEnabler {
  COMPONENT(AudioEventHandlerDistanceEnabler, BaseAudioEventHandlerEnabler);

 protected:
  // Strictly less, unlike AudioDistanceEventArea: at a distance of exactly 5 the test is 25 < 25,
  // and she is not near.
  bool IsNear(const Vector3& pivot) const override {
    return LengthSquared(Utils::MainCharacterPosition - pivot) < DistanceToEnable * DistanceToEnable;
  }

 private:
  float DistanceToEnable = 5;
};
FIELDS(AudioEventHandlerDistanceEnabler, DistanceToEnable);

// --- others ------------------------------------------------------------------------------------------------------

// On an object that plays the girl's animations: her sounds, on the ground that the animation names.
class BridgeGameplayEventHandler : public Component {
  COMPONENT(BridgeGameplayEventHandler, Component);

 public:
  // Kept until the next call, so an animation has to name the ground before the sound that needs
  // it. Before the first call it is Undefined.
  void BridgeSetCurrentMaterial(CustomMaterial material) { m_CurrentMaterial = material; }
  void BridgeTriggerSoundFX(GameplayEventHandler::FXType soundType) {
    m_BridgeHandler->TriggerSoundFX(soundType, m_CurrentMaterial);
  }
  void BridgeTriggerClothRustleSoundFX(GameplayEventHandler::ClothRustleSoundFX soundType) {
    m_BridgeHandler->TriggerClothRustleSoundFX(soundType);
  }

 private:
  Ref<GameplayEventHandler> m_BridgeHandler;
  CustomMaterial m_CurrentMaterial = CustomMaterial::Undefined;
};
FIELDS(BridgeGameplayEventHandler, m_BridgeHandler);
OPERATIONS(BridgeGameplayEventHandler, BridgeSetCurrentMaterial, BridgeTriggerSoundFX, BridgeTriggerClothRustleSoundFX);

// Sounds on chosen frames.
class AudioSimpleSpriteAnimator : public SimpleSpriteAnimator {
  COMPONENT(AudioSimpleSpriteAnimator, SimpleSpriteAnimator);

 public:
  struct AudioEvent {
    int AnimationIdx = 0, FrameIdx = 0;
    std::string Event;
    RECORD(AudioEvent);
  };

 private:
  // Every record is tested, so several with the same animation and frame all sound. Both indices
  // must match, and an unset m_AudioObject means the manager's own object.
  void OnFrameUpdated() override {
    AudioManager* audio = MainManager::AudioManager();
    for (const AudioEvent& event : m_AudioEvents)
      if (audio && event.AnimationIdx == m_CurrentIdx && event.FrameIdx == m_CurrentFrameIdx)
        audio->LaunchEventIfValid(event.Event, m_AudioObject);
  }

  std::vector<AudioEvent> m_AudioEvents;
  Ref<SceneObject> m_AudioObject;
};
FIELDS(AudioSimpleSpriteAnimator::AudioEvent, AnimationIdx, FrameIdx, Event);
FIELDS(AudioSimpleSpriteAnimator, m_AudioEvents, m_AudioObject);

}  // namespace Talvo
