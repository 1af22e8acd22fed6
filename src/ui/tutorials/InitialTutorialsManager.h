#pragma once
// Shows how to walk and how to jump to a player who has not found out for a while after a level asked for it.

#include "core/boot/IGameListener.h"
#include "save/progress/PopupId.h"

namespace Talvo {

class InitialTutorialsManager : public Component, public IGameListener {
  COMPONENT(InitialTutorialsManager, Component);

 public:
  void InitMovementTutorial();
  void InitJumpTutorial();

  void OnEnable() override { ResetAll(); }
  void OnUpdate() override;
  void OnGameEnded() override { ResetAll(); }

 private:
  struct Tutorial {
    PopupId id;
    int enough;                 // frames after which the player surely knows it
    bool requested = false, isOn = false, done = false, finished = false;
    float time = 0;             // seconds since it was asked for
    int count = 0;              // frames in which the player did it
  };
  static void Request(Tutorial& tutorial);
  static void Step(Tutorial& tutorial, bool detected, float patience);
  void ResetAll();

  float minMovementTime = 10, minJumpTime = 10;   // seconds
  Tutorial m_Movement{PopupId::Movement, 300}, m_Jump{PopupId::Jump, 100};
};

}  // namespace Talvo
