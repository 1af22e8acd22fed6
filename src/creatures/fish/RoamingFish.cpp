// Fish that swim to and fro in their area, and flee when the girl dives at them.

#include "character/Girl.h"
#include "core/TransformExtensions.h"
#include "core/time/Timer.h"
#include "platform/animation/Animator.h"
#include "platform/math/Random.h"
#include "presentation/animation/SimpleSpriteAnimator.h"

namespace Talvo {

// Moves fish sideways around the centre of an area, which calls UpdateMovement on its list each
// frame; the fish have no update of their own. The base class works out the next x, turns the fish
// at the limits and lets it flee when the girl boosts nearby, while the subclasses supply the
// animations and tell it whether a turn is playing. A common fish waits a moment, darts away from
// her and slows down by drag. The blowfish replaces that movement with its own and keeps its
// heading while scared.
class BaseRoamingFish;

// Steps its fish.
class FishArea : public Component {
  COMPONENT(FishArea, Component);

 public:
  const SceneObject& Center() const { return *m_Transform; }
  void OnUpdate() override;

 private:
  Ref<SceneObject> m_Transform;
  // A fish missing from this list stays where it is, and one listed twice would be stepped twice a
  // frame. Empty entries are skipped.
  std::vector<Ref<BaseRoamingFish>> m_Fishes;
  float m_LimitDistance = 5;             // to each side of the centre
};
FIELDS(FishArea, m_Transform, m_Fishes, m_LimitDistance);

class BaseRoamingFish : public Component {
  COMPONENT(BaseRoamingFish, Component);

 public:
  void OnStart() override;
  virtual void UpdateMovement(float dt, float limitDistance);

 protected:
  virtual void PlaySwimAnimation(float normalizedTime) = 0;
  virtual void PlayTurnAnimation() = 0;
  virtual bool IsInTurnAnimation() = 0;
  virtual void UpdateTurn() {}
  virtual void UpdateAnimator() {}

  bool IsBeyond(float limitDistance, float x) const {   // the limit that it swims toward
    // With the centre at 10, a limit of 5 and a fish heading left, x = 4 gives 6 and counts as
    // beyond. At x = 16 the result is -6: it is outside but on its way back, and must not turn
    // again.
    return (x - m_FishArea->Center().Position().x) * Side() > limitDistance;
  }
  // Turns back when it has left its area, twice a second at most.
  bool TurnsBack(float limitDistance, float x) {
    if (!IsBeyond(limitDistance, x) || !m_TurnAroundTimer.IsElapsed()) return false;
    TurnAround();
    m_TurnAroundTimer.Start(TimeBetweenTurns);
    return true;
  }
  void TurnAround() {
    m_Direction = -m_Direction;
    // Mirrored from the scale it started with, so its size survives any number of turns: 0.8
    // becomes -0.8 and then 0.8 again.
    SetLocalScaleX(*m_Transform, Side() * m_InitialLocalScale.x);
    PlayTurnAnimation();
  }
  float Side() const { return static_cast<float>(m_Direction); }

  static constexpr float TimeBetweenTurns = 0.5f;

  Ref<SceneObject> m_Transform;
  float m_PlayerNearRadius = 4;
  float m_FleeSpeedMultiplier = 4;
  // Read by the blowfish alone; the others flee until drag has slowed them, however far that takes
  // them.
  float m_FleeMaxDistanceMultiplier = 2;   // how many times the area it may flee through
  bool m_AllowFlee = true;
  bool m_IsScared = false;
  float m_CurrentSpeed = 0;
  float m_SpeedAnimationModifier = 1;

 private:
  void Scare();
  void Unscare(float limitDistance);

