/*
 * Runs the ferryman's trade: supplies for trips, and a yes for a crossing. A use of him leads to
 * the travel question, to the ferry quest or to the check of supplies, depending on trips left,
 * place and quest state. Each load keeps its drawn item and count as tags on its quest, which
 * offerHandIn reads back later. Once all loads have succeeded, payWithTrips fills the stored trip
 * count, and depart uses it up as it loads the next scene.
 */
#include "game/world/mechanisms/ferryman.h"

#include "engine/core/run.h"
#include "engine/text/numbers.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/global_map/global_map_handle.h"
#include "game/global_map/places/location_keys.h"
#include "game/inventory/items/item_database.h"
#include "game/locations/location_exit.h"
#include "game/quests/belongings.h"
#include "game/quests/quest_utilities.h"
#include "game/quests/windows/give_quest_items_popup.h"
#include "game/world/scene_effects.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "quest_runtime/windows/journal_window.h"

REGISTER(JohnnyFork2WayObject)

using QuestRuntime::Quest;

namespace {

constexpr SceneName kIsland = SceneName::Second_Isle_Smugglers_bay;
constexpr const char* kFerryQuest = "Optional_JohnnyBoat2Way";
constexpr const char* kAnswer = "JohnnyFork2WayAskTravel";
constexpr const char* kAskForTravel = "AskForTravelMessage";
constexpr const char* kShowJournal = "ShowQuetsJournal";

std::string line(std::string_view name) {
  return fmt::format("Quest_Popup/MainQuests/{}/{}", kFerryQuest, name);
}

bool isOnIsland() {
  return GameManager::GetActiveSceneName() == kIsland;
}

// His offer is open until the survivor has said yes or no.
bool awaitsAnswer(const Quest& ferry) {
  // A node that the quest lacks counts as not active, so his offer is open only while both
  // conditions exist and are active.
  const auto isActive = [&](const char* id) {
    const QuestRuntime::Node* node = ferry.node(id);
    return node && node->state() == QuestRuntime::NodeState::Active;
  };
  return isActive("ConditionYes") && isActive("ConditionNo");
}

// The last entry of a longer list is never drawn.
template <class T>
const T* draw(const std::vector<T>& list) {
  return list.empty() ? nullptr : &list[dice().below(0, static_cast<int>(list.size()) - 1)];
}

}  // namespace

void JohnnyFork2WayObject::onCreate() {
  StationObject::onCreate();
  // Only the yes is listened for, which is why OnMessage can take an answer as leave to depart
  // without looking at its argument.
  listen(this, kAnswer, QuestMessages::kYes);
  listen(this, kAskForTravel);
  listen(this, kShowJournal);
}

void JohnnyFork2WayObject::use() {
  if (kTripsLeft.get() > 0 || isOnIsland()) return askForTravel(false);
  // The quest must be known to be active before awaitsAnswer, since playerQuest is dereferenced
  // for it.
  if (!isQuestActive(kFerryQuest) || awaitsAnswer(*playerQuest(kFerryQuest))) return giveFerryQuest();
  checkSupplies();
}

void JohnnyFork2WayObject::giveFerryQuest() {
  const Quest* ferry = QuestRuntime::findQuest(kFerryQuest);
  if (ferry && playerJournal()) playerJournal()->restart(ferry);
}

void JohnnyFork2WayObject::GiveAdditionalQuests() {
  for (const Ref<Quest>& asset : quests) {
    // A load that is already active keeps what was drawn for it; a restart would ask for something
    // else.
    if (!asset || !playerJournal() || isQuestActive(asset->id)) continue;
    Quest* load = playerJournal()->restart(asset);
    // The end of the id picks the list: "01" draws from the first, "04" from the fourth, and other
    // ids share the second. Only "01" and "04" get a location.
    const bool isFirst = asset->id.ends_with("01"), isFourth = asset->id.ends_with("04");
    if (const ItemSetup* wanted = draw(isFirst ? quest01ItemsList : isFourth ? quest04ItemsList : quest02ItemsList)) {
      load->setTag("itemID", toText(static_cast<int>(wanted->itemName)));
      load->setTag("{count}", toText(wanted->count));
    }
    const SceneName* place = isFirst || isFourth ? draw(sceneNamesList) : nullptr;
    if (place) load->setTag("location", textOf(*place));
  }
}

