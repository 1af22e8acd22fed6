// Rigid bodies, hinges and the colliders that they meet, as the simulation sees them.

#include <algorithm>
#include <unordered_map>

#include <box2d/box2d.h>

#include "platform/physics/Layers.h"
#include "platform/physics/Physics.h"
#include "platform/physics/PhysicsSpace.h"
#include "platform/physics/RigidBody.h"
#include "platform/system/Clock.h"

namespace platform {
namespace {

// How often Box2D goes over velocities and positions in a step; more rounds make contacts and
// hinges stiffer and cost more time.
constexpr int VelocityRounds = 8, PositionRounds = 3;
constexpr float Friction = 0.4f;
constexpr float LongestPush = 2;        // a body that is put farther away than this in one step does not push others,
constexpr float LargestTurn = 80;       // nor one that is turned more than this
constexpr float SamePlace = 1e-4f;      // distances and degrees below which nothing moved
constexpr float SmallestArea = 1e-3f;   // thinner pieces are no obstacles to bodies
constexpr float LeastMass = 1e-3f;
constexpr float BareInertia = 0.1f;     // for each unit of mass, when no collider says more

b2Vec2 ToB2(Vector2 v) { return {v.x, v.y}; }
Vector2 FromB2(b2Vec2 v) { return {v.x, v.y}; }

// Box2D counts angles in radians and lets them run past a full turn, while scene objects give
// 0..360 degrees. Both are brought to this form before they are compared.
struct Pose {
  Vector2 position;
  float angle = 0;   // degrees
};
Pose PoseOf(const SceneObject& object) { return {Vector2(object.Position()), object.Rotation().AngleZ()}; }
Pose PoseOf(const b2Body& body) { return {FromB2(body.GetPosition()), body.GetAngle() * RadToDeg}; }
bool IsSame(const Pose& a, const Pose& b) {
  return Length(a.position - b.position) < SamePlace && std::abs(DeltaAngle(a.angle, b.angle)) < SamePlace * RadToDeg;
}

// Replaces Box2D's own category and mask test. It needs a live Collider behind the user data of
// both fixtures, which CreateFixture puts there.
class LayerFilter : public b2ContactFilter {
  bool ShouldCollide(b2Fixture* a, b2Fixture* b) override {
    auto layer = [](b2Fixture* f) { return reinterpret_cast<Collider*>(f->GetUserData().pointer)->Object().Layer(); };
    return Layers::Collide(layer(a), layer(b));
  }
};

// Box2D destroys the joints of a body along with it and reports them here. The user data is the
// address of the hinge's m_Joint, set in Tie, so the pointer is cleared and Tie can make the joint
// anew.
class JointListener : public b2DestructionListener {
  void SayGoodbye(b2Joint* joint) override { *reinterpret_cast<b2Joint**>(joint->GetUserData().pointer) = nullptr; }
  void SayGoodbye(b2Fixture*) override {}
};

// What stands for a collider in the simulation.
struct Obstacle {
  // Either made for this one collider or borrowed from its RigidBody; ownsBody decides whether
  // Forget destroys the body or only the fixtures.
  b2Body* body = nullptr;
  bool ownsBody = false;                 // it belongs to no rigid body
  std::vector<b2Fixture*> fixtures;
  // A circle takes two entries, its centre and (radius, 0), so that a new radius shows up as a
  // change.
  std::vector<Vector2> points;           // as its fixtures were built, in the body's space
};

struct Simulation {
  // The world keeps pointers to the filter and the listener, so both are declared before it and
  // are destroyed after it.
  LayerFilter filter;
  JointListener joints;
  b2World world{{Physics::Gravity.x, Physics::Gravity.y}};
  b2Body* ground = nullptr;              // holds the hinges that are tied to the world
  std::unordered_map<const Collider*, Obstacle> obstacles;
  std::vector<b2Body*> pushing;          // bodies on their way to where their object was put
  // The layer settings that the present contacts were filtered by; Follow compares it with the
  // current count.
  int layerChanges = Layers::Changes();

