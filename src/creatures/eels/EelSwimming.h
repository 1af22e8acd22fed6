#pragma once
// What eels share: a path to swim along, the girl who is chased along it, and a soft body.

#include "core/lines/BezierCurve.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

class ChaseCharacterController;

inline constexpr Vector3 AlongTheBody{1, 0, 0};   // what a twist turns about

ChaseCharacterController* GirlsChase();           // none without a girl

// A closed path goes on past its ends; on an open one they are the last points.
float WrapOnPath(const BezierCurve& path, float ratio);

// Degrees, as an eel turns its head; 0 without a way.
inline float HeadingOf(const Vector3& way) { return SignedAngle({1, 0}, Vector2(way)); }

// The body shows on that layer, along the children of the root bone unless it has its own list.
void DressBody(StripRenderer* body, const SceneObject* rootBone, const std::string& sortingLayer, int sortingOrder);

}  // namespace Talvo
