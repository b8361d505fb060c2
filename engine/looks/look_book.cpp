#include "engine/looks/look_book.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>
#include <set>
#include <stdexcept>
#include <utility>

#include "engine/content/content_files.h"
#include "engine/core/log.h"
#include "engine/looks/shapes.h"

using Json = nlohmann::ordered_json;

namespace {

constexpr const char* kFolder = "looks";
// Whatever stands on the ground is a little darker towards it, as if the ground took the light.
constexpr float kGroundShade = 0.38f;
constexpr float kGroundShadeHeight = 0.9f;
constexpr float kFootHeight = 0.6f;
constexpr float kStrewRise = 0.0002f;

[[noreturn]] void fail(const std::string& place, const std::string& what) {
  throw std::runtime_error(place + ": " + what);
}

// One record of a file. Every key has to be asked for, so that a misspelt one is noticed.
class Record {
 public:
  Record(const Json& json, std::string place) : json_(json), place_(std::move(place)) {
    if (!json.is_object()) fail(place_, "should be a record in braces");
  }

  bool has(const char* key) const { return json_.contains(key); }
  const Json* get(const char* key) {
    known_.insert(key);
    const auto found = json_.find(key);
    return found == json_.end() ? nullptr : &*found;
  }
  const std::string& place() const { return place_; }
  std::string at(const char* key) const { return place_ + "." + key; }

  float number(const char* key, float otherwise) {
    const Json* value = get(key);
    if (!value) return otherwise;
    if (!value->is_number()) fail(at(key), "should be a number");
    return value->get<float>();
  }
  int whole(const char* key, int otherwise) { return towardZero(number(key, static_cast<float>(otherwise))); }
  bool flag(const char* key) {
    const Json* value = get(key);
    return value && value->is_boolean() && value->get<bool>();
  }
  std::string text(const char* key) {
    const Json* value = get(key);
    if (!value) return {};
    if (!value->is_string()) fail(at(key), "should be a text");
    return value->get<std::string>();
  }
  std::vector<float> numbers(const char* key, std::size_t least, std::size_t most) {
    const Json* value = get(key);
    if (!value) return {};
    std::vector<float> all;
    if (value->is_number()) all.push_back(value->get<float>());
    if (value->is_array()) {
      for (const Json& entry : *value) {
        if (!entry.is_number()) fail(at(key), "should hold numbers");
        all.push_back(entry.get<float>());
      }
    }
    if (all.size() < least || all.size() > most) fail(at(key), "should have " + std::to_string(most) + " numbers");
    return all;
  }
  Vector3 vector(const char* key, Vector3 otherwise = {}) {
    const auto all = numbers(key, 1, 3);
    if (all.empty()) return otherwise;
    if (all.size() == 1) return {all[0], all[0], all[0]};
    if (all.size() == 2) fail(at(key), "should have 3 numbers");
    return {all[0], all[1], all[2]};
  }
  std::vector<Vector2> points(const char* key) {
    std::vector<Vector2> all;
    const Json* value = get(key);
    if (!value || !value->is_array()) fail(at(key), "should be a list of points");
    for (const Json& point : *value) {
      if (!point.is_array() || point.size() != 2) fail(at(key), "should hold points like [1, 2]");
      all.push_back({point[0].get<float>(), point[1].get<float>()});
    }
    return all;
  }

  void finish() const {
    for (const auto& [key, value] : json_.items()) {
      if (!known_.count(key)) fail(place_, "nobody knows \"" + key + "\"");
    }
  }

