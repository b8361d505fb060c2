#include "engine/widgets/plain_widgets.h"

#include "engine/core/scene.h"
#include "engine/widgets/theme.h"
#include "engine/widgets/widget_group.h"

namespace {

constexpr float kTextSize = 30;
constexpr Vector2 kButtonSize{260, 76};
constexpr float kRowHeight = 64;
constexpr float kTextMargin = 18;
constexpr float kSliderThickness = 18;
constexpr float kBarThickness = 12;
constexpr float kColumnSpacing = 10;

void want(Component& component, Vector2 size, Vector2 stretch = {-1, -1}) {
  component.object().add<LayoutHint>().set(size, stretch);
}

Label& caption(Object& parent, std::string_view text, TextAlign align) {
  Label& label = plainLabel(parent, "Label", text);
  label.rectangle().fill(kTextMargin);
  label.rectangle().setCorners({kTextMargin, 4}, {-kTextMargin, -4});
  label.setAlign(align, TextPlace::Middle);
  label.setFits(true);
  return label;
}

}  // namespace

Rectangle& plainArea(Object& parent, std::string name) {
  Object& object = createObject(std::move(name), &parent);
  object.setLayer(parent.layer());
  return needRectangle(object);
}

Image& plainImage(Object& parent, std::string name, std::string_view sprite) {
  Image& image = plainArea(parent, std::move(name)).object().add<Image>();
  image.setSprite(sprite);
  return image;
}

Label& plainLabel(Object& parent, std::string name, std::string_view text) {
  Label& label = plainArea(parent, std::move(name)).object().add<Label>();
  label.setSize(kTextSize);
  label.setText(text);
  label.setColour(theme().colour("text"));
  return label;
}

Button& plainButton(Object& parent, std::string name, std::string_view text) {
  Image& plate = plainImage(parent, std::move(name), "button");
  plate.rectangle().setSize(kButtonSize);
  Button& button = plate.object().add<Button>();
  want(button, kButtonSize);
  caption(plate.object(), text, TextAlign::Centre).setBold(true);
  return button;
}

Toggle& plainToggle(Object& parent, std::string name, std::string_view text) {
  Image& plate = plainImage(parent, std::move(name), "toggle");
  plate.rectangle().setSize(kButtonSize);
  Toggle& toggle = plate.object().add<Toggle>();
  want(toggle, {kButtonSize.x, kRowHeight});
  Image& mark = plainImage(plate.object(), "Mark", "toggle_on");
  mark.rectangle().fill();
  mark.setStopsPointer(false);
  toggle.mark = &mark;
  mark.setEnabled(toggle.isOn());
  caption(plate.object(), text, TextAlign::Centre);
  return toggle;
}

Slider& plainSlider(Object& parent, std::string name) {
  Rectangle& area = plainArea(parent, std::move(name));
  area.setSize({400, kRowHeight});
  Slider& slider = area.object().add<Slider>();
  want(slider, {300, kRowHeight}, {1, 0});

  Image& track = plainImage(area.object(), "Track", "track");
  track.rectangle().setAnchors({0, 0.5f}, {1, 0.5f});
  track.rectangle().setCorners({0, -kSliderThickness / 2}, {0, kSliderThickness / 2});
  Image& filled = plainImage(track.object(), "Filled", "track_filled");
  filled.rectangle().fill();
  filled.setStopsPointer(false);
  Image& handle = plainImage(area.object(), "Handle", "knob");
  handle.rectangle().setSize({kRowHeight * 0.75f, kRowHeight * 0.75f});
  slider.filled = &filled.rectangle();
  slider.handle = &handle.rectangle();
  slider.face = &handle;
  slider.onFieldsWritten();
  return slider;
}

ScrollBar& plainScrollBar(Object& parent, std::string name, bool upright) {
  Image& track = plainImage(parent, std::move(name), "track");
  ScrollBar& bar = track.object().add<ScrollBar>();
  bar.setWay(upright ? SliderWay::Up : SliderWay::Right);
  Image& handle = plainImage(track.object(), "Handle", "track_handle");
  handle.rectangle().fill();
  bar.handle = &handle.rectangle();
  bar.face = &track;
  bar.onFieldsWritten();
  return bar;
}

ScrollView& plainScrollView(Object& parent, std::string name, const ClassInfo& layout) {
  Image& frame = plainImage(parent, std::move(name), "well");
  frame.rectangle().setSize({600, 400});
  ScrollView& view = frame.object().add<ScrollView>();
  want(view, {400, 240}, {1, 1});

  Rectangle& viewport = plainArea(frame.object(), "Viewport");
  viewport.fill();
  viewport.setCorners({10, 8}, {-14 - kBarThickness, -8});
  viewport.object().add<Mask>();
  Rectangle& content = plainArea(viewport.object(), "Content");
  content.setPivot({0, 1});
  content.setAnchors({0, 1}, {1, 1});
  content.setCorners({0, 0}, {0, 0});
  Component& order = content.object().add(layout);
  if (auto* column = dynamic_cast<Column*>(&order)) column->setSpacing(kColumnSpacing);
  content.object().add<FitContent>().width = false;

  ScrollBar& bar = plainScrollBar(frame.object(), "Bar", true);
  Rectangle& place = needRectangle(bar.object());
  place.setAnchors({1, 0}, {1, 1});
  place.setCorners({-8 - kBarThickness, 8}, {-8, -8});
  view.viewport = &viewport;
  view.content = &content;
  view.verticalBar = &bar;
  return view;
}

Dropdown& plainDropdown(Object& parent, std::string name) {
  Image& plate = plainImage(parent, std::move(name), "field");
  plate.rectangle().setSize(kButtonSize);
  Dropdown& dropdown = plate.object().add<Dropdown>();
  want(dropdown, {kButtonSize.x, kRowHeight}, {1, 0});
  Label& text = caption(plate.object(), "", TextAlign::Left);
  text.rectangle().setCorners({kTextMargin, 4}, {-kRowHeight, -4});
  dropdown.label = &text;
  Image& arrow = plainImage(plate.object(), "Arrow", "arrow_down");
  arrow.setStopsPointer(false);
  arrow.rectangle().setAnchor({1, 0.5f});
  arrow.rectangle().setSize({32, 32});
  arrow.rectangle().setOffset({-kRowHeight / 2, 0});
  return dropdown;
}

TextInput& plainTextInput(Object& parent, std::string name, std::string_view placeholder) {
  Image& plate = plainImage(parent, std::move(name), "field");
  plate.rectangle().setSize({400, kRowHeight});
  TextInput& input = plate.object().add<TextInput>();
  want(input, {300, kRowHeight}, {1, 0});
  Label& hint = caption(plate.object(), placeholder, TextAlign::Left);
  hint.object().setName("Placeholder");
  hint.setAlpha(0.45f);
  input.placeholder = &hint;
  input.label = &caption(plate.object(), "", TextAlign::Left);
  return input;
}

PagedList& plainPagedList(Object& parent, std::string name) {
  Image& frame = plainImage(parent, std::move(name), "well");
  frame.rectangle().setSize({600, 400});
  frame.object().add<Mask>();
  PagedList& list = frame.object().add<PagedList>();
  want(list, {400, 240}, {1, 1});
  list.content = &plainArea(frame.object(), "Content");
  list.content->fill();
  return list;
}
