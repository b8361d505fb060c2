#include <ft2build.h>

#include <algorithm>
#include <charconv>
#include <functional>
#include FT_OUTLINE_H
#include FT_STROKER_H

#include "engine/core/log.h"
#include "engine/looks/look_book.h"
#include "engine/maths/rounding.h"
#include "engine/widgets/drawing/icon_book.h"

REGISTER(IconBook)

namespace {

constexpr const char* kUnknownIcon = "Unknown";
constexpr float kSheet = 100;
constexpr float kOutline = 5;  // dark, around the whole icon, so that it stands out from any ground
constexpr Colour kOutlineColour{0.07f, 0.06f, 0.05f, 0.9f};
constexpr float kLightAbove = 0.16f;
constexpr float kRoundness = 0.5523f;  // of a curve that draws a quarter of a circle

FT_Library outlineLibrary() {
  static FT_Library loaded = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  return loaded;
}

// A path as FreeType takes it, in 64ths of a pixel.
class Path {
 public:
  Path(std::string_view text, float pixels) : text_(text), unit_(pixels / kSheet * 64) {
    while (readCommand()) {
    }
    end();
  }

  FT_Outline outline() {
    return {static_cast<short>(ends_.size()),
            static_cast<short>(points_.size()),
            points_.data(),
            tags_.data(),
            ends_.data(),
            FT_OUTLINE_NONE};
  }
  bool isEmpty() const { return points_.empty(); }
  bool isClosed() const { return closed_; }

 private:
  float number() {
    while (!text_.empty() && (text_.front() == ' ' || text_.front() == ',')) text_.remove_prefix(1);
    float value = 0;
    const auto [end, failure] = std::from_chars(text_.data(), text_.data() + text_.size(), value);
    if (failure != std::errc()) return 0;
    text_.remove_prefix(end - text_.data());
    return value;
  }

  bool hasNumber() {
    while (!text_.empty() && text_.front() == ' ') text_.remove_prefix(1);
    return !text_.empty() && (std::isdigit(text_.front()) || text_.front() == '-' || text_.front() == '.');
  }

  void add(float x, float y, char tag) {
    points_.push_back({static_cast<FT_Pos>(x * unit_), static_cast<FT_Pos>((kSheet - y) * unit_)});
    tags_.push_back(tag);
  }
  void addNext(char tag) {
    const float x = number(), y = number();
    add(x, y, tag);
  }

  void end() {
    const auto last = static_cast<short>(points_.size() - 1);
    if (!points_.empty() && (ends_.empty() || ends_.back() != last)) ends_.push_back(last);
  }

  bool readCommand() {
    if (!hasNumber()) {
      if (text_.empty()) return false;
      command_ = text_.front();
      text_.remove_prefix(1);
    }
    switch (command_) {
      case 'M':
        end();
        addNext(FT_CURVE_TAG_ON);
        command_ = 'L';
        break;
      case 'L':
        addNext(FT_CURVE_TAG_ON);
        break;
      case 'Q':
        addNext(FT_CURVE_TAG_CONIC);
        addNext(FT_CURVE_TAG_ON);
        break;
      case 'C':
        addNext(FT_CURVE_TAG_CUBIC);
        addNext(FT_CURVE_TAG_CUBIC);
        addNext(FT_CURVE_TAG_ON);
        break;
      case 'O': {
        const float x = number(), y = number(), across = number();
        ellipse(x, y, across, hasNumber() ? number() : across);
        break;
      }
      case 'R': {
        const float x = number(), y = number(), width = number(), height = number();
        rectangle(x, y, width, height);
        break;
      }
      case 'Z':
        closed_ = true;
        break;
      default:
        logError("An icon has the unknown command {} in its path.", command_);
        return false;
    }
    return true;
  }

  void ellipse(float x, float y, float across, float down) {
    end();
    closed_ = true;
    const float a = across * kRoundness, d = down * kRoundness;
    const float places[12][2] = {{x + across, y},   {x + across, y + d}, {x + a, y + down}, {x, y + down},
                                 {x - a, y + down}, {x - across, y + d}, {x - across, y},   {x - across, y - d},
                                 {x - a, y - down}, {x, y - down},       {x + a, y - down}, {x + across, y - d}};
    for (int place = 0; place < 12; ++place)
      add(places[place][0], places[place][1], place % 3 ? FT_CURVE_TAG_CUBIC : FT_CURVE_TAG_ON);
    end();
  }

  void rectangle(float x, float y, float width, float height) {
    end();
    closed_ = true;
    add(x, y, FT_CURVE_TAG_ON);
    add(x + width, y, FT_CURVE_TAG_ON);
    add(x + width, y + height, FT_CURVE_TAG_ON);
    add(x, y + height, FT_CURVE_TAG_ON);
    end();
  }

  std::string_view text_;
  float unit_;
  char command_ = 0;
  bool closed_ = false;
  std::vector<FT_Vector> points_;
  std::vector<char> tags_;
  std::vector<short> ends_;
};

// The shapes of one icon, laid over each other.
class IconDrawing {
 public:
  explicit IconDrawing(int size) : size_(size), pixels_(size, size) {}

