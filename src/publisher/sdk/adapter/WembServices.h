#pragma once
// The adapter's services. Each operation hands on to the account library's (VornLogin.h and beside it), and each answer comes
// back on the service's events. What the account library does not offer says so, by the event of its answer too.
//
// A service hears answers from the first time on that it is asked for. Its events come on the thread of the library's: pages,
// tools and crashes may come on its own.

#include "publisher/sdk/VornFriend.h"
#include "publisher/sdk/VornLogin.h"
#include "publisher/sdk/VornServices.h"
#include "publisher/sdk/adapter/DataConverter.h"

namespace Talvo::Wemb {

using enum WembMethodID;

template <class Result>
using OnResultHandler = void(const Result&);
template <class Result>
using OnStringRetEventHandler = std::string(const Result&);

// --- machinery -----------------------------------------------------------------------------------------------------

template <class T>
class Service {
 public:
  static T& Instance() {
    static T& instance = *new T;   // hears answers until the very end
    return instance;
  }
};

int32_t ToInteger(const Text& text);        // throws unless it is a whole decimal number
int32_t GetAccountType(const Text& account);   // 1 for a mail address, 2 for a telephone number

inline void NotSupported() { VornLog::Log("Waring : function not support"); }
template <class Result>
void NotSupported(const Event<OnResultHandler<Result>>& event, WembMethodID methodId, const char* operation) {
  NotSupported();
  if (event.Empty()) return;
  Result result;
  result.methodId = static_cast<int32_t>(methodId);
  result.retCode = WembErrorCode::NOT_SUPPORT;
  result.retMsg = std::string(operation) + " is not support";
  event.Raise(result);
}

template <class Ret, class R, class Result>
R Relay(const Ret& ret, const Event<R(const Result&)>& event, const char* line, const char* missing) {
  const Result result = DataConverter::ConvertToWemb(ret);
  VornLog::Log(line + ToString(result, Secrets::Hidden));
  try {
    if (!event.Empty()) return event.Raise(result);
    VornLog::LogError(std::string("No callback for ") + missing);
  } catch (const std::exception& e) {
    VornLog::LogError(StackText(e));
  }
  return R();
}

// --- accounts ------------------------------------------------------------------------------------------------------

class IAccountService : public Service<IAccountService> {
 public:
  Event<OnResultHandler<WembLoginResult>> LoginResultEvents;
  Event<OnResultHandler<WembBaseResult>> LoginBaseResultEvents;
  Event<OnResultHandler<WembAccountResult>> AccountEvents;
  Event<OnResultHandler<WembLoginResult>> ConnectRetEvents;
  Event<OnResultHandler<WembQrCodeResult>> QrCodeRetEvents;   // never raised
  Event<OnResultHandler<WembIDTokenResult>> IDTokenEvents;

  IAccountService();

  void Login(Text channel, Text permissions, Text subChannel, Text extraJson) {
    VornLogin::Login(channel, permissions, subChannel, extraJson);
  }
  void Logout(Text channel, Text subChannel, bool channelOnly) { VornLogin::Logout(channel, subChannel, channelOnly); }
  void Bind(Text channel, Text permissions, Text subChannel, Text extraJson) {
    VornLogin::Bind(channel, permissions, subChannel, extraJson);
  }
  std::optional<WembLoginResult> GetAccountResult() { return DataConverter::ConvertToWemb(VornLogin::GetLoginRet()); }
  void AutoLogin() { VornLogin::AutoLogin(); }
  bool SwitchUser(bool useLaunchUser) { return VornLogin::SwitchUser(useLaunchUser); }
  void QueryUserInfo() { VornLogin::QueryUserInfo(); }
  void LoginWithConfirmCode(int actionType, Text confirmcode, Text extraJson) {
    VornLogin::LoginWithConfirmCode(actionType, confirmcode, extraJson);
  }
  void ResetGuest() { VornLogin::ResetGuest(); }
  void LaunchAccountUI(int, Text extraJson) { VornLogin::LoginUI(extraJson); }
  void CanBind(Text channel, Text channelInfo, Text extraJson) { VornLogin::CanBind(channel, channelInfo, extraJson); }
  void Connect(Text channel, Text permissions, Text subChannel, Text extraJson) {
    VornLogin::Connect(channel, permissions, subChannel, extraJson);
  }
  void Unconnect(Text channel) { VornLogin::Unconnect(channel); }
  std::optional<WembLoginResult> GetConnectRet() { return DataConverter::ConvertToWemb(VornLogin::GetConnectRet()); }
  void BindUI(Text extraJson) { VornLogin::BindUI(extraJson); }
  std::optional<WembLoginResult> GetWakeUpAccountRet() {
    return DataConverter::ConvertToWemb(VornLogin::GetWakeUpLoginRet());
  }
  void ClearWakeUpAccountRet() { VornLogin::ClearWakeUpLoginRet(); }
  void Check(Text channel, Text permissions, Text subChannel, Text extraJson) {
    VornLogin::Check(channel, permissions, subChannel, extraJson);
  }
  void CheckLogin(Text channel, Text permissions, Text subChannel, Text extraJson) {
    VornLogin::CheckLogin(channel, permissions, subChannel, extraJson);
  }
  void BindWithConfirmCode(Text confirmCode, int channelID, Text extraJson) {
    VornLogin::BindWithConfirmCode(confirmCode, channelID, extraJson);
  }
  void CheckUniversalLink(Text channel, Text subChannel, Text extraJson) {
    VornLogin::CheckUniversalLink(channel, subChannel, extraJson);
  }
  void ChannelPermissionAuth(Text channel, Text permissions, Text subChannel, Text extraJson) {
    VornLogin::ChannelPermissionAuth(channel, permissions, subChannel, extraJson);
  }
  void SetInstallChannel(Text) {}
  void UnInstall() {}

