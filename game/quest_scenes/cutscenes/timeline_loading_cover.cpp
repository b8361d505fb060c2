/*
 * Darkens the screen, waits for a cutscene to start and clears the screen again. Show() notes
 * which cutscenes are running and starts the waiting routine; FadeOut() cuts that short. Both stop
 * the earlier routines first, so that two fades never pull at the same alpha.
 */
#include "game/quest_scenes/cutscenes/timeline_loading_cover.h"

#include <algorithm>

#include "engine/animation/timeline.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "engine/widgets/image.h"

REGISTER(TimelineLoadingCover)

TimelineLoadingCover* TimelineLoadingCover::Get() {
  return findFirst<TimelineLoadingCover>(Inactive::Include);
}

void TimelineLoadingCover::Show() {
  if (!cover) cover = object().find<Image>();
  stopRoutines();
  object().setActive(true);
  // Those already playing must not end the wait, even if one of them starts over meanwhile.
  _alreadyPlaying.clear();
  for (TimelinePlayer* cutscene : findEvery<TimelinePlayer>()) {
    if (cutscene->isPlaying()) _alreadyPlaying.emplace_back(cutscene);
  }
  start(awaitCutscene());
}

void TimelineLoadingCover::FadeOut() {
  if (!object().activeInScene()) return;
  stopRoutines();
  // Starts from the present alpha, so that a cover only half faded in does not flash to full
  // black.
  start(FadeRoutine(cover ? cover->colour().a : 1, 0, fadeOutTime, true));
}

void TimelineLoadingCover::SetAlpha(float a) {
  if (cover) cover->setAlpha(a);
}

Routine TimelineLoadingCover::awaitCutscene() {
  co_await FadeRoutine(cover ? cover->colour().a : 0, 1, fadeInTime, false);
  float waited = 0;
  for (; waited < maxShowTime && !hasAnotherBegun(); waited += time().realDelta()) co_await nextFrame();
  const bool isInVain = waited >= maxShowTime;
  if (isInVain)
    logWarning("[TimelineLoadingCover] Катсцена не заиграла за {}с — снимаю заслонку принудительно.",
               toText(maxShowTime));
  // After a wait in vain the duration is 0, and the cover vanishes at once.
  co_await FadeRoutine(1, 0, isInVain ? 0 : fadeOutTime, true);
}

Routine TimelineLoadingCover::FadeRoutine(float from, float to, float duration, bool hideAtEnd) {
  // A duration of 0 skips the loop, and with it the division; the final alpha is still set below.
  for (float passed = 0; passed < duration; passed += time().realDelta()) {
    SetAlpha(smoothStep(from, to, passed / duration));
    co_await nextFrame();
  }
  SetAlpha(to);
  if (hideAtEnd) object().setActive(false);
}

bool TimelineLoadingCover::hasAnotherBegun() const {
  return std::ranges::any_of(findEvery<TimelinePlayer>(), [this](TimelinePlayer* cutscene) {
    return cutscene->isPlaying() && !std::ranges::count(_alreadyPlaying, cutscene, &Ref<TimelinePlayer>::get);
  });
}
