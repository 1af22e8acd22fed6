/*
 * Checks where the camera stands after settings records come and go, while the test itself moves
 * the girl's centre. Start builds the world and snaps the camera to her; a test then activates or
 * deactivates records, moves her, steps frames and compares positions. Records with exact offsets
 * make the expected place simple arithmetic, and speed limits, boundaries or held heights are
 * switched on where they are the subject. The frame rate, the camera and the girl are shared
 * through the fixture, and Start replaces the last two, so it can be run again between cases.
 */
#include "presentation/camera/CameraController.h"

#include <gtest/gtest.h>

#include <limits>

#include "character/CharacterComponent.h"
#include "character/MainCharacterContextFSM.h"
#include "core/GameLayers.h"
#include "core/boot/MainManager.h"
#include "core/device/MorvDeviceUtils.h"
#include "platform/drawing/Screen.h"
#include "platform/drawing/Sprite.h"
#include "platform/physics/RigidBody.h"
#include "presentation/camera/CameraSettingsZone.h"
#include "presentation/camera/CameraShakeEventHandler.h"

using namespace Talvo;

namespace {

constexpr float NaN = std::numeric_limits<float>::quiet_NaN();
// Half the width and height of the view in world units, at the 4.5 that Beside puts between camera
// and girl. A view that touches a boundary has its centre this far from it.
const Vector2 HalfView = CameraProjection().HalfView(4.5f);   // at the usual distance

// The camera, and a girl whose centre the test moves by hand.
class CameraTest : public testing::Test {
 protected:
  CameraTest() {
    NameGameLayers();
    Start();
  }
  // The display size is static and outlives the fixture, so it is put back here; otherwise a test
  // that changed it would pass its size on to the next one.
  ~CameraTest() override {
    World::Reset();
    SetDisplay(1280, 720);
  }

  // May be called repeatedly within a test. It throws the old world away, so references to scene
  // objects from before it are dead afterwards, while records held by shared pointers live on.
  void Start() {
    static const auto keptPictures = Sprite::Load("art/girl.json#idle_0");   // reading them takes longer than the tests
    World::Reset();
    CharacterComponent& character =
        *World::Instantiate(World::LoadTemplate("templates/Girl.json")).GetComponent<CharacterComponent>();
    // Her own component is off, so that it does not compete with GoTo for the centre.
    character.Enable(false);
    girl = character.ContextFSM();
    SceneObject& rig = World::Create("Camera");
    rig.tag = "MainCamera";
    rig.AddComponent<Camera>();
    camera = &rig.AddComponent<CameraController>();
    World::Create("Main").AddComponent<MainManager>();
    Frames(1);
    // The first frame lets the new components start; then she is put at the origin and the camera
    // snaps to her, so that tests begin at rest and without a blend.
    GoTo({});
    camera->ResetCamera();
  }
  static void SetDisplay(int width, int height) {
    Screen::g_Width = Screen::g_DisplayWidth = width;
    Screen::g_Height = Screen::g_DisplayHeight = height;
    // What was worked out for the former size is dropped, or the new one would not count.
    MorvDeviceUtils::ForgetDisplay();
  }

  // Stands exactly `x` beside the girl.
  static SharedCameraSettings Beside(float x, int priority = 50, float time = 1) {
    auto settings = std::make_shared<CameraSettings>();
    settings->Priority = priority;
    settings->InterpolationTime = time;
    settings->UseScreenOffset = settings->SpeedLimit = settings->CheckPlayerArea = false;
    settings->LocalOffset = {x, 0, -4.5f};
    return settings;
  }
  // Moves the centre alone; the camera follows at the next frame or reset.
  void GoTo(Vector3 position) { girl->SpriteCenter = position; }
  void Frames(int count) {
    while (count-- > 0) World::Frame(1 / framesPerSecond);
  }
  // Rounds to whole frames at the current rate: 0.38 s at 50 frames per second are 19 frames.
  void Pass(float seconds) { Frames(RoundToInt(seconds * framesPerSecond)); }
  // A position that is not a number fails too, because its distance compares false with the
  // tolerance.
  void ExpectAt(Vector3 expected, float tolerance = 0.002f) {
    const Vector3& p = camera->Position();
    EXPECT_LT(Distance(p, expected), tolerance)
        << p.x << " " << p.y << " " << p.z << " instead of " << expected.x << " " << expected.y << " " << expected.z;
  }
  // In parts of the view: 0.5 is the middle, 0 and 1 are the edges.
  Vector3 Seen() { return camera->Camera().WorldToViewport(girl->SpriteCenter); }

