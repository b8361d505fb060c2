/*
 * Turns a part of a clip into places, turns, scales, switches and component numbers on an object
 * tree. For each track, show takes the target from targets_, which is filled at first use by
 * finding the object by name and each number by its path. It then mixes the keys' values into what
 * is there and tells the components whose numbers changed. The clips' timed calls go out
 * separately through call, which needs no stage.
 */
#include "engine/animation/clip_stage.h"

#include <cmath>

#include "engine/content/binding.h"
#include "engine/core/log.h"

namespace {

// A place between two keys.
struct Between {
  std::size_t first;
  std::size_t second;
  float part;
};

// Finds the pair of keys around a part and how far it is between them. With a single key both
// places are 0. An empty list gives the same answer, so whoever reads a key by it must rule that
// out first.
Between keysAt(const ClipTrack& track, std::size_t count, float part) {
  if (count < 2) return {0, 0, 0};
  std::size_t second = 1;
  float along = 0;
  // The track's own times count only when there is one for each key; with fewer, the keys are
  // spread evenly. The search stops at the last pair, so a part beyond the last time stays there.
  if (track.at.size() >= count) {
    while (second + 1 < count && track.at[second] < part) ++second;
    along = partOfWay(track.at[second - 1], track.at[second], part);
  } else {
    // With 5 keys, part 0.6 gives place 2.4: keys 2 and 3, 0.4 along. At part 1 the place is 4,
    // and the cap keeps keys 3 and 4 with 1 along, instead of reaching for a key 5.
    const float place = clamp01(part) * static_cast<float>(count - 1);
    second = std::min(static_cast<std::size_t>(place) + 1, count - 1);
    along = place - static_cast<float>(second - 1);
  }
  return {second - 1, second, track.gentle ? smoothStep(0, 1, along) : clamp01(along)};
}

template <class Value>
Value valueAt(const ClipTrack& track, const std::vector<Value>& keys, float part) {
  const Between between = keysAt(track, keys.size(), part);
  const Value& from = keys[between.first];
  return from + (keys[between.second] - from) * between.part;
}

Rotation turnAt(const ClipTrack& track, float part) {
  // Angles, not rotations, are mixed, so that a clip can turn something round and round.
  return Rotation::fromEuler(valueAt(track, track.turn, part));
}

}  // namespace

// Mixing starts from the object's present state, not from a stored rest pose: with weight 0.25, an
// x of 0 and a key value of 8 give 2, and the next call goes on from there.
void ClipStage::show(Object& player, const Clip& clip, float part, float weight) {
  // The targets are cleared here and not in forget, because a hook may call forget while the loop
  // below still holds a reference to one.
  if (std::exchange(forgotten_, false)) targets_.clear();
  for (const ClipTrack& track : clip.tracks) {
    const Target& target = this->target(player, clip, track);
    Object* object = target.object;
    if (!object) continue;
    if (!track.move.empty())
      object->setLocalPosition(lerp(object->localPosition(), valueAt(track, track.move, part), weight));
    if (!track.turn.empty()) object->setLocalRotation(slerp(object->localRotation(), turnAt(track, part), weight));
    if (!track.scale.empty()) {
      const Vector3 scale = lerp(object->localScale(), valueAt(track, track.scale, part), weight);
      if (scale != object->localScale()) object->setLocalScale(scale);
    }
    if (!track.shown.empty()) object->setActive(track.shown[keysAt(track, track.shown.size(), part).first] >= 0.5f);

    // A clip that rests at its end must not have its widgets drawn anew in every frame.
    bool changed = false;
    for (const Slot& slot : target.slots) {
      if (slot.component) changed |= slot.write(valueAt(track, *slot.keys, part), weight);
    }
    if (!changed) continue;
    for (const auto& component : target.written) {
      if (component) component->onFieldsWritten();
    }
  }
}

