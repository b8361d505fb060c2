#pragma once

#include <memory>
#include <utility>

#include "engine/core/reflection.h"

namespace QuestRuntime {

// A new thing of the same class with the same fields.
std::unique_ptr<Referable> copyOf(const Referable& original);

// Holds one thing whose class content chooses: an action, a condition, a piece of a text. A copy holds a copy of it.
template <class T>
class Owned {
 public:
  Owned() = default;
  template <class U>
  explicit(false) Owned(std::unique_ptr<U> thing) : thing_(std::move(thing)) {}
  Owned(const Owned& other) {
    if (other) thing_.reset(dynamic_cast<T*>(copyOf(*other).release()));
  }
  Owned(Owned&&) noexcept = default;
  Owned& operator=(Owned other) noexcept {
    std::swap(thing_, other.thing_);
    return *this;
  }

  T* get() const { return thing_.get(); }
  T* operator->() const { return thing_.get(); }
  T& operator*() const { return *thing_; }
  explicit operator bool() const { return thing_ != nullptr; }

  // The thing, if it is of that class.
  template <class U>
  U* as() const {
    return dynamic_cast<U*>(thing_.get());
  }

 private:
  std::unique_ptr<T> thing_;
};

}  // namespace QuestRuntime
