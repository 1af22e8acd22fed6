#include "publisher/sdk/adapter/UnionAdapterAPI.h"

#include "publisher/sdk/Vorn.h"

namespace Talvo::Wemb::UnionAdapterAPI {

void Init() {
  static bool s_Initialized = false;
  if (!std::exchange(s_Initialized, true)) Vorn::Start([] { GetCrashService().InitCrash(); });
}
bool IsDebug() { return Vorn::isDebug; }
void SetDebug(bool isdebug) { Vorn::isDebug = isdebug; }

}  // namespace Talvo::Wemb::UnionAdapterAPI
