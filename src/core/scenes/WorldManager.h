#pragma once
// Streams the world: many scenes that are loaded and unloaded beside each other while the girl walks through them, each
// with its sound bank. The save game reopens the scenes that were there.
//
// Each operation takes a SceneID or the path of the scene.

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "platform/scene/Scene.h"
#include "save/ComponentSaveGameListener.h"

namespace Talvo {

class SceneRoot;

class WorldManager : public ComponentSaveGameListener {
  COMPONENT(WorldManager, ComponentSaveGameListener);

 public:
  // Level data may name scenes by these; those from Demo_Boot on have none in this edition. Any other scene file gets
  // an id for as long as the game runs. Saved games hold paths.
  NESTED_ENUM_TABLE(
      SceneID, Invalid = -1, Boot = 0, Logos = 1, Intro = 2, MainMenu = 3, Credits = 4, Common_Gameplay = 50,
      HUB_Red = 80, HUB_Green = 82, HUB_Blue = 84, HUB_Yellow = 86, HUB_Lilac = 88, HUB_Art = 98, HUB = 99,
      Lighthouse = 100, Bridge = 115, Bridge_Art = 116, Desert_Slide = 150, Desert_Slide_Art = 151, Desert = 160,
      Desert_Art = 161, Desert_Mill = 180, Forest = 200, Forest_Art = 201, Forest_Entrance = 202,
      Forest_Entrance_Art = 203, Forest_Kodama = 210, Forest_Kodama_Art = 211, Forest_Root = 215, Forest_Root_Art = 216,
      Tower = 220, Tower_Art = 221, Tower_Floor1 = 222, Tower_Floor1_Art = 223, Tower_Floor7 = 226,
      Tower_Floor7_Art = 227, Tower_Top = 235, Tower_Top_Art = 236, Tower_Colossus = 240, Tower_Colossus_Art = 241,
      Cave = 250, Cave_Art = 251, Cave_Entrance = 252, Cave_Entrance_Art = 253, Cave_Return = 256,
      Cave_Return_Art = 257, Cave_Turtle = 260, Cave_Turtle_Art = 261, Cave_Colossus = 265, Cave_Colossus_Art = 266,
      Cave_EelChase = 270, Cave_EelChase_Art = 271, Sky_Entry = 300, Sky_Entry_Art = 301, Sky_Entry_Bottom = 302,
      Sky_Entry_Bottom_Art = 303, Sky_Entry_Top = 306, Sky_Entry_Top_Art = 307, Sky = 310, Sky_Art = 311,
      Sky_Right = 314, Sky_Right_Art = 315, Sky_Left = 320, Sky_Left_Art = 321, InsideBoss = 325,
      AdditiveMainHub_FinalBoss = 335, AdditiveFinalHub = 350, Demo_Boot = 500, Demo_Intro = 510, Demo_Desert = 520,
      Demo_Forest = 530, Demo_Tower = 540, Demo_Ending = 550, PressDemo_Boot = 600, PressDemo_Attract = 605,
      PressDemo_Intro = 610, PressDemo_Desert = 620, PressDemo_Forest = 630, PressDemo_Tower = 640,
      PressDemo_Cave = 645, PressDemo_Ending = 650, Debug_SaveGame = 700, Debug_SaveGame_Sub1 = 701,
      Debug_SaveGame_Sub2 = 702);
  struct SceneInfo {
    SceneID ID;
    std::string ScenePath;
    std::string BankName;                // "" for none
    std::optional<Range> LoadedWithin;   // where the girl has to be, from x to x; none: it does not depend on that
  };
  static const std::vector<SceneInfo>& AllScenes();
  static constexpr SceneID BootSceneID = SceneID::Boot;
  static SceneID FindSceneID(const Scene& scene);   // by its file name; Invalid for one that is not in the table
  static constexpr bool IsMenuScene(SceneID scene) { return scene >= SceneID::Boot && scene <= SceneID::Credits; }

  // Loaded: waits for its activation. Unloaded: on its way in or out.
  NESTED_ENUM_TABLE(SceneState, Invalid = 0, Unloaded = 1, Loaded = 2, Activated = 3);

  // At once, with the girl switched off; whoever asks switches her on again.
  void LoadScene(SceneID scene, Scenes::Mode mode) { WithPath(scene, [&](auto& path) { LoadScene(path, mode); }); }
  void LoadScene(const std::string& path, Scenes::Mode mode);

  // Over some frames. Without `activate` it waits for ActivateScene or for a second call that activates.
  void LoadAsyncScene(SceneID scene, bool activate, Scenes::Mode mode = Scenes::Mode::Additive) {
    WithPath(scene, [&](auto& path) { LoadAsyncScene(path, activate, mode); });
  }
  void LoadAsyncScene(const std::string& path, bool activate, Scenes::Mode mode = Scenes::Mode::Additive);
  void ActivateScene(SceneID scene) { WithPath(scene, [&](auto& path) { ActivateScene(path); }); }
  void ActivateScene(const std::string& path);
  void UnloadSceneAsync(SceneID scene) { WithPath(scene, [&](auto& path) { UnloadSceneAsync(path); }); }
  void UnloadSceneAsync(const std::string& path);

  SceneState GetSceneState(SceneID scene) const;
  SceneState GetSceneState(const std::string& path) const;
  bool IsLoading() const;                      // some scene that is to be active when it is ready
  bool IsUnloading() const { return !m_UnloadingScenes.empty() || !m_ScenesToUnload.empty(); }
  int NumPendingScenes() const { return static_cast<int>(m_LoadingScenes.size()); }
  const std::string& GetPendingScene(int index) const { return m_LoadingScenes.at(static_cast<std::size_t>(index)).path; }

  // Moves a new scene to where its marker meets that of a neighbour.
  void SceneRootLoaded(SceneRoot& root);
  void SceneRootUnloaded(SceneRoot& root);

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

  bool AcceptsSection(SectionType section, const Json& sectionJSON) override;
  void SerializeSection(SectionType section, Json& sectionJSON) override;
  void DeserializeSection(SectionType section, Json& sectionJSON) override;
  void PrepareSection(SectionType section) override;
  bool IsSectionReady(SectionType section) override;
  void OnSectionActive(SectionType section) override;
  void ResetSection(SectionType section) override;
  bool IsSectionReset(SectionType section) override;

 private:
  struct Loading {
    std::string path;
    std::shared_ptr<SceneLoad> operation;
  };
  struct Unloading {
    std::string path;
    std::shared_ptr<AsyncOperation> operation;
  };
  struct Preloading {   // its load has not begun
    int id;
    std::string path;
  };

  static const SceneInfo* FindInfo(SceneID scene);
  static void WithPath(SceneID scene, const std::function<void(const std::string&)>& call);   // or logs that it has none
  static const std::string& GetAssociatedBank(const std::string& path);

  Routine LoadRoutine(std::string path, bool activate, Scenes::Mode mode);
  Loading* FindLoading(const std::string& path);
  void StartUnload(const std::string& path);
  void OnSceneGone(const std::string& path);

  std::vector<Preloading> m_PreloadingScenes;
  std::vector<Loading> m_LoadingScenes;       // begun and not finished
  std::vector<std::string> m_LoadedScenes;    // in the order in which they finished
  std::vector<Loading> m_ScenesToUnload;      // as soon as they are loaded
  std::vector<Unloading> m_UnloadingScenes;
  std::vector<std::string> m_DeserializedLoadedScenes;   // of the save game that is being opened
  std::map<std::string, Ref<SceneRoot>> m_SceneRoots;    // by their own names
  int m_NextPreload = 0;
};

}  // namespace Talvo