 private:
  const Json& json_;
  std::string place_;
  std::set<std::string, std::less<>> known_;
};

void paint(Mesh& mesh, Colour colour, float glow, int joint) {
  for (MeshVertex& vertex : mesh.vertices) {
    vertex.colour[0] = static_cast<std::uint8_t>(clamp01(colour.r) * 255);
    vertex.colour[1] = static_cast<std::uint8_t>(clamp01(colour.g) * 255);
    vertex.colour[2] = static_cast<std::uint8_t>(clamp01(colour.b) * 255);
    vertex.glow = static_cast<std::uint8_t>(clamp01(glow) * 255);
    vertex.joint = static_cast<std::uint8_t>(joint);
  }
}

// Whether a name has all the parts of a pattern like "Clothes_*Boots", in their order.
bool fits(std::string_view name, std::string_view pattern) {
  for (std::size_t at = 0;;) {
    const std::size_t star = std::min(pattern.find('*'), pattern.size());
    at = name.find(pattern.substr(0, star), at);
    if (at == std::string_view::npos) return false;
    if (star == pattern.size()) return true;
    at += star;
    pattern.remove_prefix(star + 1);
  }
}

void shadeTowardsGround(Mesh& mesh, float strength) {
  for (MeshVertex& vertex : mesh.vertices) {
    if (vertex.glow) continue;
    const float light = 1 - strength * (1 - smoothStep(0, 1, clamp01(vertex.position.y / kGroundShadeHeight)));
    for (std::uint8_t& channel : vertex.colour)
      channel = static_cast<std::uint8_t>(static_cast<float>(channel) * light);
  }
}

Bounds footOf(const Mesh& mesh) {
  Mesh low;
  std::ranges::copy_if(mesh.vertices, std::back_inserter(low.vertices),
                       [](const MeshVertex& vertex) { return vertex.position.y < kFootHeight; });
  return low.bounds();
}

// Where the copies of a shape stand: one, a row, or many strewn about.
std::vector<Matrix> placementsOf(Record& record, Vector3 origin, int seed) {
  const Vector3 at = origin + record.vector("at"), scale = record.vector("scale", kOne), turn = record.vector("turn");
  std::vector<Matrix> all{Matrix::placement(at, Rotation::fromEuler(turn), scale)};
  if (const Json* repeat = record.get("repeat")) {
    Record row(*repeat, record.at("repeat"));
    const Matrix step = Matrix::placement(row.vector("step"), Rotation::fromEuler(row.vector("turn")), kOne);
    for (int left = row.whole("count", 2); left > 1; --left) all.push_back(step * all.back());
    row.finish();
  }
  const Json* strewn = record.get("strew");
  if (!strewn) return all;

  all.clear();
  Record area(*strewn, record.at("strew"));
  const auto size = area.numbers("area", 2, 2), sizes = area.numbers("sizes", 2, 2);
  if (size.empty()) fail(area.place(), "needs the width and depth of its \"area\"");
  const int count = area.whole("count", 10);
  for (int copy = 0; copy < count; ++copy) {
    const auto chance = [&](int what) { return scatter(seed + what, copy); };
    // Each a hair above the last one, so that flat ones can overlap.
    const float rise = static_cast<float>(copy) * kStrewRise;
    const Vector3 spot = at + Vector3{(chance(1) - 0.5f) * size[0], rise, (chance(2) - 0.5f) * size[1]};
    const float bigness = sizes.empty() ? 1 : mix(sizes[0], sizes[1], chance(3));
    const Rotation turned = Rotation::fromEuler({turn.x, turn.y + 360 * chance(4), turn.z});
    all.push_back(Matrix::placement(spot, turned, scale * bigness));
  }
  area.finish();
  return all;
}

}  // namespace

struct LookBook::Pages {
  struct Page {
    std::string file;
    Json json;
    std::unique_ptr<Look> look;
    bool building = false;
  };

  std::map<std::string, Colour, std::less<>> palette;
  std::map<std::string, std::shared_ptr<Skeleton>, std::less<>> skeletons;
  std::map<std::string, Page, std::less<>> looks;
  // Which look a thing has whose name is no look itself: the first entry whose pattern fits.
  std::vector<std::pair<std::string, std::string>> named;
  // While looks are made after others: the colours of each in place of its model's, the innermost model's last.
  std::vector<std::map<std::string, std::string>> repaints;

  void read(const std::string& file, const std::string& text);
  void readSkeleton(const std::string& name, Record record);
  void readClip(Skeleton& skeleton, const std::string& name, Record record);
  void readCurves(const Skeleton& skeleton, std::vector<PoseCurve>& curves, const Json* json, const std::string& place);

  Colour colour(const std::string& name, const std::string& place) const;
  void addShapes(Look& look, const Page& page, float& shade);
  const Look* find(std::string_view name);
  void build(const std::string& name, Page& page);
  Mesh shape(Record& record);
  void addShape(Look& look, Record record, int number);
  Mesh paintedShape(Record& record, int joint);
};

