/*
 * Lays out widgets on a sheet of 1000 by 800 pixels and checks what is drawn, in which order, and
 * what a tap then meets. Drawing is judged by the corners of the triangles or by pixels painted in
 * software. Tests move objects or cameras and then run a frame, so that the new places have taken
 * effect before anything is measured. Arrows, popup animations and translated labels are tried on
 * the same sheet.
 */
#include "engine/widgets/canvas.h"

#include "engine/animation/animator.h"
#include "engine/scenery/camera.h"
#include "engine/widgets/camera_picture.h"
#include "engine/widgets/drawing/draw_list.h"
#include "engine/widgets/drawing/software_picture.h"
#include "engine/widgets/edge_arrow.h"
#include "engine/widgets/translation.h"
#include "engine/widgets/widget_group.h"
#include "tests/engine/widgets/widget_test.h"

// Hears what a popup's clips call.
class PopupEar : public Component {
 public:
  void OnEndOpenPopupAnim() { heard += "opened "; }
  void OnEndClosePopupAnim() { heard += "closed "; }

  std::string heard;

  OPERATIONS(OnEndOpenPopupAnim, OnEndClosePopupAnim)
};
REGISTER(PopupEar)

namespace {

class CanvasTest : public WidgetTest {
 protected:
  // The area that all triangles cover together, from the upper left corner.
  static Area drawn() {
    const DrawList& list = drawWidgets();
    // The area starts inside out, so the first vertex sets all four sides. If nothing is drawn it
    // stays that way.
    Area area{{1e9f, 1e9f}, {-1e9f, -1e9f}};
    for (const DrawVertex& vertex : list.vertices) {
      area.low = {std::min(area.low.x, vertex.x), std::min(area.low.y, vertex.y)};
      area.high = {std::max(area.high.x, vertex.x), std::max(area.high.y, vertex.y)};
    }
    return area;
  }

