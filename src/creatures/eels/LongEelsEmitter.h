#pragma once
// The long eels that dart past the great one.

#include "presentation/animation/SimpleSpriteAnimator.h"

namespace Talvo {

class EelBossComponent;

class LongEelsEmitter : public Component {
  COMPONENT(LongEelsEmitter, Component);

 public:
  bool SkipPlay = false;                   // none comes

  void PlayTopLongEel();
  void PlayBottomLongEel();
  void PlayDoubleLongEel();                // one, and soon the other
  void PlayRandomLongEel();

  void OnStart() override;
  void OnUpdate() override;

 private:
  void PlayEel(SimpleSpriteAnimator* eel, SceneObject* spawnPoint, Vector3& spawnOffset);

  Ref<EelBossComponent> Owner;
  Ref<SceneObject> m_TopSpawnPoint, m_BottomSpawnPoint;
  Ref<SimpleSpriteAnimator> m_TopLongEel, m_BottomLongEel;
  float m_LongEelHorizontalDeviation = 1;
  float m_MinSecondEelDelay = 0.2f, m_SecondEelDelay = 0.5f;   // seconds: at least, and at most so many more
  Vector3 m_TopSpawnOffset, m_BottomSpawnOffset;
  Timer m_Timer;                           // until the second eel
};

}  // namespace Talvo
