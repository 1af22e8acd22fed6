#include "ui/ScreenShotUtil.h"

#include "platform/data/Files.h"
#include "platform/drawing/Graphics.h"

namespace Talvo {

FIELDS(ScreenShotUtil);

namespace {
Ref<ScreenShotUtil> mInstance;
}

void ScreenShotUtil::OnCreate() {
  mInstance = this;
  mPicturePath = Files::PersistentFolder() + "/screenshot.png";
}

void ScreenShotUtil::Shot() {
  if (mInstance) StartRoutine(*mInstance, mInstance->CaptureCamera());
}

void ScreenShotUtil::ShotByPhone(const std::string& picturePath) {
  if (mInstance) mInstance->mPicturePath = picturePath;
}

Routine ScreenShotUtil::CaptureCamera() {
  co_await EndOfFrame();
  Graphics::SaveScreenshot(mPicturePath);
}

}  // namespace Talvo
