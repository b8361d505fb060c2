/*
 * Builds small trees of rectangles on the fixture's sheet and checks where they end up once
 * parents, windows, anchors or texts change. Plain rectangles follow their anchors, while children
 * of a Row, Grid or Column are placed by that parent. Such layout settles in frame(), or at once
 * through layoutNow(), so what is expected of laid-out children comes after one of the two. Pooled
 * copies and fades are covered as well.
 */
#include "engine/widgets/rectangle.h"

#include "engine/widgets/component_pool.h"
#include "engine/widgets/layout.h"
#include "tests/engine/widgets/widget_test.h"

namespace {

class RectangleTest : public WidgetTest {
 protected:
  Rectangle& make(Object& parent) { return plainArea(parent, "Area"); }
};

TEST_F(RectangleTest, KeepsToItsAnchorsWhateverChangesAroundIt) {
  Rectangle& outer = make(sheet());
  put(outer, {100, 100}, {400, 200});
  Rectangle& inner = make(outer.object());
  // The anchors span the right half of the outer area, x 300 to 500 and y 100 to 300. The corners
  // pull that in by 10 and 20, so the inner area runs from (310, 120) to (490, 280).
  inner.setAnchors({0.5f, 0}, {1, 1});
  inner.setCorners({10, 20}, {-10, -20});
  EXPECT_EQ(inner.size(), (Vector2{180, 160}));
  EXPECT_EQ(inner.worldArea().low, (Vector2{310, 120}));

  outer.setSize({600, 300});
  // The distances to the anchors stay and the size gives way: 300 - 20 across and 300 - 40 up.
  EXPECT_EQ(inner.size(), (Vector2{280, 260}));
  EXPECT_EQ(inner.highCorner(), (Vector2{-10, -20}));

  setWindowSize({2000, 800});
  frame();
  EXPECT_EQ(needRectangle(sheet()).size(), (Vector2{2000, 800}));
}

TEST_F(RectangleTest, TakesOverThePlaceWhereCodeHasPutItsObject) {
  Rectangle& outer = make(sheet());
  put(outer, {0, 0}, {400, 400});
  Rectangle& inner = make(outer.object());
  inner.object().setLocalPosition({30, -40, 0});
  EXPECT_EQ(inner.offset(), (Vector2{30, -40}));
  outer.setSize({500, 500});
  EXPECT_EQ(inner.offset(), (Vector2{30, -40}));

  // Hung elsewhere, it keeps its place in the world.
  const Vector3 before = inner.object().position();
  inner.object().setParent(&sheet(), Keep::World);
  frame();
  EXPECT_EQ(inner.object().position(), before);
}

TEST_F(RectangleTest, CopiesStandWhereTheyArePut) {
  Rectangle& original = make(sheet());
  original.setOffset({50, 60});
  EXPECT_EQ(rectangleOf(instantiate(original.object(), &sheet()))->offset(), (Vector2{50, 60}));
  // A copy given a position must stand there in the world, while the one above, given just a
  // parent, keeps the original's offset.
  Object& placed = instantiate(original.object(), Vector3{10, 20, 0}, Rotation(), &sheet());
  frame();
  EXPECT_EQ(placed.position(), (Vector3{10, 20, 0}));
}

TEST_F(RectangleTest, RowsShareTheirRoom) {
  Rectangle& area = make(sheet());
  put(area, {0, 0}, {500, 100});
  Row& row = area.object().add<Row>();
  row.setSpacing(10);
  row.setPadding(Padding::all(5));
  Rectangle& fixed = make(area.object());
  fixed.object().add<LayoutHint>().set({100, 50});
  Rectangle& stretched = make(area.object());
  stretched.object().add<LayoutHint>().set({50, 50}, {1, 0});
  frame();
  EXPECT_EQ(fixed.worldArea().low, (Vector2{5, 5}));
  EXPECT_EQ(fixed.size(), (Vector2{100, 90}));
  // Padding leaves 490 by 90. The fixed 100 and the spacing of 10 come off the width, so the
  // stretched one starts at 5 + 100 + 10 and gets the other 380.
  EXPECT_EQ(stretched.worldArea().low, (Vector2{115, 5}));
  EXPECT_EQ(stretched.size(), (Vector2{380, 90}));

  // An inactive child gives up its spacing along with its width, hence 490 and not 480.
  fixed.object().setActive(false);
  frame();
  EXPECT_EQ(stretched.size(), (Vector2{490, 90}));
}

TEST_F(RectangleTest, GridsBreakWhereTheirWidthEnds) {
  Rectangle& area = make(sheet());
  put(area, {0, 0}, {350, 400});
  Grid& grid = area.object().add<Grid>();
  grid.setSpacing({10, 20});
  std::vector<Rectangle*> cells;
  for (int cell = 0; cell < 4; ++cell) cells.push_back(&make(area.object()));
  area.object().add<FitContent>().width = false;
  frame();
  // Three cells of 100 with their gaps take 320 of the 350, and a fourth would need 430, so it
  // wraps. Two rows and a gap of 20 make 220. Offsets lead from the top left to a cell's centre: 2
  // * 110 + 50 for the third.
  EXPECT_EQ(area.height(), 220);
  EXPECT_EQ(cells[2]->offset(), (Vector2{270, -50}));
  EXPECT_EQ(cells[3]->offset(), (Vector2{50, -170}));

  grid.setColumns(2);
  cells[0]->object().setSiblingIndex(3);
  layoutNow(area.object());
  EXPECT_EQ(cells[0]->offset(), (Vector2{160, -170}));
}

TEST_F(RectangleTest, PicturesInARowKeepTheirSize) {
  Rectangle& area = make(sheet());
  area.object().add<Row>().setResizes(true, false);
  Image& image = plainImage(area.object(), "Image", "slot");
  image.rectangle().setSize({40, 30});
  frame();
  EXPECT_EQ(image.rectangle().size(), (Vector2{40, 30}));
}

TEST_F(RectangleTest, APoolHandsOutItsEntriesAgainAtTheEndOfTheList) {
  Rectangle& original = make(sheet());
  original.object().setActive(false);
  Rectangle& list = make(sheet());
  ComponentPool<Rectangle> pool(original, &list.object(), 2);
  Rectangle& first = pool.get();
  Rectangle& second = pool.get();
  pool.get();
  pool.giveBack(first);
  // Giving an entry back twice must count once, or the two later calls of get() would both hand
  // out the same object.
  pool.giveBack(first);
  EXPECT_FALSE(first.object().active());
  EXPECT_EQ(&pool.get(), &first);
  EXPECT_EQ(list.object().children().back(), &first.object());
  EXPECT_NE(&pool.get(), &first);
  EXPECT_EQ(pool.used().front(), &second);
  pool.giveBackAll();
  // The one found is the list's own rectangle. The entries are inactive and skipped, but stay as
  // children for reuse.
  EXPECT_EQ(list.object().findAllBelow<Rectangle>().size(), 1u);
  EXPECT_EQ(list.object().children().size(), 4u);
  EXPECT_EQ(ComponentPool<Rectangle>(original, nullptr).get().object().parent(), nullptr);
}

TEST_F(RectangleTest, WidgetsFadeInRealTimeAndOutOfSightAtOnce) {
  Image& image = plainImage(sheet(), "Image", "slot");
  // Game time stands still at scale 0, so the fade has to run on real time: one second of two
  // leaves half the alpha.
  time().setScale(0);
  image.fadeTo(0, 2);
  advance(1);
  EXPECT_NEAR(image.colour().a, 0.5f, 0.02f);
  advance(1.1);
  EXPECT_EQ(image.colour().a, 0);
  image.object().setActive(false);
  // Nobody sees an inactive widget fade, so the colour has to be there without a frame in between.
  image.fadeTo(1, 2);
  EXPECT_EQ(image.colour().a, 1);
}

TEST_F(RectangleTest, ColumnsGrowWithTheirTexts) {
  Rectangle& area = make(sheet());
  area.setSize({200, 10});
  area.object().add<Column>();
  area.object().add<FitContent>().width = false;
  Label& label = plainLabel(area.object(), "Label", "Bandages");
  frame();
  const float one = area.height();
  label.setText("Bandages heal wounds, but they take time.");
  frame();
  EXPECT_GT(area.height(), one * 1.9f);
  EXPECT_EQ(label.rectangle().height(), area.height());
  EXPECT_FALSE(label.isCutOff());
}

}  // namespace
