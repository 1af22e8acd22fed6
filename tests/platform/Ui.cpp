/*
 * Builds small scenes, mostly from level data, and checks the interface on them: layout by world
 * corners, drawing by captured pixels, and selection, text and buttons by their state. Key tests
 * feed raw keys through the input player, whose actions move the selection, submit and cancel. The
 * last two tests work on key capture and key maps without a scene. Objects are looked up by name,
 * which passes over inactive ones, so several tests use a lookup to see whether something was
 * switched on.
 */
#include "platform/ui/Button.h"

#include "LoadLevel.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/Graphics.h"
#include "platform/drawing/Screen.h"
#include "platform/input/Input.h"
#include "platform/input/InputMapping.h"

using namespace platform;

namespace {

struct Glass : testing::Test {
  void TearDown() override { World::Reset(); }
  // Bottom left and top right corner.
  static Bounds Area(const char* object) {
    auto corners = World::FindByName(object)->GetComponent<RectTransform>()->WorldCorners();
    return {Vector2(corners[0]), Vector2(corners[2])};
  }
  static void ExpectArea(const char* object, const Bounds& expected) {
    Bounds b = Area(object);
    // Both corners share one tolerance.
    EXPECT_LT(Distance(b.min, expected.min) + Distance(b.max, expected.max), 0.01f)
        << object << ": " << b.min.x << ", " << b.min.y << " .. " << b.max.x << ", " << b.max.y;
  }
};

}  // namespace

TEST_F(Glass, RectanglesHoldOnToTheirParentsEdges) {
  // On a screen 720 high, a reference height of 1080 scales by 2/3. Corner ends 30 * 2/3 = 20
  // inside the top right, at (1260, 700), and is 100 by 40. Page is 300 * 2/3 = 200 narrower than
  // the screen, from 100 to 1180. Entry doubles its 30 units, giving 40 pixels.
  LoadLevel(R"([{"name": "Canvas", "components": [{"type": "Canvas", "referenceHeight": 1080}], "children": [
      {"name": "Corner", "components": [{"type": "RectTransform", "anchorMin": [1, 1], "anchorMax": [1, 1],
                                         "pivot": [1, 1], "anchoredPosition": [-30, -30], "sizeDelta": [150, 60]}]},
      {"name": "Page", "components": [{"type": "RectTransform", "anchorMin": [0, 0], "anchorMax": [1, 0.5],
                                       "sizeDelta": [-300, 0]}], "children": [
        {"name": "Entry", "scale": [2, 2, 2], "components": [{"type": "RectTransform", "anchorMin": [0, 0.5],
            "anchorMax": [0, 0.5], "pivot": [0, 0.5], "sizeDelta": [30, 30]}]}]}]}])");
  // Relies on a screen of 1280 by 720 at the start of the test.
  ExpectArea("Canvas", {{0, 0}, {1280, 720}});
  ExpectArea("Corner", {{1160, 660}, {1260, 700}});
  ExpectArea("Page", {{100, 0}, {1180, 360}});
  ExpectArea("Entry", {{100, 160}, {140, 200}});
  // The scale is now 1. No frame runs in between, so the corners must follow the new size when
  // they are read.
  Screen::g_Width = 2000;
  Screen::g_Height = 1080;
  ExpectArea("Corner", {{1820, 990}, {1970, 1050}});
  ExpectArea("Entry", {{150, 240}, {210, 300}});
}

TEST_F(Glass, IsDrawnOverTheWorldInTheOrderOfTheHierarchy) {
  Screen::g_Width = 64;
  Screen::g_Height = 32;
  // Left covers columns 0 to 31, with the half transparent green square around (16, 16). The
  // inactive image is big enough to cover the picture and would show if it were drawn.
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
    // Sorts each channel into dark, middle and bright, 0 to 2, so that rounding in the blend does
    // not matter: half of 255 falls into 1.
    return std::array<int, 3>{c[0] / 100, c[1] / 100, c[2] / 100};
  };
  EXPECT_EQ(pixel(4, 4), (std::array{2, 0, 0}));
  EXPECT_EQ(pixel(16, 16), (std::array{1, 1, 0}));   // half of the red shines through
  EXPECT_EQ(pixel(48, 16), (std::array{0, 0, 2}));
}

