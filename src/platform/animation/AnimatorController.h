#pragma once
// What an animator plays: states with their clips, parameters, and the ways from state to state. Animators share it,
// so it does not change once it is made.
//
//   { "parameters": [ { "name": "Show" } ],
//     "states": [
//       { "name": "Hidden", "transitions": [ { "to": "Showing", "conditions": [ { "parameter": "Show" } ] } ] },
//       { "name": "Showing", "clip": { "length": 0.5, "frames": 2, "sprites": [ "hud.json#a", "hud.json#b" ],
//                    "events": [ { "time": 0.2, "operation": "Post", "argument": "Pling" } ] } } ] }
//
// The first state is the one to begin with.

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "platform/data/Hash.h"
#include "platform/drawing/Sprite.h"
#include "platform/math/Curve.h"

namespace platform {

class Animator;

struct AnimationEvent {
  float time = 0;               // seconds from the clip's start
  std::string operation;        // called on every component of the animator's object that has it
  std::vector<Argument> argument;
  RECORD(AnimationEvent);
};

// Drives one number of the animated object, or of the object below it that `object` names: "position.x", "rotation",
// "scale.x", "active", "SpriteRenderer.enabled", or a field of a component, "SpriteRenderer.color.a".
struct AnimationTrack {
  std::string object, property;
  Curve curve;                  // over the clip's seconds
  RECORD(AnimationTrack);
};

struct AnimationClip {
  std::string name;             // that of its state when left out
  float length = 1;             // seconds
  int frames = 0;               // as many as sprites when left out
  bool loops = false;
  std::vector<std::shared_ptr<Sprite>> sprites;   // one a frame, for the first SpriteRenderer or Image on the object or below
  std::vector<AnimationEvent> events;
  std::vector<AnimationTrack> tracks;
  RECORD(AnimationClip);
};

ENUM_TABLE(ConditionTest, On, Off, Above, Below, Equal, Different);

struct AnimatorCondition {
  std::string parameter;
  ConditionTest test = ConditionTest::On;
  float value = 0;
  std::int32_t hash = 0;        // of the parameter
  RECORD(AnimatorCondition);
};

struct AnimatorTransition {
  std::string to;
  std::vector<AnimatorCondition> conditions;   // all must hold
  std::optional<float> after;                  // and the normalised time must have come this far
  std::int32_t hash = 0;                       // of the state
  RECORD(AnimatorTransition);
};

// Something that happens as a state comes and goes. Each animator has its own copy, fields included.
class StateBehaviour : public VariantRecord {
  VARIANT(StateBehaviour, VariantRecord);

 public:
  virtual void OnStateEnter(Animator&) {}
  virtual void OnStateUpdate(Animator&) {}   // each step after the one that entered
  virtual void OnStateExit(Animator&) {}     // the animator still answers with this state
};

struct AnimatorState {
  std::string name;
  std::shared_ptr<AnimationClip> clip;   // in place, or the path of a file of its own; a still second when left out
  float speed = 1;
  std::string speedParameter;            // a further factor
  std::string next;                      // goes there when the clip has ended
  std::vector<AnimatorTransition> transitions;
  std::vector<std::shared_ptr<StateBehaviour>> behaviours;
  std::int32_t hash = 0, speedHash = 0;
  RECORD(AnimatorState);
};

struct AnimatorParameter {
  std::string name;
  float value = 0;                       // flags are 0 and 1
  bool trigger = false;                  // falls back when a transition used it
  std::int32_t hash = 0;
  RECORD(AnimatorParameter);
};

struct AnimatorController {
  std::vector<AnimatorState> states;
  std::vector<AnimatorParameter> parameters;
  std::vector<AnimatorTransition> transitions;   // from whichever state

  struct Row {
    std::string_view name;
    int frames = 1;
    float length = 1;
    bool loops = false;
  };

  static std::shared_ptr<AnimatorController> Load(const std::string& path);   // below the data folder
  // States without pictures, all sped by one parameter that is 1 at first.
  static std::shared_ptr<AnimatorController> FromTable(std::span<const Row> rows,
                                                       std::string_view speedParameter = "TimeScale");
  static std::shared_ptr<AnimatorController> FromJson(const Json& data, const std::string& file);

  const AnimatorState* FindState(NameId name) const;
  const AnimatorParameter* FindParameter(NameId name) const;
  std::shared_ptr<AnimationClip> FindClip(std::string_view name) const;

  // A controller of the same states in which one clip takes another's place.
  std::shared_ptr<AnimatorController> WithClip(std::string_view replaced, std::shared_ptr<AnimationClip> clip) const;

 private:
  void Prepare(const ReadContext& context);   // hashes, defaults, order of events; names that lead nowhere are errors
  RECORD(AnimatorController);
};

}  // namespace platform
