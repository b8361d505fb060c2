#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class PriceTag;
class Rectangle;
class Translation;
struct PackData;

// Tells the player that he lacks gold, and where to get some: from a pack that would be enough, or by playing.
class NotEnoughGold : public Component {
 public:
  void FillInfo(const PackData& wanted);  // and opens
  void standAt(Vector3 place);            // or as near as the screen allows
  void BuyGold();

  std::vector<std::string> gold;  // the packs that it proposes, in the order in which they are tried
  Ref<Rectangle> popup;
  Ref<Translation> message;      // "value" is the gold that is needed
  Ref<Translation> description;  // "value" is the gold of the proposed pack
  Ref<PriceTag> price;

  FIELDS(gold, popup, message, description, price)
  OPERATIONS(BuyGold)

 private:
  std::string ID;
};
