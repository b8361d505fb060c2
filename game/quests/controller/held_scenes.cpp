// Scenes whose saves outlast the survivor's journeys, because a quest still needs them as they are.

#include "engine/text/strings.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/xml_helper.h"
#include "game/locations/location_manager.h"
#include "game/quests/controller/quests_controller.h"
#include "quest_runtime/journal.h"

// As it is stored; the record's name is that of the document.
struct Data_DictionaryOfSceneNameListOfString {
  // The two lists belong together by position: values[2] names the quests that hold the scene in
  // keys[2].
  std::vector<SceneName> keys;
  std::vector<std::vector<std::string>> values;

  FIELDS(keys, values)
};

namespace {

using HeldScenes = QuestsController::HeldScenes;
using Document = Data_DictionaryOfSceneNameListOfString;

// Stored records are found by this exact text, so it has to stay as it is.
constexpr const char* kKey = "BlockedSaveSeneQuestList";

PerRun<HeldScenes> BlockedSaveSeneQuestList;

HeldScenes readDocument(const std::string& text) {
  // A document may still bear the name with Array in it. It is given the name of the struct before
  // it is read, since the contents are the same.
  const auto document = XMLHelper::Deserialize<Document>(
      replaced(text, "Data_DictionaryOfSceneNameArrayOfString", "Data_DictionaryOfSceneNameListOfString"));
  // With lists of different length nobody could tell which quests belong to which scene, so the
  // whole record is refused instead of read in part.
  if (document.keys.size() != document.values.size()) throw RecordError("its two lists differ in length");
  HeldScenes held;
  for (std::size_t place = 0; place < document.keys.size(); ++place)
    held[document.keys[place]] = document.values[place];
  return held;
}

// The whole map is written each time, so whoever changes it calls this once at the end and not for
// each scene.
void save() {
  Document document;
  for (const auto& [scene, holders] : BlockedSaveSeneQuestList) {
    document.keys.push_back(scene);
    document.values.push_back(holders);
  }
  PlayerPrefsExtend::SetString(kKey, XMLHelper::Serialize(document));
}

// Nobody knows any more who holds what, so every quest that runs holds every scene that is kept.
HeldScenes cautiousGuess() {
  // With quests A and B running and three scenes kept, each of the three is held by both A and B.
  // That may keep a scene longer than needed, but gives none up too early. Without a journal the
  // scenes have no holders.
  std::vector<std::string> running;
  if (const auto* journal = playerJournal()) {
    for (const QuestRuntime::Quest* quest : journal->quests()) {
      if (quest->state() == QuestRuntime::QuestState::Active) running.push_back(quest->id);
    }
  }
  HeldScenes held;
  for (const SceneName scene : LocationManager::LoadUnclearedScenes()) held[scene] = running;
  return held;
}

}  // namespace

// This is the map itself, not a copy. A change made through it is stored only when one of the
// methods here saves the next time.
HeldScenes& QuestsController::GetBlockedSaveSeneQuestList() {
  return BlockedSaveSeneQuestList;
}

void QuestsController::LoadBlockedSaveSeneQuestList() {
  if (!PlayerPrefsExtend::HasKey(kKey)) return;
  const auto stored = readRecord<std::optional<HeldScenes>>(kKey, std::nullopt, readDocument);
  BlockedSaveSeneQuestList = stored ? *stored : cautiousGuess();
  // An empty result means that the record could not be read. The guess is stored at once, so the
  // next start finds a record it can read.
  if (!stored) save();
}

void QuestsController::AddSceneQuestListToBlockSave(const std::string& questID, const std::vector<SceneName>& scenes) {
  for (const SceneName scene : scenes) {
    std::vector<std::string>& holders = BlockedSaveSeneQuestList[scene];
    // A quest stands only once among the holders of a scene, however often it is added.
    if (std::ranges::count(holders, questID) == 0) holders.push_back(questID);
    LocationManager::SetSceneUnCleared(scene);
  }
  save();
}

void QuestsController::RemoveSceneQuestListFromBlockSave(const std::string& questID) {
  // The scenes to be freed are gathered first, because erasing from the map inside the loop over
  // it would break the loop.
  std::vector<SceneName> freed;
  for (auto& [scene, holders] : BlockedSaveSeneQuestList) {
    std::erase(holders, questID);
    // A scene held by A and B stays when A lets go and is freed when B does. One that never had a
    // holder, as after a guess without a journal, is freed here too.
    if (holders.empty()) freed.push_back(scene);
  }
  for (const SceneName scene : freed) {
    BlockedSaveSeneQuestList.erase(scene);
    LocationManager::SetSceneCleared(scene);
  }
  save();
}

void QuestsController::CheckSceneQuestListFromBlockSave() {
  // When nothing is held, no scene has a reason to be kept, so all the marks go at once.
  if (BlockedSaveSeneQuestList.empty()) return LocationManager::RemoveAllSceneUnCleared();
  // The loop runs over a copy, since letting go of a quest changes the holders and may erase
  // scenes. A finished quest that held several scenes is met again in the copy; the second time
  // there is nothing left to remove.
  for (const auto& [scene, holders] : HeldScenes(BlockedSaveSeneQuestList)) {
    for (const std::string& id : holders) {
      if (!isQuestActive(id)) RemoveSceneQuestListFromBlockSave(id);
    }
  }
}
