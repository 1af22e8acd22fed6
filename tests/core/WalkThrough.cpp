// Every level can be walked through, there and back: a player who only knows where to go next.

#include "character/EnvironmentInteraction.h"
#include "character/MainCharacterContextFSM.h"
#include "core/GameTest.h"
#include "core/lines/CustomEdgeCollider.h"
#include "creatures/birdboss/BirdBossComponent.h"
#include "creatures/companion/KodamaContextFSM.h"
#include "creatures/companion/KodamaManager.h"
#include "presentation/camera/CameraController.h"
#include "save/SaveGameManager.h"
#include "save/progress/PlayerProgressionManager.h"

using namespace Talvo;

namespace {

// What the player does on reaching a place, before going on to the next.
enum class Does { GoOn, Sing, Wait, Hide, Fly, Befriend, Stomp, Await };
// A place is a Vector2, so it can be handed to whatever takes a point, and the default lets the
// tables list bare pairs.
struct Place : Vector2 {
  Does does;                        // there
  Place(float x, float y, Does does = Does::GoOn) : Vector2(x, y), does(does) {}
};
enum class Lies { OnTheWay, Beside };
struct Way {
  const char* chapter;              // that begins in it, or near by
  const char* scene;
  std::vector<Place> there, back;   // where to go next, in the scene's space
  Lies lies = Lies::OnTheWay;       // the whole journey leaves out what lies beside
};
// GoogleTest finds this by its name and the argument's type and uses it to print the parameter,
// instead of dumping the bytes.
void PrintTo(const Way& way, std::ostream* out) { *out << way.scene; }

// The order of the rows is the order of the journey: the whole walk goes down the table with there
// and up again with back. Each back therefore starts near the far end and leads to the entrance. A
// place with Await must have another after it, because Follow looks ahead to that one.
const Way Ways[] = {
    {"Lighthouse", "Lighthouse", {{11.5f, 1.7f}, {15.5f, 1.7f}, {30, 0.8f}, {39.5f, 1}}, {{22, 0.4f}, {11, 1.7f}, {0, 0}}},
    {"Bridge", "Bridge", {{23, 1.8f}, {47, 1.2f}}, {{23, 1.8f}, {1, 1}}},
    {"Slide", "Desert_Slide", {{18, 5.3f}, {62, -11.6f}, {83, -11}}, {{64, -9.7f}, {40, -0.6f}, {18, 7.4f}, {13, 4.8f}, {1, 1.2f}}},
    {"Desert", "Desert",
     {{35.3f, 2.9f, Does::Await}, {41, 2.9f}, {43, 2.9f},   // the ferry
      {64, 1.8f}, {90, 2.5f}, {105, -0.7f, Does::Stomp}, {106.5f, 0.3f}, {107, 1.3f}, {109, 1.5f}},   // the totem's stairs
     {{64, 1.8f}, {45, 2.8f}, {34.3f, 1.7f}, {17, 1.4f}, {1, 1}}},
    {"Mill", "Desert_Mill",
     {{17.5f, 2.2f}, {37.2f, -3.8f, Does::Await}, {37.6f, -2.75f, Does::Await}, {48, 1.7f}, {63, 2}},   // up on the wheel
     {{50, 2.2f}, {30, -5.3f}, {18.9f, -3.7f}, {18.8f, -1.1f}, {18.7f, 1.3f}, {17, 2.2f}, {1, 1.5f}}},
    {"Forest", "Forest_Entrance", {{49, 1}}, {{1, 2}}},
    {"Hollow", "Forest", {{39, 1.6f}, {39, -5.7f}, {79, -6}}, {{38.2f, -4.3f}, {40.2f, -3}, {38.2f, -1.6f}, {40.2f, -0.2f}, {38.2f, 1.2f}, {36, 2.6f}, {1, 1}}},
    {"Kodama", "Forest_Kodama", {{49.6f, 1.1f, Does::Befriend}, {56, 1, Does::Stomp}, {51.5f, 1.1f}, {71, 1}}, {{1, 1}}},
    {"Tower", "Tower",
     {{13.2f, 2.4f, Does::Await}, {12.1f, 5}, {10, 6.1f}, {11, 7},   // the gear
      {11, 8.3f}, {13.1f, 9.5f}, {15.2f, 10.8f}, {17.3f, 12}, {20, 13},   // ledges
      {27, 13, Does::Await}, {24.4f, 17.4f}, {22.2f, 18.3f},   // a lift
      {22, 19, Does::Await}, {20.8f, 20.3f}, {19.3f, 21.5f, Does::Await}, {17.5f, 22.8f}, {15, 24}, {15, 25},   // boards
      {12.6f, 31}, {9.4f, 29.7f}, {13, 31}, {35, 31}},   // gusts, and the weak lid
     {{20, 31}, {24, 25}, {20, 19}, {20, 13}, {20, 7}, {20, 1}, {1, 1}}},
    {"Pinnacle", "Tower_Top", {{13, 1}, {25, -3.5f}, {49.4f, -4}, {50, 2.5f}, {55, 8}, {57, 8, Does::Fly}, {95, -27}},
     {{64, -13.8f}, {60.6f, 8.8f}, {55, 8}, {25, -3.5f}, {16, 3}, {12, 1}, {1, 1}}},
    {"Cave", "Cave_Entrance", {{43, -9}}, {{1, 1}}},
    {"Lake", "Cave", {{20, 0.6f}, {30, -4}, {49, -9.5f}, {68, -4}, {76, 0.4f}, {99, 1}}, {{77, 0.5f}, {68, -4}, {49, -9.5f}, {30, -4}, {22, 0.4f}, {1, 1}}},
    {"Eel", "Cave_EelChase", {{8, 0.8f}, {17, -4}, {30, -9}, {42, -7}, {55, -10}, {70, -11}, {84, -7.5f}, {98, -9.5f}, {110, -6}, {118, -2}, {126, 1}},
     {{118, -2}, {110, -6}, {98, -9.5f}, {84, -7.5f}, {70, -11}, {55, -10}, {42, -7}, {30, -9}, {17, -4}, {7, 0.9f}}},
    {"Sky", "Sky_Entry", {{12, 20}, {17.5f, 18.5f}, {25.5f, 37}, {21, 35.5f}, {14, 53.5f}, {23, 52}, {39, 51}}, {{29, 1.2f}, {1, 1}}},
    {"Islands", "Sky", {{33.6f, 3, Does::Sing}, {39, 2.6f, Does::Sing}, {45, 2.6f}, {52, 1}, {63, 2.4f, Does::Sing}, {68, 3.6f}, {75, 2.6f}, {83.2f, 3.4f, Does::Sing}, {89, 3.6f}, {97, 4.3f}, {109, 4}},
     {{96, 4.2f, Does::Sing}, {89, 3.6f}, {82, 3.4f}, {75, 2.6f, Does::Sing}, {68, 3.6f}, {62, 2.4f}, {52, 1, Does::Sing}, {45, 2.6f, Does::Sing}, {38.2f, 2.6f}, {32, 3}, {12, 1}, {1, 1}}},
    {"Bird", "AdditiveMainHub_FinalBoss",
     {{15, 1.2f, Does::Hide}, {20.6f, 1, Does::Hide}, {26, 1, Does::Hide}, {39.8f, -0.4f, Does::Hide}, {46.8f, -0.4f, Does::Hide},
      {54.2f, 2.5f, Does::Hide}, {56.2f, 3.7f, Does::Hide}, {57.8f, 4.8f, Does::Wait}, {72, 16.7f}},
     {{1, 1}}},
};

// Must stand below Ways: both are filled at program start, in the order they are defined in.
const std::vector<Way> Journey = [] {
  std::vector<Way> journey(std::begin(Ways), std::end(Ways));
  std::erase_if(journey, [](const Way& way) { return way.lies == Lies::Beside; });
  return journey;
}();

// Plays through touches alone, apart from ComeTo, which teleports her: finger 0 steers, finger 1
// jumps, sings and pounces. GoTo decides frame by frame how to reach one point, and Follow strings
// the points together with what is to be done at each.
struct Player : GameTest {

