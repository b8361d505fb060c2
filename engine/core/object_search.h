/*
 * Finds components by type on one object, below it and above it. The searches test components
 * through componentAs; the single ones stop at the first match, the others gather into one vector.
 * Going down, an object's own components come before those of its children.
 */
#pragma once

// The searches by type that object.h declares.

#include "engine/core/object.h"

// The component as a T, or none. The answer is the same for all components of a class, so the class keeps it.
template <class T>
T* componentAs(Component* component) {
  if constexpr (std::is_same_v<std::remove_const_t<T>, Component>) {
    return component;
  } else {
    // One question for each T, so its number picks the same place in every class's table. The cast
    // runs only when a class is first asked.
    static constinit ClassInfo::Question question{
        [](Component* asked) -> const void* { return dynamic_cast<T*>(asked); }};
    return static_cast<T*>(component->classInfo().answer(question, component));
  }
}

template <class T>
T* Object::find() const {
  for (Component* component : components_) {
    if (T* found = componentAs<T>(component)) return found;
  }
  return nullptr;
}

template <class T>
T* Object::findBelow(Inactive inactive) const {
  // Looks at the object's own flag, not at its parents', and an inactive object hides everything
  // below it.
  if (inactive == Inactive::Skip && !active_) return nullptr;
  if (T* found = find<T>()) return found;
  for (const Object* child : children_) {
    if (T* found = child->findBelow<T>(inactive)) return found;
  }
  return nullptr;
}

template <class T>
T* Object::findAbove(Inactive inactive) const {
  for (const Object* object = this; object; object = object->parent_) {
    // An inactive object is only passed over; its parents are still searched.
    if (inactive == Inactive::Skip && !object->active_) continue;
    if (T* found = object->find<T>()) return found;
  }
  return nullptr;
}

template <class T>
std::vector<T*> Object::findAll() const {
  std::vector<T*> all;
  for (Component* component : components_) {
    if (T* found = componentAs<T>(component)) all.push_back(found);
  }
  return all;
}

template <class T>
void collectBelow(const Object& object, Inactive inactive, std::vector<T*>& all) {
  if (inactive == Inactive::Skip && !object.active()) return;
  for (Component* component : object.components()) {
    if (T* found = componentAs<T>(component)) all.push_back(found);
  }
  for (const Object* child : object.children()) collectBelow(*child, inactive, all);
}

template <class T>
std::vector<T*> Object::findAllBelow(Inactive inactive) const {
  std::vector<T*> all;
  collectBelow(*this, inactive, all);
  return all;
}
