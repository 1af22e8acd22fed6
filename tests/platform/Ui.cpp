#include "platform/drawing/Ui.h"

#include "LoadLevel.h"
#include "platform/drawing/Graphics.h"
#include "platform/drawing/Screen.h"
#include "platform/input/Input.h"
#include "platform/input/InputMapping.h"

using namespace platform;

namespace {

struct Glass : testing::Test {
  void TearDown() override {
    World::Reset();
    Screen::g_Width = 1280;
    Screen::g_Height = 720;
  }
  // Bottom left and top right corner.
  static Bounds Area(const char* object) {
    auto corners = World::FindByName(object)->GetComponent<RectTransform>()->WorldCorners();
    return {Vector2(corners[0]), Vector2(corners[2])};
  }
  static void ExpectArea(const char* object, const Bounds& expected) {
    Bounds b = Area(object);
    EXPECT_LT(Distance(b.min, expected.min) + Distance(b.max, expected.max), 0.01f)
        << object << ": " << b.min.x << ", " << b.min.y << " .. " << b.max.x << ", " << b.max.y;
  }
};

}  // namespace

TEST_F(Glass, RectanglesHoldOnToTheirParentsEdges) {
  LoadLevel(R"([{"name": "Canvas", "components": [{"type": "Canvas", "referenceHeight": 1080}], "children": [
      {"name": "Corner", "components": [{"type": "RectTransform", "anchorMin": [1, 1], "anchorMax": [1, 1],
                                         "pivot": [1, 1], "anchoredPosition": [-30, -30], "sizeDelta": [150, 60]}]},
      {"name": "Page", "components": [{"type": "RectTransform", "anchorMin": [0, 0], "anchorMax": [1, 0.5],
                                       "sizeDelta": [-300, 0]}], "children": [
        {"name": "Entry", "scale": [2, 2, 2], "components": [{"type": "RectTransform", "anchorMin": [0, 0.5],
            "anchorMax": [0, 0.5], "pivot": [0, 0.5], "sizeDelta": [30, 30]}]}]}]}])");
  ExpectArea("Canvas", {{0, 0}, {1280, 720}});
  ExpectArea("Corner", {{1160, 660}, {1260, 700}});
  ExpectArea("Page", {{100, 0}, {1180, 360}});
  ExpectArea("Entry", {{100, 160}, {140, 200}});
  Screen::g_Width = 2000;
  Screen::g_Height = 1080;
  ExpectArea("Corner", {{1820, 990}, {1970, 1050}});
  ExpectArea("Entry", {{150, 240}, {210, 300}});
}

TEST_F(Glass, IsDrawnOverTheWorldInTheOrderOfTheHierarchy) {
  Screen::g_Width = 64;
  Screen::g_Height = 32;
  LoadLevel(R"([{"components": [{"type": "Camera", "backgroundColor": [0, 0, 1]}]},
      {"components": [{"type": "Canvas", "referenceHeight": 0}], "children": [
        {"name": "Left", "components": [{"type": "RectTransform", "anchorMin": [0, 0], "anchorMax": [0.5, 1],
                                         "sizeDelta": [0, 0]}, {"type": "Image", "color": [1, 0, 0]}],
         "children": [{"components": [{"type": "CanvasGroup", "alpha": 0.5}, {"type": "RectTransform",
                                       "sizeDelta": [8, 8]}, {"type": "Image", "color": [0, 1, 0]}]}]},
        {"active": false, "components": [{"type": "RectTransform", "sizeDelta": [99, 99]}, {"type": "Image"}]}]}])");
  World::Frame(0.02f);
  auto picture = Graphics::Capture();
  auto pixel = [&](int x, int y) {
    auto* c = reinterpret_cast<const std::uint8_t*>(&picture->Pixels()[static_cast<std::size_t>(y * picture->Width() + x)]);
    return std::array<int, 3>{c[0] / 100, c[1] / 100, c[2] / 100};
  };
  EXPECT_EQ(pixel(4, 4), (std::array{2, 0, 0}));
  EXPECT_EQ(pixel(16, 16), (std::array{1, 1, 0}));   // half of the red shines through
  EXPECT_EQ(pixel(48, 16), (std::array{0, 0, 2}));
}

TEST_F(Glass, ButtonsCallWhatLevelDataWiresToThem) {
  LoadLevel(R"([{"name": "Button", "components": [{"type": "Button", "onClick": {"calls": [
                  {"target": "#page", "operation": "SetActive", "argument": true}]}}]},
                {"name": "Page", "id": "page", "active": false}])");
  SceneObject& button = *World::FindByName("Button");
  EventSystem::Select(&button);
  EXPECT_EQ(EventSystem::Selected(), &button);
  button.GetComponent<Button>()->onClick.Invoke();
  EXPECT_TRUE(World::FindByName("Page"));
  button.SetActive(false);
  EXPECT_EQ(EventSystem::Selected(), nullptr);
}

TEST(InputMapping, KeysCountWhileTheirMapIsEnabledAndRepeatWhileHeld) {
  Input::Reset();
  for (int framesPerSecond : {30, 120}) {
    InputPlayer player;
    player.keyboardMaps = {{.category = 2, .bindings = {{29, AxisSign::Positive, Key::UpArrow},
                                                        {29, AxisSign::Negative, Key::DownArrow}}}};
    Input::SetKey(Key::DownArrow, true);
    int repeats = 0;
    for (int frame = 0; frame < framesPerSecond; ++frame) {
      Input::BeginFrame();
      player.Update(1.0f / static_cast<float>(framesPerSecond));
      player.EnableMaps(2, true);
      EXPECT_EQ(player.IsPressed(29, AxisSign::Negative), frame == 0);
      EXPECT_FALSE(player.IsHeld(29, AxisSign::Positive));
      repeats += player.IsRepeated(29, AxisSign::Negative);
    }
    EXPECT_NEAR(repeats, 7, 1) << framesPerSecond;
    EXPECT_EQ(player.Axis(29), -1);
    player.EnableMaps(2, false);
    EXPECT_FALSE(player.IsAnyHeld());
    Input::SetKey(Key::DownArrow, false);
    Input::BeginFrame();
  }
}
