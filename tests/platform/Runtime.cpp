// The life of objects and components: order, switching, destruction, look-ups, copies, scenes, routines.

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "Until.h"
#include "platform/World.h"
#include "platform/data/Files.h"
#include "platform/scene/Scene.h"
#include "platform/system/Clock.h"
#include "platform/system/Log.h"

using namespace platform;
using testing::ElementsAre;

namespace {

// The callbacks of Recorder and Early append here in the order in which they run. Nothing empties
// the list between frames: SetUp() and Make() do so, and tests clear it themselves where they need
// a fresh start.
std::vector<std::string> s_Calls;

struct Lantern {
  float Power = 1;
  Color Tint{1, 1, 1};
  RECORD(Lantern);
};
// Names the members that level data can set in the record. In the scene tests a template gives
// Power and its user Tint, and both values must survive.
FIELDS(Lantern, Power, Tint);

class Early : public Component {
  COMPONENT(Early, Component);

 public:
  // Puts its update before that of a Recorder, even one that was added earlier to the same object.
  static constexpr int StepOrder = -5;
  void OnCreate() override { s_Calls.push_back("early create"); }
  void OnUpdate() override { s_Calls.push_back("early update"); }
};
FIELDS(Early);

class small_light : public Component {
  COMPONENT(small_light, Component);
};
FIELDS(small_light);

// Not a Component itself, which lets the tests hold and count components through a plain
// interface.
class IListener {
 public:
  virtual ~IListener() = default;
};

struct Guard {
  Ref<Component> Who;
  // The two names differ in case alone. Level data is matched without regard to case, so this pair
  // shows that an exact match wins.
  int Rank = 0, rank = 0;
  RECORD(Guard);
};
FIELDS(Guard, Who, Rank, rank);

// Logs each of its callbacks as "label call" and carries a field of each kind that level data and
// copying must handle: record, list, reference, interface and optional.
class Recorder : public Component, public IListener {
  COMPONENT(Recorder, Component);

 public:
  std::function<void(const std::string&)> hook;
  void Say(const std::string& call) {
    // A component added by code has no label yet when it is created and enabled, so those entries
    // begin with a blank. One from a scene file has its fields set before, which gives "b create".
    s_Calls.push_back(label + " " + call);
    // The hook runs inside the callback, so whatever it destroys, loads or throws happens in the
    // middle of the engine's own loop.
    if (hook) hook(call);
  }
  void OnCreate() override { Say("create"); }
  void OnEnable() override { Say("enable"); }
  void OnStart() override { Say("start"); }
  void OnUpdate() override { Say("update"); }
  void OnDisable() override { Say("disable"); }
  void OnDestroy() override { Say("destroy"); }
  void SetLabel(const std::string& text) { label = text; }
  // Replaces the whole list by one guard and sets Who and Rank; the lower-case rank stays 0. The
  // parameter type Early decides which component an object reference in level data stands for.
  void SetGuard(Early& who, int rank) { guards = {{&who, rank}}; }

  std::string label;
  Lantern lantern;
  std::vector<Lantern> lanterns;
  Ref<SceneObject> friendObject;
  std::vector<Ref<IListener>> listeners;
  std::vector<Guard> guards;
  std::optional<int> maybe;
};
// The order here is the order in which an error message lists the fields. The hook is not named,
// as it is no data.
FIELDS(Recorder, label, lantern, lanterns, friendObject, listeners, guards, maybe);
OPERATIONS(Recorder, SetLabel, SetGuard);

class Runtime : public testing::Test {
 protected:
  void SetUp() override {
    World::Reset();
    s_Calls.clear();
    m_Folder = Files::PersistentFolder();
    std::filesystem::create_directories(m_Folder / "scenes");
    // The data folder is a global setting, so it is remembered here and put back in TearDown().
    m_OldFolder = Scenes::DataFolder();
    Scenes::SetDataFolder(m_Folder.string());
  }
  void TearDown() override {
    World::Reset();
    Scenes::SetDataFolder(m_OldFolder);
  }
  // The temporary stream closes at the end of the statement, so the file is complete when the next
  // line loads it. An earlier file of that name is replaced.
  void Write(const std::string& path, const std::string& text) { std::ofstream(m_Folder / path) << text; }
  // Clears the log after creating, so "create" and "enable" do not show up in what a test expects.
  // Entries of objects made earlier are dropped as well.
  Recorder& Make(const std::string& label, SceneObject* parent = nullptr) {
    Recorder& r = World::Create(label, parent).AddComponent<Recorder>();
    r.label = label;
    s_Calls.clear();
    return r;
  }
  void Frame() { World::Frame(0.02f); }

