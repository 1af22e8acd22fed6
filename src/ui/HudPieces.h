#pragma once
// Small things on the glass that nothing else of the game knows.

#include "core/Game.h"
#include "platform/scene/Routine.h"
#include "platform/ui/Button.h"

namespace Talvo {

// Counts down in the world: 3, 2, 1.
class TextCountdown : public Component {
  COMPONENT(TextCountdown, Component);

 public:
  void StartCountdown(float seconds);
  void StopCountdown();
  void OnStart() override;
  void OnUpdate() override;

 private:
  int startAt = 3;
  Ref<TextRenderer> textMesh;
  bool countingDown = false;
  float countdownTime = 0;                 // seconds for all steps
  float startCountdowntime = 0;            // of the last step
  int countdownValue = 0;
};

// A switch whose knob slides. It keeps no setting.
class iCloudDialog : public Component {
  COMPONENT(iCloudDialog, Component);

 public:
  void SetVisible(bool on);                // at once
  void EnableCloud();
  void DisableCloud();
  void OnCreate() override;
  void OnEnable() override;

 private:
  Routine Slide(bool on);
  void PlaceKnob(Vector2 position);

  Ref<Image> panelOn, panelOff, panelTrans, knob;
  Ref<Button> button;
};

}  // namespace Talvo
