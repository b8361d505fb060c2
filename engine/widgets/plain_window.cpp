/*
 * Puts windows together from a class and the names of its fields and operations, where no finished
 * template exists. makeWindow prepares a bare object, adds the window's class and lets bindByName
 * connect the fields; for a field without a part, plainParts asks the PlainWindow on the same
 * object, whose make adds a fitting widget to the body. The body, a scrolling Flow inside a titled
 * frame, is built on first use and shared by everything added later. When the window starts,
 * unbound controls are matched to operations by the words in their names, and operations left over
 * get buttons of their own.
 */
#include "engine/widgets/plain_window.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <set>
#include <stdexcept>
#include <utility>

#include "engine/content/content.h"
#include "engine/content/object_reader.h"
#include "engine/core/scene.h"
#include "engine/widgets/drawing/theme.h"
#include "engine/widgets/plain_widgets.h"

REGISTER(PlainWindow)

namespace {

constexpr float kTitleHeight = 84;
constexpr float kMargin = 26;
constexpr float kSpacing = 14;
// What the viewport in makeScrollView leaves free above and below, 8 each. onLateFrame counts on
// it, so the two have to change together.
constexpr float kWellEdge = 16;
constexpr float kPartHeight = 64;
constexpr float kLineWidth = 520;  // two of them stand beside each other
constexpr float kCaptionPart = 0.42f;
constexpr float kCaptionSize = 26;
constexpr Vector2 kPictureSize{120, 150};
constexpr Vector2 kLongTextSize{kLineWidth * 2, 130};

// Tried in this order by closeWindow.
constexpr const char* kClosing[] = {"Close", "Hide"};
// What opens and closes a window is no business of buttons on it.
const std::set<std::string> kNoButtons = {"Close", "Hide", "Show", "Toggle"};

// What names say about a widget's kind, which is no news to the player.
constexpr std::array<std::string_view, 18> kKinds = {"button", "btn",     "text",  "label", "image",   "icon",
                                                     "slider", "toggle",  "field", "input", "click",   "clicked",
                                                     "tap",    "pressed", "press", "on",    "changed", "change"};

// What ends so holds whole sentences.
constexpr std::array<std::string_view, 5> kLongTexts = {"description", "message", "info", "dialog", "story"};

const MissingPartMaker plainParts([](Component& owner, const Field& field) -> Referable* {
  // Widgets on the same object can do without the parts that they might have.
  if (dynamic_cast<const PointerListener*>(&owner)) return nullptr;
  PlainWindow* window = owner.object().find<PlainWindow>();
  // The window makes parts for its neighbours on the object, not for its own fields. A null answer
  // leaves the field without a part.
  return window && static_cast<Component*>(window) != &owner ? window->make(owner, field) : nullptr;
});

// Splits a name into lower-case words at underscores, where a capital follows something else, and
// where a digit follows a letter: "buyButton2" gives buy, button, 2. Capitals in a row stay
// together, so "HPBar" is the single word hpbar. A name without anything but underscores gives no
// words.
std::vector<std::string> wordsOf(std::string_view name) {
  std::vector<std::string> words;
  char before = ' ';
  for (const char letter : name) {
    // The character functions are undefined for negative values, which a plain char can hold,
    // hence the casts.
    const bool upper = std::isupper(static_cast<unsigned char>(letter));
    const bool begins =
        (upper && !std::isupper(static_cast<unsigned char>(before))) ||
        (std::isdigit(static_cast<unsigned char>(letter)) && std::isalpha(static_cast<unsigned char>(before)));
    if (letter != '_' && (begins || words.empty() || before == '_')) words.emplace_back();
    if (letter != '_') words.back() += static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    before = letter;
  }
  return words;
}

// What is left of a name without the kind of widget in it; the whole name when nothing else is there.
std::vector<std::string> meaningOf(std::string_view name) {
  const auto words = wordsOf(name);
  auto left = words;
  std::erase_if(left,
                [](const std::string& word) { return std::find(kKinds.begin(), kKinds.end(), word) != kKinds.end(); });
  // "closeButton" leaves close, but "ToggleButton" consists of kinds alone and keeps both words,
  // so that it still has something to be compared by or shown as.
  return left.empty() ? words : left;
}

LayoutHint& hintOf(Object& object) {
  auto* hint = object.find<LayoutHint>();
  return hint ? *hint : object.add<LayoutHint>();
}

// Goes from each component's own class up through its bases, so operations of a derived class come
// before inherited ones.
template <class Do>
void forEachOperation(const Object& object, Do action) {
  for (const Component* component : object.components()) {
    for (const ClassInfo* info = &component->classInfo(); info; info = info->base()) {
      for (const Operation& operation : info->ownOperations()) action(*component, operation);
    }
  }
}

// The operation that is meant by a widget's name: "closeButton" means "OnCloseClick".
std::string operationFor(const Object& object, std::string_view widget, bool takesArgument) {
  std::string found;
  const auto meaning = meaningOf(widget);
  forEachOperation(object, [&](const Component&, const Operation& operation) {
    // The first match wins, and the words must agree in number and order. Whether an argument is
    // taken has to agree too, which keeps buttons away from operations that expect a value.
    if (found.empty() && operation.takesArgument == takesArgument && meaningOf(operation.name) == meaning)
      found = operation.name;
  });
  return found;
}

// What every window has; a component that the window's own class is a kind of makes way for it.
std::unique_ptr<Object> bareWindow(const ClassInfo& info) {
  Object* stored = loadTemplate("parts/PlainWindow");
  auto window = stored ? copyOf(*stored) : std::make_unique<Object>();
  if (!rectangleOf(*window)) needRectangle(*window).fill();
  if (!window->find<PlainWindow>()) window->add<PlainWindow>();
  const auto components = window->components();
  for (Component* component : components) {
    // If the window's class derives from PlainWindow, the plain one goes here and the derived one,
    // which makeWindow adds next, takes over its work.
    if (info.isA(component->classInfo())) destroyNow(component);
  }
  return window;
}

}  // namespace

