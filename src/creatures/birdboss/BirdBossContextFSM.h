#pragma once
// The bird's body. It decides nothing: the fight (BirdBossComponent) asks for a stance and an action, the contexts play
// their way there and report what the bird is really doing. It moves between stances only while nobody sees it.

#include "actors/CharacterContextFSM.h"

namespace platform {
class SpriteRenderer;
}

namespace Talvo {

ENUM_TABLE(BirdBossCharacterStates, Fly = 0, FlyUp = 50, Landed = 100, LandedLow = 150, Invisible = 600, Acting = 1000);

ENUM_TABLE(BirdAction, None = 0, Appearing = 1, Idle = 2, Scream = 3, SuperScream = 4, Disappearing = 5);

ENUM_TABLE(BirdBossCharacterAnimation, BirdBoss_Fly_Appear = 0, BirdBoss_Fly_Idle = 1, BirdBoss_Fly_Tr_Scream = 2,
           BirdBoss_Fly_LowIdle_Tr_Scream = 3, BirdBoss_Fly_Scream = 4, BirdBoss_Fly_SuperScream = 5,
           BirdBoss_Fly_Scream_Tr_Idle = 6, BirdBoss_Fly_Disappear = 7, BirdBoss_FlyUp_Scream = 8,
           BirdBoss_Landed_Idle = 9, BirdBoss_Landed_Tr_Scream = 10, BirdBoss_Landed_Scream = 11,
           BirdBoss_Landed_SuperScream = 12, BirdBoss_Landed_Scream_Tr_Idle = 13, BirdBoss_LandedLow_Appear = 14,
           BirdBoss_LandedLow_Idle = 15, BirdBoss_LandedLow_Tr_Scream = 16, BirdBoss_Invisible = 17);

class BirdBossContextFSM
    : public CharacterContextFSM<BirdBossContextFSM, BirdBossCharacterStates, BirdBossCharacterAnimation> {
  COMPONENT(BirdBossContextFSM, BaseCharacterContextFSM);

 public:
  static constexpr int StepOrder = 11;            // does at once what the fight asks for
  using CharacterStates = BirdBossCharacterStates;

  // Asked of it
  CharacterStates NextState = CharacterStates::Invisible;
  BirdAction DesiredBirdAction = BirdAction::None;
  float AnimationTimeScale = 1;                   // of the flight's appearing, screaming and disappearing
  // Its answer
  BirdAction BirdCurrentAction = BirdAction::None;

  bool IsInIdle() const { return BirdCurrentAction == BirdAction::Idle; }
  bool IsInScream() const { return BirdCurrentAction == BirdAction::Scream; }
  bool IsInSuperScream() const { return BirdCurrentAction == BirdAction::SuperScream; }
  bool IsInAnyScream() const { return IsInScream() || IsInSuperScream(); }
  bool IsInDissappearAnimation() const { return IsPlayingAnimation("BirdBoss_Fly_Disappear"); }
  bool IsInvisible() const { return IsInContext(CharacterStates::Invisible); }

  SpriteRenderer* GetSpriteRenderer() const { return m_Sprite; }
  SceneObject& Pivot() const;                     // the sprite's parent: what is turned and scaled
  bool IsLookingLeft() const { return Pivot().LocalScale().x < 0; }
  void SwitchSpriteHorizontalOrientation();
  void ApplyLocalScaleMultiplier(float multiplier) { Pivot().SetLocalScale(Pivot().LocalScale() * multiplier); }
  void LeavePicture();                            // what is seen of it now stays here, and fades

  int GetActingStateInt() const override { return static_cast<int>(CharacterStates::Acting); }
  void SetActingContextParameters(std::shared_ptr<CharacterActingParameters> parameters) override;

  void OnDestroy() override;

 private:
  void SetAnimations(AnimationTable<BirdBossCharacterAnimation>& animations) override;
  void SpecificAwake() override;
  void SpecificPostUpdateIfEngineRunning() override;

  std::shared_ptr<AnimatorController> m_BirdBossAnimations;   // whose clips the table is made from
  Ref<SpriteRenderer> m_Sprite, m_LeftPicture;
};

}  // namespace Talvo
