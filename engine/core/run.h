#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/clock.h"
#include "engine/core/per_run.h"
#include "engine/core/scene.h"
#include "engine/maths/random.h"

class Agenda;

// Where an engine system takes its turn in a frame.
enum class Turn {
  Begin,        // results from outside: input, web requests, services
  PhysicsStep,  // after the components' own step, 0.02 seconds of game time each
  Animation,    // after routines and delayed calls
  Draw,         // after the late frame: layout, cameras, picture
  End,          // after the destroys, when nothing is half done
  Leave,        // between frames, after all have heard that the player looks away, lets the game rest or ends it
};

// Joins a system to every frame of every run: `const FrameSystem stepping(Turn::PhysicsStep, &stepWorld);`
class FrameSystem {
 public:
  FrameSystem(Turn turn, void (*step)());
};

// The components that have a hook of their own for each frame, in the order in which they were switched on.
class FrameLists {
 public:
  void join(Component& component);
  void leave(Component& component);
  void call(FrameHook hook);

 private:
  struct List {
    std::vector<Component*> components;
    int gaps = 0;
  };
  std::array<List, kFrameHooks> lists_;
};

// One run of the game, from its start to its quit. A test can end it and begin the next one in the same process.
class Run {
 public:
  Run();
  ~Run();
  static Run& current();
  static bool exists();

  // One turn of everything, in the engine's fixed order.
  void frame(double realSeconds);

  void pause(bool paused);
  void focus(bool focused);
  // Asks for the end; the program leaves its loop after this frame.
  void quit() { quitting_ = true; }
  bool isQuitting() const { return quitting_; }

  // Physics steps can be made by hand instead, as when a location settles.
  void setAutomaticPhysics(bool automatic) { automaticPhysics_ = automatic; }
  void physicsStep(float seconds);

  Clock clock;
  Random dice;
  Scenes scenes;
  FrameLists frameLists;

  Agenda& agenda() { return *agenda_; }
  void awaitStart(Component& component) { starting_.push_back(&component); }
  void destroyLater(Referable* thing) { doomed_.push_back(thing); }
  void destroyAfter(Referable* thing, double seconds);
  void end(Object& object);
  void end(Component& component);
  // Keeps something that has ended until the frame ends, since functions of it may still be running.
  void bury(std::unique_ptr<Referable> ended) { graveyard_.push_back(std::move(ended)); }

 private:
  void noticeSleep();
  void startComponents();
  void physicsSteps();
  void destroyDoomed();
  template <class Hook>
  void tellActive(const char* name, Hook hook);

  std::unique_ptr<Agenda> agenda_;
  std::vector<Ref<Component>> starting_;
  std::vector<Ref<Referable>> doomed_;
  // What has ended keeps its memory until no function of it can be running.
  std::vector<std::unique_ptr<Referable>> graveyard_;
  std::optional<Clock::WallTime> lastFrame_;  // none before the first one, and after a pause
  double physicsTime_ = 0;
  bool automaticPhysics_ = true;
  bool quitting_ = false;
};

// The one source of chance.
Random& dice();
