/*
 * Turns the names in a round into objects in the ring. A name made of a kind and a tier is looked
 * up in the catalogue; the enemy that plays the kind is copied, and its health, blows and
 * experience are set for the tier. Other names lead to templates. templateOf and create both rely
 * on contenderCalled, so they agree on which names carry a tier, and GetEnemyData lists names in
 * the same form.
 */
#include "game/events/arena/enemy_catalogue.h"

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/maths/rounding.h"
#include "engine/text/strings.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/special_attack.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/events/arena/arena_configuration.h"

namespace Arena {

namespace {

constexpr const char* kBarrel = "Arena/ExplodingBarrel";
constexpr const char* kCrate = "Box_Shepherd";
// The growth is linear on the lowest tier's blow: 20 becomes 25 at tier 1 and 30 at tier 2.
constexpr float kBlowGrowthPerTier = 0.25f;

// A kind with its health at each tier. A row without any is a single entry, whose `value` says all.
struct CatalogueRow {
  std::string kind;
  std::string value;
  Ref<Object> playedBy;
  float blow = 0;  // a common one, at the lowest tier
  // The position is the tier, so the third number belongs to "_T2".
  std::vector<int> health;

  FIELDS(kind, value, playedBy, blow, health)
};

const ContentTable<std::vector<CatalogueRow>> catalogueRows("arena/catalogue");

// Refers to a row of the table without copying it, so it is meant for use on the spot.
struct Contender {
  const CatalogueRow& row;
  int tier;
};

std::optional<Contender> contenderCalled(const std::string& prefabPath) {
  const std::size_t mark = prefabPath.rfind("_T");
  // The mark must be followed by exactly one character, so tiers end at 9. "Kadavr_Fat_T2" has its
  // mark at 10 and a length of 13, which fits; "_T12" does not and is taken for a template's name.
  if (mark == std::string::npos || mark + 3 != prefabPath.size()) return std::nullopt;
  const int tier = prefabPath.back() - '0';
  for (const CatalogueRow& row : catalogueRows()) {
    // The bounds also turn down a last character that is no digit, such as 'x', which comes out as
    // 72.
    if (row.kind == prefabPath.substr(0, mark) && tier >= 0 && tier < std::ssize(row.health))
      return Contender{row, tier};
  }
  return std::nullopt;
}

// He is worth as much more experience as he takes more blows, and his heavy blow grows with the common ones.
void giveNumbers(EnemyCharacterController& enemy, const Contender& contender) {
  const Object& usual = *contender.row.playedBy;
  // The usual numbers are read from the template, because those of the copy are overwritten step
  // by step below.
  const auto& written = *usual.find<EnemyCharacterController>();
  const int health = contender.row.health[contender.tier];
  const float blow = contender.row.blow * (1 + kBlowGrowthPerTier * static_cast<float>(contender.tier));
  // With 100 health and 10 experience as usual, a tier with 250 health is worth 25.
  enemy.Experience = enemy.Experience * health / written.StartHealth;
  enemy.HitDamage = halfToEven(blow);
  if (auto* heavy = enemy.object().find<SlamAttack>()) {
    const auto usualWeight = static_cast<float>(usual.find<SlamAttack>()->SlamDamage);
    // Scaled by the common blow before rounding: a slam of 40 beside a usual blow of 20 becomes 60
    // when the blow is 30.
    heavy->SlamDamage = halfToEven(usualWeight * blow / static_cast<float>(written.HitDamage));
  }
  enemy.StartHealth = health;
  enemy.SetStartHealth();
}

}  // namespace

std::vector<std::pair<std::string, std::string>> EnemiesData::GetEnemyData() {
  std::vector<std::pair<std::string, std::string>> choices;
  for (const CatalogueRow& row : catalogueRows()) {
    if (row.health.empty()) choices.emplace_back(row.kind, row.value);
    for (std::size_t tier = 0; tier < row.health.size(); ++tier) {
      // The first text is the label and the second the name to store: health of 100 and 150 gives
      // "Kind/T1 (150)" with "Kind_T1", which contenderCalled can read back.
      choices.emplace_back(fmt::format("{}/T{} ({})", row.kind, tier, row.health[tier]),
                           fmt::format("{}_T{}", row.kind, tier));
    }
  }
  return choices;
}

Catalogue::Route Catalogue::routeOf(const std::string& prefabPath) {
  // Turrets and crates are known by a part of their name, while the barrel must match in full. All
  // else counts as an enemy, even a name that stands for nothing.
  if (contains(prefabPath, "Turret") || contains(prefabPath, kCrate)) return Route::Lift;
  return prefabPath == kBarrel ? Route::Barrel : Route::Enemy;
}

Object* Catalogue::templateOf(const std::string& prefabPath) {
  if (const auto contender = contenderCalled(prefabPath)) return contender->row.playedBy;
  // A name with a slash is taken as a whole path; a bare one is looked up below "Arena/".
  return loadTemplate(contains(prefabPath, "/") ? prefabPath : "Arena/" + prefabPath);
}

Object* Catalogue::create(const std::string& prefabPath, const Object& at, Object* parent) {
  Object* stored = templateOf(prefabPath);
  if (!stored) return nullptr;
  Object& made = instantiate(*stored, at.position(), at.rotation(), parent);
  // Asked again because templateOf returns the object without its tier. Whatever plays a kind must
  // have an EnemyCharacterController, which is used unchecked.
  if (const auto contender = contenderCalled(prefabPath))
    giveNumbers(*made.find<EnemyCharacterController>(), *contender);
  return &made;
}

void Catalogue::discard(Object& made) {
  // The saved state goes first, while the component that removes it still exists.
  if (auto* saving = made.find<LocationSavingObject>()) saving->RemoveSavedState();
  destroyNow(&made);
}

}  // namespace Arena
