#include "game/global_map/classic/classic_widgets.h"

#include "engine/core/calendar.h"
#include "engine/core/scene.h"
#include "engine/platform/window.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "game/global_map/classic/classic_map.h"
#include "game/global_map/hud/map_widgets.h"

REGISTER(HelpArrowFind)
REGISTER(LocationDangerAndLootToPopup)
REGISTER(InterfaceFixTwotoOne)
REGISTER(PumpkinToHallowen)

namespace {

constexpr float kScaleOnWideScreens = 0.93f;
constexpr int kOctober = 10;
constexpr int kNovember = 11;

}  // namespace

void HelpArrowFind::onStart() {
  for (const Ref<Object>& target : targets) {
    Object& sign = instantiate(*indicator, &object());
    sign.setName(target->name() + "HelpIndicator");
    sign.child("Back")->find<Button>()->tapped.add(this, [target] { CurrentLocation::Instance->glideTo(target); });
    sign.descendant("Sign")->find<Image>()->setSprite(target->child("Sign")->find<Image>()->sprite());
    indicators_.push_back(&sign);
  }
}

// Its own rectangle is the part of the screen that counts as seen.
void HelpArrowFind::onLateFrame() {
  for (std::size_t number = 0; number < indicators_.size(); ++number) {
    const Object& target = *targets[number];
    target.active() ? pointFromEdge(*indicators_[number], target.position(), object())
                    : indicators_[number]->setActive(false);
  }
}

void LocationDangerAndLootToPopup::CalculateAndShowInPopup(const FindWayToLocation& place) {
  const int levels[] = {place.DangerLevel, place.WoodLevel, place.RockLevel, place.SteelLevel, place.LootLevel};
  for (std::size_t kind = 0; kind < pips.size(); ++kind) {
    int left = levels[kind];
    for (Object* pip : pips[kind]->children()) pip->setActive(left-- > 0);
  }
}

void InterfaceFixTwotoOne::onStart() {
  object().setLocalScale(kOne * (windowSize().x >= 2 * windowSize().y ? kScaleOnWideScreens : 1));
}

void PumpkinToHallowen::onStart() {
  const DateTime today = localNow();
  Pumkit->setActive((today.month() == kOctober && today.day() == 31) ||
                    (today.month() == kNovember && today.day() <= 6));
}