  // The account library wants these in its own order. A code that is no number throws, and nothing is sent.
  void QueryVerifyCodeStatus(Text account, Text verifyCode, int codeType, Text areaCode, Text extraJson, Text channel,
                             Text langType);
  void QueryRegisterStatus(Text account, Text areaCode, Text extraJson, Text channel, Text langType);
  void QueryReceiveEmail(Text account, Text areaCode, Text extraJson, Text channel, Text langType);
  void ModifyAccountWithPassword(Text oldAccount, Text oldPhoneAreaCode, Text password, Text newAccount,
                                 Text newAccountVerifyCode, Text newPhoneAreaCode, Text channel, Text langType,
                                 Text extraJson);
  void ModifyAccountWithVerifyCode(Text oldAccount, Text oldAccountVerifyCode, Text oldPhoneAreaCode, Text newAccount,
                                   Text newAccountVerifyCode, Text newPhoneAreaCode, Text channel, Text langType,
                                   Text extraJson);
  void RequestVerifyCode(Text account, int codeType, Text areaCode, Text extraJson, Text channel, Text langType);
  void ResetPasswordWithOldPassword(Text account, Text oldPassword, Text phoneAreaCode, Text newPassword, Text channel,
                                    Text langType, Text extraJson);
  void ResetPasswordWithVerifyCode(Text account, Text verifyCode, Text phoneAreaCode, Text newPassword, Text channel,
                                   Text langType, Text extraJson);

