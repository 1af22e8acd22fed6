#pragma once
// Brings the colours into the world and takes them away. Which ones the player has is kept by the progression.

#include <array>
#include <memory>
#include <vector>

#include "core/Game.h"
#include "platform/math/Curve.h"
#include "platform/scene/LiveList.h"

namespace platform {
class Material;
}

namespace Talvo {

class BaseColorNotifier;
class ColorGroup;

class ColorManager : public Component {
  COMPONENT(ColorManager, Component);

 public:
  NESTED_ENUM_TABLE(ColorType, None = -1, Red = 0, Blue = 1, Green = 2, Yellow = 3, Lilac = 4, Black = 5, Count = 6);
  // The order in which the story gives them back.
  static constexpr std::array StoryOrder{ColorType::Red,    ColorType::Green, ColorType::Blue,
                                         ColorType::Yellow, ColorType::Lilac, ColorType::Black};

  void QuickUnlockColor(ColorType color) { SetColor(color, true); }
  void QuickLockColor(ColorType color) { SetColor(color, false); }
  void DiscoverColor(ColorType color, const Vector3&) { QuickUnlockColor(color); }

  void AddColorGroup(ColorGroup& group) { Add(m_coloredObjects, group); }   // one of no colour is left out
  void RemoveColorGroup(ColorGroup& group) { Remove(m_coloredObjects, group); }

  // Those that follow only the newest colour.
  void AddExclusiveColorGroup(ColorGroup& group) { Add(m_exclusiveColoredObjects, group); }
  void RemoveExclusiveColorGroup(ColorGroup& group) { Remove(m_exclusiveColoredObjects, group); }
  void UpdateExclusiveColorGroups();

  void AddObjectToNotify(BaseColorNotifier& object);
  void RemoveObjectToNotify(BaseColorNotifier& object);

  Curve m_dissolveCurve{{0, 0}, {1, 1}};   // of the dissolve effects that have none of their own

 private:
  static constexpr int kNumColors = static_cast<int>(ColorType::Count);
  using Groups = std::array<LiveList<Ref<ColorGroup>>, kNumColors>;
  static void Add(Groups& groups, ColorGroup& group);
  static void Remove(Groups& groups, ColorGroup& group);
  void SetColor(ColorType color, bool unlock);

  std::vector<std::shared_ptr<Material>> m_greenMaterials;   // their colour correction ends with the green
  Groups m_coloredObjects, m_exclusiveColoredObjects;
  LiveList<Ref<BaseColorNotifier>> m_objectsToNotify;
};

}  // namespace Talvo
