#pragma once

#include <string>
#include <vector>

#include "engine/core/dictionary.h"
#include "engine/core/reflection.h"
#include "engine/maths/colour.h"
#include "engine/widgets/drawing/atlas.h"
#include "engine/widgets/drawing/portrait.h"

class Face;

// The icons of everything that has a name, put together from shapes. Each shape is a colour and a path on a sheet of
// 100 × 100, "#8a6a45 M10 90 L90 10 L90 90 Z"; content/theme/icons.json says more.
class IconBook {
 public:
  Dictionary<std::string, std::vector<std::string>> icons;
  // Which things are shown as their look, where they have one: the first entry whose key begins or ends the name.
  Dictionary<std::string, Portrait> portraits;
  // Which names stand for somebody's face: how they begin, and the folder in which the rest of the name is found.
  Dictionary<std::string, std::string> faces;
  // Which icon a thing has whose name is no icon itself: the first entry whose key stands in the name.
  Dictionary<std::string, std::string> iconsOfNames;
  // Which thing a plan shows.
  Dictionary<std::string, std::string> plans;
  // What "@1" stands for in the same way; otherwise "@1" and "@2" are two of the varying colours.
  Dictionary<std::string, Colour> coloursOfNames;
  std::vector<Colour> varyingColours;

  FIELDS(icons, portraits, faces, iconsOfNames, plans, coloursOfNames, varyingColours)

  // What it has already comes first.
  void add(const IconBook& more);

  // Every name has an icon; one that nothing fits has the icon "Unknown".
  const std::vector<std::string>* find(const std::string& name) const;
  bool knows(const std::string& name) const;
  const Face* faceOf(const std::string& name) const;
  Pixels draw(const std::string& name, int size) const;

 private:
  Colour colourOf(std::string_view paint, const std::string& name) const;
};
