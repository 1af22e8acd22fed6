#pragma once
// Volumes that change the mood as the girl comes through: at once over a time, or with her way across them.

#include "core/Game.h"
#include "platform/physics/Collider.h"

namespace Talvo {

class ColorTrigger : public Component {
  COMPONENT(ColorTrigger, Component);

 public:
  NESTED_ENUM_TABLE(BlendType, Time = 0, LeftToRight = 1, RightToLeft = 2, TopToBottom = 3, BottomToTop = 4);

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerStay(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void SetOneWay(bool oneWay) { m_OneWay = oneWay; }

 private:
  virtual void Apply(const Color& color, float duration) = 0;
  void BlendAcross(const Collider& other);

  BlendType m_BlendType = BlendType::Time;
  Color m_TargetColor = Color::White;      // of a timed change, or at the far end
  float m_BlendDuration = 0;               // seconds of a timed change
  Color m_FromColor = Color::White;        // at the near end
  bool m_PlayOnce = true;
  bool m_OneWay = true;                    // walking back does not take the colour back
  float m_FromPercentage = 0, m_TargetPercentage = 1;   // how far the colour has come at the ends
  Ref<Collider> m_Collider;                // its bounds are the way across
  float m_BlendParameter = 0;
  bool m_Active = true;
};

class ColorFilterTrigger : public ColorTrigger {
  COMPONENT(ColorFilterTrigger, ColorTrigger);
  void Apply(const Color& color, float duration) override;
};

class BackgroundColorTrigger : public ColorTrigger {
  COMPONENT(BackgroundColorTrigger, ColorTrigger);
  void Apply(const Color& color, float duration) override;
};

}  // namespace Talvo
