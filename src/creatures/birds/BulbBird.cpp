/*
 * Runs a small bird that carries a light for the girl and writes the light's place and size into a
 * global shader vector. Its states go round: Appear, Waiting, Following, ScaredLoop, Scared,
 * Hidden, and Appear again at its first place. The static ms_FollowsPlayer is the claim that lets
 * one bird at a time follow, and it also decides who may write the shared light. Each frame
 * updates light, state, movement and sound in that order, while the step from Scared to Hidden
 * comes from the animation through GoToHidden.
 */
#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/controller/CharacterController2D.h"
#include "core/GameLayers.h"
#include "core/TransformExtensions.h"
#include "core/boot/MainManager.h"
#include "core/scenes/WorldManager.h"
#include "creatures/ProximityLoop.h"
#include "platform/animation/Animator.h"
#include "platform/math/Random.h"
#include "platform/physics/Physics.h"

namespace Talvo {

using Sounds = SoundIds::EVENTS;

// A little bird whose bulb lights the dark around the girl. It goes with her until she grows heavy; one at a time does.
class BulbBird : public Component {
  COMPONENT(BulbBird, Component);

 public:
  NESTED_ENUM_TABLE(State, Appear = 0, Waiting = 1, Following = 2, NearPlayer = 3, Scared = 4, Hidden = 5,
                    ScaredLoop = 6);

  void GoToHidden();   // for its animation: it has flown off

  void OnStart() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  void UpdateState();
  void StartFollowingPlayer();
  void StopFollowingPlayer(bool doToggle);
  void StartGettingScared();
  bool IsLevelGoing() const;
  void FlyHome();
  void Reappear();
  void UpdateLight();
  float LightSize() const;
  // The same slot serves all these birds, so callers must first make sure that no other bird holds
  // the claim.
  void PublishLight() const { ShaderGlobals().SetVector(Utils::LightSourceIDs[0], m_LightSource); }
  void PutOutLight() {
    m_LightSource.z = -1;
    PublishLight();
  }
  void UpdateSound(bool audible) {
    m_IdleSound.Update(audible, Sounds::PLAY_SFX_BULBBIRD_IDLE, Sounds::STOP_SFX_BULBBIRD_IDLE, &Object());
  }
  void UpdateMovement();
  void RecalculateNewPosition(bool isFirstTime);
  Vector3 NextPosition(bool isFirstTime) const;
  Vector3 BeforeTheGround(Vector2 way) const;
  void EnableObjects() { ToggleObjects(true); }
  void DisableObjects() { ToggleObjects(false); }
  void ToggleObjects(bool active) {
    for (SceneObject* object : ObjectsToToggleWhenScared)
      if (object) object->SetActive(active);
  }
  bool IsLookingLeft() const { return Object().LocalScale().x < 0; }
  bool IsPositionToTheLeft(const Vector3& position) const { return position.x < Position().x; }
  void FlipSprite() { SetLocalScaleX(Object(), -Object().LocalScale().x); }
  // Flips only when the sides disagree: with a scale of 1 and a target to the left it becomes -1.
  // A target at the same x counts as right.
  void LookAt(const Vector3& position) {
    if (IsLookingLeft() != IsPositionToTheLeft(position)) FlipSprite();
  }
  bool IsFollowing() const { return ms_FollowsPlayer == this; }

  float DistanceToStartFollowing = 4;
  float Speed = 20;                            // units per second
  Ref<::platform::Animator> Animator;
  float DistanceToRecalculateFollowing = 2.5f;   // from her: it hurries to the next place
  float TimeToRespawn = 3, ScaredLoopTime = 3;   // seconds
  Ref<SceneObject> SpriteObject, LightTransform;
  float NotFollowingLightSize = 0.7f, FollowingLightSize = 2;
  Curve NotFollowingToFollowing, FollowingToNotFollowing;   // the second runs backwards
  float LightGrowTime = 1, LightShrinkTime = 0.35f;
  std::vector<Ref<SceneObject>> ObjectsToToggleWhenScared;   // on while it follows
  bool DoesInitialization = false;             // they are off at first
  bool StartsDisabled = false;
  float AudioRadius = 5;

