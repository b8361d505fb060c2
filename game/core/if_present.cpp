/*
 * Holds the null checks in one place, so callers can hand over optional parts unasked; the list
 * form sends each part through the object form, empty references included.
 */
#include "game/core/if_present.h"

#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"

void setShown(Object* part, bool shown) {
  if (part) part->setActive(shown);
}

void setShown(const Component* part, bool shown) {
  if (part) part->object().setActive(shown);
}

void setShown(const std::vector<Ref<Object>>& parts, bool shown) {
  for (const Ref<Object>& part : parts) setShown(part, shown);
}

void showText(Label* label, std::string_view text) {
  if (label) label->setText(text);
}

void showTerm(Translation* label, std::string_view term) {
  if (label) label->setTerm(term);
}
