#pragma once

#include <optional>
#include <string>

#include "engine/core/routine.h"
#include "engine/text/date_time.h"
#include "game/core/scene_name.h"

namespace Arena {

// Who dies in a ring leaves his bag there, and the smuggler keeps it for a while. Each arena has a quest for fetching
// it, in place of the common one; the place is not swept while that runs.
class LeftThings {
 public:
  static constexpr const char* NEED_START_QUEST_AFTER_DIE_KEY = "ArenaNeedStartQuestAfterDie";
  static constexpr const char* NEED_START_QUEST_AFTER_DIE2_KEY = "Arena2NeedStartQuestAfterDie";
  static constexpr const char* QUEST_AFTER_DIE_ID = "ArenaReturnItemsAfterDie";
  static constexpr const char* QUEST_AFTER_DIE2_ID = "Arena2ReturnItemsAfterDie";
  static constexpr const char* TIME_FAIL_AFTER_DIE_KEY = "StorageTimeAfterDie";

  // A scene has been entered, with or without news of a bag that lies there until then. Answers whether an arena keeps
  // it.
  static bool takeOver(const std::string& sceneOfNewBag, std::optional<DateTime> endOfNewBag);
  // Whether that is an arena in which nobody's things lie any more.
  static bool mayBeSwept(SceneName arena);
  // In the loaded arena: tells the quest whether he is in time, and then when he has taken everything.
  static Routine handBack(SceneName arena);

 private:
  static void StartQuestAfterDieOnArena(const char* questID, const DateTime& end);
};

}  // namespace Arena
