/*
 * Prepares a state machine for use: it turns the texts of its content into parameter places, clip
 * pointers and tests. onLoaded first builds the list of parameters and the table of their places,
 * then prepares each layer, whose states and transitions look names up in both. Mistakes are
 * reported through fault and loading goes on. Afterwards the lookups by name hash, clip name and
 * layer only read what was prepared.
 */
#include "engine/animation/state_machine.h"

#include <fmt/format.h>

#include "engine/content/content_reader.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"

REGISTER(StateMachine)

namespace {

// Stands in for a missing clip. Its address is the mark by which pose recognises it, so states
// must point at this one and not at a copy.
const Clip kStill{.name = "Still"};

}  // namespace

// Flags and triggers are compared as numbers too: a flag that is on is 1, so the default test "not
// equal to 0" holds for it.
bool Transition::Test::holds(float actual) const {
  switch (comparison) {
    case '<':
      return actual < value;
    case '>':
      return actual > value;
    case '=':
      return actual == value;
    default:
      return actual != value;
  }
}

// Needs playing to be set, which prepare sees to. A state that stands still takes its own name as
// the pose, because the name "Still" would say nothing about it.
const std::string& AnimationState::pose() const {
  if (playing == &kStill) return name;
  return playing->pose.empty() ? playing->name : playing->pose;
}

int StateMachine::parameter(NameHash name) const {
  const int* place = places_.find(name);
  return place ? *place : -1;
}

const Clip* StateMachine::findClip(std::string_view name) const {
  // The machine's own clips hide those of the same name in the libraries, and an earlier library
  // hides a later one.
  if (const Clip* own = clip(name)) return own;
  for (const auto& library : libraries) {
    if (const Clip* shared = library ? library->clip(name) : nullptr) return shared;
  }
  return nullptr;
}

const AnimationState* StateMachine::state(int layer, NameHash name) const {
  if (layer < 0 || layer >= std::ssize(layers)) return nullptr;
  for (const auto& [key, state] : layers[layer].states) {
    if (NameHash(key) == name) return &state;
  }
  return nullptr;
}

std::vector<const Clip*> StateMachine::playedClips() const {
  std::vector<const Clip*> played;
  for (const AnimationLayer& layer : layers) {
    for (const auto& [name, state] : layer.states) {
      if (std::find(played.begin(), played.end(), state.playing) == played.end()) played.push_back(state.playing);
    }
  }
  return played;
}

void StateMachine::onLoaded() {
  ClipLibrary::onLoaded();
  // Cleared first, so that loading again doesn't double the list. The order is flags, numbers,
  // floats, triggers, and a parameter's place in it is what tests refer to. If two kinds share a
  // name, the later one gets the name's place.
  parameters_.clear();
  for (const auto& [name, value] : flags) parameters_.push_back({name, Parameter::Kind::Flag, value ? 1.0f : 0.0f});
  for (const auto& [name, value] : numbers)
    parameters_.push_back({name, Parameter::Kind::Number, static_cast<float>(value)});
  for (const auto& [name, value] : floats) parameters_.push_back({name, Parameter::Kind::Float, value});
  for (const std::string& name : triggers) parameters_.push_back({name, Parameter::Kind::Trigger, 0});

  places_.clear();
  for (int place = 0; place < std::ssize(parameters_); ++place) places_[NameHash(parameters_[place].name)] = place;
  for (AnimationLayer& layer : layers) prepare(layer);
}

void StateMachine::fault(const std::string& what) const {
  ContentReader(path()).fault({}, what);
}

void StateMachine::prepare(AnimationLayer& layer) {
  if (layer.start.empty() && !layer.states.empty()) layer.start = layer.states.begin()->first;
  for (auto& [name, state] : layer.states) {
    state.name = name;
    // Without a clip name the state's own name is tried. Finding nothing is then no fault, while a
    // clip that was named and is unknown is one.
    state.playing = findClip(state.clip.empty() ? name : state.clip);
    if (!state.playing && !state.clip.empty())
      fault(fmt::format("the state {} plays an unknown clip {}", name, state.clip));
    // A state without a clip stands still for a second, so that whoever waits for its end gets on.
    if (!state.playing) state.playing = &kStill;
    if (!state.speedFrom.empty() && parameter(state.speedFrom) < 0)
      fault(fmt::format("the state {} takes its speed from an unknown parameter {}", name, state.speedFrom));
  }
  for (auto& [name, state] : layer.states) {
    for (Transition& transition : state.next) prepare(layer, transition, name);
  }
  for (Transition& transition : layer.fromAnywhere) prepare(layer, transition, "anywhere");
}

void StateMachine::prepare(const AnimationLayer& layer, Transition& transition, std::string_view from) {
  if (!layer.states.contains(transition.to))
    fault(fmt::format("the way from {} leads to no state: {}", from, transition.to));
  transition.tests.clear();
  if (trimmed(transition.when).empty()) {
    // A way without conditions waits for the clip's end, unless `after` names another part: 0.5
    // stays 0.5. Where there are conditions, a negative `after` is kept.
    if (transition.after < 0) transition.after = 1;
    return;
  }
  for (const std::string& test : split(transition.when, "&")) readTest(trimmed(test), transition, from);
}

void StateMachine::readTest(std::string_view text, Transition& transition, std::string_view from) {
  Transition::Test test;
  std::string_view name = text;
  // The search starts at the second character, so that the "!" of "!IsDead" isn't taken for a
  // comparison.
  const auto comparison = text.find_first_of("<>=!", 1);
  if (comparison != std::string_view::npos) {
    name = trimmed(text.substr(0, comparison));
    test.comparison = text[comparison];
    std::string_view value = text.substr(comparison + 1);
    if (value.starts_with('=')) value.remove_prefix(1);
    // A value that reads as a flag becomes 1 or 0, the same numbers in which flags are stored.
    const auto flag = fromText<bool>(value);
    const auto number = flag ? std::optional<float>(*flag) : fromText<float>(value);
    if (!number) return fault(fmt::format("the way from {} compares {} with no number: {}", from, name, text));
    test.value = *number;
  } else if (text.starts_with('!')) {
    // "!IsDead" becomes "IsDead = 0", as test.value is still 0. A bare "Moving" keeps the default
    // comparison and means "not 0".
    name.remove_prefix(1);
    test.comparison = '=';
  }

  test.parameter = parameter(name);
  if (test.parameter < 0) return fault(fmt::format("the way from {} asks for an unknown parameter: {}", from, name));
  if (parameters_[test.parameter].kind == Parameter::Kind::Trigger) test.isTrigger = true;
  transition.tests.push_back(test);
}
