#pragma once

#include <type_traits>
#include <utility>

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
