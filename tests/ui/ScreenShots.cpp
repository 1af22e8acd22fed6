// Pictures that the player takes, and how they are shared.

#include "core/GameTest.h"
#include "platform/drawing/Screen.h"
#include "platform/drawing/Graphics.h"
#include "platform/system/Clock.h"
#include "publisher/sdk/LocalAccount.h"
#include "ui/GUICamera.h"
#include "ui/ScreenShotMenu.h"
#include "ui/ScreenShotUtil.h"
#include "ui/touch/PollingScreenShotButton.h"

using namespace Talvo;

namespace {

struct ScreenShots : GameTest {
  void SetUp() override {
    LocalAccount::StandIn();
    Begin("Lighthouse");
  }
  static SceneObject* Menu() { return World::FindByName("ScreenShotMenu(Clone)"); }
  // Null as long as the picture is disabled. It reads through Menu(), so a menu must exist first;
  // that is why most waits ask for Menu() && Shown().
  static std::shared_ptr<Sprite> Shown() {
    const auto* picture = Menu()->FindInHierarchy("Picture")->GetComponent<Image>();
    return picture->Enabled() ? picture->sprite : nullptr;
  }
  static std::string Read(const std::string& path) { return Files::ReadText(path).value_or(""); }
  template <class F>
  void WaitFor(F&& done) {
    // Real time, not game time: the limit of 30 seconds also runs while a test holds the game's
    // clock.
    const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(30);
    while (!done() && std::chrono::steady_clock::now() < limit) Frames(1);
    // A failed ASSERT leaves only this helper, so callers wrap it in ASSERT_NO_FATAL_FAILURE to
    // stop the test itself. The condition is asked once more here and has to bear repeated calls.
    ASSERT_TRUE(done());
  }
  const std::string own = Files::PersistentFolder() + "/screenshot.png", withCode = Files::PersistentFolder() + "/screenshothavecode.png";
};

}  // namespace

TEST_F(ScreenShots, AreShownAndCloseAgain) {
  Frames(4 * fps);                   // until nothing is being saved
  auto& button = *GUICamera::ScreenShotButton();
  Clock::Hold pause;
  // With the clock held the game's picture stands still, so the shot taken two seconds later can
  // be compared with plain pixel by pixel.
  pause.Take();
  Frames(1);
  const std::shared_ptr<Texture> plain = Graphics::Capture();
  // Both signs go on only after plain was captured; one that got into the shot would differ from
  // it at its own place.
  button.Show();
  MainManager::GUICamera()->OverrideShowProcessingIcon(true);
  Frames(2 * fps);
  MainManager::InputManager()->SetScreenShotPress(true);
  Frames(1);
  ASSERT_TRUE(Menu());
  ASSERT_NO_FATAL_FAILURE(WaitFor([] { return Shown() != nullptr; }));
  EXPECT_EQ(Shown()->texture->Width(), Screen::Width());
  for (const SceneObject* sign : {&button.Object(), MainManager::GUICamera()->Object().FindInHierarchy("Saving")}) {
    const Vector3 place = sign->Position();
    // Pixels are stored in rows from the top, positions count from the bottom. On a screen of 1280
    // by 720, a sign at (1220, 660) gives row 60 and index 60 * 1280 + 1220 = 78020.
    const auto i = static_cast<std::size_t>((Screen::Height() - RoundToInt(place.y)) * Screen::Width() + RoundToInt(place.x));
    EXPECT_EQ(Shown()->texture->Pixels()[i], plain->Pixels()[i]) << sign->name << " lies over the game";
  }
  MainManager::GUICamera()->OverrideShowProcessingIcon(false);
  pause.Release();
  EXPECT_TRUE(Files::Exists(own) && Files::Exists(withCode));
  EXPECT_EQ(Menu()->GetComponent<CanvasGroup>()->alpha, 1);
  EXPECT_FALSE(MainManager::InputManager()->IsMobileGameplay);
  MainManager::ForceHideScreenShotMenu();
  Frames(fps);
  EXPECT_FALSE(Menu());
  EXPECT_TRUE(MainManager::InputManager()->IsMobileGameplay);
}

