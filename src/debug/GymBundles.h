#pragma once
// Loading out of bundles, tried in scenes of the developers.

#include "debug/Gym.h"
#include "platform/data/AssetBundle.h"

namespace Talvo {

// The girl walks sadly, with animations that only a bundle has.
class Gym_AssetBundle : public Component {
  COMPONENT(Gym_AssetBundle, Component);

 public:
  static inline Ref<Gym_AssetBundle> Instance;           // the first one; a later one ends itself

  void LoadAssetBundle();                                // at once
  void UnloadAssetBundle() { m_AssetBundle.reset(); }
  void UnloadAssetBundleAndObjects();
  void LoadSadAnimator();
  void SetSadAnimator();
  void ResetAnimator();

  void OnStart() override;
  void OnUpdate() override;                              // K gives unused memory back

 private:
  std::optional<AssetBundle> m_AssetBundle;
  std::shared_ptr<AnimatorController> m_SadAnimator;
  BorrowedAnimator m_Animator;
};

// A volume that makes her sad, and takes her powers; or the other way round.
class SetSadTrigger : public Component {
  COMPONENT(SetSadTrigger, Component);

 public:
  void OnTriggerEnter(Collider& other) override;

 private:
  bool m_Sad = true;
};

// Loads an atlas out of a bundle and says in the log how that goes.
class LoadBundle : public Component {
  COMPONENT(LoadBundle, Component);

 public:
  void LoadAsset(const std::string& resourceName);       // at once, and shows its sprite of the current name

  void OnStart() override { StartRoutine(*this, Run()); }

 private:
  Routine Run();
  Routine LoadAssetUsingManager(std::string bundleName, std::string assetName);

  Ref<SpriteRenderer> sr;
  std::string currentName;
};

}  // namespace Talvo
