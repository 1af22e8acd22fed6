#pragma once
// Plays the states of a controller. What is asked for takes effect in the animator phase, after every OnUpdate; until
// then the queries answer with the state that is still on the screen. Disabled, it freezes pose and answers. When its
// object is deactivated it goes back to the first state and forgets its parameters.

#include <memory>
#include <string>
#include <vector>

#include "platform/Component.h"
#include "platform/animation/AnimatorController.h"

namespace platform {

class SpriteHolder;

struct AnimatorStateInfo {
  std::int32_t shortNameHash = 0;   // 0: no controller yet
  float normalizedTime = 0;         // goes on past 1; negative when played backwards from the start
  bool loops = false;
  float length = 0;                 // seconds at speed 1

  bool IsName(std::string_view name) const { return shortNameHash == NameHash(name); }
};

class Animator : public Component {
  COMPONENT(Animator, Component);

 public:
  static constexpr int StepOrder = -10;   // created before those who ask it

  // The last request of a frame wins and starts exactly at its time. It waits when there is no controller yet.
  void Play(NameId state, float normalizedTime = 0);
  bool IsPlayPending() const { return m_Asked != 0; }   // what CurrentState says is about to be over

  void SetFloat(NameId parameter, float value);
  void SetInteger(NameId parameter, int value) { SetFloat(parameter, static_cast<float>(value)); }
  void SetBool(NameId parameter, bool value) { SetFloat(parameter, value ? 1.0f : 0.0f); }
  void SetTrigger(NameId parameter) { SetFloat(parameter, 1); }
  float GetFloat(NameId parameter) const;
  int GetInteger(NameId parameter) const { return ToIntSaturated(GetFloat(parameter)); }
  bool GetBool(NameId parameter) const { return GetFloat(parameter) != 0; }

  float Speed() const { return m_Speed; }
  void SetSpeed(float speed) { m_Speed = speed; }   // may be 0 or negative
  const std::shared_ptr<AnimatorController>& Controller() const { return m_Controller; }
  void SetController(std::shared_ptr<AnimatorController> controller);

  AnimatorStateInfo CurrentState() const;
  bool IsAskedFor(NameId state) const { return m_Asked == state.hash && m_Asked; }   // and not begun yet
  int CurrentFrame() const;   // of the clip, from 0

  void Step(float seconds);   // one animator phase by hand, for an animator that is disabled

  void OnCreate() override;
  void OnAnimate() override;
  void OnDisable() override;

 private:
  struct Parameter {
    std::int32_t hash;
    float value;
  };
  struct Behaviour {
    const AnimatorState* state;
    std::shared_ptr<StateBehaviour> behaviour;
  };
  // A track bound to what it drives: the pose of an object, or a component's number, or whether that is enabled.
  struct Binding {
    const Curve* curve;
    Ref<SceneObject> object;
    void (*setPose)(SceneObject& object, float value) = nullptr;
    Ref<Component> component;
    float* number = nullptr;
  };

  const AnimatorState* FindState(std::int32_t hash);   // an unknown one is reported once
  void Bind();
  void Enter(const AnimatorState& state, float normalizedTime);
  void ApplyPlay();
  void Advance(float seconds);
  void FireEvents(double from, double to);
  void FollowTransitions();
  bool Follow(const std::vector<AnimatorTransition>& transitions, bool toItself);
  bool Holds(const AnimatorCondition& condition) const;
  void TellBehaviours(void (StateBehaviour::*hook)(Animator&));
  bool BindTrack(const AnimationTrack& track);
  void Pose();
  double Phase() const;   // the place within the clip, 0..1

  std::shared_ptr<AnimatorController> m_Controller;
  float m_Speed = 1;

  const AnimatorState* m_State = nullptr;   // of the controller
  double m_Time = 0;                        // normalised
  bool m_Entered = false;                   // false from a new beginning until the next step
  std::int32_t m_Asked = 0;                 // state of the waiting Play
  float m_AskedTime = 0;
  std::int32_t m_Missing = 0;               // the state that was last reported as unknown
  std::vector<Parameter> m_Parameters;      // those that were set
  std::vector<Behaviour> m_Behaviours;      // of every state
  std::vector<Binding> m_Bindings;
  Ref<SpriteHolder> m_Picture;              // shows the clip's sprites
};

}  // namespace platform
