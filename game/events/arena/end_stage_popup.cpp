/*
 * Fills the window shown after a stage with the rewards, a table of round times and, after some
 * stages, a few weapons from the shop. All figures are read from ArenaController and its
 * statistics when the window is enabled, so they must not be cleared before that. The rows are
 * copies of a template and destroy themselves when disabled, so each opening builds the table
 * afresh. The two buttons pass the choice to the controller and close the window.
 */
#include "game/events/arena/end_stage_popup.h"

#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/if_present.h"
#include "game/core/utility.h"
#include "game/events/arena/arena_configuration.h"
#include "game/events/arena/arena_controller.h"
#include "game/events/arena/arena_shop_loot_handler.h"
#include "game/events/arena/arena_statistics.h"
#include "game/events/arena/round_panel.h"
#include "game/events/arena/stage_loot_complect.h"
#include "game/inventory/items/item_database.h"
#include "game/store/item_long_press.h"

REGISTER(Arena::RoundTimeRewardUI)
REGISTER(Arena::UI_Item_Arena)
REGISTER(Arena::EndStagePopup)

namespace Arena {

namespace {

// After these stages the weapons take the place of the hero's picture.
constexpr int kStagesWithPreview[] = {1, 3, 6};
constexpr std::size_t kDearestWeapons = 5;

// Some of the dearest that take so many cells of a bag.
void preview(const StageLootComplect& loot, uint32_t size, const std::vector<Ref<UI_Item_Arena>>& cells) {
  std::vector<const InventoryItemBase*> weapons;
  for (const ItemSettings& entry : loot.Weapon) {
    if (entry.DatabaseItem->layoutSize() == size) weapons.push_back(entry.DatabaseItem);
  }
  // Dearest first; weapons of equal price keep their order from the loot list.
  std::ranges::stable_sort(weapons, std::greater(), &InventoryItemBase::Coins);
  weapons.resize(std::min(weapons.size(), kDearestWeapons));
  // Shuffling after the cut varies the choice but keeps it among the dearest: three cells show
  // three of the top five. Shuffling earlier would let cheap ones in.
  dice().shuffle(weapons);
  // Cells without a weapon to show are left untouched.
  for (std::size_t cell = 0; cell < std::min(cells.size(), weapons.size()); ++cell)
    cells[cell]->FillItem(*weapons[cell]);
}

}  // namespace

void RoundTimeRewardUI::Show(int roundIndex) {
  // Set here and not on the template, which is never shown itself and so survives being disabled.
  destroyAfterHide = true;
  const ArenaController& arena = *ArenaController::Instance;
  // The `false` keeps a mere look from adding an empty round to the statistics.
  const RoundStatistic* round = arena.arenaStatistics->GetRoundStatistic(arena.StageIndexCurrent(), roundIndex, false);
  if (!round) return;
  const int record = recordSecondsOf(*round);
  // A time equal to the record does not beat it. The label drops fractions but this test does not,
  // so 60.5 seconds against a record of 60 reads the same and still earns nothing.
  const bool isBeaten = round->time.totalSeconds() < record;
  roundNumberLabel->setText(numbered("Arena/RoundTitle", roundIndex));
  timeRound->setText(stopwatchText(static_cast<int>(round->time.totalSeconds())));
  timeRecord->setText(stopwatchText(record));
  timeRewardRound->setText(isBeaten ? toText(arena.config->GetTimeReward(round->stageIndex)) : "-");
  if (isBeaten) background->setSprite(backgroundRecord);
}

void RoundTimeRewardUI::onDisable() {
  if (destroyAfterHide) destroy(&object());
}

void UI_Item_Arena::FillItem(const InventoryItemBase& item) {
  object().setActive(true);
  icon->setSprite(item.icon());
  object().find<ItemLongPress>()->itemId = static_cast<int>(item.ID());
  // Tier 0 stands for an item without rarity. It hides the badge and blanks the numeral, so a cell
  // that is filled again keeps nothing of the item before; tier 4 reads "IV".
  const int tier = item.rarity ? static_cast<int>(item.rarity->ID) : 0;
  setShown(tierImg, tier != 0);
  showText(tierText, tier != 0 ? Corvane::Utility::ToRoman(tier) : "");
  if (tierImg && tier != 0) tierImg->setColour(item.rarity->color);
}

void EndStagePopup::onEnable() {
  if (const ArenaController* arena = ArenaController::Instance) {
    showRewards(*arena);
    showOutlook(*arena);
  }
  // The base class takes over after the contents are filled in, and it does so without an arena,
  // too.
  ArenaQuestion::onEnable();
}

void EndStagePopup::showRewards(const ArenaController& arena) {
  const int forKills = arena.GetKillReward(), forTraps = arena.GetEnemyKilledByTrapReward();
  stageNumberText->setText(numbered("Arena/StageTitle", arena.StageIndexCurrent()));
  // Enemies killed by traps have a line of their own and are taken off here: of 30 spawned with 4
  // lost to traps, 26 are shown as kills.
  killCountText->setText(toText(arena.enemySpawnedCount - arena.GetEnemyKilledByTrapCount()));
  killRewardText->setText(toText(forKills));
  enemyKilledByTrapCountText->setText(toText(arena.GetEnemyKilledByTrapCount()));
  enemyKilledByTrapRewardText->setText(toText(forTraps));
  // The sum covers this stage alone; the total below is asked of the controller and not added up
  // here.
  stageRewardText->setText(toText(arena.GetTimeReward() + forKills + forTraps));
  totalRewardText->setText(toText(arena.GetChallengeReward()));

  for (const RoundStatistic& round : arena.arenaStatistics->GetStageStatistic(arena.StageIndexCurrent())) {
    RoundTimeRewardUI& row = instantiate(*RoundTimeRewardTemplate, RoundTimeRewardTemplate->object().parent());
    row.Show(round.roundIndex);
    // The row is switched on after Show, so it appears with its texts in place.
    row.object().setActive(true);
  }
}

void EndStagePopup::showOutlook(const ArenaController& arena) {
  // After the last stage, collecting the reward is the one choice left.
  nextStageButtton->setActive(!arena.IsLastStage());
  showTerm(messageTextLoc, arena.IsLastStage() ? "Arena/EndBattleMessage" : "Arena/EndStageMessage");
  const bool hasPreview = std::ranges::count(kStagesWithPreview, arena.StageIndexCurrent()) > 0;
  heroImage->setActive(!hasPreview);
  content->setActive(hasPreview);
  // The set is worked out afresh, as a cached one could still belong to an earlier stage.
  if (hasPreview) FillItems(ArenaShopLootHandler::UpdateCurrentLoot());
}

void EndStagePopup::FillItems(const StageLootComplect& stageLoot) {
  preview(stageLoot, 2, item2x);
  preview(stageLoot, 1, item1x);
}

void EndStagePopup::NextStage() {
  if (ArenaController::Instance) ArenaController::Instance->NextStage();
  Close();
}

void EndStagePopup::CollectReward() {
  if (ArenaController::Instance) ArenaController::Instance->CollectRewardAndEndBattle();
  Close();
}

}  // namespace Arena
