/*
 * Runs state machines, once a frame in the animation turn. Each layer is carried from one change
 * of state to the next while the calls of its clips are gathered; then the objects are moved, and
 * the calls are made last. prepare() ties it together: it builds `values_`, one for each parameter
 * in the machine's order, and `layers_`, whose last entries are the current states.
 */
#include "engine/animation/animator.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/scenery/shown.h"
#include "engine/widgets/rectangle.h"

REGISTER(Animator)

namespace {

// States that lead to each other without taking time are cut off here; the rest goes on in the next frame.
constexpr int kMostChanges = 16;

const FrameSystem animation(Turn::Animation, &Animator::advanceAll);

}  // namespace

void Animator::onEnable() {
  Shown<Animator>::add(this);
}

// An object that is hidden starts from the beginning when it is shown again, but keeps what the game has set.
void Animator::onDisable() {
  Shown<Animator>::remove(this);
  // If only the component is switched off while its object still shows, the layers stay where they
  // are.
  if (object().activeInScene() || !prepare()) return;
  resetTriggers();
  for (int layer = 0; layer < std::ssize(layers_); ++layer) begin(layer);
}

void Animator::resetTriggers() {
  for (int place = 0; place < std::ssize(values_); ++place) {
    if (machine->parameters()[place].kind == StateMachine::Parameter::Kind::Trigger) values_[place] = 0;
  }
}

void Animator::advanceAll() {
  Shown<Animator>::forEach([](Animator& animator) {
    const auto seconds = animator.followsRealTime() ? time().realDelta() : time().delta();
    guarded("animation", &animator, [&] { animator.advance(seconds); });
  });
}

bool Animator::followsRealTime() const {
  return realTime || rectangleOf(object());
}

// Another machine takes over what it knows of the parameters.
bool Animator::prepare() {
  // `prepared_` is the machine for which the values and layers were built. Without any machine
  // both are null, and the answer is false.
  if (prepared_.get() == machine.get()) return prepared_;
  const Ref<StateMachine> before = prepared_;
  const std::vector<float> values = std::exchange(values_, {});
  prepared_ = machine;
  layers_.clear();
  stage_.forget();
  if (!machine) return false;

  for (const auto& parameter : machine->parameters()) {
    // Places may differ between machines, so a value is carried over by name: one at place 0
    // before may land at place 2 now. A parameter that is new starts with its own value.
    const int known = before ? before->parameter(parameter.name) : -1;
    values_.push_back(known < 0 ? parameter.value : values[known]);
  }
  layers_.resize(machine->layers.size());
  for (int layer = 0; layer < std::ssize(layers_); ++layer) begin(layer);
  return true;
}

void Animator::begin(int layer) {
  layers_[layer].clear();
  // If the start state isn't found, the layer stays empty, and current() and advance() pass over
  // it.
  if (const AnimationState* first = machine->state(layer, machine->layers[layer].start))
    layers_[layer].push_back({first, PlayingClip(*first->playing)});
}

void Animator::rebind() {
  // With no machine to compare with, prepare() finds no known values, so the parameters go back to
  // their first ones.
  prepared_ = nullptr;
  prepare();
}

bool Animator::has(NameHash parameter) {
  return prepare() && machine->parameter(parameter) >= 0;
}

float Animator::value(NameHash parameter) {
  // An unknown parameter reads as 0, so flag() answers false for it.
  return has(parameter) ? values_[machine->parameter(parameter)] : 0;
}

void Animator::setValue(NameHash parameter, float value) {
  if (has(parameter)) values_[machine->parameter(parameter)] = value;
}

void Animator::play(NameHash state, int layer, float fromPart) {
  const AnimationState* wanted = prepare() ? machine->state(layer, state) : nullptr;
  if (!wanted) return logWarning("{} has no animation state of that name to play", object().name());
  // This drops the fading states too, and with no time to blend the new one has its full weight at
  // once.
  layers_[layer].assign(1, {wanted, PlayingClip(*wanted->playing, fromPart)});
}

const Animator::Playing* Animator::current(int layer) {
  if (!prepare() || layer < 0 || layer >= std::ssize(layers_) || layers_[layer].empty()) return nullptr;
  // Points into the layer, so it holds only until the layer changes.
  return &layers_[layer].back();
}

const AnimationState* Animator::state(int layer) {
  const Playing* playing = current(layer);
  return playing ? playing->state : nullptr;
}

float Animator::speedOf(const AnimationState& state) const {
  const int factor = state.speedFrom.empty() ? -1 : machine->parameter(state.speedFrom);
  // With a speed of 2, a state speed of 0.5 and a parameter at -1 the result is -1: backwards at
  // normal pace. A factor that the machine doesn't know counts as 1.
  return speed * state.speed * (factor < 0 ? 1 : values_[factor]);
}

float Animator::stateSpeed(int layer) {
  const Playing* playing = current(layer);
  return playing ? speedOf(*playing->state) : 0;
}

float Animator::stateProgress(int layer) {
  const Playing* playing = current(layer);
  return playing ? static_cast<float>(playing->clip.progress()) : 0;
}

bool Animator::isChanging(int layer) {
  return current(layer) && layers_[layer].size() > 1;
}

std::vector<const Clip*> Animator::clips(int layer) {
  std::vector<const Clip*> playing;
  if (!current(layer)) return playing;
  for (const Playing& entry : layers_[layer]) playing.push_back(&entry.clip.clip());
  return playing;
}

