// Assets out of bundles: asked for by name or tag, before a scene, or by a sprite that is to be seen.

#include <gmock/gmock.h>

#include "DataFolder.h"
#include "core/Utils.h"
#include "core/assets/AssetLoaders.h"
#include "core/assets/MorvAssetsManager.h"
#include "core/assets/MorvSpriteAtlasManager.h"
#include "core/scenes/MorvSceneLoadManager.h"
#include "core/scenes/WorldManager.h"
#include "creatures/birdboss/MorvLoadBird.h"
#include "platform/drawing/Texture.h"
#include "platform/physics/Collider.h"

using namespace Talvo;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Fixture with a data folder of bundles and their files, written by the constructor before the
// three managers are created together on one object. The tests ask through a manager, let frames
// pass and then compare the answers, the atlases or the log.
class AssetsTest : public DataFolderTest {
 protected:
  AssetsTest() {
    // A bundle maps the name of an asset to the file that holds it. The third name leads to a file
    // that ends after its opening brace and so cannot be parsed.
    WriteBundle("girl", R"({"Girl_Controller": "girl.json", "MainCharacter_YellowHand": "hand.json",
                            "BossGirlIntro": "broken.json"})");
    Write("girl.json", R"({"states": [{"name": "Idle"}]})");
    Write("hand.json", R"({"objects": [{"name": "Hand", "position": [1, 2]}]})");
    Write("broken.json", "{");
    for (const auto& bundle : MorvSpriteAtlasManager::WorldBundles()) WriteBundle(bundle.bundleName, "{}");
    // Written after the loop because WriteBundle replaces a file of the same name: the other way
    // round, an empty bundle could take the place of these three atlases.
    WriteBundle("desert", R"({"Desert_Assets": "a.json", "Desert_AssetsGlow": "b.json", "Desert_AssetsSpriteMask": "c.json"})");
    for (const char* atlas : {"a.json", "b.json", "c.json"})
      Write(atlas, R"({"texture": "dot.png", "sprites": {"dot": {"rect": [0, 0, 1, 1]}}})");
    // The bytes are copied as a range and written in binary mode, so zero bytes inside the picture
    // do not cut it short.
    std::vector<std::uint8_t> png = Texture::FromColor(Color::White)->ToPng();
    Write("dot.png", std::string(png.begin(), png.end()));

    SceneObject& object = World::Create("Assets");
    assets = &object.AddComponent<MorvAssetsManager>();
    atlases = &object.AddComponent<MorvSpriteAtlasManager>();
    scenes = &object.AddComponent<MorvSceneLoadManager>();
    // The owner has an object of its own, so that a test can destroy it and leave the managers
    // running.
    owner = &World::Create("Owner").AddComponent<MorvResourcesUnloadTrigger>();
  }

  // An existing file is replaced as a whole. The folder must be there already, as opening a stream
  // does not create it.
  static void Write(const std::string& file, const std::string& text) {
    std::ofstream(Scenes::DataFolder() + "/" + file, std::ios::binary) << text;
  }
  static void WriteBundle(const std::string& name, const std::string& text) {
    std::filesystem::create_directories(Scenes::DataFolder() + "/streaming/Android");
    Write("streaming/Android/" + name + ".high", text);
  }
  // The callback holds its own copy of the name, since the answer may come frames after this
  // method has returned. It notes who was answered and ignores the asset.
  void AskForGirl(std::string who) {
    assets->DoRequestAsset<AnimatorController>("Girl_Controller", *owner, [this, who](auto) { answers.push_back(who); });
  }
  // Gives false if the answers do not come in time. More answers than asked for also end the wait,
  // so the exact list is for the test to compare.
  bool HasAnswers(std::size_t count) {
    return FramesUntil([&] { return answers.size() >= count; });
  }
  // Waits until the scene's assets have been dealt with, whether they were found or not. The flag
  // is reset first because one test preloads several scenes.
  bool Preload(const std::string& scene) {
    preloaded = false;
    // The lambda captures nothing on purpose: a coroutine keeps its parameters in its frame, but
    // captures would go with the temporary lambda at the end of this statement. The path is
    // therefore taken by value, and the fixture by reference because it outlives the routine.
    StartRoutine(*owner, [](AssetsTest& test, std::string path) -> Routine {
      co_await test.scenes->PreloadAssetsForScene(path);
      test.preloaded = true;
    }(*this, "Assets/Scenes/World/" + scene + ".oskel"));
    return FramesUntil([&] { return preloaded; });
  }
  bool HasDesertAtlases() {
    return atlases->AtlasIsLoaded("Desert_Assets") && atlases->AtlasIsLoaded("Desert_AssetsGlow") &&
           atlases->AtlasIsLoaded("Desert_AssetsSpriteMask");
  }

  Ref<MorvAssetsManager> assets;
  Ref<MorvSpriteAtlasManager> atlases;
  Ref<MorvSceneLoadManager> scenes;
  Ref<Component> owner;
  std::vector<std::string> answers;
  bool preloaded = false;
};

