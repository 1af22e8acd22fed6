#include "character/contexts/agility/AgilitySlideCharacterContext.h"

namespace Talvo {

FIELDS(AgilitySlideSettings, Gravity, Speed, TerminalVelocity, Acceleration, WalkingTimeBeforeSlide, TopSpeedPercentage,
       NoJumpTime, JumpHeight, MinJumpHeight, DistanceToCheckForSlide, ExternalVelocity, CinematicSlideMinSpeed,
       SpriteRotation, TrFromRunSpriteRotation, MaxClothSoundSpeed);

}  // namespace Talvo
