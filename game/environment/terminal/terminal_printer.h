#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class Label;
class Sound;

// Types the texts of a terminal letter by letter, into any number of labels at once, and chatters while it does.
class TerminalPrinter : public Component {
 public:
  struct Pace {
    float secondsBefore;
    float secondsPerLetter;
  };

  // The label is empty until then.
  void print(Label& label, std::string text, Pace pace);
  bool isPrint() const { return !lines_.empty(); }
  void finish();  // all texts stand whole at once

  void onFrame() override;
  void onDisable() override { finish(); }

  Ref<Sound> charPrint;

  FIELDS(charPrint)

 private:
  struct Line {
    Ref<Label> label;
    std::string text;
    double firstLetter;  // in real time
    float secondsPerLetter;
    int typed = 0;
  };

  void chatter();

  std::vector<Line> lines_;
  double quietAt_ = 0;
};
