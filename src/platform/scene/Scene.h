#pragma once
// The scenes that the game holds, and the files that they come from.
//
// A scene or template file is JSON:
//   { "objects": [ {
//       "name": "Lamp", "id": "lamp", "tag": "", "layer": "Default", "active": true,
//       "position": [0, 1, 0], "rotation": 30, "scale": [1, 1, 1],
//       "Lamp": { "enabled": true, "m_Power": 2, "m_Door": "#door" },        a component, and its fields
//       "children": [ ... ] },
//     { "template": "scenery/Tree", "position": [4, 0], "SpriteRenderer": { "color": [1, 0, 0] } } ] }
//
// What else stands beside "objects" is for the game. In an object everything may be left out. What is given beside
// "template" (of "templates/scenery/Tree.json") changes the copy: components by type, children by name; others are added.
// Several components of one type need the long form:
//   "components": [ { "type": "Lamp", "m_Power": 2 }, { "type": "Lamp" } ]
//
// "#id" names an object, or its component that fits the field; "path.json#id" one of a template. When several components
// fit, the reference says which: "#door:Lamp".
//
// Buttons, graphs and others call operations by name, of all components that the target has, or of the one it says:
//   { "target": "#door", "operation": "Open" }
//   { "target": "#door:Lamp", "operation": "Flash", "argument": [0.5, 2] }        one argument may stand without the list
// An argument may be a number, true or false, a text, or "#id". Those left out are 0, false, "" or none.

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/scene/LiveList.h"
#include "platform/scene/Routine.h"

namespace platform {

class Json;
class SceneObject;

class Scene {
 public:
  const std::string& Path() const { return m_Path; }
  const std::string& Name() const { return m_Name; }               // the file name without its extension
  bool IsLoaded() const { return m_State == State::Loaded; }       // from activation until an unload starts
  const std::vector<SceneObject*>& Roots() const { return m_Roots; }

 private:
  friend class Runtime;
  enum class State { Loading, Loaded, Unloading };
  std::string m_Path, m_Name;
  State m_State = State::Loading;
  std::vector<SceneObject*> m_Roots;
};

// A load in the background. While `allowActivation` is false it stops at progress 0.9.
class SceneLoad : public AsyncOperation {
 public:
  bool allowActivation = true;
  int priority = 0;
};

namespace Scenes {

// Single ends every other scene, not the kept objects; theirs have ended when the new ones are created.
enum class Mode { Single, Additive };

// Where paths begin, and which files the scene paths of the game stand for: an asset path is looked up by its file name
// without extension, in the folder "scenes".
void SetDataFolder(const std::string& folder);
const std::string& DataFolder();
Json ReadData(const std::string& path);   // a file below that folder; throws DataError naming it; from any thread

bool Exists(const std::string& path);                                // its file is there
std::vector<std::string> Names();                                    // of all scene files, by the alphabet
// None when there is no such scene. The scene is active when the operation is done.
std::shared_ptr<SceneLoad> LoadAsync(const std::string& path, Mode mode = Mode::Additive);
std::shared_ptr<AsyncOperation> UnloadAsync(Scene& scene);          // none when refused: not loaded, or the last one
// At once. Throws DataError on broken data; a tolerant load logs what is wrong inside the file and leaves it out, as
// loads in the background do.
Scene& Load(const std::string& path, Mode mode = Mode::Additive, bool tolerant = false);

Scene* Active();                       // where new objects go: the first one loaded
int Count();                           // loading, loaded and unloading
Scene& At(int index);
Scene* ByPath(std::string_view path);  // a loaded or loading copy before one that is being unloaded

using Listener = std::function<void(Scene&)>;
void OnLoaded(Listener listener);      // for the life of the world
void OnUnloaded(Listener listener);

}  // namespace Scenes
}  // namespace platform