  static Camera& look() {
    Object& eye = createObject("Camera");
    eye.setPosition({0, 0, -10});
    auto& camera = eye.add<Camera>();
    camera.orthographic = true;
    // The size is half the height in sight: 800 pixels / (2 * 8) = 50.
    camera.orthographicSize = 8;  // 50 pixels for each unit
    return camera;
  }
};

TEST_F(CanvasTest, DrawsWhatIsInSightInOneGo) {
  Rectangle& mask = plainArea(sheet(), "Mask");
  put(mask, {100, 100}, {200, 200});
  mask.object().add<Mask>();
  Image& image = plainImage(mask.object(), "Image", "");
  // The place counts from the mask's corner, so the image spans 50 to 550 across and 150 to 190
  // upwards. The mask leaves 100 to 300 of its width. Vertices count downwards, hence 800 - 190
  // and 800 - 150.
  put(image, {-50, 50}, {500, 40});
  frame();
  unsigned version = 0, later = 0;
  // The mask costs no batch of its own, because the image's triangles themselves end at its edge.
  EXPECT_EQ(drawWidgets(&version).batches.size(), 1u);
  EXPECT_EQ(drawn().low, (Vector2{100, 800 - 190}));
  EXPECT_EQ(drawn().high, (Vector2{300, 800 - 150}));

  frame();
  drawWidgets(&later);
  // An unchanged picture keeps its version, so whoever draws can tell that nothing new has to be
  // sent.
  EXPECT_EQ(later, version);

  // Half of it, from the left end of the whole picture.
  image.setFill(0.5f);
  drawWidgets(&later);
  EXPECT_GT(later, version);
  EXPECT_EQ(drawn().high.x, 300);
  image.setFill(0.25f);
  EXPECT_EQ(drawn().high.x, 175);
  // The width changes about the middle, which is at 300. The image now spans 100 to 500, and a
  // quarter of it ends at 200.
  image.rectangle().setWidth(400);
  EXPECT_EQ(drawn().high.x, 200);
}

TEST_F(CanvasTest, WhatACameraSeesLiesBetweenOtherWidgets) {
  put(plainImage(sheet(), "Below", ""), {0, 0}, {400, 100});
  Object& window = createObject("Window", &sheet());
  auto& picture = window.add<CameraPicture>();
  Texture seen;
  picture.seen = &seen;
  picture.texture();
  seen.pixels->pixels = {0, 255, 0, 255};
  put(picture, {0, 0}, {300, 100});
  Image& above = plainImage(sheet(), "Above", "");
  above.setColour({0, 0, 1, 1});
  put(above, {0, 0}, {200, 100});
  frame();
  const Pixels shown = drawInSoftware(drawWidgets(), 1000, 800, {});
  const auto at = [&](std::size_t x) {
    // Rows count from the top, so row 750 is 50 pixels above the lower edge, inside all three
    // widgets. A pixel has four bytes, of which the three colours are compared.
    const auto* pixel = &shown.bytes[(750 * 1000 + x) * 4];
    return std::vector<int>(pixel, pixel + 3);
  };
  // At 100 all three overlap and the last one wins. At 250 the blue image has ended and the
  // camera's green shows, and at 350 only the white one below is left.
  EXPECT_EQ(at(100), (std::vector{0, 0, 255}));
  EXPECT_EQ(at(250), (std::vector{0, 255, 0}));
  EXPECT_EQ(at(350), (std::vector{255, 255, 255}));
}

TEST_F(CanvasTest, LooksTheSameAfterTheAtlasHadToBeginAnew) {
  put(plainButton(sheet(), "Button", "Repair"), {100, 100}, {300, 80});
  put(plainImage(sheet(), "Icon", "Food_Bananas"), {500, 100}, {100, 100});
  frame();
  const auto look = [] { return drawInSoftware(drawWidgets(), 1000, 800, {}).bytes; };
  const auto before = look();
  const unsigned generation = atlas().generation();
  // Large pictures are added until the atlas runs out of room and raises its generation. What the
  // widgets had stored there is gone by then, so the next drawing has to put it in again.
  for (Atlas::Key key = 1; atlas().generation() == generation; ++key) atlas().add(key, Pixels(500, 500));
  const auto after = look();
  int difference = 0;
  for (std::size_t place = 0; place < after.size(); ++place)
    difference = std::max(difference, std::abs(after[place] - before[place]));
  EXPECT_LE(difference, 1);  // rounding
}

TEST_F(CanvasTest, ACanvasInTheWorldStandsInFrontOfTheCamera) {
  Camera& camera = look();
  Object& sign = createObject("Sign");
  sign.add<Canvas>().setSpace(CanvasSpace::World);
  // At 50 pixels for each unit, the sign's middle lies at 500 + 2 * 50 = 600 across and 400 + 50 =
  // 450 upwards. The button is 100 * 0.02 = 2 units wide, so it reaches from 550 to 650 and a tap
  // at 660 misses.
  sign.setPosition({2, 1, 5});
  sign.setLocalScale({0.02f, 0.02f, 0.02f});
  Button& button = plainButton(sign, "Button", "");
  needRectangle(button.object()).setSize({100, 50});
  int taps = 0;
  button.tapped.add([&] { ++taps; });
  frame();
  tap({600, 450});
  EXPECT_EQ(taps, 1);
  tap({660, 450});
  EXPECT_EQ(taps, 1);
  // Two units to the left for the camera are 100 pixels to the right for the sign, from 600 to
  // 700.
  camera.object().setPosition({-2, 0, -10});
  frame();
  tap({700, 450});
  EXPECT_EQ(taps, 2);
  camera.layers = 0;
  EXPECT_TRUE(drawWidgets().indices.empty());
  camera.layers = ~0;
  EXPECT_FALSE(drawWidgets().indices.empty());
  // The camera looks along positive z, so from 20 the sign at 5 is behind it and must not be
  // drawn.
  camera.object().setPosition({0, 0, 20});
  frame();
  EXPECT_TRUE(drawWidgets().indices.empty());
}

TEST_F(CanvasTest, ACanvasInTheWorldLiesOverLowerOnesOfTheScreen) {
  Canvas& hud = createObject("Hud").add<Canvas>();
  hud.setOrder(10);
  Canvas& bubble = createObject("Bubble").add<Canvas>();
  bubble.setSpace(CanvasSpace::World);
  bubble.setOrder(12);
  frame();
  EXPECT_EQ(shownCanvases().back(), &bubble);
  hud.setOrder(12);
  // The last canvas in the list is the topmost. With equal orders the one of the screen wins over
  // the one in the world.
  EXPECT_EQ(shownCanvases().back(), &hud);
}

TEST_F(CanvasTest, AnArrowAtTheEdgePointsToWhatIsOutOfSight) {
  look();
  Object& home = createObject("Home");
  Image& image = plainImage(sheet(), "HomeHelpIndicator", "");
  auto& arrow = image.object().add<EdgeArrow>();
  arrow.target = &home;
  frame();
  // Home still lies at the origin, in the middle of the sight, so there is nothing to point to.
  EXPECT_FALSE(arrow.isShown());
  home.setPosition({100, 0, 0});
  frame();
  EXPECT_TRUE(image.isEnabled());
  EXPECT_EQ(image.sprite(), arrow.sprite);
  // The target is far out to the right at the same height. The arrow therefore stops 70 pixels
  // before the right edge, halfway up, and its upward direction is turned to the right.
  EXPECT_EQ(image.object().position(), (Vector3{930, 400, 0}));
  EXPECT_NEAR((image.object().rotation() * kUp).x, 1, 1e-4f);
}

TEST_F(CanvasTest, APopupOpensAndClosesWhileTheGameStandsStill) {
  Rectangle& popup = plainArea(sheet(), "Popup");
  auto& group = popup.object().add<WidgetGroup>();
  auto& ear = popup.object().add<PopupEar>();
  auto& animator = popup.object().add<Animator>();
  // Without real time the animator would stand still as well, since the clock's scale is set to 0
  // below.
  animator.realTime = true;
  animator.machine = loadAsset<StateMachine>("animations/popup");
  run().clock.setScale(0);
  animator.setTrigger("OpenPopup");
  advance(0.1);
  EXPECT_LT(popup.object().localScale().x, 1.05f);
  // The call belongs to the end of the opening, so nothing may be heard while it is still under
  // way.
  EXPECT_EQ(ear.heard, "");
  advance(0.3);
  EXPECT_EQ(group.opacity(), 1);
  animator.setTrigger("ClosePopup");
  advance(0.3);
  EXPECT_EQ(ear.heard, "opened closed ");
  EXPECT_EQ(group.opacity(), 0);
}

TEST_F(CanvasTest, ALabelSpeaksThePlayersLanguage) {
  localisation().addText("Menu/Open\n  English: Open {[count]}\n  Русский: Открыть {[count]}\n", "test");
  Label& label = plainLabel(sheet(), "Label", "Menu/Open");
  // The label was given the name of a term as its text, and that alone has brought it a
  // translation.
  auto& translation = *label.object().find<Translation>();
  translation.setParameter("count", "3");
  EXPECT_EQ(label.text(), "Open 3");
  localisation().setLanguage("Русский");
  EXPECT_EQ(label.text(), "Открыть 3");
  // Without a term the label belongs to its own text again, and a change of language must leave it
  // alone.
  translation.setTerm("<none>");
  label.setText("Кто там?");
  localisation().setLanguage("English");
  EXPECT_EQ(label.text(), "Кто там?");
}

}  // namespace
