/*
 * Supplies the value types for points, turns, colours and areas, and the scalar helpers under
 * them. Small operations are defined in place, mostly constexpr, and work on nothing but their
 * arguments; longer ones such as SmoothDamp are only declared. Vector blends and boxes build on
 * the plain Min, Max and Clamp, so the way those treat NaN reaches up into them. Angles are in
 * degrees unless a parameter says radians, and z is the depth beside the x, y plane.
 */
#pragma once
// Vectors, rotations, colours and the scalar functions that the whole game computes with.
// Plain comparisons on purpose: std::clamp and fmin behave differently for NaN and inverted limits.

#include <cmath>
#include <cstdint>

namespace platform {

inline constexpr float Pi = 3.14159265358979f;
inline constexpr float DegToRad = Pi / 180.0f;
inline constexpr float RadToDeg = 180.0f / Pi;

// --- scalars ---------------------------------------------------------------------------------------------------

inline constexpr float Min(float a, float b) { return a < b ? a : b; }
// A comparison with NaN is false, so Min and Max then give their second argument: Max(NaN, 1) is
// 1, but Max(1, NaN) is NaN. Swapping the arguments changes that.
inline constexpr float Max(float a, float b) { return a > b ? a : b; }
// The int overloads keep whole numbers exact. A mixed call such as Min(1, 2.0f) is ambiguous and
// does not compile, so the caller has to choose the type.
inline constexpr int Min(int a, int b) { return a < b ? a : b; }
inline constexpr int Max(int a, int b) { return a > b ? a : b; }
// With inverted limits the lower one wins; a NaN value stays NaN.
inline constexpr float Clamp(float v, float lo, float hi) { return v < lo ? lo : v > hi ? hi : v; }
// The test against lo comes first. With lo 10 and hi 0, a value of 5 gives 10, while 20 passes
// that test and gives 0.
inline constexpr int Clamp(int v, int lo, int hi) { return v < lo ? lo : v > hi ? hi : v; }
inline constexpr float Clamp01(float v) { return Clamp(v, 0.0f, 1.0f); }
// Negative zero and NaN are not below 0 either, so both give +1.
inline constexpr float Sign(float v) { return v < 0.0f ? -1.0f : 1.0f; }  // of 0: +1
// At t = 1 rounding can miss b when the two differ greatly in size: from 1e8 to 1 the difference
// rounds to -1e8, and the result is 0.
inline constexpr float LerpUnclamped(float a, float b, float t) { return a + (b - a) * t; }
inline constexpr float Lerp(float a, float b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }

// 2.5 gives 2 and 3.5 gives 4, so halves do not drift upwards over many roundings.
int RoundToInt(float v);         // half to even
// A plain cast of NaN or of a value outside int is undefined in C++; here those cases have fixed
// results.
int ToIntSaturated(double v);    // truncates; NaN gives 0, values outside the range its nearest end
float Repeat(float v, float length);               // into [0, length)
float PingPong(float v, float length);             // there and back within [0, length]
// From 350 to 10 this is 20, not -340. Code that compares or follows angles needs it, since one
// direction can be written as many numbers.
float DeltaAngle(float from, float to);            // shortest way in degrees, (-180, 180]
float LerpAngle(float from, float to, float t);
float MoveTowards(float current, float target, float maxDelta);
float MoveTowardsAngle(float current, float target, float maxDelta);
float PerlinNoise(float x, float y);               // 2D, about 0..1
// Critically damped spring toward `target`; `velocity` is kept by the caller between frames.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed, float deltaTime);

// --- vectors ---------------------------------------------------------------------------------------------------

struct Vector3;

// CreateFixture in BodySimulation.cpp passes arrays of these to Box2D as b2Vec2, so the type must
// stay exactly two floats, x then y, with nothing added.
struct Vector2 {
  float x = 0, y = 0;

  constexpr Vector2() = default;
  constexpr Vector2(float x, float y) : x(x), y(y) {}
  // Explicit, because it drops the depth; the way back to Vector3 is implicit and sets z to 0.
  // Vector3 is still incomplete here, so the body has to follow its definition.
  constexpr explicit Vector2(const Vector3& v);

  constexpr Vector2 operator-() const { return {-x, -y}; }
  constexpr Vector2& operator+=(Vector2 o) { x += o.x; y += o.y; return *this; }
  constexpr Vector2& operator-=(Vector2 o) { x -= o.x; y -= o.y; return *this; }
  constexpr Vector2& operator*=(float s) { x *= s; y *= s; return *this; }
  // Exact comparison of the components: a rounding error makes two vectors unequal, and one that
  // holds NaN does not equal itself.
  constexpr bool operator==(const Vector2&) const = default;
};

struct Vector3 {
  float x = 0, y = 0, z = 0;

  constexpr Vector3() = default;
  constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  constexpr Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) {}

  constexpr Vector3 operator-() const { return {-x, -y, -z}; }
  constexpr Vector3& operator+=(const Vector3& o) { x += o.x; y += o.y; z += o.z; return *this; }
  constexpr Vector3& operator-=(const Vector3& o) { x -= o.x; y -= o.y; z -= o.z; return *this; }
  constexpr Vector3& operator*=(float s) { x *= s; y *= s; z *= s; return *this; }
  constexpr bool operator==(const Vector3&) const = default;
};

