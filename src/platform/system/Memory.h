#pragma once
// Assets end with their last user. What is left to do is to give their memory back to the device.

#include <functional>

namespace platform::Memory {

void ReleaseUnused();

void OnLow(std::function<void()> listener);   // the device runs short; for the life of the world
void RaiseLow();
void Reset();

}  // namespace platform::Memory