  // Finger 1 slides up by 120 and holds there for four seconds. Before that both fingers are
  // lifted for a third of a second, so that the touch counts as a new one.
  void Sing() {
    Steer({});
    Jump(false);
    Frames(fps / 3);
    Input::TouchDown(1, {950, 300});
    Input::TouchMove(1, {950, 420});
    Frames(4 * fps);
    Input::TouchUp(1, {950, 420});
    Frames(fps);
  }
  // Takes frames, not seconds, and lifts both fingers first; Wait(1) is also the short way to let
  // go of everything.
  void Wait(int frames) {
    Steer({});
    Jump(false);
    Frames(frames);
  }
  // Until the bird has screamed.
  void Hide() {
    const auto screams = [] { return BirdBossComponent::GetContextFSM()->IsInAnyScream(); };
    // First until a scream begins, then until it ends, each for ten seconds at most. If none comes
    // she simply goes on, and the next GoTo shows whether that works.
    for (int i = 0; i < 10 * fps && !screams(); ++i) Wait(1);
    for (int i = 0; i < 10 * fps && screams(); ++i) Wait(1);
  }
  // Until the ground there comes within her reach.
  void Await(Vector2 next) {
    // Within reach means less than 1.3 above her, with ground under the point itself.
    const auto comes = [&] { return next.y < girl->Position().y + 1.3f && IsGroundBelow(next + Vector2(0, 0.3f), 0.7f); };
    // If the ground is there already, she lets it leave and come back, so that she has its whole
    // stay and does not jump at the last moment.
    for (int i = 0; i < 10 * fps && comes(); ++i) Wait(1);
    for (int i = 0; i < 10 * fps && !comes(); ++i) Wait(1);
  }
  // On to the right, where the air carries her off, until it lets her go.
  void Fly() {
    const auto flies = [this] { return girl->ContextFSM()->IsInContext(CharacterStates::LightnessChase); };
    for (int i = 0; i < 2 * fps && !flies(); ++i) {
      Steer({1, 0});
      Frames(1);
    }
    // This returns from Fly only, so the caller has to check for the failure as well.
    ASSERT_TRUE(flies());
    for (int i = 0; i < 10 * fps && flies(); ++i) Wait(1);
  }
  // Down through the floor.
  void Drop() {
    Steer({});
    Input::TouchDown(0, {200, 200});
    // Pulled down by 60 and held while the jump is pressed; the two together let her through.
    Input::TouchMove(0, {200, 140});
    Frames(fps / 3);
    Jump(true);
    Frames(fps / 10);
    Jump(false);
    Input::TouchUp(0, {200, 140});
    Frames(fps / 3);
  }
  // Down as a stone, and herself again.
  void Pounce() {
    // A swipe down from 400 to 250, held for two seconds, then one and a half to get up again. It
    // presses finger 1 without regard to m_Jumping.
    Input::TouchDown(1, {950, 400});
    Frames(2);
    Input::TouchMove(1, {950, 250});
    Frames(2 * fps);
    Input::TouchUp(1, {950, 250});
    Frames(3 * fps / 2);
  }
  // Apples for the companion, which dares to pass her on its way to them: then it comes along.
  void Befriend() {
    Steer({});
    Pounce();
    const auto away = [] { return Distance(KodamaManager::GetKodamaPosition(), Utils::MainCharacterPosition); };
    const auto eats = [] { return KodamaManager::GetKodamaComponent()->GetTargetApple() != nullptr; };
    // Running out of time is no failure in itself; the two checks below tell which condition was
    // not met.
    for (int i = 0; i < 40 * fps && (eats() || away() > 2); ++i) Frames(1);
    EXPECT_FALSE(eats());
    EXPECT_LT(away(), 2);
  }
  // Sends a touch only when the direction changes. The first one presses at (200, 200), and (1, 0)
  // then moves the finger to (260, 200); none lifts it.
  void Steer(Vector2 way) {   // of length 1, or none
    if (way == m_Steered) return;
    if (m_Steered == Vector2()) Input::TouchDown(0, {200, 200});
    m_Steered = way;
    if (way == Vector2()) Input::TouchUp(0, {200, 200});
    else Input::TouchMove(0, Vector2(200, 200) + way * 60);
  }
  void Jump(bool hold) {
    if (hold == m_Jumping) return;
    m_Jumping = hold;
    if (hold) Input::TouchDown(1, {950, 300});
    else Input::TouchUp(1, {950, 300});
  }

