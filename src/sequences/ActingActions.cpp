// Level graphs that have the actors play a part, and that move them and other things to places.

#include "actors/BaseCharacterContextFSM.h"
#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"
#include "core/lines/BezierCurve.h"
#include "creatures/birdboss/BirdBossComponent.h"
#include "creatures/birdboss/BirdBossContextFSM.h"
#include "creatures/companion/KodamaContextFSM.h"
#include "creatures/companion/KodamaManager.h"
#include "input/CustomInputManager.h"
#include "sequences/Actions.h"

namespace Talvo {

// One step of a part: an animation, played some times, and a way to go meanwhile. The actor is let go when the step
// ends, or when its state is left before.
class CharacterActingAction : public GraphAction {
  VARIANT(CharacterActingAction, GraphAction);

 public:
  NESTED_ENUM_TABLE(ActingCharacter, MainCharacter = 0, BirdBoss = 1, Kodama = 2);

  void OnEnter() override;
  void OnUpdate() override;
  void OnExit() override { GoToExitState(); }

 private:
  // Null when the girl is not there; OnEnter then ends the step at once.
  BaseCharacterContextFSM* Actor() const {
    switch (m_ActingCharacter) {
      case ActingCharacter::BirdBoss: return BirdBossComponent::GetContextFSM();
      case ActingCharacter::Kodama: return KodamaManager::GetKodamaContextFSM();
      default: return MainManager::MainCharacter() ? Girl().ContextFSM() : nullptr;
    }
  }
  void Act();                              // from the start of the animation
  bool IsAnimationOver();
  Vector3 TargetPosition() const;
  void Place(const Vector3& position) { m_ObjectCharacterFSM->Object().SetPosition(position); }
  void GoToExitState();
  void End();

  ActingCharacter m_ActingCharacter = ActingCharacter::MainCharacter;
  std::shared_ptr<CharacterActingParameters> ActingParameters = std::make_shared<CharacterActingParameters>();
  int m_PlayCount = 1;
  std::string m_EndEvent;
  bool m_SpecifyExitState = false;         // else the one that it came from
  int m_ExitState = 0;                     // the acting one: it goes on acting

  bool m_MoveToTarget = false;             // to the end of the curve, the object, or the offset: the first that is set
  Ref<BezierCurve> m_MoveAlongBezier;
  GraphValue<Ref<SceneObject>> m_MoveToTargetObject;
  GraphValue<Vector3> m_MoveToOffset;
  GraphValue<Vector3> m_MoveToOffsetFromMainCharacter;   // it stays on its side of her
  GraphValue<float> m_MoveToTargetTime;
  bool m_EndActionOnReachingTargetPosition = true;       // else with the animation
  Utils::Easing::Type m_MoveToTargetEasing = Utils::Easing::Type::Linear;

