#pragma once
// The planet amid the four entries of a menu; its pointer turns to the chosen one.

#include "core/time/Timer.h"
#include "platform/ui/Button.h"

namespace Talvo {

class MenuSelectionPlanet : public Component {
  COMPONENT(MenuSelectionPlanet, Component);

 public:
  static bool IsInTransition() { return m_IsInTransition; }   // from a new choice until the pointer has come there
  bool IsPlanetMoving() const { return m_PlanetRotationTimer.IsStarted(); }

  // Degrees: 0 points right, 90 up.
  void SetSelectionPlanetRotationImmediate(float rotation);
  void SetSelectionPlanetTargetRotation(float rotation);      // turns there the short way

  void ShowSelectionPlanet() { Object().SetActive(true); }
  void HideSelectionPlanet() { Object().SetActive(false); }   // pages need its place

  // Of the part that never stops turning: it goes on from page to page.
  Quaternion GetAnimatedRotation() const;
  void SetAnimatedRotation(const Quaternion& rotation);

  void SetButtonState(Button* button, bool isActive);
  static bool IsSelected(const Button* button);

  void OnUpdate() override;
  void OnDisable() override;

 private:
  void SetEntryColor(Graphic& entry, bool isActive) { entry.color = isActive ? ActivatedColor : DeactivatedColor; }
  void FollowSelection();
  void Turn();

  static inline bool m_IsInTransition = false;

  Ref<Button> LeftButton, TopButton, RightButton, BottomButton;
  Ref<Button> m_InitiallySelectedObject;   // the one it points at
  bool m_IsBeside = false;                 // what is chosen is none of its entries
  Ref<SceneObject> m_SelectionPlanetAnimatedObject;
  Ref<SceneObject> m_Pointer;              // hidden meanwhile: it would show another entry than the chosen one
  float m_SelectionPlanetMaxtime = 0.5f;   // seconds of the longest turn
  Color ActivatedColor = Color::White, DeactivatedColor = Color::Black;
  UnscaledTimer m_PlanetRotationTimer;
  float m_InitialRotation = 0, m_TargetRotation = 0;
};

// The planet works only while this one's page is open.
class MenuSelectionPlanetEnabledHandler : public Component {
  COMPONENT(MenuSelectionPlanetEnabledHandler, Component);

 public:
  void OnEnable() override { Switch(true); }
  void OnDisable() override { Switch(false); }

 private:
  void Switch(bool on) {
    if (MenuSelectionPlanet) MenuSelectionPlanet->SetEnabled(on);
  }
  Ref<::Talvo::MenuSelectionPlanet> MenuSelectionPlanet;
};

}  // namespace Talvo
