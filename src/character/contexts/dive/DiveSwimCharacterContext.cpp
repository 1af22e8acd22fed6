#include "character/contexts/dive/DiveSwimCharacterContext.h"

namespace Talvo {

FIELDS(DiveSwimSettings, AbsorbCharacterForce, AbsorbCharacterTime, InputAcceleration, DragFactor,
       EnterWaterDecelerationPercentage, MaxSpeed, MinInputToMove, BoostInputAcceleration, BoostSpeedMultiplier,
       BoostCooldown, BoostMaxSpeed, BoostDuration, BoostInertiaDuration, SpriteRotation,
       InterpolatedTurnSpriteRotation, MinAngleToSmallTurn, AngleToEndSmallTurn, MinAngleTo135Turn, MinAngleTo180Turn,
       TurnDragFactor, TurnStopNormalizedTime, MaxDistanceFromDiveable, StayInWaterForceMultiplier, StayInWaterMaxForce,
       ExitWaterMinInputValue, ExitWaterMinVelocity, MinAngleToFlip, TimerRangeToFlip,
       ProbabilityOfIdleTrSwimAnimation);

}  // namespace Talvo