  Ref<BaseCharacterContextFSM> m_ObjectCharacterFSM;
  int m_InitialState = 0;
  // Counts the plays of an animation that does not loop. A looping one is measured by its
  // normalized time instead.
  int m_CurrentPlayCount = 0;
  // Once true, both stay so until the step is entered again. An animation that ends during the
  // move is therefore still known as finished afterwards.
  bool m_IsInDesiredAnimation = false, m_IsAnimationFinished = false;
  EasedMove m_Move;
};
FIELDS(CharacterActingAction, m_ActingCharacter, ActingParameters, m_PlayCount, m_EndEvent, m_SpecifyExitState,
       m_ExitState, m_MoveToTarget, m_MoveAlongBezier, m_MoveToTargetObject, m_MoveToOffset,
       m_MoveToOffsetFromMainCharacter, m_MoveToTargetTime, m_EndActionOnReachingTargetPosition, m_MoveToTargetEasing);

void CharacterActingAction::OnEnter() {
  m_ObjectCharacterFSM = Actor();
  if (!m_ObjectCharacterFSM) return Finish();
  BaseCharacterContextFSM& actor = *m_ObjectCharacterFSM;
  // Read before Act changes the state, because GoToExitState leads back to it when no exit state
  // is specified.
  m_InitialState = actor.GetCurrentStateInt();
  m_CurrentPlayCount = 0;
  m_IsAnimationFinished = m_IsInDesiredAnimation = false;
  m_Move.Time.Stop();

  // An actor that is acting already and keeps its animation only gets the new parameters; its
  // context is not entered again.
  if (ActingParameters->ChangeAnimation || !actor.IsInContextIdx(actor.GetActingStateInt())) Act();
  else actor.SetActingContextParameters(ActingParameters);
  // If the actor did not get into its acting state, the step ends here without sending m_EndEvent.
  if (!actor.IsInContextIdx(actor.GetActingStateInt())) return Finish();

  bool hasTarget = Get(m_MoveToTargetObject) || m_MoveToOffset.IsSet() || m_MoveToOffsetFromMainCharacter.IsSet();
  // While the move is not started, OnUpdate lets the animation alone decide when the step ends.
  if (m_MoveToTarget && hasTarget && m_MoveToTargetTime.IsSet()) m_Move.Start(Get(m_MoveToTargetTime), actor.Position());
}

void CharacterActingAction::Act() {
  // The parameters go in first, so that they are in place when the context is entered.
  m_ObjectCharacterFSM->SetActingContextParameters(ActingParameters);
  m_ObjectCharacterFSM->GoToContextIdx(m_ObjectCharacterFSM->GetActingStateInt(), false);
}

void CharacterActingAction::OnUpdate() {
  if (!m_ObjectCharacterFSM) return Finish(m_EndEvent);
  // Waits until the actor plays the wanted animation, so that the end of the one before is not
  // taken for the end of this one. Without ChangeAnimation there is nothing to wait for.
  m_IsInDesiredAnimation = m_IsInDesiredAnimation || !ActingParameters->ChangeAnimation ||
                           m_ObjectCharacterFSM->IsPlayingAnimation(ActingParameters->AnimationName);
  if (!m_IsInDesiredAnimation) return;
  m_IsAnimationFinished = m_IsAnimationFinished || IsAnimationOver();

  if (!m_Move.Time.IsStarted()) {
    if (m_IsAnimationFinished) End();
    return;
  }
  // On a curve, the eased progress picks the point. Otherwise the goal is worked out anew in each
  // frame, so the actor follows a target that moves.
  Place(m_MoveAlongBezier ? m_MoveAlongBezier->GetPointAt(
                                Utils::Easing::DoEase(m_MoveToTargetEasing, m_Move.Time.GetProgressRatio()))
                          : m_Move.To(TargetPosition(), m_MoveToTargetEasing));
  if (!m_Move.Time.IsElapsed()) return;
  // The move is over but the animation still counts: with the timer stopped, the next update takes
  // the branch above and ends the step once the animation is finished.
  if (m_EndActionOnReachingTargetPosition) End();
  else m_Move.Time.Stop();
}

bool CharacterActingAction::IsAnimationOver() {
  const BaseCharacterContextFSM& actor = *m_ObjectCharacterFSM;
  // The time is not clamped and grows by 1 with each round, so with m_PlayCount 2 the animation is
  // over at 2.0.
  if (actor.CurrentAnimationLoops()) return actor.GetCurrentNonClampedNormalizedTime() >= static_cast<float>(m_PlayCount);
  if (actor.IsPlayingAnimation(ActingParameters->AnimationName) && !actor.IsCurrentAnimationEnding()) return false;
  // An animation that does not loop has to be started again for each further play. With
  // m_PlayCount 3, the first two endings raise the count to 1 and 2 and call Act, and the third
  // gives true.
  if (++m_CurrentPlayCount >= m_PlayCount) return true;
  Act();
  return false;
}

Vector3 CharacterActingAction::TargetPosition() const {
  if (m_MoveAlongBezier) return m_MoveAlongBezier->GetLastPoint();
  if (Ref<SceneObject> target = Get(m_MoveToTargetObject)) return target->Position();
  // Counted from where the move began. From the actor's present place, the goal would run ahead of
  // it.
  if (m_MoveToOffset.IsSet()) return m_Move.From + Get(m_MoveToOffset);
  if (!m_MoveToOffsetFromMainCharacter.IsSet()) return m_ObjectCharacterFSM->Position();
  const Vector3& girl = Utils::MainCharacterPosition;
  // The start of the move decides the side. With her at x 5, the actor starting at x 1 and an
  // offset of x 2, the factor is -1 and the goal is x 3. Her position is read in each frame, so
  // the goal goes along with her.
  return girl + Get(m_MoveToOffsetFromMainCharacter) * (m_Move.From.x > girl.x ? 1.0f : -1.0f);
}

void CharacterActingAction::GoToExitState() {
  if (!m_ObjectCharacterFSM) return;
  BaseCharacterContextFSM& actor = *m_ObjectCharacterFSM;
  // The actor stays in its acting context, ready for a following step to go on with it.
  if (m_SpecifyExitState && m_ExitState == actor.GetActingStateInt()) return;
  int state = m_SpecifyExitState ? m_ExitState : m_InitialState;
  // End calls this and OnExit does so again; an actor that is already in the state is not sent
  // there a second time.
  if (!actor.IsInContextIdx(state)) actor.GoToContextIdx(state, true);
}

void CharacterActingAction::End() {
  // Puts the actor on the exact goal. This has to come before Stop, after which the timer no
  // longer tells that there was a move.
  if (m_Move.Time.IsStarted()) Place(TargetPosition());
  m_Move.Time.Stop();
  GoToExitState();
  Finish(m_EndEvent);
}

// --- the girl's ways -------------------------------------------------------------------------------------------------

class MoveCharacterToPositionAction : public GraphAction {
  VARIANT(MoveCharacterToPositionAction, GraphAction);

