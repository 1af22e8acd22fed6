#pragma once
// The power of her song: round waves that grow while she sings, and reveal what they cover.

#include <span>

#include "character/sing/VisualSingObject.h"
#include "core/time/Timer.h"
#include "core/triggers/CharacterTrigger.h"
#include "platform/math/Curve.h"

namespace Talvo {

class BaseSingColorComponent;

struct SingActionSettings {
  Curve RadiusCurve;                // part of the radius by the progress of its growth
  float TimeToReachRadius = 2.5f;   // seconds
  float Radius = 9;                 // units
  float TimeToDisappear = 0.65f;    // seconds
  Curve DisappearRadiusCurve;       // part of the last radius by what is left of its end
  // Nothing reads these.
  std::uint32_t SingLayer = 0;
  RECORD(SingActionSettings);
};

// A place whose objects hear her while she is inside.
class SingColorComponentCluster : public MainCharacterTrigger {
  COMPONENT(SingColorComponentCluster, MainCharacterTrigger);

 public:
  std::vector<Ref<BaseSingColorComponent>> SingableObjects;   // left out in level data: all of the level

  void OnLoad() override;

 protected:
  void OnEnterTrigger(SceneObject& object) override;
  void OnExitTrigger(SceneObject& object) override;
};

// One wave: it grows, keeps its radius as long as she holds on, and shrinks.
class SingAction {
 public:
  using SingableObjects = std::span<const Ref<BaseSingColorComponent>>;

  void Start(std::shared_ptr<const SingActionSettings> settings, VisualSingObject* visual);
  void Stop();                                       // begins to shrink
  void Hide() { m_IsShown = false; }                 // the circle shows a newer wave now
  void Update(SingableObjects objects);
  bool IsActive() const { return m_State != State::None; }
  float GetSingRadius() const;
  Vector2 GetSingCenter() const;

 private:
  enum class State { None, Growing, Shrinking };

  VisualSingObject* Circle() const { return m_IsShown ? m_VisualSingObject.Get() : nullptr; }
  void UpdateSingingObjects(SingableObjects objects) const;
  void StopSinging(SingableObjects objects);

  std::shared_ptr<const SingActionSettings> m_CurrentSettings;
  Ref<VisualSingObject> m_VisualSingObject;
  Timer m_Timer;
  State m_State = State::None;
  float m_DisappearStartRadius = 0;
  bool m_IsShown = false;
};

// Uses its waves in turn, so that one may still shrink while the next one grows.
class SingManager : public Component {
  COMPONENT(SingManager, Component);

 public:
  static constexpr int MAX_SING_ACTIONS = 3;

  void StartSinging(std::shared_ptr<const SingActionSettings> settings, VisualSingObject* visual);
  void StopSinging();
  SingAction::SingableObjects GetCurrentSingableObjects() const;   // those of the place that she is in

  void OnEnterSingColorComponentCluster(SingColorComponentCluster& cluster) { m_CurrentCluster = &cluster; }
  void OnExitSingColorComponentCluster() { m_CurrentCluster = nullptr; }

  void OnUpdate() override;

 private:
  std::array<SingAction, MAX_SING_ACTIONS> m_Actions;
  std::size_t m_CurrentAction = 0;
  Ref<SingColorComponentCluster> m_CurrentCluster;
};

}  // namespace Talvo
