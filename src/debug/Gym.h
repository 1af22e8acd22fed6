#pragma once
// Small scripts for scenes in which the developers try one thing alone, most of them by keyboard.

#include "core/lines/EdgeInformation.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/Renderer.h"
#include "ui/video/StandardVideoPlayer.h"
#include "world/physics/RopeComponent.h"

namespace Talvo {

void SetAllPowers(bool unlocked);                        // nothing is saved

// The girl with other animations for a while.
class BorrowedAnimator {
 public:
  void Set(std::shared_ptr<AnimatorController> controller);
  void Restore();                                        // nothing unless it was set

 private:
  std::shared_ptr<AnimatorController> m_MainCharacterAnimatorBackUp;
};

// O and P choose a material of the ground, R puts her back.
class Gym_Audio_Switcher : public Component {
  COMPONENT(Gym_Audio_Switcher, Component);

 public:
  int CurrentMaterial() const { return m_CurrentMaterial; }

  void OnStart() override;
  void OnUpdate() override;

 private:
  void Select(int material);
  void ResetCharacter();
  std::string HelpText() const;

  std::vector<CustomMaterial> Materials;
  Ref<SceneObject> SpawnPoint;
  int m_CurrentMaterial = 0;

  // Nothing reads these.
  std::vector<Ref<SceneObject>> ObjectsToChange;
};

class GYM_ChangeAnimator : public Component {
  COMPONENT(GYM_ChangeAnimator, Component);

 public:
  void OnUpdate() override;
  void OnDisable() override;

 private:
  std::shared_ptr<AnimatorController> m_NewCharacterAnimator;
  BorrowedAnimator m_Animator;
  bool m_done = false;
};

// End ties the rope's last link to a place, Home lets it go.
class Gym_Cuerdas : public Component {
  COMPONENT(Gym_Cuerdas, Component);

 public:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  Ref<RopeComponent> m_Rope;
  Ref<SceneObject> m_Position;
  Ref<RigidBody> lastLink;
};

// 1 to 6 choose how far away the camera is, unless a Shift key is held.
class Gym_OblenKeyboardDebugZoom : public Component {
  COMPONENT(Gym_OblenKeyboardDebugZoom, Component);

 public:
  void OnUpdate() override;
};

// Rows of sprites that take their colour from property blocks. P shows the next row, B the next background.
class Gym_MaterialProperties : public Component {
  COMPONENT(Gym_MaterialProperties, Component);

 public:
  void OnStart() override { StartTest(); }
  void OnUpdate() override;
  void OnDestroy() override { EndTest(); }

 private:
  void StartTest();
  void EndTest();
  void SetColor(std::size_t sprite, const Color& color);

  std::vector<Ref<SpriteRenderer>> m_Tests;              // templates
  int m_NumObjects = 10;                                 // of the first test; each has one more than the one before
  std::vector<Ref<SceneObject>> m_SimpleBackgroundTest;  // templates
  Ref<SceneObject> m_SimpleBackground;
  int m_TestNumber = 0, m_SimpleBackgroundTestNumber = 0;
  std::vector<Ref<SpriteRenderer>> m_Sprites;
  std::vector<std::shared_ptr<MaterialPropertyBlock>> m_PropertyBlocks;   // of the sprites
  Color m_BackgroundColor = Color::White;                // of the camera, as seen last
};

// With the left Shift key: L loads the progress, A plays on from it, S saves.
class Gym_SaveGame : public Component {
  COMPONENT(Gym_SaveGame, Component);

 public:
  void OnUpdate() override;
};

// Plays a clip on the renderer of its object.
class VideoTest : public Component {
  COMPONENT(VideoTest, Component);

 public:
  void OnStart() override;
  void OnUpdate() override { m_videoPlayer.Update(); }
  void OnDestroy() override { m_videoPlayer.Stop(); }

 private:
  VideoClipResolver::ClipID m_videoClip = VideoClipResolver::ClipID::Intro;
  StandardVideoPlayer m_videoPlayer;
};

}  // namespace Talvo
