// What a game that is continued finds, and where it puts her.

#include "../core/GameTest.h"
#include "character/EnvironmentInteraction.h"
#include "character/MainCharacterContextFSM.h"
#include "core/lines/CustomEdgeCollider.h"
#include "creatures/companion/KodamaManager.h"
#include "platform/animation/Graph.h"
#include "save/SaveGameManager.h"
#include "save/progress/PlayerProgressionManager.h"

using namespace Talvo;

namespace {

struct Remembered : GameTest {
  // Saves first, so the game goes on from this very moment. A bare Continue takes up whatever was
  // saved before.
  void ContinueFromHere() {
    MainManager::SaveGameManager()->SaveGameProgression();
    Continue();
  }
  static std::string Music() { return MainManager::MusicManager()->GetComponent<Graph>()->ActiveStateName(); }
  // Of each ground that can move in a machine, and whether it holds.
  static std::vector<std::string> GroundsOf(const char* machine) {
    std::vector<std::string> grounds;
    // A lambda has no name for itself, so it is handed itself as self. The return type is written
    // out because it could not be deduced while the body calls itself. Parents come before their
    // children.
    const auto look = [&](auto& self, SceneObject& object) -> void {
      if (auto* line = object.GetComponent<CustomEdgeCollider>()) {
        const Vector2 end = line->GetWorldPositionAtIndex(0);
        // Steps of 0.05 let tiny differences pass: an end at (1.5, -0.25) becomes 30, -5. Only the
        // first point of the line counts, so a turn about that point would not show.
        grounds.push_back(std::to_string(RoundToInt(end.x * 20)) + ", " + std::to_string(RoundToInt(end.y * 20)) +
                          (object.GetComponent<EdgeCollider>()->Enabled() ? "" : " open"));
      }
      for (SceneObject* child : object.Children()) self(self, *child);
    };
    if (SceneObject* object = World::FindByName(machine)) look(look, *object);
    return grounds;
  }
  // Up, and down as a stone.
  void Stomp() {
    // A tap at height 300, then a second touch that is dragged from 400 to 250 and held there
    // until the last row lifts it.
    Play("0 1 down 950 300\n16 1 up 950 300\n18 1 down 950 400\n20 1 move 950 250\n118 1 up 950 250\n", 3.8f);
  }
};

}  // namespace

TEST_F(Remembered, MachinesAreAsSheLeftThem) {
  const struct {
    const char *chapter, *scene, *machine;
    Vector2 place;
  } cases[] = {{"Mill", "Desert", "Totem stairs", {105, -0.6f}},
               {"Forest", "Desert_Mill", "Lifts", {55.3f, 3.6f}},
               {"Forest", "Desert_Mill", "Lifts", {58.7f, 3.6f}},
               {"Tower", "Tower", "Weak lid", {9.4f, 31.1f}}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.machine);
    Begin(c.chapter);
    Put(In(c.scene, c.place));
    const auto before = GroundsOf(c.machine);
    // An empty list means that the machine was not found or has no line, and then there is nothing
    // to compare.
    ASSERT_FALSE(before.empty());
    // Stops at the first change, so that a further stomp cannot alter the machine again. After
    // three without a change the next check fails.
    for (int i = 0; i < 3 && GroundsOf(c.machine) == before; ++i) Stomp();
    const auto after = GroundsOf(c.machine);
    EXPECT_NE(after, before);
    ContinueFromHere();
    Frames(2);
    EXPECT_EQ(GroundsOf(c.machine), after);
  }
}

