/*
 * Turns the short words of content, such as "place", "list" and "button", into rectangles and
 * widgets on an object. The constants at the end tie a word to its handler. A place is read as two
 * spans, one across and one up, which become the anchors and corners of the rectangle. Widget
 * handlers pass the text to a make function and then restore the extra size that the rectangle had
 * before. Values of the wrong kind are reported through reader.fault.
 */
#include <charconv>
#include <optional>

#include "engine/content/object_reader.h"
#include "engine/widgets/plain_widgets.h"

// How content writes widgets: their place on the object above, and whole widgets in one word.
//
//   { "name": "buyButton", "place": { "right": 20, "bottom": 20, "width": 300, "height": 80 }, "button": "Buy" }

namespace {

using Value = ContentValue::Kind;

// One axis of a place: distances from its two sides, a length, or a distance from the middle.
struct Span {
  float lowAnchor = 0.5f, highAnchor = 0.5f;
  float low = 0, high = 0;
};

// A side is so many units away, or that part of the whole: 20 or "40%".
struct Side {
  // From readSide one of the two is zero: a number fills the distance, a percentage the anchor.
  float anchor = 0;
  float distance = 0;
};

std::optional<Side> readSide(ObjectReader& reader, const ContentValue& from, std::string_view name) {
  const ContentValue* value = from.member(name);
  if (!value) return std::nullopt;
  if (value->is(Value::Number)) return Side{0, static_cast<float>(value->number)};
  float percent = 0;
  const char* const end = value->text.data() + value->text.size();
  // The number has to reach right up to the percent sign: "40%" gives an anchor of 0.4, while
  // "40x%" is a fault. Testing ends_with first keeps end - 1 within the text when that is empty.
  if (value->text.ends_with('%') && std::from_chars(value->text.data(), end, percent).ptr == end - 1)
    return Side{percent / 100, 0};
  reader.fault(*value, "a distance is needed, as in 20 or \"40%\"");
  return std::nullopt;
}

Span readSpan(ObjectReader& reader, const ContentValue& from, std::string_view lowName, std::string_view highName,
              std::string_view lengthName, std::string_view middleName, float usual) {
  const auto low = readSide(reader, from, lowName), high = readSide(reader, from, highName);
  const auto length = readSide(reader, from, lengthName), middle = readSide(reader, from, middleName);
  const float size = length ? length->distance : usual;
  // Both sides given decide the size, and a length is ignored: left 20 and right 20 give anchors 0
  // and 1 with corners 20 and -20, so the width follows the rectangle above.
  if (low && high) return {low->anchor, 1 - high->anchor, low->distance, -high->distance};
  // Held to one side: left 20 and width 300 give corners 20 and 320, both from anchor 0.
  if (low) return {low->anchor, low->anchor, low->distance, low->distance + size};
  // Mirrored, as distances from the high side count inwards: right 20 and width 300 give corners
  // -320 and -20 from anchor 1.
  if (high) return {1 - high->anchor, 1 - high->anchor, -high->distance - size, -high->distance};
  const float away = middle ? middle->distance : 0;
  // Without a side, the length is spread around the middle: 300 gives -150 to 150, shifted by the
  // middle distance if there is one.
  return {0.5f, 0.5f, away - size / 2, away + size / 2};
}

void readPlace(ObjectReader& reader, Object& object, const ContentValue& from) {
  Rectangle& rectangle = needRectangle(object);
  if (from.text == "fill") return rectangle.fill();
  if (!from.is(Value::Record)) return reader.fault(from, "a place is needed, as in { \"left\": 20, \"width\": 300 }");
  constexpr std::string_view kSides[] = {"left", "right", "width", "centre", "top", "bottom", "height", "middle"};
  for (const ContentValue& side : from.entries) {
    // A misspelt name is reported, but the sides that are known still take effect.
    if (std::find(std::begin(kSides), std::end(kSides), side.name) == std::end(kSides))
      reader.fault(side, "a place has left, right, width, centre, top, bottom, height and middle");
  }
  // A length that is left out keeps the extra size that the rectangle has so far, be it the
  // default or that of a widget made earlier.
  const Vector2 usual = rectangle.extraSize();
  const Span across = readSpan(reader, from, "left", "right", "width", "centre", usual.x);
  // Bottom is the low side here because y runs upwards.
  const Span up = readSpan(reader, from, "bottom", "top", "height", "middle", usual.y);
  rectangle.setAnchors({across.lowAnchor, up.lowAnchor}, {across.highAnchor, up.highAnchor});
  rectangle.setCorners({across.low, up.low}, {across.high, up.high});
}

// A widget has a size by itself, but not where content has given it a place already.
template <class Make>
void keepingPlace(Object& object, Make make) {
  // The size is copied before make, which may change it. Afterwards the pointer only tells that
  // there was a rectangle, and that is looked up anew.
  const Rectangle* placed = rectangleOf(object);
  const Vector2 extraSize = placed ? placed->extraSize() : Vector2();
  make();
  if (placed) needRectangle(object).setExtraSize(extraSize);
}

void readList(ObjectReader& reader, Object& object, const ContentValue& from) {
  // A list without a text becomes a Column; otherwise the text names a class, which has to be a
  // kind of Layout.
  const ClassInfo* layout = from.text.empty() ? &classOf<Column>() : ClassInfo::find(from.text);
  if (!layout || !layout->isA(classOf<Layout>())) return reader.fault(from, "a layout is needed, as in \"Grid\"");
  keepingPlace(object, [&] { makeScrollView(object, *layout); });
}

// With the make function as a template argument, each use is a plain function of the same
// signature as readPlace and readList.
template <auto make>
void readWidget(ObjectReader&, Object& object, const ContentValue& from) {
  keepingPlace(object, [&] { make(object, from.text); });
}

const ContentShorthand place("place", &readPlace);
const ContentShorthand lists("list", &readList);
const ContentShorthand images("image", &readWidget<&makeImage>);
const ContentShorthand labels("label", &readWidget<&makeLabel>);
const ContentShorthand buttons("button", &readWidget<&makeButton>);
const ContentShorthand toggles("toggle", &readWidget<&makeToggle>);
const ContentShorthand inputs("input", &readWidget<&makeTextInput>);
// These make functions take no text, so a small lambda drops it.
const ContentShorthand sliders("slider", &readWidget<[](Object& object, auto&) { makeSlider(object); }>);
const ContentShorthand dropdowns("dropdown", &readWidget<[](Object& object, auto&) { makeDropdown(object); }>);
const ContentShorthand joysticks("joystick", &readWidget<[](Object& object, auto&) { makeJoystick(object); }>);
const ContentShorthand pages("pages", &readWidget<[](Object& object, auto&) { makePagedList(object); }>);

}  // namespace
