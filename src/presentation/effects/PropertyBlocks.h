/*
 * Keeps one pooled property block for each renderer of a list, both under the same index. Take
 * borrows the blocks and fills them from the renderers, the setters change the blocks alone, and a
 * renderer sees the change after Write.
 */
#pragma once
// The property blocks of some renderers, taken from the game's pool and given back at the end.

#include "core/boot/MainManager.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

class PropertyBlocks {
 public:
  PropertyBlocks() = default;
  // A copy would hand the same blocks back to the pool a second time.
  PropertyBlocks(const PropertyBlocks&) = delete;
  PropertyBlocks& operator=(const PropertyBlocks&) = delete;
  ~PropertyBlocks() { MainManager::ReleaseMaterialPropertyBlocks(m_Blocks); }

  // With what the renderers have now.
  void Take(std::vector<Ref<Renderer>> renderers) {
    // Blocks of an earlier Take go back first, so it can be called again with another list.
    MainManager::ReleaseMaterialPropertyBlocks(m_Blocks);
    m_Renderers = std::move(renderers);
    m_Blocks.assign(m_Renderers.size(), nullptr);
    MainManager::AcquireMaterialPropertyBlocks(m_Blocks);
    Read();
  }
  void Read() {
    // A missing renderer is skipped but keeps its block, so the indices still match and the
    // setters need no test.
    for (std::size_t i = 0; i < m_Blocks.size(); ++i)
      if (m_Renderers[i]) m_Renderers[i]->GetBlock(*m_Blocks[i]);
  }
  void Write() const {
    for (std::size_t i = 0; i < m_Blocks.size(); ++i)
      if (m_Renderers[i]) m_Renderers[i]->SetBlock(*m_Blocks[i]);
  }

  bool IsEmpty() const { return m_Blocks.empty(); }
  std::size_t Size() const { return m_Blocks.size(); }
  MaterialPropertyBlock& operator[](std::size_t i) { return *m_Blocks[i]; }
  void SetFloat(int id, float value) { SetVector(id, {value}); }
  void SetVector(int id, const Vector4& value) {
    for (const MainManager::PropertyBlock& block : m_Blocks) block->SetVector(id, value);
  }
  void SetTexture(int id, const std::shared_ptr<Texture>& texture) {
    for (const MainManager::PropertyBlock& block : m_Blocks) block->SetTexture(id, texture);
  }

 private:
  std::vector<Ref<Renderer>> m_Renderers;
  std::vector<MainManager::PropertyBlock> m_Blocks;
};

}  // namespace Talvo
