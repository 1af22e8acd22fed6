/*
 * Reports events and uploads files through a native library, and tells whoever started a COS
 * upload how it ended. Events are encoded into a writer kept between calls and sent at once. A COS
 * upload is remembered by KestleOberverManager, then begun, and then a background thread polls for
 * results and finds the observer by source id, event name and file name. Observers are therefore
 * called on that thread, or on the caller's own when the library refuses the upload.
 */
#include "publisher/services/Kestle.h"

#include <algorithm>
#include <atomic>
#include <cstring>
#include <mutex>
#include <thread>

#include "platform/data/Files.h"
#include "platform/system/Log.h"

namespace Talvo {

// --- log -----------------------------------------------------------------------------------------------------------

namespace TLog {

// Atomic because the level can be changed while other threads are logging.
static std::atomic<TLogPriority> s_Level = TLogPriority::Debug;

static void Write(TLogPriority priority, void (*write)(std::string_view), std::string_view message) {
  if (s_Level.load() <= priority) write(message);
}
void TDebug(std::string_view message) { Write(TLogPriority::Debug, Log::Info, message); }
void TInfo(std::string_view message) { Write(TLogPriority::Info, Log::Info, message); }
void TWarning(std::string_view message) { Write(TLogPriority::Warning, Log::Warning, message); }
void TError(std::string_view message) { Write(TLogPriority::Error, Log::Error, message); }
void TException(const std::exception& e) { TError(e.what()); }

}  // namespace TLog

// --- uploads under way ---------------------------------------------------------------------------------------------

namespace {

struct COSFileData {
  std::int32_t mSrcID;
  std::string mEventName, mFileName;
  Kestle::Observer mCallback;
  // These three values are all that ties a result to its upload. Two uploads alike in all of them
  // can't be told apart, and the one added first gets the first result.
  bool Equals(std::int32_t srcID, const std::string& eventName, const std::string& fileName) const {
    return srcID == mSrcID && eventName == mEventName && fileName == mFileName;
  }
};

struct KestleObserverData : JsonSerializable {
  KEYED_FIELDS(JsonSerializable, (std::int32_t, result, "kestle_result"), (std::int32_t, srcID, "kestle_srcID"),
               (std::string, eventName, "kestle_eventName"), (std::string, fileName, "kestle_fileName"));
  // Not 0, which Upload takes for success. Upload also refuses ids below 1, so a record whose
  // srcID was not filled in matches nobody.
  KestleObserverData() { result = srcID = -1; }
};

// Remembers who waits for which upload, and asks the library for results while anybody does and for a minute longer.
class KestleOberverManager {
 public:
  static KestleOberverManager& GetInstance() {
    static auto& instance = *new KestleOberverManager;   // its thread may outlast everything else
    return instance;
  }

  void Add(COSFileData upload) {   // before it begins, for its result may come at once
    std::lock_guard lock(mLockObj);
    // When the list is full the entry is not kept: the upload still goes ahead, but its observer
    // is not called.
    if (mObserverSet.size() <= MostUploads) mObserverSet.push_back(std::move(upload));
  }
  void Poll() {                    // once it has begun
    std::lock_guard lock(mLockObj);
    // The exchange under the lock lets only one thread poll at a time; later uploads are served by
    // the one already running.
    if (!std::exchange(mIsRunning, true)) std::thread([this] { DoRun(); }).detach();
  }

  std::optional<COSFileData> PopCOSFileData(std::int32_t srcID, const std::string& eventName, const std::string& fileName) {
    // Finding and removing happen under one lock, so an entry is handed out once even if two
    // threads report the same upload.
    std::lock_guard lock(mLockObj);
    const auto found = std::find_if(mObserverSet.begin(), mObserverSet.end(),
                                    [&](const COSFileData& upload) { return upload.Equals(srcID, eventName, fileName); });
    if (found == mObserverSet.end()) return {};
    COSFileData upload = std::move(*found);
    mObserverSet.erase(found);
    return upload;
  }
  std::int32_t NotifyUploadResult(std::int32_t srcID, const std::string& eventName, const std::string& fileName, std::int32_t result) {
    const std::optional<COSFileData> upload = PopCOSFileData(srcID, eventName, fileName);
    if (!upload) return -1;
    // The lock is already released here, so an observer may start another upload; Add would
    // otherwise wait on a mutex its own thread holds.
    if (upload->mCallback) upload->mCallback->OnFileNotify(srcID, eventName, fileName, result);
    return 0;
  }

