#pragma once
// The bubbles that a splash drives down, behind and before whoever dives.

#include "platform/animation/Animator.h"
#include "platform/drawing/ParticleSystem.h"

#include "core/Game.h"

namespace Talvo {

class WaterSplashDownComponent : public Component {
  COMPONENT(WaterSplashDownComponent, Component);

 public:
  void SetRenderSorting(SortingLayer layer, int order);   // just over what is there
  ::platform::Animator* Animator() const { return m_Animator; }

 private:
  Ref<::platform::Animator> m_Animator;
  Ref<SpriteRenderer> m_Front, m_Back;
  Ref<ParticleSystem> m_ParticlesRenderer;
};

}  // namespace Talvo
