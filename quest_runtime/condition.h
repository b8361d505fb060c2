#pragma once

#include "quest_runtime/action.h"
#include "quest_runtime/messages.h"

namespace QuestRuntime {

class Node;

// What an active node waits for. The game adds its own: quest files name the class.
class Condition : public Referable, public MessageListener {
 public:
  bool isMet() const { return met_; }

  // An event stays met until its node leaves Active. Anything else follows its value up and down.
  virtual bool isEvent() const { return false; }

  // Once, when the whole quest is read: makes itself ready and tells which of its names are wrong.
  virtual void prepare(const Quest&, const Fault&) {}

 protected:
  // Begins to watch. What is already so can be reported at once.
  virtual void start(Quest& quest, Node& node) = 0;
  virtual void stop() {}
  // What follows a value looks at it now, and says `setMet`. Its node asks before it goes on.
  virtual void compare() {}
  // Messages that it listens to; it need not unlisten.
  void OnMessage(const Message&) override {}

  void setMet(bool met);
  Quest& holder() const { return *quest_; }  // the quest that waits

 private:
  friend class Node;
  friend struct Offer;

  std::optional<Rank> rank() const override;
  void begin(Quest& quest, Node& node);
  void end();
  void forget() { met_ = false; }

  Quest* quest_ = nullptr;
  Node* node_ = nullptr;  // none while it isn't watching
  bool met_ = false;
};

}  // namespace QuestRuntime
