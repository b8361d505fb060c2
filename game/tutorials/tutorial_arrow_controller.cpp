/*
 * Leads the player from the story's request for a thing to the place where it is set up. Quest
 * messages and events from the bag, the crafting window and building mode say when to look again;
 * toBeMade(), toBePlaced() and isToBePlaced() then work out from the active step what to show. Two
 * markers carry the answer: hudHint_, a hint borrowed from the HUD, and pointer_, an arrow created
 * over a widget of a window. Several reactions are put off with callLater, so that the quest step
 * or the layout has changed before it is asked.
 */
#include "game/tutorials/tutorial_arrow_controller.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/widgets/rectangle.h"
#include "game/building/building_assistant.h"
#include "game/building/windows/building_wnd_controller.h"
#include "game/building/windows/manage_windows.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/crafting/table/blueprint_views.h"
#include "game/crafting/table/crafting_window_standard.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/quests/story/step_marks.h"
#include "game/quests/story/story_objects.h"
#include "game/tutorials/tutorial_inventory_hints.h"
#include "game/ui/hud/status.h"

REGISTER(TutorialArrowController)

using Corvane::Inventory::CraftingWindowStandard;
using Corvane::Inventory::InventoryCraftingCategory;

namespace {

constexpr const char* kArrow = "tutorials/Arrow";
constexpr double kSecondsUntilPlaced = 1;
constexpr double kSecondsUntilAsked = 0.1;
constexpr double kSecondsUntilLaidOut = 0.1;  // tabs and cells

// Whoever has it in hand is shown where he says that it stands well there.
void showHintOfConfirming(bool shown) {
  // Found even while inactive, so the hint can be set before the window is opened.
  if (const auto* window = findFirst<ConfirmBuildingWndController>(Inactive::Include))
    setShown(window->hint.get(), shown);
}

// By hand, and on which tab its recipe stands.
struct Recipe {
  const CraftingBlueprint* blueprint = nullptr;
  const CraftingCategory* category = nullptr;
};

// Goes through the tabs in order and stops at the first one with a blueprint that makes the item's
// ID, so a thing made on two tabs is shown on the earlier. The result is empty without an item,
// without a crafting window, or when no tab makes it; callers test blueprint for that.
Recipe recipeOf(const InventoryItemBase* item) {
  const CraftingWindowStandard* window = CraftingWindowStandard::Instance;
  if (!item || !window) return {};
  for (const auto& category : window->craftingCategories) {
    const auto* blueprint = Corvane::Inventory::blueprintMaking(category->ID, static_cast<int>(item->ID()));
    if (blueprint) return {blueprint, category};
  }
  return {};
}

}  // namespace

void TutorialArrowController::onEnable() {
  // The first one enabled keeps the place; a later one listens too but does not replace it.
  if (!Instance) Instance = this;
  for (const std::string& message : craftMessages) QuestRuntime::listen(this, message);
  for (const std::string& message : {bagMessage, medicineMessage, placedMessage, lastMessage}) {
    QuestRuntime::listen(this, message);
  }
}

void TutorialArrowController::onStart() {
  if (!isWanted()) {
    object().setActive(false);  // before the hints below it begin
    return destroy(&object());
  }
  BagTutorial::onStart();
  Status::ControlUsed.add(this, &TutorialArrowController::controlUsed);
  callLater(this, &TutorialArrowController::showNextStep, kSecondsUntilAsked);
}

// Whoever comes back, or was elsewhere when the step began, has not heard of it.
void TutorialArrowController::showNextStep() {
  // A thing that already lies in the bag and waits to be set up comes before anything still to be
  // looked up or made.
  if (toBePlaced() && Status::Instance) return showHudHint(Status::Instance->BagTutorial);
  if (isStepActive(looksUp)) return showWhereItIsTold();
  showWhereItIsMade();
}

// First in the journal, which lists what is needed, and then among the blueprints.
void TutorialArrowController::showWhereItIsTold() {
  if (!Status::Instance) return;
  // While a step that makes something runs, the crafting button wins over the journal, even if
  // looksUp is active as well. Unlike showWhereItIsMade(), this does not ask whether the
  // ingredients are there.
  if (toBeMade()) return showHudHint(Status::Instance->CraftTutorial);
  if (isStepActive(looksUp)) showHudHint(Status::Instance->QuestTutorial);
}

void TutorialArrowController::onDisable() {
  BagTutorial::onDisable();
  QuestRuntime::unlisten(this);
  // Both markers hang on objects of the HUD and of other windows, so they would stay behind if
  // they were not taken away here.
  showHudHint(nullptr);
  hidePointer();
}

