#pragma once

#include <memory>
#include <string>

#include "engine/content/asset.h"

struct DrawTexture;

// A picture for materials, or one that a camera draws into. Without a window it has its name and size only.
class Texture : public Asset {
 public:
  std::string file;  // in the content folder; empty for pictures made while the game runs
  int width = 0;
  int height = 0;
  std::shared_ptr<DrawTexture> pixels;  // loaded or painted by whoever needs them

  // For whoever draws with it. None for one that nobody has painted yet.
  virtual std::shared_ptr<DrawTexture> picture() { return pixels; }

  FIELDS(file, width, height)
};
