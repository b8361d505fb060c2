#include "game/quests/tracker/track_quest_hud_controller.h"

#include "engine/content/json_records.h"
#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "engine/widgets/control.h"
#include "engine/widgets/label.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/stored_record.h"
#include "game/liveops/daily_tasks_controller.h"
#include "game/quests/player_quests.h"
#include "game/quests/tracker/track_quest_group.h"
#include "quest_runtime/journal.h"

REGISTER(TrackQuestToggle)
REGISTER(TrackQuestHUDController)

using QuestRuntime::Journal;

namespace {

constexpr const char* kSaveKey = "TrackQuestSave";
constexpr const char* kCurrentTabKey = "TrackQuestHUDCurrentToggleIndex";

}  // namespace

TrackQuestSaveDataDetail& TrackQuestSaveData::GetSavDetail(TrackQuestTypeQuest typeQuests) {
  const auto found = std::ranges::find(savDetailList, typeQuests, &TrackQuestSaveDataDetail::typeQuests);
  if (found != savDetailList.end()) return *found;
  savDetailList.emplace_back().typeQuests = typeQuests;
  return savDetailList.back();
}

void TrackQuestSaveData::SetQuestsIDListSav(TrackQuestTypeQuest typeQuests, std::vector<std::string> ids) {
  TrackQuestSaveDataDetail& detail = GetSavDetail(typeQuests);
  for (const std::string& id : ids) detail.questUpdated |= std::ranges::count(detail.questsIDListSav, id) == 0;
  detail.questsIDListSav = std::move(ids);
}

void TrackQuestToggle::show(const TrackQuestSaveDataDetail& detail) {
  const int entries = static_cast<int>(detail.questsIDListSav.size());
  const bool hasNoUse =
      typeQuest == TrackQuestTypeQuest::CallboardQuests ||
      (typeQuest == TrackQuestTypeQuest::DailyTasksQuests && !DailyTasks::DailyTasksController::Instance);
  object().setActive(entries > 0 || !hasNoUse);
  questGlow->setActive(detail.questUpdated && entries > 0);
  counterGameObject->setActive(entries > 0);
  counterText->setText(toText(entries));
}

void TrackQuestHUDController::onEnable() {
  Instance = this;
  QuestRuntime::listen(this, QuestRuntime::kStateChanged);
  QuestRuntime::listen(this, DailyTasks::kStateChanged);
  // A quest that is taken out of the journal says nothing.
  if (Journal* journal = playerJournal()) journal->listChanged.add(this, &TrackQuestHUDController::refreshSoon);
  localisation().changed.add(this, &TrackQuestHUDController::refreshSoon);
  SavedGame::Writing.add(this, [this] { save(); });
  saveData =
      readRecord(kSaveKey, TrackQuestSaveData(), [](const auto& text) { return fromJson<TrackQuestSaveData>(text); });
  refreshSoon();
}

void TrackQuestHUDController::onDisable() {
  save();
  QuestRuntime::unlisten(this);
  if (Journal* journal = playerJournal()) journal->listChanged.remove(this);
  localisation().changed.remove(this);
  SavedGame::Writing.remove(this);
}

void TrackQuestHUDController::save() const {
  PlayerPrefsExtend::SetString(kSaveKey, toJson(saveData));
}

void TrackQuestHUDController::onStart() {
  for (TrackQuestToggle* tab : toggles)
    tab->object().find<Toggle>()->changed.add(this, [this, tab](bool isOn) { OnValueChaged(*tab, isOn); });
  Refresh();
  SetOnCurrentToggle();
}

// The tab of last time may have run empty since.
void TrackQuestHUDController::SetOnCurrentToggle() {
  const auto stored = parseEnum<TrackQuestTypeQuest>(storedSettings().getText(kCurrentTabKey));
  TrackQuestToggle* current = toggles.front();
  for (TrackQuestToggle* tab : toggles) {
    if (tab->typeQuest == stored && !saveData.GetSavDetail(*stored).questsIDListSav.empty()) current = tab;
  }
  current->object().find<Toggle>()->setOn(true);
}

void TrackQuestHUDController::OnValueChaged(TrackQuestToggle& tab, bool isOn) {
  tab.group->object().setActive(isOn);
  if (!isOn) return;
  TrackQuestSaveDataDetail& detail = saveData.GetSavDetail(tab.typeQuest);
  detail.questUpdated = false;
  tab.show(detail);
  storedSettings().setText(kCurrentTabKey, textOf(tab.typeQuest));
}

void TrackQuestHUDController::onLateFrame() {
  if (std::exchange(needRefresh, false)) Refresh();
}

void TrackQuestHUDController::Refresh() {
  const Journal* journal = playerJournal();
  if (!journal || journal->BeforeOnDestroy()) return;
  for (TrackQuestToggle* tab : toggles) {
    const auto config = std::ranges::find(configList, tab->typeQuest, &TrackQuestConfig::typeQuest);
    if (config == configList.end()) continue;
    saveData.SetQuestsIDListSav(tab->typeQuest, tab->group->RefreshTrackQuestScrollSnap(*config));
    TrackQuestSaveDataDetail& detail = saveData.GetSavDetail(tab->typeQuest);
    const bool isOpen = tab->group->object().active();
    if (isOpen) detail.questUpdated = false;  // it is seen as it comes
    tab->show(detail);
    // An empty page would leave him without a next step.
    if (isOpen && detail.questsIDListSav.empty()) toggles.front()->object().find<Toggle>()->setOn(true);
  }
}
