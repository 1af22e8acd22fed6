/*
 * Takes a school of six fish through its life with the girl: it waits at home, follows her once
 * she comes to it, turns into butterflies and goes home again. Start lays the ground, adds the
 * school and notes the middle of its fish as home. Shown and Middle read the school, so it has to
 * be set before they are called. GoTo moves her and then steps the world for a moment, so that
 * triggers notice her before a test checks the outcome.
 */
#include "character/EnvironmentInteraction.h"
#include "character/GirlTest.h"
#include "creatures/fish/FishPickUpTrigger.h"
#include "creatures/fish/FishesController.h"

namespace Talvo {
namespace {

class FishTest : public GirlTest {
 protected:
  // Five units to her right, a ground beneath both.
  void Start() {
    GirlTest::Start(Line({{-50, 0}, {50, 0}}));
    school = Add({5, 0.5f});
    home = Middle<FishBoid>();
  }
  static FishPickUpTrigger* Add(const Vector3& position) {
    return World::Instantiate(World::LoadTemplate("templates/creatures/fish/FishSchool.json"), position)
        .GetComponent<FishPickUpTrigger>();
  }
  template <class T>
  std::vector<T*> Shown() const { return school->Object().GetAllInChildren<T>(); }
  template <class T>
  Vector3 Middle() const {
    Vector3 middle;
    // Each position is divided before it is added, so with no creatures the loop is skipped and
    // nothing is divided by zero.
    for (const T* boid : Shown<T>()) middle += boid->Position() / static_cast<float>(Shown<T>().size());
    return middle;
  }
  void GoTo(const Vector3& position) {
    girl->Teleport(position);
    Wait(0.1f);
  }
  FishesController& Fishes() const { return *girl->Fishes(); }

  FishPickUpTrigger* school = nullptr;
  Vector3 home;
};

TEST_F(FishTest, GoWithHerAndBecomeButterflies) {
  Start();
  Wait(3);
  EXPECT_FALSE(Fishes().HasFishes());
  EXPECT_LT(Distance(Middle<FishBoid>(), home), 1);   // they stay at home
  EXPECT_EQ(Shown<ButterflyBoid>().size(), 0u);

  GoTo({5, 0});
  EXPECT_TRUE(Fishes().HasFishes());
  EXPECT_TRUE(girl->Environment()->IsInLightnessFlap());
  GoTo({-5, 0});
  Wait(8);
  // She is ten units from their home now, so being within 2.5 of her shows that they swam after
  // her.
  for (const FishBoid* fish : Shown<FishBoid>()) EXPECT_LT(Distance(fish->Position(), {-5, 0.5f}), 2.5f);

  Fishes().TransformToButterflies();
  // The change takes a while: right after the call all six are still fish, and 0.6 seconds later
  // all six are butterflies.
  EXPECT_EQ(Shown<FishBoid>().size(), 6u);
  Wait(0.6f);
  EXPECT_EQ(Shown<FishBoid>().size(), 0u);
  EXPECT_EQ(Shown<ButterflyBoid>().size(), 6u);
  Wait(2);
  GoTo({0, 0});                                       // they are carried along
  for (const ButterflyBoid* butterfly : Shown<ButterflyBoid>()) EXPECT_LT(Distance(butterfly->Position(), {}), 1.5f);

  school->Flap({0, 1});
  EXPECT_FALSE(Fishes().HasFishes());
  EXPECT_FALSE(girl->Environment()->IsInLightnessFlap());
  Wait(1.2f);
  EXPECT_EQ(Shown<ButterflyBoid>().size(), 0u);
  EXPECT_EQ(Shown<FishBoid>().size(), 6u);
  EXPECT_LT(Distance(Middle<FishBoid>(), home), 1);
  GoTo({5, 0});
  EXPECT_TRUE(Fishes().HasFishes());                  // and she may take them again
}

TEST_F(FishTest, AreOneSchoolAtATime) {
  Start();
  FishPickUpTrigger& other = *Add({10, 0.5f});
  GoTo({5, 0});
  GoTo({10, 0});
  EXPECT_NE(other.GetFishesPath(), school->GetFishesPath());

  // Losing the first school leaves her with none, so passing the second one had not swapped them.
  // She has to go away and come back to take it.
  World::Destroy(school->Object());                   // its level is left behind
  Wait(0.1f);
  EXPECT_FALSE(Fishes().HasFishes());
  EXPECT_FALSE(girl->Environment()->IsInLightnessFlap());
  GoTo({0, 0});
  GoTo({10, 0});
  EXPECT_TRUE(Fishes().HasFishes());
  Fishes().TransformToButterflies();
  Wait(0.2f);
  // This comes 0.2 seconds into the change, which must not run on and leave butterflies behind
  // after the reset.
  Fishes().ResetFishes();                             // before they have changed
  Wait(1.2f);
  EXPECT_EQ(other.Object().GetAllInChildren<ButterflyBoid>().size(), 0u);
}

TEST_F(FishTest, StayUnderWater) {
  GirlTest::Start(Line({{-50, -6}, {50, -6}}) + R"(,{"name": "Water", "layer": "Volume", "position": [0, -3], "components": [
      {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [40, 6]}, {"type": "PrototypeWaterArea"}]})", {0, -3});
  school = Add({0, -3});
  Wait(0.5f);
  ASSERT_TRUE(Fishes().HasFishes());
  float highest = -10;
  for (int i = 0; i < 300; ++i) {                     // she floats at the surface
    girl->Teleport({0, -0.5f});
    Frame();
    for (const FishBoid* fish : Shown<FishBoid>()) highest = Max(highest, fish->Position().y);
  }
  // The water reaches from -6 up to 0. The fish must rise from -3 towards her, yet none may come
  // out at the top.
  EXPECT_GT(highest, -1.5f);
  EXPECT_LT(highest, 0);
}

}  // namespace
}  // namespace Talvo
