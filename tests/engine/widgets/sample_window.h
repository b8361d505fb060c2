/*
 * Offers a component with a typical set of widgets, and a layout text that describes the same
 * window. Children in the layout bear the names of the component's fields, and its onTapped and
 * onChanged entries name the component's operations. The two halves meet through these names
 * alone, so a rename in one has to be made in the other. Tapping Buy or Sell moves a running total
 * by the slider's value, which a test can read back.
 */
#pragma once

#include "engine/widgets/control.h"
#include "engine/widgets/dropdown.h"
#include "engine/widgets/label.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/text_input.h"

// A shop with a little of everything that windows ask for.
class SampleWindow : public Component {
 public:
  // With the slider at 3, Buy takes the total from 0 to 3 and Sell brings it back. Nothing stops
  // it from going below zero.
  void Buy() { bought += amount->value(); }
  void Sell() { bought -= amount->value(); }
  // The object is switched off and not destroyed, so the total and the references outlast closing.
  void Close() { object().setActive(false); }
  // The slider's onChanged entry in the layout names this, and passes the new value.
  void OnAmountChanged(float value);

  void onStart() override;

  float bought = 0;
  Ref<Label> traderName;
  Ref<Label> caps;
  Ref<Image> icon;
  // In the layout the list fills what the sides leave: 1560 - 314 - 440 = 806 across, with gaps of
  // 24 to the categories on its left and the deal on its right.
  Ref<ScrollView> goods;
  // The three toggles below join this group by its name, through the "group" entry in the layout.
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

  // A new reference has to be added here as well as above, and a new operation to the list below,
  // for the layout to reach it by name. The running total is left out, as no widget stands for it.
  FIELDS(traderName, caps, icon, goods, categories, food, weapons, clothes, amount, price, sorting, search, buyButton,
         sellButton)
  OPERATIONS(Buy, Sell, Close, OnAmountChanged)
};

// The same window as an artist of layouts would have it.
constexpr const char* kSampleLayout = R"({
  "place": "fill",
  "SampleWindow": {},
  "children": [
    { "name": "Frame", "place": { "width": 1560, "height": 900 }, "image": "window", "children": [
      { "name": "traderName", "place": { "left": 40, "top": 26, "width": 700, "height": 70 }, "label": "", "Label": { "size": 46, "bold": true, "colour": "#e08a35" } },
      { "name": "Purse", "place": { "right": 120, "top": 32, "width": 260, "height": 60 }, "image": "well", "children": [
        { "name": "icon", "place": { "left": 8, "top": 6, "bottom": 6, "width": 48 }, "image": "Resources_Cap" },
        { "name": "caps", "place": { "left": 70, "right": 14, "top": 0, "bottom": 0 }, "label": "" } ] },
      { "name": "Cross", "place": { "right": 36, "top": 32, "width": 60, "height": 60 }, "image": "close", "Button": { "onTapped": "Close" } },

      { "name": "categories", "place": { "left": 40, "top": 120, "width": 250, "height": 300 }, "Column": { "spacing": 12 }, "ToggleGroup": {}, "children": [
        { "name": "food", "toggle": "Food", "Toggle": { "group": "categories" } },
        { "name": "weapons", "toggle": "Weapons", "Toggle": { "group": "categories" } },
        { "name": "clothes", "toggle": "Clothes", "Toggle": { "group": "categories" } } ] },
      { "name": "search", "place": { "left": 40, "bottom": 120, "width": 250, "height": 64 }, "input": "Search…" },
      { "name": "sorting", "place": { "left": 40, "bottom": 40, "width": 250, "height": 64 }, "dropdown": "" },
      { "name": "goods", "place": { "left": 314, "right": 440, "top": 120, "bottom": 40 }, "list": "Column" },

      { "name": "Deal", "place": { "right": 40, "top": 120, "bottom": 40, "width": 376 }, "image": "paper", "children": [
        { "name": "Heading", "place": { "left": 28, "right": 28, "top": 20, "height": 60 }, "label": "The deal", "Label": { "colour": "#2b251c", "size": 38, "bold": true } },
        { "name": "Text", "place": { "left": 28, "right": 28, "top": 90, "height": 220 },
          "label": "Fresh from the coast. No questions, no returns.\n\n<i>М. делает хорошую цену.</i>", "Label": { "colour": "#4a4030", "size": 28, "place": "Top" } },
        { "name": "price", "place": { "left": 28, "right": 28, "bottom": 300, "height": 60 }, "label": "", "Label": { "colour": "#8c3a1a", "size": 40, "bold": true, "align": "Centre" } },
        { "name": "amount", "place": { "left": 28, "right": 28, "bottom": 220, "height": 64 }, "slider": "", "Slider": { "onChanged": "OnAmountChanged" } },
        { "name": "buyButton", "place": { "left": 28, "right": 28, "bottom": 116, "height": 80 }, "button": "Buy", "Image": { "sprite": "button_accent" }, "Button": { "onTapped": "Buy" } },
        { "name": "sellButton", "place": { "left": 28, "right": 28, "bottom": 24, "height": 80 }, "button": "Sell", "Button": { "onTapped": "Sell" } } ] }
    ] }
  ]
})";
