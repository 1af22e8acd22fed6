// Places that give the girl fireflies or depend on those that she has.

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "character/CharacterComponent.h"
#include "core/boot/MainManager.h"
#include "core/scenes/ChapterManager.h"
#include "input/CustomInputManager.h"
#include "platform/physics/Collider.h"
#include "save/persistent/PersistentComponent.h"
#include "world/fireflies/FirefliesController.h"
#include "world/platforms/PlatformTrees.h"

namespace Talvo {

namespace {

// Null without a girl, and also when she has no controller, so callers have to check it.
FirefliesController* HerFireflies() {
  CharacterComponent* girl = MainManager::MainCharacter();
  return girl ? girl->Fireflies() : nullptr;
}

}  // namespace

// A whole swarm that waits for her.
class PickUpSpawnedFirefliesTrigger : public PersistentComponent, public IBoidOwner {
  COMPONENT(PickUpSpawnedFirefliesTrigger, PersistentComponent);

 public:
  // Either the swarm was taken before this chapter began and the object goes off, or it is filled
  // with waiting fireflies that start at this object's position. OnCreate doesn't touch
  // m_Fireflies itself: entries come in through AcquireBoid, since this object is passed along as
  // the owner.
  void OnCreate() override {
    PersistentComponent::OnCreate();
    const ChapterManager* chapters = MainManager::ChapterManager();
    if (chapters && chapters->BeginsWithFirefly(ComponentID)) {
      // Also keeps the loop below from making any fireflies.
      m_PickedUp = true;
      Object().SetActive(false);
    }
    for (int i = 0; i < m_NumFireflies && !m_PickedUp; ++i) {
      FireflyBoid& firefly = MainManager::NewFirefly(*this);
      firefly.SetTargetPath(m_Path);
      firefly.ResetFirefly(Position());
    }
  }
  void OnTriggerEnter(Collider& other) override {
    FirefliesController* fireflies = HerFireflies();
    // Without a controller to take the swarm nothing is marked, so a later touch can still pick it
    // up.
    if (m_PickedUp || !Utils::IsPlayer(other.Object()) || !fireflies) return;
    m_PickedUp = true;
    fireflies->PickUpSpawnedFireflies(m_Fireflies, false);
    Object().SetActive(false);
  }
  void OnDestroy() override {
    PersistentComponent::OnDestroy();
    // Freeing a firefly doesn't pop it here. The loop relies on that call leading to ReleaseBoid,
    // which erases the entry; without it the same last entry would come up forever. Null entries
    // have nothing to free and are popped directly. The list shrinks meanwhile, so it is read from
    // the back rather than iterated over.
    while (!m_Fireflies.empty()) {
      if (Boid* firefly = m_Fireflies.back()) MainManager::FreeFirefly(static_cast<FireflyBoid&>(*firefly));
      else m_Fireflies.pop_back();
    }
  }

  void AcquireBoid(Boid& boid) override { m_Fireflies.push_back(&boid); }
  // Removes every entry equal to this boid, and does nothing if there is none.
  void ReleaseBoid(Boid& boid) override { std::erase(m_Fireflies, &boid); }

 protected:
  void ListSaved(SavedFields& saved) override {
    saved("PickedUp", m_PickedUp);
    // On reading, a swarm that was already taken switches its object off; on writing, the state of
    // the object is left alone.
    if (saved.IsReading() && m_PickedUp) Object().SetActive(false);
  }

 private:
  int m_NumFireflies = 6;
  Ref<BoidPath> m_Path;                        // while they wait
  std::vector<Ref<Boid>> m_Fireflies;
  bool m_PickedUp = false;
};
FIELDS(PickUpSpawnedFirefliesTrigger, m_NumFireflies, m_Path);

// Around a hidden firefly: the nearer she is, the more can be felt and heard of it. Her own grow restless.
class FireflyHintTrigger : public Component {
  COMPONENT(FireflyHintTrigger, Component);
  using Mixer = SoundIds::STATES::ST_MIXER_FIREFLY;

  static constexpr int StrongestRumble = 3;

 public:
  void OnStart() override { m_Collider = GetComponent<CircleCollider>(); }
  // Any collider that isn't the player's counts as one of her fireflies. The flag makes a whole
  // group excite them once, until FirefliesLeave clears it.
  void OnTriggerEnter(Collider& other) override {
    if (Utils::IsPlayer(other.Object())) {
      m_IsCharacterIn = true;
      AudioManager::Post(m_IdleSound, SoundTarget);
      SetDistance(0);
      if (m_LowerMusic) SetMixer(Mixer::STATE::ST_MIXER_FIREFLY_ACTIVATE);
    } else if (!m_AreFirefliesIn) {
      m_AreFirefliesIn = true;
      if (FirefliesController* fireflies = HerFireflies()) fireflies->ExciteFireflies();
    }
  }
  // Sends her distance to the sound and the rumble in each frame that she is inside while the game
  // runs.
  void OnUpdate() override {
    if (!Utils::IsGameRunning() || !m_IsCharacterIn || !m_Collider) return;
    const Bounds bounds = m_Collider->WorldBounds();
    // Taken from the world bounds, so the scale of the object is included.
    const float radius = bounds.Size().x / 2;
    const Vector2 way = Vector2(Utils::MainCharacterPosition) - bounds.Center();
    // The squared share of the radius: 0 at the centre, 1 at the edge or beyond. At 2 units from
    // the centre of a circle of radius 4 it is 4 / 16 = 0.25, which makes the rumble 3 * 0.75 =
    // 2.25, cut to 2. The cut means that 3 is reached just at the very centre and that the outer
    // part of the circle gives 0. A radius of 0 counts as the centre, which avoids dividing by it.
    const float distance = radius > 0 ? Clamp01(LengthSquared(way) / (radius * radius)) : 0;
    SetDistance(distance);
    if (!m_Rumble) return;
    if (CustomInputManager* input = MainManager::InputManager())
      input->StartRumble(static_cast<int>(StrongestRumble * (1 - distance)), 0, RumblePriority::Medium);
  }
  void OnTriggerExit(Collider& other) override {
    if (Utils::IsPlayer(other.Object())) CharacterLeaves();
    else FirefliesLeave();
  }
  // Undoes what entering started, in case the object goes off while someone is inside.
  // CharacterLeaves posts the stop sound and resets the mixer without checking, hence the test
  // here; FirefliesLeave tests its own flag.
  void OnDisable() override {
    FirefliesLeave();
    if (m_IsCharacterIn) CharacterLeaves();
  }

