// Contacts, queries and bodies, as the game meets them.

#include "platform/physics/Physics.h"

#include <gmock/gmock.h>

#include "platform/World.h"
#include "platform/physics/Collider.h"
#include "platform/physics/RigidBody.h"
#include "platform/system/Clock.h"
#include "platform/system/Log.h"

using namespace platform;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Both witness components append here, and Step() empties the list before its frame and returns a
// copy. The entries stand in the order in which the callbacks ran, so ElementsAre checks that
// order as well as the content.
std::vector<std::string> s_Calls;

// Writes "own name, sign, other's name", with + for a beginning and - for an end. The name on the
// left is the one that was told, so a contact heard by both sides gives two entries.
class Witness : public Component {
  COMPONENT(Witness, Component);

 public:
  std::function<void(Collider&)> onEnter;
  void OnTriggerEnter(Collider& other) override {
    // The entry is written before the hook runs, so a hook that throws or destroys something still
    // leaves its trace.
    s_Calls.push_back(Object().name + "+" + other.Object().name);
    if (onEnter) onEnter(other);
  }
  void OnTriggerExit(Collider& other) override { s_Calls.push_back(Object().name + "-" + other.Object().name); }
};
FIELDS(Witness);

// Kept apart from Witness because a lasting contact adds an entry in each further step. Tests that
// expect an empty step while two shapes still overlap could not use a witness that reports this.
class StayWitness : public Component {
  COMPONENT(StayWitness, Component);

 public:
  void OnTriggerStay(Collider& other) override { s_Calls.push_back(Object().name + "=" + other.Object().name); }
};
FIELDS(StayWitness);

// Hands back the collider, and callers reach its object through Object(). With a parent that
// carries a RigidBody, the collider belongs to that body, but contacts are still reported under
// the name given here.
template <class C>
C& Make(const char* name, Vector2 position, bool trigger = false, SceneObject* parent = nullptr) {
  SceneObject& object = World::Create(name, parent);
  object.SetPosition(position);
  C& collider = object.AddComponent<C>();
  collider.SetTrigger(trigger);
  return collider;
}

class PhysicsWorld : public testing::Test {
 protected:
  PhysicsWorld() { s_Calls.clear(); }
  // The layer rules are not part of the World, so they need their own reset. Otherwise a pair of
  // layers parted in one test would stay parted in the next.
  ~PhysicsWorld() override {
    World::Reset();
    Layers::Reset();
  }

  // What was reported in the next physics step.
  std::vector<std::string> Step() {
    s_Calls.clear();
    // Slightly more than one fixed step, because a frame that fell short through rounding would
    // run no physics step. Even if the excess adds up, it makes a whole extra step only after
    // about 10,000 calls, and the longest test here makes 350.
    World::Frame(Clock::FixedStep * 1.0001f);
    return s_Calls;
  }
};

struct Ray {
  Vector2 origin, direction;
  float length = 100;
  std::uint32_t mask = Layers::Everything;
};
// Raycast fills the buffer and returns how many entries it wrote. The resize cuts off the
// unwritten rest, so the loop reads real hits alone. The names keep the order of the buffer, which
// the tests expect to be nearest first.
std::vector<std::string> Hit(const Ray& ray, std::size_t most = 16) {
  std::vector<RaycastHit> hits(most);
  hits.resize(static_cast<std::size_t>(Physics::Raycast(ray.origin, ray.direction, ray.length, ray.mask, hits)));
  std::vector<std::string> names;
  for (const RaycastHit& hit : hits) names.push_back(hit.object->name);
  return names;
}

}  // namespace

