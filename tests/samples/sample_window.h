#pragma once

#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/dropdown.h"
#include "engine/widgets/controls/scroll_view.h"
#include "engine/widgets/controls/text_input.h"
#include "engine/widgets/label.h"

// A shop with a little of everything that windows ask for: the sample to copy from, and what tours try widgets on.
class SampleWindow : public Component {
 public:
  void Buy() { bought += amount->value(); }
  void Sell() { bought -= amount->value(); }
  void Show() { object().setActive(true); }
  void Close() { object().setActive(false); }
  void OnAmountChanged(float value);

  void onStart() override;

  float bought = 0;
  Ref<Label> traderName;
  Ref<Label> caps;
  Ref<Image> icon;
  Ref<ScrollView> goods;
  Ref<ToggleGroup> categories;
  Ref<Toggle> food;
  Ref<Toggle> weapons;
  Ref<Toggle> clothes;
  Ref<Slider> amount;
  Ref<Label> price;
  Ref<Dropdown> sorting;
  Ref<TextInput> search;
  Ref<Button> buyButton;
  Ref<Button> sellButton;

  FIELDS(bought, traderName, caps, icon, goods, categories, food, weapons, clothes, amount, price, sorting, search,
         buyButton, sellButton)
  OPERATIONS(Buy, Sell, Show, Close, OnAmountChanged)
};
