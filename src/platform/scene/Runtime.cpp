/*
 * Governs the life of scene objects and their components: making, copying, switching, stepping and
 * destroying them. New components get OnCreate and OnEnable in a batch sorted by step order, then
 * wait in m_NewComponents until StartNew calls OnStart. Only then do they join the lists that Step
 * walks, except the one for OnAnimate, which they join when switched on. Doom marks and stops the
 * stepping; DestroyDoomed makes the last calls and frees memory once a further physics step has
 * been counted. Callbacks may change much of this while it runs, so flags are set before the calls
 * and removed list entries leave gaps.
 */
#include "platform/scene/Runtime.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include "platform/World.h"
#include "platform/scene/Routine.h"

#if defined(__SANITIZE_ADDRESS__)
#define PLATFORM_POOLED 0   // the sanitizer sees more when every component has memory of its own
#else
#define PLATFORM_POOLED 1
#endif

namespace platform {

using detail::StepKind;

namespace {

// Keeps the capacity of a scratch list over nested uses: callbacks may activate more objects.
class Batch {
 public:
  // Takes a spare list if there is one, else starts with an empty one. A nested Batch thus gets a
  // list of its own and cannot disturb the one being walked further out.
  Batch() {
    if (!Spare().empty()) {
      list = std::move(Spare().back());
      Spare().pop_back();
    }
  }
  ~Batch() {
    list.clear();
    Spare().push_back(std::move(list));
  }
  std::vector<Component*> list;

 private:
  static std::vector<std::vector<Component*>>& Spare() {
    static std::vector<std::vector<Component*>> spare;
    return spare;
  }
};

void SortByStepOrder(std::vector<Component*>& batch) {
  auto order = [](const Component* c) { return c->Type().component->order; };
  // The sort is stable, so components of equal order keep the sequence in which they were
  // gathered, such as parents before children. A batch already in order skips the sort.
  if (!std::is_sorted(batch.begin(), batch.end(), [&](auto* a, auto* b) { return order(a) < order(b); }))
    std::stable_sort(batch.begin(), batch.end(), [&](auto* a, auto* b) { return order(a) < order(b); });
}

void LogOnce(std::string text) {
  static std::string last;
  // Only a repeat of the message just before is dropped: A, A, B, A logs A, B, A. A callback
  // failing in each frame thus does not flood the log.
  if (text != last) Log::Error(text);
  last = std::move(text);
}
std::string Describe(const Component& component) {
  return std::string(component.Type().name) + " on \"" + component.Object().name + "\"";
}

}  // namespace

void LogFailure(const char* callback, const Component& component, const std::exception& e) {
  LogOnce(Unhandled(e, Describe(component) + " in " + callback));
}
void LogFailure(const char* callback, const Component& component, const char* what) {
  LogOnce(Describe(component) + " failed in " + callback + ": " + what);
}

Runtime& Runtime::Get() {
  static Runtime* runtime = new Runtime;   // never destroyed: nothing is left to run at exit
  return *runtime;
}

// --- lists and memory --------------------------------------------------------------------------------------------

void Runtime::ComponentList::Add(Component& component) {
  // Serials grow as components are made, so most additions keep the order. One that is switched on
  // again late breaks it: after 5 and 9, adding 7 leaves the list unsorted until Tidy.
  if (!entries.empty() && entries.back().serial > component.m_Serial) sorted = false;
  entries.push_back({component.m_Serial, &component});
}

void Runtime::ComponentList::Remove(const Component& component) {
  // A sorted list allows a binary search by serial; an unsorted one is searched from its start.
  auto it = sorted ? std::lower_bound(entries.begin(), entries.end(), component.m_Serial,
                                      [](const Entry& e, std::uint64_t serial) { return e.serial < serial; })
                   : entries.begin();
  for (; it != entries.end() && (!sorted || it->serial == component.m_Serial); ++it) {
    if (it->component != &component) continue;   // the gap of an earlier stay
    // The entry is emptied rather than erased, so that indices stay right for a Step that is
    // walking this list.
    it->component = nullptr;
    gaps = true;
    return;
  }
}

void Runtime::ComponentList::Tidy() {
  // Moves entries, so it must not run while the same list is being walked.
  if (gaps) std::erase_if(entries, [](const Entry& e) { return !e.component; });
  if (!sorted) std::sort(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) { return a.serial < b.serial; });
  gaps = false;
  sorted = true;
}