  // Walks, jumps, glides or dives towards the target and returns whether she got there in time. On
  // success the fingers stay as they are, so she runs on to the next place without a stop.
  bool GoTo(Vector2 target) {
    float stuck = 0, held = 0;
    // For 10 units that is 8 + 5 = 13 s, where running alone takes about 3.
    const float patience = 8 + Distance(target, Vector2(girl->Position())) / 2;   // seconds: she runs 3.2 units in each
    const float frame = 1 / static_cast<float>(fps);
    // A target with no ground within 1.5 below it counts as reached in passing; any other only
    // once she stands there or dives.
    const bool isInAir = !IsGroundBelow(target + Vector2(0, 0.3f), 1.5f);
    const bool canFly = MainManager::PlayerProgression()->IsPowerUnlocked(PlayerProgressionManager::CharacterPower::Lightness);
    for (float time = 0; time < patience; time += frame) {
      const Vector2 at(girl->Position()), way = target - at;
      const bool grounded = girl->Controller()->IsGrounded(), dives = girl->ContextFSM()->IsInDive();
      if (std::abs(way.x) < 0.5f && std::abs(way.y) < 0.8f && (grounded || isInAir || dives)) return true;
      // The dead zone of 0.25 is narrower than the 0.5 that counts as reached, so she does not
      // tremble from side to side above a target.
      const float side = std::abs(way.x) < 0.25f ? 0 : way.x > 0 ? 1 : -1;
      Steer(dives ? Normalize(way) : Vector2(side, 0));
      // Under water she steers straight at the target; none of the rules for jumping apply.
      if (dives) {
        Jump(false);
        Frames(1);
        continue;
      }
      // The target is right below her, so the way leads through the floor.
      if (grounded && side == 0 && way.y < -1) {
        Drop();
        if (girl->Position().y > at.y - 0.1f) Pounce();   // it only let her jump: the ground is brittle
      }
      // Seconds in which she is steered to a side but hardly moves; any real movement starts the
      // count again.
      stuck = side != 0 && std::abs(girl->Controller()->Velocity().x) < 0.3f ? stuck + frame : 0;
      const bool isHigher = way.y > 0.7f && std::abs(way.x) < 2;
      // No ground a step ahead. If the target lies more than 1 below her she does not jump but
      // lets herself fall off the edge.
      const bool isGap = side != 0 && way.y > -1 && !IsGroundBelow(at + Vector2(0.7f * side, 0.5f), 1.6f);
      // Only a new press makes a jump, so the finger must be up first.
      if (!m_Jumping && grounded && (isHigher || isGap || stuck > 0.2f)) {
        Jump(true);
        held = stuck = 0;
      } else if (grounded || !canFly) {
        // Lets go after 0.3 s, which frees the finger for the next jump. The time only adds up
        // while the finger is down.
        if (m_Jumping && (held += frame) > 0.3f) Jump(false);
      } else {   // she glides while it is held; among butterflies a new press is a flap
        const bool flies = girl->ContextFSM()->IsInLightnessGlide(), flap = girl->Environment()->IsInLightnessFlap();
        const float rising = girl->Controller()->Velocity().y;
        held += frame;
        // Presses once she starts to fall. Lets go when the rise is nearly spent and the press did
        // not lead to a glide, or when a flap is to be had, so that the next press can follow.
        if (!m_Jumping && rising < 0) Jump(true), held = 0;
        else if (m_Jumping && rising < 2 && held > 0.3f && (!flies || flap)) Jump(false);
      }
      Frames(1);
      const Vector3 seen = CameraController::Main()->Camera().WorldToViewport(girl->Position());
      // The viewport runs from 0 to 1 on both axes. The sum runs on over all calls of GoTo in a
      // test.
      if (seen.x < 0 || seen.x > 1 || seen.y < 0 || seen.y > 1) m_Unseen += frame;
    }
    return false;
  }
  // Through what lies on top of it, as a stone; but up to it where she stands upside down.
  void ComeTo(Vector2 place) {
    // Puts her back each frame until there is ground at the place, so that she does not fall while
    // the level around it is still loading. At least five frames, at most five seconds.
    for (int i = 0; i < 5 * fps && (i < 5 || !IsGroundBelow(place)); ++i) {
      girl->Teleport(Vector3(place));
      Frames(1);
    }
    Wait(fps / 2);
    std::array<RaycastHit, 1> lid;
    // A ground within 2 above the place whose surface faces up is a lid that she could stand on;
    // one that faces down is merely a ceiling.
    const bool isCovered = Physics::Raycast(place, {0, 1}, 2, Only(GroundLayer), lid) == 1 &&
                           lid[0].object->GetComponent<CustomEdgeCollider>()->GetNormalAtIndex(0).y > 0;
    if (isCovered && !girl->Controller()->State().Inversed()) {
      girl->Teleport(Vector3(lid[0].point + Vector2(0, 0.1f)));
      Wait(fps / 2);
      // Up to three tries to break through: a jump, then the pounce out of the air. She is through
      // once she is 0.1 below the lid's surface.
      for (int i = 0; i < 3 && girl->Position().y > lid[0].point.y - 0.1f; ++i) {
        Jump(true);
        Frames(fps / 3);
        Jump(false);
        Frames(1);
        Pounce();
      }
    }
    for (int i = 0; i < 10 * fps && !IsPlaying(); ++i) Frames(1);
  }
  // Tries to get 3 units away from where she stands: four seconds to the right, four to the left,
  // and the same again, jumping in the first half of each second once the first has passed. Tells
  // whether a saved spot is one she can leave.
  bool Leave() {
    const Vector2 from(girl->Position());
    for (int i = 0; i < 16 * fps; ++i) {
      const float side = i / (4 * fps) % 2 ? -1 : 1;
      Steer(girl->ContextFSM()->IsInDive() ? Normalize(Vector2(side, 0.5f)) : Vector2(side, 0));
      Jump(i > fps && i % fps < fps / 2);
      Frames(1);
      if (Distance(from, Vector2(girl->Position())) < 3) continue;
      Wait(1);
      return true;
    }
    return false;
  }
  // Whom the bird throws off climbs up again.
  void Follow(const char* scene, const std::vector<Place>& places) {
    int falls = 0;
    for (std::size_t i = 0; i < places.size(); ++i) {
      const Place& place = places[i];
      const Vector2 target = In(scene, place);
      if (!GoTo(target)) {
        // Only the bird excuses a failure, and only twice in one list; elsewhere the first one
        // ends the test. The message gives her position in the scene's own space, to compare with
        // the table.
        ASSERT_TRUE(BirdBossComponent::HasInstance() && falls++ < 2)
            << "on the way to " << place.x << ", " << place.y << " she is at " << place.x + girl->Position().x - target.x
            << ", " << place.y + girl->Position().y - target.y;
        // Back by three places after the loop's own step: from 7 to 3, then ++i makes it 4. Near
        // the start the index wraps to the largest value, so that ++i brings it to 0.
        i = i < 4 ? static_cast<std::size_t>(-1) : i - 4;
        continue;
      }
      if (place.does == Does::Sing) Sing();
      if (place.does == Does::Wait) Wait(10 * fps);
      if (place.does == Does::Hide) Hide();
      if (place.does == Does::Await) Await(In(scene, places[i + 1]));
      if (place.does == Does::Fly) {
        ASSERT_NO_FATAL_FAILURE(Fly());
      }
      if (place.does == Does::Befriend) Befriend();
      // The wait also lifts both fingers, which Pounce relies on, as it presses finger 1 itself.
      if (place.does == Does::Stomp) Wait(2 * fps), Pounce();
    }
  }
  Vector2 m_Steered;
  bool m_Jumping = false;
  float m_Unseen = 0;   // seconds outside the picture
};

struct WalkThrough : Player, testing::WithParamInterface<std::tuple<int, Way>> {};
INSTANTIATE_TEST_SUITE_P(Levels, WalkThrough, testing::Combine(testing::Values(30, 120), testing::ValuesIn(Ways)),
                         [](auto& info) {
                           // Names such as Tower30. They must differ from each other, which holds
                           // as long as no scene stands twice in Ways.
                           return std::string(std::get<1>(info.param).scene) + std::to_string(std::get<0>(info.param));
                         });

}  // namespace

