/*
 * Advances one named clip at a time and applies it to the player's object. Enabled players stand
 * in the Shown list that advanceAll walks, and those with a clip in playing_ move on through
 * stage_. Both playing_ and stage_ hold pointers into clips, so clips must not change beneath
 * them.
 */
#include "engine/animation/clip_player.h"

#include "engine/core/run.h"
#include "engine/scenery/shown.h"
#include "engine/widgets/rectangle.h"

REGISTER(ClipPlayer)

namespace {

const FrameSystem clipPlayers(Turn::Animation, &ClipPlayer::advanceAll);

}  // namespace

void ClipPlayer::onCreate() {
  for (auto& [name, clip] : clips) clip.name = name;
}

void ClipPlayer::onEnable() {
  Shown<ClipPlayer>::add(this);
  if (playsAtOnce) play(first);
}

void ClipPlayer::onDisable() {
  Shown<ClipPlayer>::remove(this);
}

void ClipPlayer::advanceAll() {
  Shown<ClipPlayer>::forEach([](ClipPlayer& player) {
    if (!player.playing_) return;
    const bool realTime = player.realTime || rectangleOf(player.object());
    guarded("clip", &player, [&] { player.advance(realTime ? time().realDelta() : time().delta()); });
  });
}

const Clip* ClipPlayer::clip(std::string_view name) const {
  const Clip* own = clips.find(std::string(name));
  return own || !library ? own : library->clip(name);
}

void ClipPlayer::add(std::string name, Clip clip) {
  // The clip that plays may be the one that is replaced, or move to another place.
  stop();
  // The stage keys its targets by track address and keeps pointers to their key lists.
  stage_.forget();
  clip.name = name;
  clips[name] = std::move(clip);
}

bool ClipPlayer::play(std::string_view name) {
  const Clip* wanted = clip(name);
  if (!wanted) return false;
  playing_.emplace(*wanted);
  return true;
}

void ClipPlayer::advance(double seconds) {
  std::vector<const ClipCall*> calls;
  playing_->goTo(playing_->progressAfter(seconds, speed), speed, calls);
  stage_.show(object(), playing_->clip(), playing_->part(), 1);
  // Stops before the calls are made, so that a clip started by one of them isn't cut off. The
  // hooks run by show may already have emptied playing_.
  if (playing_ && playing_->ended()) stop();
  ClipStage::call(*this, calls);
}
