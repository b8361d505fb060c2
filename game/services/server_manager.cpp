/*
 * Talks to the game server in JSON requests and reads its answers as `key=value` pairs. Each
 * request goes through ask, which fills in the user id and gives the handler a Reply, an empty one
 * after a failure. onCreate claims `Instance` and asks for a saved copy at once. An offered copy
 * waits in `restoreData` behind the flag `isRestore` until the start screen takes it up, and
 * Restored reports that the player has answered.
 */
#include "game/services/server_manager.h"

#include <algorithm>
#include <random>

#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/platform/device.h"
#include "engine/platform/services.h"
#include "engine/storage/stored_settings.h"
#include "engine/web/web.h"
#include "game/core/capped_sum.h"
#include "game/core/if_present.h"
#include "game/core/saving/saved_game.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/windows/message_dialog.h"
#include "game/store/reward_delivery.h"
#include "game/store/store.h"
#include "game/ui/popups/popup.h"

namespace Corvane::Server {

REGISTER(ServerManager)

namespace {

using DailyRewardSystem::DR_StackItem;

constexpr const char* kUserIdKey = "userID";
constexpr std::size_t kLongestReply = 64 << 10;
// 16 MiB instead of 64 KiB, because the answer to "restore" carries a whole saved game.
constexpr std::size_t kLongestReplyWithCopy = 16 << 20;
constexpr int kLargestPresent = 1'000'000;  // of one thing

struct NoContent {};

struct SaveContent {
  std::string data, message, ver, num;

  FIELDS(data, message, ver, num)
};

struct BuyContent {
  std::string product, transaction;
  double summa = 0;
  std::string currency;
  float summa_USD = 0;

  FIELDS(product, transaction, summa, currency, summa_USD)
};

struct Envelope {
  std::string method, userID, platform;

