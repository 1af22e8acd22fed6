// The graphics card shows what the processor would. Here the card is Mesa's software, and the window has no display.

#include "platform/drawing/GraphicsCard.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <cstdlib>
#include <cstring>

#include "core/GameTest.h"
#include "platform/World.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/GraphicsDevice.h"
#include "platform/drawing/Screen.h"
#include "platform/drawing/ShapeRenderer.h"
#include "platform/drawing/Window.h"
#include "platform/system/Clock.h"

using namespace Talvo;

namespace {

const char* const RealDriver = std::getenv("TEST_VIDEODRIVER");   // .ci/displays has a display for the window

// Each test gets a window and a card of its own, while SDL's video system and driver are set up
// once for the whole suite. The base class is torn down while both still exist, and then they go
// in reverse order.
struct GraphicsCardTest : GameTest {
  // The driver stays loaded: what it keeps until the program ends would look like a leak without it.
  static void SetUpTestSuite() {
    // SDL chooses its video driver while the subsystem starts, so the variable must be set before
    // that. The last argument replaces a value that is already there.
    setenv("SDL_VIDEODRIVER", RealDriver ? RealDriver : "offscreen", 1);
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    SDL_GL_LoadLibrary(nullptr);
  }
  void SetUp() override {
    // The window comes first, because the card's calls need the GL context that is made current
    // with it.
    window.emplace("", Graphics::Filler::Card);
    card.emplace();
  }
  void TearDown() override {
    GameTest::TearDown();
    card.reset();
    window.reset();
  }

  // Edges and small textures may differ a little, here and there a lot.
  void ExpectSamePicture(const char* name) {
    // The same scene is drawn twice: without a card straight into ours, then with the card, whose
    // picture Read fetches back into cards.
    std::vector<std::uint32_t> ours, cards;
    GraphicsDevice::Get().DrawAll(nullptr, true, ours);
    GraphicsDevice::Get().DrawAll(&*card, true, cards);
    card->Read(cards);
    EXPECT_FALSE(card->HasFailed());
    // This must stop the test, as the loop below reads both pictures with one index.
    ASSERT_EQ(ours.size(), cards.size());
    double sum = 0;
    std::size_t wrong = 0;
    for (std::size_t i = 0; i < ours.size(); ++i) {
      // Each pixel is split into its four bytes, and only the largest difference counts. Bytes of
      // 200 and 150 differ by 50, so that pixel adds 50 to the sum and is also wrong, being above
      // 48.
      std::uint8_t a[4], b[4];
      std::memcpy(a, &ours[i], 4);
      std::memcpy(b, &cards[i], 4);
      int most = 0;
      for (int k = 0; k < 4; ++k) most = std::max(most, std::abs(a[k] - b[k]));
      sum += most;
      wrong += most > 48;
    }
    // The mean catches a picture that is slightly off all over, the share catches a small spot
    // that is far off. A picture of 480 by 64 has 30720 pixels, of which 61 may be wrong.
    const double count = static_cast<double>(ours.size());
    EXPECT_LT(sum / count, 3) << name;
    EXPECT_LT(static_cast<double>(wrong) / count, 0.002) << name;
  }

