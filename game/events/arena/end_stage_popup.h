#pragma once

#include <string>
#include <vector>

#include "game/core/names/short_names.h"
#include "game/events/arena/arena_popups.h"

class Image;
class Label;
class StageLootComplect;

namespace Arena {

class ArenaController;

// One round in the table of times.
class RoundTimeRewardUI : public Component {
 public:
  void Show(int roundIndex);

  void onDisable() override;

  Ref<Label> roundNumberLabel, timeRound, timeRecord, timeRewardRound;
  Ref<Image> background;
  std::string backgroundRecord;  // of a round that has beaten it

  FIELDS(roundNumberLabel, timeRound, timeRecord, timeRewardRound, background, backgroundRecord)

 private:
  bool destroyAfterHide = false;
};

// A weapon of the shop, shown to whet the appetite.
class UI_Item_Arena : public Component {
 public:
  void FillItem(const InventoryItemBase& item);

  Ref<Image> icon, tierImg;
  Ref<Label> tierText;

  FIELDS(icon, tierImg, tierText)
};

// What a stage has paid, and the choice between the next one and the credits.
class EndStagePopup : public ArenaQuestion {
 public:
  void NextStage();
  void CollectReward();

  void onEnable() override;

  Ref<Label> stageNumberText, killCountText, killRewardText, stageRewardText, totalRewardText;
  Ref<Label> enemyKilledByTrapCountText, enemyKilledByTrapRewardText;
  Ref<RoundTimeRewardUI> RoundTimeRewardTemplate;
  Ref<Object> nextStageButtton, heroImage, content;
  Ref<Translation> messageTextLoc;
  std::vector<Ref<UI_Item_Arena>> item2x, item1x;  // for large and for small weapons

  FIELDS(stageNumberText, killCountText, killRewardText, stageRewardText, totalRewardText, enemyKilledByTrapCountText,
         enemyKilledByTrapRewardText, RoundTimeRewardTemplate, nextStageButtton, heroImage, content, messageTextLoc,
         item2x, item1x)
  OPERATIONS(NextStage, CollectReward)

 private:
  void showRewards(const ArenaController& arena);
  void showOutlook(const ArenaController& arena);
  void FillItems(const StageLootComplect& stageLoot);
};

}  // namespace Arena
