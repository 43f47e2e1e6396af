#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

namespace Engine {

struct Vec2 {
  float x = 0, y = 0;
  bool operator==(const Vec2&) const = default;
  friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
  friend Vec2 operator*(Vec2 a, float f) { return {a.x * f, a.y * f}; }
  float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vec3 {
  float x = 0, y = 0, z = 0;
  Vec3() = default;
  Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
  bool operator==(const Vec3&) const = default;
  friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  friend Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
  friend Vec3 operator*(Vec3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
  Vec2 XY() const { return {x, y}; }
  float Length() const { return std::sqrt(x * x + y * y + z * z); }
};
inline float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }

// RGBA from 0 to 1, alpha not premultiplied.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  bool operator==(const Color&) const = default;
  friend Color operator*(Color x, Color y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
};

// (x, y) is the lower left corner, since y points up.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  bool operator==(const Rect&) const = default;
  bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
};

// Axis-aligned bounding box. Points on its faces are inside.
struct Box {
  Vec3 center, size;
  bool operator==(const Box&) const = default;
  bool Contains(Vec3 p) const { return Touches({p, {}}); }
  Vec3 Closest(Vec3 p) const {
    auto bound = [](float p, float center, float size) { return std::clamp(p, center - size / 2, center + size / 2); };
    return {bound(p.x, center.x, size.x), bound(p.y, center.y, size.y), bound(p.z, center.z, size.z)};
  }
  bool Touches(const Box& other) const {
    const Vec3 apart = center - other.center, reach = (size + other.size) * 0.5f;
    return std::abs(apart.x) <= reach.x && std::abs(apart.y) <= reach.y && std::abs(apart.z) <= reach.z;
  }
};

template <class T>
T Lerp(T from, T to, float t) { return from + (to - from) * t; }
inline float Clamp01(float value) { return std::clamp(value, 0.0f, 1.0f); }
inline constexpr float radians = std::numbers::pi_v<float> / 180;  // per degree

// Use this for every conversion of a float to an integer, since a cast is undefined out of range. Truncates toward zero and saturates;
// NaN gives 0.
inline int32_t ToInt(double value) {
  if (std::isnan(value)) return 0;
  return static_cast<int32_t>(std::clamp(value, -2147483648.0, 2147483647.0));
}
inline int32_t FloorToInt(double value) { return ToInt(std::floor(value)); }

// Affine transform: three basis vectors and the translation.
struct Matrix {
  Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;
  bool operator==(const Matrix&) const = default;
  Vec3 Direction(Vec3 v) const { return x * v.x + y * v.y + z * v.z; }
  Vec3 Point(Vec3 p) const { return Direction(p) + origin; }
  friend Matrix operator*(const Matrix& a, const Matrix& b) {
    return {a.Direction(b.x), a.Direction(b.y), a.Direction(b.z), a.Point(b.origin)};
  }
  Matrix Inverse() const;                                          // all zeros if it is singular
  Vec3 Scale() const { return {Dot(x, Cross(y, z)) < 0 ? -x.Length() : x.Length(), y.Length(), z.Length()}; }  // negative x: mirrored
  Vec3 Degrees() const;                                            // rotation, as passed to Place()
  static Matrix Place(Vec3 position, Vec3 degrees, Vec3 scale);  // rotates about z, then x, then y
};

}  // namespace Engine
