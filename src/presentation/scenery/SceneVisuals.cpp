/*
 * Drives several independent scenery components, which have the Sort helper and two property ids
 * in common. Sorting and the random choice of sprites are settled once, at creation or start. The
 * rest runs in each frame: a layer's alpha follows a timer, water shifts its texture in steps, a
 * reflection follows the main character, and a quad is scaled by its parent's depth. The
 * reflection is active only between trigger enter and exit, and Place does all its positioning.
 */
#include "presentation/scenery/SceneVisuals.h"

#include <limits>

#include "character/CharacterComponent.h"
#include "character/controller/CharacterController2D.h"
#include "core/PerformanceUtils.h"
#include "core/TransformExtensions.h"
#include "core/boot/MainManager.h"
#include "platform/math/Random.h"

namespace Talvo {

FIELDS(TGSVideo_SceneSwitcher, InitialAlpha, TargetAlpha);
OPERATIONS(TGSVideo_SceneSwitcher, SwitchAlpha);
FIELDS(HorizonWater, m_Speed, m_HorizontalTiles, m_VerticalOffset, m_UpdatesPerSecond, m_SortingLayer, m_SortingOrder);
FIELDS(ReflectMainCharacterArea, m_ReflectedSprite, m_CustomEdgeCollider, m_LocalPositionYOffset, m_FadeOnExtremes,
       m_DistanceToFade, m_FadeOutFarGrounded, m_FadeTime, m_IgnoreReflectionParents);
FIELDS(SkyRenderTextureQuad, SortingLayer, SortingOrder, Scale, localScale);
FIELDS(ChangeMeshSpriteOrder, SortingLayer, SortingOrder);
FIELDS(SpriteSortingEventHandler);
OPERATIONS(SpriteSortingEventHandler, ChangeSortingLayer, ChangeSortingOrder, SetSortingLayerAndOrder);
FIELDS(sprite_shuffle, m_Sprites, m_tint, m_Colors);
FIELDS(SpriteRendererComponentGroup, Elements);
FIELDS(IncrementRenderQueue);

static const int ColorId = PropertyId("_Color"), TextureId = PropertyId("_MainTex");

static void Sort(Renderer* renderer, SortingLayer layer, int order) {
  if (!renderer) return;
  renderer->sortingLayer = layer;
  renderer->sortingOrder = order;
}

// --- layers ----------------------------------------------------------------------------------------------------

void TGSVideo_SceneSwitcher::OnStart() {
  // A switch begun before the start keeps the alpha it has reached.
  if (!m_SwitchTimer.IsStarted()) CurrentAlpha = InitialAlpha;
}

void TGSVideo_SceneSwitcher::SwitchAlpha(float time) {
  InitialAlpha = CurrentAlpha;
  // Only an exact 0 leads to a fade in. A call at 0.4 fades from 0.4 to 0, whichever way the last
  // fade was going.
  TargetAlpha = CurrentAlpha == 0 ? 1 : 0;
  m_SwitchTimer.Start(time);
  if (CurrentAlpha == 0) Object().SetActive(true);
  OnUpdate();
}

void TGSVideo_SceneSwitcher::OnUpdate() {
  if (!m_SwitchTimer.IsStarted()) return;
  CurrentAlpha = Lerp(InitialAlpha, TargetAlpha, m_SwitchTimer.GetProgressRatio());
  for (const MaterialHandler& m : allMaterials)
    if (m.material) m.material->SetColor(ColorId, m.material->GetColor(ColorId).WithAlpha(CurrentAlpha));
  if (m_SwitchTimer.IsElapsed() && TargetAlpha == 0) Object().SetActive(false);
}

// --- water -----------------------------------------------------------------------------------------------------

void HorizonWater::OnCreate() {
  m_Renderer = GetComponent<MeshRenderer>();
  Sort(m_Renderer, m_SortingLayer, m_SortingOrder);
  if (m_Renderer) m_Renderer->GetMaterial().SetTextureScale(TextureId, {static_cast<float>(m_HorizontalTiles), 1});
}
void HorizonWater::OnStart() {
  // min() is the smallest positive normal float, not the most negative one, so speeds of 0 and
  // below switch the component off.
  if (m_Speed <= std::numeric_limits<float>::min()) SetEnabled(false);
}

void HorizonWater::OnUpdate() {
  if (!m_Renderer || m_UpdatesPerSecond <= 0) return;
  m_NextUpdate -= Utils::DeltaTime;
  if (m_NextUpdate > 0) return;
  // Added to what is left, not set, so lateness isn't lost: at 12 steps a second and -0.01 left,
  // the next step is due in about 0.073 seconds.
  m_NextUpdate += 1 / static_cast<float>(m_UpdatesPerSecond);
  m_Offset += m_Speed * Utils::DeltaTime;
  if (m_Offset > 1) m_Offset -= 1;
  m_Renderer->GetMaterial().SetTextureOffset(TextureId, {m_Offset, m_VerticalOffset});
}

void ReflectMainCharacterArea::OnCreate() {
  // Place multiplies this alpha; starting from the sprite's current colour instead would make it
  // fainter with each call.
  if (m_ReflectedSprite) m_InitialColor = m_ReflectedSprite->color;
}

void ReflectMainCharacterArea::OnTriggerEnter(Collider&) {
  if (!m_ReflectedSprite) return;
  m_ReflectedSprite->Object().SetActive(true);
  m_InsideTrigger = true;
  Place(1);
}
void ReflectMainCharacterArea::OnTriggerExit(Collider&) {
  if (!m_ReflectedSprite) return;
  m_InsideTrigger = false;
  Place(0);
  m_ReflectedSprite->Object().SetActive(false);
}

void ReflectMainCharacterArea::OnUpdate() {
  if (!m_InsideTrigger) return;
  if (!m_FadeOutFarGrounded) return Place(1);
  CharacterComponent* girl = MainManager::MainCharacter();
  const CustomEdgeCollider* ground = girl && girl->Controller() ? girl->Controller()->State().LastValidCustomGroundObject.Get() : nullptr;
  // No custom ground counts as reflected; only a ground found in the list fades the sprite out.
  const bool isReflected = !ground || !PerformanceUtils::Exists(m_IgnoreReflectionParents, &ground->Object());
  // Started only on a change; otherwise the fade would begin anew in each frame.
  if (isReflected != m_Fade.IsOn()) m_Fade.Start(isReflected, m_FadeTime);
  m_Fade.Update();
  Place(m_Fade.Value());
}

// Uses m_ReflectedSprite unchecked, so callers must have it; m_InsideTrigger is set only when it
// is there.
void ReflectMainCharacterArea::Place(float alpha) {
  CharacterComponent* girl = MainManager::MainCharacter();
  if (!girl || !m_CustomEdgeCollider) return;
  SceneObject& reflection = m_ReflectedSprite->Object();
  const Vector2 above{Utils::MainCharacterPosition}, line = m_CustomEdgeCollider->GetClosestPointOnEdge(above);
  reflection.SetPosition(Vector3(line, reflection.Position().z));
  // Replaces the height just set by one counted from the parent: with her at 5, the line at 3 and
  // no offset, the local y is -2.
  SetLocalPositionY(reflection, m_LocalPositionYOffset - (above.y - line.y));
  if (const SpriteRenderer* body = girl->Sprite()) {
    m_ReflectedSprite->sprite = body->sprite;
    m_ReflectedSprite->flipX = body->Object().LocalScale().x < 0;
  }
  // Combines with the alpha passed in: 0.5 from an end with m_DistanceToFade 2 leaves a quarter of
  // it.
  if (m_FadeOnExtremes && m_DistanceToFade > 0)
    alpha *= Clamp01(m_CustomEdgeCollider->GetClosestHorizontalDistanceToExtremes(line) / m_DistanceToFade);
  m_ReflectedSprite->color = m_InitialColor.WithAlpha(m_InitialColor.a * alpha);
}

// --- sorting and size ------------------------------------------------------------------------------------------

void SkyRenderTextureQuad::OnStart() { Sort(GetComponent<Renderer>(), SortingLayer, SortingOrder); }

void SkyRenderTextureQuad::OnUpdate() {
  const SceneObject* parent = Object().Parent();
  if (!parent) return;
  SetPositionZ(Object(), 0);
  // A parent at z -10 with Scale 1 turns 16 by 9 into 160 by 90, so the quad grows in step with
  // the distance to z 0, where it is held.
  Object().SetLocalScale(localScale * (-parent->Position().z * Scale));
}

void ChangeMeshSpriteOrder::OnCreate() { Sort(GetComponent<MeshRenderer>(), SortingLayer, SortingOrder); }

SpriteRenderer* SpriteSortingEventHandler::GetSpriteRenderer() {
  // Looked up at first use and kept; without a sprite it stays null, which the methods below allow
  // for.
  if (!m_SpriteRenderer) m_SpriteRenderer = GetComponent<SpriteRenderer>();
  return m_SpriteRenderer;
}
void SpriteSortingEventHandler::ChangeSortingLayer(const std::string& newSortingLayer) {
  if (SpriteRenderer* sprite = GetSpriteRenderer()) sprite->sortingLayer = SortingLayerNamed(newSortingLayer);
}
void SpriteSortingEventHandler::ChangeSortingOrder(int newSortingOrder) {
  if (SpriteRenderer* sprite = GetSpriteRenderer()) sprite->sortingOrder = newSortingOrder;
}
void SpriteSortingEventHandler::SetSortingLayerAndOrder(SortingLayer layer, int order) {
  Sort(GetSpriteRenderer(), layer, order);
}

void sprite_shuffle::OnStart() {
  // Needs a list that isn't empty, hence the tests below, and a Range that leaves out its upper
  // bound.
  auto pick = [](const auto& list) { return list[static_cast<std::size_t>(Random::Shared().Range(0, static_cast<int>(list.size())))]; };
  auto* renderer = GetComponent<SpriteRenderer>();
  if (!renderer) return;
  if (!m_Sprites.empty()) renderer->sprite = pick(m_Sprites);
  if (m_tint && !m_Colors.empty()) renderer->color = pick(m_Colors);
}

}  // namespace Talvo