Runtime::TypeSlot& Runtime::Slot(const TypeInfo& type) {
  detail::ComponentTraits& traits = *type.component;
  // A type gets its id when it is first met, and the id is its index in m_Types. Slots are
  // therefore not removed, and each has its own allocation, so that pointers to it outlast the
  // growth of the vector.
  if (traits.id < 0) {
    traits.id = static_cast<int>(m_Types.size());
    m_Types.push_back(std::make_unique<TypeSlot>());
    m_Types.back()->type = &type;
    m_Types.back()->order = traits.order;
    m_NewTypes.push_back(m_Types.back().get());
  }
  return *m_Types[static_cast<std::size_t>(traits.id)];
}

void* Runtime::Allocate(TypeSlot& slot) {
  const detail::ComponentTraits& traits = *slot.type->component;
#if PLATFORM_POOLED
  constexpr std::size_t ChunkLength = 32;
  // Rounds the size up to a multiple of the alignment, so that each place in the chunk is aligned
  // like the first: size 20 with alignment 8 gives 24.
  std::size_t stride = (traits.size + traits.alignment - 1) / traits.alignment * traits.alignment;
  if (slot.freeMemory.empty()) {
    slot.chunks.push_back(std::make_unique<std::byte[]>(stride * ChunkLength));
    // Pushed from the last to the first, so that taking from the back hands out the lowest address
    // first.
    for (std::size_t i = ChunkLength; i-- > 0;) slot.freeMemory.push_back(slot.chunks.back().get() + i * stride);
  }
  void* memory = slot.freeMemory.back();
  slot.freeMemory.pop_back();
  return memory;
#else
  return ::operator new(traits.size);
#endif
}

void Runtime::Free(Component* component) {
  // The slot must be looked up before the destructor runs, as the component cannot be asked for
  // its type afterwards.
  TypeSlot& slot = Slot(*component);
  component->~Component();
#if PLATFORM_POOLED
  slot.freeMemory.push_back(component);
#else
  (void)slot;
  ::operator delete(component);
#endif
}

void ComponentDeleter::operator()(Component* component) const { Runtime::Get().Free(component); }

// --- objects -----------------------------------------------------------------------------------------------------

SceneObject* Runtime::NewObject(std::string name, SceneObject* parent, Scene* scene) {
  auto* object = new SceneObject;
  object->name = std::move(name);
  Place(*object, parent, scene);
  return object;
}

Component* Runtime::NewComponent(SceneObject& object, const TypeInfo& type) {
  if (!type.component || !type.component->construct)
    throw std::runtime_error(std::string(type.name) + " cannot be made as a component");
  TypeSlot& slot = Slot(type);
  void* memory = Allocate(slot);
  Component* component = type.component->construct(memory);
  // Free gives the Component pointer back as the start of the memory, so the base has to lie at
  // offset zero.
  if (component != memory) throw std::logic_error(std::string(type.name) + " must name its component base first");
  component->m_Object = &object;
  component->m_Serial = m_NextSerial++;
  object.m_Components.emplace_back(component);
  // Components of objects outside a scene, such as templates, are not listed.
  if (object.m_Scene) slot.all.Add(*component);
  return component;
}

void Runtime::Place(SceneObject& object, SceneObject* parent, Scene* scene) {
  // Comes first because it finds the old list of siblings through the parent and scene that are
  // overwritten below.
  Unlink(object);
  object.m_Parent = parent;
  if (parent) parent->m_Children.push_back(&object);
  else if (scene) scene->m_Roots.push_back(&object);
  auto assign = [scene](auto& self, SceneObject& o) -> void {
    o.m_Scene = scene;
    for (SceneObject* child : o.m_Children) self(self, *child);
  };
  assign(assign, object);
  object.MarkMoved();
}

