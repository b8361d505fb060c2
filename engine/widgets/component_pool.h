#pragma once

#include <algorithm>
#include <vector>

#include "engine/core/scene.h"

// Keeps copies of a template for lists that are filled again and again.
template <class T>
class ComponentPool {
 public:
  ComponentPool() = default;
  ComponentPool(T& original, Object* parent, int startSize = 0) : original_(&original), parent_(parent) {
    for (int made = 0; made < startSize; ++made) giveBack(create());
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
    entry->object().setSiblingIndex(static_cast<int>(entry->object().parent()->children().size()));
    entry->object().setActive(true);
    return *entry;
  }

  void giveBack(T& entry) {
    std::erase_if(used_, [&](const Ref<T>& used) { return used == &entry; });
    entry.object().setActive(false);
    free_.push_back(&entry);
  }

  void giveBackAll() {
    for (const auto& entry : std::exchange(used_, {})) {
      if (!entry) continue;
      entry->object().setActive(false);
      free_.push_back(entry);
    }
  }

  // Those in use, in the order in which they were handed out.
  const std::vector<Ref<T>>& used() const { return used_; }

 private:
  T& create() { return instantiate(*original_, parent_); }

  Ref<T> original_;
  Ref<Object> parent_;
  std::vector<Ref<T>> used_;
  std::vector<Ref<T>> free_;
};
