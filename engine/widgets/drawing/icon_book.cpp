/*
 * Draws a square icon for a name: as a face's medallion, as a portrait of its look, or from
 * painted shapes, tried in this order. For shapes, `draw` gets texts from `find`, lets `Shape`
 * take them apart, and lays all outlines before the paint that `colourOf` chooses. A plan adds the
 * icon of its thing through a second call of `draw`. Where a part of the name decides, the first
 * fitting entry wins, so the order of entries matters.
 */
#include "engine/widgets/drawing/icon_book.h"

#include <charconv>
#include <functional>

#include "engine/content/content.h"
#include "engine/faces/face.h"
#include "engine/looks/look_book.h"
#include "engine/maths/rounding.h"
#include "engine/widgets/drawing/stencil.h"

REGISTER(IconBook)

namespace {

constexpr const char* kUnknownIcon = "Unknown";
constexpr const char* kPlan = "Plan";
constexpr float kSheet = 100;
constexpr float kThingOnPlan = 0.68f;  // of the plan
constexpr float kOutline = 5;          // dark, around the whole icon, so that it stands out from any ground
constexpr Colour kOutlineColour{0.07f, 0.06f, 0.05f, 0.9f};
// Colours are multiplied by 1.16 in the top row and by nearly 0.84 in the bottom one.
constexpr float kLightAbove = 0.16f;

// Lighter towards the top of the icon.
void layOnIcon(Pixels& icon, const Stencil& stencil, const Colour& colour) {
  // `withAlpha` puts the paint's own alpha back, so the light changes only its tone.
  stencil.forEachPixel({icon.width, icon.height}, {}, [&](GridPoint pixel, float cover) {
    const float height = 0.5f - static_cast<float>(pixel.y) / static_cast<float>(icon.height);
    blend(icon.at(pixel.x, pixel.y), (colour * (1 + kLightAbove * 2 * height)).withAlpha(colour.a), cover);
  });
}

void layInTheMiddle(Pixels& icon, const Pixels& thing) {
  // One margin serves both directions, so both pictures must be square and the thing no larger
  // than the icon: 64 and 44 pixels leave 10 on each side.
  const int side = (icon.width - thing.width) / 2;
  for (int y = 0; y < thing.height; ++y) {
    for (int x = 0; x < thing.width; ++x) {
      const std::uint8_t* pixel = thing.at(x, y);
      const Colour colour{pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, 1};
      blend(icon.at(x + side, y + side), colour, pixel[3] / 255.0f);
    }
  }
}

// "#8a6a45:9 M10 90 L90 10" taken apart, and measured in pixels.
struct Shape {
  Shape(std::string_view text, float scale) {
    // Without a blank the whole text is the paint and there are no contours.
    const auto blank = text.find(' ');
    paint = text.substr(0, blank);
    if (blank != std::string_view::npos) contours = contoursOf(text.substr(blank + 1));
    for (Contour& contour : contours) {
      for (Vector2& point : contour.points) point *= scale;
    }
    const auto colon = paint.find(':');
    if (colon == std::string_view::npos) return;
    // A width that cannot be read leaves 0, and `stencil` then fills the shape instead of stroking
    // it. In the example above, 9 becomes 5.76 pixels at size 64.
    std::from_chars(paint.data() + colon + 1, paint.data() + paint.size(), lineWidth);
    lineWidth *= scale;
    paint = paint.substr(0, colon);
  }

  Stencil stencil() const { return lineWidth > 0 ? Stencil::stroked(contours, lineWidth) : Stencil::filled(contours); }

  // Points into the text given to the constructor, which must outlive the shape.
  std::string_view paint;
  Contours contours;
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
    // Unlike in `firstInName`, a part in the middle of the name does not count.
    if (name.starts_with(part) || name.ends_with(part)) return &portrait;
  }
  return nullptr;
}

}  // namespace

