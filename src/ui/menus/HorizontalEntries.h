#pragma once
// Pages on which a value is chosen from a row of entries, left and right.

#include "ui/menus/MenuWidgets.h"

namespace Talvo {

class PauseMenu;
class PollingButton;

class HorizontalEntries : public Component {
  COMPONENT(HorizontalEntries, Component);

 public:
  void IncreaseEntry() { Select(m_SelectedEntry + 1); }
  void DecreaseEntry() { Select(m_SelectedEntry - 1); }
  void UpdateEntries();

  void OnEnable() override;

 protected:
  int Count() const { return static_cast<int>(Entries.size()); }
  bool HasChanged() const { return m_SelectedEntry != m_PreviousSelectedEntry; }   // since the page was opened

  virtual void OnEntryUpdate() = 0;              // the value follows the chosen entry
  virtual int GetSelectedEntry() = 0;            // the entry of the present value, 1..Count()
  virtual int BeyondTheEnd(int entry) const = 0;   // what comes after the last entry and before the first
  virtual void ColorEntry(Graphic& entry, bool isActive) = 0;

  int m_SelectedEntry = 1;
  bool m_SelectPreviousEntries = true;           // lit up to the chosen one, like a gauge; else that one alone

 private:
  void Select(int entry);

  std::vector<Ref<Graphic>> Entries;
  int m_PreviousSelectedEntry = 1;
};

// A setting. Stops at both ends.
class HorizontalEntriesMenu : public HorizontalEntries {
  COMPONENT(HorizontalEntriesMenu, HorizontalEntries);

 public:
  void OnLoad() override;
  void OnDisable() override;

 protected:
  int BeyondTheEnd(int entry) const override { return Clamp(entry, 1, Count()); }
  void ColorEntry(Graphic& entry, bool isActive) override;

 private:
  Ref<PauseMenu> MainPauseMenu;
};

// One of the extras: goes round in a circle, and follows swipes.
class MainMenuHorizontalEntries : public HorizontalEntries {
  COMPONENT(MainMenuHorizontalEntries, HorizontalEntries);

 public:
  void OnEnable() override;
  void OnUpdate() override;

 protected:
  int BeyondTheEnd(int entry) const override { return entry < 1 ? Count() : 1; }
  void ColorEntry(Graphic& entry, bool isActive) override { entry.color = isActive ? ActivatedColor : DeactivatedColor; }

 private:
  Ref<SceneObject> fake_button;                  // hears of the back button's tap as a cancel
  Ref<BackButton> back_button;
  Ref<PollingButton> back_pollingButton;
  Color ActivatedColor = Color::White, DeactivatedColor = Color::Black;
};

}  // namespace Talvo