  Ref<FishArea> m_FishArea;
  float m_Speed = 1.2f;                    // units per second; each fish differs a little
  int m_InitialDirection = 1;              // anything else: to the left
  float m_Drag = 2;                        // how soon it is slow again, per second
  bool m_TransitingToScare = false;
  Vector3 m_InitialLocalScale;
  int m_Direction = 1;
  // The speed it cruises at, with the random deviation included; fright starts from it and drag
  // leads back to it.
  float m_InitialSpeed = 0;
  Timer m_TurnAroundTimer, m_ScareTransitionTimer;
};
FIELDS(BaseRoamingFish, m_FishArea, m_Transform, m_Speed, m_InitialDirection, m_PlayerNearRadius, m_FleeSpeedMultiplier,
       m_FleeMaxDistanceMultiplier, m_AllowFlee, m_Drag);

void FishArea::OnUpdate() {
  for (BaseRoamingFish* fish : m_Fishes)
    if (fish) fish->UpdateMovement(Utils::DeltaTime, m_LimitDistance);
}

void BaseRoamingFish::OnStart() {
  m_InitialSpeed = m_CurrentSpeed = Utils::GetRandomPercentualDeviation(m_Speed, 0.3f);
  m_InitialLocalScale = m_Transform->LocalScale();
  m_TurnAroundTimer.Start(TimeBetweenTurns);
  // A random starting point keeps the fish of an area from beating in step.
  PlaySwimAnimation(Random::Shared().Value());
  if (m_InitialDirection == 1) return;
  m_Direction = -1;
  SetLocalScaleX(*m_Transform, -m_InitialLocalScale.x);
}

void BaseRoamingFish::UpdateMovement(float dt, float limitDistance) {
  // Comes first, so that the question about the turn below is answered for this frame's animation.
  UpdateAnimator();
  const Vector3 place = m_Transform->Position();
  const bool turns = IsInTurnAnimation();
  float x;
  if (m_IsScared) {
    if (turns) UpdateTurn();
    else m_CurrentSpeed = Lerp(m_CurrentSpeed, m_InitialSpeed, m_Drag * dt);
    x = place.x + Side() * m_CurrentSpeed * dt;
    // Lerp closes in on the cruising speed without quite reaching it, hence the margin. From 1.2,
    // fright makes 4.8; with a drag of 2 the surplus of 3.6 falls below 0.5 after about one
    // second. During a turn the speed is held, and fright cannot end.
    if (!turns && m_CurrentSpeed - m_InitialSpeed < 0.5f) Unscare(limitDistance);
  } else {
    if (m_TransitingToScare && m_ScareTransitionTimer.IsElapsed()) return Scare();
    x = place.x + m_SpeedAnimationModifier * Side() * m_CurrentSpeed * dt;
    if (m_AllowFlee && !m_TransitingToScare && IsGirlWithin(m_PlayerNearRadius, WithX(place, x)) &&
        IsGirlInDiveBoost(0.75f)) {
      m_TransitingToScare = true;
      // Each fish waits its own time, up to half a second, so that a group does not bolt all at
      // once. Until then it swims on as before.
      return m_ScareTransitionTimer.Start(Random::Shared().Range(0.0f, 0.5f));
    }
    // The new x is dropped in the frame of a turn, so the fish does not go further out.
    if (TurnsBack(limitDistance, x)) return;
    if (turns) UpdateTurn();
  }
  m_Transform->SetPosition(WithX(place, x));
}

void BaseRoamingFish::Scare() {
  // Equal signs mean that it faces her: heading right at x = 10 with the girl at 12 gives 1 on
  // both sides, and it turns left to get away.
  if (Side() == Sign(Utils::MainCharacterPosition.x - m_Transform->Position().x)) TurnAround();
  m_TransitingToScare = false;
  m_IsScared = true;
  m_CurrentSpeed = m_InitialSpeed * m_FleeSpeedMultiplier;
}

void BaseRoamingFish::Unscare(float limitDistance) {
  m_CurrentSpeed = m_InitialSpeed;
  // Limits are not checked during flight, so it may have ended up outside; if it still heads
  // outward, it turns here.
  if (IsBeyond(limitDistance, m_Transform->Position().x)) TurnAround();
  m_IsScared = false;
}

// --- the kinds ---------------------------------------------------------------------------------------------------

class RoamingFish : public BaseRoamingFish {
  COMPONENT(RoamingFish, BaseRoamingFish);

