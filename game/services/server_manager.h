#pragma once

#include <functional>
#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace Corvane::Server {

// Talks with the maker's own game server.
class ServerManager : public Component {
 public:
  static inline PerRun<Ref<ServerManager>> Instance;

  // The server holds a copy of this player's game and offers it.
  bool isRestore = false;
  std::string restoreDat;       // from when it is, as the server has written it
  std::string restoreData;      // the copy
  virtual void Restored() = 0;  // the player has answered the offer

  // Asks about a player, by default this one; a banned one is told so. The answer says whether it worked.
  virtual void GetUserInfo(const std::string& userID, std::function<void(bool)> answered) = 0;
  virtual void GetItems(const std::string& userID) = 0;  // that the server has for him

  virtual std::string GetUserID() { return ""; }
  // Hands in a copy of the game, with a word of the player's if he has one.
  virtual void SetSave(const std::string& /*userID*/, const std::string& /*data*/, const std::string& /*message*/,
                       const std::string& /*ver*/, const std::string& /*num*/) {}
  virtual void SetBuy(const std::string& /*userID*/, const std::string& /*product*/, const std::string& /*transaction*/,
                      double /*summa*/, const std::string& /*currency*/, float /*summa_USD*/,
                      const std::string& /*productID*/) {}
  Event<> SentDataToServer;

  std::string mainQuest;  // where the operators want this player's story to stand; usually empty
};

}  // namespace Corvane::Server
