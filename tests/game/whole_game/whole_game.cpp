#include "tests/game/whole_game/whole_game.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "engine/text/numbers.h"
#include "game/characters/hero/captivity.h"
#include "game/core/game_clock.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/saved_game.h"
#include "game/events/theft/loot_collection.h"
#include "game/npcs/trays.h"
#include "game/store/store_saver.h"
#include "quest_runtime/library.h"
#include "tests/long_run.h"

namespace {

using QuestRuntime::QuestState;

// Nothing in these games gives or takes them, so there have to be as many as the test has given: wherever he has put
// them, and whenever the game is killed. Benches turn mugs into teapots and dolls, one for one.
constexpr ItemName kOnlyOne = ItemName::Trash_Doll;  // a quest gives it once, so that nothing at all may take it
constexpr ItemName kKeepsakes[] = {ItemName::Trash_Mug, ItemName::Trash_Teapot, kOnlyOne, ItemName::Clothes_JasonsMask,
                                   ItemName::Weapons_JasonsMachete};
constexpr std::span<const ItemName> kOnlyOnes{&kOnlyOne, 1};
constexpr const char* kBooks = "KeepsakesGiven";  // saved with the game, and so of the same moment
constexpr int kGifts = 8, kMugsOfGift = 7;
constexpr int kSecondsBetweenAudits = 120;  // at most

// The words and numbers of a record, whichever way it is written.
std::vector<std::string_view> wordsOf(std::string_view text) {
  std::vector<std::string_view> words;
  const auto isLetter = [](unsigned char letter) { return std::isalnum(letter); };
  for (auto from = text.begin(); (from = std::find_if(from, text.end(), isLetter)) != text.end();) {
    const auto end = std::find_if_not(from, text.end(), isLetter);
    if (std::string_view(from, end) != "quot") words.emplace_back(from, end);
    from = end;
  }
  return words;
}

// What the captors of the story keep. What is saved of their box with the cave doesn't count.
constexpr const char* kCaptorsLists[] = {"CN2_NamelessCaveCollection", "BH_HospitalCollection"};
constexpr const char* kCaptorsBox = "story/observers/LostProperty";

std::string withoutCaptorsBox(std::string record) {
  constexpr std::string_view kBegin = "<string>", kEnd = "</string>";
  for (std::size_t at; (at = record.find(kCaptorsBox)) != record.npos;) {
    const std::size_t begin = std::min(record.rfind(kBegin, at), at);
    record.erase(begin, record.find(kEnd, at) - begin);
  }
  return record;
}

int keepsakesOf(const LootCollection& loot, std::span<const ItemName> kinds = kKeepsakes) {
  int count = 0;
  for (const auto& item : loot.stolenItems) {
    if (std::ranges::count(kinds, static_cast<ItemName>(item.ID))) count += static_cast<int>(item.amount);
  }
  return count;
}

int keepsakesIn(std::string_view record, std::span<const ItemName> kinds = kKeepsakes) {
  const auto words = wordsOf(record);
  int count = 0;
  for (std::size_t at = 0; at + 1 < words.size(); ++at) {
    if (words[at] != "ID" && words[at] != "id" && words[at] != "idItem") continue;
    if (std::ranges::count(kinds, static_cast<ItemName>(fromText<int>(words[at + 1]).value_or(0))) == 0) continue;
    for (std::size_t next = at + 2; next < at + 5 && next + 1 < words.size(); ++next) {
      if (words[next] == "amount" || words[next] == "count") count += fromText<int>(words[next + 1]).value_or(0);
    }
  }
  return count;
}

// His bags lie for 20 minutes, which go by in a long game, too: this one may be gone when the books are next kept.
bool holdsOldBag(std::string_view record) {
  constexpr std::string_view kEnd = "timeExpired";
  for (std::size_t at = 0; (at = record.find(kEnd, at)) != record.npos; at += kEnd.size()) {
    const std::size_t number = record.find_first_of("0123456789", at);
    const std::size_t end = std::min(record.find_first_not_of("0123456789", number), record.size());
    if (number != record.npos &&
        fromText<int>(record.substr(number, end - number)).value_or(0) <= currentDate() + kSecondsBetweenAudits)
      return true;
  }
  return false;
}

void book(int keepsakes) {
  storedSettings().setInt(kBooks, storedSettings().getInt(kBooks) + keepsakes);
}

}  // namespace