  float framesPerSecond = 50;
  CameraController* camera = nullptr;
  MainCharacterContextFSM* girl = nullptr;
};

// The easing that the blends are expected to follow. It is flat at both ends and turns 0.3 of the
// time into 0.09 * 2.4 = 0.216 of the way.
float Smooth(float t) { return t * t * (3 - 2 * t); }

}  // namespace

// --- the stack ---------------------------------------------------------------------------------------------------

TEST_F(CameraTest, TheLowestPriorityRulesAndTheNewestAmongEquals) {
  // Records are activated from left to right, and `current` is the index of the one that should
  // rule, or -1 for the default record. In {50, 10, 10, 60} the lowest number occurs twice and the
  // later one, index 2, wins. 101 still beats the default record and 102 does not.
  struct { std::vector<int> priorities; int current; } cases[] = {
      {{50, 50}, 1}, {{10, 50}, 0}, {{50, 10, 30}, 1}, {{50, 10, 10, 60}, 2}, {{101}, 0}, {{102}, -1}, {{102, 100}, 1}};
  for (auto& c : cases) {
    std::vector<SharedCameraSettings> records;
    for (int priority : c.priorities) camera->ActivateSettings(records.emplace_back(Beside(0, priority)));
    EXPECT_EQ(camera->GetCurrentSettings(), c.current < 0 ? camera->DefaultCameraSettings : records[c.current]);
    // Activating a record a second time must not make it the newest: in {50, 50} index 1 goes on
    // ruling.
    camera->ActivateSettings(records[0]);   // there already
    EXPECT_EQ(camera->GetCurrentSettings(), c.current < 0 ? camera->DefaultCameraSettings : records[c.current]);
    for (auto& record : records) camera->DeactivateSettings(record);
    // By now the default record is the current one, and deactivating it has no effect, so there is
    // a record to follow even with no zone active.
    camera->DeactivateSettings(camera->GetCurrentSettings());   // the last one stays
    EXPECT_EQ(camera->GetCurrentSettings(), camera->DefaultCameraSettings);
  }
}

TEST_F(CameraTest, BlendsSmoothlyAndBackFromWhereItStands) {
  auto a = Beside(0, 50, 2), b = Beside(10, 50, 1);
  camera->ActivateSettings(a);
  // Longer than the 2 s of the blend to a, so that b starts from a camera at rest.
  Pass(2.1f);
  camera->ActivateSettings(b);
  for (float t : {0.1f, 0.2f, 0.3f}) {
    Pass(0.1f);
    ExpectAt({10 * Smooth(t), 0, -4.5f}, 0.1f);
  }
  camera->DeactivateSettings(b);   // 30 % of the 2 s of the way back are 0.6 s
  EXPECT_TRUE(camera->IsInterpolating(a) && camera->IsInterpolating(b));
  Pass(0.2f);
  // 0.2 s of a 2 s blend take back 10 %, from 30 % down to 20 %: x is 10 * Smooth(0.2) = 1.04. The
  // way back runs along the same curve instead of starting a new one from standstill.
  ExpectAt({10 * Smooth(0.2f), 0, -4.5f}, 0.1f);
  Pass(0.38f);
  // 0.58 s of the 0.6 s are over; the next two frames complete them.
  EXPECT_TRUE(camera->IsInterpolating(a));
  Pass(0.04f);
  EXPECT_FALSE(camera->IsInterpolating(a));
  ExpectAt({0, 0, -4.5f});

  auto atOnce = Beside(5, 50, 0);
  camera->ActivateSettings(atOnce);
  EXPECT_FALSE(camera->IsInterpolating(atOnce));
  Pass(0.1f);
  ExpectAt({5, 0, -4.5f});
}

