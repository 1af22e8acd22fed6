#pragma once

#include "core/time/Easing.h"
#include "core/time/Timer.h"

namespace Talvo {

// Carries an object to another one in a given time, once, following it if it moves.
class MoveObjectToTarget : public Component {
  COMPONENT(MoveObjectToTarget, Component);

 public:
  bool IsCompleted() const { return m_IsCompleted; }
  void End();                       // here and now

  void OnStart() override;
  void OnUpdate() override;

 private:
  Ref<SceneObject> Self, Target;
  float InterPolationTime = 1;      // seconds
  Utils::Easing::Type EasyType = Utils::Easing::Type::EaseInOutQuad;
  Timer m_Timer;
  Vector3 m_InitialPosition;
  bool m_IsCompleted = false;
};

}  // namespace Talvo
