#pragma once

#include <cstdint>
#include <memory>
#include <queue>
#include <vector>

#include "engine/core/component.h"

// Something that waits for its time: a routine or a delayed call.
class Appointment {
 public:
  virtual ~Appointment() = default;
  virtual void keep() = 0;
  // Asked once a frame while it waits for a condition.
  virtual bool isReady() { return true; }

  std::uint64_t ticket = 0;  // an entry of the agenda with an older ticket is void
};

// Who goes on when. Whatever is not due costs nothing.
class Agenda {
 public:
  enum class When { NextFrame, EndOfFrame, PhysicsStep };

  void afterGameTime(const std::shared_ptr<Appointment>& appointment, double seconds);
  void afterRealTime(const std::shared_ptr<Appointment>& appointment, double seconds);
  void at(When when, const std::shared_ptr<Appointment>& appointment);

  // Routines and delayed calls that are due; nothing runs in the frame in which it was put down.
  void keepDue();
  void keep(When when);

 private:
  struct Entry {
    double due;
    std::uint64_t order;
    std::int64_t frame;
    std::uint64_t ticket;
    std::shared_ptr<Appointment> appointment;

    bool operator>(const Entry& other) const { return due != other.due ? due > other.due : order > other.order; }
  };
  using Queue = std::priority_queue<Entry, std::vector<Entry>, std::greater<>>;

  Entry entry(const std::shared_ptr<Appointment>& appointment, double due);
  void takeDue(Queue& queue, double now, std::vector<Entry>& due);
  void keepAll(std::vector<Entry>& due);

  Queue gameTime_;
  Queue realTime_;
  std::vector<Entry> lists_[3];
  std::uint64_t order_ = 0;
};

class DelayedCall : public Appointment, public std::enable_shared_from_this<DelayedCall> {
 public:
  void keep() override;
  void cancel() {
    ++ticket;
    cancelled_ = true;
  }
  bool cancelled() const { return cancelled_; }

  Ref<Component> owner;
  std::function<void()> call;
  OperationKey key{};
  double due = 0;
  double interval = -1;
  int hidings = -1;  // of its object when the call was made, when hiding drops it

 private:
  bool cancelled_ = false;
};

// A started routine.
class RunningRoutine : public Appointment, public std::enable_shared_from_this<RunningRoutine> {
 public:
  RunningRoutine(Component& owner, Routine routine);

  void begin();
  void keep() override;
  bool isReady() override;
  void await(Wait wait, std::coroutine_handle<> waiting);
  void stop();
  void pause();
  void resume();
  bool ended() const { return ended_; }
  const Component* owner() const { return owner_; }

 private:
  void proceed();
  void end();
  void putDown();

  Ref<Component> owner_;
  Routine routine_;
  std::coroutine_handle<> waiting_;
  Wait wait_;
  double due_ = 0;
  bool running_ = false;
  bool ended_ = false;
  bool paused_ = false;
};
