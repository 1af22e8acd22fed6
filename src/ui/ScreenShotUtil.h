#pragma once
// Takes pictures of the game for the player: a plain one, and one with the code that leads to the game's page. They lie
// in the player's folder and replace each other; no other picture is ever written or deleted.

#include <string>

#include "core/Game.h"
#include "platform/drawing/Texture.h"
#include "platform/scene/Routine.h"

namespace Talvo {

class ScreenShotUtil : public Component {
  COMPONENT(ScreenShotUtil, Component);

 public:
  static ScreenShotUtil* Instance();
  static void Shot();                                        // when the running frame is drawn
  static bool IsAboutToShoot() { return s_IsAboutToShoot; }   // nothing may lie over the game
  static void ShotByPhone(const std::string& picturePath);   // the phone has saved one, which is shown instead

  static const std::string& GetPicturePath();                // to be shown: the plain one, or that of the phone
  static const std::string& GetPicturePath1();               // with the code
  static void ForgetPhonePicture();                          // it can't be shown
  static inline bool shotFinish = false;                     // a new picture waits to be shown

  static std::shared_ptr<Texture> ScaleTexture(const Texture& source, int targetWidth, int targetHeight);
  static std::shared_ptr<Texture> MixImagAndQRCode(const Texture& base, const Texture& code);   // at the bottom right

  void OnCreate() override;

 private:
  static inline bool s_IsAboutToShoot = false;
  Routine CaptureCamera();
  RoutineHandle m_Capture;
};

}  // namespace Talvo