// Turns a name into a caption: "itemCountText" becomes "Item count". The result is empty when the
// name holds no words, so the first letter is only touched after a check.
std::string inWords(std::string_view name) {
  std::string text;
  for (const std::string& word : meaningOf(name)) text += (text.empty() ? "" : " ") + word;
  if (!text.empty()) text[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(text[0])));
  return text;
}

// The frame with its title, a cross to close it, and a list for the parts.
Object& PlainWindow::body() {
  if (body_) return *body_;
  Image& frame = plainImage(object(), "Frame", "window");
  frame.rectangle().setSize({width, height});
  frame_ = &frame.rectangle();

  Image& head = plainImage(frame.object(), "Head", "title");
  head.rectangle().setAnchors({0, 1}, {1, 1});
  // The head begins 26 below the frame's top and is 84 high, so it ends at 110. The list further
  // down begins at 123, which leaves a gap of 13.
  head.rectangle().setCorners({kMargin, -kMargin - kTitleHeight}, {-kMargin, -kMargin});
  Label& text = plainLabel(head.object(), "Title", title.empty() ? inWords(object().name()) : title);
  text.rectangle().fill();
  // Keeps a square of 84 free on the right for the cross, whose middle is set 42 from the edge.
  text.rectangle().setCorners({kMargin, 0}, {-kTitleHeight, 0});
  text.setSize(40);
  text.setBold(true);
  text.setColour(theme().colour("accent"));
  text.setFits(true);
  Button& cross = plainButton(head.object(), "Cross", "");
  cross.object().find<Image>()->setSprite("close");
  // Bound right away, so onStart finds the cross taken and does not look for an operation by its
  // name.
  cross.onTapped.calls = {Binding::Call("closeWindow")};
  Rectangle& place = needRectangle(cross.object());
  place.setAnchor({1, 0.5f});
  place.setSize({kTitleHeight * 0.6f, kTitleHeight * 0.6f});
  place.setOffset({-kTitleHeight / 2, 0});

  ScrollView& list = plainScrollView(frame.object(), "Parts", classOf<Flow>());
  needRectangle(list.object()).fill();
  needRectangle(list.object()).setCorners({kMargin, kMargin}, {-kMargin, -kMargin * 1.5f - kTitleHeight});
  Object& content = list.content->object();
  // The Flow is there because plainScrollView was given its class just above; with another layout
  // this would follow a null pointer.
  Flow& flow = *content.find<Flow>();
  flow.setSpacing({kSpacing, kSpacing});
  flow.setPadding(Padding::all(kSpacing));
  body_ = &content;
  return content;
}