void Runtime::Unlink(SceneObject& object) {
  // A child also has a scene but is not among its roots, so the parent is asked first.
  auto* siblings = object.m_Parent ? &object.m_Parent->m_Children : object.m_Scene ? &object.m_Scene->m_Roots : nullptr;
  if (!siblings) return;
  auto it = std::find(siblings->begin(), siblings->end(), &object);
  if (it != siblings->end()) siblings->erase(it);
  object.m_Parent = nullptr;
}

namespace {
class CopiedEntities : public CopyMap {
 public:
  std::unordered_map<const Entity*, Entity*> copies;
  Entity* Find(Entity* original) const override {
    auto it = copies.find(original);
    // A reference to something outside the copied tree keeps pointing to the original.
    return it == copies.end() ? original : it->second;
  }
};
}  // namespace

SceneObject* Runtime::Copy(const SceneObject& original, SceneObject* parent, Scene* scene) {
  CopiedEntities map;
  std::vector<std::pair<const Component*, Component*>> components;
  SceneObject* result = nullptr;
  // The whole tree is built before any fields are copied. A component on the root may refer to one
  // on a child, which the map knows only once the child has been made.
  auto copy = [&](auto& self, const SceneObject& from, SceneObject* under) -> void {
    SceneObject* to = NewObject(from.name, under, scene);
    if (!result) result = to;
    to->tag = from.tag;
    to->m_Layer = from.m_Layer;
    to->m_ActiveSelf = from.m_ActiveSelf;
    to->SetLocalPosition(from.LocalPosition());
    to->SetLocalRotation(from.LocalRotation());
    to->SetLocalScale(from.LocalScale());
    map.copies.emplace(&from, to);
    for (const ComponentPtr& c : from.m_Components) {
      if (c->m_Doomed) continue;
      Component* made = NewComponent(*to, c->Type());
      made->m_Enabled = c->m_Enabled;
      map.copies.emplace(c.get(), made);
      components.emplace_back(c.get(), made);
    }
    for (std::size_t i = 0; i < from.m_Children.size(); ++i)   // the copy may stand among them
      if (from.m_Children[i] != result && !from.m_Children[i]->m_Doomed) self(self, *from.m_Children[i], to);
  };
  copy(copy, original, parent);
  for (auto [from, to] : components) from->Type().Copy(to, from, map);
  return result;
}

// --- switching ---------------------------------------------------------------------------------------------------

void Runtime::MarkActive(SceneObject& object, std::vector<Component*>& changed) {
  // Stops at an object that is switched off itself, so what lies below it stays inactive too.
  if (!object.m_ActiveSelf || object.m_Active || object.m_Doomed) return;
  // Flags are set for the whole tree before the first callback, which thus finds all of it in its
  // new state.
  object.m_Active = true;
  for (const ComponentPtr& c : object.m_Components) changed.push_back(c.get());
  for (SceneObject* child : object.m_Children) MarkActive(*child, changed);
}

void Runtime::MarkInactive(SceneObject& object, std::vector<Component*>& changed) {
  if (!object.m_Active) return;
  object.m_Active = false;
  for (const ComponentPtr& c : object.m_Components) changed.push_back(c.get());
  for (SceneObject* child : object.m_Children) MarkInactive(*child, changed);
}

void Runtime::Activate(std::span<SceneObject* const> objects) {
  Batch batch;
  // Objects share one batch, so step order holds across all of them and not just within each.
  for (SceneObject* object : objects)
    if (object->m_Scene && (!object->m_Parent || object->m_Parent->m_Active)) MarkActive(*object, batch.list);
  CreateBatch(batch.list);
}

void Runtime::CreateBatch(std::vector<Component*>& batch) {
  SortByStepOrder(batch);
  for (std::size_t i = 0; i < batch.size(); ++i) {
    Component& c = *batch[i];
    // Looked at anew for each component, because the callbacks of earlier ones may have doomed,
    // disabled or deactivated it.
    if (c.m_Doomed || c.m_Object->m_Doomed) continue;
    Create(c);
    if (c.m_Enabled && c.m_Object->m_Active) SwitchOn(c);
  }
}

