// The girl on what moves: she stays on the same spot of it, whatever carries it and whichever way is down.

#include "../character/GirlTest.h"

using namespace Talvo;

class RidingTest : public GirlTest {
 protected:
  // A line of the given half width that belongs to a mover.
  static std::string Platform(const std::string& mover, float x = 0, float halfWidth = 3) {
    // The minus sign is pasted before the half width, so that must be positive. The mover sits on
    // the parent and the line at x below it, so a turning mover carries the line round at that
    // distance.
    const std::string half = std::to_string(halfWidth), at = std::to_string(x);
    return R"({"name": "Mover", "components": [)" + mover + R"(], "children": [{"name": "Platform", "layer": "Ground",
        "position": [)" + at + R"(, 0], "components": [{"type": "CustomEdgeCollider", "m_Points": [
          {"Position": [-)" + half + R"(, 0]}, {"Position": [)" + half + R"(, 0]}]}]}]})";
  }
  // Her feet as the platform sees them, turning with it.
  Vector2 Feet() const { return Vector2(World::FindByName("Platform")->InverseTransformPoint(body->Position())); }
};

// Runs six movers at three frame rates, upright and upside down, 36 levels in all. Her place is
// measured in the platform's own space, where the motion of the mover drops out and what is left
// is slip.
TEST_F(RidingTest, SheStaysOnHerSpotOfWhateverMoves) {
  const struct { const char* name; std::string mover; float x; float tolerance = 0.01f; } cases[] = {
      {"swings", R"({"type": "SinusMovement", "m_X_Amplitude": 2, "m_X_Frequency": 2, "m_Y_Frequency": 3})", 0},
      {"bobs", R"({"type": "PlatformTranslatorY", "speed": 2, "moveDistance": 2})", 0},
      {"wheel", R"({"type": "PlatformRotator", "speed": 30})", 3},
      {"sinks", R"({"type": "MoveDown", "m_YSpeed": -3, "m_TargetDisplacement": 50, "m_Delay": 0.6})", 0},
      {"tips", R"({"type": "PlatformSwinger", "swingingLeft": true, "swingLeftAngle": 30})", 0, 0.025f},   // on her heel
      {"is animated", R"({"type": "Animator"})", 0},
  };
  const auto lift = AnimatorController::FromJson(Json::Parse(R"({"states": [{"name": "Lift", "clip": {
      "length": 4, "loops": true, "tracks": [{"object": "Platform", "property": "position.y", "curve": {"m_Keys": [
        {"time": 0}, {"time": 2, "value": 3}, {"time": 4}]}}]}}]})"), "lift");
  for (const auto& c : cases)
    for (int fps : {30, 60, 120})
      for (bool inversed : {false, true}) {
        SCOPED_TRACE(testing::Message() << c.name << " at " << fps << (inversed ? " upside down" : ""));
        Start(Platform(c.mover, c.x), {c.x, 0.02f}, fps);
        // The clip can only be set once Start has made the mover. It lifts the platform by 3 in
        // two seconds and has it back after four.
        if (auto* animator = World::FindByName("Mover")->GetComponent<Animator>()) animator->SetController(lift);
        if (inversed) {
          body->State().SetInversed(true);
          // This frame runs with the flip already set, before she is put 0.02 below the line. The
          // mover goes on meanwhile, so the platform's position is read afterwards.
          Frame();
          body->Object().SetPosition(World::FindByName("Platform")->Position() - Vector3(0, 0.02f));
          Wait(0.2f);
        }
        ASSERT_TRUE(body->IsGrounded());
        const Vector2 spot = Feet();
        Vector2 worst;
        // Four seconds at each rate, 120 frames at 30 and 480 at 120, which covers one whole round
        // of the lift.
        for (int i = 0; i < 4 * fps; ++i) {
          Frame();
          ASSERT_TRUE(body->IsGrounded()) << i;
          const Vector2 slip = Feet() - spot;
          // The largest slip is kept for each axis, so one that later goes back still counts.
          worst = {Max(worst.x, std::fabs(slip.x)), Max(worst.y, std::fabs(slip.y))};
        }
        EXPECT_LT(worst.x, c.tolerance);
        EXPECT_LT(worst.y, c.tolerance);
      }
}
