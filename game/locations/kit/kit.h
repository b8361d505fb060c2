#pragma once

#include <string>
#include <vector>

#include "engine/core/dictionary.h"
#include "engine/core/reflection.h"
#include "engine/maths/colour.h"

// What places are made of. content/kit/kit.json lists it all by name, and its README tells how a place is written.

// One kind of thing that grows or lies about, only to be seen.
struct Growth {
  std::string look;
  float every = 2;  // metres from one to the next
  float share = 1;  // of the ground that has it; the rest lies between its groups
  float group = 5;  // how wide such a group is
  Vector2 sizes{0.8f, 1.2f};
  Vector2 depth{0.1f, 100};  // how far inside its cover, or beyond its edge
  float vary = 0.1f;         // in brightness

  FIELDS(look, every, share, group, sizes, depth, vary)
};

// A kind of surface: moss, a trodden path, shallow water.
struct Cover {
  std::vector<Colour> tones;
  float patch = 5;      // how wide one tone lies
  float ragged = 0.5f;  // how far its border strays
  float soft = 1.2f;    // metres in which it passes into what lies around; 0 for a shore or a kerb
  float rim = 0;        // darker along its border; below 0 lighter
  float relief = 0.25f;
  std::string core;    // another cover that lies in its middle,
  float coreFrom = 1;  // from so far inside
  std::vector<Growth> growth;

  FIELDS(tones, patch, ragged, soft, rim, relief, core, coreFrom, growth)
};

// A cover that chance spreads over a ground.
struct CoverShare {
  std::string cover;
  float share = 0.3f;
  float size = 6;

  FIELDS(cover, share, size)
};

// The ground of a whole place, from the lowest cover up.
struct Ground {
  std::string cover;
  std::vector<CoverShare> spots;
  std::string steps;  // the sound of a step on it, if it isn't earth
  std::string sign;   // what marks the way out there

  FIELDS(cover, spots, steps, sign)
};

// What lies beyond the place where one can walk: thicket, cliff, water.
struct Edge {
  std::string cover;
  float coverFrom = 0;
  float rise = 0;    // below 0 it is water
  float run = 2;     // metres in which it gets there
  std::string film;  // the template that moves on water
  Colour face;       // of steep slopes
  float gloom = 0;   // 1 is black
  float gloomRun = 5;
  std::vector<Growth> growth;

  FIELDS(cover, coverFrom, rise, run, film, face, gloom, gloomRun, growth)
};

// Something on the walls that face the camera, on that share of their metres.
struct Fitting {
  std::string look;
  float share = 1;

  FIELDS(look, share)
};

// The floor and the walls of one kind of room.
struct RoomStyle {
  std::vector<Colour> floor;
  Vector2 tile{1, 1};  // long and narrow ones are laid like boards
  Colour wall, lowWall, stripe, top;
  float height = 2;
  float ruin = 0;  // how much of the walls has come down
  float windows = 0;
  std::vector<Fitting> fittings;
  std::vector<Growth> litter;
  std::string steps = "sounds/step_stone";

  FIELDS(floor, tile, wall, lowWall, stripe, top, height, ruin, windows, fittings, litter, steps)
};

struct Kit {
  // A name that is not listed raises std::out_of_range.
  static const Cover& cover(const std::string& name);
  static const Ground& ground(const std::string& name);
  static const Edge& edge(const std::string& name);
  static const RoomStyle& room(const std::string& name);
  static bool isLaidByWind(const std::string& look);

  Dictionary<std::string, Cover> covers;
  Dictionary<std::string, Ground> grounds;
  Dictionary<std::string, Edge> edges;
  Dictionary<std::string, RoomStyle> rooms;
  std::vector<std::string> laidByWind;  // looks of which all lie one way

  FIELDS(covers, grounds, edges, rooms, laidByWind)
};

// One of a list of tones, or something between two of them; `part` runs from 0 to 1.
Colour toneAt(const std::vector<Colour>& tones, float part);
