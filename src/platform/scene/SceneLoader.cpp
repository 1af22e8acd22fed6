/*
 * Turns JSON files into objects, and runs loads and unloads of scenes across frames. An
 * ObjectBuilder works in two phases: it first makes the objects and components of each root, then
 * reads the component fields, so that references can point anywhere in the file. Template files go
 * through a strict builder once and stay cached; scenes take copies of their objects.
 * SceneLoader::Continue drives the background work: each call advances the pending loads,
 * activates the finished ones, and removes unloading scenes that have no roots left. Scenes::Load
 * does the same building in one go. Both ways meet in ActivateScene.
 */
#include "platform/scene/SceneLoader.h"

#include <algorithm>
#include <filesystem>
#include <future>

#include "platform/World.h"
#include "platform/data/Files.h"
#include "platform/physics/Layers.h"
#include "platform/scene/Runtime.h"
#include "platform/system/Clock.h"

namespace platform {

// --- one file ----------------------------------------------------------------------------------------------------

ObjectBuilder::ObjectBuilder(std::string file, Json data, Scene* scene, bool tolerant)
    : m_Data(std::move(data)), m_Scene(scene), m_Tolerant(tolerant) {
  m_Path.push_back(std::move(file));
  // Points into m_Data, as the entries of m_ToRead do later, so the builder must keep its JSON
  // until the last field is read.
  m_List = m_Data.Find("objects");
  if (!m_List || !m_List->IsArray()) Fail("expected a list \"objects\"");
}

// A strict builder lets the error out, and its owner discards the roots. A tolerant one logs it
// and goes on with the next piece; what the failed piece had already made or set stays.
template <class F>
void ObjectBuilder::Try(F&& f) {
  std::size_t depth = m_Path.size();
  try {
    f();
  } catch (const DataError& e) {
    if (!m_Tolerant) throw;
    // Steps inside the failed call have lengthened the path; the next message must start from the
    // old depth.
    m_Path.resize(depth);
    Log::Error(e.what());
  }
}

// Does up to the given number of pieces and returns true when nothing is left. A root with its
// whole tree is one piece, and so is the reading of one component. Both phases share the budget:
// with 400 pieces and 150 roots left, 250 components can still be read in the same call. The index
// moves on before the work starts, so a piece that failed is not tried again.
bool ObjectBuilder::Continue(int pieces) {
  for (; pieces > 0 && m_NextRoot < m_List->Size(); --pieces) {
    const Json& root = (*m_List)[m_NextRoot++];
    Try([&] { Build(root, nullptr, nullptr); });
  }
  // References may lead anywhere in the file, so fields are read when all objects stand.
  for (; pieces > 0 && m_NextRead < m_ToRead.size(); --pieces) {
    ToRead& next = m_ToRead[m_NextRead++];
    Try([&] {
      Step object(*this, "object \"" + next.component->Object().name + "\"");
      Step type(*this, next.component->Type().name);
      next.component->Type().Read(next.component, *next.data, *this, {"type", "enabled"});
    });
  }
  return m_NextRoot == m_List->Size() && m_NextRead == m_ToRead.size();
}

// The total grows while roots are made, as they queue their components: with 4 of 10 roots made
// and 20 components queued it is 4 / 30. An empty list counts as complete, which also avoids a
// division by zero.
float ObjectBuilder::Progress() const {
  std::size_t all = m_List->Size() + m_ToRead.size();
  return all == 0 ? 1 : static_cast<float>(m_NextRoot + m_NextRead) / static_cast<float>(all);
}

namespace {
// "volumes/Wind" is short for "templates/volumes/Wind.json".
std::string TemplatePath(const std::string& name) {
  // A dot anywhere in the name means that it is a full path already.
  return name.find('.') == std::string::npos ? "templates/" + name + ".json" : name;
}

std::string Text(const Json& data, std::string_view key) {
  const Json* text = data.Find(key);
  return text ? text->ToString() : "";
}

// The first that fits, which no longer stands in the list then.
template <class T, class F>
T* Take(std::vector<T*>& list, F&& fits) {
  auto it = std::ranges::find_if(list, fits);
  if (it == list.end()) return nullptr;
  T* taken = *it;
  // The others keep their order, so a second entry of the same type or name gets the second match,
  // and a new one is made when none is left.
  list.erase(it);
  return taken;
}
}  // namespace

// Applies one JSON object to a new object, to a copy of a template, or to `existing`, a child that
// came with such a copy. It calls itself for the children. Component fields are only queued here,
// since an object that they refer to may not have been made yet.
void ObjectBuilder::Build(const Json& data, SceneObject* parent, SceneObject* existing) {
  Runtime& runtime = Runtime::Get();
  Step step(*this, "object \"" + Text(data, data.Find("name") ? "name" : "template") + "\"");
  if (!data.IsObject()) Fail("expected an object");

  SceneObject* object = existing;
  if (const Json* from = data.Find("template")) {
    if (existing) Fail("a child that the template has already cannot be another template");
    object = runtime.Copy(Template(TemplatePath(from->ToString())), parent, m_Scene);
  } else if (!object) {
    object = runtime.NewObject("", parent, m_Scene);
  }
  // Recorded before the data can fail, so that a strict load finds the half-built tree among the
  // roots and can discard it.
  if (!parent) m_Roots.push_back(object);

  // What the object has before its data is applied. Entries below take from these lists, so
  // whatever this data adds is not matched a second time.
  Inherited inherited{*object, {}, object->Children()};
  for (const auto& component : object->Components()) inherited.components.push_back(component.get());
  // Reading starts from the given default and not from the present value of a copied object. For a
  // scale that is 1, 1, 1, so a part that the reading leaves untouched does not become 0.
  auto read = [this](const Json& value, auto set, auto initial) {
    detail::Value<decltype(initial)>::Read(initial, value, *this);
    set(initial);
  };
  for (const auto& [key, value] : data.Pairs()) {
    Step field(*this, key);
    if (key == "name") object->name = value.ToString();
    else if (key == "tag") object->tag = value.ToString();
    else if (key == "active") runtime.SetAuthored(*object, value.ToBool());
    else if (key == "position") read(value, [&](const Vector3& v) { object->SetLocalPosition(v); }, Vector3());
    else if (key == "rotation") read(value, [&](const Quaternion& v) { object->SetLocalRotation(v); }, Quaternion());
    else if (key == "scale") read(value, [&](const Vector3& v) { object->SetLocalScale(v); }, Vector3(1, 1, 1));
    else if (key == "layer") {
      // A number is taken as it is and a text is looked up; either way only 0 to 31 is accepted.
      int layer = value.IsNumber() ? value.ToInt() : Layers::NumberOf(value.ToString());
      if (layer < 0 || layer > 31) Fail("there is no layer \"" + value.ToString() + "\"");
      object->SetLayer(layer);
    } else if (key == "id") {
      // The first object keeps the id. In a tolerant load the second one stays too, but the rest
      // of its keys are skipped.
      if (!m_Ids.emplace(value.ToString(), object).second)
        Fail("another object has the id \"" + value.ToString() + "\"");
    } else if (key == "components") {
      if (!value.IsArray()) Fail("expected a list");
      for (const Json& component : value.Items())
        Try([&] { BuildComponent(Text(component, "type"), component, inherited); });
    } else if (key == "children") {
      if (!value.IsArray()) Fail("expected a list");
      for (const Json& child : value.Items()) {
        std::string childName = Text(child, "name");
        SceneObject* present = Take(inherited.children, [&](SceneObject* c) { return c->name == childName; });
        // Each child and each component has its own Try, so in a tolerant load a broken one does
        // not end the object around it.
        Try([&] { Build(child, object, present); });
      }
    } else if (key != "template" && key != "comment") {
      Try([&] {
        if (!FindType(key))
          Fail("this is neither a component nor one of name, id, tag, active, position, rotation, scale, layer, "
               "template, components, children and comment");
        BuildComponent(key, value, inherited);
      });
    }
  }
}

void ObjectBuilder::BuildComponent(const std::string& name, const Json& data, Inherited& inherited) {
  Runtime& runtime = Runtime::Get();
  const TypeInfo* type = FindType(name);
  if (!type || !type->component || !type->component->construct) Fail("there is no component type \"" + name + "\"");
  if (!data.IsObject()) Fail("expected the fields of a component");
  // Compares the exact type: a component of a derived type is not taken for its base.
  Component* component = Take(inherited.components, [&](Component* c) { return &c->Type() == type; });
  if (!component) component = runtime.NewComponent(inherited.object, *type);
  if (const Json* enabled = data.Find("enabled")) runtime.SetAuthored(*component, enabled->ToBool());
  // Inherited components are queued as well, which is how the data beside "template" changes the
  // fields of a copy.
  m_ToRead.push_back({component, &data});
}

// The part before the first slash is an id, the rest are names of children. For "lamp/arm/bulb"
// the slashes are at 4 and 8: "lamp" is looked up, then Child("arm"), then Child("bulb"), after
// which `slash` is npos and the loop ends. None when any part is missing.
SceneObject* ObjectBuilder::FindById(const std::string& id) {
  std::size_t slash = id.find('/');
  auto it = m_Ids.find(id.substr(0, slash));
  SceneObject* object = it == m_Ids.end() ? nullptr : it->second;
  while (object && slash != std::string::npos) {   // #id/child/grandchild
    std::size_t next = id.find('/', slash + 1);
    object = object->Child(id.substr(slash + 1, next == std::string::npos ? next : next - slash - 1));
    slash = next;
  }
  return object;
}

// "#..." searches the ids of this file and gives none when there is no match. Anything else names
// a template, and there a failure throws.
SceneObject* ObjectBuilder::FindObject(const std::string& reference) {
  return !reference.empty() && reference[0] == '#' ? FindById(reference.substr(1)) : &Template(reference);
}

SceneObject& ObjectBuilder::Template(const std::string& reference) const {
  try {
    return World::LoadTemplate(reference);
  } catch (const DataError& e) {
    Fail(e.what());   // says who asked for it, too
  }
}

// --- templates ---------------------------------------------------------------------------------------------------

namespace {

struct TemplateFile {
  std::unique_ptr<ObjectBuilder> builder;   // keeps the ids
  // True while the builder runs, which is how a request from inside the same file is recognised.
  bool loading = true;
};
std::unordered_map<std::string, TemplateFile>& Templates() {
  static auto* templates = new std::unordered_map<std::string, TemplateFile>;
  return *templates;
}

void ForgetTemplate(TemplateFile& file) {
  // There is no builder when the file could not be read or had no list of objects.
  if (file.builder)
    for (SceneObject* root : file.builder->Roots()) Runtime::Get().Discard(*root);
}

}  // namespace

// Returns the template's own object and not a copy. The first request for a path builds the whole
// file; later ones, with or without "#id", use the cached builder.
SceneObject& World::LoadTemplate(const std::string& reference) {
  std::size_t hash = reference.find('#');
  std::string path = reference.substr(0, hash);
  auto [it, isNew] = Templates().try_emplace(path);
  // Building may load further templates and rehash the map. This reference survives that, the
  // iterator does not, so the entry is erased by its path further down.
  TemplateFile& file = it->second;
  if (isNew) {
    try {
      file.builder = std::make_unique<ObjectBuilder>(path, Scenes::ReadData(path), nullptr, false);
      while (!file.builder->Continue(1 << 20)) {}
      if (file.builder->Roots().size() != 1) throw DataError(path + ": a template has one root object");
    } catch (...) {
      // The roots go first, because `file` ends with the map entry. Without an entry, the next
      // request reads the file afresh.
      ForgetTemplate(file);
      Templates().erase(path);
      throw;
    }
    file.loading = false;
  } else if (file.loading && hash == std::string::npos) {
    // Also reached by a detour, when A asks for B and B for A. A reference with an id passes,
    // since objects that are already made can be found by it.
    throw DataError(path + ": a template cannot contain itself");
  }
  SceneObject* object =
      hash == std::string::npos ? file.builder->Roots()[0] : file.builder->FindById(reference.substr(hash + 1));
  if (!object) throw DataError(reference + ": there is no such object in the template");
  return *object;
}

// --- scenes ------------------------------------------------------------------------------------------------------

namespace {

constexpr int PiecesPerFrame = 400;      // roots made and components read, well under a frame's time
constexpr float HeldProgress = 0.9f;     // where a load waits for its activation

std::string s_DataFolder = "data";

// Goes from the file being read to a builder, then to `built`, then to `done`. A failed load skips
// ahead to `built`, perhaps without ever having a builder.
struct PendingLoad : SceneLoad {
  Scene* scene = nullptr;
  Scenes::Mode mode = Scenes::Mode::Additive;
  std::future<Json> file;
  std::unique_ptr<ObjectBuilder> builder;
  bool built = false, done = false;

