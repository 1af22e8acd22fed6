/*
 * Moves an animator through the states of a shared controller and writes the resulting pose into
 * objects, component fields and a sprite. Play only notes a request; Step carries it out, so
 * queries answer with the old state until then. With no request waiting, a step enters the first
 * state or moves the time on, fires events, tells behaviours and tries transitions. Requests are
 * applied after that, and the pose comes last. Events, behaviours and setters can call back into
 * the animator, so m_Entered is read again after them.
 */
#include "platform/animation/Animator.h"

#include <algorithm>

#include "platform/drawing/Renderer.h"
#include "platform/system/Clock.h"
#include "platform/system/Log.h"

namespace platform {

FIELDS(Animator, m_Controller, m_Speed);

namespace {

// What one state asks for anew on entering another, before it is taken for a circle.
constexpr int MostPlaysInAStep = 4;

constexpr double Rounding = 0.1;   // frames, of the time of an event that lies at the start of one

double StartOfFrame(const AnimationClip& clip, double time) {
  return std::max((std::floor(time * clip.frames) - Rounding) / clip.frames, 0.0);
}

// Maps each entity to itself: a copied behaviour belongs to the same scene, so its references need
// no new targets.
struct SameEntities : CopyMap {
  Entity* Find(Entity* original) const override { return original; }
};

}  // namespace

// --- requests and answers --------------------------------------------------------------------------------------------

void Animator::Play(NameId state, float normalizedTime) {
  // Without a controller the name cannot be checked yet, so the request is kept and ApplyPlay
  // checks it. An unknown state leaves an earlier request standing.
  if (m_Controller && !FindState(state.hash)) return;
  m_Asked = state.hash;
  m_AskedTime = normalizedTime;
}

const AnimatorState* Animator::FindState(std::int32_t hash) {
  const AnimatorState* state = m_Controller->FindState(hash);
  // Only the last missing hash is remembered: repeating it logs once, but two unknown names in
  // turn log every time.
  if (!state && std::exchange(m_Missing, hash) != hash)
    Log::Error("The animator of \"" + Object().name + "\" has no state " + std::to_string(hash));
  return state;
}

void Animator::SetFloat(NameId parameter, float value) {
  for (Parameter& p : m_Parameters) {
    if (p.hash != parameter.hash) continue;
    p.value = value;
    return;
  }
  // Names are not checked against the controller, so values can be set before there is one, and
  // they outlast a change of controller.
  m_Parameters.push_back({parameter.hash, value});
}

float Animator::GetFloat(NameId parameter) const {
  for (const Parameter& p : m_Parameters)
    if (p.hash == parameter.hash) return p.value;
  // A value that was never set falls back to the controller's declared one, then to 0.
  const AnimatorParameter* declared = m_Controller ? m_Controller->FindParameter(parameter) : nullptr;
  return declared ? declared->value : 0;
}

void Animator::SetController(std::shared_ptr<AnimatorController> controller) {
  // Setting the same controller again must not restart the state. A different one starts over in
  // Bind, but a waiting Play and the set parameters carry over.
  if (controller == m_Controller) return;
  m_Controller = std::move(controller);
  Bind();
}

AnimatorStateInfo Animator::CurrentState() const {
  if (!m_State) return {};
  return {m_State->hash, static_cast<float>(m_Time), m_State->clip->loops, m_State->clip->length};
}

int Animator::CurrentFrame() const {
  if (!m_State) return 0;
  int frames = m_State->clip->frames;
  // With 4 frames, phase 0.6 gives 2; phase 1, where a clip that does not loop rests, would give 4
  // and is held at 3.
  return Min(static_cast<int>(Phase() * frames), frames - 1);
}

double Animator::Phase() const {
  // floor rounds down, so time played backwards wraps too: -0.25 becomes 0.75.
  if (m_State->clip->loops) return m_Time - std::floor(m_Time);
  return m_Time < 0 ? 0 : m_Time > 1 ? 1 : m_Time;
}

// --- life ------------------------------------------------------------------------------------------------------------

void Animator::OnCreate() {
  // SetController may already have bound the controller, and binding again would replace the
  // behaviours' copies.
  if (!m_State) Bind();
}

void Animator::OnDisable() {
  // If only the component was disabled, state, time and parameters stay, so it resumes where it
  // froze.
  if (Object().ActiveInHierarchy()) return;
  m_Parameters.clear();
  m_Asked = 0;
  m_State = m_Controller ? &m_Controller->states.front() : nullptr;
  m_Time = 0;
  // Also stops a step that is under way when one of its own callbacks deactivates the object. The
  // behaviours get no OnStateExit.
  m_Entered = false;
}

void Animator::Bind() {
  m_Behaviours.clear();
  m_Bindings.clear();
  m_State = nullptr;
  m_Time = 0;
  m_Entered = false;
  if (!m_Controller) return;
  m_State = &m_Controller->states.front();
  // The controller is shared, so each animator copies the behaviours of all states up front; their
  // fields then last from one visit of a state to the next.
  for (const AnimatorState& state : m_Controller->states)
    for (const auto& behaviour : state.behaviours)
      m_Behaviours.push_back({&state, std::static_pointer_cast<StateBehaviour>(
                                          detail::CopyVariant(behaviour.get(), SameEntities()))});
}

// --- the step --------------------------------------------------------------------------------------------------------
// Events and behaviours may do anything to this animator, also take its controller away: m_Entered then reads false.

void Animator::OnAnimate() { Step(Clock::Delta()); }

void Animator::Step(float seconds) {
  if (!m_State) return;
  // A callback may replace m_Controller; this keeps the states, clips and curves that the running
  // step still refers to alive.
  std::shared_ptr<AnimatorController> kept = m_Controller;
  if (!m_Entered) {
    // The first step shows time 0 and does not advance. If a Play is waiting, the first state is
    // skipped and its behaviours hear nothing.
    if (!m_Asked) Enter(*m_State, 0);
  } else if (!m_Asked) {
    Advance(seconds);
    if (m_Entered) TellBehaviours(&StateBehaviour::OnStateUpdate);
    // A Play asked for by an event or behaviour in this step goes before the transitions.
    if (m_Entered && !m_Asked) FollowTransitions();
  }
  // Entering a state can ask for another. After the limit the request stays in m_Asked for the
  // next step.
  for (int i = 0; i < MostPlaysInAStep && m_Asked && m_State; ++i) ApplyPlay();
  if (m_Entered) Pose();
}

void Animator::ApplyPlay() {
  // Cleared before entering, so that a Play made by a callback counts as a new request.
  const AnimatorState* state = FindState(std::exchange(m_Asked, 0));
  if (!state) {
    // Happens when the Play came before the controller and names no state of it: begin with the
    // first state instead.
    if (!m_Entered) Enter(*m_State, 0);
    return;
  }
  // Behaviours told by Enter may call Play and overwrite m_AskedTime.
  const double time = m_AskedTime;
  Enter(*state, m_AskedTime);
  // A little past the start of a frame, what happens there happens with its picture.
  if (m_Entered && m_State == state) FireEvents(StartOfFrame(*state->clip, time), time);
}

void Animator::Enter(const AnimatorState& state, float normalizedTime) {
  if (m_Entered) {
    TellBehaviours(&StateBehaviour::OnStateExit);
    // A behaviour took the controller away or deactivated the object while leaving, so the new
    // state is not entered.
    if (!m_Entered) return;
  }
  m_State = &state;
  m_Time = normalizedTime;
  m_Entered = true;
  m_Bindings.clear();
  // A track that cannot be bound is logged and left out; the others still play.
  for (const AnimationTrack& track : state.clip->tracks)
    if (!BindTrack(track))
      Log::Error("The animation \"" + state.clip->name + "\" finds no " + track.property + " of \"" +
                 (track.object.empty() ? Object().name : track.object) + "\"");
  if (!state.clip->sprites.empty() && !m_Picture) m_Picture = Object().GetInChildren<SpriteHolder>(true);
  TellBehaviours(&StateBehaviour::OnStateEnter);
}

void Animator::Advance(float seconds) {
  double speed = m_Speed * m_State->speed;
  if (m_State->speedHash) speed *= GetFloat(m_State->speedHash);
  // Normalised: 0.1 seconds at speed 2 in a clip of 0.5 seconds move the time by 0.4.
  double delta = seconds * speed / m_State->clip->length;
  // An infinite or undefined step would spoil m_Time for good, so it is dropped.
  if (delta == 0 || !std::isfinite(delta)) return;
  double from = m_Time;
  m_Time += delta;
  if (!m_State->clip->events.empty()) FireEvents(from, m_Time);
}

// A step takes in the moment that it leaves, not the one that it reaches: the next step begins there.
void Animator::FireEvents(double from, double to) {
  const AnimationClip& clip = *m_State->clip;
  const bool forward = to > from;
  const int count = static_cast<int>(clip.events.size());
  // Starts one loop early because an event at the clip's very end lies at 1.0 of its loop, which
  // is the start of the next. A step from 1.0 to 1.2 finds it through loop 0.
  const double first = clip.loops ? std::floor(forward ? from : to) - 1 : 0;
  const double last = clip.loops ? std::floor(forward ? to : from) : 0;
  for (double n = 0; n <= last - first; ++n) {
    double loop = forward ? first + n : last - n;
    for (int i = 0; i < count; ++i) {
      // Played backwards, the sorted events are taken from last to first, so they fire in the
      // order they are passed.
      const AnimationEvent& event = clip.events[static_cast<std::size_t>(forward ? i : count - 1 - i)];
      double time = loop + event.time / clip.length;
      if (forward ? time < from || time >= to : time > from || time <= to) continue;
      Object().Call(event.operation, event.argument);
      // Only a new beginning ends the round; after a mere Play the remaining events still fire.
      if (!m_Entered) return;
    }
  }
}

void Animator::FollowTransitions() {
  if (!Follow(m_Controller->transitions, false)) Follow(m_State->transitions, true);
}

bool Animator::Follow(const std::vector<AnimatorTransition>& transitions, bool toItself) {
  for (const AnimatorTransition& transition : transitions) {
    // Otherwise a controller-wide transition whose conditions stay true would restart its own
    // state at every step.
    if (!toItself && transition.hash == m_State->hash) continue;
    // The time is not wrapped, so in a looping clip 2.5 means halfway through the third pass.
    if (transition.after && m_Time < *transition.after) continue;
    bool holds = true;
    for (const AnimatorCondition& condition : transition.conditions) holds = holds && Holds(condition);
    if (!holds) continue;
    // Triggers fall back only when every condition held, and before Enter, so one set again by a
    // behaviour survives. Prepare has checked that the parameters exist.
    for (const AnimatorCondition& condition : transition.conditions)
      if (m_Controller->FindParameter(condition.hash)->trigger) SetFloat(condition.hash, 0);
    Enter(*m_Controller->FindState(transition.hash), 0);
    return true;
  }
  return false;
}

bool Animator::Holds(const AnimatorCondition& condition) const {
  float value = GetFloat(condition.hash);
  switch (condition.test) {
    case ConditionTest::On: return value != 0;
    case ConditionTest::Off: return value == 0;
    case ConditionTest::Above: return value > condition.value;
    case ConditionTest::Below: return value < condition.value;
    // Exact comparison, suited to whole numbers as SetInteger stores them.
    case ConditionTest::Equal: return value == condition.value;
    case ConditionTest::Different: return value != condition.value;
  }
  return false;
}

void Animator::TellBehaviours(void (StateBehaviour::*hook)(Animator&)) {
  const AnimatorState* state = m_State;
  // A hook may rebuild m_Behaviours, so the loop goes by index and stops once m_Entered is false.
  for (std::size_t i = 0; i < m_Behaviours.size() && m_Entered; ++i) {
    if (m_Behaviours[i].state != state) continue;
    // Holds the behaviour while its hook runs, even if the list is cleared meanwhile.
    std::shared_ptr<StateBehaviour> behaviour = m_Behaviours[i].behaviour;
    ((*behaviour).*hook)(*this);
  }
}

// --- the pose --------------------------------------------------------------------------------------------------------

namespace {

// The axis is a template argument so that each one yields a plain function pointer for the table
// below.
template <float Vector3::*Axis>
void SetPosition(SceneObject& object, float value) {
  Vector3 position = object.LocalPosition();
  position.*Axis = value;
  object.SetLocalPosition(position);
}
template <float Vector3::*Axis>
void SetScale(SceneObject& object, float value) {
  Vector3 scale = object.LocalScale();
  scale.*Axis = value;
  object.SetLocalScale(scale);
}

constexpr struct {
  std::string_view name;
  void (*set)(SceneObject& object, float value);
} PoseProperties[] = {
    {"position.x", SetPosition<&Vector3::x>}, {"position.y", SetPosition<&Vector3::y>},
    {"position.z", SetPosition<&Vector3::z>}, {"scale.x", SetScale<&Vector3::x>},
    {"scale.y", SetScale<&Vector3::y>},
    {"rotation", [](SceneObject& object, float value) { object.SetLocalRotation(Quaternion::AroundZ(value)); }},
    {"active", [](SceneObject& object, float value) { object.SetActive(value > 0.5f); }}};

// The number that "color.a" or "m_Power" names in a component.
float* FindNumber(Component& component, std::string_view path) {
  std::string_view name = path.substr(0, path.find('.'));
  const Field* field = component.Type().FindField(name);
  if (!field) return nullptr;
  float* first = reinterpret_cast<float*>(reinterpret_cast<char*>(&component) + field->offset);
  // A path without a dot must name a float field itself.
  if (name == path) return field->type == &ValueTypeOf<float>() ? first : nullptr;
  std::string_view part = path.substr(name.size() + 1);
  std::string_view parts = field->type == &ValueTypeOf<Color>()     ? "rgba"
                           : field->type == &ValueTypeOf<Vector3>() ? "xyz"
                           : field->type == &ValueTypeOf<Vector2>() ? "xy"
                                                                    : "";
  // One letter only, since find would also accept "rg" or an empty part. The "a" of a Color gives
  // index 3, the fourth float.
  std::size_t index = part.size() == 1 ? parts.find(part) : std::string_view::npos;
  return index == std::string_view::npos ? nullptr : first + index;
}

}  // namespace

bool Animator::BindTrack(const AnimationTrack& track) {
  Binding binding{&track.curve};
  binding.object = track.object.empty() ? &Object() : Object().FindInHierarchy(track.object);
  if (!binding.object) return false;
  std::string_view property = track.property;
  for (const auto& pose : PoseProperties)
    if (property == pose.name) binding.setPose = pose.set;
  if (!binding.setPose) {
    // "SpriteRenderer.color.a" splits at the first dot into the type and "color.a".
    std::size_t dot = property.find('.');
    const TypeInfo* type = FindType(property.substr(0, dot));
    if (!type || dot == std::string_view::npos) return false;
    for (const ComponentPtr& component : binding.object->Components())
      if (!binding.component && component->Type().IsA(*type)) binding.component = component.get();
    if (!binding.component) return false;
    property.remove_prefix(dot + 1);
    // For "enabled" the number stays null, which tells Pose to switch the component itself.
    binding.number = property == "enabled" ? nullptr : FindNumber(*binding.component, property);
    if (!binding.number && property != "enabled") return false;
  }
  m_Bindings.push_back(binding);
  return true;
}

void Animator::Pose() {
  const AnimationClip& clip = *m_State->clip;
  const float time = static_cast<float>(Phase()) * clip.length;
  for (std::size_t i = 0; i < m_Bindings.size(); ++i) {
    // A copy, because a setter such as SetActive can run code that clears m_Bindings.
    const Binding binding = m_Bindings[i];
    const float value = binding.curve->Evaluate(time);
    if (binding.setPose && binding.object) binding.setPose(*binding.object, value);
    else if (binding.number && binding.component) {
      // The component hears of a change only when the number really differs.
      if (std::exchange(*binding.number, value) != value) binding.component->OnFieldsChanged();
    }
    else if (binding.component) binding.component->SetEnabled(value > 0.5f);
    if (!m_Entered) return;
  }
  if (clip.sprites.empty() || !m_Picture) return;
  // With fewer sprites than frames the last one stays: 2 sprites over 4 frames show 0, 1, 1, 1.
  const auto& sprite = clip.sprites[static_cast<std::size_t>(Min(CurrentFrame(), static_cast<int>(clip.sprites.size()) - 1))];
  if (m_Picture->sprite != sprite) m_Picture->sprite = sprite;
}

}  // namespace platform
