// Water as the girl, stones and the weather find it.

#include "audio/AudioEventRef.h"
#include "audio/SoundIds.h"
#include "character/EnvironmentInteraction.h"
#include "character/GirlTest.h"
#include "platform/drawing/Renderer.h"
#include "platform/sound/SoundEngine.h"
#include "world/water/SpringRow.h"
#include "world/water/WaterArea.h"

using namespace Talvo;

namespace {

// Builds small scenes with a body of water in them and checks how the water moves, sounds, fills
// its basin and takes the girl in. A scene is joined from pieces of JSON text, Eye first and Water
// after it, and handed to Start. The tests then place the girl or call Splash, let frames pass,
// and read the outcome from the mesh's vertices, the recorded sound calls or her IsInWater. The
// first test needs no scene and drives a SpringRow by hand.
const std::string Eye = R"({"name": "Eye", "position": [0, 0, -12], "components": [{"type": "Camera"}]},
    {"name": "Ear", "tag": "MainCamera", "components": [{"type": "Camera"}, {"type": "CameraController"},
                                                        {"type": "AudioManager"}]})";

// Its surface lies at y = 0.
std::string Water(const std::string& type, const std::string& more = "", float x = 0) {
  // The piece starts with a comma, so it has to follow another object. `more` lands inside the
  // water's own component, so it needs a leading comma too and must not close the brace. The box
  // is 10 by 6 with its middle at y = -3, so the water reaches from -6 to 0 and 5 to either side
  // of `x`.
  return R"(,{"name": "Water", "layer": "Volume", "position": [)" + std::to_string(x) + R"(, -3], "components": [
      {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [10, 6]}, {"type": ")" + type + "\"" + more + "}]}";
}

class WaterTest : public GirlTest {
 protected:
  // How far the edges of the front mesh are from rest.
  float Moved(Vector2 side) const {
    // This works in the mesh's own space, where the edge towards `side` rests 5 or 3 from the
    // middle. A vertex pushed inwards by 0.4 or more is left out. For side {0, 1} the edge is at
    // 3, so vertices above 2.6 count, and one at 3.05 gives 0.05.
    float moved = 0;
    for (const Vector3& v : World::Find<MeshFilter>()->mesh->vertices)
      if (Dot(Vector2(v), side) > Dot(Vector2(5, 3), {std::fabs(side.x), std::fabs(side.y)}) - 0.4f)
        moved = Max(moved, std::fabs(Dot(Vector2(v), side) - Dot(Vector2(5, 3), {std::fabs(side.x), std::fabs(side.y)})));
    return moved;
  }
};

}  // namespace

TEST_F(WaterTest, ASplashRunsOutAlongTheSpringsAndEnds) {
  SpringRow row;
  row.Create(10, 2);
  row.Splash(0, 0.1f);
  // The first step moves the struck spring by the full 0.1 and its neighbour by half of that.
  row.Step(0.02f, 0.04f);
  EXPECT_FLOAT_EQ(row.Positions()[0], 2.1f);
  EXPECT_FLOAT_EQ(row.Positions()[1], 2.05f);
  EXPECT_FLOAT_EQ(row.Positions()[2], 2);
  // One call has to carry the motion as far as spring 5, well past the two that the splash moved.
  row.Propagate(0.05f, 8);
  EXPECT_GT(row.Positions()[5], 2);
  for (int i = 0; i < 1000; ++i) {
    row.Step(0.02f, 0.04f);
    row.Propagate(0.05f, 8);
  }
  for (float position : row.Positions()) EXPECT_NEAR(position, 2, 1e-4f);
}

TEST_F(WaterTest, TheHarderSheFallsTheLargerIsTheSplash) {
  const std::string sounds = R"(, "m_WaterSize": [10, 6], "m_EnterWaterLargeSplashSound": "Large",
                                  "m_EnterWaterHugeSplashSound": "Huge", "m_ExitWaterSplashSound": "Exit")";
  struct {
    const char* type;
    float speed;
    const char* sound;
  } cases[] = {{"WaterSimulation", -3, "Large"}, {"WaterSimulation", -14, "Huge"}, {"Water2D", -14, "Huge"}};
  for (const auto& c : cases) {
    Start(Eye + Water(c.type, sounds), {0, 30});
    World::Find<Collider>();
    std::vector<SoundEngine::Call> calls;
    SoundEngine::Record(&calls);
    auto heard = [&](const char* name) {
      return std::count_if(calls.begin(), calls.end(), [&](const SoundEngine::Call& call) {
        return std::find(call.ids.begin(), call.ids.end(), SoundIds::IdOf(name)) != call.ids.end();
      });
    };
    // She goes down 0.3 a frame, from 0.5 to -1, through the surface at 0. The velocity is set
    // again before each frame, so she meets the water at the case's speed whatever the last frame
    // did to it.
    for (int i = 0; i < 6; ++i) {
      girl->Object().SetPosition({0, 0.5f - static_cast<float>(i) * 0.3f});
      body->SetVelocity({0, c.speed});
      World::Frame(0.02f);
    }
    EXPECT_TRUE(girl->Environment()->IsInWater());
    // Four of the six frames put her below the surface, yet the splash must be heard just once.
    EXPECT_EQ(heard(c.sound), 1) << c.type << " at " << c.speed;
    EXPECT_GT(Moved({0, 1}), 0.02f);
    girl->Teleport({0, 8});
    World::Frame(0.02f);
    EXPECT_FALSE(girl->Environment()->IsInWater());
    EXPECT_EQ(heard("Exit"), 1);
    // `calls` dies at the end of this pass, so the recorder has to let go of its address first.
    SoundEngine::Record(nullptr);
  }
}