TEST_F(ScreenShots, TheSecondOneShowsTheGameToo) {
  std::shared_ptr<Texture> pictures[2];
  for (auto& picture : pictures) {
    MainManager::InputManager()->SetScreenShotPress(true);
    ASSERT_NO_FATAL_FAILURE(WaitFor([&] { return Menu() && Shown(); }));   // not the one before
    picture = Shown()->texture;
    Menu()->GetComponent<ScreenShotMenu>()->HideScreenShotMenu();
    Frames(fps);
  }
  EXPECT_NE(pictures[0], pictures[1]);
  double difference = 0;
  // Averages the difference of the lowest byte of each pixel; the casts keep the subtraction
  // signed. The game moves on between the shots, so small changes pass, but 200 levels over a
  // tenth of the picture would already make 20.
  for (std::size_t i = 0; i < pictures[0]->Pixels().size(); ++i)
    difference += std::abs(static_cast<int>(pictures[0]->Pixels()[i] & 255) - static_cast<int>(pictures[1]->Pixels()[i] & 255));
  EXPECT_LT(difference / static_cast<double>(pictures[0]->Pixels().size()), 10) << "the menu lay over it";
}

TEST_F(ScreenShots, ThePhonesOwnPictureIsShownAndNeverTouched) {
  const std::string photo = Files::PersistentFolder() + "/photo.png";
  // 30 pixels wide, so the width alone tells this picture from one of the screen.
  const auto png = Texture::FromColor(Color(1, 0, 0, 1), 30, 20)->ToPng();
  ASSERT_TRUE(Files::Write(photo, png));
  MainManager::Instance()->ScreenshotsListener(photo);
  ASSERT_NO_FATAL_FAILURE(WaitFor([] { return Menu() && Shown(); }));
  EXPECT_EQ(Shown()->texture->Width(), 30);
  ASSERT_NO_FATAL_FAILURE(WaitFor([&] { return Files::Exists(withCode); }));
  Frames(5);
  EXPECT_EQ(Shown()->texture->Width(), 30);
  EXPECT_EQ(Read(photo), std::string(png.begin(), png.end()));

  Menu()->GetComponent<ScreenShotMenu>()->HideScreenShotMenu();
  Frames(fps);
  MainManager::InputManager()->SetScreenShotPress(true);   // now one by the game's own button
  ASSERT_NO_FATAL_FAILURE(WaitFor([] { return Menu() && Shown(); }));
  EXPECT_EQ(Shown()->texture->Width(), Screen::Width());
  EXPECT_EQ(Read(photo), std::string(png.begin(), png.end()));
}

TEST_F(ScreenShots, WhatIsNoPictureIsReplacedByTheGamesOwn) {
  const std::string photo = Files::PersistentFolder() + "/photo.heic";
  ASSERT_TRUE(Files::Write(photo, "no png"));
  MainManager::Instance()->ScreenshotsListener(photo);
  ASSERT_NO_FATAL_FAILURE(WaitFor([] { return Menu() && Shown(); }));
  EXPECT_EQ(Shown()->texture->Width(), Screen::Width());
  EXPECT_EQ(Read(photo), "no png");
}

TEST(ScreenShotPictures, TheCodeLiesInTheCorner) {
  const auto code = ScreenShotUtil::ScaleTexture(*Texture::FromColor(Color::Black, 50, 50), 234, 234);
  // The code is 234 pixels square and keeps 10 from the right and bottom edges: in 1920 by 1080 it
  // covers columns 1676 to 1909 and rows 836 to 1069. In 100 by 80 it would start at column -144,
  // so it is cut off at the left and top, while column 95 still lies in the margin.
  struct { int width, height, x, y; bool covered; } pixels[] = {   // from the top left
      {1920, 1080, 1676, 1069, true}, {1920, 1080, 1909, 836, true}, {1920, 1080, 1675, 1069, false},
      {1920, 1080, 1910, 1069, false}, {1920, 1080, 1909, 1070, false}, {1920, 1080, 1909, 835, false},
      {100, 80, 0, 0, true}, {100, 80, 95, 0, false}};             // smaller than the code
  for (const auto& p : pixels) {
    const auto mixed = ScreenShotUtil::MixImagAndQRCode(*Texture::FromColor(Color::White, p.width, p.height), *code);
    EXPECT_EQ(mixed->Pixels()[static_cast<std::size_t>(p.y * p.width + p.x)] == 0xff000000, p.covered) << p.x << ", " << p.y;
  }
}
