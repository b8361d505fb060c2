#include "game/quests/story/supplies.h"

#include <algorithm>

#include "engine/text/numbers.h"
#include "game/quests/actions/inventory_conditions.h"
#include "game/quests/belongings.h"
#include "quest_runtime/quest.h"

namespace {

constexpr int kLoadsBeforeHisBoxesCount = 3;

// A tag of the quest, which is saved with it.
std::string keyOfLoads(ItemName thing) {
  return "Supplied_" + textOf(thing);
}

// Then its text leads him to the source, however much lies at home.
bool isSentForIt(const QuestRuntime::Quest& quest, ItemName thing) {
  return std::ranges::any_of(quest.nodes, [&](const QuestRuntime::Node& node) {
    return node.lapses && node.state() == QuestRuntime::NodeState::Active &&
           std::ranges::any_of(node.conditions, [&](const auto& condition) {
             const auto* wish = condition.template as<ItemCondition>();
             return wish && wish->item == thing;
           });
  });
}

}  // namespace

int64_t suppliesLeft(const QuestRuntime::Quest& quest, ItemName thing, int64_t wholeLoad) {
  const int loads = fromText<int>(quest.tag(keyOfLoads(thing))).value_or(0);
  if (loads == 0) return wholeLoad;
  const bool doBoxesCount = loads == kLoadsBeforeHisBoxesCount && !isSentForIt(quest, thing);
  // Water comes by mail every day, and nothing can be put away there.
  return wholeLoad - (doBoxesCount ? countOwned(thing) - countInMail(thing) : countOnHim(thing));
}

void countAsSupplied(QuestRuntime::Quest& quest, ItemName thing) {
  const int loads = fromText<int>(quest.tag(keyOfLoads(thing))).value_or(0);
  quest.setTag(keyOfLoads(thing), toText(std::min(loads + 1, kLoadsBeforeHisBoxesCount)));
}