  void stroke(Path& path, float width, const Colour& colour) {
    FT_Stroker stroker = nullptr;
    if (FT_Stroker_New(outlineLibrary(), &stroker)) return;
    const float radius = width / 2 * static_cast<float>(size_) / kSheet * 64;
    FT_Stroker_Set(stroker, static_cast<FT_Fixed>(radius), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Outline line = path.outline();
    FT_UInt points = 0, contours = 0;
    FT_Stroker_ParseOutline(stroker, &line, !path.isClosed());
    FT_Stroker_GetCounts(stroker, &points, &contours);
    FT_Outline band;
    if (!FT_Outline_New(outlineLibrary(), points, static_cast<FT_Int>(contours), &band)) {
      band.n_points = band.n_contours = 0;
      FT_Stroker_Export(stroker, &band);
      fill(band, colour);
      FT_Outline_Done(outlineLibrary(), &band);
    }
    FT_Stroker_Done(stroker);
  }

  void fill(FT_Outline outline, const Colour& colour) {
    std::vector<std::uint8_t> cover(static_cast<std::size_t>(size_) * size_);
    FT_Bitmap bitmap{};
    bitmap.rows = bitmap.width = size_;
    bitmap.pitch = size_;
    bitmap.buffer = cover.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    if (FT_Outline_Get_Bitmap(outlineLibrary(), &outline, &bitmap)) return;

    for (int y = 0; y < size_; ++y) {
      const float height = 0.5f - static_cast<float>(y) / static_cast<float>(size_);
      const Colour lit = (colour * (1 + kLightAbove * 2 * height)).withAlpha(colour.a);
      for (int x = 0; x < size_; ++x) {
        const int part = cover[static_cast<std::size_t>(y) * size_ + x];
        blend(pixels_.at(x, y), lit, static_cast<float>(part) / 255);
      }
    }
  }

  Pixels take() { return std::move(pixels_); }

 private:
  int size_;
  Pixels pixels_;
};

// "#8a6a45:9 M10 90 L90 10" taken apart.
struct Shape {
  explicit Shape(std::string_view text) {
    const auto blank = text.find(' ');
    paint = text.substr(0, blank);
    path = blank == std::string_view::npos ? "" : text.substr(blank + 1);
    const auto colon = paint.find(':');
    if (colon == std::string_view::npos) return;
    std::from_chars(paint.data() + colon + 1, paint.data() + paint.size(), lineWidth);
    paint = paint.substr(0, colon);
  }

  std::string_view paint;
  std::string_view path;
  float lineWidth = 0;
};

template <class Value>
const Value* firstInName(const Dictionary<std::string, Value>& entries, const std::string& name) {
  for (const auto& [part, value] : entries) {
    if (name.find(part) != std::string::npos) return &value;
  }
  return nullptr;
}

const Portrait* portraitOf(const Dictionary<std::string, Portrait>& portraits, const std::string& name) {
  for (const auto& [part, portrait] : portraits) {
    if (name.starts_with(part) || name.ends_with(part)) return &portrait;
  }
  return nullptr;
}

}  // namespace

void IconBook::add(const IconBook& more) {
  for (const auto& [name, shapes] : more.icons) icons.add(name, shapes);
  for (const auto& [part, portrait] : more.portraits) portraits.add(part, portrait);
  for (const auto& [part, icon] : more.iconsOfNames) iconsOfNames.add(part, icon);
  for (const auto& [part, colour] : more.coloursOfNames) coloursOfNames.add(part, colour);
  varyingColours.insert(varyingColours.end(), more.varyingColours.begin(), more.varyingColours.end());
}

const std::vector<std::string>* IconBook::find(const std::string& name) const {
  if (const auto* own = icons.find(name)) return own;
  const std::string* fitting = firstInName(iconsOfNames, name);
  return icons.find(fitting ? *fitting : kUnknownIcon);
}

bool IconBook::knows(const std::string& name) const {
  return find(name) != icons.find(kUnknownIcon);
}

Colour IconBook::colourOf(std::string_view paint, const std::string& name) const {
  if (!paint.starts_with('@')) return Colour::parse(paint).value_or(Colour{1, 0, 1, 1});
  const Colour* known = paint == "@1" ? firstInName(coloursOfNames, name) : nullptr;
  if (known || varyingColours.empty()) return known ? *known : Colour();
  const std::size_t number = std::hash<std::string>()(name);
  return varyingColours[(paint == "@1" ? number : number / varyingColours.size()) % varyingColours.size()];
}

Pixels IconBook::draw(const std::string& name, int size) const {
  const Portrait* portrait = icons.find(name) ? nullptr : portraitOf(portraits, name);
  if (const Look* look = portrait ? LookBook::shared().find(name) : nullptr)
    return portrait->draw(look->mesh, size, halfToEven(kOutline / kSheet * static_cast<float>(size)), kOutlineColour);

  IconDrawing drawing(size);
  const auto* shapes = find(name);
  if (!shapes) return drawing.take();
  for (const std::string& text : *shapes) {
    const Shape shape(text);
    Path path(shape.path, static_cast<float>(size));
    if (!path.isEmpty()) drawing.stroke(path, shape.lineWidth + kOutline * 2, kOutlineColour);
  }
  for (const std::string& text : *shapes) {
    const Shape shape(text);
    Path path(shape.path, static_cast<float>(size));
    if (path.isEmpty()) continue;
    const Colour colour = colourOf(shape.paint, name);
    shape.lineWidth > 0 ? drawing.stroke(path, shape.lineWidth, colour) : drawing.fill(path.outline(), colour);
  }
  return drawing.take();
}
