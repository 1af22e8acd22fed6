/*
 * Draws a small picture through the PostFX component and checks fades, colour filter, brightness,
 * cinematic bars and paper by reading back pixels or values of the pass material. The constructor
 * writes a paper atlas into the data folder, and Load writes a scene that may refer to it, loads
 * it and stores the component in `picture`. Load therefore has to come first in a test, before
 * `picture` is used. After that a test gives an order, lets frames pass and looks at the result
 * against the grey of 0.8.
 */
#include "presentation/PostFX.h"

#include <gmock/gmock.h>

#include "DataFolder.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/drawing/Graphics.h"
#include "platform/drawing/Screen.h"
#include "platform/system/Clock.h"

using namespace Talvo;

namespace {

// A camera before a light grey background, and what is over it.
class PostFXTest : public DataFolderTest {
 protected:
  static constexpr int Width = 64, Height = 36;

  // The screen size is set before anything is drawn, because Drawn computes its pixel index from
  // the same width and height.
  PostFXTest() {
    Screen::g_Width = Width, Screen::g_Height = Height;
    // Two papers side by side: red in one corner, and green in one.
    std::vector<std::uint32_t> pixels(8 * 4, 0xffffffff);
    // Red is the lowest byte of a pixel and green the next. Each paper is 4 pixels wide, so index
    // 0 is a corner of the first one and index 4 the same corner of the second.
    pixels[0] = 0xff0000ff;
    pixels[4] = 0xff00ff00;
    std::vector<std::uint8_t> png = Texture(8, 4, pixels).ToPng();
    Files::Write(Scenes::DataFolder() + "/paper.png", png);
    std::ofstream(Scenes::DataFolder() + "/paper.json")
        << R"({"texture": "paper.png", "sprites": {"a": {"rect": [0, 0, 4, 4]}, "b": {"rect": [4, 0, 4, 4]}}})";
  }
  ~PostFXTest() override { Graphics::Close(); }

  void Load(const std::string& fields = "") {
    Utils::Time = 0;   // of an earlier level
    WriteScene("Test", R"([{"components": [{"type": "MainManager"}]}, {"tag": "MainCamera", "components": [
      {"type": "Camera", "backgroundColor": [0.8, 0.8, 0.8]}, {"type": "CameraController"}, {"type": "PostFX")" +
                           fields + "}]}]");
    Scenes::Load("Test");
    Frames(1);
    picture = MainManager::PostFX();
  }
  // A second has 50 frames. Rounding keeps a product such as 0.74 * 50 from ending just below 37
  // and losing a frame.
  static void Pass(float seconds) { Frames(RoundToInt(seconds * 50)); }

  // Brightness of a colour channel in the drawn picture, 0..1.
  static float Drawn(int channel = 0, int y = Height / 2) {
    // Rows are counted from the other end than in Pixels(): y 5 reads row 36 - 1 - 5 = 30. The
    // shift by 8 bits per channel makes 0 red, 1 green and 2 blue.
    auto drawn = Graphics::Capture();
    return (drawn->Pixels()[static_cast<std::size_t>((Height - 1 - y) * Width + Width / 2)] >> (8 * channel) & 255) /
           255.0f;
  }
  PostFX* picture = nullptr;
};

}  // namespace

TEST_F(PostFXTest, FadesToAndFromAColourInGameTime) {
  Load();
  EXPECT_NEAR(Drawn(), 0.8f, 0.01f);
  picture->FadeToBlack();
  // The fade takes 1.5 s by default, so 0.74 s is about half of it, and the grey falls from 0.8 to
  // about 0.4. The later 0.8 s carries it just past the end.
  Pass(0.74f);
  EXPECT_NEAR(Drawn(), 0.4f, 0.02f);
  EXPECT_TRUE(picture->IsFading());
  Clock::Hold pause;
  // The hold stops game time, although frames still run. The two seconds would otherwise have
  // finished the fade.
  pause.Take();
  Pass(2);
  EXPECT_NEAR(Drawn(), 0.4f, 0.02f);
  pause.Release();
  Pass(0.8f);
  EXPECT_EQ(Drawn(), 0);
  EXPECT_FALSE(picture->IsFading());
  picture->FadeFromBlack();
  Pass(0.74f);
  EXPECT_NEAR(Drawn(), 0.4f, 0.02f);
  Pass(0.8f);
  EXPECT_NEAR(Drawn(), 0.8f, 0.01f);
  picture->FadeToColor({1, 0, 0}, 0);
  Frames(1);
  EXPECT_EQ(Drawn(0), 1);
  EXPECT_EQ(Drawn(2), 0);
}

