/*
 * Gives each of the girl's animations a number and a name, so that code can ask for a clip by a
 * checked identifier instead of a string. MainCharacterContextFSM fills its animation table by
 * this type and compares the playing clip with single entries, for example to learn how far a
 * heavy landing has come. The entries stand roughly in groups by power: sad, agility, heavy,
 * lightness, dive and sing, with a ghost at the end.
 */
#pragma once
// The girl's animations. The states of her animator bear the same names.

#include "core/Game.h"

namespace Talvo {

// Only the first entry has a written value; the others count up from it, so Girl_Sad_Fell_Idle is
// 1, Girl_Sad_Tr_Agility is 10 and Girl_Agility_Idle is 12. An entry put in the middle therefore
// shifts the number of each one after it, while one added after Girl_Ghost leaves the rest as they
// are. Spelling counts as well, since the animator's states share these names: keep the small
// letters in Girl_Sing_idle_Tr_InAir and Girl_Dive_minus135Turn, and change a name here only
// together with its state.
ENUM_TABLE(MainCharacterAnimations, Girl_Sad_Idle = 0, Girl_Sad_Fell_Idle, Girl_Sad_Walk, Girl_Sad_Tr_Fell,
           Girl_Sad_Fell_Tr_Idle, Girl_Sad_Idle_ChangeDirLegsCrossed_Tr_Walk, Girl_Sad_Idle_ChangeDir_Tr_Walk,
           Girl_Sad_Idle_ChangeDir_Tr_Idle, Girl_Sad_Walk_Tr_Idle, Girl_Sad_Idle_Tr_Walk, Girl_Sad_Tr_Agility,
           Girl_Agility_Run_Tr_Idle, Girl_Agility_Idle, Girl_Agility_Idle_ChangeDir, Girl_Agility_Idle_SlowChangeDir,
           Girl_Agility_Idle_Tr_Run, Girl_Agility_Run, Girl_Agility_Run_Tr_Walk, Girl_Agility_Land_Tr_Run,
           Girl_Agility_Land_Tr_Idle, Girl_Agility_Run_ChangeDir, Girl_Agility_Idle_Tr_Walk, Girl_Agility_Walk,
           Girl_Agility_Walk_Tr_Run, Girl_Agility_Walk_ChangeDir, Girl_Agility_Walk_Tr_Idle,
           Girl_Agility_SingNoVoice, Girl_Agility_Change_Gravity, Girl_Agility_Wind_Walk,
           Girl_Agility_Wind_Tr_Stumble, Girl_Agility_Wind_Stumble, Girl_Agility_Land_Tr_Wind,
           Girl_Agility_Run_Tr_Wind, Girl_Agility_Wind_Walk_Tr_Run, Girl_Agility_Stumble_Tr_Down,
           Girl_Agility_Wind_Down, Girl_Agility_Wind_Down_Tr_Up, Girl_Agility_Wind_Tr_Heavy, Girl_Agility_Tr_Jump,
           Girl_Agility_Jump_In, Girl_Agility_Jump_Arc, Girl_Agility_Jump_Fall, Girl_Agility_Jump_Land,
           Girl_Agility_Jump_Fall_From_Heavy, Girl_Agility_Jump_Fall_ChangeDir, Girl_Agility_Land_Tr_Slide,
           Girl_Agility_Slide, Girl_Agility_Run_Tr_Slide, Girl_Agility_Fall_Tr_Swim_Up, Girl_Agility_Swim_Up_Loop,
           Girl_Agility_Swim_Up_ChangeDir, Girl_Agility_Swim_Idle, Girl_Agility_Swim_Idle_Tr_Loop,
           Girl_Agility_Swim_Loop, Girl_Agility_Swim_Loop_Tr_Idle, Girl_Agility_Swim_Loop_Low_Tr_Idle,
           Girl_Agility_Swim_Up_Tr_Idle, Girl_Agility_Swim_Up_Tr_Swim, Girl_Agility_Swim_ChangeDir,
           Girl_Heavy_Ground_Idle, Girl_Heavy_Ground_Idle_Tr_Walk, Girl_Heavy_Ground_Walk,
           Girl_Heavy_Ground_Walk_StepBack, Girl_Heavy_Ground_Walk_ChangeDir, Girl_Heavy_Ground_Walk_Tr_Idle,
           Girl_Heavy_Ground_Land_Idle, Girl_Heavy_Ground_Land_Idle_Tr_Walk, Girl_Heavy_Ground_Transform,
           Girl_Heavy_Ground_Transform_Tr_Walk, Girl_Heavy_Ground_Detransform, Girl_Heavy_Ground_Landing,
           Girl_Heavy_InAir_Fall, Girl_Heavy_InAir_Transform, Girl_Heavy_Swim_Tr_Dive, Girl_Heavy_Swim_Tr_Swim,
           Girl_Heavy_Swim_Fall, Girl_Heavy_Swim_Fall_Tr_Up, Girl_Heavy_Swim_Up, Girl_Lightness_Glide_Tr_Loop,
           Girl_Lightness_Glide_Tr_Loop_NoJump, Girl_Lightness_Glide_Loop, Girl_Lightness_Glide_Loop_Variation,
           Girl_Lightness_Glide_ChangeDir, Girl_Lightness_Glide_Tr_Fall, Girl_Lightness_Glide_Change_Gravity,
           Girl_Lightness_Landing_Tr_Loop, Girl_Lightness_Landing_Loop, Girl_Lightness_Flap_Prepare,
           Girl_Lightness_Flap_Tr_Loop, Girl_Lightness_Flap_Loop, Girl_Lightness_Flap_Loop_Variation,
           Girl_Lightness_Flap_Loop_FlipTurn, Girl_Lightness_Flap_Loop_45Tr_Glide,
           Girl_Lightness_Flap_Loop_90Tr_Glide, Girl_Lightness_Flap_Tr_DoubleJump, Girl_Lightness_Flap_LoopRoll,
           Girl_Lightness_Flap_Tr_Flap, Girl_Lightness_Flap_Change_Gravity, Girl_Dive_Transform, Girl_Dive_Idle,
           Girl_Dive_Idle_Tr_Swim, Girl_Dive_Swim, Girl_Dive_Swim_Tr_Idle, Girl_Dive_Boost, Girl_Dive_Flip,
           Girl_Dive_180Turn, Girl_Dive_135Turn, Girl_Dive_minus135Turn, Girl_Dive_Tr_Stunt, Girl_Dive_Stunt,
           Girl_Dive_Stunt_Tr_Swim, Girl_Dive_SmallTurnUpIn, Girl_Dive_SmallTurnUpLoop, Girl_Dive_SmallTurnUpOut,
           Girl_Dive_SmallTurnDownIn, Girl_Dive_SmallTurnDownLoop, Girl_Dive_SmallTurnDownOut,
           Girl_Dive_Swim_Tr_Fall, Girl_Dive_Tr_Glide, Girl_Agility_Idle_Tr_Sing, Girl_Agility_Run_Tr_Sing,
           Girl_Sing_Idle, Girl_Sing_Tr_AgilityIdle, Girl_Sing_Tr_AgilityRun, Girl_Sing_Idle_Turn,
           Girl_Sing_idle_Tr_InAir, Girl_Ghost);

}  // namespace Talvo