void JohnnyFork2WayObject::checkSupplies() {
  if (payWithTrips()) return;
  for (const Ref<Quest>& asset : quests) {
    // Stops at the first load whose popup opens, so that one hand-in is offered at a time. A load
    // he is short of gives its message, and the search goes on to the next.
    if (isQuestActive(asset->id) && offerHandIn(*playerQuest(asset->id))) return;
  }
}

bool JohnnyFork2WayObject::payWithTrips() {
  if (!std::ranges::all_of(quests, [](const Ref<Quest>& load) { return isQuestSuccessful(load->id); })) return false;
  // The count is set and not added to, so a payment always leaves exactly MaxCountTravel trips, 6.
  kTripsLeft.set(MaxCountTravel);
  askForTravel(true);
  return true;
}

bool JohnnyFork2WayObject::offerHandIn(const Quest& load) {
  // A missing or unreadable tag becomes item -1 or count 0; a kind that the database does not know
  // ends the offer below.
  const int item = fromText<int>(load.tag("itemID")).value_or(-1);
  const int count = fromText<int>(load.tag("{count}")).value_or(0);
  const auto* kind = ItemManager::database()->item(int64_t{item});
  if (!kind) return false;
  if (std::cmp_less(countAtHand(*kind), count)) {
    tellPlayer(line("buble"));
    return false;
  }
  GiveQuestItemsPopup* popup = GiveQuestItemsPopup::Open({{static_cast<ItemName>(item), count}});
  if (!popup) return false;
  popup->titleText->setTerm("NPC_Popup/NpcDealPopup/title");
  // The id is copied into the callback, because the reference to the load need not last until the
  // popup completes.
  popup->OnComplete.add(this, [this, id = load.id] {
    tellQuests(this, id + ":CloseSuppliesQuest");
    // What he hands over is still in his bag, and the next load may be of the same.
    if (!payWithTrips()) callLater(this, &JohnnyFork2WayObject::checkSupplies, 0);
  });
  return true;
}

void JohnnyFork2WayObject::askForTravel(bool isFirstAsk) {
  // The island decides first, so the way back has its own question whether or not this is a first
  // ask.
  const char* question = isOnIsland() ? "dop_03" : isFirstAsk ? "in_01_out" : "dop_02";
  QuestUtilities::ShowAllert({"<Johnny>" + line(question)},
                             {{"DefaultPattern/Yes", greenButtonIcon, kAnswer, QuestMessages::kYes},
                              {"DefaultPattern/No", redButtonIcon, kAnswer, QuestMessages::kNo}});
}

void JohnnyFork2WayObject::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == kAnswer) return depart();
  QuestRuntime::Journal* journal = playerJournal();
  if (!journal) return;
  if (message.text == kShowJournal) return journal->toggleWindow();
  // While the journal is open the question is held back.
  if (!journal->window().isVisible()) askForTravel(true);
}

void JohnnyFork2WayObject::depart() {
  GameManager* game = GameManager::Instance;
  // The flag is raised only when there is a game to travel in, and from then on a second yes
  // neither costs a trip nor loads again.
  if (!game || std::exchange(flagSaved, true)) return;
  // The way back counts too: 6 trips become 5 going out and 4 coming home. At 0 the count stays 0,
  // so a return from the island without trips left does not make it negative.
  kTripsLeft.set(std::max(kTripsLeft.get() - 1, 0));
  kIsAboard.set(true);
  auto& map = GlobalMap::GlobalMapHandle::Instance();
  if (SceneNameTo == kIsland) {
    game->travelTransport = Transport::JohnysBoat;
    Stored::kTransport.set(Transport::JohnysBoat);
    map.SetCurrentLocationOnTheMap(GlobalMap::LocationNameKey::SmugglersCove);
  }
  if (SceneNameTo == SceneName::Home) map.SetCurrentLocationOnTheMap(GlobalMap::LocationNameKey::Home);

  LocationExit::IsWork = false;
  game->LoadScene(textOf(SceneNameTo));
}