  std::filesystem::path m_Folder;
  std::string m_OldFolder;
};

TEST_F(Runtime, ALifeGoesThroughItsCallbacksInOrder) {
  SceneObject& object = World::Create("A");
  object.AddComponent<Recorder>();
  object.AddComponent<Early>();
  // Creating and enabling happen inside AddComponent, while starting waits for the first frame.
  EXPECT_THAT(s_Calls, ElementsAre(" create", " enable", "early create"));
  s_Calls.clear();
  Frame();
  EXPECT_THAT(s_Calls, ElementsAre(" start", "early update", " update"));
  s_Calls.clear();
  object.SetActive(false);
  // The repeated call changes nothing, hence a single "disable" below. The frame without updates
  // and the missing second "start" are part of the same expectation.
  object.SetActive(false);
  Frame();
  object.SetActive(true);
  Frame();
  EXPECT_THAT(s_Calls, ElementsAre(" disable", " enable", "early update", " update"));
  s_Calls.clear();
  World::Destroy(object);
  // A destroyed component stops being counted at once, but its last callbacks wait for the frame.
  EXPECT_EQ(World::Count<Recorder>(), 0);
  EXPECT_TRUE(s_Calls.empty());
  Frame();
  EXPECT_THAT(s_Calls, ElementsAre(" disable", " destroy"));
}

TEST_F(Runtime, ACallbackMayEndItsOwnComponentOrObject) {
  struct Case {
    const char* name;
    void (*act)(Recorder&);
    std::vector<std::string> after;   // what follows when it happens in the first update
  } cases[] = {
      {"disable", [](Recorder& r) { r.SetEnabled(false); }, {"r disable"}},
      {"destroy component", [](Recorder& r) { World::Destroy(r); }, {"r disable", "r destroy"}},
      {"destroy object", [](Recorder& r) { World::Destroy(r.Object()); }, {"r disable", "r destroy"}},
      {"deactivate", [](Recorder& r) { r.Object().SetActive(false); }, {"r disable"}},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    Recorder& r = Make("r");
    r.hook = [&](const std::string& call) {
      // The captured case and recorder are locals of the loop, while a merely disabled recorder
      // lives on. Calls other than "update" therefore must not touch them.
      if (call == "update") c.act(r);
    };
    Frame();
    // The second frame shows that nothing more is called once the component has ended or been
    // switched off.
    Frame();
    std::vector<std::string> expected{"r start", "r update"};
    expected.insert(expected.end(), c.after.begin(), c.after.end());
    EXPECT_EQ(s_Calls, expected);
  }
}

TEST_F(Runtime, WhatStandsUnderTheDyingEndsWithIt) {
  Recorder& parent = Make("parent");
  Recorder& child = Make("child", &parent.Object());
  Recorder& guest = Make("guest");
  World::Destroy(child.Object());
  World::Destroy(parent.Object());
  // Neither leaving the dying parent nor being kept across loads takes back a destruction already
  // asked for.
  child.Object().SetParent(nullptr);
  World::KeepAcrossLoads(child.Object());
  guest.Object().SetParent(&parent.Object());
  World::Destroy(guest.Object());
  // Created under an object that is already dying, it still gets its start and one update. That
  // makes 2 entries, plus "disable" and "destroy" for four recorders: 2 + 8 = 10.
  Recorder& late = Make("late", &parent.Object());
  Ref<Recorder> all[] = {&parent, &child, &guest, &late};
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_EQ(s_Calls.size(), 10u) << "the late one starts and is updated once; each is disabled and destroyed once";
  for (const auto& r : all) EXPECT_FALSE(r);
}

TEST_F(Runtime, DestroyedComponentsAreNotFound) {
  Recorder& old = Make("old");
  Recorder& child = Make("child", &old.Object());
  World::Destroy(old);
  World::Destroy(child.Object());
  // No frame has run since the destruction, so both components still exist, yet look-ups must pass
  // over them.
  EXPECT_EQ(old.Object().GetInChildren<Recorder>(true), nullptr);
  EXPECT_EQ(old.Object().Child("child"), nullptr);
  Recorder& next = old.Object().AddComponent<Recorder>();
  next.label = "next";
  // Asked through the destroyed component, which can still lead to its object until the next
  // frame.
  EXPECT_EQ(old.GetComponent<Recorder>(), &next);
  EXPECT_EQ(World::Instantiate(next).label, "next") << "a copy leaves out what is destroyed";
}

TEST_F(Runtime, CopiesLeadToThemselves) {
  Recorder& r = Make("r");
  Recorder& child = Make("child", &r.Object());
  r.guards = {{&child, 1}, {nullptr, 2}};
  // The copy is placed inside its own source, so the tree must be captured before the copy is
  // attached. Otherwise the copy would contain itself, which the last check of this test rules
  // out.
  SceneObject& copy = World::Instantiate(r.Object(), &child.Object());   // under a part of itself
  EXPECT_EQ(copy.name, "r(Clone)");
  Recorder* copied = copy.GetComponent<Recorder>();
  EXPECT_EQ(copy.GetComponent("Recorder"), copied);
  EXPECT_EQ(copy.GetComponent("Early"), nullptr);
  ASSERT_EQ(copy.Children().size(), 1u);
  ASSERT_EQ(copied->guards.size(), 2u);
  // A reference to something inside the copied tree is turned to its counterpart in the copy, not
  // left on the original child.
  EXPECT_EQ(copied->guards[0].Who, copy.Children()[0]->GetComponent<Recorder>());
  EXPECT_EQ(copied->guards[1].Rank, 2);
  EXPECT_TRUE(copy.Children()[0]->Children().empty());
}

TEST_F(Runtime, AnExceptionEndsOnlyItsCall) {
  std::vector<std::string> errors;
  Log::SetQuiet(true);
  int id = Log::AddListener([&](Log::Level, std::string_view text) { errors.emplace_back(text); });
  Recorder& bad = Make("bad");
  // Created after the bad one and so updated after it: "good update" as the last entry shows that
  // the frame went on past the exception.
  Make("good");
  bad.hook = [](const std::string& call) {
    if (call == "update") throw std::runtime_error("no lamp");
  };
  Frame();
  Log::RemoveListener(id);
  Log::SetQuiet(false);
  EXPECT_EQ(s_Calls.back(), "good update");
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_THAT(errors[0], testing::HasSubstr("no lamp"));
}

TEST_F(Runtime, ReferencesReadAsNoneOnceTheTargetIsGone) {
  Recorder& r = Make("r");
  Ref<Recorder> component = &r;
  Ref<SceneObject> object = &r.Object();
  Ref<IListener> interface = &r;
  World::Destroy(r.Object());
  // Until the frame ends the object it is still there, so the references still lead to it.
  EXPECT_TRUE(component && object && interface);
  Frame();
  EXPECT_FALSE(component || object || interface);
  // A reference that compared addresses alone could take the new recorder for the old one.
  Recorder& next = Make("next");   // may stand in the same memory
  EXPECT_FALSE(component);
  EXPECT_FALSE(component == &next);
  // Using an empty reference throws, so the mistake ends in an exception that can be caught, not
  // in an access to freed memory.
  EXPECT_THROW(component->Say("x"), std::runtime_error);
}

TEST_F(Runtime, OfTwoThatMustBeAloneTheFirstStays) {
  Write("scenes/Two.json", R"({"objects":[{"name":"1","components":[{"type":"Recorder","label":"1"}]},
                                           {"name":"2","components":[{"type":"Recorder","label":"2"}]}]})");
  Recorder* first = nullptr;
  Scenes::Load("Two");
  EXPECT_EQ(World::Count<Recorder>(), 2);
  for (Recorder* r : World::FindAll<Recorder>()) {
    // Relies on the count falling as soon as Destroy is called. In the first round nothing is
    // stored yet, so the first recorder is kept; in the second the count is still 2, so that one
    // goes.
    if (World::Count<Recorder>() > 1 && first) World::Destroy(r->Object());
    if (!first) first = r;
  }
  EXPECT_EQ(World::Find<Recorder>(), first);
  EXPECT_EQ(World::Count<IListener>(), 1);
}

