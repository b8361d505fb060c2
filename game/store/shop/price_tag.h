#pragma once

#include "engine/core/component.h"

class Label;
struct PackConfig;

// What a pack costs, wherever it is sold: in money, or in gold beside a coin, and how much has been taken off.
class PriceTag : public Component {
 public:
  void show(const PackConfig& config);

  Ref<Label> packPrice;
  Ref<Object> coin;
  Ref<Object> discount;
  Ref<Label> discountText;

  FIELDS(packPrice, coin, discount, discountText)
};