 private:
  static constexpr std::size_t MostUploads = 1000;
  static constexpr int IdlePolls = 60, LongestBurst = 1000;
  static constexpr std::chrono::seconds Pause{1};

  void DoRun() {
    // Sixty empty polls a second apart bring idle from 60 to 0, and the thread ends if nobody
    // waits. While somebody does, it goes on below 0, and the next result sets it back to 60.
    for (int idle = IdlePolls, burst = 0; GoesOn(idle);) {
      const Text text = GetUploadFileResult();
      if (text.value_or("").empty()) {
        --idle;
        burst = 0;
      } else {
        PostNotifyUploadResult(text);
        idle = IdlePolls;
        // Results are fetched without a pause while they keep coming, but after every 1000 in a
        // row the thread sleeps a second, so that a library that never runs dry can't keep it
        // spinning.
        if (++burst % LongestBurst != 0) continue;
      }
      std::this_thread::sleep_for(Pause);
    }
  }
  bool GoesOn(int idle) {   // one that begins after the last look has a new thread
    std::lock_guard lock(mLockObj);
    // Looking at the list and clearing the flag are one step under the lock that Add and Poll
    // take, so an upload added in between can't be left without a thread.
    mIsRunning = idle > 0 || !mObserverSet.empty();
    return mIsRunning;
  }

  // The library gives a packed block: a count, and right behind it a pointer to so many bytes.
  static Text GetUploadFileResult() {
    try {
      auto* block = KestleLibrary.Call<char*>("kestle_get_upload_file_result");
      if (!block) return {};
      std::int32_t count;
      const char* text;
      // Copied bytewise because the block has no padding: the pointer starts at offset 4, where a
      // 64-bit build would expect it at 8 in an ordinary struct.
      std::memcpy(&count, block, sizeof count);
      std::memcpy(&text, block + sizeof count, sizeof text);
      Text result;
      // The text is copied before the block is given back. A count of zero or less gives no text,
      // yet the block is still freed.
      if (count > 0 && text) result.emplace(text, static_cast<std::size_t>(count));
      KestleLibrary.Call("kestle_free_upload_file_result", block);
      return result;
    } catch (const std::exception& e) {
      // An exception leaving a thread would end the program, so a failed call counts as an empty
      // poll and is tried again after the pause.
      Log::Error(e.what());
      return {};
    }
  }
  void PostNotifyUploadResult(const Text& json) {
    try {
      const auto data = ReadRecord<KestleObserverData>(json);
      // Inside the try as well, so a std::exception thrown by an observer is logged and polling
      // continues.
      NotifyUploadResult(data.srcID, data.eventName, data.fileName, data.result);
    } catch (const std::exception& e) {
      Log::Error(std::string("json serila error, ") + e.what());
    }
  }