void Runtime::Load(Component& c) {
  if (c.m_Life != Component::Life::New) return;
  // Set before the call, so that OnLoad is not called twice when something in it leads back here.
  c.m_Life = Component::Life::Loaded;
  Guarded("OnLoad", c, [&] { c.OnLoad(); });
}

void Runtime::FinishLoading(SceneObject& object) {
  // Goes by index because OnLoad may add components or children, which are then loaded as well.
  for (std::size_t i = 0; i < object.m_Components.size(); ++i) Load(*object.m_Components[i]);
  for (std::size_t i = 0; i < object.m_Children.size(); ++i) FinishLoading(*object.m_Children[i]);
}

void Runtime::Create(Component& c) {
  if (c.m_Life >= Component::Life::Creating) return;
  // SwitchOn asks for Created, so enabling the component from within its own OnCreate has no
  // effect yet; CreateBatch switches it on afterwards.
  c.m_Life = Component::Life::Creating;
  Guarded("OnCreate", c, [&] { c.OnCreate(); });
  c.m_Life = Component::Life::Created;
}

void Runtime::SwitchOn(Component& c) {
  if (c.m_SwitchedOn || c.m_Life != Component::Life::Created || c.m_Doomed || c.m_Object->m_Doomed) return;
  c.m_SwitchedOn = true;
  AddToSteps(c, false);
  // One that has started before rejoins its steps at once and gets no second OnStart. Others wait
  // for StartNew, and may stand in m_NewComponents twice after being switched off and on, which
  // StartNew copes with.
  if (c.m_Started) AddToSteps(c, true);
  else m_NewComponents.push_back(&c);
  Guarded("OnEnable", c, [&] { c.OnEnable(); });
}

void Runtime::SwitchOff(Component& c) {
  // Keeps the calls in pairs: without an OnEnable before it there is no OnDisable.
  if (!c.m_SwitchedOn) return;
  c.m_SwitchedOn = false;
  RemoveFromSteps(c);
  Guarded("OnDisable", c, [&] { c.OnDisable(); });
}

void Runtime::ActivateComponent(Component& component) {
  // In an inactive object the component is only loaded; its creation is left to the later
  // Activate.
  if (component.m_Object->m_Scene) Load(component);
  if (!component.m_Object->m_Active) return;
  Batch batch;
  batch.list.push_back(&component);
  CreateBatch(batch.list);
}

void Runtime::Deactivate(SceneObject& object) {
  Batch batch;
  MarkInactive(object, batch.list);
  for (Component* c : batch.list) {
    if (c->m_Object->m_Active) continue;   // an earlier callback has activated it again
    SwitchOff(*c);
    // Asked again because OnDisable may have activated the object, and its routines then go on.
    if (!c->m_Object->m_Active) StopRoutines(*c);
  }
}

void Runtime::RefreshActive(SceneObject& object) {
  // An object is active only if it is switched on itself, belongs to a scene and has no inactive
  // parent. SetActiveSelf below an inactive parent therefore changes nothing but the stored wish.
  bool active = object.m_ActiveSelf && object.m_Scene && (!object.m_Parent || object.m_Parent->m_Active);
  if (active == object.m_Active) return;
  if (!active) return Deactivate(object);
  SceneObject* const one[] = {&object};
  Activate(one);
}

void Runtime::SetActiveSelf(SceneObject& object, bool active) {
  if (object.m_ActiveSelf == active) return;
  object.m_ActiveSelf = active;
  RefreshActive(object);
}

void Runtime::SetEnabled(Component& c, bool enabled) {
  if (c.m_Enabled == enabled) return;
  c.m_Enabled = enabled;
  // In an inactive object only the wish is stored, and CreateBatch reads it on activation.
  if (!enabled) SwitchOff(c);
  else if (c.m_Object->m_Active) SwitchOn(c);
}

