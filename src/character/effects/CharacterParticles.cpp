/*
 * Runs the wake that follows a slide, and starts or stops single particle systems on request.
 * StartSlide and StopSlide switch the wake on and off; in between, OnUpdate watches the ground,
 * closes the wake and opens another when the material changes, and otherwise moves the current one
 * along. The settings in use are a pointer into m_SlideSettings, so that list must not be altered
 * during a slide.
 */
#include "character/effects/CharacterParticles.h"

#include "character/EnvironmentInteraction.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/ParticleAnimations.h"
#include "core/Utils.h"

namespace Talvo {

FIELDS(CharacterParticles, m_SlideSettings, m_SlideJumpSettings, m_WalkStepSettings, m_SadStepSettings,
       m_RunChangeDirectionSettings, m_BreakSettings, m_HeavySmallStompSettings, WaterEffects, m_WaterDashParticle,
       m_RedFlapTraceParticle, m_YellowFlapTraceParticle, ChangeGravitySlow, ChangeGravityFast);

void CharacterParticles::OnCreate() {
  BaseCharacterParticles::OnCreate();
  // May stay empty, in which case the wake is shown without the tint of the surroundings.
  m_Environment = GetComponent<EnvironmentInteraction>();
}

// --- single effects ----------------------------------------------------------------------------------------------

void CharacterParticles::PlayChangeGravityFX(bool isFastChange) {
  if (ParticleSystem* burst = isFastChange ? ChangeGravityFast : ChangeGravitySlow) burst->Play();
}

void CharacterParticles::PlayFlapFX(bool redFlap) {
  if (ParticleSystem* trace = redFlap ? m_RedFlapTraceParticle : m_YellowFlapTraceParticle) trace->Play();
}

void CharacterParticles::PlayWaterDashFX() {
  if (m_CanDoWaterDashParticles && m_WaterDashParticle) m_WaterDashParticle->Play();
}
void CharacterParticles::StopWaterDashFX() {
  if (m_WaterDashParticle) m_WaterDashParticle->Stop();
}
// Taking the permission away also ends a dash effect that is running. Giving it back starts
// nothing; that needs another PlayWaterDashFX.
void CharacterParticles::SetCanDoWaterDashParticles(bool can) {
  m_CanDoWaterDashParticles = can;
  if (!can) StopWaterDashFX();
}

// The first entry of a type wins. The pointer leads into WaterEffects and holds only as long as
// that list is unchanged.
const WaterArea::WaterEffect* CharacterParticles::GetWaterEffect(WaterArea::SplashType type) const {
  for (const WaterArea::WaterEffect& effect : WaterEffects)
    if (effect.Type == type) return &effect;
  return nullptr;
}

// --- the wake of a slide -----------------------------------------------------------------------------------------

void CharacterParticles::StartSlide() {
  // In the air there is no edge, but the slide still counts as begun: m_SlidingMaterial is then
  // Undefined, so OnUpdate opens the wake once she touches ground of another material.
  if (const auto& edge = m_CharacterController->State().GroundEdgeInfo) SlideOnMaterial(edge->Material);
  m_Sliding = true;
}

void CharacterParticles::StopSlide() {
  // The exchange makes a second call harmless, as the wake is closed once for each slide.
  if (std::exchange(m_Sliding, false)) StopSlidingOnMaterial();
}

void CharacterParticles::OnUpdate() {
  if (!m_Sliding) return;
  const CharacterControllerState& state = m_CharacterController->State();
  const CustomEdgeCollider* ground = state.CustomGroundObject;
  if (!ground || !state.GroundEdgeInfo) {
    // Leaving the ground closes the wake but not the slide. The material is reset with it, so
    // landing on the same ground opens a new wake.
    if (m_SlidingParticleSettings) StopSlidingOnMaterial();
    return;
  }
  if (state.GroundEdgeInfo->Material != m_SlidingMaterial) {
    StopSlidingOnMaterial();
    SlideOnMaterial(state.GroundEdgeInfo->Material);
  } else if (m_SlidingParticleSettings) {
    UpdateSlideAnimation(*ground, *state.GroundEdgeInfo);
  }
}

void CharacterParticles::SlideOnMaterial(CustomMaterial material) {
  // Remembered even if this ground has no wake; otherwise OnUpdate would see a change and search
  // the list again each frame.
  m_SlidingMaterial = material;
  m_SlidingParticleSettings = FindSettingsForMaterial(m_SlideSettings, material);
  if (!m_SlidingParticleSettings) return;
  m_SlidingParticleAnimations = GetNexParticleAnimations(*m_SlidingParticleSettings);
  // An animation handed out is taken to mean that the settings have AnimationParticles, which is
  // dereferenced here and in UpdateSlideAnimation.
  if (m_SlidingParticleAnimations) {
    const CharacterAnimationParticlesSettings& look = *m_SlidingParticleSettings->AnimationParticles;
    m_SlidingParticleAnimations->Object().SetLocalScale(look.LocalScale);
    // A delay of 0.2 at time 10 lets the animation begin in the first update at or after 10.2. The
    // particle system below does not wait for it.
    m_AnimationStartTime = Utils::Time + look.AnimationDelay;
  }
  Play(*m_SlidingParticleSettings);
}

void CharacterParticles::StopSlidingOnMaterial() {
  m_SlidingMaterial = CustomMaterial::Undefined;
  const ParticleSettings* settings = std::exchange(m_SlidingParticleSettings, nullptr);
  if (!settings) return;
  // The closing animation is played only if the opening one was. A slide shorter than the delay
  // therefore ends without either.
  if (std::exchange(m_SlidingAnimationPlaying, false) && m_SlidingParticleAnimations)
    m_SlidingParticleAnimations->StartAnimation(CharacterAnimationParticlesSettings::SLIDEOUT_ANIM);
  m_SlidingParticleAnimations = nullptr;
  if (settings->Particles) settings->Particles->Stop(settings->PlayParticlesChildren);
}

void CharacterParticles::UpdateSlideAnimation(const CustomEdgeCollider& ground, const EdgeInformation& edge) {
  ParticleAnimations* animations = m_SlidingParticleAnimations;
  if (!animations) return;
  if (!m_SlidingAnimationPlaying && m_AnimationStartTime <= Utils::Time) {
    animations->StartAnimation(CharacterAnimationParticlesSettings::SLIDEIN_ANIM);
    m_SlidingAnimationPlaying = true;
  }
  const CharacterAnimationParticlesSettings& look = *m_SlidingParticleSettings->AnimationParticles;
  const Vector2 up = m_CharacterController->State().Up();
  SceneObject& wake = animations->Object();
  // The wake sits on the edge at the point nearest her feet. The offset is added as it is, not
  // turned with the slope.
  wake.SetPosition(Vector3(ground.GetClosestPointOnEdge(Vector2(m_Pivot->Position()))) + look.AnimationOffset);
  wake.SetRotation(Quaternion::AroundZ(Utils::CalculateSlopeFromNormal(edge.Normal, up)));
  // The sprite's scale carries her mirroring into the wake: -1 across with a LocalScale of 1.5
  // gives -1.5.
  wake.SetLocalScale(Scale(m_Sprite->Object().WorldScale(), look.LocalScale));

  // Worked out anew each update, since the colour's unlocking and the tint around her can change
  // while she slides.
  Color color = m_SlidingParticleSettings->CurrentColor();
  if (m_Environment) color = color * m_Environment->GetCurrentTintColor();
  animations->FrontSprite->color = animations->BackSprite->color = color;
}

}  // namespace Talvo
