#pragma once

#include "core/Game.h"
#include "platform/drawing/Renderer.h"
#include "platform/physics/RigidBody.h"

namespace Talvo {

// Draws the line of a rope through its hinges, which the physics moves.
class RopeComponent : public Component {
  COMPONENT(RopeComponent, Component);

 public:
  void Delete();                          // the rope's hinges, with their objects
  const std::vector<Ref<HingeJoint>>& AllHinges() const { return m_AllHinges; }

  void OnPhysics() override;

 private:
  Ref<LineRenderer> m_LineRenderer;       // in the rope's own space
  std::vector<Ref<HingeJoint>> m_AllHinges;

  // Nothing reads these.
  std::shared_ptr<Material> m_Material;
  std::string SortingLayer = "Character";
  int SortingOrder = 100;
  Ref<RigidBody> RootLink;
  Ref<SceneObject> LastJointPosition;
  float Width = 0.05f, Length = 4;
  int NumHingesPerUnit = 4;
  float AngleLimit = 5;
  float LinearDrag = 0.3f, AngularDrag = 0.3f;
  float GravityScale = 2, Mass = 0.2f;
  bool AddDistanceJoint = false;
  float ForceMultiplier = 0.5f, ContactForce = 0.5f;
  float SwingForce = 0.5f, SwingFrequency = 0.25f;
};

}  // namespace Talvo
