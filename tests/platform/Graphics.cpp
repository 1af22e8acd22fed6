/*
 * Draws small scenes into a picture and checks single pixels, along with visibility, materials,
 * meshes, particles and the lifetime of textures. The fixture gives each test an empty World and a
 * small screen; the test adds a camera and renderers, and Graphics::Capture returns what they
 * draw. World::Frame is used where time or visibility has to move on. Several components defined
 * here hook into the drawing, as effects on the camera's finished picture or as listeners to
 * visibility, and some of them throw on purpose. Pixels are named from the bottom left, although a
 * texture stores its top row first.
 */
#include "platform/drawing/Graphics.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>

#include "DataFolder.h"
#include "platform/World.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/drawing/Screen.h"
#include "platform/drawing/ShapeRenderer.h"
#include "platform/system/Clock.h"
#include "platform/system/Log.h"

using namespace platform;

namespace {

struct GraphicsTest : testing::Test {
  void SetUp() override {
    World::Reset();
    // Twice as wide as high, which the expected positions and pixels below rely on. A test that
    // needs another size sets it itself, and the next SetUp puts this one back.
    Screen::g_Width = 64, Screen::g_Height = 32;
  }
  void TearDown() override {
    // The scene goes first, so that its objects are gone before the graphics they draw with are
    // closed.
    World::Reset();
    Graphics::Close();
  }

