#pragma once
// A sound event as level data names it: "Play_HUD_Positive", in any case.

#include "core/Game.h"

namespace Talvo {

struct AudioEventRef {
  std::uint32_t m_Id = 0;                   // none

  std::uint32_t Id() const { return m_Id; }
  bool IsValid() const { return m_Id != 0; }
};

}  // namespace Talvo

template <>
struct platform::detail::Value<Talvo::AudioEventRef> {
  static void Read(Talvo::AudioEventRef& event, const Json& data, ReadContext& context);
  static void Write(const Talvo::AudioEventRef& event, Json& data);
  static void Copy(Talvo::AudioEventRef& to, const Talvo::AudioEventRef& from, const CopyMap&) { to = from; }
};