TEST_F(Glass, ButtonsCallWhatLevelDataWiresToThem) {
  // The target is found by its id, not by its name.
  LoadLevel(R"([{"name": "Button", "components": [{"type": "Button", "onClick": {"calls": [
                  {"target": "#page", "operation": "SetActive", "argument": true}]}}]},
                {"name": "Page", "id": "page", "active": false}])");
  SceneObject& button = *World::FindByName("Button");
  EventSystem::Select(&button);
  EXPECT_EQ(EventSystem::Selected(), &button);
  button.GetComponent<Button>()->onClick.Invoke();
  // The lookup succeeds only once the call has activated the page.
  EXPECT_TRUE(World::FindByName("Page"));
  // A hidden object may not stay selected.
  button.SetActive(false);
  EXPECT_EQ(EventSystem::Selected(), nullptr);
}

TEST_F(Glass, TextKeepsItsWidthAndBreaksWhereItsScriptLetsIt) {
  LoadLevel(R"([{"components": [{"type": "Canvas"}], "children": [
      {"name": "Text", "components": [{"type": "RectTransform", "sizeDelta": [400, 300]}, {"type": "Text"}]}]}])");
  Text& text = *World::FindByName("Text")->GetComponent<Text>();
  auto size = [&](const char* shown) {
    text.text = shown;
    return text.TextSize();
  };
  // Measured from a single letter, these turn text sizes into numbers of lines and letters.
  const float line = size("山").y, letter = size("山").x;
  EXPECT_NEAR(letter, 40, 4);
  // Ten letters of about 40 units just fill the width of 400. An empty text has no height, an
  // empty line counts as one, and colour tags take up no width.
  struct { const char* text; int lines; } cases[] = {
      {"", 0}, {"She runs", 1}, {"She runs, jumps, glides and sings", 2}, {"一\n\n三", 3},
      {"一二三四五六七八九十", 1}, {"一二三四五六七八九十，一", 2}, {"<color=#ff0000>一二三四五</color>六七八九十", 1}};
  for (auto& c : cases) {
    Vector2 s = size(c.text);
    // The tolerance leaves room for spacing between lines that a single line does not have.
    EXPECT_NEAR(s.y / line, c.lines, 0.2f) << c.text;
    EXPECT_LE(s.x, 402) << c.text;
  }
  EXPECT_LT(size("一二三四五六七八九十，一").x, 9.5f * letter);   // the comma takes the letter before it along
  Screen::g_Height = 1440;                                        // the same lines on any display
  EXPECT_NEAR(size("山").x, letter, 1);
}

TEST_F(Glass, TextHasItsColoursInTheWorldToo) {
  Screen::g_Width = 200;
  Screen::g_Height = 100;
  // The world text sits below the middle of the view and the canvas text 25 above it, so each has
  // its own half of the picture. In both, the first two squares take the component's colour and
  // the last two the tag's.
  LoadLevel(R"([{"position": [0, 0, -10], "components": [{"type": "Camera", "orthographic": true, "orthographicSize": 5,
                                                          "backgroundColor": [0, 0, 0]}]},
      {"position": [0, -2.5], "components": [{"type": "TextRenderer", "text": "■■<color=#00ff00>■■</color>", "color": [1, 0, 0], "fontSize": 4}]},
      {"components": [{"type": "Canvas", "referenceHeight": 0}], "children": [
        {"components": [{"type": "RectTransform", "anchoredPosition": [0, 25], "sizeDelta": [200, 50]},
                        {"type": "Text", "text": "■■<color=#00ff00>■■</color>", "color": [0, 0, 1], "fontSize": 40}]}]}])");
  World::Frame(0.02f);
  auto picture = Graphics::Capture();
  int counts[2][2][3] = {};   // upper and lower half, left and right half, of each colour
  for (int y = 0; y < 100; ++y)
    for (int x = 0; x < 200; ++x)
      for (int i = 0; i < 3; ++i)
        counts[y / 50][x / 100][i] += reinterpret_cast<const std::uint8_t*>(&picture->Pixels()[static_cast<std::size_t>(y * 200 + x)])[i] > 128;
  for (int half : {0, 1}) {
    // Rows count from the top, where the canvas text is blue; the world text below is red.
    const int own = half ? 0 : 2;
    EXPECT_GT(counts[half][0][own], 300);
    // The tag replaces the base colour instead of mixing with it, and the green does not spill to
    // the left.
    EXPECT_EQ(counts[half][1][own], 0);
    EXPECT_GT(counts[half][1][1], 300);
    EXPECT_EQ(counts[half][0][1], 0);
  }
}

