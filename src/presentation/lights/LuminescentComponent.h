#pragma once
// Something that lights up while the girl is near.

#include "audio/AudioEventRef.h"
#include "core/Colors.h"
#include "core/time/Timer.h"
#include "platform/drawing/Renderer.h"
#include "platform/math/Curve.h"
#include "presentation/lights/TimerLuminescentComponent.h"

namespace Talvo {

class LuminescentComponent : public Component {
  COMPONENT(LuminescentComponent, Component);

 public:
  struct ColoredObject {
    std::vector<Ref<SpriteRenderer>> Sprites;
    Color OffColor = Colors::Black, OnColor = Colors::DarkGray;
    RECORD(ColoredObject);
  };

  void OnEnter();                        // as if she came
  void OnExit();
  void TurnOnOverride();                 // from now on only others decide
  void TurnOffOverride();

  void OnStart() override;
  void OnUpdate() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 private:
  void Fade(bool inside, float duration);
  void ColorObjects(float progress);

  Curve LightOnCurve, LightOffCurve;     // alpha of what is lit, by progress
  float LightOnTime = 1.5f, LightOffTime = 0.5f;
  std::vector<Ref<SpriteRenderer>> SpritesOn, SpritesOff;
  Ref<TimerLuminescentComponent> m_LuminiscentComponent;   // goes with it
  std::vector<ColoredObject> ObjectsToColor;
  AudioEventRef AudioEvent;
  bool m_OverrideTrigger = false;
  bool m_InsideTrigger = false;
  Timer m_LightTimer;
};

}  // namespace Talvo
