/*
 * Carries the state of enemies, noise meters, shortcuts and roofs between their components and the
 * texts of a save. Each write puts values under fixed keys; its read looks for the same keys and
 * leaves the component as it is where one is missing. If the object lacks the component, both
 * return at once. SelfSavingLoader packs such values into one text of a record, through which the
 * shortcut and the roof reach the location.
 */
#include "game/locations/save/saver_loaders.h"

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/widgets/controls/control.h"
#include "game/characters/base_character_controller.h"
#include "game/characters/base_movement_controller.h"
#include "game/core/place_saving/saved_record.h"
#include "game/events/houses/noise_controller.h"
#include "game/locations/scripts/roofs.h"
#include "game/ui/hud/status.h"
#include "game/world/scripts/passages.h"

REGISTER(SaverLoaderZombie)
REGISTER(SaverLoaderNoise)
REGISTER(SelfSavingLoader)
REGISTER(SaverLoaderShortCut)
REGISTER(SaverLoaderSimpleRoof)

using Noise::NoiseController;

namespace {

constexpr float kLoudest = 100;
constexpr int kNoNumber = -1;

// Both write and read walk this table, so a number added here is saved and restored alike.
// Existing saves hold these keys, and a renamed one would not be found there.
constexpr std::pair<const char*, int NoiseController::*> kNumbersOfNoise[] = {
    {"maxNoiseLevel", &NoiseController::maxNoiseLevel},
    {"timeClearNoiseLevel", &NoiseController::timeClearNoiseLevel},
    {"noiseLevel", &NoiseController::noiseLevel},
    {"activatedWaves", &NoiseController::activatedWaves},
    {"configurationWave", &NoiseController::configurationWave}};

}  // namespace

struct Values_LocationDataSO : PlacedLocationDataSO {
  std::string SavedDataJson;

  FIELDS(SavedDataJson)
  REQUIRED(SavedDataJson)
};

void SaverLoaderZombie::write(Values& values) const {
  const auto* body = object().find<BaseCharacterController>();
  if (!body) return;
  values["HP"] = toText(body->Health);
  if (saveCurrentPosoion) writePlace(values, "CurrPosstion", object().position());
  if (!saveCurrentPosoion) writePlace(values, "StartPosstion", body->StartPosition);
  values["TakenDamageFromHit"] = toText(body->TakenDamageFromHit);
  if (const auto* legs = object().find<BaseMovementController>()) values["SearchRange"] = toText(legs->SearchRange);
}

void SaverLoaderZombie::read(const Values& values) {
  auto* body = object().find<BaseCharacterController>();
  if (!body) return;
  if (const auto health = valueAt<int>(values, "HP")) body->SetHealth(std::max(*health, 0));
  // Takes the stored start, else the stored position, else what the body has. With
  // saveCurrentPosoion the save holds the position alone, so the place where it stood becomes its
  // new start.
  body->StartPosition =
      placeAt(values, "StartPosstion").value_or(placeAt(values, "CurrPosstion").value_or(body->StartPosition));
  body->TakenDamageFromHit = valueAt<int>(values, "TakenDamageFromHit").value_or(body->TakenDamageFromHit);
  if (auto* legs = object().find<BaseMovementController>()) {
    legs->SearchRange = valueAt<float>(values, "SearchRange").value_or(legs->SearchRange);
  }
  // The turn is about the upright axis and comes on top of the present rotation; the direction
  // itself is not saved.
  object().setRotation(Rotation::about(kUp, dice().between(0, 360)) * object().rotation());
}

void SaverLoaderNoise::write(Values& values) const {
  const auto* meter = object().find<NoiseController>();
  if (!meter) return;
  for (const auto& [key, number] : kNumbersOfNoise) values[key] = toText(meter->*number);
}

void SaverLoaderNoise::read(const Values& values) {
  auto* meter = object().find<NoiseController>();
  if (!meter) return;
  for (const auto& [key, number] : kNumbersOfNoise) meter->*number = valueAt<int>(values, key).value_or(meter->*number);
  if (values.contains("noiseLevel")) start(showNoise(meter->noiseLevel));
}

// Waits frame by frame for the status display, which may appear after the values are read. A level
// of 50 sets the bar to 0.5.
Routine SaverLoaderNoise::showNoise(int level) {
  while (!Status::Instance) co_await nextFrame();
  if (Status::Instance->NoiseBar) Status::Instance->NoiseBar->setValue(static_cast<float>(level) / kLoudest);
}

void SaverLoaderShortCut::write(Values& values) const {
  const auto* shortCut = object().find<ShortCut_TaunCity>();
  if (!shortCut) return;
  values["ShortCutID"] = toText(shortCut->ShortCutID);
  values["ShortCutState"] = toText(shortCut->IsOpen());
}

void SaverLoaderShortCut::read(const Values& values) {
  auto* shortCut = object().find<ShortCut_TaunCity>();
  if (!shortCut) return;
  const int id = valueAt<int>(values, "ShortCutID").value_or(kNoNumber);
  logInfo("Start_{}", id);
  // The number is set before ShortCutInit runs, and the stored state is applied after it.
  if (id != kNoNumber) {
    shortCut->ShortCutID = id;
    shortCut->ShortCutInit();
  }
  if (const auto isOpen = valueAt<bool>(values, "ShortCutState")) shortCut->SetIsOpen(*isOpen);
}

void SaverLoaderSimpleRoof::write(Values& values) const {
  const auto* roof = object().find<TaunCity_RoofHide>();
  if (!roof) return;
  values["RoofID"] = toText(roof->RoofID);
  values["RoofState"] = toText(roof->IsOpen);
}

void SaverLoaderSimpleRoof::read(const Values& values) {
  auto* roof = object().find<TaunCity_RoofHide>();
  if (!roof) return;
  const int id = valueAt<int>(values, "RoofID").value_or(kNoNumber);
  logInfo("Start_{}", id);
  // The roof is looked up by number in the controller; without a controller it keeps the Roof it
  // has.
  if (id != kNoNumber && SimpleRoofController::Instance) {
    roof->Roof = SimpleRoofController::Instance->GetRoofByID(id);
    roof->RoofID = id;
  }
  // A stored false does nothing here, while SaverLoaderShortCut passes false on as well.
  if (valueAt<bool>(values, "RoofState").value_or(false)) roof->HideRoof();
}

void SelfSavingLoader::write(Values_LocationDataSO& record) const {
  record.SavedDataJson = SavedDataJson();
}

void SelfSavingLoader::read(const Values_LocationDataSO& record) {
  LoadData(record.SavedDataJson);
}