  bool IsDone() const override { return done; }
  float Progress() const override {
    // Building covers 0.1 to 0.8: a builder that is half done gives 0.1 + 0.7 * 0.5 = 0.45.
    return done ? 1 : built ? HeldProgress : builder ? 0.1f + 0.7f * builder->Progress() : 0.05f;
  }
};
struct PendingUnload : AsyncOperation {
  Scene* scene = nullptr;
  bool done = false;
  bool IsDone() const override { return done; }
};

std::vector<std::shared_ptr<PendingLoad>> s_Loads;
std::vector<std::shared_ptr<PendingUnload>> s_Unloads;
LiveList<Scenes::Listener> s_OnLoaded, s_OnUnloaded;

// "levels/Cave.map" and "Cave" both become "scenes/Cave.json". The folder is dropped, so equal
// file names in different folders mean the same file.
std::string FileOf(const std::string& scenePath) {
  std::size_t slash = scenePath.find_last_of('/');
  std::string name = slash == std::string::npos ? scenePath : scenePath.substr(slash + 1);
  return "scenes/" + name.substr(0, name.find_last_of('.')) + ".json";
}

void Raise(LiveList<Scenes::Listener>& listeners, Scene& scene) {
  listeners.ForEach([&](const Scenes::Listener& listener) {
    try {
      listener(scene);
    } catch (const std::exception& e) {
      Log::Error(Unhandled(e, "a scene listener"));
    }
  });
}

// Only starts the unload. The scene stays in the runtime's list until SceneLoader::Continue finds
// it without roots.
void Unload(Scene& scene) {
  auto operation = std::make_shared<PendingUnload>();
  operation->scene = &scene;
  Runtime::Get().BeginUnload(scene);
  s_Unloads.push_back(std::move(operation));
}

void ActivateScene(Scene& scene, Scenes::Mode mode) {
  Runtime& runtime = Runtime::Get();
  runtime.MarkLoaded(scene);
  if (mode == Scenes::Mode::Single) {   // what is new finds the places empty, and what the old ones have left behind
    // Scenes that are still loading, or unloading already, are passed over. The new scene is
    // marked as loaded by now, so it has to be left out by address.
    for (std::size_t i = 0; i < runtime.scenes.size(); ++i)
      if (Scene& other = *runtime.scenes[i]; &other != &scene && other.IsLoaded()) Unload(other);
    runtime.DestroyDoomed();
  }
  // A copy, because callbacks during the activation may change the scene's own list. Every tree is
  // finished before the first object becomes active.
  std::vector<SceneObject*> roots = scene.Roots();
  for (SceneObject* root : roots) runtime.FinishLoading(*root);
  runtime.Activate(roots);
  Raise(s_OnLoaded, scene);
}

void ContinueLoad(PendingLoad& load) {
  const std::string& path = load.scene->Path();
  using namespace std::chrono_literals;
  // The future is valid only until its result has been taken, so later frames pass this line.
  // Outside real time get() below blocks until the file is read.
  if (Clock::g_IsRealTime && load.file.valid() && load.file.wait_for(0s) != std::future_status::ready) return;
  try {
    // get() throws here what the reading thread threw.
    if (!load.builder) load.builder = std::make_unique<ObjectBuilder>(FileOf(path), load.file.get(), load.scene, true);
    if (!load.built) load.built = load.builder->Continue(PiecesPerFrame);
  } catch (const std::exception& e) {
    Log::Error(e.what());   // the scene stays empty, and the game goes on
    // Keeps the next frame from trying again; the scene is still activated and the operation still
    // ends.
    load.built = true;
  }
  if (!load.built || !load.allowActivation) return;
  ActivateScene(*load.scene, load.mode);
  load.builder.reset();
  // Set last: callbacks and listeners that run during the activation still see the load as not
  // done.
  load.done = true;
}

}  // namespace

void SceneLoader::Continue() {
  // Callbacks may start further loads and make the list reallocate. Hence the index, the size read
  // anew each time, and the shared pointer held during the call.
  for (std::size_t i = 0; i < s_Loads.size(); ++i) {
    std::shared_ptr<PendingLoad> load = s_Loads[i];
    ContinueLoad(*load);
  }
  std::erase_if(s_Loads, [](const auto& load) { return load->done; });

  for (std::size_t i = 0; i < s_Unloads.size(); ++i) {
    std::shared_ptr<PendingUnload> unload = s_Unloads[i];
    if (!unload->scene->Roots().empty()) continue;   // its objects go at the end of a frame
    // Before the scene is deleted by the next line, since listeners get a reference to it.
    Raise(s_OnUnloaded, *unload->scene);
    std::erase_if(Runtime::Get().scenes, [&](const auto& scene) { return scene.get() == unload->scene; });
    // The caller may keep the operation for longer than the scene lives.
    unload->scene = nullptr;
    unload->done = true;
  }
  std::erase_if(s_Unloads, [](const auto& unload) { return unload->done; });
}

void SceneLoader::Reset() {
  // The futures come from std::async, so dropping the last handle of a load waits until its file
  // has been read.
  s_Loads.clear();
  s_Unloads.clear();
  s_OnLoaded.Clear();
  s_OnUnloaded.Clear();
  for (auto& [path, file] : Templates()) ForgetTemplate(file);
  Templates().clear();
}

namespace Scenes {

void SetDataFolder(const std::string& folder) { s_DataFolder = folder; }
const std::string& DataFolder() { return s_DataFolder; }

// Background loads call this on their own thread, so the data folder must not be changed while one
// is reading.
Json ReadData(const std::string& path) {
  std::optional<std::string> text = Files::ReadText(s_DataFolder + "/" + path);
  if (!text) throw DataError(path + ": there is no such file");
  try {
    return Json::Parse(*text);
  } catch (const DataError& e) {
    throw DataError(path + ": " + e.what());
  }
}

bool Exists(const std::string& path) { return Files::Exists(s_DataFolder + "/" + FileOf(path)); }

std::vector<std::string> Names() {
  std::vector<std::string> names;
  std::error_code ignored;
  // With the error code, a missing folder gives an empty list instead of an exception.
  for (const auto& file : std::filesystem::directory_iterator(s_DataFolder + "/scenes", ignored))
    if (file.path().extension() == ".json") names.push_back(file.path().stem().string());
  // The order in which a directory lists its files is unspecified.
  std::ranges::sort(names);
  return names;
}

std::shared_ptr<SceneLoad> LoadAsync(const std::string& path, Mode mode) {
  if (!Exists(path)) {
    Log::Error(path + ": there is no such scene");
    return nullptr;
  }
  Runtime& runtime = Runtime::Get();
  auto load = std::make_shared<PendingLoad>();
  // The scene is listed at once, in its loading state, so Count and ByPath include it before
  // anything has been read.
  runtime.scenes.push_back(runtime.NewScene(path));
  load->scene = runtime.scenes.back().get();
  load->mode = mode;
  // Read beside the frames. Without a display the next frame waits for it: the same input gives the same frames.
  load->file = std::async(std::launch::async, [file = FileOf(path)] { return ReadData(file); });
  s_Loads.push_back(load);
  return load;
}

std::shared_ptr<AsyncOperation> UnloadAsync(Scene& scene) {
  auto loaded = std::count_if(Runtime::Get().scenes.begin(), Runtime::Get().scenes.end(),
                              [](const auto& s) { return s->IsLoaded(); });
  // Only loaded scenes count: with one loaded and one still loading, the unload is refused.
  if (!scene.IsLoaded() || loaded < 2) return nullptr;
  Unload(scene);
  return s_Unloads.back();
}

// Builds the scene before the runtime lists it, so broken data throws while the present scenes are
// still untouched. Even a tolerant load throws when the file is missing, is not JSON or has no
// "objects" list.
Scene& Load(const std::string& path, Mode mode, bool tolerant) {
  Runtime& runtime = Runtime::Get();
  std::unique_ptr<Scene> made = runtime.NewScene(path);
  Scene& scene = *made;
  ObjectBuilder builder(FileOf(path), ReadData(FileOf(path)), &scene, tolerant);
  try {
    while (!builder.Continue(1 << 20)) {}
  } catch (...) {
    for (SceneObject* root : builder.Roots()) runtime.Discard(*root);
    throw;
  }
  runtime.scenes.push_back(std::move(made));
  ActivateScene(scene, mode);
  return scene;
}

Scene* Active() { return Runtime::Get().ActiveScene(); }
int Count() { return static_cast<int>(Runtime::Get().scenes.size()); }
// A negative index becomes a huge one in the cast, so at() throws for it as for one past the end.
Scene& At(int index) { return *Runtime::Get().scenes.at(static_cast<std::size_t>(index)); }

Scene* ByPath(std::string_view path) {
  Scene* found = nullptr;
  for (auto& scene : Runtime::Get().scenes) {
    if (scene->Path() != path) continue;
    if (!Runtime::Get().IsUnloading(*scene)) return scene.get();
    // Remembered only in case no better copy follows.
    found = scene.get();
  }
  return found;
}

void OnLoaded(Listener listener) { s_OnLoaded.Add(std::move(listener)); }
void OnUnloaded(Listener listener) { s_OnUnloaded.Add(std::move(listener)); }

}  // namespace Scenes
}  // namespace platform
