#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

// Routines: functions that wait and go on later, on the game's one thread.
//
//   Routine LockedChest::pick() {
//     co_await seconds(2);
//     lid->setActive(false);
//   }
//
// `start(pick())` runs it at once up to its first wait. It ends with its object, also when that is only hidden.

class RunningRoutine;

// One wait. Made by the functions below and answered by `co_await`.
struct Wait {
  enum class For { NextFrame, EndOfFrame, PhysicsStep, GameSeconds, RealSeconds, Condition };

  For what = For::NextFrame;
  double amount = 0;
  std::function<bool()> condition;
};

inline Wait nextFrame() {
  return {};
}
inline Wait endOfFrame() {
  return {.what = Wait::For::EndOfFrame};
}
inline Wait physicsStep() {
  return {.what = Wait::For::PhysicsStep};
}
inline Wait seconds(double amount) {
  return {.what = Wait::For::GameSeconds, .amount = amount};
}
inline Wait realSeconds(double amount) {
  return {.what = Wait::For::RealSeconds, .amount = amount};
}
// Tested once a frame, from the next one on.
inline Wait until(std::function<bool()> condition) {
  return {.what = Wait::For::Condition, .condition = std::move(condition)};
}

// Whatever has a `done()` can be waited for: a loading scene, a web request, a started routine.
template <class T>
concept Awaited = requires(const T& operation) {
  { operation.done() } -> std::convertible_to<bool>;
};

// What a routine function returns. It has not begun yet: start it on a component, or wait for it in another routine.
class [[nodiscard]] Routine {
 public:
  using IsRoutine = void;
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  struct promise_type {
    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept {
      struct Ending {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(Handle ended) noexcept { return ended.promise().next(); }
        void await_resume() noexcept {}
      };
      return Ending();
    }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }

    auto await_transform(Wait wait) {
      struct Waiting {
        bool await_ready() { return false; }
        void await_suspend(Handle waiting) { waiting.promise().wait(std::move(wait), waiting); }
        void await_resume() {}
        Wait wait;
      };
      return Waiting{std::move(wait)};
    }

    // Answers with the finished operation, so that its result can be read in the same line.
    template <Awaited T>
    auto await_transform(T operation) {
      struct Waiting {
        bool await_ready() { return operation.done(); }
        void await_suspend(Handle waiting) {
          waiting.promise().wait(until([this] { return operation.done(); }), waiting);
        }
        T await_resume() { return std::move(operation); }
        T operation;
      };
      return Waiting{std::move(operation)};
    }

    // Another routine runs inside this one: at once, up to its own waits. What it throws comes out here.
    auto await_transform(Routine inner) {
      struct Waiting {
        bool await_ready() { return !routine.handle_ || routine.handle_.done(); }
        std::coroutine_handle<> await_suspend(Handle waiting) {
          routine.handle_.promise().caller = waiting;
          routine.handle_.promise().runner = waiting.promise().runner;
          return routine.handle_;
        }
        void await_resume() {
          if (routine.handle_ && routine.handle_.promise().failure)
            std::rethrow_exception(routine.handle_.promise().failure);
        }
        Routine routine;
      };
      return Waiting{std::move(inner)};
    }

    void wait(Wait what, Handle waiting);
    std::coroutine_handle<> next() noexcept { return caller ? caller : std::noop_coroutine(); }

    RunningRoutine* runner = nullptr;
    std::coroutine_handle<> caller;
    std::exception_ptr failure;
  };

  Routine() = default;
  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(handle_, other.handle_);
    return *this;
  }
  ~Routine() {
    if (handle_) handle_.destroy();
  }

 private:
  friend class RunningRoutine;
  explicit Routine(Handle handle) : handle_(handle) {}

  Handle handle_;
};

// A started routine, as its starter knows it. Reads as none once the routine has ended, also when it never had to wait.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(std::weak_ptr<RunningRoutine> routine) : routine_(std::move(routine)) {}

  explicit operator bool() const { return !done(); }
  bool done() const;
  void stop();
  void pause();
  void resume();  // where it stood, with what was left of its wait

 private:
  std::weak_ptr<RunningRoutine> routine_;
};