  // Must be given up when its holder is disabled, or no other bird could follow.
  static inline Ref<BulbBird> ms_FollowsPlayer;
  State m_State = State::Appear;
  Vector4 m_LightSource{0, 0, -1, 0.1f};       // where; lit: 0, or -1; its size
  float m_InitialScaleOnDisappear = 0;         // of the light
  Vector3 m_TargetPosition, m_SpawnPosition;
  // Stays empty if the level is not in the world's list; IsLevelGoing then answers no.
  std::optional<Range> m_LoadedWithin;         // where she may be while its level is there
  float m_SpawnLocalX = 1;
  ProximityLoop m_IdleSound;
  Timer m_LightTimer, m_HiddenTimer, m_ScaredLoopTimer;
  Timer m_NearPlayerTimer;                     // until it hops to another place around her
};
FIELDS(BulbBird, DistanceToStartFollowing, Speed, Animator, DistanceToRecalculateFollowing, TimeToRespawn,
       ScaredLoopTime, SpriteObject, LightTransform, NotFollowingLightSize, FollowingLightSize, NotFollowingToFollowing,
       FollowingToNotFollowing, LightGrowTime, LightShrinkTime, ObjectsToToggleWhenScared, DoesInitialization,
       StartsDisabled, AudioRadius);
OPERATIONS(BulbBird, GoToHidden);

void BulbBird::OnStart() {
  m_TargetPosition = m_SpawnPosition = Position();
  m_SpawnLocalX = Object().LocalScale().x;
  const WorldManager::SceneID level = WorldManager::FindSceneID(*Object().GetScene());
  for (const WorldManager::SceneInfo& scene : WorldManager::AllScenes())
    if (scene.ID == level) m_LoadedWithin = scene.LoadedWithin;
  StopFollowingPlayer(DoesInitialization);
  if (StartsDisabled) SetEnabled(false);
}

void BulbBird::OnDisable() {
  // The light has to go out before the claim is dropped, because IsFollowing looks at the claim.
  if (IsFollowing()) PutOutLight();
  StopFollowingPlayer(false);
  // Without the claim it may not go on as the follower, so after enabling it waits for her again.
  if (m_State == State::Following) m_State = State::Waiting;
  UpdateSound(false);
}

void BulbBird::OnUpdate() {
  UpdateLight();
  UpdateState();
  UpdateMovement();
  UpdateSound(m_State != State::Hidden && SqrDistanceToGirl(Position()) <= AudioRadius * AudioRadius);
}

// --- what it does ------------------------------------------------------------------------------------------------

void BulbBird::UpdateState() {
  switch (m_State) {
    case State::Appear:
      if (!Animator->CurrentState().IsName("Appear")) m_State = State::Waiting;
      return;
    case State::Waiting:
      if (!IsGirlWithin(DistanceToStartFollowing, Position())) return;
      // With the claim free it follows even a heavy girl, and takes fright in its next update.
      // With the claim taken it waits, or is scared along with the follower, which keeps its claim
      // through ScaredLoop.
      if (!ms_FollowsPlayer) StartFollowingPlayer();
      else if (IsGirlHeavy()) StartGettingScared();
      return;
    case State::Following:
      // Weight comes before the level's edge, so a heavy girl gets the full scare. A new place is
      // due when the timer runs out, or from its half on if she has got too far away: with 1.2
      // seconds drawn, after 0.6 at the earliest. That half keeps it from choosing again every
      // frame while it is still catching up.
      if (IsGirlHeavy()) StartGettingScared();
      else if (IsLevelGoing()) FlyHome();
      else if (m_NearPlayerTimer.IsElapsed() || (m_NearPlayerTimer.GetProgressRatio() > 0.5f &&
                                                 !IsGirlWithin(DistanceToRecalculateFollowing, Position())))
        RecalculateNewPosition(false);
      return;
    case State::ScaredLoop:
      if (!m_ScaredLoopTimer.IsElapsed()) return;
      AudioManager::Post(Sounds::PLAY_SFX_BULBBIRD_LIGHTOFF, &Object());
      // The shrinking light is still published after the claim is released, because UpdateLight
      // lets a Scared bird write while nobody follows.
      m_State = State::Scared;
      m_LightTimer.Start(LightShrinkTime);
      StopFollowingPlayer(true);
      Animator->SetTrigger("End Loop");
      Animator->SetBool("Scared", false);
      return;
    case State::Hidden:
      if (m_HiddenTimer.IsElapsed()) Reappear();
      return;
    case State::NearPlayer:
    case State::Scared: return;   // until its animation hides it
  }
}

// The claim comes first, since IsFollowing, and through it the published light, depends on it. The
// first place is chosen here too, which also starts the timer for the next hop.
void BulbBird::StartFollowingPlayer() {
  ms_FollowsPlayer = this;
  EnableObjects();
  m_State = State::Following;
  m_LightTimer.Start(LightGrowTime);
  RecalculateNewPosition(true);
  AudioManager::Post(Sounds::PLAY_SFX_SKY_BULBBIRD_LIGHTON, &Object());
}

void BulbBird::StopFollowingPlayer(bool doToggle) {
  // Checked, because a bird that was scared without following must not take the claim from
  // another.
  if (IsFollowing()) ms_FollowsPlayer = nullptr;
  if (doToggle) DisableObjects();
}

void BulbBird::StartGettingScared() {
  m_State = State::ScaredLoop;
  m_ScaredLoopTimer.Start(ScaredLoopTime);
  Animator->SetBool("Scared", true);
  // The size that the light will shrink from. It is noted now, while the claim still tells a
  // follower from a waiting bird.
  m_InitialScaleOnDisappear = IsFollowing() ? FollowingLightSize : NotFollowingLightSize;
  LookAt(Utils::MainCharacterPosition);
}

bool BulbBird::IsLevelGoing() const {
  constexpr float Margin = 20;   // it is out of the picture before that
  const float x = Utils::MainCharacterPosition.x;
  // A level loaded for x from 100 to 300 sends the bird home below 120 or above 280.
  return m_LoadedWithin && (x < m_LoadedWithin->min + Margin || x > m_LoadedWithin->max - Margin);
}

void BulbBird::FlyHome() {
  StartGettingScared();
  // Has to follow StartGettingScared, which sets the full time; with 0 the loop ends at the next
  // update.
  m_ScaredLoopTimer.Start(0);    // without a scream
}

// Switches off the sprite and the light but not the bird itself, whose updates must go on to count
// the time until it reappears. If another bird follows by now, the shared light is that one's and
// stays lit.
void BulbBird::GoToHidden() {
  SpriteObject->SetActive(false);
  LightTransform->SetLocalScale({});
  LightTransform->SetActive(false);
  m_HiddenTimer.Start(TimeToRespawn);
  m_State = State::Hidden;
  if (!ms_FollowsPlayer) PutOutLight();
}

void BulbBird::Reappear() {
  SpriteObject->SetActive(true);
  LightTransform->SetActive(true);
  m_LightTimer.Start(LightGrowTime);
  Object().SetPosition(m_SpawnPosition);
  // The target is reset with the position, or UpdateMovement would carry it off to the last place
  // it flew to.
  m_TargetPosition = m_SpawnPosition;
  SetLocalScaleX(Object(), m_SpawnLocalX);
  m_State = State::Appear;
  Animator->Play("Appear");
  Animator->SetBool("Scared", false);
}

// --- light -------------------------------------------------------------------------------------------------------

float BulbBird::LightSize() const {
  const float progress = m_LightTimer.GetProgressRatio();
  switch (m_State) {
    case State::Following:
    case State::NearPlayer:
    case State::ScaredLoop:
      return Lerp(NotFollowingLightSize, FollowingLightSize, NotFollowingToFollowing.Evaluate(progress));
    case State::Appear: return Lerp(0, NotFollowingLightSize, NotFollowingToFollowing.Evaluate(progress));
    // The curve is read from its end to its start, so it has to be 0 at 1 and 1 at 0 for the light
    // to go from full to nothing. From a size of 2, a curve value of 0.25 gives 1.5.
    default: return Lerp(m_InitialScaleOnDisappear, 0, FollowingToNotFollowing.Evaluate(1 - progress));
  }
}

void BulbBird::UpdateLight() {
  if (m_LightTimer.IsStarted()) {
    const float size = LightSize();
    if (IsFollowing() || (!ms_FollowsPlayer && m_State == State::Scared)) {
      // The shader's size is kept at 0.1 or more, while the light object below takes the real one:
      // at 0.05 they get 0.1 and 0.05.
      m_LightSource.w = Max(size, 0.1f);
      PublishLight();
    }
    LightTransform->SetLocalScale({size, size, size});
    // Stopped only after the size was applied, so the final value at full progress is shown too.
    m_LightTimer.StopIfElapsed();
  } else if (IsFollowing()) {
    // The size has settled, but the bird still moves, so its place must be sent each frame.
    PublishLight();
  }
}

// --- flight ------------------------------------------------------------------------------------------------------

void BulbBird::UpdateMovement() {
  // A scared bird stays where it is. The exact comparison works because MoveTowards lands on the
  // target itself instead of passing it.
  if (m_State == State::Scared || m_State == State::ScaredLoop || Position() == m_TargetPosition) return;
  Object().SetPosition(MoveTowards(Position(), m_TargetPosition, Speed * Utils::DeltaTime));
  // The 0 also marks the light as lit again after PutOutLight.
  m_LightSource = {Position().x, Position().y, 0, m_LightSource.w};
  if (Position() == m_TargetPosition) Animator->SetBool("IsMoving", false);
}

void BulbBird::RecalculateNewPosition(bool isFirstTime) {
  m_TargetPosition = NextPosition(isFirstTime);
  if (m_TargetPosition != Position()) {
    Animator->SetBool("IsMoving", true);
    AudioManager::Post(Sounds::PLAY_SFX_BULBBIRD_MOVEMENT, &Object());
    LookAt(m_TargetPosition);
  }
  // Restarted even if the place stays the same, or a resting bird would draw again every frame.
  m_NearPlayerTimer.Start(Random::Shared().Range(0.9f, 1.5f));
}

// That far from her, or as far as it can fly.
Vector3 BulbBird::BeforeTheGround(Vector2 way) const {
  constexpr float Room = 0.35f, Breast = 0.6f;
  // The ray starts at her breast, and the way is shortened by the same height, so that its end is
  // still her position plus the way.
  const Vector2 from = Vector2(Utils::MainCharacterPosition) + Vector2(0, Breast), to = way - Vector2(0, Breast);
  std::array<RaycastHit, 1> ground;
  const float length = Length(to);
  // A length of zero would make the division fail. The ray reaches 0.35 beyond the place, so
  // ground just behind it counts as well: a hit at 1.5 puts the bird 1.15 along the ray, and one
  // nearer than 0.35 leaves it at her breast.
  const bool isBlocked =
      length > 0 && Physics::Raycast(from, to / length, length + Room, Only(GroundLayer), ground) > 0;
  const Vector2 place = isBlocked ? from + to / length * Max(ground[0].distance - Room, 0.0f) : from + to;
  return Vector3(place.x, place.y, m_TargetPosition.z);
}

// Just past her while she stands, below her as she falls, and ahead of her when she walks.
Vector3 BulbBird::NextPosition(bool isFirstTime) const {
  Random& random = Random::Shared();
  const Vector3& girl = Utils::MainCharacterPosition;
  const CharacterController2D& controller = *MainManager::MainCharacter()->Controller();
  const Vector2 velocity = controller.Velocity();
  const bool rests = LengthSquared(velocity) <= 1;
  auto beside = [&](float x, float y) { return BeforeTheGround({x, y}); };

  // The first place is always beside her; after that, a bird by a resting girl moves in about 70%
  // of the draws. The side is the one across from it: with the bird at 3 and her at 5, it aims for
  // 5.5 to 6, unless ground is in the way.
  if (isFirstTime || (rests && random.Value() > 0.3f)) {
    const float side = girl.x > Position().x ? 1.0f : -1.0f;
    return beside(side * random.Range(0.5f, 1.0f), random.Range(-0.5f, 2.0f));
  }
  // The old target makes RecalculateNewPosition skip sound and turning once the bird has arrived.
  if (rests) return m_TargetPosition;
  if (velocity.y < -0.5f && !controller.IsGrounded()) {
    const float side = random.Value() < 0.5f ? -1.0f : 1.0f;
    return beside(random.Range(0.5f * side, side), random.Range(-3.0f, 1.0f));
  }
  const Vector2 normal = controller.LastValidGroundEdgeInformartion().Normal;
  const float ahead = Sign(velocity.x);
  // On a slope the ground's normal scales the place. Walking right on a normal of (0.6, 0.8), it
  // aims 0.9 to 2.1 ahead and 0.4 to 1.6 up.
  if (controller.IsGrounded() && std::fabs(normal.x) > 0.2f)
    return beside(std::fabs(normal.x) * ahead * random.Range(1.5f, 3.5f), normal.y * random.Range(0.5f, 2.0f));
  return beside(ahead * random.Range(1.0f, 3.0f), random.Range(-0.5f, 2.0f));
}

}  // namespace Talvo
