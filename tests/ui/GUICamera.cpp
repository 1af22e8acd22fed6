// What lies over the whole picture.

#include "ui/GUICamera.h"

#include "Until.h"
#include "core/GameTest.h"
#include "platform/drawing/Screen.h"
#include "platform/system/Clock.h"
#include "save/SaveGameManager.h"

using namespace Talvo;

namespace {

// Drives what is drawn over the game, such as colours, a title picture, the saving icon, bars and
// videos, and reads the results from scene objects found by name. SetUp begins a game and lets
// four seconds pass, so that the icon of the first save is gone before a test looks at it. Time
// moves by Frames, with fps frames to the second.
struct GUICameraTest : GameTest {
  void SetUp() override {
    Begin("Lighthouse");
    Frames(4 * fps);   // what the beginning saved
    gui = MainManager::GUICamera();
  }
  Image& Part(const char* name) { return *World::FindByName(name)->GetComponent<Image>(); }
  GUICamera* gui = nullptr;
};

const Color Ink{0.1f, 0.1f, 0.2f, 1};

}  // namespace

TEST_F(GUICameraTest, ColoursCoverTheGameAlsoWhileItStandsStill) {
  const Image& cover = Part("Color");
  EXPECT_FALSE(cover.Enabled());
  Clock::Hold pause;
  pause.Take();
  gui->FadeToBackgroundColor(Ink, 1);
  // The colour is there from the start with no alpha, so the fade changes nothing but the alpha.
  EXPECT_EQ(cover.color, Ink.WithAlpha(0));
  Frames(fps / 2);
  // Half a second brings half the alpha although the clock is held, so this fade does not go by
  // game time.
  EXPECT_NEAR(cover.color.a, 0.5f, 0.05f);
  Frames(fps);
  EXPECT_FALSE(gui->IsBackgroundColorFading());
  EXPECT_TRUE(cover.Enabled());
  EXPECT_EQ(cover.color, Ink);
  gui->FadeFromBackgroundColor(Ink, 1);
  // Two frames more than the second leave room for the last step, which also turns the image off.
  Frames(fps + 2);
  EXPECT_FALSE(cover.Enabled());
}

TEST_F(GUICameraTest, ATitlePictureComesAndGoesInGameTime) {
  const Image& picture = Part("Picture");
  const auto sprite = Sprite::Load("art/menus.json#planet");
  gui->FadeToTexture(sprite, 1);
  Clock::Hold pause;
  pause.Take();
  Frames(fps);
  // A whole second of frames changes nothing while the clock is held, unlike the colour cover.
  EXPECT_EQ(picture.color.a, 0);
  pause.Release();
  Frames(fps + 2);
  EXPECT_EQ(picture.color.a, 1);
  EXPECT_EQ(picture.GetComponent<RectTransform>()->sizeDelta, Vector2(sprite->rect.width, sprite->rect.height));
  gui->FadeFromTexture(nullptr, 1);   // the one that is there
  Frames(fps / 2);
  EXPECT_NEAR(picture.color.a, 0.5f, 0.05f);
  Frames(fps);
  EXPECT_FALSE(picture.Enabled());
}

TEST_F(GUICameraTest, ATitlePictureThatComesLateHasItsSize) {
  const auto sprite = Sprite::Load("Desert_Assets#cactus");
  // With the atlas already loaded the test would prove nothing, so it stops here.
  ASSERT_FALSE(sprite->Ready());
  gui->FadeToTexture(sprite, 0.2f);
  sprite->RequestAtlas();             // as it is drawn
  Until([&] { return sprite->Ready(); }, [&] { Frames(1); });
  // The fade was begun before the size was known, so the size has to follow once the sprite is
  // ready.
  Frames(2);
  EXPECT_EQ(Part("Picture").GetComponent<RectTransform>()->sizeDelta, Vector2(sprite->rect.width, sprite->rect.height));
}

