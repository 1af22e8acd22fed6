/*
 * Keeps the convex pieces of colliders in two search trees, answers ray, overlap and distance
 * questions from them, and finds and reports contacts. Changes just put a collider on the moved
 * list; Refresh later places it in the trees and puts it on the changed list, which FindContacts
 * searches and empties. Questions that read the trees therefore call Refresh first. A step runs
 * the bodies, then FindContacts, then ReportContacts, which works on the lists that the search
 * left behind. All of it shares the one Space.
 */
#include "platform/physics/Physics.h"

#include <algorithm>

#include <box2d/b2_dynamic_tree.h>

#include "platform/physics/PhysicsSpace.h"
#include "platform/physics/RigidBody.h"
#include "platform/scene/Runtime.h"

namespace platform {
namespace {

constexpr float LongestRay = WorldEnd;   // also stands for an endless one

b2Vec2 ToB2(Vector2 v) { return {v.x, v.y}; }
b2AABB ToB2(const Bounds& b) { return {ToB2(b.min), ToB2(b.max)}; }

// One convex piece of a collider, in the world.
struct Leaf {
  ConvexShape shape;
  Bounds bounds;
  Collider* collider;
};

class Tree {
 public:
  // The number that the tree gives out is also the index into m_Leaves, so the vector grows to fit
  // it: number 0 makes 16 places, number 16 makes 48.
  int Add(const Leaf& leaf) {
    int id = m_Tree.CreateProxy(ToB2(leaf.bounds), nullptr);
    if (m_Leaves.size() <= static_cast<std::size_t>(id)) m_Leaves.resize(static_cast<std::size_t>(id) * 2 + 16);
    m_Leaves[id] = leaf;
    return id;
  }
  void Move(int id, const Leaf& leaf) {
    // The way travelled is taken from the old bounds, so the leaf may be overwritten only after
    // this call. Box2D stretches its stored box along that way, which saves work when the motion
    // goes on.
    m_Tree.MoveProxy(id, ToB2(leaf.bounds), ToB2(leaf.bounds.min - m_Leaves[id].bounds.min));
    m_Leaves[id] = leaf;
  }
  void Remove(int id) { m_Tree.DestroyProxy(id); }
  const Leaf& operator[](int id) const { return m_Leaves[id]; }

  // Calls visit(leaf) for the pieces whose bounds meet the given ones, while it returns true.
  template <class F>
  void Visit(const Bounds& bounds, F&& visit) const {
    struct {
      const Tree& tree;
      const Bounds& bounds;
      F& visit;
      // The boxes in the tree are larger than the pieces, so the exact bounds are compared before
      // visit is asked. Returning true goes on with the query.
      bool QueryCallback(int id) {
        const Leaf& leaf = tree.m_Leaves[id];
        return !leaf.bounds.Overlaps(bounds) || visit(leaf);
      }
    } callback{*this, bounds, visit};
    m_Tree.Query(&callback, ToB2(bounds));
  }

  // Calls visit(leaf, length) for the pieces near the ray; it returns the length that is still of interest.
  template <class F>
  void VisitRay(Vector2 origin, Vector2 direction, float length, F&& visit) const {
    struct {
      const Tree& tree;
      F& visit;
      // Box2D cuts the ray to the length returned here and ends the cast when it is 0, which fits
      // a full list of hits at distance 0: nothing can be nearer.
      float RayCastCallback(const b2RayCastInput& input, int id) { return visit(tree.m_Leaves[id], input.maxFraction); }
    } callback{*this, visit};
    m_Tree.RayCast(&callback, {ToB2(origin), ToB2(origin + direction), length});   // a fraction is a length
  }

 private:
  b2DynamicTree m_Tree;
  std::vector<Leaf> m_Leaves;   // by the numbers of the tree
};

// Two colliders that overlap, each in one of its presences.
struct Contact {
  // Numbers rather than pointers identify a contact: a collider that left and came back has a new
  // number, so its old contact ends and a new one begins.
  std::uint64_t firstPresence, secondPresence;
  Collider *first, *second;
  bool isNew = true;

  auto Key() const { return std::pair(firstPresence, secondPresence); }
};

struct Space {
  // Indexed by m_IsTrigger, so that flag must not change while the collider has leaves in a tree.
  Tree trees[2];                     // solid colliders, trigger volumes
  std::vector<Collider*> present, moved, changed;
  std::uint64_t presences = 0, searches = 0;
  int layerChanges = 0;

