#pragma once
// Which areas of the level the girl is inside, and the colours that they and the story tint her with. Areas register as
// she enters them.

#include <memory>
#include <vector>

#include "character/AreaList.h"
#include "core/time/Timer.h"

namespace platform {
class SpriteRenderer;
}

namespace Talvo {

class CharacterController2D;
class CharacterParticles;
class FlapArea;
class GravityLine;
class IgnoreWaterArea;
class IgnoreWindArea;
class MainCharacterContextFSM;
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
  void BlendToCurrentTint();
  void ShowTint();
  void UpdateGravityLine();

  std::shared_ptr<TintSettings> m_DefaultTintSettings = std::make_shared<TintSettings>();
  std::vector<std::shared_ptr<TintSettings>> m_TintSettings;   // the current one last
  BlendColor m_TintBlender;
  AreaList<WaterArea> m_WaterTriggered;
  AreaList<IgnoreWaterArea> m_IgnoreWaterTriggered;
  AreaList<FlapArea> m_AvailableLightnessFlap;
  AreaList<WindArea> m_WindTriggered;
  AreaList<IgnoreWindArea> m_IgnoreWindTriggered;
  Ref<GravityLine> m_GravityLine;
  bool m_CurrentIsInversed = false;                // as last seen
  Ref<SpriteRenderer> m_Sprite;
  Ref<MainCharacterContextFSM> m_ContextFSM;
  Ref<CharacterController2D> m_Controller;
  Ref<CharacterParticles> m_Particles;
};

}  // namespace Talvo
