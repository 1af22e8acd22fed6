#pragma once
// An anchor of a curve, on an object of its own, with a handle for each side.

#include "core/Game.h"

namespace Talvo {

class BezierCurve;

class BezierPoint : public Component {
  COMPONENT(BezierPoint, Component);

 public:
  NESTED_ENUM_TABLE(HandleStyle, Connected = 0, Broken = 1, None = 2);   // connected handles mirror each other

  HandleStyle handleStyle = HandleStyle::Connected;

  // Handles are offsets in the anchor's own space: the first comes in, the second goes out.
  const Vector3& Handle1() const { return _handle1; }
  const Vector3& Handle2() const { return _handle2; }
  void SetHandle1(const Vector3& offset) { SetHandle(_handle1, _handle2, offset); }
  void SetHandle2(const Vector3& offset) { SetHandle(_handle2, _handle1, offset); }
  Vector3 GlobalHandle1() const { return Object().TransformPoint(_handle1); }
  Vector3 GlobalHandle2() const { return Object().TransformPoint(_handle2); }
  void SetGlobalHandle1(const Vector3& position) { SetHandle1(Object().InverseTransformPoint(position)); }
  void SetGlobalHandle2(const Vector3& position) { SetHandle2(Object().InverseTransformPoint(position)); }

  BezierCurve* Curve() const { return _curve; }
  void SetCurve(BezierCurve* curve);   // leaves its old curve and becomes the last anchor of the new one

 private:
  friend class BezierCurve;
  void SetHandle(Vector3& handle, Vector3& other, const Vector3& offset);

  Ref<BezierCurve> _curve;
  Vector3 _handle1, _handle2;
};

}  // namespace Talvo
