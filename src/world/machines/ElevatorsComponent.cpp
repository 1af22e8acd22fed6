/*
 * Turns the place where the girl stands into animator flags for two linked lifts. OnUpdate sorts
 * the surfaces under her into left and right, then either shows a hint for light standing or sets
 * a weight flag for heavy standing. Hints follow her and are cleared when she leaves; the weight
 * flags are not set back here.
 */
#include "character/CharacterComponent.h"
#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"
#include "core/boot/MainManager.h"
#include "core/triggers/CharacterTrigger.h"
#include "platform/animation/Animator.h"

namespace Talvo {

// Two lifts on one rope. Under the girl one of them gives a little, and goes down for good under her weight.
class ElevatorsComponent : public MainCharacterTrigger {
  COMPONENT(ElevatorsComponent, MainCharacterTrigger);

 public:
  void OnUpdate() override {
    CharacterComponent* girl = MainManager::MainCharacter();
    if (!Triggered || !girl) return;
    const CharacterControllerState& body = girl->Controller()->State();
    const bool left = IsStandingInAny(LeftColliders, body), right = IsStandingInAny(RightColliders, body);
    if (!girl->ContextFSM()->ShouldApplyHeavyWeight()) {
      // Touching both lifts at once cancels both hints. With weight, the test below likewise does
      // nothing until she is on one side alone.
      ShowHints(left && !right, right && !left);
    } else if (left != right) {
      Animator->SetBool(right ? "Weight Right" : "Weight Left", true);
      DisableOtherColliders(right ? RightColliders : LeftColliders, body);
    }
  }

 protected:
  void OnExitTrigger(SceneObject&) override { ShowHints(false, false); }

 private:
  using Objects = std::vector<Ref<SceneObject>>;

  static bool IsStandingInAny(const Objects& objects, const CharacterControllerState& body) {
    auto holds = [&](SceneObject* object) { return object && CharacterControllerState::Contains(objects, object); };
    const auto& hits = body.RaycastHitsThisFrame;
    // A single hit or a sideways collision leaves the decision to the ground object. Otherwise one
    // listed hit is enough, so both sides can be true in the same frame.
    if (hits.size() == 1 || body.CollisionState.HasHorizontalCollision()) return holds(body.GroundObject);
    return std::any_of(hits.begin(), hits.end(), [&](const CharacterHit& hit) { return holds(hit.Object()); });
  }
  // The platform that she does not stand on would stop her on the way.
  static void DisableOtherColliders(const Objects& objects, const CharacterControllerState& body) {
    // Gets the list of the side she is on: what she touches this frame stays active, and the rest
    // of that list is switched off.
    for (SceneObject* object : objects)
      if (object) object->SetActive(body.HasHit(object));
  }
  void ShowHints(bool left, bool right) {
    Animator->SetBool("Hint Left", left);
    Animator->SetBool("Hint Right", right);
  }

  Objects LeftColliders, RightColliders;
  Ref<::platform::Animator> Animator;
};
FIELDS(ElevatorsComponent, LeftColliders, RightColliders, Animator);

}  // namespace Talvo