TEST_F(PhysicsWorld, ContactsEndBeforeOthersBegin) {
  auto& lake = Make<BoxCollider>("lake", {0, 0}, true);
  lake.Object().AddComponent<Witness>();
  lake.Object().AddComponent<StayWitness>();
  SceneObject& girl = World::Create("girl");
  girl.AddComponent<RigidBody>().SetBodyType(BodyType::Kinematic);
  auto& swimming = Make<BoxCollider>("swimming", {0, 0}, false, &girl);
  auto& standing = Make<BoxCollider>("standing", {0, 0}, false, &girl);
  // Switched off before the first step, so the lake hears of one collider although both lie in it.
  standing.SetEnabled(false);

  EXPECT_THAT(Step(), ElementsAre("lake+swimming"));
  // The step that reports the beginning has no "=" entry; staying is reported from the following
  // step on.
  EXPECT_THAT(Step(), ElementsAre("lake=swimming"));
  standing.SetEnabled(true);
  swimming.SetEnabled(false);
  // The end must come first. A handler that sets one flag on entering and clears it on leaving
  // would otherwise end up with the flag cleared while the girl still stands in the lake.
  EXPECT_THAT(Step(), ElementsAre("lake-swimming", "lake+standing"));
  // At the next step the two overlap just as before, so comparing overlaps alone would give
  // "lake=standing". The switch off and on has to be remembered between steps.
  standing.SetEnabled(false);
  standing.SetEnabled(true);
  EXPECT_THAT(Step(), ElementsAre("lake-standing", "lake+standing")) << "a new presence is a new contact";
}

TEST_F(PhysicsWorld, TheSurvivorIsToldHoweverAContactEnds) {
  struct Case {
    const char* what;
    void (*end)(Collider& collider);
    // Null marks the cases that destroy something. They need a frame for the destruction to take
    // effect, and they have nothing to bring back afterwards.
    void (*restore)(Collider& collider) = nullptr;
  } cases[] = {
      {"disabled", [](Collider& c) { c.SetEnabled(false); }, [](Collider& c) { c.SetEnabled(true); }},
      {"deactivated", [](Collider& c) { c.Object().SetActive(false); },
       [](Collider& c) { c.Object().SetActive(true); }},
      {"carried away", [](Collider& c) { c.Object().Parent()->SetPosition({0, 99}); },
       [](Collider& c) { c.Object().Parent()->SetPosition({0, 0}); }},
      {"no longer simulated", [](Collider& c) { c.AttachedBody()->SetSimulated(false); },
       [](Collider& c) { c.AttachedBody()->SetSimulated(true); }},
      {"nothing that moves", [](Collider& c) { c.AttachedBody()->SetBodyType(BodyType::Static); },
       [](Collider& c) { c.AttachedBody()->SetBodyType(BodyType::Kinematic); }},
      {"layers parted", [](Collider&) { Layers::IgnoreCollision(0, 5); },
       [](Collider&) { Layers::IgnoreCollision(0, 5, false); }},
      {"moved to a parted layer", [](Collider& c) { Layers::IgnoreCollision(0, 6); c.Object().SetLayer(6); },
       [](Collider& c) { c.Object().SetLayer(5); }},
      {"shrunk", [](Collider& c) { c.SetOffset({50, 0}); }, [](Collider& c) { c.SetOffset({0, 0}); }},
      {"component destroyed", [](Collider& c) { World::Destroy(c); }},
      {"object destroyed", [](Collider& c) { World::Destroy(c.Object()); }},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    Make<CircleCollider>("area", {0, 0}, true).Object().AddComponent<Witness>();
    SceneObject& girl = World::Create("girl");
    girl.AddComponent<RigidBody>().SetBodyType(BodyType::Kinematic);
    auto& collider = Make<BoxCollider>("body", {0, 0}, false, &girl);
    // The area stays on layer 0, so parting 0 from 5, or parting 0 from 6 and moving the body to
    // 6, ends the contact without moving a shape.
    collider.Object().SetLayer(5);
    EXPECT_THAT(Step(), ElementsAre("area+body"));
    c.end(collider);
    // Step() clears the log first, so an exit reported in this frame would be lost. The check
    // below therefore also shows that the exit comes with the next physics step, while the name of
    // the destroyed one can still be read.
    if (!c.restore) World::Frame(0);   // destruction takes effect, no physics step
    EXPECT_THAT(Step(), ElementsAre("area-body"));
    EXPECT_THAT(Step(), IsEmpty());
    if (c.restore) {
      c.restore(collider);
      EXPECT_THAT(Step(), ElementsAre("area+body"));
    }
    // The case with layer 6 moves the body back to 5 but leaves 0 and 6 parted, and the objects of
    // each case bear the same names. Both resets keep one case from reaching into the next.
    World::Reset();
    Layers::Reset();
  }
}

