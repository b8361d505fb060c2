/*
 * Checks how the country in a web answer sets the two questions of Locating: whether the country
 * is forbidden and whether it is European.
 */
#include "game/start/locating.h"

#include "tests/game_test.h"
#include "tests/loopback_server.h"

class LocatingTest : public GameTest {
 protected:
  void locate(const std::string& answer) {
    // The results are static, so each answer begins with a restart.
    restart();
    LoopbackServer server;
    server.pages["/where"] = answer;
    Object& object = createObject("Country");
    object.setActive(false);
    object.add<Locating>().address = server.address("/where");
    object.setActive(true);
    EXPECT_TRUE(happensMeanwhile([]() -> bool { return Locating::IsLocated; }));
  }
};

TEST_F(LocatingTest, AnalyticsRunInFewCountriesOnly) {
  locate(R"({"ip":"1.2.3.4","city":"Wien","country":"AT"})");
  EXPECT_FALSE(Locating::IsForbiddenCountry);
  EXPECT_TRUE(Locating::IsEuropeanCountry());
  // The two questions are independent: NL is European and forbidden, AT European and allowed.
  locate(R"({"country":"NL"})");
  EXPECT_TRUE(Locating::IsForbiddenCountry);
  EXPECT_TRUE(Locating::IsEuropeanCountry());
  locate(R"({"country":"us"})");
  EXPECT_TRUE(Locating::IsForbiddenCountry);
  EXPECT_FALSE(Locating::IsEuropeanCountry());
  // An unreadable answer still ends the search, and the country counts as forbidden.
  locate("<html>Try again later</html>");
  EXPECT_TRUE(Locating::IsForbiddenCountry);
}
