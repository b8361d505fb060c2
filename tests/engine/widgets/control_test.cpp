/*
 * Plays the user with mouse, fingers, wheel and keys, and checks what buttons, lists, sliders,
 * toggles, fields and pages make of it. Input is noted first and reaches the widgets with the next
 * frame, so a test that sets it by hand has to run a frame before it looks. Time matters too:
 * quick taps on one spot belong together, and a pause of half a second begins a new run. Places
 * count from the lower left corner.
 */
#include "engine/widgets/controls/control.h"

#include "engine/widgets/controls/joystick.h"
#include "engine/widgets/widget_group.h"
#include "tests/engine/widgets/widget_test.h"

// What content binds buttons to.
class BoundShop : public Component {
 public:
  // The argument comes either from the text of the binding, as in "Buy(3)", or from the widget's
  // new value.
  void Buy(int amount) { bought += amount; }
  void Rename(std::string text) { name = std::move(text); }

  int bought = 0;
  std::string name;

  OPERATIONS(Buy, Rename)
};
REGISTER(BoundShop)

// A slot that can be dragged out of its list, and tells the list as well.
class DraggedSlot : public Component, public PointerListener {
 public:
  // The slot takes the drag itself but passes its start on to the list, which could then claim the
  // pointer. There has to be a ScrollView above it, as the result is used unchecked.
  void onDragStart(PointerEvent& event) override { object().findAbove<ScrollView>()->onDragStart(event); }
  void onDrag(PointerEvent&) override { ++moves; }

  int moves = 0;
};
REGISTER(DraggedSlot)