  static Camera& AddCamera(Vector3 position) {
    SceneObject& object = World::Create("camera");
    object.SetPosition(position);
    // Camera::Main finds the camera by this tag.
    object.tag = "MainCamera";
    Camera& camera = object.AddComponent<Camera>();
    // Black makes pixels that nothing covers read as "000000", and halves whatever is blended over
    // it at half strength.
    camera.backgroundColor = Color::Black;
    return camera;
  }
  static ShapeRenderer& AddBox(Vector3 position, Vector2 size, Color color) {
    SceneObject& object = World::Create("box");
    object.SetPosition(position);
    auto& box = object.AddComponent<ShapeRenderer>();
    box.kind = ShapeRenderer::Kind::Box;
    box.size = size;
    box.color = color;
    return box;
  }
  static std::string ColorAt(const Texture& picture, int x, int y) {   // from the bottom left
    std::uint8_t c[4];
    // Turns y round, as row 0 is the top: in a picture 32 high, y = 0 reads row 31. The bytes of a
    // pixel lie as red, green, blue, alpha, so on a little-endian machine 0xff0000ff is opaque
    // red. Alpha is left out of the text. The position must lie inside the picture, since nothing
    // checks it.
    std::memcpy(c, &picture.Pixels()[static_cast<std::size_t>((picture.Height() - 1 - y) * picture.Width() + x)], 4);
    char text[8];
    std::snprintf(text, sizeof text, "%02x%02x%02x", c[0], c[1], c[2]);
    return text;
  }
};

TEST_F(GraphicsTest, ACameraSeesLessOfWhatIsNear) {
  Camera& camera = AddCamera({3, 1, -10});
  // Half the height seen 10 units away with a view of 60 degrees, about 5.77. Half the width is
  // twice that, as the picture is 64 by 32.
  float half = 10 * std::tan(30 * DegToRad);
  auto near = [](Vector3 a, Vector3 b) { return Distance(a, b) < 1e-4f; };
  EXPECT_TRUE(near(camera.WorldToViewport({3, 1, 0}), {0.5f, 0.5f, 10}));
  EXPECT_TRUE(near(camera.WorldToViewport({3 + 2 * half, 1 + half, 0}), {1, 1, 10}));
  // Twice as far away, the same height covers half as much of the view: 0.5 + 0.25 = 0.75.
  EXPECT_TRUE(near(camera.WorldToViewport({3, 1 + half, 10}), {0.5f, 0.75f, 20}));
  // The second argument is the place to look from. It is raised as much as the point, so the point
  // is back in the middle.
  EXPECT_TRUE(near(camera.WorldToViewport({3, 1 + half, 0}, {3, 1 + half, -10}), {0.5f, 0.5f, 10}));
  camera.viewport = {0.5f, 0, 0.5f, 1};
  Vector3 world{2.5f, 1.5f, 4};
  // The 4 is the z of the plane in the world, not the distance from the camera, which would be 14.
  // With the viewport in the right half, both directions have to take its offset into account.
  EXPECT_TRUE(near(camera.ScreenToWorld(Vector2(camera.WorldToScreen(world)), 4), world));
  EXPECT_EQ(Camera::Main(), &camera);
  camera.SetEnabled(false);
  EXPECT_EQ(Camera::Main(), nullptr);
}

TEST_F(GraphicsTest, LayersThenOrderThenDepthDecideWhatIsInFront) {
  Camera& camera = AddCamera({0, 0, -10});
  camera.orthographic = true;
  camera.orthographicSize = 16;   // a pixel to a unit
  // Blue lies further back than the red box on the same place, yet wins by its order of 1 over 0.
  AddBox({-16, 0, 1}, {32, 32}, {0, 0, 1}).sortingOrder = 1;
  AddBox({-16, 0, 0}, {32, 32}, {1, 0, 0});
  // Layer and order are equal here, so the nearer green wins, although red is added after it.
  AddBox({16, 8, 0}, {32, 16}, {0, 1, 0});
  AddBox({16, 8, 5}, {32, 16}, {1, 0, 0});
  AddBox({16, -8, 0}, {32, 16}, {1, 0, 0}).sortingOrder = 9;
  // The layer outweighs the order, even an order of 9.
  AddBox({16, -8, 0}, {32, 16}, {1, 1, 0}).sortingLayer = SortingLayer::Foreground;
  auto& far = AddBox({500, 0, 0}, {1, 1}, {1, 1, 1});
  // Visibility is worked out during a frame, so one has to pass before it is asked for.
  World::Frame(0.02f);
  EXPECT_FALSE(far.IsVisible());
  auto picture = Graphics::Capture();
  EXPECT_EQ(ColorAt(*picture, 10, 16), "0000ff");
  EXPECT_EQ(ColorAt(*picture, 50, 24), "00ff00");
  EXPECT_EQ(ColorAt(*picture, 50, 8), "ffff00");

  // A picture survives the way through a file.
  auto again = Texture::FromPng(picture->ToPng());
  ASSERT_TRUE(again);
  EXPECT_EQ(again->Pixels(), picture->Pixels());
  EXPECT_EQ(Texture::FromPng({1, 2, 3}), nullptr);
}

// Its size is known at once, its pixels are read beside the frames.
TEST_F(DataFolderTest, APictureDamagedInsideIsToldAndStaysEmpty) {
  const std::vector<std::uint8_t> png = Texture::FromColor({1, 0, 0}, 40, 30)->ToPng();
  auto write = [&](const char* name, std::size_t size) {
    Files::Write(Scenes::DataFolder() + "/" + name, std::vector(png.begin(), png.begin() + static_cast<std::ptrdiff_t>(size)));
  };
  write("whole.png", png.size());
  // A PNG begins with 8 bytes of signature and 25 of header. Forty bytes therefore hold the size
  // but no complete pixel data, while ten break off inside the header.
  write("half.png", 40);
  write("head.png", 10);
  for (const char* missing : {"head.png", "none.png"}) EXPECT_THROW(Texture::Load(missing), DataError);
  // Both settings of the clock have to give the same pixels and the same single message.
  for (const bool realTime : {true, false}) {
    Clock::g_IsRealTime = realTime;
    log.clear();
    EXPECT_EQ(Texture::Load("whole.png")->Pixels(), Texture::FromPng(png)->Pixels());
    EXPECT_TRUE(log.empty());
    auto half = Texture::Load("half.png");
    EXPECT_EQ(half->Width(), 40);
    // The size is kept, and all 1200 pixels are zero.
    EXPECT_EQ(half->Pixels(), std::vector<std::uint32_t>(40 * 30));
    EXPECT_EQ(log.size(), 1u);
  }
}

struct Tint : Component, CameraEffect {
  COMPONENT(Tint, Component);