// These must equal the paths that Preload builds from "Desert" and "Desert_Art", or unloading
// would concern other scenes than those preloaded.
const std::string Desert = "Assets/Scenes/World/Desert.oskel";
const std::string DesertArt = "Assets/Scenes/World/Desert_Art.oskel";

}  // namespace

TEST_F(AssetsTest, RequestsAreAnsweredTogetherTheLastOneFirstAndAtOnceWhenTheAssetIsThere) {
  AskForGirl("first");
  AskForGirl("second");
  EXPECT_THAT(answers, IsEmpty());
  // The wait is for one answer, yet both are expected on the next line: they are handed out
  // together.
  ASSERT_TRUE(HasAnswers(1));
  EXPECT_THAT(answers, ElementsAre("second", "first"));
  AskForGirl("third");
  // No frame passes between the request and this check, so a loaded asset is answered within the
  // call.
  EXPECT_EQ(answers.back(), "third");

  // Forgotten, it comes again out of the bundle that is still open.
  const std::string girl = AssetQueue::RemapVariantName("res://girl");
  assets->ClearAssetReference("Girl_Controller");
  EXPECT_FALSE(assets->GetAsset<AnimatorController>("Girl_Controller"));
  // The file on disk now names nothing. That the fourth request still gets a controller with the
  // state of girl.json shows that the open bundle is used and the file is not read again.
  WriteBundle("girl", "{}");
  AskForGirl("fourth");
  // Still three: a forgotten asset is not answered within the call, as the third request was.
  EXPECT_EQ(answers.size(), 3u);
  ASSERT_TRUE(HasAnswers(4));
  EXPECT_TRUE(assets->GetAsset<AnimatorController>("Girl_Controller")->FindState("Idle"));

  assets->UnloadBundle(girl, true);
  EXPECT_FALSE(assets->BundleIsLoaded(girl));
  EXPECT_FALSE(assets->AssetIsLoaded("Girl_Controller"));
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(AssetsTest, WhatCannotBeLoadedIsLoggedOnceAndHoldsUpNobody) {
  // Asks and then lets eight frames pass, so that a failure has reached the log before it is
  // compared. The callback would leave a trace in answers, which has to be empty at the end.
  auto ask = [&](const char* name) {
    assets->DoRequestAsset<SceneObject>(name, *owner, [&](auto) { answers.push_back("never"); });
    Frames(8);
  };
  ask("No such asset");
  EXPECT_THAT(log, ElementsAre(HasSubstr("No such asset")));
  log.clear();
  // Asked for twice, while the matcher accepts exactly one entry: the second failure adds nothing
  // to the log.
  for (int i = 0; i < 2; ++i) ask("BossGirlIntro");            // a broken file
  EXPECT_THAT(log, ElementsAre(HasSubstr("broken.json")));
  log.clear();
  for (int i = 0; i < 2; ++i) ask("FinalBoss08_Girl_Fall");    // not in the bundle
  EXPECT_THAT(log, ElementsAre(HasSubstr("FinalBoss08_Girl_Fall")));
  log.clear();
  // Four requests for two tags of the same bundle give a single entry, which names the bundle's
  // file and not the tags.
  for (int i = 0; i < 2; ++i)
    for (const char* tag : {"InkGirlAtlas", "InkTopAtlas"}) {  // no bundle file
      atlases->DoRequestAtlas(tag, [&](auto&) { answers.push_back("never"); });
      Frames(8);
    }
  EXPECT_THAT(log, ElementsAre(HasSubstr("ink.high")));
  EXPECT_THAT(answers, IsEmpty());
  // The bundle with the broken and the absent asset still serves its good one.
  AskForGirl("girl");
  EXPECT_TRUE(HasAnswers(1));
}

TEST_F(AssetsTest, ARequestEndsWithItsOwnerAndALoaderForgetsWhatItLoaded) {
  AskForGirl("gone");
  // Destroyed before a frame has passed, while the request is still waiting. Not only is the
  // answer dropped, the controller does not stay loaded either.
  World::Destroy(owner->Object());
  Frames(8);
  EXPECT_THAT(answers, IsEmpty());
  EXPECT_FALSE(assets->AssetIsLoaded("Girl_Controller"));

  // The animator loader finds the Animator beside it through "#self", the id of its own object.
  // The prefab loader has no target; what it loads becomes a child.
  WriteScene("Loaders", R"([{"name": "Loader", "position": [5, 0], "components": [
      {"type": "Animator"},
      {"type": "MorvLoadAnimator", "animatorName": "Girl_Controller", "m_Animator": "#self"},
      {"type": "MorvLoadPrefab", "prefabName": "MainCharacter_YellowHand"}], "id": "self"}])");
  Scenes::Load("Loaders");
  SceneObject* loader = World::FindByName("Loader");
  Frames(8);
  EXPECT_TRUE(loader->GetComponent<Animator>()->Controller());
  ASSERT_EQ(loader->Children().size(), 1u);
  // The loader stands at (5, 0), yet the child is at the (1, 2) of hand.json: the place of the
  // parent is not added.
  EXPECT_EQ(loader->Children()[0]->Position(), Vector3(1, 2));
  World::Destroy(*loader);
  Frames(2);
  EXPECT_FALSE(assets->AssetIsLoaded("Girl_Controller"));
  EXPECT_FALSE(assets->AssetIsLoaded("MainCharacter_YellowHand"));
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(AssetsTest, TheAtlasesOfABundleStayWhileOneOfItsScenesDoes) {
  ASSERT_TRUE(Preload("Desert"));
  EXPECT_TRUE(HasDesertAtlases());
  ASSERT_TRUE(Preload("Desert_Art"));
  // Both scenes use the desert bundle. Desert_Art still needs it after Desert has gone, so the
  // atlases may go only with the second call.
  scenes->UnloadAssetsIfNecessary(Desert);
  EXPECT_TRUE(HasDesertAtlases());
  scenes->UnloadAssetsIfNecessary(DesertArt);
  Frames(10);
  for (const char* tag : {"Desert_Assets", "Desert_AssetsGlow"}) EXPECT_FALSE(atlases->AtlasIsLoaded(tag));

  // One that is forgotten while others still load is loaded again.
  atlases->DoRequestAtlas("Desert_Assets");
  ASSERT_TRUE(FramesUntil([&] { return atlases->AtlasIsLoaded("Desert_Assets"); }));
  // Started without waiting for its end. One frame later an atlas is dropped in the middle of the
  // loading, and all three must still arrive.
  StartRoutine(*owner, scenes->PreloadAssetsForScene(Desert));
  Frames(1);
  atlases->ClearSpriteAtlasReference("Desert_Assets");
  EXPECT_TRUE(FramesUntil([&] { return HasDesertAtlases(); }));

  // Nothing of the forest is there: its scenes load all the same.
  EXPECT_THAT(log, IsEmpty());
  // The bundle of the forest was written empty. Its two missing atlases are logged, but the
  // preloading comes to its end, which is what Preload waits for.
  EXPECT_TRUE(Preload("Forest"));
  EXPECT_EQ(log.size(), 2u);
  EXPECT_FALSE(scenes->SceneShouldPreloadAssets("Assets/Scenes/World/AdditiveMainHub_FinalBoss.oskel"));
}

