/*
 * Applies the locking or unlocking of a colour to everything in the world that depends on it.
 * SetColor writes the progression first, then switches the groups of that colour, the exclusive
 * groups and the notifiers, and last the green materials. That order matters, because
 * UpdateExclusiveColorGroups reads the progression back to find the newest colour. Groups and
 * notifiers enter and leave the lists through the Add and Remove methods.
 */
#include "save/progress/ColorManager.h"

#include "core/boot/MainManager.h"
#include "platform/drawing/Material.h"
#include "save/progress/BaseColorNotifier.h"
#include "save/progress/ColorGroup.h"
#include "save/progress/PlayerProgressionManager.h"

namespace Talvo {

FIELDS(ColorManager, m_greenMaterials, m_dissolveCurve);

namespace {

// The shader's colour correction, which each material has in two versions.
constexpr const char* kCorrectionLevels_On = "CorrectionLevels_On";
constexpr const char* kCorrectionLevels_Off = "CorrectionLevels_Off";
constexpr const char* kCorrectionHSL_On = "CorrectionHSL_On";
constexpr const char* kCorrectionHSL_Off = "CorrectionHSL_Off";

void SetCorrection(Material& material, bool on) {
  // The opposite keyword of each pair goes off first, so that a material does not end with both
  // versions on.
  material.DisableKeyword(on ? kCorrectionLevels_Off : kCorrectionLevels_On);
  material.DisableKeyword(on ? kCorrectionHSL_Off : kCorrectionHSL_On);
  material.EnableKeyword(on ? kCorrectionLevels_On : kCorrectionLevels_Off);
  material.EnableKeyword(on ? kCorrectionHSL_On : kCorrectionHSL_Off);
}

}  // namespace

void ColorManager::SetColor(ColorType color, bool unlock) {
  PlayerProgressionManager* progression = MainManager::PlayerProgression();
  if (unlock) progression->UnlockColor(color);
  else progression->LockColor(color);

  // None is -1 and Count is 6, so only 0 to 5 may index the array. Notifiers below are told of the
  // others too.
  if (color > ColorType::None && color < ColorType::Count)
    m_coloredObjects[static_cast<std::size_t>(color)].ForEach([&](ColorGroup* group) { group->SetLook(unlock); });
  // All colours are gone through, since locking one can make an earlier one the newest: with Red
  // and Green unlocked, locking Green hands the unlocked look to Red's exclusive groups.
  UpdateExclusiveColorGroups();
  m_objectsToNotify.ForEach([&](BaseColorNotifier* object) {
    if (unlock) object->OnColorUnlocked(color);
    else object->OnColorLocked(color);
  });
  // The correction is on while green is locked, hence the negated flag.
  if (color == ColorType::Green) {
    for (const std::shared_ptr<Material>& material : m_greenMaterials)
      if (material) SetCorrection(*material, !unlock);
  }
}

void ColorManager::UpdateExclusiveColorGroups() {
  for (int i = 0; i < kNumColors; ++i) {
    bool isLast = MainManager::PlayerProgression()->IsLastColorUnlocked(static_cast<ColorType>(i));
    m_exclusiveColoredObjects[static_cast<std::size_t>(i)].ForEach([&](ColorGroup* group) { group->SetLook(isLast); });
  }
}

static bool HasColor(const ColorGroup& group) {
  return group.ColorType() > ColorManager::ColorType::None && group.ColorType() < ColorManager::ColorType::Count;
}
void ColorManager::Add(Groups& groups, ColorGroup& group) {
  if (HasColor(group)) groups[static_cast<std::size_t>(group.ColorType())].Add(&group);
}
void ColorManager::Remove(Groups& groups, ColorGroup& group) {
  if (HasColor(group)) groups[static_cast<std::size_t>(group.ColorType())].Remove(&group);
}

void ColorManager::AddObjectToNotify(BaseColorNotifier& object) { m_objectsToNotify.Add(&object); }
void ColorManager::RemoveObjectToNotify(BaseColorNotifier& object) { m_objectsToNotify.Remove(&object); }

}  // namespace Talvo