 public:
  void OnCameraRendered(Painter& painter) override {
    // At half strength the factor lies midway between 1 and the color: 1 for red, 0.75 for green
    // and 0.5 for blue.
    painter.Fill({1, 0.5f, 0, 0.5f}, Blend::Multiply);
    // The area is given in parts of the picture from the bottom left, so this covers the lowest 8
    // of 32 rows, on top of the tint.
    painter.Fill(Color::White, Blend::Alpha, {0, 0, 1, 0.25f});
  }
};
FIELDS(Tint);

TEST_F(GraphicsTest, EffectsWorkOnTheFinishedPicture) {
  AddCamera({0, 0, -10}).backgroundColor = {0.8f, 0.8f, 0.8f};
  Camera::Main()->Object().AddComponent<Tint>();
  auto picture = Graphics::Capture();
  EXPECT_EQ(ColorAt(*picture, 5, 2), "ffffff");
  std::string tinted = ColorAt(*picture, 5, 20);
  EXPECT_EQ(tinted.substr(0, 2), "cc");                          // 0.8 x 1
  EXPECT_NEAR(std::stoi(tinted.substr(2, 2), nullptr, 16), 153, 2);   // 0.8 x 0.75
  EXPECT_NEAR(std::stoi(tinted.substr(4, 2), nullptr, 16), 102, 2);   // 0.8 x 0.5
}

struct WithoutRed : Component, CameraEffect {
  COMPONENT(WithoutRed, Component);

 public:
  void OnCameraRendered(Painter& painter) override {
    std::vector<std::uint32_t> left(Painter::HueCount + 1, 0xff000000u);
    // Zero marks a hue that loses its color. Red lies at both ends of the circle of hues, so the
    // first and the last 256 entries are cleared.
    for (std::size_t i = 0; i < 256; ++i) left[i] = left[Painter::HueCount - 1 - i] = 0;
    const Texture table(Painter::HueCount + 1, 1, std::move(left));
    Cutout spread{.shown = 0.55f, .origin = {0, 0, 0}, .reach = 3, .fromOrigin = true};
    // Without a cutout the whole picture is drained; with one, color is back around the origin.
    painter.Drain(table, spreads ? &spread : nullptr);
  }
  bool spreads = false;
};
FIELDS(WithoutRed);

TEST_F(GraphicsTest, AColorIsDrainedAndComesBackFromItsOrigin) {
  AddCamera({0, 0, -10});
  auto& effect = Camera::Main()->Object().AddComponent<WithoutRed>();
  AddBox({-5, 0}, {10, 20}, {0.8f, 0.2f, 0.2f});
  AddBox({5, 0}, {10, 20}, {0.2f, 0.8f, 0.2f});
  auto picture = Graphics::Capture();
  const std::string grey = ColorAt(*picture, 2, 16);
  EXPECT_EQ(grey.substr(0, 2), grey.substr(2, 2));
  EXPECT_EQ(ColorAt(*picture, 50, 16), "33cc33");
  effect.spreads = true;
  picture = Graphics::Capture();
  // This pixel lies about 0.2 units left of the origin, inside the red box and well within the
  // part that has its color back.
  EXPECT_EQ(ColorAt(*picture, 31, 16), "cc3333");
  EXPECT_EQ(ColorAt(*picture, 2, 16), grey);
}

struct Eyelid : Component, VisibilityListener {
  COMPONENT(Eyelid, Component);

 public:
  std::string calls;
  // The call is noted before the throw, so a second call for the same change would show in the
  // text.
  void OnBecameVisible() override { calls += "+"; throw std::runtime_error("too bright"); }
  void OnBecameInvisible() override { calls += "-"; throw std::runtime_error("too dark"); }
};
FIELDS(Eyelid);

struct Torn : SpriteRenderer, CameraEffect {
  COMPONENT(Torn, SpriteRenderer);