constexpr Vector2::Vector2(const Vector3& v) : x(v.x), y(v.y) {}

struct Vector4 {
  float x = 0, y = 0, z = 0, w = 0;
  constexpr bool operator==(const Vector4&) const = default;
};

inline constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
inline constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
inline constexpr Vector2 operator*(Vector2 a, float s) { return {a.x * s, a.y * s}; }
inline constexpr Vector2 operator*(float s, Vector2 a) { return a * s; }
// Nothing tests s: division by 0 gives infinities, or NaN for a component that is 0 itself.
// Normalize checks the length before it divides.
inline constexpr Vector2 operator/(Vector2 a, float s) { return {a.x / s, a.y / s}; }
inline constexpr Vector3 operator+(const Vector3& a, const Vector3& b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
inline constexpr Vector3 operator-(const Vector3& a, const Vector3& b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
inline constexpr Vector3 operator*(const Vector3& a, float s) { return {a.x * s, a.y * s, a.z * s}; }
inline constexpr Vector3 operator*(float s, const Vector3& a) { return a * s; }
inline constexpr Vector3 operator/(const Vector3& a, float s) { return {a.x / s, a.y / s, a.z / s}; }

inline constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
inline constexpr float Dot(const Vector3& a, const Vector3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
// The z part of the 3D product: positive when b lies counter-clockwise of a, 0 when they are
// parallel, and twice the signed area of the triangle they span. Cross({1, 0}, {0, 1}) is 1.
inline constexpr float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }
inline constexpr Vector3 Cross(const Vector3& a, const Vector3& b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline constexpr Vector2 Scale(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
inline constexpr Vector3 Scale(const Vector3& a, const Vector3& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
// Saves the square root where lengths are only compared; the limit must then be squared as well.
inline constexpr float LengthSquared(Vector2 v) { return Dot(v, v); }
inline constexpr float LengthSquared(const Vector3& v) { return Dot(v, v); }
inline float Length(Vector2 v) { return std::sqrt(Dot(v, v)); }
inline float Length(const Vector3& v) { return std::sqrt(Dot(v, v)); }
inline float Distance(Vector2 a, Vector2 b) { return Length(a - b); }
inline float Distance(const Vector3& a, const Vector3& b) { return Length(a - b); }
// A vector too short to have a direction (up to 1e-5) gives zero.
inline Vector2 Normalize(Vector2 v) { float l = Length(v); return l > 1e-5f ? v / l : Vector2(); }
// A NaN length fails the comparison too, so it gives zero instead of spreading.
inline Vector3 Normalize(const Vector3& v) { float l = Length(v); return l > 1e-5f ? v / l : Vector3(); }
// The way from b to c, t = 0..1, on a smooth curve that passes through all four.
inline constexpr Vector3 CurveThrough(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d, float t) {
  // A Catmull-Rom spline. At t = 0 only b * 2 is left, halved to b; at t = 1 the terms in a, b and
  // d cancel and c remains. The slope is (c - a) / 2 at b and (d - b) / 2 at c, so the next
  // stretch, called with b, c, d and a further point, joins without a kink. t is not clamped.
  return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) * 0.5f;
}
inline constexpr Vector2 Lerp(Vector2 a, Vector2 b, float t) { return a + (b - a) * Clamp01(t); }
inline constexpr Vector3 Lerp(const Vector3& a, const Vector3& b, float t) { return a + (b - a) * Clamp01(t); }
Vector3 Slerp(const Vector3& a, const Vector3& b, float t);
Vector2 MoveTowards(Vector2 current, Vector2 target, float maxDelta);
Vector3 MoveTowards(const Vector3& current, const Vector3& target, float maxDelta);
Vector2 SmoothDamp(Vector2 current, Vector2 target, Vector2& velocity, float smoothTime, float maxSpeed, float deltaTime);
Vector3 SmoothDamp(const Vector3& current, const Vector3& target, Vector3& velocity, float smoothTime, float maxSpeed,
                   float deltaTime);
// Turns by at most `maxRadians` and grows or shrinks by at most `maxLengthDelta`.
Vector3 RotateTowards(const Vector3& from, const Vector3& to, float maxRadians, float maxLengthDelta);
Vector2 ClampLength(Vector2 v, float maxLength);
Vector2 Rotate(Vector2 v, float degrees);          // counter-clockwise
float Angle(Vector2 from, Vector2 to);             // unsigned, degrees; 0 when either has no direction
float Angle(const Vector3& from, const Vector3& to);
float SignedAngle(Vector2 from, Vector2 to);       // counter-clockwise positive
Vector2 RotateTowards(Vector2 from, Vector2 to, float maxDegrees);   // keeps its length; no direction to go to, no turn
inline bool IsFinite(const Vector3& v) { return std::isfinite(v.x) && std::isfinite(v.y) && std::isfinite(v.z); }

// --- rotation --------------------------------------------------------------------------------------------------

struct Quaternion {
  // The default is no turn at all. Inverse and the product with a vector hold only for unit
  // length, which callers must keep when they fill in the components themselves.
  float x = 0, y = 0, z = 0, w = 1;

  static Quaternion AroundZ(float degrees);
  static Quaternion Euler(const Vector3& degrees);   // z, then x, then y
  static Quaternion AngleAxis(float degrees, const Vector3& axis);
  // The shortest turn of one direction onto another; opposite ones turn in the plane of the game.
  static Quaternion FromTo(const Vector3& from, const Vector3& to);

  Vector3 EulerAngles() const;                       // each 0..360
  float AngleZ() const;                              // 0..360
  // Compares components, not turns: q and -q turn everything alike but are unequal.
  constexpr bool operator==(const Quaternion&) const = default;
};

// Negating the axis part reverses the turn without a division, which is right only at length 1.
inline constexpr Quaternion Inverse(const Quaternion& q) { return {-q.x, -q.y, -q.z, q.w}; }
// The right factor acts first: (a * b) * v equals a * (b * v), so the order cannot be swapped.
inline constexpr Quaternion operator*(const Quaternion& a, const Quaternion& b) {
  return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
          a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}
// Rotates without building a matrix. For 90 degrees around z, u is (0, 0, 0.707) and w 0.707; v =
// (1, 0, 0) gives t = (0, 1.414, 0), t * w = (0, 1, 0) and Cross(u, t) = (-1, 0, 0), in sum (0, 1,
// 0).
inline constexpr Vector3 operator*(const Quaternion& q, const Vector3& v) {
  Vector3 u{q.x, q.y, q.z};
  Vector3 t = Cross(u, v) * 2.0f;
  return v + t * q.w + Cross(u, t);
}
float Angle(const Quaternion& a, const Quaternion& b);                                // degrees
Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t);
Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegrees);

// --- colours and areas -----------------------------------------------------------------------------------------

struct Color {
  float r = 0, g = 0, b = 0, a = 0;

  // Without arguments a colour is fully transparent, equal to Clear; with three numbers it is
  // opaque.
  constexpr Color() = default;
  constexpr Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  constexpr bool operator==(const Color&) const = default;

  static const Color White, Black, Clear;
};
// Defined after the struct because a class cannot hold constexpr members of its own type while it
// is incomplete.
inline constexpr Color Color::White{1, 1, 1, 1}, Color::Black{0, 0, 0, 1}, Color::Clear{0, 0, 0, 0};

inline constexpr Color operator*(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
// Alpha is scaled along with the rest; WithAlpha puts it back where only the brightness should
// change.
inline constexpr Color operator*(const Color& c, float s) { return {c.r * s, c.g * s, c.b * s, c.a * s}; }
inline constexpr Color Lerp(const Color& a, const Color& b, float t) {
  t = Clamp01(t);
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  constexpr float xMax() const { return x + width; }
  constexpr float yMax() const { return y + height; }
  constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
  // The far edges are left out, so two rectangles side by side do not both claim a point on their
  // border: x = 0 with width 10 holds 0 but not 10. A width or height of 0 holds nothing.
  constexpr bool Contains(Vector2 p) const { return p.x >= x && p.x < xMax() && p.y >= y && p.y < yMax(); }
  constexpr bool operator==(const Rect&) const = default;
};

// An axis-aligned box in the plane, min <= max.
struct Bounds {
  // Both corners start at the origin, so a box grown by Add from the default also takes in (0, 0).
  // Start from a first point instead when that is not wanted.
  Vector2 min, max;

  constexpr Vector2 Center() const { return (min + max) * 0.5f; }
  constexpr Vector2 Size() const { return max - min; }
  // All edges belong to the box, unlike Rect, so one of zero size still contains its own point.
  constexpr bool Contains(Vector2 p) const { return p.x >= min.x && p.x <= max.x && p.y >= min.y && p.y <= max.y; }
  constexpr bool Overlaps(const Bounds& o) const {
    // Separate on either axis means apart. Touching counts as overlap: 0..1 and 1..2 meet at 1.
    return min.x <= o.max.x && max.x >= o.min.x && min.y <= o.max.y && max.y >= o.min.y;
  }
  constexpr void Add(Vector2 p) {
    min = {Min(min.x, p.x), Min(min.y, p.y)};
    max = {Max(max.x, p.x), Max(max.y, p.y)};
  }
  constexpr bool operator==(const Bounds&) const = default;
};

// The same with its depth.
struct Bounds3 {
  Vector3 min, max;

  constexpr Bounds InPlane() const { return {Vector2(min), Vector2(max)}; }
  constexpr void Add(const Vector3& p) {
    min = {Min(min.x, p.x), Min(min.y, p.y), Min(min.z, p.z)};
    max = {Max(max.x, p.x), Max(max.y, p.y), Max(max.z, p.z)};
  }
  constexpr bool operator==(const Bounds3&) const = default;
};

// Values that one is drawn from at random. Data may write a single number for both ends.
struct Range {
  // Nothing orders the two ends. Random::In blends from one to the other, so min above max still
  // gives values between them.
  float min = 0, max = 0;
};

}  // namespace platform
