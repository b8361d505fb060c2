/*
 * Takes the parts that a recipe asks for out of the bag and reports the thing as mended.
 * blueprintID, icon, questID and uniqueName have to be filled in before the window is shown;
 * OnWindowShown then finds the recipe and draws its needs and words. Repair tells the quests and
 * interactable and hides the window, which clears interactable and currentBlueprint for the next
 * thing.
 */
#include "game/crafting/improving/repair_ui.h"

#include <algorithm>

#include "engine/widgets/translation.h"
#include "game/building/stock.h"
#include "game/core/if_present.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/player/the_hero.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "quest_runtime/messages.h"

REGISTER(Corvane::Inventory::RepairUI)

namespace Corvane::Inventory {

namespace {

constexpr float kQuestIconScale = 1.2f;
constexpr float kArmsLength = 2;

}  // namespace

void RepairUI::onCreate() {
  Instance = this;
  ItemListWindow::onCreate();
  if (repairButton) repairButton->tapped.add(this, &RepairUI::Repair);
  // The next thing may name nobody, and must not mend this one; and while the window fades it takes no parts.
  window()->OnHide.add(this, [this] {
    interactable = nullptr;
    currentBlueprint = nullptr;
  });
}

void RepairUI::SetInteract(InteractionObject* obj) {
  interactable = obj;
}

void RepairUI::OnWindowShown() {
  if (const Object* hero = heroObject()) openedAt_ = hero->position();
  const auto recipes = InventoryManager::GetBlueprints(BlueprintCategory::Repair);
  // The recipe must be learned as well as have the right number. If none is found, the list is
  // empty and the button disabled.
  const auto found = std::ranges::find_if(
      recipes, [this](const auto* recipe) { return recipe->playerLearnedBlueprint && recipe->_ID == blueprintID; });
  currentBlueprint = found == recipes.end() ? nullptr : *found;
  listNeeds(currentBlueprint ? currentBlueprint->requiredItems : Rows(),
            [](uint32_t id) { return Stock::inBag().count(id); });
  if (repairButton) repairButton->setInteractive(CanRepair());
  showWords();
}

// Nobody mends what he has been washed away from while he was reading.
void RepairUI::onFrame() {
  // Measured from where the hero stood at opening, not from the broken thing; a distance of
  // exactly 2 still keeps the window open.
  const Object* hero = heroObject();
  if (hero && window()->isVisible() && distance(hero->position(), openedAt_) > kArmsLength) window()->Hide();
}

void RepairUI::showWords() {
  const std::string* wordsOfQuest = questWords.find(uniqueName);
  const bool isForQuest = wordsOfQuest;
  showTerm(description, isForQuest ? *wordsOfQuest : "Inventory/Repair_Message");
  setShown(repairName, !isForQuest);
  if (repairButton) {
    showTerm(repairButton->object().findBelow<Translation>(),
             isForQuest ? "Inventory/Choose_Button" : "Inventory/Repair_Button");
  }
  if (!repairIcon) return;
  repairIcon->setSprite(icon.empty() ? "Resources_Wrench" : icon);
  repairIcon->object().setLocalScale(kOne * (isForQuest ? kQuestIconScale : 1));
}

bool RepairUI::CanRepair() const {
  return currentBlueprint && Stock::inBag().has(currentBlueprint->requiredItems);
}

void RepairUI::Repair() {
  // take() decides here rather than CanRepair, as the bag may have changed since the button was
  // painted.
  if (!currentBlueprint || !Stock::inBag().take(currentBlueprint->requiredItems)) return;
  // Held separately because hiding clears interactable, and the calls below may lead to that.
  const Ref<InteractionObject> mended = interactable;
  // From here on a second tap, while the window fades, stops at the first check.
  currentBlueprint = nullptr;
  playSound("sounds/craft");
  // A questID of "q7" sends "q7:Repaired", an empty one just "Repaired".
  QuestRuntime::sendComposite(this, questID.empty() ? "Repaired" : questID + ":Repaired");
  if (mended) mended->Repaired();
  window()->Hide();
}

}  // namespace Corvane::Inventory