 public:
  // Bounds around the origin bring it into view, so that Draw is really called and fails.
  Bounds3 WorldBounds() const override { return {{-1, -1}, {1, 1}}; }
  void Draw(Painter&) override { throw std::runtime_error("torn"); }
  void OnCameraRendered(Painter&) override { throw std::runtime_error("torn"); }
};
FIELDS(Torn);

TEST_F(GraphicsTest, WhatFailsWhileDrawingCostsNothingElse) {
  Log::SetQuiet(true);
  SceneObject& camera = AddCamera({0, 0, -10}).Object();
  // Added before Tint, so that its effect fails first and Tint has to run after a failure.
  camera.AddComponent<Torn>();
  camera.AddComponent<Tint>();
  ShapeRenderer& box = AddBox({}, {1, 1}, Color::White);
  Eyelid& lid = box.Object().AddComponent<Eyelid>();
  World::Frame(0.02f);
  EXPECT_EQ(lid.calls, "+");
  EXPECT_EQ(ColorAt(*Graphics::Capture(), 5, 2), "ffffff") << "the next effect still worked";
  box.Object().SetPosition({900, 0});
  World::Frame(0.02f);
  EXPECT_EQ(lid.calls, "+-");
  box.Object().SetPosition({});
  World::Frame(0.02f);
  // Switching a renderer off counts as going out of view, just like moving away.
  box.SetEnabled(false);
  World::Frame(0.02f);
  EXPECT_EQ(lid.calls, "+-+-");
  Log::SetQuiet(false);
}

TEST_F(GraphicsTest, ATrailFollowsAndFades) {
  SceneObject& object = World::Create("comet");
  auto& trail = object.AddComponent<TrailRenderer>();
  // Between four and five frames of 0.1 seconds, so small rounding errors cannot change how many
  // points survive.
  trail.time = 0.45f;
  auto fly = [&] {
    object.Translate({0.5f, 0});
    World::Frame(0.1f);
  };
  for (int i = 0; i < 20; ++i) fly();
  EXPECT_EQ(trail.positions.front(), object.Position());
  // Points up to 0.4 seconds old remain, four steps of 0.5 units, which makes 2. The tolerance
  // allows for one step more or less.
  EXPECT_NEAR(Distance(trail.positions.front(), trail.positions.back()), 2, 0.51f);
  std::size_t length = trail.positions.size();
  for (int i = 0; i < 20; ++i) fly();
  EXPECT_EQ(trail.positions.size(), length);
  trail.emitting = false;
  // Six frames are 0.6 seconds, longer than a point lives, so the last one is gone although the
  // object still moves.
  for (int i = 0; i < 6; ++i) fly();
  EXPECT_TRUE(trail.positions.empty());
}

TEST_F(GraphicsTest, AnAtlasIsAskedForBeforeItsSpriteComesIntoView) {
  std::string asked;
  // The provider only notes the tag and delivers nothing, so the sprite stays without a picture. A
  // second request would show as a doubled tag.
  SpriteAtlas::SetProvider([&](const std::string& tag, const SpriteAtlas::Deliver&) { asked += tag; });
  const float edge = AddCamera({0, 0, -10}).HalfView(10).x;
  auto& late = World::Create("late").AddComponent<SpriteRenderer>();
  late.sprite = Sprite::Load("Late#0");
  // Twenty units beyond the edge is too far to ask; at eight the request has to come, though the
  // sprite is still out of view.
  for (float beyond : {20.0f, 8.0f}) {
    late.Object().SetPosition({edge + beyond, 0});
    EXPECT_LT(late.WorldBounds().InPlane().Size().x, 0.1f) << "it claims no room for that";
    Graphics::Capture();
    EXPECT_EQ(asked, beyond > 12 ? "" : "Late");
  }
}

struct Sheet : Component, CameraEffect {
  COMPONENT(Sheet, Component);

 public:
  Texture texture{800, 800, std::vector<std::uint32_t>(800 * 800, 0xff0000ff)};
  // The part of the texture starts at the far corner and runs backwards, so it is drawn mirrored
  // both ways.
  void OnCameraRendered(Painter& painter) override { painter.DrawTexture(texture, {1, 1, -1, -1}); }
};
FIELDS(Sheet);

TEST_F(GraphicsTest, ALargeTextureCoversALargePicture) {
  Screen::g_Width = 1280, Screen::g_Height = 720;
  AddCamera({0, 0, -10}).Object().AddComponent<Sheet>();
  auto picture = Graphics::Capture();
  // The four corners and the middle, so that a texture smaller than the picture is seen to reach
  // everywhere.
  for (auto [x, y] : {std::pair(0, 0), {1279, 0}, {640, 360}, {0, 719}, {1279, 719}})
    EXPECT_EQ(ColorAt(*picture, x, y), "ff0000") << x << " " << y;
}

struct Flicker : Component, CameraEffect {
  COMPONENT(Flicker, Component);

