#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/run.h"
#include "player/desktop.h"
#include "player/graphics.h"
#include "player/options.h"
#include "player/widget_picture.h"
#include "player/window.h"
#include "player/world_picture.h"

// The game in its window: one run, its picture, and what the player does with it.
class Program {
 public:
  explicit Program(const Options& options);

  // Plays in real time until somebody quits, or for so long.
  void play(std::optional<double> seconds = {});
  // How many pictures a second there were; without drawing, how much faster than real time the game went. What one of
  // them took of the game's own core and of all, in milliseconds, tells the same while others use the machine.
  struct Pace {
    double rate, ofOwnCore, ofAllCores;
  };
  // Plays that much of the game as fast as it can.
  Pace measure(double seconds, bool draws);
  std::size_t trianglesDrawn() { return graphics_.trianglesDrawn(); }
  // One turn of everything, that many seconds long. Without drawing it is many times faster.
  void frame(double seconds, bool draws = true);
  bool isOver() const { return game_->run.isQuitting(); }
  // Quits the game and starts it again. No scene is loaded then.
  void restart();
  void resize(int width, int height);
  void savePicture(const std::string& file);

 private:
  struct Game {
    explicit Game(Graphics& graphics) : world(graphics), widgets(graphics) {}

    Run run;
    Desktop desktop;
    WorldPicture world;
    WidgetPicture widgets;
  };

  void draw();
  void spendSpareTime(double spare);

  Window window_;
  Graphics graphics_;
  int quality_;
  bool isTour_;
  bool alwaysSmooths_;  // edges, whatever it costs
  // What the pictures since the last look at it have left of their time.
  double spareTime_ = 0;
  int picturesSince_ = 0;
  int looksToWait_ = 0;
  std::unique_ptr<Game> game_;
};
