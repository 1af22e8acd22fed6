#pragma once
// Cut a sprite to a band, in parts of it: across or upward. They begin as soon as the sprite's atlas is there.

#include "core/boot/MainManager.h"
#include "platform/drawing/Renderer.h"
#include "platform/scene/Routine.h"

namespace Talvo {

class ISpriteMaskMaterial : public Component {
  COMPONENT(ISpriteMaskMaterial, Component);

 public:
  void UpdateMaterial();                       // after a change of the band
  virtual Vector3 GetMaskVector() const = 0;   // the lower end, then the upper one
  virtual int GetMaskID() const = 0;           // the shader value that takes it

  void OnEnable() override;
  void OnStart() override;
  void OnDestroy() override;

 protected:
  float m_Offset = 0;                          // moves the band

 private:
  Routine Init();

  Ref<SpriteRenderer> m_SpriteRenderer;
  std::shared_ptr<Sprite> m_Sprite;            // none: the renderer's
  MainManager::PropertyBlock m_PropertyBlock;
  RoutineHandle m_Waiting;
  bool m_IsStarted = false;
};

class HorizontalMaskMaterial : public ISpriteMaskMaterial {
  COMPONENT(HorizontalMaskMaterial, ISpriteMaskMaterial);

 public:
  float m_Left = 0, m_Right = 1;
  Vector3 GetMaskVector() const override { return {m_Left, m_Right}; }
  int GetMaskID() const override;
};

class VerticalMaskMaterial : public ISpriteMaskMaterial {
  COMPONENT(VerticalMaskMaterial, ISpriteMaskMaterial);

 public:
  float m_Top = 1, m_Bottom = 0;
  Vector3 GetMaskVector() const override { return {m_Bottom, m_Top}; }
  int GetMaskID() const override;
};

}  // namespace Talvo