// The view of that moment goes on following her, with a speed between those of both ends.
TEST_F(CameraTest, AnInterruptedBlendGoesOnToAThirdRecord) {
  // Walks the same path twice and returns 40 camera positions. The interrupted run cuts a blend at
  // 30 % with another record; the other run uses a single record that is built to equal that
  // mixture. If the interrupted view keeps following her properly, both paths agree.
  auto path = [this](bool interrupted) {
    Start();
    // With a blend time of a million seconds, `slow` gains next to no weight during the 40 frames,
    // so what is measured is the interrupted view alone.
    auto zone = Beside(1, 50, 1), slow = Beside(0, 40, 1e6f);
    camera->DefaultCameraSettings->InterpolationTime = 1;
    zone->SpeedLimit = true;
    zone->Speed = {2, 2, 2};
    camera->ActivateSettings(zone);
    Pass(3);
    // The zone's x of 1 has lost 0.216 of its way to 0, which leaves 0.784.
    Vector3 offset(1 - Smooth(0.3f), 0, -4.5f);   // 30 % on the way to the default record
    if (interrupted) {
      camera->DeactivateSettings(zone);
      Pass(0.3f);
      ExpectAt(offset, 0.02f);
      camera->ActivateSettings(slow);
    } else {
      auto alike = Beside(offset.x, 30, 0);
      alike->SpeedLimit = alike->CheckPlayerArea = true;
      // The speed is mixed by the same eased share as the offset: in x, 2 + 28 * 0.216 = 8.05.
      alike->Speed = Lerp(Vector3(2, 2, 2), Vector3(30, 5, 10), 0.216f);
      camera->ActivateSettings(alike);
      Pass(3);
    }
    std::vector<Vector3> positions;
    for (int i = 0; i < 40; ++i) {
      GoTo({0.02f * i, 0.03f * i});
      Frames(1);
      positions.push_back(camera->Position());
    }
    return positions;
  };
  auto actual = path(true), expected = path(false);
  for (std::size_t i = 0; i < actual.size(); ++i) EXPECT_LT(Distance(actual[i], expected[i]), 0.03f) << i;
}

TEST_F(CameraTest, ThePictureOfWhoRunsGoesOnAsAThirdRecordTakesOver) {
  for (float fps : {30.0f, 60.0f, 120.0f}) {
    framesPerSecond = fps;
    Start();
    // Their offsets are equal, so any loss of pace comes from the handover itself. The falling
    // priorities let each one take over from the one before.
    auto first = Beside(0, 50), second = Beside(0, 40), third = Beside(0, 30);
    for (auto& settings : {first, second, third}) settings->SpeedLimit = true;
    float x = 0;
    // She runs at 5 units per second, and the camera's speed is checked at each frame, not on
    // average, so a single stalled frame is noticed. A `least` of 0.9 asks for more than 4.5 units
    // per second.
    const auto run = [&](float least) {   // for 0.4 s; how much of her pace the camera keeps at least
      for (int i = RoundToInt(0.4f * fps); i > 0; --i) {
        const float before = camera->Position().x;
        GoTo({x += 5 / fps, 0});
        Frames(1);
        EXPECT_GT((camera->Position().x - before) * fps, 5 * least) << fps;
      }
    };
    // She starts from standstill, so during the first stretch the camera merely has to move
    // forwards while it picks up speed.
    run(0);
    // The 0.4 s between two activations are shorter than the blend of 1 s, so the second and third
    // record interrupt one that is still running.
    for (auto& settings : {first, second, third}) {
      camera->ActivateSettings(settings);
      run(0.9f);
    }
  }
}

// --- without a blend ---------------------------------------------------------------------------------------------

TEST_F(CameraTest, AResetShowsTheNewPlaceAtOnceAndTheOldZoneLeavesWithoutABlend) {
  auto before = Beside(1), there = Beside(2), next = Beside(3);
  camera->ActivateSettings(before);
  Pass(0.5f);
  GoTo({100, 5});
  // The place is right before any frame has passed: 100 + 2 in x, and her height of 5.
  camera->ResetCamera(there);
  ExpectAt({102, 5, -4.5f});
  // She has been moved out of the old zone, whose exit arrives after the reset. It is no longer
  // the current record, so its going must not move the picture.
  camera->DeactivateSettings(before);
  Frames(2);
  EXPECT_FALSE(camera->IsInterpolating(there));
  ExpectAt({102, 5, -4.5f});

  // The reset does not suppress later blends: an ordinary entry glides again, from 102 to 103.
  camera->ActivateSettings(next);
  EXPECT_TRUE(camera->IsInterpolating(there));
  Pass(2);
  ExpectAt({103, 5, -4.5f});
}

TEST_F(CameraTest, ATeleportKeepsTheViewAndEndsTheBlend) {
  auto zone = Beside(4), there = Beside(4);
  camera->ActivateSettings(zone);
  Pass(0.5f);
  GoTo({100, 0});
  // Unlike a reset, this is told where the camera goes: (100, 0) plus the zone's offset gives
  // (104, 0, -4.5). The blend was half done, and its remainder must not pull the camera away in
  // the ten frames that follow.
  camera->Teleport(Vector3(100, 0) + zone->LocalOffset, there);
  EXPECT_EQ(camera->GetCurrentSettings(), there);
  camera->DeactivateSettings(zone);
  for (int i = 0; i < 10; ++i) {
    Frames(1);
    ExpectAt({104, 0, -4.5f}, 0.01f);
  }
}

