#include "engine/widgets/widget_group.h"

#include "engine/widgets/canvas.h"

REGISTER(WidgetGroup)
REGISTER(Mask)

void WidgetGroup::setOpacity(float opacity) {
  if (opacity_ == opacity) return;
  opacity_ = opacity;
  changed();
}

void WidgetGroup::setTakesPointer(bool takes) {
  if (takesPointer_ == takes) return;
  takesPointer_ = takes;
  changed();
}

void WidgetGroup::changed() {
  if (Canvas* sheet = Canvas::around(object())) sheet->treeChanged();
}

void Mask::changed() {
  if (Canvas* sheet = Canvas::around(object())) sheet->treeChanged();
}