void TutorialArrowController::OnMessage(const QuestRuntime::Message& message) {
  // The step that asks for it begins with the same message.
  if (std::ranges::count(craftMessages, message.text)) {
    callLater(this, &TutorialArrowController::showWhereItIsTold, kSecondsUntilAsked);
  }
  if (message.text == bagMessage) callLater(this, &TutorialArrowController::showNextStep, kSecondsUntilAsked);
  if (message.text == medicineMessage) {
    hasNewMedicine_ = true;
    // An open bag will not report its opening again, so the arrow is asked for directly. Otherwise
    // the flag waits for the next bagShown().
    if (Framework::General::UI::isOpen<InventoryWindow>()) bagShown();
  }
  if (message.text == placedMessage) {
    callLater([this] { QuestRuntime::sendComposite(this, "DeactivateBuildArrow"); }, kSecondsUntilPlaced);
  }
  if (message.text == lastMessage) object().setActive(false);
}

// Hides the old hint before it shows the new one, so that at most one is held at a time. Passing
// nullptr leaves none.
void TutorialArrowController::showHudHint(Object* hint) {
  setShown(hudHint_.get(), false);
  hudHint_ = hint;
  setShown(hint, true);
}

void TutorialArrowController::controlUsed(HudControl control) {
  const Status* hud = Status::Instance;
  if (!hud || !hudHint_) return;
  // Only the control that the hint points at puts it out: opening the journal while CraftTutorial
  // is shown changes nothing.
  const bool isHeeded = (control == HudControl::Bag && hudHint_ == hud->BagTutorial) ||
                        (control == HudControl::Journal && hudHint_ == hud->QuestTutorial) ||
                        (control == HudControl::Crafting && hudHint_ == hud->CraftTutorial);
  if (isHeeded) showHudHint(nullptr);
}

// Takes the first lesson whose step is active, and gives null if there is none.
const InventoryItemBase* TutorialArrowController::toBeMade() const {
  const auto lesson = std::ranges::find_if(makes, [](const auto& each) { return isStepActive(each.step); });
  return lesson == makes.end() ? nullptr : lesson->makes.get();
}

InventoryItemBase* TutorialArrowController::toBePlaced() const {
  for (const CraftLesson& lesson : places) {
    if (!isStepActive(lesson.step) || !lesson.makes) continue;
    // Returns what was found in the inventory and not the lesson's own item, because pointAtCell()
    // needs the index of the cell where it lies. A lesson whose thing is not found is passed over,
    // and the next active one is tried.
    if (InventoryItemBase* item = InventoryManager::FindLike(*lesson.makes, false)) return item;
  }
  return nullptr;
}

// A blueprint is wanted for one of two reasons: an active step in builds names it, which asks
// nothing of the bag, or one of its results has the same ID as the item that waits in the bag.
bool TutorialArrowController::isToBePlaced(const Blueprint& blueprint) const {
  const auto isWanted = [&](const BuildLesson& each) {
    return each.piece == blueprint.name() && isStepActive(each.step);
  };
  if (std::ranges::any_of(builds, isWanted)) return true;
  const InventoryItemBase* item = toBePlaced();
  return item && std::ranges::any_of(blueprint.resultItems,
                                     [item](const auto& made) { return made.item && made.item->ID() == item->ID(); });
}

// In the bag.

void TutorialArrowController::pointAtCell(const InventoryItemBase* item) {
  if (item && tutorialInventoryHints) tutorialInventoryHints->SetChoseItemHintToCell(static_cast<int>(item->index));
}

void TutorialArrowController::bagShown() {
  if (isChestOpen()) return;
  const InventoryItemBase* item = toBePlaced();
  // The flag is read and cleared only if nothing waits to be set up. With such an item in the bag
  // it stays set, and the first aid kit gets its arrow at a later opening.
  if (!item && std::exchange(hasNewMedicine_, false))
    item = InventoryManager::FindItemInventory(ItemName::Heal_FirstAidKit);
  pointAtCell(item);
}

void TutorialArrowController::bagHidden() {
  clearHints();
  hidePointer();
  showWhereItIsMade();
}

void TutorialArrowController::showWhereItIsMade() {
  const Recipe recipe = recipeOf(toBeMade());
  // A hint that is already on the HUD is left alone. The crafting button is pointed out only when
  // the inventory could give up the recipe's ingredients, so he is not sent there for nothing.
  if (recipe.blueprint && !hudHint_ && Status::Instance &&
      InventoryManager::CanRemoveItems(recipe.blueprint->requiredItems))
    showHudHint(Status::Instance->CraftTutorial);
}

void TutorialArrowController::ClickOnItem(uint32_t ID) {
  hidePointer();
  if (ID == static_cast<uint32_t>(ItemName::Heal_FirstAidKit)) clearHints();
  const InventoryItemBase* wanted = toBePlaced();
  // Any tap takes the arrow away, but only a tap on the item to be set up leads on to the build
  // button.
  if (!wanted || wanted->ID() != ID) return;
  clearHints();
  QuestRuntime::sendComposite(this, "ActivateBuildArrow");
  if (InventoryWindow::Instance->buildButton) pointAt(*InventoryWindow::Instance->buildButton);
}

