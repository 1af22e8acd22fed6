/*
 * Tries asset bundles in two ways. One half borrows an animator controller from a bundle: a
 * trigger volume reaches the shared Instance, which opens the bundle, loads the controller and
 * passes it to m_Animator, or lets go of it again. The other half loads a sprite atlas, once as a
 * routine that waits for each step and logs the time taken, and on request in a single call that
 * swaps the shown sprite. The calls that do not wait go through the two helpers at the top, which
 * turn a DataError into an empty result.
 */
#include "debug/GymBundles.h"

#include "core/Utils.h"
#include "core/assets/AssetQueue.h"
#include "core/device/MorvDebugConsole.h"
#include "platform/input/Input.h"
#include "platform/physics/Collider.h"
#include "platform/system/Clock.h"
#include "platform/system/Memory.h"

namespace Talvo {

FIELDS(Gym_AssetBundle);
FIELDS(SetSadTrigger, m_Sad);
FIELDS(LoadBundle);
OPERATIONS(Gym_AssetBundle, LoadAssetBundle, UnloadAssetBundle, UnloadAssetBundleAndObjects, LoadSadAnimator,
           SetSadAnimator, ResetAnimator);
OPERATIONS(LoadBundle, LoadAsset);

// Goes before a bundle's name; the result passes through RemapVariantName before it is opened.
constexpr const char* BundlePrefix = "res://";

// None when there is no such asset.
template <class T>
static std::shared_ptr<T> LoadAtOnce(const AssetBundle& bundle, const std::string& name) {
  // A DataError ends here as none, with a warning. The any has to hold exactly a shared_ptr<T>:
  // another type throws bad_any_cast, which this handler does not catch.
  try {
    return std::any_cast<std::shared_ptr<T>>(LoadAssetAsync<T>(bundle.FileOf(name))->Take());
  } catch (const DataError& e) {
    Log::Warning(e.what());
    return nullptr;
  }
}
static std::optional<AssetBundle> OpenAtOnce(const std::string& path) {
  // Says nothing on failure, so a caller has to report the empty result itself.
  try {
    return AssetBundle::OpenAsync(path)->Take();
  } catch (const DataError&) {
    return {};
  }
}

// --- the sad girl ------------------------------------------------------------------------------------------------

void Gym_AssetBundle::OnStart() {
  if (Instance && Instance != this) World::Destroy(static_cast<Component&>(*this));
  else Instance = this;
}

void Gym_AssetBundle::OnUpdate() {
  if (Input::KeyPressed(LetterKey('k'))) Memory::ReleaseUnused();
}

void Gym_AssetBundle::LoadAssetBundle() {
  // An open bundle is kept. After a failure m_AssetBundle stays empty, so the next call tries
  // again.
  if (m_AssetBundle) return;
  m_AssetBundle = OpenAtOnce(AssetBundle::Folder() + "/sadwalk_bundle");
  if (!m_AssetBundle) Log::Info("Failed to load AssetBundle!");
}

void Gym_AssetBundle::UnloadAssetBundleAndObjects() {
  // Has to come before the unload, since the test needs the bundle still open. If the bundle was
  // closed alone earlier, the controller is kept, and LoadSadAnimator does not load it anew.
  if (m_AssetBundle) m_SadAnimator = nullptr;
  UnloadAssetBundle();
}

void Gym_AssetBundle::LoadSadAnimator() {
  LoadAssetBundle();
  if (m_AssetBundle && !m_SadAnimator)
    m_SadAnimator = LoadAtOnce<AnimatorController>(*m_AssetBundle, "Girl_SadController.controller");
}

void Gym_AssetBundle::SetSadAnimator() {
  LoadSadAnimator();
  m_Animator.Set(m_SadAnimator);
}

void Gym_AssetBundle::ResetAnimator() {
  UnloadAssetBundleAndObjects();
  m_Animator.Restore();
}

void SetSadTrigger::OnTriggerEnter(Collider& other) {
  // Whatever enters switches the animator, while the powers change only when it is the player.
  if (Gym_AssetBundle* gym = Gym_AssetBundle::Instance) m_Sad ? gym->SetSadAnimator() : gym->ResetAnimator();
  if (Utils::IsPlayer(other.Object())) SetAllPowers(!m_Sad);
}

// --- an atlas ----------------------------------------------------------------------------------------------------

Routine LoadBundle::Run() {
  MorvDebugConsole::Log("LoadBundle - Start - 1");
  sr = GetComponent<SpriteRenderer>();
  const bool hasSprite = sr && sr->sprite;
  // Set before the first wait, so LoadAsset can already look for this name while Run is still
  // loading.
  currentName = hasSprite ? sr->sprite->name : "AssetTest";
  MorvDebugConsole::Log((hasSprite ? "TAKEN from Sprite - currentName = " : "Hardoced name - currentName = ") + currentName);
  co_await LoadAssetUsingManager("ab_playground", "PlaygroundAtlas");
  MorvDebugConsole::Log("LoadBundle - End - 1");
}

// Takes its strings by value: a coroutine keeps its own copies of such parameters across the
// waits, where references could dangle.
Routine LoadBundle::LoadAssetUsingManager(std::string bundleName, std::string assetName) {
  const float start = Clock::UnscaledTime();
  std::shared_ptr<SpriteAtlas> atlas;
  // When a step throws a DataError, atlas stays null, and the log line after the block tells of
  // the failure and the time it took.
  try {
    auto opening = AssetBundle::OpenAsync(AssetQueue::RemapVariantName(BundlePrefix + bundleName));
    co_await Until(opening);
    auto loading = LoadAssetAsync<SpriteAtlas>(opening->Take().FileOf(assetName));
    co_await Until(loading);
    atlas = std::any_cast<std::shared_ptr<SpriteAtlas>>(loading->Take());
  } catch (const DataError&) {   // told below
  }
  Log::Info(assetName + " from bundle " + bundleName + (atlas ? " was" : " was not") + " loaded successfully in " +
            std::to_string(Clock::UnscaledTime() - start) + " seconds");
}

void LoadBundle::LoadAsset(const std::string& resourceName) {
  MorvDebugConsole::Log("Loading " + (BundlePrefix + resourceName));
  std::optional<AssetBundle> TextureBundle = OpenAtOnce(AssetQueue::RemapVariantName(BundlePrefix + resourceName));
  if (!TextureBundle) return MorvDebugConsole::Log("TextureBundle == null");
  MorvDebugConsole::Log("Loading Sprite Atlas from Asset Bundle");
  if (std::shared_ptr<SpriteAtlas> atlas = LoadAtOnce<SpriteAtlas>(*TextureBundle, "ab_playground")) {
    MorvDebugConsole::Log("Getting Sprite from Sprite Atlas");
    // The name and sr both come from Run. Until that has started, sr is none and no sprite is
    // changed.
    if (auto found = atlas->sprites.find(currentName); found != atlas->sprites.end() && sr) {
      sr->sprite = found->second;
      return MorvDebugConsole::Log("Operation completed with SUCCESS");
    }
  }
  MorvDebugConsole::Log("atlas == null");
}

}  // namespace Talvo
