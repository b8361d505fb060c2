/*
 * Looks through the timeline players it finds and tells whether one is playing.
 */
#include "game/ui/popups/cutscene_gate.h"

#include <algorithm>

#include "engine/animation/timeline.h"
#include "engine/core/scene.h"

bool CutsceneGate::IsAnyCutscenePlaying() {
  return std::ranges::any_of(findEvery<TimelinePlayer>(), &TimelinePlayer::isPlaying);
}