  Simulation() {
    world.SetContactFilter(&filter);
    world.SetDestructionListener(&joints);
    b2BodyDef definition;
    ground = world.CreateBody(&definition);
  }
};

struct Bodies {
  std::vector<RigidBody*> bodies;        // in the order in which they were enabled
  std::unordered_map<const SceneObject*, RigidBody*> byObject;
  std::vector<HingeJoint*> joints;
  // Null while no simulated dynamic body exists. The lists above outlive it, so a new simulation
  // can be filled from them.
  std::unique_ptr<Simulation> simulation;
  std::uint64_t steps = 0;
  // These two are working space for FollowCollider, kept between calls to save allocations; their
  // contents mean nothing afterwards.
  std::vector<ConvexShape> shapes;
  std::vector<Vector2> points;
};
Bodies s_Bodies;

b2Body* CreateBody(b2BodyType type, const Pose& pose) {
  b2BodyDef definition;
  definition.type = type;
  definition.position = ToB2(pose.position);
  definition.angle = pose.angle * DegToRad;
  return s_Bodies.simulation->world.CreateBody(&definition);
}

// Dynamic bodies are set to where the game put them; the others go there in the course of the step, so that they push.
void FollowObject(b2Body& body, const SceneObject& object) {
  Pose from = PoseOf(body), to = PoseOf(object);
  if (IsSame(from, to)) return;
  // The shortest turn is added to the body's own angle, so 350 to 10 becomes 370. Setting 10 would
  // turn the body back by 340 degrees in the eyes of a hinge, whose limits count full turns.
  float turn = DeltaAngle(from.angle, to.angle);
  // By default Box2D cuts a body's move in one step at 2 units and its turn at 90 degrees, so a
  // larger push would not arrive.
  if (body.GetType() == b2_dynamicBody || Length(to.position - from.position) > LongestPush ||
      std::abs(turn) > LargestTurn) {
    body.SetTransform(ToB2(to.position), (from.angle + turn) * DegToRad);
    body.SetAwake(true);
  } else {
    // The speed that covers the way in exactly one step: 0.1 units in a step of 0.02 seconds is 5
    // units a second.
    body.SetLinearVelocity(ToB2((to.position - from.position) / Clock::FixedStep));
    body.SetAngularVelocity(turn * DegToRad / Clock::FixedStep);
    s_Bodies.simulation->pushing.push_back(&body);
  }
}

// Kinematic bodies keep their velocity until told otherwise, so without this they would drift on
// past their objects. Follow calls it as well, so that no push from before is left over.
void StopPushing() {
  for (b2Body* body : s_Bodies.simulation->pushing) {
    body->SetLinearVelocity({0, 0});
    body->SetAngularVelocity(0);
  }
  s_Bodies.simulation->pushing.clear();
}

void CreateFixture(Obstacle& obstacle, const ConvexShape& shape, const Vector2* points, const Collider& collider) {
  b2FixtureDef definition;
  b2CircleShape circle;
  b2EdgeShape edge;
  b2PolygonShape polygon;
  if (shape.count == 1) {
    circle.m_p = ToB2(points[0]);
    circle.m_radius = shape.radius;
    definition.shape = &circle;
  } else if (shape.count == 2) {
    edge.SetTwoSided(ToB2(points[0]), ToB2(points[1]));
    definition.shape = &edge;
  } else {
    float area = 0, around = 0;
    for (int i = 0; i < shape.count; ++i) {
      Vector2 next = points[(i + 1) % shape.count];
      area += Cross(points[i] - points[0], next - points[0]) / 2;
      around += Distance(points[i], next);
    }
    // The sum is the signed area, cut into triangles from the first point. The limit grows with
    // the outline: a strip of 1 by 0.002 has area 0.002 against 0.002004 and is left out. Written
    // with a negation so that NaN is left out too, as are clockwise outlines.
    if (!(area > SmallestArea * Max(1.0f, around))) return;
    polygon.Set(reinterpret_cast<const b2Vec2*>(points), shape.count);
    definition.shape = &polygon;
  }
  // The same for all pieces, so their masses stand in the ratio of their areas; SetMass then
  // scales the whole to the wanted mass.
  definition.density = 1;
  definition.friction = Friction;
  definition.isSensor = collider.IsTrigger();   // adds to the inertia, touches nothing
  definition.userData.pointer = reinterpret_cast<std::uintptr_t>(&collider);
  // Box2D copies the shape, so the local ones above may go out of scope.
  obstacle.fixtures.push_back(obstacle.body->CreateFixture(&definition));
}

void SetMass(b2Body& body, float mass) {
  // Box2D would take a mass of 0 or less as 1. With the limit as second argument, NaN ends up as
  // LeastMass as well.
  mass = Max(mass, LeastMass);
  body.ResetMassData();
  b2MassData data;
  body.GetMassData(&data);
  // Summed from the fixtures to learn whether any of them has an area; edges have no mass.
  float shapes = 0;
  for (b2Fixture* f = body.GetFixtureList(); f; f = f->GetNext()) {
    b2MassData part;
    f->GetMassData(&part);
    shapes += part.mass;
  }
  // Mass and inertia grow by the same factor, so the centre stays and the inertia about it remains
  // valid: shapes of mass 3 in a body of mass 6 double I. Without any area the mass sits at the
  // origin with a stand-by inertia, so the body can still turn.
  if (shapes > 0) data.I *= mass / shapes;
  else data = {mass, {0, 0}, mass * BareInertia};
  data.mass = mass;
  body.SetMassData(&data);
}

}  // namespace

// --- the simulation ---------------------------------------------------------------------------------------------

RigidBody* BodySimulation::FindBody(const SceneObject* object) {
  if (s_Bodies.byObject.empty()) return nullptr;
  // Starts at the object itself, so its own body wins over one farther up.
  for (; object; object = object->Parent())
    if (auto found = s_Bodies.byObject.find(object); found != s_Bodies.byObject.end()) return found->second;
  return nullptr;
}

void BodySimulation::Add(RigidBody& body) {
  s_Bodies.bodies.push_back(&body);
  // emplace keeps an earlier entry, so with two bodies on one object the first is the one found;
  // Remove therefore checks whose entry it erases.
  s_Bodies.byObject.emplace(&body.Object(), &body);
}

void BodySimulation::Remove(RigidBody& body) {
  std::erase(s_Bodies.bodies, &body);
  if (auto found = s_Bodies.byObject.find(&body.Object()); found != s_Bodies.byObject.end() && found->second == &body)
    s_Bodies.byObject.erase(found);
  DropBody(body);
}

// Only lists the hinge. Tie makes the Box2D joint in a later Follow, once the bodies are there.
void BodySimulation::Add(HingeJoint& joint) { s_Bodies.joints.push_back(&joint); }
void BodySimulation::Remove(HingeJoint& joint) {
  joint.Untie();
  std::erase(s_Bodies.joints, &joint);
}

// Takes a body out of the simulation, and with it the hinges and obstacles that hang on it.
void BodySimulation::DropBody(RigidBody& body) {
  // A body with m_Body set implies a live simulation, because End clears these pointers before it
  // destroys the world.
  if (!body.m_Body) return;
  Simulation& simulation = *s_Bodies.simulation;
  // The entries go without destroying their fixtures, since DestroyBody frees those itself. This
  // and the next line must come before m_Body is cleared, as they search by it.
  std::erase_if(simulation.obstacles, [&](const auto& entry) { return entry.second.body == body.m_Body; });
  std::erase(simulation.pushing, body.m_Body);
  simulation.world.DestroyBody(body.m_Body);
  body.m_Body = nullptr;
}

void BodySimulation::Forget(const Collider& collider) {
  if (!s_Bodies.simulation) return;
  Simulation& simulation = *s_Bodies.simulation;
  auto found = simulation.obstacles.find(&collider);
  if (found == simulation.obstacles.end()) return;
  Obstacle& obstacle = found->second;
  if (obstacle.ownsBody) {
    std::erase(simulation.pushing, obstacle.body);
    simulation.world.DestroyBody(obstacle.body);
  } else {
    // Other colliders may share this body, so only this one's fixtures leave it.
    for (b2Fixture* fixture : obstacle.fixtures) obstacle.body->DestroyFixture(fixture);
  }
  simulation.obstacles.erase(found);
}

void BodySimulation::FollowCollider(Collider& collider) {
  Simulation& simulation = *s_Bodies.simulation;
  RigidBody* owner = PhysicsSpace::BodyOf(collider);
  if (owner && !owner->m_Body) return Forget(collider);
  bool isDynamic = owner && owner->m_BodyType == BodyType::Dynamic;
  // A trigger matters here only for the inertia of a dynamic body; elsewhere it needs no obstacle.
  if (collider.IsTrigger() && !isDynamic) return Forget(collider);
  if (auto found = simulation.obstacles.find(&collider); found != simulation.obstacles.end()) {
    const Obstacle& old = found->second;
    // The collider has gained, lost or changed its RigidBody, so the old obstacle hangs on the
    // wrong body.
    if (old.ownsBody ? owner != nullptr : !owner || old.body != owner->m_Body) Forget(collider);
  }

  Obstacle& obstacle = simulation.obstacles[&collider];
  const SceneObject& object = owner ? owner->Object() : collider.Object();
  if (!obstacle.body) {
    obstacle.ownsBody = !owner;
    // A collider without a RigidBody gets a kinematic body of its own, so that it pushes others
    // when its object moves.
    obstacle.body = owner ? owner->m_Body : CreateBody(b2_kinematicBody, PoseOf(object));
  } else if (obstacle.ownsBody) {
    FollowObject(*obstacle.body, object);
  }

  // Its shape as the body sees it: the same after a mere move.
  PhysicsSpace::GetShapes(collider, s_Bodies.shapes);
  std::vector<Vector2>& points = s_Bodies.points;
  points.clear();
  Pose pose = PoseOf(object);
  for (const ConvexShape& shape : s_Bodies.shapes) {
    // From world space into the body's: with the object at (10, 5) turned by 90 degrees, the point
    // (10, 7) becomes (0, 2) and then (2, 0).
    for (int i = 0; i < shape.count; ++i) points.push_back(Rotate(shape.points[i] - pose.position, -pose.angle));
    if (shape.count == 1) points.push_back({shape.radius, 0});
  }
  constexpr float Rounding = 1e-3f;
  // Compared with the points the fixtures were built from, not those of the last step, so small
  // changes add up until they count. Rebuilding without need would throw away the contacts.
  bool isSame = std::equal(points.begin(), points.end(), obstacle.points.begin(), obstacle.points.end(),
                           [](Vector2 a, Vector2 b) { return LengthSquared(a - b) < Rounding * Rounding; });
  if (isSame && (obstacle.fixtures.empty() || obstacle.fixtures[0]->IsSensor() == collider.IsTrigger())) return;

  for (b2Fixture* fixture : obstacle.fixtures) obstacle.body->DestroyFixture(fixture);
  obstacle.fixtures.clear();
  obstacle.points = points;
  const Vector2* next = points.data();
  for (const ConvexShape& shape : s_Bodies.shapes) {
    CreateFixture(obstacle, shape, next, collider);
    // Steps over the radius entry of a circle, in line with how the points were stored.
    next += shape.count == 1 ? 2 : shape.count;
  }
  // Adding fixtures makes Box2D compute the mass from their areas again, so the body's own mass is
  // set once more.
  if (isDynamic) SetMass(*obstacle.body, owner->m_Mass);
}

void BodySimulation::FollowBody(RigidBody& body) {
  // Indexed by the value of BodyType, whose order it must match. Bodies that are not dynamic are
  // kinematic, because a static one in Box2D ignores the velocities that FollowObject gives.
  constexpr b2BodyType Types[] = {b2_dynamicBody, b2_kinematicBody, b2_kinematicBody};
  if (!body.m_Simulated || !IsInWorld(body.Position())) return DropBody(body);
  b2BodyType type = Types[static_cast<int>(body.m_BodyType)];
  if (!body.m_Body) {
    body.m_Body = CreateBody(type, PoseOf(body.Object()));
    // A new Box2D body has default settings, so the part below must run for it.
    body.m_IsChanged = true;
  }
  FollowObject(*body.m_Body, body.Object());
  if (!body.m_IsChanged) return;
  body.m_IsChanged = false;
  body.m_Body->SetType(type);
  body.m_Body->SetGravityScale(body.m_GravityScale);
  body.m_Body->SetLinearDamping(body.m_LinearDrag);
  body.m_Body->SetAngularDamping(body.m_AngularDrag);
  // After SetType, which resets the mass when the type changes.
  if (type == b2_dynamicBody) SetMass(*body.m_Body, body.m_Mass);
  body.m_Body->SetAwake(true);
}

void BodySimulation::Tie(HingeJoint& joint) {
  RigidBody* own = joint.GetComponent<RigidBody>();
  RigidBody* other = joint.m_ConnectedBody;
  // Hinges that cannot be tied yet are simply left; Follow tries them again in each step.
  if (joint.m_Joint || !own || !own->m_Body || own == other) return;
  if (!joint.m_HoldsWorld && (!other || !other->m_Body)) return;
  Simulation& simulation = *s_Bodies.simulation;
  b2RevoluteJointDef definition;
  definition.Initialize(joint.m_HoldsWorld ? simulation.ground : other->m_Body, own->m_Body,
                        ToB2(Vector2(joint.Object().TransformPoint(joint.m_Anchor))));
  // The angle between the bodies at the first tying is kept. If they are tied again 30 degrees
  // further on, limits of -45 and 45 still count from the old rest, which leaves 15 upwards.
  if (!joint.m_RestAngle) joint.m_RestAngle = definition.referenceAngle;
  definition.referenceAngle = *joint.m_RestAngle;
  definition.enableLimit = joint.m_UseLimits;
  // Box2D needs lower <= upper, whichever way round the two fields are.
  definition.lowerAngle = Min(joint.m_MinAngle, joint.m_MaxAngle) * DegToRad;
  definition.upperAngle = Max(joint.m_MinAngle, joint.m_MaxAngle) * DegToRad;
  definition.enableMotor = joint.m_UseMotor;
  definition.motorSpeed = joint.m_MotorSpeed * DegToRad;
  definition.maxMotorTorque = joint.m_MaxMotorTorque;
  definition.userData.pointer = reinterpret_cast<std::uintptr_t>(&joint.m_Joint);
  joint.m_Joint = simulation.world.CreateJoint(&definition);
}

void BodySimulation::Follow() {
  PhysicsSpace::Refresh();
  bool isNeeded = std::any_of(s_Bodies.bodies.begin(), s_Bodies.bodies.end(), [](RigidBody* body) {
    return body->m_Simulated && body->m_BodyType == BodyType::Dynamic;
  });
  if (!isNeeded) return End();
  std::span<Collider* const> changed = PhysicsSpace::Changed();
  if (!s_Bodies.simulation) {
    s_Bodies.simulation = std::make_unique<Simulation>();
    // A new simulation knows no colliders, so it takes all those present and not just the changed
    // ones.
    changed = PhysicsSpace::Present();
  }
  Simulation& simulation = *s_Bodies.simulation;
  StopPushing();
  // Bodies come first, since colliders attach to m_Body, and hinges last, since they need the
  // bodies on both sides.
  for (RigidBody* body : s_Bodies.bodies) FollowBody(*body);
  for (Collider* collider : changed) FollowCollider(*collider);
  for (HingeJoint* joint : s_Bodies.joints) Tie(*joint);
  // Box2D asks the filter when a pair first comes near and then keeps the answer, so changed layer
  // rules reach existing pairs only through Refilter.
  if (simulation.layerChanges != Layers::Changes()) {
    simulation.layerChanges = Layers::Changes();
    for (Collider* collider : PhysicsSpace::Present())
      if (auto found = simulation.obstacles.find(collider); found != simulation.obstacles.end())
        for (b2Fixture* fixture : found->second.fixtures) fixture->Refilter();
  }
}

// Those above first: a move of theirs carries this one along.
void BodySimulation::PlaceObject(RigidBody& body) {
  // A body may be reached through one below it before its own turn; the step number makes sure
  // that it is placed once.
  if (body.m_PlacedAt == s_Bodies.steps) return;
  body.m_PlacedAt = s_Bodies.steps;
  if (RigidBody* above = FindBody(body.Object().Parent())) PlaceObject(*above);
  // Tested after the call above, so that a body that is not dynamic still has those over it placed
  // first.
  if (!body.m_Body || body.m_BodyType != BodyType::Dynamic) return;
  Pose pose = PoseOf(*body.m_Body);
  // An object that did not move is left untouched, so a body at rest causes no further changes.
  // The depth is kept from the object.
  if (IsSame(pose, PoseOf(body.Object()))) return;
  body.Object().SetPosition({pose.position.x, pose.position.y, body.Object().Position().z});
  body.Object().SetRotation(Quaternion::AroundZ(pose.angle));
}

void BodySimulation::Step() {
  Follow();
  if (!s_Bodies.simulation) return;
  s_Bodies.simulation->world.Step(Clock::FixedStep, VelocityRounds, PositionRounds);
  StopPushing();
  // Raised before the objects are placed, so that m_PlacedAt from the last step no longer matches.
  ++s_Bodies.steps;
  for (RigidBody* body : s_Bodies.bodies) PlaceObject(*body);
}

void BodySimulation::End() {
  if (!s_Bodies.simulation) return;
  // Destroying the world does not call JointListener, so the pointers to bodies and joints are
  // cleared by hand first.
  for (RigidBody* body : s_Bodies.bodies) body->m_Body = nullptr;
  for (HingeJoint* joint : s_Bodies.joints) joint->m_Joint = nullptr;
  s_Bodies.simulation.reset();
}

void BodySimulation::Reset() {
  // Must come first: it finds the pointers to clear through the lists that the next line empties.
  End();
  s_Bodies = {};
}

}  // namespace platform