  void QueryCanBind(int, int, Text, Text, Text) {
    NotSupported(AccountEvents, WEMB_ACCOUNT_QUERY_CAN_BIND, "IAccountService.QueryCanBind");
  }
  void QueryBindInfo() { NotSupported(AccountEvents, WEMB_ACCOUNT_QUERY_BIND_INFO, "IAccountService.QueryBindInfo"); }
  void QueryAccountProfile() {
    NotSupported(AccountEvents, WEMB_ACCOUNT_QUERY_ACCOUNT_PROFILE, "IAccountService.QueryAccountProfile");
  }
  void SetAccountInfo(Text, int, Text, int, Text) { NotSupported(); }
  void Register(Text, Text, Text, Text, WembAccountProfile, Text) {
    NotSupported(LoginResultEvents, WEMB_ACCOUNT_REGISTER, "IAccountService.Register");
  }
  void ModifyProfile(WembAccountProfile) {
    NotSupported(AccountEvents, WEMB_ACCOUNT_MODIFY_PROFILE, "IAccountService.ModifyProfile");
  }
  void QueryDataProtectionAcceptance() {
    NotSupported(AccountEvents, WEMB_ACCOUNT_QUERY_DATA_PROTECTION_ACCEPTANCE, "IAccountService.QueryDataProtectionAcceptance");
  }
  void ModifyDataProtectionAcceptance(Text, Text) {
    NotSupported(AccountEvents, WEMB_ACCOUNT_MODIFY_DATA_PROTECTION_ACCEPTANCE, "IAccountService.ModifyDataProtectionAcceptance");
  }
  void QueryIDToken() { NotSupported(IDTokenEvents, WEMB_ACCOUNT_QUERY_TOKEN_ID, "IAccountService.QueryIDToken"); }
  std::optional<WembIDTokenResult> GetIDTokenResult() { return NotSupported(), std::nullopt; }
  void QueryUserNameStatus(Text) {
    NotSupported(AccountEvents, WEMB_ACCOUNT_QUERY_USER_NAME_STATUS, "IAccountService.QueryUserNameStatus");
  }
  void LoginWithMappedChannel(Text, Text, Text) {
    NotSupported(LoginResultEvents, WEMB_ACCOUNT_LOGIN_WITH_MAPPED_CHANNEL, "IAccountService.LoginWithMappedChannel");
  }
  void BuildMapWithLoggedinChannel() {
    NotSupported(LoginResultEvents, WEMB_ACCOUNT_BUILD_MAP_WITH_LOGIN_CHANNEL, "IAccountService.BuildMapWithLoggedinChannel");
  }
  void QueryLegalDocumentsAcceptedVersion() {
    NotSupported(LoginResultEvents, WEMB_ACCOUNT_QUERY_LEGAL_DOCUMENTS, "IAccountService.QueryLegalDocumentsAcceptedVersion");
  }
  void ModifyLegalDocumentsAcceptedVersion(Text) {
    NotSupported(LoginBaseResultEvents, WEMB_ACCOUNT_MODIFY_LEGAL_DOCUMENTS, "IAccountService.ModifyLegalDocumentsAcceptedVersion");
  }
  void Unbind(int, Text, Text) { NotSupported(LoginBaseResultEvents, WEMB_ACCOUNT_UNBIND, "IAccountService.Unbind"); }
  void LoginWithPassword(Text, Text, Text, Text, Text, int, int, Text, Text) {
    NotSupported(LoginResultEvents, WEMB_ACCOUNT_LOGIN, "IAccountService.LoginWithPassword");
  }
  void LoginWithVerifyCode(Text, Text, Text, Text, Text, Text) {
    NotSupported(LoginResultEvents, WEMB_ACCOUNT_LOGIN, "IAccountService.LoginWithVerifyCode");
  }
  void RevokeChannelToken() { NotSupported(); }
  void CancelAccountDeletion() {
    NotSupported(LoginBaseResultEvents, WEMB_ACCOUNT_CANCEL_ACCOUNT_DELETION, "IAccountService.CancelAccountDeletion");
  }
  void ModifyAccountWithLoginState(Text, Text, Text, Text, Text) {
    NotSupported(AccountEvents, WEMB_ACCOUNT_MODIFY_ACCOUNT, "IAccountService.ModifyAccountWithLoginState");
  }
  void GenerateTransferCode(Text) {
    NotSupported(LoginResultEvents, WEMB_ACCOUNT_GENERATE_TRANSFER_CODE, "IAccountService.GenerateTransferCode");
  }
  void QueryTransferCode() {
    NotSupported(LoginResultEvents, WEMB_ACCOUNT_QUERY_TRANSFER_CODE, "IAccountService.QueryTransferCode");
  }
  void TransferAccount(Text, Text) {
    NotSupported(LoginBaseResultEvents, WEMB_ACCOUNT_TRANSFER_ACCOUNT, "IAccountService.TransferAccount");
  }
  void LoginWithConfirmCodeForMail(Text, Text, Text) { NotSupported(); }
  void RequestAccountInfo(Text) { NotSupported(); }
  void RequestBindDataForAccount(Text, Text, Text) { NotSupported(); }
  void RequestGetRecentLoginDays(Text, Text) { NotSupported(); }

 private:
  void OnWembLoginBaseRet(const VornBaseRet& ret) {
    Relay(ret, LoginBaseResultEvents, "OnWembLoginBaseRet json= ", "WembLoginBaseRetEvent !");
  }
  void OnWembLoginRet(const VornLoginRet& ret) {
    Relay(ret, LoginResultEvents, "OnWembLoginRet json= ", "WembLoginRetEvent !");
  }
  void OnWembConnectRet(const VornLoginRet& ret) {
    Relay(ret, ConnectRetEvents, "nWembConnectRet json= ", "WembConnectRetEvent !");
  }
  void OnWembAccountRet(const VornAccountRet& ret) {
    Relay(ret, AccountEvents, "OnWembAccountRet json = ", "WembAccountEvent!");
  }
};

// --- the others ----------------------------------------------------------------------------------------------------

class ICrashService : public Service<ICrashService> {
 public:
  Event<OnStringRetEventHandler<WembBaseResult>> CrashBaseRetEvents;   // twice for each report: its message, and its data

