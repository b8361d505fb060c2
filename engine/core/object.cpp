/*
 * Runs the life of an object in the tree of a scene: its activity, place among siblings,
 * placement, components and end. An object owns its components and children, and only the root of
 * a tree holds the scene. Changes of activity go through the whole tree as flags first and reach
 * the components as hooks afterwards. World matrices are worked out when asked for and forgotten
 * when something above them moves. Hooks may change the tree, so loops that call them walk copies
 * or weak references.
 */
#include "engine/core/object.h"

#include <algorithm>

#include "engine/core/agenda.h"
#include "engine/core/component.h"
#include "engine/core/run.h"

Object::Object(std::string name) : name_(std::move(name)) {}

Object::~Object() {
  for (Component* component : components_) delete component;
  for (Object* child : children_) delete child;
}

void Object::setLayerOfAll(int layer) {
  layer_ = layer;
  for (Object* child : children_) child->setLayerOfAll(layer);
}

bool Object::isTemplate() const {
  const Object* root = this;
  while (root->parent_) root = root->parent_;
  // A tree whose root is in no scene serves as a template, unless this object was destroyed.
  return !root->scene_ && !destroyed_;
}

void Object::setActive(bool active) {
  if (active_ == active) return;
  active_ = active;
  updateActivity();
}

// Works out activeInScene_, which holds only if this object and those above it are active and the
// scene is awake. Without parent or scene it is false.
void Object::updateActivity() {
  if (destroyed_) return;
  const bool before = activeInScene_;
  std::vector<Ref<Component>> changed;
  spreadActivity(parent_ ? parent_->activeInScene_ : scene_ && scene_->awake_, changed);
  tellActivity(changed);
  // Compares with the flag as it is after the hooks, since they may have switched the object
  // again.
  if (before && !activeInScene_) stopRoutines();
}

void Object::tellActivity(const std::vector<Ref<Component>>& changed) {
  // Creates the components of the whole changed tree before any of them starts running, so they
  // can rely on each other. A hook may destroy or hide a later one, hence the checks in both
  // loops.
  for (const auto& component : changed) {
    if (component && component->object().activeInScene()) component->create();
  }
  for (const auto& component : changed) {
    if (component) component->updateRunning();
  }
}

// Sets the flags of the whole tree before any hook runs, and finds the components that are concerned.
void Object::spreadActivity(bool parentActive, std::vector<Ref<Component>>& changed) {
  const bool now = parentActive && active_;
  // The children depend on this flag alone, so if it stays, nothing below changes either.
  if (now == activeInScene_) return;
  activeInScene_ = now;
  if (!now) ++hidings_;
  changed.insert(changed.end(), components_.begin(), components_.end());
  for (Object* child : children_) child->spreadActivity(now, changed);
}

void Object::keepRoutine(std::shared_ptr<RunningRoutine> routine) {
  // Ended ones are cleared out only when the list would grow.
  if (routines_.size() == routines_.capacity())
    std::erase_if(routines_, [](const auto& entry) { return entry->ended(); });
  routines_.push_back(std::move(routine));
}

void Object::stopRoutines() {
  // Empties the list before stopping, so that the loop does not depend on routines_ while routines
  // end.
  for (const auto& routine : std::exchange(routines_, {})) routine->stop();
  const auto children = children_;
  for (Object* child : children) child->stopRoutines();
}

Scene* Object::scene() const {
  const Object* root = this;
  while (root->parent_) root = root->parent_;
  return root->scene_;
}

Object& Object::root() {
  Object* root = this;
  while (root->parent_) root = root->parent_;
  return *root;
}

// An object counts as below itself, which is how setParent() also refuses to hang it on itself.
bool Object::isBelow(const Object& other) const {
  for (const Object* object = this; object; object = object->parent_) {
    if (object == &other) return true;
  }
  return false;
}

void Object::leaveParent() {
  // Needs a parent or a scene. parent_ must still be the old one here, as treeChanged() counts up
  // the versions of those above.
  auto& siblings = parent_ ? parent_->children_ : scene_->roots_;
  siblings.erase(std::find(siblings.begin(), siblings.end(), this));
  treeChanged();
}

void Object::treeChanged() {
  for (Object* above = parent_; above; above = above->parent_) ++above->treeVersion_;
}

void Object::setParent(Object* parent, Keep keep) {
  // A parent from its own subtree would close a ring, so the call does nothing.
  if (parent == parent_ || (parent && parent->isBelow(*this))) return;
  if (keep == Keep::Local) {
    hangOn(parent);
  } else {
    // These come from the old parents and must be read before the move.
    const Vector3 place = position(), size = worldScale();
    const Rotation turn = rotation();
    hangOn(parent);
    const Vector3 around = parent ? parent->worldScale() : kOne;
    // A world size of 6 below a parent of scale 2 becomes a local 3. A parent scale of 0 gives 0
    // instead of a division by zero.
    auto part = [](float whole, float outer) { return outer == 0 ? 0 : whole / outer; };
    setPosition(place);
    setRotation(turn);
    setLocalScale({part(size.x, around.x), part(size.y, around.y), part(size.z, around.z)});
  }
  updateActivity();
}

// Without a parent it becomes a root of the scene that it is in.
void Object::hangOn(Object* parent) {
  // Found through the root, so it must be read before parent_ changes.
  Scene* home = scene();
  if (parent_ || scene_) leaveParent();
  parent_ = parent;
  scene_ = nullptr;
  if (parent) {
    parent->children_.push_back(this);
    treeChanged();
  } else if (home) {
    scene_ = home;
    home->roots_.push_back(this);
  }

  placementChanged();
}

