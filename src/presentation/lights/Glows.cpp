/*
 * Drives two kinds of glow. A lens flare strings its sprites along the line from an origin to a
 * target and brightens them as the camera nears, while the camera is inside its collider. A
 * glowing speck draws its size, depth, opacity and loop length at random once at start, and then
 * may let its opacity follow a curve over and over.
 */
#include "presentation/lights/Glows.h"

#include <limits>

#include "core/boot/MainManager.h"
#include "platform/math/Random.h"
#include "platform/physics/Collider.h"
#include "platform/system/Clock.h"
#include "presentation/camera/CameraController.h"

namespace Talvo {

FIELDS(CustomLensFlare::Flare, m_SpriteRenderer, m_Position);
FIELDS(CustomLensFlare, m_Flares, m_Offset, m_InnerRadius, m_MirrorDirection, m_Origin, m_Target);
FIELDS(GlowingParticle, m_Scale, m_ScaleDeviation, m_ZDeviation, m_OpacityScale, m_OpacityScaleDeviation, m_LoopOpacity,
       m_OpacityFrequency, m_UseFade, m_FadeCurve, m_LoopLength, m_LoopLengthDeviation, m_Sprites);

// --- lens flares -----------------------------------------------------------------------------------------------

void CustomLensFlare::OnCreate() {
  m_Collider2D = GetComponent<Collider>();
  // Must come before OnStart, which sets the alpha of the sprites to 0; UpdateSprites scales these
  // remembered values.
  for (Flare& flare : m_Flares)
    if (flare.m_SpriteRenderer) flare.m_OriginalAlpha = flare.m_SpriteRenderer->color.a;
}

void CustomLensFlare::OnStart() {
  if (!m_Origin) m_Origin = &Object();
  if (!m_Target && MainManager::MainCamera()) m_Target = &MainManager::MainCamera()->Object();
  UpdateSpritesVisibility();
}

void CustomLensFlare::UpdateSpritesVisibility() {
  for (Flare& flare : m_Flares) {
    if (!flare.m_SpriteRenderer) continue;
    flare.m_SpriteRenderer->SetEnabled(m_Visible);
    // Starts dark when shown; in OnUpdate the right alpha follows in the same frame if origin and
    // target are there.
    flare.m_SpriteRenderer->color.a = 0;
  }
}

void CustomLensFlare::OnUpdate() {
  const CameraController* camera = MainManager::MainCamera();
  if (!camera || !m_Collider2D) return;
  if (const bool isInside = m_Collider2D->Contains(Vector2(camera->Position())); isInside != m_Visible) {
    m_Visible = isInside;
    UpdateSpritesVisibility();
  }
  if (!m_Visible || !m_Origin || !m_Target) return;
  CalculateAlpha();
  UpdateSprites();
}

void CustomLensFlare::CalculateAlpha() {
  const float distance = Distance(Vector2(Position()), Vector2(MainManager::MainCamera()->Position()));
  // The width over which the light fades, from the inner radius to half the collider's width. With
  // a width of 20 and an inner radius of 4 it is 6, so a camera at distance 7 gets 1 - 3 / 6 =
  // 0.5.
  const float reach = m_Collider2D->WorldBounds().Size().x / 2 - m_InnerRadius;
  // Without a width to fade over, the division is avoided and the flare is at full strength.
  m_Alpha = reach > std::numeric_limits<float>::min() ? Clamp01(1 - (distance - m_InnerRadius) / reach) : 1;
}

void CustomLensFlare::UpdateSprites() {
  Vector3 way = m_Target->Position() + m_Offset - m_Origin->Position();
  if (m_MirrorDirection) way.x = -way.x;
  for (Flare& flare : m_Flares) {
    if (!flare.m_SpriteRenderer) continue;
    // A flare's position is a share of the way: 0 lies at the origin, 0.5 halfway, 1 at its end,
    // and other values beyond.
    flare.m_SpriteRenderer->Object().SetPosition(m_Origin->Position() + way * flare.m_Position);
    flare.m_SpriteRenderer->color.a = m_Alpha * flare.m_OriginalAlpha;
  }
}

// --- specks ----------------------------------------------------------------------------------------------------

void GlowingParticle::OnStart() {
  // The drawn values replace the settings in the fields, so this must run once per speck; a second
  // run would scale and shift it again.
  m_Scale = Utils::GetRandomDeviation(m_Scale, m_ScaleDeviation);
  Object().SetLocalScale(Object().LocalScale() * m_Scale);
  Object().Translate({0, 0, Utils::GetRandomDeviation(0, m_ZDeviation)});
  m_OpacityScale = Utils::GetRandomDeviation(m_OpacityScale, m_OpacityScaleDeviation);
  for (const Ref<SpriteRenderer>& sprite : m_Sprites)
    if (sprite) sprite->color.a *= m_OpacityScale;
  m_LoopLength = Utils::GetRandomDeviation(m_LoopLength, m_LoopLengthDeviation);
  // A random place in the loop keeps specks with equal settings from pulsing together. It needs
  // the loop length drawn just before.
  m_T = Random::Shared().Value() * m_LoopLength;
}

void GlowingParticle::OnUpdate() {
  // Also keeps a length of zero or below out of the fmod and the division.
  if (!m_UseFade || !(m_LoopLength > 0)) return;
  m_T = std::fmod(m_T + Clock::Delta(), m_LoopLength);
  // Replaces the alpha set at start, so with the fade in use the sprite's own alpha no longer
  // counts.
  for (const Ref<SpriteRenderer>& sprite : m_Sprites)
    if (sprite) sprite->color.a = m_FadeCurve.Evaluate(m_T / m_LoopLength) * m_OpacityScale;
}

}  // namespace Talvo