// Animations do not wait for the start: what was made in this frame is drawn the way it was asked to look.
void Runtime::AddToSteps(Component& c, bool thatNeedStart) {
  TypeSlot& slot = Slot(c);
  // A call with false adds only the Animate step and a call with true only the others, so the two
  // together add each step of the type once.
  for (int kind = 0; kind < static_cast<int>(StepKind::Count); ++kind)
    if (slot.type->component->steps[kind] && thatNeedStart == (kind != static_cast<int>(StepKind::Animate)))
      slot.steps[kind].Add(c);
}

void Runtime::RemoveFromSteps(Component& c) {
  TypeSlot& slot = Slot(c);
  for (int kind = 0; kind < static_cast<int>(StepKind::Count); ++kind)
    if (slot.type->component->steps[kind]) slot.steps[kind].Remove(c);
}

// --- destruction -------------------------------------------------------------------------------------------------

void Runtime::Doom(SceneObject& object) {
  if (object.m_Doomed) return;
  if (!object.m_Scene) return;   // templates stay
  // Only the top of the tree is queued; End and EndLifeBelow reach the rest from there.
  m_DoomedObjects.push_back(&object);
  auto mark = [this](auto& self, SceneObject& o) -> void {
    o.m_Doomed = true;
    // Stepping ends at once, while OnDisable and OnDestroy wait for DestroyDoomed. The caller may
    // thus be a callback of the very object it dooms.
    for (const ComponentPtr& c : o.m_Components)
      if (c->m_SwitchedOn) RemoveFromSteps(*c);
    for (SceneObject* child : o.m_Children) self(self, *child);
  };
  mark(mark, object);
}

void Runtime::Doom(Component& c) {
  // A doomed object takes its components along, so they are not queued singly.
  if (c.m_Doomed || c.m_Object->m_Doomed) return;
  c.m_Doomed = true;
  if (c.m_SwitchedOn) RemoveFromSteps(c);
  m_DoomedComponents.push_back(&c);
}

void Runtime::End(SceneObject& object) {
  auto each = [&](auto& self, SceneObject& o, auto&& f) -> void {
    o.m_Doomed = true;   // what was moved here since cannot leave any more
    for (std::size_t i = 0; i < o.m_Components.size(); ++i) f(*o.m_Components[i]);
    for (std::size_t i = 0; i < o.m_Children.size(); ++i) self(self, *o.m_Children[i], f);
  };
  Batch batch;
  MarkInactive(object, batch.list);
  // OnDisable is called for the whole tree before the first OnDestroy, so no component is
  // destroyed while another is still switched on.
  for (Component* c : batch.list) SwitchOff(*c);
  each(each, object, [](Component& c) {
    if (c.m_Life >= Component::Life::Creating) Guarded("OnDestroy", c, [&] { c.OnDestroy(); });
  });
  each(each, object, [this](Component& c) {
    StopRoutines(c);   // also those that the last callbacks started
    Slot(c).all.Remove(c);
  });
}

void Runtime::EndLifeBelow(SceneObject& object) {
  object.EndLife();
  object.m_Doomed = true;
  // DestroyDoomed recognizes by the missing scene that an object has already ended together with
  // one above it.
  object.m_Scene = nullptr;
  for (const ComponentPtr& c : object.m_Components) c->EndLife();
  for (SceneObject* child : object.m_Children) EndLifeBelow(*child);
}

