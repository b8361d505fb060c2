#pragma once

#include <optional>

#include "engine/core/enumeration.h"
#include "engine/widgets/drawing/draw_list.h"
#include "engine/widgets/widget.h"

ENUM(CanvasSpace, Screen, World)
ENUM(CanvasScaling, ToScreen, FixedPixels)

// A sheet that carries widgets. On the screen it fills the window, and 1 unit of the world is 1 pixel there; in the
// world it stands where its object stands, facing the camera.
class Canvas final : public Component {
 public:
  static constexpr float kFits = -1;

  // Higher ones lie on top; of equal ones those of the world lie below, and all others as they stand in the scene. A
  // canvas on another one goes with that, unless it has an order of its own.
  int order() const { return order_; }
  void setOrder(int order);
  void setHasOwnOrder(bool own);

  CanvasSpace space() const { return space_; }
  void setSpace(CanvasSpace space);
  // The window's size for which the widgets were laid out; all others scale them, so that this much fits everywhere.
  // `matchHeight` makes it follow one side alone: 0 the width, 1 the height, or something in between.
  void setReferenceSize(Vector2 size, float matchHeight = kFits);
  float matchHeight() const { return matchHeight_; }
  void setFixedPixels(float scale);
  // Pixels for 1 unit of its widgets.
  float scale() const { return scale_; }

  // Whether widgets on it can be touched at all.
  bool takesPointer() const { return takesPointer_; }
  void setTakesPointer(bool takes);

  // Whether it stands by itself, on no other canvas.
  bool isRoot() const;
  // The canvas around an object: the nearest one, itself included, or none.
  static Canvas* around(const Object& object);

  // Widgets that stop the pointer at this point of the screen, the topmost first.
  std::vector<Widget*> widgetsAt(Vector2 point);

  // Draws its widgets anew, if anything has changed; answers whether it did.
  bool paint();
  const DrawList& picture() const { return picture_; }

  void onEnable() override;
  void onDisable() override;
  void onLateFrame() override;
  void onFieldsWritten() override;

  FIELDS(order_, ownOrder_, space_, scaling_, referenceSize_, matchHeight_, pixelScale_, takesPointer_)

 private:
  friend class Rectangle;
  friend class Widget;
  friend class WidgetGroup;
  friend class Mask;

  // Where a rectangle lies in the window, worked out anew only after it has moved.
  struct Placed {
    const Rectangle* rectangle;
    unsigned placement = 0;
    Vector2 size;
    Area window;

    bool update(const Matrix& toWindow, bool always);
  };
  // The triangles of one widget in the picture of the canvas.
  struct Part {
    std::uint32_t firstVertex = 0, vertices = 0;
    std::uint32_t firstIndex = 0, indices = 0;
  };
  // A widget with all that the objects above it say.
  struct Entry {
    Widget* widget;
    int mask;  // in masks_, or −1
    float opacity;
    bool takesPointer;
    Placed place;
    bool moved = true;  // since it was painted
    Part part;
  };
  struct Cutting {
    int outer;  // the mask around it
    Placed place;
  };

  void fitScreen();
  void collect();
  void collect(Object& object, int mask, float opacity, bool takesPointer);
  void treeChanged() { collected_ = false; }
  void pictureChanged() { painted_ = false; }
  // Sees to it that every entry knows its place; answers whether the canvas is to be seen at all.
  bool refresh();
  Area maskArea(int mask) const;
  void paintEntries(const DrawList& before, bool anew);
  // From the world to pixels of the window; none while the camera does not see it.
  std::optional<Matrix> placeInWindow() const;

  int order_ = 0;
  bool ownOrder_ = false;
  CanvasSpace space_ = CanvasSpace::Screen;
  CanvasScaling scaling_ = CanvasScaling::ToScreen;
  Vector2 referenceSize_{1920, 1080};
  float matchHeight_ = kFits;
  float pixelScale_ = 1;
  bool takesPointer_ = true;

  float scale_ = 1;
  Vector2 fittedTo_;
  std::vector<Entry> entries_;
  std::vector<Cutting> masks_;
  unsigned seenTree_ = 0;
  bool collected_ = false;
  bool painted_ = false;
  Matrix toWindow_;
  unsigned paintedWith_ = 0;  // that generation of the atlas
  DrawList picture_;
};

// Every canvas that shows something, the lowest first.
std::vector<Canvas*> shownCanvases();

// The picture of all widgets. `version` grows whenever it differs from the last one.
const DrawList& drawWidgets(unsigned* version = nullptr);
