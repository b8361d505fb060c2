/*
 * Declares the window in which the smith's recipes are chosen, bought and ordered. Its widgets,
 * templates and sprite names come in through FIELDS, while the current choice is private state
 * that select() changes as a pair: the recipe and its highlighted entry.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/inventory/slots/window_beside_bag.h"

class Button;
class Image;
class Label;

// The smith's counter: his catalogue, what the chosen thing takes, and the buttons to buy or to order it.
class SmithWindowUI : public Component, public WindowBesideBag {
 public:
  static inline PerRun<Ref<SmithWindowUI>> Instance;

  SmithWindowUI() : WindowBesideBag(*this, {}) {}

  void buy();
  void OrderOnClick();
  void CanselOrderOnClick();

  void onCreate() override { Instance = this; }
  void onStart() override;

  Ref<Object> item, resource, statRow;  // copied into the three below
  Ref<Object> blueprintParent, resourceParent, statsParent;
  std::string activeContainer, inActiveContainer;
  Ref<Label> printingText, itemName;
  Ref<Object> discriptionBox;
  Ref<Button> withoutSupplementButton, withSupplementButton, orderButton, cancelOrderButton;

  FIELDS(item, resource, statRow, blueprintParent, resourceParent, statsParent, activeContainer, inActiveContainer,
         printingText, itemName, discriptionBox, withoutSupplementButton, withSupplementButton, orderButton,
         cancelOrderButton)
  OPERATIONS(buy, OrderOnClick, CanselOrderOnClick)

 private:
  void opened();
  void closed();
  void showCatalogue();
  void select(const CraftingBlueprint* recipe, Image& entry);
  void refresh();
  void showButtons();
  void say(const std::string& line, const CraftingBlueprint* about = nullptr);

  // Null until a recipe is first selected. It outlasts closing, so the next opening returns to it
  // unless an order stands.
  const CraftingBlueprint* activeItem = nullptr;
  // Frame of the selected entry; buy() also finds through it the icon that flies into the bag.
  Ref<Image> activeEntry_;
};
