#pragma once
// The colours that the world has lost are grey in the picture. Around its source one can be seen again, and when the girl
// reaches that, it spreads over everything.

#include <array>

#include "core/time/Timer.h"
#include "platform/drawing/Painter.h"
#include "save/progress/BaseColorNotifier.h"

namespace Talvo {

// Where a colour has outlasted the others.
class ColorSource : public Component {
  COMPONENT(ColorSource, Component);

 public:
  ColorManager::ColorType Kind() const { return m_Color; }
  void OnEnable() override;
  void OnDisable() override;

 private:
  ColorManager::ColorType m_Color = ColorManager::ColorType::None;
};

class MissingColors : public BaseColorNotifier, public CameraEffect {
  COMPONENT(MissingColors, BaseColorNotifier);

 public:
  static constexpr int StepOrder = 10;   // after the girl

  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;
  void OnColorLocked(ColorManager::ColorType color) override;
  void OnColorUnlocked(ColorManager::ColorType color) override;
  void OnCameraRendered(Painter& painter) override;

 private:
  // How much of each colour is left when some of them are missing.
  using Flags = std::array<bool, static_cast<std::size_t>(ColorManager::ColorType::Count)>;
  static std::shared_ptr<Texture> Without(const Flags& missing);
  void Refresh();
  void LookForSource();
  void ShowAround(ColorManager::ColorType color, const Vector3& place);

  float m_SpreadDuration = 8;
  float m_SourceReach = 5, m_SpreadReach = 90;
  Color m_Pale{0.93f, 0.9f, 0.85f, 0.13f};   // lies over everything until black gives the world its depth

  Flags m_Missing{};
  std::shared_ptr<Texture> m_Left;             // everywhere
  std::shared_ptr<Texture> m_LeftAhead;        // where the near colour has not come yet
  ColorManager::ColorType m_Near = ColorManager::ColorType::None;   // seen around its origin, or spreading from there
  Vector3 m_Origin;
  Timer m_Spreading;
};

}  // namespace Talvo
