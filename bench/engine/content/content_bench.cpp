/*
 * Measures how fast JSON becomes live objects, once by copying a loaded template and once by
 * loading a whole scene. The text is generated, written to a ContentFiles and added to the current
 * store, from which loadTemplate or the scene source then reads it. The keys in the generated Part
 * entries have to match the names in Part's FIELDS.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "engine/content/content.h"
#include "engine/content/content_scenes.h"
#include "engine/content/content_store.h"
#include "engine/core/run.h"

namespace {

constexpr double kFrame = 1.0 / 64;

class Part : public Component {
 public:
  int count = 0;
  std::string title;
  Vector3 offset;
  Ref<Object> lid;
  FIELDS(count, title, offset, lid)
};
REGISTER(Part)

// One object with three components.
std::string object(const std::string& name, std::string_view more = "") {
  constexpr std::string_view kFields = R"({ "count": 3, "title": "One of many", "offset": [1, 2, 3], "lid": "Lid" })";
  // Doubled braces come out as single ones. Whatever is passed as more follows the Part array
  // directly, so it has to bring its own leading comma.
  return fmt::format(R"({{ "name": "{}", "position": [1, 0, 2], "Part": [{}, {}, {}] {} }})", name, kFields, kFields,
                     kFields, more);
}

std::string objects(int count) {
  // The parts refer to "Lid" by name, so the first object bears it. It counts too: 19 gives Lid
  // and Part1 to Part18.
  std::string all = object("Lid");
  for (int i = 1; i < count; ++i) all += "," + object("Part" + std::to_string(i));
  return all;
}

// 20 objects with three components each come and go within a frame.
void copyAndDestroyTemplate(benchmark::State& state) {
  Run run;
  const auto files = std::make_shared<ContentFiles>();
  // The crate and its 19 children make the 20 objects.
  files->write("Crate.json", object("Crate", R"(, "children": [)" + objects(19) + "]"));
  ContentStore::current().add(files);
  Object* crate = loadTemplate("Crate");
  for (auto _ : state) {
    destroy(&instantiate(*crate));
    run.frame(kFrame);
  }
}
BENCHMARK(copyAndDestroyTemplate)->Unit(benchmark::kMicrosecond);

// From its file until all objects are awake. To stay under 100 ms.
void loadScene(benchmark::State& state) {
  Run run;
  const auto files = std::make_shared<ContentFiles>();
  files->write("scenes/Yard.json", "[" + objects(static_cast<int>(state.range(0))) + "]");
  ContentStore::current().add(files);
  scenes().setSource(std::make_shared<ContentSceneSource>());
  for (auto _ : state) {
    const SceneLoading loading = scenes().load("Yard");
    while (!loading.done()) run.frame(kFrame);
  }
}
BENCHMARK(loadScene)->Arg(2000)->Unit(benchmark::kMillisecond);

}  // namespace
