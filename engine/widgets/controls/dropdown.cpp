/*
 * Builds the list of options at each opening and throws it away at closing, so list_ also tells
 * whether it is open. A tap on a line closes the list and goes through setValue() to set(), which
 * clamps, shows the text and tells onChanged before changed.
 */
#include "engine/widgets/controls/dropdown.h"

#include "engine/core/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/plain_widgets.h"

REGISTER(Dropdown)

namespace {

constexpr int kAboveAll = 10000;
constexpr float kMostHeight = 420;

}  // namespace

void Dropdown::setOptions(std::vector<std::string> options) {
  options_ = std::move(options);
  // With three new options a value of 4 becomes 2, and with none it becomes 0. Listeners are not
  // told of this.
  value_ = clamp(value_, 0, std::max(0, static_cast<int>(options_.size()) - 1));
  showValue();
}

void Dropdown::set(int value, bool tells) {
  value = clamp(value, 0, std::max(0, static_cast<int>(options_.size()) - 1));
  if (value == value_) return;
  value_ = value;
  showValue();
  if (!tells) return;
  onChanged(*this, value);
  changed(value);
}

void Dropdown::showValue() {
  if (label) label->setText(value_ < static_cast<int>(options_.size()) ? options_[value_] : "");
}

void Dropdown::onDisable() {
  Control::onDisable();
  // The list hangs under the canvas and not under this object, so it would otherwise stay behind.
  close();
}

void Dropdown::onTap(PointerEvent& event) {
  if (event.button != MouseButton::Left) return event.pass();
  anyTapped(*this, isInteractive());
  if (isInteractive()) isOpen() ? close() : open();
}

void Dropdown::close() {
  if (list_) destroy(list_);
  list_ = nullptr;
}

// The list hangs below the field and over everything else. A tap beside it closes it.
void Dropdown::open() {
  Canvas* sheet = Canvas::around(object());
  if (isOpen() || options_.empty() || !sheet) return;

  Rectangle& cover = plainArea(sheet->object(), "Dropdown");
  cover.fill();
  list_ = &cover.object();
  Canvas& above = cover.object().add<Canvas>();
  above.setHasOwnOrder(true);
  above.setOrder(sheet->order() + kAboveAll);
  // Unseen, but it gives taps beside the list a widget to hit.
  Image& beside = cover.object().add<Image>();
  beside.setAlpha(0);
  cover.object().add<Button>().tapped.add(this, &Dropdown::close);

  ScrollView& view = plainScrollView(cover.object(), "Options");
  for (int option = 0; option < static_cast<int>(options_.size()); ++option) {
    Object& line = entry ? instantiate(*entry, &view.content->object())
                         : plainButton(view.content->object(), "Option", "").object();
    line.setActive(true);
    if (Label* text = line.findBelow<Label>()) text->setText(options_[option]);
    Button* button = line.find<Button>();
    if (!button) button = &line.add<Button>();
    button->tapped.add(this, [this, option] {
      // Closed first, so that whoever hears of the change finds isOpen() false.
      close();
      setValue(option);
    });
  }
  // The height of the content is read below, so the lines must have been laid out.
  layoutNow(view.object());

  const Rectangle& field = needRectangle(object());
  const Area room = field.area();
  Rectangle& place = needRectangle(view.object());
  const float height = std::min(kMostHeight, view.content->height() + 20);
  place.setPivot({0, 1});
  place.setSize({room.size().x, height});
  // Upwards where there is no room below.
  const bool downwards = field.worldArea().low.y > height * sheet->scale();
  // The pivot is the upper left corner, so opening upwards sets it one height above the field's
  // upper edge. At scale 2 a height of 120 needs more than 240 below the field.
  view.object().setPosition(field.toWorld({room.low.x, downwards ? room.low.y : room.high.y + height}));
}
