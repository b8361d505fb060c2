#pragma once

#include <OgreRenderTargetListener.h>

#include <memory>

#include "engine/widgets/drawing/draw_list.h"
#include "player/live_triangles.h"

class Graphics;

// Draws the widgets over the finished world, in one go.
class WidgetPicture : public Ogre::RenderTargetListener {
 public:
  explicit WidgetPicture(Graphics& graphics);
  ~WidgetPicture() override;

  // The list has to last until the frame is drawn. One of the same version is not taken up again.
  void show(const DrawList& list, unsigned version);

  void postViewportUpdate(const Ogre::RenderTargetViewportEvent& event) override;

 private:
  Graphics& graphics_;
  LiveTriangles triangles_{2};
  const DrawList* list_ = nullptr;
  unsigned version_ = 0;
  std::shared_ptr<DrawTexture> white_;
};
