#pragma once

#include <OgreRenderTargetListener.h>
#include <OgreTexture.h>

#include "player/live_triangles.h"

class Graphics;

// Smooth edges for a renderer that can't afford several samples for each pixel. The world is drawn into a texture, and
// from there into the window: a pixel that differs much from its neighbours takes some of their colours, along the
// edge.
class SmoothEdges : public Ogre::RenderTargetListener {
 public:
  explicit SmoothEdges(Graphics& graphics);
  ~SmoothEdges() override;

  void setOn(bool on);
  bool isOn() const { return isOn_; }
  Ogre::Viewport& world() const { return *world_; }  // where it is drawn meanwhile
  void resize();

  void postViewportUpdate(const Ogre::RenderTargetViewportEvent& event) override;

 private:
  void makeTexture();

  Graphics& graphics_;
  bool isOn_ = false;
  Ogre::TexturePtr texture_;
  Ogre::Viewport* world_ = nullptr;
  LiveTriangles wholeWindow_{2};
};