// A line with the name of the thing on its left; answers the room that is left for the thing itself.
Rectangle& PlainWindow::captioned(const std::string& name, float share) {
  Rectangle& line = plainArea(body(), name + " line");
  line.object().add<LayoutHint>().set({kLineWidth, kPartHeight}, {1, 0});
  Label& caption = plainLabel(line.object(), "Caption", inWords(name));
  // With a share of 0.42, a line of 520 gives its caption the first 218.4, less 14 as a gap, and
  // the room takes the other 301.6. Both follow when the line stretches.
  caption.rectangle().setAnchors({0, 0}, {share, 1});
  caption.rectangle().setCorners({}, {-kSpacing, 0});
  caption.setSize(kCaptionSize);
  caption.setColour(theme().colour("dim"));
  caption.setFits(true);
  Rectangle& room = plainArea(line.object(), "Room");
  room.setAnchors({share, 0}, {1, 1});
  room.setCorners({}, {});
  return room;
}

// A slot with its name below.
Image& PlainWindow::makePicture(const std::string& name) {
  Rectangle& area = plainArea(body(), name + " area");
  area.object().add<LayoutHint>().set(kPictureSize);
  Image& slot = plainImage(area.object(), "Slot", "slot");
  slot.rectangle().fill();
  // The area is 120 wide and 150 high; the lower 30 go to the caption, which leaves a square slot
  // of 120. The picture inside it is what the caller gets, not the area.
  slot.rectangle().setCorners({0, kPictureSize.y - kPictureSize.x}, {});
  Image& picture = plainImage(slot.object(), name, "nothing");
  picture.rectangle().fill(kSpacing);
  Label& caption = plainLabel(area.object(), "Caption", inWords(name));
  caption.rectangle().setAnchors({0, 0}, {1, 0});
  caption.rectangle().setCorners({}, {0, kPictureSize.y - kPictureSize.x});
  caption.setAlign(TextAlign::Centre, TextPlace::Middle);
  caption.setSize(kCaptionSize);
  caption.setColour(theme().colour("dim"));
  caption.setFits(true);
  return picture;
}