  FIELDS(method, userID, platform)
};

// Sets the content in front of the envelope's closing brace: {"method":"info"} would become
// {"method":"info","content":{}}. The comma is right only because the envelope has fields, and the
// place only because its text ends exactly with the brace.
template <class Content>
std::string requestText(const Envelope& envelope, const Content& content) {
  std::string inner = "{}";
  // NoContent declares no FIELDS; the constexpr test keeps toJson from being compiled for it, and
  // "{}" is sent.
  if constexpr (!std::is_empty_v<Content>) inner = toJson(content);
  std::string text = toJson(envelope);
  return text.insert(text.size() - 1, ",\"content\":" + inner);
}

// It is all that the server knows a player by, so it does not come from the game's own dice.
std::string newUserId() {
  std::random_device chance;
  // Four draws of eight hex digits each make an id of 32 characters; the padding keeps that length
  // for small numbers.
  return fmt::format("{:08x}{:08x}{:08x}{:08x}", chance(), chance(), chance(), chance());
}

// "23:5;270:100". Unknown items and counts below 1 are passed over; what is named twice is one present.
std::vector<DR_StackItem> presentsIn(std::string_view list) {
  std::vector<DR_StackItem> presents;
  for (const std::string& entry : split(list, ";")) {
    const std::vector<std::string> parts = split(entry, ":");
    if (parts.size() != 2) continue;
    const auto id = fromText<int>(parts[0]), count = fromText<int>(parts[1]);
    if (!id || !count || *count < 1 || !ItemManager::database()->item(int64_t{*id})) continue;
    auto same = std::ranges::find(presents, *id, &DR_StackItem::idItem);
    // The iterator is taken anew from insert, since growing the vector makes the old one invalid.
    if (same == presents.end()) same = presents.insert(same, {*id, 0});
    // "23:5;23:7" ends as one entry of 12.
    same->count = cappedSum(same->count, *count);
  }
  // The limit is applied to the sums, not to single entries: 600000 and 600000 of one item are
  // 1200000 together and are cut to 1000000.
  for (DR_StackItem& present : presents) {
    if (present.count <= kLargestPresent) continue;
    logWarning("The game server sends {} x {}; {} are given", present.count, present.idItem, kLargestPresent);
    present.count = kLargestPresent;
  }
  return presents;
}

void showPresents(const std::vector<DR_StackItem>& presents) {
  auto* dialog = findFirst<Inventory::MessageDialog>(Inactive::Include);
  if (!dialog) return;
  for (const DR_StackItem& present : presents) {
    // The present size serves as the next key, so with two entries already there the new one gets
    // key 2. This relies on keys that run from 0 without gaps.
    auto& shown = dialog->itemsMsg[static_cast<int>(dialog->itemsMsg.size())];
    shown.ID = present.idItem;
    shown.amount = present.count;
  }
  showText(dialog->title, localisation().textOrTerm("Server/Presents_Title"));
  showText(dialog->description, localisation().textOrTerm("Server/Presents_Text"));
  showText(dialog->description2, localisation().textOrTerm("Server/Presents_Where"));
  dialog->window()->Show();
}

}  // namespace

ServerManager::Reply::Reply(std::string_view body) {
  body = trimmed(body);
  hasCome = !body.empty();
  isBlock = body == "block";
  // A value may hold "=" itself, as a copy of the game does.
  for (const std::string& pair : split(body, "&")) {
    // A part without "=" is dropped, so the bare answer "block" leaves no pairs. A key that comes
    // twice keeps its last value.
    if (const std::size_t sign = pair.find('='); sign != std::string::npos)
      pairs[pair.substr(0, sign)] = pair.substr(sign + 1);
  }
}

// A missing key reads as an empty text; where the difference matters, ask `pairs` itself, as
// GetUserInfo does.
std::string ServerManager::Reply::operator[](const std::string& key) const {
  const auto pair = pairs.find(key);
  return pair == pairs.end() ? "" : pair->second;
}

template <class Content>
void ServerManager::ask(const std::string& method, const std::string& userID, const Content& content, Handler onReply) {
  const Envelope envelope{method, userID.empty() ? GetUserID() : userID,
                          device().systemVersion > 0 ? "Android" : "Linux"};
  // Handlers capture a bare `this`, so they must not run once the manager is gone; the Ref checked
  // here sees to that.
  const auto onAnswer = [self = Ref(this), method, onReply = std::move(onReply)](const WebAnswer& answer) {
    const bool isSound = answer.error() == WebError::None;
    if (!isSound) logWarning("The game server has not answered \"{}\": {}", method, answer.message());
    // The handler also runs after a failure, with an empty Reply. SetSave depends on it to raise
    // DataDidNotArrive.
    if (self && onReply) onReply(Reply(isSound ? answer.body() : std::string()));
  };
  web().post(url, "data", requestText(envelope, content), onAnswer,
             {.timeOut = timeOut, .mostBytes = method == "restore" ? kLongestReplyWithCopy : kLongestReply});
}

void ServerManager::onCreate() {
  if (Instance || url.empty()) return;
  if (!isSafeAddress(url)) return logError("The game server's address is not one of https");
  Instance = this;
  keepAcrossScenes(object().root());
  askForCopy();
}

// The stored id wins, then the platform account's, then a random one. Whichever is found first is
// stored, so signing in later does not change who the player is to the server.
std::string ServerManager::GetUserID() {
  std::string id = storedSettings().getText(kUserIdKey);
  if (!id.empty()) return id;
  const std::optional<PlatformUser> user = services().savedGames->user();
  id = user && !user->id.empty() ? user->id : newUserId();
  storedSettings().setText(kUserIdKey, id);
  SavedGame::askForSave();
  return id;
}

void ServerManager::askForCopy() {
  ask("restore", "", NoContent{}, [this](const Reply& reply) {
    if (!reply.isSuccess() || reply["data"].empty()) return;
    isRestore = true;
    restoreDat = replaced(reply["dat"], "<", "‹");  // it is set into a text with tags
    restoreData = reply["data"];
  });
}

void ServerManager::Restored() {
  // Without this test ask would call GetUserID and so create an id merely to report an answer.
  if (!storedSettings().getText(kUserIdKey).empty()) ask("restored", "", NoContent{});
}

void ServerManager::GetUserInfo(const std::string& userID, std::function<void(bool)> callback) {
  ask("info", userID, NoContent{}, [this, callback = std::move(callback)](const Reply& reply) {
    if (reply.isBlock) Popup::open("popups/UserBanned");
    // Tests for the key rather than for a text, so that the server can also empty `mainQuest`.
    if (reply.isSuccess() && reply.pairs.contains("main_quest")) mainQuest = reply["main_quest"];
    // "success" calls back with true and "error" with false; a ban or a missing answer calls
    // nobody.
    if (callback && (reply.isSuccess() || reply["result"] == "error")) callback(reply.isSuccess());
  });
}

void ServerManager::GetItems(const std::string& userID) {
  // The server hands each thing out once, so it is not asked before there is a mail to put them into.
  if (!Store::Instance) return;
  ask("items", userID, NoContent{}, [](const Reply& reply) {
    const std::vector<DR_StackItem> presents = presentsIn(reply["items"]);
    // The store is looked up again because it may have gone while the request was out.
    if (presents.empty() || reply["result"] == "error" || !Store::Instance) return;
    RewardDelivery::SendAll(presents);
    SavedGame::askForSave();
    showPresents(presents);
  });
}

void ServerManager::SetSave(const std::string& userID, const std::string& data, const std::string& message,
                            const std::string& ver, const std::string& num) {
  ask("save", userID, SaveContent{data, message, ver, num}, [this](const Reply& reply) {
    // Any answer that is neither empty, a ban nor an error counts as arrived; the word "success"
    // is not required.
    const bool hasArrived = reply.hasCome && !reply.isBlock && reply["result"] != "error";
    hasArrived ? SentDataToServer() : DataDidNotArrive();
  });
}

// The last parameter is not sent. No handler is given, so a failure leaves only the warning
// written by ask.
void ServerManager::SetBuy(const std::string& userID, const std::string& product, const std::string& transaction,
                           double summa, const std::string& currency, float summa_USD, const std::string&) {
  ask("buy", userID, BuyContent{product, transaction, summa, currency, summa_USD});
}

}  // namespace Corvane::Server
