#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace Corvane::Server {

// Talks with the maker's own game server; without an address there is no `Instance`. docs/shipping.md tells what is
// said. An answer that is late, cut off, too long or unreadable changes nothing.
class ServerManager : public Component {
 public:
  static inline PerRun<Ref<ServerManager>> Instance;

  // What an empty `userID` below stands for.
  static std::string GetUserID();

  // Asks about a player; a banned one is told so. Without an answer nobody is called.
  void GetUserInfo(const std::string& userID, std::function<void(bool success)> callback);
  void GetItems(const std::string& userID);  // fetches what the operators have sent him
  void Restored();                           // he has answered the offer of a copy
  // Hands in a copy of the game, with a word of the player's if he has one.
  void SetSave(const std::string& userID, const std::string& data, const std::string& message, const std::string& ver,
               const std::string& num);
  void SetBuy(const std::string& userID, const std::string& product, const std::string& transaction, double summa,
              const std::string& currency, float summa_USD, const std::string& productID);

  void onCreate() override;

  // One of the two follows every `SetSave`.
  Event<> SentDataToServer, DataDidNotArrive;

  // The server holds a copy of this player's game and offers it.
  bool isRestore = false;
  std::string restoreDat;   // from when it is, as the server has written it
  std::string restoreData;  // the copy
  std::string mainQuest;    // where the operators want this player's story to stand; usually empty

  std::string url;
  float timeOut = 20;  // seconds

  FIELDS(url, timeOut)

 private:
  // What has come back; all of it is empty after a failure.
  struct Reply {
    explicit Reply(std::string_view body);
    std::string operator[](const std::string& key) const;
    bool isSuccess() const { return (*this)["result"] == "success"; }

    bool hasCome = false;
    bool isBlock = false;
    std::map<std::string, std::string> pairs;
  };
  using Handler = std::function<void(const Reply&)>;

  template <class Content>
  void ask(const std::string& method, const std::string& userID, const Content& content, Handler onReply = {});
  void askForCopy();
};

}  // namespace Corvane::Server