TEST_F(Glass, ACanvasMayBePartOfACamerasPicture) {
  Screen::g_Width = 64;
  Screen::g_Height = 32;
  // The image is 60 wide on a screen of 64, so it lies under both pixels checked below. The second
  // camera covers the right half and, having the greater depth, draws after the first along with
  // its canvas.
  LoadLevel(R"([{"id": "low", "components": [{"type": "Camera"}]},
      {"components": [{"type": "Camera", "depth": 1, "viewport": [0.5, 0, 0.5, 1], "backgroundColor": [0, 1, 0]}]},
      {"components": [{"type": "Canvas", "referenceHeight": 0, "camera": "#low"}], "children": [
        {"components": [{"type": "RectTransform", "sizeDelta": [60, 60]}, {"type": "Image", "color": [1, 0, 0]}]}]}])");
  World::Frame(0.02f);
  auto picture = Graphics::Capture();
  // Row 16, column 8. Read as a number the bytes are alpha, blue, green, red, so this is opaque
  // red.
  EXPECT_EQ(picture->Pixels()[16 * 64 + 8], 0xff0000ffu);
  EXPECT_EQ(picture->Pixels()[16 * 64 + 48], 0xff00ff00u);   // the later camera lies over it
}

TEST_F(Glass, AnAnimatorShowsItsSpritesInAnImage) {
  SceneObject& object = World::Create("Icon");
  object.AddComponent<Image>();
  auto clip = std::make_shared<AnimationClip>();
  // Two blank sprites suffice, as they are told apart by identity and not by content.
  clip->sprites = {std::make_shared<Sprite>(), std::make_shared<Sprite>()};
  object.AddComponent<Animator>().SetController(AnimatorController::FromTable(std::array{AnimatorController::Row{"Wait", 2, 1, true}})->WithClip("Wait", clip));
  World::Frame(0.1f);
  EXPECT_EQ(object.GetComponent<Image>()->sprite, clip->sprites[0]);
  // Seven frames make 0.7 seconds in all, by which time the second sprite is due.
  for (int i = 0; i < 6; ++i) World::Frame(0.1f);
  EXPECT_EQ(object.GetComponent<Image>()->sprite, clip->sprites[1]);
}

TEST_F(Glass, KeysMoveTheChoiceSubmitAndCancel) {
  // The rest of a button's entry after its name, with its position left open; it also closes the
  // object that the function below begins.
  const char* entry = R"(, "components": [{"type": "RectTransform", "anchoredPosition": [%d, %d]}, {"type": "Image"},
      {"type": "Button", "onClick": {"calls": [{"target": "#clicked", "operation": "SetActive", "argument": true}]}}]})";
  auto at = [&](const char* name, int x, int y) {
    // Text beyond this size would be cut off and leave broken level data.
    char text[400];
    std::snprintf(text, sizeof text, entry, x, y);
    return "{\"name\": \"" + std::string(name) + "\"" + text;
  };
  // The action numbers must match those in the bindings below. The cancel trigger hangs on the
  // canvas, not on the buttons, so a cancel has to climb from the selected button to its parent.
  LoadLevel(R"([{"components": [{"type": "EventSystem", "horizontalAction": 1, "verticalAction": 2, "submitAction": 3, "cancelAction": 4}]},
      {"name": "Clicked", "id": "clicked", "active": false}, {"name": "Cancelled", "id": "cancelled", "active": false},
      {"components": [{"type": "Canvas"}, {"type": "EventTrigger", "onCancel": {"calls": [
          {"target": "#cancelled", "operation": "SetActive", "argument": true}]}}], "children": [)" +
            at("Left", -200, 0) + "," + at("Top", 0, 200) + "," + at("Right", 200, 0) + "," + at("Bottom", 0, -200) + "]}]");
  InputPlayer& player = InputPlayer::Get();
  player.keyboardMaps = {{.category = 2, .enabled = true, .bindings = {
      {1, AxisSign::Positive, Key::RightArrow}, {1, AxisSign::Negative, Key::LeftArrow}, {2, AxisSign::Positive, Key::UpArrow},
      {2, AxisSign::Negative, Key::DownArrow}, {3, AxisSign::Positive, Key::Return}, {4, AxisSign::Positive, Key::Escape}}}};
  // Each state of the key lasts two frames, so a single press that moved the selection twice would
  // be noticed.
  auto press = [&](Key key) {
    for (bool down : {true, false}) {
      Input::SetKey(key, down);
      player.Update(0.02f);   // in the game the input manager does that within the frame
      World::Frame(0.02f);
      player.Update(0.02f);
      World::Frame(0.02f);
    }
  };
  // Moving needs a starting point.
  World::FindByName("Left")->GetComponent<Button>()->Select();
  // The buttons form a diamond. Up from Top finds nothing and stays. Right from Left goes to
  // Right, 400 away, although Top and Bottom are nearer at about 283, so being in line counts for
  // more than distance.
  struct { Key key; const char* selected; } steps[] = {
      {Key::UpArrow, "Top"}, {Key::UpArrow, "Top"}, {Key::RightArrow, "Right"}, {Key::DownArrow, "Bottom"},
      {Key::LeftArrow, "Left"}, {Key::RightArrow, "Right"}};
  for (auto& step : steps) {
    press(step.key);
    EXPECT_EQ(EventSystem::Selected(), World::FindByName(step.selected)) << step.selected;
  }
  EXPECT_EQ(EventSystem::Selected()->GetComponent<Button>()->CurrentState(), Button::State::Highlighted);
  // Moving about may neither click nor cancel.
  EXPECT_FALSE(World::FindByName("Clicked") || World::FindByName("Cancelled"));
  press(Key::Return);
  EXPECT_TRUE(World::FindByName("Clicked"));
  press(Key::Escape);
  EXPECT_TRUE(World::FindByName("Cancelled"));
  // Hidden again first, so that an unwanted click would bring it back.
  World::FindByName("Clicked")->SetActive(false);
  player.EnableMaps(2, false);
  press(Key::Return);
  EXPECT_FALSE(World::FindByName("Clicked"));
  // The player is shared, so its maps must not reach later tests.
  player = {};
}

