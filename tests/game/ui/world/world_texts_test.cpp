/*
 * Checks the texts that float in the world or over things: numbers of damage, coloured texts on
 * the screen, and bubbles of speech and time. Each test creates them through the game's own static
 * calls, lets time pass with advance, and then looks at what is left below their common parent.
 * The last test reads the canvas orders in the templates instead, to find what a speech bubble
 * would cover.
 */
#include <set>

#include "engine/content/content.h"
#include "engine/scenery/camera.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/label.h"
#include "game/ui/world/bubbles.h"
#include "game/ui/world/floating_text.h"
#include "game/ui/world/world_space_notifications.h"
#include "tests/game_test.h"

namespace {

class WorldTexts : public GameTest {
 protected:
  WorldTexts() { createObject("Camera").add<Camera>(); }

  Object& thing = createObject("Thing");
};

TEST_F(WorldTexts, ANumberRisesFadesAndIsUsedAgain) {
  const Object& all = place<WorldSpaceNotifications>("hud/WorldNotifications")->object();
  const auto show = [&](float seconds) {
    WorldSpaceNotifications::ShowNotification("-5", {0, 2, 9}, &thing, NotificationType::EnemyDamage, seconds);
  };
  draws({0, 0});
  show(2);
  advance(1);
  const auto& number = *all.findBelow<WorldNotificationController>();
  // One of its two seconds has gone: half of the opacity is left, and from height 2 it has risen
  // by one second's worth of shiftSpeed.
  EXPECT_NEAR(number.TextField->colour().a, 0.5, 0.02);
  EXPECT_NEAR(number.object().position().y, 2 + number.shiftSpeed.y, 0.02);

  for (int round = 0; round < 2; ++round) {
    // The first number still has a second to go, so fifty more make 51 children. All have ended
    // after another 1.5 seconds, but their objects stay, and the second round has to make do with
    // them.
    for (int hits = 0; hits < 50; ++hits) show(-1);
    advance(1.5);
    EXPECT_EQ(all.children().size(), 51u);
    EXPECT_FALSE(all.findBelow<WorldNotificationController>());
  }
}

TEST_F(WorldTexts, NumbersOfOneFightDoNotHideEachOther) {
  const Object& all = place<WorldSpaceNotifications>("hud/WorldNotifications")->object();
  for (int hits = 0; hits < 6; ++hits)
    WorldSpaceNotifications::ShowNotification("-38", {0, 2, 9}, &thing, NotificationType::HeroDamage);
  const auto numbers = all.findAllBelow<WorldNotificationController>();
  ASSERT_EQ(numbers.size(), 6u);
  for (const auto* one : numbers) {
    for (const auto* other : numbers) {
      const Vector3 apart = one->object().position() - other->object().position();
      // Each pair is compared both ways round, so the width of either number counts. It is enough
      // to be a full width apart sideways, less 0.01 for rounding, or more than 0.5 apart in
      // height.
      EXPECT_TRUE(one == other || std::abs(apart.x) >= one->width() - 0.01f || std::abs(apart.y) > 0.5f);
    }
  }
}

TEST_F(WorldTexts, TextsOnTheScreenTakeTheColourOfTheirSignAndNeverGrowInNumber) {
  Object& sheet = createObject("Sheet");
  sheet.add<Canvas>();
  sheet.add<FloatingTextController>();
  // Sixty-one are asked for and sixty appear. The first, the only one with a plus, is still in
  // front, so the last has not taken its place.
  for (int texts = 0; texts < 61; ++texts)
    FloatingTextController::CreateFloatingText(texts ? "-35" : "+35", thing, true);
  const auto shown = sheet.findAllBelow<FloatingTextMy>();
  ASSERT_EQ(shown.size(), 60u);
  EXPECT_EQ(shown[0]->damageText->text(), "35");
  EXPECT_EQ(shown[0]->damageText->colour(), shown[0]->colorAdd);
  EXPECT_EQ(shown[1]->damageText->colour(), shown[1]->colorIncEnemy);
  advance(3);
  EXPECT_FALSE(sheet.findBelow<FloatingTextMy>());
}

TEST_F(WorldTexts, BubblesCountDownOnOneCanvasAndGo) {
  // These two are held by Ref, which turns empty when its object goes; the checks below rely on
  // that.
  const Ref<Object> words = ChatBubble::Create("ChatBubble/ChatBubble", thing, "Hello");
  const Ref<Object> clock = TimeBubble::Create("ChatBubble/TimeBubble", thing, 3);
  // With 99 seconds to run, this clock outlasts the five or so that pass here and can still be
  // asked to format a time at the end.
  auto& other = *TimeBubble::Create("ChatBubble/TimeBubble", thing, 99)->find<TimeBubble>();
  EXPECT_EQ(clock->parent(), other.object().parent());
  for (const char* text : {"00:02", "00:01", "00:00"}) {
    // A clock of 3 seconds begins at 00:02. Steps of 1.05 keep a little ahead of its seconds, and
    // after three of them, at 3.15, it is gone.
    EXPECT_EQ(clock->findBelow<Label>()->text(), text);
    advance(1.05);
  }
  EXPECT_TRUE(words && !clock);
  advance(2);
  EXPECT_FALSE(words);

  // 3725 seconds are 1 hour, 2 minutes and 5 seconds. Only the full pattern shows hours; with the
  // other two they are counted as minutes, 60 + 2 = 62.
  for (const auto& [pattern, text] : {std::pair("", "62:05"), {"hh\\:mm\\:ss", "01:02:05"}, {"h:m", "62:05"}}) {
    other._timeFormat = pattern;
    EXPECT_EQ(other.FormatTime(3725), text) << pattern;
  }
}

TEST_F(WorldTexts, WhatSomebodySaysCoversTheHudAndNoWindowNoticeOrVeil) {
  const auto* words = loadTemplate("ChatBubble/ChatBubble")->find<Canvas>();
  std::set<std::string> covered;
  for (Referable* stored : storedBelow("templates")) {
    const auto* layout = dynamic_cast<Object*>(stored);
    if (!layout) continue;
    for (const Canvas* sheet : layout->findAllBelow<Canvas>(Inactive::Include)) {
      // One that names no order goes with the canvas on which it opens.
      const bool isOnScreen = sheet->space() == CanvasSpace::Screen && sheet->order() != 0;
      if (isOnScreen && sheet->order() < words->order()) covered.insert(sheet->object().name());
    }
  }
  // The sets are compared whole, so a canvas that newly gets an order below the bubble's fails
  // here until it is listed.
  EXPECT_EQ(covered, (std::set<std::string>{"CanvasBubble", "Hud", "MapHud"}));
}

}  // namespace
