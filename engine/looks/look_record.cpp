/*
 * Reads values of a wanted type out of one JSON record, and lets failAt throw with the place of a
 * mistake. The readers go through get, which notes the key; finish then fails on a key of the
 * record that was not noted. So finish has to come after all the reading.
 */
#include "engine/looks/look_record.h"

#include <stdexcept>

#include "engine/maths/rounding.h"

void failAt(const std::string& place, const std::string& what) {
  throw std::runtime_error(place + ": " + what);
}

// Only a reference to the JSON is kept, so it has to outlive the record.
LookRecord::LookRecord(const Json& json, std::string place) : json_(json), place_(std::move(place)) {
  if (!json.is_object()) failAt(place_, "should be a record in braces");
}

const LookRecord::Json* LookRecord::get(const char* key) {
  // has() doesn't note its key, so one that is tested but never read still fails in finish.
  known_.insert(key);
  const auto found = json_.find(key);
  return found == json_.end() ? nullptr : &*found;
}

float LookRecord::number(const char* key, float otherwise) {
  const Json* value = get(key);
  if (!value) return otherwise;
  if (!value->is_number()) failAt(placeOf(key), "should be a number");
  return value->get<float>();
}

int LookRecord::whole(const char* key, int otherwise) {
  // A fraction is cut off: 2.9 gives 2 and -2.9 gives -2.
  return towardZero(number(key, static_cast<float>(otherwise)));
}

bool LookRecord::flag(const char* key) {
  const Json* value = get(key);
  // Anything but true counts as false, even a 1, and is no fault.
  return value && value->is_boolean() && value->get<bool>();
}

std::string LookRecord::text(const char* key) {
  const Json* value = get(key);
  if (!value) return {};
  if (!value->is_string()) failAt(placeOf(key), "should be a text");
  return value->get<std::string>();
}

std::vector<float> LookRecord::numbers(const char* key, std::size_t least, std::size_t most) {
  const Json* value = get(key);
  if (!value) return {};
  std::vector<float> all;
  if (value->is_number()) all.push_back(value->get<float>());
  if (value->is_array()) {
    for (const Json& entry : *value) {
      if (!entry.is_number()) failAt(placeOf(key), "should hold numbers");
      all.push_back(entry.get<float>());
    }
  }
  // A lone number is a list of one. Another type leaves the list empty, which fails here when
  // least is above 0.
  if (all.size() < least || all.size() > most) failAt(placeOf(key), "should have " + std::to_string(most) + " numbers");
  return all;
}

Vector3 LookRecord::vector(const char* key, Vector3 otherwise) {
  const auto all = numbers(key, 1, 3);
  if (all.empty()) return otherwise;
  // One number stands for all three axes: 2 gives {2, 2, 2}. Two pass the bounds above and are
  // refused here.
  if (all.size() == 1) return {all[0], all[0], all[0]};
  if (all.size() == 2) failAt(placeOf(key), "should have 3 numbers");
  return {all[0], all[1], all[2]};
}

std::vector<Vector2> LookRecord::points(const char* key) {
  std::vector<Vector2> all;
  const Json* value = get(key);
  // Here a missing key is a fault; the other readers have something to return for it.
  if (!value || !value->is_array()) failAt(placeOf(key), "should be a list of points");
  for (const Json& point : *value) {
    if (!point.is_array() || point.size() != 2) failAt(placeOf(key), "should hold points like [1, 2]");
    all.push_back({point[0].get<float>(), point[1].get<float>()});
  }
  return all;
}

void LookRecord::finish() const {
  for (const auto& [key, value] : json_.items()) {
    if (!known_.contains(key)) failAt(place_, "nobody knows \"" + key + "\"");
  }
}
