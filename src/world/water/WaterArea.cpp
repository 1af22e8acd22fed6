/*
 * Keeps what different waters have in common: the pools of splash effects, the look of a splash as
 * the girl's particles define it, and the record of whether she is inside. LetIn and LetOut pair
 * her EnterWater with LeaveWater through m_Girl, and disabling the water lets her out as well.
 */
#include "world/water/WaterArea.h"

#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/effects/CharacterParticles.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"

namespace Talvo {

FIELDS(WaterArea::WaterEffect, Type, Orientate, VerticalOffstet, ScaleMultiplier);
FIELDS(WaterArea, DiveableArea, m_MaterialBehaviour);

void WaterArea::InitPool(SceneObject* parent, const ParticleSystem* smallSplash, const Animator* largeSplash,
                         const WaterSplashDownComponent* largeSplashDown) {
  constexpr int Count = 4;
  if (smallSplash) ms_WaterSmallSplashes.InitializePool(*smallSplash, Count, parent, false);
  if (largeSplash) ms_WaterLargeSplashes.InitializePool(*largeSplash, Count, parent, false);
  if (largeSplashDown) ms_WaterLargeSplashesDown.InitializePool(*largeSplashDown, Count, parent, false);
}

int WaterArea::GetAnimationId(SplashType splashType) {
  static const int Ids[] = {NameHash("EnterWater"), NameHash("ExitWater"), NameHash("HeadOut")};
  const auto index = static_cast<std::size_t>(splashType);
  // A splash type beyond the table gives 0, which stands for no state.
  return index < std::size(Ids) ? Ids[index] : 0;
}

WaterArea::WaterEffect WaterArea::GetWaterEffect(SplashType splashType) {
  const CharacterComponent* girl = MainManager::MainCharacter();
  const WaterEffect* effect = girl && girl->Particles() ? girl->Particles()->GetWaterEffect(splashType) : nullptr;
  // Without a girl, her particles or an entry for this type, the default applies: no offset and a
  // scale of 1.
  return effect ? *effect : WaterEffect();
}

EnvironmentInteraction* WaterArea::GirlOf(const Collider& other) {
  EnvironmentInteraction* girl = other.Object().GetInParents<EnvironmentInteraction>();
  // Her main collider counts even in a dry place; the tag and IsInIgnoreWater matter just for the
  // other one.
  if (!girl || Utils::IsPlayer(other.Object())) return girl;
  return other.Object().tag == Utils::PlayerStayInWaterTag && !girl->IsInIgnoreWater() ? girl : nullptr;
}

void WaterArea::LetIn(EnvironmentInteraction& girl) {
  m_Girl = &girl;
  girl.EnterWater(*this);
}

void WaterArea::LetOut() {
  // Clearing m_Girl makes a second call harmless, as when she has left and the water is then
  // disabled.
  if (m_Girl) m_Girl->LeaveWater(*this);
  m_Girl = nullptr;
}

void WaterArea::OnDisable() { LetOut(); }

}  // namespace Talvo
