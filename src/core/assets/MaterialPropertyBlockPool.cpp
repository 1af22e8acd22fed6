/*
 * Lends property blocks out of a growing list in which each is marked free or taken. Taking and
 * giving back both search round the list from m_Next, which moves on behind what was found, and a
 * block is added when no free one is left.
 */
#include "core/assets/MaterialPropertyBlockPool.h"

namespace Talvo {

using Block = MaterialPropertyBlockPool::Block;

void MaterialPropertyBlockPool::Grow(int count) { m_Blocks.resize(m_Blocks.size() + static_cast<std::size_t>(count)); }

Block MaterialPropertyBlockPool::TakeNew() {
  m_Blocks.emplace_back().Free = false;
  return m_Blocks.back().Element;
}

template <class F>
bool MaterialPropertyBlockPool::Search(std::size_t& from, F&& fits) {
  const std::size_t count = m_Blocks.size();
  // With 4 blocks and a start at 3 it looks at 3, 0, 1, 2; a find at 0 leaves 1 as the next start.
  // An empty list never reaches the modulo.
  for (std::size_t i = 0; i < count; ++i) {
    const std::size_t index = (from + i) % count;
    if (!fits(m_Blocks[index])) continue;
    from = (index + 1) % count;
    return true;
  }
  return false;
}

Block MaterialPropertyBlockPool::Acquire() {
  Block found;
  Search(m_Next, [&](PoolElementHandler& handler) {
    if (!handler.Free) return false;
    handler.Free = false;
    found = handler.Element;
    return true;
  });
  return found ? found : TakeNew();
}

void MaterialPropertyBlockPool::Acquire(std::span<Block> blocks) {
  // One round at most over the blocks that exist now; what is still lacking is made new.
  const std::size_t count = m_Blocks.size();
  std::size_t filled = 0, looked = 0;
  for (; looked < count && filled < blocks.size(); ++looked) {
    PoolElementHandler& handler = m_Blocks[(m_Next + looked) % count];
    if (!handler.Free) continue;
    handler.Free = false;
    blocks[filled++] = handler.Element;
  }
  m_Next += looked + 1;
  if (count > 0) m_Next %= count;
  while (filled < blocks.size()) blocks[filled++] = TakeNew();
}

void MaterialPropertyBlockPool::Release(const Block& block) {
  Search(m_Next, [&](PoolElementHandler& handler) {
    if (handler.Element != block) return false;
    // An assignment: it frees the block and gives the true that ends the search.
    return handler.Free = true;
  });
}

void MaterialPropertyBlockPool::Release(std::span<const Block> blocks) {
  for (const Block& block : blocks) Release(block);   // the next one is most often right behind
  if (!m_Blocks.empty()) m_Next = (m_Next + 1) % m_Blocks.size();
}

}  // namespace Talvo
