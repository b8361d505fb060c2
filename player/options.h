#pragma once

#include <string>

// What the command line asks for.
struct Options {
  bool wantsHelp = false;
  bool embedded = false;  // the renderer of phones
  int width = 1280;
  int height = 720;
  bool fullScreen = false;
  int quality = 2;
  int samples = 0;           // for each pixel, against jagged edges; too much for a software renderer
  bool smoothEdges = false;  // in any case, not only where there is time left
  std::string gallery;       // part of the names to show
  int crowd = 0;             // things to show instead of the game
  double measured = 0;       // seconds
  bool opensScene = true;
  std::string scene;
  std::string picture;
  std::string tour;
  std::string pictures = "pictures";
};

// Throws with the list of all options when it doesn't understand one.
Options parseOptions(int count, char** arguments);
std::string usage();