TEST_F(Remembered, TheTrunkStaysBrokenAndTheCompanionAFriend) {
  Begin("Kodama");
  Put(In("Forest_Kodama", {5, 1.5f}));
  const auto before = GroundsOf("Dead trunk");
  World::FindByName("Dead trunk")->Call("Break");
  KodamaManager::GetKodamaComponent()->SetCurrentSettings(KodamaAIComponent::DefaultFollowPlayerSettings);
  Frames(fps);
  const auto after = GroundsOf("Dead trunk");
  EXPECT_NE(after, before);
  ContinueFromHere();
  // No further frame is run here, so the trunk must already lie broken when the continue is done.
  EXPECT_EQ(GroundsOf("Dead trunk"), after);
  // This is 35 units from where she was saved. Nothing is touched for 15 seconds, so the companion
  // has to come to her by itself.
  Put(In("Forest_Kodama", {40, 2.3f}));
  Play("", 15);
  EXPECT_LT(Distance(KodamaManager::GetKodamaPosition(), girl->Position()), 2);
}

TEST_F(Remembered, WhoWasSavedWhereNobodyGetsOutBeginsAtASavePoint) {
  const struct {
    const char *chapter, *scene;
    Vector2 place, savePoint;
  } cases[] = {{"Tower", "Tower", {9.4f, 29.7f}, {5, 1}},            // under the lid
               {"Lake", "Cave", {49, -2}, {10, 1.3f}},               // in the wall of the lake
               {"Cave", "Cave_Entrance", {22, 2.4f}, {5, 0.8f}},     // on the roof
               {"Hollow", "Forest", {50, 5}, {29, 1.8f}},
               {"Desert", "Desert", {50, -3}, {8, 2}},               // beneath the ground
               {"Desert", "Desert", {50, -300}, {8, 2}},
               {"Lighthouse", "Lighthouse", {-60, 3}, {13, 0.6f}}};  // beyond the land
  for (const auto& c : cases) {
    SCOPED_TRACE(testing::Message() << c.scene << " " << c.place.x << ", " << c.place.y);
    Begin(c.chapter);
    Put(In(c.scene, c.savePoint + Vector2(0, 0.5f)));
    // No frame runs between this and the save, so she can neither fall nor be pushed out before it
    // is taken.
    girl->Teleport(Vector3(In(c.scene, c.place)));
    ContinueFromHere();
    Play("", 0.5f);
    // Being near the save point is not enough, as she might still be falling past it.
    EXPECT_TRUE(girl->Controller()->IsGrounded());
    EXPECT_LT(Distance(Vector2(girl->Position()), In(c.scene, c.savePoint)), 1.2f);
  }
}

TEST_F(Remembered, WhoSwimsFallsOrStandsUpsideDownStaysThere) {
  const struct {
    const char *chapter, *scene;
    Vector2 place;
  } cases[] = {{"Bridge", "Bridge", {23, -1}},      {"Eel", "Cave_EelChase", {55, -13}}, {"Eel", "Cave_EelChase", {30, -8}},
               {"Pinnacle", "Tower_Top", {80, 5}},  {"Desert", "Desert", {94.2f, 6}},    {"Islands", "Sky", {90, -7}},
               {"Hollow", "Forest", {50, -5.5f}},   {"Tower", "Tower", {25, 8}},         {"Sky", "Sky_Entry", {15, 40}},
               {"Slide", "Desert_Slide", {33, -2}}, {"Lake", "Cave", {49, -9}},
               {"Slide", "Desert_Slide", {64, -9.7f}}, {"Desert", "Desert", {91, 3}}, {"Islands", "Sky", {83.3f, 4}}};
  for (const auto& c : cases) {
    SCOPED_TRACE(testing::Message() << c.scene << " " << c.place.x << ", " << c.place.y);
    Begin(c.chapter);
    const Vector2 place = In(c.scene, c.place);
    // Put back before each of ten frames, she gets no further than one frame takes her, which is
    // why the position is read afresh below. The comma makes both calls the body of the loop.
    for (int i = 0; i < 10; ++i) girl->Teleport(Vector3(place)), Frames(1);
    const Vector2 saved(girl->Position());
    ContinueFromHere();
    // Compared at once, as more frames would let a fall carry her away from the saved position.
    EXPECT_LT(Distance(Vector2(girl->Position()), saved), 1);
  }
}