void Runtime::DestroyDoomed() {
  // Callbacks of the dying may doom more.
  while (!m_DoomedComponents.empty() || !m_DoomedObjects.empty()) {
    // Goes by index, since OnDisable and OnDestroy may doom further components and so lengthen the
    // list.
    for (std::size_t i = 0; i < m_DoomedComponents.size(); ++i) {
      Component& c = *m_DoomedComponents[i];
      if (c.m_Object->m_Doomed) continue;   // goes with its object
      SwitchOff(c);
      if (c.m_Life >= Component::Life::Creating) Guarded("OnDestroy", c, [&] { c.OnDestroy(); });
      StopRoutines(c);
      Slot(c).all.Remove(c);
      c.EndLife();
      // Otherwise StartNew would later meet a pointer to freed memory.
      std::erase(m_NewComponents, &c);
      auto& siblings = c.m_Object->m_Components;
      auto it = std::find_if(siblings.begin(), siblings.end(), [&](const ComponentPtr& p) { return p.get() == &c; });
      m_Graves.push_back({nullptr, std::move(*it), m_PhysicsSteps});
      siblings.erase(it);
    }
    m_DoomedComponents.clear();
    for (std::size_t i = 0; i < m_DoomedObjects.size(); ++i) {
      SceneObject& object = *m_DoomedObjects[i];
      if (!object.m_Scene) continue;   // it ended with one above it
      End(object);
      // Must come before EndLifeBelow, which clears the scene through which a root is found among
      // its siblings.
      Unlink(object);
      EndLifeBelow(object);
      m_Graves.push_back({&object, nullptr, m_PhysicsSteps});
    }
    m_DoomedObjects.clear();
    std::erase_if(m_NewComponents, [](Component* c) { return c->m_Object->m_Doomed; });
  }
  for (std::size_t i = 0; i < m_Graves.size();) {
    // What was buried when the count stood at 7 is freed once it has reached 8.
    if (m_Graves[i].physicsStep >= m_PhysicsSteps) {
      ++i;
      continue;
    }
    // The last grave takes the place of this one, so `i` stays to look at it next. The grave
    // leaves the list before anything is deleted; a lone component is freed when `grave` goes out
    // of scope.
    Grave grave = std::move(m_Graves[i]);
    m_Graves[i] = std::move(m_Graves.back());
    m_Graves.pop_back();
    if (grave.object) DeleteTree(grave.object);
  }
  for (auto& slot : m_Types)
    if (slot->all.gaps) slot->all.Tidy();
}

void Runtime::DeleteTree(SceneObject* object) {
  for (SceneObject* child : object->m_Children) DeleteTree(child);
  object->m_Children.clear();
  delete object;
}

void Runtime::Discard(SceneObject& object) {
  Unlink(object);
  auto forget = [this](auto& self, SceneObject& o) -> void {
    // Deletes at once, without OnDisable or OnDestroy. Step lists and m_NewComponents are not
    // searched, so nothing in the tree may have been switched on.
    for (const ComponentPtr& c : o.m_Components) Slot(*c).all.Remove(*c);
    for (SceneObject* child : o.m_Children) self(self, *child);
  };
  forget(forget, object);
  DeleteTree(&object);
}

// --- the frame ---------------------------------------------------------------------------------------------------

void Runtime::StartNew() {
  // Starts may bring new components, which start in the same frame; the bound stops a chain that never ends.
  for (int round = 0; round < 64 && !m_NewComponents.empty(); ++round) {
    // Swapping leaves m_NewComponents empty to gather what the OnStart calls switch on, which is
    // then the next round. After 64 rounds the rest waits for the next call.
    m_Starting.swap(m_NewComponents);
    SortByStepOrder(m_Starting);
    for (Component* c : m_Starting) {
      if (!c->m_SwitchedOn || c->m_Started || c->m_Doomed || c->m_Object->m_Doomed) continue;
      c->m_Started = true;
      // Joins before OnStart: if OnStart disables the component, SwitchOff can take it out of the
      // steps again.
      AddToSteps(*c, true);
      Guarded("OnStart", *c, [&] { c->OnStart(); });
    }
    m_Starting.clear();
  }
}

