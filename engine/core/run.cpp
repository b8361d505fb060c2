#include "engine/core/run.h"

#include <algorithm>

#include "engine/core/agenda.h"
#include "engine/core/log.h"

namespace {

// A frame that took longer than this, after a hitch or a breakpoint, counts as this long.
constexpr double kLongestFrame = 1.0 / 3;
// Whoever finds more time than this between two frames has not been running: the machine has slept.
constexpr std::chrono::seconds kLongestGap(5);
// Starts that cause starts without end are cut off here; the rest begins in the next frame.
constexpr int kStartRounds = 100;

Run* theRun = nullptr;

std::vector<void (*)()>& systems(Turn turn) {
  static std::vector<void (*)()> all[static_cast<int>(Turn::Leave) + 1];
  return all[static_cast<int>(turn)];
}

void takeTurn(Turn turn) {
  for (const auto step : systems(turn)) guarded("engine system", nullptr, step);
}

// Ends something after its time, even when it is hidden meanwhile.
class DelayedEnd : public Appointment {
 public:
  explicit DelayedEnd(Referable* thing) : thing_(thing) {}
  void keep() override { destroy(thing_); }

 private:
  Ref<Referable> thing_;
};

}  // namespace

FrameSystem::FrameSystem(Turn turn, void (*step)()) {
  systems(turn).push_back(step);
}

void FrameLists::join(Component& component) {
  for (const FrameHook hook : {kPhysicsStepHook, kFrameHook, kLateFrameHook}) {
    // A component that was switched off and on inside a hook has joined already.
    if (!component.classInfo().has(hook) || component.places_[hook] >= 0) continue;
    component.places_[hook] = static_cast<int>(lists_[hook].components.size());
    lists_[hook].components.push_back(&component);
  }
}

void FrameLists::leave(Component& component) {
  for (int hook = 0; hook < kFrameHooks; ++hook) {
    const int place = std::exchange(component.places_[hook], -1);
    if (place < 0) continue;
    lists_[hook].components[place] = nullptr;
    ++lists_[hook].gaps;
  }
}

void FrameLists::call(FrameHook hook) {
  constexpr void (Component::*kHooks[])() = {&Component::onPhysicsStep, &Component::onFrame, &Component::onLateFrame};
  constexpr const char* kNames[] = {"onPhysicsStep", "onFrame", "onLateFrame"};
  List& list = lists_[hook];
  const auto call = kHooks[hook];

  // What joins meanwhile has its first turn in the next frame. The guard stands outside the loop, since it is entered
  // ten thousand times a frame and left almost never.
  const std::size_t count = list.components.size();
  for (std::size_t place = 0; place < count; ++place) {
    try {
      for (; place < count; ++place) {
        if (Component* component = list.components[place]) (component->*call)();
      }
    } catch (...) {
      reportFailure(kNames[hook], list.components[place]);
    }
  }

  if (list.gaps * 4 < static_cast<int>(list.components.size())) return;
  std::erase(list.components, nullptr);
  list.gaps = 0;
  for (std::size_t place = 0; place < list.components.size(); ++place)
    list.components[place]->places_[hook] = static_cast<int>(place);
}

Run::Run() : agenda_(std::make_unique<Agenda>()) {
  if (theRun) throw std::logic_error("a run has begun before the last one ended");
  theRun = this;
}

Run::~Run() {
  tellActive("onQuit", [](Component& component) { component.onQuit(); });
  takeTurn(Turn::Leave);
  scenes.endAll();
  graveyard_.clear();
  RunState::resetAll();
  agenda_.reset();
  theRun = nullptr;
}

Run& Run::current() {
  if (!theRun) throw std::logic_error("no run of the game has begun");
  return *theRun;
}

bool Run::exists() {
  return theRun;
}

Clock& time() {
  return Run::current().clock;
}

Random& dice() {
  return Run::current().dice;
}

void Run::frame(double realSeconds) {
  noticeSleep();
  clock.advance(std::clamp(realSeconds, 0.0, kLongestFrame));
  lastFrame_ = clock.trusted();
  takeTurn(Turn::Begin);
  scenes.proceed();

  startComponents();
  physicsSteps();
  frameLists.call(kFrameHook);
  agenda_->keepDue();
  takeTurn(Turn::Animation);
  frameLists.call(kLateFrameHook);
  takeTurn(Turn::Draw);
  agenda_->keep(Agenda::When::EndOfFrame);
  destroyDoomed();
  takeTurn(Turn::End);
}

// Nobody tells a window that the machine sleeps. For the game it is a pause like any other.
void Run::noticeSleep() {
  if (!lastFrame_ || clock.trusted() - *lastFrame_ <= kLongestGap) return;
  pause(true);
  pause(false);
}

void Run::startComponents() {
  for (int round = 0; round < kStartRounds && !starting_.empty(); ++round) {
    auto starting = std::exchange(starting_, {});
    std::stable_sort(starting.begin(), starting.end(), [](const auto& a, const auto& b) {
      return (a ? a->startOrder() : 0) < (b ? b->startOrder() : 0);
    });
    for (const auto& component : starting) {
      if (!component || component->started_ || !component->running_) continue;
      component->started_ = true;
      guarded("onStart", component, [&] { component->onStart(); });
      if (component && component->running_) frameLists.join(*component);
    }
  }
}

void Run::physicsSteps() {
  if (!automaticPhysics_) return;
  physicsTime_ += clock.delta();
  for (; physicsTime_ >= Clock::kPhysicsStep; physicsTime_ -= Clock::kPhysicsStep) physicsStep(Clock::kPhysicsStep);
}

void Run::physicsStep(float seconds) {
  clock.setPhysicsDelta(seconds);
  frameLists.call(kPhysicsStepHook);
  takeTurn(Turn::PhysicsStep);
  agenda_->keep(Agenda::When::PhysicsStep);
  clock.setPhysicsDelta(Clock::kPhysicsStep);
}

void Run::destroyAfter(Referable* thing, double seconds) {
  agenda_->afterGameTime(std::make_shared<DelayedEnd>(thing), seconds);
}

void Run::destroyDoomed() {
  while (!doomed_.empty()) {
    for (const auto& thing : std::exchange(doomed_, {})) destroyNow(thing);
  }
  graveyard_.clear();
}

void Run::end(Object& object) {
  if (object.isBeingDestroyed()) return;
  object.end();
  if (object.parent_ || object.scene_) object.leaveParent();
  object.parent_ = nullptr;
  object.scene_ = nullptr;
  graveyard_.emplace_back(&object);
}

void Run::end(Component& component) {
  auto& siblings = component.object_->components_;
  const auto place = std::find(siblings.begin(), siblings.end(), &component);
  if (place == siblings.end() || component.object_->destroyed_) return;
  siblings.erase(place);
  component.end();
  graveyard_.emplace_back(&component);
}

template <class Hook>
void Run::tellActive(const char* name, Hook hook) {
  for (Component* found : findEvery<Component>()) {
    const Ref<Component> component = found;
    if (!component) continue;  // one told before has destroyed it
    guarded(name, component, [&] { hook(*component); });
  }
}

void Run::pause(bool paused) {
  lastFrame_.reset();
  tellActive("onPause", [&](Component& component) { component.onPause(paused); });
  if (paused) takeTurn(Turn::Leave);
}

void Run::focus(bool focused) {
  tellActive("onFocus", [&](Component& component) { component.onFocus(focused); });
  if (!focused) takeTurn(Turn::Leave);
}
