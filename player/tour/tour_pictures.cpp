/*
 * Saves pictures, checks how texts fit in other window shapes and languages, and weighs how fast
 * the game draws. views() goes through resize(), setLanguage(), pass() and picture() for the pairs
 * of shape and language, then puts back the size and the language it found. measure() only prints
 * its numbers, whereas views() and qualities() can fail the tour by what they find.
 */
#include <fmt/core.h>

#include <ctime>
#include <stdexcept>

#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/platform/window.h"
#include "engine/widgets/label.h"
#include "game/characters/visuals/visual_performance_setter.h"
#include "player/program.h"
#include "player/tour/tour.h"

namespace {

constexpr int kTurnsOfComparison = 2, kPicturesInTurn = 15;
constexpr double kLeastGainOfPlainPicture = 4.0 / 3;
constexpr std::tuple<const char*, int, int> kShapes[] = {
    {"monitor", 1280, 720}, {"phone", 1280, 576}, {"tablet", 960, 720}};

}  // namespace

void Tour::picture(const Words& words) {
  program_.savePicture(pictures_ + "/" + word(words, 1, "a name") + ".png");
}

void Tour::views(const Words& words) {
  const std::string& name = word(words, 1, "a name");
  const std::string spoken = localisation().language();
  const Vector2 size = windowSize();
  for (const auto& [shape, width, height] : kShapes) {
    resize(width, height);
    for (const std::string& language : localisation().languages()) {
      localisation().setLanguage(language);
      pass(kFrame);
      picture({"picture", fmt::format("{}-{}-{}", name, shape, language)});
      // The picture is saved first, so that a view with a cut-off text is there to look at. Labels
      // that are not running are passed over.
      for (const Label* label : findEvery<Label>()) {
        if (label->isRunning() && label->isCutOff())
          throw std::runtime_error(fmt::format("on a {} \"{}\" is cut off", shape, label->text()));
      }
    }
  }
  localisation().setLanguage(spoken);
  resize(static_cast<int>(size.x), static_cast<int>(size.y));
}

void Tour::window(const Words& words) {
  resize(static_cast<int>(number(words, 1, "width and height")),
         static_cast<int>(number(words, 2, "width and height")));
}

void Tour::resize(int width, int height) {
  program_.resize(width, height);
  pass(3 * kFrame);
}

void Tour::measure(const Words& words) {
  const auto [rate, ofOwnCore, ofAllCores] = program_.measure(number(words, 1, "seconds"), true);
  fmt::print("{}: {:.0f} pictures a second; one takes {:.1f} ms of the game's core, {:.0f} ms of all\n",
             words.size() > 2 ? words[2] : scenes().active().name(), rate, ofOwnCore, ofAllCores);
}

// The two take turns and are weighed by the processor's time, so that it does not matter what else keeps it busy.
void Tour::qualities(const Words&) {
  struct Picture {
    int quality;
    double milliseconds = 0;
    std::size_t triangles = 0;
  } plain{0}, rich{2};
  const auto drawSome = [this] {
    for (int frames = 0; frames < kPicturesInTurn; ++frames) program_.frame(kFrame);
  };
  const int chosen = qualityLevel();
  for (int turn = 0; turn < kTurnsOfComparison; ++turn) {
    for (Picture* picture : {&rich, &plain}) {
      VisualPerformanceSetter::SetQuality(picture->quality);
      drawSome();  // the first ones make meshes and shaders
      const std::clock_t start = std::clock();
      drawSome();
      const double spent = 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
      // Each turn adds its share of the mean over all 30 weighed pictures: 300 ms and then 330 ms
      // add 10 and 11, which makes 21 ms a picture.
      picture->milliseconds += spent / (kPicturesInTurn * kTurnsOfComparison);
      picture->triangles = program_.trianglesDrawn();
    }
  }
  // Put back before the verdict, so that a failure too leaves the quality as it was found.
  VisualPerformanceSetter::SetQuality(chosen);
  const double gain = rich.milliseconds / plain.milliseconds;
  fmt::print("{}: rich {} triangles in {:.1f} ms of all cores, plain {} in {:.1f} ms: {:.2f} times the pictures\n",
             scenes().active().name(), rich.triangles, rich.milliseconds, plain.triangles, plain.milliseconds, gain);
  // The plain picture must have fewer triangles and also allow at least a third more pictures for
  // the same processor time: 20 ms against 16 gives 1.25 and fails, 20 against 12 gives 1.67 and
  // passes.
  if (plain.triangles >= rich.triangles || gain < kLeastGainOfPlainPicture)
    throw std::runtime_error("the plain picture saves too little");
}
