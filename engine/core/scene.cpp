/*
 * Keeps the scenes of a run and takes them through loading and unloading in steps. A request
 * queues a state that the caller's handle shares, and proceed() later moves it on: one call builds
 * the new scene while it is not awake, a later one ends the old scenes if it is to stand alone,
 * wakes the new one and sends the events. An unloading needs a single step. The free functions
 * below create, move, destroy and look up objects through the scenes of the current run.
 */
#include "engine/core/scene.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/run.h"

namespace {

constexpr float kReadyProgress = 0.9f;

}  // namespace

// Deletes what is left without the way through destroyNow() that end() takes. After end() the list
// is empty and nothing remains to do here.
Scene::~Scene() {
  for (Object* root : roots_) delete root;
}

Object& Scene::add(std::unique_ptr<Object> root) {
  Object& object = *root.release();
  // The scene and the list are set before the activity, so that hooks running inside the call find
  // the object in its place.
  object.scene_ = this;
  roots_.push_back(&object);
  object.updateActivity();
  return object;
}

void Scene::wake() {
  awake_ = true;
  std::vector<Ref<Component>> all;
  // All roots are walked before any component is told, so a hook that adds a root can't disturb
  // this loop.
  for (Object* root : roots_) root->spreadActivity(true, all);
  Object::tellActivity(all);
}

void Scene::end() {
  // A hook may still add objects here: they go too.
  while (!roots_.empty()) {
    // destroyNow() takes roots out of roots_, so the loop runs over a copy.
    const auto roots = roots_;
    for (Object* root : roots) destroyNow(root);
  }
}

// Both first scenes are empty, so they are marked awake without wake(). The persistent one stays
// out of scenes_, and so a load that replaces all others passes it by.
Scenes::Scenes() : persistent_(std::make_shared<Scene>("Persistent")) {
  persistent_->awake_ = true;
  scenes_.push_back(std::make_shared<Scene>("Start"));
  scenes_.front()->awake_ = true;
  active_ = scenes_.front().get();
}

Scenes::~Scenes() = default;

SceneLoading Scenes::load(std::string_view name) {
  return begin(name, true);
}

SceneLoading Scenes::loadBeside(std::string_view name) {
  return begin(name, false);
}

SceneLoading Scenes::begin(std::string_view name, bool alone) {
  SceneLoading loading;
  loading.state_->name = name;
  loading.state_->alone = alone;
  // A refused loading is never queued: its handle comes back done and failed, with no scene.
  if (!source_ || !source_->has(name)) {
    logError("there is no scene {}", name);
    loading.state_->done = loading.state_->failed = true;
    return loading;
  }
  loadings_.push_back(loading.state_);
  return loading;
}

SceneLoading Scenes::unload(std::string_view name) {
  SceneLoading loading;
  loading.state_->scene = find(name);
  loading.state_->unloading = true;
  if (!loading.state_->scene) {
    logError("the scene {} is not loaded, so it can't be unloaded", name);
    loading.state_->done = loading.state_->failed = true;
    return loading;
  }
  loadings_.push_back(loading.state_);
  return loading;
}

void Scenes::proceed() {
  // A copy, so that loadings requested by hooks or listeners during this step wait for the next
  // call.
  const auto loadings = loadings_;
  for (const auto& loading : loadings) {
    if (proceed(*loading)) std::erase(loadings_, loading);
  }
}

// Answers whether the loading has ended.
bool Scenes::proceed(SceneLoading::State& loading) {
  if (loading.unloading) {
    // The scene may have gone since the request, for instance through a load that replaced all
    // others. The unloading then still ends as done.
    if (loading.scene) unloadNow(*loading.scene);
    loading.progress = 1;
    return loading.done = true;
  }
  if (!loading.made) {
    loading.made = std::make_shared<Scene>(loading.name, source_->buildIndex(loading.name));
    guarded("loading of the scene " + loading.name, nullptr, [&] { source_->build(*loading.made); });
    loading.progress = kReadyProgress;
    return false;
  }
  // A held loading stays queued and is asked again at the next call, until holdActivation(false)
  // lets it through.
  if (loading.held) return false;
  finish(loading);
  return true;
}

void Scenes::finish(SceneLoading::State& loading) {
  if (loading.alone) {
    // The active scene goes last, so that nobody hears of one that is on its way out as well.
    auto leaving = scenes_;
    // With A active and B and C beside it, the order becomes B, C, A. Were A first, B would be
    // announced as active just before it goes.
    std::stable_partition(leaving.begin(), leaving.end(), [&](const auto& scene) { return active_ != scene.get(); });
    for (const auto& scene : leaving) unloadNow(*scene);
  }
  // The state gives up its ownership here, so a handle that somebody keeps can't hold the scene in
  // memory after its unloading.
  const auto scene = std::exchange(loading.made, nullptr);
  scenes_.push_back(scene);
  loading.scene = scene.get();
  // Comes before wake(), so that objects which the hooks create without a parent land in the new
  // scene. Beside an active scene, the new one does not become active.
  if (!active_) setActive(*scene);
  time().markSceneLoaded();
  scene->wake();
  loading.progress = 1;
  loading.done = true;
  sceneLoaded(*scene);
}