TEST_F(Runtime, TheSceneFormatSetsFieldsReferencesAndTemplates) {
  Write("lamp.json", R"({"objects":[{"name":"Lamp","tag":"Light","components":[
      {"type":"Recorder","label":"t","lantern":{"Power":3},"friendObject":"#bulb"}],
      "children":[{"name":"Bulb","id":"bulb","position":[0,2]}]}]})");
  Write("scenes/Level.json", R"({"objects":[
      {"name":"Door","id":"door","active":false,"components":[{"type":"Recorder","label":"door","enabled":false}]},
      {"template":"lamp.json","position":[5,0,1],"rotation":90,"components":[
          {"type":"Recorder","label":"mine","lantern":{"Tint":[1,0,0]},"listeners":["#door"],"maybe":4}],
       "children":[{"name":"Bulb","scale":[2,2]},{"name":"Wire"},{"name":"Wire"}]}]})");
  // Folder and ending do not matter: the name "Level" alone leads to scenes/Level.json.
  Scenes::Load("Assets/Anything/Level.oskel");
  SceneObject* lamp = World::FindByTag("Light");
  ASSERT_TRUE(lamp);
  EXPECT_EQ(lamp->name, "Lamp");
  // "Bulb" matches the template's child and changes it. The two named "Wire" match nothing there
  // and are both added, not merged with each other, which makes 3.
  EXPECT_EQ(lamp->Children().size(), 3u) << "the one that it has is changed, and each other one is added";
  Recorder* r = lamp->GetComponent<Recorder>();
  EXPECT_EQ(r->label, "mine");
  // The level gives Tint without Power, so 3 still comes from the template: records are merged
  // member by member.
  EXPECT_EQ(r->lantern.Power, 3);
  EXPECT_EQ(r->lantern.Tint, Color(1, 0, 0));
  EXPECT_EQ(r->maybe, 4);
  EXPECT_EQ(r->friendObject, lamp->Child("Bulb")) << "references inside a template lead to the copy";
  ASSERT_EQ(r->listeners.size(), 1u);
  // The door is inactive, but a reference by id still finds it, unlike the search by type below.
  EXPECT_FALSE(static_cast<Recorder*>(r->listeners[0].Get())->Object().ActiveInHierarchy());
  // The bulb's place (0, 2), turned by the lamp's 90 degrees, becomes (-2, 0), and 5 - 2 = 3.
  EXPECT_NEAR(lamp->Child("Bulb")->Position().x, 3, 1e-5);
  EXPECT_EQ(World::Count<Recorder>(), 1) << "inactive objects and templates are not found";
  // Returns how many took the call, here the lamp's one Recorder.
  EXPECT_EQ(lamp->Call("SetLabel", std::string("called")), 1);
  EXPECT_EQ(r->label, "called");
}

