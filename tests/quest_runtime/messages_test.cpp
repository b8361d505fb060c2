/*
 * Checks how messages are cut from text, delivered to listeners and nested in each other. Ears
 * register for a message and write what reaches them into one shared list, so a single comparison
 * shows both who heard something and in which order. The reaction that a test gives an ear changes
 * the listeners or sends more while a delivery is still running.
 */
#include "quest_runtime/messages.h"

#include "tests/game_test.h"

namespace {

using QuestRuntime::listen;
using QuestRuntime::Message;
using QuestRuntime::unlisten;

// Shared by the ears of a test; the fixture empties it first, as it outlives a single test.
std::vector<std::string> heard;

// Writes down what it hears, then does what the test has in mind.
class Ear : public Component, public QuestRuntime::MessageListener {
 public:
  void OnMessage(const Message& message) override {
    heard.push_back(object().name() + " " + message.text);
    // The reaction is taken out before it runs, so it happens once, even if it sends a message
    // that comes back to this ear.
    if (then) std::exchange(then, nullptr)(message);
  }

  std::function<void(const Message&)> then;
};
REGISTER(Ear)

class MessagesTest : public GameTest {
 protected:
  MessagesTest() { heard.clear(); }

  // Registers at once, so the order of the calls to ear() is the order of delivery that the tests
  // expect.
  Ear* ear(const std::string& name, std::string_view message = "A", std::string_view parameter = "") {
    Ear* made = &createObject(name).add<Ear>();
    listen(made, message, parameter);
    return made;
  }

  using Heard = std::vector<std::string>;
};

// Whatever follows the second colon stays whole: "Time:Now:12:30" has the one value "12:30". A
// colon at the end gives one empty value, and a text without colons gives none.
TEST_F(MessagesTest, CompositeTextsAreCutAtTheirFirstTwoColons) {
  const struct {
    std::string text, message, parameter;
    std::vector<std::string> values;
  } cases[] = {{"TrapDisabled", "TrapDisabled", "", {}},
               {"KilledSpy:AGR:1", "KilledSpy", "AGR", {"1"}},
               {"EnemyDeadForQuest:Walker:", "EnemyDeadForQuest", "Walker", {""}},
               {"word::name", "word", "", {"name"}},
               {"Time:Now:12:30", "Time", "Now", {"12:30"}}};
  for (const auto& expected : cases) {
    Message got;
    // The reaction refers to got, which ends with this round. That works because the ear drops the
    // reaction after its first call.
    ear("listener", expected.message)->then = [&](const Message& message) { got = message; };
    QuestRuntime::sendComposite(nullptr, expected.text);
    EXPECT_EQ(got.text, expected.message);
    EXPECT_EQ(got.parameter, expected.parameter);
    ASSERT_EQ(got.values.size(), expected.values.size()) << expected.text;
    for (std::size_t place = 0; place < got.values.size(); ++place) EXPECT_EQ(got.value(place), expected.values[place]);
  }
}

TEST_F(MessagesTest, ListenersHearTheirParameterOnceInOrderOfRegistration) {
  ear("any");
  ear("other", "A", "two");
  Ear* both = ear("both", "A", "one");
  // The ear "both" now matches twice, without a parameter and with "one", and the third call
  // repeats the first registration. It still hears the message once, in the place of its first
  // registration.
  listen(both, "A");
  listen(both, "A", "one");
  ear("exact", "A", "one");
  QuestRuntime::send(nullptr, "A", "one");
  EXPECT_EQ(heard, (Heard{"any A", "both A", "exact A"}));

  heard.clear();
  // Takes back just the registration without a parameter: "two" no longer reaches this ear, "one"
  // still does. The message "a" reaches nobody, since case counts.
  unlisten(both, "A");
  QuestRuntime::send(nullptr, "A", "two");
  QuestRuntime::send(nullptr, "a", "one");
  QuestRuntime::send(nullptr, "A", "one");
  EXPECT_EQ(heard, (Heard{"any A", "other A", "any A", "both A", "exact A"}));
}

TEST_F(MessagesTest, ListenersMayComeAndGoDuringADelivery) {
  Ear* first = ear("first");
  Ear* removed = ear("removed");
  Ear* destroyed = ear("destroyed");
  Ear* replaced = ear("replaced");
  ear("last");
  // Removed and destroyed listeners are skipped although the delivery has begun. One that leaves
  // and registers again counts as new, so "replaced" and "new" have to wait for the next message
  // and then come last. The exception doesn't keep "last" from hearing.
  first->then = [&](const Message&) {
    unlisten(removed);
    destroyNow(&destroyed->object());
    unlisten(replaced, "A");
    listen(replaced, "A");
    ear("new");
    throw std::runtime_error("meant to fail");
  };
  QuestRuntime::send(nullptr, "A");
  EXPECT_EQ(heard, (Heard{"first A", "last A"}));

  heard.clear();
  QuestRuntime::send(nullptr, "A");
  EXPECT_EQ(heard, (Heard{"first A", "last A", "replaced A", "new A"}));
}

TEST_F(MessagesTest, AMessageInsideAHandlerIsDeliveredFirst) {
  ear("outer")->then = [](const Message&) {
    // Waits for the outermost delivery, so it comes after "later A" and not just after the nested
    // "B". With no delivery running, the function is called at once.
    QuestRuntime::afterDelivery([] { heard.push_back("afterwards"); });
    QuestRuntime::send(nullptr, "B");
  };
  ear("inner", "B");
  ear("later");
  QuestRuntime::send(nullptr, "A");
  EXPECT_EQ(heard, (Heard{"outer A", "inner B", "later A", "afterwards"}));
  QuestRuntime::afterDelivery([] { heard.push_back("at once"); });
  EXPECT_EQ(heard.back(), "at once");
}

// Answers each message with the same one, directly or after the delivery.
class Echo : public Component, public QuestRuntime::MessageListener {
 public:
  void OnMessage(const Message& message) override {
    ++count;
    if (message.parameter == "later") {
      QuestRuntime::afterDelivery([this] { QuestRuntime::send(this, "Echo", "later"); });
    } else {
      QuestRuntime::send(this, "Echo");
    }
  }

