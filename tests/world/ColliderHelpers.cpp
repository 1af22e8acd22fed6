/*
 * Builds small levels from JSON and checks what their helper components do to colliders, bodies
 * and objects. Start loads a level and Named finds its parts; volumes and wheels are read right
 * after that, while the rope and the animation have to be watched as time passes. The rope falls
 * only after Enter has set off the trigger area.
 */
#include "VisitorTest.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/Renderer.h"
#include "platform/physics/RigidBody.h"

using namespace Talvo;

using ColliderHelpersTest = VisitorTest;

TEST_F(ColliderHelpersTest, AVolumeFitsAroundWhatCanBeTouched) {
  const std::string children = R"("children": [
      {"position": [4, 0], "components": [{"type": "ShapeRenderer", "kind": "Box", "size": [2, 2]}, {"type": "CircleCollider"}]},
      {"position": [-90, 0], "components": [{"type": "ShapeRenderer", "kind": "Box"}]}])";
  Start(R"({"name": "Group", "position": [1, 1], "scale": [2, 1, 1], "components": [
      {"type": "FitColliderToChildren", "offset": [0, 1]}], )" + children + "}");
  const BoxCollider* box = Named("Group")->GetComponent<BoxCollider>();
  ASSERT_TRUE(box);
  EXPECT_TRUE(box->IsTrigger());
  // The child at 4 lies at 1 + 4 * 2 = 9 and is 2 * 2 = 4 wide, which gives 7 to 11. Its height
  // runs from 0 to 2, and the offset of 1 adds to that, half at each end, rather than shifting it.
  // The child at -90 has no collider and does not count.
  EXPECT_EQ(box->WorldBounds(), (Bounds{{7, -0.5f}, {11, 2.5f}}));
}

TEST_F(ColliderHelpersTest, AWheelCarriesOnlyAtSomeAngles) {
  // The first digit is for the step's own collider, the second for the trigger on its child: at
  // 330 degrees both are on, at 20 neither.
  const struct { float angle; const char* solidAndTriggers; } cases[] = {{180, "10"}, {330, "11"}, {20, "00"}};
  for (const auto& c : cases) {
    Start(R"({"components": [{"type": "CollisionTogglerByRotation"}], "children": [{"name": "Step", "rotation": )" +
          std::to_string(c.angle) + R"(, "components": [{"type": "EdgeCollider"}, {"type": "CustomEdgeCollider"}], "children": [
              {"name": "Edge", "layer": "CharacterTrigger", "components": [{"type": "BoxCollider", "m_IsTrigger": true}]}]}]})");
    EXPECT_EQ(Named("Step")->GetComponent<Collider>()->Enabled(), c.solidAndTriggers[0] == '1') << c.angle;
    EXPECT_EQ(Named("Edge")->GetComponent<Collider>()->Enabled(), c.solidAndTriggers[1] == '1') << c.angle;
  }
}

// Two links that hang from the world: held until she comes, then they fall, and the line with them.
TEST_F(ColliderHelpersTest, ARopeIsDrawnWhereItsHingesHang) {
  Start(R"({"name": "Rope", "id": "rope", "position": [0, 9], "components": [
        {"type": "LineRenderer", "useWorldSpace": false},
        {"type": "RopeComponent", "m_LineRenderer": "#rope", "m_AllHinges": ["#a", "#b"]}], "children": [
          {"id": "a", "components": [{"type": "RigidBody", "m_BodyType": "Static"}, {"type": "HingeJoint"}]},
          {"id": "b", "name": "End", "position": [1, 0], "components": [{"type": "RigidBody", "m_BodyType": "Static"},
              {"type": "CircleCollider", "m_Radius": 0.1}, {"type": "HingeJoint", "m_ConnectedBody": "#a", "m_Anchor": [-1, 0]}]}]}, )" +
        Area(R"({"type": "SetRigidBody2DBodyTypeTrigger", "m_RigidBodies": ["#b"]})"));
  // A reference, so the loop below sees the points as they move. They count from the rope at (0,
  // 9), which is why the second is (1, 0).
  const std::vector<Vector3>& line = World::Find<LineRenderer>()->positions;
  ASSERT_EQ(line.size(), 2u);
  EXPECT_EQ(line[1], Vector3(1, 0));
  Enter();
  float lowest = 0;
  for (int i = 0; i < 50; ++i) {
    Wait(0.02f);
    // The hinge holds b one unit from a, so on its way down it swings on a circle around the
    // line's origin.
    EXPECT_NEAR(Length(line[1]), 1, 0.05f);
    lowest = Min(lowest, line[1].y);
  }
  EXPECT_LT(lowest, -0.9f);
}

TEST_F(ColliderHelpersTest, AnAnimationLeavesItsObjectWhereItTookIt) {
  Start(R"({"name": "Place", "children": [{"name": "Figure", "components": [{"type": "Animator"}]}]})");
  Animator& animator = *Named("Figure")->GetComponent<Animator>();
  animator.SetController(AnimatorController::FromJson(Json::Parse(R"({"states": [
      {"name": "Walk", "next": "Stand", "behaviours": [{"type": "KeepPositionOnAnimationStateExit"}], "clip": {"length": 0.5,
       "tracks": [{"property": "position.x", "curve": {"m_Keys": [{"time": 0}, {"time": 0.5, "value": 3, "inTangent": 0}]}}]}},
      {"name": "Stand", "clip": {"tracks": [{"property": "position.x", "curve": {"m_Keys": [{}]}}]}}]})"), "figure"));
  Wait(0.7f);
  // Stand sets the figure's own x back to 0. It stays at 3 only because leaving Walk has moved its
  // parent Place there.
  EXPECT_NEAR(Named("Figure")->Position().x, 3, 0.05f);
  EXPECT_NEAR(Named("Place")->Position().x, 3, 0.05f);
}
