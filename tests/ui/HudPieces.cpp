// The small pieces of the interface.

#include "ui/HudPieces.h"

#include <gtest/gtest.h>

#include "LoadLevel.h"
#include "core/device/MorvDeviceUtils.h"
#include "platform/drawing/Screen.h"
#include "ui/FrameRate.h"

using namespace Talvo;

namespace {

// Loads single pieces of the interface from JSON without starting a game, steps the world by
// frames of a chosen length and reads the text, colour or position that comes out. Because the
// test sets the seconds of a frame, it can feign any frame rate. TearDown empties the world for
// the next test.
struct HudPieces : testing::Test {
  void TearDown() override { World::Reset(); }
  static void Frames(int count, float seconds) {
    for (int i = 0; i < count; ++i) World::Frame(seconds);
  }
};

}  // namespace

TEST_F(HudPieces, TheFrameRateHasTwoDigitsAndAColour) {
  LoadLevel(R"([{"name": "Rate", "id": "rate", "Canvas": {}, "Text": {}, "MorvFPSCounter": {}, "MorvFPSDisplay": {"averageFPSLabel": "#rate",
    "coloring": [{"color": [0, 1, 0], "minimumFPS": 50, "minimumHalfFPS": 25}, {"color": [1, 0, 0]}]}}])");
  const Text& label = *World::FindByName("Rate")->GetComponent<Text>();
  World::Frame(0);
  // A frame of no length has no rate to divide out, and the label stays within two digits.
  EXPECT_EQ(label.text, "99");
  // The aim decides which minimum counts: 30 frames are red when 60 are wanted, being under 50,
  // but green when 30 are wanted, being over 25.
  struct { float seconds; int aim; const char* text; Color color; } cases[] = {
      {1 / 60.0f, 60, "60", {0, 1, 0}}, {1 / 30.0f, 60, "30", {1, 0, 0}}, {1 / 30.0f, 30, "30", {0, 1, 0}}, {1 / 240.0f, 60, "99", {0, 1, 0}}};
  for (const auto& c : cases) {
    Screen::g_TargetFrameRate = c.aim;
    // Long enough for the average to forget the rate of the case before.
    Frames(200, c.seconds);
    EXPECT_EQ(label.text, c.text);
    EXPECT_EQ(label.color, c.color) << c.text;
  }
}

TEST_F(HudPieces, MoveOnDisplaysOfTheirShape) {
  // The shapes are 1.33, 1.6 and 2 to 1: the first counts as a pad, the last as wide, the middle
  // one as neither.
  struct { int width, height; float pad, wide; } displays[] = {{1024, 768, 5, 0}, {1280, 800, 0, 0}, {2000, 1000, 0, 7}};
  for (const auto& display : displays) {
    Screen::g_DisplayWidth = display.width;
    Screen::g_DisplayHeight = display.height;
    // The shape of the display is remembered, so it has to be forgotten before the pieces are
    // loaded anew.
    MorvDeviceUtils::ForgetDisplay();
    World::Reset();
    LoadLevel(R"([{"name": "Pad", "RectTransform": {}, "MorvMoveRectTransformIfPad": {"moveHorizontal": 5}},
                  {"name": "Wide", "RectTransform": {}, "MorvMoveRectTransformIfWide": {"moveVertical": 7}}])");
    Frames(1, 0.02f);
    EXPECT_EQ(World::FindByName("Pad")->GetComponent<RectTransform>()->anchoredPosition, Vector2(display.pad, 0));
    EXPECT_EQ(World::FindByName("Wide")->GetComponent<RectTransform>()->anchoredPosition, Vector2(0, display.wide));
  }
}

TEST_F(HudPieces, ACountdownNeverShowsNought) {
  LoadLevel(R"([{"name": "Count", "TextRenderer": {}, "TextCountdown": {}}])");
  Frames(2, 0.02f);
  World::Find<TextCountdown>()->StartCountdown(3);
  std::string shown;
  // Eight looks, half a second apart. Every number is seen twice, and after the 1 the text is a
  // blank, which the two spaces at the end stand for.
  for (int i = 0; i < 8; ++i) {
    Frames(25, 0.02f);
    shown += World::Find<TextRenderer>()->text;
  }
  EXPECT_EQ(shown, "332211  ");
}

