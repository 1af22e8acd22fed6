/*
 * Translates the Vorn library's records, method ids and settings into their Wemb counterparts, and
 * two request records back. Convert walks the fields of both records, and Assign copies those
 * whose names agree apart from case and whose types fit. Complete then fills in what has another
 * name, another type or no source at all. Method ids go through a table of ranges. A new pair of
 * records needs a CONVERTER line, and a Complete overload if copying by name is not enough.
 */
#include "publisher/sdk/adapter/DataConverter.h"

#include <charconv>

#include "platform/data/Words.h"

namespace Talvo::Wemb {

// Names are compared whole and with case: "token" is secret, "Token" and "tokens" are not. A new
// secret field must be added here under its exact name.
bool Printing::IsSecret(std::string_view field) {
  for (const char* secret : {"token", "pfKey", "confirmCode", "transferCode", "id_token", "channelInfo"})
    if (field == secret) return true;
  return false;
}

namespace DataConverter {
namespace {

// The id's distance from first is added to `to`, so both enums must keep the same order without
// gaps over the range. A value inserted on one side only would shift all that follow it.
struct Ids {   // from the first to the last, one after the other on both sides
  VornMethodNameID first, last;
  WembMethodID to;
};
using enum VornMethodNameID;
using enum WembMethodID;
// A single id has the same first and last. The first range that holds an id wins, so ranges should
// not overlap; an id in none of them becomes METHODID_UNDEFINE.
constexpr Ids IdTable[] = {
    {VORN_LOGIN_AUTOLOGIN, VORN_LOGIN_RESETGUEST, WEMB_ACCOUNT_AUTOLOGIN},
    {VORN_LOGIN_LOGINUI, VORN_LOGIN_LOGINUI, WEMB_ACCOUNT_LAUNCH_ACCOUNT_UI},
    {VORN_LOGIN_CONNECT, VORN_LOGIN_BINDUI, WEMB_ACCOUNT_CONNECT},
    {VORN_LOGIN_CANBIND, VORN_LOGIN_CANBIND, WEMB_ACCOUNT_CAN_BIND},
    {VORN_LOGIN_QRCODE, VORN_LOGIN_QRCODE, WEMB_ACCOUNT_QRCODE},
    {VORN_LOGIN_CHECK_UL, VORN_LOGIN_BIND_WITH_CONFIRMCODE, WEMB_ACCOUNT_CHECK_UL},
    {VORN_PERMISSION_AUTH, VORN_PERMISSION_AUTH, WEMB_ACCOUNT_PERMISSION_AUTH},
    {VORN_CHANNEL_PERMISSION_AUTH, VORN_CHANNEL_PERMISSION_AUTH, WEMB_ACCOUNT_CHANNEL_PERMISSION_AUTH},
    {VORN_FRIEND_SHARE, VORN_FRIEND_ADD_FRIEND, WEMB_FRIEND_SHARE},
    {VORN_WEBVIEW_CLOSE, VORN_WEBVIEW_JS_SEND_MESSAGE, WEMB_WEBVIEW_CLOSE_URL},
    {VORN_EMBEDDED_WEBVIEW_PROGRESS, VORN_EMBEDDED_WEBVIEW_PROGRESS, WEMB_WEBVIEW_EMBEDDED_PROGRESS},
    {VORN_PUSH_REGISTER_PUSH, VORN_PUSH_DELETE_ACCOUNT, WEMB_PUSH_REGISTER},
    {VORN_NOTICE_LOAD_DATA, VORN_NOTICE_LOAD_DATA, WEMB_NOTICE_REQUEST_DATA},
    {VORN_TOOLS_OPEN_DEEPLINK, VORN_TOOLS_CONVERT_SHORT_URL, WEMB_TOOLS_OPEN_DEEP_LINK},
    {VORN_TOOLS_FREE_FLOW, VORN_TOOLS_RECOVER_GUEST, WEMB_TOOLS_FREE_FLOW},
    {VORN_CRASH_CALLBACK_EXTRA_DATA, VORN_CRASH_CALLBACK_EXTRA_DATA, WEMB_ANALYTICS_CRASH_EXTRA_DATA},
    {VORN_CRASH_CALLBACK_EXTRA_MESSAGE, VORN_CRASH_CALLBACK_EXTRA_MESSAGE, WEMB_ANALYTICS_CRASH_EXTRA_MESSAGE},
    {VORN_EXTEND, VORN_EXTEND, WEMB_EXTEND_INVOKE},
    {VORN_ACCOUNT_VERIFY_CODE, VORN_ACCOUNT_GET_RECEIVE_EMAIL, WEMB_ACCOUNT_REQUEST_VERIFY_CODE},
};

// --- what the other side does not know -----------------------------------------------------------------------------

void Complete(const auto&, auto&) {}
// MethodNameId and methodId differ in name and in numbering, so the field copying cannot carry
// this one over.
void Complete(const VornBaseRet& from, WembBaseResult& to) {
  to.methodId = static_cast<int32_t>(DataConverter::ConvertToWemb(static_cast<VornMethodNameID>(from.MethodNameId)));
}
// These fields have no source: -1 marks the unknown numbers, and the texts become empty instead of
// null.
void Complete(const VornLoginRet&, WembLoginResult& to) {
  to.deleteAccountStatus = -1, to.transferCodeExpire = -1;
  to.legalDocumentsAcceptedVersion = to.transferCode = to.email = to.deleteAccountInfo = "";
}
void Complete(const VornAccountRet& from, WembAccountResult& to) {
  // A local copy, because from_chars needs a buffer that outlives the call. It reads leading
  // digits only, so "1700x" gives 1700; on text without a number or out of range the target keeps
  // its value.
  const std::string time = from.Expiretime.value_or("");
  std::from_chars(time.data(), time.data() + time.size(), to.expiretime);   // 0 for what is no number
  to.loginDays = -1;
  // Makes an empty profile, so that readers find one and not null.
  to.profile.emplace();
  to.tosAcceptanceVersion = to.ppAcceptanceVersion = "";
}
// An empty JSON object, which a reader can still parse, unlike an empty text.
void Complete(const VornPersonInfo&, WembPersonInfo& to) { to.extraJson = "{}"; }
// The texts are empty and the content list exists without items, so neither is null.
void Complete(const VornNoticeInfo&, WembNoticeInfo& to) {
  to.appId = to.appNoticeId = to.areaList = "";
  to.contentList.emplace();
}
void Complete(const VornNoticeTextInfo&, WembNoticeTextInfo& to) {
  to.appContentId = to.language = to.extraData = "";
  to.pictureList.emplace();
}
void Complete(const VornNoticePictureInfo&, WembNoticePictureInfo& to) { to.noticePicRedirectUrl = to.extraData = ""; }
void Complete(const VornToolsRet&, WembToolsResult& to) { to.url = ""; }
void Complete(const VornFriendReqInfo& from, WembFriendReqInfo& to) { to.description = from.Desc; }
void Complete(const WembFriendReqInfo& from, VornFriendReqInfo& to) { to.Desc = from.description; }

// Which field of a notification bears the parameter of its action.
template <class Notification>
auto ActionField(Notification& notification, int32_t actionType) -> decltype(&notification.Activity) {
  // One table for both directions: for a const notification the pointer is const and serves for
  // reading, otherwise for writing. A type outside 1 to 4 gives null, which both callers test.
  switch (actionType) {
    case 1: return &notification.Activity;
    case 2: return &notification.PackageName;
    case 3: return &notification.Intent;
    case 4: return &notification.Url;
    default: return nullptr;
  }
}
void Complete(const WembLocalNotification& from, VornLocalNotification& to) {
  // All four are emptied first, so only the chosen one bears a value: type 4 with parameter "p"
  // gives Url "p" and three empty texts. With type 0 the parameter is dropped.
  to.Activity = to.PackageName = to.Intent = to.Url = "";
  if (Text* field = ActionField(to, from.actionType)) *field = from.actionParameter;
}
void Complete(const VornLocalNotification& from, WembLocalNotification& to) {
  // For an unknown type actionParameter stays as it was made.
  if (const Text* field = ActionField(from, from.ActionType)) to.actionParameter = *field;
}

// --- what both know ------------------------------------------------------------------------------------------------

template <class To>
struct Convert;

// Chosen over the catch-all below when both types are exactly the same, since it is the more
// specialized template.
template <class T>
void Assign(const T& from, T& to) { to = from; }
// Even an int32_t and an int64_t count as different. Changing a field's type on one side therefore
// ends its copying silently, unless a Complete overload takes over.
void Assign(const auto&, auto&) {}   // of other kinds: the two have only the name in common
template <std::derived_from<NoFields> From, std::derived_from<NoFields> To>
void Assign(const std::optional<From>& from, std::optional<To>& to) {
  // An empty source leaves the target untouched.
  if (from) to = Convert<To>::From(*from);
}
template <std::derived_from<NoFields> From, std::derived_from<NoFields> To>
void Assign(const ListOf<From>& from, ListOf<To>& to) {
  // Comes before the test, so a missing source list yields an empty list and not null.
  to.emplace();
  if (from) for (const From& item : *from) to->push_back(Convert<To>::From(item));
}

// Declared ahead of Assign and defined after it, because the two call each other for records
// within records.
template <class To>
struct Convert {
  template <class Source>
  static To From(const Source& from) {
    To to;
    // EachField hands over the key first and the C++ name second; the keys are ignored. Each
    // target field is held against each source field, so OpenId finds openId whatever its key is.
    To::EachField(to, [&](const char*, const char* name, auto& target) {
      Source::EachField(from, [&](const char*, const char* sourceName, const auto& source) {
        if (EqualIgnoringCase(name, sourceName)) Assign(source, target);
      });
    });
    // The cast is needed: for a derived pair without its own overload, such as VornFriendRet, the
    // empty Complete template is a better match than the base overload, and methodId would stay
    // unset.
    if constexpr (std::derived_from<Source, VornBaseRet>) Complete(static_cast<const VornBaseRet&>(from), static_cast<WembBaseResult&>(to));
    // Runs after the copying, so what it sets wins over a field copied by name.
    Complete(from, to);
    return to;
  }
};

}  // namespace

// For an id two past a range's first, the result is two past that range's `to`.
WembMethodID ConvertToWemb(VornMethodNameID id) {
  for (const Ids& ids : IdTable)
    if (id >= ids.first && id <= ids.last)
      return static_cast<WembMethodID>(static_cast<int>(ids.to) + static_cast<int>(id) - static_cast<int>(ids.first));
  return WembMethodID::METHODID_UNDEFINE;
}

// Defines one overload for each pair, so the source's type picks the target. Convert stays private
// to this file, and callers see plain functions.
#define CONVERTER(Name, Source, Target) \
  Target Name(const Source& from) { return Convert<Target>::From(from); }
CONVERTER(ConvertToWemb, VornBaseRet, WembBaseResult)
CONVERTER(ConvertToWemb, VornLoginRet, WembLoginResult)
CONVERTER(ConvertToWemb, VornAccountRet, WembAccountResult)
CONVERTER(ConvertToWemb, VornExtendRet, WembExtendResult)
CONVERTER(ConvertToWemb, VornFriendRet, WembFriendResult)
CONVERTER(ConvertToWemb, VornNoticeRet, WembNoticeRet)
CONVERTER(ConvertToWemb, VornPushRet, WembPushResult)
CONVERTER(ConvertToWemb, VornToolsRet, WembToolsResult)
CONVERTER(ConvertToWemb, VornToolsFreeFlowRet, WembToolsFreeFlowResult)
CONVERTER(ConvertToWemb, VornWebViewRet, WembWebViewRet)
CONVERTER(ConvertToWemb, VornFriendReqInfo, WembFriendReqInfo)
CONVERTER(ConvertToWemb, VornLocalNotification, WembLocalNotification)
CONVERTER(ConvertToVorn, WembFriendReqInfo, VornFriendReqInfo)
CONVERTER(ConvertToVorn, WembLocalNotification, VornLocalNotification)
#undef CONVERTER

VornWebViewOrientation ConvertToVorn(int32_t screenType) {
  using enum VornWebViewOrientation;
  // The numbers cross over: 2 becomes Landscape, which is 3 in the Vorn enum, and 3 becomes
  // Portrait, which is 2. Anything else gives Auto.
  return screenType == 2 ? Landscape : screenType == 3 ? Portrait : Auto;
}

// Levels 0 to 5 pass unchanged; others, such as -1 or 6, become 0, so no number beyond that range
// is cast.
VornCrashLevel getLevel(int32_t level) { return static_cast<VornCrashLevel>(level >= 0 && level <= 5 ? level : 0); }

}  // namespace DataConverter
}  // namespace Talvo::Wemb
