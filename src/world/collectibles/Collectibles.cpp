// The hidden things that the girl may find, and what shows them later.

#include "audio/AudioManager.h"
#include "core/boot/MainManager.h"
#include "core/time/ReversibleFade.h"
#include "core/triggers/CharacterTrigger.h"
#include "input/Rumble.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/ParticleSystem.h"
#include "save/progress/PlayerProgressionManager.h"
#include "world/triggers/SpriteAlphas.h"

namespace Talvo {

using CollectibleID = PlayerProgressionManager::CollectibleID;

// Without a progression manager the answer is no, so a collectible then shows as untaken and a
// sign keeps its first sprite.
static bool HasCollectible(CollectibleID id) {
  const PlayerProgressionManager* progression = MainManager::PlayerProgression();
  return progression && progression->HasCollectible(id);
}

// Taken once; later it is found emptied.
class CollectibleComponent : public Component {
  COMPONENT(CollectibleComponent, Component);

 public:
  // The progress decides the look at creation: one that was taken earlier goes straight to its
  // emptied state, and its idle particles are not started.
  void OnCreate() override {
    m_Collected = HasCollectible(m_CollectibleID);
    if (m_Collected) Play("Collectible_Collected");
    else if (IdleParticle) IdleParticle->Play();
  }
  void OnTriggerEnter(Collider&) override {
    PlayerProgressionManager* progression = MainManager::PlayerProgression();
    // Without a progression manager the touch is dropped before anything changes, so a later touch
    // can still take the collectible.
    if (m_Collected || !progression) return;
    // Set before the rest, so that a second collider or a second visit ends at the check above and
    // nothing is taken or played twice.
    m_Collected = true;
    progression->TakeCollectible(m_CollectibleID, m_SaveGame);
    Play("Collectible_Contact");
    if (IdleParticle) IdleParticle->Stop();
    if (CollectedParticle1) CollectedParticle1->Play();
    if (CollectedParticle2) CollectedParticle2->Play();
    AudioManager::Post(CollectedAudioEvent);
    RumbleSettings{.Duration = 0.75f, .Intensity = 2, .RumblePriority = RumblePriority::High}.Execute();
  }

 private:
  void Play(NameId state) {
    if (m_Animator) m_Animator->Play(state);
  }

  Ref<Animator> m_Animator;
  CollectibleID m_CollectibleID = CollectibleID::Invalid;
  bool m_SaveGame = true;               // the progress too
  Ref<ParticleSystem> IdleParticle, CollectedParticle1, CollectedParticle2;
  AudioEventRef CollectedAudioEvent;
  bool m_Collected = false;
};
FIELDS(CollectibleComponent, m_Animator, m_CollectibleID, m_SaveGame, IdleParticle, CollectedParticle1,
       CollectedParticle2, CollectedAudioEvent);

// A sign that changes for good once the collectible is saved.
class CollectibleSpriteSwitch : public Component {
  COMPONENT(CollectibleSpriteSwitch, Component);

 public:
  void OnStart() override { Refresh(); }
  // The collectible may be taken after this sign has started, so a touch looks at the progress
  // again.
  void OnTriggerEnter(Collider&) override { Refresh(); }

 private:
  void Refresh() {
    // This goes one way: the first sprite is not kept, and later refreshes set the same new sprite
    // again.
    if (m_SelfRenderer && HasCollectible(m_CollectibleID)) m_SelfRenderer->sprite = m_CollectedSprite;
  }

  CollectibleID m_CollectibleID = CollectibleID::Invalid;
  Ref<SpriteRenderer> m_SelfRenderer;
  std::shared_ptr<Sprite> m_CollectedSprite;
};
FIELDS(CollectibleSpriteSwitch, m_CollectibleID, m_SelfRenderer, m_CollectedSprite);

// The room of the collection: what covers it fades while she is inside.
class CollectibleSecretChamber : public MainCharacterTrigger {
  COMPONENT(CollectibleSecretChamber, MainCharacterTrigger);

 public:
  void OnUpdate() override {
    if (!m_Fade.Update()) return;
    // The cover is the inverse of the fade: at a fade value of 0.25 the sprites have an alpha of
    // 0.75.
    SetAlphas(SpritesToFade, {}, 1 - m_Fade.Value());
    // Past this line the fade has run back to closed. Hiding the object or stopping the particles
    // any earlier would be seen through the half-transparent cover.
    if (m_Fade.IsFading() || m_Fade.IsOn()) return;
    if (ObjectToShowOnEntry) ObjectToShowOnEntry->SetActive(false);
    if (AllCollectiblesParticleSystem) AllCollectiblesParticleSystem->Stop();
  }

 protected:
  void OnEnterTrigger(SceneObject&) override {
    // Shown before the fade starts, so that on a first entry it is already there when the cover
    // begins to thin.
    if (ObjectToShowOnEntry) ObjectToShowOnEntry->SetActive(true);
    m_Fade.Start(true, FadeTime);
    const PlayerProgressionManager* progression = MainManager::PlayerProgression();
    if (AllCollectiblesParticleSystem && progression && progression->HasAllCollectibles())
      AllCollectiblesParticleSystem->Play();
  }
  // Leaving just turns the fade round. The hiding waits for OnUpdate, so a quick return finds the
  // object still active.
  void OnExitTrigger(SceneObject&) override { m_Fade.Start(false, FadeTime); }

 private:
  Ref<SceneObject> ObjectToShowOnEntry;
  std::vector<Ref<SpriteRenderer>> SpritesToFade;
  float FadeTime = 4;                   // seconds
  Ref<ParticleSystem> AllCollectiblesParticleSystem;
  ReversibleFade m_Fade;                // on: open
};
FIELDS(CollectibleSecretChamber, ObjectToShowOnEntry, SpritesToFade, FadeTime, AllCollectiblesParticleSystem);

}  // namespace Talvo
