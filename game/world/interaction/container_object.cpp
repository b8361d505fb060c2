/*
 * Runs the things in the world that the survivor searches and opens: their loot, their saved
 * state, their looks and the messages that quests hear. Using one starts a search if it is still
 * unsearched and takes time; the end of the search marks it, saves it and opens it. FirstCheck on
 * the BoxTrigger carries the searched state between these steps and into the save. A password box
 * asks for its word before the first search, and a monster's loot keeps its map marker hidden
 * until EnableLoot.
 */
#include "game/world/interaction/container_object.h"

#include "engine/audio/sound.h"
#include "engine/widgets/image.h"
#include "game/building/building_assistant.h"
#include "game/core/if_present.h"
#include "game/core/names/quest_names.h"
#include "game/core/names/tags.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/place_saving/saved_record.h"
#include "game/core/player/player_quests.h"
#include "game/locations/location_manager.h"
#include "game/locations/map_marker.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/locations/save/place_debts.h"
#include "game/npcs/deals/npc_ui_controller.h"
#include "game/npcs/deals/radio_message.h"
#include "game/scripts/motion.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/boxes/loot_generators.h"
#include "game/world/scene_effects.h"

REGISTER(ContainerObject)
REGISTER(PasswordContainerObject)
REGISTER(MonsterLootObject)

namespace {

constexpr float kSecondsUntilQuestsHear = 0.5f;
constexpr const char* kSearchedOnMap = "radar-box-open";

}  // namespace

void ContainerObject::onCreate() {
  setUseRange(MaximumInteractionDistance + kUseRangeMargin);
  boxTrigger = object().find<BoxTrigger>();
  // Every box begins as unsearched; read puts the saved value over this.
  if (boxTrigger) boxTrigger->FirstCheck = true;
}

void ContainerObject::onStart() {
  // Contents come first, because the lines below go by FirstCheck, which a saved record can
  // change.
  takeUpContents();
  SavedInteractionObject::onStart();
  // A box that is already searched when it starts sends no FirstLoot messages later.
  isSendedMessage = !isUnsearched();
  isUnsearched() ? ToggleCheckedVFX(true) : lookSearched();
}

void ContainerObject::takeUpContents() {
  // Runs once, however often it is called; otherwise the generator would add its loot again.
  if (std::exchange(hasContents_, true)) return;
  const auto* saving = object().findAbove<LocationSavingObject>();  // its own, or that of the cupboard around it
  // Without a LocationManager the place counts as new, so its boxes are filled.
  const bool isNewLocation = !LocationManager::Instance || LocationManager::Instance->isNew;
  // One that is spawned gets its loot from its spawner.
  if (GenerateLoot && saving && saving->isStatic && isNewLocation) generateLoot();
  joinLocation();
}

void ContainerObject::onEnable() {
  InteractionObject::onEnable();
  if (ItsQuestLoot && boxTrigger) boxTrigger->SetActiveMarkArrows(true);
}

void ContainerObject::onDisable() {
  BrakeInteraction();
  InteractionObject::onDisable();
}

void ContainerObject::generateLoot() {
  if (auto* generator = object().find<InventoryItemPercentageLootGenerator>()) {
    generator->GenerateLoot();
  }
}

bool ContainerObject::isUnsearched() const {
  return boxTrigger && boxTrigger->FirstCheck;
}

std::string ContainerObject::GetInteractionIcon() const {
  // The same conditions under which searchOrOpen begins a search, so the icon tells what using the
  // box will do.
  const bool takesASearch = isUnsearched() && !IsCheked && InteractionTime > 0;
  return iconOf(takesASearch ? InteractionTypeIcons::Search : InteractionTypeIcons::Hand_PickUp);
}