  ICrashService();

  void LogInfo(int level, Text tag, Text log) { VornCrash::LogInfo(DataConverter::getLevel(level), tag, log); }
  void SetUserValue(Text k, Text v) { VornCrash::SetUserValue(k, v); }
  void SetUserId(Text userId) { VornCrash::SetUserId(userId); }
  void SetCrashCallback() { VornCrash::SetCrashCallback(); }
  void InitCrash() { VornCrash::InitCrash(); }
  void SetAutoReportLogLevel(int level) { VornCrash::SetAutoReportLogLevel(level); }
  void ReportException(int type, Text exceptionName, Text exceptionMsg, Text exceptionStack, TextMap extInfo) {
    VornCrash::ReportException(type, exceptionName, exceptionMsg, exceptionStack, extInfo);
  }
  void CloseCrashReport() { VornCrash::CloseCrashReport(); }

 private:
  std::string OnWembCrashCallbackMessage(const VornBaseRet& ret) {
    return Relay(ret, CrashBaseRetEvents, "OnWembCrashCallbackMessage  json= ", "OnWembCrashCallbackMessage !");
  }
  std::string OnWembCrashCallbackData(const VornBaseRet& ret) {
    return Relay(ret, CrashBaseRetEvents, "OnWembCrashCallbackData  json= ", "OnWembCrashCallbackData !");
  }
};

class IExtendService : public Service<IExtendService> {
 public:
  Event<OnResultHandler<WembExtendResult>> ExtendRetEvents;

  IExtendService();

  Text Invoke(Text channel, Text extendMethodName, Text paramsJson) {
    return VornExtend::Invoke(channel, extendMethodName, paramsJson);
  }

 private:
  void OnWembExtendRet(const VornExtendRet& ret) {
    Relay(ret, ExtendRetEvents, "OnWembExtendRet json= ", "WembExtendRetEvent !");
  }
};

class IFriendService : public Service<IFriendService> {
 public:
  Event<OnResultHandler<WembBaseResult>> FriendBaseEvents;
  Event<OnResultHandler<WembFriendResult>> QuereyFriendEvents;

  IFriendService();

  void SendMessage(std::optional<WembFriendReqInfo> info, Text channel) {
    VornFriend::SendMessage(DataConverter::ConvertToVorn(info), channel);
  }
  void Share(std::optional<WembFriendReqInfo> info, Text channel) {
    VornFriend::Share(DataConverter::ConvertToVorn(info), channel);
  }
  void QueryFriends(int page, int count, bool isInGame, Text channel, Text subChannel, Text extraJson) {
    VornFriend::QueryFriends(page, count, isInGame, channel, subChannel, extraJson);
  }
  void AddFriend(std::optional<WembFriendReqInfo> info, Text channel) {
    VornFriend::AddFriend(DataConverter::ConvertToVorn(info), channel);
  }

 private:
  void OnWembFriendMessage(const VornBaseRet& ret) {
    Relay(ret, FriendBaseEvents, "OnWembFriendMessage json= ", "WembFriendRetEvent !");
  }
  void OnWembFriendQueryFriend(const VornFriendRet& ret) {
    Relay(ret, QuereyFriendEvents, "OnWembFriendQueryFriend json= ", "WembQuereyFriendEvent !");
  }
};

class INoticeService : public Service<INoticeService> {
 public:
  Event<OnResultHandler<WembNoticeRet>> NoticeResultEvents;

  INoticeService();

  Text LoadNoticeData(Text noticeGroup, Text language, Text region, Text partition, Text extraJson) {
    return VornNotice::LoadNoticeData(noticeGroup, language, ToInteger(region), partition, extraJson);
  }

 private:
  void OnWembNoticeRet(const VornNoticeRet& ret) {
    Relay(ret, NoticeResultEvents, "OnWembNoticeRet  json= ", "WembNoticeRetEvent !");
  }
};

class IPushService : public Service<IPushService> {
 public:
  Event<OnResultHandler<WembBaseResult>> PushBaseResultEvents;
  Event<OnResultHandler<WembPushResult>> PushNotificationEvents;

