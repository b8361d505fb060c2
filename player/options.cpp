/*
 * Turns the command line into an Options value and writes the help, both from one table whose rows
 * pair a name with a sample value, a help text and a setter. parseOptions finds the row of an
 * argument, takes a value where the row shows one, and runs the setter on its own Options. What it
 * doesn't understand leaves as std::invalid_argument, with a text meant for the player.
 */
#include "player/options.h"

#include <fmt/core.h>

#include <functional>
#include <stdexcept>
#include <vector>

#include "engine/text/strings.h"

namespace {

struct Option {
  const char* name;
  const char* value;  // how the help calls it; empty for a switch. Where bars stand in it, there are no others
  const char* help;
  // Gets an empty string for a switch. It may let std::stoi and std::stod throw, since
  // parseOptions turns that into a hint.
  std::function<void(Options&, const std::string&)> set;
};

void setSize(Options& options, const std::string& size) {
  const auto cross = size.find('x');
  if (cross == std::string::npos) throw std::invalid_argument(size);
  // std::stoi stops at the first character that is no digit, so "1280x720" gives 1280 here, and
  // 720 from behind the cross.
  options.width = std::stoi(size);
  options.height = std::stoi(size.substr(cross + 1));
  // "0x720" also reads as two numbers, so the range needs a check of its own.
  if (options.width < 1 || options.height < 1) throw std::invalid_argument(size);
}

const std::vector<Option>& allOptions() {
  static const std::vector<Option> all = {
      {"--help", "", "shows this list", [](Options& options, const std::string&) { options.wantsHelp = true; }},
      {"--renderer", "gl|gles2", "OpenGL of desktops or of phones",
       [](Options& options, const std::string& name) { options.embedded = name == "gles2"; }},
      {"--size", "1280x720", "of the window", &setSize},
      {"--fullscreen", "", "fills the display",
       [](Options& options, const std::string&) { options.fullScreen = true; }},
      {"--quality", "0|1|2", "how rich the picture is",
       [](Options& options, const std::string& level) { options.quality = std::stoi(level); }},
      {"--samples", "0|2|4|8", "for each pixel, against jagged edges",
       [](Options& options, const std::string& count) { options.samples = std::stoi(count); }},
      {"--smooth", "", "smooths edges also where that costs pictures a second",
       [](Options& options, const std::string&) { options.smoothEdges = true; }},
      {"--scene", "NAME", "begins there", [](Options& options, const std::string& name) { options.scene = name; }},
      {"--gallery", "all", "shows all looks, or those with that in their names",
       [](Options& options, const std::string& part) { options.gallery = part; }},
      {"--crowd", "1500", "shows that many things and a few people",
       [](Options& options, const std::string& count) { options.crowd = std::stoi(count); }},
      {"--measure", "SECONDS", "tells how many pictures a second there are, and ends",
       [](Options& options, const std::string& seconds) { options.measured = std::stod(seconds); }},
      {"--picture", "FILE", "saves what is seen after two seconds, and ends",
       [](Options& options, const std::string& file) { options.picture = file; }},
      {"--tour", "FILE", "plays the steps of a file, and fails where one fails",
       [](Options& options, const std::string& file) { options.tour = file; }},
      {"--pictures", "FOLDER", "where a tour's pictures go",
       [](Options& options, const std::string& folder) { options.pictures = folder; }},
  };
  return all;
}

// Bars around both let only a whole choice match: "gl" is found as "|gl|" in "|gl|gles2|", while
// "gles" isn't. Choices without bars accept whatever comes, also the empty value of a switch.
bool canBe(const std::string& choices, const std::string& value) {
  return !contains(choices, "|") || contains("|" + choices + "|", "|" + value + "|");
}

}  // namespace

std::string usage() {
  std::string text = "./play [options]";
  for (const Option& option : allOptions())
    text += fmt::format("\n  {:24}{}", std::string(option.name) + " " + option.value, option.help);
  return text;
}

Options parseOptions(int count, char** arguments) {
  Options options;
  for (int place = 1; place < count; ++place) {
    const std::string name = arguments[place];
    const Option* found = nullptr;
    for (const Option& option : allOptions()) {
      if (name == option.name) found = &option;
    }
    if (!found) throw std::invalid_argument("there is no option " + name + "\n" + usage());
    const bool takesValue = *found->value;
    // The place moves on only for an option with a value, since && skips its second half for a
    // switch. The next argument is taken as it is, so "--scene --help" asks for a scene named
    // "--help".
    if (takesValue && ++place >= count) throw std::invalid_argument(name + " needs a value\n" + usage());
    const std::string value = takesValue ? arguments[place] : "";
    try {
      if (!canBe(found->value, value)) throw std::invalid_argument(value);
      found->set(options, value);
    } catch (const std::logic_error&) {  // no number, or none that can be meant
      // std::invalid_argument and std::out_of_range are both logic errors, so letters, numbers too
      // large and wrong choices end alike.
      throw std::invalid_argument(fmt::format("{} is written like this: {} {}", name, name, found->value));
    }
  }
  return options;
}