  std::vector<Contact> contacts;     // by key
  // Work lists of FindContacts, kept here so that their memory is used again; ended also carries
  // the exits over to ReportContacts.
  std::vector<Contact> found, next, ended;
};
std::unique_ptr<Space> s_Space = std::make_unique<Space>();

// Where a collider stands in the plane: its object's space, taken by the offset.
class Placement {
 public:
  explicit Placement(const Collider& collider) {
    const SceneObject& object = collider.Object();
    m_Origin = Vector2(object.TransformPoint(collider.Offset()));
    m_AxisX = Vector2(object.TransformVector({1, 0, 0}));
    m_AxisY = Vector2(object.TransformVector({0, 1, 0}));
    // A circle stays a circle under uneven scale and takes the larger factor: a radius of 0.5 with
    // scale (2, -3) becomes 1.5.
    m_RadiusScale = Max(std::abs(object.WorldScale().x), std::abs(object.WorldScale().y));
    m_IsMirrored = Cross(m_AxisX, m_AxisY) < 0;
  }
  ConvexShape operator()(const ConvexShape& local) const {
    ConvexShape shape;
    shape.count = local.count;
    shape.radius = local.radius * m_RadiusScale;
    for (int i = 0; i < local.count; ++i) {
      // Mirroring would turn the winding of the points around, so they are then read backwards:
      // four points in the order 3, 2, 1, 0. Scale (-1, 1) gives a cross product of -1 and takes
      // this path.
      Vector2 p = local.points[m_IsMirrored ? local.count - 1 - i : i];
      shape.points[i] = m_Origin + m_AxisX * p.x + m_AxisY * p.y;
    }
    return shape;
  }
  Vector2 Origin() const { return m_Origin; }