TEST(InputMapping, ACapturedKeyIsTakenFromWhoeverHadIt) {
  Input::Reset();
  KeyboardMap map{.bindings = {{2, AxisSign::Positive, Key::Space}, {4, AxisSign::Positive, Key{'k'}}}};
  KeyCapture capture;
  // A refused key does not end the capture; it goes on waiting.
  capture.accepts = [](Key key) { return key != Key::Tab; };
  ASSERT_TRUE(capture.Start(&map, 2, AxisSign::Positive));
  // The key goes down and up before the frame begins, so even the shortest press has to be seen.
  // Each update passes one second.
  auto press = [&](Key key) {
    Input::SetKey(key, true);
    Input::SetKey(key, false);
    Input::BeginFrame();
    return capture.Update(1);
  };
  EXPECT_EQ(press(Key::Tab), KeyCapture::Result::Waiting);
  EXPECT_EQ(press(Key{'k'}), KeyCapture::Result::Bound);
  EXPECT_EQ(map.Find(2, AxisSign::Positive)->key, Key{'k'});
  // The other action keeps its binding, only without a key.
  EXPECT_EQ(map.Find(4, AxisSign::Positive)->key, Key::None);
  EXPECT_FALSE(capture.IsListening());
  capture.Start(&map, 9, AxisSign::Negative);
  Input::BeginFrame();
  // Four seconds still wait and the fifth runs out. The two seconds spent on the first capture do
  // not count, as a start begins the time anew.
  for (int i = 0; i < 4; ++i) EXPECT_EQ(capture.Update(1), KeyCapture::Result::Waiting);
  EXPECT_EQ(capture.Update(1), KeyCapture::Result::TimedOut);
}

TEST(InputMapping, KeysCountWhileTheirMapIsEnabledAndRepeatWhileHeld) {
  Input::Reset();
  // Repeats must follow time, not frames: either rate gives about 7 within a second.
  for (int framesPerSecond : {30, 120}) {
    InputPlayer player;
    player.keyboardMaps = {{.category = 2, .bindings = {{29, AxisSign::Positive, Key::UpArrow},
                                                        {29, AxisSign::Negative, Key::DownArrow}}}};
    player.EnableMaps(2, true);
    Input::SetKey(Key::DownArrow, true);
    int repeats = 0;
    for (int frame = 0; frame < framesPerSecond; ++frame) {
      Input::BeginFrame();
      player.Update(1.0f / static_cast<float>(framesPerSecond));
      // Pressed holds for the first frame only, though the key stays down throughout.
      EXPECT_EQ(player.IsPressed(29, AxisSign::Negative), frame == 0);
      EXPECT_FALSE(player.IsHeld(29, AxisSign::Positive));
      repeats += player.IsRepeated(29, AxisSign::Negative);
    }
    EXPECT_NEAR(repeats, 7, 1) << framesPerSecond;
    EXPECT_EQ(player.Axis(29), -1);
    player.EnableMaps(2, false);
    // The key is still down, but a disabled map hides it.
    EXPECT_FALSE(player.IsAnyHeld());

    player.Update(1);   // what is held as a menu opens was not meant for it
    player.EnableMaps(2, true);
    for (int second = 0; second < 3; ++second) {
      player.Update(1);
      // Three more seconds of holding bring no repeat, so the key has to be let go before it
      // counts again.
      EXPECT_FALSE(player.IsRepeated(29, AxisSign::Negative));
    }
    // Released so that the next frame rate starts with a fresh press.
    Input::SetKey(Key::DownArrow, false);
    Input::BeginFrame();
  }
}
