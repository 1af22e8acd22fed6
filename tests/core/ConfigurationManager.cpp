/*
 * Checks that the player's settings survive a trip through a Json section, that a reset brings the
 * defaults back, and that unusable numbers are turned away. The fixture boots a scene that holds a
 * MainManager alone and takes the settings from it. The tests hand sections over directly, and
 * read the jump key from the input manager, so a key has to reach the real binding.
 */
#include "core/boot/ConfigurationManager.h"

#include <limits>

#include "DataFolder.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/drawing/Material.h"
#include "presentation/PostFX.h"

using namespace Talvo;

namespace {

class ConfigurationManagerTest : public DataFolderTest {
 protected:
  ConfigurationManagerTest() {
    WriteScene("Boot", R"([{"components": [{"type": "MainManager"}]}])");
    Scenes::Load("Boot");
    settings = MainManager::ConfigurationManager();
  }
  Key BoundJump() const {
    return MainManager::InputManager()->GetCurrentAssignedKey(
        CustomInputManager::GetActionBindingId(CustomInputManager::InputAction::Jump), AxisSign::Positive);
  }
  Ref<ConfigurationManager> settings;
};

}  // namespace

TEST_F(ConfigurationManagerTest, SavedSettingsComeBackAndAResetForgetsThem) {
  settings->SetBrightness(2);   // the picture takes what it can, the setting is kept
  settings->SetVolume(0.25f);
  settings->PadVibration = false;
  settings->JumpKey = Key{'x'};
  Json section = Json::Object();
  settings->SerializeSection(SectionType::Config, section);
  EXPECT_EQ(section.Size(), 10u);

  settings->ResetSection(SectionType::Config);
  EXPECT_EQ(settings->Brightness(), 0);
  EXPECT_EQ(settings->Volume(), 1);
  EXPECT_TRUE(settings->PadVibration);
  EXPECT_EQ(BoundJump(), Key::Space);

  settings->DeserializeSection(SectionType::Config, section);
  EXPECT_EQ(settings->Brightness(), 2);
  EXPECT_EQ(settings->Volume(), 0.25f);
  EXPECT_FALSE(settings->PadVibration);
  EXPECT_EQ(BoundJump(), Key{'x'});

  Json old = Json::Object();   // knows the volume alone
  old.Set("Volume", 0.5f);
  // A key that the section lacks goes to its default, not to what was set before: the vibration
  // was off and the jump on x, and they come back as true and Space.
  settings->DeserializeSection(SectionType::Config, old);
  EXPECT_EQ(settings->Volume(), 0.5f);
  EXPECT_TRUE(settings->PadVibration);
  EXPECT_EQ(BoundJump(), Key::Space);
}

TEST_F(ConfigurationManagerTest, ABrokenFileLeavesPictureAndSoundAsTheyAre) {
  Json section = Json::Object();
  settings->SerializeSection(SectionType::Config, section);
  // The rest of the section is sound, so the two bad numbers alone are refused, and 1 and 0 stay.
  section.Set("Volume", std::numeric_limits<double>::quiet_NaN());
  section.Set("Brightness", std::numeric_limits<double>::infinity());
  settings->DeserializeSection(SectionType::Config, section);
  EXPECT_EQ(settings->Volume(), 1);
  EXPECT_EQ(settings->Brightness(), 0);
}
