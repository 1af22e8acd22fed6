#pragma once
// Takes pictures of the game for the player.

#include <string>

#include "core/Game.h"
#include "platform/scene/Routine.h"

namespace Talvo {

class ScreenShotUtil : public Component {
  COMPONENT(ScreenShotUtil, Component);

 public:
  static void Shot();                                     // when the running frame is drawn
  static void ShotByPhone(const std::string& picturePath);   // one that the phone has saved

  void OnCreate() override;

 private:
  Routine CaptureCamera();

  std::string mPicturePath;
};

}  // namespace Talvo