TEST_F(PhysicsWorld, BothSidesHearAndMayChangeAnything) {
  auto& left = Make<BoxCollider>("left", {0, 0}, true);
  auto& right = Make<BoxCollider>("right", {0.5f, 0}, true);
  left.Object().AddComponent<RigidBody>().SetBodyType(BodyType::Kinematic);
  auto& failing = left.Object().AddComponent<Witness>();
  auto& disabled = left.Object().AddComponent<Witness>();
  // Switching a witness off does not keep trigger calls from it, which is why "left+right" is
  // expected twice below.
  disabled.SetEnabled(false);
  auto& other = right.Object().AddComponent<Witness>();
  failing.onEnter = [](Collider&) { throw std::runtime_error("broken lamp"); };
  std::string log;
  // The listener writes to a local string, so it has to be removed before the test returns.
  int listener = Log::AddListener([&](Log::Level, std::string_view text) { log += text; });
  Log::SetQuiet(true);
  // The first entry comes from the witness that throws. The other two show that its exception
  // reaches neither the second witness on the same object nor the other side.
  EXPECT_THAT(Step(), ElementsAre("left+right", "left+right", "right+left"));
  Log::SetQuiet(false);
  Log::RemoveListener(listener);
  EXPECT_THAT(log, testing::HasSubstr("broken lamp"));

  // The first to hear of a third one destroys it: the right one hears neither of its coming nor of its going.
  failing.onEnter = disabled.onEnter = other.onEnter = [](Collider& c) { World::Destroy(c.Object()); };
  // Left and right are already in contact, so the new hooks fire for the third one alone. It
  // overlaps both, with its centre at 0.2 between 0 and 0.5 and boxes one unit wide.
  Make<BoxCollider>("third", {0.2f, 0}).Object().AddComponent<Witness>();
  Step();
  // One entry for each of the two witnesses on the left. The second still heard of the coming
  // after the first had destroyed the third, so both hear of the end.
  EXPECT_THAT(Step(), ElementsAre("left-third", "left-third"));
}

TEST_F(PhysicsWorld, OnlyTriggersOfDifferentBodiesReportContacts) {
  SceneObject& bird = World::Create("bird");
  bird.AddComponent<RigidBody>().SetBodyType(BodyType::Kinematic);
  auto& solid = Make<BoxCollider>("solid", {0, 0}, false, &bird);
  solid.Object().AddComponent<Witness>();
  solid.Object().AddComponent<CircleCollider>().SetTrigger(true);   // meets the other one, not its own box
  Make<BoxCollider>("other solid", {0, 0});
  // Of the pairs at this place, solid box with solid box has no trigger, and circle or tail with
  // the bird's own box share a body. The circle with the other solid is left as the one pair that
  // a witness can report.
  Make<BoxCollider>("tail", {0, 0}, true, &bird);
  EXPECT_THAT(Step(), ElementsAre("solid+other solid"));

  // An arch is not inside the volume that it stands in.
  Make<BoxCollider>("arch", {50, 0}, true).Object().AddComponent<Witness>();
  // Neither of the two has a body, so nothing here moves and no contact arises, trigger or not.
  // The bird's contact goes on meanwhile without a new entry.
  Make<BoxCollider>("wall", {50, 0});
  EXPECT_THAT(Step(), IsEmpty());
}

