#pragma once

#include "engine/maths/rotation.h"

// A 4 × 4 matrix for placements and views; `cells[row][column]`, and vectors stand to its right.
struct Matrix {
  float cells[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

  // Scales first, then turns, then moves.
  static Matrix placement(Vector3 position, Rotation rotation, Vector3 scale);

  Vector3 point(Vector3 point) const;
  Vector3 direction(Vector3 direction) const;

  Vector3 position() const { return {cells[0][3], cells[1][3], cells[2][3]}; }
  Rotation rotation() const;
  Vector3 scale() const;

  // A matrix that flattens the world has no way back; it gives zeros.
  Matrix inverse() const;
};

Matrix operator*(const Matrix& a, const Matrix& b);
