#pragma once
// A group of renderers that appears: out of nothing from a point outward, or as ink that spreads frame by frame. It may
// fade away again after a while.

#include "core/time/Timer.h"
#include "platform/math/Curve.h"
#include "platform/scene/Routine.h"
#include "presentation/effects/PropertyBlocks.h"

namespace Talvo {

struct ShaderEffect {
  NESTED_ENUM_TABLE(AppearType, None = 0, Dissolve = 1, Ink = 2, DissolveDisappear = 3);
};

// It works while it is enabled, and disables itself when there is nothing more to do. Its pictures may still be on
// their way as it is asked to appear: then it begins when they are there.
class DissolveEffect : public Component {
  COMPONENT(DissolveEffect, Component);

 public:
  void Appear(const Vector3& position);
  void TimeLineStart(float initialTime, float duration, const Vector3& position, float fadeStart, float fadeDuration);
  void InstantShow();
  void Reset();                                // nothing is seen of it
  void SetFPS(int fps);                        // of the ink
  void AppearingDone();
  bool HasFadeOff() const { return m_FadeOffDuration > 0; }
  const Curve& GetDissolveAnimationCurve() const;

  void OnCreate() override;
  void OnEnable() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  using AppearType = ShaderEffect::AppearType;
  struct InkFrame {
    std::shared_ptr<Texture> texture;
    Vector4 place{1, 1, 0, 0};                 // of the picture's coordinates in the texture: scale, offset
  };

  enum class Wish { None, Appear, Show };

  Routine WaitForSprites();
  void ListInkFrames();
  void Begin();
  void UpdateInkIndex(int index);
  void UpdateFadeOff();
  void UpdateDissolve();
  void SetRenderersEnabled(bool enabled);

  std::vector<Ref<Renderer>> AllRenderers;     // none: all below its object
  AppearType m_Type = AppearType::None;
  float m_DelayTime = 0;
  float m_FadeOffDuration = 0, m_FadeOffDelay = 3;   // 0: it stays; seconds from the beginning
  float m_Duration = 1;                        // of the dissolve
  bool m_UseOwnDissolveCurve = false;
  Curve m_DissolveCurve;
  std::vector<std::shared_ptr<Texture>> m_MaskTextures;   // the frames of the ink,
  std::vector<std::shared_ptr<Sprite>> m_MaskSprites;     // or these
  int m_FPS = 12;

  PropertyBlocks m_PropertyBlock;
  std::vector<InkFrame> m_InkFrames;
  RoutineHandle m_Waiting;
  bool m_IsReady = false;                      // all sprites are there
  Wish m_Wish = Wish::None;                    // what was asked for before
  Vector3 m_Start;                             // where it appears from
  int m_NumTextures = 0, m_CurrentTextureIdx = 0;
  float m_ElapsedTime = 0, m_FrameDuration = 0, m_NextFrameTime = 0;
  Timer m_FadeOffTimer;
  float m_FadeOffTotalDelay = 0;               // left until it fades
};

// A ring that grows and fades, and then switches its object off.
class DistortionWaveEffect : public Component {
  COMPONENT(DistortionWaveEffect, Component);

 public:
  void Play();
  bool IsFinished() const { return m_Timer.IsElapsed(); }

  void OnUpdate() override;

 private:
  float m_InitialScale = 0, m_FinalScale = 0;
  float m_Duration = 0;
  float m_Magnitude = 0.1f;
  Ref<SceneObject> Object_, Root;              // what is switched off; what grows
  Ref<Renderer> m_Renderer;
  Timer m_Timer;
};

}  // namespace Talvo