TEST_F(Remembered, WhoStandsUnderTheHangingRockGoesOnUpsideDown) {
  Begin("Desert");
  Put(In("Desert", {91, 3}));
  Play("0 1 down 950 300\n20 1 up 950 300\n", 2);
  ASSERT_TRUE(girl->Controller()->State().Inversed());
  const Vector3 stands = girl->Position();
  ContinueFromHere();
  Frames(fps);
  EXPECT_TRUE(girl->Controller()->State().Inversed());
  for (float end : {-4.25f, 4.25f}) {   // half over it
    // Set by hand, since the jump that turned her over is not played again at these ends.
    girl->Controller()->State().SetInversed(true);
    girl->Teleport({stands.x + end, stands.y});
    ContinueFromHere();
    EXPECT_NEAR(girl->Position().x, stands.x + end, 0.5f);
  }
}

TEST_F(Remembered, WhoTookTheMemoryInTheNarrowsIsNotHuntedOnHerWayBack) {
  Begin("Eel");
  girl->Teleport(Vector3(In("Cave_EelChase", {55, -13.3f})));
  ContinueFromHere();
  Frames(fps);
  const Vector2 place = In("Cave_EelChase", {28, -7});   // where the hunt carried her on
  girl->Teleport(Vector3(place));
  Play("", 2);
  EXPECT_LT(Distance(Vector2(girl->Position()), place), 2);
}

TEST_F(Remembered, WhatTheLastLightGaveIsNotGivenTwice) {
  Begin("Bird");
  Put(In("AdditiveMainHub_FinalBoss", {77, 17}));
  Play("0 0 down 200 200\n1 0 move 260 200\n50 0 up 260 200\n", 5);
  // The test itself saves nothing here, so the colour and the place beyond 79 must both come from
  // a save that the game made.
  Continue();
  EXPECT_TRUE(MainManager::PlayerProgression()->IsColorUnlocked(ColorManager::ColorType::Black));
  EXPECT_GT(girl->Position().x, In("AdditiveMainHub_FinalBoss", {79, 0}).x);
  const Vector3 stands = girl->Position();
  Play("", 2);
  EXPECT_NEAR(girl->Position().y, stands.y, 0.1f) << "no light lifts her again";
}

TEST_F(Remembered, TheMusicOfAPlaceIsThatOfWhoContinuesThere) {
  Begin("Kodama");
  Put(In("Forest_Kodama", {30, 2.8f}));
  EXPECT_EQ(Music(), "Forest Kodama01");
  ContinueFromHere();
  EXPECT_EQ(Music(), "Forest Kodama01");
  // After a continue the music must still change with the place, and not just be set once.
  Put(In("Forest", {70, -5}));
  EXPECT_EQ(Music(), "Forest Loop01");

  Begin("Eel");
  Put(In("Cave_EelChase", {125, 1.5f}));
  EXPECT_EQ(Music(), "Cave Loop03");
  ContinueFromHere();
  EXPECT_EQ(Music(), "Cave Loop03");
}

TEST_F(Remembered, WhoTurnsRoundOnABorderHearsTheMusicOfWhereSheIs) {
  Begin();
  Put(In("Lighthouse", {39, 1.5f}));
  Input::TouchDown(0, {200, 200});
  Input::TouchMove(0, {260, 200});
  // One frame at a time and stopping with the change itself, so that she turns while still at the
  // border. After two seconds the loop gives up and the next check fails.
  for (int i = 0; i < 2 * fps && Music() != "Hub"; ++i) Frames(1);
  EXPECT_EQ(Music(), "Hub");
  // The same finger is now 60 left of where it went down instead of 60 right, which turns her
  // without a lift.
  Input::TouchMove(0, {140, 200});
  Frames(fps);
  EXPECT_EQ(Music(), "Lighthouse");
}
