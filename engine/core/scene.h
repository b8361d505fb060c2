#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/event.h"

// A loaded part of the world: a home, a location, a menu. Several can be loaded beside each other.
class Scene : public Referable {
 public:
  explicit Scene(std::string name, int buildIndex = -1) : name_(std::move(name)), buildIndex_(buildIndex) {}
  ~Scene() override;

  const std::string& name() const { return name_; }
  // Its place in the list of scenes; −1 for one that is not in it.
  int buildIndex() const { return buildIndex_; }
  const std::vector<Object*>& roots() const { return roots_; }

  // Takes over a tree. Outside a loading, the hooks of what is active run inside the call.
  Object& add(std::unique_ptr<Object> root);

 private:
  friend class Object;
  friend class Scenes;

  void wake();
  void end();

  std::string name_;
  int buildIndex_;
  bool awake_ = false;  // while it loads, objects only gather
  std::vector<Object*> roots_;
};

// Where scenes come from: files for the game, whatever it likes for a test.
class SceneSource {
 public:
  virtual ~SceneSource() = default;
  virtual bool has(std::string_view name) const = 0;
  virtual int buildIndex(std::string_view name) const = 0;
  virtual void build(Scene& scene) = 0;
};

// A scene on its way: `co_await scenes().load("Home")`. It can be held back before its objects wake.
class SceneLoading {
 public:
  bool done() const { return state_->done; }
  bool failed() const { return state_->failed; }
  float progress() const { return state_->progress; }  // stops at 0.9 while activation is held back
  void holdActivation(bool held) { state_->held = held; }
  Scene* scene() const { return state_->scene; }

 private:
  friend class Scenes;
  struct State {
    std::string name;
    std::shared_ptr<Scene> made;
    Ref<Scene> scene;
    bool alone = false;
    bool held = false;
    bool unloading = false;
    bool done = false;
    bool failed = false;
    float progress = 0;
  };
  std::shared_ptr<State> state_ = std::make_shared<State>();
};

// The scenes of the current run.
class Scenes {
 public:
  Scenes();
  ~Scenes();

  void setSource(std::shared_ptr<SceneSource> source) { source_ = std::move(source); }
  SceneSource* source() const { return source_.get(); }

  // Loads during the next frames: in place of all others, or beside them. An unknown name fails at once.
  SceneLoading load(std::string_view name);
  SceneLoading loadBeside(std::string_view name);
  SceneLoading unload(std::string_view name);

  // New root objects belong to the active scene.
  Scene& active() const;
  void setActive(Scene& scene);
  Scene* find(std::string_view name) const;
  std::vector<Scene*> loaded() const;
  // Holds what survives every change of scene; not in the list of loaded ones.
  Scene& persistent() const { return *persistent_; }
  void move(Object& root, Scene& scene);

  Event<Scene&> sceneLoaded;
  Event<Scene&> sceneUnloaded;
  Event<Scene*, Scene*> activeChanged;

  // One step of everything that loads; called between frames.
  void proceed();
  void endAll();

 private:
  SceneLoading begin(std::string_view name, bool alone);
  bool proceed(SceneLoading::State& loading);
  void finish(SceneLoading::State& loading);
  void unloadNow(Scene& scene);

  std::shared_ptr<SceneSource> source_;
  std::vector<std::shared_ptr<Scene>> scenes_;
  std::shared_ptr<Scene> persistent_;
  Ref<Scene> active_;
  std::vector<std::shared_ptr<SceneLoading::State>> loadings_;
};

// The scenes of the current run.
Scenes& scenes();

// A new object in the active scene, or under a parent.
Object& createObject(std::string name, Object* parent = nullptr);

// A copy of a whole tree, called "(Clone)". Its hooks up to `onEnable` have run when this returns, unless the original
// is inactive: then the copy's fields can be set before it is switched on.
Object& instantiate(Object& original, Object* parent = nullptr);
Object& instantiate(Object& original, Vector3 position, Rotation rotation, Object* parent = nullptr);
template <class T>
T& instantiate(T& original, Object* parent = nullptr);

// A copy under the same name that is in no scene yet.
std::unique_ptr<Object> copyOf(Object& original);

// Keeps a root object, with all below it, when scenes change.
void keepAcrossScenes(Object& root);

// At the end of the frame, or after some game time: until then the thing is alive in every test.
void destroy(Referable* thing, double seconds = 0);
// Inside the call. Running functions of the thing may still finish.
void destroyNow(Referable* thing);
// Takes the children out at once and destroys them, so that a list can be refilled in the same frame.
void clearChildren(Object& parent);

// In the loaded scenes, in document order.
template <class T>
T* findFirst(Inactive inactive = Inactive::Skip);
template <class T>
std::vector<T*> findEvery(Inactive inactive = Inactive::Skip);
// By exact name; "Parent/Child" names a path.
Object* findObject(std::string_view name, Inactive inactive = Inactive::Skip);
Object* findByTag(std::string_view tag);
std::vector<Object*> findAllByTag(std::string_view tag);

std::vector<Object*> allRoots();

template <class T>
T& instantiate(T& original, Object* parent) {
  const auto& components = original.object().components();
  const auto place = std::find(components.begin(), components.end(), &original) - components.begin();
  return static_cast<T&>(*instantiate(original.object(), parent).components()[place]);
}

template <class T>
T* findFirst(Inactive inactive) {
  for (Object* root : allRoots()) {
    if (T* found = root->findBelow<T>(inactive)) return found;
  }
  return nullptr;
}

template <class T>
std::vector<T*> findEvery(Inactive inactive) {
  std::vector<T*> all;
  for (Object* root : allRoots()) collectBelow(*root, inactive, all);
  return all;
}
