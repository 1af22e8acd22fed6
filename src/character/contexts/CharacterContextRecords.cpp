/*
 * Lists for FIELDS the members of the sprite rotation and external velocity settings; there is no
 * logic here.
 */
#include "character/contexts/CharacterContextRecords.h"

namespace Talvo {

FIELDS(SpriteRotationSettings, Mode, InstantResetOnDisable, DefaultAngularSpeed, m_SlopeLimit, SmoothSlopeCurve,
       SlopeDecreasingAngularSpeed, SlopeIncreasingAngularSpeed, SlopeMinAngleChange);
FIELDS(ExternalVelocitySettings, WindSpeedFavorable, WindSpeedAgainst, Resistance);

}  // namespace Talvo
