/*
 * Loads a small level in which a moth flies along paths of targets, steps the world a tenth of a
 * second at a time and checks what the moth and its listeners report. Load must come first,
 * because it fills the pointers that the tests read and registers the watcher with the moth. The
 * moth notes its target indices itself, while the watcher counts finishes, arrivals, interruptions
 * and the end of the moth. At one unit a second, distances between targets read directly as
 * seconds to wait.
 */
#include "core/boids/Boid.h"

#include "LoadLevel.h"

namespace Talvo {
namespace {

// Flies straight at 1 unit a second.
class Moth : public Boid {
  COMPONENT(Moth, Boid);

 public:
  std::vector<int> visited;

 protected:
  void UpdateMovement() override {
    SetPosition(MoveTowards(m_Position, CurrentTarget()->Position(), Utils::DeltaTime));
  }
  void OnNewTargetPathIdx() override { visited.push_back(TargetPathIdx()); }
};
FIELDS(Moth);

class Watcher : public Component,
                public Boid::IBoidFinishPathListener,
                public Boid::IBoidReachTargetListener,
                public Boid::IBoidInterruptListener,
                public Boid::IBoidDestroyListener {
  COMPONENT(Watcher, Component);

 public:
  int reached = 0, interrupted = 0, destroyed = 0;
  std::vector<IBoidPath*> finished;
  std::function<void()> onReach;

  void OnBoidFinishPath(Boid&, IBoidPath* path) override { finished.push_back(path); }
  void OnBoidReachTarget() override {
    ++reached;
    if (onReach) onReach();
  }
  void OnBoidInterruptPath() override { ++interrupted; }
  void OnBoidDestroy(Boid&) override { ++destroyed; }
};
FIELDS(Watcher);

class BoidTest : public testing::Test {
 protected:
  // Paths over the same three targets, one unit apart.
  void Load(const std::string& path, const std::string& target = "") {
    // Both arguments are bare JSON members without braces or a leading comma: path goes into the
    // BoidPath of Path, target into the BoidTarget of t1, t2 and t3, which lie at x = 1, 2 and 3.
    std::string targets;
    for (int i = 1; i <= 3; ++i)
      targets += R"({"name": "Target", "id": "t)" + std::to_string(i) + R"(", "position": [)" + std::to_string(i) +
                 R"(, 0], "components": [{"type": "BoidTarget")" + (target.empty() ? "" : ", " + target) + "}]},";
    LoadLevel("[" + targets + R"({"name": "Next", "id": "next", "components": [{"type": "BoidPath",
                "m_Targets": ["#t1"]}]},
        {"name": "Path", "id": "path", "components": [{"type": "BoidPath", "m_Targets": ["#t1", "#t2", "#t3"])" +
              (path.empty() ? "" : ", " + path) + R"(}]},
        {"name": "Moth", "components": [{"type": "Moth", "InitialPath": "#path"}],
         "children": [{"name": "Wings", "components": [{"type": "SpriteRenderer", "sortingOrder": 7}]}]}])");
    moth = World::Find<Moth>();
    this->path = World::FindByName("Path")->GetComponent<BoidPath>();
    next = World::FindByName("Next")->GetComponent<BoidPath>();
    watcher = &World::Create("Watcher").AddComponent<Watcher>();
    moth->ListenFinishPath(*watcher);
    moth->ListenReachTarget(*watcher);
    moth->ListenInterrupt(*watcher);
    moth->ListenDestroy(*watcher);
  }
  void Wait(float seconds) {
    // Rounding keeps a float error from costing a frame: 0.3 seconds make 3 frames. DeltaTime is
    // set before the frame, as UpdateMovement reads it there.
    for (int i = RoundToInt(seconds * 10); i > 0; --i) {
      Utils::DeltaTime = 0.1f;
      Utils::Time += 0.1f;
      World::Frame(0.1f);
    }
  }

  Moth* moth = nullptr;
  BoidPath *path = nullptr, *next = nullptr;
  Watcher* watcher = nullptr;
};

TEST_F(BoidTest, VisitsTargetsInTheOrderOfItsPath) {
  struct Case {
    const char* path;
    std::vector<int> visited;
    bool finishes;
  };
  // With one extra loop the index runs on, so 3 to 5 are the same three targets again. A path that
  // loops forever goes back to 0 instead, whatever its loop count.
  const Case cases[] = {
      {"", {0, 1, 2, 0}, true},   // the last one is that of no path
      {R"("m_LoopCount": 1)", {0, 1, 2, 3, 4, 5, 0}, true},
      {R"("m_LoopForever": true, "m_LoopCount": 5)", {0, 1, 2, 0, 1, 2, 0, 1}, false},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.path);
    Load(c.path);
    Wait(11);
    // std::equal gets no end for the second range, so a shorter record would be read past its end.
    // A longer one is fine, as the endless path goes on adding.
    ASSERT_GE(moth->visited.size(), c.visited.size());
    EXPECT_TRUE(std::equal(c.visited.begin(), c.visited.end(), moth->visited.begin()));
    EXPECT_EQ(!moth->TargetPath(), c.finishes);
    EXPECT_EQ(path->IsAvailable, c.finishes);
    EXPECT_EQ(watcher->finished.size(), c.finishes ? 1 : 0);
    EXPECT_EQ(watcher->interrupted, 0);
  }

  Load(R"("m_RandomNextTarget": true)");
  Wait(30);
  EXPECT_GT(moth->visited.size(), 10u);
  EXPECT_EQ(std::adjacent_find(moth->visited.begin(), moth->visited.end()), moth->visited.end());

  DynamicBoidPath dynamic({{{1, 0}, {}}, {{2, 0}, {}}});
  dynamic.SetRandomNextTarget(true);
  EXPECT_EQ(dynamic.GetNextTargetIdx(0), 1);
  EXPECT_EQ(dynamic.GetNextTargetIdx(1), -1);
}

