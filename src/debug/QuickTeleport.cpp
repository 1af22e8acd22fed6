/*
 * Moves the girl and the camera to chosen markers and sets her progress to fit the place. OnStart
 * gathers the markers below this object in sorted order; after that a key press becomes a child
 * position, GoTo checks it, and Teleport makes the move. If the target also carries a
 * TeleportUnlocks, its powers, colours and fireflies are applied last. SetTargets has to run
 * before the keys, because they choose by place among the children and not by a marker's own
 * index.
 */
#include "debug/QuickTeleport.h"

#include <algorithm>

#include "character/CharacterComponent.h"
#include "character/MainCharacterContextFSM.h"
#include "core/TransformExtensions.h"
#include "core/boot/MainManager.h"
#include "platform/input/Input.h"
#include "presentation/camera/CameraController.h"
#include "save/progress/PlayerProgressionManager.h"
#include "world/fireflies/FirefliesController.h"

namespace Talvo {

FIELDS(QuickTeleport);
FIELDS(QuickTeleportTarget, index);
FIELDS(TeleportUnlocks, unlockAgility, unlockHeavy, unlockLightness, unlockDive, unlockSing, unlockRed, unlockGreen,
       unlockBlue, unlockYellow, unlockLilac, numberOfFireflies);

void QuickTeleport::OnStart() {
  // currentIdx is static and would otherwise keep the value left by an earlier object.
  currentIdx = 0;
  SetTargets();
}

void QuickTeleport::SetTargets() {
  std::vector<QuickTeleportTarget*> targets = World::FindAll<QuickTeleportTarget>();
  // Only the order of the indices counts: markers with 5, 10 and 20 become children 0, 1 and 2,
  // and answer to those digits. Equal indices keep the order in which FindAll gave them.
  std::ranges::stable_sort(targets, {}, &QuickTeleportTarget::index);
  for (int i = 0; QuickTeleportTarget* target : targets) {
    target->Object().SetParent(&Object());
    target->Object().SetSiblingIndex(i++);
  }
}

void QuickTeleport::OnUpdate() {
  // Relies on the ten keypad digits having consecutive values in Key.
  for (int i = 0; i < 10; ++i)
    if (Input::KeyPressed(static_cast<Key>(static_cast<int>(Key::Keypad0) + i))) GoTo(i);
  if (Input::KeyPressed(LetterKey('p'))) GoTo(currentIdx + 1);
  if (Input::KeyPressed(LetterKey('o'))) GoTo(currentIdx - 1);
}

void QuickTeleport::GoTo(int index) {
  // Lets OnUpdate pass currentIdx + 1 or - 1 unchecked. With 12 children, P at 11 asks for 12 and
  // currentIdx stays 11; there is no wrapping round.
  if (index < 0 || index >= static_cast<int>(Object().Children().size())) return;
  currentIdx = index;
  Teleport(*Object().Children()[static_cast<std::size_t>(index)]);
}

void QuickTeleport::Teleport(SceneObject& target) {
  CharacterComponent* girl = MainManager::MainCharacter();
  if (!girl) return;
  // The girl, and the camera below, keep their own z, so a marker's depth does not matter.
  girl->Object().SetPosition(WithZ(target.Position(), girl->Position().z));
  if (CameraController* camera = MainManager::MainCamera())
    camera->Object().SetPosition(WithZ(target.Position(), camera->Position().z));
  girl->ContextFSM()->GoToContext(CharacterStates::AgilityGround, true);
  Log::Info("Teleported to: " + target.name);
  if (auto* unlocks = target.GetComponent<TeleportUnlocks>()) {
    unlocks->UpdatePowers();
    unlocks->UpdateColors();
    unlocks->UpdateFireflies();
  }
}

void TeleportUnlocks::UpdatePowers() {
  const std::pair<CharacterPower, bool> wanted[] = {{CharacterPower::Agility, unlockAgility},
                                                    {CharacterPower::Heavy, unlockHeavy},
                                                    {CharacterPower::Lightness, unlockLightness},
                                                    {CharacterPower::Dive, unlockDive},
                                                    {CharacterPower::Sing, unlockSing}};
  PlayerProgressionManager& progression = *MainManager::PlayerProgression();
  // Works both ways: a power whose flag is false is taken away. SetPower runs only on a
  // difference, so a power that already fits is not set again.
  for (auto [power, unlock] : wanted)
    if (unlock != progression.IsPowerUnlocked(power)) progression.SetPower(power, unlock);
}

void TeleportUnlocks::UpdateColors() {
  using enum ColorManager::ColorType;
  const std::pair<ColorManager::ColorType, bool> wanted[] = {
      {Red, unlockRed}, {Green, unlockGreen}, {Blue, unlockBlue}, {Yellow, unlockYellow}, {Lilac, unlockLilac}};
  PlayerProgressionManager& progression = *MainManager::PlayerProgression();
  for (auto [color, unlock] : wanted)
    if (unlock != progression.IsColorUnlocked(color)) progression.SetColor(color, unlock);
}

void TeleportUnlocks::UpdateFireflies() {
  const CharacterComponent* girl = MainManager::MainCharacter();
  // 0 is a real count here and is passed on.
  if (numberOfFireflies >= 0 && girl && girl->Fireflies()) girl->Fireflies()->SetNumFireflies(numberOfFireflies, false);
}

}  // namespace Talvo