void Scenes::unloadNow(Scene& scene) {
  const auto known =
      std::find_if(scenes_.begin(), scenes_.end(), [&](const auto& entry) { return entry.get() == &scene; });
  if (known == scenes_.end()) return;
  // Shares ownership until the function returns, since sceneUnloaded still needs the scene after
  // it has left the list.
  const auto kept = *known;
  // The scene is still listed, and active if it was, while its hooks run. Objects they create in
  // it are ended by the same call.
  kept->end();
  std::erase(scenes_, kept);
  if (active_ == kept.get()) {
    // Cleared first, so that listeners get null for the scene before and not the one that has just
    // ended.
    active_ = nullptr;
    if (!scenes_.empty()) setActive(*scenes_.front());
  }
  sceneUnloaded(*kept);
}

Scene& Scenes::active() const {
  // With no active scene, new objects go to the persistent one and so outlive later changes of
  // scene.
  return active_ ? *active_ : *persistent_;
}

void Scenes::setActive(Scene& scene) {
  if (active_ == &scene) return;
  Scene* before = active_;
  active_ = &scene;
  activeChanged(before, &scene);
}

Scene* Scenes::find(std::string_view name) const {
  const auto found =
      std::find_if(scenes_.begin(), scenes_.end(), [&](const auto& scene) { return scene->name() == name; });
  return found == scenes_.end() ? nullptr : found->get();
}

std::vector<Scene*> Scenes::loaded() const {
  std::vector<Scene*> all;
  for (const auto& scene : scenes_) all.push_back(scene.get());
  return all;
}

void Scenes::move(Object& root, Scene& scene) {
  // A child, or a root that is already there, stays where it is.
  if (root.parent_ || root.scene_ == &scene) return;
  if (root.scene_) root.leaveParent();
  root.scene_ = &scene;
  scene.roots_.push_back(&root);
}

void Scenes::endAll() {
  // The persistent scene ends last, so the hooks of the others can still reach what it holds.
  for (const auto& scene : std::vector(scenes_)) scene->end();
  persistent_->end();
}

Scenes& scenes() {
  return Run::current().scenes;
}

std::vector<Object*> allRoots() {
  std::vector<Object*> roots;
  for (const Scene* scene : scenes().loaded()) roots.insert(roots.end(), scene->roots().begin(), scene->roots().end());
  const auto& persistent = scenes().persistent().roots();
  roots.insert(roots.end(), persistent.begin(), persistent.end());
  return roots;
}

Object& createObject(std::string name, Object* parent) {
  auto made = std::make_unique<Object>(std::move(name));
  if (!parent) return scenes().active().add(std::move(made));
  Object& object = *made.release();
  object.setParent(parent, Keep::Local);
  return object;
}

void keepAcrossScenes(Object& root) {
  scenes().move(root, scenes().persistent());
}

void destroy(Referable* thing, double seconds) {
  if (!thing) return;
  if (seconds <= 0) return Run::current().destroyLater(thing);
  Run::current().destroyAfter(thing, seconds);
}

void destroyNow(Referable* thing) {
  // Null fails both casts and is ignored, as is a thing that is neither an object nor a component.
  if (auto* object = dynamic_cast<Object*>(thing)) {
    Run::current().end(*object);
  } else if (auto* component = dynamic_cast<Component*>(thing)) {
    Run::current().end(*component);
  }
}

void clearChildren(Object& parent) {
  const auto children = parent.children();
  for (Object* child : children) destroyNow(child);
}

namespace {

// Of several objects called like the start of the path, any may have the rest of it below.
Object* findBelow(Object& object, std::string_view path, Inactive inactive) {
  if (inactive == Inactive::Skip && !object.active()) return nullptr;
  const auto slash = path.find('/');
  if (object.name() == path.substr(0, slash)) {
    // For "Door/Handle", an object called Door is asked for its child "Handle". If it has none,
    // the search goes on below it, where another Door may fit.
    Object* found = slash == std::string_view::npos ? &object : object.child(path.substr(slash + 1));
    if (found && (inactive == Inactive::Include || found->activeInScene())) return found;
  }
  for (Object* child : object.children()) {
    if (Object* found = findBelow(*child, path, inactive)) return found;
  }
  return nullptr;
}

void collectTagged(Object& object, std::string_view tag, std::vector<Object*>& all) {
  // An object that is switched off hides its whole tree, even children that are switched on
  // themselves.
  if (!object.active()) return;
  if (object.tag() == tag) all.push_back(&object);
  for (Object* child : object.children()) collectTagged(*child, tag, all);
}

}  // namespace

Object* findObject(std::string_view name, Inactive inactive) {
  for (Object* root : allRoots()) {
    if (Object* found = findBelow(*root, name, inactive)) return found;
  }
  return nullptr;
}

std::vector<Object*> findAllByTag(std::string_view tag) {
  std::vector<Object*> all;
  for (Object* root : allRoots()) collectTagged(*root, tag, all);
  return all;
}

Object* findByTag(std::string_view tag) {
  const auto all = findAllByTag(tag);
  return all.empty() ? nullptr : all.front();
}
