/*
 * Captures the log and plays the library for the tests built on it. SetUp listens to the log
 * before Vorn::Init, so the lines of the start are kept too, and Init hands over the callback that
 * Answer calls later. Frames then moves the world on, so that waiting answers are given out.
 */
#pragma once
// The account library as a test plays it: what was logged, and answers in its name.

#include <gtest/gtest.h>

#include <cstring>
#include <mutex>

#include "platform/system/Log.h"
#include "publisher/sdk/Vorn.h"
#include "publisher/sdk/VornMessageCenter.h"
#include "publisher/sdk/VornOperation.h"

namespace Talvo {

class VornFixture : public testing::Test {
 protected:
  using Callback = char* (*)(int32_t, const char*);

  void SetUp() override {
    Log::SetQuiet(true);
    m_Listener = Log::AddListener([this](Log::Level level, std::string_view text) {
      // Tests log from several threads at once.
      std::lock_guard lock(m_Lock);
      m_Log.append(level == Log::Level::Error ? "! " : level == Log::Level::Warning ? "? " : "").append(text) += '\n';
    });
    VornLibrary.Withdraw();
    VornLibrary.Provide("setOskelCallback", +[](Callback callback) { s_Callback = callback; });
    VornLibrary.Provide("getConfigAdapter", +[](const char*) -> char* { return nullptr; });
    Vorn::Init();
  }
  void TearDown() override {
    VornLibrary.Withdraw();
    Log::RemoveListener(m_Listener);
    Log::SetQuiet(false);
  }

  // Needs the callback from SetUp. The returned block belongs to the caller and is freed here,
  // after copying.
  static std::string Answer(int32_t id, const char* json) {
    char* text = s_Callback(id, json);
    std::string answer = text;
    std::free(text);
    return answer;
  }
  static void Frames(int count) {
    for (int i = 0; i < count; ++i) World::Frame(0.02f);
  }
  std::string TakeLog() {
    std::lock_guard lock(m_Lock);
    // Taking also empties, so the next call shows only newer lines.
    return std::exchange(m_Log, {});
  }

 private:
  static inline Callback s_Callback;
  std::mutex m_Lock;
  std::string m_Log;
  int m_Listener = 0;
};

}  // namespace Talvo
