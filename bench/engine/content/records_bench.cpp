/*
 * Measures writing a large record as XML, reading it back, and a round trip through JSON. The
 * three benchmarks use the same generated data, made before the timed loop, so that their times
 * cover the conversion alone and can be compared.
 */
#include <benchmark/benchmark.h>

#include "engine/content/json_records.h"
#include "engine/content/xml_records.h"

namespace {

struct SavedObject {
  int32_t id = 0;
  std::string name;
  float durability = 0;
  std::vector<int32_t> items;

  FIELDS(id, name, durability, items)
};

// A location with so many saved objects that its XML is about 1 MB.
std::vector<SavedObject> bigLocation() {
  std::vector<SavedObject> objects(5000);
  // Every object differs: number 2 becomes id 2, "Box (Clone) 2", durability 0.74 and items 2, 3
  // and 4.
  for (int i = 0; i < 5000; ++i) objects[i] = {i, "Box (Clone) " + std::to_string(i), i * 0.37f, {i, i + 1, i + 2}};
  return objects;
}

}  // namespace

static void writeXmlRecord(benchmark::State& state) {
  const auto record = bigLocation();
  std::size_t bytes = 0;
  for (auto _ : state) bytes = toXml(record).size();
  state.counters["bytes"] = static_cast<double>(bytes);
}
BENCHMARK(writeXmlRecord)->Unit(benchmark::kMillisecond);

static void readXmlRecord(benchmark::State& state) {
  const std::string document = toXml(bigLocation());
  // The result is used nowhere else, so DoNotOptimize keeps the compiler from dropping the work.
  for (auto _ : state) benchmark::DoNotOptimize(fromXml<std::vector<SavedObject>>(document));
}
BENCHMARK(readXmlRecord)->Unit(benchmark::kMillisecond);

static void writeAndReadJsonRecord(benchmark::State& state) {
  const auto record = bigLocation();
  for (auto _ : state) benchmark::DoNotOptimize(fromJson<std::vector<SavedObject>>(toJson(record)));
}
BENCHMARK(writeAndReadJsonRecord)->Unit(benchmark::kMillisecond);