 public:
  void OnEnter() override {
    m_Move.Start(Get(m_MoveTime), Girl().Position());
    // Without a time she is placed in the frame in which the action is entered, not one frame
    // later.
    if (!m_MoveTime.IsSet()) OnUpdate();
  }
  void OnUpdate() override {
    // The target is asked for its place in each frame, so she also reaches one that moves.
    Girl().Object().SetPosition(m_Move.To(Get(m_TargetObject)->Position(), m_MoveEasing));
    if (!m_Move.Time.IsElapsed()) return;
    Finish(m_EndEvent);
  }

 private:
  std::string m_EndEvent;
  GraphValue<Ref<SceneObject>> m_TargetObject;
  GraphValue<float> m_MoveTime;            // unset: at once
  Utils::Easing::Type m_MoveEasing = Utils::Easing::Type::Linear;
  EasedMove m_Move;
};
FIELDS(MoveCharacterToPositionAction, m_EndEvent, m_TargetObject, m_MoveTime, m_MoveEasing);

// She walks there as if the player pushed the stick, who has no control meanwhile. Ends when she has come near, and when
// she gets farther away again.
class GoToPointAction : public LastingAction {
  VARIANT(GoToPointAction, LastingAction);

 public:
  void OnEnter() override {
    // Comes before the test for a target, since OnExit needs the input even when the action ends
    // right here.
    m_Input = &Needed(MainManager::InputManager());
    Ref<SceneObject> target = Get(m_TargetLocation);
    if (!target) return End();
    m_TargetPosition = target->Position();
    // OnUpdate compares squared distances, which spares the root: a tolerance of 2 becomes 4. The
    // field starts at 1, which is what counts when no tolerance is set.
    if (m_DistanceTolerance.IsSet()) m_DistanceSquared = Get(m_DistanceTolerance) * Get(m_DistanceTolerance);
    // Chosen once, by x alone. She is not turned round after passing the target; the check of the
    // distance in OnUpdate ends the walk instead.
    m_JoystickDirection = m_TargetPosition.x > Utils::MainCharacterPosition.x ? CustomInputManager::InputJoystick::Right
                                                                              : CustomInputManager::InputJoystick::Left;
    m_Input->IsGameplayInputEnabled = false;
    // The largest float lets the first frame through, whatever the distance is.
    m_SafetyDistanceCheck = std::numeric_limits<float>::max();
  }
  void OnUpdate() override {
    float distance = LengthSquared(m_TargetPosition - Utils::MainCharacterPosition);
    // A distance greater than that of the last frame means that she is moving away, for example
    // because she has run past: 4.0 and then 4.5 ends it. An equal distance does not.
    if (distance <= m_DistanceSquared || distance > m_SafetyDistanceCheck) return End();
    m_Input->OverrideJoystickInput(m_JoystickDirection);
    m_SafetyDistanceCheck = distance;
  }
  void OnExit() override {
    // Sets the flag rather than what was there before. With false, the player stays without
    // control until something else gives it back.
    if (m_Input) m_Input->IsGameplayInputEnabled = m_RestoreInputOnExit;
  }

 private:
  GraphValue<Ref<SceneObject>> m_TargetLocation;
  GraphValue<float> m_DistanceTolerance;
  bool m_RestoreInputOnExit = true;
  float m_DistanceSquared = 1;
  Vector3 m_TargetPosition;
  CustomInputManager::InputJoystick m_JoystickDirection = CustomInputManager::InputJoystick::Right;
  float m_SafetyDistanceCheck = 0;         // that of the last frame
  Ref<CustomInputManager> m_Input;
};
FIELDS(GoToPointAction, m_TargetLocation, m_DistanceTolerance, m_RestoreInputOnExit);

// She flies on from how she moves now, and comes more and more onto the straight way, which takes the time that its
// length needs.
class DoFlyCharacterToTarget : public GraphAction {
  VARIANT(DoFlyCharacterToTarget, GraphAction);

