#pragma once

#include <string>
#include <vector>

#include "engine/maths/vector2.h"
#include "player/tour/words.h"

class Program;

// Plays the game by a written list of steps, as a player would, and fails where one of them fails.
// tests/tours/README.md tells how the steps are written.
class Tour {
 public:
  Tour(Program& program, std::string pictures) : program_(program), pictures_(std::move(pictures)) {}

  // Throws at the first step that fails, after taking a picture of what was seen then.
  void play(const std::string& file);

 private:
  // Tours count in frames of one length, so that they go the same way on a slow machine.
  static constexpr double kFrame = 1.0 / 30;

  struct Verb;
  static const std::vector<Verb>& verbs();

  void step(const Words& words);
  void wait(const Words& words);
  void pass(double seconds);

  // Getting somewhere (tour_scenes.cpp).
  void scene(const Words& words);
  void begin(const Words& words);
  void story(const Words& words);
  void chapter(const Words& words);
  void listen(const Words& words);
  void go(const Words& words);
  void restart(const Words& words);
  void passLoadingScreen();

  // What a player's hands do (tour_input.cpp).
  void tap(const Words& words);
  void touch(const Words& words);
  void stick(const Words& words);
  void follow(const Words& words);
  void pad(const Words& words);
  void takeUpGamepad();
  void hold(const Words& words);
  void drag(const Words& words);
  void carry(const Words& words);
  void release(const Words& words);
  void key(const Words& words);
  void type(const Words& words);
  // A point of the screen: the middle of a widget or thing, or "at 200 300" from the lower left corner.
  static Vector2 pointOf(const Words& words, std::size_t& next);

  // What spares him hours of play (tour_shortcuts.cpp).
  void give(const Words& words);
  void put(const Words& words);
  void stat(const Words& words);
  void earn(const Words& words);
  void spawn(const Words& words);
  void build(const Words& words);
  void mail(const Words& words);
  void store(const Words& words);
  void billing(const Words& words);
  void days(const Words&) { hasNewDays_ = true; }
  void later(const Words& words);
  void hour(const Words& words);

  // What is seen, and how fast (tour_pictures.cpp).
  void picture(const Words& words);
  void views(const Words& words);
  void window(const Words& words);
  void measure(const Words& words);
  void qualities(const Words& words);
  void resize(int width, int height);

  // Looking at the game and reaching into it (tour_values.cpp).
  void expect(const Words& words);
  void await(const Words& words);
  void set(const Words& words);
  void call(const Words& words);
  // Answers what is wrong with a condition, or nothing.
  static std::string failure(const Words& words, std::size_t from);

  Program& program_;
  std::string pictures_;
  int frames_ = 0;
  bool hasNewDays_ = false;
};