// The way back starts in the same game, so whatever she moved or opened on the way there stays so.
TEST_P(WalkThrough, ThereAndBack) {
  const auto& [rate, way] = GetParam();
  fps = rate;
  ASSERT_NO_FATAL_FAILURE(Begin(way.chapter));
  ASSERT_NO_FATAL_FAILURE(Follow(way.scene, way.there));
  ASSERT_NO_FATAL_FAILURE(Follow(way.scene, way.back));
}

// Who begins in a later chapter has woken no machine on the way back.
TEST_F(Player, ComesBackFromEachLaterChapter) {
  for (int rate : {30, 120})
    for (std::size_t i = 1; i < Journey.size(); ++i) {
      fps = rate;
      SCOPED_TRACE(Journey[i].chapter);
      ASSERT_NO_FATAL_FAILURE(Begin(Journey[i].chapter));
      ASSERT_NO_FATAL_FAILURE(Follow(Journey[i - 1].scene, Journey[i - 1].back));
      // Lifts the fingers, since m_Steered and m_Jumping live on into the next round.
      Wait(1);
    }
}

// The levels say where: at save points, and with what she takes or is given.
TEST_F(Player, LeavesEachPlaceWhereTheGameSavesAfterContinuing) {
  constexpr const char* Saving[] = {"SafeSaveGameActionInsideTrigger", "CollectibleComponent", "FireflyPickUpTrigger",
                                    "SetPlayerProgressionTrigger", "DiscoverColorActionTrigger"};
  fps = 30;
  for (const Way& way : Ways) {
    ASSERT_NO_FATAL_FAILURE(Begin(way.chapter));
    std::vector<Vector2> places;
    // Takes itself as its first argument, because a lambda cannot call itself by name. It keeps
    // positions and no pointers to objects, which would dangle if continuing the game replaced the
    // level.
    const auto search = [&](auto& self, SceneObject& object) -> void {
      if (std::ranges::any_of(Saving, [&](const char* type) { return object.GetComponent(type); }))
        places.push_back(Vector2(object.Position()) + Vector2(0, 0.3f));
      for (SceneObject* child : object.Children()) self(self, *child);
    };
    SceneObject* level = Level(way.scene);
    ASSERT_TRUE(level);
    search(search, *level);
    EXPECT_FALSE(places.empty());
    for (const Vector2 place : places) {
      SCOPED_TRACE(testing::Message() << way.scene << " " << place.x - In(way.scene, {}).x << ", "
                                      << place.y - In(way.scene, {}).y);
      ComeTo(place);
      MainManager::SaveGameManager()->SaveGameProgression();
      const Vector2 saved(girl->Position());
      ASSERT_NO_FATAL_FAILURE(Continue());
      // She must come back where she was saved, and the spot must not be a trap.
      EXPECT_LT(Distance(Vector2(girl->Position()), saved), 0.5f);
      EXPECT_TRUE(Leave());
    }
  }
}

