#pragma once
// Shows how many frames a second the game draws.

#include <vector>

#include "core/SingleInstance.h"
#include "platform/ui/Graphic.h"

namespace Talvo {

// Owns the switch. The counter itself is off from the beginning, and stays off: it is forgotten.
class MorvFPSActivator : public Component, public SingleInstance<MorvFPSActivator> {
  COMPONENT(MorvFPSActivator, Component);

 public:
  void ToggleCounter(bool show);
  bool IsShowingCounter() const { return showingCounter; }
  void OnCreate() override;

 private:
  Ref<SceneObject> fpsGO;
  bool showingCounter = false;
};

class MorvFPSCounter : public Component {
  COMPONENT(MorvFPSCounter, Component);

 public:
  int AverageFPS() const { return averageFPS; }
  void OnUpdate() override;

 private:
  int averageFPS = 0;
  float deltaTime = 0;                       // smoothed, seconds
};

class MorvFPSDisplay : public Component {
  COMPONENT(MorvFPSDisplay, Component);

 public:
  struct FPSColor {
    Color color;
    int minimumFPS = 0, minimumHalfFPS = 0;  // the second one where the game aims at half of the display's pace
    RECORD(FPSColor);
  };

  void OnCreate() override;
  void OnUpdate() override;

 private:
  Ref<Text> averageFPSLabel;
  std::vector<FPSColor> coloring;            // the first that is reached counts
  Ref<MorvFPSCounter> fpsCounter;
};

}  // namespace Talvo
