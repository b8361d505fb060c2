/*
 * Builds whole widgets out of pictures, labels, rectangles and controls in the theme's look. The
 * make functions dress an object that the caller already has; the plain functions first add a
 * named child with plainArea and hand it to its make function. Control travels both ways, as a
 * make function calls plain ones for its inner parts, so a scroll view's viewport, bar and handle
 * are child objects of their own. The controls get pointers to those children once they exist.
 * Captions and labels alike pass through write, which decides whether a text gets translated.
 */
#include "engine/widgets/plain_widgets.h"

#include "engine/core/scene.h"
#include "engine/widgets/drawing/theme.h"
#include "engine/widgets/translation.h"
#include "engine/widgets/widget_group.h"

namespace {

constexpr float kTextSize = 30;
constexpr Vector2 kButtonSize{260, 76};
constexpr float kRowHeight = 64;
constexpr float kTextMargin = 18;
constexpr float kSliderThickness = 18;
constexpr float kBarThickness = 12;
constexpr float kColumnSpacing = 10;
constexpr float kHintAlpha = 0.45f;

// The size that a widget has by itself and asks for in rows.
void want(Object& object, Vector2 size, Vector2 stretch = {-1, -1}) {
  needRectangle(object).setSize(size);
  // In the stretch, 1 asks for a share of the spare room, 0 for none, and the default of -1 leaves
  // it to the content. So {1, 0} lets a slider grow wider in a line but not taller.
  object.add<LayoutHint>().set(size, stretch);
}

// A text counts as a term when it has a slash and no space: "Inventory/Buy_Button" gets a
// Translation, while "HP 3/5" stays as it is because of the space. Keep spaces out of terms, or
// they appear untranslated.
void write(Label& label, std::string_view text) {
  const bool isTerm = text.find('/') != std::string_view::npos && text.find(' ') == std::string_view::npos;
  label.setText(text);
  if (isTerm) label.object().add<Translation>().setTerm(text);
}

// Lays a label over the whole parent, less 18 at each side and 4 above and below. In a button of
// 260 by 76 that leaves 224 by 68 for the text. Callers that need other margins set the corners
// again afterwards.
Label& caption(Object& parent, std::string_view text, TextAlign align) {
  Label& label = plainLabel(parent, "Label", text);
  label.rectangle().fill();
  label.rectangle().setCorners({kTextMargin, 4}, {-kTextMargin, -4});
  label.setAlign(align, TextPlace::Middle);
  label.setFits(true);
  return label;
}

// A part that is only there to be seen.
Image& decoration(Object& parent, std::string name, std::string_view sprite) {
  // Pictures stop the pointer unless told not to; without this a mark or an arrow would take the
  // touches meant for the control beneath it.
  Image& image = plainImage(parent, std::move(name), sprite);
  image.setStopsPointer(false);
  return image;
}

ScrollBar& uprightBar(Object& parent) {
  Image& track = plainImage(parent, "Bar", "track");
  track.rectangle().setAnchors({1, 0}, {1, 1});
  // Measured from the parent's right edge, the bar runs from -20 to -8: 12 thick, with 8 left free
  // beside it and at both ends.
  track.rectangle().setCorners({-8 - kBarThickness, 8}, {-8, -8});
  ScrollBar& bar = track.object().add<ScrollBar>();
  bar.setWay(SliderWay::Up);
  Image& handle = plainImage(track.object(), "Handle", "track_handle");
  handle.rectangle().fill();
  bar.handle = &handle.rectangle();
  // The handle was assigned directly, so the bar is told only now, when the pointer is in place,
  // that its fields have changed. makeSlider ends the same way.
  bar.onFieldsWritten();
  return bar;
}

}  // namespace

Image& makeImage(Object& object, std::string_view sprite) {
  needRectangle(object);
  Image& image = object.add<Image>();
  image.setSprite(sprite);
  return image;
}

Label& makeLabel(Object& object, std::string_view text) {
  needRectangle(object);
  Label& label = object.add<Label>();
  label.setSize(kTextSize);
  label.setColour(theme().colour("text"));
  write(label, text);
  return label;
}

Button& makeButton(Object& object, std::string_view text) {
  makeImage(object, "button");
  Button& button = object.add<Button>();
  want(object, kButtonSize);
  caption(object, text, TextAlign::Centre).setBold(true);
  return button;
}

Toggle& makeToggle(Object& object, std::string_view text) {
  makeImage(object, "toggle");
  Toggle& toggle = object.add<Toggle>();
  want(object, {kButtonSize.x, kRowHeight});
  Image& mark = decoration(object, "Mark", "toggle_on");
  mark.rectangle().fill();
  // The mark starts disabled, so a new toggle looks switched off.
  mark.setEnabled(false);
  toggle.mark = &mark;
  caption(object, text, TextAlign::Centre);
  return toggle;
}

Slider& makeSlider(Object& object) {
  Slider& slider = object.add<Slider>();
  want(object, {300, kRowHeight}, {1, 0});
  Image& track = plainImage(object, "Track", "track");
  track.rectangle().setAnchors({0, 0.5f}, {1, 0.5f});
  // Both anchors lie at half the height, so the corners at -9 and 9 give a track 18 thick that
  // stays centred however high the slider gets.
  track.rectangle().setCorners({0, -kSliderThickness / 2}, {0, kSliderThickness / 2});
  Image& filled = decoration(track.object(), "Filled", "track_filled");
  filled.rectangle().fill();
  Image& handle = plainImage(object, "Handle", "knob");
  handle.rectangle().setSize({kRowHeight * 0.75f, kRowHeight * 0.75f});
  slider.filled = &filled.rectangle();
  slider.handle = &handle.rectangle();
  slider.face = &handle;
  slider.onFieldsWritten();
  return slider;
}

