/*
 * Keeps one buffer of corners and one of indices that are filled again and again, and describes
 * them to Ogre as a list of triangles. Each write sets the range to all indices; a caller may then
 * narrow it and draw several parts of the same buffers in turn.
 */
#include "player/live_triangles.h"

#include <OgreHardwareBufferManager.h>

#include <bit>

LiveTriangles::LiveTriangles(int placeFloats)
    : corners_(std::make_unique<Ogre::VertexData>()), indices_(std::make_unique<Ogre::IndexData>()) {
  auto& layout = *corners_->vertexDeclaration;
  std::size_t at = 0;
  // Elements follow each other without gaps. With three floats the texture place starts at byte 12
  // and the colour at 20, 24 bytes in all; with two floats at 8 and 16, 20 in all. The caller's
  // own struct must be laid out the same way.
  const auto add = [&](Ogre::VertexElementType type, Ogre::VertexElementSemantic meaning) {
    layout.addElement(0, at, type, meaning);
    at += Ogre::VertexElement::getTypeSize(type);
  };
  add(placeFloats == 2 ? Ogre::VET_FLOAT2 : Ogre::VET_FLOAT3, Ogre::VES_POSITION);
  add(Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES);
  add(Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
  cornerSize_ = at;
}

LiveTriangles::~LiveTriangles() = default;

void LiveTriangles::write(const void* corners, std::size_t cornerCount, const std::uint32_t* indices,
                          std::size_t indexCount) {
  corners_->vertexCount = cornerCount;
  // Set before the way out below, so that an empty write leaves nothing to draw instead of the
  // indices of the frame before.
  choose(0, indexCount);
  if (!cornerCount || !indexCount) return;

  // Buffers grow in powers of two, so that they soon stop being replaced.
  auto& manager = Ogre::HardwareBufferManager::getSingleton();
  constexpr auto kUse = Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE;
  auto& binding = *corners_->vertexBufferBinding;
  // For 100 corners it makes room for 128, and is replaced only when more than 128 come.
  if (!binding.isBufferBound(0) || binding.getBuffer(0)->getNumVertices() < cornerCount)
    binding.setBinding(0, manager.createVertexBuffer(cornerSize_, std::bit_ceil(cornerCount), kUse));
  // True lets the driver throw the old content away, so it needn't wait for a picture that still
  // reads it.
  binding.getBuffer(0)->writeData(0, cornerCount * cornerSize_, corners, true);

  if (!indices_->indexBuffer || indices_->indexBuffer->getNumIndexes() < indexCount) {
    indices_->indexBuffer =
        manager.createIndexBuffer(Ogre::HardwareIndexBuffer::IT_32BIT, std::bit_ceil(indexCount), kUse);
  }
  indices_->indexBuffer->writeData(0, indexCount * sizeof(std::uint32_t), indices, true);
}

void LiveTriangles::choose(std::size_t firstIndex, std::size_t indexCount) {
  indices_->indexStart = firstIndex;
  indices_->indexCount = indexCount;
}

// Holds bare pointers to the data of this object, which has to outlive every use of it.
Ogre::RenderOperation LiveTriangles::operation() const {
  Ogre::RenderOperation operation;
  operation.vertexData = corners_.get();
  operation.indexData = indices_.get();
  operation.useIndexes = true;
  operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
  return operation;
}
