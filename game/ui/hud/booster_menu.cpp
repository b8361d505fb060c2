/*
 * Shows the boosts at work as tiles with their remaining time. CheckBoosters() or the Boost::Began
 * event leads to refresh(), which fills and switches on a tile if its boost has time left. From
 * then on each tile counts down by itself, switches itself off at the end and has the menu decide
 * anew whether it stays visible. Tinctures are measured by the GameManager's current date, the
 * experience boost by the trusted local clock, so the two mustn't be mixed.
 */
#include "game/ui/hud/booster_menu.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/animator.h"
#include "engine/core/calendar.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/survivor/known_stats.h"

REGISTER(TinctureItem)
REGISTER(XpItem)
REGISTER(BoosterMenu)

namespace {

constexpr const char* kCarriedOverKey = "ExperienceTimeUpdate";

const Boost& boostOf(int tinctureID) {
  return Boost::all()[tinctureID];
}

int secondsLeft(int tinctureID) {
  return secondsBetween(GameManager::CurrentDate(), boostOf(tinctureID).end);
}

float experienceMinutesLeft() {
  return static_cast<float>((GameManager::Instance->ExperienceTime() - trustedLocalNow()).totalMinutes());
}

// "12 min" in the player's language.
std::string counted(int number, const std::string& unit) {
  return toText(number) + " " + localisation().textOr("Hud/Unit_" + unit, unit);
}

// The tile must be off before ShowMenu() counts the active ones, or the last tile to end would
// keep an empty menu open.
void hideTile(Component& tile) {
  tile.object().setActive(false);
  if (BoosterMenu::Instance) BoosterMenu::Instance->ShowMenu();
}

}  // namespace

void TinctureItem::Parameters() {
  // Energy recovery gives a plain amount; the other boosts are shown as percentages.
  showText(parameter, "+ " + toText(boostOf(id).strength) + (id == Boost::EnergyRecovery ? "" : "%"));
}

void TinctureItem::SetIcon(int _itemID) {
  const auto* item = ItemManager::database()->item(int64_t{_itemID});
  if (!item) return;
  // A boost without a sign of its own shows what he has drunk.
  std::string icon = item->icon();
  for (const auto& entry : item->stats) {
    // The item's entry must be for the very stat that this boost changes. If several match, the
    // last one with an icon wins.
    if (entry.isOf(boostOf(id).stat().get()) && !entry.stat->icon.empty()) icon = entry.stat->icon;
  }
  tinctureIcon->setSprite(icon);
}

void TinctureItem::TinctureTimer(float totalSeconds) {
  const int whole = halfToEven(totalSeconds);
  // From a minute upwards the count is the started minute: 60 seconds show as 2 min, 125 as 3 min,
  // and 59 as 59 sec.
  timer->setText(whole >= 60 ? counted(whole / 60 + 1, "min") : counted(whole, "sec"));
}

void TinctureItem::onFrame() {
  const int left = secondsLeft(id);
  if (left < 1) return hideTile(*this);
  // The text is only built when the whole second has changed. As shownAt_ starts at 0 and left is
  // at least 1 here, the first frame always writes.
  if (left != std::exchange(shownAt_, left)) TinctureTimer(static_cast<float>(left));
}

void XpItem::ShowBooster() {
  // Enabling the tile and CheckXpBooster() both lead here, so the old countdown is stopped first;
  // otherwise two would write to one label.
  counting_.stop();
  counting_ = start(UpdateTimer(chekTime));
}

Routine XpItem::UpdateTimer(float waitTime) {
  for (float left; (left = experienceMinutesLeft()) > 0;) {
    UpdateLabel(left);
    // The last wait is cut to what remains: with half a minute left it is 30 seconds rather than
    // 60, so the tile goes on time.
    co_await seconds(std::min(waitTime, left * 60));
  }
  hideTile(*this);
}

void XpItem::UpdateLabel(float totalTime) {
  // Rounded down, so the last minute reads 0 min. From a day upwards the minutes are dropped: 1500
  // minutes show as one day and one hour.
  const TimeSpan left = TimeSpan::ofMinutes(std::floor(totalTime));
  const std::string hours = counted(left.hours(), "h"), minutes = counted(left.minutes(), "min");
  if (left.days() >= 1) return timer->setText(counted(left.days(), "ds") + " " + hours);
  timer->setText(left.hours() < 1 ? minutes : hours + " " + minutes);
}

void BoosterMenu::onCreate() {
  Instance = this;
  Boost::Began.add(this, [this](Boost::Kind kind) {
    // The order must match the values of Boost::Kind and the numbers that the Up... methods pass,
    // because the kind is used as the index.
    TinctureItem* const tiles[] = {tinctureItem_0,           tinctureItem_1,          invisibleGenomBooster,
                                   healthRegeneratorBooster, speedAcceleratorBooster, unarmedDamageBooster,
                                   energyRecoveryBooster};
    refresh(tiles[kind], kind);
  });
}

void BoosterMenu::CheckBoosters() {
  ShowMenu();
  CheckXpBooster();
  UpDamageColdWeapons();
  UpResistanceDamage();
  UpInvisibleGenom();
  UpHealthRegenerator();
  UpSpeedAccelerator();
  UpUnarmedDamage();
  UpEnergyRecovery();
  Boost::restartAll();
}

void BoosterMenu::CheckXpBooster() {
  // Older games counted its end from the beginning of the survivor's life.
  GameManager& game = *GameManager::Instance;
  // Done once per save: an end at hour 10 of a life that stands at hour 7 becomes three hours from
  // now. The flag is set even if nothing was left, because a second pass would take the new clock
  // time for an age.
  if (PlayerPrefsExtend::GetInt(kCarriedOverKey) == 0) {
    const TimeSpan left = game.ExperienceTime() - GameManager::dateLiveInGame();
    if (left > TimeSpan()) game.SetExperienceTime(trustedLocalNow() + left);
    PlayerPrefsExtend::SetInt(kCarriedOverKey, 1);
  }
  if (!xpBooster || experienceMinutesLeft() <= 0) return;
  xpBooster->object().setActive(true);
  ShowMenu();
  xpBooster->ShowBooster();
}

void BoosterMenu::refresh(TinctureItem* tile, int tinctureID) {
  const int left = secondsLeft(tinctureID);
  // A boost that has run out is not hidden here; its tile sees to that in its own onFrame().
  if (tile && left >= 1) OnTincture(*tile, boostOf(tinctureID).icon, left, tinctureID);
}

void BoosterMenu::OnTincture(TinctureItem& item, int itemID, int time, int tinctureID) {
  // Comes first, because SetIcon() and Parameters() look up the boost by this id.
  item.id = tinctureID;
  item.object().setActive(true);
  item.SetIcon(itemID);
  item.Parameters();
  item.TinctureTimer(static_cast<float>(time));
  ShowMenu();
}

void BoosterMenu::ShowMenu() {
  const auto isShown = [](const Component* tile) { return tile && tile->object().active(); };
  // Inactive tiles are included in the search, so that they are found while the menu itself is
  // off; isShown then sorts out those that are not on.
  object().setActive(isShown(xpBooster) ||
                     std::ranges::any_of(object().findAllBelow<TinctureItem>(Inactive::Include), isShown));
}

void BoosterMenu::SwitchMenu() {
  open = !open;
  if (menuAimator) menuAimator->setFlag("IsOpen", open);
}