// Parts that the theme knows how to make, by the type that a field asks for.
Referable* PlainWindow::makeWidget(const std::type_info& type, const std::string& name) {
  // The scroll view and the paged list come with a hint of 400 by 240. hintOf finds that one and
  // overwrites it, so no second hint competes with it.
  const auto sized = [&](Component& part, Vector2 size) -> Component& {
    hintOf(part.object()).set(size, {1, 0});
    return part;
  };
  const auto filling = [&](Component& part) {
    needRectangle(part.object()).fill();
    return &part;
  };
  const std::string words = inWords(name);
  // The types are compared exactly: a field that asks for a class derived from Button does not
  // match here and ends at the null answer below, unless makePart found a template for it.
  if (type == typeid(Button)) {
    Button& button = plainButton(body(), name, words);
    // The first one is what the window is there for.
    if (!std::exchange(hasButton_, true)) button.object().find<Image>()->setSprite("button_accent");
    return &button;
  }
  if (type == typeid(Toggle)) {
    Toggle& toggle = plainToggle(body(), name, words);
    // A toggle joins the last group in the list. One made before any group stays without until the
    // ToggleGroup branch below collects it, so fields may come in either order.
    const auto groups = object().findAll<ToggleGroup>();
    if (!groups.empty()) toggle.setGroup(groups.back());
    return &toggle;
  }
  if (type == typeid(Label)) {
    Label& label = plainLabel(captioned(name, kCaptionPart).object(), name, "–");
    label.setFits(true);
    // Only the last word counts: "itemDescription" gets 1040 by 130 instead of one ordinary line.
    // The last child of the body is the line that captioned has just added, so nothing may be
    // added in between.
    if (std::find(kLongTexts.begin(), kLongTexts.end(), wordsOf(name).back()) != kLongTexts.end())
      hintOf(*body().children().back()).set(kLongTextSize, {1, 0});
    return filling(label);
  }
  if (type == typeid(Slider)) return filling(plainSlider(captioned(name, kCaptionPart).object(), name));
  if (type == typeid(Dropdown)) return filling(plainDropdown(captioned(name, kCaptionPart).object(), name));
  if (type == typeid(TextInput)) return filling(plainTextInput(captioned(name, kCaptionPart).object(), name, ""));
  if (type == typeid(Image) || type == typeid(Widget)) return &makePicture(name);
  if (type == typeid(ScrollView)) return &sized(plainScrollView(body(), name), {kLineWidth * 2, kLineWidth / 2});
  if (type == typeid(PagedList)) return &sized(plainPagedList(body(), name), {kLineWidth * 2, kLineWidth / 2});
  if (type == typeid(ToggleGroup)) {
    // For the toggles that follow, and for those before it that have none.
    auto& group = object().add<ToggleGroup>();
    for (Toggle* toggle : object().findAllBelow<Toggle>(Inactive::Include)) {
      if (!toggle->group()) toggle->setGroup(&group);
    }
    return &group;
  }
  if (type == typeid(Object) || type == typeid(Rectangle)) {
    // Whatever the window puts in there later stands in lines.
    Rectangle& area = plainArea(body(), name);
    area.object().add<Flow>().setSpacing({kSpacing, kSpacing});
    // The field decides whether it gets the object or its rectangle; both belong to the same new
    // area.
    return type == typeid(Object) ? static_cast<Referable*>(&area.object()) : &area;
  }
  return nullptr;
}

Referable* PlainWindow::make(Component& owner, const Field& field) {
  const std::type_info& type = *field.type().targetType;
  // Calling body() first makes sure that the list exists, and the count tells afterwards where a
  // new part landed.
  const std::size_t before = body().children().size();
  Referable* part = makePart(owner, field, type);
  // Parts of one kind stand beside each other.
  const auto& parts = body().children();
  // Sliders, dropdowns and text inputs stand in captioned lines like labels, so they count as the
  // same kind and may share a line with them.
  const bool isLine = type == typeid(Slider) || type == typeid(Dropdown) || type == typeid(TextInput);
  const std::type_info* kind = isLine ? &typeid(Label) : &type;
  // Label, Slider, Button, Button: the slider stays beside the label, the first button begins a
  // line and the second stays with it. When nothing was added, as for a ToggleGroup, the
  // comparison is skipped and the last kind remains.
  if (parts.size() > before && std::exchange(lastKind_, kind) != kind) hintOf(*parts[before]).beginsLine = true;
  return part;
}

Referable* PlainWindow::makePart(Component& owner, const Field& field, const std::type_info& type) {
  // Parts of the game's own, slots above all, have templates that all windows share.
  const std::string className = readableTypeName(type.name());
  // Only what follows the last colon is used, so "game::ItemSlot" looks for "parts/ItemSlot".
  // Without a colon, npos + 1 wraps to 0 and the whole name is taken. Since templates are tried
  // first, one called "parts/Button" would replace the plain button.
  Object* stored = loadTemplate("parts/" + className.substr(className.rfind(':') + 1));
  if (!stored) return makeWidget(type, field.name);
  Object& part = *copyOf(*stored).release();
  part.setName(field.name);
  part.setParent(&body(), Keep::Local);
  void* const reference = field.in(static_cast<void*>(&owner));
  for (Component* component : part.components()) {
    // The field accepts only a component of its type, so each is offered in turn and the first
    // accepted one is the part.
    if (field.type().setTarget(reference, component)) return component;
  }
  return nullptr;
}

