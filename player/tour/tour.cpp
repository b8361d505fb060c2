/*
 * Plays a tour: play() reads the file line by line, and step() looks up the first word in the
 * table of verbs and calls the member function beside it. Game time moves while a step runs, for
 * the greater part through pass(), which asks the program for frames of one fixed length. A step
 * reports failure by throwing; play() adds the file, the line number and the text of the line, and
 * the rest of the tour is not played.
 */
#include "player/tour/tour.h"

#include <fmt/core.h>

#include <fstream>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "player/program.h"

namespace {

// It must not matter on which day a tour is played.
constexpr auto kFirstDay = std::chrono::sys_days{std::chrono::year{2026} / 5 / 4} + std::chrono::hours(10);
// Few frames are worth drawing when nobody watches.
constexpr int kFramesPerPicture = 45;

}  // namespace

struct Tour::Verb {
  const char* name;
  void (Tour::*play)(const Words&);
};

// A new step needs its row here, or step() will not find it. "wear" shares give(), which looks at
// the first word again to tell the two apart.
const std::vector<Tour::Verb>& Tour::verbs() {
  static const std::vector<Verb> all = {
      {"wait", &Tour::wait},       {"scene", &Tour::scene},     {"begin", &Tour::begin},
      {"story", &Tour::story},     {"listen", &Tour::listen},   {"go", &Tour::go},
      {"restart", &Tour::restart}, {"tap", &Tour::tap},         {"touch", &Tour::touch},
      {"stick", &Tour::stick},     {"pad", &Tour::pad},         {"hold", &Tour::hold},
      {"drag", &Tour::drag},       {"carry", &Tour::carry},     {"release", &Tour::release},
      {"key", &Tour::key},         {"type", &Tour::type},       {"give", &Tour::give},
      {"wear", &Tour::give},       {"put", &Tour::put},         {"stat", &Tour::stat},
      {"earn", &Tour::earn},       {"spawn", &Tour::spawn},     {"build", &Tour::build},
      {"mail", &Tour::mail},       {"store", &Tour::store},     {"later", &Tour::later},
      {"hour", &Tour::hour},       {"picture", &Tour::picture}, {"views", &Tour::views},
      {"window", &Tour::window},   {"measure", &Tour::measure}, {"qualities", &Tour::qualities},
      {"expect", &Tour::expect},   {"await", &Tour::await},     {"set", &Tour::set},
      {"call", &Tour::call},       {"billing", &Tour::billing}, {"chapter", &Tour::chapter},
      {"days", &Tour::days},       {"follow", &Tour::follow},
  };
  return all;
}

void Tour::play(const std::string& file) {
  std::ifstream lines(file);
  if (!lines) throw std::runtime_error("there is no tour " + file);
  time().setWall(kFirstDay);  // from here on the calendar moves with the frames
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    // Empty lines count too, so that the number in a failure is that of the file.
    ++number;
    const Words words = wordsOf(line);
    if (words.empty()) continue;
    try {
      step(words);
    } catch (const std::exception& failure) {
      program_.savePicture(fmt::format("{}/failed-line-{}.png", pictures_, number));
      throw std::runtime_error(fmt::format("{}:{}: {}: {}", file, number, line, failure.what()));
    }
  }
  logInfo("the tour {} went well", file);
}

void Tour::step(const Words& words) {
  for (const Verb& verb : verbs()) {
    if (words[0] == verb.name) return (this->*verb.play)(words);
  }
  throw std::runtime_error("nobody knows this step");
}

// Half a frame is taken off the limit so that rounding in the sum cannot add a frame: pass(kFrame)
// runs one, pass(0.1) three and pass(0) none.
void Tour::pass(double seconds) {
  for (double time = 0; time < seconds - kFrame / 2; time += kFrame) {
    program_.frame(kFrame, ++frames_ % kFramesPerPicture == 0);
    if (program_.isOver()) throw std::runtime_error("the game has ended");
  }
}

void Tour::wait(const Words& words) {
  pass(number(words, 1, "seconds"));
}
