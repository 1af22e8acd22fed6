/*
 * Shows the keys of the game's actions and lets the player replace them. Rows links each button to
 * its label, binding and setting, so one loop serves them all. StartRemapping begins a capture and
 * rests the input maps, and OnUpdate feeds the capture and handles its result.
 * UpdateAfterKeyMapping then fills gaps, stores the keys and refreshes the labels, while the menu
 * gets its input map back only once the captured key is up.
 */
#include "ui/menus/KeyboardMenu.h"

#include "core/Needed.h"
#include "core/boot/ConfigurationManager.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/system/Clock.h"
#include "ui/menus/PauseMenu.h"

namespace Talvo {

using InputMaps = CustomInputManager::InputMaps;

FIELDS(KeyboardMenu, AgilityMenuEntry, HeavyMenuEntry, SingMenuEntry, UpButton, DownButton, LeftButton, RightButton,
       JumpButton, HeavyButton, SingButton, UpText, DownText, LeftText, RightText, JumpText, HeavyText, SingText);
OPERATIONS(KeyboardMenu, RemapSelected, ResetKeyboardMappingToDefaults);
FIELDS(ResetKeyboardMappingMenu);

// The sign tells apart two rows on one binding: up and down both use MoveVertical.
struct KeyboardMenu::Row {
  Ref<Button> KeyboardMenu::*button;
  Ref<Text> KeyboardMenu::*text;
  int binding;
  AxisSign sign;
  Key ConfigurationManager::*setting;
};

// Glide and dive have no row of their own; they follow the key of jump.
constexpr int JumpBinding = 2, GlideBinding = 3, HeavyBinding = 4, DiveBinding = 17, SingBinding = 18;

const std::array<KeyboardMenu::Row, 7> KeyboardMenu::Rows{{
    {&KeyboardMenu::UpButton, &KeyboardMenu::UpText, CustomInputManager::MoveVertical, AxisSign::Positive, &ConfigurationManager::UpKey},
    {&KeyboardMenu::DownButton, &KeyboardMenu::DownText, CustomInputManager::MoveVertical, AxisSign::Negative, &ConfigurationManager::DownKey},
    {&KeyboardMenu::LeftButton, &KeyboardMenu::LeftText, CustomInputManager::MoveHorizontal, AxisSign::Negative, &ConfigurationManager::LeftKey},
    {&KeyboardMenu::RightButton, &KeyboardMenu::RightText, CustomInputManager::MoveHorizontal, AxisSign::Positive, &ConfigurationManager::RightKey},
    {&KeyboardMenu::JumpButton, &KeyboardMenu::JumpText, JumpBinding, AxisSign::Positive, &ConfigurationManager::JumpKey},
    {&KeyboardMenu::HeavyButton, &KeyboardMenu::HeavyText, HeavyBinding, AxisSign::Positive, &ConfigurationManager::HeavyKey},
    {&KeyboardMenu::SingButton, &KeyboardMenu::SingText, SingBinding, AxisSign::Positive, &ConfigurationManager::SingKey},
}};

// --- the page --------------------------------------------------------------------------------------------------------

void KeyboardMenu::OnCreate() {
  m_InputMapper.accepts = [](Key key) {
    if (platform::Input::g_PlaysWithPad) return key == Key::Escape;   // its buttons are no keys, and can only give up
    return key != Key::Tab && (key < Key::Keypad0 || key > Key::KeypadEnter);
  };
  UpdateTexts();
}

KeyboardMenu::Keys KeyboardMenu::ConfiguredKeys() {
  Keys keys{};
  // In the order of Rows, so index i means the same action here, in UpdateTexts and in
  // m_PreviousKeys.
  for (std::size_t i = 0; i < keys.size(); ++i) keys[i] = Needed(MainManager::ConfigurationManager()).*Rows[i].setting;
  return keys;
}

void KeyboardMenu::OnEnable() {
  ShowPlanet(false);
  PrepareVisibleElements();
  UpdateTexts();
  m_PreviousKeys = ConfiguredKeys();
}

void KeyboardMenu::OnDisable() {
  // The page can close during a capture or before the captured key is let go. OnUpdate no longer
  // brings the menu's map back then, so it happens here, and the exchange leaves no old key for
  // the next opening.
  const Key held = std::exchange(m_KeyToReleaseAfterMapping, Key::None);
  if (m_InputMapper.IsListening() || held != Key::None) {
    m_InputMapper.Stop();
    Needed(MainManager::InputManager()).SetActiveInputMap(InputMaps::Menu);
  }
  if (MainPauseMenu && m_PreviousKeys != ConfiguredKeys()) MainPauseMenu->SetDirty();
}

void KeyboardMenu::PrepareVisibleElements() {
  const struct {
    SceneObject* entry;
    CharacterPower power;
  } entries[] = {{AgilityMenuEntry, CharacterPower::Agility}, {HeavyMenuEntry, CharacterPower::Heavy}, {SingMenuEntry, CharacterPower::Sing}};
  for (const auto& e : entries)
    SetActive(e.entry, HasPower(e.power));
}

void KeyboardMenu::UpdateTexts() {
  const Keys keys = ConfiguredKeys();
  for (std::size_t i = 0; i < Rows.size(); ++i)
    if (Text* text = this->*Rows[i].text) text->text = CustomInputManager::KeyText(keys[i]);
}

void KeyboardMenu::ResetKeyboardMappingToDefaults() {
  Needed(MainManager::ConfigurationManager()).ResetKeyboardConfiguration();
  UpdateTexts();
  if (MainPauseMenu) MainPauseMenu->SetDirty();
}

// --- a new key -------------------------------------------------------------------------------------------------------

void KeyboardMenu::RemapSelected() {
  SceneObject* selected = EventSystem::Selected();
  if (Button* entry = selected ? selected->GetComponent<Button>() : nullptr) StartRemapping(entry);
}

void KeyboardMenu::StartRemapping(Button* entry) {
  CustomInputManager& input = Needed(MainManager::InputManager());
  for (const Row& row : Rows) {
    // Pressing again on the row that is already listening does not restart its capture.
    if (!entry || this->*row.button != entry || (m_InputMapper.IsListening() && m_Remapped == &row)) continue;
    UpdateTexts();   // another one may have waited
    // Otherwise letting go of the key from the last capture would switch the menu's map on in the
    // middle of this one.
    m_KeyToReleaseAfterMapping = Key::None;
    // Read before the capture can replace it; it is needed for giving up and for filling gaps.
    m_InputMapperPreviousKey = input.GetCurrentAssignedKey(row.binding, row.sign);
    if (!m_InputMapper.Start(InputPlayer::Get().FindKeyboardMap(CustomInputManager::GameplayCategory), row.binding, row.sign)) return;
    m_Remapped = &row;
    input.RestInputMaps();
    if (Text* text = this->*row.text) text->text = std::string("-");
  }
}

void KeyboardMenu::OnUpdate() {
  CustomInputManager& input = Needed(MainManager::InputManager());
  if (input.IsButtonJustPressed(CustomInputManager::UISubmit)) RemapSelected();
  // The menu's map returns only after the key is up, so the press that was captured does not act
  // in the menu as well.
  if (m_KeyToReleaseAfterMapping != Key::None && !platform::Input::KeyDown(m_KeyToReleaseAfterMapping)) {
    m_KeyToReleaseAfterMapping = Key::None;
    input.SetActiveInputMap(InputMaps::Menu);
  }
  if (!m_InputMapper.IsListening()) return;
  // Unscaled time, so the wait can also run out while the game's time stands still.
  switch (m_InputMapper.Update(Clock::UnscaledDelta())) {
    case KeyCapture::Result::Waiting: return;
    case KeyCapture::Result::Bound: {
      const Key key = input.GetCurrentAssignedKey(m_Remapped->binding, m_Remapped->sign);
      m_KeyToReleaseAfterMapping = key;
      // Escape has been bound like any other key by now, so the old one is put back. It still has
      // to be released before the menu listens again.
      if (key == Key::Escape) {   // changed her mind
        input.AssingKeyToAction(m_Remapped->binding, m_Remapped->sign, m_InputMapperPreviousKey);
      } else if (m_Remapped->binding == JumpBinding) {
        for (int binding : {GlideBinding, DiveBinding}) input.AssingKeyToAction(binding, AxisSign::Positive, key);
      }
      break;
    }
    // No key was captured that would have to be let go, so the map returns at once.
    case KeyCapture::Result::TimedOut: input.SetActiveInputMap(InputMaps::Menu);
  }
  UpdateAfterKeyMapping();
}

// Nothing is left without a key: who lost hers gets the one that has become free.
void KeyboardMenu::UpdateAfterKeyMapping() {
  CustomInputManager& input = Needed(MainManager::InputManager());
  // If jump is moved from Space to F and sing loses F by that, sing gets Space. A binding that
  // still has a key is left alone.
  auto fill = [&](int binding, AxisSign sign) {
    if (input.GetCurrentAssignedKey(binding, sign) == Key::None) input.AssingKeyToAction(binding, sign, m_InputMapperPreviousKey);
  };
  for (const Row& row : Rows) fill(row.binding, row.sign);
  for (int binding : {GlideBinding, DiveBinding}) fill(binding, AxisSign::Positive);
  // Only after the gaps are filled, so the settings hold the final keys, and before the labels are
  // refreshed from them.
  for (const Row& row : Rows) Needed(MainManager::ConfigurationManager()).*row.setting = input.GetCurrentAssignedKey(row.binding, row.sign);
  UpdateTexts();
  input.UpdateKeysFromConfigurationManager();
}

}  // namespace Talvo
