/*
 * Supplies sprite atlases by tag, to the provider hook of SpriteAtlas and to code that loads them
 * ahead. The accepted instance starts to open the world bundles and registers the provider; a tag
 * asked for there becomes a request in the base queue, which finds its bundle in the table here.
 * These requests have no owner, so they last until the atlas has come or has failed to load.
 */
#include "core/assets/MorvSpriteAtlasManager.h"

namespace Talvo {

FIELDS(MorvSpriteAtlasManager);

std::span<const AssetBundleContents> MorvSpriteAtlasManager::AllBundles() {
  // Static, because the returned span only points to the array.
  static const AssetBundleContents bundles[] = {
      {"additivefinalhub", {"AdditiveFinalHub_Assets", "AdditiveFinalHub_AssetsGlow"}},
      {"bridgehub_art-bridgehub-mainhub-mainhub_art",
       {"BridgeHub_Art-BridgeHub-MainHub-MainHub_Art_Assets", "BridgeHub_Art-BridgeHub-MainHub-MainHub_Art_AssetsGlow",
        "BridgeHub_Art-BridgeHub-MainHub-MainHub_Art_AssetsSpriteMask",
        "BridgeHub_Art-BridgeHub-MainHub-MainHub_Art_AssetsSpriteMaskGlow"}},
      {"cave-cave_colossus-cave_eelchase-cave_turtle",
       {"Cave-Cave_Colossus-Cave_EelChase-Cave_Turtle_Assets", "Cave-Cave_Colossus-Cave_EelChase-Cave_Turtle_AssetsGlow",
        "Cave-Cave_Colossus-Cave_EelChase-Cave_Turtle_AssetsSpriteMask",
        "Cave-Cave_Colossus-Cave_EelChase-Cave_Turtle_AssetsSpriteMaskGlow"}},
      {"desert", {"Desert_Assets", "Desert_AssetsGlow", "Desert_AssetsSpriteMask"}},
      {"desert_mill", {"Desert_Mill_Assets", "Desert_Mill_AssetsSpriteMask"}},
      {"desert_slide", {"Desert_Slide_Assets", "Desert_Slide_AssetsGlow", "Desert_Slide_AssetsSpriteMask"}},
      {"forest", {"Forest_Assets", "Forest_AssetsSpriteMask"}},
      {"insideboss", {"InsideBoss_Assets"}},
      {"lighthouse", {"Lighthouse_Assets", "Lighthouse_AssetsGlow", "Lighthouse_AssetsSpriteMask"}},
      {"sky-sky_entry",
       {"Sky-Sky_Entry_Assets", "Sky-Sky_Entry_AssetsGlow", "Sky-Sky_Entry_AssetsSpriteMask",
        "Sky-Sky_Entry_AssetsSpriteMaskGlow"}},
      {"tower-tower_top-tower_colossus",
       {"Tower-Tower_Top-Tower_Colossus_Assets", "Tower-Tower_Top-Tower_Colossus_AssetsSpriteMask"}},
      // Not of the world: opened when they are first needed.
      {"finalboss", {"Z6_FinalBoss_Atlas"}},
      {"ink", {"InkGirlAtlas", "InkMushroomAtlas", "InkTopAtlas"}},
  };
  return bundles;
}

// Relies on the order of the table: its first 11 entries end with the tower. Another world bundle
// must go before "finalboss" and raise this number.
std::span<const AssetBundleContents> MorvSpriteAtlasManager::WorldBundles() { return AllBundles().first(11); }

void MorvSpriteAtlasManager::OnCreate() {
  if (!BecomeInstance()) return;
  for (const AssetBundleContents& bundle : WorldBundles()) LoadBundle("res://" + bundle.bundleName);
  SpriteAtlas::SetProvider(SpriteAtlasRequestedCallback);
}

void MorvSpriteAtlasManager::OnDestroy() {
  if (!Instance() || Instance() == this) SpriteAtlas::SetProvider({});   // a refused second one leaves it
}

void MorvSpriteAtlasManager::SpriteAtlasRequestedCallback(const std::string& tag, AtlasCallback deliver) {
  // Without an instance the request is dropped and deliver is not called.
  if (MorvSpriteAtlasManager* atlases = Instance()) atlases->DoRequestAtlas(tag, std::move(deliver));
}

void MorvSpriteAtlasManager::DoRequestAtlas(const std::string& tag, AtlasCallback callback) {
  // Left empty when there is no callback: a wrapper round an empty one would count as a callback
  // for the queue, which would then call it.
  Callback answer;
  if (callback)
    answer = [callback = std::move(callback)](const std::any& atlas) {
      // The cast must name the very type that the loader put into the any, else it throws.
      callback(std::any_cast<std::shared_ptr<SpriteAtlas>>(atlas));
    };
  Request(tag, &LoadAssetAsync<SpriteAtlas>, nullptr, std::move(answer));
}

bool MorvSpriteAtlasManager::PreloadAtlas(const std::string& tag) {
  // A missing atlas counts as done, so that whoever polls this does not wait for it forever.
  if (AtlasIsLoaded(tag) || IsMissing(tag)) return true;
  // Repeated calls while it loads add no second request.
  if (!IsRequested(tag)) DoRequestAtlas(tag);
  return false;
}

}  // namespace Talvo