TEST_F(PhysicsWorld, RaysSeeTheWorldAsItIsNow) {
  auto& ground = Make<EdgeCollider>("ground", {0, -5});
  ground.SetPoints({{-10, 0}, {-1, 0}, {0, 1}, {1, 0}, {10, 0}});
  auto& box = Make<BoxCollider>("box", {0, 0});
  Make<BoxCollider>("volume", {0, 1}, true);
  // At x = 0.1 the ray meets the box top at y = 0.5 and the slope of the ground at -5 + 0.9 =
  // -4.1, hence this order. The volume at y = 1 is a trigger, which rays pass through. The
  // direction need not have length 1.
  Ray down{{0.1f, 5}, {0, -2}};
  EXPECT_THAT(Hit(down), ElementsAre("box", "ground"));
  EXPECT_THAT(Hit(down, 1), ElementsAre("box"));
  // At y = -4.5 the ray crosses the hump twice, near x = -0.5 and x = 0.5, on two segments of the
  // same edge collider.
  EXPECT_THAT(Hit({{-5, -4.5f}, {1, 0}}), ElementsAre("ground")) << "one hit for each collider";

  RaycastHit hit[1];
  ASSERT_EQ(Physics::Raycast({0.25f, 5}, {0, -1}, 20, Layers::Everything, hit), 1);
  EXPECT_NEAR(hit[0].distance, 4.5f, 1e-4f);
  EXPECT_NEAR(hit[0].point.y, 0.5f, 1e-4f);
  // A ray without direction or without length hits nothing and is no error.
  EXPECT_EQ(Physics::Raycast({0, 5}, {0, 0}, 20, Layers::Everything, hit), 0);
  EXPECT_EQ(Physics::Raycast({0, 5}, {0, -1}, 0, Layers::Everything, hit), 0);

  // The cases build on each other and must stay in this order. From "on another layer" on, the
  // mask holds layer 3 alone, so the ground on layer 0 is out of sight.
  struct Case {
    const char* what;
    std::function<void()> change;
    std::vector<std::string> seen;
  } cases[] = {
      {"moved away", [&] { box.Object().SetPosition({3, 0}); }, {"ground"}},
      {"and back", [&] { box.Object().SetPosition({0, 0}); }, {"box", "ground"}},
      {"below the ground", [&] { box.Object().SetPosition({0, -9}); }, {"ground", "box"}},
      {"disabled", [&] { box.SetEnabled(false); }, {"ground"}},
      {"enabled", [&] { box.SetEnabled(true); }, {"ground", "box"}},
      {"on another layer", [&] { box.Object().SetLayer(3); down.mask = Layers::MaskOf(3); }, {"box"}},
      {"the meetings of layers do not count", [&] { Layers::IgnoreCollision(0, 3); }, {"box"}},
      {"made a trigger", [&] { box.SetTrigger(true); }, {}},
      {"solid again", [&] { box.SetTrigger(false); }, {"box"}},
      {"not simulated",
       [&] {
         auto& body = box.Object().AddComponent<RigidBody>();
         body.SetBodyType(BodyType::Kinematic);
         body.SetSimulated(false);
       },
       {}},
      {"under another body",
       [&] {
         SceneObject& body = World::Create("body");
         body.AddComponent<RigidBody>().SetBodyType(BodyType::Static);
         SceneObject& part = World::Create("part", &body);
         part.SetLayer(3);
         part.AddComponent<BoxCollider>();
         body.GetComponent<RigidBody>()->SetSimulated(false);
         // The result is dropped on purpose: the query lets the physics see the part under a body
         // that is not simulated. Detaching it afterwards must then be noticed by the next query,
         // with no step between.
         Hit(down);
         part.SetParent(nullptr);
       },
       {"part"}},
  };
  for (const Case& c : cases) {
    c.change();
    EXPECT_EQ(Hit(down), c.seen) << c.what;
  }
}

