#pragma once

#include <unordered_map>

#include "engine/animation/clip.h"
#include "engine/core/component.h"

// What clips act on: the objects below the one that plays, and its components. Names are looked up once.
class ClipStage {
 public:
  // Writes what the clip's tracks hold at that part, mixed in by weight. Whatever no clip touches stays as it is.
  void show(Object& player, const Clip& clip, float part, float weight);
  // After the tree has changed, or with other clips.
  void forget() { forgotten_ = true; }

  // Makes the calls in their order, as long as the player is running.
  static void call(Component& player, const std::vector<const ClipCall*>& calls);

 private:
  // One number of a component that a track writes.
  struct Slot {
    Ref<Component> component;
    const Type* type = nullptr;
    std::size_t offset = 0;
    const std::vector<float>* keys = nullptr;

    bool write(float value, float weight) const;  // whether it was another one
  };
  struct Target {
    Ref<Object> object;
    bool isMissing = false;
    std::vector<Slot> slots;
    std::vector<Ref<Component>> written;  // those that the slots belong to
  };

  const Target& target(Object& player, const Clip& clip, const ClipTrack& track);
  static Slot slot(Object& object, std::string_view path);

  std::unordered_map<const ClipTrack*, Target> targets_;
  bool forgotten_ = false;  // at the next `show`: a hook of what is being shown may ask for it
};
