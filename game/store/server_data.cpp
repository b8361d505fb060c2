/*
 * Downloads the bar's price multiplier and publishes it in ServerData, falling back to the default
 * of 1 when the download, the JSON or the number is bad.
 */
#include "game/store/server_data.h"

#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "engine/web/web.h"

REGISTER(GetServerData)

namespace {

// Prices are whole numbers, and a basket's sum has to remain one.
constexpr float kLargestMultiplier = 100;

}  // namespace

void GetServerData::LoadJsonData() {
  if (!url.empty()) start(download());
}

Routine GetServerData::download() {
  const WebAnswer answer = co_await web().get(url);
  BarData data;
  try {
    if (answer.error() != WebError::None) throw RecordError(answer.message());
    data = fromJson<BarData>(answer.body());
    // Written as a negation so that NaN, which fails every comparison, is refused too.
    if (!(data.CostMultiplier > 0 && data.CostMultiplier <= kLargestMultiplier))
      throw RecordError(toText(data.CostMultiplier) + " is no multiplier for prices");
  } catch (const RecordError& error) {
    logError("Ошибка загрузки serverVars JSON: {}", error.what());
    data = {};
  }
  // Assigned once, after the checks, so readers never meet an unchecked multiplier.
  ServerData::BarData = data;
}
