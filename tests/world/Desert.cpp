// The gusts of the desert and the storm that comes with them.

#include "character/GirlTest.h"
#include "platform/drawing/Renderer.h"
#include "platform/system/Clock.h"
#include "world/desert/DesertStormComponent.h"
#include "world/desert/DesertWindManager.h"

using namespace Talvo;
using WindState = DesertWindManager::State;

namespace {

class DesertTest : public GirlTest {
 protected:
  void SetUp() override {
    Start(R"({"name": "Eye", "tag": "MainCamera", "components": [{"type": "Camera"}, {"type": "CameraController"}]},
             {"name": "Wind", "components": [{"type": "BoxCollider", "m_IsTrigger": true}, {"type": "DesertWindArea"}]})",
          {0, 50});
    World::Instantiate(World::LoadTemplate("templates/DesertWind.json"));
    manager = World::Find<DesertWindManager>();
    storm = manager->Storm();
    wind = World::Find<DesertWindArea>();
    manager->RegisterWind(*wind);   // in a level both are there from the start
  }
  static auto Times(float wait, float blow) {
    auto settings = std::make_shared<DesertWindManager::DesertWindSettings>();
    settings->WaitTime = wait;
    settings->WindTime = blow;
    return settings;
  }
  // How long the state stays as it is.
  float Lasts(float atMost = 30) {
    // Counted in steps of 0.05 seconds, so the result can be off by a step; hence the tolerances
    // in the tests. If the state outlasts atMost, the result is about atMost.
    const WindState state = manager->GetState();
    float seconds = 0;
    for (; manager->GetState() == state && seconds < atMost; seconds += 0.05f) Wait(0.05f);
    return seconds;
  }
  void WaitForWind(const std::function<void()>& watch = [] {}) {
    Until([&] { return manager->GetState() == WindState::Wind; }, [&] { Wait(0.05f), watch(); });
  }
  float StormAlpha() const { return storm->StormRenderer()->GetMaterial().GetFloat(PropertyId("_Alpha")); }

  DesertWindManager* manager = nullptr;
  DesertStormComponent* storm = nullptr;
  DesertWindArea* wind = nullptr;
};

}  // namespace

TEST_F(DesertTest, AGustIsAnnouncedTwiceBlowsAndComesAgain) {
  EXPECT_FALSE(wind->IsActive());
  manager->ActivateSettings(Times(20, 5));
  // The two warnings are taken out of the wait and do not add to it: 15 + 2 + 3 = 20. Lasts stops
  // at each change, so the next row begins with the new state.
  const std::pair<WindState, float> cycle[] = {
      {WindState::Wait, 15}, {WindState::FirstAnticipation, 2}, {WindState::SecondAnticipation, 3}, {WindState::Wind, 5}, {WindState::Wait, 15}};
  for (auto [state, seconds] : cycle) {
    EXPECT_EQ(manager->GetState(), state);
    EXPECT_EQ(wind->IsActive(), state == WindState::Wind);
    EXPECT_NEAR(Lasts(), seconds, 0.11f) << NameOf(state);
  }
}

TEST_F(DesertTest, TheStoryEndsAGustAfterAMomentAndTheWaitAtOnce) {
  manager->ActivateSettings(Times(5, 5));
  WaitForWind();
  Wait(0.5f);
  manager->DeactivateCurrentSettings();
  // Half a second of five had passed; instead of the other 4.5 the gust gets 1.5 more.
  EXPECT_NEAR(Lasts(), 1.5f, 0.11f);
  EXPECT_EQ(manager->GetState(), WindState::Disabled);
  EXPECT_FALSE(wind->IsActive());

  manager->ActivateSettings(Times(20, 5));
  manager->DeactivateCurrentSettings();
  EXPECT_EQ(manager->GetState(), WindState::Disabled);

  manager->ActivateSettings(Times(1, -1));   // without an end
  WaitForWind();
  // A WindTime of -1 has no end, so Lasts gives up at 12 seconds with the wind still blowing.
  EXPECT_GE(Lasts(12), 12);
  manager->ActivateSettings(Times(1, 20));   // the time that it blew counts
  // 12 seconds of the new 20 are already over, which leaves 8.
  EXPECT_NEAR(Lasts(), 8, 0.2f);
  EXPECT_NE(manager->GetState(), WindState::Wind);
}

TEST_F(DesertTest, TheStormComesWithTheGustAndGoesWithIt) {
  manager->ActivateSettings(Times(20, 5));
  // Checked at each step of the wait: before the gust the storm may show, but only up to 0.6.
  WaitForWind([&] { EXPECT_LE(StormAlpha(), 0.6f); });
  Wait(2);
  EXPECT_EQ(StormAlpha(), 1);
  Clock::Hold pause;
  pause.Take();
  Wait(20);                                  // nothing ends while the game stands still
  EXPECT_EQ(StormAlpha(), 1);
  pause.Release();
  // Lets the rest of the gust run out; the storm fades after it, down to about half in 0.5 seconds
  // and to nothing within 1.5.
  Lasts();
  Wait(0.5f);
  EXPECT_NEAR(StormAlpha(), 0.5f, 0.1f);
  Wait(1);
  EXPECT_EQ(StormAlpha(), 0);
  EXPECT_EQ(storm->CurrentAction(), DesertStormComponent::Action::Idle);
}

TEST_F(DesertTest, ALongStormStaysUntilItsWindEnds) {
  manager->ActivateSettings(Times(5, -1));
  Wait(25);
  EXPECT_EQ(storm->CurrentAction(), DesertStormComponent::Action::WaitForStop);
  EXPECT_EQ(StormAlpha(), 1);
  manager->DeactivateCurrentSettings();
  // The gust blows on for a moment after the story has ended it, and the fading comes on top of
  // that.
  Wait(4);
  EXPECT_EQ(storm->CurrentAction(), DesertStormComponent::Action::Idle);
  World::Destroy(manager->Object());
  Wait(0.1f);
  // The picture must not outlive the manager that the storm belongs to.
  EXPECT_EQ(World::FindByName("Storm picture"), nullptr);
}

TEST(Wind, ComesByTheClockWithAWarningBefore) {
  LoadLevel(R"([{"name": "Clock", "components": [{"type": "WindToggler", "ojectsToToggle": ["#wind"], "warningsToToggle": ["#dust"]}]},
                {"name": "Wind", "id": "wind"}, {"name": "Dust", "id": "dust"}])");
  // These are moments to look at, not moments of change. The cycle repeats after 12 seconds: 1, 3
  // and 8 look the same as 13, 15 and 20.
  const std::pair<float, std::string> cycle[] = {{1, ""}, {3, "dust"}, {8, "wind dust"}, {13, ""}, {15, "dust"}, {20, "wind dust"}};
  float time = 0;
  for (const auto& [until, expected] : cycle) {
    for (; time < until; time += 0.05f) World::Frame(0.05f);
    // The space belongs to wind, so wind without dust would read "wind " and match no row.
    const std::string there = std::string(World::FindByName("Wind") ? "wind " : "") + (World::FindByName("Dust") ? "dust" : "");
    EXPECT_EQ(there, expected) << "at " << until;
  }
}