 private:
  Vector2 m_Origin, m_AxisX, m_AxisY;
  float m_RadiusScale;
  bool m_IsMirrored;
};

void Join(Bounds& bounds, const Bounds& other) {
  bounds.Add(other.min);
  bounds.Add(other.max);
}

bool IsOnLayers(const Collider& collider, std::uint32_t mask) {
  return mask & Layers::MaskOf(collider.Object().Layer());
}

}  // namespace

// --- keeping up with the world ----------------------------------------------------------------------------------

void PhysicsSpace::Switch(Collider& collider, bool on) {
  if (on == collider.m_IsOn) return;
  // Set before Update, which derives presence from it, and before MarkMoved, which refuses
  // colliders that are off.
  collider.m_IsOn = on;
  collider.Object().CountColliders(on ? 1 : -1);
  Update(collider);
  // Update does not take a collider off the moved list. One that was switched off must not stay
  // there, or Refresh would later follow a pointer to an object that may be gone.
  if (!on && collider.m_IsMoved) {
    std::erase(s_Space->moved, &collider);
    collider.m_IsMoved = false;
  }
}

// A collider is present when it is on and its body, if it has one, is simulated. A change of body
// marks it as moved even if presence stays the same, because contacts depend on which body it
// belongs to.
void PhysicsSpace::Update(Collider& collider) {
  RigidBody* body = collider.m_IsOn ? BodySimulation::FindBody(&collider.Object()) : nullptr;
  bool isPresent = collider.m_IsOn && (!body || body->Simulated());
  if (body != collider.m_Body) {
    collider.m_Body = body;
    MarkMoved(collider);
  }
  if (isPresent == IsPresent(collider)) return;
  std::vector<Collider*>& present = s_Space->present;
  if (isPresent) {
    // Counted before use, so the first number is 1 and 0 can mean absent. A smaller number belongs
    // to the collider that has been present longer, which Search relies on.
    collider.m_Presence = ++s_Space->presences;
    collider.m_Index = present.size();
    present.push_back(&collider);
    MarkMoved(collider);
  } else {
    Withdraw(collider);
    BodySimulation::Forget(collider);
    if (collider.m_IsChanged) std::erase(s_Space->changed, &collider);
    collider.m_IsChanged = false;
    collider.m_Presence = 0;
    // The last collider fills the gap and learns its new index, so removal needs no search. With
    // four present and index 1 leaving, the one at 3 moves to 1. The order of present is thus not
    // kept.
    present[collider.m_Index] = present.back();
    present[collider.m_Index]->m_Index = collider.m_Index;
    present.pop_back();
  }
}

// Must run while m_IsTrigger still names the tree that holds the leaves. With m_Leaves empty, the
// next Place adds all pieces anew, so their number may differ from before.
void PhysicsSpace::Withdraw(Collider& collider) {
  for (int leaf : collider.m_Leaves) s_Space->trees[collider.m_IsTrigger].Remove(leaf);
  collider.m_Leaves.clear();
  MarkMoved(collider);
}

// The flag keeps a collider from entering the list twice, so many moves between two refreshes cost
// one placing.
void PhysicsSpace::MarkMoved(Collider& collider) {
  if (collider.m_IsMoved || !collider.m_IsOn) return;
  collider.m_IsMoved = true;
  s_Space->moved.push_back(&collider);
}

void PhysicsSpace::Refresh() {
  std::vector<Collider*>& moved = s_Space->moved;
  while (!moved.empty()) {
    Collider& collider = *moved.back();
    // Runs while m_IsMoved is still set: its calls of MarkMoved then add nothing, and pop_back
    // takes off this very collider. Clearing the flag afterwards lets the next change mark it
    // again.
    Update(collider);
    moved.pop_back();
    collider.m_IsMoved = false;
    if (IsPresent(collider)) Place(collider);
    else collider.Object().Position();   // a pose that nobody asked for would not tell of its next change
  }
}

void PhysicsSpace::Place(Collider& collider) {
  const std::vector<ConvexShape>& pieces = collider.Pieces();
  Tree& tree = s_Space->trees[collider.m_IsTrigger];
  Placement placement(collider);
  // Leaves that exist are moved one by one, leaf i for piece i. This holds as long as whoever
  // changes the shape calls Withdraw first.
  bool isNew = collider.m_Leaves.empty();
  for (std::size_t i = 0; i < pieces.size(); ++i) {
    Leaf leaf{placement(pieces[i]), {}, &collider};
    leaf.bounds = leaf.shape.GetBounds();
    // One piece outside takes the whole collider out of the tree, those already placed included.
    // It stays present and still counts as changed, so its contacts end; once it is back inside,
    // the empty m_Leaves makes it new again.
    if (!IsInWorld(leaf.bounds.min) || !IsInWorld(leaf.bounds.max)) {
      LogFailure("physics", collider, "it lies outside of the world");
      for (int id : collider.m_Leaves) tree.Remove(id);
      collider.m_Leaves.clear();
      collider.m_Bounds = {};
      break;
    }
    if (i == 0) collider.m_Bounds = leaf.bounds;
    else Join(collider.m_Bounds, leaf.bounds);
    if (isNew) collider.m_Leaves.push_back(tree.Add(leaf));
    else tree.Move(collider.m_Leaves[i], leaf);
  }
  // Without pieces the loop sets no bounds, and those of an earlier shape would remain.
  if (pieces.empty()) collider.m_Bounds = {placement.Origin(), placement.Origin()};
  if (!collider.m_IsChanged) {
    collider.m_IsChanged = true;
    s_Space->changed.push_back(&collider);
  }
}

std::span<Collider* const> PhysicsSpace::Present() { return s_Space->present; }
std::span<Collider* const> PhysicsSpace::Changed() { return s_Space->changed; }

// Gives the shapes as they were last placed; unlike the questions below, it does not call Refresh.
void PhysicsSpace::GetShapes(const Collider& collider, std::vector<ConvexShape>& shapes) {
  shapes.clear();
  for (int leaf : collider.m_Leaves) shapes.push_back(s_Space->trees[collider.m_IsTrigger][leaf].shape);
}

void PhysicsSpace::Reset() {
  for (Collider* collider : s_Space->present) {
    collider->m_Leaves.clear();
    collider->m_IsOn = collider->m_IsMoved = collider->m_IsChanged = false;
    collider->m_Presence = 0;
  }
  for (Collider* collider : s_Space->moved) collider->m_IsOn = collider->m_IsMoved = false;
  s_Space = std::make_unique<Space>();
}

// --- questions --------------------------------------------------------------------------------------------------

Bounds PhysicsSpace::GetBounds(const Collider& collider) {
  if (IsPresent(collider)) {
    Refresh();
    return collider.m_Bounds;
  }
  // An absent collider has no leaves, so its bounds are worked out from its pieces and the
  // transform as it is now.
  Placement placement(collider);
  const std::vector<ConvexShape>& pieces = collider.Pieces();
  if (pieces.empty()) return {placement.Origin(), placement.Origin()};
  Bounds bounds = placement(pieces[0]).GetBounds();
  for (const ConvexShape& piece : pieces) Join(bounds, placement(piece).GetBounds());
  return bounds;
}

bool PhysicsSpace::Contains(const Collider& collider, Vector2 point) {
  Refresh();
  if (!IsPresent(collider) || !collider.m_Bounds.Contains(point)) return false;
  const Tree& tree = s_Space->trees[collider.m_IsTrigger];
  return std::any_of(collider.m_Leaves.begin(), collider.m_Leaves.end(),
                     [&](int leaf) { return tree[leaf].shape.Contains(point); });
}

// The smallest separation among all pairs of pieces wins: from 0.5, 0.2 and 0.3 it is 0.2, from
// 0.1 and -0.4 it is -0.4. The result stays invalid when either collider is absent or has no
// leaves. Touching at exactly 0 counts as overlapped.
ColliderDistance PhysicsSpace::Distance(const Collider& first, const Collider& second) {
  Refresh();
  ColliderDistance result;
  if (!IsPresent(first) || !IsPresent(second)) return result;
  for (int i : first.m_Leaves) {
    for (int j : second.m_Leaves) {
      Separation s = Separate(s_Space->trees[first.m_IsTrigger][i].shape, s_Space->trees[second.m_IsTrigger][j].shape);
      // Of pieces that overlap the deepest counts: to part the colliders, all of them must get out.
      if (result.valid && s.distance >= result.separation) continue;
      result = {true, s.distance <= 0, s.distance, s.normal, s.pointOnFirst, s.pointOnSecond};
    }
  }
  return result;
}

namespace Physics {

int Raycast(Vector2 origin, Vector2 direction, float distance, std::uint32_t layerMask, std::span<RaycastHit> hits) {
  direction = Normalize(direction);
  // The negated comparison also turns away a distance that is not a number. An infinite one passes
  // and is cut to LongestRay below.
  if (direction == Vector2() || !(distance > 0) || hits.empty() || !IsFinite(origin) || !IsFinite(direction)) return 0;
  PhysicsSpace::Refresh();
  std::size_t count = 0;
  s_Space->trees[false].VisitRay(origin, direction, Min(distance, LongestRay), [&](const Leaf& leaf, float length) {
    RaycastHit hit;
    if (!IsOnLayers(*leaf.collider, layerMask) ||
        !CastRay(leaf.shape, origin, direction, length, hit.distance, hit.normal))
      return length;
    // Its place among the hits; another one of the same collider gives way to it, or keeps it out.
    std::size_t at = 0;
    while (at < count && hits[at].distance <= hit.distance && hits[at].collider != leaf.collider) ++at;
    // Either the buffer is full of hits that are no farther, or the loop stopped at this
    // collider's own hit, which is at least as near.
    if (at == hits.size() || (at < count && hits[at].distance <= hit.distance)) return length;
    std::size_t last = at;
    while (last < count && hits[last].collider != leaf.collider) ++last;
    if (last == count && count < hits.size()) ++count;
    // Shifts the hits up to the collider's older, farther one, or up to the end. With room for
    // three and hits at 2, 5 and 9, a new collider at 4 gives 2, 4, 5 and the 9 drops out. If the
    // 9 belonged to the same collider, the result is the same, but nothing else was lost.
    for (std::size_t i = Min(static_cast<int>(last), static_cast<int>(count) - 1); i > at; --i) hits[i] = hits[i - 1];
    hit.point = origin + direction * hit.distance;
    hit.collider = leaf.collider;
    hit.object = &leaf.collider->Object();
    hits[at] = hit;
    // Once the buffer is full, the ray shrinks to the farthest hit kept, 5 in the example, so the
    // tree can skip what lies beyond. Before that the full length must stay, as there is room for
    // farther hits.
    return count == hits.size() ? hits[count - 1].distance : length;
  });
  return static_cast<int>(count);
}

int OverlapPoint(Vector2 point, std::uint32_t layerMask, std::span<Collider*> found) {
  return OverlapCircle(point, 0, layerMask, found);
}

int OverlapCircle(Vector2 center, float radius, std::uint32_t layerMask, std::span<Collider*> found) {
  if (found.empty() || !IsFinite(center) || !(radius >= 0)) return 0;
  PhysicsSpace::Refresh();
  // One point with a radius is a circle. For radius 0 the pieces are asked with Contains instead
  // of Overlap.
  ConvexShape circle{{center}, 1, radius};
  std::size_t count = 0;
  for (const Tree& tree : s_Space->trees) {
    tree.Visit(circle.GetBounds(), [&](const Leaf& leaf) {
      if (IsOnLayers(*leaf.collider, layerMask) &&
          std::find(found.begin(), found.begin() + count, leaf.collider) == found.begin() + count &&
          (radius > 0 ? Overlap(leaf.shape, circle) : leaf.shape.Contains(center)))
        found[count++] = leaf.collider;
      return count < found.size();
    });
    // The visitor writes before it looks whether there is room, so the second tree must not be
    // visited with a full buffer. Solid colliders come first and get the room first.
    if (count == found.size()) break;
  }
  return static_cast<int>(count);
}

ColliderDistance Distance(const Collider& first, const Collider& second) {
  return PhysicsSpace::Distance(first, second);
}

}  // namespace Physics

// --- contacts ---------------------------------------------------------------------------------------------------

namespace {

// Needs different objects, layers that meet, different bodies and at least one body that is not
// static. Two colliders without a body fail as both have null; a kinematic body is enough to let a
// contact happen.
bool MayTouch(const Collider& a, const Collider& b) {
  const SceneObject &objectA = a.Object(), &objectB = b.Object();
  if (&objectA == &objectB || !Layers::Collide(objectA.Layer(), objectB.Layer())) return false;
  const RigidBody *bodyA = PhysicsSpace::BodyOf(a), *bodyB = PhysicsSpace::BodyOf(b);
  auto moves = [](const RigidBody* body) { return body && body->GetBodyType() != BodyType::Static; };
  return bodyA != bodyB && (moves(bodyA) || moves(bodyB));
}

// To every component of the collider's object that listens. Each may change anything, its object too.
void Report(Collider& collider, Collider& other, const char* name, void (Component::*callback)(Collider&)) {
  SceneObject& object = collider.Object();
  // Goes by index and asks for the list anew each time, because a callback may add or remove
  // components. The state of the object is checked again before each component for the same
  // reason.
  for (std::size_t i = 0; i < object.Components().size(); ++i) {
    if (!object.ActiveInHierarchy() || object.IsDoomed()) return;
    Component& component = *object.Components()[i];
    if (!component.Type().component->contacts || component.IsDoomed()) continue;
    Guarded(name, component, [&] { (component.*callback)(other); });
  }
}

void Report(const Contact& contact, const char* name, void (Component::*callback)(Collider&)) {
  Report(*contact.first, *contact.second, name, callback);
  Report(*contact.second, *contact.first, name, callback);
}

}  // namespace

// Tests one changed collider against all others; trigger volumes meet everything, solid ones only trigger volumes.
void PhysicsSpace::Search(Collider& collider) {
  // A fresh number for each search marks the colliders it has found, so a pair that overlaps with
  // several pieces is recorded once, and no marks need clearing.
  std::uint64_t search = ++s_Space->searches;
  for (int id : collider.m_Leaves) {
    Leaf leaf = s_Space->trees[collider.m_IsTrigger][id];
    auto visit = [&](const Leaf& near) {
      Collider& other = *near.collider;
      // When both changed, the older one finds the other.
      if (&other == &collider || other.m_Search == search ||
          (other.m_IsChanged && other.m_Presence < collider.m_Presence) || other.IsDoomed() ||
          !MayTouch(collider, other) || !Overlap(leaf.shape, near.shape))
        return true;
      other.m_Search = search;
      Contact contact{collider.m_Presence, other.m_Presence, &collider, &other};
      // The smaller presence goes first, so a pair has the same key whichever side found it: 7
      // finding 3 gives (3, 7), as does 3 finding 7.
      if (other.m_Presence < collider.m_Presence)
        contact = {other.m_Presence, collider.m_Presence, &other, &collider};
      s_Space->found.push_back(contact);
      return true;
    };
    s_Space->trees[true].Visit(leaf.bounds, visit);
    if (collider.m_IsTrigger) s_Space->trees[false].Visit(leaf.bounds, visit);
  }
}

void PhysicsSpace::FindContacts() {
  Space& space = *s_Space;
  Refresh();
  if (space.layerChanges != Layers::Changes()) {
    space.layerChanges = Layers::Changes();
    // A change in the layer table moves nothing, so every present collider is marked by hand; the
    // second Refresh then puts them on the changed list.
    for (Collider* collider : space.present) MarkMoved(*collider);
    Refresh();
  }

  space.found.clear();
  for (Collider* collider : space.changed)
    if (!collider->IsDoomed()) Search(*collider);
  auto byKey = [](const Contact& a, const Contact& b) { return a.Key() < b.Key(); };
  // The merge below walks found and contacts side by side and needs both in key order.
  std::sort(space.found.begin(), space.found.end(), byKey);

  // What was found anew replaces the earlier contacts of all that changed.
  space.next.clear();
  space.ended.clear();
  auto found = space.found.begin();
  // A contact that was not found again lives on if neither side was searched: both are unchanged,
  // not doomed and in the same presence. Otherwise its absence from found means that it ended.
  auto isAsBefore = [](const Collider& collider, std::uint64_t presence) {
    return collider.m_Presence == presence && !collider.m_IsChanged && !collider.IsDoomed();
  };
  // With old contacts (1,2), (3,5) and found (2,4), (3,5), the first is kept if 1 and 2 are
  // unchanged and ended if not, (2,4) goes in as new, and (3,5) stays as an old one. The result is
  // in key order again.
  for (Contact& old : space.contacts) {
    while (found != space.found.end() && byKey(*found, old)) space.next.push_back(*found++);
    old.isNew = false;
    if (found != space.found.end() && found->Key() == old.Key()) {
      space.next.push_back(old);
      ++found;
    } else if (isAsBefore(*old.first, old.firstPresence) && isAsBefore(*old.second, old.secondPresence)) {
      space.next.push_back(old);
    } else {
      space.ended.push_back(old);
    }
  }
  space.next.insert(space.next.end(), found, space.found.end());
  std::swap(space.contacts, space.next);

  // The flags may fall only now, since both Search and the merge read them.
  for (Collider* collider : space.changed) collider->m_IsChanged = false;
  space.changed.clear();
}

void PhysicsSpace::ReportContacts() {
  Space& space = *s_Space;
  for (const Contact& contact : space.ended) Report(contact, "OnTriggerExit", &Component::OnTriggerExit);

  // An earlier callback may have ended a contact: one that was not reported yet is dropped, so that no exit follows.
  auto isOver = [](const Contact& c) {
    return c.first->m_Presence != c.firstPresence || c.second->m_Presence != c.secondPresence ||
           c.first->IsDoomed() || c.second->IsDoomed();
  };
  bool dropped = false;
  for (Contact& contact : space.contacts) {
    if (!contact.isNew) continue;
    if (isOver(contact)) {
      // Just marked here, because erasing would disturb the loop that is running.
      contact.first = nullptr;
      dropped = true;
    } else {
      Report(contact, "OnTriggerEnter", &Component::OnTriggerEnter);
    }
  }
  if (dropped) std::erase_if(space.contacts, [](const Contact& c) { return !c.first; });
  // A contact gets its enter in the step that finds it and its first stay in the step after, when
  // FindContacts has cleared isNew.
  for (const Contact& contact : space.contacts)
    if (!contact.isNew && !isOver(contact)) Report(contact, "OnTriggerStay", &Component::OnTriggerStay);
}

// --- the runtime's side -----------------------------------------------------------------------------------------

namespace Physics {

// The order matters: the contacts are those of the poses that the bodies have reached in this
// step.
void Step() {
  BodySimulation::Step();
  PhysicsSpace::FindContacts();
  PhysicsSpace::ReportContacts();
}

// Does no placing itself; the next Refresh does.
void OnMoved(SceneObject& object) {
  const TypeInfo& type = Collider::StaticType();
  for (const ComponentPtr& component : object.Components())
    if (component->Type().IsA(type)) PhysicsSpace::MarkMoved(static_cast<Collider&>(*component));
}

void Reset() {
  BodySimulation::Reset();
  PhysicsSpace::Reset();
}

}  // namespace Physics
}  // namespace platform
