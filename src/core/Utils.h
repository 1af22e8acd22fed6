#pragma once
// What the whole game shares: the clock of the frame, the tags, and the formulas of movement and smoothing.

#include <array>
#include <memory>
#include <string>
#include <string_view>

#include "core/Game.h"

namespace platform {
class Material;
class Texture;
}

namespace Talvo::Utils {

// --- the frame: written once by the main manager before anything else runs, read everywhere ---------------------

inline float Time = 0;
inline float UnscaledTime = 0;
inline float DeltaTime = 0;                // 0 while game time stands still
inline float UnscaledDeltaTime = 0;
inline Vector3 MainCharacterPosition;
inline bool IsPauseMenuActive = false;     // written by the pause menu

bool IsGameRunning();
bool IsMainCharacterInsideBox(const Vector3& centre, Vector2 extents);   // strictly, in the plane

// --- tags and objects -------------------------------------------------------------------------------------------

inline constexpr std::string_view Untagged = "Untagged";
inline constexpr std::string_view InteractiveRigidBodyTag = "InteractiveRigidBody";
inline constexpr std::string_view NonSerializableTag = "NonSerializable";
inline constexpr std::string_view PlayerTag = "Player";                  // the girl's root
inline constexpr std::string_view PlayerColliderTag = "PlayerCollider";  // what trigger volumes know her by
inline constexpr std::string_view PlayerStayInWaterTag = "PlayerStayInWaterCollider";
inline constexpr std::string_view AnimalTag = "Animal";

inline constexpr Vector3 OutOfWorldPosition{-3000, -3000, 0};            // outside every trigger volume

inline bool IsPlayer(const SceneObject& object) { return object.tag == PlayerColliderTag; }
bool IsAnyPlayerTag(const SceneObject& object);
inline bool IsTagFromAnimal(const SceneObject& object) { return object.tag == AnimalTag; }
bool IsTaggedAs(const SceneObject& object, std::string_view tag, bool checkParents);

template <class T>
bool IsUnique(const T&) { return World::Count<T>() < 2; }
SceneObject& CreateNonSerializableObject(std::string name);

// --- drawing ----------------------------------------------------------------------------------------------------

std::shared_ptr<Texture> MakeTexture(int width, int height, const Color& color);

extern const std::array<int, 4> LightSourceIDs;   // the global shader values of the four lights
inline constexpr Vector4 FreeLightSource{0, 0, -1, 0.1f};   // below 0: any light may take it

struct MaterialHandler {                          // a material that is faded, and the alpha it had before
  std::shared_ptr<Material> material;
  float initialAlpha = 1;
};

// --- this edition -----------------------------------------------------------------------------------------------

constexpr bool IsMobileBuild() { return true; }
constexpr bool IsConsoleBuild() { return false; }
constexpr bool IsPlayerInGhostMode() { return false; }
constexpr std::string_view GetSystemLanguage() { return "Chinese (Simplified)"; }
void InitLocalization();                          // the game speaks that language from now on
void Quit();

// --- chance -----------------------------------------------------------------------------------------------------

float GetThreadSafeRandomNumber(float max);                    // 0..max, from any thread
float GetRandomDeviation(float value, float deviation);        // value +- deviation
Vector2 GetRandomDeviation(Vector2 value, float deviation);
float GetRandomPercentualDeviation(float value, float percentageDeviation);   // value +- that part of it, 0..1
Vector2 GetRandomPercentualDeviation(Vector2 value, float percentageDeviation);
float GetRandomPercentualReduction(float value, float percentage);             // value - at most that part of it
Vector2 RandomVector2(float minValue = 0, float maxValue = 1);
Vector3 RandomVector3(float minValue = 0, float maxValue = 1);

// --- ranges and smoothing ---------------------------------------------------------------------------------------

float SignZeroed(float value);                                 // -1, 0 or 1
float GetPercentageInRange(float value, float minRange, float maxRange);   // 0..1; 0 for an empty range
float RescaleAndClamp(float value, float oldMin, float oldMax, float newMin, float newMax);
constexpr float WeightedInterpolation(float v, float n, float w) { return ((n - 1) * v + w) / n; }
bool Approximately(const Vector3& a, const Vector3& b);
constexpr Vector3 Abs(const Vector3& v) { return {v.x < 0 ? -v.x : v.x, v.y < 0 ? -v.y : v.y, v.z < 0 ? -v.z : v.z}; }

// Exponential approach to a target that moved from `pastTargetPosition` to `targetPosition` during the step. Never
// passes the target; a step without time lands on it.
float SmoothApproach(float pastPosition, float pastTargetPosition, float targetPosition, float speed, float deltaTime);
Vector2 SmoothApproach(Vector2 pastPosition, Vector2 pastTargetPosition, Vector2 targetPosition, float speed,
                       float deltaTime);
Vector3 SmoothApproach(const Vector3& pastPosition, const Vector3& pastTargetPosition, const Vector3& targetPosition,
                       float speed, float deltaTime);
template <class T>
T SmoothApproach(const T& pastPosition, const T& targetPosition, float speed, float deltaTime) {
  return SmoothApproach(pastPosition, pastPosition, targetPosition, speed, deltaTime);
}

// Smooth steps between two values. The forms with an elapsed time advance it, up to `transitionTime`.
float SmoothStep(float from, float to, float t);
Vector3 SmoothStepVector3(const Vector3& from, const Vector3& to, float t);
float InterpolateComponent(float from, float to, float& elapsedTime, float deltaTime, float transitionTime);
Vector2 SmoothStepVector2(Vector2 from, Vector2 to, float& elapsedTime, float deltaTime, float transitionTime);
Vector3 SmoothStepVector3(const Vector3& from, const Vector3& to, float& elapsedTime, float deltaTime,
                          float transitionTime);
Vector2 SmoothStepVector2(Vector2 from, Vector2 to, Vector2& elapsedTimes, float deltaTime, Vector2 transitionTimes);
Vector3 SmoothStepVector3(const Vector3& from, const Vector3& to, Vector3& elapsedTimes, float deltaTime,
                          const Vector3& transitionTimes);

// --- geometry ---------------------------------------------------------------------------------------------------

constexpr Vector3 Get2DNormalCCW(const Vector3& v) { return {-v.y, v.x, v.z}; }
float CalculateSlopeFromNormal(Vector2 normal, Vector2 up);    // degrees, positive where the ground rises to the right
Vector3 NearestPointOnFiniteLine(const Vector3& start, const Vector3& end, const Vector3& point);
float SignedDistanceToFiniteLine(Vector2 start, Vector2 end, Vector2 point);   // to the whole line, positive at its left
bool IsPointOnPositiveNormalSide(const Vector3& point, const Vector3& lineA, const Vector3& lineB);
float AreaOfTriangle(float len1, float len2, float len3);
float AreaOfTriangle(Vector2 pt1, Vector2 pt2, Vector2 pt3);

// How near a target is to each corner of a zone; the weights add up to 1.
struct SpatialParameters {
  float bottomLeftWeight = 1, topLeftWeight = 0, topRightWeight = 0, bottomRightWeight = 0;
};
SpatialParameters CalculateSpatialParameters(const Bounds& bounds, Vector2 target);

// --- text -------------------------------------------------------------------------------------------------------

std::string SplitCamelCase(std::string_view text);             // jumpKey: jump Key
std::string GetTimeStamp();                                    // local "minute:second:millisecond_ticks"

}  // namespace Talvo::Utils
