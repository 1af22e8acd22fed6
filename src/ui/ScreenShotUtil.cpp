/*
 * Captures the frame, writes it as a plain PNG and as one with a QR code, and tells the menu
 * through shotFinish. Shot starts a routine on the single instance; the routine grabs the picture
 * at the end of the frame, leaves packing and writing to a worker thread, and polls that thread
 * once per frame. ShotByPhone points the shown path at the phone's file instead, while the game's
 * own capture still runs. Paths and flags are static, so OnCreate has to set them before anything
 * is shot.
 */
#include "ui/ScreenShotUtil.h"

#include <future>

#include "platform/data/Files.h"
#include "platform/drawing/Graphics.h"
#include "platform/system/Log.h"
#include "publisher/sdk/VornLogin.h"

namespace Talvo {

constexpr int CodeSize = 234, CodeMargin = 10;   // pixels

FIELDS(ScreenShotUtil);

namespace {

Ref<ScreenShotUtil> mInstance;
// The own path and the coded one are fixed in OnCreate; mPicturePath switches between the own path
// and the phone's.
std::string mOwnPicturePath, mPicturePath, mPicturePath1;
bool s_PhoneHasOne = false;                      // the next shot belongs to the picture that the phone has taken

bool Save(const Texture& picture, const std::string& path) {
  const std::vector<std::uint8_t> png = picture.ToPng();
  if (!png.empty() && Files::Write(path, png)) return true;
  Log::Error("The picture \"" + path + "\" cannot be written");
  return false;
}

// Runs on the worker thread. The plain picture goes first, so trouble with loading the code can't
// cost the player that one.
bool SaveBoth(const Texture& picture, const std::string& code) {
  if (!Save(picture, mOwnPicturePath)) return false;
  try {
    const auto scaled = ScreenShotUtil::ScaleTexture(*Texture::Load(code), CodeSize, CodeSize);
    return Save(*ScreenShotUtil::MixImagAndQRCode(picture, *scaled), mPicturePath1);
  } catch (const DataError& e) {
    Log::Error(e.what());
    return true;                                 // the plain one is there
  }
}

}  // namespace

ScreenShotUtil* ScreenShotUtil::Instance() { return mInstance; }
const std::string& ScreenShotUtil::GetPicturePath() { return mPicturePath; }
const std::string& ScreenShotUtil::GetPicturePath1() { return mPicturePath1; }
void ScreenShotUtil::ForgetPhonePicture() { mPicturePath = mOwnPicturePath; }

void ScreenShotUtil::OnCreate() {
  mInstance = this;
  mPicturePath = mOwnPicturePath = Files::PersistentFolder() + "/screenshot.png";
  mPicturePath1 = Files::PersistentFolder() + "/screenshothavecode.png";
  // Statics outlive the scene, so leftovers of an earlier instance are cleared here.
  shotFinish = s_PhoneHasOne = s_IsAboutToShoot = false;
}

void ScreenShotUtil::Shot() {
  if (!mInstance) return Log::Error("No scene has a ScreenShotUtil");
  // The mark is used up by one shot. If it was set, the phone's path survives; if not, the path
  // returns to the game's own file.
  if (!std::exchange(s_PhoneHasOne, false)) ForgetPhonePicture();
  if (mInstance->m_Capture) return;
  s_IsAboutToShoot = true;
  mInstance->m_Capture = StartRoutine(*mInstance, mInstance->CaptureCamera());
}

void ScreenShotUtil::ShotByPhone(const std::string& picturePath) {
  // Marked twice because Shot uses up the mark: once for the call below, and once for the later
  // shot, which would otherwise reset the path to the game's own picture.
  s_PhoneHasOne = true;
  Shot();
  s_PhoneHasOne = true;                          // the menu that opens now asks for one more
  mPicturePath = picturePath;
  shotFinish = true;
}

Routine ScreenShotUtil::CaptureCamera() {
  // With the old files gone, the menu can't load an earlier picture while the new one is being
  // written. The phone's file is not touched.
  for (const std::string& old : {mOwnPicturePath, mPicturePath1}) Files::Remove(old);
  co_await EndOfFrame();
  const std::optional<VornLoginRet> login = VornLogin::GetLoginRet();
  const char* code = login && login->Channel == VornChannel::Zuvi ? "images/qr_for_zuvi.png" : "images/qr_for_mewlo.png";
  // Packing two large pictures takes longer than a frame.
  std::future<bool> saved = std::async(std::launch::async, [picture = Graphics::Capture(), code] { return SaveBoth(*picture, code); });
  // The capture was made on this thread while the lambda was being built, so the interface may
  // come back although saving goes on.
  s_IsAboutToShoot = false;
  do co_await NextFrame();
  while (saved.wait_for(std::chrono::seconds(0)) != std::future_status::ready);
  // Or-ing keeps a flag that ShotByPhone has raised meanwhile, even if saving failed.
  shotFinish |= saved.get();
}

// --- pictures ----------------------------------------------------------------------------------------------------------

std::shared_ptr<Texture> ScreenShotUtil::ScaleTexture(const Texture& source, int targetWidth, int targetHeight) {
  // The pixels start at zero, which the or-ing of channels below relies on.
  std::vector<std::uint32_t> pixels(static_cast<std::size_t>(targetWidth) * static_cast<std::size_t>(targetHeight));
  const int width = source.Width(), height = source.Height();
  const auto part = [&](int x, int y, int shift) {
    // Clamping repeats the border pixel when a neighbour would lie outside the source.
    const std::uint32_t pixel = source.Pixels()[static_cast<std::size_t>(Clamp(y, 0, height - 1) * width + Clamp(x, 0, width - 1))];
    return static_cast<float>(pixel >> shift & 255);
  };
  for (int y = 0; y < targetHeight; ++y)
    for (int x = 0; x < targetWidth; ++x) {
      // Bilinear sampling: from 300 pixels to 234, x = 1 gives u = 1.28, so 72 percent of pixel 1
      // and 28 percent of pixel 2.
      const float u = static_cast<float>(x * width) / static_cast<float>(targetWidth), v = static_cast<float>(y * height) / static_cast<float>(targetHeight);
      const int left = static_cast<int>(u), top = static_cast<int>(v);
      std::uint32_t& pixel = pixels[static_cast<std::size_t>(y * targetWidth + x)];
      // The four bytes of a pixel are blended separately, so their order doesn't matter.
      for (int shift = 0; shift < 32; shift += 8) {
        const float a = Lerp(part(left, top, shift), part(left + 1, top, shift), u - static_cast<float>(left));
        const float b = Lerp(part(left, top + 1, shift), part(left + 1, top + 1, shift), u - static_cast<float>(left));
        pixel |= static_cast<std::uint32_t>(RoundToInt(Lerp(a, b, v - static_cast<float>(top)))) << shift;
      }
    }
  return std::make_shared<Texture>(targetWidth, targetHeight, std::move(pixels));
}

std::shared_ptr<Texture> ScreenShotUtil::MixImagAndQRCode(const Texture& base, const Texture& code) {
  std::vector<std::uint32_t> pixels = base.Pixels();
  // On a 1920 x 1080 picture a code of 234 starts at 1676, 836. On one 200 pixels wide left is
  // -44, so the code's first 44 columns are skipped and the margin at the right remains.
  const int left = base.Width() - code.Width() - CodeMargin, top = base.Height() - code.Height() - CodeMargin;
  for (int y = Max(0, -top); y < code.Height(); ++y)          // a small picture takes a part of it
    for (int x = Max(0, -left); x < code.Width(); ++x)
      pixels[static_cast<std::size_t>((top + y) * base.Width() + left + x)] = code.Pixels()[static_cast<std::size_t>(y * code.Width() + x)];
  return std::make_shared<Texture>(base.Width(), base.Height(), std::move(pixels));
}

}  // namespace Talvo
