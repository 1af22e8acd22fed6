/*
 * Holds the player's settings and passes them on to those who act on them: brightness to the
 * picture, volume to the sound, keys to the input manager. While enabled it listens for its
 * section of the save game. Loading and resetting go through the same setters as a change by the
 * player, so they take effect at once.
 */
#include "core/boot/ConfigurationManager.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "presentation/PostFX.h"
#include "save/SaveGameManager.h"

namespace Talvo {

FIELDS(ConfigurationManager);

void ConfigurationManager::SetBrightness(float brightness) {
  // NaN and infinity are dropped and the old value stays; finite values are not clamped here.
  if (!std::isfinite(brightness)) return;
  m_Brightness = brightness;
  if (PostFX* picture = MainManager::PostFX()) picture->SetBrightness(brightness);
}

void ConfigurationManager::SetVolume(float volume) {
  if (!std::isfinite(volume)) return;
  m_Volume = volume;
  if (AudioManager* audio = MainManager::AudioManager())
    audio->SetRTPCValue(SoundIds::GAME_PARAMETERS::MASTER_VOLUME, volume);
}

void ConfigurationManager::ResetKeyboardConfiguration() {
  // A fresh object carries the initial keys of the class, so the defaults are written down in one
  // place.
  const ConfigurationManager defaults;
  for (Key ConfigurationManager::*key : {&ConfigurationManager::UpKey, &ConfigurationManager::DownKey,
                                         &ConfigurationManager::LeftKey, &ConfigurationManager::RightKey,
                                         &ConfigurationManager::JumpKey, &ConfigurationManager::HeavyKey,
                                         &ConfigurationManager::SingKey})
    this->*key = defaults.*key;
  if (CustomInputManager* input = MainManager::InputManager()) input->UpdateKeysFromConfigurationManager();
}

// --- the save game -----------------------------------------------------------------------------------------------

void ConfigurationManager::OnEnable() {
  if (SaveGameManager* save = MainManager::SaveGameManager())
    save->RegisterSaveGameListener(SectionType::Config, *this, false);
}

void ConfigurationManager::OnStart() {   // before the player sees or hears anything
  SaveGameManager* save = MainManager::SaveGameManager();
  if (save && save->HasValidConfiguration()) save->LoadConfiguration();
}

void ConfigurationManager::OnDisable() {
  if (SaveGameManager* save = MainManager::SaveGameManager())
    save->UnregisterSaveGameListener(SectionType::Config, *this, false);
}

void ConfigurationManager::ListSaved(SavedFields& saved) {
  // Read into copies first, because writing straight to the fields would leave the picture and the
  // sound as they were. When saving, the copies are written out and the setters are not called.
  float brightness = m_Brightness, volume = m_Volume;
  saved("Brightness", brightness);
  saved("PadVibration", PadVibration);
  saved("Volume", volume);
  saved("UpKey", UpKey);
  saved("DownKey", DownKey);
  saved("LeftKey", LeftKey);
  saved("RightKey", RightKey);
  saved("JumpKey", JumpKey);
  saved("HeavyKey", HeavyKey);
  saved("SingKey", SingKey);
  if (!saved.IsReading()) return;
  SetBrightness(brightness);
  SetVolume(volume);
}

void ConfigurationManager::DeserializeSection(SectionType section, Json& sectionJSON) {
  ResetSection(section);   // an older save does not know all of them
  Json defaults = Json::Object();
  // Straight after the reset, this writes out a complete set of defaults, and the loop fills the
  // gaps of the save from it. A save without SingKey thus gets 'l'.
  SerializeSection(section, defaults);
  for (const auto& [key, value] : defaults.Pairs())
    if (!sectionJSON.Find(key)) sectionJSON.Set(key, value);
  ComponentSaveGameListener::DeserializeSection(section, sectionJSON);
  // The reset has already passed on the default keys; this passes on the loaded ones.
  if (CustomInputManager* input = MainManager::InputManager()) input->UpdateKeysFromConfigurationManager();
}

void ConfigurationManager::ResetSection(SectionType) {
  SetBrightness(0);
  SetVolume(1);
  PadVibration = true;
  ResetKeyboardConfiguration();
}

}  // namespace Talvo
