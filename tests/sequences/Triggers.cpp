// Volumes that fire an action.

#include "../world/VisitorTest.h"
#include "save/progress/PlayerProgressionManager.h"

namespace Talvo {
namespace {

// Sends a visitor into and out of an area whose action comes from JSON, and checks what the action
// leaves behind when the area is entered a second time.
struct ActionTriggerTest : VisitorTest {
  static float Angle() { return Named("Door")->LocalRotation().AngleZ(); }
};
const std::string Door = R"({"name": "Door", "id": "door"}, )";

}  // namespace

TEST_F(ActionTriggerTest, GiveOnceWhatIsGivenOnce) {
  Start(Area(R"({"type": "UnlockPowerActionTrigger", "Action": {"m_PowerToUnlcok": "Dive"}})"));
  PlayerProgressionManager& progression = *MainManager::PlayerProgression();
  EXPECT_FALSE(progression.IsPowerUnlocked(CharacterPower::Dive));
  Enter();
  EXPECT_TRUE(progression.IsPowerUnlocked(CharacterPower::Dive));
  // Locked by hand, so that a second gift would be seen.
  progression.LockPower(CharacterPower::Dive);
  Leave();
  Enter();
  EXPECT_FALSE(progression.IsPowerUnlocked(CharacterPower::Dive));
}

TEST_F(ActionTriggerTest, TurnTheShorterWay) {
  Start(Door + Area(R"({"type": "Rotate2DObjectActionTrigger",
                        "Action": {"TargetObject": "#door", "RotationAngle": 270, "Easing": "ElasticEaseOut"}})"));
  Enter();
  for (int i = 0; i < 60; ++i) {
    Wait(0.02f);
    // From 0 to 270 the shorter way leads backwards through 359, so any angle between 0 and 269.9
    // is either the long way round or a swing beyond the goal.
    EXPECT_TRUE(Angle() == 0 || Angle() >= 269.9f) << Angle();   // never past the goal
  }
  EXPECT_NEAR(Angle(), 270, 0.01f);
  Leave();
  Enter();
  Wait(1.2f);
  // The angle is added to the present one: 270 + 270 = 540, which is 180.
  EXPECT_NEAR(Angle(), 180, 0.01f);
}

}  // namespace Talvo
