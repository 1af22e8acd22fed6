#pragma once
// What lies over the whole picture of the main camera: paper, a colour filter, brightness, a colour to fade to and
// from, and the bars of cinematic scenes. All of it runs on game time.

#include "core/boot/IGameListener.h"
#include "core/time/Timer.h"
#include "platform/drawing/Material.h"
#include "platform/drawing/Painter.h"
#include "platform/drawing/Sprite.h"
#include "save/ComponentSaveGameListener.h"

namespace Talvo {

class PostFX : public ComponentSaveGameListener, public CameraEffect, public IGameListener {
  COMPONENT(PostFX, ComponentSaveGameListener);

 public:
  // --- fades: durations in seconds
  void FadeToColor(const Color& color, float duration);
  void FadeFromColor(const Color& color, float duration);
  void FadeToWhite() { FadeToColor(Color::White, m_fadeToBlackDuration); }
  void FadeToBlack() { FadeToColor(Color::Black, m_fadeToBlackDuration); }
  void FadeFromWhite() { FadeFromColor(Color::White, m_fadeToBlackDuration); }
  void FadeFromBlack() { FadeFromColor(Color::Black, m_fadeToBlackDuration); }
  bool IsFading() const { return m_fadeSolidColor.IsBlending(); }

  void FadeColorFilter(const Color& color, float duration);   // from the present filter; alpha is its strength
  void SetBrightness(float brightness);                       // -1..1, 0 is neutral
  static void Brighten(Painter& painter, float brightness);   // as much as such a value does

  // --- bars above and below; without `ignoreInput` the player has no control until they are gone
  void SetCinematicMode(bool enable, float duration, bool ignoreInput);
  void SetCinematicMode(bool enable, bool ignoreInput) {
    SetCinematicMode(enable, m_cinematicModeTransitionDuration, ignoreInput);
  }
  void ResetCinematicMode() { SetCinematicMode(false, 0.1f, true); }
  bool IsCinematicModeEnabled() const { return m_cinematicMode; }
  bool IsCinematicModeInTransition() const { return m_cinematicModeTimer.IsStarted(); }

  void SelectNextPaperSprite();
  const Material& PassMaterial() const { return m_material; }

  void PrepareSection(SectionType section) override;
  void ResetSection(SectionType section) override;
  void OnGameEnded() override;

  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;
  void OnCameraRendered(Painter& painter) override;

 private:
  static constexpr float m_fadeToBlackDuration = 1.5f;
  static constexpr float m_cinematicModeTransitionDuration = 1.5f;
  static constexpr float m_cinematicModeHeight = 0.075f;      // of each bar, in parts of the picture

  void UpdateCinematicBars();
  void ListSaved(SavedFields& saved) override;

  std::string m_shader = "FullScreen";
  Color m_colorFilter;                                        // at the start
  std::vector<std::shared_ptr<Sprite>> m_paperSprites;
  float MinPaperDurationRange = 0.1f, MaxPaperDurationRange = 0.2f;

  Material m_material;
  BlendColor m_fadeColorFilter, m_fadeSolidColor;
  Timer m_paperTimer, m_cinematicModeTimer;
  int m_lastPaperIdx = 0;
  float m_barHeightBefore = 0;                                // where the bars' transition began
  bool m_cinematicMode = false, m_cinematicModeIgnoreInput = false;
};

}  // namespace Talvo
