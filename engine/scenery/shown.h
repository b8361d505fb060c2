#pragma once

#include <algorithm>
#include <vector>

#include "engine/core/per_run.h"
#include "engine/core/ref.h"

// What the player program keeps about a thing while it is to be seen. It goes when the thing is hidden.
class Drawn {
 public:
  virtual ~Drawn() = default;
};

// The running components of one kind, in the order of their appearance, so that whoever draws or moves them need not
// search.
template <class T>
class Shown {
 public:
  static const std::vector<T*>& all() { return all_; }
  static void add(T* component) { all_.push_back(component); }
  static void remove(T* component) { std::erase(static_cast<std::vector<T*>&>(all_), component); }

  // For deeds that may hide or end some of them, or show others: these have their turn the next time.
  template <class Do>
  static void forEach(Do action) {
    const std::vector<Ref<T>> present(all_.begin(), all_.end());
    for (const auto& component : present) {
      if (component && component->isRunning()) action(*component);
    }
  }

 private:
  static inline PerRun<std::vector<T*>> all_;
};