  std::optional<Window> window;
  std::optional<GraphicsCard> card;
};

TEST(SoftEdgesTest, GoWhenTheyCostTooMuchAndAreTriedAgainLater) {
  // One object goes through all the steps and carries its counts along, so their order matters.
  // The twentieth picture of 0.04 seconds turns the edges off. Sixty of 0.005 bring them back the
  // first time, but after the second loss it takes 120.
  SoftEdges edges;
  auto draw = [&](int pictures, double seconds) {
    for (int i = 0; i < pictures; ++i) edges.PictureTook(seconds);
    return edges.AreWanted();
  };
  EXPECT_TRUE(draw(90, 0.2)) << "the game is still loading";
  EXPECT_TRUE(draw(19, 0.04));
  EXPECT_FALSE(draw(1, 0.04));
  EXPECT_FALSE(draw(500, 0.02)) << "quick, but not quick enough";
  EXPECT_TRUE(draw(60, 0.005));
  EXPECT_FALSE(draw(20, 0.04));
  EXPECT_FALSE(draw(60, 0.005)) << "each time later";
  EXPECT_TRUE(draw(60, 0.005));
}

// Without a card.
using BandsTest = GameTest;

TEST_F(BandsTest, WhatStaysIsNotDrawnAgainAndLooksTheSame) {
  Begin("Desert");
  // The picture in kept lives on from round to round together with its marks, whereas anew is
  // drawn without marks each time. A change that the marks miss leaves old pixels in kept, and the
  // two differ.
  std::vector<std::uint32_t> kept, anew;
  BandMarks marks;
  auto draw = [&] { return GraphicsDevice::Get().DrawAll(nullptr, true, kept, &marks); };
  // The finger goes down in frame 10, moves in 11 and lifts in 30, so the 40 frames cover
  // standing, walking and standing again.
  TouchScript walk = TouchScript::Parse("10 0 down 200 200\n11 0 move 300 200\n30 0 up 300 200", "walk");
  for (std::uint64_t i = 0; i < 40; ++i) {
    walk.Play(i);
    Frames(1);
    draw();
    GraphicsDevice::Get().DrawAll(nullptr, true, anew);
    ASSERT_TRUE(kept == anew) << i;
  }
  // No frame has passed since the last picture, so there is nothing to draw anew.
  EXPECT_FALSE(draw());
}

TEST_F(GraphicsCardTest, ShowsTheGameAsTheProcessorDoes) {
  for (const char* chapter : {"", "Desert", "Tower", "Eel"}) {
    Begin(chapter);
    Frames(30);
    ExpectSamePicture(*chapter ? chapter : "Beginning");
  }
}

// Columns from left to right, each with a way of drawing.
TEST_F(GraphicsCardTest, KnowsEveryWayOfDrawing) {
  // Twelve columns of 40 make up the 480 pixels. The camera in the middle sees 32 units up and
  // down, so one unit is one pixel.
  Screen::g_Width = 480, Screen::g_Height = 64;
  auto addCamera = [](float x, float size) -> Camera& {
    SceneObject& object = World::Create("camera");
    object.SetPosition({x, 0, -10});
    Camera& camera = object.AddComponent<Camera>();
    camera.orthographic = true;
    camera.orthographicSize = size;
    camera.backgroundColor = {0.3f, 0.5f, 0.2f, 0};
    return camera;
  };
  addCamera(240, 32);

  std::vector<std::uint32_t> pixels;
  // The lowest byte grows with the column, the next with the row, and the third makes a
  // checkerboard of 4 by 4 pixels. Pixel 37 is in column 5 of row 1: 40, 8, and 255 because 37 / 4
  // is odd and 37 / 128 is even. A flipped or shifted texture therefore shows.
  for (std::uint32_t i = 0; i < 32 * 32; ++i)
    pixels.push_back(0xff000000u | (i % 32 * 8) | (i / 32 * 8) << 8 | (i / 4 % 2 + i / 128 % 2 == 1 ? 0xff0000u : 0));
  auto texture = std::make_shared<Texture>(32, 32, pixels);
  // Here x is the left edge of a column. The 32 units scaled by 1.2 are 38.4 wide, less than the
  // 40 of a column.
  auto addSprite = [&](float x, std::shared_ptr<Texture> from) -> SpriteRenderer& {
    SceneObject& object = World::Create("sprite");
    object.SetPosition({x + 20, 0});
    object.SetLocalScale({1.2f, 1.6f, 1});
    auto& renderer = object.AddComponent<SpriteRenderer>();
    renderer.sprite = std::make_shared<Sprite>();
    renderer.sprite->texture = from;
    renderer.sprite->rect = {0, 0, 32, 32};
    renderer.sprite->pixelsPerUnit = 1;
    return renderer;
  };
  float x = 0;
  for (const char* shader : {"Sprites", "Additive", "Multiply", "Light"}) {
    SpriteRenderer& sprite = addSprite(x, texture);
    sprite.color = {1, 0.8f, 0.6f, 0.7f};
    sprite.GetMaterial().shader = shader;
    x += 40;
  }
  // Takes the next column and moves x on, since x is captured by reference. The values go into a
  // property block for that one sprite.
  auto addCut = [&](std::initializer_list<std::pair<const char*, Vector4>> values,
                    std::shared_ptr<Texture> mask = nullptr) {
    MaterialPropertyBlock block;
    for (const auto& [name, value] : values) block.SetVector(PropertyId(name), value);
    if (mask) block.SetTexture(PropertyId("_MaskTex"), mask);
    addSprite(x, texture).SetBlock(block);
    x += 40;
  };
  addCut({{"_HorizontalMask", {0.25f, 0.7f}}, {"_VerticalMask", {0.1f, 0.9f}}});
  addCut({{"_MaskTex_ST", {1, 0.5f, 0, 0.25f}}},
         std::make_shared<Texture>(2, 2, std::vector<std::uint32_t>{0, 0xff000000, 0xff000000, 0}));
  // The start position uses x before addCut moves it on, so it is the left edge of this very
  // column.
  addCut({{"_DissolveValue", {0.5f}}, {"_DissolveStartPos", {x, 0}}});
  addSprite(x, texture).GetMaterial().SetTextureOffset(PropertyId("_MainTex"), {0.3f, 0.5f});
  x += 40;

  // What another camera sees, and pixels that change between two pictures.
  auto seen = Texture::FromColor({}, 32, 32), changing = Texture::FromColor(Color::White, 32, 32);
  addSprite(x, seen);
  // This view is 32 units high around x = 20, which is the middle of the first column.
  addCamera(20, 16).target = seen;
  x += 40;
  addSprite(x, changing);
  x += 40;

  // The wave is moved onto the border between the first two columns and nearer to the camera. It
  // uses up no column, so x stays for the strip.
  SpriteRenderer& wave = addSprite(x, Texture::FromColor({1, 1, 1, 0.2f}, 32, 32));   // over two of the others
  wave.Object().SetPosition({40, 0, -1});
  wave.GetMaterial().SetFloat(PropertyId("_Magnitude"), 0.1f);

  auto& strip = World::Create("strip").AddComponent<LineRenderer>();
  strip.positions = {{x + 4, -25}, {x + 35, 20}, {x + 38, -20}};
  strip.startWidth = 8;
  strip.endColor = {1, 0, 0, 0};
  x += 40;

  Camera& corner = addCamera(60, 32);   // a part of the picture: nothing leaves it
  // From 0.93 * 480 = 446.4 to 470.4, inside the last column, which nothing else uses.
  corner.viewport = {0.93f, 0.2f, 0.05f, 0.6f};
  corner.depth = 1;

  ExpectSamePicture("Ways");
  // The card has already drawn this texture in white, so it must notice the new pixels instead of
  // using what it had.
  changing->SetPixels(pixels);
  ExpectSamePicture("Changed");
}

TEST_F(GraphicsCardTest, BesideAPictureOfAnotherShapeAllIsBlack) {
  Camera& camera = World::Create("camera").AddComponent<Camera>();
  camera.backgroundColor = Color::White;
  for (int width : {1280, 960}) {   // nothing remains of the wider one
    Screen::g_Width = width;
    std::vector<std::uint32_t> pixels;
    GraphicsDevice::Get().DrawAll(&*card, true, pixels);
    // A picture 960 wide leaves (1280 - 960) / 2 = 160 black pixels on either side. The row read
    // back is in the middle of the height, and alpha is left out of the comparison.
    card->Show(1280, 720);
    pixels.resize(1280);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    glReadPixels(0, 360, 1280, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    const auto isWhite = [](std::uint32_t pixel) { return (pixel & 0xffffff) == 0xffffff; };
    const auto first = std::ranges::find_if(pixels, isWhite), end = std::find_if_not(first, pixels.end(), isWhite);
    EXPECT_EQ(first - pixels.begin(), (1280 - width) / 2);
    EXPECT_EQ(end - first, width);
    EXPECT_TRUE(std::all_of(end, pixels.end(), [](std::uint32_t pixel) { return (pixel & 0xffffff) == 0; }));
  }
}

// Counts how often its camera has rendered, which tells whether Window::Draw drew or skipped a
// picture.
struct Counter : Component, CameraEffect {
  COMPONENT(Counter, Component);

 public:
  int pictures = 0;
  void OnCameraRendered(Painter&) override { ++pictures; }
};
FIELDS(Counter);

TEST_F(GraphicsCardTest, NothingIsDrawnThatNobodySees) {
  SceneObject& camera = World::Create("camera");
  camera.AddComponent<Camera>();
  Counter& counter = camera.AddComponent<Counter>();
  auto draws = [&] {
    const int before = counter.pictures;
    window->Draw();
    return counter.pictures > before;
  };
  SDL_Window* shown = SDL_GL_GetCurrentWindow();
  EXPECT_TRUE(draws());
  SDL_HideWindow(shown);
  EXPECT_FALSE(draws());
  SDL_ShowWindow(shown);
  EXPECT_TRUE(draws());
  Clock::Hold pause;
  pause.Take();   // and the window has no focus
  int drawn = 0;
  // Each call adds one if a picture was drawn. After the release the very next call must draw.
  for (int i = 0; i < 100; ++i) drawn += draws();
  EXPECT_LT(drawn, 50) << "now and then";
  pause.Release();
  EXPECT_TRUE(draws());
}

// SDL 2 can switch text input on by itself when video starts, so it has to be off again once the
// window stands.
TEST_F(GraphicsCardTest, AnInputMethodTakesNoKeys) { EXPECT_FALSE(SDL_IsTextInputActive()); }

TEST_F(GraphicsCardTest, TheProcessorTakesOverWhenTheCardFails) {
  // The number can still be looked up after the window is destroyed, when a pointer to it would be
  // invalid.
  const Uint32 shown = SDL_GetWindowID(SDL_GL_GetCurrentWindow());
  // The fixture's own card has to go while its context exists, because the failure below may take
  // the context away.
  card.reset();
  // GL keeps the error until somebody asks for it, so it is still pending when the window draws.
  glEnable(0xffff);   // an error, as a lost context gives
  Log::SetQuiet(true);
  window->Draw();
  Log::SetQuiet(false);
  EXPECT_THAT(errors, testing::ElementsAre(testing::HasSubstr("graphics card")));
  errors.clear();
  if (SDL_GetCurrentVideoDriver() == std::string("wayland"))
    EXPECT_NE(SDL_GetWindowFromID(shown), nullptr) << "SDL crashes over the late events of a closed window";
  else
    EXPECT_EQ(SDL_GL_GetCurrentContext(), nullptr);
  // The next picture has to get by without the card.
  window->Draw();
}

}  // namespace
