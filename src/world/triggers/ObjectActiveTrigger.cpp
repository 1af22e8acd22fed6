/*
 * Finds a target object when the trigger is entered, then activates, deactivates or destroys it
 * from OnUpdate once the character's state allows it. With a fade time, the sprites are faded
 * through property blocks borrowed from MainManager, and the action follows when the fade is over.
 * The list of sprites and the list of blocks are matched by index, so they are filled and cleared
 * together.
 */
#include "character/MainCharacterStateSelection.h"
#include "core/boot/MainManager.h"
#include "core/time/ReversibleFade.h"
#include "platform/drawing/Renderer.h"
#include "platform/physics/Collider.h"
#include "platform/scene/Scene.h"

namespace Talvo {

// Switches an object on or off, or ends it, while somebody is inside and the girl does what is asked. With a fade the
// sprites of the object come or go first.
class ObjectActiveTrigger : public Component {
  COMPONENT(ObjectActiveTrigger, Component);

 public:
  static constexpr std::string_view UnloadableTag = "Unloadable";
  NESTED_ENUM_TABLE(Action, Activate = 0, Deactivate = 1, Destroy = 2);

  void OnTriggerEnter(Collider&) override {
    if (m_Triggered) return;
    m_InsideTrigger = true;
    SceneObject* target = FindTargetObject();
    // The collected sprites belong to the old target, so a new one has to start with empty lists.
    if (m_TargetObject != target) ReleaseFadingObjects();
    m_TargetObject = target;
  }
  void OnTriggerExit(Collider&) override {
    m_InsideTrigger = false;
    // Goes by the flag alone, whatever the chosen action is and whether or not it has happened.
    if (DisableOnExit && m_TargetObject) m_TargetObject->SetActive(false);
  }
  void OnUpdate() override {
    // The fade is served before the trigger is looked at, so one that has begun runs on after the
    // visitor leaves.
    if (m_Fade.Update()) {
      SetAlpha(m_Fade.Value());
      // Acts only after the final alpha is written; switching off or destroying sooner would cut
      // the fade short.
      if (!m_Fade.IsFading()) Act();
    } else if (m_InsideTrigger && m_TargetObject && MainCharacterStateSelection.IsValidated()) {
      if (FadeTime > 0) StartFade();
      else Act();
    }
  }
  void OnDestroy() override { ReleaseFadingObjects(); }

  // By reference, or else by the names of its scene and its own.
  SceneObject* FindTargetObject() const {
    // A direct reference wins, and the names are then not read.
    if (Object) return Object;
    const Scene* scene = nullptr;
    for (int i = 0; i < Scenes::Count() && !scene; ++i)
      if (Scenes::At(i).Name() == m_SceneName) scene = &Scenes::At(i);
    return scene ? FindUnloadable(scene->Roots()) : nullptr;
  }

 private:
  SceneObject* FindUnloadable(const std::vector<SceneObject*>& objects) const {
    for (SceneObject* object : objects) {
      // An inactive object is passed over with everything below it, so a target that starts
      // switched off has to be given by reference.
      if (!object->ActiveInHierarchy()) continue;
      // Both tag and name must match. The search goes down into each object before its next
      // sibling, and the first match wins.
      if (object->tag == UnloadableTag && object->name == m_ObjectName) return object;
      if (SceneObject* found = FindUnloadable(object->Children())) return found;
    }
    return nullptr;
  }

  void Act() {
    if (TriggerOnce) {
      m_Triggered = true;
      SetEnabled(false);
    }
    // The target may have gone during the fade.
    if (!m_TargetObject) return;
    if (TriggeredAction == Action::Destroy) World::Destroy(*m_TargetObject);
    else m_TargetObject->SetActive(TriggeredAction == Action::Activate);
  }

  // --- the fade: each sprite has a value of its own, whatever material it shares ---
  void StartFade() {
    // Collected once for each target: a repeated fade uses the same sprites and blocks again.
    if (m_FadingObjects.empty()) {
      m_TargetObject->VisitChildren<SpriteRenderer>(true, [&](SpriteRenderer& s) { m_FadingObjects.push_back(&s); });
      m_PropertyBlocks.resize(m_FadingObjects.size());
      MainManager::AcquireMaterialPropertyBlocks(m_PropertyBlocks);
      for (std::size_t i = 0; i < m_FadingObjects.size(); ++i) m_FadingObjects[i]->GetBlock(*m_PropertyBlocks[i]);
    }
    const bool appears = TriggeredAction == Action::Activate;
    if (appears) m_TargetObject->SetActive(true);
    // The fade is first put at the opposite end, so it always runs its whole way. Activate goes
    // from off to on; Deactivate and Destroy both go from on to off.
    m_Fade.Jump(!appears);
    m_Fade.Start(appears, FadeTime);
    // Written at once, or an object just switched on could be drawn with its old alpha before the
    // next update.
    SetAlpha(m_Fade.Value());
  }
  void SetAlpha(float alpha) {
    static const int AlphaID = PropertyId("_InstanceAlpha");
    for (std::size_t i = 0; i < m_FadingObjects.size(); ++i) {
      if (!m_FadingObjects[i]) continue;
      m_PropertyBlocks[i]->SetFloat(AlphaID, alpha);
      m_FadingObjects[i]->SetBlock(*m_PropertyBlocks[i]);
    }
  }
  void ReleaseFadingObjects() {
    // The blocks are on loan and go back before the list that names them is cleared.
    MainManager::ReleaseMaterialPropertyBlocks(m_PropertyBlocks);
    m_PropertyBlocks.clear();
    m_FadingObjects.clear();
  }

  Action TriggeredAction = Action::Activate;
  Ref<SceneObject> Object;
  float FadeTime = 0;                 // seconds
  bool TriggerOnce = true;            // or again and again while somebody is inside
  bool DisableOnExit = false;         // the target goes off when somebody leaves
  std::string m_SceneName, m_ObjectName;
  ::Talvo::MainCharacterStateSelection MainCharacterStateSelection;
  Ref<SceneObject> m_TargetObject;
  std::vector<Ref<SpriteRenderer>> m_FadingObjects;
  std::vector<MainManager::PropertyBlock> m_PropertyBlocks;
  ReversibleFade m_Fade;
  bool m_InsideTrigger = false;
  bool m_Triggered = false;
};
FIELDS(ObjectActiveTrigger, TriggeredAction, Object, FadeTime, TriggerOnce, DisableOnExit, m_SceneName, m_ObjectName,
       MainCharacterStateSelection);

}  // namespace Talvo