void IconBook::add(const IconBook& more) {
  for (const auto& [name, shapes] : more.icons) icons.add(name, shapes);
  for (const auto& [part, portrait] : more.portraits) portraits.add(part, portrait);
  for (const auto& [beginning, folder] : more.faces) faces.add(beginning, folder);
  for (const auto& [part, icon] : more.iconsOfNames) iconsOfNames.add(part, icon);
  for (const auto& [plan, thing] : more.plans) plans.add(plan, thing);
  for (const auto& [part, colour] : more.coloursOfNames) coloursOfNames.add(part, colour);
  // A longer list changes the remainders in `colourOf`, so names may change colour after a book is
  // added.
  varyingColours.insert(varyingColours.end(), more.varyingColours.begin(), more.varyingColours.end());
}

const std::vector<std::string>* IconBook::find(const std::string& name) const {
  if (const auto* own = icons.find(name)) return own;
  const std::string* fitting = firstInName(iconsOfNames, name);
  // Null if the chosen icon is not in the book; `draw` then returns the picture without shapes.
  return icons.find(fitting ? *fitting : kUnknownIcon);
}

bool IconBook::knows(const std::string& name) const {
  // Compares addresses, not contents: `find` falls back to this very entry. The name "Unknown"
  // itself therefore counts as not known.
  return faceOf(name) || find(name) != icons.find(kUnknownIcon);
}

const Face* IconBook::faceOf(const std::string& name) const {
  for (const auto& [beginning, folder] : faces) {
    if (name.starts_with(beginning)) return loadAsset<Face>(folder + name.substr(beginning.size()));
  }
  return nullptr;
}

Colour IconBook::colourOf(std::string_view paint, const std::string& name) const {
  // Paint that cannot be parsed shows as magenta.
  if (!paint.starts_with('@')) return Colour::parse(paint).value_or(Colour{1, 0, 1, 1});
  const Colour* known = paint == "@1" ? firstInName(coloursOfNames, name) : nullptr;
  if (known || varyingColours.empty()) return known ? *known : Colour();
  const std::size_t number = std::hash<std::string>()(name);
  // Remainder and quotient give two picks from one hash: with 5 colours and hash 17, "@1" takes 17
  // % 5 = 2 and "@2" takes 17 / 5 % 5 = 3. Both picks may still be the same colour.
  return varyingColours[(paint == "@1" ? number : number / varyingColours.size()) % varyingColours.size()];
}

Pixels IconBook::draw(const std::string& name, int size) const {
  if (const Face* face = faceOf(name)) return face->drawMedallion(size);
  // An icon of its own goes before a portrait. A portrait without a look falls through to the
  // shapes.
  const Portrait* portrait = icons.find(name) ? nullptr : portraitOf(portraits, name);
  if (const Look* look = portrait ? LookBook::shared().find(name) : nullptr)
    return portrait->draw(look->mesh, size, halfToEven(portrait->line * kOutline / kSheet * static_cast<float>(size)),
                          kOutlineColour);

  Pixels icon(size, size);
  const std::string* planned = plans.find(name);
  const auto* texts = find(planned ? kPlan : name);
  if (!texts) return icon;
  const float scale = static_cast<float>(size) / kSheet;
  std::vector<Shape> shapes;
  for (const std::string& text : *texts) shapes.emplace_back(text, scale);
  // All outlines go first, so none darkens a neighbouring shape. A stroke lies half on each side
  // of its path, hence twice kOutline: at size 64, 6.4 pixels more width show 3.2 on each side.
  for (const Shape& shape : shapes)
    layOnIcon(icon, Stencil::stroked(shape.contours, shape.lineWidth + kOutline * 2 * scale), kOutlineColour);
  for (const Shape& shape : shapes) layOnIcon(icon, shape.stencil(), colourOf(shape.paint, name));
  // The call ends only at a name that is no plan or has a face or portrait, so plans must not lead
  // back to themselves.
  if (planned) layInTheMiddle(icon, draw(*planned, halfToEven(kThingOnPlan * static_cast<float>(size))));
  return icon;
}
