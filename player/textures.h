#pragma once

#include <OgreTexture.h>

#include <map>
#include <memory>

#include "engine/widgets/drawing/draw_list.h"

// Pictures that the game has painted, in the memory of the graphics card. One that changes is taken up again, one that
// the game lets go of is forgotten.
class Textures {
 public:
  ~Textures();

  const Ogre::TexturePtr& get(const std::shared_ptr<const DrawTexture>& source);
  // What is drawn into this one is seen in place of the game's own pixels.
  const Ogre::TexturePtr& drawInto(const std::shared_ptr<const DrawTexture>& source, int width, int height);
  void forgetUnused();

 private:
  struct Entry {
    std::shared_ptr<const DrawTexture> source;
    Ogre::TexturePtr texture;
    unsigned version = 0;
  };

  void make(Entry& entry, unsigned width, unsigned height, int usage);

  std::map<const DrawTexture*, Entry> entries_;
  int made_ = 0;
};
