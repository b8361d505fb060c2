/*
 * Checks withoutSmallParts with a limit of 0.5 on triangles that share no vertices. The lone one
 * of 0.1 goes, while an equally small one stays because its corner at (4, 0, 0) coincides with one
 * of the large triangle.
 */
#include "engine/looks/plain_mesh.h"

#include <gtest/gtest.h>

TEST(PlainMesh, LosesWhatLiesAboutAndKeepsTheSmallFacesOfWhatIsLarge) {
  Mesh mesh;
  const auto addFace = [&](Vector3 at, float size) {
    for (const Vector3 corner : {at, at + Vector3{0, 0, size}, at + Vector3{size, 0, 0}}) {
      mesh.indices.push_back(static_cast<std::uint32_t>(mesh.vertices.size()));
      mesh.vertices.emplace_back().position = corner;
    }
  };
  addFace({1, 0.02f, 1}, 0.1f);  // a leaf
  addFace({0, 0, 0}, 4);
  addFace({4, 0, 0}, 0.1f);  // a splinter of the ground

  const Mesh plain = withoutSmallParts(mesh, 0.5f);
  ASSERT_EQ(plain.indices.size(), 6u);
  EXPECT_EQ(plain.vertices[plain.indices[0]].position, Vector3(0, 0, 0));
  EXPECT_EQ(plain.vertices[plain.indices[3]].position, Vector3(4, 0, 0));
}
