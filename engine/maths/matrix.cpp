/*
 * Builds, applies, takes apart and inverts 4 × 4 transforms. The first three columns of a
 * placement hold the scaled right, up and forward axes, the fourth the position. The methods that
 * take a matrix apart therefore get an axis back by sending a unit vector through direction().
 */
#include "engine/maths/matrix.h"

#include <utility>

Matrix Matrix::placement(Vector3 position, Rotation rotation, Vector3 scale) {
  Vector3 right = rotation.right() * scale.x;
  Vector3 up = rotation.up() * scale.y;
  Vector3 forward = rotation.forward() * scale.z;
  return {{{right.x, up.x, forward.x, position.x},
           {right.y, up.y, forward.y, position.y},
           {right.z, up.z, forward.z, position.z},
           {0, 0, 0, 1}}};
}

Vector3 Matrix::point(Vector3 point) const {
  // Only points are moved by the position; directions leave the fourth column out.
  return direction(point) + position();
}

Vector3 Matrix::direction(Vector3 v) const {
  return {cells[0][0] * v.x + cells[0][1] * v.y + cells[0][2] * v.z,
          cells[1][0] * v.x + cells[1][1] * v.y + cells[1][2] * v.z,
          cells[2][0] * v.x + cells[2][1] * v.y + cells[2][2] * v.z};
}

Rotation Matrix::rotation() const {
  // A mirrored scale shows in the right axis, so forward and up tell the turn.
  return Rotation::looking(direction(kForward), direction(kUp));
}

Vector3 Matrix::scale() const {
  Vector3 right = direction(kRight);
  // Up × forward points along right unless the axes are mirrored. The minus sign goes to x
  // whichever axis had it: (1, -1, 1) comes back as (-1, 1, 1), and rotation() makes up for the
  // difference.
  bool mirrored = dot(cross(direction(kUp), direction(kForward)), right) < 0;
  return {mirrored ? -right.length() : right.length(), direction(kUp).length(), direction(kForward).length()};
}

Matrix Matrix::inverse() const {
  // Gauss-Jordan with the largest pivot, so that views and placements both come back exactly enough.
  Matrix from = *this;
  // Starts as the identity and goes through the same row steps as `from`; once `from` is the
  // identity, this is the inverse.
  Matrix result;
  for (int column = 0; column < 4; ++column) {
    int pivot = column;
    for (int row = column + 1; row < 4; ++row) {
      if (std::fabs(from.cells[row][column]) > std::fabs(from.cells[pivot][column])) pivot = row;
    }
    float divisor = from.cells[pivot][column];
    if (divisor == 0) return {{{}, {}, {}, {}}};
    for (int i = 0; i < 4; ++i) {
      std::swap(from.cells[pivot][i], from.cells[column][i]);
      std::swap(result.cells[pivot][i], result.cells[column][i]);
    }
    for (int i = 0; i < 4; ++i) {
      from.cells[column][i] /= divisor;
      result.cells[column][i] /= divisor;
    }
    for (int row = 0; row < 4; ++row) {
      if (row == column) continue;
      // Copied first, because the loop below overwrites this very cell.
      float factor = from.cells[row][column];
      for (int i = 0; i < 4; ++i) {
        from.cells[row][i] -= factor * from.cells[column][i];
        result.cells[row][i] -= factor * result.cells[column][i];
      }
    }
  }
  return result;
}

Matrix operator*(const Matrix& a, const Matrix& b) {
  Matrix result;
  for (int row = 0; row < 4; ++row) {
    for (int column = 0; column < 4; ++column) {
      float sum = 0;
      for (int i = 0; i < 4; ++i) sum += a.cells[row][i] * b.cells[i][column];
      result.cells[row][column] = sum;
    }
  }
  return result;
}