  IPushService();

  void RegisterPush(Text channel, Text account) { VornPush::RegisterPush(channel, account); }
  void UnregisterPush(Text channel) { VornPush::UnregisterPush(channel); }
  void SetTag(Text channel, Text tag) { VornPush::SetTag(channel, tag); }
  void DeleteTag(Text channel, Text tag) { VornPush::DeleteTag(channel, tag); }
  void AddLocalNotification(Text channel, const WembLocalNotification& localNotification) {
    VornPush::AddLocalNotification(channel, DataConverter::ConvertToVorn(localNotification));
  }
  void ClearLocalNotifications(Text channel) { VornPush::ClearLocalNotifications(channel); }
  void SetAccount(Text channel, Text account) { VornPush::SetAccount(channel, account); }
  void DeleteAccount(Text channel, Text account) { VornPush::DeleteAccount(channel, account); }

 private:
  void OnWembPushBaseRet(const VornBaseRet& ret) {
    Relay(ret, PushBaseResultEvents, "OnWembPushBaseRet json= ", "WembPushBaseRetEvent !");
  }
  void OnWembPushRet(const VornPushRet& ret) {
    Relay(ret, PushNotificationEvents, "OnWembPushRet json= ", "WembPushNotificationEvent !");
  }
};

class IReportService : public Service<IReportService> {
 public:
  Event<OnResultHandler<WembDeviceLevelResult>> DeviceLevelResultEvents;

  bool InitReport(Text channel) { return VornReport::Init(channel); }
  void ReportEvent(Text eventName, TextMap paramsDic, Text spChannels, bool isRealTime) {
    VornReport::ReportEvent(eventName, paramsDic, spChannels, isRealTime);
  }
  void SetPushToken(Text pushToken) { VornReport::SetPushToken(pushToken); }
  Text GetInstanceID(Text channel) { return VornReport::GetInstanceID(channel); }

  void ReportRevenue(Text, TextMap, Text, Text, Text, Text) { NotSupported(); }
  void ReportBinary(Text, std::span<const std::uint8_t>, int, Text) { NotSupported(); }
  void FlushNORQEvents() { NotSupported(); }
  void StartTraceRoute(Text) { NotSupported(); }
  Text StopTraceRoute() { return NotSupported(), ""; }
  void MarkSessionLoad(Text, Text) { NotSupported(); }
  void SetSessionExtraParam(Text) { NotSupported(); }
  void MarkSessionClosed() { NotSupported(); }
  void PostNetworkLatencyInSession(int) { NotSupported(); }
  void ReportCustomEventStep(Text, unsigned, Text, bool, int, Text) { NotSupported(); }
  void ReportLoginStep(unsigned, Text, bool, int, Text) { NotSupported(); }
  void ReportPayStep(unsigned, Text, bool, int, Text) { NotSupported(); }
  int GetDeviceLevel() { return NotSupported(), 0; }
  void QueryDeviceLevel() {
    NotSupported(DeviceLevelResultEvents, WEMB_ANALYTICS_QUERY_DEVICE_LEVEL, "IReportService.QueryDeviceLevel");
  }
  void SetDeviceLevel(int) { NotSupported(); }
  void RequestTrackingAuthorization() { NotSupported(); }
  void CollectionStop() { NotSupported(); }
  void CollectionResume() { NotSupported(); }
  Text GetDeviceInfo(Text) { return NotSupported(), ""; }
  void RestartAnalytics() { NotSupported(); }
  void StopAnalytics() { NotSupported(); }
  void ReportFunnel(WembFunnelStep, int) { NotSupported(); }
  void ReportFunnelCustomEvent(Text, Text, int) { NotSupported(); }
};

class IToolsService : public Service<IToolsService> {
 public:
  Event<OnResultHandler<WembToolsResult>> ToolsResultEvents;
  Event<OnResultHandler<WembToolsFreeFlowResult>> ToolsFreeFlowResultEvents;
  Event<OnResultHandler<WembDetectNetworkResult>> DetectNetWortResultEvents;
  Event<OnResultHandler<WembCutoutInfo>> CutoutResultEvents;
  Event<OnResultHandler<WembDNSResult>> DNSResultEvents;
  Event<OnResultHandler<WembBaseResult>> DeepLinkResultEvent;   // never raised

