// An earlier song: sources with a radius of their own, and things that appear for a time. They are not connected.

#include "character/sing/SingManager.h"
#include "core/time/Timer.h"
#include "platform/drawing/Material.h"
#include "platform/drawing/Renderer.h"
#include "platform/physics/Collider.h"

namespace Talvo {

// Sings from an object.
class PrototypeSingAction {
 public:
  // The settings are copied, so later changes to the source do not reach a song under way. A
  // positive initialTime starts the song partway through its growth.
  void Start(const SingActionSettings& settings, SceneObject& parent, float initialTime = 0) {
    m_CurrentSettings = settings;
    m_Parent = &parent;
    m_Timer.Start(settings.TimeToReachRadius, initialTime);
  }
  void Stop() { m_Timer.Stop(); }
  bool IsActive() const { return m_Timer.IsStarted(); }

  Vector2 GetSingCenter() const {                // above its feet
    if (!m_Parent) return {};
    // The sign of the vertical scale keeps the point on the head's side: a parent turned over with
    // a scale of -2 sings from one unit below its position, not two.
    return Vector2(m_Parent->Position()) + Vector2(0, Sign(m_Parent->WorldScale().y));
  }
  float GetSingRadius() const {
    return m_CurrentSettings.Radius * m_CurrentSettings.RadiusCurve.Evaluate(m_Timer.GetProgressRatio());
  }
  float GetSingSqrRadius() const { return GetSingRadius() * GetSingRadius(); }
  float GetSingElapsedTime() const { return m_Timer.GetElapsedTime(); }

 private:
  SingActionSettings m_CurrentSettings;
  Ref<SceneObject> m_Parent;
  Timer m_Timer;
};

// Joins several songs into one measure of coverage. It shares ownership of the actions, and one
// counts from AddSingAction until RemoveSingAction; IsActive() is not asked.
class PrototypeSingActionsManager : public Component {
  COMPONENT(PrototypeSingActionsManager, Component);

 public:
  void AddSingAction(std::shared_ptr<PrototypeSingAction> action) { m_Actions.push_back(std::move(action)); }
  void RemoveSingAction(const std::shared_ptr<PrototypeSingAction>& action) { std::erase(m_Actions, action); }

  float GetPercentageCovered(const std::vector<Vector2>& points) const {   // 0..1, by all of them together
    if (points.empty()) return 0;
    const auto covered = std::count_if(points.begin(), points.end(), [&](Vector2 point) {
      // A point counts once, however many circles hold it. Of four points, if one song reaches the
      // first two and another the second and third, three are covered and the result is 0.75.
      return std::any_of(m_Actions.begin(), m_Actions.end(), [&](const auto& action) {
        return LengthSquared(point - action->GetSingCenter()) < action->GetSingSqrRadius();
      });
    });
    return static_cast<float>(covered) / static_cast<float>(points.size());
  }
  // The first action added speaks for all of them; the others have no say in this radius.
  float GetRadius() const { return m_Actions.empty() ? 0 : m_Actions.front()->GetSingRadius(); }

 private:
  std::vector<std::shared_ptr<PrototypeSingAction>> m_Actions;
};
FIELDS(PrototypeSingActionsManager);

// Sings for as long as it is enabled. Each enabling copies the settings again and starts the
// growth from zero.
class PrototypeSingBooster : public Component {
  COMPONENT(PrototypeSingBooster, Component);

 public:
  void OnEnable() override { m_SingAction.Start(SingSettings, Object()); }
  void OnDisable() override { m_SingAction.Stop(); }

 private:
  SingActionSettings SingSettings;
  PrototypeSingAction m_SingAction;
};
FIELDS(PrototypeSingBooster, SingSettings);

// Its children appear and disappear.
class PrototypeSingColorComponent : public Component {
  COMPONENT(PrototypeSingColorComponent, Component);

 public:
  // None is the state at rest: OnUpdate does nothing in it, and it takes a call to SwitchToAppear
  // to get out.
  NESTED_ENUM_TABLE(State, None = 0, Appearing = 1, Disappearing = 2, Revealed = 3);

  bool IsDiscovered = false;
  bool IsAffectedBySing() const { return m_PercentageCovered > 0; }
  bool IsCompletelyRevealed() const {
    return m_State == State::Revealed && (!NeedsToBeCoveredCompletely || m_PercentageCovered >= 1);
  }

  void OnStart() override {
    static const int ColorId = PropertyId("_Color");
    m_SelfCollider = Object().GetInChildren<Collider>();
    Object().VisitChildren<Renderer>(true, [&](Renderer& renderer) {
      // Only renderers whose first material has the colour property are kept, which is why
      // SetAlpha can read and write that colour without asking again.
      if (renderer.materials.empty() || !renderer.materials[0] || !renderer.materials[0]->Has(ColorId)) return;
      m_AllMaterials.push_back({&renderer, renderer.GetMaterial().GetColor(ColorId).a});
    });
    // Toggled children keep the states level data gave them. Hiding them here would not switch
    // them off but flip each one.
    if (!ToggleActive) {
      SetAlpha(0);
      SetChildrenActive(false);
    }
    // The points are fixed in world space at this moment and do not follow the object if it moves
    // later.
    TakePoints();
  }

  void OnUpdate() override {
    UpdatePercentageCovered();
    switch (m_State) {
      case State::None: return;
      case State::Revealed:
        if (ToggleActive) m_WasAffectedBySing = false;
        if (CanDisappear) SwitchToDisappear();
        return;
      case State::Disappearing:
        // The last step goes through Vanish rather than one more SetAlpha, so the children are
        // also switched off and the state returns to None.
        if (m_DisappearTimer.IsElapsed()) Vanish();
        else SetAlpha(m_DisappearTimer.GetInverseProgressRatio());
        return;
      case State::Appearing:
        if (!NeedsToBeCoveredCompletely && m_AppearTimer.IsElapsed()) Reveal();
        else SwitchToDisappear();
        return;
    }
  }

