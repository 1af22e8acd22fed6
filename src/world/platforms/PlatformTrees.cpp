#include "world/platforms/PlatformTrees.h"

#include "audio/AudioManager.h"
#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "core/MirroredAnimation.h"
#include "core/boot/MainManager.h"

namespace Talvo {

FIELDS(DisappearingTreeComponent, m_Animator, m_EdgeCollider, m_Particles, m_TransformationSound);
OPERATIONS(DisappearingTreeComponent, PlayParticles, EnableCollider, DisableCollider);
FIELDS(RotatingSwingTreeComponent, m_Animators, m_TriangleCollider, m_SquareCollider, m_Particles,
       m_TransformationSound);
OPERATIONS(RotatingSwingTreeComponent, PlayParticles, EnableCollider, DisableCollider);
FIELDS(PlatformTreeSwitchOnJump, m_DisappearingTree, m_RotatingSwingTree, InitialStateIsActive);
FIELDS(PlatformTreeSwitchTimed, Type_, InitialStateIsActive);
OPERATIONS(PlatformTreeSwitchTimed, PlayTheAnimation);

// --- the trees ---------------------------------------------------------------------------------------------------

// Level data may leave out what carries her, and what moves.
static void Switch(EdgeCollider* line, bool carries) {
  if (line) line->SetEnabled(carries);
}
static void Change(Animator* animator, NameId animation) {
  if (animator) PlayMirrored(*animator, animation);
}

void DisappearingTreeComponent::SetState(State state) {
  AudioManager::Post(m_TransformationSound, &Object());
  Change(m_Animator, state == State::Visible ? "Appear" : "Disappear");
  if (state == State::Visible) EnableCollider();
}
void DisappearingTreeComponent::EnableCollider() { Switch(m_EdgeCollider, true); }
void DisappearingTreeComponent::DisableCollider() { Switch(m_EdgeCollider, false); }
void DisappearingTreeComponent::PlayParticles() {
  if (m_Particles) m_Particles->Play();
}

void RotatingSwingTreeComponent::SetState(State state) {
  AudioManager::Post(m_TransformationSound, &Object());
  Change(m_Animators, state == State::Triangle ? "SqrToTri" : "TriToSqr");
}
void RotatingSwingTreeComponent::PlayParticles() {
  if (m_Particles) m_Particles->Play();
}
void RotatingSwingTreeComponent::EnableCollider(State shape) {
  Switch(shape == State::Triangle ? m_TriangleCollider : m_SquareCollider, true);
}
void RotatingSwingTreeComponent::DisableCollider(State shape) {
  Switch(m_TriangleCollider, shape != State::Triangle);
  Switch(m_SquareCollider, shape == State::Triangle);
}

// --- what changes them -------------------------------------------------------------------------------------------

void PlatformTreeSwitchOnJump::OnUpdate() {
  MainCharacterContextFSM* girl = GirlMoves();
  if (girl && girl->CharacterContextHelper().OneFrameIsJumping) Apply(!m_CurrentIsActive);
}

void PlatformTreeSwitchOnJump::Apply(bool active) {
  m_CurrentIsActive = active;
  if (m_DisappearingTree)
    m_DisappearingTree->SetState(active ? DisappearingTreeState::Visible : DisappearingTreeState::NotVisible);
  if (m_RotatingSwingTree)
    m_RotatingSwingTree->SetState(active ? RotatingSwingTreeState::Triangle : RotatingSwingTreeState::Square);
}

void PlatformTreeSwitchTimed::OnStart() {
  m_CurrentAnimState = InitialStateIsActive;
  PlayTheAnimation();
}

void PlatformTreeSwitchTimed::PlayTheAnimation() {
  const bool disappears = Type_ == TreeType::Disappearing;
  if (auto* animator = GetComponent<Animator>())
    animator->Play(m_CurrentAnimState ? (disappears ? "Appear" : "TriToSqr") : (disappears ? "Disappear" : "SqrToTri"));
  m_CurrentAnimState = !m_CurrentAnimState;
}

// In the states Appear and Disappear of an animator: goes over to the other one as soon as the parameter "State" asks.
class TreeCrossFade : public StateBehaviour {
  VARIANT(TreeCrossFade, StateBehaviour);

 public:
  void OnStateUpdate(Animator& animator) override {
    if (animator.GetInteger("State") != m_StateToChange) return;
    const bool appears = m_StateToChange == 1;
    if (animator.CurrentState().IsName(appears ? "Disappear" : "Appear"))
      PlayMirrored(animator, appears ? "Appear" : "Disappear");
  }

 private:
  int m_StateToChange = 0;
};
FIELDS(TreeCrossFade, m_StateToChange);

}  // namespace Talvo
