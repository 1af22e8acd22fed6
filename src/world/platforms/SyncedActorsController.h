#pragma once
// Leads a row of platforms through their states on one schedule. It begins when somebody first comes into the area and
// never starts anew; while nobody is there the platforms wait, and then take the places that they would have by now.

#include "core/triggers/CharacterTrigger.h"
#include "world/platforms/SyncedActorComponent.h"

namespace Talvo {

class SyncedActorsController : public CharacterTrigger {
  COMPONENT(SyncedActorsController, CharacterTrigger);

 public:
  struct SyncedActor {
    struct SyncState {
      float Duration = 1;         // seconds
      int State = 0;              // a value of the actor's enumeration
      float EndTime = 0;
      RECORD(SyncState);
    };
    Ref<SyncedActorComponentBase> Actor;
    int m_InitialStateIdx = 0;
    float m_InitDelay = 0;        // seconds of the first state that have gone by at the start
    std::vector<SyncState> m_States;
    int m_CurrentStateIdx = 0;
    RECORD(SyncedActor);

    void Start(float time);
    void Advance(float time);
  };

  void Play();
  void OnUpdate() override;

 protected:
  void OnEnterTrigger(SceneObject&) override { Play(); }

 private:
  std::vector<SyncedActor> m_SyncedActors;
  bool m_Started = false;
};

}  // namespace Talvo