// Gates ask for more.
TEST_F(Player, WhoOnlyHoldsRightAndTapsGetsNoFarther) {
  // Stands for no limit on that axis, being far beyond the coordinates in use.
  constexpr float Any = 1000;
  const struct {
    const char *chapter, *scene;
    Vector2 start, limit;   // beyond which she must not stand
    float hold = 0.5f;      // of each second
  } gates[] = {
      {"Desert", "Desert", {31, 2.9f}, {42.5f, Any}},
      {"Mill", "Desert", {105, -0.7f}, {107.7f, Any}},
      {"Mill", "Desert_Mill", {16, 2.2f}, {43.7f, Any}},
      {"Hollow", "Forest", {3, 1.1f}, {42.5f, Any}},
      {"Kodama", "Forest_Kodama", {4, 1.2f}, {57.8f, Any}},
      {"Tower", "Tower", {3, 1}, {Any, 6.9f}},
      {"Tower", "Tower", {10.5f, 7}, {Any, 12.9f}},
      {"Tower", "Tower", {19, 13}, {Any, 18.9f}},
      {"Tower", "Tower", {22, 19}, {Any, 24.9f}},
      {"Tower", "Tower", {15, 25}, {Any, 30.9f}},
      {"Islands", "Sky", {25, -8.2f}, {94.5f, Any}},
      {"Islands", "Sky", {70, -8.1f}, {94.5f, Any}, 0.9f},
  };
  for (const auto& gate : gates) {
    ASSERT_NO_FATAL_FAILURE(Begin(gate.chapter));
    Put(In(gate.scene, gate.start + Vector2(0, 0.1f)));
    const Vector2 limit = In(gate.scene, gate.limit);
    // True from the start everywhere else. With the companion the gate only means something if its
    // heavy state was seen at least once during the minute.
    bool isShown = gate.scene != std::string_view("Forest_Kodama");   // there the companion does what she must do
    for (int i = 0; i < 60 * fps; ++i) {
      Steer({1, 0});
      // At 30 frames a second and a hold of 0.5 the finger is down for 15 frames and up for 15.
      Jump(static_cast<float>(i % fps) < gate.hold * static_cast<float>(fps));
      Frames(1);
      isShown = isShown || KodamaManager::GetKodamaContextFSM()->IsInHeavy();
      const Vector2 at(girl->Position());
      // Beyond the limit only standing counts; she may fly past it in a jump and fall back.
      ASSERT_FALSE(girl->Controller()->IsGrounded() && (at.x > limit.x || at.y > limit.y))
          << gate.scene << " from " << gate.start.x << ", " << gate.start.y;
    }
    EXPECT_TRUE(isShown);
    Wait(1);
  }
}