  static constexpr int SWIM_ANIM = 0, TURN_ANIM = 1;

 public:
  void OnStart() override {
    // The base class plays the swim animation in its OnStart, so the animator has to be set up
    // before that.
    SimpleAnimator->Init();
    BaseRoamingFish::OnStart();
  }

 protected:
  void PlaySwimAnimation(float normalizedTime) override { SimpleAnimator->PlayAnimation(SWIM_ANIM, normalizedTime); }
  void PlayTurnAnimation() override { SimpleAnimator->PlayAnimation(TURN_ANIM); }
  bool IsInTurnAnimation() override { return SimpleAnimator->CurrentAnimationIndex() == TURN_ANIM; }
  void UpdateTurn() override {
    // Runs only during a turn, and the last value read stays in force afterwards. The curve should
    // therefore end at 1 if the fish is to swim on at full speed.
    if (DoTurnSlowDown) m_SpeedAnimationModifier = TurnCurve.Evaluate(SimpleAnimator->GetCurrentNormalizedTime());
  }
  void UpdateAnimator() override { SimpleAnimator->OnUpdate(); }

 private:
  Ref<SimpleSpriteAnimator> SimpleAnimator;
  Curve TurnCurve;                         // its speed over a turn
  bool DoTurnSlowDown = false;
};
FIELDS(RoamingFish, SimpleAnimator, TurnCurve, DoTurnSlowDown);

class AnimatorRoamingFish : public BaseRoamingFish {
  COMPONENT(AnimatorRoamingFish, BaseRoamingFish);

 protected:
  void PlaySwimAnimation(float normalizedTime) override { m_Animator->Play("Swim", normalizedTime); }
  void PlayTurnAnimation() override { m_Animator->SetTrigger("Turn"); }
  bool IsInTurnAnimation() override { return m_Animator->CurrentState().IsName("Turn"); }

  Ref<Animator> m_Animator;
};
FIELDS(AnimatorRoamingFish, m_Animator);

// Puffs itself up and swims on as it was heading, fast.
class RoamingFish_Blowfish : public AnimatorRoamingFish {
  COMPONENT(RoamingFish_Blowfish, AnimatorRoamingFish);

 public:
  // Here m_CurrentSpeed stays at the cruising speed, and fright multiplies the step instead: 1.2
  // becomes 4.8 with no slowing down until it ends.
  void UpdateMovement(float dt, float limitDistance) override {
    const Vector3 place = m_Transform->Position();
    float step = Side() * m_CurrentSpeed * dt;
    if (m_IsScared) {
      step *= m_FleeSpeedMultiplier;
      const bool farFromHer = SqrDistanceToGirl(place) > 1.5f * m_PlayerNearRadius * m_PlayerNearRadius;
      // Ends the fright at twice the area's limit, 10 units for a limit of 5, whatever the timer
      // says. Otherwise the time must be up and she must be away: a radius of 4 gives 24 squared,
      // or about 4.9 units. Once calm and past the plain limit, it turns back through TurnsBack.
      if (IsBeyond(m_FleeMaxDistanceMultiplier * limitDistance, place.x + step) ||
          (farFromHer && m_ScaredTimer.IsElapsed()))
        SetScared(false);
    } else if (m_AllowFlee && IsGirlWithin(m_PlayerNearRadius, WithX(place, place.x + step)) &&
               IsGirlInDiveBoost(0.5f)) {
      m_ScaredTimer.Start(m_ScaredTime);
      return SetScared(true);
    } else if (m_Animator->CurrentState().IsName("Swim") && TurnsBack(limitDistance, place.x + step)) {
      return;
    }
    m_Transform->SetPosition(WithX(place, place.x + step));
  }

 private:
  void SetScared(bool scared) {
    m_IsScared = scared;
    m_Animator->SetBool("Scared", scared);
  }

  float m_ScaredTime = 5;                  // seconds at least, unless it leaves its waters
  Timer m_ScaredTimer;
};
FIELDS(RoamingFish_Blowfish, m_ScaredTime);

}  // namespace Talvo