TEST_F(GUICameraTest, SavingIsSeenForAMoment) {
  SceneObject& icon = *gui->Object().FindInHierarchy("Saving");
  // A reference, so that later checks read the present alpha.
  const float& alpha = icon.Child("Globe")->GetComponent<Image>()->color.a;
  EXPECT_FALSE(icon.ActiveSelf());
  gui->OverrideShowProcessingIcon(true);
  Frames(2);
  gui->OverrideShowProcessingIcon(false);
  Frames(fps * 3 / 2);
  // Asked for during two frames only, the icon is still fully there after a second and a half.
  EXPECT_EQ(alpha, 1);
  Frames(fps);                        // it begins to fade
  EXPECT_NEAR(alpha, 0.5f, 0.1f);
  gui->OverrideShowProcessingIcon(true);
  Frames(1);
  EXPECT_NEAR(alpha, 0.5f, 0.1f);     // and turns back from there
  gui->OverrideShowProcessingIcon(false);
  Frames(4 * fps);
  EXPECT_FALSE(icon.ActiveSelf());
}

TEST_F(GUICameraTest, BarsFillWhatANarrowPictureHasTooMuch) {
  // Bars come from a picture 1920 units wide: 1024 x 768 is 1440 units high, 360 more than 1080,
  // which makes 180 for each bar. 720 x 1280 gives 3413.33 and so 1166.67. Pictures of 16:9 or
  // wider get none.
  struct { int width, height; float bar; } pictures[] = {{1280, 720, 0}, {1024, 768, 180}, {2400, 1080, 0}, {720, 1280, 1166.67f}};
  for (const auto& picture : pictures) {
    Screen::SetResolution(picture.width, picture.height, false);
    Frames(2);
    EXPECT_NEAR(World::FindByName("Upper bar")->GetComponent<RectTransform>()->LocalRect().height, picture.bar, 0.1f) << picture.width;
    EXPECT_NEAR(gui->m_PauseButtonRectTransform->anchoredPosition.y, -90 - picture.bar, 0.1f);
    EXPECT_NEAR(gui->Object().GetInChildren<SafeArea>()->LocalRect().height, 1080, 0.1f) << "pages lie between the bars";
  }
  // The resolution belongs to Screen and not to the fixture, so it is put back for whatever runs
  // next.
  Screen::SetResolution(1280, 720, false);
}

TEST_F(GUICameraTest, AVideoPlaysToItsEndAndWaitsForThePlayer) {
  using ClipID = GUICamera::ClipID;
  VideoClipResolver* clips = MainManager::VideoClipsManager();
  gui->PlayVideo(ClipID::SecretEnding, false);
  // An unknown length counts as endless, so nobody who waits for the end takes the video for
  // finished.
  EXPECT_GT(gui->GetVideoTimeLeft(), 1e30f);   // nobody knows yet
  for (int i = 0; i < 100 && !gui->IsPlayingVideo(); ++i) Frames(1);
  Frames(fps);
  EXPECT_NEAR(gui->GetVideoTimeLeft(), 11, 0.2f);
  // Time left may shrink only while the game has the focus; the second round without it shows that
  // the video keeps standing.
  for (bool focused : {false, false, true}) {
    World::SetFocus(focused);
    const float left = gui->GetVideoTimeLeft();
    Frames(10);
    EXPECT_EQ(gui->GetVideoTimeLeft() < left, focused);
  }
  // Less than 11 seconds are left, so 12 reach the end, where the clip's resource is given back as
  // well.
  Frames(12 * fps);
  EXPECT_FALSE(gui->IsPlayingVideo());
  EXPECT_EQ(gui->GetVideoTimeLeft(), 0);
  EXPECT_FALSE(clips->IsVideoResourceLoaded(ClipID::SecretEnding));

  gui->PrepareVideo(ClipID::None);
  EXPECT_FALSE(gui->IsPreparingVideo());
}

TEST_F(GUICameraTest, WhiteIsThereAtOnceAndGoesSlowly) {
  auto* white = gui->GetComponent<WhiteCanvasManager>();
  SceneObject& canvas = *gui->Object().Child("White");
  white->SetCanvas(true);
  EXPECT_TRUE(canvas.ActiveSelf());
  white->SetCanvas(false);
  Frames(fps / 2);
  // Half a second after it was switched off the white is still full; the canvas turns inactive
  // only later.
  EXPECT_EQ(canvas.Child("Screen")->GetComponent<Image>()->color.a, 1);
  Frames(3 * fps);
  EXPECT_FALSE(canvas.ActiveSelf());
}
