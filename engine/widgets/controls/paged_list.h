#pragma once

#include "engine/widgets/controls/control.h"

// Pages beside each other, one in sight; a swipe goes on to the next. A toggle for each page may show where one is.
class PagedList : public Component, public PointerListener {
 public:
  // Copies the template to that place; −1 is the end.
  Object& add(Object& page, int index = -1);
  void remove(int index);
  void clear();
  int count() const;
  Object* page(int index) const;
  int selected() const { return selected_; }
  void goTo(int index, bool atOnce = false);
  void next() { goTo(selected_ + 1); }
  void previous() { goTo(selected_ - 1); }
  Event<int> changed;

  Ref<Rectangle> content;      // the pages are its children
  Ref<ToggleGroup> indicator;  // holds the toggles of the pages
  Ref<Toggle> indicatorEntry;  // copied for each page; without it the toggles are left as they are

  void onStart() override;
  void onLateFrame() override;
  void onDisable() override { dragging_ = false; }
  void onDragStart(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override;
  void onDragEnd(PointerEvent& event) override;

  OPERATIONS(next, previous)
  FIELDS(content, indicator, indicatorEntry, selected_)

 private:
  float pageWidth() const;
  void arrange();
  std::vector<Toggle*> indicatorToggles() const;
  void showIndicator();
  void indicatorChanged(bool on);

  int selected_ = 0;
  float place_ = 0;  // in pages, on its way to `selected_`
  float shownPlace_ = -1;
  float shownWidth_ = 0;
  unsigned seenTree_ = 0;
  bool dragging_ = false;
};