namespace {

class ControlTest : public WidgetTest {
 protected:
  // Four taps with 0.08 seconds after each, which is quick enough to count as one run.
  void tapFast(Vector2 point) {
    for (int taps = 0; taps < 4; ++taps) {
      tap(point);
      advance(0.08f);
    }
  }
};

TEST_F(ControlTest, ATapReachesTheTopmostButton) {
  Button& below = plainButton(sheet(), "Below", "");
  Button& above = plainButton(sheet(), "Above", "");
  put(below, {0, 0}, {200, 200});
  put(above, {100, 100}, {200, 200});
  std::string heard;
  below.tapped.add([&] { heard += "below "; });
  above.tapped.add([&] { heard += "above "; });

  // The two overlap between 100 and 200, so 150 meets both and 50 only the lower one. Moving that
  // one to the later place among its siblings brings it to the top.
  tap({150, 150});
  tap({50, 50});
  below.object().setSiblingIndex(1);
  // Without the pause the next tap could be taken for a repetition of the earlier ones.
  advance(0.5f);
  tap({150, 150});
  EXPECT_EQ(heard, "above below below ");
  EXPECT_TRUE(pointers().isOverWidget());

  // Pressed here and released there is no tap.
  drag({50, 50}, {290, 290});
  EXPECT_EQ(heard, "above below below ");
}

TEST_F(ControlTest, FastTapsAreMeantForWhatTheFirstOneHasMet) {
  Button& door = plainButton(sheet(), "Door", "");
  Button& window = plainButton(sheet(), "Window", "");
  put(door, {0, 0}, {100, 100});
  put(window, {0, 0}, {400, 400});
  window.object().setActive(false);
  std::string heard;
  door.tapped.add([&] { heard += "opened ", window.object().setActive(true); });
  window.tapped.add([&] { heard += "closed ", window.object().setActive(false); });

  // The first tap opens the window over the door. The other three land on the window at the same
  // spot, but they began with the door and must not close it again.
  tapFast(middleOf(door));
  EXPECT_EQ(heard, "opened ");
  advance(0.5f);
  // Now the window is on top and closes with the first tap, and the three that follow do not open
  // the door again.
  tapFast(middleOf(door));
  EXPECT_EQ(heard, "opened closed ");
  // This tap meets nothing, but it is far from the others. It ends their run, so the door may be
  // tapped without a pause.
  tap({300, 300});
  tap(door);
  EXPECT_EQ(heard, "opened closed opened ") << "elsewhere it is a tap of its own";
}

TEST_F(ControlTest, FastTapsCountOnceUnlessEachIsMeant) {
  for (const bool isEachMeant : {false, true}) {
    Button& button = plainButton(sheet(), "Button", "");
    put(button, {0, 0}, {100, 100});
    button.countsEveryTap = isEachMeant;
    int taps = 0;
    button.tapped.add([&] { ++taps; });
    tapFast(middleOf(button));
    EXPECT_EQ(taps, isEachMeant ? 4 : 1);
    // The second button lies over the first at the same spot, and its taps must begin a run of
    // their own.
    advance(0.5f);
  }
}

TEST_F(ControlTest, WhoGoesOnTappingAfterAWindowHasClosedOpensNothingBeneathButStrikes) {
  for (const bool isEachMeant : {false, true}) {
    Button& below = plainButton(sheet(), "Below", "");
    Button& window = plainButton(sheet(), "Window", "");
    below.countsEveryTap = isEachMeant;
    int taps = 0;
    below.tapped.add([&] { ++taps; });
    window.tapped.add([&] { window.object().setActive(false); });
    for (Button* button : {&below, &window}) put(*button, {0, 0}, {100, 100});
    // The first tap closes the window on top. The other three reach the button beneath and count
    // for nothing, even where it takes every tap.
    tapFast(middleOf(below));
    EXPECT_EQ(taps, 0);
    // Twelve more taps follow without a pause. A button that takes every tap begins to count them
    // at some point, while an ordinary one waits until the tapping has stopped.
    for (int more = 0; more < 3; ++more) tapFast(middleOf(below));
    EXPECT_EQ(taps > 0, isEachMeant);
    advance(0.5f);
    tap(below);
    EXPECT_GT(taps, 0) << "a later one is meant for it";
    advance(0.5f);
  }
}

TEST_F(ControlTest, CalmTapsCountEach) {
  Button& button = plainButton(sheet(), "Button", "");
  put(button, {0, 0}, {100, 100});
  int taps = 0;
  button.tapped.add([&] { ++taps; });
  input().moveMouse(middleOf(button));
  // A click every 0.12 + 0.28 = 0.4 seconds is slow enough that each one is meant, even for a
  // button that does not take every tap.
  for (int clicks = 0; clicks < 4; ++clicks) {
    input().pressMouse(MouseButton::Left);
    advance(0.12f);
    input().releaseMouse(MouseButton::Left);
    advance(0.28f);
  }
  EXPECT_EQ(taps, 4);
}

TEST_F(ControlTest, FastTapsTakeOneRowAfterTheOther) {
  ScrollView& list = plainScrollView(sheet(), "List");
  put(list, {0, 0}, {300, 600});
  for (int row = 0; row < 6; ++row) {
    Button& button = plainButton(list.content->object(), "Row", "");
    button.countsEveryTap = true;
    // The row removes itself when tapped and the list closes up, so the next tap on the same spot
    // meets another button. Four taps on six rows leave two.
    button.tapped.add([&button] { destroy(&button.object()); });
  }
  frame();
  // The place is worked out once, before the first row is destroyed, and then stays the same for
  // all four taps.
  tapFast(middleOf(*list.content->object().children().front()->find<Button>()));
  frame();
  EXPECT_EQ(list.content->object().children().size(), 2u);
}

TEST_F(ControlTest, FingersPressAsWell) {
  input().setTouchScreen(true);
  Button& button = plainButton(sheet(), "Button", "");
  put(button, {0, 0}, {100, 100});
  int taps = 0;
  button.tapped.add([&] { ++taps; });
  // Two fingers, one of them off again before the next frame.
  input().beginTouch(3, {50, 50});
  input().endTouch(3);
  input().beginTouch(4, {500, 500});
  frame();
  EXPECT_EQ(taps, 0);
  frame();
  EXPECT_EQ(taps, 1);
  // A lifted finger still counts as being over its widget in the frame of its tap, and is
  // forgotten one frame later.
  EXPECT_TRUE(pointers().isOverWidget(3));
  EXPECT_FALSE(pointers().isOverWidget(4));
  frame();
  EXPECT_FALSE(pointers().isOverWidget());

  // On to the mouse, with the last finger just lifted from the button.
  input().beginTouch(3, {50, 50});
  frame();
  input().endTouch(3);
  frame();
  // The mouse is away from the button, so a true here could only come from the finger that has
  // gone.
  input().setTouchScreen(false);
  input().moveMouse({500, 500});
  frame();
  EXPECT_FALSE(pointers().isOverWidget());
}

TEST_F(ControlTest, GroupsAndMasksKeepThePointerOut) {
  Rectangle& panel = plainArea(sheet(), "Panel");
  put(panel, {0, 0}, {100, 100});
  auto& group = panel.object().add<WidgetGroup>();
  Button& button = plainButton(panel.object(), "Button", "");
  // The button is twice as wide as its panel, so 150 lies on the button but outside the panel.
  // That makes no difference until the panel has a mask.
  put(button, {0, 0}, {200, 50});
  int taps = 0;
  button.tapped.add([&] { ++taps; });

  tap({150, 20});
  EXPECT_EQ(taps, 1);
  panel.object().add<Mask>();
  tap({150, 20});
  EXPECT_EQ(taps, 1);
  // A group that is not interactive stops the tap but still stands in the way of what lies behind.
  // Only without taking the pointer does it let the point through.
  group.setInteractive(false);
  tap({50, 20});
  EXPECT_EQ(taps, 1);
  EXPECT_FALSE(widgetsAt({50, 20}).empty());
  group.setTakesPointer(false);
  EXPECT_TRUE(widgetsAt({50, 20}).empty());
}

TEST_F(ControlTest, ContentBindsButtonsToOperations) {
  auto& shop = sheet().add<BoundShop>();
  Button& button = plainButton(sheet(), "Button", "");
  button.onTapped.calls = {Binding::Call("Buy(3)"), Binding::Call("Canvas.Rename(Trader)")};
  button.tap();
  EXPECT_EQ(shop.bought, 3);
  EXPECT_EQ(shop.name, "Trader");

  Slider& slider = plainSlider(sheet(), "Slider");
  slider.setRange(0, 10);
  // No argument is written, so the slider hands over its value: 3 from before and 4 now make 7.
  slider.onChanged.calls = {Binding::Call("Buy")};
  slider.setValue(4);
  EXPECT_EQ(shop.bought, 7);
}

TEST_F(ControlTest, AToggleGroupSaysOffBeforeOn) {
  auto& group = sheet().add<ToggleGroup>();
  std::string heard;
  std::vector<Toggle*> toggles;
  for (const char* name : {"A", "B"}) {
    Toggle& toggle = plainToggle(sheet(), name, name);
    toggle.setGroup(&group);
    toggle.changed.add([&heard, name](bool on) { heard += std::string(name) + (on ? "+" : "-"); });
    toggles.push_back(&toggle);
  }
  toggles[0]->setOn(true);
  // The old toggle is told before the new one, so a listener does not see two of them on at once.
  // Switching on what is on already says nothing.
  toggles[1]->setOn(true);
  toggles[1]->setOn(true);
  toggles[1]->setOn(false);  // one has to stay on
  EXPECT_EQ(heard, "A+A-B+");
  EXPECT_EQ(group.on(), toggles[1]);

  group.setAllowsNone(true);
  toggles[1]->setOn(false);
  // The silent way changes the state and the mark but calls no listener, so what was heard stays
  // as it is.
  toggles[0]->setOnSilently(true);
  EXPECT_EQ(heard, "A+A-B+B-");
  EXPECT_TRUE(toggles[0]->mark->isEnabled());

  // One that was switched on out of sight takes over when it appears.
  group.setAllowsNone(false);
  toggles[1]->object().setActive(false);
  toggles[1]->setOnSilently(true);
  toggles[1]->object().setActive(true);
  EXPECT_FALSE(toggles[0]->isOn());
  EXPECT_TRUE(toggles[1]->isOn());
}

TEST_F(ControlTest, ASliderFollowsTheFingerAndTellsRealChangesOnly) {
  Slider& slider = plainSlider(sheet(), "Slider");
  put(slider, {100, 100}, {200, 40});
  slider.setRange(0, 100);
  slider.setWholeNumbers(true);
  int changes = 0;
  slider.changed.add([&](float) { ++changes; });

  // The track spans 100 to 300, so 200 is its middle and gives 50. The filled part has to end at
  // the same place.
  drag({101, 120}, {200, 120});
  EXPECT_EQ(slider.value(), 50);
  EXPECT_EQ(slider.filled->worldArea().high.x, 200);
  changes = 0;
  // With whole numbers 50.2 becomes 50, which is the value already, so nobody is told. The silent
  // 70 is then cut to 60 by the smaller range, and that is a real change.
  slider.setValue(50.2f);
  slider.setValueSilently(70);
  EXPECT_EQ(changes, 0);
  slider.setRange(0, 60);
  EXPECT_EQ(slider.value(), 60);
  EXPECT_EQ(changes, 1);
}

TEST_F(ControlTest, AListIsPushedAboutWithoutPressingItsButtons) {
  ScrollView& view = plainScrollView(sheet(), "List");
  put(view, {0, 0}, {300, 300});
  int taps = 0;
  for (int entry = 0; entry < 20; ++entry) plainButton(view.content->object(), "Entry", "").tapped.add([&] { ++taps; });
  frame();
  // A position of 1 is the upper end of the list and 0 the lower one.
  EXPECT_EQ(view.position().y, 1);

  drag({100, 50}, {100, 250});
  EXPECT_EQ(taps, 0);
  EXPECT_LT(view.position().y, 0.95f);
  // The list glides on after the drag. It has to come to rest before an entry's place is measured
  // for the tap.
  advance(2);
  Object& entry = *view.content->object().children()[4];
  // The fifth entry may be outside the view, where the mask would keep the tap away from it.
  view.show(*rectangleOf(entry));
  tap(*entry.find<Button>());
  EXPECT_EQ(taps, 1);

  // A finger that rests before it is lifted leaves the list where it is.
  const float before = view.position().y;
  input().moveMouse({100, 50});
  input().pressMouse(MouseButton::Left);
  for (int step = 0; step < 5; ++step) {
    frame();
    input().moveMouse(input().mousePosition() + Vector2{0, 20});
  }
  // Half a second without movement uses up the speed of the finger. Released earlier, the list
  // would glide on from where it was held.
  advance(0.5);
  const float held = view.position().y;
  EXPECT_LT(held, before);
  input().releaseMouse(MouseButton::Left);
  advance(0.5);
  EXPECT_NEAR(view.position().y, held, 0.001f);

  input().turnWheel({0, -1});
  advance(0.5);
  EXPECT_LT(view.position().y, held);

  // Pulled beyond its end it comes back.
  view.setVertical(0);
  // The finger pulls upwards at the lower end, where nothing is left to show. Two seconds are
  // enough for the list to spring back until its lower edge meets that of the view again.
  drag({100, 50}, {100, 290});
  advance(2);
  EXPECT_EQ(view.position().y, 0);
  EXPECT_NEAR(rectangleOf(view.content->object())->worldArea().low.y, view.viewport->worldArea().low.y, 0.01f);
}

TEST_F(ControlTest, AListThatIsToldOfADragLeavesItToTheSlot) {
  ScrollView& view = plainScrollView(sheet(), "List");
  put(view, {0, 0}, {300, 300});
  Image& image = plainImage(view.content->object(), "Slot", "slot");
  image.object().add<LayoutHint>().set({100, 100});
  auto& slot = image.object().add<DraggedSlot>();
  frame();
  const Vector2 start = middleOf(image);
  // If the list kept the drag, the slot would hear of few moves or none.
  drag(start, start + Vector2{200, 0});
  EXPECT_GT(slot.moves, 3);
}

TEST_F(ControlTest, AFieldTakesWhatIsTypedUpToItsLimit) {
  TextInput& field = plainTextInput(sheet(), "Field", "Code");
  field.setLimit(4);
  std::string finished;
  field.finished.add([&](const std::string& text) { finished = text; });
  // Nothing is selected yet, so these letters must not reach the field later either.
  input().typeText("lost");
  frame();
  EXPECT_EQ(field.text(), "");

  tap(field);
  // The limit of 4 counts letters and not bytes, so "Код9" stays. The caret then moves to the left
  // of the 9, and Backspace takes the letter before it.
  input().typeText("Код99");
  frame();
  input().pressKey(Key::Left);
  input().pressKey(Key::Backspace);
  frame();
  EXPECT_EQ(field.text(), "Ко9");
  EXPECT_FALSE(field.placeholder->isEnabled());
  tap({5, 5});
  EXPECT_EQ(finished, "Ко9");

  tap(field);
  // It starts as true, so the check below also fails if the handler is not called at all. The
  // field uses up the Escape key, so that a window would not close with the same press.
  bool goesBack = true;
  field.finished.add([&](const std::string&) { goesBack = input().wasPressed(Key::Escape); });
  input().pressKey(Key::Escape);
  frame();
  EXPECT_FALSE(field.isSelected());
  EXPECT_FALSE(goesBack);
}

TEST_F(ControlTest, ADropdownOffersItsTextsAboveEverythingElse) {
  Dropdown& dropdown = plainDropdown(sheet(), "Dropdown");
  dropdown.setOptions({"Low", "Medium", "High"});
  int chosen = -1;
  dropdown.changed.add([&](int value) { chosen = value; });
  tap(dropdown);
  frame();
  // The offered texts are created below the sheet and not below the dropdown, which is what puts
  // them above other widgets. They go away again in the frame after the choice.
  const auto options = sheet().descendant("Options")->findAllBelow<Button>();
  ASSERT_EQ(options.size(), 3u);
  tap(*options[2]);
  EXPECT_EQ(chosen, 2);
  EXPECT_EQ(dropdown.label->text(), "High");
  frame();
  EXPECT_EQ(sheet().descendant("Options"), nullptr);
}

TEST_F(ControlTest, AJoystickMovesTheAxesUntilItIsLetGo) {
  Image& area = plainImage(sheet(), "Stick", "");
  put(area, {0, 0}, {400, 400});
  auto& stick = area.object().add<Joystick>();
  input().moveMouse({100, 100});
  input().pressMouse(MouseButton::Left);
  frame();
  // The stick begins where it is pressed, so half its reach to the right gives an axis of 0.5.
  input().moveMouse({100 + stick.reach / 2, 100});
  frame();
  EXPECT_FLOAT_EQ(input().axis("Horizontal"), 0.5f);
  stick.release();
  EXPECT_EQ(input().axis("Horizontal"), 0);
  // The mouse button is still held. After release() that old press must not move the axes again.
  input().moveMouse({100 + stick.reach, 100});
  frame();
  EXPECT_EQ(input().axis("Horizontal"), 0);
}

TEST_F(ControlTest, PagesTurnWithASwipe) {
  PagedList& list = plainPagedList(sheet(), "Pages");
  put(list, {0, 0}, {400, 400});
  Object& page = plainArea(sheet(), "Page").object();
  page.setActive(false);
  // The same page serves three times as a pattern, and it stays inactive itself.
  for (int index = 0; index < 3; ++index) list.add(page);
  frame();
  // The swipe covers 150 of the 400 pixels to the left, enough to go on by one page. A second
  // later the page has settled at the left edge.
  drag({300, 200}, {150, 200});
  advance(1);
  EXPECT_EQ(list.selected(), 1);
  EXPECT_EQ(rectangleOf(*list.page(1))->worldArea().low.x, 0);

  // Its window closes under the finger.
  input().moveMouse({100, 200});
  input().pressMouse(MouseButton::Left);
  frame();
  input().moveMouse({200, 200});
  frame();
  // The list is switched off before the finger is lifted, so it misses the end of the drag. When
  // it comes back it must not stay 100 pixels off its place.
  list.object().setActive(false);
  input().releaseMouse(MouseButton::Left);
  frame();
  list.object().setActive(true);
  advance(1);
  EXPECT_EQ(rectangleOf(*list.page(1))->worldArea().low.x, 0);
  // The page before the selected one goes away, so the selected one moves from place 1 to 0.
  list.remove(0);
  EXPECT_EQ(list.selected(), 0);
  EXPECT_EQ(list.count(), 2);
}

TEST_F(ControlTest, PagesThatAreFilledOutOfSightHaveOneToggleEach) {
  Object& window = plainArea(sheet(), "Window").object();
  PagedList& list = plainPagedList(window, "Pages");
  list.indicator = &plainArea(window, "Dots").object().add<ToggleGroup>();
  list.indicatorEntry = &plainToggle(list.indicator->object(), "Dot", "");
  Object& page = plainArea(sheet(), "Page").object();
  // The second round clears and fills the pages again. Toggles left over from the first one would
  // make six instead of three.
  for (int opened = 0; opened < 2; ++opened) {
    window.setActive(false);
    list.clear();
    for (int index = 0; index < 3; ++index) list.add(page);
    list.goTo(2);
    // Both turns happen while the window is inactive. When it appears, the toggle of the last one
    // has to be on.
    list.goTo(1);
    window.setActive(true);
    frame();
    const auto dots = list.indicator->toggles();
    ASSERT_EQ(dots.size(), 3u);
    EXPECT_EQ(list.indicator->on(), dots[1]);
  }
}

}  // namespace