TEST_F(Runtime, LevelDataMeansOneComponentOfSeveralAndHandsOperationsWhatTheyTake) {
  Write("scenes/Level.json", R"({"objects":[
      {"name":"Post","id":"post","small_light":{},"Early":{},
       "Recorder":{"Label":"post","guards":[{"Who":"#post:small_light","rank":2}]}},
      {"name":"Bell","Button":{"onClick":[{"target":"#post:Recorder","operation":"SetGuard","argument":["#post",3]}]}}]})");
  Scenes::Load("Level");
  SceneObject& post = *World::FindByName("Post");
  const Recorder& recorder = *post.GetComponent<Recorder>();
  EXPECT_EQ(recorder.label, "post") << "upper and lower case are the same";
  EXPECT_EQ(recorder.guards[0].rank, 2) << "but the field of that very name comes first";
  // The post has three components that would fit a reference to Component, so the data has to name
  // the type after a colon.
  EXPECT_EQ(recorder.guards[0].Who.Get(), post.GetComponent<small_light>());
  World::FindByName("Bell")->Call("Click");
  // The click hands SetGuard the plain "#post". As the operation takes an Early, that component is
  // chosen without being named.
  EXPECT_EQ(recorder.guards[0].Who.Get(), post.GetComponent<Early>());
  EXPECT_EQ(recorder.guards[0].Rank, 3);
}