 private:
  void CharacterLeaves() {
    m_IsCharacterIn = false;
    if (m_LowerMusic) SetMixer(Mixer::STATE::ST_MIXER_FIREFLY_OFF);
    AudioManager::Post(m_IdleStopSound, SoundTarget);
    CustomInputManager* input = MainManager::InputManager();
    if (m_Rumble && input) input->StopRumble();
  }
  void FirefliesLeave() {
    FirefliesController* fireflies = HerFireflies();
    // The exchange comes first, so the flag is cleared even when there is no controller. A second
    // collider that leaves finds it false and changes nothing.
    if (std::exchange(m_AreFirefliesIn, false) && fireflies) fireflies->ChillFireflies();
  }
  void SetDistance(float distance) {
    AudioManager* audio = MainManager::AudioManager();
    if (audio && SoundTarget) audio->SetRTPCValue(SoundIds::GAME_PARAMETERS::GP_SFX_FIREFLYDISTANCE, distance, *SoundTarget);
  }
  static void SetMixer(std::uint32_t state) {
    if (AudioManager* audio = MainManager::AudioManager()) audio->SetState(Mixer::GROUP, state);
  }

  bool m_LowerMusic = true, m_Rumble = true;
  AudioEventRef m_IdleSound, m_IdleStopSound;
  Ref<SceneObject> SoundTarget;
  Ref<CircleCollider> m_Collider;
  bool m_IsCharacterIn = false, m_AreFirefliesIn = false;
};
FIELDS(FireflyHintTrigger, m_LowerMusic, m_Rumble, m_IdleSound, m_IdleStopSound, SoundTarget);

// Lets her pass once she carries enough of them.
class FirefliesTriggerModifier : public Component {
  COMPONENT(FirefliesTriggerModifier, Component);

 public:
  void OnStart() override { Apply(); }
  void OnUpdate() override {
    // Comparing the counts first means the collider is resized when the number changes, not in
    // each frame.
    if (Carried() != CurrentFireflies) Apply();
  }
  void OnTriggerEnter(Collider&) override {
    if (Carried() == NeededFireflies) SetWidth(CollideerWidthNotEnoughFireflies);
  }

 private:
  static int Carried() {
    const FirefliesController* fireflies = HerFireflies();
    return fireflies ? fireflies->GetNumFireflies() : 0;
  }
  // Picks the width from the number she carries now. With the defaults, 1 firefly gives a collider
  // 3 wide, and 2 or more give 0.3. Once there are enough, the component disables itself, with the
  // narrow width in place.
  void Apply() {
    CurrentFireflies = Carried();
    const bool enough = CurrentFireflies >= NeededFireflies;
    SetWidth(enough ? CollideerWidthNeededFireflies : CollideerWidthNotEnoughFireflies);
    if (enough) SetEnabled(false);
  }
  void SetWidth(float width) {
    // The height is kept; a missing collider is skipped.
    if (ColliderToModify) ColliderToModify->SetSize({width, ColliderToModify->Size().y});
  }

  int NeededFireflies = 2;
  Ref<BoxCollider> ColliderToModify;
  float CollideerWidthNotEnoughFireflies = 3, CollideerWidthNeededFireflies = 0.3f;
  int CurrentFireflies = 0;                    // as last seen
};
FIELDS(FirefliesTriggerModifier, NeededFireflies, ColliderToModify, CollideerWidthNotEnoughFireflies,
       CollideerWidthNeededFireflies);

// A firefly behind a tree can only be taken while the tree is away.
class HideFireflyOnTreeState : public Component {
  COMPONENT(HideFireflyOnTreeState, Component);

 public:
  // The collider is on exactly when the tree is not active, and this is set again in each update.
  // If either reference is missing, the collider stays as it is.
  void OnUpdate() override {
    if (m_PlatformTreeSwitchComponent && m_BoxCollider)
      m_BoxCollider->SetEnabled(!m_PlatformTreeSwitchComponent->IsActive());
  }

 private:
  Ref<PlatformTreeSwitchOnJump> m_PlatformTreeSwitchComponent;
  Ref<BoxCollider> m_BoxCollider;
};
FIELDS(HideFireflyOnTreeState, m_PlatformTreeSwitchComponent, m_BoxCollider);

}  // namespace Talvo
