// "things" puts many things into a place with a few words each:
//
//   "things": ["barrel 3 4", "car_wreck -6 2 75", "kit/Campfire 0 9", "fence 2 8 > 12 8", "lantern 3 4 ^0.95"]
//
// A look or a template, x and z, then a heading and a size if wanted. ">" repeats it up to another place, "^" lifts it.
// A look that is higher than a step is solid, unless its name begins with "~".

#include "engine/content/content.h"
#include "engine/content/object_reader.h"
#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "engine/navigation/navigation_surface.h"
#include "engine/physics/collider.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "game/characters/camera/object_dissolve.h"
#include "game/core/names/tags.h"
#include "game/locations/kit/land.h"

namespace {

constexpr float kHighestStep = 0.36f;
constexpr float kWideThing = 2.5f;     // nothing grows through what is wider

struct Thing {
  std::string name;
  bool isSolid = true;
  Vector3 place;
  float heading = 0;
  float size = 1;
  std::optional<Vector3> rowEnd;
};

// Gives nothing for an entry that does not fit the pattern, and readThings then reports it. A word
// with "^" goes to the height and does not count among the numbers.
std::optional<Thing> parse(const std::string& text) {
  const std::vector<std::string> words = split(text, " ");
  if (words.empty()) return std::nullopt;
  Thing thing{.name = words[0], .isSolid = !words[0].starts_with('~')};
  if (!thing.isSolid) thing.name.erase(0, 1);
  std::vector<float> numbers;
  for (std::size_t word = 1; word < words.size(); ++word) {
    const bool lifts = words[word].starts_with('^');
    const auto number = fromText<float>(words[word].substr(lifts ? 1 : 0));
    // Only the fourth word may be the arrow, after name, x and z.
    if (words[word] == ">" && word == 3) {
      thing.rowEnd.emplace();
    } else if (!number) {
      return std::nullopt;
    } else {
      (lifts ? thing.place.y : numbers.emplace_back()) = *number;
    }
  }
  // A row needs exactly four numbers, x and z of both ends, and so has no heading or size; a
  // single thing takes two to four.
  if (numbers.size() < (thing.rowEnd ? 4 : 2) || numbers.size() > 4) return std::nullopt;
  thing.place = {numbers[0], thing.place.y, numbers[1]};
  if (thing.rowEnd) {
    thing.rowEnd = {numbers[2], thing.place.y, numbers[3]};
  } else {
    if (numbers.size() > 2) thing.heading = numbers[2];
    if (numbers.size() > 3) thing.size = numbers[3];
  }
  return thing;
}

// A name with a slash is a template and is copied; any other is a look, for which the object is
// put together here. An unknown look gives null.
std::unique_ptr<Object> make(const Thing& thing) {
  if (thing.name.find('/') != std::string::npos) {
    Object* stored = loadTemplate(thing.name);
    return stored ? copyOf(*stored) : nullptr;
  }
  auto object = std::make_unique<Object>(thing.name);
  auto& model = object->add<Model>();
  model.look = thing.name;
  const Look* look = model.shownLook();
  if (!look) return nullptr;
  object->setTag(Tags::kDecorations);
  const Vector3 foot = look->foot.size();
  // Both sides count: 3 by 1.5 bares the ground, 3 by 1 is too narrow for that.
  if (std::min(foot.x, foot.z) > kWideThing / 2 && std::max(foot.x, foot.z) > kWideThing) {
    auto& bare = object->add<BareGround>();
    bare.centre = look->foot.centre;
    bare.size = {foot.x, foot.z};
  }
  const float height = look->bounds.highest().y;
  // A height of 0.25 at size 1.2 comes to 0.3 and can be stepped over, so it gets no box; nor does
  // what is lifted above a step. The box itself takes the size of the look, as put scales the
  // whole object afterwards.
  if (!thing.isSolid || height * thing.size < kHighestStep || thing.place.y > kHighestStep) return object;
  auto& box = object->add<BoxCollider>();
  box.centre = look->foot.centre.atHeight(height / 2);
  box.size = foot.atHeight(height);
  object->add<GroundKind>();
  if (height * thing.size > ObjectDissolveController::kHidingHeight) object->add<ObjectDissolveController>();
  return object;
}

// Place, heading and scale are laid over what the object already has, so a template keeps its own
// offset and turn. The parent takes over the object.
void put(std::unique_ptr<Object> made, Object& parent, Vector3 place, float heading, Vector3 scale) {
  made->setLocalPosition(place + made->localPosition());
  made->setLocalRotation(Rotation::about(kUp, heading) * made->localRotation());
  made->setLocalScale(made->localScale() * scale);
  made.release()->setParent(&parent, Keep::Local);
}

// As many as fit, stretched a little to leave no gap.
void putRow(const Thing& thing, Object& parent, float width) {
  const Vector3 way = *thing.rowEnd - thing.place;
  // A way of 10 with pieces 3 wide gives 3 of them, each stretched by 1.11, with middles at 1/6,
  // 3/6 and 5/6 of the way. However short the way, there is one.
  const float count = std::max(std::round(way.length() / width), 1.0f);
  for (float piece = 0.5f; piece < count; ++piece) {
    put(make(thing), parent, thing.place + way * (piece / count), toDegrees(std::atan2(-way.z, way.x)),
        {way.length() / count / width, 1, 1});
  }
}

void readThings(ObjectReader& reader, Object& object, const ContentValue& from) {
  for (const ContentValue& entry : from.entries) {
    const auto thing = parse(entry.text);
    // For a row this object only proves the name and gives the width; putRow makes its own pieces
    // and this one is dropped. A template without a model cannot be measured and so cannot form a
    // row.
    auto made = thing ? make(*thing) : nullptr;
    const Model* model = made ? made->findBelow<Model>() : nullptr;
    if (!thing) {
      reader.fault(entry, "a thing is written \"crate 3 4\", \"crate 3 4 90 1.2\" or \"fence 0 0 > 10 0\"");
    } else if (!made || (thing->rowEnd && !model)) {
      reader.fault(entry, "there is no look or template \"" + thing->name + "\"");
    } else if (thing->rowEnd) {
      putRow(*thing, object, model->localBounds().size().x);
    } else {
      put(std::move(made), object, thing->place, thing->heading, kOne * thing->size);
    }
  }
}

const ContentShorthand things("things", &readThings);

}  // namespace
