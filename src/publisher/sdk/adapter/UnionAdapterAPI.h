#pragma once
// Another way to the account library, for programs that know the adapter. The game uses Vorn.h.

#include "publisher/sdk/adapter/WembServices.h"

namespace Talvo::Wemb::UnionAdapterAPI {

void Init();   // before anything but the two below; once, like Vorn::Init and beside it
bool IsDebug();
void SetDebug(bool isdebug);

inline IAccountService& GetAccountService() { return IAccountService::Instance(); }
inline IFriendService& GetFriendService() { return IFriendService::Instance(); }
inline IExtendService& GetExtendService() { return IExtendService::Instance(); }
inline ICrashService& GetCrashService() { return ICrashService::Instance(); }
inline INoticeService& GetNoticeService() { return INoticeService::Instance(); }
inline IPushService& GetPushService() { return IPushService::Instance(); }
inline IReportService& GetReportService() { return IReportService::Instance(); }
inline IToolsService& GetToolsService() { return IToolsService::Instance(); }
inline IWebViewService& GetWebViewService() { return IWebViewService::Instance(); }

inline void UnInstall() {}
inline void UpdateSDK() { NotSupported(); }
inline void SetDefaultUserStorage(const std::string&) { NotSupported(); }
inline void SetDefaultSharedStorage(const std::string&) { NotSupported(); }

}  // namespace Talvo::Wemb::UnionAdapterAPI
