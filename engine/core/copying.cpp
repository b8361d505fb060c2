/*
 * Clones an object together with its components and children, and puts clones into a scene or
 * under a parent. The work has two passes: copyTree() builds the new tree with fresh components
 * and notes in copies_ which original became which copy, then copy() fills the fields and
 * redirects references. The notes belong to one copying, so each entry function starts with a new
 * Copying. place() adds what an instance needs beyond that: a name, an optional placement and a
 * home.
 */
#include <unordered_map>

#include "engine/core/scene.h"

namespace {

// Copies a tree; references inside it lead to the copies, all others stay as they are.
class Copying {
 public:
  std::unique_ptr<Object> copy(Object& original) {
    auto made = copyTree(original);
    // Fields wait until the whole tree stands: a field of the first child may refer to the last
    // one, whose copy must already be in copies_.
    for (const auto& [from, to] : components_) {
      for (const Field& field : from->classInfo().fields()) {
        const Type& type = field.type();
        void* value = field.in(static_cast<void*>(to));
        // A type without a copy function leaves the new component with the value it was made with.
        if (!type.copy) continue;
        type.copy(value, field.in(static_cast<const void*>(from)));
        if (type.holdsReferences()) redirect(type, value);
      }
    }
    return made;
  }

 private:
  std::unique_ptr<Object> copyTree(Object& original) {
    auto made = std::make_unique<Object>(original.name());
    copies_[&original] = made.get();
    made->setTag(original.tag());
    made->setLayer(original.layer());
    made->setActive(original.active());
    made->setLocalPosition(original.localPosition());
    made->setLocalRotation(original.localRotation());
    made->setLocalScale(original.localScale());
    for (Component* component : original.components()) {
      Component& twin = made->add(component->classInfo());
      twin.setEnabled(component->isEnabled());
      copies_[component] = &twin;
      components_.emplace_back(component, &twin);
    }
    // The new parent takes over ownership. Keep::Local preserves the local values just set.
    for (Object* child : original.children()) copyTree(*child).release()->setParent(made.get(), Keep::Local);
    return made;
  }

  void redirect(const Type& type, void* value) {
    switch (type.kind) {
      case Kind::Reference: {
        const auto copy = copies_.find(type.target(value));
        // The value still holds the original's target here. Null and targets outside the tree have
        // no entry, so they stay.
        if (copy != copies_.end()) type.setTarget(value, copy->second);
        break;
      }
      case Kind::List:
      case Kind::Optional:
      case Kind::Map:
        for (std::size_t place = 0; place < type.count(value); ++place) redirect(type.element(), type.at(value, place));
        break;
      case Kind::Record:
        for (const Field& field : type.record().fields()) redirect(field.type(), field.in(value));
        break;
      default:
        break;
    }
  }

  std::unordered_map<const Referable*, Referable*> copies_;
  std::vector<std::pair<Component*, Component*>> components_;
};

Object& place(Object& original, Object* parent, const std::function<void(Object&)>& arrange) {
  auto made = Copying().copy(original);
  made->setName(original.name() + "(Clone)");
  // Runs before the copy gets a scene or parent, so hooks that entering an active tree sets off
  // already see the final placement.
  if (arrange) arrange(*made);
  if (!parent) return scenes().active().add(std::move(made));
  Object& object = *made.release();
  // An arranged copy had no parent, so its local values were world values, and Keep::World
  // preserves them. Otherwise the original's local values count below the new parent.
  object.setParent(parent, arrange ? Keep::World : Keep::Local);
  return object;
}

}  // namespace

std::unique_ptr<Object> copyOf(Object& original) {
  return Copying().copy(original);
}

Object& instantiate(Object& original, Object* parent) {
  return place(original, parent, nullptr);
}

Object& instantiate(Object& original, Vector3 position, Rotation rotation, Object* parent) {
  return place(original, parent, [&](Object& copy) {
    copy.setLocalPosition(position);
    copy.setLocalRotation(rotation);
  });
}
