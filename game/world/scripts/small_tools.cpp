/*
 * Four unrelated helpers: two adjust widgets, one sets the speed of time by key, and one writes a
 * saved game from a file over the current one.
 */
#include "game/world/scripts/small_tools.h"

#include "engine/core/clock.h"
#include "engine/platform/input.h"
#include "engine/storage/files.h"
#include "engine/widgets/image.h"
#include "game/services/data_player_perfs.h"

REGISTER(FixBagFill)
REGISTER(ListenerEventTrigger)
REGISTER(KeyboardControl)
REGISTER(LoadDump)

namespace {

constexpr float kSlowMotion = 0.3f;

}  // namespace

void FixBagFill::onEnable() {
  needRectangle(object()).setCorners(offsetMin, offsetMax);
}

void ListenerEventTrigger::OnValueChange(bool state) {
  isActive = state;
  // The state serves as the index, false for 0 and true for 1, so with fewer than two sprites the
  // image is left alone.
  if (starImage && starSprites.size() >= 2) starImage->setSprite(starSprites[state]);
}

void KeyboardControl::onFrame() {
  if (input().wasPressed(Key::PageUp)) time().setScale(1);
  if (input().wasPressed(Key::PageDown)) time().setScale(kSlowMotion);
}

void LoadDump::Test() {
  // An unreadable file is passed on as empty text. Saved values are rewritten only if a copy came
  // of it.
  const auto copy = SaveToCloud::DataPlayerPerfs::CreateFromXML(readTextFile(pathFile).value_or(""));
  if (copy) copy->RewritePlayerPerfs();
}
