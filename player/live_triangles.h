#pragma once

#include <OgreHardwareVertexBuffer.h>
#include <OgreRenderOperation.h>

#include <cstdint>
#include <memory>

// Triangles that are written anew in every frame: particles, lines, widgets. Corners have a place, a place in a texture
// and a colour.
class LiveTriangles {
 public:
  // Of 2 or 3 floats.
  explicit LiveTriangles(int placeFloats);
  ~LiveTriangles();

  void write(const void* corners, std::size_t cornerCount, const std::uint32_t* indices, std::size_t indexCount);
  // The whole, or only a part of the indices.
  Ogre::RenderOperation operation() const;
  void choose(std::size_t firstIndex, std::size_t indexCount);

 private:
  std::size_t cornerSize_;
  std::unique_ptr<Ogre::VertexData> corners_;
  std::unique_ptr<Ogre::IndexData> indices_;
};
