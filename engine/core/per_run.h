#pragma once

#include <type_traits>
#include <utility>

#include "engine/core/event.h"
#include "engine/core/ref.h"

// Static state that belongs to one run of the game goes back to its first value when the next run begins.
class RunState {
 public:
  RunState(const RunState&) = delete;
  static void resetAll();

 protected:
  RunState();
  ~RunState();
  virtual void reset() = 0;

 private:
  RunState* next_;
};

// `static inline PerRun<Ref<GameManager>> Instance;` is a Ref<GameManager> that is none again in the next run.
// Everything that is static and changes while the game runs is written so; constants are not.
template <class T>
class PerRun : public T, private RunState {
 public:
  PerRun() = default;
  explicit(false) PerRun(T first) : T(first), first_(std::move(first)) {}

  using T::operator=;

 private:
  struct Nothing {};

  void reset() override {
    if constexpr (std::is_copy_constructible_v<T>) {
      static_cast<T&>(*this) = first_;
    } else {
      static_cast<T&>(*this) = T();
    }
  }

  [[no_unique_address]] std::conditional_t<std::is_copy_constructible_v<T>, T, Nothing> first_{};
};

// Hundreds of headers hold an `Instance` or an event, and every source that includes one compiles it. So these two
// share all that does not depend on their types.
class ReferenceOfRun : private RunState {
 protected:
  explicit ReferenceOfRun(WeakLink& reference) : reference_(reference) {}

 private:
  void reset() override;
  WeakLink& reference_;
};

class EventOfRun : private RunState {
 protected:
  explicit EventOfRun(Listeners& event) : event_(event) {}

 private:
  void reset() override;
  Listeners& event_;
};

template <class T>
class PerRun<Ref<T>> : public Ref<T>, private ReferenceOfRun {
 public:
  PerRun() : ReferenceOfRun(static_cast<WeakLink&>(*this)) {}
  using Ref<T>::operator=;
};

template <class... Args>
class PerRun<Event<Args...>> : public Event<Args...>, private EventOfRun {
 public:
  PerRun() : EventOfRun(static_cast<Listeners&>(*this)) {}
};

// Numbers, flags, enumerations and pointers.
template <class T>
requires(std::is_scalar_v<T>) class PerRun<T> : private RunState {
 public:
  PerRun() = default;
  explicit(false) PerRun(T first) : value_(first), first_(first) {}

  operator T&() { return value_; }
  operator const T&() const { return value_; }
  PerRun& operator=(T value) {
    value_ = value;
    return *this;
  }

 private:
  void reset() override { value_ = first_; }

  T value_{};
  T first_{};
};
