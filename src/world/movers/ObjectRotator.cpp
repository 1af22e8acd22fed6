/*
 * Turns an object about its z axis at a speed that may first be eased in. OnStart notes the
 * rotations to be kept and either starts the easing timer or sets full speed at once. Each frame
 * then works out the speed, turns the object, and puts the kept rotations back.
 */
#include "core/time/Easing.h"
#include "core/time/Timer.h"
#include "world/movers/Turning.h"

namespace Talvo {

// Turns its object, gathering speed if it is told to, for ever or until it stands upright.
class ObjectRotator : public Component {
  COMPONENT(ObjectRotator, Component);

 public:
  struct KeepObjectRotationElement {   // does not turn with it
    Ref<SceneObject> m_Transform;
    Quaternion m_InitialRotation;
    RECORD(KeepObjectRotationElement);
  };

  void OnEnable() override {
    if (CopyInitialRotationFrom) Object().SetRotation(CopyInitialRotationFrom->Rotation());
  }
  void OnStart() override {
    for (KeepObjectRotationElement& keep : m_KeepRotations)
      if (keep.m_Transform) keep.m_InitialRotation = keep.m_Transform->Rotation();
    if (m_EasingTime > 0) m_Timer.Start(m_EasingTime);
    else m_CurrentSpeed = m_RotatingSpeed;
  }
  void OnUpdate() override {
    if (m_Timer.IsStarted()) {
      // With linear easing and 10 degrees a second, half the easing time gives 5. Once the timer
      // is stopped the last speed worked out stays in force.
      m_CurrentSpeed = Utils::Easing::DoEase(m_EasingType, m_Timer.GetProgressRatio()) * m_RotatingSpeed;
      m_Timer.StopIfElapsed();
    }
    Rotate();
    // Has to follow the turn, which carries the objects below this one with it; put back earlier,
    // they would show turned.
    for (const KeepObjectRotationElement& keep : m_KeepRotations)
      if (keep.m_Transform) keep.m_Transform->SetRotation(keep.m_InitialRotation);
  }

 private:
  void Rotate() {
    const float step = (m_UseUnscaledTime ? Utils::UnscaledDeltaTime : Utils::DeltaTime) * m_CurrentSpeed;
    const float before = Object().Rotation().AngleZ();
    TurnBy(Object(), m_AntiClockWise ? step : -step);
    const float after = Object().Rotation().AngleZ();
    // Angles run from 0 to 360, so passing upright shows as a jump across 180: clockwise from 2 to
    // 359, or the other way from 358 to 1. Passing 180 itself goes in the opposite sense and does
    // not count.
    if (!StopAtZeroRotation || !(m_AntiClockWise ? before > 180 && after < 180 : before < 180 && after > 180)) return;
    // Drops what the last step went too far, so it stands exactly upright.
    Object().SetRotation({});
    SetEnabled(false);
  }

  std::vector<KeepObjectRotationElement> m_KeepRotations;
  float m_RotatingSpeed = 10;          // degrees a second
  bool m_AntiClockWise = false;
  bool m_UseUnscaledTime = false;      // also while the game stands still
  Ref<SceneObject> CopyInitialRotationFrom;
  float m_EasingTime = 0;              // seconds until it has its full speed
  Utils::Easing::Type m_EasingType = Utils::Easing::Type::Linear;
  bool StopAtZeroRotation = false;
  Timer m_Timer;
  float m_CurrentSpeed = 0;
};
FIELDS(ObjectRotator::KeepObjectRotationElement, m_Transform);
FIELDS(ObjectRotator, m_KeepRotations, m_RotatingSpeed, m_AntiClockWise, m_UseUnscaledTime, CopyInitialRotationFrom,
       m_EasingTime, m_EasingType, StopAtZeroRotation);

}  // namespace Talvo