  IToolsService();

  bool IsAppInstalled(Text channel, Text extra) { return VornTools::IsAppInstalled(channel, extra); }
  void OpenDeepLink(Text link) { VornTools::OpenDeepLink(link); }
  bool ConvertShortUrl(Text url, Text typeMark) { return VornTools::ConvertShortUrl(url, typeMark); }
  template <class T>
  T GetConfig(Text key, T defValue, Text) { return VornTools::GetConfig(key, defValue); }
  bool UpdateConfig(TextMap configsDic, Text) { return VornTools::UpdateConfig(configsDic); }
  bool GetFreeFlowInfo(Text key, Text extra) { return VornTools::GetFreeFlowInfo(key, extra); }
  void OpenUlmarWebView(Text jsonStr) { VornTools::OpenUlmarWebView(jsonStr); }
  void ReportUlmar(Text serialNumber) { VornTools::ReportUlmar(serialNumber); }
  void ShowRatingAlert() { VornTools::ShowRatingAlert(); }
  Text GetConfigChannel() { return VornTools::GetConfigChannel(); }

  Text GetIpByHost(Text) { return NotSupported(), ""; }
  void QueryIpByHost(Text) {
    NotSupported(DNSResultEvents, WEMB_TOOLS_DNS_QUERY_IP_BY_HOST, "IToolsService.QueryIpByHost");
  }
  Text GetSDKVersion() { return NotSupported(), ""; }
  void LoadCutoutData() { NotSupported(CutoutResultEvents, WEMB_TOOLS_CUTOUT_INFO, "IToolsService.LoadCutoutData"); }
  void StartDetectNetwork(Text) {
    NotSupported(DetectNetWortResultEvents, WEMB_TOOLS_DETECT_NETWORK, "IToolsService.StartDetectNetwork");
  }
  void RemoveHostCache(Text) { NotSupported(); }
  void SetDNSRegion(Text) { NotSupported(); }

 private:
  void OnWembToolsRet(const VornToolsRet& ret) {
    Relay(ret, ToolsResultEvents, "OnWembToolsRet  json= ", "OnWembToolsRet !");
  }
  void OnWembToolsFreeFlowRet(const VornToolsFreeFlowRet& ret) {
    Relay(ret, ToolsFreeFlowResultEvents, "OnWembToolsFreeFlowRet  json= ", "OnWembToolsFreeFlowRet !");
  }
};

class IWebViewService : public Service<IWebViewService> {
 public:
  Event<OnResultHandler<WembWebViewRet>> WebViewRetEvents;

  IWebViewService();

  // A screen type: 1 either way, 2 landscape, 3 portrait.
  void OpenUrl(Text url, int screenOrientation, bool fullScreenEnable, bool encryptEnable, bool systemBrowserEnable,
               Text extraJson) {
    VornWebView::OpenUrl(url, DataConverter::ConvertToVorn(screenOrientation), fullScreenEnable, encryptEnable,
                         extraJson, systemBrowserEnable);
  }
  Text GetEncodeUrl(Text url) { return VornWebView::GetEncodeUrl(url); }
  void CallJS(Text jsonJsParam) { VornWebView::CallJS(jsonJsParam); }
  void OpenQiroCenter(Text gameName, Text actChannelId, Text zoneId, Text platformId, Text partitionId, Text roleId,
                      int screenType, Text extraJson) {
    VornWebView::OpenQiroCenter(gameName, actChannelId, zoneId, platformId, partitionId, roleId,
                                DataConverter::ConvertToVorn(screenType), extraJson);
  }
  void OpenGameDataAuthCenter(Text url, int screenType, bool isFullScreen, Text extraJson) {
    VornWebView::OpenGameDataAuthCenter(url, DataConverter::ConvertToVorn(screenType), isFullScreen, extraJson);
  }
  void Close() { VornWebView::Close(); }
  void OpenDeleteAccountUrl(Text url, int screenType, bool isFullScreen, Text extraJson) {
    VornWebView::OpenDeleteAccountUrl(url, DataConverter::ConvertToVorn(screenType), isFullScreen, extraJson);
  }

 private:
  void OnWembWebViewRet(const VornWebViewRet& ret) {
    Relay(ret, WebViewRetEvents, "OnWembWebViewRet json= ", "WembWebViewRetEvent !");
  }
};

}  // namespace Talvo::Wemb
