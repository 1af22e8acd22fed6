#pragma once
// The fireflies that the girl carries. They rest on homes around her, fly a loop now and then, and go wherever a path
// calls them that ranks no lower than the one they are on; then they come home.

#include "core/time/Timer.h"
#include "platform/animation/Animator.h"
#include "save/ComponentSaveGameListener.h"
#include "world/fireflies/FireflyBoid.h"

namespace Talvo {

class FirefliesController : public ComponentSaveGameListener, public IBoidOwner, public Boid::IBoidFinishPathListener {
  COMPONENT(FirefliesController, ComponentSaveGameListener);

 public:
  int GetNumFireflies() const { return static_cast<int>(m_Fireflies.size()); }
  void SetNumFireflies(int count, bool saveGame);      // the oldest go first

  // --- sending them
  bool SendFireflyToPath(FireflyBoid& firefly, IBoidPath& path);         // false: it refuses
  FireflyBoid* SendAvailableFireflyToPath(IBoidPath& path);              // the least busy one; none when all refuse
  FireflyBoid* SendFireflyToPathWithIndex(IBoidPath& path, int index);
  void SendAllAvailableFirefliesToPath(IBoidPath& path, std::vector<Ref<Boid>>& sent);
  void SendAllFirefliesToPath(IBoidPath& path);
  void SendFirelfyHome(FireflyBoid& firefly);
  void SendAllFirefliesHome();
  void RecollectFireflies();                           // they break off what they do, and come home

  // --- new ones
  void PickUpFirefly(const Vector3& position, bool triggerHint, bool saveGame, bool safeSave);
  void PickUpSpawnedFireflies(std::vector<Ref<Boid>> fireflies, bool saveGame);
  void TriggerFirefliesHint();                         // one after the other they show that they are enough

  void ExciteFireflies();
  void ChillFireflies();
  void ResetPositions();                               // all to the girl
  void Teleport(const Vector3& displacement);          // with her

  void AcquireBoid(Boid& boid) override;
  void ReleaseBoid(Boid& boid) override;
  void OnBoidFinishPath(Boid& boid, IBoidPath* path) override;

  void OnEnable() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDisable() override;
  void ResetSection(SectionType section) override;

 protected:
  void ListSaved(SavedFields& saved) override;

 private:
  template <class F>
  void ForEach(F&& f);                                 // which may take them away
  IBoidPath* GetAvailableHome() const;                 // the first one when all are taken; none without homes
  void UpdateLoop();
  void UpdateHint();
  void EndHint();
  void ChillFirefly(int index);

  std::vector<Ref<BoidPath>> m_Homes;
  Ref<BoidPath> m_NewFireflyPath;                      // flown first by one that was picked up
  Ref<BoidPath> m_InputPath;                           // home, while m_HasFireflyInput
  Ref<BoidPath> m_LoopPath;
  Vector2 m_NextLoopMinMaxTime{1, 1};                  // seconds between two draws
  float m_DoLoopProbability = 0.1f;                    // of each
  bool m_HasFireflyInput = false;
  Ref<Animator> m_MagicWaveAnimator;                   // at the end of the hint
  float m_TimeBetweenHints = 0.35f, m_HintsInitialDelay = 1.5f;   // seconds

  std::vector<Ref<FireflyBoid>> m_Fireflies;           // in the order in which they came
  Timer m_NextLoopTimer, m_FirefliesHintTimer;
  bool m_DoFirefliesHint = false;
  int m_HintsToTrigger = 0;                            // the one that shows itself; from the newest down
};

void SetFireflyCountSwitch(int count);                 // what their sounds depend on: 1 to 6

}  // namespace Talvo
