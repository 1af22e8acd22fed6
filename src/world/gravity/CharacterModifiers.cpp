// Areas that retune how the girl moves under water. What they set stays until another one sets it again.

#include "character/CharacterComponent.h"
#include "character/contexts/CharacterContextSettings.h"
#include "core/boot/MainManager.h"
#include "core/triggers/CharacterTrigger.h"

namespace Talvo {

// How strongly her weight pulls her down.
class HeavyGravityChanger : public CharacterTrigger {
  COMPONENT(HeavyGravityChanger, CharacterTrigger);

 public:
  void OnStart() override {
    characterSettings = World::Find<CharacterContextSettings>();
    if (characterSettings) oldHeavyGravity = characterSettings->Heavy.Swim.DownMinGravity;
  }

 protected:
  void OnEnterTrigger(SceneObject&) override {
    if (characterSettings)
      characterSettings->Heavy.Swim.DownMinGravity = newHeavyGravity != 0 ? newHeavyGravity : oldHeavyGravity;
  }

 private:
  float newHeavyGravity = 0;           // 0: what it was when the area came
  float oldHeavyGravity = 0;
  Ref<CharacterContextSettings> characterSettings;
};
FIELDS(HeavyGravityChanger, newHeavyGravity);

// How fast she dives.
class DiveSpeedChanger : public CharacterTrigger {
  COMPONENT(DiveSpeedChanger, CharacterTrigger);

 public:
  void OnStart() override {
    if (DiveSwimSettings* dive = Settings(); dive && !s_Initial)
      s_Initial = {dive->MaxSpeed, dive->BoostMaxSpeed, dive->InputAcceleration, dive->BoostInputAcceleration};
  }

 protected:
  void OnEnterTrigger(SceneObject&) override {
    Apply({diveMaxSpeed, boostMaxSpeed, diveAcceleration, boostAcceleration});
  }
  void OnExitTrigger(SceneObject&) override {
    if (resetOnExit && s_Initial) Apply(*s_Initial);
  }

 private:
  struct Speeds {
    float max, boostMax, acceleration, boostAcceleration;
  };
  static DiveSwimSettings* Settings() {
    CharacterComponent* girl = MainManager::MainCharacter();
    auto* settings = girl ? girl->GetComponent<CharacterContextSettings>() : nullptr;
    return settings ? &settings->Dive.Swim : nullptr;
  }
  static void Apply(const Speeds& speeds) {
    DiveSwimSettings* dive = Settings();
    if (!dive) return;
    dive->MaxSpeed = speeds.max;
    dive->BoostMaxSpeed = speeds.boostMax;
    dive->InputAcceleration = speeds.acceleration;
    dive->BoostInputAcceleration = speeds.boostAcceleration;
  }

  bool resetOnExit = false;
  float diveMaxSpeed = 25, boostMaxSpeed = 20;           // units per second
  float diveAcceleration = 35, boostAcceleration = 20;
  static inline std::optional<Speeds> s_Initial;         // found by the first one; all go back to it
};
FIELDS(DiveSpeedChanger, resetOnExit, diveMaxSpeed, boostMaxSpeed, diveAcceleration, boostAcceleration);

}  // namespace Talvo
