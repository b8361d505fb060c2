#pragma once

#include <fmt/format.h>

#include <map>
#include <numeric>

#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/interaction/interaction_object.h"
#include "game/inventory/items/item_database.h"
#include "game/ui/popups/exit_game.h"
#include "quest_runtime/messages.h"
#include "tests/game/characters/hero/hero_test.h"

// Notes the messages that the quests would hear, as they were written: "Loot:Cache".
class MessageNotes : public Component, public QuestRuntime::MessageListener {
 public:
  void OnMessage(const QuestRuntime::Message& message) override {
    std::string text = message.text;
    if (!message.parameter.empty() || !message.values.empty()) text += ":" + message.parameter;
    for (const auto& value : message.values) text += ":" + value.text();
    heard.push_back(text);
  }

  std::vector<std::string> heard;
};

// The real survivor among things that he can use.
class WorldTest : public HeroTest {
 protected:
  using Texts = std::vector<std::string>;

  static Object& named(const std::string& name) {
    for (Object* root : scenes().active().roots()) {
      if (Object* found = root->name() == name ? root : root->descendant(name)) return *found;
    }
    throw std::runtime_error("there is no " + name);
  }

  template <class T = InteractionObject>
  static T& the(const std::string& name) {
    T* component = named(name).find<T>();
    if (!component) throw std::runtime_error(name + " has no such component");
    return *component;
  }

  // Until the place is left.
  static Texts& overhear(const Texts& messages) {
    auto& ear = createObject("Ear").add<MessageNotes>();
    for (const std::string& message : messages) listen(&ear, message);
    return ear.heard;
  }

  static uint32_t carried(ItemName kind) { return Inventory::GetItemCount(kind, false); }

  static void carry(ItemName kind, uint32_t amount) {
    for (; amount > 0; --amount) ASSERT_TRUE(Inventory::AddItem(kind)) << textOf(kind);
  }

  // With things of which no more fit on their stack.
  static void fillBag(uint32_t slotsLeft = 0) {
    while (Inventory::GetCountEmptySlotsInventory() > slotsLeft) {
      Item& filler = give(ItemName::Resources_Clay);
      filler.currentStackSize = filler.maxStackSize;
    }
  }

  // What a thing does at one stroke, or at a touch; answers the wear of the tool.
  static int apply(InteractionObject& thing, RequiredInstrument tool = RequiredInstrument::None) {
    int wear = 1;
    thing.ApplyInteraction(tool, wear);
    return wear;
  }

  void stepTo(Vector3 spot) {
    hero().navAgent->warp(spot);
    advance(0.1);
  }

  // The button of that name which the player sees; none while there is none.
  static Button* shownButton(std::string_view name) {
    for (Button* button : findEvery<Button>()) {
      if (button->isRunning() && button->object().name() == name) return button;
    }
    return nullptr;
  }

  // False where it is grey, or not there.
  bool press(std::string_view name) {
    frame();
    Button* button = shownButton(name);
    if (!button || !button->isInteractive()) return false;
    button->tap();
    frame();
    return true;
  }

  // All that can be read on the screen.
  static std::string screen() {
    std::string words;
    for (Label* label : findEvery<Label>()) {
      if (label->isRunning()) words += label->text() + "\n";
    }
    return words;
  }

  void closeWindows() {
    for (int layers = 0; layers < 5 && MenuExit::closeTopmost(); ++layers) advance(0.3);
  }

  // The player quits, and comes back to the same place.
  void comeBackLater() {
    const std::string scene = scenes().active().name();
    restart();
    begin(scene);
  }
};
