/*
 * Does the arithmetic behind movement, turning and noise. Angles are in degrees unless a name says
 * radians, and the angle functions rest on Repeat, which brings a number into one period. Vector
 * turns choose an axis with TurnAxis and then apply a quaternion, so opposite directions are
 * settled in one place. The functions keep no state between calls: a spring's velocity belongs to
 * the caller, who must hand the same variable in again each time.
 */
#include "platform/math/Math.h"

#include <limits>

namespace platform {

// In the usual rounding mode halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4.
int RoundToInt(float v) { return ToIntSaturated(std::nearbyint(v)); }

int ToIntSaturated(double v) {
  constexpr int lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
  if (std::isnan(v)) return 0;
  // The limits are tested before the cast, because casting a number that does not fit an int is
  // undefined.
  return v <= lowest ? lowest : v >= highest ? highest : static_cast<int>(v);
}

float Repeat(float v, float length) {
  if (length <= 0) return 0;
  // Floor, unlike a remainder, also brings negative numbers into the range: -30 with length 360
  // gives 330.
  float rest = v - std::floor(v / length) * length;
  return rest < 0 || rest >= length ? 0 : rest;  // a value just beside a multiple may be rounded onto it
}

// With length 3, v = 4 lies at 4 in a period of 6 and gives 3 - |4 - 3| = 2, already on the way
// back.
float PingPong(float v, float length) { return length - std::abs(Repeat(v, length * 2) - length); }

// The shorter way round, above -180 and up to 180: from 350 to 10 it is 20, and half a turn counts
// as positive.
float DeltaAngle(float from, float to) {
  float delta = Repeat(to - from, 360);
  return delta > 180 ? delta - 360 : delta;
}

// The result is not wrapped: halfway from 350 to 10 is 360.
float LerpAngle(float from, float to, float t) { return from + DeltaAngle(from, to) * Clamp01(t); }

float MoveTowards(float current, float target, float maxDelta) {
  float way = target - current;
  return std::abs(way) <= maxDelta ? target : current + Sign(way) * maxDelta;
}

float MoveTowardsAngle(float current, float target, float maxDelta) {
  float delta = DeltaAngle(current, target);
  // On the way the result may leave 0..360, but on arrival it is the target as given: from 350
  // towards 10 a step of 15 gives 365, a step of 20 gives 10 and not 370.
  return std::abs(delta) <= maxDelta ? target : MoveTowards(current, current + delta, maxDelta);
}

// --- noise -----------------------------------------------------------------------------------------------------

static constexpr std::uint8_t s_Permutation[256] = {
    151, 160, 137, 91,  90,  15,  131, 13,  201, 95,  96,  53,  194, 233, 7,   225, 140, 36,  103, 30,  69,  142,
    8,   99,  37,  240, 21,  10,  23,  190, 6,   148, 247, 120, 234, 75,  0,   26,  197, 62,  94,  252, 219, 203,
    117, 35,  11,  32,  57,  177, 33,  88,  237, 149, 56,  87,  174, 20,  125, 136, 171, 168, 68,  175, 74,  165,
    71,  134, 139, 48,  27,  166, 77,  146, 158, 231, 83,  111, 229, 122, 60,  211, 133, 230, 220, 105, 92,  41,
    55,  46,  245, 40,  244, 102, 143, 54,  65,  25,  63,  161, 1,   216, 80,  73,  209, 76,  132, 187, 208, 89,
    18,  169, 200, 196, 135, 130, 116, 188, 159, 86,  164, 100, 109, 198, 173, 186, 3,   64,  52,  217, 226, 250,
    124, 123, 5,   202, 38,  147, 118, 126, 255, 82,  85,  212, 207, 206, 59,  227, 47,  16,  58,  17,  182, 189,
    28,  42,  223, 183, 170, 213, 119, 248, 152, 2,   44,  154, 163, 70,  221, 153, 101, 155, 167, 43,  172, 9,
    129, 22,  39,  253, 19,  98,  108, 110, 79,  113, 224, 232, 178, 185, 112, 104, 218, 246, 97,  228, 251, 34,
    242, 193, 238, 210, 144, 12,  191, 179, 162, 241, 81,  51,  145, 235, 249, 14,  239, 107, 49,  192, 214, 31,
    181, 199, 106, 157, 184, 84,  204, 176, 115, 121, 50,  45,  127, 4,   150, 254, 138, 236, 205, 93,  222, 114,
    67,  29,  24,  72,  243, 141, 128, 195, 78,  66,  215, 61,  156, 180};

// The mask lets indices past 255 start again at 0, so the noise repeats every 256 units without a
// seam.
static int Permute(int i) { return s_Permutation[i & 255]; }

// One of the twelve directions to a cube's edges, seen from above.
static float Gradient(int hash, float x, float y) {
  // Sixteen hashes share the twelve directions, so some occur twice. Hash 0 gives x + y; hash 5
  // gives -x, because its direction has no part along y.
  hash &= 15;
  float u = hash < 8 ? x : y;
  float v = hash < 4 ? y : hash == 12 || hash == 14 ? x : 0;
  return (hash & 1 ? -u : u) + (hash & 2 ? -v : v);
}

// Each corner of the unit square around the point has a fixed slope, and the four are blended. At
// whole coordinates the nearest corner contributes 0 and the others have no weight, so the result
// there is exactly 0.5.
float PerlinNoise(float x, float y) {
  if (!std::isfinite(x) || !std::isfinite(y)) return 0.5f;
  float left = std::floor(x), bottom = std::floor(y);
  // Wrapping before the cast keeps large coordinates within the range of int.
  int column = static_cast<int>(Repeat(left, 256)), row = static_cast<int>(Repeat(bottom, 256));
  x -= left;
  y -= bottom;
  // Goes from 0 to 1 with no slope at either end, so neighbouring squares join smoothly.
  auto fade = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
  auto corner = [&](int i, int j) { return Gradient(Permute(Permute(Permute(column + i) + row + j)), x - i, y - j); };
  float u = fade(x);
  float noise = Lerp(Lerp(corner(0, 0), corner(1, 0), u), Lerp(corner(0, 1), corner(1, 1), u), fade(y));
  return 0.5f + 0.5f * noise;
}

// --- springs ---------------------------------------------------------------------------------------------------

static float Dot(float a, float b) { return a * b; }

// One step of a critically damped spring, shared by numbers and vectors; the one-number Dot above
// exists so that both fit.
template <class V>
static V Spring(const V& current, const V& target, V& velocity, float smoothTime, float maxSpeed, float deltaTime) {
  // Written as a negation so that NaN is caught along with 0 and negative times; the velocity
  // stays untouched.
  if (!(deltaTime > 0)) return current;
  smoothTime = Max(1e-4f, smoothTime);
  float omega = 2 / smoothTime, x = omega * deltaTime;
  // Approximates exp(-x) and stays stable for long frames: x = 1 gives 1 / 2.715, about 0.368.
  float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  V change = current - target;
  float length = std::sqrt(Dot(change, change)), longest = maxSpeed * smoothTime;
  // Limits speed by shortening the pull: with maxSpeed 10 and smoothTime 0.5 the target acts as if
  // it were at most 5 away.
  if (length > longest) change = change * (longest / length);
  V step = (velocity + change * omega) * deltaTime;
  V result = current - change + (change + step) * decay;
  if (Dot(target - current, result - target) > 0) {  // never past the target
    velocity = V{};
    return target;
  }
  velocity = (velocity - step * omega) * decay;
  return result;
}

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed, float deltaTime) {
  return Spring(current, target, velocity, smoothTime, maxSpeed, deltaTime);
}
Vector2 SmoothDamp(Vector2 current, Vector2 target, Vector2& velocity, float smoothTime, float maxSpeed, float deltaTime) {
  return Spring(current, target, velocity, smoothTime, maxSpeed, deltaTime);
}
Vector3 SmoothDamp(const Vector3& current, const Vector3& target, Vector3& velocity, float smoothTime, float maxSpeed,
                   float deltaTime) {
  return Spring(current, target, velocity, smoothTime, maxSpeed, deltaTime);
}

