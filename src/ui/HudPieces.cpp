/*
 * Small HUD components that keep no settings. The display-dependent ones act a single time, in
 * OnStart or OnCreate, and then leave their rectangle alone. The countdown is polled:
 * StartCountdown stores the timing and OnUpdate advances the number until it stops itself. The
 * cloud switch can jump to a state through SetVisible or slide there in a routine, which finishes
 * by calling SetVisible, so both ways end in the same arrangement of panels.
 */
#include "ui/HudPieces.h"

#include "core/Needed.h"
#include "core/device/MorvDeviceUtils.h"
#include "platform/system/Clock.h"

namespace Talvo {

FIELDS(TextCountdown, startAt);
FIELDS(iCloudDialog, panelOn, panelOff, panelTrans, knob, button);
OPERATIONS(iCloudDialog, SetVisible, EnableCloud, DisableCloud);

// --- places that depend on the display -----------------------------------------------------------------------------------

// Moves its rectangle on displays of one shape.
class MovedOnSomeDisplays : public Component {
  COMPONENT(MovedOnSomeDisplays, Component);

 public:
  void OnStart() override {
    auto* rect = GetComponent<RectTransform>();
    // The offset is added to the position from the level data, so it is relative and not a place
    // on the screen.
    if (rect && IsMoved()) rect->anchoredPosition += Vector2(moveHorizontal, moveVertical);
  }

 protected:
  virtual bool IsMoved() const = 0;

 private:
  float moveHorizontal = 0, moveVertical = 0;
  // Nothing reads these.
  Ref<RectTransform> rectTransform;
};
FIELDS(MovedOnSomeDisplays, moveHorizontal, moveVertical, rectTransform);

class MorvMoveRectTransformIfPad : public MovedOnSomeDisplays {
  COMPONENT(MorvMoveRectTransformIfPad, MovedOnSomeDisplays);
  bool IsMoved() const override { return MorvDeviceUtils::IsPad(); }
};
FIELDS(MorvMoveRectTransformIfPad);

class MorvMoveRectTransformIfWide : public MovedOnSomeDisplays {
  COMPONENT(MorvMoveRectTransformIfWide, MovedOnSomeDisplays);
  bool IsMoved() const override { return MorvDeviceUtils::IsWide(); }
};
FIELDS(MorvMoveRectTransformIfWide);

class MorvScaleToAspect : public Component {
  COMPONENT(MorvScaleToAspect, Component);

 public:
  void OnCreate() override { Object().SetLocalScale({1920, 1080, Object().LocalScale().z}); }
};
FIELDS(MorvScaleToAspect);

// --- countdown -----------------------------------------------------------------------------------------------------------

void TextCountdown::OnStart() {
  textMesh = GetComponent<TextRenderer>();
  // A countdown that was started before OnStart keeps its text.
  if (textMesh && !countingDown) textMesh->text = " ";
}

void TextCountdown::StartCountdown(float seconds) {
  countdownTime = seconds;
  // With startAt at zero or below the countdown stays off, which also keeps OnUpdate from dividing
  // by zero.
  countingDown = startAt > 0;
  startCountdowntime = Clock::Time();
  countdownValue = startAt;
}
void TextCountdown::StopCountdown() {
  countingDown = false;
  if (textMesh) textMesh->text = " ";
}

void TextCountdown::OnUpdate() {
  if (!countingDown || !textMesh) return;
  textMesh->text = std::to_string(countdownValue);
  // Each number gets an equal share of the time: 6 seconds with startAt 3 give 2 seconds per
  // number.
  if (Clock::Time() - startCountdowntime < countdownTime / static_cast<float>(startAt)) return;
  startCountdowntime = Clock::Time();
  // Zero is not shown, because reaching it blanks the text in the same frame.
  if (--countdownValue <= 0) StopCountdown();
}

// --- the cloud's switch ----------------------------------------------------------------------------------------------------

constexpr Vector2 on_position{-453.26f, 3}, off_position{-359.31f, 3};
constexpr int FRAMES = 15;                 // from one to the other

void iCloudDialog::OnCreate() { Object().SetActive(false); }
void iCloudDialog::OnEnable() { SetActive(button, false); }

void iCloudDialog::PlaceKnob(Vector2 position) {
  if (auto* rect = knob ? knob->GetComponent<RectTransform>() : nullptr) rect->anchoredPosition = position;
}

void iCloudDialog::SetVisible(bool on) {
  SetActive(panelOn, on);
  SetActive(panelOff, !on);
  SetActive(panelTrans, false);
  PlaceKnob(on ? on_position : off_position);
  // At rest the knob is hidden and one of the two panels stands for the state; the knob shows only
  // during a slide.
  SetActive(knob, false);
}

void iCloudDialog::EnableCloud() { StartRoutine(*this, Slide(true)); }
void iCloudDialog::DisableCloud() { StartRoutine(*this, Slide(false)); }

Routine iCloudDialog::Slide(bool on) {
  SetActive(panelOn, false);
  SetActive(panelOff, false);
  SetActive(panelTrans, true);
  SetActive(knob, true);
  const Vector2 from = on ? off_position : on_position, to = on ? on_position : off_position;
  // Starting at 1 makes the first frame move already, by 93.95 / 15 or about 6.26 units, and the
  // last one land exactly on the target.
  for (int i = 1; i <= FRAMES; ++i) {
    PlaceKnob(Lerp(from, to, static_cast<float>(i) / FRAMES));
    co_await NextFrame();
  }
  SetVisible(on);
}

class ios_iCloudPrompt : public Component {
  COMPONENT(ios_iCloudPrompt, Component);
};
FIELDS(ios_iCloudPrompt);

}  // namespace Talvo