TEST_F(PhysicsWorld, ShapesFollowTurnedUnevenAndMirroredScale) {
  SceneObject& parent = World::Create("parent");
  parent.SetLocalScale({-2, 1, 1});
  auto& polygon = Make<PolygonCollider>("L", {0, 0}, true, &parent);
  polygon.SetPaths({{{0, 0}, {3, 0}, {3, 1}, {1, 1}, {1, 3}, {0, 3}}});
  polygon.Object().SetLocalScale({1, 1, 1});
  // The parent's scale of -2 turns the width 0 to 3 into -6 to 0. The points below are in world
  // space: (-5, 2.5) is (2.5, 2.5) in the L, which lies in its notch.
  EXPECT_EQ(polygon.WorldBounds(), (Bounds{{-6, 0}, {0, 3}}));
  EXPECT_TRUE(polygon.Contains({-5, 0.5f}));
  EXPECT_TRUE(polygon.Contains({-1, 2.5f}));
  EXPECT_FALSE(polygon.Contains({-5, 2.5f}));
  EXPECT_FALSE(polygon.Contains({1, 0.5f}));

  auto& circle = Make<CircleCollider>("circle", {20, 0}, true);
  // A circle stays round under uneven scale and takes the larger factor without its sign: radius
  // 0.5 times 3 is 1.5, also along y, where the scale is 1.
  circle.Object().SetLocalScale({-3, 1, 1});
  EXPECT_TRUE(circle.Contains({20, 1.4f}));
  EXPECT_FALSE(circle.Contains({20, 1.6f}));

  auto& box = Make<BoxCollider>("box", {40, 0});
  box.SetSize({4, 1});
  // Turned by 90 degrees, the 4 by 1 box reaches from 38 to 42... in height it spans -2 to 2 and
  // in width 39.5 to 40.5.
  box.Object().SetLocalRotation(Quaternion::AroundZ(90));
  EXPECT_TRUE(box.Contains({40, 1.9f}));
  EXPECT_FALSE(box.Contains({41, 0}));
  box.SetEnabled(false);
  EXPECT_FALSE(box.Contains({40, 1.9f}));
  EXPECT_NEAR(box.WorldBounds().max.y, 2, 1e-4f) << "bounds are known of a disabled one, too";

  Collider* found[8];
  EXPECT_EQ(Physics::OverlapPoint({-1, 2.5f}, Layers::Everything, found), 1);
  EXPECT_EQ(found[0], &polygon);
  // The circle spans x from -3 to 19, which touches the L (-6 to 0) and the round one (18.5 to
  // 21.5). Unlike rays, these queries find triggers.
  EXPECT_EQ(Physics::OverlapCircle({8, 0}, 11, Layers::Everything, found), 2) << "each collider once";
  // With room for one, the result is the number written, not the number that overlap.
  EXPECT_EQ(Physics::OverlapCircle({8, 0}, 11, Layers::Everything, std::span(found, 1)), 1);
}

TEST_F(PhysicsWorld, DistanceKnowsWhetherItHolds) {
  auto& pool = Make<BoxCollider>("pool", {0, 0}, true);
  auto& girl = Make<CircleCollider>("girl", {0, 3});
  ColliderDistance d = Physics::Distance(pool, girl);
  EXPECT_TRUE(d.valid && !d.overlapped);
  // The pool's top is at 0.5 and the girl's lowest point at 3 - 0.5 = 2.5, which leaves 2. The
  // normal points down, from the second collider towards the first.
  EXPECT_NEAR(d.separation, 2, 1e-4f);
  EXPECT_NEAR(d.normal.y, -1, 1e-4f);
  girl.Object().SetPosition({0, 0.9f});
  EXPECT_TRUE(Physics::Distance(pool, girl).overlapped);
  girl.SetEnabled(false);
  EXPECT_FALSE(Physics::Distance(pool, girl).valid);
}

