/*
 * Looks after the bag of a survivor who died in an arena by means of that arena's quest, which
 * carries the end of the keeping time as text in its own tag. takeOver starts the quest when a
 * scene is entered; handBack later runs in the loaded arena and either waits until the bags are
 * empty or discards them. mayBeSwept holds a clean-up back while the quest is active. One table
 * ties scene, flag and quest together.
 */
#include "game/events/arena/left_things.h"

#include "engine/core/calendar.h"
#include "engine/core/scene.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/utility_date_time.h"
#include "game/events/arena/enemy_catalogue.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/quest_utilities.h"
#include "game/world/boxes/box_trigger.h"
#include "quest_runtime/quest.h"

namespace Arena {

namespace {

struct Cloakroom {
  SceneName arena;
  const char* flag;
  const char* quest;
};

constexpr Cloakroom kCloakrooms[] = {
    {SceneName::Arena, LeftThings::NEED_START_QUEST_AFTER_DIE_KEY, LeftThings::QUEST_AFTER_DIE_ID},
    {SceneName::Arena2, LeftThings::NEED_START_QUEST_AFTER_DIE2_KEY, LeftThings::QUEST_AFTER_DIE2_ID}};

// A date that can't be read is not held against him.
bool isLate(const char* questID) {
  const auto end = dateFromRecord(playerQuest(questID)->tag(LeftThings::TIME_FAIL_AFTER_DIE_KEY));
  // An empty date makes this false, so a missing or unreadable tag leaves the quest in time. The
  // very moment of the end already counts as late.
  return end && *end <= trustedUtcNow();
}

bool holdsAnything(const DroppedBag* bag) {
  return bag && !bag->object().find<BoxTrigger>()->isEmpty();
}

void tell(const char* questID, const char* news) {
  QuestRuntime::send(nullptr, questID, news);
}

}  // namespace

bool LeftThings::takeOver(const std::string& sceneOfNewBag, std::optional<DateTime> endOfNewBag) {
  bool isKept = false;
  for (const Cloakroom& room : kCloakrooms) {
    // Who ends the game where he fell wakes at home without having chosen to.
    if (SettingsExtension::GetBool(room.flag) || (endOfNewBag && sceneOfNewBag == textOf(room.arena))) {
      // The flag is cleared before anything starts, so the same death is not taken over again at
      // the next scene. With a flag but no end date the quest is not started here, yet the answer
      // is still true.
      SettingsExtension::SetBool(room.flag, false);
      if (endOfNewBag) StartQuestAfterDieOnArena(room.quest, *endOfNewBag);
      isKept = true;
    }
    // This stands outside the branch above, so a quest from an earlier death can run out on
    // entering a scene that has nothing to do with the arena.
    if (isQuestActive(room.quest) && isLate(room.quest)) tell(room.quest, "Late");
  }
  return isKept;
}

void LeftThings::StartQuestAfterDieOnArena(const char* questID, const DateTime& end) {
  if (QuestsController::Instance) QuestsController::Instance->SpawnLocationEvent(questID);
  QuestRuntime::Quest* quest = playerQuest(questID);
  // The event may have yielded no quest, and then there is nothing to carry the date.
  if (!quest) return;
  quest->setTag(TIME_FAIL_AFTER_DIE_KEY, toText(end));
  quest->setTag(QuestTags::kTimeExpiredWithoutDelete, toText(end));  // for the journal's countdown
}

bool LeftThings::mayBeSwept(SceneName arena) {
  const auto* const room = std::ranges::find(kCloakrooms, arena, &Cloakroom::arena);
  // A scene without a row in the table is not an arena, and the answer is false. Without the
  // controller it can't be known whether a quest runs, so nothing may be swept then either.
  return room != std::end(kCloakrooms) && QuestsController::Instance && !isQuestActive(room->quest);
}

Routine LeftThings::handBack(SceneName arena) {
  // The arena must have a row in the table, because the result of the search is used at once.
  const char* const quest = std::ranges::find(kCloakrooms, arena, &Cloakroom::arena)->quest;
  if (!playerQuest(quest)) co_return;
  const std::vector<DroppedBag*> found = findEvery<DroppedBag>();
  // The wait below spans many frames, so the bags are held as Refs and not as bare pointers;
  // holdsAnything counts a null one as empty.
  const std::vector<Ref<DroppedBag>> bags(found.begin(), found.end());

  if (isQuestActive(quest) && !isLate(quest)) {
    tell(quest, "InTime");
    while (std::ranges::any_of(bags, holdsAnything)) co_await nextFrame();
    tell(quest, "Emptied");
    co_return;
  }

  // An active quest comes this far only when it is late. With an inactive one the alert appears
  // only if a bag still holds something, so nobody is told of a loss that he doesn't have.
  if (isQuestActive(quest)) {
    tell(quest, "Late");
  } else if (std::ranges::any_of(bags, holdsAnything)) {
    QuestUtilities::ShowAllert({"<Johnny>" + textOf(arena) + "/Quests/ArenaReturn/Alert_Fail"});
  }
  for (DroppedBag* bag : bags) Catalogue::discard(bag->object());
}

}  // namespace Arena