// The searched state is tested before the contents, so an empty box gives nothing away until
// somebody has looked. While its window is open, a box doesn't count as emptied.
int ContainerObject::metresAside() const {
  // Around his lost bag lie those who killed him, and only with his backpack on can he carry what they have.
  if (isUnsearched()) return object().find<DroppedBag>() ? -2 : 0;
  // Nobody looks into a robbed chest again.
  const bool isEmptied = boxTrigger && !boxTrigger->isOpen() && boxTrigger->isEmpty();
  // Stands before the test for building, so a robbed loot box is left out there too.
  if (isEmptied && boxTrigger->isLoot) return kNeverMeant;
  // Where he builds, he also lays things into boxes.
  if (BuildingAssistant::Instance) return 0;
  // Whoever breaks out of a cell strikes on at the bars, though he stands over the bag that he has emptied.
  return isEmptied ? 3 : 1;
}

void ContainerObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  searchOrOpen();
}

void ContainerObject::searchOrOpen() {
  // A box that was loaded as searched opens at once, without a second search.
  IsCheked = IsCheked || !isUnsearched();
  if (IsCheked || InteractionTime <= 0) return open();
  playEffectAt(SoundSearch, GetPosition());
  // Nothing is marked until the search ends, so one that is broken off leaves the box unsearched.
  // Marking comes before Save, so that the record holds the new state.
  search_.begin([this] {
    markAsSearched();
    Save();
    open();
  });
}

void ContainerObject::markAsSearched() {
  IsCheked = true;
  if (boxTrigger) boxTrigger->FirstCheck = false;
  lookSearched();
}

void ContainerObject::open() {
  useTrigger();
  for (std::string& message : newsOfOpening()) PlaceDebts::owe(this, std::move(message), kSecondsUntilQuestsHear);
  callLater(this, &ContainerObject::DoActionsOnApplyInteraction, kSecondsUntilQuestsHear);
  lookSearched();
  setShown(QuestHighlight, false);
}

// Its lid stands open, here and on the map.
void ContainerObject::lookSearched() {
  // Reached from onStart, markAsSearched and open, but the lid and the map picture change only the
  // first time.
  if (std::exchange(looksSearched_, true)) return;
  ToggleCheckedVFX(false);
  playClipOf(&object());
  auto* marker = object().find<MapMarker>();
  // Only a marker that still shows the container's own sprite is changed; another picture stays.
  if (!marker || marker->markerSprite != containerSpriteName) return;
  marker->markerSprite = kSearchedOnMap;
  if (auto* picture = dynamic_cast<Image*>(marker->MarkerImage.get())) picture->setSprite(kSearchedOnMap);
}

void ContainerObject::ToggleCheckedVFX(bool isShow) {
  // Inactive ones are included, or effects that were hidden could not be found to be shown again.
  for (UpDownMotion* bobbing : object().findAllBelow<UpDownMotion>(Inactive::Include)) {
    // The parent of the moving part is switched, not the part itself. Where that parent is the
    // box, it is skipped, as hiding it would hide the whole box.
    if (bobbing->object().parent() != &object()) setShown(bobbing->object().parent(), isShow);
  }
}

std::vector<std::string> ContainerObject::newsOfOpening() {
  std::vector<std::string> news{"Loot:Cache"};
  if (!boxTrigger) return news;
  std::vector<std::string> names{ObjectName, boxTrigger->uniqueName(), namePrefab()};
  // An empty name would send a bare prefix that names no box.
  std::erase(names, "");
  // With the names Safe and box_1, the first opening sends Loot:Cache, FirstLoot:Safe and
  // FirstLoot:box_1, then the looted message for both. Later openings leave out the FirstLoot
  // ones.
  if (!std::exchange(isSendedMessage, true)) {
    for (const std::string& name : names) news.push_back("FirstLoot:" + name);
  }
  for (const std::string& name : names) news.push_back(QuestMessages::kLooted + name);
  return news;
}

// One that is locked away may still be filled.
bool ContainerObject::isUsedUp() const {
  // A box that isn't loot is not used up by being empty, since things can be laid into it again.
  return !boxTrigger || (boxTrigger->isLoot && canInteract && boxTrigger->isEmpty());
}