  void SwitchToAppear() {
    // The children go on before any fade, as a fade on inactive objects would not be seen.
    SetChildrenActive(true);
    // A time of zero reveals within this call, unless complete cover is asked for: then Appearing
    // is entered even with no time to wait.
    if (TimeToAppear != 0 || NeedsToBeCoveredCompletely) {
      m_State = State::Appearing;
      m_AppearTimer.Start(TimeToAppear * (m_DisappearTimer.IsStarted() ? m_DisappearTimer.GetInverseProgressRatio() : 1));
    } else {
      Reveal();
    }
    m_DisappearTimer.Stop();
  }
  void SwitchToDisappear() {
    if (TimeToDisappear != 0) {
      m_State = State::Disappearing;
      // An appearance cut short takes only its share of the time to go. Stopped halfway, with the
      // default of 3 seconds, it has 1.5 left; without a running appearance it takes the whole 3.
      m_DisappearTimer.Start(TimeToDisappear * (m_AppearTimer.IsStarted() ? m_AppearTimer.GetProgressRatio() : 1));
    } else {
      Vanish();
    }
    // Stopped last, because the length of the disappearance is worked out from its progress.
    m_AppearTimer.Stop();
  }

 private:
  struct Part {
    Ref<Renderer> renderer;
    float initialAlpha;
  };

  void UpdatePercentageCovered() { m_PercentageCovered = 0; }   // nobody sings to it
  void Reveal() {
    m_State = State::Revealed;
    SetAlpha(1);
  }
  void Vanish() {
    m_State = State::None;
    SetAlpha(0);
    SetChildrenActive(false);
  }
  void SetAlpha(float alpha) {
    static const int ColorId = PropertyId("_Color");
    for (Part& part : m_AllMaterials) {
      if (!part.renderer) continue;
      Material& material = part.renderer->GetMaterial();
      // The argument is a place between the two limits, not the final alpha. With limits of 0.2
      // and 0.8, an argument of 0.5 writes 0.5 and an argument of 0 writes 0.2.
      material.SetColor(ColorId, material.GetColor(ColorId).WithAlpha(MinAlpha + (MaxAlpha - MinAlpha) * alpha));
    }
  }
  void SetChildrenActive(bool active) {
    // When toggling, the argument is ignored and each child takes the opposite of its present
    // state. Appearing flips them once and Vanish flips them back, so the calls have to come in
    // pairs.
    for (SceneObject* child : Object().Children()) child->SetActive(ToggleActive ? !child->ActiveInHierarchy() : active);
  }

  void TakePoints() {
    // Without a collider the object's own position is the single point.
    if (!m_SelfCollider) return m_Points.push_back(Vector2(Position()));
    auto add = [&](Vector2 local) {
      m_Points.push_back(Vector2(m_SelfCollider->Object().TransformPoint(Vector3(m_SelfCollider->Offset() + local))));
    };
    if (auto* box = dynamic_cast<BoxCollider*>(m_SelfCollider.Get())) {
      const Vector2 half = box->Size() * 0.5f;
      // The signs pick the corners, going round the box: a size of 4 by 2 gives (-2, -1), (2, -1),
      // (2, 1) and (-2, 1) before the offset and transform.
      for (Vector2 corner : {Vector2(-1, -1), Vector2(1, -1), Vector2(1, 1), Vector2(-1, 1)})
        add({half.x * corner.x, half.y * corner.y});
    } else if (auto* polygon = dynamic_cast<PolygonCollider*>(m_SelfCollider.Get())) {
      for (const auto& path : polygon->Paths()) std::for_each(path.begin(), path.end(), add);
    } else if (auto* edge = dynamic_cast<EdgeCollider*>(m_SelfCollider.Get())) {
      std::for_each(edge->Points().begin(), edge->Points().end(), add);
    } else if (auto* circle = dynamic_cast<CircleCollider*>(m_SelfCollider.Get())) {
      // World bounds already include the offset and the transform, so the circle does not go
      // through add.
      const Bounds bounds = circle->WorldBounds();
      for (int i = 0; i <= 15; ++i) {
        const float angle = 2 * Pi * static_cast<float>(i) / 15;
        // Sine for x and cosine for y start at the top and go clockwise: an angle of 0 gives (0,
        // 1).
        m_Points.push_back((bounds.min + bounds.max) * 0.5f + Vector2(std::sin(angle), std::cos(angle)) * circle->Radius());
      }
    }
  }

  bool ToggleActive = false;                     // its children change places with each other
  bool NeedsToBeCoveredCompletely = false, CanDisappear = false;
  float TimeToDisappear = 3, TimeToAppear = 2;   // seconds
  float MinAlpha = 0, MaxAlpha = 1;
  Timer m_DisappearTimer, m_AppearTimer;
  Ref<Collider> m_SelfCollider;
  bool m_WasAffectedBySing = false;
  float m_PercentageCovered = 0;
  std::vector<Part> m_AllMaterials;
  std::vector<Vector2> m_Points;                 // to be covered
  State m_State = State::None;
};
FIELDS(PrototypeSingColorComponent, ToggleActive, NeedsToBeCoveredCompletely, CanDisappear, TimeToDisappear,
       TimeToAppear, MinAlpha, MaxAlpha);

}  // namespace Talvo
