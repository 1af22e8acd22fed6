#pragma once
// The way to the publisher's account library. Begin with Init; then ask through the operations (VornLogin.h and beside it)
// and listen to their events, which come on the main thread unless they say otherwise.

#include <atomic>

#include "publisher/Event.h"
#include "publisher/sdk/VornRecords.h"

namespace Talvo::Vorn {

inline std::atomic<bool> isDebug = true;   // read when things start: the level of the log, and what crash reports tell

void Init();   // once; later calls do nothing. Throws when the library is missing
void Start(void (*initCrash)());   // what Init does, each time

inline Event<void(const VornBaseRet&)> InitRetEvent;

inline bool initialized = false;

}  // namespace Talvo::Vorn
