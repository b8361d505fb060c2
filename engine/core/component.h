#pragma once

#include <functional>
#include <string_view>

#include "engine/core/event.h"
#include "engine/core/object.h"
#include "engine/core/reflection.h"
#include "engine/core/routine.h"

class Collider;
class DelayedCall;

// A piece of behaviour on an object. The engine calls its hooks; a subclass calls its base's hook where it wants it.
class Component : public Referable {
 public:
  using IsComponent = void;

  ~Component() override;

  Object& object() const { return *object_; }
  const ClassInfo& classInfo() const { return *class_; }

  // Its own switch. Without it there are no frames; routines, delayed calls and area notices go on.
  bool isEnabled() const { return enabled_; }
  void setEnabled(bool enabled);
  // Switched on, on an object that is active together with all its parents.
  bool isRunning() const { return running_; }

  // Once, when the object is first active together with all its parents.
  virtual void onCreate() {}
  // Each time that `isRunning` changes.
  virtual void onEnable() {}
  virtual void onDisable() {}
  // Once, before the component's first frame.
  virtual void onStart() {}
  // Every 0.02 seconds of game time; every frame; every frame after the animation.
  virtual void onPhysicsStep() {}
  virtual void onFrame() {}
  virtual void onLateFrame() {}
  // Once, last, where `onCreate` has run.
  virtual void onDestroy() {}

  // Another collider enters an area, stays in it (told each physics step) or leaves it. Both objects hear of it, with
  // the other's collider; a disabled component too, as long as its object is active.
  virtual void onAreaEnter(Collider&) {}
  virtual void onAreaStay(Collider&) {}
  virtual void onAreaExit(Collider&) {}

  // To components on active objects: the game goes to the background or comes back, gains or loses the focus, ends.
  virtual void onPause(bool) {}
  virtual void onFocus(bool) {}
  virtual void onQuit() {}

  // Its fields were written by name, by a clip or a record, while it lives. Who keeps results of them works them out
  // anew.
  virtual void onFieldsWritten() {}

  // Starts before others in the same frame when lower.
  virtual int startOrder() const { return 0; }

  // Runs a routine up to its first wait. On an inactive object it does nothing.
  RoutineHandle start(Routine routine);
  void stopRoutines();

  // Calls back after some game time; after 0 seconds in the next frame. Several may be pending, also of one operation.
  // A call outlives hiding the object, unless it is to be dropped then. It ends with its owner.
  enum class WhenHidden { Keep, Drop };
  template <class Owner, class Base>
  requires std::is_base_of_v<Base, Owner>
  void callLater(Owner* owner, void (Base::*operation)(), double seconds, WhenHidden whenHidden = WhenHidden::Keep) {
    owner->schedule([owner, operation] { (owner->*operation)(); }, operationKey(operation), seconds, -1, whenHidden);
  }
  void callLater(std::function<void()> call, double seconds, WhenHidden whenHidden = WhenHidden::Keep) {
    schedule(std::move(call), {}, seconds, -1, whenHidden);
  }
  // By the operation's registered name.
  void callLater(std::string_view operation, double seconds, WhenHidden whenHidden = WhenHidden::Keep);
  template <class Owner, class Base>
  requires std::is_base_of_v<Base, Owner>
  void callRepeatedly(Owner* owner, void (Base::*operation)(), double firstSeconds, double interval) {
    owner->schedule([owner, operation] { (owner->*operation)(); }, operationKey(operation), firstSeconds, interval,
                    WhenHidden::Keep);
  }
  template <class Operation>
  void cancelCalls(Operation operation) {
    cancelCalls(operationKey(operation));
  }
  void cancelCalls();
  template <class Operation>
  bool awaitsCall(Operation operation) const {
    return awaitsCall(operationKey(operation));
  }

 private:
  friend class Object;
  friend class FrameLists;
  friend class Run;

  void schedule(std::function<void()> call, OperationKey key, double seconds, double interval, WhenHidden whenHidden);
  void cancelCalls(const OperationKey& key);
  bool awaitsCall(const OperationKey& key) const;

  void create();
  void updateRunning();
  void end();

  Object* object_ = nullptr;
  const ClassInfo* class_ = nullptr;
  bool enabled_ = true;
  bool created_ = false;
  bool running_ = false;
  bool started_ = false;
  int places_[kFrameHooks] = {-1, -1, -1};  // in the lists of those who have them
  std::vector<std::weak_ptr<DelayedCall>> calls_;
};

#include "engine/core/object_search.h"
