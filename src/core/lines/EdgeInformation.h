/*
 * Names the kinds of collision, slide and material, and joins them with the hits left and the
 * normal in one record that answers simple questions about itself.
 */
#pragma once
// How a segment of a ground line behaves.

#include <string>

#include "core/Game.h"

namespace Talvo {

ENUM_TABLE(CollisionType, Full = 0, OneWay = 1, IgnorableOneway = 2);   // one-way only blocks from above
ENUM_TABLE(SlideType, None = 0, Gameplay = 1, Cinematic = 2);
ENUM_TABLE(SlideDirection, None = 0, Left = 1, Right = 2);              // None: the slope decides
// Undefined lets a vertex take the material of its line. NoSound is below zero, so a value cannot
// index a table of Count entries unchecked.
ENUM_TABLE(CustomMaterial, NoSound = -1, Undefined = 0, Sand = 1, Grass = 2, Concrete = 3, Constellation = 4, Rock = 5,
           InvisibleGrass = 6, Water = 7, Leaves = 8, Wood = 9, Crystal = 10, LuminiscentGrass = 11, Rock_Sand = 12,
           Metal = 13, White_Sand = 14, Pink_Flowers = 15, Ice = 16, Red_Grass = 17, Concrete_NoParticles = 18,
           Count = 19);

struct EdgeInformation {
  CollisionType Collision = CollisionType::Full;
  SlideType Slide = SlideType::None;
  bool IsFloodable = false;
  bool IsBreakable = false;
  bool IsNotGroundable = false;
  int NumHitsLeft = 1;
  Vector2 Normal;
  CustomMaterial Material = CustomMaterial::Undefined;
  RECORD(EdgeInformation);
  // CompletePoints compares with a default record to see whether a vertex says anything, so a new
  // field counts there too.
  bool operator==(const EdgeInformation&) const = default;

  bool IsOneWay() const { return Collision != CollisionType::Full; }
  bool IsIgnorableOneWay() const { return Collision == CollisionType::IgnorableOneway; }
  bool IsSlide() const { return Slide != SlideType::None; }
  bool IsCinematicSlide() const { return Slide == SlideType::Cinematic; }
  bool IsBroken() const { return NumHitsLeft <= 0; }
  std::string GetDebugText() const;
};

}  // namespace Talvo
