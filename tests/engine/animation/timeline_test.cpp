/*
 * Plays a timeline by stepping the game's clock and checks what it brings about: signals called on
 * a bound Narrator, a lamp shown and moved, a sound, and the weights handed to a track written
 * here. The fixture builds the scene switched off, so nothing runs until a test activates it. What
 * the Narrator was told gathers in one list, which is emptied as the tests read it.
 */
#include "engine/animation/timeline_tracks.h"
#include "engine/audio/playing_sounds.h"
#include "tests/game_test.h"

namespace {

using Texts = std::vector<std::string>;

class Narrator : public Component {
 public:
  void Say(std::string line) { said.push_back(line); }
  void Skip() { findFirst<TimelinePlayer>()->jumpToEnd(); }

  Texts said;
  OPERATIONS(Say, Skip)
};
REGISTER(Narrator)

// A walker's orders, as a game would write a track of its own.
class OrderTrack : public MixingTrack {
 public:
  std::vector<const TimelineSpan*> spans() const override { return {&walk, &wait}; }
  void mix(const std::vector<float>& weights) override { last = weights; }

  // The walk runs from 0 to 1 and fades over its last half second, while the wait begins at 0.5
  // and fades in as long. At 0.75 both are half way, (1 - 0.75) / 0.5 and (0.75 - 0.5) / 0.5,
  // hence two weights of 0.5.
  TimelineSpan walk{0, 1, 0, 0.5f};
  TimelineSpan wait{0.5f, 1, 0.5f};
  std::vector<float> last;
};
REGISTER(OrderTrack)

class TimelineTest : public GameTest {
 protected:
  TimelineTest() {
    narrator = &createObject("narrator").add<Narrator>();
    Object& scene = createObject("cutscene");
    scene.setActive(false);
    player = &scene.add<TimelinePlayer>();
    auto& signals = scene.add<SignalTrack>();
    signals.signals = {{2, "Say", "the end"}, {0, "Say", "once"}, {1, "Say", "then"}};
    player->bind(0, &narrator->object());
  }

  Texts since() { return std::exchange(narrator->said, {}); }

  Narrator* narrator;
  TimelinePlayer* player;
};

TEST_F(TimelineTest, ItSendsItsSignalsInTimeAndEnds) {
  player->play();
  EXPECT_FALSE(player->isPlaying());  // it is still hidden
  int ends = 0;
  player->ended.add([&] { ++ends; });
  player->object().setActive(true);
  frame();
  EXPECT_TRUE(player->isPlaying());
  EXPECT_EQ(since(), Texts{"once"});
  advance(1);
  EXPECT_EQ(since(), Texts{"then"});
  player->pause();
  // These three seconds would carry it past the signal at 2 if the pause did not hold its time at
  // 1.
  advance(3);
  EXPECT_FALSE(player->isPlaying());
  EXPECT_EQ(since(), Texts());
  player->resume();
  advance(1);
  EXPECT_EQ(since(), Texts{"the end"});
  EXPECT_FALSE(player->isPlaying());
  EXPECT_EQ(ends, 1);
}

TEST_F(TimelineTest, WhoSkipsMissesNoSignal) {
  player->object().setActive(true);
  advance(0.5);
  player->jumpToEnd();
  frame();
  EXPECT_EQ(since(), (Texts{"once", "then", "the end"}));
  EXPECT_FALSE(player->isPlaying());

  player->play();
  player->stop();
  advance(3);
  EXPECT_EQ(since(), Texts());
}

TEST_F(TimelineTest, ItsOwnSignalMaySkipIt) {
  // The skip comes from within the sending of signals, at 0.25, and those at 1 and 2 must still
  // follow once and in order.
  player->object().find<SignalTrack>()->signals.push_back({0.25f, "Skip"});
  player->object().setActive(true);
  advance(0.5);
  EXPECT_EQ(since(), (Texts{"once", "then", "the end"}));
  EXPECT_FALSE(player->isPlaying());
}

TEST_F(TimelineTest, TracksShowMoveAndMix) {
  Object& lamp = createObject("lamp");
  auto& show = player->object().add<ShowTrack>();
  show.spans = {{0.5f, 1}};
  show.target = &lamp;
  auto& act = player->object().add<ActingTrack>();
  act.clips["Rise"] = {.length = 1, .tracks = {{.move = {{}, {0, 4, 0}}, .gentle = false}}};
  act.spans.resize(1);
  act.spans[0].clip = "Rise";
  act.target = &lamp;
  auto& orders = player->object().add<OrderTrack>();
  Sound bang;
  bang.tones = {{}};
  bang.onLoaded();
  auto& noise = player->object().add<SoundTrack>();
  noise.spans.resize(1);
  noise.spans[0].sound = &bang;

  player->object().setActive(true);
  run().frame(0.25);
  EXPECT_FALSE(lamp.active());
  EXPECT_EQ(lamp.position(), (Vector3{0, 1, 0}));
  EXPECT_EQ(playingSounds().size(), 1u);
  run().frame(0.25);
  run().frame(0.25);
  EXPECT_TRUE(lamp.active());
  EXPECT_EQ(orders.last, (std::vector<float>{0.5f, 0.5f}));
  // By 2.75 the lamp's span, 0.5 to 1.5, is over, so it is hidden again, but it stays where the
  // clip left it.
  advance(2);
  EXPECT_FALSE(lamp.active());
  EXPECT_EQ(lamp.position(), (Vector3{0, 4, 0}));
}

}  // namespace
