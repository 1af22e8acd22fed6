/*
 * Passes a sprite's place in its atlas and a band to the shader through a pooled property block.
 * Init waits for the atlas, borrows the block and applies the band; the subclasses supply the band
 * and the shader value that takes it.
 */
#include "presentation/effects/SpriteMasks.h"

namespace Talvo {

FIELDS(ISpriteMaskMaterial, m_SpriteRenderer, m_Sprite, m_Offset);
FIELDS(HorizontalMaskMaterial, m_Left, m_Right);
FIELDS(VerticalMaskMaterial, m_Top, m_Bottom);

int HorizontalMaskMaterial::GetMaskID() const {
  static const int id = PropertyId("_HorizontalMask");
  return id;
}
int VerticalMaskMaterial::GetMaskID() const {
  static const int id = PropertyId("_VerticalMask");
  return id;
}

void ISpriteMaskMaterial::OnStart() {
  m_IsStarted = true;
  m_Waiting = StartRoutine(*this, Init());
}
void ISpriteMaskMaterial::OnEnable() {   // the wait ended when its object was switched off
  // Waits again if the first wait was cut off, but not before OnStart, not once the block is
  // there, and not beside a running wait.
  if (m_IsStarted && !m_PropertyBlock && !m_Waiting) m_Waiting = StartRoutine(*this, Init());
}

Routine ISpriteMaskMaterial::Init() {
  static const int spriteId = PropertyId("_SpriteParams");
  if (!m_Sprite && m_SpriteRenderer) m_Sprite = m_SpriteRenderer->sprite;
  if (!m_Sprite || !m_SpriteRenderer) co_return;
  m_Sprite->RequestAtlas();   // it may be another one than the renderer shows
  while (!m_Sprite->Ready()) co_await NextFrame();
  m_PropertyBlock = MainManager::AcquireMaterialPropertyBlock();
  m_SpriteRenderer->GetBlock(*m_PropertyBlock);
  const Rect uv = m_Sprite->UvRect();
  // Stored as two corners, not corner and size: x 0.25 with width 0.5 gives 0.25 and 0.75.
  m_PropertyBlock->SetVector(spriteId, {uv.x, uv.y, uv.xMax(), uv.yMax()});
  UpdateMaterial();
}

void ISpriteMaskMaterial::UpdateMaterial() {
  // A change of the band before the atlas is there is not lost, as Init ends with this call.
  if (!m_PropertyBlock || !m_SpriteRenderer) return;
  const Vector3 band = GetMaskVector();
  m_PropertyBlock->SetVector(GetMaskID(), {band.x, band.y, m_Offset, 0});
  m_SpriteRenderer->SetBlock(*m_PropertyBlock);
}

void ISpriteMaskMaterial::OnDestroy() { MainManager::ReleaseMaterialPropertyBlock(m_PropertyBlock); }

}  // namespace Talvo