void TutorialArrowController::ClickOnBuildInUI() {
  hidePointer();
  if (!toBePlaced()) return;
  holdOverMark();
  showHintOfConfirming(true);
}

// The step may want it far from where he stands.
void TutorialArrowController::holdOverMark() const {
  // The first mark whose step is listed in places decides the cell. Steps that stand only in
  // builds move nothing, and without a BuildingAssistant nothing happens.
  BuildingAssistant* base = BuildingAssistant::Instance;
  for (const StepMark& mark : stepMarksHere()) {
    if (base && std::ranges::count(places, mark.step, &CraftLesson::step))
      return base->InitCell(base->addressOf(mark.place), true, false);
  }
}

// Among the blueprints: first at the tab, then at the thing, and once that is chosen, at the button.

void TutorialArrowController::CraftingWindowStandartShown() {
  // Opening the window, changing the tab and choosing a blueprint all come through here, so each
  // of these taps starts the search again and the arrow moves on from tab to cell to button.
  hidePointer();
  callLater([this] { pointAtBlueprint(); }, kSecondsUntilLaidOut);
}

void TutorialArrowController::OnCraftingCategoryButtonClicked(int) {
  CraftingWindowStandartShown();
}

// He has found it, however he came here.
void TutorialArrowController::TappedCraft() {
  hidePointer();
  showHudHint(nullptr);
}

void TutorialArrowController::pointAtBlueprint() {
  hidePointer();
  const Recipe recipe = recipeOf(toBeMade());
  const CraftingWindowStandard* window = CraftingWindowStandard::Instance;
  // The window may have been closed during the delay, so it is asked again. A window that has a
  // craftTable gets no arrow.
  if (!recipe.blueprint || !Framework::General::UI::isOpen<CraftingWindowStandard>() || window->craftTable) return;
  const Button* make = window->blueprintCraftButton;
  // The stages are tried from the last to the first. If the right blueprint is chosen but cannot
  // be crafted yet, the early return keeps the arrow from going back to its cell.
  if (window->currentBlueprint == recipe.blueprint && make && make->object().activeInScene()) {
    if (window->CanCraft()) pointAt(*make);
    return;
  }
  // A cell is enough, since its tab must then be the open one; without it the loop below looks for
  // the tab.
  if (const auto* cell = window->cellOf(*recipe.blueprint)) return pointAt(*cell);
  for (const auto* tab : window->object().findAllBelow<InventoryCraftingCategory>()) {
    if (tab->category == recipe.category) pointAt(*tab);
  }
}

// It lies on the window itself, since a list would cut it off.
void TutorialArrowController::pointAt(const Component& widget) {
  const auto* window = widget.object().findAbove<Framework::General::UI::UIWindow>();
  Object* pattern = loadTemplate(kArrow);
  if (!window || !pattern) return;
  // Done only after the window and the template are found, and before the new arrow is made, so
  // there are never two.
  destroy(pointer_.get());
  pointer_ = &instantiate(*pattern, &window->object());
  pointer_->setActive(true);
  // The arrow's parent is the window and not the widget, so the place is taken in world
  // coordinates.
  const Vector2 middle = needRectangle(widget.object()).worldArea().centre();
  pointer_->setPosition({middle.x, middle.y, 0});
}

void TutorialArrowController::hidePointer() {
  destroy(pointer_.get());
}

// In building mode.

void TutorialArrowController::SelectItem(Object* hint) {
  setShown(hint, false);
}

void TutorialArrowController::GetFurnitureBlueprint(const std::vector<Blueprint*>& blueprints, Object* hint) {
  // The tab's hint is set either way: shown if at least one of its blueprints is wanted, hidden if
  // none is.
  setShown(hint, std::ranges::any_of(blueprints, [this](const Blueprint* each) { return isToBePlaced(*each); }));
}

void TutorialArrowController::FillBuildingItemInfo(Blueprint* blueprint, Object* hint) {
  if (isToBePlaced(*blueprint)) setShown(hint, true);
}

void TutorialArrowController::ClickOnBuildingItem(Blueprint* blueprint, Object* hint) {
  // A tap on another card leaves the hint where it is.
  if (!isToBePlaced(*blueprint)) return;
  setShown(hint, false);
  holdOverMark();
  showHintOfConfirming(true);
}

void TutorialArrowController::OnConfirmBtnClick(Object* hint) {
  setShown(hint, false);
  // The wait lets the quest move on; asked at once, isToBePlaced() could still answer for the step
  // just finished.
  callLater(this, &TutorialArrowController::pointAtNextCard, kSecondsUntilAsked);
}

// What the next step wants may lie in the same list.
void TutorialArrowController::pointAtNextCard() {
  for (const auto* card : findEvery<InventoryToggleController>()) {
    // Cards already laid out were judged while the previous step ran, so they are judged again
    // here. Cards without a blueprint are skipped.
    if (card->itemBlueprint && isToBePlaced(*card->itemBlueprint)) setShown(card->hintContainer.get(), true);
  }
}