int Object::siblingIndex() const {
  const std::vector<Object*>* siblings = parent_ ? &parent_->children_ : scene_ ? &scene_->roots_ : nullptr;
  if (!siblings) return 0;
  return static_cast<int>(std::find(siblings->begin(), siblings->end(), this) - siblings->begin());
}

void Object::setSiblingIndex(int index) {
  if (!parent_ && !scene_) return;
  leaveParent();
  auto& siblings = parent_ ? parent_->children_ : scene_->roots_;
  // The index counts among the remaining siblings: moving A to 2 in A, B, C gives B, C, A. Numbers
  // out of range go to the nearest end.
  siblings.insert(siblings.begin() + std::clamp<std::ptrdiff_t>(index, 0, std::ssize(siblings)), this);
}

const Matrix& Object::toWorld() const {
  if (placementKnown_) return toWorld_;
  toWorld_ = Matrix::placement(localPosition_, localRotation_, localScale_);
  // Makes the parents' matrices known as well, the rule that placementChanged() rests on.
  if (parent_) toWorld_ = parent_->toWorld() * toWorld_;
  placementKnown_ = true;
  ++placementVersion_;
  return toWorld_;
}

unsigned Object::placementVersion() const {
  // Settles a pending change first, so that it is counted. Several changes between two questions
  // count as one.
  toWorld();
  return placementVersion_;
}

// A known placement has known parents, so below an unknown one nothing is left to forget.
void Object::placementChanged() {
  if (!placementKnown_) return;
  placementKnown_ = false;
  tellFollowers();
  for (Object* child : children_) child->placementChanged();
}

void Object::setLocalPosition(Vector3 position) {
  localPosition_ = position;
  placementChanged();
}

void Object::setLocalRotation(Rotation rotation) {
  localRotation_ = rotation;
  placementChanged();
}

void Object::setLocalScale(Vector3 scale) {
  localScale_ = scale;
  placementChanged();
}

void Object::setPosition(Vector3 position) {
  setLocalPosition(parent_ ? parent_->toWorld().inverse().point(position) : position);
}

Rotation Object::rotation() const {
  // Multiplies rotations instead of reading the matrix, which has the scale mixed in.
  return parent_ ? parent_->rotation() * localRotation_ : localRotation_;
}

void Object::setRotation(Rotation rotation) {
  setLocalRotation(parent_ ? parent_->rotation().inverse() * rotation : rotation);
}

void Object::lookAt(Vector3 point, Vector3 up) {
  const Vector3 direction = point - position();
  // A point almost at the object's own position gives no direction, so the rotation stays.
  if (direction.length() > kShortestLength) setRotation(Rotation::looking(direction, up));
}

Component& Object::add(const std::type_info& type) {
  return add(ClassInfo::of(type));
}

Component& Object::add(const ClassInfo& info) {
  Component* component = info.createComponent();
  if (!component) throw std::logic_error("there is no component " + info.name() + " to add");
  // Owner and class are set and the component is listed before its hooks run, as these may ask for
  // them. In an inactive object the hooks wait for tellActivity().
  component->object_ = this;
  component->class_ = &info;
  components_.push_back(component);
  if (info.has(kAreaStayHook)) tellFollowers();
  if (activeInScene_) {
    component->create();
    component->updateRunning();
  }
  return *component;
}

Component* Object::findByName(std::string_view className) const {
  const ClassInfo* info = ClassInfo::find(className);
  if (!info) return nullptr;
  const auto found = std::find_if(components_.begin(), components_.end(),
                                  [&](const Component* component) { return component->classInfo().isA(*info); });
  return found == components_.end() ? nullptr : *found;
}

Object* Object::child(std::string_view path) const {
  const auto slash = path.find('/');
  const std::string_view name = path.substr(0, slash);
  for (Object* child : children_) {
    if (child->name_ != name) continue;
    if (slash == std::string_view::npos) return child;
    // If the rest of the path is missing here, the search goes on with the next child of the same
    // name.
    if (Object* found = child->child(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

Object* Object::descendant(std::string_view name) {
  if (name_ == name) return this;
  for (Object* child : children_) {
    if (Object* found = child->descendant(name)) return found;
  }
  return nullptr;
}

bool Object::call(std::string_view operation, const Argument& argument) {
  bool heard = false;
  // Components destroyed by an earlier call are skipped, and those added meanwhile are not called.
  const std::vector<Ref<Component>> listeners(components_.begin(), components_.end());
  for (const auto& component : listeners) {
    if (!component) continue;
    const Operation* known = component->classInfo().operation(operation);
    if (!known) continue;
    // Counts as heard even if the call then throws, because guarded() only logs that.
    heard = true;
    guarded(operation, component, [&] { known->call(component.get(), argument); });
  }
  return heard;
}

void Object::end() {
  if (destroyed_) return;
  // Set first, so that a hook that calls end() again returns at once, and updateActivity() leaves
  // the object alone.
  destroyed_ = true;

  std::vector<Ref<Component>> running;
  if (activeInScene_) {
    active_ = false;
    // Done directly, because updateActivity() now refuses. Components are told they are inactive
    // before they end.
    spreadActivity(false, running);
    tellActivity(running);
  }
  stopRoutines();

  const auto components = components_;
  // The object's own components end before its children do.
  for (Component* component : components) component->end();
  const auto children = children_;
  for (Object* child : children) {
    // A hook may have taken it out and hung it elsewhere.
    if (child->parent_ == this) child->end();
  }
  endLife();
}
