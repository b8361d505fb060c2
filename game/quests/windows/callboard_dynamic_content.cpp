#include "game/quests/windows/callboard_dynamic_content.h"

#include "engine/content/content.h"
#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "engine/widgets/label.h"
#include "engine/widgets/paged_list.h"

REGISTER(AnnouncementPanel)
REGISTER(CallboardDynamicContent)

namespace {

constexpr const char* kLevelOfTheBoard = "10";

}  // namespace

void CallboardDynamicContent::Add(const Announcement& announcement) {
  Object* paper = loadTemplate("UI/Callboard/AnnouncementPanel_" + textOf(announcement.type));
  if (!paper) return;
  auto& panel = *scrollSnap->add(*paper).find<AnnouncementPanel>();
  panel.HeaderText->setText(localisation().textOr(announcement.headerLocKey, ""));
  panel.DescriptionText->setText(
      replaced(localisation().textOrTerm(announcement.descriptionLocKey), "{[level]}", kLevelOfTheBoard));
  panel.GiverNameText->setText(localisation().textOr(announcement.giverNameLocKey, ""));
  panel.questID = announcement.questId;
  numberToggles();
}

void CallboardDynamicContent::Remove(int index) {
  if (scrollSnap->count() == 0) return;
  scrollSnap->remove(index);
  numberToggles();
}

void CallboardDynamicContent::numberToggles() {
  if (!scrollSnap->indicator) return;
  int number = 0;
  for (Label* caption : scrollSnap->indicator->object().findAllBelow<Label>()) caption->setText(toText(++number));
}