 public:
  void OnCameraRendered(Painter& painter) override {
    Texture brief(64, 32, std::vector<std::uint32_t>(64 * 32, 0xff0000ff));
    painter.DrawTexture(brief, {0, 0, 1, 1}, Color::White, Blend::Alpha, {0, 0, 0.5f, 1});
    // The pixels change after the first draw and the texture dies when this method returns. Each
    // draw has to show the pixels as they were when it was called.
    brief.SetPixels(std::vector<std::uint32_t>(64 * 32, 0x80ffffff));
    painter.DrawTexture(brief, {0, 0, 1, 1}, Color::White, Blend::Alpha, {0.5f, 0, 0.5f, 1});
  }
};
FIELDS(Flicker);

TEST_F(GraphicsTest, ATextureMayChangeOrGoOnceItIsDrawn) {
  AddCamera({0, 0, -10}).Object().AddComponent<Flicker>();
  auto picture = Graphics::Capture();
  EXPECT_EQ(ColorAt(*picture, 10, 10), "ff0000");
  // White with an alpha of 0x80 over black comes out as 0x80 in each color.
  EXPECT_EQ(ColorAt(*picture, 50, 10), "808080");
}

// Sprites of 16 x 16 pixels, a pixel of the picture each, from the bottom left of the picture to the right.
struct SpriteTest : GraphicsTest {
  void SetUp() override {
    // The base has to come first, as it empties the World the camera is added to.
    GraphicsTest::SetUp();
    // Centered at (32, 16) and 16 units up and down, the view starts at the origin, so places in
    // the world and pixels have the same numbers.
    Camera& camera = AddCamera({32, 16, -10});
    camera.orthographic = true;
    camera.orthographicSize = 16;
  }
  static std::shared_ptr<Texture> Halves() {   // white over red
    std::vector<std::uint32_t> pixels(16 * 16, 0xffffffff);
    // Rows are stored from the top: the first 8 stay white, the rest turn red. In the picture, red
    // is therefore y 0 to 7 and white y 8 to 15.
    std::fill(pixels.begin() + 8 * 16, pixels.end(), 0xff0000ff);
    return std::make_shared<Texture>(16, 16, pixels);
  }
  static SpriteRenderer& AddSprite(float x, std::shared_ptr<Texture> texture = Halves()) {
    SceneObject& object = World::Create("sprite");
    object.SetPosition({x, 0});
    auto& renderer = object.AddComponent<SpriteRenderer>();
    renderer.sprite = std::make_shared<Sprite>();
    renderer.sprite->texture = texture;
    renderer.sprite->rect = {0, 0, 16, 16};
    // The pivot in the corner puts the sprite's bottom left at the object's position; with one
    // pixel per unit, it covers x to x + 16.
    renderer.sprite->pivot = {0, 0};
    renderer.sprite->pixelsPerUnit = 1;
    return renderer;
  }
};

TEST_F(SpriteTest, EffectsShowPartsOfAPicture) {
  auto set = [](SpriteRenderer& r, std::initializer_list<std::pair<const char*, Vector4>> values,
                std::shared_ptr<Texture> mask = nullptr) {
    // A new block each time, so values from an earlier call do not linger on the renderer.
    MaterialPropertyBlock block;
    for (const auto& [name, value] : values) block.SetVector(PropertyId(name), value);
    if (mask) block.SetTexture(PropertyId("_MaskTex"), mask);
    r.SetBlock(block);
  };
  set(AddSprite(0), {{"_HorizontalMask", {0.25f, 0.5f}}, {"_VerticalMask", {0.25f, 1}}});
  // The left pixel is transparent and the right one opaque, so only the right half of the second
  // sprite shows.
  auto mask = std::make_shared<Texture>(2, 1, std::vector<std::uint32_t>{0, 0xff000000});
  set(AddSprite(16), {{"_MaskTex_ST", {1, 1, 0, 0}}}, mask);
  SpriteRenderer& dissolved = AddSprite(32);
  set(dissolved, {{"_DissolveValue", {0.5f}}, {"_DissolveStartPos", {32, 0}}});
  // Moved by half its height, 8 rows, the texture wraps round: white is now below and red above.
  AddSprite(48).GetMaterial().SetTextureOffset(PropertyId("_MainTex"), {0, 0.5f});

  auto picture = Graphics::Capture();
  EXPECT_EQ(ColorAt(*picture, 3, 10), "000000");
  // The mask from 0.25 to 0.5 of 16 pixels leaves columns 4 to 7, and the one from 0.25 to 1
  // leaves rows from 4 up. The pixels checked lie on both sides of these edges.
  EXPECT_EQ(ColorAt(*picture, 4, 10), "ffffff");
  EXPECT_EQ(ColorAt(*picture, 7, 4), "ff0000");
  EXPECT_EQ(ColorAt(*picture, 7, 3), "000000");
  EXPECT_EQ(ColorAt(*picture, 8, 10), "000000");
  EXPECT_EQ(ColorAt(*picture, 17, 10), "000000");
  EXPECT_EQ(ColorAt(*picture, 30, 10), "ffffff");
  EXPECT_EQ(ColorAt(*picture, 32, 0), "ff0000") << "it appears from where it starts";
  EXPECT_EQ(ColorAt(*picture, 47, 15), "000000");
  EXPECT_EQ(ColorAt(*picture, 50, 4), "ffffff") << "a texture that is moved comes in again at the other side";
  EXPECT_EQ(ColorAt(*picture, 50, 12), "ff0000");

  set(dissolved, {{"_DissolveValue", {1}}});
  picture = Graphics::Capture();
  EXPECT_EQ(ColorAt(*picture, 46, 14), "ffffff");
  set(dissolved, {{"_DissolveValue", {0}}, {"_DissolveStartPos", {32, 0}}});
  picture = Graphics::Capture();
  // At 0 even the pixel at the start is hidden.
  EXPECT_EQ(ColorAt(*picture, 32, 0), "000000");
}

TEST_F(SpriteTest, ACameraDrawsIntoATexture) {
  auto screen = Texture::FromColor({}, 16, 16);
  AddSprite(0, screen);
  // Outside the main camera's view, so it can reach the picture only through the texture.
  AddSprite(200);
  SceneObject& object = World::Create("eye");
  object.SetPosition({200, 8, -10});   // its right half sees the sprite
  Camera& eye = object.AddComponent<Camera>();
  eye.orthographic = true;
  eye.orthographicSize = 8;
  eye.backgroundColor = {0, 0, 0, 0};
  eye.target = screen;
  // The shape comes from the square target, not from the screen, which would give 2.
  EXPECT_EQ(eye.Aspect(), 1);
  auto picture = Graphics::Capture();
  // The eye sees x from 192 to 208 and the sprite begins at 200, so the left half keeps the
  // transparent background.
  EXPECT_EQ(screen->Pixels()[0], 0u);
  EXPECT_EQ(ColorAt(*picture, 4, 4), "000000");
  EXPECT_EQ(ColorAt(*picture, 12, 4), "ff0000");
  EXPECT_EQ(ColorAt(*picture, 12, 12), "ffffff");
}

TEST_F(SpriteTest, NeighboursLeaveNoSeam) {
  for (Vector2 turned : {Vector2(1, 0), Vector2(0.8f, 0.6f)}) {
    auto mesh = std::make_shared<Mesh>();   // a fan around a point that lies between the pixels
    mesh->vertices.push_back({32.3f, 16.2f});
    // Thirteen points in steps of 30 degrees: the last falls on the first and closes the fan. A
    // radius of 80 reaches beyond all corners of the picture.
    for (int i = 0; i <= 12; ++i) mesh->vertices.push_back(Vector3(32.3f, 16.2f) + Vector3(Rotate(turned * 80, 30.0f * i)));
    for (int i = 1; i <= 12; ++i) mesh->triangles.insert(mesh->triangles.end(), {0, i, i + 1});
    SceneObject& object = World::Create("fan");
    object.AddComponent<MeshFilter>().mesh = mesh;
    // Half transparent, so mistakes show: a pixel drawn by two neighbors would be brighter than
    // "808080", and one drawn by none would be black.
    object.AddComponent<MeshRenderer>().GetMaterial().SetColor(PropertyId("_Color"), {1, 1, 1, 0.5f});
    auto picture = Graphics::Capture();
    EXPECT_EQ(std::count(picture->Pixels().begin(), picture->Pixels().end(), picture->Pixels()[0]), 64 * 32);
    EXPECT_EQ(ColorAt(*picture, 0, 0), "808080");
    // Switched off, or this fan would shine through under the next one.
    object.SetActive(false);
  }
}

TEST_F(SpriteTest, AHugeSpriteCostsNoMoreThanThePicture) {
  SpriteRenderer& huge = AddSprite(0);
  huge.Object().SetLocalScale({1e7f, 1e7f, 1});
  EXPECT_EQ(ColorAt(*Graphics::Capture(), 5, 5), "ff0000");
  huge.Object().SetLocalScale({INFINITY, 1e30f, 1});
  // No pixel is checked for an endless size; drawing merely has to come to an end.
  Graphics::Capture();
}

TEST_F(GraphicsTest, ARendererOwnsWhatItChanges) {
  int color = PropertyId("_Color"), alpha = PropertyId("_Alpha");
  EXPECT_EQ(PropertyId("_Color"), color);
  EXPECT_NE(color, 0);
  auto shared = std::make_shared<Material>();
  shared->SetFloat(alpha, 0.25f);
  auto &a = AddBox({}, {1, 1}, Color::White), &b = AddBox({}, {1, 1}, Color::White);
  a.materials = b.materials = {shared};
  // The first call gives the renderer a material of its own; later calls return that same one, and
  // b keeps the shared one.
  a.GetMaterial().SetFloat(alpha, 1);
  Material* own = &a.GetMaterial();
  // The address has to stay the same, or each call would make another copy and earlier changes
  // would be lost.
  EXPECT_EQ(&a.GetMaterial(), own);
  EXPECT_EQ(b.materials[0]->GetFloat(alpha), 0.25f);

  // A copied object shares what the original had made for itself, until it changes it.
  auto& copy = World::Instantiate(a);
  copy.GetMaterial().SetFloat(alpha, 0.5f);
  EXPECT_EQ(own->GetFloat(alpha), 1);

  MaterialPropertyBlock block;
  block.SetColor(color, {1, 0, 0, 1});
  a.SetBlock(block);
  block.SetFloat(alpha, 3);                 // a copy was set
  b.GetBlock(block);                        // and this replaces all that the block had
  EXPECT_TRUE(block.IsEmpty());
  // A value that was never set reads as 0, so Has is needed to tell it from a real 0.
  EXPECT_EQ(block.GetFloat(alpha), 0);
  a.GetBlock(block);
  EXPECT_EQ(block.GetVector(color), Vector4(1, 0, 0, 1));
  EXPECT_FALSE(block.Has(alpha));
}

TEST_F(GraphicsTest, WaterLetsThroughWhatLiesBehindAsItClears) {
  auto water = std::make_shared<Material>();
  water->SetFloat(PropertyId("_ClearsFrom"), 0.6f);
  AddCamera({0, 0, -10});
  AddBox({}, {9, 9}, Color::White).materials = {water};
  // Nothing shows through up to 0.6; from there the white fades evenly until 1. At 0.8 it is (0.8
  // - 0.6) / (1 - 0.6) = 0.5, half white over black.
  for (auto [transparency, seen] : {std::pair(0.0f, "ffffff"), {0.6f, "ffffff"}, {0.8f, "808080"}, {1.0f, "000000"}}) {
    SCOPED_TRACE(transparency);
    ShaderGlobals().SetFloat(PropertyId("_WaterTransparency"), transparency);
    EXPECT_EQ(ColorAt(*Graphics::Capture(), 32, 16), seen);
  }
  // Globals are shared by all materials and are not part of this scene, so the value is put back
  // by hand.
  ShaderGlobals().SetFloat(PropertyId("_WaterTransparency"), 0);
}

TEST_F(GraphicsTest, ParticlesComeInBurstsAndFlyOnAfterTheStop) {
  SceneObject& object = World::Create("dust");
  auto& dust = object.AddComponent<ParticleSystem>();
  dust.Stop();
  // No steady stream, so only the burst of seven at time 0 can bring particles.
  dust.rate = {};
  dust.loop = false;
  dust.bursts = {{0, 7}};
  dust.lifetime = {0.25f, 0.25f};
  auto live = [&] { return dust.Particles().size(); };
  World::Frame(0.1f);
  EXPECT_EQ(live(), 0u);
  dust.Play();
  World::Frame(0.1f);
  EXPECT_EQ(live(), 7u);
  dust.Stop();
  World::Frame(0.1f);
  EXPECT_EQ(live(), 7u);
  // With the frame before, 0.4 seconds have passed since the stop, longer than the 0.25 a particle
  // lives.
  for (int i = 0; i < 3; ++i) World::Frame(0.1f);
  EXPECT_FALSE(dust.IsAlive());

  dust.loop = true;   // each cycle has its bursts
  dust.duration = 0.3f;
  dust.Play();
  // In 0.4 seconds the second cycle begins at 0.3 with a new burst. The first seven died at 0.25,
  // so the count is 7, not 14.
  for (int i = 0; i < 4; ++i) World::Frame(0.1f);
  EXPECT_EQ(live(), 7u);
  object.SetActive(false);
  object.SetActive(true);
  // A frame without time lets the system react while nothing can age or come due.
  World::Frame(0);
  EXPECT_EQ(live(), 0u) << "what was switched off begins anew";
}

TEST_F(GraphicsTest, WhatIsSeenIsDrawnWhereverItsObjectStands) {
  AddCamera({0, 0, -10});
  SceneObject& object = World::Create("far away");
  object.SetPosition({500, 500, -20});   // behind the camera, too
  auto& line = object.AddComponent<LineRenderer>();
  // These are places in the world and do not move with the object, so the line is in view although
  // its object is not.
  line.positions = {{-1, 0}, {1, 0}};
  object.AddComponent<MeshRenderer>();
  auto& filter = object.AddComponent<MeshFilter>();
  auto shared = std::make_shared<Mesh>();
  filter.mesh = shared;
  // Mesh points are relative to the object: (500, 500, -20) added to them brings the triangle to
  // the origin. GetMesh gives the filter its own copy, so the shared mesh stays empty.
  filter.GetMesh().vertices = {{-500, -500, 20}, {-499, -500, 20}, {-500, -499, 20}};
  EXPECT_TRUE(shared->vertices.empty()) << "a change is its own";
  World::Frame(0.02f);
  EXPECT_TRUE(line.IsVisible());
  EXPECT_TRUE(object.GetComponent<MeshRenderer>()->IsVisible());
  line.positions = {{900, 0}, {901, 0}};
  World::Frame(0.02f);
  EXPECT_FALSE(line.IsVisible());
}

TEST_F(GraphicsTest, AStripBendsThroughItsBones) {
  Camera& camera = AddCamera({0, 0, -10});
  camera.orthographic = true;
  camera.orthographicSize = 16;
  auto& body = World::Create("eel").AddComponent<StripRenderer>();
  // With the camera at the origin, these places are the pixels (12, 16), (32, 24) and (52, 16).
  for (Vector3 place : {Vector3(-20, 0), Vector3(0, 8), Vector3(20, 0)}) {
    SceneObject& bone = World::Create("bone");
    bone.SetPosition(place);
    body.bones.push_back(&bone);
  }
  // From 6 wide at the first bone to 2 at the last.
  body.widths = {6, 2};
  auto picture = Graphics::Capture();
  EXPECT_EQ(ColorAt(*picture, 32, 24), "ffffff");
  // A straight strip from bone to bone would end just below this pixel; only a curve covers it.
  EXPECT_EQ(ColorAt(*picture, 26, 24), "ffffff") << "rounder than a straight line";
  EXPECT_EQ(ColorAt(*picture, 32, 16), "000000");
  EXPECT_EQ(ColorAt(*picture, 14, 18), "ffffff");
  // About 2.7 units below the middle of the strip: a width of 6 would still cover it, but near the
  // last bone the strip reaches only about 1.
  EXPECT_EQ(ColorAt(*picture, 51, 13), "000000") << "thinner at the tail";
}

TEST(Triangulate, CoversThePolygon) {
  const std::vector<std::vector<Vector2>> polygons{
      {{0, 0}, {4, 0}, {4, 4}, {2, 1}, {0, 4}},                    // a dent
      {{0, 4}, {2, 1}, {4, 4}, {4, 0}, {0, 0}},                    // the other way round
      {{0, 0}, {2, 0}, {4, 0}, {4, 2}, {0, 2}},                    // a flat corner
      {{0, 0}, {0, 2}, {-2, 0}, {0, -2}, {2, 0}, {0, 2}},          // a circle from its centre, the first point twice
  };
  for (const auto& polygon : polygons) {
    float expected = 0, covered = 0;
    // Adds up twice the signed area, with the modulo closing the last edge. The dented polygon
    // gives 0 + 16 - 4 + 8 + 0 = 20, twice its area of 10.
    for (std::size_t i = 0; i < polygon.size(); ++i) expected += Cross(polygon[i], polygon[(i + 1) % polygon.size()]);
    std::vector<int> t = Triangulate(polygon);
    // Three indices make a triangle, and its cross product is twice its area too, so both sums
    // compare directly. The absolute value lets polygons run either way round.
    for (std::size_t i = 0; i < t.size(); i += 3)
      covered += std::abs(Cross(polygon[t[i + 1]] - polygon[t[i]], polygon[t[i + 2]] - polygon[t[i]]));
    EXPECT_NEAR(covered, std::abs(expected), 1e-4f);
  }
  // Fewer than three points enclose nothing.
  EXPECT_TRUE(Triangulate(std::vector<Vector2>{{0, 0}, {1, 1}}).empty());
}

}  // namespace
