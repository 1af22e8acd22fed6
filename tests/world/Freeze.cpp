// The ice storm and the balance.

#include "../character/GirlTest.h"
#include "platform/animation/Animator.h"
#include "world/puzzles/FreezeGameplayArea.h"

using namespace Talvo;

namespace {

struct Freeze : GirlTest {
  void Start(Vector2 position) {
    GirlTest::Start(Line({{-50, 0}, {50, 0}}), position);
    MainManager::PlayerProgression()->UnlockPower(CharacterPower::Heavy, false);
    balance = &World::Instantiate(World::LoadTemplate("templates/machines/Balance.json"));
  }
  static SceneObject* Copy() { return World::FindByName("Copy"); }   // none while there is none
  float Height(const char* pan) const { return balance->FindInHierarchy(pan)->Position().y; }
  // The finger goes down and is dragged but not lifted, so she stays stone until TurnBack raises
  // the same finger.
  void GrowHeavy() {
    Play("1 1 down 950 400\n3 1 move 950 250\n", 0.2f);
  }
  void TurnBack() {
    Input::TouchUp(1, {950, 250});
    Wait(1.2f);
  }

  SceneObject* balance = nullptr;
};

}  // namespace

TEST_F(Freeze, LeavesACopyToStandOn) {
  Start({0.5f, 0.1f});
  // The storm comes between 2.9 and 3.2 seconds after the start, which is why there is no copy yet
  // here and one after the next wait.
  Wait(2.9f);
  EXPECT_FALSE(Copy());
  Wait(0.3f);
  ASSERT_TRUE(Copy());
  EXPECT_NEAR(Copy()->Position().x, 0.5f, 0.2f);
  girl->Teleport({0.5f, 2, 0});
  Wait(0.7f);
  EXPECT_NEAR(girl->Position().y, 1, 0.05f);
  girl->Teleport({20, 0.1f, 0});
  Wait(5);
  EXPECT_FALSE(Copy()) << "each storm breaks the last one";
}

TEST_F(Freeze, BreaksACopyThatHangsInTheAir) {
  Start({0.5f, 0.1f});
  // Just before the storm, so that it catches her in the air.
  Wait(2.85f);
  girl->Teleport({0.5f, 4, 0});
  Wait(0.3f);
  ASSERT_TRUE(Copy());
  Wait(1.1f);
  EXPECT_FALSE(Copy());
}

TEST_F(Freeze, AStoneCopyStopsTheBalanceHalfway) {
  // The pans move against each other and their heights add up to 2.6. Alone, her weight takes the
  // right one from 2.3 down to 0.3. A stone copy beneath it is 1 high and stops it at 1.3, level
  // with the left one. She must already be heavy when the storm comes for the copy to be stone.
  for (bool withCopy : {false, true}) {
    SCOPED_TRACE(withCopy);
    Start({2.3f, 0.1f});
    EXPECT_NEAR(Height("Right pan"), 2.3f, 0.01f);
    if (withCopy) GrowHeavy();
    Wait(3.3f);
    if (withCopy) TurnBack();
    girl->Teleport({2.3f, 2.6f, 0});
    Wait(0.4f);
    GrowHeavy();
    Wait(2.2f);
    EXPECT_NEAR(Height("Right pan"), withCopy ? 1.3f : 0.3f, 0.05f);
    EXPECT_NEAR(Height("Left pan"), withCopy ? 1.3f : 2.3f, 0.05f);
    EXPECT_NEAR(girl->Position().y, Height("Right pan"), 0.1f) << "she goes with it";
    TurnBack();
  }
}