void LookBook::Pages::read(const std::string& file, const std::string& text) {
  Json json;
  try {
    json = Json::parse(text, nullptr, true, true);
  } catch (const std::exception& mistake) {
    fail(file, mistake.what());
  }
  Record record(json, file);
  if (const Json* colours = record.get("palette")) {
    for (const auto& [name, value] : colours->items()) {
      const auto parsed = Colour::parse(value.get<std::string>());
      if (!parsed) fail(record.at("palette"), name + " is no colour");
      palette[name] = *parsed;
    }
  }
  if (const Json* all = record.get("skeletons")) {
    for (const auto& [name, value] : all->items()) readSkeleton(name, Record(value, file + ": " + name));
  }
  if (const Json* all = record.get("looks")) {
    for (const auto& [name, value] : all->items()) {
      if (looks.count(name)) fail(file, name + " is already in " + looks[name].file);
      Page& page = looks[name];
      page.file = file;
      page.json = value;
    }
  }
  if (const Json* names = record.get("named")) {
    for (const auto& [part, look] : names->items()) named.emplace_back(part, look.get<std::string>());
  }
  record.finish();
}

void LookBook::Pages::readSkeleton(const std::string& name, Record record) {
  // "like" begins with the joints and clips of one that stands further up.
  const std::string model = record.text("like");
  if (!model.empty() && !skeletons.count(model)) fail(record.place(), "there is no skeleton " + model + " above it");
  auto skeleton = std::make_shared<Skeleton>(model.empty() ? Skeleton() : *skeletons[model]);
  if (const Json* joints = record.get("joints")) {
    for (const auto& [jointName, value] : joints->items()) {
      Record joint(value, record.at("joints") + "." + jointName);
      if (const int known = skeleton->joint(jointName); known >= 0) {
        skeleton->moveJoint(known, joint.vector("at"));
        joint.finish();
        continue;
      }
      const std::string on = joint.text("on");
      const int parent = on.empty() ? -1 : skeleton->joint(on);
      if (!on.empty() && parent < 0) fail(joint.place(), "hangs on \"" + on + "\", which is not above it");
      const Vector3 base = parent < 0 ? Vector3() : skeleton->joints[parent].place;
      skeleton->joints.push_back({jointName, parent, base + joint.vector("at")});
      joint.finish();
    }
  }
  if (const Json* clips = record.get("clips")) {
    for (const auto& [clipName, value] : clips->items()) {
      const PoseClip* other = value.is_string() ? skeleton->clip(value.get<std::string>()) : nullptr;
      if (other) skeleton->clips[clipName] = *other;
      if (!other) readClip(*skeleton, clipName, Record(value, record.at("clips") + "." + clipName));
    }
  }
  record.finish();
  skeletons[name] = skeleton;
}

void LookBook::Pages::readClip(Skeleton& skeleton, const std::string& name, Record record) {
  PoseClip clip;
  clip.seconds = record.number("seconds", 1);
  clip.loops = record.flag("loops");
  readCurves(skeleton, clip.turns, record.get("turns"), record.at("turns"));
  readCurves(skeleton, clip.moves, record.get("moves"), record.at("moves"));
  record.finish();
  skeleton.clips[name] = std::move(clip);
}

// A curve is a list of [part, x, y, z], one fixed [x, y, z], or "opposite leg_l": what the other side does, half a clip
// later.
void LookBook::Pages::readCurves(const Skeleton& skeleton, std::vector<PoseCurve>& curves, const Json* json,
                                 const std::string& place) {
  if (!json) return;
  for (const auto& [jointName, value] : json->items()) {
    PoseCurve curve;
    curve.joint = skeleton.joint(jointName);
    if (curve.joint < 0) fail(place, "there is no joint " + jointName);
    if (value.is_string()) {
      const std::string text = value.get<std::string>();
      const bool together = text.starts_with("like ");  // or at once
      const int source = skeleton.joint(text.substr(text.find(' ') + 1));
      const auto found =
          std::find_if(curves.begin(), curves.end(), [&](const auto& one) { return one.joint == source; });
      if (found == curves.end()) fail(place, jointName + " copies a joint that has no curve above it");
      curve.keys = found->keys;
      curve.shift = together ? 0 : 0.5f;
      curve.factor = {1, -1, -1};  // the other side of the body
    } else if (value.is_array() && value.size() == 3 && value[0].is_number()) {
      curve.keys.push_back({0, {value[0].get<float>(), value[1].get<float>(), value[2].get<float>()}});
    } else {
      for (const Json& key : value) {
        if (!key.is_array() || key.size() != 4) fail(place, jointName + " needs keys like [0.5, 30, 0, 0]");
        curve.keys.push_back({key[0].get<float>(), {key[1].get<float>(), key[2].get<float>(), key[3].get<float>()}});
      }
    }
    curves.push_back(std::move(curve));
  }
}