TEST_F(WaterTest, OnlyWaterThatIsSeenMoves) {
  // The water spans x = 195 to 205, out of reach of both Eye and the girl; the forced rain is
  // there to stir it without her.
  Start(Eye + Water("WaterSimulation", R"(, "m_WaterSize": [10, 6], "m_forceRain": true)", 200), {0, 5});
  Wait(0.5f);
  EXPECT_EQ(Moved({0, 1}), 0);
  World::FindByName("Eye")->SetPosition({200, 0, -12});
  Wait(0.5f);
  EXPECT_GT(Moved({0, 1}), 0);
}

TEST_F(WaterTest, EachSplashPushesTheSideThatItIsNearTo) {
  // Each place lies 0.2 inside an edge, such as x = -4.8 beside the one at -5. The last case
  // repeats the splash at the bottom but looks at the surface, which must stay still as well.
  struct {
    const char* type;
    Vector2 place, side;
    bool moves;
  } cases[] = {{"Water2D", {-4.8f, -3}, {-1, 0}, true},
               {"Water2D", {4.8f, -3}, {1, 0}, true},
               {"Water2D", {0, -5.8f}, {0, -1}, true},
               {"WaterSimulation", {0, -5.8f}, {0, -1}, false},   // its bottom is the ground
               {"WaterSimulation", {0, -5.8f}, {0, 1}, false}};
  for (const auto& c : cases) {
    Start(Eye + Water(c.type, R"(, "m_WaterSize": [10, 6])"), {50, 50});
    World::Find<WaterArea>()->Splash(Vector3(c.place), {0, 1}, {0, 1}, 0.1f, WaterArea::SplashIntensity::Puddle,
                                     girl->Object(), WaterArea::SplashType::EnterWater);
    Wait(0.1f);
    EXPECT_EQ(Moved(c.side) > 0.01f, c.moves) << c.type << " at " << c.place.x << ", " << c.place.y;
  }
}

TEST_F(WaterTest, WaterIsSeenBetweenTheBanksAndUnderAWallThatStandsInIt) {
  Start(Eye + "," + Line({{-20, 1}, {-4, 1}, {-3, -2}, {-2, -4}, {4, -4}, {4, 1}, {20, 1}}) + "," +
        Line({{1, 3}, {1, -2}, {2, -2}, {2, 3}}) + Water("WaterSimulation", R"(, "m_WaterSize": [10, 6], "m_unitsPerSpring": 0.1)"),
        {0, 30});
  const Mesh& mesh = *World::Find<MeshFilter>()->mesh;
  auto isWetAt = [&](Vector2 place) {
    // The water's middle is at {0, -3}, so this turns a place in the world into one in the mesh.
    place += {0, 3};
    for (std::size_t i = 0; i < mesh.triangles.size(); i += 3) {
      auto corner = [&](std::size_t k) { return Vector2(mesh.vertices[static_cast<std::size_t>(mesh.triangles[i + k])]); };
      const float a = Cross(corner(1) - corner(0), place - corner(0)), b = Cross(corner(2) - corner(1), place - corner(1)),
                  c = Cross(corner(0) - corner(2), place - corner(2));
      // A place is inside when it lies on the same side of all three edges, whichever way the
      // triangle winds. One exactly on an edge counts as outside, so the wet places below keep off
      // round tenths, the spacing of the springs.
      if ((a > 0 && b > 0 && c > 0) || (a < 0 && b < 0 && c < 0)) return true;
    }
    return false;
  };
  // The left bank slopes from {-4, 1} to {-3, -2}, so at y = -0.5 it stands at x = -3.5: -3.9 is
  // dry and -3.03 wet. At x = 1.53 the wall ends at -2, with water beneath it. The last place is
  // within the water's box but behind the right bank at 4.
  const std::pair<Vector2, bool> places[] = {{{0.01f, -0.5f}, true},  {{0.01f, -3.9f}, true}, {{0.01f, -4.1f}, false},
                                             {{-3.9f, -0.5f}, false}, {{-3.03f, -0.5f}, true},    {{1.53f, -1}, false},
                                             {{1.53f, -3}, true},     {{3.03f, -1}, true},    {{4.53f, -1}, false}};
  for (auto [place, wet] : places) EXPECT_EQ(isWetAt(place), wet) << place.x << ", " << place.y;
}

TEST_F(WaterTest, AWaterfallIsThereForHerOnceSheCanDive) {
  Start(Eye + Water("SimpleWaterArea", R"(, "m_IsWaterfall": true)"), {50, 50});
  auto isWetAt = [&](Vector2 place) {
    // Each call moves her, so the order of the checks matters: she is already inside when the
    // power comes, and has to go out to {50, 50} before coming in can count.
    girl->Teleport(Vector3(place));
    World::Frame(0.02f);
    return girl->Environment()->IsInWater();
  };
  EXPECT_FALSE(isWetAt({0, -2}));
  MainManager::PlayerProgression()->UnlockPower(CharacterPower::Dive, false);
  EXPECT_FALSE(isWetAt({0, -3}));   // from the next time on
  EXPECT_FALSE(isWetAt({50, 50}));
  EXPECT_TRUE(isWetAt({0, -2}));
  // Switching the water off must let her out at once, with no frame in between.
  World::Find<WaterArea>()->Object().SetActive(false);
  EXPECT_FALSE(girl->Environment()->IsInWater());
}
