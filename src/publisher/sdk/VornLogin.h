/*
 * Declares the requests for logins, connections and publisher accounts, with the events that hear
 * their answers. An operation that returns void only asks: VornMessageCenter queues the answer and
 * later raises the event that its Routes table names for the id. A listener must be there by then,
 * or the answer is logged and dropped. SwitchUser, GetLoginRet and GetConnectRet give their caller
 * a result directly, and the login of a wake-up is kept by the center until it is cleared.
 */
#pragma once
// Signing in and out, and the accounts of the publisher itself. A channel is a VornChannel name.

#include "publisher/Event.h"
#include "publisher/sdk/VornOperation.h"

namespace Talvo {

namespace VornChannel {
inline constexpr const char *Mewlo = "Mewlo", *Zuvi = "Zuvi", *Guest = "Guest", *Facebook = "Facebook",
                            *GameCenter = "GameCenter", *Google = "Google", *Twitter = "Twitter", *Apple = "Apple",
                            *Line = "Line";                                                          // login
inline constexpr const char* Harl = "Harl";                                                          // push
inline constexpr const char *Firebase = "Firebase", *Adjust = "Adjust", *AppsFlyer = "AppsFlyer",
                            *Fennox = "Fennox", *Kestle = "Kestle";                                  // reports
// ForEachChannel in VornCrash.cpp has the same name written out as its default and builds the
// table's name from it, so a change here must be made there too.
inline constexpr const char* Spindl = "Spindl";                                                      // crashes
}  // namespace VornChannel

namespace VornLogin {

inline Event<void(const VornLoginRet&)> LoginRetEvent;        // logins, binds, switches
inline Event<void(const VornBaseRet&)> LoginBaseRetEvent;     // logouts, wake-ups, checks
inline Event<void(const VornLoginRet&)> ConnectRetEvent;

// Operations declared together are not all heard in one place: answers with the login, bind and
// check ids go to LoginRetEvent, VORN_LOGIN_CONNECT to ConnectRetEvent, and
// VORN_CHANNEL_PERMISSION_AUTH to LoginBaseRetEvent.
inline constexpr VornOperation<void(Text channel, Text permissions, Text subChannel, Text extraJson)>
    Login{"loginAdapter", "Login", "login channel= {} permissions={} subChannel={} extraJson={}"},
    Bind{"bindAdapter", "Bind", "Bind channel={} permissions={} subChannel={} extraJson={}"},
    Connect{"connectAdapter", "Connect", "connect channel= {} permissions={} subChannel={} extraJson={}"},
    ChannelPermissionAuth{"channelPermissionAuthAdapter", "VideoChannelAuth",
                          "channelPermissionAuth channel= {} permissions={} subChannel={} extraJson={}"},
    Check{"checkAdapter", "Check", "Check"},
    CheckLogin{"checkLoginAdapter", "CheckLogin", "CheckLogin"};
// VORN_LOGIN_RESETGUEST is answered with a base record on LoginBaseRetEvent, the ids of the other
// two with a login record on LoginRetEvent.
inline constexpr VornOperation<void()>
    AutoLogin{"autoLoginAdapter", "AutoLogin", "AutoLogin"},
    QueryUserInfo{"queryUserInfoAdapter", "QueryUserInfo", "QueryUserInfo"},
    ResetGuest{"resetGuestAdapter", "ResetGuest", "ResetGuest Account"};
inline constexpr VornOperation<void(Text channel, Text subChannel, bool channelOnly)>
    Logout{"logoutAdapter", "Logout", "Logout channel={} subChannel={} channelOnly={}"};
// The bool is for the caller; an answer with VORN_LOGIN_SWITCHUSER comes separately, on
// LoginRetEvent.
inline constexpr VornOperation<bool(bool useLaunchUser)>
    SwitchUser{"switchUserAdapter", "SwitchUser", "SwitchUser useLaunchUser={}"};
// channelInfo has no braces, so its value stays out of the line. The {2} is needed after that: a
// bare {} would take the second value, which is channelInfo itself.
inline constexpr VornOperation<void(Text channel, Text channelInfo, Text extraJson)>
    CanBind{"canBindAdapter", "CanBind", "CanBind channel={} channelInfo= extraJson={2}"};
inline constexpr VornOperation<void(Text channel)>
    Unconnect{"unconnectAdapter", "unconnect", "unconnect channel= {}"};
inline constexpr VornOperation<void(Text channel, Text subChannel, Text extraJson)>
    CheckUniversalLink{"checkUniversalLinkAdapter", "CheckUniversalLink",
                       "CheckUniversalLink channel= {} subChannel={} extraJson={}", {}, " unknown error = \n"};
// The numbers step over value 1, the confirm code, to keep it out of the line. BindWithConfirmCode
// below shows no values at all.
inline constexpr VornOperation<void(int32_t actionType, Text confirmcode, Text extraJson)>
    LoginWithConfirmCode{"loginWithConfirmcodeAdapter", "LoginWithConfirmCode",
                         "LoginWithConfirmCode confirmcode=  actionType{0} extraJson{2}"};
inline constexpr VornOperation<void(Text confirmCode, int32_t channelID, Text extraJson)>
    BindWithConfirmCode{"bindWithConfirmCodeAdapter", "BindWithConfirmCode", "BindWithConfirmCode"};
inline constexpr VornOperation<void(Text extraJson)>
    LoginUI{"loginUIAdapter", "LoginUI", "LoginUI"},
    BindUI{"bindUIAdapter", "BindUI", "BindUI"};

// The login as the library knows it now; none before any.
inline constexpr VornOperation<std::optional<VornLoginRet>()>
    GetLoginRet{"getLoginRetAdapter", "GetLoginRet", "GetLoginRet retJson= {}"},
    GetConnectRet{"getConnectRetAdapter", "GetConnectRet", "GetConnectRet retJson= {}"};
// Reads the center's own copy, so it can be asked before LoginBaseRetEvent has told of the
// wake-up, and gives the same login again until ClearWakeUpLoginRet.
std::optional<VornLoginRet> GetWakeUpLoginRet();   // the login that woke the game
// Takes away the kept copy alone: a wake-up still in the queue is raised on LoginBaseRetEvent all
// the same.
void ClearWakeUpLoginRet();

}  // namespace VornLogin

namespace VornAccount {

// Hears the answers to all the operations below. It gets the record without the method id, so a
// listener can tell them apart only by what the record holds.
inline Event<void(const VornAccountRet&)> AccountEvent;

// The log line of each account operation has braces for the channel alone, the first value;
// accounts, passwords and verify codes stay out of it. Keep that when adding one.
inline constexpr VornOperation<void(Text channel, Text account, int32_t codeType, int32_t accountType, Text langType,
                                    Text areaCode, Text extraJson)>
    RequestVerifyCode{"requestVerifyCodeAdapter", "RequestVerifyCode", "RequestVerifyCode channel= {}"};
inline constexpr VornOperation<void(Text channel, int32_t verifyType, Text account, Text password, Text oldPassword,
                                    int32_t accountType, int32_t verifyCode, Text langType, Text areaCode, Text extraJson)>
    ResetPassword{"resetPasswordAdapter", "ResetPassword", "ResetPassword channel= {}"};
// Neighbours of one type can be swapped without a word from the compiler: here verifyCode stands
// before verifyCodeModify, and in ResetPassword the new password before the old. The order also
// differs between operations, as codeType comes before accountType in RequestVerifyCode and after
// it in GetVerifyCodeStatus.
inline constexpr VornOperation<void(Text channel, int32_t verifyType, Text account, int32_t accountType, int32_t verifyCode,
                                    int32_t verifyCodeModify, Text password, Text accountModify, int32_t accountTypeModify,
                                    Text areaCodeModify, Text langType, Text areaCode, Text extraJson)>
    Modify{"modifyAdapter", "Modify", "Modify channel= {}"};
inline constexpr VornOperation<void(Text channel, Text account, int32_t accountType, Text langType, Text areaCode,
                                    Text extraJson)>
    GetRegisterStatus{"getRegisterStatusAdapter", "GetRegisterStatus", "GetRegisterStatus channel= {}"},
    GetReceiveEmail{"getReceiveEmailAdapter", "GetReceiveEmail", "GetReceiveEmail channel= {}"};
inline constexpr VornOperation<void(Text channel, Text account, int32_t accountType, int32_t verifyCode, int32_t codeType,
                                    Text langType, Text areaCode, Text extraJson)>
    GetVerifyCodeStatus{"getVerifyCodeStatusAdapter", "GetVerifyCodeStatusAdapter", "GetVerifyCodeStatusAdapter channel= {}"};
inline constexpr VornOperation<void(Text channel, Text account, Text password, int32_t accountType, Text langType,
                                    Text areaCode, Text extraJson)>
    VerifyPassword{"verifyPasswordAdapter", "VerifyPassword", "VerifyPassword channel= {}"};

}  // namespace VornAccount
}  // namespace Talvo
