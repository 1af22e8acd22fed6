#pragma once
// Flares in the camera's eye, and specks that glow.

#include "core/Game.h"
#include "platform/drawing/Renderer.h"
#include "platform/math/Curve.h"

namespace Talvo {

// A row of sprites along the line from a light to the camera, seen while the camera is inside the volume.
class CustomLensFlare : public Component {     // with a trigger volume
  COMPONENT(CustomLensFlare, Component);

 public:
  struct Flare {
    Ref<SpriteRenderer> m_SpriteRenderer;
    float m_Position = 0;                      // 0 at the light, 1 at the target
    float m_OriginalAlpha = 1;
    RECORD(Flare);
  };

  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;

 private:
  void CalculateAlpha();
  void UpdateSprites();
  void UpdateSpritesVisibility();

  std::vector<Flare> m_Flares;
  Vector3 m_Offset;                            // of the target
  float m_InnerRadius = 1;                     // full strength up to here
  bool m_MirrorDirection = true;
  Ref<SceneObject> m_Origin, m_Target;         // none: its object, the main camera
  bool m_Visible = false;
  float m_Alpha = 0;
  Ref<Collider> m_Collider2D;
};

// Each speck has a size, depth, strength and pulse of its own.
class GlowingParticle : public Component {
  COMPONENT(GlowingParticle, Component);

 public:
  void OnStart() override;
  void OnUpdate() override;

 private:
  float m_Scale = 1, m_ScaleDeviation = 0;
  float m_ZDeviation = 0;
  float m_OpacityScale = 1, m_OpacityScaleDeviation = 1;
  bool m_UseFade = false;
  Curve m_FadeCurve;                           // the opacity over a pulse
  float m_LoopLength = 10, m_LoopLengthDeviation = 5;   // seconds
  std::vector<Ref<SpriteRenderer>> m_Sprites;
  float m_T = 0;

  // Nothing reads these.
  bool m_LoopOpacity = false;
  float m_OpacityFrequency = 0;
};

}  // namespace Talvo
