/*
 * Varies how enemies look. RandomEnemyMaterial picks one set of models whenever it is enabled,
 * hides the rest and paints the chosen one. EnemyVisualDecorations chooses seasonal decorations
 * once at the start, and PlayeVisualEffect() later takes them off with an effect.
 */
#include "game/characters/enemies/enemy_looks.h"

#include "engine/content/content.h"
#include "engine/core/calendar.h"
#include "engine/core/run.h"
#include "engine/scenery/particles.h"

REGISTER(RandomEnemyMaterial)
REGISTER(EnemyVisualDecorations)

namespace {

void show(const RandomEnemyMaterial::Set& set, bool shown) {
  for (const auto& data : set.MaterialDatas) {
    for (Visual* visual : data.StaticRenders) visual->object().setActive(shown);
    for (Visual* visual : data.DisabledRenders) visual->object().setActive(shown);
  }
}

void paint(const RandomEnemyMaterial::MaterialData& data) {
  if (data.StaticRenders.empty()) return;
  std::vector<Ref<Material>> materials = data.StaticRenders.front()->materials;
  if (!data.MaterialVarriants.empty()) {
    const auto variant = dice().pick(data.MaterialVarriants).Materials;
    // The list may grow but never shrinks. If the model has three materials and the variant two,
    // the first two are replaced and the third stays.
    materials.resize(std::max(materials.size(), variant.size()));
    std::copy(variant.begin(), variant.end(), materials.begin());
    for (Visual* visual : data.StaticRenders) visual->materials = materials;
  }
  for (Visual* visual : data.DisabledRenders) {
    // Each of these models has an even chance of being worn, in the same materials as the static
    // ones, or hidden.
    if (dice().whole(0, 1) == 0) {
      visual->materials = materials;
    } else {
      visual->object().setActive(false);
    }
  }
}

}  // namespace

void RandomEnemyMaterial::onEnable() {
  if (Sets.empty()) return;
  const Set& chosen = Sets[dice().index(Sets.size())];
  // Every set is hidden before the chosen one is shown. The other way round, a model that two sets
  // share could end up switched off.
  for (const Set& set : Sets) show(set, false);
  show(chosen, true);
  for (const MaterialData& data : chosen.MaterialDatas) paint(data);
}

bool EnemyVisualDecorations::VisualsSettings::isInSeason(const DateTime& now) const {
  // Last year's season may reach into this one.
  for (const int year : {now.year() - 1, now.year()}) {
    // Take a season of 30 days from 20 December. On 5 January this year's start is still ahead,
    // but last year's runs until 19 January, so the date is in season.
    const DateTime first(year, StartsFrom.Month, StartsFrom.Day);
    if (first <= now && now <= first + TimeSpan::ofDays(DurationInDays)) return true;
  }
  return false;
}

void EnemyVisualDecorations::onStart() {
  const DateTime now = localNow();
  for (VisualsSettings& decoration : VisualsSetup) {
    decoration.VisualGO->setActive(false);
    if (dice().part() >= decoration.ChanceToActivate && decoration.isInSeason(now)) putOn(decoration);
  }
}

void EnemyVisualDecorations::putOn(VisualsSettings& decoration) {
  decoration.VisualGO->setActive(true);
  decoration.isActive = true;
  auto* visual = decoration.VisualGO->find<Visual>();
  // The one picked material replaces the model's whole list.
  if (visual && !decoration.MaterialVariants.empty()) visual->materials = {dice().pick(decoration.MaterialVariants)};

  Object* effect = decoration.EffectResourcePath.empty() ? nullptr : loadTemplate(decoration.EffectResourcePath);
  // The effect hangs on the enemy and not on VisualGO, which is switched off just before the
  // effect plays.
  if (effect) decoration.EffectInstance = instantiate(*effect, &object()).find<Particles>();
}

void EnemyVisualDecorations::PlayeVisualEffect() {
  for (VisualsSettings& decoration : VisualsSetup) {
    // Clearing the flag while reading it lets each decoration come off once; later calls pass over
    // it.
    if (!std::exchange(decoration.isActive, false)) continue;
    decoration.VisualGO->setActive(false);
    if (!decoration.EffectInstance) continue;
    decoration.EffectInstance->object().setPosition(decoration.VisualGO->position());
    decoration.EffectInstance->play();
  }
}
