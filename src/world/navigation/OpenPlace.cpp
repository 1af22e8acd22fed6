/*
 * Moves the girl to a save point when rays from her body show that she is enclosed or has no
 * ground beneath her. LeadToOpenPlace tests her place with IsOpen or, when she is upside down,
 * looks for ground lines above her, and leaves her alone if the test holds. Otherwise
 * FindOpenSavePoint picks a save point that passes IsOpen. These tests rest on FindGround, which
 * also tells from which side a line was hit.
 */
#include "world/navigation/OpenPlace.h"

#include <algorithm>

#include "character/CharacterComponent.h"
#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"
#include "core/GameLayers.h"
#include "core/boot/MainManager.h"
#include "core/lines/CustomEdgeCollider.h"
#include "platform/physics/Physics.h"
#include "presentation/camera/CameraController.h"
#include "save/progress/PlayerProgressionManager.h"
#include "sequences/SafeSaveGameActionInsideTrigger.h"

namespace Talvo {

namespace {

constexpr float Far = 1000;
constexpr Vector2 Up{0, 1};

struct Ground {
  Vector2 point;
  Bounds line;                     // all of it
  bool isSeenFromInside = false;   // from within the rock that it bounds, or from under a lid
};

// The first ground line that she could not pass on this way.
std::optional<Ground> FindGround(Vector2 from, Vector2 way, float distance = Far) {
  std::array<RaycastHit, 32> hits;
  const int count = Physics::Raycast(from, way, distance, Only(DefaultLayer, GroundLayer), hits);
  for (int i = 0; i < count; ++i) {
    const RaycastHit& hit = hits[static_cast<std::size_t>(i)];
    const auto* line = hit.object->GetComponent<CustomEdgeCollider>();
    EdgeInformation edge;
    // A one-way line counts only for a ray straight down; rays in other directions pass through
    // it.
    if (!line || !line->GetEdgeInformationAtPosition(hit.point, edge) || (edge.IsOneWay() && way != -Up)) continue;
    // A normal that points along the ray means that the line was hit from behind.
    return Ground{hit.point, hit.collider->WorldBounds(), !edge.IsOneWay() && Dot(edge.Normal, way) > 0};
  }
  return {};
}

// Beneath a rock that hangs freely she can walk out to one side.
bool IsOpen(Vector2 place, float side) {
  for (;;) {
    const std::optional<Ground> below = FindGround(place, -Up), above = FindGround(place, Up);
    // No ground within Far counts as outside the world.
    if (!below || below->isSeenFromInside) return false;
    if (!above || !above->isSeenFromInside) return true;
    // Goes 0.1 past the end of the line: from x 3 under a line that ends at 5 the step is 2.1, and
    // the test begins anew at 5.1.
    const float way = (side > 0 ? above->line.max.x - place.x : place.x - above->line.min.x) + 0.1f;
    if (FindGround(place, {side, 0}, way)) return false;
    place.x += side * way;
  }
}
bool IsOpen(Vector2 place) { return IsOpen(place, 1) || IsOpen(place, -1); }

std::optional<Vector2> FindOpenSavePoint(Vector2 from) {
  const std::string& last = MainManager::PlayerProgression()->LastSaveGameTriggeredID;
  std::vector<SafeSaveGameActionInsideTrigger*> points = World::FindAll<SafeSaveGameActionInsideTrigger>();
  std::ranges::sort(points, {}, [&](auto* point) {
    // Distances are not negative, so -1 puts the last used point first.
    return point->ComponentID == last ? -1 : Distance(Vector2(point->Position()), from);
  });
  // IsOpen has already required ground below this same point, so there is a value to take.
  for (const auto* point : points)
    if (IsOpen(Vector2(point->Position()))) return FindGround(Vector2(point->Position()), -Up)->point;
  return {};
}

}  // namespace

void LeadToOpenPlace(CharacterComponent& girl) {
  CharacterControllerState& state = girl.Controller()->State();
  const Bounds bounds = girl.Controller()->Collider()->WorldBounds();
  const Vector2 body(bounds.Center());
  // Upside down she is only where a rock hangs, and she may stand half over its end.
  const auto isUnderRock = [&](float x) { return FindGround({x, body.y}, Up).has_value(); };
  if (state.Inversed() ? isUnderRock(bounds.min.x) || isUnderRock(bounds.max.x) : IsOpen(body)) return;
  const std::optional<Vector2> place = FindOpenSavePoint(body);
  if (!place) return;
  state.SetInversed(false);
  girl.ContextFSM()->OnResetGame();
  girl.Teleport(Vector3(*place));
  girl.ContextFSM()->GoToContext(CharacterStates::AgilityGround, true);
  // Reads her position, so it has to come after Teleport.
  if (CameraController* camera = MainManager::MainCamera())
    camera->ResetCamera(CameraController::GetCameraSettingsInPosition(girl.Position()));
}

}  // namespace Talvo