// A leftover of a reset must not cut into a later blend either.
TEST_F(CameraTest, AChangeWithoutABlendEndsTheRunningOne) {
  auto first = Beside(0), second = Beside(6);
  camera->ActivateSettings(first);
  Pass(2);
  camera->ResetCamera(camera->DefaultCameraSettings);   // stays below: the next exit will not blend
  camera->ActivateSettings(second);
  Pass(0.3f);
  // 0.3 s into the blend the camera is 6 * 0.216 = 1.3 units on its way. This exit switches at
  // once, so the running blend has to end with it, or x would not be 0 shortly afterwards.
  camera->DeactivateSettings(second);
  EXPECT_FALSE(camera->IsInterpolating(first));
  Pass(0.1f);
  ExpectAt({0, 0, -4.5f});
}

TEST_F(CameraTest, ANewChapterBeginsWithoutWhips) {
  camera->PrepareSection(SectionType::Progress);
  GoTo({100, 0});
  camera->ResetCamera();
  auto sight = Beside(22), next = Beside(30);   // out there, she is not in the picture
  Vector3 last = camera->Position();
  // No frame may move the camera by 1 unit or more. A blend over 22 units in 1 s peaks at 1.5
  // times its mean speed, 33 units per second, which is 0.66 per frame and passes; a jump to the
  // new place does not.
  const auto glide = [&](float seconds) {
    for (int i = RoundToInt(seconds * framesPerSecond); i > 0; --i) {
      Frames(1);
      EXPECT_LT(Distance(camera->Position(), last), 1);
      last = camera->Position();
    }
  };
  camera->ActivateSettings(sight);
  glide(1.2f);
  camera->ActivateSettings(next);
  // 0.6 s into a blend of 1 s, so that both exits below fall into its middle.
  glide(0.6f);
  camera->DeactivateSettings(sight);
  camera->DeactivateSettings(next);   // on to a third view, amid a blend
  glide(3);
}

TEST_F(CameraTest, SavedStateComesBackUnlessItShowsNothing) {
  // `position` and `offset` are what gets written into the saved state, and a zero position stands
  // for absent keys. Where `isSound` is false, the saved place is given up and the camera is put
  // in front of her instead.
  struct { const char* name; Vector3 position; float offset; bool isSound; } cases[] = {
      {"sound", {7, 8, -9}, 1, true},     {"behind the world", {7, 8, 1}, 1, false}, {"no keys", {}, 0, false},
      {"no number", {NaN, 8, -9}, 1, false}, {"no offset", {7, 8, -9}, NaN, false}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    Start();
    auto zone = Beside(3);
    camera->ActivateSettings(zone);
    Json saved = Json::Object();
    camera->SerializeSection(SectionType::Progress, saved);
    EXPECT_EQ(saved.AsFloat("CameraLocalOffsetX"), 3);
    EXPECT_FALSE(saved.Find("IsDefaultCamera")->ToBool());
    // Cleared first, so that the saved state holds just the values of this case. The sound case
    // also shows that an x offset without y and z is enough.
    for (const char* axis : {"X", "Y", "Z"}) {
      saved.Remove(std::string("CameraPosition") + axis);
      saved.Remove(std::string("CameraLocalOffset") + axis);
    }
    if (c.position != Vector3()) {
      saved.Set("CameraPositionX", c.position.x);
      saved.Set("CameraPositionY", c.position.y);
      saved.Set("CameraPositionZ", c.position.z);
      saved.Set("CameraLocalOffsetX", c.offset);
    }
    // The colour is restored on its own: it counts even in cases whose position is rejected.
    saved.Set("CameraBackgroundColor_G", 0.25f);
    GoTo({6, 8});
    // The saved values are read first and put to use by PrepareSection, so this order matters.
    camera->DeserializeSection(SectionType::Progress, saved);
    camera->PrepareSection(SectionType::Progress);
    ExpectAt(c.isSound ? c.position : Vector3(6, 8, -4.5f));
    EXPECT_EQ(camera->GetCurrentSettings(), camera->DefaultCameraSettings);
    EXPECT_EQ(MainManager::GetBackgroundColor().g, 0.25f);
    camera->ActivateSettings(zone);   // where she stands
    // The zone she is standing in reports itself right after loading. A blend here would show the
    // camera gliding as play begins.
    EXPECT_FALSE(camera->IsInterpolating(zone));
  }
}

// --- where a record puts the camera ------------------------------------------------------------------------------

