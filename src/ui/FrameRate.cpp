/*
 * Smooths the frame time, turns it into a rate and writes that as two digits in a colour chosen by
 * the rate. The counter does the first two steps, and the display on the same object reads its
 * result. The activator stands apart and keeps the switch.
 */
#include "ui/FrameRate.h"

#include "core/Needed.h"
#include "platform/drawing/Screen.h"
#include "platform/system/Clock.h"

namespace Talvo {

constexpr int HighestShown = 99;
constexpr int HalfRate = 30;

FIELDS(MorvFPSActivator, fpsGO);
FIELDS(MorvFPSCounter);
FIELDS(MorvFPSDisplay::FPSColor, color, minimumFPS, minimumHalfFPS);
FIELDS(MorvFPSDisplay, averageFPSLabel, coloring);

void MorvFPSActivator::OnCreate() {
  if (!BecomeInstance()) return;
  SetActive(fpsGO, false);
  fpsGO = nullptr;
}
void MorvFPSActivator::ToggleCounter(bool show) {
  SetActive(fpsGO, show);
  showingCounter = show;
}

void MorvFPSCounter::OnUpdate() {
  // Moves a tenth of the way to the new frame's time: from 0.02 a frame of 0.03 gives 0.021, which
  // is 48 a second.
  deltaTime += (Clock::UnscaledDelta() - deltaTime) * 0.1f;
  averageFPS = deltaTime > 0 ? RoundToInt(Min(1 / deltaTime, 1e6f)) : HighestShown;
}

void MorvFPSDisplay::OnCreate() { fpsCounter = GetComponent<MorvFPSCounter>(); }

void MorvFPSDisplay::OnUpdate() {
  if (!fpsCounter || !averageFPSLabel) return;
  const int fps = fpsCounter->AverageFPS(), shown = Clamp(fps, 0, HighestShown);
  const char digits[] = {static_cast<char>('0' + shown / 10), static_cast<char>('0' + shown % 10), 0};
  averageFPSLabel->text = digits;
  if (coloring.empty()) return;
  const auto least = Screen::g_TargetFrameRate <= HalfRate ? &FPSColor::minimumHalfFPS : &FPSColor::minimumFPS;
  // Entries have to run from the highest minimum down; below them all, the last colour serves.
  const auto found = std::ranges::find_if(coloring, [&](const FPSColor& entry) { return entry.*least <= fps; });
  averageFPSLabel->color = found != coloring.end() ? found->color : coloring.back().color;
}

}  // namespace Talvo
