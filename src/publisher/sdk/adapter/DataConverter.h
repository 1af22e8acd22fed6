#pragma once
// Between the records of the account library and those of the adapter. Members of the same name (in any case) are copied;
// what differs stands in the source file.

#include "publisher/sdk/VornCrash.h"
#include "publisher/sdk/VornMethodNameID.h"
#include "publisher/sdk/VornTools.h"
#include "publisher/sdk/adapter/WembCodes.h"
#include "publisher/sdk/adapter/WembRecords.h"

namespace Talvo::Wemb::DataConverter {

WembMethodID ConvertToWemb(VornMethodNameID id);   // METHODID_UNDEFINE for what the adapter does not know

WembBaseResult ConvertToWemb(const VornBaseRet& ret);
WembLoginResult ConvertToWemb(const VornLoginRet& ret);
WembAccountResult ConvertToWemb(const VornAccountRet& ret);
WembExtendResult ConvertToWemb(const VornExtendRet& ret);
WembFriendResult ConvertToWemb(const VornFriendRet& ret);
WembNoticeRet ConvertToWemb(const VornNoticeRet& ret);
WembPushResult ConvertToWemb(const VornPushRet& ret);
WembToolsResult ConvertToWemb(const VornToolsRet& ret);
WembToolsFreeFlowResult ConvertToWemb(const VornToolsFreeFlowRet& ret);
WembWebViewRet ConvertToWemb(const VornWebViewRet& ret);
WembFriendReqInfo ConvertToWemb(const VornFriendReqInfo& info);
WembLocalNotification ConvertToWemb(const VornLocalNotification& notification);

VornFriendReqInfo ConvertToVorn(const WembFriendReqInfo& info);
VornLocalNotification ConvertToVorn(const WembLocalNotification& notification);
VornWebViewOrientation ConvertToVorn(int32_t screenType);   // 2 is landscape here, and 3 portrait
VornCrashLevel getLevel(int32_t level);

template <class T>
auto ConvertToWemb(const std::optional<T>& record) {   // none for none
  return record ? std::optional(ConvertToWemb(*record)) : std::nullopt;
}
template <class T>
auto ConvertToVorn(const std::optional<T>& record) {
  return record ? std::optional(ConvertToVorn(*record)) : std::nullopt;
}

}  // namespace Talvo::Wemb::DataConverter
