/*
 * Fills the callboard with pages made from a paper template, and keeps one numbered toggle for
 * each page. Add() loads the paper, adds the toggle, then the page, and writes the localised texts
 * and the quest's reward onto it; Remove() takes one page and one toggle away.
 */
#include "game/quests/windows/callboard_dynamic_content.h"

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "engine/widgets/controls/paged_list.h"
#include "engine/widgets/label.h"
#include "game/quests/windows/quest_item_strips.h"
#include "quest_runtime/library.h"

REGISTER(AnnouncementPanel)
REGISTER(CallboardDynamicContent)

namespace {

constexpr const char* kLevelOfTheBoard = "10";

}  // namespace

void CallboardDynamicContent::Add(AnnouncementType type, const std::string& headerLocKey,
                                  const std::string& descriptionLocKey, const std::string& giverNameLocKey,
                                  const std::string& questID) {
  Object* paper = loadTemplate("UI/Callboard/AnnouncementPanel_" + textOf(type));
  // Without a template neither toggle nor page is added, so their numbers stay equal.
  if (!paper) return;
  // Has to come before the page is added, because the toggle's number is the page count plus one:
  // with two pages present, the new one reads 3.
  addToggle();
  auto& panel = *scrollSnap->add(*paper).find<AnnouncementPanel>();
  panel.HeaderText->setText(localisation().textOr(headerLocKey, ""));
  panel.DescriptionText->setText(replaced(localisation().textOrTerm(descriptionLocKey), "{[level]}", kLevelOfTheBoard));
  panel.GiverNameText->setText(localisation().textOr(giverNameLocKey, ""));
  panel.reward->showRewardOf(QuestRuntime::findQuest(questID));
  panel.questID = questID;
}

void CallboardDynamicContent::Add(const Announcement& announcement) {
  Add(announcement.type, announcement.headerLocKey, announcement.descriptionLocKey, announcement.giverNameLocKey,
      announcement.questId);
}

void CallboardDynamicContent::addToggle() {
  Toggle& toggle = instantiate(*togglePrefab, &scrollSnap->indicator->object());
  toggle.setGroup(toggleGroup);
  toggle.object().findBelow<Label>(Inactive::Include)->setText(toText(scrollSnap->count() + 1));
}

// The toggles are numbered, so the last one goes, whichever page was removed.
void CallboardDynamicContent::Remove(int index) {
  // An index without a page must not cost a toggle.
  if (!scrollSnap->page(index)) return;
  // With pages 1 to 3, removing the first drops toggle 3, and toggles 1 and 2 fit the pages that
  // are left.
  destroyNow(scrollSnap->indicator->object().children().back());
  scrollSnap->remove(index);
}
