/*
 * Builds animator controllers from JSON data or from a table of rows and makes them ready to be
 * shared. Each way in fills the plain fields first and then calls Prepare, which completes clips,
 * computes name hashes and checks that names lead somewhere. Animator looks states and parameters
 * up by those hashes and uses the results of its transitions without a test, so it depends on
 * Prepare having run. WithClip copies a prepared controller and does not prepare it again.
 */
#include "platform/animation/AnimatorController.h"

#include <algorithm>

#include "platform/data/FileContext.h"
#include "platform/scene/Scene.h"
#include "platform/system/Log.h"

namespace platform {

FIELDS(AnimationEvent, time, operation, argument);
FIELDS(AnimationTrack, object, property, curve);
FIELDS(AnimationClip, name, length, frames, loops, sprites, events, tracks);
FIELDS(AnimatorCondition, parameter, test, value);
// The hashes are not listed as fields here or in the other records: they are derived from the
// names in Prepare.
FIELDS(AnimatorTransition, to, conditions, after);
FIELDS(StateBehaviour);
FIELDS(AnimatorState, name, clip, speed, speedParameter, next, transitions, behaviours);
FIELDS(AnimatorParameter, name, value, trigger);
FIELDS(AnimatorController, states, parameters, transitions);

namespace {

void CompleteClip(AnimationClip& clip, const std::string& state, const ReadContext& context) {
  // Comes first, since the message about the length uses the name.
  if (clip.name.empty()) clip.name = state;
  // At least 1, because Animator divides by the frame count and takes frames - 1 as the last
  // frame.
  if (clip.frames <= 0) clip.frames = Max(1, static_cast<int>(clip.sprites.size()));
  // Written as a negation so that NaN is refused too; Animator divides by the length.
  if (!(clip.length > 0)) context.Fail("the clip \"" + clip.name + "\" needs a length above 0");
  // Animator fires events in list order, so they must be sorted by time; events at the same time
  // keep the order they were written in.
  std::stable_sort(clip.events.begin(), clip.events.end(),
                   [](const AnimationEvent& a, const AnimationEvent& b) { return a.time < b.time; });
}

}  // namespace

std::shared_ptr<AnimatorController> AnimatorController::Load(const std::string& path) {
  return FromJson(Scenes::ReadData(path), path);
}

std::shared_ptr<AnimatorController> AnimatorController::FromJson(const Json& data, const std::string& file) {
  auto controller = std::make_shared<AnimatorController>();
  FileContext context(file);
  StaticType().Read(controller.get(), data, context);
  controller->Prepare(context);
  return controller;
}

std::shared_ptr<AnimatorController> AnimatorController::FromTable(std::span<const Row> rows,
                                                                  std::string_view speedParameter) {
  auto controller = std::make_shared<AnimatorController>();
  // Starts at 1, so the states run at their normal speed until an animator sets the parameter.
  controller->parameters.push_back({std::string(speedParameter), 1});
  for (const Row& row : rows) {
    AnimatorState& state = controller->states.emplace_back();
    state.name = row.name;
    state.speedParameter = speedParameter;
    state.clip = std::make_shared<AnimationClip>();
    state.clip->length = row.length;
    state.clip->frames = row.frames;
    state.clip->loops = row.loops;
  }
  controller->Prepare(FileContext("animation table"));
  return controller;
}

void AnimatorController::Prepare(const ReadContext& context) {
  if (states.empty()) context.Fail("an animator needs a state");
  // Must come before the states, because FindParameter compares hashes.
  for (AnimatorParameter& parameter : parameters) parameter.hash = NameHash(parameter.name);
  for (AnimatorState& state : states) {
    state.hash = NameHash(state.name);
    if (!state.clip) state.clip = std::make_shared<AnimationClip>();
    CompleteClip(*state.clip, state.name, context);
    // Animator calls its copies of these without a null test.
    std::erase(state.behaviours, nullptr);
    // "next" becomes a transition without conditions at normalised time 1. Being added last, it
    // yields to the state's own transitions. A second Prepare would add it again.
    if (!state.next.empty()) state.transitions.push_back({state.next, {}, 1.0f});
    // speedHash then stays 0, which Animator reads as no further factor.
    if (state.speedParameter.empty()) continue;
    state.speedHash = NameHash(state.speedParameter);
    if (!FindParameter(state.speedHash)) context.Fail("there is no parameter \"" + state.speedParameter + "\"");
  }
  auto resolve = [&](std::vector<AnimatorTransition>& list) {
    for (AnimatorTransition& transition : list) {
      transition.hash = NameHash(transition.to);
      if (!FindState(transition.hash)) context.Fail("there is no state \"" + transition.to + "\"");
      for (AnimatorCondition& condition : transition.conditions) {
        condition.hash = NameHash(condition.parameter);
        if (!FindParameter(condition.hash)) context.Fail("there is no parameter \"" + condition.parameter + "\"");
      }
    }
  };
  // Only now do all states have their hashes; a transition may lead to a state further down the
  // list.
  resolve(transitions);
  for (AnimatorState& state : states) resolve(state.transitions);
}

template <class T>
static const T* FindByHash(const std::vector<T>& list, std::int32_t hash) {
  // The first match wins when names repeat. The pointer leads into the list and holds only while
  // that list is unchanged.
  for (const T& item : list)
    if (item.hash == hash) return &item;
  return nullptr;
}
const AnimatorState* AnimatorController::FindState(NameId name) const { return FindByHash(states, name.hash); }
const AnimatorParameter* AnimatorController::FindParameter(NameId name) const {
  return FindByHash(parameters, name.hash);
}

std::shared_ptr<AnimationClip> AnimatorController::FindClip(std::string_view name) const {
  for (const AnimatorState& state : states)
    if (state.clip->name == name) return state.clip;
  return nullptr;
}

std::shared_ptr<AnimatorController> AnimatorController::WithClip(std::string_view replaced,
                                                                 std::shared_ptr<AnimationClip> clip) const {
  // Changes the clip that was passed in: without a name it takes the replaced one's, so it can be
  // found and replaced by that name again.
  CompleteClip(*clip, std::string(replaced), FileContext("animation clip"));
  // The copy has its own states but shares the other clips and the behaviours with this
  // controller.
  auto controller = std::make_shared<AnimatorController>(*this);
  // Replaces the clip in every state that uses one of this name; if none does, the copy simply
  // plays like the original.
  for (AnimatorState& state : controller->states)
    if (state.clip->name == replaced) state.clip = clip;
  return controller;
}

}  // namespace platform