TEST_F(CameraTest, SheStaysInTheMiddleOfTheView) {
  struct { Vector3 way; float x, y; } cases[] = {
      {{50, 0}, 0.97f, 0.5f}, {{-50, 0}, 0.03f, 0.5f}, {{0, 50}, 0.5f, 0.93f}, {{0, -50}, 0.5f, 0.07f}};
  for (auto& c : cases) {
    Start();
    // Far too slow to keep up with a leap of 50 units, so it is not the following that keeps her
    // in the picture. The camera is dragged along as she reaches the margin: 3 % of the view at
    // the sides, 7 % at top and bottom.
    camera->DefaultCameraSettings->Speed = {0.01f, 0.01f, 1};
    GoTo(c.way);
    Pass(0.1f);
    EXPECT_NEAR(Seen().x, c.x, 0.002f);
    EXPECT_NEAR(Seen().y, c.y, 0.002f);
  }
}

TEST_F(CameraTest, TheViewStaysInsideItsBoundaries) {
  // The letters in `sides` name the edges that count; the others let the view pass. With "L", a
  // girl at (-5, -5) leaves the view's left edge on 0, so the centre is at HalfView.x, while y
  // stays at -5.
  struct { const char* sides; Rect bounds; Vector2 girl, expected; } cases[] = {
      {"", {0, 0, 20, 10}, {-5, -5}, {-5, -5}},
      {"L", {0, 0, 20, 10}, {-5, -5}, {HalfView.x, -5}},
      {"RT", {0, 0, 20, 10}, {30, 30}, {20 - HalfView.x, 10 - HalfView.y}},
      {"LRTB", {0, 0, 20, 10}, {9, -5}, {9, HalfView.y}},
      {"LR", {0, 0, 2, 10}, {1, 3}, {2 - HalfView.x, 3}},    // narrower than the view: the right one wins
      {"TB", {0, 0, 20, 1}, {5, 3}, {5, HalfView.y}}};       // and the bottom one
  for (auto& c : cases) {
    SCOPED_TRACE(c.sides);
    auto settings = Beside(0, 50, 0);
    settings->Boundaries = c.bounds;
    // The conditional yields the flag itself, which is then set. A letter other than L, R or T
    // means the bottom.
    for (const char* side = c.sides; *side; ++side)
      (*side == 'L' ? settings->LeftBoundary : *side == 'R' ? settings->RightBoundary
       : *side == 'T' ? settings->TopBoundary : settings->BottomBoundary) = true;
    GoTo(c.girl);
    camera->ResetCamera(settings);
    ExpectAt(Vector3(c.expected, -4.5f));
    camera->DeactivateSettings(settings);
  }
  // In the space of the zone.
  SceneObject& area = World::Create("Area");
  area.SetPosition({100, 0});
  area.SetLocalScale({2, 1, 1});
  auto settings = Beside(0);
  settings->Collider = &area.AddComponent<BoxCollider>();
  settings->Boundaries = {0, 0, 10, 10};
  settings->RightBoundary = true;
  GoTo({500, 0});
  camera->ResetCamera(settings);
  // The right edge of 10 is scaled by 2 and moved by 100, which makes 120 in the world. The view
  // ends there, so its centre is half a width before it.
  ExpectAt({120 - HalfView.x, 0, -4.5f});
}

TEST_F(CameraTest, OffsetsAndTargets) {
  SceneObject& thing = World::Create("Thing");
  thing.SetPosition({8, 2});
  SceneObject& area = World::Create("Area");
  area.SetPosition({5, 5});
  auto& box = area.AddComponent<BoxCollider>();
  box.SetSize({10, 10});
  using Mode = CameraSettings::SpatialOffsetMode;
  // Each entry changes a fresh record of Beside(0). Offsets of 50 and -50 are percent of the whole
  // view, thus half of it to the right and down. A dynamic target that does not exist falls back
  // to the girl. With two to show, the camera stands midway and backs off with their distance,
  // where a horizontal one counts 9/16: 8 units apart give 0.866 * 4.5 = 3.9 more.
  struct { const char* name; std::function<void(CameraSettings&)> set; Vector3 girl, expected; } cases[] = {
      {"percent of the view", [](auto& s) { s.UseScreenOffset = true, s.LocalOffset = {50, -50, -4.5f}; }, {1, 1},
       {1 + HalfView.x, 1 - HalfView.y, -4.5f}},
      {"a thing", [&](auto& s) { s.Target = &thing; }, {1, 1}, {8, 2, -4.5f}},
      {"no eel", [](auto& s) { s.DynamicTarget = CameraSettings::DynamicTargetType::Eel; }, {1, 1}, {1, 1, -4.5f}},
      {"no bird", [](auto& s) { s.DynamicTarget = CameraSettings::DynamicTargetType::Bird; }, {1, 1}, {1, 1, -4.5f}},
      {"both in view", [&](auto& s) { s.Target = &thing, s.SmashModeTarget = true; }, {0, 2},
       {4, 2, -4.5f - 0.8660254f * 8 * 9 / 16}},
      {"both in view, one above the other", [&](auto& s) { s.Target = &thing, s.SmashModeTarget = true; }, {8, 12},
       {8, 7, -4.5f - 0.8660254f * 10}},
      {"never nearer", [&](auto& s) { s.Target = &thing, s.SmashModeTarget = true, s.SmashModeMinZ = -20; }, {8, 2},
       {8, 2, -20}},
      {"corners", [&](auto& s) {
         // She is in the middle of the box, so the distance is halfway between the 4.5 of the left
         // side and the 8.5 of the right: 6.5.
         s.Collider = &box, s.SpatialOffset = Mode::LeftToRight;
         s.BottomRightOffset = s.TopRightOffset = {0, 0, -8.5f};
       }, {5, 5}, {5, 5, -6.5f}},
      {"outside of the corners", [&](auto& s) {
         // Far beyond the upper right corner, the position inside the box is held at that corner,
         // so its offset applies in full and is not extrapolated.
         s.Collider = &box, s.SpatialOffset = Mode::All, s.SmoothSpatialParameters = true;
         s.TopRightOffset = {1, 0, -8.5f};
       }, {50, 50}, {51, 50, -8.5f}}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    auto settings = Beside(0);
    c.set(*settings);
    GoTo(c.girl);
    camera->ResetCamera(settings);
    ExpectAt(c.expected);
    // The next case has to start with nothing but the default record.
    camera->DeactivateSettings(settings);
  }
}

