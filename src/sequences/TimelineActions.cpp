// Level graphs that play timelines, and cutscenes with actors in the place of the girl.

#include "character/MainCharacterContextFSM.h"
#include "core/assets/AssetLoaders.h"
#include "platform/animation/Timeline.h"
#include "presentation/PostFX.h"
#include "sequences/Actions.h"
#include "sequences/CinematicActor.h"

namespace Talvo {

FIELDS(CinematicActor, Actor);

void CinematicActor::StartCinematic(std::shared_ptr<Sprite> sprite, const Vector3& position) {
  if (!m_SpriteRenderer) m_SpriteRenderer = GetComponent<SpriteRenderer>();
  if (m_SpriteRenderer) m_SpriteRenderer->sprite = std::move(sprite);
  Object().SetPosition(position);
}

SceneObject* TimelineUtils::GetMainCharacter() {
  CharacterComponent* girl = MainManager::MainCharacter();
  return girl ? &girl->Object() : nullptr;
}

// --- directors -------------------------------------------------------------------------------------------------------

// Without a timeline its state goes on for ever, which is logged.
class DirectorAction : public GraphAction {
  VARIANT(DirectorAction, GraphAction);

 public:
  void OnEnter() final {
    Timeline* timeline = getReferenceFromTag ? MorvLoadBossGirlIntro::timelineDirector : TimeLineObject;
    if (!timeline) return Log::Error("ATTENTION: TimelineAction - Null Director");
    Direct(*timeline);
    Finish();
  }

 protected:
  virtual void Direct(Timeline& timeline) = 0;

 private:
  Ref<Timeline> TimeLineObject;
  bool getReferenceFromTag = false;        // that of the girl's intro to the last boss
  std::string tag;                         // nothing reads it
};
FIELDS(DirectorAction, TimeLineObject, getReferenceFromTag, tag);

class TimelineAction : public DirectorAction {
  VARIANT(TimelineAction, DirectorAction);

 public:
  NESTED_ENUM_TABLE(Action, Pause = 0, Resume = 1, Stop = 2);

 private:
  void Direct(Timeline& timeline) override {
    if (m_Action == Action::Pause) timeline.Pause();
    else if (m_Action == Action::Stop) timeline.Stop();
    else if (!timeline.HasEnded()) timeline.Play();
  }
  Action m_Action = Action::Pause;
};
FIELDS(TimelineAction, m_Action);

class TimelineStartAction : public DirectorAction {
  VARIANT(TimelineStartAction, DirectorAction);
  void Direct(Timeline& timeline) override {
    if (timeline.IsPlaying()) return;
    if (StartAtEnd) timeline.initialTime = timeline.Duration() + 1;
    timeline.Play();
  }
  bool StartAtEnd = false;                 // as if it had been seen: what it leaves behind is there at once
};
FIELDS(TimelineStartAction, StartAtEnd);

// --- cutscenes -------------------------------------------------------------------------------------------------------

// Waits until she stands still, shows the actors in her place, and puts her where hers ended. A state that is left before
// that leaves everything as it is in that moment; the next one takes over.
class CinematicTimelineGraph : public GraphAction {
  VARIANT(CinematicTimelineGraph, GraphAction);

 public:
  NESTED_ENUM_TABLE(CutsceneState, WaitingForIdle = 0, PlayingCutscene = 1);

  void OnEnter() override {
    CurrentState = CutsceneState::WaitingForIdle;
    Needed(MainManager::PostFX()).SetCinematicMode(true, false);
  }
  void OnUpdate() override {
    if (CurrentState == CutsceneState::WaitingForIdle) {
      if (WaitForMainCharacterIdle && !Girl().ContextFSM()->IsInAgilityIdle()) return;
      CurrentState = CutsceneState::PlayingCutscene;
      ForActors([](SceneObject& object, CinematicActor* girl) {
        object.SetActive(true);
        if (girl) Girl().Enable(false);
      });
      Cutscene->Play();
    } else if (!Cutscene || Cutscene->HasEnded()) {
      Release();
      Finish();
    }
  }

 private:
  // `f` gets the actor who stands for the girl, or none.
  template <class F>
  void ForActors(F&& f) {
    for (const Ref<SceneObject>& object : Get(Actors)) {
      if (!object) continue;
      auto* actor = object->GetComponent<CinematicActor>();
      f(*object, actor && actor->Actor == CinematicActor::Character::MainCharacter ? actor : nullptr);
    }
  }
  void Release() {
    ForActors([](SceneObject& object, CinematicActor* girl) {
      if (girl) {
        Girl().Object().SetPosition(girl->GetPosition());
        Girl().Enable(true);
      }
      object.SetActive(false);
    });
    Needed(MainManager::PostFX()).SetCinematicMode(false, false);
  }

  Ref<Timeline> Cutscene;
  bool WaitForMainCharacterIdle = true;
  GraphValue<std::vector<Ref<SceneObject>>> Actors;
  CutsceneState CurrentState = CutsceneState::WaitingForIdle;
};
FIELDS(CinematicTimelineGraph, Cutscene, WaitForMainCharacterIdle, Actors);

}  // namespace Talvo
