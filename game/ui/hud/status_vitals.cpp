/*
 * Keeps the survivor's numbers on the HUD in step with his stats. followStats subscribes a handler
 * to each stat and runs it once, so the display is right from the start. The handlers ignore the
 * stat they are given and read the current values from GameManager. Hunger and thirst also feed
 * StateHeroList, from which the status line takes its warnings, while a new level sets off a
 * message, a sound and an effect.
 */
#include <algorithm>

#include "engine/audio/sound_source.h"
#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/characters/hero/experience_levels.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/player/the_hero.h"
#include "game/inventory/survivor/known_stats.h"
#include "game/inventory/survivor/stat.h"
#include "game/ui/hud/badge.h"
#include "game/ui/hud/needs.h"
#include "game/ui/hud/status.h"
#include "game/ui/hud/ui_hero_hp.h"

// The survivor's numbers on the HUD.

namespace {

constexpr const char* kLevelEffect = "effects/level_up";
constexpr float kSecondsOfLevelEffect = 2.5f;

GameManager& game() {
  return *GameManager::Instance;
}

}  // namespace

void Status::followStats() {
  constexpr std::pair<KnownStat, void (Status::*)(IStat*)> kHandlers[] = {
      {KnownStats::statHP, &Status::StatHPChanged},          {KnownStats::statRadiation, &Status::StatRadiationChanged},
      {KnownStats::statExperience, &Status::StatExpChanged}, {KnownStats::statLVL, &Status::StatLVLChanged},
      {KnownStats::statHunger, &Status::StatHungerChanged},  {KnownStats::statWater, &Status::StatWaterChanged}};

  // Added before the loop, because the first experience handler already settles the levels.
  ExperienceLevels::LevelGained.add(this, &Status::announceLevel);
  for (const auto& [known, handler] : kHandlers) {
    IStat* stat = known.live();
    // A stat that does not exist yet gets no subscription, but its handler still runs with null,
    // which is why handlers must not use their argument.
    if (stat) stat->OnValueChanged.add(this, handler);
    (this->*handler)(stat);
  }
}

void Status::refreshGlobe() {
  // Fractions are cut off: 41.9 health is shown as 41.
  if (HeroHP) HeroHP->UpdateVisuals({towardZero(game().HP()), towardZero(game().radiation())});
}

void Status::StatHPChanged(IStat*) {
  refreshGlobe();
}

void Status::StatRadiationChanged(IStat*) {
  refreshGlobe();
  // Compares with the whole number saved last time: 4 saved and 5.2 now starts the sign. A rise
  // from 0 does not, which also keeps the first call quiet.
  const bool rises = radiationStateSav != 0 && game().radiation() > static_cast<float>(radiationStateSav);
  if (rises && HeroHP) HeroHP->StartRadiationVisualEffect();
  // Saved last, or the comparison above would never see a rise.
  radiationStateSav = towardZero(game().radiation());
}

void Status::StatExpChanged(IStat*) {
  // Settled first, so the slider is drawn with the experience and the level that hold afterwards.
  ExperienceLevels::settle();
  ExperienceSlider->setPart(static_cast<float>(game().Experience()) / ExperienceLevels::need(game().LVL()));
}

void Status::StatLVLChanged(IStat*) {
  LVLText->setParameter("levelNumber", toText(game().LVL()));
}

void Status::announceLevel() {
  AddMessage(localisation().textOr("EventShowMessage/Message_NewLevel", "New level"));
  ShowButtonPerksNewLevel();
  if (levelSound) levelSound->play();
  Object* sparks = loadTemplate(kLevelEffect);
  // The effect hangs on the hero and moves with him; it is destroyed after 2.5 seconds.
  if (sparks && heroObject()) destroy(&instantiate(*sparks, heroObject()), kSecondsOfLevelEffect);
}

void Status::ShowButtonPerksNewLevel() {
  setShown(buttonPerksNewLevel, true);
}

void Status::StatHungerChanged(IStat*) {
  noteNeed(StateHeroEnum::Hungry, game().hunger(), PercentHeroHungry);
}

void Status::StatWaterChanged(IStat*) {
  noteNeed(StateHeroEnum::Thirsty, game().water(), PercentHeroThirsty);
}

// Keeps at most one entry per need in the list, however often the stat changes. When the need is
// no longer urgent, its waiting entry is taken out.
void Status::noteNeed(StateHeroEnum need, float value, Label* percent) {
  const auto isOfIt = [need](const StateHero& entry) { return entry.state == need; };
  if (!isUrgent(value)) {
    std::erase_if(StateHeroList, isOfIt);
  } else if (std::ranges::none_of(StateHeroList, isOfIt)) {
    StateHeroList.emplace_back(need, termOfNeed(need));
  }
  // The percentage follows each change, urgent or not.
  showNeedIn(*percent, value);
}

void Status::StatResearchPointChanged() {
  const int points = game().points();
  if (ResearchPointsbackground) ResearchPointsbackground->setEnabled(points >= 1);
  // At 0 points the number is blank and its background hidden, so no zero is shown.
  showText(ResearchPoints, points >= 1 ? toText(points) : "");
  markAsTakeable(BlueprintsCounter, points >= 1);
}

void Status::CurrencyGoldChange() {
  showText(moneyText, toText(game().gold()));
}
