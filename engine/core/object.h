#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <variant>
#include <vector>

#include "engine/core/ref.h"
#include "engine/maths/maths.h"

class ClassInfo;
class Component;
class RunningRoutine;
class Scene;

// What content, buttons and clip events pass to an operation.
using Argument = std::variant<std::monostate, bool, int, float, std::string, Referable*>;

enum class Inactive { Skip, Include };
enum class Keep { World, Local };  // which placement stays when the parent changes

// Has worked something out from an object's placement, its layer or its components, and hears when that no longer
// holds.
class ObjectFollower {
 public:
  virtual void objectChanged() = 0;

 protected:
  ~ObjectFollower() = default;
};

// A node of a scene: a name, a place in the world, children, and components that make it do something.
class Object : public Referable {
 public:
  explicit Object(std::string name = "Object");
  ~Object() override;

  const std::string& name() const { return name_; }
  void setName(std::string name) { name_ = std::move(name); }
  const std::string& tag() const { return tag_; }
  void setTag(std::string tag) { tag_ = std::move(tag); }
  int layer() const { return layer_; }
  void setLayer(int layer) {
    layer_ = layer;
    tellFollowers();
  }
  void setLayerOfAll(int layer);

  // Its own flag, and whether all its parents have theirs too. Setting it runs the hooks inside the call.
  bool active() const { return active_; }
  bool activeInScene() const { return activeInScene_; }
  void setActive(bool active);
  int timesHidden() const { return hidings_; }

  // A stored tree to make copies of: its hooks never run.
  bool isTemplate() const;
  // On its way out; everything else still works until the end of the frame.
  bool isBeingDestroyed() const { return destroyed_; }

  // The tree.
  Object* parent() const { return parent_; }
  void setParent(Object* parent, Keep keep = Keep::World);
  const std::vector<Object*>& children() const { return children_; }
  int siblingIndex() const;
  void setSiblingIndex(int index);
  bool isBelow(const Object& other) const;  // or the same
  Object& root();
  Scene* scene() const;
  // Grows whenever an object comes, goes or changes its place among others somewhere below.
  unsigned treeVersion() const { return treeVersion_; }

  // The place in the world, and that relative to the parent.
  Vector3 position() const { return toWorld().position(); }
  void setPosition(Vector3 position);
  Rotation rotation() const;
  void setRotation(Rotation rotation);
  Vector3 worldScale() const { return toWorld().scale(); }
  Vector3 localPosition() const { return localPosition_; }
  void setLocalPosition(Vector3 position);
  Rotation localRotation() const { return localRotation_; }
  void setLocalRotation(Rotation rotation);
  Vector3 localScale() const { return localScale_; }
  void setLocalScale(Vector3 scale);
  Vector3 forward() const { return rotation().forward(); }
  Vector3 right() const { return rotation().right(); }
  Vector3 up() const { return rotation().up(); }
  void lookAt(Vector3 point, Vector3 up = kUp);
  const Matrix& toWorld() const;
  // Grows with every change of the placement, its own or a parent's: who has to follow it compares.
  unsigned placementVersion() const;
  // For who has to follow thousands that hardly ever move: he hears of a movement once for each time that somebody has
  // asked for the placement.
  void follow(ObjectFollower& follower) { followers_.push_back(&follower); }
  void unfollow(ObjectFollower& follower) { std::erase(followers_, &follower); }

  // Components, in the order in which they were added.
  template <class T>
  T& add() {
    return static_cast<T&>(add(typeid(T)));
  }
  Component& add(const ClassInfo& info);
  Component& add(const std::type_info& type);
  const std::vector<Component*>& components() const { return components_; }
  Component* findByName(std::string_view className) const;

  // The first component of a type: here, here or below (depth first), here or above. A type finds its subclasses.
  template <class T>
  T* find() const;
  template <class T>
  T* findBelow(Inactive inactive = Inactive::Skip) const;
  template <class T>
  T* findAbove(Inactive inactive = Inactive::Skip) const;
  template <class T>
  std::vector<T*> findAll() const;
  template <class T>
  std::vector<T*> findAllBelow(Inactive inactive = Inactive::Skip) const;

  // "Lid" or "Lid/Handle": a path of children, inactive ones too.
  Object* child(std::string_view path) const;
  // By name anywhere in this tree, this object included; depth first.
  Object* descendant(std::string_view name);

  // Calls the operation on every component that has it, in their order. Answers whether any had it.
  bool call(std::string_view operation, const Argument& argument = {});

 private:
  friend class Component;
  friend class Run;
  friend class RunningRoutine;
  friend class Scene;
  friend class Scenes;

  void spreadActivity(bool parentActive, std::vector<Ref<Component>>& changed);
  void updateActivity();
  // All are created before the first is switched on.
  static void tellActivity(const std::vector<Ref<Component>>& changed);
  void keepRoutine(std::shared_ptr<RunningRoutine> routine);
  void stopRoutines();
  void placementChanged();
  void tellFollowers() {
    for (ObjectFollower* follower : followers_) follower->objectChanged();
  }
  void hangOn(Object* parent);
  void leaveParent();
  void treeChanged();
  void end();

  std::string name_;
  std::string tag_ = "Untagged";
  int layer_ = 0;
  bool active_ = true;
  bool activeInScene_ = false;
  bool destroyed_ = false;
  int hidings_ = 0;

  Object* parent_ = nullptr;
  Scene* scene_ = nullptr;  // of a root object; none for a template
  std::vector<Object*> children_;
  unsigned treeVersion_ = 0;
  std::vector<Component*> components_;
  std::vector<std::shared_ptr<RunningRoutine>> routines_;

  Vector3 localPosition_;
  Rotation localRotation_;
  Vector3 localScale_ = kOne;
  mutable Matrix toWorld_;
  std::vector<ObjectFollower*> followers_;
  mutable bool placementKnown_ = false;
  mutable unsigned placementVersion_ = 1;
};
