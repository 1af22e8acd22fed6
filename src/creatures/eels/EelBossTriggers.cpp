// The volumes along the tunnel that lead the great eel. Some are for the girl, some for the eels.

#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "core/boot/MainManager.h"
#include "core/lines/BezierCurve.h"
#include "creatures/eels/EelBossComponent.h"
#include "platform/physics/Collider.h"

namespace Talvo {

// Here the chase begins.
class StartChaseBoss : public Component {
  COMPONENT(StartChaseBoss, Component);

 public:
  void OnTriggerEnter(Collider& other) override {
    // Without a boss the trigger is not used up. Later entries by her change nothing.
    if (m_Triggered || !m_Boss || !Utils::IsPlayer(other.Object())) return;
    m_Triggered = true;
    m_Boss->Object().SetActive(true);
    m_Boss->StartChase(m_Path, m_PositionOnPath, m_Speed, m_MovementType, m_Appear);
    // The command follows StartChase, so it is given to an eel that already has its path.
    if (m_Action != EelBossComponent::Action::None) m_Boss->SetNextAction(m_Action);
  }

 private:
  Ref<BezierCurve> m_Path;
  float m_PositionOnPath = 0;              // a part of it
  float m_Speed = 18;
  EelBossComponent::Action m_Action = EelBossComponent::Action::None;
  Ref<EelBossComponent> m_Boss;
  bool m_Appear = false;
  EelBossComponent::MovementType m_MovementType = EelBossComponent::MovementType::Default;
  bool m_Triggered = false;
};
FIELDS(StartChaseBoss, m_Path, m_PositionOnPath, m_Speed, m_Action, m_Boss, m_Appear, m_MovementType);

// An eel that comes by changes its pace or its path, gets a command, or is one with the others again.
class ChaseEelBoss : public Component {
  COMPONENT(ChaseEelBoss, Component);

 public:
  NESTED_ENUM_TABLE(Action, UpdateParams = 0, Deactivate = 1, Merge = 4, EelAction = 5);

  void OnTriggerEnter(Collider& other) override {
    auto* eel = other.Object().GetInParents<EelBossComponent>();
    // The collider may sit on a child, so the eel is looked for among its parents. Strangers and
    // eels other than the target leave the trigger unused; a single use counts for all eels
    // together, not for each.
    if (!eel || (m_TargetEel && m_TargetEel != eel) || (m_TriggerOnce && m_Used)) return;
    m_Used = true;
    eel->Object().SetActive(true);
    switch (m_Action) {
      case Action::UpdateParams:
        // With no path set here the eel keeps its own and only changes pace. A duration of 0
        // switches without a blend.
        eel->SetMovementParameters(m_Path, m_Speed, m_InterpolationDuration, m_MovementType);
        eel->m_CatchUpDistance = m_CatchUpDistance;
        eel->m_CatchUpMultiplier = m_CatchMultiplier;
        break;
      case Action::Deactivate: eel->Object().SetActive(false); break;
      case Action::Merge:
        // The small eels are told to split while the big one sets out in the same call, from the
        // start of m_Path.
        for (EelBossComponent* small : m_SmallEels)
          if (small) small->SetNextAction(EelBossComponent::Action::Split, Params());
        Start(m_BigEel, m_Path);
        break;
      case Action::EelAction: Command(*eel); break;
    }
  }

