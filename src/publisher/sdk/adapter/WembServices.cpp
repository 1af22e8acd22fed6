#include "publisher/sdk/adapter/WembServices.h"

namespace Talvo::Wemb {

int32_t ToInteger(const Text& text) {
  return static_cast<int32_t>(JsonConversion::ToInteger(text.value(), INT32_MIN, INT32_MAX));
}
int32_t GetAccountType(const Text& account) { return account.value().find('@') != std::string::npos ? 1 : 2; }

// --- the answers that each service hears ---------------------------------------------------------------------------

IAccountService::IAccountService() {
  VornLogin::LoginBaseRetEvent.Add<&IAccountService::OnWembLoginBaseRet>(*this);
  VornLogin::LoginRetEvent.Add<&IAccountService::OnWembLoginRet>(*this);
  VornLogin::ConnectRetEvent.Add<&IAccountService::OnWembConnectRet>(*this);
  VornAccount::AccountEvent.Add<&IAccountService::OnWembAccountRet>(*this);
}
ICrashService::ICrashService() {
  VornCrash::CrashBaseRetEvent.Add<&ICrashService::OnWembCrashCallbackMessage>(*this);
  VornCrash::CrashBaseRetEvent.Add<&ICrashService::OnWembCrashCallbackData>(*this);
}
IExtendService::IExtendService() { VornExtend::ExtendRetEvent.Add<&IExtendService::OnWembExtendRet>(*this); }
IFriendService::IFriendService() {
  VornFriend::FriendRetEvent.Add<&IFriendService::OnWembFriendMessage>(*this);
  VornFriend::QuereyFriendEvent.Add<&IFriendService::OnWembFriendQueryFriend>(*this);
}
INoticeService::INoticeService() { VornNotice::NoticeRetEvent.Add<&INoticeService::OnWembNoticeRet>(*this); }
IPushService::IPushService() {
  VornPush::PushBaseRetEvent.Add<&IPushService::OnWembPushBaseRet>(*this);
  VornPush::PushNotificationEvent.Add<&IPushService::OnWembPushRet>(*this);
}
IToolsService::IToolsService() {
  VornTools::ToolsRetEvent.Add<&IToolsService::OnWembToolsRet>(*this);
  VornTools::ToolsFreeFlowRetEvent.Add<&IToolsService::OnWembToolsFreeFlowRet>(*this);
}
IWebViewService::IWebViewService() { VornWebView::WebViewRetEvent.Add<&IWebViewService::OnWembWebViewRet>(*this); }

// --- accounts ------------------------------------------------------------------------------------------------------

namespace {
constexpr int WithCode = 1, WithPassword = 2;   // how the account library is shown that the account is the player's
constexpr int NoCode = -1;
}  // namespace

void IAccountService::QueryVerifyCodeStatus(Text account, Text verifyCode, int codeType, Text areaCode, Text extraJson,
                                            Text channel, Text langType) {
  VornAccount::GetVerifyCodeStatus(channel, account, GetAccountType(account), ToInteger(verifyCode), codeType, langType,
                                   areaCode, extraJson);
}
void IAccountService::QueryRegisterStatus(Text account, Text areaCode, Text extraJson, Text channel, Text langType) {
  VornAccount::GetRegisterStatus(channel, account, GetAccountType(account), langType, areaCode, extraJson);
}
void IAccountService::QueryReceiveEmail(Text account, Text areaCode, Text extraJson, Text channel, Text langType) {
  VornAccount::GetReceiveEmail(channel, account, GetAccountType(account), langType, areaCode, extraJson);
}
void IAccountService::ModifyAccountWithPassword(Text oldAccount, Text oldPhoneAreaCode, Text password, Text newAccount,
                                                Text newAccountVerifyCode, Text newPhoneAreaCode, Text channel,
                                                Text langType, Text extraJson) {
  VornAccount::Modify(channel, WithPassword, oldAccount, GetAccountType(oldAccount), NoCode, ToInteger(newAccountVerifyCode),
                      password, newAccount, GetAccountType(newAccount), newPhoneAreaCode, langType, oldPhoneAreaCode,
                      extraJson);
}
void IAccountService::ModifyAccountWithVerifyCode(Text oldAccount, Text oldAccountVerifyCode, Text oldPhoneAreaCode,
                                                  Text newAccount, Text newAccountVerifyCode, Text newPhoneAreaCode,
                                                  Text channel, Text langType, Text extraJson) {
  VornAccount::Modify(channel, WithCode, oldAccount, GetAccountType(oldAccount), ToInteger(oldAccountVerifyCode),
                      ToInteger(newAccountVerifyCode), "", newAccount, GetAccountType(newAccount), newPhoneAreaCode,
                      langType, oldPhoneAreaCode, extraJson);
}
void IAccountService::RequestVerifyCode(Text account, int codeType, Text areaCode, Text extraJson, Text channel,
                                        Text langType) {
  VornAccount::RequestVerifyCode(channel, account, codeType, GetAccountType(account), langType, areaCode, extraJson);
}
void IAccountService::ResetPasswordWithOldPassword(Text account, Text oldPassword, Text phoneAreaCode, Text newPassword,
                                                   Text channel, Text langType, Text extraJson) {
  VornAccount::ResetPassword(channel, WithPassword, account, newPassword, oldPassword, GetAccountType(account), NoCode,
                             langType, phoneAreaCode, extraJson);
}
void IAccountService::ResetPasswordWithVerifyCode(Text account, Text verifyCode, Text phoneAreaCode, Text newPassword,
                                                  Text channel, Text langType, Text extraJson) {
  VornAccount::ResetPassword(channel, WithCode, account, newPassword, "", GetAccountType(account), ToInteger(verifyCode),
                             langType, phoneAreaCode, extraJson);
}

}  // namespace Talvo::Wemb
