/*
 * Plays sound events through the engine without a device and judges the rendered samples by peak,
 * loudness and jumps. The fixture loads a camera and one object, which the sounds are posted on,
 * and opens the engine. Listening advances the world and the engine together, so the calls between
 * two posts set the timing of a test, and sounds run on from one call to the next. Samples of the
 * left and right channel alternate.
 */
#include "platform/sound/SoundEngine.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>

#include "LoadLevel.h"
#include "platform/data/Hash.h"
#include "platform/drawing/Camera.h"

namespace platform {
namespace {

// The project of the game, rendered without hardware.
class SoundTest : public testing::Test {
 protected:
  SoundTest() {
    LoadLevel(R"([{"name": "Camera", "tag": "MainCamera", "position": [0, 0, -10], "components": [{"type": "Camera"}]},
                  {"name": "Girl"}])");
    girl = World::FindByName("Girl");
    SoundEngine::Open(SoundEngine::Output::Rendered);
    SoundEngine::Render(0.1f);   // decodes the bank
  }
  ~SoundTest() override {
    // The engine closes while the object it plays on still exists.
    SoundEngine::Close();
    World::Reset();
  }

  std::uint32_t Post(const char* event) { return SoundEngine::Post(SoundHash(event), *girl); }

  // What is heard in the next seconds, frame by frame.
  std::vector<float> Listen(float seconds) {
    std::vector<float> heard;
    // Adding 0.5 rounds to the nearest frame, so that a product slightly below a whole number
    // loses none: 0.1 seconds are 3 frames.
    for (int frame = 0; frame < static_cast<int>(seconds * 30 + 0.5f); ++frame) {
      World::Frame(1 / 30.0f);
      const std::vector<float> samples = SoundEngine::Render(1 / 30.0f);
      heard.insert(heard.end(), samples.begin(), samples.end());
    }
    return heard;
  }

  static float Peak(std::span<const float> samples) {
    float peak = 0;
    for (float sample : samples) peak = std::max(peak, std::abs(sample));
    return peak;
  }
  static float Loudness(std::span<const float> samples) {
    // The root of the mean square. The sum is a double because a float would lose small squares
    // among tens of thousands of samples.
    double sum = 0;
    for (float sample : samples) sum += static_cast<double>(sample) * sample;
    return samples.empty() ? 0 : static_cast<float>(std::sqrt(sum / static_cast<double>(samples.size())));
  }
  static float Left(std::vector<float> samples) {
    // Silences the right channel in a copy but still divides by all samples. Equal channels
    // therefore give the whole loudness divided by the root of 2, and a sound wholly on the left
    // gives the whole.
    for (std::size_t i = 1; i < samples.size(); i += 2) samples[i] = 0;
    return Loudness(samples);
  }