TEST_F(Player, GlidingFromTheHighestRockSheFallsShortOfTheLastBank) {
  ASSERT_NO_FATAL_FAILURE(Begin("Islands"));
  Put(In("Sky", {83, 9.4f}));
  // Runs to the edge of the rock, so the jump always starts from the same spot.
  while (girl->Position().x < In("Sky", {85.2f, 0}).x) {
    Steer({1, 0});
    Frames(1);
  }
  Jump(true);
  Frames(fps / 2);
  Jump(false);
  Frames(fps / 3);
  // The first press is the jump; this second one, in the air, is held for the glide.
  Jump(true);
  Frames(fps);
  EXPECT_TRUE(girl->ContextFSM()->IsInLightnessGlide());
  Frames(5 * fps);
  EXPECT_LT(girl->Position().y, In("Sky", {0, 0}).y);
}

TEST_F(Player, WhoFellFromTheLastIslandsComesUpAgain) {
  const char* scene = "Sky";
  ASSERT_NO_FATAL_FAILURE(Begin("Bird"));
  // The chapter begins farther on, and she is put below the islands, as if she had fallen.
  Put(In(scene, {91, -7.8f}));
  ASSERT_NO_FATAL_FAILURE(Follow(scene, {{74, -7.9f}, {74, 2.9f}, {83.2f, 3.4f, Does::Sing}, {89, 3.6f}, {97, 4.3f}}));
}

