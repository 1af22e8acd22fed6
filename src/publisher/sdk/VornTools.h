/*
 * Opens pages in the library's web view, asks about the device and changes settings, mostly
 * through operations that log a failure and return a fallback value. Later results arrive through
 * the events, some of them on the library's own thread, so a listener may not assume the main
 * thread. GetConfig stands apart: it calls the library directly, lets exceptions out and uses the
 * caller's default for an empty answer.
 */
#pragma once
// Pages in the library's web view, and its questions about the device and its settings.

#include "platform/system/Log.h"
#include "publisher/Event.h"
#include "publisher/sdk/VornOperation.h"

namespace Talvo {

// The Wemb side numbers these differently: its 2 is landscape and its 3 portrait. Use
// ConvertToVorn in DataConverter.cpp and never cast its number to this type.
ENUM_TABLE(VornWebViewOrientation, Auto = 1, Portrait = 2, Landscape = 3);

namespace VornWebView {

inline Event<void(const VornWebViewRet&)> WebViewRetEvent;   // a call from the page comes on the library's thread

// A numbered place does not move the count of the plain ones: the five {} take arguments 0 to 4,
// {4} shows extraJson again, and {5} is isBrowser.
inline constexpr VornOperation<void(Text url, VornWebViewOrientation screenType, bool isFullScreen, bool isUseURLEcode,
                                    Text extraJson, bool isBrowser)>
    OpenUrl{"openUrlAdapter", "OpenUrl",
            "OpenUrl url={} screenType={} isFullScreen={} isUseURLEcode={} extraJson={} extraJson={4} isBrowser={5}"};
// The four {} take arguments 0 to 3. The line then jumps to {5}, so partitionId, argument 4, is
// sent but not logged.
inline constexpr VornOperation<void(Text gameName, Text actChannelId, Text zoneId, Text platformId, Text partitionId,
                                    Text roleId, VornWebViewOrientation screenType, Text extraJson)>
    OpenQiroCenter{"openQiroCenterAdapter", "OpenQiroCenter",
                   "OpenQiroCenter gameName={} actChannelId={} zoneId={} platformId={} roleId={5} screenType={6} extraJson={7}"};
inline constexpr VornOperation<void(Text url, VornWebViewOrientation screenType, bool isFullScreen, Text extraJson)>
    OpenGameDataAuthCenter{"openGameDataAuthCenterAdapter", "OpenGameDataAuthCenter",
                           "OpenGameDataAuthCenter url={} screenType={} isFullScreen={} extraJson={}"},
    OpenDeleteAccountUrl{"openDeleteAccountUrlAdapter", "OpenDeleteAccountUrl",
                         "OpenDeleteAccountUrl url={} screenType={} isFullScreen={} extraJson={}"};
// Returns null when the call fails. As it has an argument, the line is written before the call and
// the answer is not logged.
inline constexpr VornOperation<Text(Text url)> GetEncodeUrl{"getEncodeUrlAdapter", "GetEncodeUrl", "GetEncodeUrl url={}"};
inline constexpr VornOperation<void(Text jsonJsParam)> CallJS{"callJSAdapter", "CallJS", "CallJS jsonJsParam={}"};
inline constexpr VornOperation<void()> Close{"closeAdapter", "Close", "Close"};

}  // namespace VornWebView

namespace VornApp {   // what IsAppInstalled is asked for
inline constexpr const char *Mewlo = "com.ostrel.mewlo", *Zuvi = "com.ostrel.mobilezuvi";
}

namespace VornTools {

inline Event<void(const VornToolsRet&)> ToolsRetEvent;   // a short link comes on the library's thread
inline Event<void(const VornToolsFreeFlowRet&)> ToolsFreeFlowRetEvent;

// False can also mean that the call failed, so it does not prove the app is absent. The argument
// extra is left out of the log.
inline constexpr VornOperation<bool(Text channel, Text extra)>
    IsAppInstalled{"isAppInstalledAdapter", "IsAppInstalled", "IsAppInstalled channel={}"};
// Without arguments the line is written after the call and {} is the answer. A failure gives an
// empty text.
inline constexpr VornOperation<Text()>
    GetConfigChannel{"getConfigChannelAdapter", "GetConfigChannel", "GetConfigChannel ={}", ""};
inline constexpr VornOperation<void(Text link)> OpenDeepLink{"openDeepLinkAdapter", "OpenDeepLink", "OpenDeepLink link={}"};
// The bool is not the link: that comes later in the Link field of ToolsRetEvent, so subscribe
// before calling.
inline constexpr VornOperation<bool(Text url, Text typeMark)>
    ConvertShortUrl{"convertShortUrlAdapter", "ConvertShortUrl", "ConvertShortUrl url={} typeMark={}"};
inline constexpr VornOperation<bool(Text key, Text extra)>
    GetFreeFlowInfo{"getFreeFlowInfoAdapter", "getFreeFlowInfo", "getFreeFlowInfo key="};
inline constexpr VornOperation<void(Text jsonStr)>
    OpenUlmarWebView{"openUlmarWebViewAdapter", "OpenUlmarWebView", "OpenUlmarWebView"};
inline constexpr VornOperation<void(Text serialNumber)> ReportUlmar{"reportUlmarAdapter", "ReportUlmar", "ReportUlmar"};
inline constexpr VornOperation<void()> ShowRatingAlert{"showRatingAlertAdapter", "ShowRatingAlert", "ShowRatingAlert"};
// The whole map is sent as one JSON text.
inline constexpr VornOperation<bool(TextMap configsDic)>
    UpdateConfig{"updateConfigAdapter", "UpdateConfig", "UpdateConfig config = {}"};
inline constexpr VornOperation<void(Text lang)> SetLanguage{"setLanguageAdapter", "Set language", "Set language, lang = {}"};
inline constexpr VornOperation<void(Text country, Text province, Text city)>
    SetRegion{"setRegionAdapter", "Set region", "Set region, country = {}, province = {}, city = {}"};

// A setting of the library: a flag, whose only true value is "1", or a text. Unlike the operations it throws.
template <class T>
T GetConfig(const Text& key, const T& defValue) {
  // A compile-time choice, so each kind of T gets only its own return below; a T other than bool
  // must be constructible from a string.
  constexpr bool isFlag = std::is_same_v<T, bool>;
  Log::Info("GetConfig key=" + key.value_or("") + " defValue=" + VornDetail::ToLogged(defValue) +
            " typeof(T)=" + (isFlag ? "Boolean" : "String"));
  // Null and empty become the same here. An exception from the library goes straight to the
  // caller.
  const std::string value = VornLibrary.Call<Text>("getConfigAdapter", key).value_or("");
  Log::Info("GetConfig string val=" + VornLog::WithoutSecrets(value));
  // Must come before the flag test: otherwise an unset flag would read as false even when its
  // default is true.
  if (value.empty()) return defValue;
  // With a default of true, "0" and "true" both give false, "1" gives true, and an empty answer
  // gives the default.
  if constexpr (isFlag) return value == "1";
  else return value;
}

}  // namespace VornTools
}  // namespace Talvo
