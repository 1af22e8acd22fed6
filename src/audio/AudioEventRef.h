#pragma once
// A sound event as level data names it.

#include "core/Game.h"

namespace Talvo {

struct AudioEventRef {
  std::int64_t m_Id = 0;                    // none
  RECORD(AudioEventRef);

  std::uint32_t Id() const { return static_cast<std::uint32_t>(m_Id); }
  bool IsValid() const { return m_Id != 0; }
};

}  // namespace Talvo
