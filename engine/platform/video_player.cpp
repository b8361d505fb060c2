/*
 * Runs through a film's states without showing one: `play` queues one answer that tells `prepared`
 * and another that tells `ended`.
 */
#include "engine/platform/video_player.h"

#include "engine/platform/late_answer.h"

REGISTER(VideoPlayer)

void VideoPlayer::onEnable() {
  if (playsAtOnce) play();
}

void VideoPlayer::prepare() {
  if (prepared_) return;
  answerLater([player = Ref<VideoPlayer>(this)] {
    if (!player || player->prepared_) return;
    player->prepared_ = true;
    player->prepared(*player);
  });
}

void VideoPlayer::play() {
  if (playing_) return;
  prepare();
  playing_ = true;
  answerLater([player = Ref<VideoPlayer>(this)] {
    // The player may be gone by then, and after `pause` or `stop` no end is told.
    if (player && player->playing_) player->end();
  });
}

void VideoPlayer::stop() {
  playing_ = prepared_ = false;
}

void VideoPlayer::end() {
  playing_ = false;
  ended(*this);
}
