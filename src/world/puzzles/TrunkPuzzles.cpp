// Trunks that the girl and an animal move together.

#include "audio/AudioManager.h"
#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"
#include "core/Utils.h"
#include "core/triggers/ListenableTrigger.h"
#include "platform/drawing/ParticleSystem.h"
#include "save/persistent/PersistentComponent.h"
#include "world/platforms/PlatformMovers.h"

namespace Talvo {

// Tips to the left while the animal on it presses heavily, and back. The heavy girl holds it still.
class RotateTrunkPuzzle : public Component, public ITriggerListener {
  COMPONENT(RotateTrunkPuzzle, Component);

 public:
  void OnEnable() override {
    if (m_CharacterTrigger) m_CharacterTrigger->RegisterListener(*this);
  }
  void OnDisable() override {
    if (m_CharacterTrigger) m_CharacterTrigger->UnregisterListener(*this);
  }
  void OnTriggerEnter(Collider& other) override {
    // Null when what comes in has no such controller, and then OnUpdate leaves the trunk alone.
    m_AnimalCC2D = other.Object().GetInParents<CharacterController2D>();
  }
  void OnTriggerExit(Collider&) override { m_AnimalCC2D = nullptr; }
  void OnListenedTriggerEnter(ListenableTrigger&, Collider* culprit) override {
    m_CharacterContextFSM = culprit ? culprit->Object().GetInParents<MainCharacterContextFSM>() : nullptr;
  }
  void OnListenedTriggerExit(ListenableTrigger&, Collider*) override { OnExitCharacter(); }
  void OnExitCharacter() { m_CharacterContextFSM = nullptr; }

  void OnUpdate() override {
    // Without the animal the trunk keeps the angle that it has: the way back, too, needs the
    // animal there, only not pressing. A swing under way is finished before a new one is chosen.
    if ((m_CharacterContextFSM && m_CharacterContextFSM->IsInContext(CharacterStates::HeavyGround)) || !m_AnimalCC2D ||
        !m_Trunk || m_Trunk->IsSwinging())
      return;
    const bool left = m_AnimalCC2D->State().Breaking;
    // Otherwise each frame would begin the swing again. The comparison is exact, so a swing has to
    // end on just this angle.
    if (m_Trunk->Angle() == (left ? m_Trunk->swingLeftAngle : m_Trunk->swingRightAngle)) return;
    if (left) m_Trunk->SwingLeft();
    else m_Trunk->SwingRight();
  }

 private:
  Ref<ListenableTrigger> m_CharacterTrigger;
  Ref<PlatformSwinger> m_Trunk;
  Ref<CharacterController2D> m_AnimalCC2D;
  Ref<MainCharacterContextFSM> m_CharacterContextFSM;
};
FIELDS(RotateTrunkPuzzle, m_CharacterTrigger, m_Trunk);
OPERATIONS(RotateTrunkPuzzle, OnExitCharacter);

// Breaks in two for good when both come down heavily, each in its place.
class BreakTrunkPuzzle : public PersistentComponent, public ITriggerListener {
  COMPONENT(BreakTrunkPuzzle, PersistentComponent);

  static constexpr float FallTime = 0.45f;       // seconds until both halves lie

 public:
  // The halves still fall, through the next OnUpdate; only the sound and the particles are left
  // out.
  void Break() { m_IsBroken = true; }            // silently, for who comes from the far side

  void OnEnable() override {
    for (ListenableTrigger* trigger : {m_AnimalTrigger.Get(), m_CharacterTrigger.Get()})
      if (trigger) trigger->RegisterListener(*this);
  }
  void OnDisable() override {
    for (ListenableTrigger* trigger : {m_AnimalTrigger.Get(), m_CharacterTrigger.Get()})
      if (trigger) trigger->UnregisterListener(*this);
  }
  void OnListenedTriggerEnter(ListenableTrigger& trigger, Collider* culprit) override {
    if (m_AnimalTrigger == &trigger) OnEnterAnimal(culprit);
    else OnEnterCharacter(culprit);
  }
  void OnListenedTriggerExit(ListenableTrigger& trigger, Collider*) override {
    // A null culprit clears the pointer that belongs to this trigger, and the other one stays.
    OnListenedTriggerEnter(trigger, nullptr);
  }

