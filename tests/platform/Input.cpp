/*
 * Checks how keys, game pads, window events and touch scripts become the touches and keys of a
 * frame. They all end in the static Input, which collects what is reported and shows it once
 * BeginFrame is called. Tests that go through SDL first put an event or a pad's state into SDL,
 * then read it, then begin a frame, in that order. Input outlives a single test, so the fixture
 * resets it before and after each one.
 */
#include "platform/input/Input.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <functional>
#include <optional>

#include "platform/drawing/Screen.h"
#include "platform/input/GamePads.h"
#include "platform/input/InputMapping.h"
#include "platform/input/KeyboardFingers.h"
#include "platform/input/TouchScript.h"
#include "platform/input/WindowInput.h"
#include "platform/system/Log.h"

using namespace platform;

namespace {

struct InputTest : testing::Test {
  void SetUp() override { Input::Reset(); }
  void TearDown() override { Input::Reset(); }

  // The next frame's touches, such as "1:Began 2:Moved".
  static std::string Frame() {
    Input::BeginFrame();
    std::string text;
    for (const Touch& t : Input::Touches())
      text += (text.empty() ? "" : " ") + std::to_string(t.fingerId) + ":" + NameOf(t.phase);
    return text;
  }
};

// The two moves become one, at the later place (10, 90). Lifting waits for the third frame and the
// second touch of finger 1 for the fourth, so it then stands behind finger 2 in the list.
TEST_F(InputTest, TouchesOfOneFrameAreSpreadSoThatNoPhaseIsLost) {
  Input::TouchDown(1, {10, 10});
  Input::TouchMove(1, {10, 60});
  Input::TouchMove(1, {10, 90});
  Input::TouchUp(1, {10, 95});
  Input::TouchDown(1, {50, 50});
  Input::TouchDown(2, {70, 70});
  EXPECT_EQ(Frame(), "1:Began 2:Began");
  EXPECT_EQ(Input::Touches()[0].position, Vector2(10, 10));
  EXPECT_EQ(Frame(), "1:Moved 2:Stationary");
  EXPECT_EQ(Input::Touches()[0].position, Vector2(10, 90));
  EXPECT_EQ(Frame(), "1:Ended 2:Stationary");
  EXPECT_EQ(Frame(), "2:Stationary 1:Began");
  // Cancelled touches are reported for one frame and are gone in the next.
  Input::CancelTouches();
  EXPECT_EQ(Frame(), "2:Canceled 1:Canceled");
  EXPECT_EQ(Frame(), "");
}

TEST_F(InputTest, AShortKeyPressIsSeen) {
  // Both changes come before the frame begins. The press must still count in that frame, and the
  // key be up in the next.
  Input::SetKey(Key::Escape, true);
  Input::SetKey(Key::Escape, false);
  Input::BeginFrame();
  EXPECT_TRUE(Input::KeyPressed(Key::Escape));
  Input::BeginFrame();
  EXPECT_FALSE(Input::KeyDown(Key::Escape));
}

TEST_F(InputTest, KeysMoveTwoFingers) {
  KeyboardFingers keys;
  auto d = static_cast<Key>('d'), a = static_cast<Key>('a'), k = static_cast<Key>('k');
  keys.SetKey(d, true);
  keys.SetKey(Key::Space, true);
  // Two frames let both fingers begin and settle before their places are noted. Finger 100 is the
  // stick, finger 101 the thumb.
  Frame(), Frame();
  Vector2 stick = Input::Touches()[0].position, thumb = Input::Touches()[1].position;
  // The new direction is pressed before the old one is released, so the stick finger moves across
  // by 120 without lifting.
  keys.SetKey(a, true);
  keys.SetKey(d, false);
  keys.SetKey(k, true);   // a swipe down while the tap is held
  EXPECT_EQ(Frame(), "100:Moved 101:Moved");
  EXPECT_EQ(Input::Touches()[0].position, stick - Vector2(120, 0));
  EXPECT_GT(thumb.y - Input::Touches()[1].position.y, 95);
  // Space is still held, so finger 101 ends and begins again one frame later. Finger 100 has no
  // key left and stays away.
  keys.SetKey(k, false);   // the tap goes on, as a new touch
  keys.SetKey(a, false);
  EXPECT_EQ(Frame(), "100:Ended 101:Ended");
  EXPECT_EQ(Frame(), "101:Began");
  keys.SetKey(Key::Space, false);
  EXPECT_EQ(Frame(), "101:Ended");
}

// As a window reports them.
TEST_F(InputTest, LettersWorkOnEveryLayout) {
  WindowInput window;
  // The place is the key's position, the sign what the layout puts there. A Latin letter counts by
  // its sign, so the Q position gives 'a' in French. A Cyrillic or Hebrew letter, or é on the 2,
  // counts by its place.
  constexpr struct {
    SDL_Scancode place;
    SDL_Keycode sign;
    int key;
  } Cases[] = {{SDL_SCANCODE_D, 0x432, 'd'},                                        // Russian
               {SDL_SCANCODE_2, 0xe9, '2'}, {SDL_SCANCODE_Q, 'a', 'a'},             // French
               {SDL_SCANCODE_SLASH, 0x5e5, '/'},                                    // Hebrew
               {SDL_SCANCODE_LEFT, SDLK_LEFT, static_cast<int>(Key::LeftArrow)}};
  for (auto& c : Cases) {
    SDL_Event e{};
    e.type = SDL_KEYDOWN;
    e.key.keysym = {.scancode = c.place, .sym = c.sign, .mod = 0, .unused = 0};
    SDL_PushEvent(&e);
    window.Read();
    Input::BeginFrame();
    // Keys are not released between the cases, which works because each case expects another key.
    EXPECT_TRUE(Input::KeyPressed(static_cast<Key>(c.key))) << c.key;
  }
}

// In full screen the picture may have another shape than its window, and is scaled.
TEST_F(InputTest, MouseAndFingersMeetWhatIsDrawnUnderThem) {
  // The picture grows until one side fits, and the rest is split evenly. For 1024 x 768 in 1920 x
  // 1080 the factor is 1080 / 768 = 1.40625, so it is 1440 wide and starts at (1920 - 1440) / 2 =
  // 240. For 1366 x 768 the height would be 1079.5, and it is expected to fill the window.
  constexpr struct {
    int width, height, windowWidth, windowHeight;
    Screen::Place place;
  } Cases[] = {{1280, 720, 1280, 720, {0, 0, 1280, 720}},   {1280, 720, 1920, 1080, {0, 0, 1920, 1080}},
               {1366, 768, 1920, 1080, {0, 0, 1920, 1080}}, {1024, 768, 1920, 1080, {240, 0, 1440, 1080}},
               {1280, 720, 1920, 1200, {0, 60, 1920, 1080}}, {1280, 720, 2560, 1080, {320, 0, 1920, 1080}},
               {1920, 1080, 1280, 1024, {0, 152, 1280, 720}}};
  // The dummy driver needs no display, and must be named before video starts.
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  SDL_InitSubSystem(SDL_INIT_VIDEO);
  WindowInput input;
  Screen::g_IsFullScreen = true;
  for (const auto& c : Cases) {
    SCOPED_TRACE(testing::Message() << c.width << " x " << c.height << " in " << c.windowWidth << " x " << c.windowHeight);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, c.windowWidth, c.windowHeight, 0);
    ASSERT_NE(window, nullptr) << SDL_GetError();
    // Takes away the events that creating the window left, so that the touches below are read
    // alone.
    input.Read();
    Screen::g_Width = c.width, Screen::g_Height = c.height;
    EXPECT_EQ(Screen::PlaceIn(c.windowWidth, c.windowHeight), c.place);

    // Sends one press and returns where Input puts it. The reset drops the touch, so the next one
    // is again first in the list. A press beside the picture must also arrive, only with a
    // position outside.
    const auto touch = [&](int x, int y, bool byFinger) {   // a pixel of the window
      SDL_Event e{};
      e.type = byFinger ? SDL_FINGERDOWN : SDL_MOUSEBUTTONDOWN;
      if (byFinger) {
        e.tfinger.windowID = SDL_GetWindowID(window);
        // SDL gives fingers as parts of the window from 0 to 1. Dividing by the size less one
        // makes the last pixel exactly 1.
        e.tfinger.x = static_cast<float>(x) / static_cast<float>(c.windowWidth - 1);
        e.tfinger.y = static_cast<float>(y) / static_cast<float>(c.windowHeight - 1);
      } else {
        e.button = {.type = e.type, .windowID = SDL_GetWindowID(window), .button = SDL_BUTTON_LEFT, .x = x, .y = y};
      }
      SDL_PushEvent(&e);
      input.Read();
      Input::BeginFrame();
      const Vector2 position = Input::Touches()[0].position;
      Input::Reset();
      return position;
    };
    const Rect picture{0, 0, Screen::Size().x, Screen::Size().y};
    // Both ends are pixels of the picture: from 240 with a width of 1440, the last one is 1679.
    const int left = c.place.x, right = left + c.place.width - 1, top = c.place.y, bottom = top + c.place.height - 1;
    for (bool byFinger : {false, true}) {
      const Vector2 upperLeft = touch(left, top, byFinger), lowerRight = touch(right, bottom, byFinger);
      EXPECT_TRUE(picture.Contains(upperLeft) && picture.Contains(lowerRight));
      // Windows count y downwards and the picture counts it upwards, so the upper left pixel is
      // near (0, height). The 1.5 leaves room for scaling and for the width of a pixel.
      EXPECT_LT(Distance(upperLeft, Vector2(0, picture.height)), 1.5f);
      EXPECT_LT(Distance(lowerRight, Vector2(picture.width, 0)), 1.5f);
      EXPECT_FALSE(picture.Contains(touch(left - 1, top - 1, byFinger)));
    }
    SDL_DestroyWindow(window);
  }
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// Plugged in while it lives, without any in the house.
struct VirtualPad {
  // A caller may bring its own callbacks and user data; version, type and counts are filled in
  // here. The type makes SDL treat the joystick as a game controller.
  explicit VirtualPad(SDL_VirtualJoystickDesc desc = {}) {
    desc.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
    desc.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
    desc.naxes = SDL_CONTROLLER_AXIS_MAX;
    desc.nbuttons = SDL_CONTROLLER_BUTTON_MAX;
    device = SDL_JoystickAttachVirtualEx(&desc);
    hand = SDL_JoystickOpen(device);
    EXPECT_NE(hand, nullptr) << SDL_GetError();
  }
  ~VirtualPad() {
    SDL_JoystickClose(hand);
    SDL_JoystickDetachVirtual(device);
  }
  // A copy would close and detach the same pad a second time.
  VirtualPad(const VirtualPad&) = delete;

