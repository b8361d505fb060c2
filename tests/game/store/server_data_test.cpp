/*
 * Serves a settings file from a loopback server and checks which cost multiplier the bar is left
 * with once GetServerData has fetched it.
 */
#include "game/store/server_data.h"

#include "tests/game_test.h"
#include "tests/loopback_server.h"

TEST_F(GameTest, OnlyASoundMultiplierChangesThePricesOfTheBar) {
  constexpr float kNotYet = 7;
  for (const auto& [file, multiplier] : {std::pair{R"({"CostMultiplier": 1.5})", 1.5f},
                                         {R"({"CostMultiplier": -2})", 1.0f},
                                         {R"({"CostMultiplier": 0})", 1.0f},
                                         {R"({"CostMultiplier": 1e12})", 1.0f},
                                         {"{}", 1.0f},
                                         {"<html>", 1.0f}}) {
    LoopbackServer server;
    server.pages["/serverVars.json"] = file;
    // None of the cases expects 7, so the wait below ends with the first result written, even when
    // that is the plain 1.
    ServerData::BarData.CostMultiplier = kNotYet;
    createObject("Prices").add<GetServerData>().url = server.address("/serverVars.json");
    happensMeanwhile([] { return ServerData::BarData.CostMultiplier != kNotYet; });
    EXPECT_EQ(ServerData::BarData.CostMultiplier, multiplier) << file;
  }
}