// --- vectors ---------------------------------------------------------------------------------------------------

// About which `from` turns onto `to`; opposite directions turn in the plane of the game where possible.
static Vector3 TurnAxis(const Vector3& from, const Vector3& to) {
  // The cross product vanishes for parallel directions, so another axis is needed then. The part
  // of z at right angles to start is used: from +x to -x that is z itself. Only a start along z
  // leaves nothing, and x steps in.
  Vector3 start = Normalize(from), axis = Cross(start, Normalize(to));
  if (Length(axis) >= 1e-4f) return axis;
  axis = Vector3(0, 0, 1) - start * start.z;
  return Length(axis) >= 1e-4f ? axis : Vector3(1, 0, 0);
}

Vector3 Slerp(const Vector3& a, const Vector3& b, float t) {
  t = Clamp01(t);
  float angle = Angle(a, b);
  // Nearly equal directions give no dependable axis. A zero vector has angle 0 here and is blended
  // in a straight line too.
  if (angle < 0.01f) return Lerp(a, b, t);
  // Direction and length are blended separately: halfway from (2, 0, 0) to (0, 4, 0) is a vector
  // of length 3 at 45 degrees.
  return Quaternion::AngleAxis(angle * t, TurnAxis(a, b)) * Normalize(a) * LerpUnclamped(Length(a), Length(b), t);
}

