/*
 * Moves two kinds of jellyfish. The first drifts in a fixed direction at a speed read from a
 * repeating pulse curve, and at the end of its life span stops or starts over from its first
 * place. The second is a state machine on one timer: it waits unseen, fades in, glows, fades out
 * and waits again. Enter sets the state and starts the timer together, so the two stay in step,
 * and an update moves on by one state at most.
 */
#include "core/time/Timer.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/Renderer.h"
#include "presentation/effects/Faders.h"

namespace Talvo {

// Drifts on with a pulse.
class JellyFish : public Component {
  COMPONENT(JellyFish, Component);

 public:
  void OnStart() override {
    m_OriginalPosition = Position();
    m_SpeedTimer.Start(m_CurveLength);
  }
  void OnUpdate() override {
    // Without the loop this returns in every later frame too, as the age stays past the limit, so
    // the jellyfish rests where it is.
    if (m_UseLifeSpan && m_Timer > m_LifeSpan) {
      if (!m_Loop) return;
      m_Timer = 0;
      Object().SetPosition(m_OriginalPosition);
    }
    Object().SetRight(Normalize(m_Direction));
    // The direction is not normalized here, so its length scales the speed: (2, 0, 0) with speed 1
    // and a curve value of 0.5 makes 1 unit per second.
    Object().Translate(m_Direction * (m_Speed * m_Curve.Evaluate(m_SpeedTimer.GetProgressRatio()) * Utils::DeltaTime));
    if (m_SpeedTimer.IsElapsed()) m_SpeedTimer.Start(m_CurveLength);
    m_Timer += Utils::DeltaTime;
  }

 private:
  Vector3 m_Direction;
  Curve m_Curve;                           // its speed over a pulse
  float m_CurveLength = 1;                 // seconds
  float m_Speed = 1;
  float m_LifeSpan = 10;                   // seconds; then it rests
  bool m_UseLifeSpan = true;
  bool m_Loop = false;                     // or begins again
  Vector3 m_OriginalPosition;
  float m_Timer = 0;                       // its age
  Timer m_SpeedTimer;
};
FIELDS(JellyFish, m_Direction, m_Curve, m_CurveLength, m_Speed, m_LifeSpan, m_UseLifeSpan, m_Loop);

// Rises out of the dark, glows for a while and is gone, over and over.
class LuminiscentJellyfishComponent : public Component {
  COMPONENT(LuminiscentJellyfishComponent, Component);

 public:
  NESTED_ENUM_TABLE(State, Waitting = 0, LineAppearing = 1, Line = 2, GlowingAppearing = 3, Glowing = 4,
                    Disappearing = 5);

  void OnEnable() override {
    m_InitialPosition = Object().LocalPosition();
    Restart();
  }

  // Disappearing needs no call, since the tint began to fade out as that state was entered.
  void OnDisable() override {
    const bool glows = m_CurrentState == State::GlowingAppearing || m_CurrentState == State::Glowing;
    if (glows && TintFader) TintFader->FadeOutTint();   // else it would stay lit for good
  }

  void OnUpdate() override {
    if (m_CurrentState != State::Waitting) Rise();
    // Both values are read before Enter can restart the timer, so the whole switch works with the
    // state that was current when the frame began.
    const float progress = m_Timer.GetProgressRatio();
    const bool elapsed = m_Timer.IsElapsed();
    switch (m_CurrentState) {
      case State::Waitting:
        if (!elapsed) return;
        m_Animator->SetEnabled(true);
        return Enter(State::LineAppearing, AppearLineDuration);
      case State::LineAppearing:
        m_Body->color.a = progress;
        if (elapsed) Enter(State::Line, Around(LineDuration));
        return;
      case State::Line:
        if (!elapsed) return;
        if (TintFader) TintFader->FadeInTint();
        return Enter(State::GlowingAppearing, GlowAppearDuration);
      case State::GlowingAppearing:
        SetGlow(progress);
        if (elapsed) Enter(State::Glowing, Around(GlowDuration));
        return;
      case State::Glowing:
        if (!elapsed) return;
        if (TintFader) TintFader->FadeOutTint();
        return Enter(State::Disappearing, DisappearDuration);
      case State::Disappearing:
        m_Body->color.a = 1 - progress;
        // The glow curve runs backward here: a quarter of the way through, it is read at 0.75.
        SetGlow(1 - progress);
        if (elapsed) Restart();
        return;
    }
  }

 private:
  void Restart() {
    Object().SetLocalPosition(m_InitialPosition);
    Enter(State::Waitting, Around(StartTime));
    m_Animator->SetEnabled(false);
    m_Body->color.a = 0;
    // This sets the glow to the curve's value at 0, so the curve has to begin at 0 for the wait to
    // be dark.
    SetGlow(0);
  }
  void Enter(State state, float duration) {
    m_CurrentState = state;
    m_Timer.Start(duration);
  }
  // Used for the wait, the line and the glow; the three fades between them keep their exact
  // length.
  float Around(float duration) const { return Utils::GetRandomDeviation(duration, RandomTimeDeviation); }
  void SetGlow(float progress) {
    const float alpha = LightOnCurve.Evaluate(progress);
    for (SpriteRenderer* sprite : m_LuminicentObjects)
      if (sprite) sprite->color.a = alpha;
  }
  void Rise() {
    // The whole part of normalizedTime counts finished strokes, and Repeat drops it: 2.3 becomes
    // 0.3, the place in the current stroke where the curve is read.
    const float speed = m_Speed * m_Curve.Evaluate(Repeat(m_Animator->CurrentState().normalizedTime, 1));
    Object().SetLocalPosition(Object().LocalPosition() + Object().Up() * (speed * Utils::DeltaTime));
  }

  float RandomTimeDeviation = 0.5f;        // seconds, as are these
  float StartTime = 5, AppearLineDuration = 1.5f, LineDuration = 2, GlowAppearDuration = 1.5f, GlowDuration = 3,
        DisappearDuration = 1;
  Curve LightOnCurve;                      // alpha of the glow
  Ref<TintFaderComponent> TintFader;       // lights up what is around it
  Curve m_Curve;                           // its speed over a stroke
  float m_Speed = 1;
  Ref<Animator> m_Animator;
  Ref<SpriteRenderer> m_Body;
  std::vector<Ref<SpriteRenderer>> m_LuminicentObjects;
  State m_CurrentState = State::Waitting;
  Vector3 m_InitialPosition;
  Timer m_Timer;
};
FIELDS(LuminiscentJellyfishComponent, RandomTimeDeviation, StartTime, AppearLineDuration, LineDuration,
       GlowAppearDuration, GlowDuration, DisappearDuration, LightOnCurve, TintFader, m_Curve, m_Speed, m_Animator,
       m_Body, m_LuminicentObjects);

}  // namespace Talvo
