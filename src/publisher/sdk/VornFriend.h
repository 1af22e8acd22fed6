/*
 * Declares the requests to the login channel's app, whose answers VornMessageCenter queues and
 * raises from its updates: friend lists on QuereyFriendEvent, shares, messages and added friends
 * on FriendRetEvent.
 */
#pragma once
// Sharing, messages and friends, through the app of the login channel.

#include "publisher/Event.h"
#include "publisher/sdk/VornOperation.h"

namespace Talvo {

// A silent kind is its plain kind plus 10000: Friend_REQ_LINK is 10001, Friend_REQ_LINK_SILENT
// 20001. Only 10000 to 10006 have one.
ENUM_TABLE(FriendReqType, Friend_REQ_TEXT = 10000, Friend_REQ_LINK = 10001, Friend_REQ_IMG = 10002,
  Friend_REQ_INVITE = 10003, Friend_REQ_MUSIC = 10004, Friend_REQ_VIDEO = 10005, Friend_REQ_MINI_APP = 10006,
  FRIEND_REQ_PULL_UP_MINI_APP = 10007, Friend_REQ_ARK = 10008, Friend_REQ_OPEN_BUSINESS_VIEW = 10009,
  Friend_REQ_MEWLO_GAMELINE = 10010, Friend_REQ_MEWLO_CHANNEL_SHARE_VIDEO = 10011, Friend_REQ_MEWLO_STATE_TEXT = 10012,
  Friend_REQ_MEWLO_STATE_PHOTO = 10013, Friend_REQ_MEWLO_STATE_MUSIC_VIDEO = 10014,
  Friend_REQ_MEWLO_CHANNEL_START_LIVE = 10015, Friend_REQ_COMMON_SHARE = 10016, Friend_REQ_MEWLO_NATIVE_GAME_PAGE = 10017,
  Friend_REQ_MEWLO_STATE_PHOTO_OPEN_MINI_APP = 10018, Friend_REQ_TEXT_SILENT = 20000, Friend_REQ_LINK_SILENT = 20001,
  Friend_REQ_IMG_SILENT = 20002, Friend_REQ_INVITE_SILENT = 20003, Friend_REQ_MUSIC_SILENT = 20004,
  Friend_REQ_VIDEO_SILENT = 20005, Friend_REQ_MINI_APP_SILENT = 20006);

namespace VornFriend {

// Listen before asking: an answer that finds no listener is logged as an error and dropped.
// Shares, messages and added friends all arrive here as a bare record, without their method id.
inline Event<void(const VornBaseRet&)> FriendRetEvent;
inline Event<void(const VornFriendRet&)> QuereyFriendEvent;

inline constexpr VornOperation<void(std::optional<VornFriendReqInfo> info, Text channel)>
    SendMessage{"sendMessageAdapter", "SendMessage", "SendMessage infoJson={} channel={}"},
    Share{"shareAdapter", "Share", "Share infoJson={} channel={}"},
    AddFriend{"addFriendAdapter", "AddFriend", "AddFriend infoJson={} channel={}"};
inline constexpr VornOperation<void(int32_t page, int32_t count, bool isInGame, Text channel, Text subChannel, Text extraJson)>
    QueryFriends{"queryFriendsAdapter", "QueryFriends",
                 "QueryFriends page={} count={} isInGame={} channel={} subChannel={} extraJson={}"};

}  // namespace VornFriend
}  // namespace Talvo
