/*
 * An area of ground owns the rhythm of its bugs: it initialises them, updates them and makes them
 * jump when its own state becomes heavy enough. A bug goes from Hidden to Idle when the girl comes
 * near, and a jump takes it through Fly, Arc and Fall back to Idle. It reads its speeds and
 * distances from the first area that made it jump. The area can also run a light, which comes on
 * some time after a push and goes off again later.
 */
#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "character/Girl.h"
#include "core/TransformExtensions.h"
#include "core/time/Timer.h"
#include "platform/math/Random.h"
#include "presentation/animation/SimpleSpriteAnimator.h"
#include "presentation/animation/VisualNoise.h"
#include "presentation/lights/LuminescentComponent.h"
#include "world/heavy/BaseHeavyTriggeredObject.h"

namespace Talvo {

class UmbrellaBugArea;

// Sits under its umbrella. The girl's weight throws it up, and it sails down again.
class UmbrellaBug : public Component {
  COMPONENT(UmbrellaBug, Component);

  static constexpr int APPEAR_ANIMID = 0, TRFLY_ANIMID = 2, TRFALL_ANIMID = 4, TRIDLE_ANIMID = 6;

 public:
  // The order counts: Jump takes Fly and whatever follows it as being in the air.
  NESTED_ENUM_TABLE(State, Hidden = 0, Idle = 1, Fly = 2, Arc = 3, Fall = 4);

  void Init();                           // these are called by its area
  void UpdateBug();
  void Jump(const UmbrellaBugArea& parentArea);
  void SetState(State state);

 private:
  void UpdateFly();
  void UpdateArc();
  void UpdateFall();
  void MoveToHeight(float y) { Object().SetPosition(WithY(Position(), y)); }
  void Sway(float amplitude) { VisualNoise->SetAmplitude({amplitude, 0}); }

  Ref<SimpleSpriteAnimator> Animator;
  Ref<::Talvo::VisualNoise> VisualNoise;   // its sway
  Ref<SceneObject> m_Transform;          // what she comes near to
  float m_SqrDistanceToUnhide = 1;
  Ref<const UmbrellaBugArea> m_ParentArea;   // the first that made it jump
  State m_State = State::Hidden;
  float m_CurrentSpeed = 0;              // upwards
  float m_InitialY = 0, m_TargetY = 0;   // where it rests, and how far above that it climbs
  float m_CurrentFallSpeed = 0;          // the fastest of this fall; negative
  float m_InitialAmplitudeX = 0;
  Timer m_DelayTimer;                    // before it takes off
};
FIELDS(UmbrellaBug, Animator, VisualNoise, m_Transform, m_SqrDistanceToUnhide);

// Ground that they sit on. A light may answer them.
class UmbrellaBugArea : public BaseHeavyTriggeredObject {
  COMPONENT(UmbrellaBugArea, BaseHeavyTriggeredObject);

 public:
  NESTED_ENUM_TABLE(LuminiscentState, None = 0, Wait = 1, Active = 2);

  float MinVerticalDistance = 1, MaxVerticalDistance = 1.5f;   // how far they climb
  float FlySpeed = 25, Acceleration = 20, FallAcceleration = 8;
  float MinFallSpeed = -0.5f, MaxFallSpeed = -1;
  float Delay = 0.35f;                   // seconds at most until a bug takes off

  void OnCreate() override {
    // Set before the base's OnCreate, so that it already holds when that runs.
    m_Save = false;
    BaseHeavyTriggeredObject::OnCreate();
  }
  void OnStart() override {
    for (UmbrellaBug* bug : Bugs)
      if (bug) bug->Init();
  }
  void OnUpdate() override {
    BaseHeavyTriggeredObject::OnUpdate();
    for (UmbrellaBug* bug : Bugs)
      if (bug) bug->UpdateBug();
    UpdateLight();
  }

 protected:
  void OnStateChanged(State, State newState) override {
    // This relies on the order of the base's states: those below GroundHeavy do not throw the bugs
    // up.
    if (newState < State::GroundHeavy) return;
    for (UmbrellaBug* bug : Bugs)
      if (bug) bug->Jump(*this);
    if (!LuminiscentToTrigger) return;
    // Pushed at 0 seconds the light comes on at 3 and goes off at 7; another push at 5 puts that
    // off to 9. A push during the wait changes nothing.
    if (m_LuminiscentState == LuminiscentState::None) SetLight(LuminiscentState::Wait, LuminiscentWait);
    else if (m_LuminiscentState == LuminiscentState::Active) m_LuminiscentTimer.Start(LuminiscentTriggeredTime);
  }

 private:
  void SetLight(LuminiscentState state, float duration) {
    m_LuminiscentState = state;
    m_LuminiscentTimer.Start(duration);
  }
  void UpdateLight() {
    if (!LuminiscentToTrigger || !m_LuminiscentTimer.IsElapsed()) return;
    // The end of the wait turns the light on and starts the timer again, this time for how long it
    // stays lit.
    if (m_LuminiscentState == LuminiscentState::Wait) {
      LuminiscentToTrigger->OnEnter();
      SetLight(LuminiscentState::Active, LuminiscentTriggeredTime);
    } else {
      LuminiscentToTrigger->OnExit();
      m_LuminiscentTimer.Stop();
      m_LuminiscentState = LuminiscentState::None;
    }
  }

