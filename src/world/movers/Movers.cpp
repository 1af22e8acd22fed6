// Small laws of motion for an object of the level.

#include "audio/AudioManager.h"
#include "core/time/Timer.h"
#include "platform/math/Random.h"
#include "platform/system/Clock.h"

namespace Talvo {

// Straight on, for ever or for a time.
class MoveComponent : public Component {
  COMPONENT(MoveComponent, Component);

 public:
  void OnStart() override {
    // Brought to length 1 so that m_Speed alone sets the pace: (3, 4) becomes (0.6, 0.8), and at
    // speed 10 it goes 6 across and 8 up in a second.
    m_Direction = Normalize(m_Direction);
    m_DeactivateTimer.Start(m_TimeToDeactivate);
  }
  void OnUpdate() override {
    Object().Translate(m_Direction * (m_Speed * Utils::DeltaTime));
    if (!m_DeactivateAfterTime || !m_DeactivateTimer.IsElapsed()) return;
    // Posted before the object is switched off, and on another object if one is given.
    AudioManager::Post(m_AudioDeactivateEvent, m_AudioeventTarget ? m_AudioeventTarget.Get() : &Object());
    Object().SetActive(false);
  }

 private:
  Vector3 m_Direction{1, 0, 0};
  float m_Speed = 0;                  // units a second
  bool m_DeactivateAfterTime = false;
  float m_TimeToDeactivate = 1;       // seconds
  AudioEventRef m_AudioDeactivateEvent;
  Ref<SceneObject> m_AudioeventTarget;
  Timer m_DeactivateTimer;
};
FIELDS(MoveComponent, m_Direction, m_Speed, m_DeactivateAfterTime, m_TimeToDeactivate, m_AudioDeactivateEvent,
       m_AudioeventTarget);

// Up or down by a distance, once.
class MoveDown : public Component {
  COMPONENT(MoveDown, Component);

 public:
  void OnStart() override { m_Pos = Position(); }
  void OnUpdate() override {
    m_Delay -= Clock::Delta();
    if (m_Delay > 0 || m_Done) return;
    // The sign of the speed chooses up or down; the displacement counts by its size alone. The
    // last step is not cut short: in steps of -0.4 a displacement of 3 ends after eight of them,
    // at 3.2.
    const float step = m_YSpeed * Clock::Delta();
    m_Pos.y += step;
    m_Displaced += std::fabs(step);
    m_Done = m_Displaced >= std::fabs(m_TargetDisplacement);
    Object().SetPosition(m_Pos);
  }

 private:
  float m_YSpeed = 0;                 // units a second
  float m_TargetDisplacement = 0;
  float m_Delay = 0;                  // seconds
  Vector3 m_Pos;                      // wherever others put the object meanwhile
  float m_Displaced = 0;
  bool m_Done = false;
};
FIELDS(MoveDown, m_YSpeed, m_TargetDisplacement, m_Delay);

// Shifts its object once, counted from where it stands when it starts.
class OffsetObjectAtStart : public Component {
  COMPONENT(OffsetObjectAtStart, Component);

 public:
  void OnStart() override { Object().Translate(offset); }

 private:
  Vector3 offset;
};
FIELDS(OffsetObjectAtStart, offset);

// Throws copies of a template again and again.
class Spawner : public Component {
  COMPONENT(Spawner, Component);

 public:
  // Runs at every enabling, so a spawner switched on again waits its start time anew.
  void OnEnable() override { Wait(startTimeMin, startTimeMax); }
  void OnUpdate() override {
    if (Clock::Time() < lastSpawnTime + nextFiringRate) return;
    SceneObject& spawned = World::Instantiate(*projectilePrefab, Position());
    // A copy made a child is carried along when the spawner moves; otherwise it is left to itself.
    if (spawnAsChildren) spawned.SetParent(&Object());
    Wait(firingRateMin, firingRateMax);
    Log::Info("Spawn!");
  }

 private:
  // Draws a new wait each time, counted from now, so a late frame delays all later copies too.
  // Equal bounds give a steady rhythm.
  void Wait(float shortest, float longest) {
    lastSpawnTime = Clock::Time();
    nextFiringRate = Random::Shared().Range(shortest, longest);
  }

  Ref<SceneObject> projectilePrefab;
  bool spawnAsChildren = true;
  float firingRateMin = 5, firingRateMax = 5;   // seconds between two
  float startTimeMin = 1, startTimeMax = 1;     // seconds before the first
  float lastSpawnTime = 0, nextFiringRate = 0;
};
FIELDS(Spawner, projectilePrefab, spawnAsChildren, firingRateMin, firingRateMax, startTimeMin, startTimeMax);

}  // namespace Talvo
