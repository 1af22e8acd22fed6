/*
 * Turns anchors and their handles into a path that is sampled by a share of its length. Edits only
 * mark the curve dirty, and the next question about length or position makes Refresh rebuild the
 * segments. With linear speed a segment is a chain of straight pieces, which GetPointAt and
 * GetRatioFromPosition walk; without it only the length is kept and the formula is evaluated
 * directly.
 */
#include "core/lines/BezierCurve.h"

#include "core/PerformanceUtils.h"

namespace Talvo {

FIELDS(BezierPoint, handleStyle, _handle1, _handle2);
FIELDS(BezierCurve, resolution, segmentResolutionPerUnit, _close, _linearSpeed, points);

namespace {

// Chords for the rough length that decides how many pieces a segment gets.
constexpr int ChordsForSubdividing = 10;

// The length is squared, so a handle shorter than 0.00001 counts as none.
bool IsZero(const Vector3& handle) { return LengthSquared(handle) < 1e-10f; }

}  // namespace

// --- anchors ----------------------------------------------------------------------------------------------------

void BezierPoint::SetHandle(Vector3& handle, Vector3& other, const Vector3& offset) {
  // An unchanged offset keeps the handle style and the tables as they are.
  if (offset == handle) return;
  handle = offset;
  // Only connected handles mirror: (1, 2, 0) makes the other (-1, -2, 0). An anchor without
  // handles becomes Broken below, so its other handle keeps its value.
  if (handleStyle == HandleStyle::Connected) other = -offset;
  if (handleStyle == HandleStyle::None) handleStyle = HandleStyle::Broken;
  if (_curve) _curve->SetDirty();
}

// With no curve given the anchor just leaves its old one; with the same curve it moves to the end.
void BezierPoint::SetCurve(BezierCurve* curve) {
  if (_curve) _curve->RemovePoint(*this);
  if (curve) curve->AddPoint(*this);
}

// An anchor that is on another curve should come through SetCurve, which takes it off there first.
void BezierCurve::AddPoint(BezierPoint& point) {
  point._curve = this;
  points.push_back(&point);
  dirty = true;
}

BezierPoint& BezierCurve::AddPointAt(const Vector3& position) {
  SceneObject& object = World::Create("Point " + std::to_string(points.size()), &Object());
  object.SetPosition(position);
  BezierPoint& point = object.AddComponent<BezierPoint>();
  AddPoint(point);
  return point;
}

void BezierCurve::RemovePoint(BezierPoint& point) {
  if (int i = GetPointIndex(point); i >= 0) {
    points.erase(points.begin() + i);
    // Cleared only when the point was found here, so an anchor of another curve keeps its link.
    point._curve = nullptr;
  }
  dirty = true;
}

int BezierCurve::GetPointIndex(const BezierPoint& point) const {
  return PerformanceUtils::GetListIndex(points, &point);
}

void BezierCurve::SetClosed(bool closed) {
  // Or-ing keeps a rebuild that is already due when the value does not change.
  dirty |= closed != _close;
  _close = closed;
}

void BezierCurve::SetLinearSpeed(bool linearSpeed) {
  dirty |= linearSpeed != _linearSpeed;
  _linearSpeed = linearSpeed;
}

// --- tables -----------------------------------------------------------------------------------------------------

void BezierCurve::OnLoad() {
  if (points.empty())
    for (BezierPoint* point : Object().GetAllInChildren<BezierPoint>(true)) points.push_back(point);
  // Must come before the loop below, which follows each reference.
  std::erase(points, nullptr);   // references of level data that lead nowhere
  for (const Ref<BezierPoint>& point : points) point->_curve = this;
  Refresh();
}

void BezierCurve::Refresh() const {
  if (!dirty) return;
  dirty = false;
  _length = 0;
  // Four anchors make three segments when open and four when closed. A single anchor on an open
  // curve makes none.
  segments.assign(points.empty() ? 0 : points.size() - !_close, {});
  for (std::size_t i = 0; i < segments.size(); ++i) {
    const BezierPoint &from = Anchor(i), &to = Anchor(i + 1);
    BezierSegment& segment = segments[i];
    // Kept in the curve's own space and turned back when sampled, while the pieces hold world
    // directions; so the chain follows a moved curve.
    segment.LocalStartPoint = Object().InverseTransformPoint(from.Position());
    if (_linearSpeed) {
      // A rough length of 3.2 at 2 pieces per unit gives 6.4, rounded up to 7. A length of 0 gives
      // no pieces, and the division below is not reached.
      int count = static_cast<int>(std::ceil(ApproximateLength(from, to, ChordsForSubdividing) * segmentResolutionPerUnit));
      Vector3 previous = from.Position();
      for (int j = 1; j <= count; ++j) {
        Vector3 next = GetPoint(from, to, static_cast<float>(j) / count);
        segment.Subdivisions.push_back({Distance(previous, next), Normalize(next - previous)});
        segment.Length += segment.Subdivisions.back().Length;
        previous = next;
      }
    } else {
      segment.Length = ApproximateLength(from, to, resolution);
    }
    _length += segment.Length;
  }
}

// --- sampling ---------------------------------------------------------------------------------------------------

float BezierCurve::Length() const {
  Refresh();
  return _length;
}

Vector3 BezierCurve::GetPointAt(float t) const {
  Refresh();
  if (points.empty()) return Position();
  // Also covers a single anchor and anchors that all lie on one spot, where there is no length to
  // share out.
  if (t <= 0 || _length <= 0) return Anchor(0).Position();
  if (t < 1) {
    // With segments of 4 and 6, a ratio of 0.7 is 7 along the curve: 4 are used up by the first
    // and 3 remain in the second.
    float distance = t * _length;
    for (std::size_t i = 0; i < segments.size(); ++i) {
      const BezierSegment& segment = segments[i];
      // The distance stays above 0, so a segment without length is passed over and never divides
      // below.
      if (distance > segment.Length) {
        distance -= segment.Length;
        continue;
      }
      // The share of length serves directly as the curve parameter, so speed can vary within a
      // bent segment.
      if (!_linearSpeed) return GetPoint(Anchor(i), Anchor(i + 1), distance / segment.Length);
      Vector3 start = Object().TransformPoint(segment.LocalStartPoint);
      for (const Subdivision& piece : segment.Subdivisions) {
        if (distance <= piece.Length) return start + piece.Direction * distance;
        start += piece.Direction * piece.Length;
        distance -= piece.Length;
      }
      // Rounding can leave a tiny rest after the last piece; the end of the chain is the answer
      // then.
      return start;
    }
  }
  return Anchor(_close ? 0 : points.size() - 1).Position();
}

float BezierCurve::GetRatioFromPosition(const Vector3& position) const {
  if (!_linearSpeed) return -1;
  Refresh();
  if (_length <= 0) return 0;

  // The segment: from the nearest anchor, or the one before when the position lies behind that anchor.
  std::size_t nearest = 0;
  // Only anchors that start a segment are tried, so the index is valid for the segments; the last
  // anchor of an open curve is left out.
  for (std::size_t i = 1; i < segments.size(); ++i)
    if (LengthSquared(position - Anchor(i).Position()) < LengthSquared(position - Anchor(nearest).Position())) nearest = i;
  const std::vector<Subdivision>& first = segments[nearest].Subdivisions;
  if (!first.empty() && Dot(position - Anchor(nearest).Position(), first.front().Direction) < 0) {
    // Nothing comes before the first segment, so a position behind its start gives 0.
    if (nearest == 0) return 0;
    --nearest;
  }

  float before = 0;
  for (std::size_t i = 0; i < nearest; ++i) before += segments[i].Length;

  // Its subdivision with the nearest start.
  const BezierSegment& segment = segments[nearest];
  Vector3 start = Object().TransformPoint(segment.LocalStartPoint);
  float walked = 0, along = 0, best = std::numeric_limits<float>::infinity();
  for (std::size_t j = 0; j < segment.Subdivisions.size(); ++j) {
    const Subdivision& piece = segment.Subdivisions[j];
    Vector3 offset = position - start;
    if (LengthSquared(offset) < best) {
      best = LengthSquared(offset);
      float ahead = Dot(offset, piece.Direction);
      // Behind the start of this piece the path runs along the previous one, so the offset is
      // measured in that direction.
      if (j > 0 && ahead < 0) ahead = Dot(offset, segment.Subdivisions[j - 1].Direction);
      along = walked + ahead;
    }
    start += piece.Direction * piece.Length;
    walked += piece.Length;
  }
  // With 4 before the segment, 1 walked and 0.2 back from there, a length of 10 gives 4.8 / 10 =
  // 0.48. The result is not clamped, so it can pass 1 beyond the end.
  return (before + along) / _length;
}

// --- formulas ---------------------------------------------------------------------------------------------------

Vector3 BezierCurve::GetPoint(const BezierPoint& p1, const BezierPoint& p2, float t) {
  // Only the handles facing this segment matter: both give a cubic curve, one a quadratic curve,
  // none a straight line.
  bool leaves = !IsZero(p1.Handle2()), arrives = !IsZero(p2.Handle1());
  const Vector3 &a = p1.Position(), &b = p2.Position();
  if (leaves && arrives) return GetCubicCurvePoint(a, p1.GlobalHandle2(), p2.GlobalHandle1(), b, t);
  if (leaves) return GetQuadraticCurvePoint(a, p1.GlobalHandle2(), b, t);
  if (arrives) return GetQuadraticCurvePoint(a, p2.GlobalHandle1(), b, t);
  return GetLinearPoint(a, b, t);
}

float BezierCurve::ApproximateLength(const BezierPoint& p1, const BezierPoint& p2, int resolution) {
  if (IsZero(p1.Handle2()) && IsZero(p2.Handle1())) return Distance(p1.Position(), p2.Position());
  float length = 0;
  Vector3 previous = p1.Position();
  // Chords cut the bends, so the sum does not exceed the true length and comes closer with more of
  // them.
  for (int i = 1; i <= resolution; ++i) {
    Vector3 next = GetPoint(p1, p2, static_cast<float>(i) / resolution);
    length += Distance(previous, next);
    previous = next;
  }
  return length;
}

Vector3 BezierCurve::GetCubicCurvePoint(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d, float t) {
  t = Clamp01(t);
  float u = 1 - t;
  // The weights add up to 1; halfway they are 1/8, 3/8, 3/8 and 1/8.
  return a * (u * u * u) + b * (3 * u * u * t) + c * (3 * u * t * t) + d * (t * t * t);
}

Vector3 BezierCurve::GetQuadraticCurvePoint(const Vector3& a, const Vector3& b, const Vector3& c, float t) {
  t = Clamp01(t);
  float u = 1 - t;
  return a * (u * u) + b * (2 * u * t) + c * (t * t);
}

Vector3 BezierCurve::GetPoint(float t, std::span<const Vector3> controlPoints) {
  t = Clamp01(t);
  // Four control points give degree 3. Without any the degree is -1 and the loop does not run.
  int degree = static_cast<int>(controlPoints.size()) - 1;
  Vector3 sum;
  for (int j = 0; j <= degree; ++j)
    sum += controlPoints[j] *
           (static_cast<float>(BinomialCoefficient(j, degree)) * std::pow(t, j) * std::pow(1 - t, degree - j));
  return sum;
}

int BezierCurve::BinomialCoefficient(int i, int n) {
  if (i < 0 || i > n) return 0;
  double result = 1;
  // Multiplying before dividing keeps each step whole: 2 out of 5 goes 1 * 4 / 1 = 4, then 4 * 5 /
  // 2 = 10. A double leaves room for products beyond the range of an int.
  for (int k = 1; k <= i; ++k) result = result * (n - i + k) / k;
  return ToIntSaturated(result);
}

}  // namespace Talvo
