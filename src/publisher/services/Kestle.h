/*
 * Passes calls to a native library by the name of its export, so most functions are one line that
 * forwards its arguments and gives back what the library answers. The functions that take maps,
 * byte spans or an observer are declared without a body, since they have more to do than forward.
 * Nothing is kept between calls in these declarations; the state belongs to the library. Uploads
 * with an observer report twice, through the returned number and through OnFileNotify.
 */
#pragma once
// The publisher's analytics. Events are texts by name; files go to its storage, and an observer hears how that ended, on a
// thread of its own or, when it could not begin, at once. A missing library is an exception at the call.

#include "publisher/sdk/JsonSerializable.h"
#include "publisher/services/Verel.h"

namespace Talvo {

// Being constexpr, it is built at compile time from its name, so including the header opens no
// library.
inline constexpr NativeLibrary KestleLibrary{"Kestle"};

// Its records have the format of the game service.
using TBufferBase = VerelBufferBase;
using TBufferWriter = VerelBufferWriter;
using TBufferReader = VerelBufferReader;

// The map sits in one named field and is not spread over the record, so a new key needs no change
// to the type.
struct CustomInfo : TBufferBase {
  NAMED_FIELDS(TBufferBase, (TextMap, KVInfo));
};
// Unknow is zero, so a zeroed value reads as "not told" and not as one of the others.
ENUM_TABLE(UserGender, Unknow = 0, Male = 1, Female = 2, Other = 3);
struct UserInfo : TBufferBase {
  NAMED_FIELDS(TBufferBase, (std::string, UserID), (std::string, NickName), (std::string, Region), (std::int32_t, AccountType),
               (UserGender, Gender), (std::int32_t, Age), (std::int32_t, Level));
};

class IKestleObserver {
 public:
  virtual ~IKestleObserver() = default;
  // Be ready for both threads: the call may come from the library's, or from inside the upload
  // function on the caller's own. A plain mutex held around the upload and taken again here would
  // deadlock in the second case. The texts are references, so copy what must outlast the call.
  virtual void OnFileNotify(std::int32_t srcID, const std::string& eventName, const std::string& fileName, std::int32_t result) = 0;
};

namespace TLog {
// The numbers rise with severity and None stands above Error, so a test such as "priority >=
// level" lets nothing through at None: 3 >= 4 is false.
ENUM_TABLE(TLogPriority, Debug = 0, Info = 1, Warning = 2, Error = 3, None = 4);
void TDebug(std::string_view message);
void TInfo(std::string_view message);
void TWarning(std::string_view message);
void TError(std::string_view message);
void TException(const std::exception& e);
}  // namespace TLog

namespace Kestle {

using Bytes = std::span<const std::uint8_t>;
using Observer = std::shared_ptr<IKestleObserver>;

inline bool Initialize(const Text& appId, const Text& appChannel, bool isTest) { return KestleLibrary.Call<bool>("kestle_initialize", appId, appChannel, isTest); }
inline void ReleaseInstance() { KestleLibrary.Call("kestle_release_instance"); }
inline void EnableReport(bool enable) { KestleLibrary.Call("kestle_enable_report", enable); }
inline void EnableDeviceInfo(bool enable) { KestleLibrary.Call("kestle_enable_device_info", enable); }
inline void EnableHTTPProxy(bool enable) { KestleLibrary.Call("kestle_enable_http_proxy", enable); }
inline void ReportAppleASAEvent() { KestleLibrary.Call("kestle_report_apple_asa_event"); }
// The library gives a number as wide as a pointer, and it becomes decimal text. It is read as
// signed, so one with the top bit set starts with a minus.
inline std::string GetKestleUID() { return std::to_string(KestleLibrary.Call<std::intptr_t>("kestle_get_uid")); }
inline Text GetSessionID() { return KestleLibrary.Call<Text>("kestle_get_session_id"); }
inline Text GetSDKVersion() { return KestleLibrary.Call<Text>("kestle_get_sdk_version"); }
inline void SetRouterAddress(bool isTest, const Text& url) { KestleLibrary.Call("kestle_set_router_address", isTest, url); }
inline void ReportLogin(std::int32_t platform, const Text& openid) { KestleLibrary.Call("kestle_report_login", platform, openid); }
void SetLogLevel(TLog::TLogPriority level);   // of TLog too

inline Text GetStringDeviceInfo(const Text& key) { return KestleLibrary.Call<Text>("kestle_get_string_device_info", key); }
inline std::int64_t GetLongDeviceInfo(const Text& key) { return KestleLibrary.Call<std::int64_t>("kestle_get_long_device_info", key); }
inline bool GetBoolDeviceInfo(const Text& key) { return KestleLibrary.Call<bool>("kestle_get_bool_device_info", key); }
inline std::int32_t SetStringDeviceInfo(const Text& key, const Text& value) { return KestleLibrary.Call<std::int32_t>("kestle_set_string_device_info", key, value); }
// Needed for string literals: without it, a literal would choose the bool form, because pointer to
// bool is a built-in conversion and beats one to a class.
inline std::int32_t SetStringDeviceInfo(const Text& key, const char* value) { return SetStringDeviceInfo(key, Text(value)); }
// Pass a true 64-bit value. A plain int converts equally well to this form and to the bool one,
// and the compiler rejects such a call as ambiguous.
inline std::int32_t SetStringDeviceInfo(const Text& key, std::int64_t value) { return KestleLibrary.Call<std::int32_t>("kestle_set_long_device_info", key, value); }
inline std::int32_t SetStringDeviceInfo(const Text& key, bool value) { return KestleLibrary.Call<std::int32_t>("kestle_set_bool_device_info", key, value); }
inline std::int32_t SetUserAgentInfo(const Text& value) { return KestleLibrary.Call<std::int32_t>("kestle_set_user_agent_info", value); }
inline std::int32_t EnableDeviceInfoCollect(const Text& key, bool enable) { return KestleLibrary.Call<std::int32_t>("kestle_enable_device_info_collect", key, enable); }

// The real-time forms are always sent later when there is no connection, and give what the library says.
void ReportEvent(std::int32_t srcId, const Text& eventName, const TextMap& eventInfo);
std::int32_t RealTimeReportEvent(std::int32_t srcId, const Text& eventName, const TextMap& eventInfo);
void ReportLoginV2(std::int32_t platform, const Text& openid, const TextMap& dataInfo);
// Bytes is a view and owns nothing, so the storage must stay alive at least until the call
// returns.
void ReportBinary(std::int32_t srcId, const Text& eventName, Bytes data);
std::int32_t RealTimeReportBinary(std::int32_t srcId, const Text& eventName, Bytes data);

// It returns nothing and takes no observer, so the caller is not told how it went; use the COS
// forms where that matters.
void UploadFile(std::int32_t srcID, const Text& eventName, Bytes data, const Text& dstFileName, bool forceSaveCOS);
// After -1 the observer has already been told, so handle the failure in one of the two places or
// it counts twice.
std::int32_t UploadFileByCOS(std::int32_t srcID, const std::string& eventName, const std::string& fileName,
                             const std::string& filePath, const Observer& observer);   // 0 once it has begun, else -1
std::int32_t UploadBinaryByCOS(std::int32_t srcID, const std::string& eventName, const std::string& fileName, Bytes data,
                               const Observer& observer);

}  // namespace Kestle
}  // namespace Talvo
