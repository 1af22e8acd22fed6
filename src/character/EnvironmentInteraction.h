#pragma once
// Which areas of the level the girl is inside, and the colours that they and the story tint her with. Areas register as
// she enters them.

#include <memory>
#include <vector>

#include "core/Timer.h"

namespace Talvo {

class CharacterComponent;
class CharacterTrigger;
class FlapArea;
class GravityLine;
class IgnoreWaterArea;
class IgnoreWindArea;
class WaterArea;
class WindArea;

struct TintSettings {
  int Priority = 50;               // the lowest wins, the newest among equals
  Color Tint = Color::White;
  float BlendTime = 1;             // seconds toward this tint
  RECORD(TintSettings);
};

class EnvironmentInteraction : public Component {
  COMPONENT(EnvironmentInteraction, Component);

 public:
  static constexpr int StepOrder = 20;   // after the girl has moved

  // --- water
  void EnterWater(WaterArea& area);
  void LeaveWater(WaterArea& area);
  void EnterIgnoreWater(IgnoreWaterArea& area);
  void LeaveIgnoreWater(IgnoreWaterArea& area);
  bool IsInWater() const { return NumTriggeredWaters() > 0; }
  bool IsInIgnoreWater() const;
  WaterArea* TriggeredWater() const;               // the one entered last
  int NumTriggeredWaters() const;

  // --- places to flap
  void EnterLightnessFlap(FlapArea& area);
  void LeaveLightnessFlap(FlapArea& area);
  bool IsInLightnessFlap() const { return AvailableLightnessFlap() != nullptr; }
  FlapArea* AvailableLightnessFlap() const;        // the one entered first

  // --- wind
  void EnterWind(WindArea& area);
  void LeaveWind(WindArea& area);
  void EnterIgnoreWind(IgnoreWindArea& area);
  void LeaveIgnoreWind(IgnoreWindArea& area);
  WindArea* TriggeredWind() const;                 // the first one that blows
  bool IsInWind() const;
  bool IsInHorizontalWind() const;
  bool IsInVerticalWind() const { return IsInWind() && !IsInHorizontalWind(); }
  bool IsInIgnoreWind() const;
  bool IsOnlyInIgnoreWindWithActiveTime() const;

  // --- gravity
  void RegisterGravityLine(GravityLine& line);
  void UnregisterGravityLine(GravityLine& line);
  void TriggerGravityChange();

  // --- tints: records are shared with whoever activates them
  void ActivateTint(std::shared_ptr<TintSettings> tint);
  void DeactivateTint(const std::shared_ptr<TintSettings>& tint);
  const TintSettings& GetCurrentTintSettings() const { return *m_TintSettings.back(); }
  Color GetCurrentTintColor() const;
  void ResetTint();

  void OnCreate() override;
  void OnUpdate() override;
  void OnDisable() override;                       // leaves every area

 private:
  template <class T>
  using Areas = std::vector<Ref<T>>;
  void BlendToCurrentTint();
  void UpdateGravityLine();

  std::shared_ptr<TintSettings> m_DefaultTintSettings = std::make_shared<TintSettings>();
  std::vector<std::shared_ptr<TintSettings>> m_TintSettings;   // the current one last
  BlendColor m_TintBlender;
  Areas<WaterArea> m_WaterTriggered;
  Areas<IgnoreWaterArea> m_IgnoreWaterTriggered;
  Areas<FlapArea> m_AvailableLightnessFlap;
  Areas<WindArea> m_WindTriggered;
  Areas<IgnoreWindArea> m_IgnoreWindTriggered;
  Ref<GravityLine> m_GravityLine;
  bool m_CurrentIsInversed = false;
};

}  // namespace Talvo