TEST_F(CameraTest, RunsAlongACurve) {
  SceneObject& area = World::Create("Area");
  auto settings = Beside(0);
  auto& box = area.AddComponent<BoxCollider>();
  box.SetSize({10, 10});
  settings->Collider = &box;
  auto& curve = World::Create("Curve").AddComponent<BezierCurve>();
  settings->Bezier = &curve;
  for (Vector3 point : {Vector3(100, 0), Vector3(140, 0)}) curve.AddPointAt(point);
  // Her way through the box becomes a way along the curve: the left edge at -5 is its start. Her
  // height of 3 does not matter, since the curve supplies y.
  GoTo({-5, 3});
  camera->ResetCamera(settings);
  ExpectAt({100, 0, -4.5f});
  // Past the right edge the camera stops at the end of the curve.
  GoTo({30, 3});
  Frames(2);
  ExpectAt({140, 0, -4.5f}, 1);
}

// --- a height that is held ---------------------------------------------------------------------------------------

TEST_F(CameraTest, HoldsItsHeightWhileSheJumps) {
  auto settings = Beside(0, 50, 0);
  settings->LockVerticalMovement = true;
  // A jump to 1 leaves the held height alone, while standing at the same height makes the camera
  // follow slowly. In the air it moves once she has left the band, which 2.5 units do in either
  // direction. The upper limits show that it glides and does not leap.
  struct { const char* name; CharacterStates context; float height; float least, most; } cases[] = {   // after 0.2 s
      {"jumps inside the band", CharacterStates::AgilityInAir, 1, 0, 0},
      {"lands on a ledge", CharacterStates::AgilityGround, 1, 0.05f, 0.3f},
      {"leaves it upwards", CharacterStates::AgilityInAir, 2.5f, 0.2f, 1.9f},
      {"falls out of it", CharacterStates::AgilityInAir, -2.5f, -2.5f, -0.9f}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    GoTo({});
    girl->GoToContext(CharacterStates::AgilityGround, true);
    camera->ResetCamera(settings);
    // Time to settle, so that the held height is 0 before she moves.
    Pass(1);
    girl->GoToContext(c.context, true);
    GoTo({0, c.height});
    Pass(0.2f);
    EXPECT_GE(camera->Position().y, c.least - 1e-4f);
    EXPECT_LE(camera->Position().y, c.most + 1e-4f);
  }
}

// --- shake -------------------------------------------------------------------------------------------------------

TEST_F(CameraTest, AShakeWandersAndEnds) {
  camera->StartCameraShake(0.5f, 1);
  Vector2 furthest;
  // The shake lasts 0.5 s, which are 25 frames: still running at the 24th, over two frames later.
  for (int i = 0; i < 24; ++i) {
    Frames(1);
    EXPECT_TRUE(camera->IsCameraShakeStarted());
    furthest = {Max(furthest.x, std::fabs(camera->Position().x)), Max(furthest.y, std::fabs(camera->Position().y))};
  }
  EXPECT_GT(furthest.y, HalfView.y * 0.005f);
  // Both limits are parts of the full view, 1 % of its width and 2.9 % of its height; the sway is
  // mainly vertical.
  EXPECT_LT(furthest.x, HalfView.x * 2 * 0.01f);
  EXPECT_LT(furthest.y, HalfView.y * 2 * 0.029f);
  Frames(2);
  EXPECT_FALSE(camera->IsCameraShakeStarted());
  Pass(1);
  ExpectAt({0, 0, -4.5f});
}