TEST_F(AssetsTest, ASceneThatComesBackWhileItGoesKeepsItsAtlases) {
  WriteScene("Boot", "[]");
  WriteScene("Desert", R"([{"name": "Ground"}])");
  Scenes::Load("Boot");
  ASSERT_TRUE(Preload("Desert"));
  // Only begins the unloading and does not wait for it, so the LoadAsync below starts while the
  // scene is still going.
  auto leave = [] { return Scenes::UnloadAsync(*Scenes::ByPath(Desert)); };
  Scenes::Load(Desert);
  ASSERT_TRUE(leave());
  auto comingBack = Scenes::LoadAsync(Desert);
  ASSERT_TRUE(FramesUntil([&] { return comingBack->IsDone(); }));
  // As many frames as are enough further down for the atlases to vanish, so a release that was
  // merely late would show here.
  Frames(3);
  EXPECT_TRUE(HasDesertAtlases());
  ASSERT_TRUE(leave());
  Frames(3);
  EXPECT_FALSE(HasDesertAtlases());
}

TEST_F(AssetsTest, ASceneWithoutAFileLeavesNoAtlasesBehind) {
  // The fixture writes bundles but no scene, so the desert's atlases can be loaded while the scene
  // itself fails. The log entry marks that failure, and by then the atlases must be gone again.
  World::Create("World").AddComponent<WorldManager>().LoadAsyncScene(Desert, true);
  ASSERT_TRUE(FramesUntil([&] { return !log.empty(); }));
  EXPECT_THAT(log, ElementsAre(HasSubstr("Desert.oskel")));
  EXPECT_FALSE(HasDesertAtlases());
}

