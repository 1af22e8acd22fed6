// Clips of cutscenes.

#include "../world/VisitorTest.h"
#include "platform/animation/Timeline.h"
#include "platform/drawing/Renderer.h"
#include "presentation/camera/CameraController.h"

namespace Talvo {
namespace {

// Loads a small level with a veil, a group that holds it, a lamp and a timeline that waits for
// Play, then checks what clips do to them over time. Start takes the JSON of the tracks and sets
// the timeline and veil pointers anew, so it has to come before Play or Alpha, and a second Start
// in one test replaces what the first one found.
struct TimelineTest : VisitorTest {
  void Start(const std::string& tracks) {
    VisitorTest::Start(R"({"name": "Veil", "id": "veil", "components": [{"type": "SpriteRenderer"}]},
        {"name": "Group", "id": "group", "components": [{"type": "SpriteRendererComponentGroup", "Elements": ["#veil"]}]},
        {"name": "Lamp", "id": "lamp"},
        {"name": "Scene", "components": [{"type": "Timeline", "playOnStart": false,
          "references": [{"name": "lamp", "object": "#lamp"}], "tracks": [)" + tracks + "]}]}");
    timeline = World::Find<Timeline>();
    veil = World::FindByName("Veil")->GetComponent<SpriteRenderer>();
  }
  // Fades are looked up in the renderer's property block, because they do not show in veil->color.
  float Alpha() const {
    MaterialPropertyBlock block;
    veil->GetBlock(block);
    return block.GetFloat(PropertyId("_InstanceAlpha"));
  }
  Timeline* timeline = nullptr;
  SpriteRenderer* veil = nullptr;
};

}  // namespace

TEST_F(TimelineTest, LooksChangeWithTheTimeAndStay) {
  Start(R"({"type": "FadeEventTrack", "clips": [{"type": "FadeEventClip", "start": 0.5, "Target": "#veil"},
             {"type": "TintSpriteEventClip", "duration": 1, "Targets": "#group"}]},
           {"type": "ActivationTrack", "clips": [{"type": "ActivationClip", "start": 1, "target": {"exposed": "lamp"}}]})");
  timeline->Play();
  Wait(1);
  // The fade began at 0.5 s and has now run for half a second, so half of the alpha is left.
  EXPECT_NEAR(Alpha(), 0.5f, 0.05f);
  Wait(0.1f);
  // The tint names the group, yet the veil inside it is coloured, and it stays so after the clip's
  // one second.
  EXPECT_EQ(veil->color.g, 0);
  EXPECT_TRUE(Named("Lamp"));
  Wait(1);
  EXPECT_TRUE(timeline->HasEnded());
  EXPECT_EQ(Alpha(), 0);
  EXPECT_FALSE(Named("Lamp"));

  Start(R"({"type": "FadeEventTrack", "clips": [{"type": "FadeEventClip", "TargetAlpha": 0.3, "Target": "#veil"}]})");
  timeline->initialTime = 5;   // seen before
  timeline->Play();
  Wait(0.02f);
  // An exact 0.3 after 0.02 s means the clip's result was set at once and not faded in.
  EXPECT_EQ(Alpha(), 0.3f);
}

TEST_F(TimelineTest, TheCameraIsLentToAClip) {
  Start(R"({"type": "CameraControllerEventTrack", "clips": [{"type": "CameraControllerEventClip", "Target": "#veil",
             "Settings": {"Priority": 1}}]})");
  const auto priority = [] { return MainManager::MainCamera()->GetCurrentSettings()->Priority; };
  const int before = priority();
  timeline->Play();
  Wait(0.5f);
  EXPECT_EQ(priority(), 1);
  // A paused timeline keeps its hold on the camera and does not run out; Stop is what gives the
  // old settings back.
  timeline->Pause();
  Wait(2);
  EXPECT_FALSE(timeline->HasEnded());
  timeline->Stop();
  EXPECT_EQ(priority(), before);
}

}  // namespace Talvo
