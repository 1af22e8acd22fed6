/*
 * Builds a row of separate line objects, each with one edge collider whose points are read from
 * JSON made on the spot.
 */
#pragma once
// Hilly ground of 2,000 segments half a unit wide, from x = 0 on.

#include "core/lines/CustomEdgeCollider.h"

namespace Talvo {

inline void MakeBusyGround(int segmentsPerLine, const char* slide = "None") {
  struct NoReferences : ReadContext {
    SceneObject* FindObject(const std::string&) override { return nullptr; }
  } context;
  for (int first = 0; first < 2000; first += segmentsPerLine) {
    Json points = Json::Array();
    // The <= gives one point more than there are segments, so neighbours share an end: with 100
    // per line, the first ends at point 100 and the second starts there.
    for (int i = first; i <= first + segmentsPerLine; ++i) {
      Json position = Json::Array();
      position.Add(Json(i * 0.5));
      position.Add(Json(std::sin(i * 0.3)));
      Json& point = points.Add(Json::Object());
      point.Set("Position", position);
      point.Set("Slide", Json(std::string(slide)));
    }
    SceneObject& object = World::Create("Line");
    object.SetActive(false);
    Json line = Json::Object();
    line.Set("m_Points", points);
    auto& collider = object.AddComponent<CustomEdgeCollider>();
    collider.Type().Read(&collider, line, context);
    collider.OnLoad();
    object.SetActive(true);
  }
}

}  // namespace Talvo
