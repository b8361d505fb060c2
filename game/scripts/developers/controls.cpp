/*
 * Gives developers quick ways to change the speed of time, the hour, the saved game and the size
 * of an object. Two of the components look at the input on each frame; the other two act only when
 * their operation is called.
 */
#include "game/scripts/developers/controls.h"

#include "engine/core/clock.h"
#include "engine/platform/input.h"
#include "engine/platform/window.h"
#include "engine/storage/files.h"
#include "game/core/game_manager.h"
#include "game/services/data_player_perfs.h"

REGISTER(KeyboardControl)
REGISTER(DemoMobileControls)
REGISTER(LoadDump)
REGISTER(ResizeScale)

namespace {

constexpr float kPartOfDayPerTap = 0.05f;
constexpr float kSlowMotion = 0.3f;

}  // namespace

void KeyboardControl::onFrame() {
  if (input().wasPressed(Key::PageUp)) time().setScale(1);
  if (input().wasPressed(Key::PageDown)) time().setScale(kSlowMotion);
}

void DemoMobileControls::onFrame() {
  const Touch* finger = input().touch(0);
  // Only the frame in which the first finger comes down counts, so holding it moves the hour once.
  if (!finger || finger->phase != Touch::Phase::Began || !GameManager::Instance) return;
  const bool isLeft = finger->position.x <= windowSize().x / 2;
  GameManager::Instance->_currentTimeOfDay += isLeft ? -kPartOfDayPerTap : kPartOfDayPerTap;
}

void LoadDump::Test() {
  const auto copy = SaveToCloud::DataPlayerPerfs::CreateFromXML(readTextFile(pathFile).value_or(""));
  if (copy) copy->RewritePlayerPerfs();
}

void ResizeScale::Resize() {
  const Vector3 scale = object().localScale();
  // Each call divides again, and the height becomes 1 whatever it was: with 90, a scale of {180,
  // 5, 90} turns into {2, 1, 1}.
  object().setLocalScale({scale.x / scaleD, 1, scale.z / scaleD});
}
