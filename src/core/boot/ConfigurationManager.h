#pragma once
// The player's settings, kept in the Config section of the save game.

#include "platform/input/Input.h"
#include "save/ComponentSaveGameListener.h"

namespace Talvo {

class ConfigurationManager : public ComponentSaveGameListener {
  COMPONENT(ConfigurationManager, ComponentSaveGameListener);

 public:
  // These two change the picture and the sound at once.
  float Brightness() const { return m_Brightness; }   // 0 is neutral; the picture knows -1..1
  void SetBrightness(float brightness);
  float Volume() const { return m_Volume; }           // 0..1
  void SetVolume(float volume);

  bool PadVibration = true;

  // The keyboard follows with CustomInputManager::UpdateKeysFromConfigurationManager.
  Key UpKey = Key{'w'}, DownKey = Key{'s'}, LeftKey = Key{'a'}, RightKey = Key{'d'};
  Key JumpKey = Key::Space, HeavyKey = Key{'k'}, SingKey = Key{'l'};
  void ResetKeyboardConfiguration();

  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;
  void DeserializeSection(SectionType section, Json& sectionJSON) override;
  void ResetSection(SectionType section) override;

 protected:
  void ListSaved(SavedFields& saved) override;

 private:
  float m_Brightness = 0;
  float m_Volume = 1;
};

}  // namespace Talvo
