// Areas that lend the camera or the girl an object while she is inside.

#include "character/CharacterComponent.h"
#include "core/boot/MainManager.h"
#include "core/time/ReversibleFade.h"
#include "core/triggers/CharacterTrigger.h"
#include "platform/physics/Collider.h"
#include "presentation/camera/CameraController.h"
#include "save/persistent/PersistentComponent.h"
#include "world/triggers/SpriteAlphas.h"

namespace Talvo {

// Remembers that it was there.
class AttachedObjectToCameraArea : public PersistentComponent {
  COMPONENT(AttachedObjectToCameraArea, PersistentComponent);

 public:
  void OnTriggerEnter(Collider& other) override {
    // The once-only check stands last, so it is asked only about an entry that would otherwise
    // attach the object.
    if (!Utils::IsPlayer(other.Object()) || m_Fade.IsOn() || !m_Triggered.Allows(m_TriggerOnce)) return;
    Fade(true, m_FadeInDuration);
    Attach(m_LocalOffset);
  }
  void OnTriggerExit(Collider& other) override {
    if (Utils::IsPlayer(other.Object()) && m_Fade.IsOn()) Fade(false, m_FadeOutDuration);
  }
  void OnUpdate() override {
    if (m_Fade.Update()) Show();
  }
  void OnDestroy() override {
    PersistentComponent::OnDestroy();
    // Attached to the camera or left without a parent, the object would not go down with this
    // area, so it is ended here.
    if (m_Object) World::Destroy(*m_Object);
  }

 protected:
  void ListSaved(SavedFields& saved) override {
    // Both values start as the present state, which is what a save writes; a load overwrites them
    // through the same calls.
    bool visible = m_Fade.IsOn();
    Vector3 position = m_Object ? m_Object->LocalPosition() : m_LocalOffset;   // hidden, it may go before this area
    saved("Visible", visible);
    saved("LocalPosition", position);
    if (!saved.IsReading() || !visible) return;
    // A restored attachment is shown in full at once, without playing the fade again, and takes
    // the saved position instead of the offset.
    m_Fade.Jump(true);
    Show();
    Attach(position);
  }

 private:
  void Fade(bool in, float duration) {
    // Only a negative duration jumps; zero still goes through Start.
    if (duration < 0) m_Fade.Jump(in);
    else m_Fade.Start(in, duration);
    Show();
  }
  void Show() {
    SetAlphas(m_SpriteRenderers, m_SpriteTargetAlpha, m_Fade.Value());
    // The object is let go only when the fade is off and finished. Until then it stays with the
    // camera, so that it can be seen fading out.
    if (m_Fade.IsOn() || m_Fade.IsFading() || !m_Object) return;
    if (m_ManageActivation) m_Object->SetActive(false);
    m_Object->SetParent(nullptr);
  }
  void Attach(const Vector3& offset) {
    CameraController* camera = MainManager::MainCamera();
    if (!camera || !m_Object) return;
    if (m_ManageActivation) m_Object->SetActive(true);
    m_Object->SetParent(&camera->Object());
    // Set after the parent, because a local position is measured from the parent it has at that
    // moment.
    m_Object->SetLocalPosition(offset);
  }

  bool m_TriggerOnce = false;
  float m_FadeInDuration = 0, m_FadeOutDuration = 0;   // seconds; less than 0: at once
  Vector3 m_LocalOffset;
  bool m_ManageActivation = true;                      // the object is inactive while it is not attached
  Ref<SceneObject> m_Object;
  std::vector<Ref<SpriteRenderer>> m_SpriteRenderers;
  std::vector<float> m_SpriteTargetAlpha;
  Once m_Triggered;
  ReversibleFade m_Fade;                               // on: attached
};
FIELDS(AttachedObjectToCameraArea, m_TriggerOnce, m_FadeInDuration, m_FadeOutDuration, m_LocalOffset,
       m_ManageActivation, m_Object, m_SpriteRenderers, m_SpriteTargetAlpha);

// The plain counterpart for the girl: no fade and nothing saved. The object is switched on and off
// at once, and between visits it is a child of the area.
class AttachedObjectToPlayerArea : public Component {
  COMPONENT(AttachedObjectToPlayerArea, Component);

 public:
  void OnTriggerEnter(Collider& other) override {
    CharacterComponent* girl = MainManager::MainCharacter();
    // As above, the once-only check comes last, so a missing girl or object does not reach it.
    if (!girl || !m_Object || !Utils::IsPlayer(other.Object()) || !m_Triggered.Allows(TriggerOnce)) return;
    m_Object->SetActive(true);
    m_Object->SetParent(&girl->Object());
    m_Object->SetLocalPosition(m_LocalOffset);
  }
  void OnTriggerExit(Collider& other) override {
    if (!m_Object || !Utils::IsPlayer(other.Object())) return;
    m_Object->SetParent(&Object());
    m_Object->SetActive(false);
  }
  void OnDestroy() override {
    // While she is inside, the object hangs from the girl and would outlive the area.
    if (m_Object) World::Destroy(*m_Object);
  }

 private:
  Vector3 m_LocalOffset;
  Ref<SceneObject> m_Object;
  bool TriggerOnce = false;
  Once m_Triggered;
};
FIELDS(AttachedObjectToPlayerArea, m_LocalOffset, m_Object, TriggerOnce);

}  // namespace Talvo
