#pragma once

#include <algorithm>
#include <limits>
#include <vector>

#include "engine/core/scene.h"

// Keeps copies of a template for lists that are filled again and again.
template <class T>
class ComponentPool {
 public:
  ComponentPool() = default;
  ComponentPool(T& original, Object* parent, int startSize = 0) : original_(&original), parent_(parent) {
    for (int made = 0; made < startSize; ++made) keep(create());
  }

  explicit operator bool() const { return original_; }

  // The last one of its siblings, switched on.
  T& get() {
    T* entry = nullptr;
    while (!free_.empty() && !entry) {
      entry = free_.back();
      free_.pop_back();
    }
    if (!entry) entry = &create();
    used_.push_back(entry);
    entry->object().setSiblingIndex(std::numeric_limits<int>::max());
    entry->object().setActive(true);
    return *entry;
  }

  // An entry that is not in use stays as it is: given back twice, it would be handed out twice.
  void giveBack(T& entry) {
    if (std::erase_if(used_, [&](const Ref<T>& used) { return used == &entry; })) keep(entry);
  }

  void giveBackAll() {
    for (const auto& entry : std::exchange(used_, {})) {
      if (entry) keep(*entry);
    }
  }

  // Those in use, in the order in which they were handed out.
  const std::vector<Ref<T>>& used() const { return used_; }

 private:
  T& create() { return instantiate(*original_, parent_); }
  void keep(T& entry) {
    entry.object().setActive(false);
    free_.push_back(&entry);
  }

  Ref<T> original_;
  Ref<Object> parent_;
  std::vector<Ref<T>> used_;
  std::vector<Ref<T>> free_;
};
