#pragma once
// What the parts of the physics know of each other; nobody else needs it.

#include <span>

#include "platform/physics/Collider.h"

namespace platform {

class HingeJoint;
struct ColliderDistance;

// The search trees of all colliders that can touch things, and their contacts.
class PhysicsSpace {
 public:
  static void Switch(Collider& collider, bool on);
  static void Update(Collider& collider);     // the body that it belongs to may have changed
  static void Withdraw(Collider& collider);   // before its shape or kind changes
  static void MarkMoved(Collider& collider);
  static void Refresh();                      // brings the trees up to date with the transforms

  static bool IsPresent(const Collider& collider) { return collider.m_Presence != 0; }
  static std::span<Collider* const> Present();
  static std::span<Collider* const> Changed();   // present ones, since the last step
  static RigidBody* BodyOf(const Collider& collider) { return collider.m_Body; }
  static void GetShapes(const Collider& collider, std::vector<ConvexShape>& shapes);   // in the world; of a present one

  static Bounds GetBounds(const Collider& collider);
  static bool Contains(const Collider& collider, Vector2 point);
  static ColliderDistance Distance(const Collider& first, const Collider& second);

  static void FindContacts();
  static void ReportContacts();
  static void Reset();

 private:
  static void Place(Collider& collider);
  static void Search(Collider& collider);
};

// The rigid bodies, and the simulation that exists while any of them is dynamic.
class BodySimulation {
 public:
  static RigidBody* FindBody(const SceneObject* object);   // the nearest one, upwards
  static void Add(RigidBody& body);
  static void Remove(RigidBody& body);
  static void Add(HingeJoint& joint);
  static void Remove(HingeJoint& joint);
  static void Forget(const Collider& collider);
  static void Follow();                                    // takes over what changed outside
  static void Step();
  static void Reset();

 private:
  static void FollowBody(RigidBody& body);
  static void FollowCollider(Collider& collider);
  static void Tie(HingeJoint& joint);
  static void DropBody(RigidBody& body);
  static void PlaceObject(RigidBody& body);
  static void End();
};

}  // namespace platform
