#pragma once

#include "engine/animation/clip.h"
#include "engine/core/name_hash.h"

// The way from one state to another.
struct Transition {
  std::string to;
  // What has to hold: "Moving & Weapon = 3 & Velocity Z > 0.5 & !IsDead". A trigger holds until a way uses it up.
  std::string when;
  // Not before this part of the clip has been played; 1 is its end. Without `when` and `after` the end is meant.
  float after = -1;
  float blend = 0.15f;  // seconds

  FIELDS(to, when, after, blend)

  struct Test {
    int parameter = 0;
    char comparison = '!';  // < > = and ! for "not equal": a flag that is on is not 0
    float value = 0;
    bool isTrigger = false;

    bool holds(float actual) const;
  };
  std::vector<Test> tests;  // what `when` says
};

struct AnimationState {
  std::string name;
  std::string clip;  // when it isn't called like the state
  std::string tag;
  float speed = 1;               // below 0 it runs backwards
  std::string speedFrom;         // a float parameter that multiplies the speed
  std::vector<Transition> next;  // the first that holds is taken

  FIELDS(name, clip, tag, speed, speedFrom, next)

  // What a figure does in it: the clip's pose, or the one that is called like the state.
  const std::string& pose() const;

  const Clip* playing = nullptr;  // always there once the machine is loaded
};

// States of which one is current: the whole body, or the arms above walking legs.
struct AnimationLayer {
  std::string name;
  std::string start;  // the first state when it is empty
  float weight = 1;
  Dictionary<std::string, AnimationState> states;
  std::vector<Transition> fromAnywhere;

  FIELDS(name, start, weight, states, fromAnywhere)
};

// What a character, a door or a popup can do and how it gets from one thing to the next: parameters that the game sets,
// states that play clips, and the ways between them.
class StateMachine : public ClipLibrary {
 public:
  Dictionary<std::string, bool> flags;
  Dictionary<std::string, int> numbers;
  Dictionary<std::string, float> floats;
  std::vector<std::string> triggers;
  std::vector<Ref<ClipLibrary>> libraries;  // searched after its own clips
  std::vector<AnimationLayer> layers;

  struct Parameter {
    enum class Kind { Flag, Number, Float, Trigger };

    std::string name;
    Kind kind;
    float value;
  };

  // All parameters with their first values, in one list.
  const std::vector<Parameter>& parameters() const { return parameters_; }
  int parameter(NameHash name) const;  // its place, or −1
  const Clip* findClip(std::string_view name) const;
  const AnimationState* state(int layer, NameHash name) const;
  // Every clip that a state plays.
  std::vector<const Clip*> playedClips() const;

  // Once all fields are set: reads the conditions and finds the clips. Mistakes are noted like all faults of content.
  void onLoaded() override;

  FIELDS(flags, numbers, floats, triggers, libraries, layers)

 private:
  void fault(const std::string& what) const;
  void prepare(AnimationLayer& layer);
  void prepare(const AnimationLayer& layer, Transition& transition, std::string_view from);
  void readTest(std::string_view text, Transition& transition, std::string_view from);

  std::vector<Parameter> parameters_;
  Dictionary<int, int> places_;
};
