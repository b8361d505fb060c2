/*
 * Tells the surrounding canvas that its tree has changed when a group's opacity or pointer setting
 * gets a new value, or when a mask reports a change; without a canvas nothing happens.
 */
#include "engine/widgets/widget_group.h"

#include "engine/widgets/canvas.h"

REGISTER(WidgetGroup)
REGISTER(Mask)

void WidgetGroup::setOpacity(float opacity) {
  if (std::exchange(opacity_, opacity) != opacity) changed();
}

void WidgetGroup::setTakesPointer(bool takes) {
  if (std::exchange(takesPointer_, takes) != takes) changed();
}

void WidgetGroup::changed() {
  if (Canvas* sheet = Canvas::around(object())) sheet->treeChanged();
}

void Mask::changed() {
  if (Canvas* sheet = Canvas::around(object())) sheet->treeChanged();
}
