// Areas that are heard while the girl is in them.

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/physics/Collider.h"

namespace Talvo {

// Also ends when it is switched off, whether or not she was there.
class AudioArea : public Component {
  COMPONENT(AudioArea, Component);

 public:
  void OnTriggerEnter(Collider& other) override {
    AudioManager* audio = MainManager::AudioManager();
    if (audio && Utils::IsPlayer(other.Object())) Enter(*audio);
  }
  void OnTriggerExit(Collider& other) override {
    if (Utils::IsPlayer(other.Object())) DoLeave();
  }
  // No earlier entry is checked here, so a subclass must bear Leave without Enter: AudioEventArea
  // looks at its flag, AudioStateArea simply sets its off state.
  void OnDisable() override { DoLeave(); }
  void OnDestroy() override { DoLeave(); }   // one that was off already may have been entered since

 protected:
  virtual void Enter(AudioManager& audio) = 0;
  virtual void Leave(AudioManager& audio) = 0;
  void DoLeave() {
    if (AudioManager* audio = MainManager::AudioManager()) Leave(*audio);
  }
};
FIELDS(AudioArea);

// --- a sound -----------------------------------------------------------------------------------------------------

class AudioEventArea : public AudioArea {
  COMPONENT(AudioEventArea, AudioArea);

 protected:
  void Enter(AudioManager& audio) override {
    // Makes repeated calls harmless, which AudioDistanceEventArea relies on by calling Enter in
    // each frame she is near. m_Used outlasts Leave, so an area with TriggerOnce starts a single
    // time.
    if (m_Used || m_IsActive) return;
    m_Used = TriggerOnce;
    // Done on the first start only, and not at all with the default multiplier of 1. With 0.4 the
    // parameter becomes 0.4 on the target, or globally when there is none; Leave does not touch
    // it.
    if (!m_RTPCSet && AmbienceMultiplier < 1) {
      m_RTPCSet = true;
      std::uint32_t multiplier = SoundIds::GAME_PARAMETERS::GP_AMBIANCEMULTIPLIER;
      if (m_TargetObject) audio.SetRTPCValue(multiplier, AmbienceMultiplier, *m_TargetObject);
      else audio.SetGlobalRTPCValue(multiplier, AmbienceMultiplier);
    }
    m_IsActive = true;
    audio.LaunchEventIfValid(m_StartEvent, m_TargetObject);
  }
  void Leave(AudioManager& audio) override {
    // Reads the flag and clears it in one step, so a start gets at most one stop event, even when
    // an exit is followed by OnDisable and OnDestroy.
    if (std::exchange(m_IsActive, false)) audio.LaunchEventIfValid(m_StopEvent, m_TargetObject);
  }

  AudioEventRef m_StartEvent, m_StopEvent;
  Ref<SceneObject> m_TargetObject;
  float AmbienceMultiplier = 1;
  bool TriggerOnce = false;
  bool m_Used = false;
  bool m_IsActive = false;
  bool m_RTPCSet = false;
};
FIELDS(AudioEventArea, m_StartEvent, m_StopEvent, m_TargetObject, AmbienceMultiplier, TriggerOnce);

// The same within a distance of a point.
class AudioDistanceEventArea : public AudioEventArea {
  COMPONENT(AudioDistanceEventArea, AudioEventArea);

 public:
  void OnUpdate() override {
    AudioManager* audio = MainManager::AudioManager();
    if (!audio) return;
    // Compares squares, which spares a root; the edge counts as inside. With Radius 5 the limit is
    // 25, so an offset of (3, 4, 0) gives 9 + 16 = 25 and still enters.
    if (LengthSquared(Utils::MainCharacterPosition - Pivot->Position()) <= Radius * Radius) {
      Enter(*audio);
    } else if (m_IsActive) {
      // Comes before the switch-off, so that the flag is already cleared when OnDisable calls
      // Leave again. Once disabled, the distance is no longer measured.
      Leave(*audio);
      if (TriggerOnce) SetEnabled(false);
    }
  }

 private:
  Ref<SceneObject> Pivot;
  float Radius = 5;
};
FIELDS(AudioDistanceEventArea, Pivot, Radius);

// --- an echo -----------------------------------------------------------------------------------------------------

class AudioEnvironmentArea : public AudioArea {
  COMPONENT(AudioEnvironmentArea, AudioArea);

 public:
  NESTED_ENUM_TABLE(EnvironmentType, Reverb_Small = 50, Reverb_Med = 100, Reverb_Big = 150, Reverb_Cave = 200,
                    Reverb_Exterior = 250, Reverb_None = 50000);

  // DeactivateEnvironment removes a bus by its id without asking who activated it, and areas of
  // one type share an id. The flag therefore replaces the base's unconditional call here.
  void OnDestroy() override {
    if (m_IsEntered) DoLeave();   // or else the echo is that of another area
  }

