/*
 * Lists the bundle and the asset names that requests to this manager are matched against; a
 * request for any other name only logs an error.
 */
#include "core/assets/MorvAssetsManager.h"

namespace Talvo {

FIELDS(MorvAssetsManager);

std::span<const AssetBundleContents> MorvAssetsManager::Bundles() const {
  static const AssetBundleContents bundles[] = {
      {"girl",
       {"Girl_Controller", "MainCharacter_YellowHand", "BossGirlIntro", "FinalBoss06_Absorb_Girl",
        "FinalBoss06_Absorb_Girl_KneeledLoop", "FinalBoss07_Girl_KneelTrFall", "FinalBoss08_Girl_Fall"}},
  };
  return bundles;
}

}  // namespace Talvo
