/*
 * Builds transforms from position, angles and scale, recovers the angles and computes inverses.
 * Degrees() depends on how Place() lays out the rotation, so the two must change together.
 */
#include "engine/base/math.h"

namespace Engine {

Matrix Matrix::Place(Vec3 position, Vec3 degrees, Vec3 scale) {
  Matrix result;
  if (degrees != Vec3()) {
    const float cx = std::cos(degrees.x * radians), sx = std::sin(degrees.x * radians);
    const float cy = std::cos(degrees.y * radians), sy = std::sin(degrees.y * radians);
    const float cz = std::cos(degrees.z * radians), sz = std::sin(degrees.z * radians);
    result.x = {cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz};
    result.y = {-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz};
    result.z = {sy * cx, -sx, cy * cx};
  }
  result.x = result.x * scale.x;
  result.y = result.y * scale.y;
  result.z = result.z * scale.z;
  result.origin = position;
  return result;
}

Vec3 Matrix::Degrees() const {
  const Vec3 scale = Scale();
  if (scale.x == 0 || scale.y == 0 || scale.z == 0) return {};
  // In Place(), z.y is -sin(x) times the scale, and the other ratios are tangents of y and z.
  // Rounding can push the sine just past 1, where asin() gives NaN, hence the clamp.
  return Vec3(std::asin(std::clamp(-z.y / scale.z, -1.0f, 1.0f)), std::atan2(z.x, z.z),
              std::atan2(x.y / scale.x, y.y / scale.y)) *
         (1 / radians);
}

Matrix Matrix::Inverse() const {
  // Each product is perpendicular to two basis vectors; divided by the volume, they are the rows
  // of the inverse.
  const Vec3 yz = Cross(y, z), zx = Cross(z, x), xy = Cross(x, y);
  const float volume = Dot(x, yz);
  if (volume == 0) return {{}, {}, {}, {}};
  const float f = 1 / volume;
  Matrix result{{yz.x * f, zx.x * f, xy.x * f}, {yz.y * f, zx.y * f, xy.y * f}, {yz.z * f, zx.z * f, xy.z * f}, {}};
  // Needs the finished basis vectors, and makes the inverse map `origin` back to zero.
  result.origin = result.Direction(origin) * -1;
  return result;
}

}  // namespace Engine