 protected:
  void Enter(AudioManager& audio) override {
    m_IsEntered = true;
    audio.ActivateEnvironment(GetEnvironmentId(m_Type));
  }
  void Leave(AudioManager& audio) override {
    m_IsEntered = false;
    audio.DeactivateEnvironment(GetEnvironmentId(m_Type));
  }

 private:
  // The enum's own numbers never reach the sound engine, only the ids chosen here. Reverb_None and
  // any value without a case give 0.
  static std::uint32_t GetEnvironmentId(EnvironmentType type) {
    using Bus = SoundIds::AUX_BUSSES;
    switch (type) {
      case EnvironmentType::Reverb_Small: return Bus::BUS_AUX_REVERB_SMALL;
      case EnvironmentType::Reverb_Med: return Bus::BUS_AUX_REVERB_MED;
      case EnvironmentType::Reverb_Big: return Bus::BUS_AUX_REVERB_BIG;
      case EnvironmentType::Reverb_Cave: return Bus::BUS_AUX_REVERB_CAVE;
      case EnvironmentType::Reverb_Exterior: return Bus::BUS_AUX_REVERB_EXTERIOR;
      default: return 0;
    }
  }

  EnvironmentType m_Type = EnvironmentType::Reverb_Med;
  bool m_IsEntered = false;
};
FIELDS(AudioEnvironmentArea, m_Type);

// --- a state -----------------------------------------------------------------------------------------------------

class AudioStateArea : public AudioArea {
  COMPONENT(AudioStateArea, AudioArea);

 protected:
  // The names are hashed at each call. No flag is kept, so Leave sets OffName even if she never
  // entered.
  void Enter(AudioManager& audio) override { audio.SetState(StateName, ActivateName); }
  void Leave(AudioManager& audio) override { audio.SetState(StateName, OffName); }

 private:
  std::string StateName;   // of the group
  std::string ActivateName, OffName;
};
FIELDS(AudioStateArea, StateName, ActivateName, OffName);

// --- a parameter that follows her across a collider --------------------------------------------------------------

// Whoever comes switches it on. Enabled while somebody is inside.
class AudioSpatialRTPC : public Component {
  COMPONENT(AudioSpatialRTPC, Component);

 public:
  NESTED_ENUM_TABLE(SpatialType, LeftToRight = 0, RightToLeft = 1, TopToBottom = 2, BottomToTop = 3);

  // Hashes the name once, as the id is needed in every frame while enabled. The component starts
  // off and waits for a trigger.
  void OnCreate() override {
    m_RTPCId = SoundIds::IdOf(m_RTPCName);
    SetEnabled(false);
  }
  void OnTriggerEnter(Collider&) override { SetEnabled(true); }
  // Switching off ends the frame updates, so a last one is made by hand; otherwise the parameter
  // would keep the value of the frame before the exit.
  void OnTriggerExit(Collider&) override {
    SetEnabled(false);
    UpdateSpatialRTPC(Utils::MainCharacterPosition);
  }
  void OnUpdate() override { UpdateSpatialRTPC(Utils::MainCharacterPosition); }

 private:
  // With bounds from x 10 to 30 and the girl at 15, x is 0.25: LeftToRight passes on 0.25 and
  // RightToLeft 0.75, which the default range of 0 to 100 turns into 25 and 75. The bounds are
  // read anew at each call, so the collider may move.
  void UpdateSpatialRTPC(const Vector3& position) {
    Bounds bounds = m_Collider->WorldBounds();
    float x = Utils::GetPercentageInRange(position.x, bounds.min.x, bounds.max.x);
    float y = Utils::GetPercentageInRange(position.y, bounds.min.y, bounds.max.y);
    float t = 0;
    switch (m_SpatialType) {
      case SpatialType::LeftToRight: t = x; break;
      case SpatialType::RightToLeft: t = 1 - x; break;
      case SpatialType::TopToBottom: t = 1 - y; break;
      case SpatialType::BottomToTop: t = y; break;
    }
    // No target is given, so the value is set on the manager's own object and acts on what sounds
    // there.
    if (AudioManager* audio = MainManager::AudioManager())
      audio->SetRTPCValue(m_RTPCId, Utils::RescaleAndClamp(t, 0, 1, m_RTPCMinValue, m_RTPCMaxValue));
  }

  std::string m_RTPCName;
  float m_RTPCMinValue = 0, m_RTPCMaxValue = 100;
  SpatialType m_SpatialType = SpatialType::LeftToRight;
  Ref<Collider> m_Collider;
  std::uint32_t m_RTPCId = 0;
};
FIELDS(AudioSpatialRTPC, m_RTPCName, m_RTPCMinValue, m_RTPCMaxValue, m_SpatialType, m_Collider);

}  // namespace Talvo
