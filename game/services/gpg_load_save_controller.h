#pragma once

#include <optional>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/services/data_player_perfs.h"

namespace SaveToCloud {

ENUM(LoadingStatus, none, Ok, Error)
ENUM(AuthenticateStatus, none, singIn, singOut)
ENUM(SavingStatus, none, InProcessing, Ok, Error)

// Keeps copies of the saved game with the platform's game service, in two slots: the second one is there in case the
// first was cut off. Whoever waits for an answer looks at the status once a frame.
class GPG_LoadSaveController : public Component {
 public:
  static GPG_LoadSaveController& Instance();  // made on first use, and kept for the run

  void SingIn2();
  AuthenticateStatus singStatus = AuthenticateStatus::none;
  bool Authenticated() const;

  void Load();
  LoadingStatus loadingStatus = LoadingStatus::none;
  std::optional<DataPlayerPerfs> LocalData;  // what was loaded; none if nothing is saved there

  void Save(const DataPlayerPerfs& state);
  SavingStatus GetSavingStatus() const;

  void onCreate() override;
  void onFrame() override;

 private:
  void loadSlot(std::size_t slot, bool hadTrouble);
  Routine noteThatTheGameRuns();

  static inline PerRun<Ref<GPG_LoadSaveController>> instance_;

  int openSaves_ = 0;
  bool saveFailed_ = false;
  bool hasSaved_ = false;
};

}  // namespace SaveToCloud