std::vector<Animator::Pose> Animator::poses() {
  std::vector<Pose> poses;
  if (!prepare()) return poses;
  for (int layer = 0; layer < std::ssize(layers_); ++layer) {
    for (const Playing& entry : layers_[layer])
      poses.push_back({&entry.state->pose(), entry.clip.part(), entry.weight() * machine->layers[layer].weight, layer});
  }
  return poses;
}

void Animator::advance(double seconds) {
  if (!prepare()) return;
  std::vector<const ClipCall*> calls;
  for (int layer = 0; layer < std::ssize(layers_); ++layer) advance(layer, seconds, calls);
  moveObjects();
  // Calls may play another state or rebind, which would change the layers while they are being
  // walked, so they wait until everything has moved.
  if (!calls.empty()) ClipStage::call(*this, calls);
}

// From one change of state to the next, so that a long frame ends where many short ones would.
void Animator::advance(int layer, double seconds, std::vector<const ClipCall*>& calls) {
  if (layers_[layer].empty()) return;
  for (int change = 0; change < kMostChanges; ++change) {
    double moment = 0;
    const Transition* way = nextWay(layer, seconds, moment);
    // If 0.5 seconds are left and a way opens after 0.2, the clips move by 0.2, the way is taken,
    // and the new state gets the remaining 0.3.
    playOn(layers_[layer], way ? moment : seconds, calls);
    if (!way) return;
    seconds -= moment;
    take(*way, layer);
  }
}

void Animator::playOn(Layer& playing, double seconds, std::vector<const ClipCall*>& calls) {
  for (Playing& entry : playing) {
    const float pace = speedOf(*entry.state);
    const std::size_t heard = calls.size();
    entry.clip.goTo(entry.clip.progressAfter(seconds, pace), pace, calls);
    // An interrupted clip still moves while it fades. Only the calls that it has just added are
    // cut off; those of other entries stay.
    if (entry.interrupted) calls.resize(heard);
    // Blending counts plain seconds, whatever the pace of the clip.
    entry.since += seconds;
  }
  // Whoever has taken over entirely hides those before.
  const auto whole =
      std::find_if(playing.rbegin(), playing.rend(), [](const auto& entry) { return entry.weight() >= 1; });
  // base() lies one behind the entry found, so the entry itself stays. Of A, B and C with B at
  // full weight and C at 0.4, only A goes.
  if (whole != playing.rend()) playing.erase(playing.begin(), whole.base() - 1);
}

// The way that is open first; of several at the same moment, the first in the list.
const Transition* Animator::nextWay(int layer, double within, double& moment) const {
  // The layer must not be empty; advance() has made sure of that.
  const Playing& playing = layers_[layer].back();
  const Transition* next = nullptr;
  auto consider = [&](const Transition& way, bool fromAnywhere) {
    bool triggered = false;
    for (const auto& test : way.tests) {
      if (!test.holds(values_[test.parameter])) return;
      triggered |= test.isTrigger;
    }
    // Only a trigger starts the current state again.
    if (fromAnywhere && !triggered && way.to == playing.state->name) return;
    const double opens = momentOf(way, playing);
    // At equal moments the earlier find stays, so ways from anywhere, which are looked at first,
    // win over those of the state. A clip that stands still gives infinity for a place ahead,
    // which is never within the frame.
    if (opens > within || (next && opens >= moment)) return;
    next = &way;
    moment = opens;
  };
  for (const Transition& way : machine->layers[layer].fromAnywhere) consider(way, true);
  for (const Transition& way : playing.state->next) consider(way, false);
  return next;
}

double Animator::momentOf(const Transition& way, const Playing& playing) const {
  if (way.after < 0) return 0;
  double place = way.after;
  const double progress = playing.clip.progress();
  // A loop passes the place once in every round.
  if (playing.clip.clip().loops && way.after <= 1) {
    // At progress 2.7 a way at 0.5 first gives 2.5, which has passed, so it becomes 3.5; a way at
    // 0.9 gives 2.9 and stays. With a clip of 2 seconds at pace 1, 3.5 is 1.6 seconds away.
    place += std::floor(progress);
    if (place < progress) ++place;
  }
  return playing.clip.secondsUntil(place, speedOf(*playing.state));
}

void Animator::take(const Transition& way, int layer) {
  for (const auto& test : way.tests) {
    if (test.isTrigger) values_[test.parameter] = 0;
  }
  const AnimationState* to = machine->state(layer, way.to);
  if (!to) return;
  // Marked before the push, since back() is the new state afterwards. A way without a place in the
  // clip cuts the old state off.
  layers_[layer].back().interrupted = way.after < 0;
  layers_[layer].push_back({to, PlayingClip(*to->playing), way.blend});
}

void Animator::moveObjects() {
  struct Part {
    const Clip* clip;
    float part;
    float weight;
  };
  // A copy: hooks of what is shown or hidden may play something else.
  std::vector<Part> parts;
  for (int layer = 0; layer < std::ssize(layers_); ++layer) {
    for (const Playing& entry : layers_[layer]) {
      if (!entry.clip.clip().tracks.empty())
        parts.push_back({&entry.clip.clip(), entry.clip.part(), entry.weight() * machine->layers[layer].weight});
    }
  }
  // The order counts: lower layers come first, and within a layer the older states, so that the
  // later ones are laid over them by weight.
  for (const Part& part : parts) stage_.show(object(), *part.clip, part.part, part.weight);
}