 public:
  void OnEnter() override { m_PlayerInitialized = false; }
  void OnUpdate() override {
    CharacterComponent& girl = Girl();
    const Vector3 goal = m_Goal->Position();
    // std::exchange returns the old value, so Begin runs only in the first update after entering.
    if (!std::exchange(m_PlayerInitialized, true)) Begin(girl, goal);
    m_Time += Utils::DeltaTime;
    // Tested before the blend below, so a total time of 0 puts her on the goal at once and does
    // not reach the division.
    if (m_Time >= m_TotalTime) {
      girl.Object().SetPosition(goal);
      return Finish();
    }
    const Vector3 position = girl.Position();
    m_PlayerVel += Normalize(goal - position) * m_Accel;   // in each frame, however long that is
    // Keeps the direction and cuts the length, so that the pushes of many frames do not add up
    // beyond m_Speed.
    if (Length(m_PlayerVel) > m_Speed) m_PlayerVel = Normalize(m_PlayerVel) * m_Speed;
    // Blends two places: where her own velocity would carry her, and where she would be by now on
    // the straight way. The weight is the share of time gone, so after 1 of 4 seconds the straight
    // way counts for a quarter, and near the end for almost everything.
    girl.Object().SetPosition(Lerp(position + m_PlayerVel * Utils::DeltaTime,
                                   m_InitialPosition + m_InitialDirection * (m_Speed * m_Time), m_Time / m_TotalTime));
  }
  void OnExit() override {
    // Takes her out of the Acting context that Begin set, also when the graph leaves this state
    // before she has arrived.
    if (CharacterComponent* girl = MainManager::MainCharacter())
      girl->ContextFSM()->GoToContext(CharacterStates::AgilityGround, true);
  }

 private:
  void Begin(CharacterComponent& girl, const Vector3& goal) {
    // Taken before the change of context, so that the flight starts with the velocity she had
    // until then.
    m_PlayerVel = girl.Controller()->Velocity();
    girl.ContextFSM()->GoToContext(CharacterStates::Acting, true);
    m_InitialPosition = girl.Position();
    m_InitialDirection = Normalize(goal - m_InitialPosition);
    // A distance of 12 at speed 6 takes 2 seconds. A speed of 0 or less gives 0, and the update
    // that called Begin then puts her on the goal.
    m_TotalTime = m_Speed > 0 ? Distance(goal, m_InitialPosition) / m_Speed : 0;
    m_Time = 0;
  }
  float m_Speed = 0, m_Accel = 0;
  Ref<SceneObject> m_Goal;
  Vector3 m_PlayerVel, m_InitialDirection, m_InitialPosition;
  bool m_PlayerInitialized = false;
  float m_Time = 0, m_TotalTime = 0;
};
FIELDS(DoFlyCharacterToTarget, m_Speed, m_Accel, m_Goal);

// --- the ways of things ----------------------------------------------------------------------------------------------

class MoveObjectToPositionAction : public DelayedMoveAction {
  VARIANT(MoveObjectToPositionAction, DelayedMoveAction);

 public:
  void OnEnter() override {
    // Both objects are looked up before the base class begins, because the overrides below,
    // through which it learns of start and goal, read them.
    m_Self = ObjectOrOwn(m_Object);
    m_Target = Get(m_TargetObject);
    DelayedMoveAction::OnEnter();
  }

 private:
  bool CanMove() const override { return m_Self && m_Target; }
  Vector3 Place() const override { return m_Self->Position(); }
  // Read from the target at each call, so the goal is where the target is at that moment.
  Vector3 Goal() const override { return m_Target->Position(); }
  void MoveTo(const Vector3& place) override { m_Self->SetPosition(place); }
  GraphValue<Ref<SceneObject>> m_Object, m_TargetObject;
  Ref<SceneObject> m_Self, m_Target;
};
FIELDS(MoveObjectToPositionAction, m_Object, m_TargetObject);

// For as long as it lasts, one thing is where the other is.
class CopyPositionAction : public GraphAction {
  VARIANT(CopyPositionAction, GraphAction);

 public:
  void OnEnter() override {
    m_Timer.Start(Get(m_Duration));
    // A duration that is over at once still gives one copy, made in the frame of entering.
    if (m_Timer.IsElapsed()) OnUpdate();
  }
  void OnUpdate() override {
    // Copies before it looks at the timer, so that the last frame counts too.
    Get(m_To)->SetPosition(Get(m_From)->Position());
    if (m_Timer.IsElapsed()) Finish();
  }

 private:
  GraphValue<Ref<SceneObject>> m_From, m_To;
  GraphValue<float> m_Duration{0};
  Timer m_Timer;
};
FIELDS(CopyPositionAction, m_From, m_To, m_Duration);

}  // namespace Talvo