TEST_F(CameraTest, AShakePresetFollowsItsCurve) {
  CameraShakeEventHandler::CameraShakeSetting fading;
  // A straight line from 2 down to 0 within the second.
  fading.IntensityMultiplierCurve = Curve({{0, 2, -2, -2}, {1, 0, -2, -2}});
  fading.Duration = 1;
  auto& handler = World::Create("Shakes").AddComponent<CameraShakeEventHandler>();
  // Each call moves time on by 0.2 s, so the sequence of calls is the timeline and five of them
  // cover one shake.
  auto reach = [&] {   // the strongest of the next 0.2 s
    float most = 0;
    for (int i = 0; i < 10; ++i) {
      Frames(1);
      most = Max(most, std::fabs(camera->Position().y));
    }
    return most;
  };
  handler.TriggerCameraShake(1, 1);
  float steady[] = {reach(), reach(), reach(), reach(), reach()};
  camera->StopCameraShake();
  Pass(1);
  handler.TriggerCameraShake(fading);
  const float first = reach();
  EXPECT_NEAR(first, steady[0], steady[0] * 0.05f);   // held at 1
  reach();
  reach();
  // Between 0.6 and 0.8 s the curve falls from 0.8 to 0.4, and in the last stretch from 0.4 to 0.
  // Each stretch is compared with the same one of the steady shake, because the reach differs
  // along the way.
  EXPECT_LT(reach(), steady[3] * 0.9f);
  EXPECT_LT(reach(), steady[4] * 0.5f);
}

// --- zones -------------------------------------------------------------------------------------------------------

TEST_F(CameraTest, AZoneRulesWhileSheOrAnAnimalIsInside) {
  // Waits 100 units away, outside the zone. The collider and the kinematic body let the zone's
  // trigger notice it when it is simply put somewhere else.
  auto visitor = [](const char* tag) -> SceneObject& {
    SceneObject& object = World::Create(tag);
    object.tag = tag;
    object.SetPosition({100, 0});
    object.AddComponent<CircleCollider>();
    object.AddComponent<RigidBody>().SetBodyType(BodyType::Kinematic);
    return object;
  };
  SceneObject &she = visitor("PlayerCollider"), &bird = visitor("Animal"), &stone = visitor("Untagged");
  SceneObject& area = World::Create("Zone");
  area.AddComponent<BoxCollider>().SetTrigger(true);
  auto& zone = area.AddComponent<CameraSettingsZone>();
  auto isCurrent = [&] { return camera->GetCurrentSettings() == zone.CameraSettings; };
  // The stone has no tag that counts. When the bird leaves, she is still inside and the zone goes
  // on; it ends with the last visitor and can begin again.
  struct { SceneObject& who; float x; bool current; } steps[] = {
      {stone, 0, false}, {she, 0, true}, {bird, 0, true}, {bird, 100, false}, {she, 100, false}, {she, 0, true}};
  for (auto& step : steps) {
    step.who.SetPosition({step.x, 0});
    Frames(2);
    EXPECT_EQ(isCurrent(), step.current) << step.who.name << " at " << step.x;
  }
  EXPECT_TRUE(camera->IsInterpolating(zone.CameraSettings));
  // Switching the area off while she is inside ends its rule at once, without a blend back.
  area.SetActive(false);
  EXPECT_FALSE(isCurrent() || camera->IsInterpolating(camera->DefaultCameraSettings));
  area.SetActive(true);
  Frames(2);
  EXPECT_TRUE(isCurrent());
  Pass(0.5f);
  she.SetPosition({100, 0});
  Frames(2);
  EXPECT_TRUE(camera->IsInterpolating(zone.CameraSettings));
  // The blend still uses the zone's settings as its origin; destroying the zone has to end it
  // rather than leave it running.
  World::Destroy(area);   // while the camera still leaves it
  Frames(1);
  EXPECT_FALSE(camera->IsInterpolating(camera->DefaultCameraSettings));
}

// --- the screen --------------------------------------------------------------------------------------------------

