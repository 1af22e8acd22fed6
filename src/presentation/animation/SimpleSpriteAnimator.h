#pragma once
// Plays lists of sprites on a renderer, by game time.

#include <memory>
#include <vector>

#include "core/time/Timer.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

class SimpleSpriteAnimator : public Component {
  COMPONENT(SimpleSpriteAnimator, Component);

 public:
  struct SimpleAnimation {
    float Duration = 1;                          // of one pass over all sprites
    bool Loop = false;
    std::vector<std::shared_ptr<Sprite>> Sprites;
    // Where animations follow each other, a looping one leaves at the end of a pass with this chance.
    float PlayNextAnimationProbability = 1;
    int NextAnimationIdxOffset = 1;
    RECORD(SimpleAnimation);
  };

  SpriteRenderer* Renderer() const { return m_Renderer; }
  int StartAnimationIdx() const { return m_StartAnimation; }
  void SetStartAnimationIdx(int idx) { m_StartAnimation = idx; }
  int CurrentAnimationIndex() const { return m_CurrentIdx; }

  void Init();                                   // what happens whenever it is enabled
  void PlayAnimation(int idx, float normalizedTime = 0);   // from 0..1 of its length
  void PlayAnimationFromFrame(int idx, int startFrame);
  void PlayAnimationOnRandomFrame(int idx);
  bool IsPlaying() const { return m_Timer.IsStarted(); }
  float GetCurrentNormalizedTime() const { return m_Timer.GetProgressRatio(); }

  void OnEnable() override { Init(); }
  void OnUpdate() override;                      // owners of many call it themselves

 protected:
  virtual void OnFrameUpdated() {}               // another sprite is shown

  int m_CurrentIdx = 0;
  int m_CurrentFrameIdx = -1;                    // none shown yet

 private:
  void Start(int idx, float normalizedTime);
  void UpdateAnimation();
  void ShowFrame();

  std::vector<SimpleAnimation> m_Animations;
  int m_StartAnimation = 0;
  bool m_StartOnRandomFrame = false;
  bool m_DeactivateOnFinish = false;
  bool m_PlayOnStart = true;
  bool m_PlayAll = false;                        // animations follow each other
  Ref<SpriteRenderer> m_Renderer;
  Timer m_Timer;
};

}  // namespace Talvo
