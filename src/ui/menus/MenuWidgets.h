#pragma once
// Small parts that menu pages are made of.

#include "platform/animation/Animator.h"
#include "platform/input/InputMapping.h"
#include "platform/ui/Button.h"

namespace Talvo {

// Tints everything that lies beside it and below.
class MultiGraphicsButton : public Button {
  COMPONENT(MultiGraphicsButton, Button);

 public:
  const std::vector<Ref<Graphic>>& Graphics();   // found once
  void DoStateTransition(State state, bool instant) override;
  void ColorTween(const Color& targetColor, bool instant);

 private:
  std::vector<Ref<Graphic>> m_graphics;
};

// Pictures of a pad's button, one of each kind of pad. This edition is played by touch and shows none.
class ButtonPrompt : public Component, public JoystickListener {
  COMPONENT(ButtonPrompt, Component);

 public:
  virtual void PrepareVisibleEntries();
  void OnControllerChange() { PrepareVisibleEntries(); }

  void OnStart() override;
  void OnDestroy() override;
  void OnJoystickConnected(Joystick&) override { OnControllerChange(); }
  void OnJoystickDisconnected() override { OnControllerChange(); }

 protected:
  Ref<Image> PS4Image, KeyboardImage, XboxImage, SwitchImage;
};

class BackButton : public ButtonPrompt {
  COMPONENT(BackButton, ButtonPrompt);
};

// Of the achievements in the pause menu.
class AchievementButton : public ButtonPrompt {
  COMPONENT(AchievementButton, ButtonPrompt);

 public:
  void PrepareVisibleEntries() override;
  void OnStart() override;
};

// Chosen as soon as it is there.
class DefaultButton : public Component {
  COMPONENT(DefaultButton, Component);

 public:
  void OnEnable() override { EventSystem::Select(&Object()); }
  void OnStart() override { EventSystem::Select(&Object()); }
};

// A page opens with its first entry chosen. When the player comes back from another that this one opened, it is the
// entry that led there. A page that names no first entry keeps its last choice, whoever opened it.
class PageSelection : public Component {
  COMPONENT(PageSelection, Component);

 public:
  static constexpr int StepOrder = -1;   // a page may choose something else
  void OnEnable() override;
  void OnDisable() override;

 private:
  Ref<SceneObject> First;
  Ref<SceneObject> m_Last;
  Ref<PageSelection> m_OpenedBy;
};

// A page that asks about the saved game. When another one takes its place meanwhile, the answer is no.
class GameQuestion : public Component {
  COMPONENT(GameQuestion, Component);

 public:
  void OnEnable() override;
  void OnUpdate() override;

 private:
  Ref<Button> No;
  int m_Games = 0;
};

class UIController : public Component {
  COMPONENT(UIController, Component);

 public:
  void PlayAnimation(const std::string& animation_name);
  void OnStart() override { m_Animator = GetComponent<Animator>(); }

 private:
  Ref<Animator> m_Animator;
};

// The choice is heard as it moves.
class UISoundEventHandler : public Component {
  COMPONENT(UISoundEventHandler, Component);

 public:
  void OnEnable() override { m_CurrentSelectedObject = nullptr; }
  void OnUpdate() override;

 private:
  Ref<SceneObject> m_CurrentSelectedObject;
};

}  // namespace Talvo
