/*
 * Stores hostile survivors, living and dead, as text values under fixed keys. For the living it
 * keeps health, starting place and the draws, from which dressing makes the same look again. For
 * the dead it keeps the body variant and the IDs of the clothes, and reading builds the body from
 * them directly.
 */
#include "game/characters/people/survivor_savers.h"

#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "game/characters/people/outfit.h"
#include "game/characters/people/survivor_character_controller.h"
#include "game/characters/ragdoll_die.h"
#include "game/inventory/items/inventory_item_base.h"

REGISTER(SaverLoaderSurvivor)
REGISTER(SaverLoaderSurvivorDeathAppearance)

namespace {

using Survivor = SurvivorCharacterController;
using Corpse = SaverLoaderSurvivorDeathAppearance;

// Writing and reading both go through this table, so a key can't differ between them. Renaming one
// loses that value in existing saves.
constexpr std::pair<const char*, int Survivor::*> kDraws[] = {
    {"RandomHeadNum", &Survivor::randomHeadNum},     {"RandomBodyNum", &Survivor::randomBodyNum},
    {"RandomLegsNum", &Survivor::randomLegsNum},     {"RandomBootsNum", &Survivor::randomBootsNum},
    {"RandomWeaponNum", &Survivor::randomWeaponNum}, {"RandomAppearanceNum", &Survivor::randomAppearanceNum}};

struct Garment {
  const char* key;
  uint32_t Survivor::*ofLiving;
  uint32_t Corpse::*ofDead;
};
// Pairs the same garment on the living survivor and on the corpse, so that write can take it from
// either.
constexpr Garment kGarments[] = {{"HeadID", &Survivor::HeadID, &Corpse::HeadID},
                                 {"BodyID", &Survivor::BodyID, &Corpse::BodyID},
                                 {"LegsID", &Survivor::LegsID, &Corpse::LegsID},
                                 {"BootsID", &Survivor::BootsID, &Corpse::BootsID}};

}  // namespace

void SaverLoaderSurvivor::write(Values& values) const {
  const auto* survivor = object().find<Survivor>();
  if (!survivor) return;
  values["HP"] = toText(survivor->Health);
  // The spelling of this key is part of the saved data and must match the one in read.
  writePlace(values, "StartPosstion", survivor->StartPosition);
  for (const auto& [key, draw] : kDraws) values[key] = toText(survivor->*draw);
}

void SaverLoaderSurvivor::read(const Values& values) {
  auto* survivor = object().find<Survivor>();
  if (!survivor) return;
  if (const auto health = valueAt<int>(values, "HP")) survivor->SetHealth(*health);
  const auto start = placeAt(values, "StartPosstion");
  // The draws are written together with the place, so without it they are skipped as well. Health
  // has been set by then.
  if (!start) return;
  survivor->StartPosition = *start;
  // A missing draw keeps its present value. These numbers only matter to a survivor who hasn't
  // been dressed yet.
  for (const auto& [key, draw] : kDraws) survivor->*draw = valueAt<int>(values, key).value_or(survivor->*draw);
}

void Corpse::write(Values& values) const {
  // With a survivor at hand his values count; otherwise those that read put here are passed on, so
  // a corpse can be saved again and again.
  for (const Garment& garment : kGarments)
    values[garment.key] = toText(SCC ? SCC.get()->*garment.ofLiving : this->*garment.ofDead);
  values["Appearance"] = toText(SCC ? SCC->randomAppearanceNum : AppearanceNum);
}

void Corpse::read(const Values& values) {
  const auto variant = valueAt<int>(values, "Appearance");
  // Nothing is built if there is a survivor, who brings his own body, or if the variant isn't in
  // the list.
  if (SCC || !variant || *variant < 0 || *variant >= std::ssize(SurvivorVariant)) return;
  AppearanceNum = *variant;
  Object& body = instantiate(*SurvivorVariant[AppearanceNum], &object());
  // A loader that the ragdoll already has is left in place.
  if (auto* ragdoll = object().findAbove<RagdollDie>(); ragdoll && !ragdoll->loader)
    ragdoll->loader = body.find<RagdollLoader>();

  for (const Garment& garment : kGarments) {
    // The ID is also kept in the field, for the next write. An ID of 0 stands for nothing worn,
    // and one that the database doesn't know is passed over.
    const uint32_t id = this->*garment.ofDead = valueAt<uint32_t>(values, garment.key).value_or(0);
    const auto* item = id == 0 ? nullptr : ItemManager::database()->item(static_cast<int>(id));
    if (item) putOn(*body.find<Model>(), *item);
  }
}
