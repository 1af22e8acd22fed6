#pragma once
// A path through anchors, sampled by a ratio 0..1 of its whole length.
//
// By default equal steps of the ratio cover equal distances: each segment keeps a table of short straight pieces. The
// tables are made at load and after an edit; moving the curve keeps them, turning or scaling it does not bend them.

#include <span>
#include <vector>

#include "core/lines/BezierPoint.h"

namespace Talvo {

class BezierCurve : public Component {
  COMPONENT(BezierCurve, Component);

 public:
  float Length() const;
  Vector3 GetPointAt(float t) const;
  Vector3 GetLastPoint() const { return GetPointAt(1); }
  // The ratio of the nearest point, a little outside 0..1 beyond the ends; -1 without linear speed.
  float GetRatioFromPosition(const Vector3& position) const;
  Vector3 GetClosestPointFromPosition(const Vector3& position) const { return GetPointAt(GetRatioFromPosition(position)); }

  const std::vector<Ref<BezierPoint>>& Points() const { return points; }
  int GetPointIndex(const BezierPoint& point) const;   // -1 when it is not on the curve
  bool IsClosed() const { return _close; }             // the last anchor joins the first
  bool HasLinearSpeed() const { return _linearSpeed; }

  void AddPoint(BezierPoint& point);
  BezierPoint& AddPointAt(const Vector3& position);
  void RemovePoint(BezierPoint& point);
  void SetClosed(bool closed);
  void SetLinearSpeed(bool linearSpeed);
  void SetDirty() { dirty = true; }                    // the tables and the length are made anew when next needed
  bool IsDirty() const { return dirty; }

  static Vector3 GetPoint(const BezierPoint& p1, const BezierPoint& p2, float t);   // on the segment between the two
  static float ApproximateLength(const BezierPoint& p1, const BezierPoint& p2, int resolution);
  static Vector3 GetCubicCurvePoint(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d, float t);
  static Vector3 GetQuadraticCurvePoint(const Vector3& a, const Vector3& b, const Vector3& c, float t);
  static Vector3 GetLinearPoint(const Vector3& a, const Vector3& b, float t) { return a + (b - a) * t; }   // not clamped
  static Vector3 GetPoint(float t, std::span<const Vector3> controlPoints);         // of any degree
  static int BinomialCoefficient(int i, int n);        // n over i

  void OnLoad() override;

 private:
  struct Subdivision {
    float Length;
    Vector3 Direction;
  };
  struct BezierSegment {                               // from an anchor to the next
    float Length = 0;
    Vector3 LocalStartPoint;
    std::vector<Subdivision> Subdivisions;             // none without linear speed
  };

  const BezierPoint& Anchor(std::size_t i) const { return *points[i % points.size()]; }
  void Refresh() const;

  int resolution = 30;                                 // chords for a segment's length without linear speed
  float segmentResolutionPerUnit = 2;                  // subdivisions for each unit of length
  bool _close = false;
  bool _linearSpeed = true;
  std::vector<Ref<BezierPoint>> points;                // left out in level data: the anchors below the curve's object
  mutable bool dirty = true;
  mutable float _length = 0;
  mutable std::vector<BezierSegment> segments;
};

}  // namespace Talvo
