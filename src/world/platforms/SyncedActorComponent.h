#pragma once
// What a SyncedActorsController leads through its states: a platform that changes its shape with the others of its row.
//
//   class Tree : public SyncedActorComponent<TreeState> {
//     COMPONENT(Tree, SyncedActorComponentBase);
//    public:
//     void SetState(TreeState state) override;
//   };

#include "core/Game.h"

namespace Talvo {

class SyncedActorComponentBase : public Component {
  COMPONENT(SyncedActorComponentBase, Component);

 public:
  using Component::OnStart;
  virtual void OnStart(int current) = 0;                        // the cycle begins
  virtual void OnStateChanged(int previous, int current) = 0;
  virtual void OnStateMissed(int previous, int current) { OnStateChanged(previous, current); }   // while nobody was there
  virtual std::string GetStateName(int stateValue) const = 0;   // "" for a value without a name
  virtual int GetStateValue(std::string_view stateName) const = 0;   // -1 for an unknown one
  virtual std::vector<std::string> GetAllStateNames() const = 0;
};

template <class T>
class SyncedActorComponent : public SyncedActorComponentBase {
 public:
  virtual void SetState(T currentState) = 0;
  virtual void OnStart(T current) { SetState(current); }
  virtual void OnStateChanged(T, T current) { SetState(current); }

  using Component::OnStart;
  void OnStart(int current) override { OnStart(static_cast<T>(current)); }
  void OnStateChanged(int previous, int current) override {
    OnStateChanged(static_cast<T>(previous), static_cast<T>(current));
  }
  std::string GetStateName(int stateValue) const override { return NameOf(static_cast<T>(stateValue)); }
  int GetStateValue(std::string_view stateName) const override {
    return GetEnumTable(T{}).ValueOf(stateName).value_or(-1);
  }
  std::vector<std::string> GetAllStateNames() const override {
    std::vector<std::string> names;
    for (const EnumTable::Row& row : EnumRows<T>()) names.push_back(row.name);
    return names;
  }
};

}  // namespace Talvo
