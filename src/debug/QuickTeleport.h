#pragma once
// Travels a level by keyboard: the keypad's digits go to the markers 0 to 9, P to the next one and O back. A marker says
// which powers, colours and fireflies the girl has there.

#include "core/Game.h"

namespace Talvo {

class QuickTeleport : public Component {
  COMPONENT(QuickTeleport, Component);

 public:
  static inline int currentIdx = 0;            // of the marker that was chosen last

  void SetTargets();                           // the markers of the loaded scenes become its children, in their order
  void Teleport(SceneObject& target);

  void OnStart() override;
  void OnUpdate() override;

 private:
  void GoTo(int index);                        // nothing when there is no such marker
};

class QuickTeleportTarget : public Component {
  COMPONENT(QuickTeleportTarget, Component);

 public:
  int index = 0;
};

class TeleportUnlocks : public Component {
  COMPONENT(TeleportUnlocks, Component);

 public:
  void UpdatePowers();
  void UpdateColors();                         // black stays as it is
  void UpdateFireflies();

 private:
  bool unlockAgility = true, unlockHeavy = true, unlockLightness = true, unlockDive = true, unlockSing = true;
  bool unlockRed = true, unlockGreen = true, unlockBlue = true, unlockYellow = true, unlockLilac = true;
  int numberOfFireflies = -1;                  // below 0: as many as she has
};

}  // namespace Talvo
