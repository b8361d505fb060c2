/*
 * Sends requests to small servers on this machine and checks what comes back: bodies, errors,
 * redirects, limits, certificates and the state of the connection. A request hands back its answer
 * at once, still unfinished, and await() polls the shared Web object until that answer is done.
 * The plain server repeats the request in its body, so a test can read there what was really sent.
 */
#include "engine/web/web.h"

#include <gtest/gtest.h>

#include "tests/loopback_server.h"
#include "tests/secure_server.h"

namespace {

class WebTest : public testing::Test {
 protected:
  // Frames go by until the answer is there.
  void await(const WebAnswer& answer) {
    // The limit of ten seconds keeps a lost answer from hanging the whole run. A steady clock does
    // not jump when the time of day is set.
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!answer.done() && std::chrono::steady_clock::now() < end) {
      web_.poll();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // A fatal check leaves only this helper, so the test that called it still goes on.
    ASSERT_TRUE(answer.done());
  }

  LoopbackServer server_;
  Web web_;
};

}  // namespace

TEST_F(WebTest, AnswerHasBodyHeadersAndStatus) {
  int calls = 0;
  // The address leads on to /there, and the body shows that the header given here went along to
  // the second place.
  const auto answer =
      web_.get(server_.address("/moved"), [&](const WebAnswer& answer) { calls += answer.status() == 200; },
               {.headers = {{"X-Game", "Ashmoor"}}});
  await(answer);
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(answer.error(), WebError::None);
  EXPECT_EQ(answer.header("date"), "Sat, 26 Dec 2026 04:05:09 GMT");
  EXPECT_NE(answer.body().find("GET /there"), std::string::npos);
  EXPECT_NE(answer.body().find("X-Game: Ashmoor"), std::string::npos);
}

TEST_F(WebTest, PostSendsAFormField) {
  const auto answer = web_.post(server_.address("/"), "field", "a&b=Дом");
  await(answer);
  EXPECT_TRUE(answer.body().ends_with("field=a%26b%3D%D0%94%D0%BE%D0%BC")) << answer.body();
  EXPECT_NE(answer.body().find("application/x-www-form-urlencoded"), std::string::npos);
}

// The server answers neither before it has heard both.
TEST_F(WebTest, SeveralRequestsRunAtOnce) {
  const auto one = web_.get(server_.address("/together"));
  const auto other = web_.get(server_.address("/together"));
  await(one);
  await(other);
  EXPECT_EQ(one.status() + other.status(), 400);
}

TEST_F(WebTest, TellsServerErrorsFromConnectionErrors) {
  const auto missing = web_.get(server_.address("/missing"));
  // A tenth of a second is enough here, since the server is not going to speak. Running out of
  // time counts as a connection error, while a 404 is an answer and keeps its status.
  const auto silent = web_.get(server_.address("/silence"), {}, {.timeOut = 0.1});
  const auto nobody = web_.get("http://127.0.0.1:1/");
  const auto file = web_.get("file:///etc/hostname");
  for (const auto& answer : {missing, silent, nobody, file}) await(answer);
  EXPECT_EQ(missing.error(), WebError::Server);
  EXPECT_EQ(missing.status(), 404);
  for (const auto& answer : {silent, nobody, file}) EXPECT_EQ(answer.error(), WebError::Connection);

  web_.setReachable(false);
  const auto offline = web_.get(server_.address("/"));
  EXPECT_FALSE(offline.done()) << "the answer comes between frames, never inside the call";
  web_.poll();
  EXPECT_EQ(offline.error(), WebError::Connection);
  EXPECT_TRUE(offline.done());
}

TEST_F(WebTest, NothingGoesByPlainHttpToAnotherHostAndNoAnswerIsEndless) {
  // "0.0.0.0" would reach the same server, under a name that is not that of this machine.
  const auto direct = web_.get(replaced(server_.address("/"), "127.0.0.1", "0.0.0.0"));
  const auto redirected = web_.get(server_.address("/astray"));
  // The repeated request is longer than 10 bytes. Such an answer fails as a whole, and the bytes
  // that did arrive are not handed out.
  const auto large = web_.get(server_.address("/"), {}, {.mostBytes = 10});
  for (const auto& answer : {direct, redirected, large}) {
    await(answer);
    EXPECT_EQ(answer.error(), WebError::Connection);
    EXPECT_EQ(answer.body(), "");
  }
  // What stands before the @ is a user name, so the host is example.org and plain HTTP is refused.
  EXPECT_FALSE(isSafeAddress("http://127.0.0.1@example.org/"));
  EXPECT_TRUE(isSafeAddress("https://example.org/"));
}

TEST_F(WebTest, AServerOfHttpsHasToBeKnownAndLeadsNobodyToThisMachine) {
  const SecureServer net(server_.address("/private"));
  const auto stranger = web_.get(net.address("/"));
  await(stranger);
  EXPECT_EQ(stranger.error(), WebError::Connection);

  // The same server is accepted once its certificate is set, so the failure above was a matter of
  // trust and not of the connection.
  web_.certificates = net.certificate();
  const auto known = web_.get(net.address("/")), led = web_.get(net.address("/astray"));
  for (const auto& answer : {known, led}) await(answer);
  EXPECT_EQ(known.status(), 200) << known.message();
  EXPECT_EQ(led.error(), WebError::Connection);
  // The error alone could also come after a visit. That the plain server has heard no question
  // shows that the redirect was not followed.
  EXPECT_TRUE(server_.questions().empty());
}

TEST_F(WebTest, HandlersMayAskAgainAndFail) {
  std::optional<WebAnswer> second;
  // The new request is made while the first answer is being delivered, and the exception must not
  // escape from poll(), or it would end this test. The optional is filled before the throw, so the
  // second answer can be awaited.
  await(web_.get(server_.address("/"), [&](const WebAnswer&) {
    second = web_.get(server_.address("/"));
    throw std::runtime_error("no such quest");
  }));
  ASSERT_TRUE(second);
  await(*second);
  EXPECT_EQ(second->status(), 200);
}

TEST_F(WebTest, TheConnectionFollowsTheMachineOnceThereIsAnAddress) {
  bool isPlugged = false;
  web_.network = [&] { return isPlugged; };
  const auto reachableAWhileLater = [&] {
    for (int frame = 0; frame < 100; ++frame) web_.poll();
    return web_.reachable();
  };
  // With an empty address the network is not consulted: isPlugged is still false here, yet the
  // connection counts as there.
  web_.noteAddress("");
  EXPECT_TRUE(reachableAWhileLater());
  web_.noteAddress(server_.address("/"));
  EXPECT_FALSE(reachableAWhileLater());
  isPlugged = true;
  EXPECT_TRUE(reachableAWhileLater());
  await(web_.get("http://127.0.0.1:1/"));
  EXPECT_TRUE(web_.reachable()) << "one server that is down is no lost connection";
}