template <class V>
static V MoveVector(const V& current, const V& target, float maxDelta) {
  V way = target - current;
  float length = Length(way);
  // The test for 0 matters when maxDelta is negative, as the division would otherwise be by 0.
  return length <= maxDelta || length == 0 ? target : current + way * (maxDelta / length);
}
Vector2 MoveTowards(Vector2 current, Vector2 target, float maxDelta) { return MoveVector(current, target, maxDelta); }
Vector3 MoveTowards(const Vector3& current, const Vector3& target, float maxDelta) {
  return MoveVector(current, target, maxDelta);
}

Vector3 RotateTowards(const Vector3& from, const Vector3& to, float maxRadians, float maxLengthDelta) {
  // A zero vector has no direction to turn, so only the distance limit applies.
  if (Normalize(from) == Vector3() || Normalize(to) == Vector3()) return MoveTowards(from, to, maxLengthDelta);
  float degrees = Min(Angle(from, to), maxRadians * RadToDeg);
  return Quaternion::AngleAxis(degrees, TurnAxis(from, to)) * Normalize(from) *
         MoveTowards(Length(from), Length(to), maxLengthDelta);
}

Vector2 ClampLength(Vector2 v, float maxLength) {
  float length = Length(v);
  return length > maxLength ? v * (maxLength / length) : v;
}

Vector2 Rotate(Vector2 v, float degrees) {
  float sine = std::sin(degrees * DegToRad), cosine = std::cos(degrees * DegToRad);
  return {v.x * cosine - v.y * sine, v.x * sine + v.y * cosine};
}

float SignedAngle(Vector2 from, Vector2 to) {
  // Adding 0 turns -0 into 0, which atan2 would take for half a turn.
  return std::atan2(Cross(from, to) + 0.0f, Dot(from, to) + 0.0f) * RadToDeg;
}
float Angle(Vector2 from, Vector2 to) { return std::abs(SignedAngle(from, to)); }
float Angle(const Vector3& from, const Vector3& to) {
  // Unlike acos of a normalized dot product, atan2 needs no unit vectors and stays exact for tiny
  // angles.
  return std::atan2(Length(Cross(from, to)), Dot(from, to) + 0.0f) * RadToDeg;
}

