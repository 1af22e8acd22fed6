// What levels do with wind beside letting it blow.

#include "character/contexts/CharacterContextSettings.h"
#include "core/triggers/ActivableComponent.h"
#include "world/wind/WindArea.h"

namespace Talvo {

// Turns a wind round at the start, and its picture with it.
class WindSwitcher : public ActivableComponent {
  COMPONENT(WindSwitcher, ActivableComponent);

 public:
  void OnStart() override {
    if (visualObjectToMirror) visualObjectToMirror->SetLocalScale({-1, 1, 1});
    if (windToMirror) windToMirror->SwitchWindDirection();
  }

 private:
  Ref<SceneObject> visualObjectToMirror;
  Ref<WindArea> windToMirror;
};
FIELDS(WindSwitcher, visualObjectToMirror, windToMirror);

// For how long she can walk against the wind.
class WindTimeChanger : public Component {
  COMPONENT(WindTimeChanger, Component);

 public:
  void SetMoveForwardDuration(float time) {
    if (mainCharacter) mainCharacter->Agility.GroundWind.MoveForwardDuration = time;
  }
  void ResetMoveForwardDuration() { SetMoveForwardDuration(previousMoveForwardDuration); }

  void OnStart() override {
    mainCharacter = World::Find<CharacterContextSettings>();
    if (mainCharacter) previousMoveForwardDuration = mainCharacter->Agility.GroundWind.MoveForwardDuration;
  }
  void OnDestroy() override { ResetMoveForwardDuration(); }

 private:
  Ref<CharacterContextSettings> mainCharacter;
  float previousMoveForwardDuration = 0;
};
FIELDS(WindTimeChanger);
OPERATIONS(WindTimeChanger, SetMoveForwardDuration, ResetMoveForwardDuration);

// Wind that comes and goes by the clock, with a warning before.
class WindToggler : public Component {
  COMPONENT(WindToggler, Component);

 public:
  void OnStart() override { ToggleWindOff(); }

 private:
  static void SetActive(const std::vector<Ref<SceneObject>>& objects, bool active) {
    for (SceneObject* object : objects)
      if (object) object->SetActive(active);
  }
  void ToggleWindOff() {
    SetActive(ojectsToToggle, false);
    SetActive(warningsToToggle, false);
    World::Delay(*this, warningTime, [this] { ToggleWarningsOn(); });
    World::Delay(*this, noWindTime, [this] { ToggleWindOn(); });
  }
  void ToggleWarningsOn() { SetActive(warningsToToggle, true); }
  void ToggleWindOn() {
    SetActive(ojectsToToggle, true);
    World::Delay(*this, windTime, [this] { ToggleWindOff(); });
  }

  std::vector<Ref<SceneObject>> ojectsToToggle, warningsToToggle;
  float windTime = 5, noWindTime = 7, warningTime = 2;   // seconds; the warning comes within the calm
};
FIELDS(WindToggler, ojectsToToggle, warningsToToggle, windTime, noWindTime, warningTime);

}  // namespace Talvo
