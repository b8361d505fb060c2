#pragma once

#include "engine/content/json_records.h"
#include "game/core/place_saving/location_data.h"
#include "game/core/place_saving/saved.h"

// How a saved thing and its record come together. Only source files need it.

template <class Record, class Base>
std::optional<std::string> Saved<Record, Base>::CreateSaveState() const {
  if (this->isUsedUp()) return std::nullopt;
  Record record;
  this->introduce(record);
  write(record);
  return toJson(record);
}

template <class Record, class Base>
void Saved<Record, Base>::restore(const std::string& dataJson) {
  const auto record = fromJson<Record>(dataJson);
  this->returnTo(record);
  read(record);
}