void PlainWindow::onStart() {
  // A window that has widgets of its own keeps its look; one with none gets at least the frame and
  // its cross.
  if (!object().findBelow<Widget>(Inactive::Include)) body();
  for (Button* button : object().findAllBelow<Button>(Inactive::Include)) {
    const std::string& name = button->object().name();
    // Bindings from content or from code take precedence over a guess by name.
    if (!button->onTapped.empty() || !button->tapped.empty()) continue;
    if (const std::string meant = operationFor(object(), name, false); !meant.empty())
      button->onTapped.calls = {Binding::Call(meant)};
  }
  // Toggles and sliders report a value, so only operations with an argument fit: "volumeSlider"
  // finds "OnVolumeChanged".
  const auto bindValue = [&](auto* control) {
    if (!control->onChanged.empty() || !control->changed.empty()) return;
    const std::string meant = operationFor(object(), control->object().name(), true);
    if (!meant.empty()) control->onChanged.calls = {Binding::Call(meant)};
  };
  for (Toggle* toggle : object().findAllBelow<Toggle>(Inactive::Include)) bindValue(toggle);
  for (Slider* slider : object().findAllBelow<Slider>(Inactive::Include)) bindValue(slider);
  // Has to come after the binding above; otherwise an operation whose button is already there
  // would get a second one.
  addMissingButtons();
}

// Whatever content could bind to a button and has not bound.
void PlainWindow::addMissingButtons() {
  // Serves both as the list of names to leave out and as a guard against duplicates, since each
  // name found is inserted as well.
  std::set<std::string> called = kNoButtons;
  for (const Button* button : object().findAllBelow<Button>(Inactive::Include)) {
    for (const Binding::Call& call : button->onTapped.calls) called.insert(call.operation);
  }
  std::vector<std::string> missing;
  forEachOperation(object(), [&](const Component& owner, const Operation& operation) {
    const bool forClips = operation.name.find("Anim") != std::string::npos;
    // The insertion comes last on purpose: an operation passed over for another reason does not
    // use up its name.
    if (&owner == this || operation.takesArgument || forClips || !called.insert(operation.name).second) return;
    missing.push_back(operation.name);
  });
  for (const std::string& name : missing)
    plainButton(body(), name, inWords(name)).onTapped.calls = {Binding::Call(name)};
}

// Not higher than it has to be.
void PlainWindow::onLateFrame() {
  if (!frame_ || !body_) return;
  // 123 above the list, 26 below it and 16 inside it make 165. Content 300 high thus asks for a
  // frame of 465; beyond the window's height the frame stops growing and the list scrolls.
  const float around = kMargin * 2.5f + kTitleHeight + kWellEdge;
  frame_->setHeight(std::min(height, rectangleOf(*body_)->height() + around));
}

void PlainWindow::closeWindow() {
  for (const char* operation : kClosing) {
    // The first operation that answers the call ends the search, so a window can close in its own
    // way; otherwise the object is merely switched off.
    if (object().call(operation)) return;
  }
  object().setActive(false);
}

Object& makeWindow(std::string_view className, Object& canvas) {
  const std::string name(className.substr(className.rfind(':') + 1));
  // A stored window wins, and then the class is not looked up here at all.
  if (Object* stored = loadTemplate("windows/" + name)) return instantiate(*stored, &canvas);

  const ClassInfo* info = ClassInfo::find(className);
  if (!info) throw std::invalid_argument("there is no window " + name);
  // Its parts have to be there before the first hook of the window runs.
  Object& window = *bareWindow(*info).release();
  // The name is set before the parts are bound, because body() makes the title from it when none
  // is given.
  window.setName(name);
  window.add(*info);
  bindByName(window);
  window.setParent(&canvas, Keep::Local);
  return window;
}
