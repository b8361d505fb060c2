/*
 * Builds windows from the members of a component, with a layout, with part of one or with none,
 * and checks that each member gets its widget. A layout is looked at first, and what it does not
 * mention is added to a plain frame. SampleTour then uses the finished window as a player would,
 * on several screen shapes. The other tests put small layouts in place and look at how the parts
 * were bound.
 */
#include "engine/widgets/plain_window.h"

#include "engine/widgets/widget_group.h"
#include "tests/engine/widgets/widget_test.h"
#include "tests/samples/sample_window.h"

// Asks for a number of parts of one kind.
class RatingWindow : public Component {
 public:
  // The size is the request: three parts are made for this list, while the empty one below stays
  // empty.
  std::vector<Ref<Image>> stars{3};
  std::vector<Ref<Object>> visitors;

  FIELDS(stars, visitors)
};
REGISTER(RatingWindow)

namespace {

// The same window without a layout and with one, on screens of all shapes.
struct Shape {
  const char* name;
  Vector2 size;
  bool laidOut;
};

// GoogleTest finds this function by the namespace of Shape and uses it to name the case in its
// messages.
void PrintTo(const Shape& shape, std::ostream* out) {
  *out << shape.name << (shape.laidOut ? ", laid out" : ", plain");
}

class SampleTour : public WidgetTest, public testing::WithParamInterface<Shape> {
 protected:
  SampleTour() {
    // The size comes before the window is made, so that the first layout already uses it.
    setWindowSize(GetParam().size);
    canvas->setReferenceSize({1920, 1080});
    Object& shown = GetParam().laidOut ? instantiate(*loadTemplate("samples/SampleWindow"), &sheet())
                                       : makeWindow("SampleWindow", sheet());
    window = shown.findBelow<SampleWindow>();
    // The first of the two frames lays the window out, and sizes that depend on one another have
    // settled after the second.
    frame();
    frame();
  }

  // Every widget that can be touched lies inside the window of the program.
  void expectOnScreen(const Component& widget) {
    const Area area = rectangleOf(widget.object())->worldArea();
    EXPECT_TRUE(area.low.x >= 0 && area.low.y >= 0) << widget.object().name();
    EXPECT_TRUE(area.high.x <= windowSize().x && area.high.y <= windowSize().y) << widget.object().name();
  }

  SampleWindow* window = nullptr;
};

TEST_P(SampleTour, OpensDragsTypesScrollsTogglesAndCloses) {
  // On a narrow screen the buttons at the border would be the first to fall outside.
  for (const Button* button : {window->buyButton.get(), window->sellButton.get()}) expectOnScreen(*button);

  // One category is on at a time, so choosing the weapons has to switch the food off.
  tap(*window->weapons);
  EXPECT_FALSE(window->food->isOn());
  EXPECT_EQ(window->categories->on(), window->weapons);

  const Area track = rectangleOf(window->amount->object())->worldArea();
  // The right end of the track is the largest amount, 20. At 12 caps each that makes 240.
  drag(rectangleOf(window->amount->handle->object())->worldArea().centre(), {track.high.x, track.centre().y});
  EXPECT_EQ(window->amount->value(), 20);
  EXPECT_EQ(window->price->text(), "240 caps");
  tap(*window->buyButton);
  EXPECT_EQ(window->bought, 20);

  tap(*window->search);
  input().typeText("Хлеб");
  frame();
  EXPECT_EQ(window->search->text(), "Хлеб");

  const Vector2 list = middleOf(*window->goods);
  // Moving the list up by 60 pixels leaves its upper end, which is at position 1.
  drag(list, list + Vector2{0, 60});
  EXPECT_LT(window->goods->position().y, 1);

  tap(*sheet().descendant("Cross")->find<Button>());
  // Closing only makes the window inactive. It is not destroyed, so the pointer may still be used
  // here.
  EXPECT_FALSE(window->object().active());
}

class PlainWindowTest : public WidgetTest {};

TEST_F(PlainWindowTest, OnlyWhatALayoutLeavesOutAppearsInThePlainFrame) {
  // The button is bound by its name. The search is given as null, which counts as mentioned, so no
  // field is added for it.
  content("templates/windows/SampleWindow.json", R"({
    "place": "fill", "PlainWindow": { "title": "Trader" }, "SampleWindow": { "search": null },
    "children": [ { "name": "buyButton", "place": { "right": 20, "bottom": 20 }, "button": "Buy it", "Button": { "onTapped": "Buy" } } ]
  })");
  auto& window = makeWindow<SampleWindow>(sheet());
  frame();
  EXPECT_EQ(window.buyButton->object().parent(), &window.object());
  EXPECT_FALSE(window.search);
  const Object& frame = *window.object().child("Frame");
  EXPECT_TRUE(window.sellButton->object().isBelow(frame));
  // The cross, "Sell" and nothing for what is bound already.
  EXPECT_EQ(frame.findAllBelow<Button>().size(), 2u);
  EXPECT_EQ(frame.findAllBelow<TextInput>().size(), 0u);
}

TEST_F(PlainWindowTest, BeginsWithWhatEveryWindowHas) {
  // This part already holds the component of the window. It has to be used as it is, or the window
  // would have two of them.
  content("templates/parts/PlainWindow.json",
          R"({ "place": "fill", "SampleWindow": {}, "WidgetGroup": { "opacity": 0.5 } })");
  auto& window = makeWindow<SampleWindow>(sheet());
  EXPECT_EQ(window.object().findAll<SampleWindow>().size(), 1u);
  EXPECT_EQ(window.object().find<WidgetGroup>()->opacity(), 0.5f);
  EXPECT_EQ(window.object().name(), "SampleWindow");
}

TEST_F(PlainWindowTest, AListWithASizeGetsItsParts) {
  auto& plain = makeWindow<RatingWindow>(sheet());
  ASSERT_EQ(plain.stars.size(), 3u);
  for (const auto& star : plain.stars) EXPECT_TRUE(star && star->object().isBelow(plain.object()));
  // Each place in the list needs a widget of its own, and not the same one three times.
  EXPECT_NE(plain.stars[0], plain.stars[1]);
  EXPECT_TRUE(plain.visitors.empty());

  content("templates/windows/RatingWindow.json", R"({
    "place": "fill", "PlainWindow": {}, "RatingWindow": {}, "children": [ { "name": "Stars2", "image": "star" } ]
  })");
  auto& laidOut = makeWindow<RatingWindow>(sheet());
  // Names in a layout count from one, so "Stars2" belongs to place 1, whatever the case of its
  // first letter. The places without a match are filled with new parts, the last of them named
  // "stars3".
  EXPECT_EQ(&laidOut.stars[1]->object(), laidOut.object().child("Stars2"));
  EXPECT_EQ(laidOut.stars[2]->object().name(), "stars3");
}

// Each of the three shapes runs twice, once plain and once laid out. The canvas is designed for
// 16:9, so 4:3 and 2:1 try a narrower and a wider screen.
INSTANTIATE_TEST_SUITE_P(Screens, SampleTour,
                         testing::Values(Shape{"16:9", {1920, 1080}, false}, Shape{"4:3", {1024, 768}, false},
                                         Shape{"2:1", {2160, 1080}, false}, Shape{"16:9", {1920, 1080}, true},
                                         Shape{"4:3", {1024, 768}, true}, Shape{"2:1", {2160, 1080}, true}));

}  // namespace
