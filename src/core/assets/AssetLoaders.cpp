/*
 * Components that request assets by name when they are created and put them to use in a callback:
 * a controller for an animator, an instance of a prefab, or clips for an override controller. The
 * loaders of animators, prefabs and the intro also clear the asset's reference when destroyed. The
 * rest react to being disabled, entered or created by releasing something.
 */
#include "core/assets/AssetLoaders.h"

#include "core/Utils.h"
#include "core/assets/MorvAssetsManager.h"
#include "core/assets/MorvSpriteAtlasManager.h"
#include "platform/physics/Collider.h"
#include "platform/system/Memory.h"

namespace Talvo {

FIELDS(MorvLoadAnimator, animatorName, m_Animator);
FIELDS(MorvLoadPrefab, prefabName);
FIELDS(MorvLoadBossGirlIntro);
FIELDS(MorvDeactivateBossGirlIntro);
FIELDS(MorvLoadFinalBossGirlAnimations, bossAnimator, overrideController);
FIELDS(MorvResourcesUnloadTrigger);
FIELDS(MorvReleaseManager, debugMenu);

namespace {

constexpr const char* BossGirlIntro = "BossGirlIntro";

template <class T, class F>
void RequestAsset(const std::string& name, Component& owner, F callback) {
  // Without an asset manager the request is dropped and the callback never runs.
  if (MorvAssetsManager* assets = MorvAssetsManager::Instance())
    assets->DoRequestAsset<T>(name, owner, std::move(callback));
}

void ForgetAsset(const std::string& name) {
  if (MorvAssetsManager* assets = MorvAssetsManager::Instance()) assets->ClearAssetReference(name);
}

}  // namespace

void MorvLoadAnimator::OnCreate() {
  RequestAsset<AnimatorController>(animatorName, *this, [this](std::shared_ptr<AnimatorController> controller) {
    // Checked when the controller arrives, since the animator may be gone by then.
    if (m_Animator) m_Animator->SetController(std::move(controller));
  });
}
void MorvLoadAnimator::OnDestroy() { ForgetAsset(animatorName); }

void MorvLoadPrefab::OnCreate() {
  RequestAsset<SceneObject>(prefabName, *this, [this](Ref<SceneObject> prefab) {
    objectFromPrefab = &World::Instantiate(*prefab);
    objectFromPrefab->SetParent(&Object());
  });
}
void MorvLoadPrefab::OnDestroy() { ForgetAsset(prefabName); }

void MorvLoadBossGirlIntro::OnCreate() {
  RequestAsset<SceneObject>(BossGirlIntro, *this, [this](Ref<SceneObject> prefab) {
    objectFromPrefab = &World::Instantiate(*prefab, Vector3());
    objectFromPrefab->SetParent(&Object(), false);
    timelineDirector = objectFromPrefab->GetInChildren<Timeline>(true);
  });
}
void MorvLoadBossGirlIntro::OnDestroy() {
  ForgetAsset(BossGirlIntro);
  timelineDirector = nullptr;
}

void MorvDeactivateBossGirlIntro::OnDisable() {
  // The intro is reached through the loader's static member, so no link between the two components
  // is needed; there may be none.
  if (SceneObject* intro = MorvLoadBossGirlIntro::objectFromPrefab) intro->SetActive(false);
  Log::Error("Disabled bossGirlIntroObject");
  if (MorvSpriteAtlasManager* atlases = MorvSpriteAtlasManager::Instance()) {
    // The atlas reference is cleared before its bundle is unloaded.
    atlases->ClearSpriteAtlasReference("Z6_FinalBoss_Atlas");
    atlases->UnloadBundle(AssetQueue::RemapVariantName("res://finalboss"), false);
  }
}

void MorvLoadFinalBossGirlAnimations::OnCreate() {
  const char* clips[] = {"FinalBoss06_Absorb_Girl", "FinalBoss06_Absorb_Girl_KneeledLoop",
                         "FinalBoss07_Girl_KneelTrFall", "FinalBoss08_Girl_Fall"};
  // Set to 4 before the first request, so even a callback that came at once would count down from
  // the full number.
  m_ClipsToLoad = static_cast<int>(std::size(clips));
  for (std::string name : clips)
    RequestAsset<AnimationClip>(name, *this, [this, name](std::shared_ptr<AnimationClip> clip) {
      // Each clip replaces the one named after it, such as FinalBoss08_Girl_Fall_Placeholder, and
      // the result is kept so that the replacements add up.
      if (overrideController) overrideController = overrideController->WithClip(name + "_Placeholder", std::move(clip));
      // The animator gets the controller only with the last clip, in whatever order they arrive.
      if (--m_ClipsToLoad == 0 && bossAnimator) bossAnimator->SetController(overrideController);
    });
}

void MorvResourcesUnloadTrigger::OnTriggerEnter(Collider& other) {
  // Other colliders do not use up the single release.
  if (didOnce || !Utils::IsPlayer(other.Object())) return;
  didOnce = true;
  Memory::ReleaseUnused();
}

void MorvReleaseManager::OnCreate() {
  if (debugMenu) World::Destroy(*debugMenu);
}

}  // namespace Talvo