// --- rotation --------------------------------------------------------------------------------------------------

Quaternion Quaternion::AroundZ(float degrees) {
  float half = degrees * DegToRad / 2;
  return {0, 0, std::sin(half), std::cos(half)};
}

Quaternion Quaternion::AngleAxis(float degrees, const Vector3& axis) {
  float half = degrees * DegToRad / 2;
  Vector3 v = Normalize(axis) * std::sin(half);
  // A zero axis or angle gives the identity, so callers need not check for them.
  return v == Vector3() ? Quaternion() : Quaternion{v.x, v.y, v.z, std::cos(half)};
}

Quaternion Quaternion::FromTo(const Vector3& from, const Vector3& to) {
  return AngleAxis(platform::Angle(from, to), TurnAxis(from, to));
}

Quaternion Quaternion::Euler(const Vector3& degrees) {
  // The order of the factors matters: EulerAngles takes apart exactly this product, so the two
  // must change together.
  return AngleAxis(degrees.y, {0, 1, 0}) * AngleAxis(degrees.x, {1, 0, 0}) * AroundZ(degrees.z);
}

Vector3 Quaternion::EulerAngles() const {
  float xx = x * x, yy = y * y, zz = z * z, ww = w * w, size = xx + yy + zz + ww;
  if (!(size > 0)) return {};
  // Dividing by the squared length admits quaternions that are not quite of length 1; in the atan2
  // calls below it would cancel out.
  float sine = 2 * (x * w - y * z) / size;
  Vector3 angles;
  if (std::abs(sine) < 0.99999f) {
    angles = {std::asin(sine), std::atan2(2 * (x * z + y * w), ww - xx - yy + zz),
              std::atan2(2 * (x * y + z * w), ww - xx + yy - zz)};
  } else {  // looking straight up or down, y and z turn about the same axis: all of it counts as y
    angles = {Sign(sine) * Pi / 2, std::atan2(2 * (y * w - x * z), ww + xx - yy - zz), 0};
  }
  angles *= RadToDeg;
  return {Repeat(angles.x, 360), Repeat(angles.y, 360), Repeat(angles.z, 360)};
}

float Quaternion::AngleZ() const { return EulerAngles().z; }

float Angle(const Quaternion& a, const Quaternion& b) {
  Quaternion way = Inverse(a) * b;
  // The absolute value treats q and -q as the same rotation, so the angle stays within 0..180.
  return 2 * std::atan2(Length(Vector3{way.x, way.y, way.z}), std::abs(way.w)) * RadToDeg;
}

Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t) {
  t = Clamp01(t);
  float cosine = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
  float side = Sign(cosine);  // b and -b are the same rotation: take the shorter way
  // Rounding can lift the cosine slightly above 1, where acos would give NaN.
  float angle = std::acos(Min(std::abs(cosine), 1.0f)), sine = std::sin(angle);
  float wa = 1 - t, wb = t * side;
  // For nearly equal rotations the sine is too small to divide by, and the linear weights set
  // above are close enough.
  if (sine > 1e-3f) {
    wa = std::sin(wa * angle) / sine;
    wb = std::sin(t * angle) / sine * side;
  }
  return {a.x * wa + b.x * wb, a.y * wa + b.y * wb, a.z * wa + b.z * wb, a.w * wa + b.w * wb};
}

// Keeps the length of from and does not turn past to; exactly opposite vectors turn anticlockwise.
Vector2 RotateTowards(Vector2 from, Vector2 to, float maxDegrees) {
  return Rotate(from, Clamp(SignedAngle(from, to), -maxDegrees, maxDegrees));
}

Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegrees) {
  float angle = Angle(from, to);
  // For limits of 0 or more the angle is above 0 when it divides: 30 of 90 degrees makes t = 1/3.
  return angle <= maxDegrees ? to : Slerp(from, to, maxDegrees / angle);
}

}  // namespace platform
