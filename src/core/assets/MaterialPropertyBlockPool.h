#pragma once
// Property blocks for renderers, made once and lent again and again. A block comes as its last user left it.

#include <memory>
#include <span>
#include <vector>

#include "platform/drawing/Material.h"

namespace Talvo {

class MaterialPropertyBlockPool {
 public:
  using Block = std::shared_ptr<platform::MaterialPropertyBlock>;

  void Grow(int count);
  Block Acquire();
  void Acquire(std::span<Block> blocks);
  void Release(const Block& block);              // one that is not of the pool changes nothing
  void Release(std::span<const Block> blocks);

 private:
  struct PoolElementHandler {
    Block Element = std::make_shared<platform::MaterialPropertyBlock>();
    bool Free = true;
  };
  Block TakeNew();
  template <class F>
  bool Search(std::size_t& from, F&& fits);      // leaves `from` behind what it found, or where it was

  std::vector<PoolElementHandler> m_Blocks;
  std::size_t m_Next = 0;                        // where the next search begins
};

}  // namespace Talvo