  int count = 0;
};
REGISTER(Echo)

TEST_F(MessagesTest, EndlessSendingStops) {
  // One round answers inside the handler and the other after the delivery; the limit has to catch
  // both, as the second kind doesn't nest.
  for (const char* parameter : {"", "later"}) {
    Echo& echo = createObject("echo").add<Echo>();
    listen(&echo, "Echo");
    QuestRuntime::send(nullptr, "Echo", parameter);
    // The message from outside counts too: 1 and 99 answers.
    EXPECT_EQ(echo.count, 100);
    // Otherwise this echo would answer in the next round as well.
    unlisten(&echo);
  }
}

TEST_F(MessagesTest, HandlersReadSenderAndValues) {
  Ear* sender = ear("Walker");
  ear("listener", "Dead")->then = [&](const Message& message) {
    EXPECT_EQ(message.sender.as<Ear>(), sender);
    EXPECT_EQ(message.sender.object(), &sender->object());
    EXPECT_EQ(message.sender.name(), "Walker");
    EXPECT_EQ(message.number(0), 12);
    EXPECT_EQ(message.value(0), "12");
    // Numbers and texts convert both ways: 12 reads as "12" and "7" as 7, while "seven" gives no
    // number. An index past the last value gives an empty text.
    EXPECT_EQ(message.number(1), 7);
    EXPECT_EQ(message.number(2), std::nullopt);
    EXPECT_EQ(message.values[3].texts(), (std::vector<std::string>{"a", "b"}));
    EXPECT_EQ(message.value(4), "");
  };
  QuestRuntime::send(sender, "Dead", "", 12, "7", "seven", std::vector<std::string>{"a", "b"});
  // Shows that the handler with the checks did run, once; the sender listens to "A" and so adds
  // nothing.
  EXPECT_EQ(heard.size(), 1u);
}

}  // namespace