TEST_F(AssetsTest, ASpriteHasItsAtlasBroughtWhenItIsToBeSeen) {
  // The part before the # is the tag of the atlas, the part after it the sprite's name in it.
  std::shared_ptr<Sprite> sprite = Sprite::Load("Desert_Assets#dot");
  sprite->RequestAtlas();
  EXPECT_FALSE(sprite->Ready());
  EXPECT_TRUE(FramesUntil([&] { return sprite->Ready(); }));
  std::shared_ptr<Sprite> another = Sprite::Load("Desert_Assets#dot");
  another->RequestAtlas();
  // The atlas is already there, so the second sprite is ready within the call, without a frame in
  // between.
  EXPECT_TRUE(another->Ready());

  // The picture ends with its last user.
  std::weak_ptr<Texture> picture = sprite->texture;
  // The manager gives up its share first, and the sprites keep the texture alive. Once both are
  // released the weak pointer has expired, so nothing else holds on to the picture.
  atlases->ClearSpriteAtlasReference("Desert_Assets");
  EXPECT_TRUE(sprite->Ready());
  sprite = another = nullptr;
  EXPECT_TRUE(picture.expired());
}

TEST_F(AssetsTest, TheLastBossMovesWithTheGirlOnceAllClipsHaveCome) {
  const char* clips[] = {"FinalBoss06_Absorb_Girl", "FinalBoss06_Absorb_Girl_KneeledLoop",
                         "FinalBoss07_Girl_KneelTrFall", "FinalBoss08_Girl_Fall"};
  std::string bundle, states;
  for (std::string clip : clips) {
    // Joins the JSON by hand: the first clip is preceded by a brace and the later ones by a comma.
    // The closing brace follows when the bundle is written.
    bundle += (bundle.empty() ? "{" : ",") + ("\"" + clip + "\": \"clip.json\"");
    // The states carry the name of their clip with "_Placeholder" added, which is how a loaded
    // clip finds its place.
    states += (states.empty() ? "" : ",") + ("{\"name\": \"" + clip + "_Placeholder\"}");
  }
  WriteBundle("girl", bundle + "}");
  Write("clip.json", R"({"length": 7})");
  Write("boss.json", "{\"states\": [" + states + "]}");
  WriteScene("Boss", R"([{"id": "boss", "name": "Boss", "components": [{"type": "Animator"},
      {"type": "MorvLoadFinalBossGirlAnimations", "bossAnimator": "#boss", "overrideController": "boss.json"}]}])");
  Scenes::Load("Boss");
  Animator* boss = World::FindByName("Boss")->GetComponent<Animator>();
  ASSERT_TRUE(FramesUntil([&] { return boss->Controller() != nullptr; }));
  // The controller appears only when it is complete, so no more frames are needed here. The length
  // 7 stands in clip.json alone and proves that the clip was put in.
  for (const AnimatorState& state : boss->Controller()->states) EXPECT_EQ(state.clip->length, 7) << state.name;
}

TEST_F(AssetsTest, TheBirdHasAllItsAnimationsOnlyWhileTheGirlIsNearItTheFirstTime) {
  const std::string folder = "resources/Objects/Characters/Bosses/Bird/Animations";
  std::filesystem::create_directories(Scenes::DataFolder() + "/" + folder);
  Write(folder + "/BirdBossFullOverride.json", R"({"states": [{"name": "Full"}]})");
  WriteScene("Tower", R"([
      {"id": "bird", "name": "Bird", "components": [
          {"type": "Animator"}, {"type": "BirdBossComponent"}]},
      {"name": "Volume", "components": [{"type": "MorvLoadBird"}]},
      {"name": "Girl", "tag": "PlayerCollider", "components": [{"type": "CircleCollider"}]}])");
  Scenes::Load("Tower");
  Animator* bird = World::FindByName("Bird")->GetComponent<Animator>();
  MorvLoadBird* volume = World::Find<MorvLoadBird>();
  Collider& girl = *World::Find<Collider>();
  auto isFull = [&] { return bird->Controller() != nullptr; };

  // The trigger methods are called directly, so neither shapes nor positions have to bring about a
  // contact.
  volume->OnTriggerEnter(girl);
  EXPECT_TRUE(FramesUntil(isFull));
  // The order matters. Leaving at height -1 keeps the full controller, while leaving at height 1
  // takes it away for good: entering again does not bring it back, even after five frames.
  for (float height : {-1.0f, 1.0f}) {
    Utils::MainCharacterPosition = {0, height};
    volume->OnTriggerExit(girl);
    EXPECT_EQ(isFull(), height < 0);
    volume->OnTriggerEnter(girl);
    Frames(5);
    EXPECT_EQ(isFull(), height < 0);
  }
}
