#pragma once
// What the game shows of achievements where it does so itself: a note when one is unlocked, and a page with all of them.

#include "core/time/Timer.h"
#include "save/progress/AchievementManager.h"
#include "ui/menus/MenuWidgets.h"

namespace Talvo {

class PauseMenu;

// The note. It goes away by itself, also while the game is paused.
class AchievementPopup : public Component {
  COMPONENT(AchievementPopup, Component);

 public:
  void ShowAchievement(const std::string& name, const std::string& description, const std::shared_ptr<Sprite>& icon);
  void OnUpdate() override;

 private:
  Ref<Animator> m_Animator;
  Ref<Image> m_AchievementIcon;
  Ref<Text> m_AchievementName, m_AchievementDescription;
  float m_PopupShowTime = 2;          // seconds
  bool m_IsShowing = false;
  UnscaledTimer m_Timer;
};

class AchievementsMenuEntry : public Component {
  COMPONENT(AchievementsMenuEntry, Component);

 public:
  void PrepareVisibleEntries();

 private:
  Ref<SceneObject> Unlocked, Locked;
  AchievementManager::AchivementType AchievementID{};
};

class AchievementsMenu : public Component {
  COMPONENT(AchievementsMenu, Component);

 public:
  Ref<PauseMenu> MainPauseMenu;

  void PrepareVisibleMenuEntries();
  void OnUpdate() override;

 private:
  std::vector<Ref<AchievementsMenuEntry>> AchievementsMenuEntries;
};

}  // namespace Talvo
