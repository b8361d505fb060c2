#include "game/store/server_data.h"

#include <cmath>

#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "engine/web/web.h"

REGISTER(GetServerData)

void GetServerData::LoadJsonData() {
  if (!url.empty()) start(download());
}

Routine GetServerData::download() {
  const WebAnswer answer = co_await web().get(url);
  BarData data;
  try {
    if (answer.error() != WebError::None) throw RecordError(answer.message());
    data = fromJson<BarData>(answer.body());
  } catch (const RecordError& error) {
    logError("Ошибка загрузки serverVars JSON: {}", error.what());
  }
  ServerData::BarData.CostMultiplier =
      std::isfinite(data.CostMultiplier) && data.CostMultiplier > 0 ? data.CostMultiplier : 1;
}
