#pragma once
// Small components that switch or end objects of a level.

#include "core/Game.h"

namespace Talvo {

class Lifetime : public Component {
  COMPONENT(Lifetime, Component);

 public:
  void OnStart() override;
  void Destroy() { World::Destroy(Object()); }

 private:
  float lifeTime = 0;   // seconds of game time; 0 is for ever
};

class EnableChildrenOnAwake : public Component {
  COMPONENT(EnableChildrenOnAwake, Component);

 public:
  void OnCreate() override;
};

// For objects that only the other phone edition has.
class iOS_Exclusive : public Component {
  COMPONENT(iOS_Exclusive, Component);

 public:
  void OnStart() override { Object().SetActive(false); }
};

}  // namespace Talvo
