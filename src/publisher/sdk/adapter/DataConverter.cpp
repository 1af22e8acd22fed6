#include "publisher/sdk/adapter/DataConverter.h"

#include <charconv>

#include "platform/data/Words.h"

namespace Talvo::Wemb {

bool Printing::IsSecret(std::string_view field) {
  for (const char* secret : {"token", "pfKey", "confirmCode", "transferCode", "id_token", "channelInfo"})
    if (field == secret) return true;
  return false;
}

namespace DataConverter {
namespace {

struct Ids {
  int first, last, to;
};
constexpr Ids IdTable[] = {{111, 121, 10101}, {123, 123, 10137}, {124, 127, 10141}, {128, 128, 10153}, {129, 129, 10146},
                           {131, 134, 10147}, {136, 136, 10151}, {137, 137, 10152}, {211, 214, 10201}, {411, 415, 10301},
                           {416, 416, 10308}, {511, 521, 10401}, {611, 611, 10501}, {911, 912, 10601}, {913, 914, 10604},
                           {1011, 1011, 10703}, {1012, 1012, 10701}, {1111, 1111, 11301}, {1311, 1317, 10117}};

// --- what the other side does not know -----------------------------------------------------------------------------

void Complete(const auto&, auto&) {}
void Complete(const VornBaseRet& from, WembBaseResult& to) {
  to.methodId = static_cast<int32_t>(DataConverter::ConvertToWemb(static_cast<VornMethodNameID>(from.MethodNameId)));
}
void Complete(const VornLoginRet&, WembLoginResult& to) {
  to.deleteAccountStatus = -1, to.transferCodeExpire = -1;
  to.legalDocumentsAcceptedVersion = to.transferCode = to.email = to.deleteAccountInfo = "";
}
void Complete(const VornAccountRet& from, WembAccountResult& to) {
  const std::string time = from.Expiretime.value_or("");
  std::from_chars(time.data(), time.data() + time.size(), to.expiretime);   // 0 for what is no number
  to.loginDays = -1;
  to.profile.emplace();
  to.tosAcceptanceVersion = to.ppAcceptanceVersion = "";
}
void Complete(const VornPersonInfo&, WembPersonInfo& to) { to.extraJson = "{}"; }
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
  switch (actionType) {
    case 1: return &notification.Activity;
    case 2: return &notification.PackageName;
    case 3: return &notification.Intent;
    case 4: return &notification.Url;
    default: return nullptr;
  }
}
void Complete(const WembLocalNotification& from, VornLocalNotification& to) {
  to.Activity = to.PackageName = to.Intent = to.Url = "";
  if (Text* field = ActionField(to, from.actionType)) *field = from.actionParameter;
}
void Complete(const VornLocalNotification& from, WembLocalNotification& to) {
  if (const Text* field = ActionField(from, from.ActionType)) to.actionParameter = *field;
}

// --- what both know ------------------------------------------------------------------------------------------------

template <class To>
struct Convert;

template <class T>
void Assign(const T& from, T& to) { to = from; }
void Assign(const auto&, auto&) {}   // of other kinds: the two have only the name in common
template <std::derived_from<NoFields> From, std::derived_from<NoFields> To>
void Assign(const std::optional<From>& from, std::optional<To>& to) {
  if (from) to = Convert<To>::From(*from);
}
template <std::derived_from<NoFields> From, std::derived_from<NoFields> To>
void Assign(const ListOf<From>& from, ListOf<To>& to) {
  to.emplace();
  if (from) for (const From& item : *from) to->push_back(Convert<To>::From(item));
}

template <class To>
struct Convert {
  template <class Source>
  static To From(const Source& from) {
    To to;
    To::EachField(to, [&](const char*, const char* name, auto& target) {
      Source::EachField(from, [&](const char*, const char* sourceName, const auto& source) {
        if (EqualIgnoringCase(name, sourceName)) Assign(source, target);
      });
    });
    if constexpr (std::derived_from<Source, VornBaseRet>) Complete(static_cast<const VornBaseRet&>(from), static_cast<WembBaseResult&>(to));
    Complete(from, to);
    return to;
  }
};

}  // namespace

WembMethodID ConvertToWemb(VornMethodNameID id) {
  const int number = static_cast<int>(id);
  for (const Ids& ids : IdTable)
    if (number >= ids.first && number <= ids.last) return static_cast<WembMethodID>(ids.to + number - ids.first);
  return WembMethodID::METHODID_UNDEFINE;
}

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
  return screenType == 2 ? Landscape : screenType == 3 ? Portrait : Auto;
}

VornCrashLevel getLevel(int32_t level) { return static_cast<VornCrashLevel>(level >= 0 && level <= 5 ? level : 0); }

}  // namespace DataConverter
}  // namespace Talvo::Wemb
