/*
 * Lets a developer try one part of the game at a time: her animations, the sound of grounds, a
 * rope, the camera's distance, property blocks, saves and a video. The components don't depend on
 * one another, and several of them poll keys in OnUpdate and act at once. The girl, the camera and
 * the managers are asked of MainManager at each use rather than kept, and a step that lacks one of
 * them is skipped.
 */
#include "debug/Gym.h"

#include "character/CharacterComponent.h"
#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"
#include "core/Colors.h"
#include "core/TransformExtensions.h"
#include "core/boot/MainManager.h"
#include "debug/DebugGraphics.h"
#include "platform/input/Input.h"
#include "presentation/camera/CameraController.h"
#include "save/SaveGameManager.h"
#include "save/progress/PlayerProgressionManager.h"

namespace Talvo {

FIELDS(Gym_Audio_Switcher, Materials, ObjectsToChange, SpawnPoint);
FIELDS(GYM_ChangeAnimator, m_NewCharacterAnimator);
FIELDS(Gym_Cuerdas, m_Rope, m_Position);
FIELDS(Gym_OblenKeyboardDebugZoom);
FIELDS(Gym_MaterialProperties, m_Tests, m_NumObjects, m_SimpleBackgroundTest, m_SimpleBackground, m_TestNumber,
       m_SimpleBackgroundTestNumber);
FIELDS(Gym_SaveGame);
FIELDS(VideoTest, m_videoClip);

void SetAllPowers(bool unlocked) {
  PlayerProgressionManager* progression = MainManager::PlayerProgression();
  for (CharacterPower power : PlayerProgressionManager::Powers)
    if (progression) progression->SetPower(power, unlocked);
}

// Wraps to the start: with a count of 3, index 1 gives 2 and index 2 gives 0. An empty list gives
// 0 instead of a division by zero.
static int Next(int index, std::size_t count) { return count ? (index + 1) % static_cast<int>(count) : 0; }

// --- her animations ----------------------------------------------------------------------------------------------

void BorrowedAnimator::Set(std::shared_ptr<AnimatorController> controller) {
  CharacterComponent* girl = MainManager::MainCharacter();
  if (!girl || !girl->Animator() || !controller) return;
  // Only the first Set keeps a backup. A second one before Restore would otherwise store the
  // borrowed controller as if it were her own.
  if (!m_MainCharacterAnimatorBackUp) m_MainCharacterAnimatorBackUp = girl->Animator()->Controller();
  girl->Animator()->SetController(std::move(controller));
}
void BorrowedAnimator::Restore() {
  CharacterComponent* girl = MainManager::MainCharacter();
  // The backup is emptied even when she is gone by now, so the next Set starts afresh with
  // whatever controller she has then.
  std::shared_ptr<AnimatorController> before = std::move(m_MainCharacterAnimatorBackUp);
  if (before && girl && girl->Animator()) girl->Animator()->SetController(std::move(before));
}

void GYM_ChangeAnimator::OnUpdate() {
  // Runs in the first update after each enabling, because OnDisable clears the flag again.
  if (std::exchange(m_done, true)) return;
  m_Animator.Set(m_NewCharacterAnimator);
  SetAllPowers(false);
}
void GYM_ChangeAnimator::OnDisable() {
  // Disabled before its first update, it has changed nothing, so there is nothing to undo.
  if (!std::exchange(m_done, false)) return;
  m_Animator.Restore();
  SetAllPowers(true);
}

// --- the sound of grounds ----------------------------------------------------------------------------------------

void Gym_Audio_Switcher::OnStart() { Select(0); }

void Gym_Audio_Switcher::Select(int material) {
  const auto count = static_cast<int>(Materials.size());
  // Adding the count first keeps a step below zero valid: of 4 materials, previous from 0 gives
  // (-1 + 4) % 4 = 3, and next from 3 gives 8 % 4 = 0.
  m_CurrentMaterial = count ? (material + count) % count : 0;
  ResetCharacter();
}

void Gym_Audio_Switcher::ResetCharacter() {
  CharacterComponent* girl = MainManager::MainCharacter();
  CameraController* camera = MainManager::MainCamera();
  if (!SpawnPoint || !girl || !camera) return;
  girl->Controller()->SetVelocity({});
  girl->ContextFSM()->GoToContext(CharacterStates::AgilityInAir, true);
  // Measured before she moves, then applied to both. With her at x 12, the camera at 13 and the
  // spawn point at 2, both shift by -10, and the camera is still 1 ahead of her.
  const Vector3 displacement = SpawnPoint->Position() - girl->Position();
  girl->Object().Translate(displacement);
  camera->Teleport(camera->Position() + displacement);
}

std::string Gym_Audio_Switcher::HelpText() const {
  const CameraController* camera = MainManager::MainCamera();
  char distance[32];
  std::snprintf(distance, sizeof distance, "%.2f",
                camera ? Distance(camera->Position(), Utils::MainCharacterPosition) : 0.0f);
  std::string text = "O: previous , P: next\nR: Reset character position\nNumbers 1 to 0 : Change camera zoom\n"
                     "Camera distance to player: " + std::string(distance) + "\n\n";
  for (std::size_t i = 0; i < Materials.size(); ++i)
    text += (static_cast<int>(i) == m_CurrentMaterial ? "-> " : "") + NameOf(Materials[i]) + "\n";
  return text;
}

void Gym_Audio_Switcher::OnUpdate() {
  if (Input::KeyPressed(LetterKey('o'))) Select(m_CurrentMaterial - 1);
  if (Input::KeyPressed(LetterKey('p'))) Select(m_CurrentMaterial + 1);
  if (Input::KeyPressed(LetterKey('r'))) ResetCharacter();
  // Queued anew in each update, as a text without a life is soon forgotten. The place is in parts
  // of the screen: 70% from the left, half way down.
  if (!Materials.empty() && DebugGraphics::IsDrawing())
    DebugGraphics::DrawText(HelpText(), {0.7f, 0.5f}, Colors::White, 15);
}

// --- a rope, the camera ------------------------------------------------------------------------------------------

void Gym_Cuerdas::OnCreate() {
  // The body of the last hinge is the free end. Without a rope or hinges lastLink stays empty and
  // OnUpdate does nothing.
  if (!m_Rope || m_Rope->AllHinges().empty()) return;
  if (const HingeJoint* hinge = m_Rope->AllHinges().back()) lastLink = hinge->GetComponent<RigidBody>();
}

void Gym_Cuerdas::OnUpdate() {
  if (!lastLink) return;
  if (Input::KeyPressed(Key::Home)) lastLink->SetBodyType(BodyType::Dynamic);
  if (Input::KeyPressed(Key::End)) {
    // Made kinematic first, so that the joints no longer pull it from the place where it is put.
    // Without m_Position it is held where it hangs. If both keys come in one frame, End wins
    // because it is handled last.
    lastLink->SetBodyType(BodyType::Kinematic);
    if (m_Position) lastLink->Object().SetPosition(m_Position->Position());
  }
}

void Gym_OblenKeyboardDebugZoom::OnUpdate() {
  constexpr float Places[] = {-3.5f, -6.5f, -9.5f, -12.5f, -22.5f, -27.5f};
  CameraController* camera = MainManager::MainCamera();
  if (!camera || Input::KeyDown(Key::LeftShift) || Input::KeyDown(Key::RightShift)) return;
  // The digit advances with each place, pressed or not, which keeps keys and places paired: 1 is
  // -3.5, 3 is -9.5, 6 is -27.5.
  for (char digit = '1'; float z : Places)
    if (Input::KeyPressed(LetterKey(digit++))) SetPositionZ(camera->Object(), z);
}

// --- property blocks ---------------------------------------------------------------------------------------------

void Gym_MaterialProperties::SetColor(std::size_t sprite, const Color& color) {
  static const int kColorBlendID = PropertyId("_ColorBlend");
  if (!m_Sprites[sprite]) return;
  MaterialPropertyBlock& block = *m_PropertyBlocks[sprite];
  // The renderer's block is read before one colour in it is changed, so that its other properties
  // are written back along with it.
  m_Sprites[sprite]->GetBlock(block);
  block.SetColor(kColorBlendID, color);
  m_Sprites[sprite]->SetBlock(block);
}

void Gym_MaterialProperties::EndTest() {
  for (SpriteRenderer* sprite : m_Sprites)
    if (sprite) World::Destroy(sprite->Object());
  // The blocks are handed back before the list is cleared. Both lists are emptied together,
  // because a sprite and its block share an index.
  MainManager::ReleaseMaterialPropertyBlocks(m_PropertyBlocks);
  m_Sprites.clear();
  m_PropertyBlocks.clear();
}

void Gym_MaterialProperties::StartTest() {
  // The old row goes first, so a number out of range or an empty template leaves no sprites at
  // all.
  EndTest();
  if (m_TestNumber < 0 || m_TestNumber >= static_cast<int>(m_Tests.size())) return;
  const SpriteRenderer* original = m_Tests[static_cast<std::size_t>(m_TestNumber)];
  if (!original) return;
  // From 0 to just below 1 over the tests; the check above rules out a division by zero. The third
  // of four tests has 0.5, hence an alpha of 0.8, and the fourth has 0.75, which is capped at 1.
  const float part = static_cast<float>(m_TestNumber) / static_cast<float>(m_Tests.size());
  for (int i = 0; i < m_NumObjects + m_TestNumber; ++i) {
    SpriteRenderer& sprite = World::Instantiate(*original);
    sprite.Object().SetPosition(original->Position() + Vector3(static_cast<float>(i), 0));
    m_Sprites.push_back(&sprite);
    m_PropertyBlocks.push_back(MainManager::AcquireMaterialPropertyBlock());
    // Needs the sprite and its block in their lists already, as it finds both by the index of the
    // last one.
    SetColor(m_Sprites.size() - 1, Colors::ColorMap(part).WithAlpha(Min(1.0f, part + 0.3f)));
  }
}

void Gym_MaterialProperties::OnUpdate() {
  if (Input::KeyPressed(LetterKey('p'))) {
    m_TestNumber = Next(m_TestNumber, m_Tests.size());
    StartTest();
  }
  if (Input::KeyPressed(LetterKey('b')) && !m_SimpleBackgroundTest.empty()) {
    // Steps before it shows, so from number 0 the first press brings the second template, if there
    // is one.
    m_SimpleBackgroundTestNumber = Next(m_SimpleBackgroundTestNumber, m_SimpleBackgroundTest.size());
    if (m_SimpleBackground) World::Destroy(*m_SimpleBackground);
    const SceneObject* background = m_SimpleBackgroundTest[static_cast<std::size_t>(m_SimpleBackgroundTestNumber)];
    m_SimpleBackground = background ? &World::Instantiate(*background) : nullptr;
  }
  const CameraController* camera = MainManager::MainCamera();
  // The row is tinted only when the background differs from the one seen last. After P the colours
  // of StartTest therefore stay until the background changes.
  if (!camera || camera->Camera().backgroundColor == m_BackgroundColor) return;
  m_BackgroundColor = camera->Camera().backgroundColor;
  // Without tests the divisor is 1. The alpha below is clamped before 0.1 is taken off: a part of
  // 0.5 gives 0.8, and 0.75 gives 0.9, the highest possible.
  const float part = static_cast<float>(m_TestNumber) / Max(static_cast<float>(m_Tests.size()), 1.0f);
  for (std::size_t i = 0; i < m_Sprites.size(); ++i) SetColor(i, m_BackgroundColor.WithAlpha(Clamp01(part + 0.4f) - 0.1f));
}

// --- saves, videos -----------------------------------------------------------------------------------------------

void Gym_SaveGame::OnUpdate() {
  SaveGameManager* saves = MainManager::SaveGameManager();
  CharacterComponent* girl = MainManager::MainCharacter();
  CameraController* camera = MainManager::MainCamera();
  if (!saves || !girl || !camera || !Input::KeyDown(Key::LeftShift)) return;
  // The girl and the camera are switched together: off before a load, and on again only once A has
  // activated what was loaded.
  auto enable = [&](bool enabled) {
    girl->Enable(enabled);
    camera->SetEnabled(enabled);
  };
  if (Input::KeyPressed(LetterKey('l'))) {
    enable(false);
    saves->LoadGameProgress();
  }
  if (Input::KeyPressed(LetterKey('a'))) {
    saves->ActivateLoadedGameProgress();
    enable(true);
  }
  if (Input::KeyPressed(LetterKey('s'))) saves->SaveGameProgression();
}

void VideoTest::OnStart() {
  auto* player = GetComponent<VideoPlayer>();
  auto* renderer = GetComponent<Renderer>();
  // Both must be on this object; without them the clip isn't started.
  if (!player || !renderer) return;
  m_videoPlayer.InitializeFromVideoPlayer(*player, *renderer);
  m_videoPlayer.Play(m_videoClip, true);
}

}  // namespace Talvo
