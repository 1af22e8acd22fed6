/*
 * Finds, creates, copies and destroys scene objects and drives the frame. The objects belong to
 * the shared Runtime, while the lists of posted and delayed calls are kept here. Frame serves both
 * lists at fixed places: posted calls run before input and physics, delayed ones between OnUpdate
 * and the routines. Destroy only marks its target, and DestroyDoomed clears up at the end of the
 * frame.
 */
#include "platform/World.h"

#include <algorithm>
#include <mutex>

#include "platform/drawing/Graphics.h"
#include "platform/drawing/Sprite.h"
#include "platform/input/Input.h"
#include "platform/physics/Physics.h"
#include "platform/scene/RoutineRunner.h"
#include "platform/scene/Runtime.h"
#include "platform/scene/SceneLoader.h"
#include "platform/sound/SoundEngine.h"
#include "platform/system/Clock.h"
#include "platform/system/Memory.h"

namespace platform::World {
namespace {

// Guards s_Posted alone, so Post can be called from another thread; s_Delayed has no lock.
std::mutex s_PostLock;
std::vector<std::function<void()>> s_Posted;

struct Delayed {
  Ref<Component> owner;
  double due;
  std::function<void()> call;
};
std::vector<Delayed> s_Delayed;

void RunPosted() {
  std::vector<std::function<void()>> calls;
  {
    std::lock_guard lock(s_PostLock);
    if (s_Posted.empty()) return;
    // Swapping the list out lets the calls run without the lock. A call may therefore Post another
    // one, which waits for the next frame.
    calls.swap(s_Posted);
  }
  for (auto& call : calls) {
    try {
      call();
    } catch (const std::exception& e) {
      Log::Error(Unhandled(e, "a posted call"));
    }
  }
}

void RunDelayed() {
  // The count is fixed before the loop: a call that delays another one appends to s_Delayed, and
  // the new entry waits for the next frame even with a delay of 0. Entries are reached by index
  // because appending may move them.
  for (std::size_t i = 0, n = s_Delayed.size(); i < n; ++i) {
    if (!s_Delayed[i].call || s_Delayed[i].due > Clock::Time()) continue;
    // Taken out of the entry before it runs, which marks the entry as done and keeps the function
    // alive should the list grow meanwhile.
    auto call = std::exchange(s_Delayed[i].call, nullptr);
    if (Component* owner = s_Delayed[i].owner; owner && !owner->IsDoomed()) Guarded("a delayed call", *owner, call);
  }
  // Erased only after the loop, so that the indexes stay valid. This drops entries that have run,
  // were cancelled or have lost their owner.
  std::erase_if(s_Delayed, [](const Delayed& d) { return !d.call || !d.owner; });
}

// Searches depth first, each object before its children, through the scenes in order and the kept
// objects last. An inactive or doomed object is skipped together with all that is below it.
template <class Fits>
SceneObject* FindObject(Fits&& fits) {
  Runtime& runtime = Runtime::Get();
  auto search = [&](auto& self, const std::vector<SceneObject*>& objects) -> SceneObject* {
    for (SceneObject* o : objects) {
      if (!o->ActiveInHierarchy() || o->IsDoomed()) continue;
      if (fits(*o)) return o;
      if (SceneObject* found = self(self, o->Children())) return found;
    }
    return nullptr;
  };
  for (auto& scene : runtime.scenes)
    if (SceneObject* found = search(search, scene->Roots())) return found;
  return search(search, runtime.kept.Roots());
}

}  // namespace

SceneObject* FindByTag(std::string_view tag) {
  return FindObject([&](const SceneObject& o) { return o.tag == tag; });
}
SceneObject* FindByName(std::string_view name) {
  return FindObject([&](const SceneObject& o) { return o.name == name; });
}

SceneObject& Create(std::string name, SceneObject* parent) {
  Runtime& runtime = Runtime::Get();
  // A child goes into the scene of its parent; an object without a parent goes into the active
  // scene.
  SceneObject* object = runtime.NewObject(std::move(name), parent, parent ? parent->GetScene() : runtime.ActiveScene());
  runtime.RefreshActive(*object);
  return *object;
}

static SceneObject& CopyInto(SceneObject* parent, const SceneObject& original) {
  Runtime& runtime = Runtime::Get();
  SceneObject* copy = runtime.Copy(original, parent, parent ? parent->GetScene() : runtime.ActiveScene());
  copy->name += "(Clone)";
  return *copy;
}
static SceneObject& Begin(SceneObject& copy) {
  if (copy.GetScene()) Runtime::Get().FinishLoading(copy);
  Runtime::Get().RefreshActive(copy);
  return copy;
}

SceneObject& Instantiate(const SceneObject& original, SceneObject* parent) {
  return Begin(CopyInto(parent, original));
}

SceneObject& Instantiate(const SceneObject& original, const Vector3& position, const Quaternion& rotation,
                         SceneObject* parent) {
  SceneObject& copy = CopyInto(parent, original);
  // The copy is placed before Begin activates it, so its first callbacks already see it where it
  // belongs.
  copy.SetPosition(position);
  copy.SetRotation(rotation);
  return Begin(copy);
}

void Destroy(SceneObject& object) { Runtime::Get().Doom(object); }
void Destroy(Component& component) { Runtime::Get().Doom(component); }

void KeepAcrossLoads(SceneObject& object) {
  Runtime& runtime = Runtime::Get();
  if (object.IsDoomed()) return;
  // Detached first, since a kept object must be a root and not go with a parent that stays in its
  // scene.
  object.SetParent(nullptr);
  if (object.GetScene() != &runtime.kept) runtime.Place(object, nullptr, &runtime.kept);
}

void Post(std::function<void()> call) {
  std::lock_guard lock(s_PostLock);
  s_Posted.push_back(std::move(call));
}

void Delay(Component& owner, float seconds, std::function<void()> call) {
  s_Delayed.push_back({&owner, Clock::Time() + seconds, std::move(call)});
}
void CancelDelayed(Component& owner) {
  // The entries are only emptied, not erased, because a delayed call may cancel others while
  // RunDelayed is walking the list.
  for (Delayed& d : s_Delayed)
    if (d.owner == &owner) d.call = nullptr;
}

void Frame(float seconds) {
  using detail::StepKind;
  Runtime& runtime = Runtime::Get();
  int physicsSteps = Clock::BeginFrame(seconds);
  RunPosted();
  SoundEngine::Update(Clock::UnscaledDelta());
  Input::BeginFrame();
  SceneLoader::Continue();
  // A frame may hold no physics step or several, depending on the time that has passed.
  for (int i = 0; i < physicsSteps; ++i) {
    runtime.Step(StepKind::Physics);
    Physics::Step();
    runtime.PhysicsStepDone();
  }
  // Components that are new by now are started before their first OnUpdate. The second StartNew
  // below catches those that were created during this frame's updates, before they are drawn.
  runtime.StartNew();
  runtime.Step(StepKind::Update);
  RunDelayed();
  RoutineRunner::Continue(false);
  runtime.Step(StepKind::Animate);
  runtime.Step(StepKind::LateUpdate);
  runtime.StartNew();   // nothing is seen before it has its own look
  Graphics::Render();
  RoutineRunner::Continue(true);
  // Comes last, so that an object doomed during the frame stays in memory until the steps above
  // are done with it.
  runtime.DestroyDoomed();
}

void SetFocus(bool focused) { Runtime::Get().Focus(focused); }

void Reset() {
  {
    std::lock_guard lock(s_PostLock);
    // Waiting calls are dropped before the runtime is reset, so none is left over to run on
    // objects of the old world.
    s_Posted.clear();
  }
  s_Delayed.clear();
  RoutineRunner::Reset();
  SceneLoader::Reset();
  Physics::Reset();
  SoundEngine::Reset();
  Memory::Reset();
  SpriteAtlas::SetProvider({});
  Runtime::Get().Reset();
  Clock::Reset();
}

}  // namespace platform::World

namespace platform::detail {
std::vector<Component*> FindComponents(const TypeInfo* type, bool (*fits)(Component&)) {
  std::vector<Component*> found;
  Runtime::Get().Visit(type, [&](Component& c) {
    if (!fits || fits(c)) found.push_back(&c);
  });
  // Sorted by serial number, so callers get the components in their order of creation.
  std::sort(found.begin(), found.end(), [](auto* a, auto* b) { return Runtime::Serial(*a) < Runtime::Serial(*b); });
  return found;
}

Component& InstantiateWith(const Component& original, SceneObject* parent) {
  // The copy lacks components that were doomed on their own, so only the others are counted. If
  // the original is the third component and the first one is doomed, the index is 1.
  std::size_t index = 0;   // among the components that are copied
  for (const ComponentPtr& c : original.Object().Components()) {
    if (c.get() == &original) break;
    index += !Runtime::IsDoomedAlone(*c);
  }
  return *World::Instantiate(original.Object(), parent).Components().at(index);
}
}  // namespace platform::detail
