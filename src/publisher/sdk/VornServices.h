/*
 * Binds the library's smaller services as constant callable objects, grouped in one namespace per
 * service, with the events that carry their later answers. A call turns its arguments into what
 * the library takes, writes the log line and calls the named function; an exception on the way is
 * logged and replaced by the failure value. So a void operation gives its caller no sign of
 * failure. Code that needs the outcome must listen to the event of the namespace before it calls.
 * One declaration often defines several operations that share a signature.
 */
#pragma once
// The smaller services of the account library: notices, push, places, groups, achievements, views over the game, extensions,
// reports, and what may be collected about the player.

#include "publisher/Event.h"
#include "publisher/sdk/VornOperation.h"

namespace Talvo {

namespace VornNotice {
// LoadNoticeData only starts the request and returns its id; the notices themselves come here. It
// sets no failure value, so a failed call returns a null text, and then there is no id to wait
// for.
inline Event<void(const VornNoticeRet&)> NoticeRetEvent;

// The id that the answer will bear as its ReqID.
inline constexpr VornOperation<Text(Text noticeGroup, Text language, int32_t region, Text partition, Text extraJson)>
    LoadNoticeData{"loadNoticeDataAdapter", "LoadNoticeData",
                   "LoadNoticeData noticeGroup={} language={} region={} partition={} extraJson={}"};
}  // namespace VornNotice

namespace VornPush {
// The record carries just the base fields, so MethodNameId is what tells the push answers apart.
inline Event<void(const VornBaseRet&)> PushBaseRetEvent;
inline Event<void(const VornPushRet&)> PushNotificationEvent;

// Channel and account are both texts, so the compiler accepts them in the wrong order. The same
// holds for the tag operations below.
inline constexpr VornOperation<void(Text channel, Text account)>
    RegisterPush{"registerPushAdapter", "RegisterPush", "RegisterPush channel={} account={}"},
    SetAccount{"setAccountAdapter", "SetAccount", "SetAccount channel={} account={}"},
    DeleteAccount{"deleteAccountAdapter", "DeleteAccount", "DeleteAccount channel={} account={}"};
inline constexpr VornOperation<void(Text channel, Text tag)>
    SetTag{"setTagAdapter", "SetTag", "SetTag channel={} tag={}"},
    DeleteTag{"deleteTagAdapter", "DeleteTag", "DeleteTag channel={} tag={}"};
// ClearLocalNotifications takes only the channel: it names no single notification.
inline constexpr VornOperation<void(Text channel)>
    UnregisterPush{"unregisterPushAdapter", "UnregisterPush", "UnregisterPush channel={}"},
    ClearLocalNotifications{"clearLocalNotificationsAdapter", "ClearLocalNotifications", "ClearLocalNotifications channel={}"};
// An empty optional makes ToSent throw before the log line is written and before the library is
// called. The caller sees nothing of it; the log gets a failure line that begins with
// "AddLocalNotification". Otherwise the log shows the same JSON that is sent.
inline constexpr VornOperation<void(Text channel, std::optional<VornLocalNotification> localNotification)>
    AddLocalNotification{"addLocalNotificationAdapter", "AddLocalNotification",
                         "AddLocalNotification channel={} localNotificationJson={}"};
}  // namespace VornPush

namespace VornLBS {
// Four record types need four events here; a listener must pick the one whose record holds the
// data it wants.
inline Event<void(const VornLBSLocationRet&)> LBSLocationRetEvent;
inline Event<void(const VornBaseRet&)> LBSRetEvent;
inline Event<void(const VornLBSRelationRet&)> LBSRelationRetEvent;
inline Event<void(const VornLBSIPInfoRet&)> LBSIPInfoRetEvent;

// With no arguments and no answer there is no value to log, so a {} in one of these lines would
// not compile.
inline constexpr VornOperation<void()>
    GetLocation{"getLocationAdapter", "getLocationAdapter", "GetLocation"},
    ClearLocation{"clearLocationAdapter", "ClearLocation", "ClearLocation "},
    GetNearby{"getNearbyAdapter", "GetNearby", "GetNearby "},
    GetIPInfo{"getIPInfoAdapter", "GetIPInfo", "GetIPInfo jsonJsParam="};
}  // namespace VornLBS

namespace VornGroup {   // chats of the unions within the game
// The one event for this namespace: listeners must look at the base fields to see what an answer
// is about.
inline Event<void(const VornGroupRet&)> GroupRetEvent;

// The order of the texts differs between the group operations: here unionName and roleName come
// before zoneID, in BindGroup zoneID comes second. As all are texts, a swapped pair compiles and
// sends wrong data.
inline constexpr VornOperation<void(Text unionID, Text unionName, Text roleName, Text zoneID, Text roleID, Text extraJson)>
    CreateGroup{"createGroupAdapter", "CreateGroup",
                "CreateGroup  unionID={} unionName={} roleName={} zoneID={} roleID={} extraJson={}"};
inline constexpr VornOperation<void(Text unionID, Text zoneID, Text roleID, Text groupID, Text groupName, Text extraJson)>
    BindGroup{"bindGroupAdapter", "BindGroup",
              "BindGroup  unionID={} zoneID={} roleID={} groupID={} groupName={} extraJson={}"};
// Takes nothing and returns nothing; a list of groups has its place in the GroupInfo field of
// VornGroupRet.
inline constexpr VornOperation<void()> GetGroupList{"getGroupListAdapter", "GetGroupList", "GetGroupList"};
inline constexpr VornOperation<void(Text unionID, Text zoneID, Text extraJson)>
    GetGroupState{"getGroupStateAdapter", "GetGroupState", "GetGroupState  unionID={} zoneID={} extraJson={}"};
inline constexpr VornOperation<void(Text unionID, Text zoneID, Text roleID, Text groupID, Text extraJson)>
    JoinGroup{"joinGroupAdapter", "JoinGroup", "JoinGroup  unionID={} zoneID={} roleID={} groupID={} extraJson={}"};
inline constexpr VornOperation<void(Text unionID, Text unionName, Text zoneID, Text roleID, Text extraJson)>
    UnbindGroup{"unbindGroupAdapter", "UnbindGroup", "UnbindGroup  unionID={} unionName={} zoneID={} roleID={} extraJson={}"};
// Takes two roles: roleID and roleName first, then the leader by leaderOpenID and leaderRoleID.
inline constexpr VornOperation<void(Text unionID, Text zoneID, Text roleID, Text roleName, Text leaderOpenID,
                                    Text leaderRoleID, Text extraJson)>
    RemindToBindGroup{"remindToBindGroupAdapter", "RemindToBindGroup",
                      "RemindToBindGroup  unionID={} zoneID={} roleID={} roleName={} leaderOpenID={} leaderRoleID={} extraJson={}"};
// Here the message comes first and unionID second, unlike the operations above. An empty message
// is logged as a failure and not sent.
inline constexpr VornOperation<void(std::optional<VornGroupMessage> groupMessage, Text unionID)>
    SendGroupMessage{"sendGroupMessageAdapter", "SendGroupMessage", "SendGroupMessage  groupMessageJson={} unionID={}"};
inline constexpr VornOperation<void(Text targetID, Text extraJson)>
    GetGroupRelation{"getGroupRelationAdapter", "GetGroupRelation", "GetGroupRelation  targetID={} extraJson={}"};
}  // namespace VornGroup

namespace VornGame {
inline Event<void(const VornBaseRet&)> GameBaseRetEvent;

inline constexpr VornOperation<void(Text channel, Text extraJson)>
    Setup{"setupAdapter", "Setup", "Setup channel={} extra={}"},
    ShowAchievement{"showAchievementAdapter", "ShowAchievement", "ShowAchievement channel={} extra={}"};
// {2} is the third argument, so the channel is sent but not logged: board "b", channel "c" and
// extraJson "x" give "ShowLeaderBoard board=b extraJson=x". A {3} would not compile, as there are
// only three values.
inline constexpr VornOperation<void(Text board, Text channel, Text extraJson)>
    ShowLeaderBoard{"showLeaderBoardAdapter", "ShowLeaderBoard", "ShowLeaderBoard board={} extraJson={2}"};
// The score is a 32-bit integer, while UnlockAchievement takes its count as a double.
inline constexpr VornOperation<void(Text board, int32_t score, Text channel, Text extraJson)>
    SetScore{"setScoreAdapter", "SetScore", "SetScore board={} score={} channel={} extraJson={}"};
inline constexpr VornOperation<void(Text achieve, double count, Text channel, Text extraJson)>
    UnlockAchievement{"unlockAchievementAdapter", "UnlockAchievement",
                      "UnlockAchievement board={} score={} channel={} extraJson={}"};
}  // namespace VornGame

namespace VornPxView {   // web views that lie over the game
inline Event<void(const VornPxViewRet&)> PxViewRetEvent;

// The failure value is -1, because the default of 0 could pass for a view's id. Check for it
// before handing the id to the operations below. The empty line means that a successful call is
// not logged.
inline constexpr VornOperation<int32_t()> CreatePxView{"createViewAdapter", "CreatePxView", "", -1};
// No line is given here or in the rest of this namespace, so these calls leave a trace in the log
// only when they fail.
inline constexpr VornOperation<void(int32_t viewId, int32_t left, int32_t top)> SetPosition{"setPositionAdapter", "SetPosition"};
inline constexpr VornOperation<void(int32_t viewId, int32_t width, int32_t height)> SetSize{"setSizeAdapter", "SetSize"};
inline constexpr VornOperation<void(int32_t viewId)> AddView{"addViewAdapter", "AddView"}, RemoveView{"removeViewAdapter", "RemoveView"};
inline constexpr VornOperation<void(int32_t viewId, Text url)> LoadUrl{"loadUrlAdapter", "LoadUrl"};
inline constexpr VornOperation<void(int32_t viewId, bool visible)> SetVisibility{"setVisibilityAdapter", "SetVisibility"};
// False means hidden or failed; only the log tells which.
inline constexpr VornOperation<bool(int32_t viewId)> IsVisible{"isVisibleAdapter", "IsVisible"};
}  // namespace VornPxView

namespace VornExtend {   // what a channel offers beyond the rest, by name
inline Event<void(const VornExtendRet&)> ExtendRetEvent;

// A failed call gives an empty text instead of the null that a Text operation gives by default.
// The direct answer is separate from what ExtendRetEvent brings.
inline constexpr VornOperation<Text(Text channel, Text extendMethodName, Text paramsJson)>
    Invoke{"extendInvokeAdapter", "VornExtend Invoke", "Extend Invoke channel={} extendMethodName={} paramsJson={}", ""};
}  // namespace VornExtend

namespace VornReport {
// False also stands for a call that failed.
inline constexpr VornOperation<bool(Text channel)> Init{"reportInitAdapter", "Init", "Init channel={}"};
// The map crosses as one JSON text, and the log shows that text; isRealTime is logged as True or
// False.
inline constexpr VornOperation<void(Text eventName, TextMap paramsDic, Text spChannels, bool isRealTime)>
    ReportEvent{"reportEventAdapter", "ReportEvent", "ReportEvent eventName={} paramsJson={} spChannels={} isRealTime={}"};
// The line has no {} so that the token stays out of the log. A line may use fewer values than
// there are, but not more.
inline constexpr VornOperation<void(Text pushToken)> SetPushToken{"reportSetPushTokenAdapter", "SetPushToken", "SetPushToken"};
// Gives an empty text on failure, so compare with empty before using the id.
inline constexpr VornOperation<Text(Text channel)>
    GetInstanceID{"getInstanceIDAdapter", "GetInstanceID", "GetInstanceID channel = {}", ""};
inline constexpr VornOperation<void(Text channels, bool enable)>
    EnablePluginReport{"enablePluginReportAdapter", "EnablePluginReport",
                       "Enable channel report with channels: {} enable: {}"};
}  // namespace VornReport

namespace VornSensitive {
// A single bool for the whole matter; the two operations below take JSON texts instead.
inline constexpr VornOperation<void(bool couldCollect)>
    SetCouldCollectSensitiveInfo{"setCouldCollectSensitiveInfoAdapter", "SetCouldCollectSensitiveInfo",
                                 "Set could collect sensitive info = {}"};
// ToSent changes only maps and records, so a text is handed on as it is: the caller must pass
// finished JSON.
inline constexpr VornOperation<void(Text jsonInfo)>
    SetSensitiveInfo{"setSensitiveInfoAdapter", "SetSensitiveInfo", "Set sensitive info = {}"},
    SetCollectSensitiveInfo{"setCollectSensitiveInfoAdapter", "SetCollectSensitiveInfo",
                            "Set could collect sensitive info single switch = {}"};
}  // namespace VornSensitive

}  // namespace Talvo
