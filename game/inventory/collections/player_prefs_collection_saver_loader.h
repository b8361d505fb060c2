#pragma once

#include <functional>

#include "engine/core/component.h"
#include "game/core/names/short_names.h"
#include "game/core/saving/save_item.h"

namespace Framework::Inventory {

struct ItemContainerSerializationModel {
  std::vector<SaveItem> items;

  FIELDS(items)
  REQUIRED(items)
};

// Keeps a collection that is no part of the survivor's things, under the name of the collection.
class PlayerPrefsCollectionSaverLoader : public Component {
 public:
  bool loadOnStart = true;
  bool loadOnLevelLoad = false;
  bool saveOnApplicationQuit = true;
  bool saveOnApplicationPause = false;
  bool loadOnApplicationResume = false;
  int waitFramesBeforeLoading = 0;

  void Save();
  void Load();
  // Hands over the stored text, if there is one.
  virtual void LoadItems(const std::function<void(const std::string&)>& callback);

  void onStart() override;
  void onPause(bool paused) override;

  FIELDS(loadOnStart, loadOnLevelLoad, saveOnApplicationQuit, saveOnApplicationPause, loadOnApplicationResume,
         waitFramesBeforeLoading)

 private:
  ItemCollectionBase* collection() const;
  std::string key() const;
  Routine loadLater();
  void Restore(const std::vector<SaveItem>& items);

  bool isLoaded_ = false;  // before that, nothing is written over what is stored
};

}  // namespace Framework::Inventory

namespace Corvane::Inventory {

// The same under the name by which the survivor's own collections carry it.
class CharacterSaverLoader : public Framework::Inventory::PlayerPrefsCollectionSaverLoader {};

}  // namespace Corvane::Inventory
