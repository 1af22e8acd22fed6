#pragma once
// Small components that give scenes their look.

#include "core/lines/CustomEdgeCollider.h"
#include "core/time/ReversibleFade.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

// A layer of the scene that a script fades in and out.
class TGSVideo_SceneSwitcher : public Component {
  COMPONENT(TGSVideo_SceneSwitcher, Component);

 public:
  struct MaterialHandler {
    std::shared_ptr<Material> material;
  };
  std::vector<MaterialHandler> allMaterials;   // fade along

  void SwitchAlpha(float time);                // to 1 from 0, else to 0

  void OnStart() override;
  void OnUpdate() override;

 private:
  float InitialAlpha = 0, TargetAlpha = 1, CurrentAlpha = 0;
  Timer m_SwitchTimer;
};

// A strip of water on the horizon whose texture moves on in steps.
class HorizonWater : public Component {
  COMPONENT(HorizonWater, Component);

 public:
  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;

 private:
  float m_Speed = 1;
  int m_HorizontalTiles = 1;
  float m_VerticalOffset = -0.04f;
  int m_UpdatesPerSecond = 12;
  platform::SortingLayer m_SortingLayer = platform::SortingLayer::Default;
  int m_SortingOrder = 0;
  Ref<MeshRenderer> m_Renderer;
  float m_NextUpdate = 0, m_Offset = 0;
};

// The girl's reflection hangs as far below a water line as she stands above it.
class ReflectMainCharacterArea : public Component {   // with a trigger volume
  COMPONENT(ReflectMainCharacterArea, Component);

 public:
  void OnCreate() override;
  void OnUpdate() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 private:
  void Place(float alpha);

  Ref<SpriteRenderer> m_ReflectedSprite;
  Ref<CustomEdgeCollider> m_CustomEdgeCollider;
  float m_LocalPositionYOffset = 0;
  bool m_FadeOnExtremes = false;
  float m_DistanceToFade = 1;                  // from the ends of the line
  bool m_FadeOutFarGrounded = false;           // while she stands on one of the listed grounds
  float m_FadeTime = 0;
  std::vector<Ref<SceneObject>> m_IgnoreReflectionParents;
  bool m_InsideTrigger = false;
  Color m_InitialColor = Color::White;
  ReversibleFade m_Fade;
};

// Fills the view whatever its parent's depth.
class SkyRenderTextureQuad : public Component {
  COMPONENT(SkyRenderTextureQuad, Component);

 public:
  void OnStart() override;
  void OnUpdate() override;

 private:
  platform::SortingLayer SortingLayer = platform::SortingLayer::Foreground;
  int SortingOrder = 100;
  float Scale = 1;
  Vector3 localScale{16, 9, 0};                // at depth -1
};

class ChangeMeshSpriteOrder : public Component {
  COMPONENT(ChangeMeshSpriteOrder, Component);

 public:
  void OnCreate() override;

 private:
  platform::SortingLayer SortingLayer = platform::SortingLayer::Character;
  int SortingOrder = 100;
};

// Operations that animations call to move their sprite between layers.
class SpriteSortingEventHandler : public Component {
  COMPONENT(SpriteSortingEventHandler, Component);

 public:
  void ChangeSortingLayer(const std::string& newSortingLayer);
  void ChangeSortingOrder(int newSortingOrder);
  void SetSortingLayerAndOrder(SortingLayer layer, int order);
  SpriteRenderer* GetSpriteRenderer();

 private:
  Ref<SpriteRenderer> m_SpriteRenderer;
};

// One of several sprites and tints, by chance.
class sprite_shuffle : public Component {
  COMPONENT(sprite_shuffle, Component);

 public:
  void OnStart() override;

 private:
  std::vector<std::shared_ptr<Sprite>> m_Sprites;
  bool m_tint = false;
  std::vector<Color> m_Colors;
};

// Sprites that timelines fade and tint together.
class SpriteRendererComponentGroup : public Component {
  COMPONENT(SpriteRendererComponentGroup, Component);

 public:
  std::vector<Ref<SpriteRenderer>> Elements;
};

class IncrementRenderQueue : public Component {   // level data names it; it does nothing
  COMPONENT(IncrementRenderQueue, Component);
};

}  // namespace Talvo