TEST_F(PhysicsWorld, BodiesFallRestAndArePushed) {
  auto& ground = Make<EdgeCollider>("ground", {0, 0});
  ground.SetPoints({{-50, 0}, {50, 0}});
  auto& crate = Make<BoxCollider>("crate", {0, 3});
  // The physics is flat, so the depth given here must come through the simulation unchanged, which
  // is why it is compared exactly below.
  crate.Object().SetPosition({0, 3, 7});
  auto& body = crate.Object().AddComponent<RigidBody>();
  for (int i = 0; i < 100; ++i) Step();
  EXPECT_NEAR(crate.Position().y, 0.5f, 0.05f);
  EXPECT_EQ(crate.Position().z, 7);

  body.AddImpulse({4, 0});
  EXPECT_NEAR(body.Velocity().x, 4, 1e-3f) << "mass 1";
  Step();
  EXPECT_GT(crate.Position().x, 0.05f);
  // Leaving Dynamic drops the velocity from the impulse, so the crate must not slide on by even a
  // rounding error.
  body.SetBodyType(BodyType::Kinematic);
  float x = crate.Position().x;
  Step();
  EXPECT_EQ(crate.Position().x, x);
  EXPECT_EQ(body.Velocity(), Vector2());

  body.SetBodyType(BodyType::Dynamic);
  // The ram has no body, and its lower edge is at 0.1, clear of the ground. It covers 50 times 0.1
  // = 5 units; the gap to the crate is 2, so it must push for about 3.
  auto& ram = Make<BoxCollider>("ram", {x - 3, 0.6f});
  for (int i = 0; i < 50; ++i) {
    ram.Object().Translate({0.1f, 0});
    Step();
  }
  EXPECT_GT(crate.Position().x, ram.Position().x + 0.95f) << "what is moved by its transform pushes";
  // The crate has to notice that its support is gone, even if it has come to rest by now.
  ground.SetEnabled(false);
  for (int i = 0; i < 50; ++i) Step();
  EXPECT_LT(crate.Position().y, -1);
}

TEST_F(PhysicsWorld, HingesHoldAChainTogether) {
  SceneObject& nail = World::Create("nail");
  nail.AddComponent<RigidBody>().SetBodyType(BodyType::Static);
  RigidBody* above = nail.GetComponent<RigidBody>();
  std::vector<SceneObject*> links;
  SceneObject* parent = &nail;
  for (int i = 0; i < 4; ++i) {   // level at first, each link hanging on the one before and below it in the hierarchy
    SceneObject& link = World::Create("link", parent);
    link.SetPosition({static_cast<float>(i + 1), 0});
    auto& body = link.AddComponent<RigidBody>();
    auto& hinge = link.AddComponent<HingeJoint>();
    hinge.SetConnectedBody(above);
    // Link i starts at x = i + 1, so an anchor of -1 lies at the centre of the one before, and the
    // first hangs on the nail at the origin.
    hinge.SetAnchor({-1, 0});
    above = &body;
    parent = &link;
    links.push_back(&link);
  }
  float lowest = 0;
  for (int i = 0; i < 100; ++i) {
    Step();
    // Starts at the origin, where the nail is, so the first link is measured against the nail. A
    // link moved by its parent's transform and again by its own body would break the distance of
    // 1.
    Vector2 last;
    for (SceneObject* link : links) {
      ASSERT_NEAR(Distance(Vector2(link->Position()), last), 1, 0.1f);
      last = Vector2(link->Position());
    }
    lowest = Min(lowest, last.y);
  }
  EXPECT_LT(lowest, -3);

  // From here on links[1] to links[3] must not be used, as their objects go away with the next
  // frame.
  World::Destroy(*links[1]);   // takes the rest along; the first one stays where it hangs
  for (int i = 0; i < 50; ++i) Step();
  EXPECT_NEAR(Length(Vector2(links[0]->Position())), 1, 0.1f);

  auto& hinge = *links[0]->GetComponent<HingeJoint>();
  hinge.SetLimits(true, -20, 20);   // from the level pose
  for (int i = 0; i < 200; ++i) Step();
  // The angle is read in the range 0 to 360, so -20 comes back as about 340; DeltaAngle turns that
  // into a signed difference. Gravity holds the link against its lower limit.
  EXPECT_NEAR(DeltaAngle(0, links[0]->Rotation().AngleZ()), -20, 3);
}
