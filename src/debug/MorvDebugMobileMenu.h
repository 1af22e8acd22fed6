#pragma once
// A menu of the developers on the screen of a phone: touching both lower corners at once opens and closes it. It ends
// itself in a scene without DebugOptions.

#include <array>

#include "core/Game.h"
#include "platform/ui/Graphic.h"

namespace Talvo {

class MorvDebugTouchController;

class MorvDebugMobileMenu : public Component {
  COMPONENT(MorvDebugMobileMenu, Component);

 public:
  // Buttons whose presses last for a frame.
  NESTED_ENUM_TABLE(Flag, Pause, Resume, Slow, Fast, CameraZoomIn, CameraZoomOut, CameraReset, ChapterGo, Count);
  static bool IsPressed(Flag flag) { return At(flag).pressed; }
  static bool IsJustPressed(Flag flag) { return At(flag).justPressed; }
  static bool IsGhostJustPressed() { return ghostJustPressed; }     // until the end of the frame after
  static bool IsGhostJustReleased() { return ghostJustReleased; }

  // --- what the buttons call
  void PauseDown() { Press(Flag::Pause); }
  void PauseUp() { Release(Flag::Pause); }
  void ResumeDown() { Press(Flag::Resume); }
  void ResumeUp() { Release(Flag::Resume); }
  void SlowDown() { Press(Flag::Slow); }
  void SlowUp() { Release(Flag::Slow); }
  void FastDown() { Press(Flag::Fast); }
  void FastUp() { Release(Flag::Fast); }
  void CameraZoomInDown() { Press(Flag::CameraZoomIn); }
  void CameraZoomInUp() { Release(Flag::CameraZoomIn); }
  void CameraZoomOutDown() { Press(Flag::CameraZoomOut); }
  void CameraZoomOutUp() { Release(Flag::CameraZoomOut); }
  void CameraResetDown() { Press(Flag::CameraReset); }
  void CameraResetUp() { Release(Flag::CameraReset); }
  void GhostDown();
  void GhostUp();

  void ChapterLessDown();                    // a notice of the publisher,
  void ChapterMoreDown();                    // one that ends the player's session,
  void ChapterGoDown();                      // and a page
  void ChapterGoUp() { Release(Flag::ChapterGo); }

  void PowerDown();                          // all but Dive
  void ColorDown();

  void SwipeDurationLessDown() { TuneSwipeDuration(-1); }
  void SwipeDurationMoreDown() { TuneSwipeDuration(1); }
  void SwipeLengthLessDown() { TuneSwipeLength(-1); }
  void SwipeLengthMoreDown() { TuneSwipeLength(1); }
  void JumpBoostLessDown() { TuneJumpBoost(-1); }
  void JumpBoostMoreDown() { TuneJumpBoost(1); }
  void InvertDown();

  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnLateUpdate() override;

 private:
  struct FlagState {
    bool pressed, justPressed;
  };
  static FlagState& At(Flag flag) { return s_Flags[static_cast<std::size_t>(flag)]; }
  static void Press(Flag flag) { At(flag) = {true, true}; }
  static void Release(Flag flag) { At(flag).pressed = false; }
  void TuneSwipeDuration(float direction);
  void TuneSwipeLength(float direction);
  void TuneJumpBoost(float direction);
  void UpdateMenuVisibility();

  static inline std::array<FlagState, static_cast<std::size_t>(Flag::Count)> s_Flags{};
  static inline bool ghostJustPressed = false, ghostJustReleased = false;

  Ref<SceneObject> fullMenu;
  Ref<platform::Text> swipeDurationText, swipeLengthText, invertText, jumpBoostText;   // show what is tuned

  std::string m_StudioPage;                  // the address; an empty one opens nothing

  Ref<MorvDebugTouchController> touchController;
  bool togglePressed = false;                // this touch has been taken
  bool menuEnabled = false;
  bool ghostEnabled = false;
  std::uint64_t frameGhostPressed = 0, frameGhostReleased = 0;
};

// Lets the log speak.
class MorvDebugSettings : public Component {
  COMPONENT(MorvDebugSettings, Component);

 public:
  void OnCreate() override { Log::ShowInfo(true); }
};

}  // namespace Talvo