void Runtime::Step(StepKind kind) {
  // Both tables are indexed by StepKind and must follow its order.
  static constexpr const char* Names[] = {"OnPhysics", "OnUpdate", "OnAnimate", "OnLateUpdate"};
  static constexpr void (Component::*Calls[])() = {&Component::OnPhysics, &Component::OnUpdate, &Component::OnAnimate,
                                                   &Component::OnLateUpdate};
  const int k = static_cast<int>(kind);
  // New types are merged here and not in Slot, because a callback may bring one in while m_Ordered
  // is being walked.
  if (!m_NewTypes.empty()) {
    m_Ordered.insert(m_Ordered.end(), m_NewTypes.begin(), m_NewTypes.end());
    m_NewTypes.clear();
    // By name, so that nothing depends on what was met first.
    std::sort(m_Ordered.begin(), m_Ordered.end(), [](auto* a, auto* b) {
      return a->order != b->order ? a->order < b->order : std::strcmp(a->type->name, b->type->name) < 0;
    });
  }
  for (TypeSlot* slot : m_Ordered) {
    ComponentList& list = slot->steps[k];
    if (list.gaps || !list.sorted) list.Tidy();
    for (std::size_t i = 0, n = list.entries.size(); i < n; ++i) {   // what joins now is stepped from the next frame on
      // Read afresh from the list each time, as callbacks may lengthen it or leave a gap where a
      // component was.
      Component* c = list.entries[i].component;
      if (c) Guarded(Names[k], *c, [&] { (c->*Calls[k])(); });
    }
  }
}

void Runtime::Focus(bool focused) {
  Batch batch;
  Visit(nullptr, [&](Component& c) { batch.list.push_back(&c); });
  // Sorting by serial first makes the result independent of the order in which Visit finds
  // components; the stable sort then keeps older ones first within equal order.
  std::sort(batch.list.begin(), batch.list.end(), [](auto* a, auto* b) { return a->m_Serial < b->m_Serial; });
  SortByStepOrder(batch.list);
  for (Component* c : batch.list)
    if (!c->m_Doomed && !c->m_Object->m_Doomed) Guarded("OnFocus", *c, [&] { c->OnFocus(focused); });
}

void Runtime::Reset() {
  std::vector<SceneObject*> roots;
  auto collect = [&](Scene& scene) {
    roots.insert(roots.end(), scene.m_Roots.begin(), scene.m_Roots.end());
    scene.m_Roots.clear();
  };
  for (auto& scene : scenes) collect(*scene);
  collect(kept);
  // Buried objects have been unlinked from their scene, so they are collected separately.
  for (Grave& grave : m_Graves)
    if (grave.object) roots.push_back(grave.object);
  // All trees end before the first is deleted. No callbacks are called on this way out.
  for (SceneObject* root : roots) EndLifeBelow(*root);   // nobody's destructor meets half of the others
  for (SceneObject* root : roots) DeleteTree(root);
  m_Graves.clear();
  for (auto& slot : m_Types) {
    // The lists still hold pointers to the deleted components and must be emptied. The slots stay,
    // since type ids index them, and so do their chunks of memory.
    slot->all = {};
    for (ComponentList& list : slot->steps) list = {};
  }
  m_NewComponents.clear();
  m_DoomedObjects.clear();
  m_DoomedComponents.clear();
  scenes.clear();
}

// --- scenes ------------------------------------------------------------------------------------------------------

std::unique_ptr<Scene> Runtime::NewScene(std::string path) {
  auto scene = std::make_unique<Scene>();
  std::size_t slash = path.find_last_of('/');
  std::string file = slash == std::string::npos ? path : path.substr(slash + 1);
  // Takes the file name without its last extension: "levels/Cave.scene" gives "Cave". Without a
  // dot the whole file name is kept, and an empty path gives an empty name.
  scene->m_Name = file.substr(0, file.find_last_of('.'));
  scene->m_Path = std::move(path);
  return scene;
}

Scene* Runtime::ActiveScene() {
  for (auto& scene : scenes)
    if (scene->IsLoaded()) return scene.get();
  // With no loaded scene a nameless one is made, so callers always get a scene to put objects in.
  scenes.push_back(NewScene(""));
  MarkLoaded(*scenes.back());
  return scenes.back().get();
}

void Runtime::BeginUnload(Scene& scene) {
  scene.m_State = Scene::State::Unloading;
  // Only marks the objects; DestroyDoomed makes their last calls and takes them out of the scene.
  for (SceneObject* root : std::vector<SceneObject*>(scene.m_Roots)) Doom(*root);
}

}  // namespace platform