WholeGame::WholeGame(int level) {
  keepKeepsakesOutOfTheWorld();
  std::string benches = *ContentFiles::ofTheGame()->read("blueprints/benches.json");
  for (const auto& [recipe, product] :
       {std::pair{"\"Food_CookedMeat\"", "Teapot"}, {"\"Resources_WoodPlank\"", "Doll"}}) {
    benches.insert(
        benches.find(recipe),
        fmt::format(R"("Trash_{}": {{ "needs": {{ "Trash_Mug": 1 }}, "craftingTimeDuration": 4 }},)", product));
  }
  content("blueprints/benches.json", benches);
  std::string finds = *ContentFiles::ofTheGame()->read("items/finds.json");
  const std::size_t begin = finds.find('{', finds.find("\"Trash_Doll\"")) + 1;
  content("items/finds.json", finds.insert(begin, R"("isUniqueQuestItem": true,)"));
  for (int gift = 0; gift < kGifts; ++gift) {
    content(fmt::format("quests/Gift{}.json", gift),
            R"({ "nodes": [{ "id": "Wait", "conditions": [{ "Manual": {} }], "ends": "successful" }],
                 "actions": { "successful": [{ "Item": { "item": "Trash_Mug", "amount": )" +
                toText(kMugsOfGift) + " } }] } }");
  }
  beginNewGame(numberFrom("ASHMOOR_SEED", 0) * 100 + GetParam() + 1, level);
}

// Whoever would drop, sell or want one has to do with other trash.
void WholeGame::keepKeepsakesOutOfTheWorld() {
  const auto files = ContentFiles::ofTheGame();
  for (const std::string& file : files->all()) {
    const bool isAboutItems = file.starts_with("items/") || file.starts_with("theme/") || file.starts_with("looks/");
    if (!file.ends_with(".json") || isAboutItems) continue;
    std::string text = *files->read(file);
    for (const ItemName kind : kKeepsakes) {
      const std::string name = '"' + textOf(kind) + '"';
      for (std::size_t at; (at = text.find(name)) != text.npos; content(file, text))
        text.replace(at, name.size(), R"("Trash_Candlestick")");
    }
  }
}

void WholeGame::play(int deeds) {
  for (; deeds > 0 && faults.empty(); --deeds) {
    doSomething();
    if (chance.happens(0.04f)) getKeepsakes();
    if (chance.happens(0.1f)) audit();
    if (chance.happens(0.01f)) findWayOut();
    if (chance.happens(0.008f)) endGame();
  }
}

void WholeGame::getKeepsakes() {
  if (!isInPlace()) return;
  const std::string gift = fmt::format("Gift{}", chance.below(0, kGifts));
  if (chance.happens(0.3f)) return receive(kKeepsakes[chance.index(std::size(kKeepsakes))], 1);
  if (chance.happens(0.6f) || journal().quest(gift)) return receive(ItemName::Trash_Mug, chance.whole(1, 5));
  journal().add(QuestRuntime::findQuest(gift))->setState(QuestState::Active);
}

bool WholeGame::isDear(ItemName kind) const {
  return std::ranges::count(kKeepsakes, kind) > 0;
}

void WholeGame::onReceived(ItemName kind, int amount) {
  if (isDear(kind)) book(amount);
}

bool WholeGame::mayBeRenewed(const std::string& key) {
  return key.starts_with("LocationSave_") && key != "LocationSave_Home";
}

void WholeGame::audit() {
  if (run().isQuitting() || !keepsBooks) return;
  SavedGame::writeMemory();
  std::map<std::string, int> found;
  int onlyOnes = 0;
  int missing = storedSettings().getInt(kBooks);
  for (const QuestRuntime::Quest* quest : journal().quests()) {
    if (quest->id.starts_with("Gift") && quest->state() == QuestState::Successful) missing += kMugsOfGift;
  }
  // Captors keep a list of what they take. Once he is in their prison, it lies in their box.
  const std::string_view captorsList = Stored::kLootTakenInPrison.key;
  const bool isInTheirBox = keepsakesIn(storedSettings().getText("LocationSave_Prison")) > 0;
  for (const std::string& key : storedSettings().keysOf<std::string>()) {
    if (key == captorsList && isInTheirBox) continue;
    if (key.starts_with("CraftingEffect_")) continue;  // only what a bench looks like
    const std::string record = withoutCaptorsBox(storedSettings().getText(key));
    const int count = keepsakesIn(record);
    if (count > 0) missing -= found[key] = count;
    onlyOnes += keepsakesIn(record, kOnlyOnes);
  }
  for (const char* list : kCaptorsLists) {
    const LootCollection loot = LootCollection::Load(list);
    const int count = keepsakesOf(loot);
    if (count > 0) missing -= found[list] = count;
    onlyOnes += keepsakesOf(loot, kOnlyOnes);
  }
  if (onlyOnes < onlyOnes_)
    fault(fmt::format("{} of his {} only ones are left: {} has become {}", onlyOnes, onlyOnes_, lastFound_, found));
  onlyOnes_ = onlyOnes;

  // He may throw things away, and guards help themselves, to each lot once; and what he leaves in the wild does not
  // wait for ever.
  int mayBeMissing = std::exchange(givenAway, 0);
  for (const auto& [key, count] : lastFound_) {
    const bool isRenewed = mayBeRenewed(key) && !found.contains(key);
    const bool isUnsearched = key == captorsList && !wasSearched_;
    if (leftLongAgo_.contains(key) || isRenewed || isUnsearched) mayBeMissing += count;
  }
  wasSearched_ = storedSettings().getText(captorsList).find("\"isChecked\":true") != std::string::npos;
  if (missing < 0 || missing > mayBeMissing)
    fault(fmt::format("{} keepsakes are missing: {} has become {}", missing, lastFound_, found));
  if (found != lastFound_) note(fmt::format("has {}, {} missing", found, missing));
  book(-missing);
  lostSinceStart_ += std::max(missing, 0);
  std::erase_if(leftLongAgo_, [&](const std::string& key) { return !found.contains(key); });
  lastFound_ = found;
  for (const auto& [key, count] : found) {
    if (key.starts_with("LocationSaveNonRemove") && holdsOldBag(storedSettings().getText(key)))
      leftLongAgo_.insert(key);
  }
}

void WholeGame::beforeTimePasses() {
  audit();
  for (const auto& [key, count] : lastFound_) {
    if (key.starts_with("LocationSaveNonRemove")) leftLongAgo_.insert(key);
  }
}

std::string WholeGame::belongings() {
  std::map<uint32_t, int> amounts;
  for (const auto& items : {Inventory::GetItemInventory(), Inventory::GetAllCurrentEquippableItemsInventory()}) {
    for (const Item* item : items) {
      if (item) amounts[item->ID()] += static_cast<int>(item->currentStackSize);
    }
  }
  for (const Corvane::Inventory::Trays* trays : findEvery<Corvane::Inventory::Trays>(Inactive::Include)) {
    for (const ItemCollectionBase* tray : trays->all()) {
      for (const auto& item : tray->AllItems()) amounts[item->ID()] += static_cast<int>(item->currentStackSize);
    }
  }
  for (const auto& mail : GameSaver::storeSaver->mails) {
    if (mail->count > 0) amounts[mail->idItem] += mail->count;
  }
  std::vector<std::string> done;
  for (const QuestRuntime::Quest* quest : journal().quests()) {
    if (quest->state() == QuestState::Successful) done.push_back(quest->id);
  }
  std::ranges::sort(done);
  const GameManager& game = *GameManager::Instance;
  return fmt::format("gold {}, level {}, drones {}, things {}, quests {}", game.gold(), game.LVL(), game.reanimator(),
                     amounts, done);
}

void WholeGame::endGame() {
  const int way = chance.below(0, 3);
  if (way == 0) {
    // The books of an earlier moment come back, and with them all that he has lost since.
    givenAway += std::exchange(lostSinceStart_, 0);
    onlyOnes_ = 0;
    return kill();
  }
  const bool isBereft = GameManager::DoRestartHeroAfterDeath() || Captivity::kOnTheWayTo.exists();
  const bool awaitsPrize = storedSettings().has("SecretBoxPrizeOwed");  // of the wheel, and gets it at the next start
  const std::string before = belongings();
  if (way == 1) run().focus(false);
  way == 1 ? kill() : quit();
  if (!isBereft && !awaitsPrize && belongings() != before)
    fault(fmt::format("{}\nhas become {}", before, belongings()));
}