Colour LookBook::Pages::colour(const std::string& name, const std::string& place) const {
  if (name.empty()) return {};
  // Of all looks that paint this colour the last one decides. What it has chosen, later ones may still paint over.
  std::string painted = name;
  auto last = std::ranges::find_if(repaints, [&](const auto& paint) { return paint.contains(name); });
  if (last != repaints.end()) painted = last->at(name);
  while (last != repaints.begin()) {
    --last;
    if (const auto other = last->find(painted); other != last->end()) painted = other->second;
  }
  if (const auto found = palette.find(painted); found != palette.end()) return found->second;
  const auto parsed = painted.starts_with('#') ? Colour::parse(painted) : std::nullopt;
  if (!parsed) fail(place, "there is no colour " + name);
  return *parsed;
}

const Look* LookBook::Pages::find(std::string_view name) {
  auto found = looks.find(name);
  if (found == looks.end()) {
    const auto like =
        std::find_if(named.begin(), named.end(), [&](const auto& entry) { return fits(name, entry.first); });
    if (like != named.end()) found = looks.find(like->second);
  }
  if (found == looks.end()) return nullptr;
  if (!found->second.look) build(found->first, found->second);
  return found->second.look.get();
}

void LookBook::Pages::build(const std::string& name, Page& page) {
  if (page.building) fail(page.file + ": " + name, "is a part of itself");
  page.building = true;
  auto look = std::make_unique<Look>();
  look->name = name;
  float shade = kGroundShade;
  const auto outerRepaints = std::exchange(repaints, {});
  const auto finish = [&] {
    repaints = outerRepaints;
    page.building = false;
  };
  try {
    addShapes(*look, page, shade);
  } catch (...) {
    finish();
    throw;
  }
  finish();
  shadeTowardsGround(look->mesh, shade);
  look->bounds = look->mesh.bounds();
  look->foot = footOf(look->mesh);
  page.look = std::move(look);
}

void LookBook::Pages::addShapes(Look& look, const Page& page, float& shade) {
  const std::string place = page.file + ": " + look.name;
  Record record(page.json, place);

  // "like" begins with all shapes of another look, in other colours.
  const std::string model = record.text("like");
  const Json* paints = record.get("paint");
  if (!model.empty()) {
    const auto found = looks.find(model);
    if (found == looks.end()) fail(place, "there is no look " + model);
    auto& paint = repaints.emplace_back();
    if (paints) {
      for (const auto& [from, to] : paints->items()) paint[from] = to.get<std::string>();
    }
    addShapes(look, found->second, shade);
    repaints.pop_back();
  }

  if (const std::string skeleton = record.text("skeleton"); !skeleton.empty()) {
    if (!skeletons.count(skeleton)) fail(place, "there is no skeleton " + skeleton);
    look.skeleton = skeletons[skeleton];
  }
  shade = record.number("shade", shade);
  if (record.has("grip")) look.grip = Matrix::placement({}, Rotation::fromEuler(record.vector("grip")), kOne);
  if (const Json* shapes = record.get("shapes")) {
    int number = 0;
    for (const Json& shape : *shapes) {
      ++number;
      addShape(look, Record(shape, place + ", shape " + std::to_string(number)), number);
    }
  }
  record.finish();
}