TEST_F(PostFXTest, TheFilterIsSavedAsItWillBe) {
  Load();
  picture->FadeColorFilter({1, 0, 0, 1}, 3);
  Pass(1.5f);
  EXPECT_NEAR(Drawn(2), 0.4f, 0.02f);
  Json saved = Json::Object();
  // Saved in the middle of the fade, with blue still at half. Loading must give the end of the
  // fade, red at 0.8 and no blue, since a fade is not resumed.
  picture->SerializeSection(SectionType::Progress, saved);

  picture->ResetSection(SectionType::Progress);   // leaves it on the screen
  // A different filter is put on first, so that the restored colour can come from nowhere but the
  // saved data.
  picture->FadeColorFilter({0, 0, 1, 1}, 0);
  EXPECT_NEAR(Drawn(0), 0, 0.01f);
  picture->DeserializeSection(SectionType::Progress, saved);
  EXPECT_NEAR(Drawn(0), 0.8f, 0.01f);
  EXPECT_NEAR(Drawn(2), 0, 0.01f);
}

TEST_F(PostFXTest, Brightness) {
  Load();
  // Corrections are limited. Half a step down takes off 0.16, but -7 takes off just 0.32, as much
  // as -1 would. Upwards, 7 ends at white.
  const std::pair<float, float> cases[] = {{0, 0.8f}, {-0.5f, 0.64f}, {0.4f, 0.9f}, {-7, 0.48f}, {7, 1}};
  for (auto [correction, drawn] : cases) {
    picture->SetBrightness(correction);
    EXPECT_NEAR(Drawn(), drawn, 0.01f) << correction;
  }
}

TEST_F(PostFXTest, CinematicBarsTakeTheControlUntilTheyAreGone) {
  Load();
  auto height = [&] { return picture->PassMaterial().GetFloat(PropertyId("_CinematicBarHeight")); };
  // A reference, so the later checks see the present state of the input and not a copy.
  bool& control = MainManager::InputManager()->IsGameplayInputEnabled;
  control = true;
  picture->SetCinematicMode(true, false);
  EXPECT_FALSE(control);
  Pass(0.74f);
  EXPECT_NEAR(height(), 0.0375f, 0.001f);
  Pass(0.8f);
  EXPECT_EQ(height(), 0.075f);
  EXPECT_FALSE(picture->IsCinematicModeInTransition());
  // The bars cover 0.075 * 36 = 2.7 rows at either edge. The second row from each edge is black,
  // while row 5 already shows the background.
  EXPECT_EQ(Drawn(0, 1), 0);
  EXPECT_EQ(Drawn(0, Height - 2), 0);
  EXPECT_NEAR(Drawn(0, 5), 0.8f, 0.01f);

  // How they close decides about the control.
  struct { std::function<void()> close; float seconds; bool control; } cases[] = {
      {[&] { picture->SetCinematicMode(false, false); }, 1.5f, true},
      {[&] { picture->SetCinematicMode(false, true); }, 1.5f, false},
      {[&] { picture->ResetCinematicMode(); }, 0.1f, false},
      {[&] { picture->PrepareSection(SectionType::Progress); }, 0.1f, false}};   // another game
  for (auto& c : cases) {
    picture->SetCinematicMode(true, 0, false);
    Frames(1);
    EXPECT_EQ(height(), 0.075f);
    c.close();
    EXPECT_FALSE(picture->IsCinematicModeEnabled());
    // The first stop lies 0.06 s before the end of closing and the next 0.02 s after it. Control
    // must still be off while any bar is left, and it is decided once the height is 0.
    Pass(c.seconds - 0.06f);
    EXPECT_GT(height(), 0);
    EXPECT_FALSE(control);
    Pass(0.08f);
    EXPECT_EQ(height(), 0);
    EXPECT_EQ(control, c.control);
    // Closing what is closed must not bring the bars back.
    c.close();   // once more
    Frames(1);
    EXPECT_EQ(height(), 0);
  }
}

TEST_F(PostFXTest, ThePaperChangesAndIsTurned) {
  Load(R"(, "m_paperSprites": ["paper.json#a", "paper.json#b"])");
  std::set<std::string> corners;
  int changes = 0;
  std::string last;
  for (int i = 0; i < 200; ++i) {   // 4 s
    Frames(1);
    std::string now;
    auto drawn = Graphics::Capture();
    for (int corner : {0, Width - 1, Width * (Height - 1), Width * Height - 1}) {
      std::uint32_t pixel = drawn->Pixels()[static_cast<std::size_t>(corner)];
      bool red = (pixel & 255) > 100, green = (pixel >> 8 & 255) > 100;
      // White paper has both red and green, so it gives '-'. A marked corner lacks one of them and
      // gives its letter. Two papers in four positions each make the eight strings expected below.
      now += red && green ? '-' : red ? 'R' : green ? 'G' : '?';
    }
    changes += now != last;
    corners.insert(last = now);
  }
  EXPECT_THAT(corners, testing::UnorderedElementsAre("R---", "-R--", "--R-", "---R", "G---", "-G--", "--G-", "---G"));
  // 4 s hold 20 changes at 0.2 s each and 40 at 0.1 s. The first paper counts as a change too,
  // because `last` starts empty.
  EXPECT_GE(changes, 20);   // each stays for 0.1 to 0.2 s
  EXPECT_LE(changes, 45);
}
