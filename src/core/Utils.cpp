/*
 * Implements the shared checks, random values, smoothing, geometry and text helpers. Nearly all of
 * it works from its arguments alone; the exceptions read the frame values that the main manager
 * and the pause menu write, draw from a random generator, or ask the system clock. The vector
 * forms of deviation and approach hand each component to the scalar form, so a change there
 * reaches them too. The smoothing forms with an elapsed time write it back through the reference,
 * so the caller has to keep it between frames.
 */
#include "core/Utils.h"

#include <chrono>
#include <ctime>
#include <limits>
#include <mutex>

#include "platform/data/Localization.h"
#include "platform/drawing/Material.h"
#include "platform/drawing/Texture.h"
#include "platform/math/Random.h"
#include "platform/system/Application.h"

namespace Talvo::Utils {

namespace {

// The smallest positive float, so a comparison with it sorts out zero and negative values but
// hardly any real quantity.
constexpr float Epsilon = std::numeric_limits<float>::denorm_min();

float Deviate(float value, float amount) { return value + amount * (2 * Random::Shared().Value() - 1); }

}  // namespace

bool IsGameRunning() { return DeltaTime > Epsilon && !IsPauseMenuActive; }

// The extents are half sizes measured from the centre: an extent of 2 covers a width of 4.
bool IsMainCharacterInsideBox(const Vector3& centre, Vector2 extents) {
  Vector3 distance = Abs(MainCharacterPosition - centre);
  return distance.x < extents.x && distance.y < extents.y;
}

bool IsAnyPlayerTag(const SceneObject& object) {
  return IsPlayer(object) || object.tag == PlayerStayInWaterTag || object.tag == PlayerTag;
}

bool IsTaggedAs(const SceneObject& object, std::string_view tag, bool checkParents) {
  // Climbs from the object to its root; without checkParents the loop ends after the object
  // itself.
  for (const SceneObject* o = &object; o; o = checkParents ? o->Parent() : nullptr)
    if (o->tag == tag) return true;
  return false;
}

const std::array<int, 4> LightSourceIDs{PropertyId("_LightSource"), PropertyId("_LightSource2"),
                                        PropertyId("_LightSource3"), PropertyId("_LightSource4")};

void InitLocalization() { Localization::SetLanguage(std::string(GetSystemLanguage())); }
void Quit() { platform::Quit(); }

std::shared_ptr<Texture> MakeTexture(int width, int height, const Color& color) {
  return Texture::FromColor(color, width, height);
}

SceneObject& CreateNonSerializableObject(std::string name) {
  SceneObject& object = World::Create(std::move(name));
  object.tag = NonSerializableTag;
  return object;
}

// Has a generator of its own behind a lock, because the other helpers here draw from the shared
// one without locking.
float GetThreadSafeRandomNumber(float max) {
  static std::mutex mutex;
  static Random random;
  std::lock_guard lock(mutex);
  return random.Value() * max;
}

float GetRandomDeviation(float value, float deviation) { return Deviate(value, deviation); }

Vector2 GetRandomDeviation(Vector2 value, float deviation) {
  return {Deviate(value.x, deviation), Deviate(value.y, deviation)};
}

// The spread grows with the value: 200 with 0.1 ends between 180 and 220, and 0 stays 0.
float GetRandomPercentualDeviation(float value, float percentageDeviation) {
  return Deviate(value, value * percentageDeviation);
}

Vector2 GetRandomPercentualDeviation(Vector2 value, float percentageDeviation) {
  return {Deviate(value.x, value.x * percentageDeviation), Deviate(value.y, value.y * percentageDeviation)};
}

// Only ever moves towards zero: 50 with 0.2 ends between 40 and 50.
float GetRandomPercentualReduction(float value, float percentage) {
  return value * (1 - percentage * Random::Shared().Value());
}

Vector2 RandomVector2(float minValue, float maxValue) {
  Random& random = Random::Shared();
  return {random.Range(minValue, maxValue), random.Range(minValue, maxValue)};
}

Vector3 RandomVector3(float minValue, float maxValue) {
  Random& random = Random::Shared();
  return {random.Range(minValue, maxValue), random.Range(minValue, maxValue), random.Range(minValue, maxValue)};
}

float SignZeroed(float value) { return std::abs(value) <= Epsilon ? 0 : Sign(value); }

float GetPercentageInRange(float value, float minRange, float maxRange) {
  float range = maxRange - minRange;
  // An empty or reversed range answers 0 before the division; 15 in 10..20 gives 0.5.
  return range <= Epsilon ? 0 : Clamp01((value - minRange) / range);
}

float RescaleAndClamp(float value, float oldMin, float oldMax, float newMin, float newMax) {
  // Equal old bounds would divide by zero. Otherwise 5 in 0..10, rescaled to 100..200, becomes 5 *
  // 100 / 10 + 100 = 150.
  if (oldMin == oldMax) return newMin;
  return Clamp((value - oldMin) * (newMax - newMin) / (oldMax - oldMin) + newMin, newMin, newMax);
}

bool Approximately(const Vector3& a, const Vector3& b) {
  auto near = [](float p, float q) {
    // The tolerance is a millionth of the larger magnitude, about 0.001 near 1000. The small floor
    // is needed for two zeros, where a purely relative test would ask 0 < 0 and fail.
    return std::abs(q - p) < Max(0.000001f * Max(std::abs(p), std::abs(q)), 8 * Epsilon);
  };
  return near(a.x, b.x) && near(a.y, b.y) && near(a.z, b.z);
}

// Solves the approach exactly for a target moving evenly during the step, instead of adding speed
// times distance, so the result hardly depends on how time is cut into frames. From 0 to a resting
// target at 10 with speed * deltaTime = 1, v is 0 and x is 10 - 10 * exp(-1), about 6.32.
float SmoothApproach(float pastPosition, float pastTargetPosition, float targetPosition, float speed, float deltaTime) {
  if (std::abs(speed) <= Epsilon) return pastPosition;
  // Without time `t` is 0 and `x` not a number, for which Min and Max answer with the target.
  float t = speed * deltaTime;
  float v = (targetPosition - pastTargetPosition) / t;
  float x = targetPosition - v + (pastPosition - pastTargetPosition + v) * std::exp(-t);
  // The side on which the step began decides the limit: from below the result may not exceed the
  // target, from above it may not fall under it.
  return pastPosition < targetPosition ? Min(x, targetPosition) : Max(x, targetPosition);
}

Vector2 SmoothApproach(Vector2 pastPosition, Vector2 pastTargetPosition, Vector2 targetPosition, float speed,
                       float deltaTime) {
  return {SmoothApproach(pastPosition.x, pastTargetPosition.x, targetPosition.x, speed, deltaTime),
          SmoothApproach(pastPosition.y, pastTargetPosition.y, targetPosition.y, speed, deltaTime)};
}

Vector3 SmoothApproach(const Vector3& pastPosition, const Vector3& pastTargetPosition, const Vector3& targetPosition,
                       float speed, float deltaTime) {
  return {SmoothApproach(pastPosition.x, pastTargetPosition.x, targetPosition.x, speed, deltaTime),
          SmoothApproach(pastPosition.y, pastTargetPosition.y, targetPosition.y, speed, deltaTime),
          SmoothApproach(pastPosition.z, pastTargetPosition.z, targetPosition.z, speed, deltaTime)};
}

float SmoothStep(float from, float to, float t) {
  t = Clamp01(t);
  // The curve starts and ends with no slope: t = 0.25 gives 0.0625 * 2.5 = 0.15625, and t = 0.5
  // gives 0.5.
  float u = t * t * (3 - 2 * t);
  return from * (1 - u) + to * u;
}

Vector3 SmoothStepVector3(const Vector3& from, const Vector3& to, float t) {
  return {SmoothStep(from.x, to.x, t), SmoothStep(from.y, to.y, t), SmoothStep(from.z, to.z, t)};
}

// Time advances before the value is taken, so the first call already moves. From 0 to 10 over 1
// second, a first step of 0.25 returns 1.5625. A transition without length returns the end value
// and leaves the elapsed time alone.
float InterpolateComponent(float from, float to, float& elapsedTime, float deltaTime, float transitionTime) {
  if (transitionTime <= Epsilon) return to;
  elapsedTime = Min(elapsedTime + deltaTime, transitionTime);
  return SmoothStep(from, to, elapsedTime / transitionTime);
}

Vector3 SmoothStepVector3(const Vector3& from, const Vector3& to, float& elapsedTime, float deltaTime,
                          float transitionTime) {
  // One weight is worked out for all components, because a call for each of them would advance the
  // shared elapsed time three times.
  float u = InterpolateComponent(0, 1, elapsedTime, deltaTime, transitionTime);   // smooth already
  return from * (1 - u) + to * u;
}

Vector2 SmoothStepVector2(Vector2 from, Vector2 to, float& elapsedTime, float deltaTime, float transitionTime) {
  return Vector2(SmoothStepVector3(from, to, elapsedTime, deltaTime, transitionTime));
}

Vector2 SmoothStepVector2(Vector2 from, Vector2 to, Vector2& elapsedTimes, float deltaTime, Vector2 transitionTimes) {
  return {InterpolateComponent(from.x, to.x, elapsedTimes.x, deltaTime, transitionTimes.x),
          InterpolateComponent(from.y, to.y, elapsedTimes.y, deltaTime, transitionTimes.y)};
}

Vector3 SmoothStepVector3(const Vector3& from, const Vector3& to, Vector3& elapsedTimes, float deltaTime,
                          const Vector3& transitionTimes) {
  return {InterpolateComponent(from.x, to.x, elapsedTimes.x, deltaTime, transitionTimes.x),
          InterpolateComponent(from.y, to.y, elapsedTimes.y, deltaTime, transitionTimes.y),
          InterpolateComponent(from.z, to.z, elapsedTimes.z, deltaTime, transitionTimes.z)};
}

float CalculateSlopeFromNormal(Vector2 normal, Vector2 up) {
  // Ground that rises to the right has a normal leaning left: with up (0, 1) and a normal halfway
  // between left and up, this is -45 and the result is 45.
  float slope = Sign(normal.x) * Sign(up.y) * Angle(normal, up);
  // Normals more than 90 degrees from up belong to ceilings and are folded back, so 135 becomes 45
  // and the result stays within -90..90.
  return slope > 90 ? 180 - slope : slope < -90 ? -180 - slope : -slope;
}

Vector3 NearestPointOnFiniteLine(const Vector3& start, const Vector3& end, const Vector3& point) {
  Vector3 direction = Normalize(end - start);
  // The projection is measured along the line from the start and limited to its length, so a point
  // beyond either end gets that end.
  return start + direction * Clamp(Dot(point - start, direction), 0.0f, Distance(start, end));
}

float SignedDistanceToFiniteLine(Vector2 start, Vector2 end, Vector2 point) {
  // With a direction of length 1 the cross product is a distance: for a line from (0, 0) to (10,
  // 0), the point (3, 2) gives 2.
  return Cross(Normalize(end - start), point - start);
}

bool IsPointOnPositiveNormalSide(const Vector3& point, const Vector3& lineA, const Vector3& lineB) {
  // Only the sign matters, so nothing is normalized; a point exactly on the line gives false.
  return Cross(Vector2(lineB - lineA), Vector2(point - lineA)) > 0;
}

float AreaOfTriangle(float len1, float len2, float len3) {
  float s = (len1 + len2 + len3) / 2;
  // Heron's formula: sides 3, 4 and 5 have s = 6 and an area of sqrt(36) = 6. For a flat triangle
  // rounding can push the product below 0, and the limit keeps the root from giving not a number.
  return std::sqrt(Max((s - len3) * (s - len2) * s * (s - len1), 0.0f));
}

float AreaOfTriangle(Vector2 pt1, Vector2 pt2, Vector2 pt3) {
  return AreaOfTriangle(Distance(pt1, pt2), Distance(pt2, pt3), Distance(pt3, pt1));
}

SpatialParameters CalculateSpatialParameters(const Bounds& bounds, Vector2 target) {
  Vector2 size = bounds.Size();
  float half = size.x * size.y / 2;   // what each side of the diagonal from bottom left to top right covers
  // A zone without area would divide by zero; the default result puts the whole weight on the
  // bottom left.
  if (!(half > 0)) return {};
  Vector2 bottomLeft = bounds.min, topRight = bounds.max;
  // A target outside counts as the nearest point of the zone, without which the weights would add
  // up to more than 1.
  Vector2 p{Clamp(target.x, bottomLeft.x, topRight.x), Clamp(target.y, bottomLeft.y, topRight.y)};
  bool below = Cross(p - bottomLeft, size) > 0;
  Vector2 corner = below ? Vector2(topRight.x, bottomLeft.y) : Vector2(bottomLeft.x, topRight.y);
  // Each corner weighs as much as the triangle opposite to it covers. In a zone from (0, 0) to (4,
  // 2), half is 4 and the target (3, 1) lies below the diagonal: bottom left gets 0.25, top right
  // 0.5, bottom right 0.25 and top left 0.
  float cornerWeight = AreaOfTriangle(p, bottomLeft, topRight) / half;
  return {AreaOfTriangle(p, corner, topRight) / half, below ? 0 : cornerWeight,
          AreaOfTriangle(p, corner, bottomLeft) / half, below ? cornerWeight : 0};
}

std::string SplitCamelCase(std::string_view text) {
  // Letters outside ASCII stay together with their neighbours.
  auto isLower = [&](std::size_t i) {
    return i < text.size() && ((text[i] >= 'a' && text[i] <= 'z') || static_cast<unsigned char>(text[i]) >= 0x80);
  };
  std::string result;
  for (std::size_t i = 0; i < text.size(); ++i) {
    // A break comes where a lower-case run ends or where a capital begins a word, so HTTPServer
    // becomes HTTP Server. Digits count as not lower: key1 becomes key 1.
    if (i > 0 && !isLower(i) && (isLower(i - 1) || isLower(i + 1))) result += ' ';
    result += text[i];
  }
  return result;
}

std::string GetTimeStamp() {
  using namespace std::chrono;
  constexpr std::int64_t TicksPerSecond = 10'000'000;           // of 100 ns
  constexpr std::int64_t SecondsFromYearOneTo1970 = 62'135'596'800;
  std::int64_t ticks = duration_cast<nanoseconds>(system_clock::now().time_since_epoch()).count() / 100;
  std::time_t seconds = ticks / TicksPerSecond;
  std::tm local{};
  localtime_r(&seconds, &local);
  // The zone offset is added in seconds, while the fraction below a second is carried over from
  // the UTC ticks unchanged.
  std::int64_t localTicks = (seconds + local.tm_gmtoff + SecondsFromYearOneTo1970) * TicksPerSecond + ticks % TicksPerSecond;
  // 10'000 ticks are a millisecond, so a remainder of 1'234'567 prints as 123. The parts are not
  // padded with zeros.
  return std::to_string(local.tm_min) + ":" + std::to_string(local.tm_sec) + ":" +
         std::to_string(ticks % TicksPerSecond / 10'000) + "_" + std::to_string(localTicks);
}

}  // namespace Talvo::Utils