 private:
  int Params() const {
    int params = 0;
    // The flags are joined by bits, so one listed twice counts once: DisableLongEels and FewFishes
    // give 1 | 8 = 9.
    for (EelBossComponent::ActionParams param : m_EelActionParams) params |= static_cast<int>(param);
    return params;
  }
  void Command(EelBossComponent& eel) {
    using EelAction = EelBossComponent::Action;
    // Say two eels pass a trigger that works once. The first is no pursuer, so the command becomes
    // Twist for good and the trigger is freed again; the second twists too, even if it is the
    // pursuer, and then it is used up.
    if (m_EelAction == EelAction::StrongBite && !eel.IsPursuer()) {   // from now on all that come only turn over
      m_EelAction = EelAction::Twist;
      m_Used = false;
    }
    // Checked after the change above, so an eel that only twists keeps its setting. The flag
    // belongs to the eel, not to the queued command, and EndBite reads it when a bite ends.
    if (m_EelAction == EelAction::StrongBite || m_EelAction == EelAction::SmallBite)
      eel.OpenMouthAfterBite = m_OpenMouthAfterBite;
    eel.SetNextAction(m_EelAction, Params());
    if (m_EelAction != EelAction::Split) return;
    // Eels and paths pair up by index and the shorter list sets the limit: with three eels and two
    // paths the third is not started. They set out at once, without waiting for the split to play.
    for (std::size_t i = 0; i < m_SmallEels.size() && i < m_SmallEelsPath.size(); ++i) Start(m_SmallEels[i], m_SmallEelsPath[i]);
  }
  void Start(EelBossComponent* eel, BezierCurve* path) {
    if (!eel) return;
    eel->Object().SetActive(true);
    // Both merging and splitting begin here, at position 0 of the path and without the appearing.
    eel->StartChase(path, 0, m_Speed, m_MovementType, false);
  }

  bool m_TriggerOnce = true;
  Ref<EelBossComponent> m_TargetEel;       // none: for all
  Action m_Action = Action::UpdateParams;
  EelBossComponent::Action m_EelAction = EelBossComponent::Action::None;
  std::vector<EelBossComponent::ActionParams> m_EelActionParams;
  bool m_OpenMouthAfterBite = false;
  EelBossComponent::MovementType m_MovementType = EelBossComponent::MovementType::Default;
  float m_Speed = 15;
  // For UpdateParams this is the path to change to, for Merge the one on which the big eel sets
  // out.
  Ref<BezierCurve> m_Path;
  float m_InterpolationDuration = 1;       // seconds
  float m_CatchUpDistance = 11, m_CatchMultiplier = 1.2f;
  Ref<EelBossComponent> m_BigEel;
  std::vector<Ref<EelBossComponent>> m_SmallEels;
  std::vector<Ref<BezierCurve>> m_SmallEelsPath;   // one for each of them
  bool m_Used = false;
};
FIELDS(ChaseEelBoss, m_TriggerOnce, m_TargetEel, m_Action, m_EelAction, m_EelActionParams, m_OpenMouthAfterBite,
       m_MovementType, m_Speed, m_Path, m_InterpolationDuration, m_CatchUpDistance, m_CatchMultiplier, m_BigEel,
       m_SmallEels, m_SmallEelsPath);

// Once the girl has come by, the eel has only so long to live.
class PrepareToDieEelBoss : public Component {
  COMPONENT(PrepareToDieEelBoss, Component);

 public:
  void OnTriggerEnter(Collider& other) override {
    // Coming by again while the countdown runs does not start it afresh.
    if (Utils::IsPlayer(other.Object()) && !m_DelayTimer.IsStarted()) m_DelayTimer.Start(m_DelayTime);
  }
  void OnUpdate() override {
    if (!m_DelayTimer.IsElapsed()) return;
    // Stopped before the eel is told, so one countdown gives one call and not one in every update.
    m_DelayTimer.Stop();
    if (m_Eel) m_Eel->PrepareToDie();
  }

 private:
  float m_DelayTime = 44;                  // seconds
  Ref<EelBossComponent> m_Eel;
  Timer m_DelayTimer;
};
FIELDS(PrepareToDieEelBoss, m_DelayTime, m_Eel);

// A head that is only an animation, and stuns her as it snaps.
class FakeEelHeadComponent : public Component {
  COMPONENT(FakeEelHeadComponent, Component);

 public:
  void TryGoToDiveStuntMainCharacter() {
    // If she has no such controller at the moment, the snap has no effect.
    if (MainCharacterContextFSM* girl = GirlMoves()) girl->TryGoToDiveStunt();
  }
};
FIELDS(FakeEelHeadComponent);
OPERATIONS(FakeEelHeadComponent, TryGoToDiveStuntMainCharacter);

}  // namespace Talvo
