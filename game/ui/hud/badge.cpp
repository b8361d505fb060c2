/*
 * Swaps the picture on the parent of a number, and changes nothing if the number, its parent or
 * the parent's Image is missing.
 */
#include "game/ui/hud/badge.h"

#include "engine/widgets/image.h"
#include "engine/widgets/label.h"

void markAsTakeable(const Label* number, bool isTakeable) {
  const Object* badge = number ? number->object().parent() : nullptr;
  if (auto* plate = badge ? badge->find<Image>() : nullptr) plate->setSprite(isTakeable ? "hud_count" : "hud_number");
}