  std::mutex mLockObj;
  std::vector<COSFileData> mObserverSet;
  bool mIsRunning = false;
};

template <class Begin>
std::int32_t Upload(COSFileData upload, bool hasContent, Begin&& begin) {
  // Bad input is turned away before anything is remembered, so here the caller gets -1 and the
  // observer hears nothing.
  if (upload.mSrcID <= 0 || upload.mEventName.empty() || upload.mFileName.empty() || !hasContent) return -1;
  auto& manager = KestleOberverManager::GetInstance();
  manager.Add(upload);
  std::int32_t result;
  try {
    result = begin();
  } catch (...) {
    // Taken out again, or an upload that never began would keep the thread polling for its result.
    manager.PopCOSFileData(upload.mSrcID, upload.mEventName, upload.mFileName);
    throw;
  }
  if (result == 0) return manager.Poll(), 0;
  // A refusal reaches the observer with the library's own code, while the caller sees just -1.
  manager.NotifyUploadResult(upload.mSrcID, upload.mEventName, upload.mFileName, result);
  return -1;
}

// One buffer for all events, so that none is allocated for each.
template <class Send>
auto WithEncoded(const TextMap& texts, Send&& send) {
  // Statics of a template belong to each instance, so each calling lambda has its own lock and
  // writer. The lock is held until send returns, since the next event resets the writer the bytes
  // came from.
  static std::mutex mLocker;
  static TBufferWriter mWriter;
  std::lock_guard lock(mLocker);
  mWriter.Reset();
  mWriter.Write(texts);
  return send(Kestle::Bytes(mWriter.GetBufferData()));
}

}  // namespace

// --- operations ----------------------------------------------------------------------------------------------------

void Kestle::SetLogLevel(TLog::TLogPriority level) {
  // Set before the library call, so the new level holds here even if that call throws.
  TLog::s_Level = level;
  KestleLibrary.Call("kestle_set_log", level);
}

void Kestle::ReportEvent(std::int32_t srcId, const Text& eventName, const TextMap& eventInfo) {
  WithEncoded(eventInfo, [&](Bytes data) { KestleLibrary.Call("kestle_report_event", srcId, eventName, data, false); });
}
std::int32_t Kestle::RealTimeReportEvent(std::int32_t srcId, const Text& eventName, const TextMap& eventInfo) {
  return WithEncoded(eventInfo, [&](Bytes data) {
    return KestleLibrary.Call<std::int32_t>("kestle_real_time_report_kv_event", srcId, eventName, data, true);
  });
}
void Kestle::ReportLoginV2(std::int32_t platform, const Text& openid, const TextMap& dataInfo) {
  WithEncoded(dataInfo, [&](Bytes data) { KestleLibrary.Call("kestle_report_loginV2", platform, openid, data); });
}
void Kestle::ReportBinary(std::int32_t srcId, const Text& eventName, Bytes data) {
  if (data.data()) KestleLibrary.Call("kestle_report_event", srcId, eventName, data, true);
}
std::int32_t Kestle::RealTimeReportBinary(std::int32_t srcId, const Text& eventName, Bytes data) {
  // Only a null pointer is refused; an empty range with a valid pointer is still sent.
  // UploadBinaryByCOS is stricter and refuses zero length too.
  return data.data() ? KestleLibrary.Call<std::int32_t>("kestle_real_time_report_bin_event", srcId, eventName, data, true) : -1;
}

void Kestle::UploadFile(std::int32_t srcID, const Text& eventName, Bytes data, const Text& dstFileName, bool forceSaveCOS) {
  if (data.data()) KestleLibrary.Call("kestle_upload_file", srcID, eventName, data, dstFileName, forceSaveCOS);
}
std::int32_t Kestle::UploadFileByCOS(std::int32_t srcID, const std::string& eventName, const std::string& fileName,
                                     const std::string& filePath, const Observer& observer) {
  return Upload({srcID, eventName, fileName, observer}, !filePath.empty() && Files::Exists(filePath),
                [&] { return KestleLibrary.Call<std::int32_t>("kestle_upload_file_by_cos", srcID, eventName, fileName, filePath); });
}
std::int32_t Kestle::UploadBinaryByCOS(std::int32_t srcID, const std::string& eventName, const std::string& fileName, Bytes data,
                                       const Observer& observer) {
  // The lambda may capture by reference because Upload runs it before returning.
  return Upload({srcID, eventName, fileName, observer}, !data.empty(), [&] {
    return KestleLibrary.Call<std::int32_t>("kestle_upload_binary_by_cos", srcID, eventName, fileName, data.data(),
                                            static_cast<std::int64_t>(data.size()));
  });
}

}  // namespace Talvo
