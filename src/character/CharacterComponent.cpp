/*
 * Gathers the girl's parts in one place and acts on them together: finds them at creation, moves
 * her, and switches them on and off. OnCreate must run first, since Teleport and Enable work on
 * the references it stores. A part may be absent, so these methods test for it before use.
 */
#include "character/CharacterComponent.h"

#include "character/EnvironmentInteraction.h"
#include "character/MainCharacterContextFSM.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/CharacterAudio.h"
#include "character/effects/CharacterParticles.h"
#include "character/effects/GameplayEventHandler.h"
#include "core/Utils.h"
#include "core/assets/MorvAssetsManager.h"
#include "creatures/fish/FishesController.h"
#include "platform/drawing/Renderer.h"
#include "platform/physics/RigidBody.h"
#include "world/fireflies/FirefliesController.h"

namespace Talvo {

FIELDS(CharacterComponent, m_RecordedAnimator, m_Animator);

void CharacterComponent::OnCreate() {
  // A second instance removes its object and stops before it looks up any part.
  if (!Utils::IsUnique(*this)) return World::Destroy(Object());
  SetEnabled(false);   // nothing to do in a frame

  m_ContextFSM = GetComponent<MainCharacterContextFSM>();
  m_Controller = GetComponent<CharacterController2D>();
  m_ContextSettings = GetComponent<CharacterContextSettings>();
  m_Particles = GetComponent<CharacterParticles>();
  m_Environment = GetComponent<EnvironmentInteraction>();
  m_RigidBody = GetComponent<RigidBody>();
  m_GameplayEventHandler = Object().GetInChildren<::Talvo::GameplayEventHandler>();
  m_Audio = Object().GetInChildren<CharacterAudio>();
  m_Sprite = Object().GetInChildren<SpriteRenderer>();
  m_Fireflies = Object().GetInChildren<FirefliesController>();
  m_Fishes = Object().GetInChildren<FishesController>();
  if (m_RigidBody) m_RigidBody->SetSimulated(true);

  // Until it arrives she stands in her first pose.
  Ref<::platform::Animator> animator = m_Animator;
  // Captures the animator and not the component. The controller may arrive late, so the animator
  // is tested at that moment.
  auto animate = [animator](std::shared_ptr<AnimatorController> controller) {
    if (animator) animator->SetController(std::move(controller));
  };
  if (MorvAssetsManager* assets = MorvAssetsManager::Instance())
    assets->DoRequestAsset<AnimatorController>("Girl_Controller", *this, animate);
}

void CharacterComponent::Teleport(const Vector3& position) {
  // Taken before the move, as afterwards it would be zero. From x 10 to 25 it is 15, which the
  // fireflies are given in place of the new position.
  Vector3 delta = position - Position();
  Object().SetPosition(position);
  if (m_Controller) {   // what carried her, or what she slid on, stays where it is
    m_Controller->State().ForgetParents();
    m_Controller->State().ResetGroundCollision();
  }
  if (m_Fireflies) m_Fireflies->Teleport(delta);
  // Told last, when her position and ground state are already new.
  if (m_ContextFSM) m_ContextFSM->NotifyTeleport();
}

void CharacterComponent::Enable(bool enable) {
  // Absent parts are passed over. The fireflies, the fishes and the event handler are not in the
  // list and stay as they are.
  auto set = [enable](Component* part) { if (part) part->SetEnabled(enable); };
  set(m_ContextFSM);
  set(m_Controller);
  set(m_Particles);
  set(m_Environment);
  set(m_Sprite);
  set(m_Audio);
  if (m_RigidBody) m_RigidBody->SetSimulated(enable);
  ResetRecorderAnimator();
}

void CharacterComponent::ResetRecorderAnimator() {
  if (!m_RecordedAnimator || !m_RecordedAnimator->Enabled() || !m_RecordedAnimator->Controller()) return;
  // Saved first and set again at the end, so that she stays where she is whatever taking the
  // controller off does to her pose.
  Vector3 position = Position();
  Quaternion rotation = Object().Rotation();
  m_RecordedAnimator->SetEnabled(false);
  m_RecordedAnimator->SetController(nullptr);
  Object().SetPosition(position);
  Object().SetRotation(rotation);
}

}  // namespace Talvo