const ClipStage::Target& ClipStage::target(Object& player, const Clip& clip, const ClipTrack& track) {
  Target& target = targets_[&track];
  // A failed search is remembered too, so a missing object is looked up and warned about only once
  // until forget is called.
  if (target.object || target.isMissing) return target;

  // The first time, or after the object that was found is gone: another one may have taken its name.
  target.slots.clear();
  target.written.clear();
  target.object = track.on.empty() ? &player : player.descendant(track.on);
  target.isMissing = !target.object;
  if (target.isMissing) {
    if (!track.optional) logWarning("{} has no {} for its clip {}", player.name(), track.on, clip.name);
    return target;
  }
  for (const auto& [path, keys] : track.values) {
    Slot found = slot(*target.object, path);
    found.keys = &keys;
    // A list without keys is refused here, since valueAt reads a key unconditionally.
    if (found.component && !keys.empty()) {
      target.slots.push_back(found);
      // Each component is listed once however many of its numbers the track writes, so it gets one
      // onFieldsWritten per show.
      if (std::find(target.written.begin(), target.written.end(), found.component) == target.written.end())
        target.written.push_back(found.component);
    } else if (!track.optional) {
      logError("{} has no number {} for the clip {}", target.object->name(), path, clip.name);
    }
  }
  return target;
}

// "opacity" of the first component that has it, "Image.colour.a" of a certain one.
ClipStage::Slot ClipStage::slot(Object& object, std::string_view path) {
  for (Component* component : object.components()) {
    const ClassInfo* info = &component->classInfo();
    std::string_view rest = path;
    // The first word is a class name only if this component has no field called so. For
    // "Rectangle.position.x" other classes are passed over, and "position.x" is left to follow.
    if (const auto dot = rest.find('.'); dot != std::string_view::npos && !info->field(rest.substr(0, dot))) {
      const ClassInfo* wanted = ClassInfo::find(rest.substr(0, dot));
      if (!wanted || !info->isA(*wanted)) continue;
      rest.remove_prefix(dot + 1);
    }

    Slot slot{component};
    // Goes down one field per word and adds up the offsets: for "position.x" that of position plus
    // that of x within it. Only records can be entered, and the last word must be a float, an
    // integer or a flag; otherwise the next component is tried.
    while (info) {
      const auto dot = rest.find('.');
      const Field* field = info->field(rest.substr(0, dot));
      if (!field) break;
      slot.offset += field->offset;
      slot.type = &field->type();
      if (dot == std::string_view::npos) {
        const Kind kind = slot.type->kind;
        if (kind == Kind::Float || kind == Kind::Integer || kind == Kind::Flag) return slot;
        break;
      }
      info = slot.type->kind == Kind::Record ? &slot.type->record() : nullptr;
      rest.remove_prefix(dot + 1);
    }
  }
  return {};
}

// Only floats are mixed by weight. Integers are rounded and flags switch at 0.5, both at full
// strength whatever the weight is. The type's kind and size must match the cast, as the write goes
// straight into the component's memory.
bool ClipStage::Slot::write(float value, float weight) const {
  void* place = reinterpret_cast<std::byte*>(component.get()) + offset;
  const auto put = [place]<class T>(T written) { return std::exchange(*static_cast<T*>(place), written) != written; };
  if (type->kind == Kind::Float && type->size == sizeof(float)) {
    return put(weight >= 1 ? value : mix(*static_cast<float*>(place), value, weight));
  }
  if (type->kind == Kind::Integer && type->size == sizeof(int)) return put(halfToEven(value));
  return type->kind == Kind::Flag && put(value >= 0.5f);
}

void ClipStage::call(Component& player, const std::vector<const ClipCall*>& calls) {
  // Copies: whoever is called may exchange the clips.
  std::vector<ClipCall> due;
  for (const ClipCall* call : calls) due.push_back(*call);
  const Ref<Component> alive = &player;
  for (const ClipCall& call : due) {
    // Checked before each call, since the one before may have destroyed the player or switched it
    // off; the remaining calls are then dropped.
    if (!alive || !alive->object().activeInScene()) return;
    if (callWith(alive->object(), call.call, call.with, alive->object()) || call.optional) continue;
    logError("a clip of {} calls {}, which none of its components has", alive->object().name(), call.call);
  }
}