  // Also for levels, whose own triggers may stand for these.
  void OnEnterAnimal(Collider* who) { m_AnimalCC2D = who ? who->Object().GetInParents<CharacterController2D>() : nullptr; }
  void OnExitAnimal(Collider*) { m_AnimalCC2D = nullptr; }
  void OnEnterCharacter(Collider* who) {
    m_CharacterContextFSM = who ? who->Object().GetInParents<MainCharacterContextFSM>() : nullptr;
  }
  void OnExitCharacter(Collider*) { m_CharacterContextFSM = nullptr; }
  void OnUpdate() override {
    if (m_IsBroken) return Fall();
    // Both have to press in the same frame; one after the other isn't enough.
    if (m_AnimalCC2D && m_CharacterContextFSM && m_AnimalCC2D->State().Breaking &&
        m_CharacterContextFSM->IsInContext(CharacterStates::HeavyGround)) {
      // The fall begins with the next update, for this one has already passed the check above.
      Break();
      AudioManager::Post(m_BreakingSound, &Object());
      if (m_BreakParticles) m_BreakParticles->Play();
    }
  }

 protected:
  void ListSaved(SavedFields& saved) override {
    saved("Broken", m_IsBroken);
    // The rest is for loading alone, so the old state name is read but not written.
    if (!saved.IsReading()) return;
    std::string state;   // of the graph that kept it in earlier editions
    saved("ActiveStateName", state);
    // Either entry is enough: an old save whose state is "Broken" loads as broken.
    m_IsBroken = m_IsBroken || state == "Broken";
    if (!m_IsBroken) return;
    // Min keeps it at 1, so Fall sets the full angles in one call and switches the updates off.
    m_Fallen = 1;
    Fall();
  }

 private:
  void Fall() {
    m_Fallen = Min(m_Fallen + Utils::DeltaTime / FallTime, 1.0f);
    // The square lets the halves gather speed. After 0.225 seconds m_Fallen is 0.5 and part is
    // 0.25, so a half with an angle of 40 degrees has turned by 10.
    const float part = m_Fallen * m_Fallen;
    // The angles are set, not added up, so the length of the frames doesn't change where the
    // halves come to lie.
    m_LeftSide->SetRotation(Quaternion::AroundZ(part * m_LeftBrokenAngle));
    m_RightSide->SetRotation(Quaternion::AroundZ(part * m_RightBrokenAngle));
    // The exact comparison holds, because Min returns 1.0f itself once the sum reaches it.
    if (m_Fallen == 1) SetEnabled(false);
  }

  Ref<ListenableTrigger> m_AnimalTrigger, m_CharacterTrigger;
  Ref<SceneObject> m_LeftSide, m_RightSide;
  float m_LeftBrokenAngle = 0, m_RightBrokenAngle = 0;   // degrees
  AudioEventRef m_BreakingSound;
  Ref<ParticleSystem> m_BreakParticles;
  bool m_IsBroken = false;
  float m_Fallen = 0;                            // 0..1
  Ref<CharacterController2D> m_AnimalCC2D;
  Ref<MainCharacterContextFSM> m_CharacterContextFSM;
};
FIELDS(BreakTrunkPuzzle, m_AnimalTrigger, m_CharacterTrigger, m_LeftSide, m_RightSide, m_LeftBrokenAngle,
       m_RightBrokenAngle, m_BreakingSound, m_BreakParticles);
OPERATIONS(BreakTrunkPuzzle, Break, OnEnterAnimal, OnExitAnimal, OnEnterCharacter, OnExitCharacter);

// Shows one thing when the girl comes first, and another when she and the companion have both come.
class KodamaAndCharacterTogetherTrigger : public Component {
  COMPONENT(KodamaAndCharacterTogetherTrigger, Component);

 public:
  void OnTriggerEnter(Collider& other) override {
    const bool girl = Utils::IsPlayer(other.Object());
    // Others don't count, or they would use up the place of the companion.
    if (!girl && !Utils::IsTagFromAnimal(other.Object())) return;
    ++m_Counter;
    // If the girl is first, the counter is 1 and her own object is shown; the animal then makes it
    // 2, and the object for both appears. If the animal is first, nothing is shown until she makes
    // it 2. With CountToActivate at 1, her own object goes before the other.
    SceneObject* shown = girl && m_Counter == 1        ? ObjectToActivateWhenCharacterOnly.Get()
                         : m_Counter == CountToActivate ? ObjectToActivateWhenBoth.Get()
                                                        : nullptr;
    if (shown) shown->SetActive(true);
  }

 private:
  Ref<SceneObject> ObjectToActivateWhenBoth, ObjectToActivateWhenCharacterOnly;
  int CountToActivate = 2;
  // It only grows, so each of the two objects is switched on by one entry at most.
  int m_Counter = 0;             // of entries; who leaves still counts
};
FIELDS(KodamaAndCharacterTogetherTrigger, ObjectToActivateWhenBoth, ObjectToActivateWhenCharacterOnly, CountToActivate);

}  // namespace Talvo
