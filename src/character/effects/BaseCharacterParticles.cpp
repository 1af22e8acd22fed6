/*
 * Shows effects at the character's feet or on the ground line it last stood on, chosen by the
 * material underfoot. A list of settings is searched for the material, and the entry found may
 * move and start a particle system, play a sprite animation, or do both. The animations come from
 * a ring of objects made at the start and used again in turn, so each use writes colours, place,
 * turn and size anew. Facing and ground are read from the sprite, the pivot and the controller's
 * state at that moment.
 */
#include "character/effects/BaseCharacterParticles.h"

#include "character/controller/CharacterController2D.h"
#include "character/effects/ParticleAnimations.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/math/Random.h"
#include "save/progress/PlayerProgressionManager.h"

namespace Talvo {

FIELDS(CharacterAnimationParticlesSettings, Animation, AnimationDelay, AnimationOffset, LocalScale, RandomScaleRange,
       HasTwoFaces, Orientation, SpawnAtGround);
FIELDS(BaseCharacterParticles::ParticleSettings, Material, ColorGroup, Color, LockedColor, BackColor, BackLockedColor,
       AnimationParticles, Particles, LoopParticles, PlayParticlesChildren, StickParticleSystemToGround,
       ParticleOffset);
FIELDS(BaseCharacterParticles, m_Sprite, m_CharacterController, m_Pivot, m_AnimationPrefab, m_AnimationsBufferLength,
       m_MinHorizontalSpeedToMove, m_LandSettings, m_LandMovingSettings, m_StepSettings, m_JumpSettings,
       m_HeavyStompSettings, m_HeavyStepSettings);

std::string_view CharacterAnimationParticlesSettings::GetAnimationId() const {
  // Indexed by the value of the animation type, so the order here must follow that enumeration. A
  // value beyond the end falls back to the idle state, as does a negative one, which turns into a
  // huge index.
  constexpr std::string_view States[] = {IDLE_ANIM,    "Step", IDLE_ANIM,    "SlideJump", "Land",        "LandMoving",
                                         "Jump", "HeavyStomp", "WaterStep", "WaterStomp", "ChangeGravity"};
  auto type = static_cast<std::size_t>(Animation);
  return type < std::size(States) ? States[type] : IDLE_ANIM;
}

void BaseCharacterParticles::OnCreate() {
  if (!m_Sprite) m_Sprite = Object().GetInChildren<SpriteRenderer>();
  if (!m_CharacterController) m_CharacterController = Object().GetInParents<CharacterController2D>();
  if (!m_Pivot) m_Pivot = &Object();
}

// --- settings ----------------------------------------------------------------------------------------------------

bool BaseCharacterParticles::ParticleSettings::IsLocked() const {
  // Without a colour group nothing is ever locked; with one, the colour counts as locked as long
  // as there is no progression to ask.
  if (ColorGroup == ColorManager::ColorType::None) return false;
  PlayerProgressionManager* progression = MainManager::PlayerProgression();
  return !progression || !progression->IsColorUnlocked(ColorGroup);
}

bool BaseCharacterParticles::ParticleSettings::HasAnimation() const {
  return AnimationParticles &&
         AnimationParticles->Animation != CharacterAnimationParticlesSettings::AnimationType::None;
}

auto BaseCharacterParticles::FindSettingsForMaterial(const SettingsList& list, CustomMaterial material)
    -> const ParticleSettings* {
  // The first entry for a material wins, and later ones for the same material are not reached.
  for (const ParticleSettings& settings : list)
    if (settings.Material == material) return &settings;
  return nullptr;
}

// --- the pool ----------------------------------------------------------------------------------------------------

void BaseCharacterParticles::OnStart() {
  // Without a prefab the pool stays empty and GetNexParticleAnimations returns null, so only the
  // particle systems play.
  if (!m_AnimationPrefab) return;
  // A negative length would become an enormous size in the cast, hence the lower bound of 0.
  m_AllRuntimeParticleAnimations.resize(static_cast<std::size_t>(Max(m_AnimationsBufferLength, 0)));
  for (auto& animations : m_AllRuntimeParticleAnimations) animations = NewParticleAnimations();
}

void BaseCharacterParticles::OnDestroy() {
  for (const auto& animations : m_AllRuntimeParticleAnimations)
    if (animations) World::Destroy(animations->Object());
}

// The pool stands in a scene, which may end before the actor does, or after it.
ParticleAnimations* BaseCharacterParticles::NewParticleAnimations() const {
  return World::Instantiate(*m_AnimationPrefab, MainManager::DynamicObjectContainer())
      .GetComponent<ParticleAnimations>();
}

ParticleAnimations* BaseCharacterParticles::GetNexParticleAnimations(const ParticleSettings& settings) {
  const int length = static_cast<int>(m_AllRuntimeParticleAnimations.size());
  // Asked before the ring advances, so settings without an animation use up no slot. It also
  // ensures that AnimationParticles may be dereferenced below and in PlayAnimation.
  if (length == 0 || !settings.HasAnimation()) return nullptr;
  // With three slots, 2 is followed by 0. The slot is taken even if its animation still runs, so
  // the buffer length limits how many can be seen at once.
  m_NextParticleAnimationsIdx = (m_NextParticleAnimationsIdx + 1) % length;
  Ref<ParticleAnimations>& next = m_AllRuntimeParticleAnimations[static_cast<std::size_t>(m_NextParticleAnimationsIdx)];
  // A slot whose object went away with its scene is filled again here.
  if (!next) next = NewParticleAnimations();
  next->FrontSprite->color = settings.CurrentColor();
  next->BackSprite->SetEnabled(settings.AnimationParticles->HasTwoFaces);
  next->BackSprite->color = settings.CurrentBackColor();
  return next;
}

// --- effects -----------------------------------------------------------------------------------------------------

void BaseCharacterParticles::PlayLandFX(CustomMaterial material) {
  const bool moving = std::fabs(m_CharacterController->Velocity().x) > m_MinHorizontalSpeedToMove;
  PlayParticleFX(moving ? m_LandMovingSettings : m_LandSettings, material);
}

void BaseCharacterParticles::PlayParticleFX(const SettingsList& list, CustomMaterial material) {
  if (const ParticleSettings* settings = FindSettingsForMaterial(list, material)) PlayParticleFX(*settings);
}

void BaseCharacterParticles::PlayParticleFX(const ParticleSettings& settings) {
  // This material silences the entry as a whole, the sprite animation included.
  if (settings.Material == CustomMaterial::Concrete_NoParticles) return;
  if (ParticleSystem* particles = settings.Particles) {
    const CharacterControllerState& state = m_CharacterController->State();
    Vector3 position = m_Pivot->Position() + settings.ParticleOffset * Sign(m_Sprite->Object().LocalScale().x);
    // On a ground line the offset only helps to choose the point: the system ends up on the line
    // itself, at the place nearest to the shifted pivot.
    if (const CustomEdgeCollider* ground = state.LastValidCustomGroundObject;
        ground && settings.StickParticleSystemToGround)
      position = Vector3(ground->GetClosestPointOnEdge(Vector2(position), state.LastValidGroundEdgeIndex));
    particles->Object().SetPosition(position);
    Play(settings);
  }
  PlayAnimation(settings);
}

void BaseCharacterParticles::Play(const ParticleSettings& settings) {
  if (!settings.Particles) return;
  settings.Particles->startColor = settings.CurrentColor();
  settings.Particles->loop = settings.LoopParticles;
  settings.Particles->Play(settings.PlayParticlesChildren);
}

void BaseCharacterParticles::PlayAnimation(const ParticleSettings& settings) {
  using Orientation = CharacterAnimationParticlesSettings::OrientationType;
  ParticleAnimations* animations = GetNexParticleAnimations(settings);
  if (!animations) return;
  const CharacterAnimationParticlesSettings& look = *settings.AnimationParticles;
  const CharacterControllerState& state = m_CharacterController->State();
  // Mirrors offset and scale alike: x by the way the sprite faces, y by whether the pivot is
  // upside down. Facing left, an offset of (0.5, 0.2) becomes (-0.5, 0.2).
  const Vector3 signs{Sign(m_Sprite->Object().LocalScale().x), Sign(m_Pivot->LocalScale().y), 1};

  Vector3 position = m_Pivot->Position();
  Quaternion rotation;
  SceneObject* parent = nullptr;
  // Otherwise the animation appears right at the pivot, unturned, without a parent, and
  // AnimationOffset is not used.
  if (look.SpawnAtGround) {
    const Vector3 offset = Scale(look.AnimationOffset, signs);
    const CustomEdgeCollider* ground = state.LastValidCustomGroundObject;
    const Vector2 normal = state.LastValidGroundEdgeInfo.Normal;
    auto along = [&](Vector2 up) { return Quaternion::AroundZ(Utils::CalculateSlopeFromNormal(up, state.Up())); };
    if (look.Orientation == Orientation::Ground) rotation = along(normal);
    if (ground) {
      if (look.Orientation == Orientation::MainCharacterVelocity) rotation = along(Normalize(state.Velocity));
      // Sideways the offset picks the spot on the line, and its height is then added along the
      // normal. With the pivot at (4, 1), flat ground at height 0 and the offset (-0.5, 0.2), the
      // nearest point is (3.5, 0) and the animation stands at (3.5, 0.2).
      const Vector2 start(position.x + (rotation * offset).x, position.y);
      position = Vector3(ground->GetClosestPointOnEdge(start, state.LastValidGroundEdgeIndex) + normal * offset.y);
      parent = &ground->Object();
    } else {
      position += rotation * offset;
    }
  }

  // A range of 0.2 gives factors from 0.8 to 1.2. The floor of 0.1 below keeps a range of 1 or
  // more from shrinking the animation to nothing or turning it over.
  const float spread = look.RandomScaleRange * Random::Shared().Range(-1.0f, 1.0f);
  animations->Object().SetPosition(position);
  animations->Object().SetRotation(rotation);
  animations->Object().SetLocalScale(Scale(look.LocalScale, signs) * Max(0.1f, 1 + spread));
  animations->StartAnimation(look.GetAnimationId(), parent, look.Orientation == Orientation::Ground);
}

}  // namespace Talvo
