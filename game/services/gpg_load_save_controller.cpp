/*
 * Writes the saved game as text to two slots of the platform's saved-games service, reads it back,
 * and notes the time while a game runs. `Load` and `Save` only begin the work; callbacks finish it
 * and set the state that callers poll. The player must be signed in first: otherwise `Load` ends
 * in an error and `Save` does nothing.
 */
#include "game/services/gpg_load_save_controller.h"

#include <array>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/platform/services.h"
#include "game/core/game_manager.h"

REGISTER(SaveToCloud::GPG_LoadSaveController)

namespace {

constexpr std::array kSlots{"Main", "Added"};
constexpr double kSecondsBetweenNotes = 3;

}  // namespace

namespace SaveToCloud {

GPG_LoadSaveController& GPG_LoadSaveController::Instance() {
  if (!instance_) {
    Object& object = createObject("GPG_LoadSaveController");
    // The callbacks below hold `this`, so the object has to outlive a change of scene.
    keepAcrossScenes(object);
    instance_ = &object.add<GPG_LoadSaveController>();
  }
  return *instance_;
}

void GPG_LoadSaveController::onCreate() {
  start(noteThatTheGameRuns());
}

// So a game that was killed counts as saved until then. It begins once a game runs: until the player has chosen between
// device and cloud, the time of the last save must stay as it was.
Routine GPG_LoadSaveController::noteThatTheGameRuns() {
  for (;;) {
    if (GameManager::Instance) GameManager::SetTimeLastSaveOnDevice(GameManager::CurrentDate());
    co_await seconds(kSecondsBetweenNotes);
  }
}

void GPG_LoadSaveController::SingIn2() {
  singStatus = AuthenticateStatus::none;
  services().savedGames->signIn();
}

bool GPG_LoadSaveController::Authenticated() const {
  return services().savedGames->status() == SavedGames::Status::SignedIn;
}

void GPG_LoadSaveController::onFrame() {
  const auto status = services().savedGames->status();
  // Any other status changes nothing, so the `none` set by `SingIn2` stands until there is an
  // answer.
  if (status == SavedGames::Status::SignedIn) singStatus = AuthenticateStatus::singIn;
  if (status == SavedGames::Status::SignedOut) singStatus = AuthenticateStatus::singOut;
}

void GPG_LoadSaveController::Load() {
  loadingStatus = LoadingStatus::none;
  LocalData.reset();
  if (Authenticated()) return loadSlot(0, false);
  loadingStatus = LoadingStatus::Error;
  logInfo("User is not Authenticated");
}

// The next slot is asked when this one has nothing that can be read.
void GPG_LoadSaveController::loadSlot(std::size_t slot, bool hadTrouble) {
  const auto take = [this, slot, hadTrouble](const CloudGame& saved) {
    if (saved.text) LocalData = DataPlayerPerfs::CreateFromXML(*saved.text);
    // An empty slot is no trouble, but an unreadable one is, and it is remembered. Broken then
    // empty gives `Error`, broken then good gives `Ok`, and two empty slots give `Ok` without
    // `LocalData`.
    const bool failed = !LocalData && (hadTrouble || saved.failed || saved.text);
    if (!LocalData && slot + 1 < kSlots.size()) return loadSlot(slot + 1, failed);
    loadingStatus = failed ? LoadingStatus::Error : LoadingStatus::Ok;
  };
  services().savedGames->load(kSlots[slot], take);
}

void GPG_LoadSaveController::Save(const DataPlayerPerfs& state) {
  if (!Authenticated()) return;
  // A save begun while others are open keeps their failure.
  if (openSaves_ == 0) saveFailed_ = false;
  hasSaved_ = true;
  const std::string text = state.SerializeToXML();
  for (const char* slot : kSlots) {
    // Counted before the call, so that an answer given at once still finds its save in the count.
    ++openSaves_;
    services().savedGames->save(slot, text, [this](bool saved) {
      --openSaves_;
      if (!saved) saveFailed_ = true;
    });
  }
}

SavingStatus GPG_LoadSaveController::GetSavingStatus() const {
  if (openSaves_ > 0) return SavingStatus::InProcessing;
  if (!hasSaved_) return SavingStatus::none;
  // One failed slot is enough for `Error`, even if the other was written.
  return saveFailed_ ? SavingStatus::Error : SavingStatus::Ok;
}

}  // namespace SaveToCloud