  void Press(SDL_GameControllerButton button, bool down = true) { SDL_JoystickSetVirtualButton(hand, button, down); }
  // Takes y upwards, while SDL's stick axis grows downwards, hence the minus sign. A part of 0.5
  // becomes 16383.
  void Push(Vector2 way) {
    const auto set = [&](SDL_GameControllerAxis axis, float part) {
      SDL_JoystickSetVirtualAxis(hand, axis, static_cast<Sint16>(part * SDL_JOYSTICK_AXIS_MAX));
    };
    set(SDL_CONTROLLER_AXIS_LEFTX, way.x);
    set(SDL_CONTROLLER_AXIS_LEFTY, -way.y);
  }

  int device;
  SDL_Joystick* hand;
};
// One that was there before the first stays unopened, and so unheard.
void Read(GamePads& pads, int first) {
  // The update turns the virtual buttons and axes into events. Only an added event carries a
  // device index in which; the others carry an instance id, so they can't be compared with first.
  SDL_GameControllerUpdate();
  for (SDL_Event e; SDL_PollEvent(&e);)
    if (e.type != SDL_CONTROLLERDEVICEADDED || e.cdevice.which >= first) pads.Read(e);
}

TEST_F(InputTest, AGamePadPlaysVibratesAndShines) {
  struct Felt {
    int rumble = 0;
    std::array<int, 3> light{};
  } felt;
  std::string keys;
  Vector2 stick;
  // Each key is noted with its number and a sign, so pressing 'k' gives "107+ ".
  GamePads pads([&](Key key, bool down) { keys += std::to_string(static_cast<int>(key)) + (down ? "+ " : "- "); },
                [&](Vector2 way) { stick = way; });
  SDL_VirtualJoystickDesc desc{};
  // SDL hands this pointer back to the callbacks, so felt must live longer than the pad. They
  // store what they get and return 0 for success.
  desc.userdata = &felt;
  desc.Rumble = [](void* f, Uint16 low, Uint16) { return static_cast<Felt*>(f)->rumble = low, 0; };
  desc.SetLED = [](void* f, Uint8 r, Uint8 g, Uint8 b) { return static_cast<Felt*>(f)->light = {r, g, b}, 0; };
  std::optional<VirtualPad> hand(desc);
  const int device = hand->device;
  Read(pads, device);
  ASSERT_EQ(InputPlayer::Get().joysticks.size(), 1u);
  Joystick& pad = *InputPlayer::Get().joysticks[0];

  hand->Press(SDL_CONTROLLER_BUTTON_X);
  hand->Push({0.5f, 0});
  Read(pads, device);
  EXPECT_EQ(keys, std::to_string(static_cast<int>('k')) + "+ ");
  EXPECT_NEAR(stick.x, 0.5f, 0.01f);
  EXPECT_TRUE(Input::g_PlaysWithPad);

  ASSERT_EQ(pad.motors, 2);
  // Half of the 16-bit range is 0x7fff, and motor 0 reaches SDL as the low-frequency one.
  pad.Vibrate(0, 0.5f, 10);
  EXPECT_NEAR(felt.rumble, 0x7fff, 2);
  EXPECT_EQ(pad.LeftMotorLevel(), 0.5f);
  pad.StopVibration();
  EXPECT_EQ(felt.rumble, 0);
  ASSERT_TRUE(pad.hasLight);
  pad.SetLight({1, 0, 0});
  EXPECT_EQ(felt.light, (std::array{255, 0, 0}));

  keys.clear();
  // Unplugged while X and the stick are still held, so the release and the centred stick must come
  // from GamePads itself. The reference pad is not used after this.
  hand.reset();
  Read(pads, device);
  EXPECT_EQ(keys, std::to_string(static_cast<int>('k')) + "- ") << "nothing stays pressed";
  EXPECT_EQ(stick, Vector2());
  EXPECT_TRUE(InputPlayer::Get().joysticks.empty());
}

TEST_F(InputTest, AGamePadChoosesInMenus) {
  GamePads pads(Input::SetKey, [](Vector2) {});
  VirtualPad pad, lyingAbout;
  const auto isDown = [&](Key key) {
    Read(pads, pad.device);
    Input::BeginFrame();
    return Input::KeyDown(key);
  };
  // From rest 0.6 is too little, but an arrow already held stays at 0.6 and goes at 0.3. In the
  // last step the larger part, to the left, wins over the 0.4 upwards.
  const struct {
    Vector2 way;
    Key arrow;
  } steps[] = {{{0.6f, 0}, Key::None}, {{1, 0}, Key::RightArrow}, {{0.6f, 0}, Key::RightArrow}, {{0.3f, 0}, Key::None},
               {{0, 1}, Key::UpArrow}, {{0, -1}, Key::DownArrow}, {{-0.9f, 0.4f}, Key::LeftArrow}};
  for (const auto& step : steps) {
    SCOPED_TRACE(testing::Message() << step.way.x << ", " << step.way.y);
    pad.Push(step.way);
    // Called only to read this push before the other pad moves. The later and much weaker push,
    // 0.06 against 0.6, must not take over.
    isDown(step.arrow);
    lyingAbout.Push({Length(step.way) * 0.1f, 0});
    for (Key arrow : {Key::UpArrow, Key::DownArrow, Key::LeftArrow, Key::RightArrow})
      EXPECT_EQ(isDown(arrow), arrow == step.arrow);
  }
  EXPECT_TRUE(Input::g_PlaysWithPad);

  KeyboardFingers::g_Task = KeyboardFingers::Task::Choose;
  pad.Press(SDL_CONTROLLER_BUTTON_B);
  EXPECT_TRUE(isDown(Key::Escape));
  // The task changes while B is held. Letting go must still release Escape, the key it had
  // pressed, and only the next press is a swipe up.
  KeyboardFingers::g_Task = KeyboardFingers::Task::Play;
  pad.Press(SDL_CONTROLLER_BUTTON_B, false);
  EXPECT_FALSE(isDown(Key::Escape));
  pad.Press(SDL_CONTROLLER_BUTTON_B);
  EXPECT_FALSE(isDown(Key::Escape));
  EXPECT_TRUE(isDown(KeyboardFingers::g_Keys.swipeUp));
}

TEST_F(InputTest, TheMouseArrowHidesUntilTheMouseMoves) {
  WindowInput window;
  VirtualPad pad;
  const auto push = [](Uint32 type) {
    SDL_Event e{};
    e.type = type;
    SDL_PushEvent(&e);
  };
  // Makes the pad known before it is used. Each way of playing then hides the arrow, and a mouse
  // movement brings it back for the next.
  window.Read();
  const std::function<void()> ways[] = {[&] { push(SDL_KEYDOWN); }, [&] { pad.Press(SDL_CONTROLLER_BUTTON_A); },
                                        [&] { pad.Push({1, 0}); }};
  for (const auto& play : ways) {
    SCOPED_TRACE(&play - ways);
    play();
    window.Read();
    EXPECT_FALSE(Screen::g_ShowsCursor);
    push(SDL_MOUSEMOTION);
    window.Read();
    EXPECT_TRUE(Screen::g_ShowsCursor);
  }
}

TEST_F(InputTest, TouchScriptsArePlayedByFrameAndRefusedWithTheirLine) {
  // A line holds frame, finger, action and place; comments and empty lines are skipped. Both
  // events are played in frame 1, but Input spreads them over two frames.
  TouchScript script = TouchScript::Parse("# a tap\n1 0 down 20 30\n\n1 0 up 20 30  # at once\n", "tap");
  script.Play(0);
  EXPECT_EQ(Frame(), "");
  script.Play(1);
  EXPECT_EQ(Frame(), "0:Began");
  EXPECT_EQ(Frame(), "0:Ended");

  for (const char* text : {"1 0 press 1 1", "1 0 down 1", "x", "1 0 down 1 1 1", "1 0 up 1 1", "-1 0 down 1 1"}) {
    try {
      TouchScript::Parse(std::string("\n") + text, "bad");
      ADD_FAILURE() << text;
    } catch (const DataError& e) {
      EXPECT_EQ(std::string(e.what()).rfind("bad:2: ", 0), 0u) << e.what();
    }
  }
}

}  // namespace
