#pragma once

#include <string>

#include "engine/core/component.h"

class Image;
class Rectangle;

// A window that nobody has laid out yet. What the components of its object ask for, and content does not have, appears
// here as plain widgets in the order of their fields; operations without an argument that no button calls get one each.
// So a window can be opened, read and used from the day its code is written. Its layout file replaces the parts one by
// one; a part that is `null` there is left out.
class PlainWindow : public Component {
 public:
  std::string title;  // that of its object when there is none
  float width = 1240;
  float height = 980;  // at most

  // The part for a field, or none when the field wants something else than a widget.
  Referable* make(Component& owner, const Field& field);
  // Hides the window through its own operation, "Close" or "Hide", when it has one.
  void closeWindow();

  int startOrder() const override { return 1'000'000; }
  void onStart() override;
  void onLateFrame() override;

  FIELDS(title, width, height, body_, frame_)
  OPERATIONS(closeWindow)

 private:
  Object& body();
  Rectangle& captioned(const std::string& name, float share);
  Referable* makePart(Component& owner, const Field& field, const std::type_info& type);
  Image& makePicture(const std::string& name);
  Referable* makeWidget(const std::type_info& type, const std::string& name);
  void addMissingButtons();

  Ref<Object> body_;
  Ref<Rectangle> frame_;
  // While parts are being made.
  const std::type_info* lastKind_ = nullptr;
  bool hasButton_ = false;
};

// The window of that class under a canvas: as its file in templates/windows lays it out, or else a plain one, which
// begins as a copy of templates/parts/PlainWindow.
Object& makeWindow(std::string_view className, Object& canvas);
template <class T>
T& makeWindow(Object& canvas) {
  return *makeWindow(classOf<T>().name(), canvas).template findBelow<T>(Inactive::Include);
}

// "buttonBuyAll" reads "Buy all".
std::string inWords(std::string_view name);
