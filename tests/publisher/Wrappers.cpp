// The analytics and the cloud core as their libraries see them.

#include <gmock/gmock.h>

#include <atomic>
#include <cstring>
#include <mutex>
#include <thread>

#include "platform/data/Files.h"
#include "platform/system/Log.h"
#include "publisher/services/Drevik.h"
#include "publisher/services/Kestle.h"

namespace Talvo {
namespace {

using testing::ElementsAre;

// Keeps the log quiet and withdraws the cloud core after each test, so that the next one provides
// what it needs.
struct Wrappers : testing::Test {
  void SetUp() override { Log::SetQuiet(true); }
  void TearDown() override {
    DrevikLibrary.Withdraw();   // not the analytics: their thread goes on asking for a while
    Log::SetQuiet(false);
  }
};

class Observer : public IKestleObserver {   // told by another thread
 public:
  void OnFileNotify(std::int32_t, const std::string&, const std::string&, std::int32_t result) override {
    std::lock_guard lock(m_Mutex);
    m_Results.push_back(result);
  }
  // Gives a copy made under the lock, so the test can compare it while another thread adds
  // results.
  std::vector<std::int32_t> Results() {
    std::lock_guard lock(m_Mutex);
    return m_Results;
  }

 private:
  std::mutex m_Mutex;
  std::vector<std::int32_t> m_Results;
};

// These lie outside the tests because the provided functions cannot capture. The two atomics may
// be read on the analytics' own thread while a test sets them.
std::vector<std::uint8_t> s_Sent;
std::atomic<std::int32_t> s_Start;
std::atomic<const char*> s_Result;

TEST_F(Wrappers, AnalyticsSendEventsAsRecords) {
  KestleLibrary.Provide("kestle_report_event", +[](std::int32_t, const char*, const std::uint8_t* data, std::int32_t size, std::int32_t) {
    // The bytes are copied during the call, so the check does not depend on how long the sender
    // keeps them.
    s_Sent.assign(data, data + size);
  });
  Kestle::ReportEvent(1, "event", {{"a", "b"}});
  EXPECT_THAT(s_Sent, ElementsAre(0, 0, 0, 1, 0, 0, 0, 1, 'a', 0, 0, 0, 1, 'b'));
  Kestle::ReportEvent(1, "event", {});
  // No values still make a record: a count of zero in four bytes.
  EXPECT_THAT(s_Sent, ElementsAre(0, 0, 0, 0));
}

TEST_F(Wrappers, AnalyticsTellHowUploadsEnded) {
  KestleLibrary.Provide("kestle_upload_binary_by_cos",
                        +[](std::int32_t, const char*, const char*, const std::uint8_t*, std::int64_t) { return s_Start.load(); });
  KestleLibrary.Provide("kestle_get_upload_file_result", +[]() -> char* {
    // The exchange hands out a result only once; later calls find null, which means there is
    // nothing to tell.
    const char* text = s_Result.exchange(nullptr);
    if (!text) return nullptr;
    // The block is a length of four bytes with the pointer to the text right behind it, without
    // padding. The pointer may therefore be unaligned, which is why memcpy puts it there.
    auto* block = static_cast<char*>(std::malloc(sizeof(std::int32_t) + sizeof text));
    const auto size = static_cast<std::int32_t>(std::strlen(text));
    std::memcpy(block, &size, sizeof size);
    std::memcpy(block + sizeof size, &text, sizeof text);
    return block;
  });
  KestleLibrary.Provide("kestle_free_upload_file_result", +[](char* block) { std::free(block); });
  const auto observer = std::make_shared<Observer>();
  const std::uint8_t data[] = {1};
  // A file that cannot be read gives -1, and the observer hears nothing: the check after the next
  // upload finds only the 5.
  EXPECT_EQ(Kestle::UploadFileByCOS(1, "event", "file", "/no such file", observer), -1);
  s_Start = 5;
  // A start code other than 0 is told to the observer before the call returns, while the caller
  // gets -1.
  EXPECT_EQ(Kestle::UploadBinaryByCOS(1, "event", "file", data, observer), -1);
  EXPECT_THAT(observer->Results(), ElementsAre(5));
  s_Start = 0;
  s_Result = R"({"kestle_srcID":1,"kestle_eventName":"event","kestle_fileName":"file","kestle_result":7})";
  EXPECT_EQ(Kestle::UploadBinaryByCOS(1, "event", "file", data, observer), 0);
  // The end of an upload comes from another thread, so the test looks every 10 ms, up to 2000
  // times or about 20 seconds, and stops as soon as the second result is there.
  for (int i = 0; i < 2000 && observer->Results().size() < 2; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
  EXPECT_THAT(observer->Results(), ElementsAre(5, 7));
}

TEST_F(Wrappers, AnUploadThatCouldNotBeginIsForgotten) {
  KestleLibrary.Provide("kestle_upload_binary_by_cos", +[](std::int32_t, const char*, const char*, const std::uint8_t*, std::int64_t) -> std::int32_t {
    if (s_Start == 0) throw std::runtime_error("no library");
    return s_Start;
  });
  const std::uint8_t data[] = {1};
  const auto first = std::make_shared<Observer>(), second = std::make_shared<Observer>();
  s_Start = 0;
  // The throw must also drop the entry for this upload. The second one uses the same names, and a
  // left-over entry could send its result to the first observer.
  EXPECT_THROW(Kestle::UploadBinaryByCOS(1, "event", "same file", data, first), std::runtime_error);
  s_Start = 5;
  EXPECT_EQ(Kestle::UploadBinaryByCOS(1, "event", "same file", data, second), -1);
  EXPECT_THAT(first->Results(), ElementsAre());
  EXPECT_THAT(second->Results(), ElementsAre(5));
}

TEST_F(Wrappers, TheCloudCoreTellsOfItsStartAndOfNewSettings) {
  DrevikCore::hasInit = false;
  // Nothing is provided yet, so the start throws. It must not count as done, or the next call
  // would not reach drevikcore_init.
  EXPECT_THROW(DrevikCore::Initialize(), std::runtime_error);
  static void (*s_Refresh)(const char*);
  DrevikLibrary.Provide("ovrik_remoteconfig_SetCallback", +[](void (*refresh)(const char*)) { s_Refresh = refresh; });
  DrevikLibrary.Provide("drevikcore_init", +[](const char*, std::int32_t) { return std::int32_t{3}; });
  EXPECT_EQ(DrevikCore::Initialize(), 3) << "the first start has failed";
  // The function would answer 3 again, so the 0 shows that it is not called a second time, even
  // though the start had failed.
  EXPECT_EQ(DrevikCore::Initialize(), 0);
  struct Host {
    void Hear(const std::string& keys) { heard += keys; }
    std::string heard;
  } host;
  RemoteConfig::RemoteConfigRefreshedEvent.Add<&Host::Hear>(host);
  ASSERT_TRUE(s_Refresh);
  // The listeners are called directly from the library's callback; no frame is needed.
  s_Refresh("speed,colour");
  RemoteConfig::RemoteConfigRefreshedEvent.Remove<&Host::Hear>(host);
  EXPECT_EQ(host.heard, "speed,colour");
}

TEST_F(Wrappers, TheCloudCoreFillsTextsWithoutAnEnd) {
  DrevikLibrary.Provide("drevikcore_onetrace_GetTraceId", +[](char* to, std::int32_t size) {
    // Fills the buffer to its last byte and leaves no zero, so the text has to be bounded by the
    // size and not by a search for its end.
    std::memset(to, 'x', static_cast<std::size_t>(size));
    return std::int32_t{1};
  });
  DrevikLibrary.Provide("ovrik_remoteconfig_GetString", +[](const char*, char*, std::int32_t, const char*) { return std::int32_t{0}; });
  EXPECT_EQ(OneTraceService::GetTraceId(), std::string(128, 'x'));
  // The function reports a length of 0 and writes nothing, and that gives an empty text, not the
  // default.
  EXPECT_EQ(RemoteConfig::GetString("key", "default"), "");
  EXPECT_THROW(DrevikGameLog::Init(), std::runtime_error);
}

}  // namespace
}  // namespace Talvo