Mesh LookBook::Pages::shape(Record& record) {
  const float bevel = record.number("bevel", 0), taper = record.number("taper", 1), rough = record.number("rough", 0);
  const int sides = record.whole("sides", 8), detail = record.whole("detail", 1), seed = record.whole("seed", 0);
  const float height = record.number("height", 1);
  if (record.has("box")) return Shapes::box(record.vector("box"), bevel, taper);
  if (record.has("ball")) return Shapes::ball(record.vector("ball"), detail, rough, seed);
  if (record.has("lathe")) return Shapes::lathe(record.points("lathe"), sides, record.flag("smooth"));
  if (record.has("outline")) return Shapes::outline(record.points("outline"), height);
  if (record.has("cylinder")) {
    const auto size = record.numbers("cylinder", 2, 2);
    return Shapes::cylinder(size[0], size[1], sides, taper);
  }
  if (record.has("capsule")) {
    const auto size = record.numbers("capsule", 2, 2);
    return Shapes::capsule(size[0], size[1], sides);
  }
  if (record.has("tuft")) {
    const auto size = record.numbers("tuft", 3, 3);
    return Shapes::tuft(towardZero(size[0]), size[1], size[2], record.number("blade", 0.06f), seed);
  }
  if (record.has("patch")) {
    const auto size = record.numbers("patch", 2, 2);
    return Shapes::patch({size[0], size[1]}, sides, rough, seed);
  }
  if (record.has("field")) {
    const auto size = record.numbers("field", 2, 2);
    std::vector<Colour> colours;
    const Json* names = record.get("colours");
    if (!names || names->empty()) fail(record.place(), "a field needs its colours");
    for (const Json& name : *names) colours.push_back(colour(name.get<std::string>(), record.place()));
    return Shapes::field({size[0], size[1]}, record.number("cell", 2), colours, record.number("spread", 8), rough,
                         seed);
  }
  fail(record.place(), "has no shape such as a box");
}

void LookBook::Pages::addShape(Look& look, Record record, int number) {
  int joint = 0;
  if (const std::string name = record.text("joint"); !name.empty()) {
    joint = look.skeleton ? look.skeleton->joint(name) : -1;
    if (joint < 0) fail(record.place(), "there is no joint " + name);
  }
  const Mesh mesh = paintedShape(record, joint);

  // Shapes of a figure are placed from their joint; clothes, which have joints themselves, fit as they are.
  const std::string other = record.text("look");
  const bool isWorn = !other.empty() && find(other)->skeleton;
  const Vector3 joined = look.skeleton && !isWorn ? look.skeleton->joints[joint].place : Vector3();
  const int seed = record.whole("seed", number);
  const float vary = record.number("vary", 0);
  const std::string mirror = record.text("mirror");
  const Vector3 across = {mirror == "x" ? -1.0f : 1.0f, 1, mirror == "z" ? -1.0f : 1.0f};
  int copy = 0;
  for (const Matrix& placement : placementsOf(record, joined, seed)) {
    const Colour tint = Colour() * (1 + vary * (scatter(seed + 31, copy++) * 2 - 1));
    look.mesh.add(mesh, placement, tint);
    if (!mirror.empty()) look.mesh.add(mesh, Matrix::placement({}, {}, across) * placement, tint);
  }
  record.finish();
}

// A shape in its own colour, or a whole other look.
Mesh LookBook::Pages::paintedShape(Record& record, int joint) {
  Mesh mesh;
  if (const std::string other = record.text("look"); !other.empty()) {
    const Look* part = find(other);
    if (!part) fail(record.place(), "there is no look " + other);
    mesh = part->mesh;
    if (part->skeleton) return mesh;
    for (MeshVertex& vertex : mesh.vertices) vertex.joint = static_cast<std::uint8_t>(joint);
    return mesh;
  }
  mesh = shape(record);
  if (!record.has("field")) paint(mesh, colour(record.text("colour"), record.place()), record.number("glow", 0), joint);
  return mesh;
}

LookBook::LookBook(const ContentFiles& files) : pages_(std::make_unique<Pages>()) {
  for (const std::string& file : files.below(kFolder)) {
    if (!file.ends_with(".json")) continue;
    try {
      pages_->read(file, files.read(file).value_or(""));
    } catch (const std::exception& mistake) {
      // It costs its own models, and no others.
      brokenFiles_.push_back(file + ": " + mistake.what());
      logError("{}", brokenFiles_.back());
    }
  }
}

LookBook::~LookBook() = default;

LookBook& LookBook::shared() {
  static LookBook book(*ContentFiles::ofTheGame());
  return book;
}

const Look* LookBook::find(std::string_view name) const {
  return pages_->find(name);
}

void LookBook::add(const std::string& name, Mesh mesh) {
  const auto [page, isNew] = pages_->looks.try_emplace(name);
  if (!isNew) fail(name, "is a look already");
  const Bounds bounds = mesh.bounds();
  page->second.look = std::make_unique<Look>(Look{.name = name, .mesh = std::move(mesh), .bounds = bounds});
}

std::vector<std::string> LookBook::names() const {
  std::vector<std::string> names;
  for (const auto& [name, page] : pages_->looks) names.push_back(name);
  return names;
}
