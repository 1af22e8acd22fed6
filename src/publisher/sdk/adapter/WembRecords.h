#pragma once
// What the adapter gives to a program that uses it, and takes from it. ToString prints a record line by line.

#include "publisher/sdk/JsonSerializable.h"

namespace Talvo::Wemb {

using std::int32_t;
using std::int64_t;

// --- nested and request records ------------------------------------------------------------------------------------

struct WembAccountProfile : NoFields {
  NAMED_FIELDS(NoFields, (Text, userName), (Text, birthday), (int32_t, isReceiveEmail), (Text, region), (Text, langType),
               (Text, extraJson), (Text, email), (Text, phone), (Text, phoneAreaCode), (int32_t, accountType),
               (Text, nickName), (int32_t, usernamePassVerify), (int32_t, BirthdayYear), (int32_t, BirthdayMonth),
               (int32_t, BirthdayDay));
  WembAccountProfile() {
    email = phone = phoneAreaCode = nickName = "";
    accountType = usernamePassVerify = -1;
    BirthdayYear = 1970, BirthdayMonth = BirthdayDay = 1;
  }
};

struct WembFriendReqInfo : NoFields {   // type is a WembFriendReqType
  NAMED_FIELDS(NoFields, (int32_t, type), (Text, user), (Text, title), (Text, description), (Text, imagePath),
               (Text, thumbPath), (Text, mediaPath), (Text, link), (Text, extraJson));
};

struct WembPersonInfo : NoFields {
  NAMED_FIELDS(NoFields, (Text, openid), (Text, userName), (int32_t, gender), (Text, pictureUrl), (Text, country),
               (Text, province), (Text, city), (Text, language), (Text, extraJson));
};

struct WembNoticePictureInfo : NoFields {
  NAMED_FIELDS(NoFields, (Text, noticePicUrl), (Text, noticePicHashcode), (Text, noticePicTitle), (Text, noticePicSize),
               (int32_t, screenDir), (Text, noticePicRedirectUrl), (Text, extraData));
};
struct WembNoticeTextInfo : NoFields {
  NAMED_FIELDS(NoFields, (int32_t, contentId), (Text, appContentId), (Text, noticeTitle), (Text, noticeContent),
               (Text, noticeRedirectUrl), (Text, language), (int32_t, updateTime), (Text, extraData),
               (ListOf<WembNoticePictureInfo>, pictureList));
};
struct WembNoticeInfo : NoFields {
  NAMED_FIELDS(NoFields, (int32_t, noticeID), (int32_t, noticeType), (Text, noticeGroup), (Text, appId), (Text, appNoticeId),
               (int32_t, status), (int32_t, beginTime), (int32_t, endTime), (int32_t, updateTime), (Text, areaList),
               (int32_t, order), (int32_t, contentType), (Text, language), (std::optional<WembNoticeTextInfo>, textInfo),
               (ListOf<WembNoticePictureInfo>, picUrlList), (ListOf<WembNoticeTextInfo>, contentList), (Text, webUrl),
               (Text, extraJson));
};

struct WembLocalNotification : NoFields {   // actionParameter goes with actionType
  NAMED_FIELDS(NoFields, (int32_t, type), (int32_t, actionType), (int32_t, iconType), (int32_t, lights), (int32_t, ring),
               (int32_t, vibrate), (int32_t, styleID), (int64_t, builderID), (Text, content), (Text, customContent),
               (Text, actionParameter), (Text, packageDownloadUrl), (Text, iconRes), (int64_t, fireTime), (Text, date),
               (Text, hour), (Text, min), (Text, title), (Text, tickerText), (Text, ringRaw), (Text, smallIcon));
};

struct WembToolsFreeFlowInfo : NoFields {
  NAMED_FIELDS(NoFields, (Text, ipAll), (Text, ipConnect), (int32_t, isFree), (int32_t, ccType));
};

struct WembCutoutRect : NoFields {
  NAMED_FIELDS(NoFields, (int32_t, top), (int32_t, bottom), (int32_t, left), (int32_t, right));
  WembCutoutRect(int32_t t, int32_t b, int32_t l, int32_t r) : top(t), bottom(b), left(l), right(r) {}
};

// --- results -------------------------------------------------------------------------------------------------------

struct WembBaseResult : NoFields {   // methodId is a WembMethodID, retCode a WembErrorCode
  NAMED_FIELDS(NoFields, (int32_t, methodId), (int32_t, retCode), (Text, retMsg), (int32_t, thirdCode), (Text, thirdMsg),
               (Text, extraJson));
};

struct WembLoginResult : WembBaseResult {
  NAMED_FIELDS(WembBaseResult, (Text, openID), (Text, token), (int64_t, tokenExpire), (int32_t, firstLogin),
               (Text, regChannelDis), (Text, userName), (int32_t, gender), (Text, birthdate), (Text, pictureUrl), (Text, pf),
               (Text, pfKey), (bool, realNameAuth), (int32_t, channelID), (Text, channel), (Text, channelInfo),
               (Text, confirmCode), (int64_t, confirmCodeExpireTime), (Text, bindList), (Text, legalDocumentsAcceptedVersion),
               (int32_t, deleteAccountStatus), (Text, email), (Text, deleteAccountInfo), (Text, transferCode),
               (int64_t, transferCodeExpire));
};
struct WembAccountResult : WembBaseResult {
  NAMED_FIELDS(WembBaseResult, (int32_t, channelID), (Text, channel), (Text, seqID), (Text, username), (Text, uid),
               (Text, token), (int64_t, expiretime), (int32_t, isRegister), (int32_t, isSetPassword),
               (int32_t, isReceiveEmail), (int32_t, verifyCodeExpireTime), (int32_t, canBind), (int32_t, loginDays),
               (int32_t, isUserNameAvailable), (std::optional<WembAccountProfile>, profile), (Text, tosAcceptanceVersion),
               (Text, ppAcceptanceVersion), (int64_t, tosAcceptanceTime), (int64_t, ppAcceptanceTime));
};
struct WembQrCodeResult : WembBaseResult {
  NAMED_FIELDS(WembBaseResult, (int32_t, channelID), (Text, channel), (Text, qrCodeUrl));
};
struct WembIDTokenResult : WembBaseResult {
  NAMED_FIELDS(WembBaseResult, (Text, id_token));
};
struct WembExtendResult : WembBaseResult {
  NAMED_FIELDS(WembBaseResult, (Text, channel), (Text, extendMethodName));
};
struct WembFriendResult : WembBaseResult {
  NAMED_FIELDS(WembBaseResult, (ListOf<WembPersonInfo>, friendInfoList));
};
struct WembNoticeRet : WembBaseResult {
  NAMED_FIELDS(WembBaseResult, (ListOf<WembNoticeInfo>, noticeInfoList), (Text, reqID));
};
struct WembPushResult : WembBaseResult {
  NAMED_FIELDS(WembBaseResult, (int32_t, type), (Text, notification));
};
struct WembDeviceLevelResult : WembBaseResult {
  NAMED_FIELDS(WembBaseResult, (int32_t, device_level));
};
struct WembToolsResult : WembBaseResult {
  NAMED_FIELDS(WembBaseResult, (Text, link), (Text, url));
};
struct WembToolsFreeFlowResult : WembBaseResult {
  NAMED_FIELDS(WembBaseResult, (std::optional<WembToolsFreeFlowInfo>, freeFlowInfo));
};
struct WembDNSResult : WembBaseResult {
  NAMED_FIELDS(WembBaseResult, (Text, v4), (Text, v6), (Text, host));
};
struct WembDetectNetworkResult : WembBaseResult {
  NAMED_FIELDS(WembBaseResult, (double, internet_router_time), (double, local_router_time), (int32_t, internet_delay));
};
struct WembCutoutInfo : WembBaseResult {
  NAMED_FIELDS(WembBaseResult, (bool, hasCutout), (bool, isCutoutHidden), (int32_t, screenHeight), (int32_t, screenWidth),
               (int32_t, statusBarHeight), (ListOf<WembCutoutRect>, cutoutRects), (std::optional<WembCutoutRect>, safeArea));
};
struct WembWebViewRet : WembBaseResult {
  NAMED_FIELDS(WembBaseResult, (int32_t, msgType), (Text, msgJsonData), (float, embedProgress), (Text, embedUrl));
};

// --- printing ------------------------------------------------------------------------------------------------------

// With Secrets::Hidden the values of tokens, keys and codes are left out.
enum class Secrets { Shown, Hidden };
template <class T>
std::string ToString(const T& record, Secrets secrets = Secrets::Shown);

namespace Printing {

bool IsSecret(std::string_view field);

template <class T>
constexpr bool IsList = false;
template <class T>
constexpr bool IsList<ListOf<T>> = true;

template <class T>
std::string Value(const T& value, Secrets secrets) {
  if constexpr (std::is_same_v<T, bool>) return value ? "True" : "False";
  else if constexpr (std::is_arithmetic_v<T>) return JsonConversion::Write(value, true).Dump();
  else if constexpr (std::is_same_v<T, Text>) return value.value_or("");
  else return value ? ToString(*value, secrets) : "";
}

// Few records print something in a way of their own, and other programs may read it so.
template <class T>
const char* LineEnd(std::string_view field) {
  const bool isBare = (std::is_same_v<T, WembFriendResult> && field == "friendInfoList") ||
                      (std::is_same_v<T, WembNoticePictureInfo> && field == "noticePicUrl");
  return isBare ? "\n" : ",\n";
}

template <class T>
std::string OwnLines(const T& record, Secrets secrets) {
  std::string out;
  const auto print = [&]<class M>(const char*, const char* name, const M& member) {
    out += std::string(" ") + (std::is_same_v<T, WembToolsFreeFlowResult> ? "textInfo" : name) + ":";
    if constexpr (IsList<M>) {
      out += LineEnd<T>(name);
      if (member) for (const auto& item : *member) out += "[\n" + ToString(item, secrets) + "\n],\n";
    } else {
      if (secrets == Secrets::Shown || !IsSecret(name)) out += Value(member, secrets);
      out += LineEnd<T>(name);
    }
  };
  T::EachOwnField(record, print);
  return out;
}

}  // namespace Printing

template <class T>
std::string ToString(const T& record, Secrets secrets) {
  using namespace Printing;
  const std::string own = OwnLines(record, secrets);
  if constexpr (std::is_same_v<T, WembToolsFreeFlowInfo>) {
    return " WembToolsFreeFlowInfo:{\n" + own + "}\nWemb.WembToolsFreeFlowInfo\n";
  } else if constexpr (std::is_same_v<T, WembToolsResult>) {
    return " WembToolsResult:{\n" + own + "}\n" + ToString<WembBaseResult>(record, secrets) + "\n";
  } else if constexpr (std::is_same_v<T, WembAccountProfile>) {
    return "{\n base:Wemb.WembAccountProfile,\n" + own + "}";
  } else if constexpr (std::derived_from<T, WembBaseResult> && !std::is_same_v<T, WembBaseResult>) {
    const bool isBare = std::is_same_v<T, WembLoginResult> || std::is_same_v<T, WembExtendResult>;
    return "{\n base:" + ToString<WembBaseResult>(record, secrets) + (isBare ? "\n" : ",\n") + own + "}";
  } else {
    return "{\n" + own + "}";
  }
}

}  // namespace Talvo::Wemb