TEST_F(CameraTest, AZonesBoundariesKeepTheirPlaceInEitherSpace) {
  SceneObject& area = World::Create("area");
  area.SetPosition({10, 4});
  area.SetLocalScale({2, 4, 1});
  auto& zone = area.AddComponent<CameraSettingsZone>();
  zone.CameraSettings->Boundaries = {-1, 0, 3, 1};
  zone.CalculateWorldBoundaries();
  EXPECT_FALSE(zone.CameraSettings->RelativeBoundaries);
  // Position plus scale times local value: x is 10 - 2 = 8, y is 4 + 0 = 4, and the size is 3 * 2
  // by 1 * 4. The way back must return the very same rectangle.
  EXPECT_EQ(zone.CameraSettings->Boundaries, Rect(8, 4, 6, 4));
  zone.CalculateRelativeBoundaries();
  EXPECT_TRUE(zone.CameraSettings->RelativeBoundaries);
  EXPECT_EQ(zone.CameraSettings->Boundaries, Rect(-1, 0, 3, 1));
}

TEST_F(CameraTest, TheViewportFitsTheScreen) {
  // For 1024 by 768, a 16:9 picture is 576 high, 0.75 of the screen, and the remaining quarter is
  // split between top and bottom. At 2000 by 1000 the bars are thinner.
  struct { int width, height; Rect viewport; } cases[] = {{1920, 1080, {0, 0, 1, 1}},
                                                          {2000, 1000, {0, 0.0385f, 1, 0.923f}},
                                                          {2400, 1080, {0, 0, 1, 1}},
                                                          {1024, 768, {0, 0.125f, 1, 0.75f}}};
  for (auto& c : cases) {
    SetDisplay(c.width, c.height);
    // The display has to change first, because the new camera is set up for the size it finds.
    Start();
    const Rect& actual = camera->Camera().viewport;
    EXPECT_NEAR(actual.y, c.viewport.y, 0.001f) << c.width;
    EXPECT_NEAR(actual.height, c.viewport.height, 0.001f) << c.width;
    // At distance 1, half the width equals the tangent of half the angle.
    EXPECT_NEAR(camera->Camera().HalfView(1).x, CameraProjection::ForScreen().TanHalfHorizontalFOV, 0.035f);
  }
}

// --- a way through a level ---------------------------------------------------------------------------------------

TEST_F(CameraTest, GlidesAlikeAtAnyFrameRate) {
  auto wide = Beside(0, 50, 2), bounded = Beside(0, 40, 1.5f), locked = Beside(0, 50, 1);
  for (auto& settings : {wide, bounded, locked}) settings->SpeedLimit = settings->CheckPlayerArea = true;
  wide->LocalOffset = {1, 1, -9};
  bounded->Boundaries = {0, -3, 14, 20};
  bounded->RightBoundary = bounded->BottomBoundary = true;
  locked->LockVerticalMovement = true;
  // Sorted by time, as the loop below walks it once. Several changes fall into a running blend,
  // and at 2.5 s a record leaves that is not the current one.
  struct { float time; SharedCameraSettings settings; bool enters; } way[] = {
      {1, wide, true}, {2, bounded, true}, {2.5f, wide, false}, {3, bounded, false}, {3.2f, locked, true},
      {4.5f, locked, false}, {4.6f, wide, true}};
  auto run = [&](float fps) {   // positions ten times a second
    // The setup runs at the same rate in both runs; the rate under test begins afterwards, so the
    // starting points are alike.
    framesPerSecond = 50;
    Start();
    framesPerSecond = fps;
    std::vector<Vector3> positions;
    Vector3 last = camera->Position();
    float fastest = 0;
    std::size_t next = 0;
    for (int frame = 0; frame < 8 * fps; ++frame) {
      float time = static_cast<float>(frame) / fps;
      // The small allowance keeps rounding from delaying a change by a frame at one rate and not
      // at the other. The loop catches up if several are due.
      for (; next < std::size(way) && time >= way[next].time - 1e-4f; ++next)
        way[next].enters ? camera->ActivateSettings(way[next].settings)
                         : camera->DeactivateSettings(way[next].settings);
      GoTo({3.2f * time, std::fabs(std::sin(time * 2)) * 1.5f});
      Frames(1);
      fastest = Max(fastest, Distance(camera->Position(), last) * fps);
      last = camera->Position();
      // Every third frame at 30 and every twelfth at 120, so both runs yield 80 positions for the
      // same moments. The rate has to be a multiple of 10.
      if (frame % static_cast<int>(fps / 10) == 0) positions.push_back(last);
    }
    EXPECT_LT(fastest, 7) << fps;
    return positions;
  };
  auto slow = run(30), fast = run(120);
  for (std::size_t i = 0; i < slow.size(); ++i)
    EXPECT_LT(Distance(slow[i], fast[i]), 0.12f) << "at " << i / 10.0f << " s";
}
