#pragma once

#include <nlohmann/json.hpp>
#include <set>
#include <string>
#include <vector>

#include "engine/maths/vector2.h"
#include "engine/maths/vector3.h"

// What is wrong in a file of looks ends its reading there.
[[noreturn]] void failAt(const std::string& place, const std::string& what);

// One record of such a file. Every key has to be asked for, so that a misspelt one is noticed.
class LookRecord {
 public:
  using Json = nlohmann::ordered_json;

  LookRecord(const Json& json, std::string place);

  const std::string& place() const { return place_; }
  std::string placeOf(const char* key) const { return place_ + "." + key; }

  bool has(const char* key) const { return json_.contains(key); }
  const Json* get(const char* key);
  float number(const char* key, float otherwise);
  int whole(const char* key, int otherwise);
  bool flag(const char* key);
  std::string text(const char* key);
  std::vector<float> numbers(const char* key, std::size_t least, std::size_t most);
  Vector3 vector(const char* key, Vector3 otherwise = {});
  std::vector<Vector2> points(const char* key);

  // Fails when a key is left that nobody has asked for.
  void finish() const;

 private:
  const Json& json_;
  std::string place_;
  std::set<std::string, std::less<>> known_;
};
