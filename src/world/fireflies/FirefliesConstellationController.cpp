/*
 * Takes the fireflies that the girl carries, sends them to the stars and waits for them. Send
 * picks a star for each, becomes the owner of the firefly and raises the sent count;
 * OnBoidReachTarget raises the reached count. When the two meet, the fireflies are freed and the
 * progress may be saved. Both counts run over the whole game and start from the saved number,
 * while m_LastTargets covers the latest sending alone.
 */
#include "world/fireflies/FirefliesConstellationController.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "character/CharacterComponent.h"
#include "core/boot/MainManager.h"
#include "save/SaveGameManager.h"
#include "save/progress/PlayerProgressionManager.h"
#include "world/fireflies/FirefliesController.h"

namespace Talvo {

FIELDS(FirefliesConstellationController, m_Targets, m_FirstTarget, m_OnActivation, m_ConstelationAnimator);
OPERATIONS(FirefliesConstellationController, SendAllFireflies, SendAllFirefliesNoSaving, ShowConstellation,
           LastTargetsPlaySuccess);

void FirefliesConstellationController::OnCreate() {
  if (PlayerProgressionManager* progression = MainManager::PlayerProgression())
    m_FirefliesReachCount = m_FirefliesSentCount = progression->NumConstellationFireflies;
  ShowConstellation(false);
  m_OnActivation.DoActionInverted();
}

void FirefliesConstellationController::ShowConstellation(bool playSound) {
  if (playSound) AudioManager::Post(SoundIds::EVENTS::PLAY_SFX_FIREFLY_CONSTELLATION_COMPLETE);
  static constexpr struct {
    int fireflies;                               // from so many on
    NameId state;
  } Steps[] = {{21, "Constelation_HUB_01_Sky_Activate"},
               {16, "Constelation_HUB_01_Cave_Activate"},
               {10, "Constelation_HUB_01_Forest_Activate"},
               {8, "Constelation_HUB_01_Desert_Activate"},
               {1, "Constelation_HUB_01_Lighthouse_Activate"}};
  // The steps must stay in falling order, because the first one that fits wins: 12 fireflies miss
  // 21 and 16 and play the state for 10. With none arrived, nothing is played.
  for (const auto& step : Steps)
    if (m_FirefliesReachCount >= step.fireflies) {
      if (m_ConstelationAnimator) m_ConstelationAnimator->Play(step.state);
      return;
    }
}

void FirefliesConstellationController::LastTargetsPlaySuccess(int index) {
  if (index >= 0 && index < GetLastFirefliesSent() && m_LastTargets[static_cast<std::size_t>(index)])
    m_LastTargets[static_cast<std::size_t>(index)]->PlaySuccess();
}

void FirefliesConstellationController::Send(bool saveOnArrival) {
  m_SaveOnFirefliesReachTarget = saveOnArrival;
  // Cleared before the early return, so that a sending that could not start reports 0 fireflies.
  m_LastTargets.clear();
  CharacterComponent* girl = MainManager::MainCharacter();
  FirefliesController* carried = girl ? girl->Fireflies() : nullptr;
  if (!carried || m_Targets.empty()) return;
  const int count = carried->GetNumFireflies();
  for (int i = 0; i < count; ++i) {
    // Stars are taken from m_FirstTarget on and wrap round: with 21 targets, 10 arrived and a
    // start of 6, the first firefly gets star 16 and the sixth gets 21 % 21 = 0.
    const auto star = static_cast<std::size_t>(i + m_FirstTarget + m_FirefliesReachCount) % m_Targets.size();
    FireflyBoid* firefly = m_Targets[star] ? carried->SendAvailableFireflyToPath(*m_Targets[star]) : nullptr;
    // An empty star, or no firefly free for it, ends the sending; those sent so far stay counted.
    if (!firefly) break;
    m_LastTargets.push_back(m_Targets[star]);
    firefly->RequestOwnership(this);
    ++m_FirefliesSentCount;
  }
  if (PlayerProgressionManager* progression = MainManager::PlayerProgression())
    progression->NumConstellationFireflies = m_FirefliesSentCount;
}

void FirefliesConstellationController::AcquireBoid(Boid& boid) {
  boid.ListenReachTarget(*this);
  m_Fireflies.push_back(&boid);
}
void FirefliesConstellationController::ReleaseBoid(Boid& boid) {
  boid.ReleaseReachTarget(*this);
  std::erase(m_Fireflies, &boid);
}

void FirefliesConstellationController::OnBoidReachTarget() {
  // Arrivals are merely counted: with 5 from before and 3 sent, the calls give 6, 7 and 8, and the
  // last one goes on.
  if (++m_FirefliesReachCount != m_FirefliesSentCount) return;
  FreeFireflies();
  if (m_FirefliesReachCount == static_cast<int>(m_Targets.size())) m_OnActivation.DoAction();
  SaveGameManager* saves = MainManager::SaveGameManager();
  if (m_SaveOnFirefliesReachTarget && saves) saves->SaveGameProgression();
}

void FirefliesConstellationController::FreeFireflies() {
  // The loop relies on FreeFirefly leading to ReleaseBoid, which takes the entry out of the list.
  // Without that it would not end. Empty references are dropped here.
  while (!m_Fireflies.empty()) {
    if (Boid* firefly = m_Fireflies.back()) MainManager::FreeFirefly(static_cast<FireflyBoid&>(*firefly));
    else m_Fireflies.pop_back();
  }
}

}  // namespace Talvo
