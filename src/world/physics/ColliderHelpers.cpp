// Components that set up or switch the colliders and bodies of others.

#include "character/MainCharacterStateSelection.h"
#include "core/GameLayers.h"
#include "core/lines/CustomEdgeCollider.h"
#include "core/triggers/CharacterTrigger.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/Renderer.h"
#include "platform/physics/RigidBody.h"

namespace Talvo {

// On a turning wheel: its children carry the girl only at some of their angles.
class CollisionTogglerByRotation : public Component {
  COMPONENT(CollisionTogglerByRotation, Component);

 public:
  void OnUpdate() override {
    for (SceneObject* child : Object().Children()) {
      const float angle = child->Rotation().AngleZ();
      const bool first = angle >= range1start && angle <= range1end;
      const bool second = !first && angle >= range2start && angle <= range2end;
      EnableCollisions(*child, first || second);
      EnableTriggers(*child, second);
    }
  }

  static void EnableCollisions(SceneObject& child, bool enable) {
    auto* line = child.GetComponent<CustomEdgeCollider>();
    auto* edge = child.GetComponent<EdgeCollider>();
    if (!line || !edge) return;
    line->SetEnabled(enable);
    edge->SetEnabled(enable);
    const Vector3 scale{1, enable ? 0.5f : 1, 1};
    if (child.LocalScale() != scale) child.SetLocalScale(scale);
  }
  static void EnableTriggers(SceneObject& child, bool enable) {
    for (SceneObject* trigger : child.Children())
      if (BoxCollider* box = trigger->GetComponent<BoxCollider>(); box && trigger->Layer() == CharacterTriggerLayer)
        box->SetEnabled(enable);
  }

 private:
  float range1start = 135, range1end = 225;   // degrees of the world: solid
  float range2start = 315, range2end = 405;   // solid, with the triggers below on
};
FIELDS(CollisionTogglerByRotation, range1start, range1end, range2start, range2end);

// Gives its object a trigger volume around all that is drawn below it.
class FitColliderToChildren : public Component {
  COMPONENT(FitColliderToChildren, Component);

 public:
  void OnStart() override { FitCollider(Object()); }
  void FitCollider(SceneObject& object) {
    Collider* collider = object.GetComponent<Collider>();
    const bool mayChange = !collider || changeExistingCollider;
    if (!collider) collider = &object.AddComponent<BoxCollider>();
    collider->SetTrigger(true);
    auto* box = dynamic_cast<BoxCollider*>(collider);
    if (!box || !mayChange) return;

    std::optional<Bounds3> bounds;
    object.VisitChildren<Renderer>(false, [&](Renderer& renderer) {
      if (!Counts(renderer)) return;
      const Bounds3 part = renderer.WorldBounds();
      if (!bounds) bounds = part;
      bounds->Add(part.min);
      bounds->Add(part.max);
    });
    const Vector3& scale = Object().LocalScale();
    auto unscale = [&](Vector2 v) { return Vector2(scale.x ? v.x / scale.x : v.x, scale.y ? v.y / scale.y : v.y); };
    const Vector2 min(bounds ? bounds->min : object.Position()), max(bounds ? bounds->max : object.Position());
    box->SetOffset(unscale((min + max) / 2 - Vector2(object.Position())));
    box->SetSize(bounds ? unscale(max - min + offset) : offset);
  }

 private:
  // Scenery that nobody touches does not count, unless it is asked for.
  bool Counts(const Renderer& renderer) const {
    const Collider* collider = renderer.GetComponent<Collider>();
    return affectBackground || (collider && collider->Enabled()) || renderer.GetComponent<CustomEdgeCollider>();
  }

  bool changeExistingCollider = true;
  bool affectBackground = false;
  Vector2 offset;                             // added to the size
};
FIELDS(FitColliderToChildren, changeExistingCollider, affectBackground, offset);

// Lets bodies fall, or holds them, once the girl is inside and does what is asked.
class SetRigidBody2DBodyTypeTrigger : public CharacterTrigger {
  COMPONENT(SetRigidBody2DBodyTypeTrigger, CharacterTrigger);

 public:
  void OnUpdate() override {
    if (!Triggered || !MainCharacterStateSelection.IsValidated()) return;
    for (RigidBody* body : m_RigidBodies)
      if (body) body->SetBodyType(m_BodyType);
    SetEnabled(false);
  }

 private:
  ::Talvo::MainCharacterStateSelection MainCharacterStateSelection;
  BodyType m_BodyType = BodyType::Dynamic;
  std::vector<Ref<RigidBody>> m_RigidBodies;
};
FIELDS(SetRigidBody2DBodyTypeTrigger, MainCharacterStateSelection, m_BodyType, m_RigidBodies);

// In an animator's state: the parent goes where the animation has taken its child.
class KeepPositionOnAnimationStateExit : public StateBehaviour {
  VARIANT(KeepPositionOnAnimationStateExit, StateBehaviour);

 public:
  void OnStateExit(Animator& animator) override {
    if (SceneObject* parent = animator.Object().Parent()) parent->SetPosition(animator.Position());
  }
};
FIELDS(KeepPositionOnAnimationStateExit);

}  // namespace Talvo
