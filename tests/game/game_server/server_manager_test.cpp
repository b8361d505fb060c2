/*
 * Runs the server client against a small local server whose pages play sound and spoilt answers,
 * then tries analytics and the rating question without that server. connect() brings a client to
 * life at one page, and a test may turn it to another through url. Answers come later, so await()
 * lets time pass until their effect shows: a dialog, mailed presents or an event. The bad pages
 * are judged by what must not change.
 */
#include "game/services/server_manager.h"

#include "engine/platform/device.h"
#include "engine/text/strings.h"
#include "engine/widgets/controls/text_input.h"
#include "game/liveops/subscriptions/subscription_controller.h"
#include "game/services/game_analitics_manager.h"
#include "game/services/player_rating_manager.h"
#include "game/start/locating.h"
#include "game/ui/settings/settings_popup.h"
#include "tests/game/store/store_test.h"
#include "tests/loopback_server.h"

namespace {

using Corvane::Server::ServerManager;

class GameServerTest : public StoreTest {
 protected:
  GameServerTest() {
    const std::string good = "result=success&main_quest=Main_FirstTrip&dat=<b>May&data=QUJD==&items=15:3";
    // Presents are id:count pairs parted by semicolons. In /good the id 99999, the counts 0 and
    // -2, the lone x and the triple 18:1:1 have to be passed over without spoiling 15:3.
    server_.pages = {{"/good", good + ";907:1;99999:1;16:0;17:-2;x;18:1:1"},
                     {"/block", "block"},
                     {"/error", "result=error&main_quest=Main_FirstTrip"},
                     {"/cut", good},
                     {"/long", good + "&more=" + std::string(100'000, 'x')},
                     {"/plenty", "items=271:1000000;271:1000000;271:1000000;28:2000000000;28:2000000000;15:3"},
                     {"/nonsense", "<html>block</html>"},
                     {"/empty", ""}};
  }
  // The body runs before server_ is destroyed, so the game lets go while the server still stands.
  ~GameServerTest() override { restart(); }  // hangs up

  ServerManager& connect(const std::string& path) {
    Object& object = createObject("Server");
    // Kept inactive until url is set, because a client that wakes without an address does not
    // become the Instance.
    object.setActive(false);
    ServerManager& client = object.add<ServerManager>();
    client.url = server_.address(path);
    object.setActive(true);
    return client;
  }
  void await(const std::function<bool()>& isDone) { EXPECT_TRUE(happensMeanwhile(isDone)); }

  LoopbackServer server_;
};

TEST_F(GameServerTest, OffersACopyNamesAQuestAndSendsPresents) {
  beginWith();
  EXPECT_FALSE(ServerManager::Instance) << "there is none without an address";
  ServerManager& client = connect("/good");
  await([&] { return client.isRestore; });
  EXPECT_EQ(client.restoreData, "QUJD==");
  EXPECT_FALSE(contains(client.restoreDat, "<"));
  EXPECT_TRUE(contains(server_.questions().front(), "restore"));
  EXPECT_TRUE(contains(server_.questions().front(), ServerManager::GetUserID()));

  client.GetUserInfo("", [&](bool success) {
    if (success) client.GetItems("");
  });
  await([] { return isShown("MessageDialog/Sheet"); });
  await([] { return SubscriptionSystem::SubscriptionController::Instance->model.IsGiftOnlyActive(); });
  EXPECT_EQ(mailed()[ItemName::Food_Eggs], 3);
  for (const int passedOver : {99999, 16, 17, 18}) EXPECT_FALSE(mailed().contains(static_cast<ItemName>(passedOver)));

  hasStory = true;
  auto& named = QuestsController::Instance->mainQuestsList.emplace_back();
  // The same quest the answer of /good names, so that the offer to restore the story has something
  // to lead to.
  named.quest = loadAsset<QuestRuntime::Quest>("quests/Main_FirstTrip");
  named.startAfterQuest = loadAsset<QuestRuntime::Quest>("quests/Main_MeetJill");
  go("Home");
  await([] { return isShown("RestoreStory"); });
  tap("RestoreStory/Frame/Reject");
  EXPECT_FALSE(isShown("RestoreStory"));

  client.url = server_.address("/block");
  client.GetUserInfo("", {});
  await([] { return isShown("UserBanned") || isShown("UserBanned(Clone)"); });
}

TEST_F(GameServerTest, NoPresentIsSoLargeThatItTakesTheOthersAlong) {
  beginWith();
  ServerManager& client = connect("/plenty");
  // Five below the largest int: a larger present has to stop at 2147483647 instead of wrapping
  // round. Even two single presents of 2000000000 make 4000000000.
  game().SetReanimator(std::numeric_limits<int>::max() - 5);
  for (int eggs = 3; eggs <= 12; eggs += 3) {
    client.GetItems("");
    // The eggs stand last in the list, so their arrival shows that the huge presents before them
    // did not break it off.
    await([eggs] { return mailed()[ItemName::Food_Eggs] >= eggs; });
  }
  EXPECT_EQ(game().reanimator(), std::numeric_limits<int>::max());
  EXPECT_TRUE(game().ExperienceIsActive());
}

TEST_F(GameServerTest, BadAnswersChangeNothingAndBanNobody) {
  beginWith();
  ServerManager& client = connect("/empty");
  // Keeps the wait short for a question that gets no answer.
  client.timeOut = 0.3f;
  int answers = 0, successes = 0;
  // Both events count alike, since here it matters only that a question is over.
  client.SentDataToServer.add([&] { ++answers; });
  client.DataDidNotArrive.add([&] { ++answers; });
  // /nonsense has the word block inside markup and must not ban, /error names a quest that must
  // not be taken over, and /long is a sound answer with 100,000 characters too many.
  for (const char* path : {"/silence", "/cut", "/long", "/nonsense", "/empty", "/error"}) {
    SCOPED_TRACE(path);
    client.url = server_.address(path);
    client.GetUserInfo("", [&](bool success) { successes += success; });
    client.GetItems("");
    // Every save is answered one way or the other; two in a row outlast the questions before them.
    for (int saves = 0; saves < 2; ++saves) {
      client.SetSave("", "", "", "", "");
      await([&answers, before = answers] { return answers > before; });
    }
    EXPECT_EQ(successes, 0);
    EXPECT_EQ(client.mainQuest, "");
    EXPECT_FALSE(mailed().contains(ItemName::Food_Eggs));
    EXPECT_FALSE(findFirst<Popup>());
  }
  EXPECT_FALSE(client.isRestore);
}

TEST_F(GameServerTest, AReportThatDidNotArriveSaysSoAndKeepsItsText) {
  beginWith();
  ServerManager& client = connect("/cut");
  SettingsPopup& settings = *findFirst<SettingsPopup>(Inactive::Include);
  settings.object().setActive(true);
  settings.inputFieldBugReport->setText("Wolves");
  settings.OnClickSendReportBug();
  await([&] { return settings.reportDidNotArrive->active(); });
  EXPECT_EQ(settings.inputFieldBugReport->text(), "Wolves");

  const auto reports = [&] {
    return std::ranges::count_if(server_.questions(),
                                 [](const auto& question) { return contains(question, "Wolves"); });
  };
  // The failed attempt may have reached the server as well, so only reports beyond this number
  // prove the second one.
  const auto before = reports();
  client.url = server_.address("/good");
  settings.OnClickSendReportBug();
  await([&] { return settings.SentServerDataPopup->active(); });
  EXPECT_GT(reports(), before);
  EXPECT_EQ(settings.inputFieldBugReport->text(), "");
  EXPECT_FALSE(settings.reportDidNotArrive->active());
}

using OutsideServicesTest = StoreTest;

TEST_F(OutsideServicesTest, AProviderHearsOfDeedsAndItsFailureStopsNone) {
  struct Failing : Analytics {
    void report(const std::string& event, const Parameters& parameters) override {
      // Noted before the throw, so the test can see that the event got here although the provider
      // fails.
      heard[event] = parameters;
      throw std::runtime_error("no connection");
    }
    std::map<std::string, Parameters> heard;
  };
  const auto provider = std::make_shared<Failing>();
  services().analytics = provider;
  beginWith();
  EXPECT_FALSE(GameAnaliticsManager::Instance) << "nobody knows his country";
  Locating::IsForbiddenCountry = false;
  createObject("Analytics").add<GameAnaliticsManager>();
  // The exception must not come through here: the level is saved all the same.
  game().SaveLVL(7, true);
  EXPECT_EQ(game().LVL(), 7);
  EXPECT_EQ(provider->heard["level_start"]["level_number"], "7");
  Locating::SetIsForbiddenTrue();
  EXPECT_FALSE(GameAnaliticsManager::Instance);
}

TEST_F(OutsideServicesTest, TheRatingIsAskedForOnceARunUntilGivenAndNeverWithoutAPage) {
  using _Game::Scripts::RatingSystem::PlayerRatingManager;
  using _Game::Scripts::RatingSystem::RateUsOnFivePopup;
  beginWith();
  EXPECT_FALSE(RateUsOnFivePopup::TryShow());
  EXPECT_EQ(PlayerRatingManager::CountClosed.get(), 1) << "reminders wait for no question that never comes";

  content("links.json", R"({ "storePage": "https://store.test/ashmoor" })");
  std::vector<std::string> opened;
  // Later keeps the question for the next run, Rate ends it for good. Within a run it comes once,
  // whatever the answer, and the link is opened by the second run alone.
  for (const char* answer : {"Frame/Later", "Frame/Rate"}) {
    restart();
    beginWith();
    device().openLink = [&](const std::string& link) { opened.push_back(link); };
    ASSERT_TRUE(RateUsOnFivePopup::TryShow());
    advance(1);
    tap(answer);
    advance(1);
    EXPECT_FALSE(RateUsOnFivePopup::Active);
    EXPECT_FALSE(RateUsOnFivePopup::TryShow());
  }
  EXPECT_EQ(opened, std::vector<std::string>{"https://store.test/ashmoor"});
  restart();
  beginWith();
  EXPECT_FALSE(RateUsOnFivePopup::TryShow());
}

}  // namespace
