/*
 * Changes one axis of a transform by reading the whole vector, replacing one component in a copy
 * and writing the vector back, so the other two axes keep the values just read. The helpers take
 * their vector by value, which leaves the caller's own untouched.
 */
#pragma once
// Replacing one component of an object's pose.

#include "core/Game.h"

namespace Talvo {

inline Vector3 WithX(Vector3 v, float x) { v.x = x; return v; }
inline Vector3 WithY(Vector3 v, float y) { v.y = y; return v; }
inline Vector3 WithZ(Vector3 v, float z) { v.z = z; return v; }

// Setting two axes this way costs two full rounds of reading and writing.
inline void SetLocalScaleX(Transform& t, float s) { t.SetLocalScale(WithX(t.LocalScale(), s)); }
inline void SetLocalScaleY(Transform& t, float s) { t.SetLocalScale(WithY(t.LocalScale(), s)); }
inline void SetLocalScaleZ(Transform& t, float s) { t.SetLocalScale(WithZ(t.LocalScale(), s)); }
inline void SetLocalPositionX(Transform& t, float s) { t.SetLocalPosition(WithX(t.LocalPosition(), s)); }
inline void SetLocalPositionY(Transform& t, float s) { t.SetLocalPosition(WithY(t.LocalPosition(), s)); }
inline void SetLocalPositionZ(Transform& t, float s) { t.SetLocalPosition(WithZ(t.LocalPosition(), s)); }
inline void SetPositionX(Transform& t, float s) { t.SetPosition(WithX(t.Position(), s)); }
inline void SetPositionY(Transform& t, float s) { t.SetPosition(WithY(t.Position(), s)); }
inline void SetPositionZ(Transform& t, float s) { t.SetPosition(WithZ(t.Position(), s)); }

}  // namespace Talvo
