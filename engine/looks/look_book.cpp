#include "engine/looks/look_book.h"

#include <algorithm>
#include <future>
#include <map>
#include <stdexcept>
#include <utility>

#include "engine/content/content_files.h"
#include "engine/core/log.h"
#include "engine/looks/look_record.h"
#include "engine/looks/shape_reader.h"
#include "engine/looks/shapes.h"
#include "engine/looks/skeleton_reader.h"

namespace {

constexpr const char* kFolder = "looks";
constexpr std::size_t kReaders = 4;
// Whatever stands on the ground is a little darker towards it, as if the ground took the light.
constexpr float kGroundShade = 0.38f;
// How much further the last shape of a look reaches than its first one: a part of its size, but no more than a
// centimetre.
constexpr float kLargerPart = 0.002f, kLargest = 0.01f;
constexpr float kFlat = 0.001f;
constexpr float kGroundShadeHeight = 0.9f;
constexpr float kFootHeight = 0.6f;

void paint(Mesh& mesh, Colour colour, float glow, int joint) {
  for (MeshVertex& vertex : mesh.vertices) {
    vertex.setColour(colour);
    vertex.glow = static_cast<std::uint8_t>(clamp01(glow) * 255);
    vertex.joint = static_cast<std::uint8_t>(joint);
  }
}

// One shape of a look, or one of its copies, in the look's mesh.
struct Piece {
  std::size_t end = 0;  // the corner after its last one
  int shape = 0;
};

// Where two shapes have a face in the same plane, both would be seen in stripes. So each one is larger than the one
// before it, by less than anybody can see.
void setApart(Mesh& mesh, const std::vector<Piece>& pieces, float size) {
  if (pieces.empty()) return;
  const float step = std::min(size * kLargerPart, kLargest) / static_cast<float>(pieces.back().shape + 1);
  auto corner = mesh.vertices.begin();
  for (const Piece& piece : pieces) {
    const auto end = mesh.vertices.begin() + static_cast<std::ptrdiff_t>(piece.end);
    Bounds box{corner == end ? Vector3() : corner->position, {}};
    for (auto at = corner; at != end; ++at) box.include(at->position);
    const float growth = step * static_cast<float>(piece.shape);
    for (; corner != end; ++corner) {
      const Vector3 from = corner->position - box.centre, half = box.halfSize, lift = corner->direction() * growth;
      // What is flat has no inside to grow from.
      const auto grown = [&](float way, float reach, float up) { return reach > kFlat ? way * (growth / reach) : up; };
      corner->position = corner->position + Vector3{grown(from.x, half.x, lift.x), grown(from.y, half.y, lift.y),
                                                    grown(from.z, half.z, lift.z)};
    }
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

}  // namespace

struct LookBook::Pages {
  using Json = LookRecord::Json;

  struct Page {
    std::string file;
    Json json;
    std::unique_ptr<Look> look;
    bool building = false;
  };

  std::map<std::string, Colour, std::less<>> palette;
  Skeletons skeletons;
  std::map<std::string, Page, std::less<>> looks;
  // Which look a thing has whose name is no look itself: the first entry whose pattern fits.
  std::vector<std::pair<std::string, std::string>> named;
  // While looks are made after others: the colours of each in place of its model's, the innermost model's last.
  std::vector<std::map<std::string, std::string>> repaints;
  std::vector<Piece> pieces;  // of the look that is being built

  void read(const std::string& file, Json json);
  const Look* find(std::string_view name);
  void build(const std::string& name, Page& page);
  void addShapes(Look& look, const Page& page, float& shade);
  void addShape(Look& look, LookRecord record, int number);
  Mesh paintedShape(LookRecord& record, int joint);
  Colour colour(const std::string& name, const std::string& place) const;
};

void LookBook::Pages::read(const std::string& file, Json json) {
  LookRecord record(json, file);
  if (const Json* colours = record.get("palette")) {
    for (const auto& [name, value] : colours->items()) {
      const auto parsed = Colour::parse(value.get<std::string>());
      if (!parsed) failAt(record.placeOf("palette"), name + " is no colour");
      palette[name] = *parsed;
    }
  }
  if (const Json* all = record.get("skeletons")) {
    for (const auto& [name, value] : all->items())
      skeletons[name] = readSkeleton({value, file + ": " + name}, skeletons);
  }
  if (record.get("looks")) {
    for (auto& [name, value] : json["looks"].items()) {
      if (looks.count(name)) failAt(file, name + " is already in " + looks[name].file);
      Page& page = looks[name];
      page.file = file;
      page.json = std::move(value);
    }
  }
  if (const Json* names = record.get("named")) {
    for (const auto& [part, look] : names->items()) named.emplace_back(part, look.get<std::string>());
  }
  record.finish();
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
  if (page.building) failAt(page.file + ": " + name, "is a part of itself");
  page.building = true;
  auto look = std::make_unique<Look>();
  look->name = name;
  float shade = kGroundShade;
  const auto outerRepaints = std::exchange(repaints, {});
  const auto outerPieces = std::exchange(pieces, {});
  const auto finish = [&] {
    repaints = outerRepaints;
    pieces = outerPieces;
    page.building = false;
  };
  try {
    addShapes(*look, page, shade);
  } catch (...) {
    finish();
    throw;
  }
  shadeTowardsGround(look->mesh, shade);
  look->bounds = look->mesh.bounds();
  look->foot = footOf(look->mesh);
  setApart(look->mesh, pieces, look->bounds.size().length());
  finish();
  page.look = std::move(look);
}

void LookBook::Pages::addShapes(Look& look, const Page& page, float& shade) {
  const std::string place = page.file + ": " + look.name;
  LookRecord record(page.json, place);

  // "like" begins with all shapes of another look, in other colours.
  const std::string model = record.text("like");
  const Json* paints = record.get("paint");
  if (!model.empty()) {
    const auto found = looks.find(model);
    if (found == looks.end()) failAt(place, "there is no look " + model);
    auto& paint = repaints.emplace_back();
    if (paints) {
      for (const auto& [from, to] : paints->items()) paint[from] = to.get<std::string>();
    }
    addShapes(look, found->second, shade);
    repaints.pop_back();
  }

  if (const std::string skeleton = record.text("skeleton"); !skeleton.empty()) {
    if (!skeletons.count(skeleton)) failAt(place, "there is no skeleton " + skeleton);
    look.skeleton = skeletons[skeleton];
  }
  shade = record.number("shade", shade);
  if (record.has("grip")) look.grip = Matrix::placement({}, Rotation::fromEuler(record.vector("grip")), kOne);
  if (const Json* shapes = record.get("shapes")) {
    int number = 0;
    for (const Json& shape : *shapes) {
      ++number;
      addShape(look, {shape, place + ", shape " + std::to_string(number)}, number);
    }
  }
  record.finish();
}

void LookBook::Pages::addShape(Look& look, LookRecord record, int number) {
  int joint = 0;
  if (const std::string name = record.text("joint"); !name.empty()) {
    joint = look.skeleton ? look.skeleton->joint(name) : -1;
    if (joint < 0) failAt(record.place(), "there is no joint " + name);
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
  // A look that is made after another goes on after its last shape.
  const int shape = pieces.empty() ? 0 : pieces.back().shape + 1;
  const auto add = [&](const Matrix& placement, Colour tint) {
    look.mesh.add(mesh, placement, tint);
    pieces.push_back({look.mesh.vertices.size(), shape});
  };
  int copy = 0;
  for (const Matrix& placement : readPlacements(record, joined, seed)) {
    const Colour tint = Colour() * (1 + vary * (scatter(seed + 31, copy++) * 2 - 1));
    add(placement, tint);
    if (!mirror.empty()) add(Matrix::placement({}, {}, across) * placement, tint);
  }
  record.finish();
}

// A shape in its own colour, or a whole other look.
Mesh LookBook::Pages::paintedShape(LookRecord& record, int joint) {
  Mesh mesh;
  if (const std::string other = record.text("look"); !other.empty()) {
    const Look* part = find(other);
    if (!part) failAt(record.place(), "there is no look " + other);
    mesh = part->mesh;
    if (part->skeleton) return mesh;
    for (MeshVertex& vertex : mesh.vertices) vertex.joint = static_cast<std::uint8_t>(joint);
    return mesh;
  }
  const auto colourOf = [&](const std::string& name) { return colour(name, record.place()); };
  mesh = readShape(record, colourOf);
  if (!record.has("field")) paint(mesh, colourOf(record.text("colour")), record.number("glow", 0), joint);
  return mesh;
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
  if (!parsed) failAt(place, "there is no colour " + name);
  return *parsed;
}

LookBook::LookBook(const ContentFiles& files) : pages_(std::make_unique<Pages>()) {
  std::vector<std::string> names = files.below(kFolder);
  std::erase_if(names, [](const std::string& file) { return !file.ends_with(".json"); });

  // Several readers share the files; what they have found is entered in the files' order.
  std::vector<std::promise<Pages::Json>> parsed(names.size());
  const auto readShare = [&](std::size_t first) {
    for (std::size_t number = first; number < names.size(); number += kReaders) {
      try {
        parsed[number].set_value(Pages::Json::parse(files.read(names[number]).value_or(""), nullptr, true, true));
      } catch (...) {
        parsed[number].set_exception(std::current_exception());
      }
    }
  };
  std::vector<std::future<void>> readers;
  for (std::size_t reader = 0; reader < kReaders; ++reader)
    readers.push_back(std::async(std::launch::async, readShare, reader));

  for (std::size_t number = 0; number < names.size(); ++number) {
    try {
      pages_->read(names[number], parsed[number].get_future().get());
    } catch (const std::exception& mistake) {
      // It costs its own models, and no others.
      brokenFiles_.push_back(names[number] + ": " + mistake.what());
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
  if (!isNew) failAt(name, "is a look already");
  const Bounds bounds = mesh.bounds();
  page->second.look = std::make_unique<Look>(Look{.name = name, .mesh = std::move(mesh), .bounds = bounds});
}

std::vector<std::string> LookBook::names() const {
  std::vector<std::string> names;
  for (const auto& [name, page] : pages_->looks) names.push_back(name);
  return names;
}