TEST_F(Player, GoesFromTheLighthouseToTheSkyAndBack) {
  fps = 30;
  ASSERT_NO_FATAL_FAILURE(Begin());
  // One game without a new beginning: each scene starts from where the last one left her, so the
  // end of one there must lead into the next.
  for (const Way& way : Journey) ASSERT_NO_FATAL_FAILURE(Follow(way.scene, way.there)) << way.scene;
  // Each power must have been gained on the way, as nothing in this test grants one.
  for (PlayerProgressionManager::CharacterPower power : PlayerProgressionManager::Powers)
    EXPECT_TRUE(MainManager::PlayerProgression()->IsPowerUnlocked(power));
  for (auto way = Journey.rbegin(); way != Journey.rend(); ++way)
    ASSERT_NO_FATAL_FAILURE(Follow(way->scene, way->back)) << way->scene;
}

TEST_F(Player, ReachesTheSummitBeforeOurEyes) {
  const char* scene = "AdditiveMainHub_FinalBoss";
  ASSERT_NO_FATAL_FAILURE(Begin("Bird"));
  Put(In(scene, {57.9f, 4.8f}));
  Wait(15 * fps);   // the bird screams at its bell
  EXPECT_TRUE(GoTo(In(scene, {72, 16.7f})));
  // Counts the climb alone, as the check comes before the next GoTo adds to the sum.
  EXPECT_EQ(m_Unseen, 0);
  EXPECT_TRUE(GoTo(In(scene, {75, 16.7f})));
  Wait(2 * fps);
  ASSERT_NO_FATAL_FAILURE(Continue());
  // The summit lies at 16.7, so a height above 16 rules out a beginning farther down.
  EXPECT_GT(girl->Position().y, In(scene, {0, 16}).y) << "she begins on the summit";
}
