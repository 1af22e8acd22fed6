#pragma once
// Paths for boids: rows of targets, placed in a level (BoidPath) or made in code (DynamicBoidPath).

#include <vector>

#include "core/Game.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

// Who sends a boid to another path refuses one that ranks lower than its current path.
ENUM_TABLE(BoidPathPriority, Default = 0, ScriptLow = 40, Script = 50, ScriptHigh = 60, Input = 100, GameplayLow = 140,
           Gameplay = 150, GameplayHigh = 160, Cinematic = 200);

class IBoidTarget {
 public:
  virtual ~IBoidTarget() = default;
  virtual Vector3 Position() const = 0;   // in the world; it may move
  virtual Quaternion Rotation() const = 0;
  virtual Vector3 Scale() const = 0;

  // On the way to it
  bool ChangeSpeed() const { return m_ChangeSpeed; }   // to Speed
  float Speed() const { return m_Speed; }
  bool DisableRandomness() const { return m_DisableRandomness; }
  bool DisableVisualNoise() const { return m_DisableVisualNoise; }
  // There
  float ReachDistance() const { return m_ReachDistance; }
  bool Accurate() const { return m_Accurate; }         // the boid is put exactly onto it
  bool ChangeRenderSorting() const { return m_ChangeRenderSorting; }
  SortingLayer SortingLayerId() const { return m_SortingLayerId; }
  int SortingOrder() const { return m_SortingOrder; }
  float WaitTime() const { return m_WaitTime; }        // seconds
  bool WaitForever() const { return m_WaitForever; }   // until another path is given, or the target moves away
  bool IsStop() const { return m_WaitForever || m_WaitTime > 0; }

 protected:
  bool m_ChangeRenderSorting = false;
  SortingLayer m_SortingLayerId = SortingLayer::Default;
  int m_SortingOrder = 0;
  float m_WaitTime = 0;
  bool m_WaitForever = false;
  bool m_DisableVisualNoise = false;
  bool m_Accurate = false;
  float m_ReachDistance = 0.001f;
  bool m_ChangeSpeed = false;
  float m_Speed = 0;
  bool m_DisableRandomness = false;
};

class IBoidPath {
 public:
  bool IsAvailable = true;   // no boid took it last; one flag, however many boids are on it

  virtual ~IBoidPath() = default;
  virtual int NumTargets() const = 0;
  virtual IBoidTarget* GetTarget(int targetIdx) const = 0;   // round after round; none on an empty path
  virtual int GetNextTargetIdx(int currentTargetIdx) const;  // -1: the path is finished
  virtual IBoidPath* NextPath() const = 0;                   // taken when this one is finished

  int LoopCount() const { return m_LoopCount; }              // rounds after the first
  bool LoopForever() const { return m_LoopForever; }
  bool StartsOnRandomTarget() const { return m_StartsOnRandomTarget; }
  bool RandomNextTarget() const { return m_RandomNextTarget; }
  bool AddTargetMovement() const { return m_AddTargetMovement; }   // targets that move carry the boid along
  bool PlaySoundOnChangingTarget() const { return m_PlaySoundOnChangingTarget; }
  bool RestoreRenderSortingOnFinish() const { return m_RestoreRenderSortingOnFinish; }
  bool DestroyBoidOnFinish() const { return m_DestroyBoidOnFinish; }
  bool DactivateBoidOnFinish() const { return m_DeactivateBoidOnFinish; }
  BoidPathPriority PathPriority() const { return m_Priority; }

 protected:
  int m_LoopCount = 0;
  bool m_LoopForever = false;
  bool m_StartsOnRandomTarget = false;
  bool m_RandomNextTarget = false;
  bool m_RestoreRenderSortingOnFinish = true;
  bool m_DestroyBoidOnFinish = false;
  bool m_DeactivateBoidOnFinish = false;
  bool m_AddTargetMovement = false;
  bool m_PlaySoundOnChangingTarget = false;
  BoidPathPriority m_Priority = BoidPathPriority::Script;
};

// --- in a level --------------------------------------------------------------------------------------------------

class BoidTarget : public Component, public IBoidTarget {
  COMPONENT(BoidTarget, Component);

 public:
  Vector3 Position() const override { return Pose().Position(); }
  Quaternion Rotation() const override { return Pose().Rotation(); }
  Vector3 Scale() const override { return Pose().WorldScale(); }

 private:
  const SceneObject& Pose() const { return m_Transform ? *m_Transform : Object(); }
  Ref<SceneObject> m_Transform;   // left out in level data: its own object
};

class BoidPath : public Component, public IBoidPath {
  COMPONENT(BoidPath, Component);

 public:
  int NumTargets() const override { return static_cast<int>(m_Targets.size()); }
  IBoidTarget* GetTarget(int targetIdx) const override;
  int GetNextTargetIdx(int currentTargetIdx) const override;   // at random it never finishes
  IBoidPath* NextPath() const override { return m_NextPath; }

  void OnLoad() override;

 private:
  std::vector<Ref<BoidTarget>> m_Targets;   // left out in level data: its children
  Ref<BoidPath> m_NextPath;
};

class BoidPathCollection : public Component {
  COMPONENT(BoidPathCollection, Component);

 public:
  std::vector<Ref<BoidPath>> Paths;
};

// --- in code -----------------------------------------------------------------------------------------------------

class DynamicBoidTarget : public IBoidTarget {
 public:
  DynamicBoidTarget(const Vector3& position, const Quaternion& rotation) : m_Position(position), m_Rotation(rotation) {}

  Vector3 Position() const override { return m_Position; }
  Quaternion Rotation() const override { return m_Rotation; }
  Vector3 Scale() const override { return m_Scale; }
  void SetPosition(const Vector3& position) { m_Position = position; }
  void SetWaitForever(bool wait) { m_WaitForever = wait; }
  void SetReachDistance(float distance) { m_ReachDistance = distance; }

 private:
  Vector3 m_Position;
  Quaternion m_Rotation;
  Vector3 m_Scale{1, 1, 1};
};

// Boids lose it when it is destroyed. Its targets always follow in order.
class DynamicBoidPath : public Entity, public IBoidPath {
 public:
  std::vector<DynamicBoidTarget> Targets;

  DynamicBoidPath() = default;
  explicit DynamicBoidPath(std::vector<DynamicBoidTarget> targets) : Targets(std::move(targets)) {}

  int NumTargets() const override { return static_cast<int>(Targets.size()); }
  IBoidTarget* GetTarget(int targetIdx) const override;
  IBoidPath* NextPath() const override { return m_NextPath; }
  void SetLoopForever(bool loop) { m_LoopForever = loop; }
  void SetStartsOnRandomTarget(bool random) { m_StartsOnRandomTarget = random; }
  void SetRandomNextTarget(bool random) { m_RandomNextTarget = random; }

 private:
  Ref<DynamicBoidPath> m_NextPath;
};

}  // namespace Talvo