ScrollView& makeScrollView(Object& object, const ClassInfo& layout) {
  makeImage(object, "well");
  ScrollView& view = object.add<ScrollView>();
  want(object, {400, 240}, {1, 1});

  Rectangle& viewport = plainArea(object, "Viewport");
  viewport.fill();
  // On the right the viewport gives up 26: the 20 that uprightBar takes up from the edge, and a
  // gap of 6 between bar and content.
  viewport.setCorners({10, 8}, {-14 - kBarThickness, -8});
  viewport.object().add<Mask>();
  Rectangle& content = plainArea(viewport.object(), "Content");
  // The content hangs from the viewport's top edge: its pivot and both anchors are at the top, so
  // it grows downwards as parts are added. Its width follows the viewport through the anchors,
  // which is why FitContent below may only settle the height.
  content.setPivot({0, 1});
  content.setAnchors({0, 1}, {1, 1});
  content.setCorners({0, 0}, {0, 0});
  Component& order = content.object().add(layout);
  // Only a Column gets the default spacing; with any other layout the caller sets its own, as
  // PlainWindow::body does for its Flow.
  if (auto* column = dynamic_cast<Column*>(&order)) column->setSpacing(kColumnSpacing);
  content.object().add<FitContent>().width = false;
  view.viewport = &viewport;
  view.content = &content;
  view.verticalBar = &uprightBar(object);
  return view;
}

Dropdown& makeDropdown(Object& object) {
  makeImage(object, "field");
  Dropdown& dropdown = object.add<Dropdown>();
  want(object, {kButtonSize.x, kRowHeight}, {1, 0});
  Label& text = caption(object, "", TextAlign::Left);
  // Replaces the corners from caption, so that a long choice ends 64 before the right edge. The
  // arrow, 32 wide, is placed in the middle of that strip.
  text.rectangle().setCorners({kTextMargin, 4}, {-kRowHeight, -4});
  dropdown.label = &text;
  Image& arrow = decoration(object, "Arrow", "arrow_down");
  arrow.rectangle().setAnchor({1, 0.5f});
  arrow.rectangle().setSize({32, 32});
  arrow.rectangle().setOffset({-kRowHeight / 2, 0});
  return dropdown;
}

TextInput& makeTextInput(Object& object, std::string_view placeholder) {
  makeImage(object, "field");
  TextInput& input = object.add<TextInput>();
  want(object, {300, kRowHeight}, {1, 0});
  Label& hint = caption(object, placeholder, TextAlign::Left);
  hint.object().setName("Placeholder");
  hint.setAlpha(kHintAlpha);
  input.placeholder = &hint;
  // The label for the typed text has the same corners as the placeholder, so both begin at the
  // same spot.
  input.label = &caption(object, "", TextAlign::Left);
  return input;
}

PagedList& makePagedList(Object& object) {
  makeImage(object, "well");
  object.add<Mask>();
  PagedList& list = object.add<PagedList>();
  want(object, {400, 240}, {1, 1});
  list.content = &plainArea(object, "Content");
  list.content->fill();
  return list;
}

Joystick& makeJoystick(Object& object) {
  // Alpha 0 hides the picture but leaves it on the object, and unlike the decorations it is not
  // told to let the pointer through. No size is asked for here, so the caller has to give the
  // object one.
  makeImage(object, "").setAlpha(0);
  Joystick& joystick = object.add<Joystick>();
  Image& base = decoration(object, "Base", "joystick_base");
  // The sizes follow the joystick's reach: with a reach of 100 the base is 220 across and the
  // stick 100. The stick is a child of the base and so moves along with it.
  base.rectangle().setSize({joystick.reach * 2.2f, joystick.reach * 2.2f});
  Image& stick = decoration(base.object(), "Stick", "joystick");
  stick.rectangle().setSize({joystick.reach, joystick.reach});
  joystick.base = &base.rectangle();
  joystick.stick = &stick.rectangle();
  return joystick;
}

Rectangle& plainArea(Object& parent, std::string name) {
  Object& object = createObject(std::move(name), &parent);
  // The child takes over its parent's layer, so whatever is built below an object stays on the
  // same layer as that object.
  object.setLayer(parent.layer());
  return needRectangle(object);
}

Image& plainImage(Object& parent, std::string name, std::string_view sprite) {
  return makeImage(plainArea(parent, std::move(name)).object(), sprite);
}

Label& plainLabel(Object& parent, std::string name, std::string_view text) {
  return makeLabel(plainArea(parent, std::move(name)).object(), text);
}

Button& plainButton(Object& parent, std::string name, std::string_view text) {
  return makeButton(plainArea(parent, std::move(name)).object(), text);
}

Toggle& plainToggle(Object& parent, std::string name, std::string_view text) {
  return makeToggle(plainArea(parent, std::move(name)).object(), text);
}

Slider& plainSlider(Object& parent, std::string name) {
  return makeSlider(plainArea(parent, std::move(name)).object());
}

ScrollView& plainScrollView(Object& parent, std::string name, const ClassInfo& layout) {
  return makeScrollView(plainArea(parent, std::move(name)).object(), layout);
}

Dropdown& plainDropdown(Object& parent, std::string name) {
  return makeDropdown(plainArea(parent, std::move(name)).object());
}

TextInput& plainTextInput(Object& parent, std::string name, std::string_view placeholder) {
  return makeTextInput(plainArea(parent, std::move(name)).object(), placeholder);
}

PagedList& plainPagedList(Object& parent, std::string name) {
  return makePagedList(plainArea(parent, std::move(name)).object());
}
