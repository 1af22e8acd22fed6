// The parts of menu pages by themselves.

#include "../input/InputTest.h"
#include "core/boot/ConfigurationManager.h"
#include "ui/menus/CallbackContainer.h"
#include "ui/menus/ExtrasMenu.h"
#include "ui/menus/MainMenu.h"
#include "ui/menus/MenuWidgets.h"
#include "ui/menus/SettingsMenus.h"

namespace {

// Loads parts of menu pages from JSON, works them by direct calls or a feigned cancel press, and
// checks what is lit, called or tinted. Dots makes numbered images and Entries the references to
// them, so both need the same count and the same ids. Lit turns the colours of those images into a
// string like "xx.", one sign for each image.
struct MenuWidgets : InputTest {
  static std::string Dots(int count, const std::string& ids) {
    std::string dots;
    for (int i = 1; i <= count; ++i) {
      std::string n = std::to_string(i);
      dots += (i > 1 ? "," : "") + std::string(R"({"name": ")") + ids + n + R"(", "id": ")" + ids + n + R"(", "components": [{"type": "RectTransform"}, {"type": "Image"}]})";
    }
    return dots;
  }
  static std::string Entries(int count, const std::string& ids) {
    std::string entries;
    for (int i = 1; i <= count; ++i) entries += (i > 1 ? ", \"#" : "\"#") + ids + std::to_string(i) + "\"";
    return "\"Entries\": [" + entries + "]";
  }
  static std::string Lit(const char* ids, const Color& lit) {
    std::string seen;
    // Counts up from 1 until a name is not found, so a gap in the numbers would hide the images
    // after it.
    for (int i = 1; SceneObject* dot = World::FindByName(ids + std::to_string(i)); ++i) seen += dot->GetComponent<Image>()->color == lit ? 'x' : '.';
    return seen;
  }
};

}  // namespace

TEST_F(MenuWidgets, ASettingStopsAtItsEndsAndAPictureGoesRound) {
  // The brightness page names no colour itself; its red comes from the PauseMenu above it, which
  // is disabled and serves only as the holder of that colour.
  Load(R"([{"components": [{"type": "Canvas"}, {"type": "PauseMenu", "enabled": false, "ActivatedColor": [1, 0, 0]}], "children": [
            {"name": "Bright", "components": [{"type": "BrightnessMenu", )" + Entries(10, "b") + R"(}], "children": [)" + Dots(10, "b") + R"(]}]},
          {"name": "Gallery", "components": [{"type": "GalleryMenu", "ActivatedColor": [1, 0, 0], )" + Entries(3, "g") + R"(}], "children": [)" + Dots(3, "g") + "]}]");
  const Color red{1, 0, 0};
  auto& settings = *MainManager::ConfigurationManager();
  // Ten entries run from -1 to 1, so 0 falls on 5.5 counted from 1, and rounding to even makes it
  // 6.
  EXPECT_EQ(Lit("b", red), "xxxxxx....");   // a neutral picture lies between two entries: the even one
  auto& bright = *World::Find<BrightnessMenu>();
  // Four steps reach the tenth entry from the sixth; the other five must change nothing.
  for (int i = 0; i < 9; ++i) bright.IncreaseEntry();
  EXPECT_EQ(settings.Brightness(), 1);
  for (int i = 0; i < 20; ++i) bright.DecreaseEntry();
  EXPECT_EQ(settings.Brightness(), -1);
  EXPECT_EQ(Lit("b", red), "x.........");
  auto& gallery = *World::Find<GalleryMenu>();
  EXPECT_EQ(Lit("g", red), "x..");
  gallery.DecreaseEntry();
  // A setting lights all entries up to its value, a gallery just the present one, and one step
  // back from the first leads to the last.
  EXPECT_EQ(Lit("g", red), "..x");
  gallery.IncreaseEntry();
  EXPECT_EQ(Lit("g", red), "x..");
  settings.SetBrightness(7);                 // out of all bounds
  // The page reads the setting when it becomes active, so it is switched off and on to see the new
  // value, which lights no more than all ten.
  bright.Object().SetActive(false);
  bright.Object().SetActive(true);
  EXPECT_EQ(Lit("b", red), "xxxxxxxxxx");
}

TEST_F(MenuWidgets, ACancelThatWasThereBeforeItsPageClosesNothing) {
  Load(R"([{"name": "Called", "id": "called", "active": false}, {"name": "Pages", "children": [{"name": "Page", "active": false, "components": [{"type": "CallbackOnJustPressed",
             "m_InputType": "Cancel", "m_WaitForSelected": false,
             "m_Callback": {"calls": [{"target": "#called", "operation": "SetActive", "argument": true}]}}]}]}])");
  // The object exists from the beginning but is inactive, and FindByName does not find it until
  // the callback has made it active.
  auto isCalled = [] { return World::FindByName("Called") != nullptr; };
  // Pressed before the page is there: the page must not take this press for its own.
  input->SetCancelPress(true);
  World::FindByName("Pages")->Children()[0]->SetActive(true);
  Frame(3);
  EXPECT_FALSE(isCalled());
  // The same press, made while the page is open, does count.
  input->SetCancelPress(true);
  Frame(3);
  EXPECT_TRUE(isCalled());
}

TEST_F(MenuWidgets, ANewGameAsksOnlyWhoHasOne) {
  Load(R"([{"name": "Ask", "id": "ask", "active": false}, {"name": "Begin", "id": "begin", "active": false},
           {"components": [{"type": "NewGameCallbackContainer",
             "m_Callback": {"calls": [{"target": "#ask", "operation": "SetActive", "argument": true}]},
             "m_NoSaveGameEvent": {"calls": [{"target": "#begin", "operation": "SetActive", "argument": true}]}}]}])");
  // Called through the base type, but the new game container decides which event is meant: with no
  // saved game it is m_NoSaveGameEvent, and the question is left out.
  World::Find<CallbackContainer>()->InvokeEvent();
  EXPECT_TRUE(World::FindByName("Begin"));
  EXPECT_FALSE(World::FindByName("Ask"));
}

TEST_F(MenuWidgets, AMultiGraphicsButtonTintsWhatLiesBesideIt) {
  // The button has no image of its own; what it tints is the image next to it under the same
  // parent.
  Load(R"([{"components": [{"type": "Canvas"}], "children": [{"components": [{"type": "RectTransform"}, {"type": "Image"}], "children": [
            {"name": "Button", "components": [{"type": "RectTransform"}, {"type": "MultiGraphicsButton",
               "colors": {"highlighted": [0.5, 0, 0], "multiplier": 2, "fadeDuration": 0.1}}]},
            {"name": "Beside", "components": [{"type": "RectTransform"}, {"type": "Image"}]}]}]}])");
  const Graphic& beside = *World::FindByName("Beside")->GetComponent<Graphic>();
  // Unchosen, the colour is white times the multiplier of 2, in the alpha too.
  EXPECT_EQ(beside.ShownColor(), Color(2, 2, 2, 2));
  World::FindByName("Button")->GetComponent<Button>()->Select();
  Clock::Hold pause;
  // The tint's 0.1 seconds have to pass although the clock is held, as it is while a menu is open
  // over the game.
  pause.Take();
  Wait(0.2f);
  pause.Release();
  // Highlighted red is 0.5 times 2, and the alpha of 1 that the JSON leaves out becomes 2.
  EXPECT_EQ(beside.ShownColor(), Color(1, 0, 0, 2));
}