// Needs a boxTrigger, whose fields make up most of the record.
void ContainerObject::write(Box_LocationDataSO& record) const {
  const auto* marker = object().find<MapMarker>();
  record.itemsList = ExtendsBoxTrigger::CreateSaveItemsFrom(*boxTrigger);
  record.isLoot = boxTrigger->isLoot;
  record.isGenDynamic = boxTrigger->isGenDynamic;
  record.firstCheck = boxTrigger->FirstCheck;
  record.canInteract = canInteract;
  record.showMapMarker = marker && marker->isActive;
  record.notSaveWhenEmpty = boxTrigger->notSaveWhenEmpty;
  record.pockets = boxTrigger->pockets;
  if (const LocationSavingObject* saving = savingObject()) record.timeExpired = saving->timeExpired;
}

void ContainerObject::read(const Box_LocationDataSO& record) {
  if (LocationSavingObject* saving = savingObject()) saving->timeExpired = record.timeExpired;
  canInteract = record.canInteract;
  // A record can only hide the marker; one that was showing when saved is left as the scene has
  // it.
  if (auto* marker = object().find<MapMarker>(); marker && !record.showMapMarker) marker->hide();
  if (!boxTrigger) return;
  boxTrigger->FirstCheck = record.firstCheck;
  boxTrigger->notSaveWhenEmpty = record.notSaveWhenEmpty;
  boxTrigger->isLoot = record.isLoot;
  boxTrigger->pockets = record.pockets;
  // The other flags are replaced, but this one stays true if either the box or the record has it.
  boxTrigger->isGenDynamic |= record.isGenDynamic;
  ExtendsBoxTrigger::FillItems(*boxTrigger, record.itemsList);
}

void PasswordContainerObject::onEnable() {
  ContainerObject::onEnable();
  listen(this, QuestMessages::kPasswordConfirmed);
}

void PasswordContainerObject::onDisable() {
  ContainerObject::onDisable();
  unlisten(this);
}

void PasswordContainerObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  // Once searched, it opens like any other box and asks for no word.
  if (!isUnsearched()) return Interact();
  // An empty password field stands for the word of the day from the radio. If that is empty too,
  // no popup comes.
  const std::string word = password.empty() ? RadioMessage::ofToday() : password;
  if (NpcUIController::Instance && !word.empty())
    NpcUIController::Instance->ShowNpcPasswordPopup(questID, word, dealID);
}

void PasswordContainerObject::OnMessage(const QuestRuntime::Message& message) {
  // Every enabled password box listens for the same message, so both the quest and the deal must
  // match.
  if (message.parameter == questID && message.number() == dealID) Interact();
}

// Only now is the word spent: whoever walks off before can say it again.
void PasswordContainerObject::markAsSearched() {
  ContainerObject::markAsSearched();
  // Only the word from the radio is cleared; a password of the box's own stays valid.
  if (password.empty()) RadioMessage::ClearGeneretedKeyword();
}

void MonsterLootObject::onStart() {
  ContainerObject::onStart();
  // EnableLoot may come before the first start, and hiding the loot now would undo it.
  if (isReleased_) return;
  if (auto* marker = object().find<MapMarker>()) marker->hide();
  if (object().parent() && object().parent()->tag() == Tags::kEnemy) object().setActive(false);
}

void MonsterLootObject::onDisable() {
  ContainerObject::onDisable();
  if (auto* marker = object().find<MapMarker>()) marker->hide();
}

void MonsterLootObject::EnableLoot() {
  const auto* box = object().find<BoxTrigger>();
  // An empty box is not released, so no marker leads the survivor to nothing.
  if (!box || box->items().empty()) return;
  // Set before the object is switched on, because that can bring on onStart, which hides whatever
  // is not released.
  isReleased_ = true;
  object().setActive(true);
  if (auto* marker = object().find<MapMarker>()) marker->show();
}