  SceneObject* girl = nullptr;
};

TEST_F(SoundTest, StepsAreHeardWhereTheyAre) {
  EXPECT_EQ(Peak(Listen(0.2f)), 0);
  Post("Play_F_Footsteps_Run");
  const std::vector<float> near = Listen(0.5f);
  EXPECT_GT(Peak(near), 0.02f);
  EXPECT_NEAR(Left(near), Loudness(near) / std::sqrt(2.0f), 0.001f);
  EXPECT_LT(Peak(Listen(0.2f)), 0.001f);   // it is over

  girl->SetPosition({-20, 0, 0});
  Post("Play_F_Footsteps_Run");
  const std::vector<float> left = Listen(0.5f);
  EXPECT_LT(Loudness(left), Loudness(near) * 0.6f);
  EXPECT_GT(Left(left), Loudness(left) * 0.8f);
  girl->SetPosition({-40, 0, 0});
  Post("Play_F_Footsteps_Run");
  // Out of earshot means exact silence, not just a faint rest.
  EXPECT_EQ(Peak(Listen(0.5f)), 0);
}

// A click is a leap between two samples that the sound itself does not make.
float Leap(std::span<const float> samples) {
  float leap = 0;
  // The previous sample of the same channel is two places back.
  for (std::size_t i = 2; i < samples.size(); ++i) leap = std::max(leap, std::abs(samples[i] - samples[i - 2]));
  return leap;
}

TEST_F(SoundTest, LoopsGoOnUntilTheyFadeOut) {
  Post("Play_F_Nav_Cloth_Roll_On_Wind");
  EXPECT_EQ(Post("Play_F_Nav_Cloth_Roll_On_Wind"), 1u);   // it plays already
  Listen(1);
  std::vector<float> heard = Listen(8);                   // past its end
  // The undisturbed loop sets the yardstick: stopping it may not cause a larger jump than it makes
  // by itself.
  const float leap = Leap(heard), loudness = Loudness(heard);
  EXPECT_GT(loudness, 0.005f);
  Post("Stop_F_Nav_Cloth_Roll_On_Wind");
  heard = Listen(1);
  EXPECT_LE(Leap(heard), leap);
  // Still audible at first, then exactly silent, so the stop fades rather than cuts. Both spans
  // need a second to hold at least 40000 values over both channels.
  EXPECT_GT(Loudness(std::span(heard).first(8000)), loudness / 4);
  EXPECT_EQ(Peak(std::span(heard).last(40000)), 0);

  Post("Play_F_Nav_Cloth_Roll_On_Wind");
  Listen(1);
  World::Destroy(*girl);                                  // with whom it ends
  EXPECT_LE(Leap(Listen(1)), leap);
  EXPECT_EQ(Peak(Listen(0.1f)), 0);
}

TEST_F(SoundTest, ManyAtOnceAreNotClipped) {
  for (int i = 0; i < 100; ++i) Post("Play_F_Footsteps_Heavy_Stomp");
  EXPECT_FLOAT_EQ(Peak(Listen(1)), 1);   // what is rendered might well exceed it
}

TEST_F(SoundTest, PausesAndFollowsTheSettings) {
  Post("Play_F_Nav_Cloth_Roll_On_Wind");
  Listen(1);
  const float loudness = Loudness(Listen(2));
  SoundEngine::SetParameter(SoundHash("Master_Volume"), 0.5f, girl);
  // Lets the change settle before it is measured.
  Listen(0.5f);
  // Half the parameter leaves about 0.3 of the loudness, so it is not a plain factor; 0.5 would
  // fail.
  EXPECT_NEAR(Loudness(Listen(2)) / loudness, 0.3f, 0.1f);
  Post("Pause_Game");
  Listen(0.5f);
  EXPECT_EQ(Peak(Listen(0.5f)), 0);
  Post("Resume_Game");
  Listen(0.5f);
  EXPECT_GT(Peak(Listen(0.5f)), 0.001f);
  SoundEngine::Suspend();
  Listen(0.1f);
  EXPECT_EQ(Peak(Listen(0.5f)), 0);
  SoundEngine::Wakeup();
  Listen(0.1f);
  EXPECT_GT(Peak(Listen(0.5f)), 0.001f);
}

TEST_F(SoundTest, ALongSoundKeepsItsRestInAPause) {
  Post("Play_SFX_BossBird_Scream_4s");
  Listen(1);
  Post("Pause_Game");
  Listen(6);                                              // longer than the scream
  Post("Resume_Game");
  Listen(0.5f);
  // Had the scream run on during the pause, nothing would be left to hear here.
  EXPECT_GT(Loudness(Listen(2)), 0.01f);
  Listen(3);
  EXPECT_EQ(Peak(Listen(0.2f)), 0);
}

TEST_F(SoundTest, AFadeThatIsLongerThanItsRestEndsWithTheSound) {
  const char* scream = "Play_SFX_BossBird_Scream_4s";
  Post(scream);
  Listen(3);
  // The fourth second of the undisturbed scream, to be compared with the same second after the
  // stop: 1 + 2 seconds pass there before measuring.
  const float whole = Loudness(Listen(1));
  Listen(3);
  Post(scream);
  Listen(1);
  SoundEngine::Stop(SoundHash(scream), *girl, 60000);
  Listen(2);
  // A fade spread over its full length would hardly have begun, so a drop of 30 percent shows that
  // it was fitted to the rest of the sound.
  EXPECT_LT(Loudness(Listen(1)), whole * 0.7f);
}

TEST_F(SoundTest, SomeLoopsAreEndedByAnotherEvent) {
  const struct { const char *loop, *end; } cases[] = {
      {"Play_M_02_Avalanche", "Stop_M_Gallery"},
      {"Play_SFX_InsideBoss_Hand_Background", "Play_SFX_InsideBoss_Hand_Opening"},
      {"Play_SFX_InsideBoss_Hand_Background", "Play_SFX_InsideBoss_Hand_End"}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.end);
    Post(c.loop);
    Listen(2);
    // The loop must be audible first, or the silence after the end event would prove nothing.
    EXPECT_GT(Loudness(Listen(1)), 0.001f);
    Post(c.end);
    Listen(4);
    EXPECT_EQ(Peak(Listen(0.2f)), 0);
  }
}

// What waits for a sound goes on in the same frame whether or not it is heard.
TEST_F(SoundTest, KeepsTheSameTimeWithoutADevice) {
  // Counts frames of the world alone, without rendering. The callback writes to locals of this
  // lambda, so it must be done before the return; 120 frames leave room after the end near frame
  // 90.
  auto playSong = [&] {
    std::vector<std::pair<int, SoundCallback::Kind>> told;
    int frame = 0;
    SoundEngine::Post(SoundHash("Play_SFX_Sing_Voice_01"), *girl,
                      {SoundCallback::Marker | SoundCallback::EndOfEvent, &girl->AddComponent<Camera>(),
                       [&](SoundCallback::Kind kind) { told.push_back({frame, kind}); }});
    for (; frame < 120; ++frame) World::Frame(1 / 30.0f);
    return told;
  };
  const auto heard = playSong();
  EXPECT_THAT(heard, testing::ElementsAre(testing::Pair(testing::AllOf(testing::Ge(59), testing::Le(60)), SoundCallback::Marker),
                                          testing::Pair(testing::AllOf(testing::Ge(89), testing::Le(90)), SoundCallback::EndOfEvent)));
  // Without output the same frames must come out exactly, though the check above allows one frame
  // of play.
  SoundEngine::Open(SoundEngine::Output::None);
  EXPECT_EQ(playSong(), heard);
}

}  // namespace
}  // namespace platform
