/*
 * Keeps the fireflies that follow the girl, in the order in which they came, and decides which
 * path each one flies. AcquireBoid and ReleaseBoid are the way in and out of the list; other
 * methods reach it through ownership. Paths have priorities, and a firefly is not drawn from a
 * higher one to a lower. Without a task they go home, and now and then one flies a loop. A hint
 * interrupts these loops: it excites the fireflies one by one, from the last to the first, and
 * ends with a wave.
 */
#include "world/fireflies/FirefliesController.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "core/TransformExtensions.h"
#include "core/boot/MainManager.h"
#include "platform/math/Random.h"
#include "save/SaveGameManager.h"
#include "save/progress/PlayerProgressionManager.h"

namespace Talvo {

FIELDS(FirefliesController, m_Homes, m_NewFireflyPath, m_InputPath, m_LoopPath, m_NextLoopMinMaxTime,
       m_DoLoopProbability, m_HasFireflyInput, m_MagicWaveAnimator, m_TimeBetweenHints, m_HintsInitialDelay);

namespace {

constexpr int MostFireflies = 100;                  // a damaged save may ask for any number
constexpr float WaveHeight = 2.44f;                 // above her; around her while she dives

}  // namespace

void SetFireflyCountSwitch(int count) {
  using Position = SoundIds::SWITCHES::SFX_FIREFLY_CONSTELLATION_POSITION;
  using State = Position::SWITCH;
  constexpr std::uint32_t States[] = {
      State::SFX_FIREFLY_CONSTELLATION_POSITION_01, State::SFX_FIREFLY_CONSTELLATION_POSITION_02,
      State::SFX_FIREFLY_CONSTELLATION_POSITION_03, State::SFX_FIREFLY_CONSTELLATION_POSITION_04,
      State::SFX_FIREFLY_CONSTELLATION_POSITION_05, State::SFX_FIREFLY_CONSTELLATION_POSITION_06};
  // There are six positions, so a count of 0 uses the first and one of 9 the sixth.
  if (::Talvo::AudioManager* audio = MainManager::AudioManager())
    audio->SetSwitch(Position::GROUP, States[Clamp(count, 1, 6) - 1], audio->Object());
}

// Walks over a copy, because what is done to a firefly may end its path or change its owner, and
// so change the list during the walk.
template <class F>
void FirefliesController::ForEach(F&& f) {
  for (const Ref<FireflyBoid>& firefly : std::vector(m_Fireflies))
    if (firefly) f(*firefly);
}

// --- the holder --------------------------------------------------------------------------------------------------

void FirefliesController::AcquireBoid(Boid& boid) {
  boid.ListenFinishPath(*this);
  // The cast takes for granted that a boid handed over here is a FireflyBoid. New ones go to the
  // back, which gives the hint its order.
  m_Fireflies.push_back(static_cast<FireflyBoid*>(&boid));
}
void FirefliesController::ReleaseBoid(Boid& boid) {
  boid.ReleaseFinishPath(*this);
  auto it = std::find(m_Fireflies.begin(), m_Fireflies.end(), static_cast<FireflyBoid*>(&boid));
  if (it != m_Fireflies.end()) m_Fireflies.erase(it);
}

void FirefliesController::OnBoidFinishPath(Boid& boid, IBoidPath*) {
  auto& firefly = static_cast<FireflyBoid&>(boid);
  if (m_HasFireflyInput && m_InputPath) SendFireflyToPath(firefly, *m_InputPath);
  else SendFirelfyHome(firefly);
}

void FirefliesController::SetNumFireflies(int count, bool saveGame) {
  count = Clamp(count, 0, MostFireflies);
  if (count < GetNumFireflies()) {
    while (GetNumFireflies() > count) {
      // The oldest go first. The loop ends because a freed firefly leaves the list through
      // ReleaseBoid; an empty entry has no firefly to do that and is erased directly.
      if (m_Fireflies.front()) MainManager::FreeFirefly(*m_Fireflies.front());
      else m_Fireflies.erase(m_Fireflies.begin());
    }
    ResetPositions();
  }
  while (GetNumFireflies() < count) PickUpFirefly(MainManager::MainCharacter()->Position(), false, saveGame, true);
}

// --- sending them ------------------------------------------------------------------------------------------------

bool FirefliesController::SendFireflyToPath(FireflyBoid& firefly, IBoidPath& path) {
  const IBoidPath* current = firefly.TargetPath();
  // Equal priorities give way, so a new path replaces another of the same rank.
  if (current && current->PathPriority() > path.PathPriority()) return false;
  firefly.SetTargetPath(&path);
  return true;
}

FireflyBoid* FirefliesController::SendAvailableFireflyToPath(IBoidPath& path) {
  FireflyBoid* best = nullptr;
  // Starting from the priority of the new path rules out fireflies on more important ones. Among
  // equals the last wins: for a path of rank 2 and fireflies of rank 1, 0 and 0, the third is
  // taken.
  BoidPathPriority lowest = path.PathPriority();
  for (FireflyBoid* firefly : m_Fireflies) {
    if (!firefly) continue;
    const IBoidPath* current = firefly->TargetPath();
    // A firefly without a path counts as Default and can still be picked.
    const BoidPathPriority priority = current ? current->PathPriority() : BoidPathPriority::Default;
    if (priority > lowest) continue;
    lowest = priority;
    best = firefly;
  }
  if (best) best->SetTargetPath(&path);
  return best;
}

FireflyBoid* FirefliesController::SendFireflyToPathWithIndex(IBoidPath& path, int index) {
  if (index < 0 || index >= GetNumFireflies()) return nullptr;
  FireflyBoid* firefly = m_Fireflies[static_cast<std::size_t>(index)];
  return firefly && SendFireflyToPath(*firefly, path) ? firefly : nullptr;
}

void FirefliesController::SendAllAvailableFirefliesToPath(IBoidPath& path, std::vector<Ref<Boid>>& sent) {
  sent.clear();
  ForEach([&](FireflyBoid& firefly) {
    // The list names just those that took the path, so the caller does not wait for one that
    // refused.
    if (SendFireflyToPath(firefly, path)) sent.push_back(&firefly);
  });
}
void FirefliesController::SendAllFirefliesToPath(IBoidPath& path) {
  ForEach([&](FireflyBoid& firefly) { SendFireflyToPath(firefly, path); });
}

IBoidPath* FirefliesController::GetAvailableHome() const {
  for (BoidPath* home : m_Homes)
    if (home && home->IsAvailable) return home;
  // When no home is available the first one is shared. With no homes the firefly stays without a
  // path, and OnUpdate tries again.
  return m_Homes.empty() ? nullptr : m_Homes.front().Get();
}
void FirefliesController::SendFirelfyHome(FireflyBoid& firefly) {
  if (IBoidPath* home = GetAvailableHome()) SendFireflyToPath(firefly, *home);
}
void FirefliesController::SendAllFirefliesHome() {
  ForEach([&](FireflyBoid& firefly) { SendFirelfyHome(firefly); });
}
void FirefliesController::RecollectFireflies() {
  // OnBoidFinishPath listens for the end of a path and chooses where a firefly goes next.
  ForEach([](FireflyBoid& firefly) { firefly.FinishPath(); });
}

// --- new ones ----------------------------------------------------------------------------------------------------

void FirefliesController::PickUpFirefly(const Vector3& position, bool triggerHint, bool saveGame, bool safeSave) {
  // The others are called back before the new one joins, so its own path is not ended with theirs.
  RecollectFireflies();
  FireflyBoid& firefly = MainManager::NewFirefly(*this);
  firefly.ResetFirefly(position);
  PlayerProgressionManager* progression = MainManager::PlayerProgression();
  // The new firefly is already counted: with 7 carried and 8 needed, this one sets off the hint. A
  // count beyond the needed one does not.
  if (triggerHint && progression && GetNumFireflies() == progression->NextNeededFireflies) TriggerFirefliesHint();
  if (m_DoFirefliesHint || !m_NewFireflyPath) SendFirelfyHome(firefly);
  else SendFireflyToPath(firefly, *m_NewFireflyPath);
  if (!saveGame) return;
  MainCharacterContextFSM* girl = GirlMoves();
  // The safe way needs the girl's state machine; without it the progress is saved directly.
  if (safeSave && girl)
    girl->CharacterContextHelper().SafeSaveGame(CharacterContextHelper::SaveGameType::Progression);
  else if (::Talvo::SaveGameManager* saves = MainManager::SaveGameManager()) saves->SaveGameProgression();
}

void FirefliesController::PickUpSpawnedFireflies(std::vector<Ref<Boid>> fireflies, bool saveGame) {
  RecollectFireflies();
  // Taken over from the back, so the first of the given fireflies ends up last in the list and is
  // the first to be excited in the hint.
  for (auto it = fireflies.rbegin(); it != fireflies.rend(); ++it) {
    if (!*it) continue;
    auto& firefly = static_cast<FireflyBoid&>(**it);
    firefly.RequestOwnership(this);
    if (m_NewFireflyPath) SendFireflyToPath(firefly, *m_NewFireflyPath);
  }
  ::Talvo::SaveGameManager* saves = MainManager::SaveGameManager();
  if (saveGame && saves) saves->SaveGameProgression();
  AudioManager::Post(SoundIds::EVENTS::PLAY_SFX_FIREFLY_GIRL_FOLLOW_IN);
  // Triggered after the hand-over, so that the new fireflies are counted. Unlike PickUpFirefly,
  // this does not ask how many are needed.
  TriggerFirefliesHint();
}

// --- their frames ------------------------------------------------------------------------------------------------

void FirefliesController::OnStart() {
  m_NextLoopTimer.Start(Random::Shared().Range(m_NextLoopMinMaxTime.x, m_NextLoopMinMaxTime.y));
}

void FirefliesController::OnUpdate() {
  for (FireflyBoid* firefly : m_Fireflies)
    if (firefly && !firefly->TargetPath()) SendFirelfyHome(*firefly);   // its path went with its level
  // Loops rest during a hint, which uses the same loop path for its own fireflies.
  if (!m_DoFirefliesHint) UpdateLoop();
  if (m_DoFirefliesHint) UpdateHint();
}

void FirefliesController::UpdateLoop() {
  if (!m_NextLoopTimer.IsElapsed()) return;
  // Restarted before the chance is drawn, so a draw that fails waits for a whole new interval
  // instead of trying again in the next frame.
  m_NextLoopTimer.Start(Random::Shared().Range(m_NextLoopMinMaxTime.x, m_NextLoopMinMaxTime.y));
  if (m_LoopPath && Random::Shared().Value() <= m_DoLoopProbability) SendAvailableFireflyToPath(*m_LoopPath);
}

void FirefliesController::TriggerFirefliesHint() {
  m_DoFirefliesHint = true;
  // This is one past the last index. UpdateHint lowers it before use, so the countdown begins with
  // the last firefly.
  m_HintsToTrigger = GetNumFireflies();
  SetFireflyCountSwitch(m_HintsToTrigger);
}

void FirefliesController::UpdateHint() {
  if (!m_FirefliesHintTimer.IsStarted()) {          // not before she stands or swims
    const MainCharacterContextFSM* girl = GirlMoves();
    if (girl && (girl->IsGrounded() || girl->IsInSwimState()))
      m_FirefliesHintTimer.StartWithDelay(m_TimeBetweenHints, m_HintsInitialDelay);
  }
  if (!m_FirefliesHintTimer.IsElapsed()) return;
  // Calms the firefly of the step before. With 3 fireflies the first call gets index 3, which
  // ChillFirefly ignores; then 2, 1 and 0 are excited in turn, and the next step gives -1 and ends
  // the hint.
  ChillFirefly(m_HintsToTrigger);
  m_HintsToTrigger = Min(m_HintsToTrigger, GetNumFireflies()) - 1;   // some may have gone meanwhile
  if (m_HintsToTrigger < 0) return EndHint();
  AudioManager::Post(SoundIds::EVENTS::PLAY_SFX_FIREFLY_CONSTELLATION_RIGHT_POSITION);
  if (FireflyBoid* firefly = m_Fireflies[static_cast<std::size_t>(m_HintsToTrigger)]) {
    firefly->Excite();
    if (m_LoopPath) SendFireflyToPath(*firefly, *m_LoopPath);
  }
  // The last firefly gets twice the time before the closing sound and wave.
  m_FirefliesHintTimer.Start(m_HintsToTrigger == 0 ? 2 * m_TimeBetweenHints : m_TimeBetweenHints);
}

void FirefliesController::EndHint() {
  // A stopped timer makes the next hint wait again until she stands or swims.
  m_FirefliesHintTimer.Stop();
  m_DoFirefliesHint = false;
  // Calms the whole list and not just one index, since fireflies that left during the hint may
  // have shifted the others.
  ChillFireflies();
  AudioManager::Post(SoundIds::EVENTS::PLAY_SFX_FIREFLIES_ALLCOLLECTED);
  if (!m_MagicWaveAnimator) return;
  const MainCharacterContextFSM* girl = GirlMoves();
  SceneObject& wave = m_MagicWaveAnimator->Object();
  // Just the height changes: 0 while she dives, otherwise WaveHeight; x and z stay as they are.
  wave.SetLocalPosition(WithY(wave.LocalPosition(), girl && girl->IsInDive() ? 0 : WaveHeight));
  m_MagicWaveAnimator->Play("Activate");
}

void FirefliesController::ChillFirefly(int index) {
  if (index >= 0 && index < GetNumFireflies() && m_Fireflies[static_cast<std::size_t>(index)])
    m_Fireflies[static_cast<std::size_t>(index)]->Chill();
}
void FirefliesController::ExciteFireflies() {
  ForEach([](FireflyBoid& firefly) { firefly.Excite(); });
}
void FirefliesController::ChillFireflies() {
  ForEach([](FireflyBoid& firefly) { firefly.Chill(); });
}

void FirefliesController::ResetPositions() {
  ForEach([](FireflyBoid& firefly) { firefly.ResetFirefly(MainManager::MainCharacter()->Position()); });
}
void FirefliesController::Teleport(const Vector3& displacement) {
  ForEach([&](FireflyBoid& firefly) { firefly.Teleport(displacement); });
}

// --- saving ------------------------------------------------------------------------------------------------------

void FirefliesController::OnEnable() {
  if (::Talvo::SaveGameManager* saves = MainManager::SaveGameManager())
    saves->RegisterSaveGameListener(SectionType::Progress, *this, false);
}
void FirefliesController::OnDisable() {
  if (::Talvo::SaveGameManager* saves = MainManager::SaveGameManager())
    saves->UnregisterSaveGameListener(SectionType::Progress, *this, false);
}

void FirefliesController::ListSaved(SavedFields& saved) {
  int count = GetNumFireflies();
  saved("NumFireflies", count);
  // The same method writes and reads. After reading, fireflies are made or freed to match the
  // number, without a save, since this happens in the middle of loading.
  if (saved.IsReading()) SetNumFireflies(count, false);
}

void FirefliesController::ResetSection(SectionType) {
  SetNumFireflies(0, false);
  // A running hint would count fireflies that have just been freed, so it is dropped without its
  // closing sound and wave.
  m_DoFirefliesHint = false;
  m_FirefliesHintTimer.Stop();
}

}  // namespace Talvo
