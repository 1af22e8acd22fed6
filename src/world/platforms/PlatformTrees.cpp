/*
 * Switches trees between two shapes by playing the animation that leads to the wanted one, and
 * turns the edge colliders that carry the girl on or off. SetState() posts the sound and starts
 * the change, while OnStateMissed() catches up silently. PlatformTreeSwitchOnJump drives linked
 * trees through SetState(); PlatformTreeSwitchTimed and TreeCrossFade work on an animator directly
 * and touch no collider.
 */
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

static NameId ChangeTo(DisappearingTreeState state) {
  // Names the animation that ends in the given state, not the one that leaves it.
  return state == DisappearingTreeState::Visible ? "Appear" : "Disappear";
}
static NameId ChangeTo(RotatingSwingTreeState state) {
  return state == RotatingSwingTreeState::Triangle ? "SqrToTri" : "TriToSqr";
}

// Level data may leave out what moves, and what carries her. To and fro is no change; a tree that has only just been
// loaded stands there at once.
static void Change(Animator* animator, NameId change) {
  if (!animator) return;
  const AnimatorStateInfo now = animator->CurrentState();
  // If the wanted animation already runs, at 0.4 say, it is played again from 0.4, so a repeated
  // request does not restart it. Time 0 counts as not begun and takes the mirrored time, as the
  // opposite animation does.
  const bool isThere = now.shortNameHash == change.hash && now.normalizedTime > 0;
  animator->Play(change, isThere ? now.normalizedTime : MirroredTime(*animator));
}
static void Switch(EdgeCollider* line, bool carries) {
  if (line) line->SetEnabled(carries);
}

void DisappearingTreeComponent::SetState(State state) {
  AudioManager::Post(m_TransformationSound, &Object());
  Change(m_Animator, ChangeTo(state));
  // Only the appearing tree gets its line at once. A vanishing one keeps carrying her until
  // DisableCollider() is called.
  if (state == State::Visible) EnableCollider();
}
void DisappearingTreeComponent::OnStateMissed(int, int current) {
  const auto state = static_cast<State>(current);
  Change(m_Animator, ChangeTo(state));
  // Sets the line both ways, without waiting for a call during the animation: current 1 is
  // NotVisible, so it goes off here.
  Switch(m_EdgeCollider, state == State::Visible);
}
void DisappearingTreeComponent::EnableCollider() { Switch(m_EdgeCollider, true); }
void DisappearingTreeComponent::DisableCollider() { Switch(m_EdgeCollider, false); }
void DisappearingTreeComponent::PlayParticles() {
  if (m_Particles) m_Particles->Play();
}

void RotatingSwingTreeComponent::SetState(State state) {
  AudioManager::Post(m_TransformationSound, &Object());
  Change(m_Animators, ChangeTo(state));
}
void RotatingSwingTreeComponent::OnStateMissed(int, int current) {
  Change(m_Animators, ChangeTo(static_cast<State>(current)));
}
void RotatingSwingTreeComponent::PlayParticles() {
  if (m_Particles) m_Particles->Play();
}
void RotatingSwingTreeComponent::EnableCollider(State shape) {
  // Leaves the other line as it was, so both can carry her during a change. DisableCollider() is
  // what brings it back to one.
  Switch(shape == State::Triangle ? m_TriangleCollider : m_SquareCollider, true);
}
void RotatingSwingTreeComponent::DisableCollider(State shape) {
  // Both lines are set from the one shape: Triangle turns the triangle off and the square on.
  Switch(m_TriangleCollider, shape != State::Triangle);
  Switch(m_SquareCollider, shape == State::Triangle);
}

// --- what changes them -------------------------------------------------------------------------------------------

void PlatformTreeSwitchOnJump::OnUpdate() {
  MainCharacterContextFSM* girl = GirlMoves();
  // Every update that sees the flag flips the trees, so this relies on the flag lasting a single
  // update.
  if (girl && girl->CharacterContextHelper().OneFrameIsJumping) Apply(!m_CurrentIsActive);
}

// Active means Visible for the one tree and Triangle for the other; either may be left out. An
// unchanged value is not filtered, so each call reaches SetState() and its sound.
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
  // The flag holds what the next call will play, not what is playing. Starting from true, a
  // disappearing tree plays Appear, then Disappear; a triangular one TriToSqr, then SqrToTri.
  m_CurrentAnimState = !m_CurrentAnimState;
}

// In the states Appear and Disappear of an animator: goes over to the other one as soon as the parameter "State" asks.
class TreeCrossFade : public StateBehaviour {
  // Acts only while the parameter equals m_StateToChange, so each instance handles one direction.
  VARIANT(TreeCrossFade, StateBehaviour);

 public:
  void OnStateUpdate(Animator& animator) override {
    if (animator.GetInteger("State") != m_StateToChange) return;
    const bool appears = m_StateToChange == 1;
    // The name test ends the repetition: once the other animation has taken over, further updates
    // with the same parameter do nothing.
    if (animator.CurrentState().IsName(appears ? "Disappear" : "Appear"))
      PlayMirrored(animator, appears ? "Appear" : "Disappear");
  }

 private:
  // 1 asks for Appear, any other value for Disappear. This is not the numbering of
  // DisappearingTreeState, where Visible is 0.
  int m_StateToChange = 0;
};
FIELDS(TreeCrossFade, m_StateToChange);

}  // namespace Talvo