TEST_F(BoidTest, GoesOnToTheNextPath) {
  Load(R"("m_NextPath": "#next")");
  moth->FinishPath();   // called away
  // FinishPath counts as an interruption as well as a finish; the next path, which ends by itself
  // at t1, adds just a finish.
  EXPECT_EQ(watcher->interrupted, 1);
  EXPECT_EQ(watcher->finished, std::vector<IBoidPath*>{path});
  EXPECT_EQ(moth->TargetPath(), next);
  EXPECT_FALSE(next->IsAvailable);
  Wait(1.5f);
  EXPECT_EQ(watcher->finished.size(), 2u);
  EXPECT_EQ(watcher->interrupted, 1);
  Wait(1);              // has nothing to do
  EXPECT_EQ(moth->CurrentState(), Boid::State::Idle);
}

TEST_F(BoidTest, WaitsAtTargets) {
  Load("", R"("m_WaitTime": 1, "m_ChangeRenderSorting": true, "m_SortingOrder": 3)");
  // t1 is reached after 1 second and held until 2, so 1.5 falls into the wait and 2.5 on the way
  // to t2.
  Wait(1.5f);
  EXPECT_EQ(moth->CurrentState(), Boid::State::Waiting);
  EXPECT_EQ(moth->TargetPathIdx(), 0);
  EXPECT_EQ(moth->VisualRender()->sortingOrder, 3);
  Wait(1);
  EXPECT_EQ(moth->TargetPathIdx(), 1);
  moth->SetTargetPath(nullptr);
  EXPECT_EQ(moth->VisualRender()->sortingOrder, 7);

  // A target that is waited at forever is followed when it moves.
  DynamicBoidPath dynamic({{{5, 0}, {}}});
  dynamic.Targets[0].SetWaitForever(true);
  moth->SetTargetPath(&dynamic);
  Wait(6);
  EXPECT_EQ(moth->CurrentState(), Boid::State::Waiting);
  const int reached = watcher->reached;
  dynamic.Targets[0].SetPosition({5, 1});
  Wait(1.5f);
  EXPECT_EQ(moth->Position(), Vector3(5, 1));
  EXPECT_EQ(watcher->reached, reached + 1);
}

TEST_F(BoidTest, LosesItsPathWithoutHarm) {
  Load("");
  {
    DynamicBoidPath gone({{{9, 0}, {}}}), empty;
    moth->SetTargetPath(&empty);
    Wait(0.2f);
    // Both paths die at the closing brace while the moth is still on its way to this one, so it
    // must drop the pointer by itself.
    moth->SetTargetPath(&gone);
  }
  Wait(0.2f);
  EXPECT_EQ(moth->TargetPath(), nullptr);

  // Clears the path from inside the moth's own arrival notice, so the moth must cope with having
  // no target when the callback returns. A count of 1 shows that it did not go on to t2.
  watcher->onReach = [this] { moth->SetTargetPath(nullptr); };
  moth->SetTargetPath(path);
  Wait(2);
  EXPECT_EQ(moth->TargetPath(), nullptr);
  EXPECT_EQ(watcher->reached, 1);
}

TEST_F(BoidTest, EndsWithItsPath) {
  Load(R"("m_DeactivateBoidOnFinish": true)");
  Wait(3.5f);
  EXPECT_FALSE(moth->Object().ActiveSelf());
  Load(R"("m_DestroyBoidOnFinish": true)");
  Wait(3.5f);
  EXPECT_EQ(watcher->destroyed, 1);
  // moth dangles from here on; the watcher sits on its own object and can still be read.
  EXPECT_EQ(World::Find<Moth>(), nullptr);
}

TEST_F(BoidTest, ShowsAndHides) {
  Load("");
  Transform& wings = *moth->Object().Child("Wings");
  moth->Hide(0.5f);
  EXPECT_FALSE(moth->IsVisible());
  Wait(0.3f);
  EXPECT_LT(wings.LocalScale().x, 1);
  // Has to cancel the running Hide, which would otherwise switch the object off during the second
  // that follows.
  moth->Show(0);        // in the middle of it
  Wait(1);
  EXPECT_EQ(wings.LocalScale().x, 1);
  EXPECT_TRUE(moth->IsVisible() && moth->Object().ActiveSelf());
  moth->Hide(0.5f);
  Wait(1);
  EXPECT_FALSE(moth->Object().ActiveSelf());
  moth->Show(0.5f);
  EXPECT_EQ(wings.LocalScale().x, 0);
  Wait(1);
  EXPECT_EQ(wings.LocalScale().x, 1);
}

}  // namespace
}  // namespace Talvo