  std::vector<Ref<UmbrellaBug>> Bugs;
  Ref<LuminescentComponent> LuminiscentToTrigger;
  float LuminiscentWait = 3, LuminiscentTriggeredTime = 4;   // seconds until it comes on, and that it stays
  LuminiscentState m_LuminiscentState = LuminiscentState::None;
  Timer m_LuminiscentTimer;
};
FIELDS(UmbrellaBugArea, Bugs, LuminiscentToTrigger, LuminiscentWait, LuminiscentTriggeredTime, MinVerticalDistance,
       MaxVerticalDistance, FlySpeed, Acceleration, FallAcceleration, MinFallSpeed, MaxFallSpeed, Delay);

// --- a bug -------------------------------------------------------------------------------------------------------

void UmbrellaBug::Init() {
  VisualNoise->SetEnabled(false);
  // Must be read before a fall begins, because Sway overwrites the amplitude and this is the full
  // value it is scaled from.
  m_InitialAmplitudeX = VisualNoise->Amplitude().x;
  m_CurrentSpeed = 0;
  m_InitialY = Position().y;
  m_State = State::Hidden;
}

// Sound and animation depend on the change, not just on the new state: Idle after Fall is a
// landing, Idle after Hidden an appearance. Arc has neither and goes on with what Fly started.
void UmbrellaBug::SetState(State state) {
  struct Effect { std::uint32_t sound; int animation; };
  using Sounds = SoundIds::EVENTS;
  auto show = [&](const Effect& effect) {
    AudioManager::Post(effect.sound, &Object());
    Animator->PlayAnimation(effect.animation);
  };
  const State before = std::exchange(m_State, state);
  if (state == State::Fall) show({Sounds::PLAY_SFX_CAVE_MUSHROOM_GROUND_AIR, TRFALL_ANIMID});
  else if (state == State::Fly) show({Sounds::PLAYSFX_CAVE_MUSHROOM_GROUND, TRFLY_ANIMID});
  else if (state == State::Idle && before == State::Fall)
    show({Sounds::PLAY_SFX_CAVE_MUSHROOM_GROUND_FALL, TRIDLE_ANIMID});
  else if (state == State::Idle && before == State::Hidden)
    show({Sounds::PLAY_SFX_CAVE_MUSHROOM_GROUND_APPEAR, APPEAR_ANIMID});
}

void UmbrellaBug::Jump(const UmbrellaBugArea& parentArea) {
  if (!m_ParentArea) m_ParentArea = &parentArea;
  // A bug in the air ignores further pushes. A hidden one does take off, and it lands in Idle, so
  // it is then out for good without having played its appearance.
  if (m_State >= State::Fly) return;
  Random& random = Random::Shared();
  // A distance above the resting height, not a height in the world.
  m_TargetY = random.Range(m_ParentArea->MinVerticalDistance, m_ParentArea->MaxVerticalDistance);
  SetState(State::Fly);
  // The random part of the delay keeps bugs pushed together from rising as one; at 0.35 they start
  // within about a third of a second.
  m_DelayTimer.Start(random.Value() * m_ParentArea->Delay);
  m_CurrentFallSpeed = random.Range(m_ParentArea->MinFallSpeed, m_ParentArea->MaxFallSpeed);
}

void UmbrellaBug::UpdateBug() {
  // The animation is advanced by hand here, in whatever state the bug is.
  Animator->OnUpdate();
  switch (m_State) {
    case State::Hidden:
      if (SqrDistanceToGirl(m_Transform->Position()) < m_SqrDistanceToUnhide) SetState(State::Idle);
      return;
    case State::Idle: return;
    case State::Fly: return UpdateFly();
    case State::Arc: return UpdateArc();
    case State::Fall: return UpdateFall();
  }
}

void UmbrellaBug::UpdateFly() {
  // The sound and the animation of Fly began with the jump; just the movement waits.
  if (!m_DelayTimer.IsElapsed()) return;
  // This is where the push ends, not the top. Starting from rest at an acceleration of 20, a bug
  // is at about 6.3 units per second after 1 unit, and slowing by 8 in Arc carries it some 2.5
  // units further.
  if (m_TargetY < Position().y - m_InitialY) SetState(State::Arc);
  m_CurrentSpeed = MoveTowards(m_CurrentSpeed, m_ParentArea->FlySpeed, m_ParentArea->Acceleration * Utils::DeltaTime);
  MoveToHeight(Position().y + m_CurrentSpeed * Utils::DeltaTime);
}

void UmbrellaBug::UpdateArc() {
  m_CurrentSpeed = MoveTowards(m_CurrentSpeed, m_CurrentFallSpeed, m_ParentArea->FallAcceleration * Utils::DeltaTime);
  MoveToHeight(Position().y + m_CurrentSpeed * Utils::DeltaTime);
  // The speed heads for a negative value, so it is bound to drop below this; Fall thus begins just
  // before the top.
  if (m_CurrentSpeed > 0.1f) return;
  // The last fall faded the sway out, so it is restored before the noise is switched on.
  Sway(m_InitialAmplitudeX);
  VisualNoise->SetEnabled(true);
  SetState(State::Fall);
}

void UmbrellaBug::UpdateFall() {         // it sways less and less as it comes down
  m_CurrentSpeed = MoveTowards(m_CurrentSpeed, m_CurrentFallSpeed, m_ParentArea->FallAcceleration * Utils::DeltaTime);
  const float height = Position().y + m_CurrentSpeed * Utils::DeltaTime;
  // Sway is full down to 1 unit above the resting place and then fades with the height: at 0.25 it
  // is a quarter.
  Sway(m_InitialAmplitudeX * Clamp01(height - m_InitialY));
  // As long as the new height is on the same side of the resting place, the bug keeps falling.
  // Once it would cross, it is set exactly on m_InitialY, so repeated jumps do not shift it.
  if (Sign(height - m_InitialY) == Sign(Position().y - m_InitialY)) return MoveToHeight(height);
  VisualNoise->SetEnabled(false);
  MoveToHeight(m_InitialY);
  SetState(State::Idle);
}

}  // namespace Talvo
