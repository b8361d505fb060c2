/*
 * Ties a tab's switch to its group: on shows the panels, clears the glow and stores the kind as
 * the open one, off only hides them.
 */
#include "game/quests/tracker/track_quest_toggle.h"

#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/quests/tracker/task_on_map.h"
#include "game/quests/tracker/track_quest_group.h"
#include "game/quests/tracker/track_quest_hud_controller.h"

REGISTER(TrackQuestToggle)

void TrackQuestToggle::onEnable() {
  toggle = object().find<Toggle>();
  toggle->changed.add(this, &TrackQuestToggle::OnValueChaged);
  // A tab that is open already does not change, but touching it is looking at it.
  toggle->held.add(this, [this](bool) {
    group->markSeen();
    TaskOnMap::show(group->shown());
  });
}

void TrackQuestToggle::onDisable() {
  toggle->changed.remove(this);
  toggle->held.remove(this);
}

void TrackQuestToggle::OnValueChaged(bool isOn) {
  group->object().setActive(isOn);
  // The tab that goes off must not touch the stored kind, or it could overwrite that of the tab
  // going on.
  if (!isOn) return;
  group->markSeen();
  TrackQuestHUDController::setCurrentToggleIndex(typeQuest);
}

void TrackQuestToggle::UpdateCounter() {
  const int entries = std::ssize(group->tracker().saveData.GetSavDetail(typeQuest).questsIDListSav);
  counterGameObject->setActive(entries > 0);
  counterText->setText(toText(entries));
}

void TrackQuestToggle::showIfOfUse(bool hasEntries) {
  object().setActive(hasEntries || typeQuest != TrackQuestTypeQuest::CallboardQuests);
  if (object().active()) return;
  // Looked up anew, because the toggle field is filled in onEnable(), which may not have run for
  // this tab yet.
  object().find<Toggle>()->setOn(false);
  // Hidden directly, since OnValueChaged() no longer hears the switch once onDisable() has removed
  // it.
  group->object().setActive(false);
}