TEST_F(Runtime, WrongLevelDataNamesThePlace) {
  // The text goes in right after "components":, so a case may close the list and go on with
  // further keys of the same object, as in [],"positon":[1,2].
  struct Case {
    const char* components;
    const char* message;
  } cases[] = {
      {R"([{"type":"Nothing"}])", "there is no component type \"Nothing\""},
      {R"([{"type":"Recorder","lable":"x"}])", "has no field \"lable\"; it has label, lantern"},
      {R"([{"type":"Recorder","lanterns":[{},{"Power":"big"}]}])", "lanterns[1], Power: expected a number"},
      {R"([{"type":"Recorder","friendObject":"#who"}])", "there is no object \"#who\""},
      {R"([{"type":"Recorder","guards":[{"Who":"#post"}]},{"type":"Early"}])", R"(Who: which component? "#post:Recorder" or "#post:Early")"},
      {R"([{"type":"Button","onClick":[{"target":"#post","operation":"Ring"}]}])", "the target has no operation \"Ring\""},
      {R"([{"type":"Recorder"},{"type":"Button","onClick":[{"target":"#post","operation":"SetLabel","argument":[1]}]}])",
       "\"SetLabel\" does not take these arguments"},
      {R"([{"type":"Recorder","lantern":{"Power":1e300}}])", "Power: the number is too large"},
      {R"([{"type":"RigidBody","m_BodyType":7}])", "m_BodyType: BodyType has no 7"},
      {R"([{"type":"RigidBody"},{"type":"HingeJoint","m_ConnectedBody":"#post"}])", "cannot tie a body to itself"},
      {R"([{"type":"MeshFilter","mesh":{"vertices":[[0,0]],"triangles":[0,0,1]}}])", "there are only 1 vertices"},
      {R"([],"positon":[1,2])", "positon: this is neither a component nor one of name, id, tag"},
      {R"([],"Early":{},"tag":"x","Early":{})", "\"Early\" is given twice"},
      {R"([],"children":[{"name":"Gate","id":"post"}])", "another object has the id \"post\""},
      {R"([],"children":[{"template":"lmap.json"}])", "lmap.json: there is no such file"},
      {R"([],"children":[{"name":"Far","position":[0,1e9]}])", "position: this lies outside of the world"},
  };
  for (const Case& c : cases) {
    Write("scenes/Bad.json", std::string(R"({"objects":[{"name":"Post","id":"post","components":)") + c.components + "}]}");
    try {
      Scenes::Load("Bad");
      ADD_FAILURE() << "accepted " << c.components;
    } catch (const DataError& e) {
      // The message must lead to the mistake: the file, the object and what is wrong there.
      EXPECT_THAT(e.what(), testing::AllOf(testing::HasSubstr("scenes/Bad.json"), testing::HasSubstr("Post"),
                                           testing::HasSubstr(c.message)));
    }
  }
  // A load that fails leaves nothing behind, not even the objects that were read before the
  // mistake.
  EXPECT_EQ(World::FindByName("Post"), nullptr);

  Log::SetQuiet(true);   // the game goes on without the object that cannot be
  Write("scenes/Bad.json", R"({"objects":[{"template":"nowhere.json"},{"name":"Good","position":[1,1e9]}]})");
  // With true as the last argument, mistakes do not throw: the object whose template is missing is
  // left out, and the next one still appears.
  Scenes::Load("Bad", Scenes::Mode::Additive, true);
  Log::SetQuiet(false);
  ASSERT_TRUE(World::FindByName("Good"));
  EXPECT_EQ(World::FindByName("Good")->Position().y, 0) << "what is refused does not stay";
}

TEST_F(Runtime, ScenesStreamInAndOut) {
  Write("scenes/A.json", R"({"objects":[{"name":"a"}]})");
  Write("scenes/B.json", R"({"objects":[{"name":"b","components":[{"type":"Recorder","label":"b"}]}]})");
  std::vector<std::string> loaded;
  Scenes::OnLoaded([&](Scene& first) {
    // Adds a second listener while the listeners are being called, and does so once, as the list
    // is empty just the first time. The new one hears of the same load, hence "late A".
    if (loaded.empty()) Scenes::OnLoaded([&](Scene& scene) { loaded.push_back("late " + scene.Name()); });
    loaded.push_back(first.Name());
  });
  Scenes::Load("A");
  EXPECT_THAT(loaded, ElementsAre("A", "late A"));
  auto load = Scenes::LoadAsync("B");
  ASSERT_TRUE(load);
  // Holds the load just before its objects come to life. It stays at 0.9 for as many frames as it
  // takes, and no callback of B may run.
  load->allowActivation = false;
  for (int i = 0; i < 5; ++i) Frame();
  EXPECT_EQ(load->Progress(), 0.9f);
  EXPECT_FALSE(load->IsDone() || Scenes::ByPath("B")->IsLoaded());
  EXPECT_TRUE(s_Calls.empty());
  load->allowActivation = true;
  Frame();
  EXPECT_TRUE(load->IsDone() && World::FindByName("b"));
  SceneObject& kept = World::Create("kept");
  World::KeepAcrossLoads(kept);
  auto unload = Scenes::UnloadAsync(*Scenes::ByPath("B"));
  // The scene counts as gone as soon as unloading begins, while "b destroy" and the removal from
  // the list follow in later frames.
  EXPECT_FALSE(Scenes::ByPath("B")->IsLoaded());
  EXPECT_EQ(World::FindByName("b"), nullptr);
  Frame();
  Frame();
  EXPECT_TRUE(unload->IsDone());
  EXPECT_EQ(Scenes::ByPath("B"), nullptr);
  EXPECT_EQ(s_Calls.back(), "b destroy");
  // The refusal is a null result, so a caller must check it before waiting on it.
  EXPECT_EQ(Scenes::UnloadAsync(*Scenes::ByPath("A")), nullptr) << "the last scene stays";
  Scenes::Load("B", Scenes::Mode::Single);
  Frame();
  Frame();
  EXPECT_EQ(Scenes::Count(), 1);
  EXPECT_EQ(World::FindByName("kept"), &kept);
}

TEST_F(Runtime, ASingleLoadEndsTheOldBeforeTheNewBegins) {
  Write("scenes/A.json", R"({"objects":[{"name":"a","components":[{"type":"Recorder","label":"a"}]}]})");
  Write("scenes/B.json", R"({"objects":[{"name":"b","components":[{"type":"Recorder","label":"b"}]}]})");
  Scenes::Load("A");
  s_Calls.clear();
  Scenes::Load("B", Scenes::Mode::Single);
  // A single load called from outside a frame does all this before it returns; no frame is needed
  // for the old objects to end.
  EXPECT_THAT(s_Calls, ElementsAre("a disable", "a destroy", "b create", "b enable"));
  s_Calls.clear();
  auto load = Scenes::LoadAsync("A", Scenes::Mode::Single);
  Until([&] { return load->IsDone(); }, [&] { Frame(); });
  // The last two entries are the new recorder's start and update, and how many updates of b come
  // before is not fixed. So the four entries between are picked by counting from the end.
  EXPECT_THAT(std::vector(s_Calls.end() - 6, s_Calls.end() - 2), ElementsAre("b disable", "b destroy", "a create", "a enable"));

  // Also from inside the old one.
  World::Find<Recorder>()->hook = [](const std::string& call) {
    // The call comes from a component of the scene that it replaces, so the change cannot destroy
    // the caller while its update is still running.
    if (call == "update") Scenes::Load("B", Scenes::Mode::Single);
  };
  Frame();
  Frame();
  Frame();
  EXPECT_EQ(World::Find<Recorder>()->label, "b");
  EXPECT_EQ(Scenes::Count(), 1);
}

TEST_F(Runtime, WhoIsVisitedMayAddComponents) {
  Recorder& r = Make("r");
  Make("child", &r.Object());
  int visits = 0;
  r.Object().VisitChildren<Recorder>(false, [&](Recorder& found) {
    ++visits;
    // Twenty additions are enough to make a growing list move its contents, which would break a
    // visit that walked the live list. What is added during the visit is not visited, so the count
    // stays at 2.
    for (int i = 0; i < 20; ++i) found.Object().AddComponent<Recorder>();
    World::Create("late", &found.Object()).AddComponent<Recorder>();
  });
  EXPECT_EQ(visits, 2);
}

TEST_F(Runtime, MirroredParentsKeepAnglesAsTheyLook) {
  SceneObject& parent = World::Create("parent");
  SceneObject& child = World::Create("child", &parent);
  parent.SetLocalPosition({1, 0});
  parent.SetLocalScale({-2, 1, 1});
  child.SetLocalPosition({1, 1});
  child.SetLocalRotation(Quaternion::AroundZ(30));
  // 1 + (-2 times 1) = -1: the parent's mirrored scale also applies to the child's place.
  EXPECT_NEAR(child.Position().x, -1, 1e-5);
  // Seen through the mirror, a turn of 30 degrees runs the other way, and -30 reads as 330.
  EXPECT_NEAR(child.Rotation().AngleZ(), 330, 1e-3);
  // Setting the world rotation has to undo the mirroring, so that reading gives back the 45 that
  // was set.
  child.SetRotation(Quaternion::AroundZ(45));
  EXPECT_NEAR(child.Rotation().AngleZ(), 45, 1e-3);
  Vector3 there = child.TransformPoint({0.3f, 0.7f});
  EXPECT_NEAR(Distance(child.InverseTransformPoint(there), Vector3(0.3f, 0.7f)), 0, 1e-5);
  child.SetParent(nullptr);
  EXPECT_NEAR(child.Rotation().AngleZ(), 45, 1e-3);
  EXPECT_EQ(child.WorldScale(), Vector3(-2, 1, 1));
}

// Notes id times 10 plus the round, so 20 and 21 are the two rounds of id 2. The list is held by
// reference across the waits and has to outlive the routine.
Routine Count(std::vector<int>& seen, int id, float pause) {
  for (int i = 0; i < 2; ++i) {
    seen.push_back(id * 10 + i);
    if (pause > 0) co_await Seconds(pause);
    else co_await NextFrame();
  }
}
Routine Outer(std::vector<int>& seen) {
  co_await Count(seen, 1, 0);
  seen.push_back(99);
}

TEST_F(Runtime, RoutinesWaitNestAndEndWithTheirOwner) {
  Recorder& owner = Make("owner");
  std::vector<int> seen;
  RoutineHandle outer = StartRoutine(owner, Outer(seen));
  // A routine runs up to its first wait inside StartRoutine, through the nested one as well.
  EXPECT_THAT(seen, ElementsAre(10));
  owner.SetEnabled(false);   // does not end it
  Frame();
  Frame();
  // The first frame gives 11. In the second the inner routine ends and the outer goes on at once,
  // so 99 needs no frame of its own.
  EXPECT_THAT(seen, ElementsAre(10, 11, 99));
  EXPECT_FALSE(outer);

  seen.clear();
  RoutineHandle slow = StartRoutine(owner, Count(seen, 2, 0.05f));
  Clock::Hold pause;
  pause.Take();
  // Five frames of 0.02 would be twice the pause of 0.05, but while the clock is held, waiting
  // time does not pass.
  for (int i = 0; i < 5; ++i) Frame();
  EXPECT_THAT(seen, ElementsAre(20));
  pause.Release();
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_THAT(seen, ElementsAre(20, 21));
  // Deactivating the object ends its routines at once, whereas disabling the component above left
  // them running.
  owner.Object().SetActive(false);
  EXPECT_FALSE(slow);

  seen.clear();
  RoutineHandle hidden = StartRoutine(owner, Count(seen, 3, 0));   // a direct call may reach an inactive object
  World::Destroy(owner.Object());
  Frame();
  EXPECT_FALSE(hidden);
  Frame();
  EXPECT_THAT(seen, ElementsAre(30));
}

Routine StopItself(RoutineHandle& self, int& passed) {
  co_await NextFrame();
  // The routine is still running here, so it cannot be taken down on the spot. It goes on to its
  // next wait and is not resumed from there, which makes the count 1.
  self.Stop();
  ++passed;
  co_await NextFrame();
  ++passed;
}

TEST_F(Runtime, ARoutineThatStopsItselfEndsAtItsNextWait) {
  int passed = 0;
  RoutineHandle self;
  // The handle is assigned after StartRoutine returns, and by then the routine has run to its
  // first wait. That wait must come before Stop(), or the handle would still be empty.
  self = StartRoutine(Make("owner"), StopItself(self, passed));
  for (int i = 0; i < 4; ++i) Frame();
  EXPECT_EQ(passed, 1);
}

TEST_F(Runtime, DelayedCallsRunOnGameTimeAndDieWithTheirOwner) {
  Recorder& owner = Make("owner");
  int called = 0;
  World::Delay(owner, 0.05f, [&] { ++called; });
  // With frames of 0.02, a delay of 0.05 is not over after the first and is over after the third,
  // at 0.06.
  Frame();
  EXPECT_EQ(called, 0);
  Frame();
  Frame();
  EXPECT_EQ(called, 1);
  World::Delay(owner, 0.01f, [&] { ++called; });
  World::CancelDelayed(owner);
  // Cancelling affects the calls waiting at that moment, so this new one is pending again. It is
  // the owner's destruction that must stop it, well within the four frames that follow.
  World::Delay(owner, 0.03f, [&] { ++called; });
  World::Destroy(owner.Object());
  for (int i = 0; i < 4; ++i) Frame();
  EXPECT_EQ(called, 1);
}

}  // namespace
