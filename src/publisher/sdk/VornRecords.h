/*
 * Lays out the JSON that passes between the game and the account library as plain records. In each
 * KEYED_FIELDS table the first item is the base, and every triple after it gives a field's type,
 * its C++ name and its JSON key. Answers build on VornBaseRet and reach listeners through events;
 * the requests at the end become JSON when an operation sends them. DataConverter.cpp pairs fields
 * by their C++ names, not by their keys, so a renamed field can drop out of the conversion without
 * a compile error.
 */
#pragma once
// What the account library is asked and what it answers: each record's fields with their keys.

#include "publisher/sdk/JsonSerializable.h"

namespace Talvo {

using std::int32_t;
using std::int64_t;

// --- answers ----------------------------------------------------------------------------------------------------

// The base of every answer. RetCode is a VornError; `Third` is what the login channel itself reported.
struct VornBaseRet : JsonSerializable {
  // The key "ret" fills ThirdCode, not RetCode: {"retCode":0,"ret":5} gives RetCode 0 and
  // ThirdCode 5. MethodNameId stays a plain number here; the conversion casts it to
  // VornMethodNameID to look up the id of the other side.
  KEYED_FIELDS(JsonSerializable, (int32_t, MethodNameId, "methodNameID"), (int32_t, RetCode, "retCode"),
               (Text, RetMsg, "retMsg"), (int32_t, ThirdCode, "ret"), (Text, ThirdMsg, "msg"),
               (Text, ExtraJson, "extraJson"));
};

struct VornLoginRet : VornBaseRet {
  // ChannelId has the key "channelid", while VornAccountRet has ChannelID under "channelID". The
  // conversion ignores the case of names, but each key must stay as the library writes it.
  KEYED_FIELDS(VornBaseRet, (Text, OpenId, "openid"), (Text, Token, "token"), (int64_t, TokenExpire, "token_expire_time"),
               (int32_t, FirstLogin, "first"), (Text, RegChannelDis, "reg_channel_dis"), (Text, UserName, "user_name"),
               (int32_t, Gender, "gender"), (Text, Birthdate, "birthdate"), (Text, PictureUrl, "picture_url"),
               (Text, Pf, "pf"), (Text, PfKey, "pfKey"), (bool, RealNameAuth, "need_name_auth"),
               (int32_t, ChannelId, "channelid"), (Text, Channel, "channel"), (Text, ChannelInfo, "channel_info"),
               (Text, ConfirmCode, "confirm_code"), (int64_t, ConfirmCodeExpireTime, "confirm_code_expire_time"),
               (Text, BindList, "bind_list"));
};

struct VornAccountRet : VornBaseRet {
  // Two expiry fields are easily mixed up: Expiretime is a text under "expire",
  // VerifyCodeExpireTime a number under "expire_time". As the other side holds Expiretime as a
  // number, the general copying passes over it and a Complete overload parses it.
  KEYED_FIELDS(VornBaseRet, (int32_t, ChannelID, "channelID"), (Text, Channel, "channel"), (Text, SeqID, "seq"),
               (Text, Username, "user_name"), (Text, Uid, "uid"), (Text, Token, "token"), (Text, Expiretime, "expire"),
               (int32_t, IsRegister, "is_register"), (int32_t, IsSetPassword, "isset_pwd"),
               (int32_t, IsReceiveEmail, "is_receive_email"), (int32_t, VerifyCodeExpireTime, "expire_time"));
};

struct VornWebViewRet : VornBaseRet {
  KEYED_FIELDS(VornBaseRet, (int32_t, MsgType, "msgType"), (Text, MsgJsonData, "msgJsonData"),
               (float, EmbedProgress, "embedProgress"), (Text, EmbedUrl, "embedUrl"));
};

struct VornToolsRet : VornBaseRet {
  KEYED_FIELDS(VornBaseRet, (Text, Link, "link"));
};

struct VornToolsFreeFlowInfo : JsonSerializable {   // what the carrier does not charge for
  // The spelling of the keys is mixed, "ip_all" beside "ipConnect". A key changed for the sake of
  // uniformity would no longer match the library's JSON.
  KEYED_FIELDS(JsonSerializable, (Text, IPAll, "ip_all"), (Text, IPConnect, "ipConnect"), (int32_t, ISFree, "is_free"),
               (int32_t, CCType, "cc_type"));
};
struct VornToolsFreeFlowRet : VornBaseRet {
  // Optional, so that an answer without the object differs from one full of zeros. The conversion
  // leaves its target alone when this is empty.
  KEYED_FIELDS(VornBaseRet, (std::optional<VornToolsFreeFlowInfo>, FreeFlowInfo, "freeflow_info"));
};

struct VornPersonInfo : JsonSerializable {
  // Also the base of VornLBSPersonInfo, so a field added here is added there as well.
  KEYED_FIELDS(JsonSerializable, (Text, Openid, "openid"), (Text, UserName, "user_name"), (int32_t, Gender, "gender"),
               (Text, PictureUrl, "picture_url"), (Text, Country, "country"), (Text, Province, "province"),
               (Text, City, "city"), (Text, Language, "language"));
};
struct VornFriendRet : VornBaseRet {
  // The list can be missing and not just empty, so test it before walking it. The conversion turns
  // a missing list into an empty one.
  KEYED_FIELDS(VornBaseRet, (ListOf<VornPersonInfo>, FriendInfoList, "lists"));
};

struct VornNoticeTextInfo : JsonSerializable {
  KEYED_FIELDS(JsonSerializable, (Text, NoticeTitle, "notice_title"), (Text, NoticeContent, "notice_content"),
               (Text, NoticeRedirectUrl, "notice_redirect_url"));
};
struct VornNoticePictureInfo : JsonSerializable {
  KEYED_FIELDS(JsonSerializable, (Text, NoticePicUrl, "pic_url"), (Text, NoticePicHashcode, "pic_hash"),
               (Text, NoticePicTitle, "pic_title"), (Text, NoticePicSize, "pic_size"), (int32_t, ScreenDir, "pic_dir"));
};
struct VornNoticeInfo : JsonSerializable {
  // A notice holds at most one text object but a list of pictures, and either can be missing.
  // BeginTime is read from "start_time".
  KEYED_FIELDS(JsonSerializable, (int32_t, NoticeId, "notice_id"), (int32_t, NoticeType, "notice_type"),
               (Text, NoticeGroup, "notice_group"), (int32_t, BeginTime, "start_time"), (int32_t, EndTime, "end_time"),
               (int32_t, UpdateTime, "update_time"), (int32_t, Order, "order"), (int32_t, ContentType, "content_type"),
               (Text, Language, "language"), (std::optional<VornNoticeTextInfo>, TextInfo, "notice_text_obj"),
               (ListOf<VornNoticePictureInfo>, PicUrlList, "notice_pic_list"), (Text, WebUrl, "notice_web_url"),
               (Text, ExtraJson, "extra_data"));
};
struct VornNoticeRet : VornBaseRet {
  // ReqID matches the id that LoadNoticeData returned, which lets a listener with several requests
  // under way tell their answers apart.
  KEYED_FIELDS(VornBaseRet, (ListOf<VornNoticeInfo>, NoticeInfoList, "notice_list"), (Text, ReqID, "reqID"));
};

struct VornPushRet : VornBaseRet {
  KEYED_FIELDS(VornBaseRet, (int32_t, Type, "type"), (Text, Notification, "notification"));
};

struct VornLBSLocationRet : VornBaseRet {
  KEYED_FIELDS(VornBaseRet, (double, Longitude, "longitude"), (double, Latitude, "latitude"));
};
struct VornLBSPersonInfo : VornPersonInfo {
  // IsFriend is a number here, not a bool as IsByHeader is in VornLBSIPInfoRet.
  KEYED_FIELDS(VornPersonInfo, (double, Distance, "distance"), (int32_t, IsFriend, "isFriend"),
               (int64_t, TimeStamp, "timestamp"));
};
struct VornLBSRelationRet : VornBaseRet {
  // IsLost is a text, so "0" is a present value and not false; compare its content. The list's key
  // is "personList", where VornFriendRet has "lists".
  KEYED_FIELDS(VornBaseRet, (Text, IsLost, "is_lost"), (ListOf<VornLBSPersonInfo>, PersonInfoList, "personList"));
};
struct VornLBSIPInfoRet : VornBaseRet {
  KEYED_FIELDS(VornBaseRet, (Text, Country, "country"), (int32_t, CountryCode, "country_no"), (Text, Province, "province"),
               (int32_t, ProvinceCode, "province_no"), (Text, City, "city"), (int32_t, CityCode, "city_no"),
               (int64_t, TimeStamp, "timestamp"), (bool, IsByHeader, "is_query_by_request_header"));
};

struct VornGroupInfo : JsonSerializable {
  // The id comes under "gc" and the name under "group_name", while VornGroupRet reads the same C++
  // names from "groupID" and "groupName".
  KEYED_FIELDS(JsonSerializable, (Text, GroupId, "gc"), (Text, GroupName, "group_name"), (Text, ExtraJson, "extraJson"));
};
struct VornGroupRet : VornBaseRet {
  // GroupInfo is a list despite its singular name, and stands beside the id and name of a single
  // group.
  KEYED_FIELDS(VornBaseRet, (int32_t, Status, "status"), (Text, GroupId, "groupID"), (Text, GroupName, "groupName"),
               (Text, GroupOpenID, "groupOpenID"), (ListOf<VornGroupInfo>, GroupInfo, "group_list"));
};

struct VornPxViewRet : VornBaseRet {
  KEYED_FIELDS(VornBaseRet, (int32_t, ViewId, "viewId"), (Text, PageMessage, "pageMessage"));
};

struct VornExtendRet : VornBaseRet {
  // These are the channel and method name that VornExtend's Invoke takes, so a listener can match
  // an answer to its call.
  KEYED_FIELDS(VornBaseRet, (Text, Channel, "channel"), (Text, ExtendMethodName, "extend_method_name"));
};

// --- requests ---------------------------------------------------------------------------------------------------

struct VornFriendReqInfo : JsonSerializable {   // Type is a FriendReqType
  // Desc is named description on the Wemb side. Matching by name misses it, so two Complete
  // overloads in DataConverter.cpp copy it, one for each direction.
  KEYED_FIELDS(JsonSerializable, (int32_t, Type, "type"), (Text, User, "user"), (Text, Title, "title"), (Text, Desc, "desc"),
               (Text, ImagePath, "imagePath"), (Text, ThumbPath, "thumbPath"), (Text, MediaPath, "mediaPath"),
               (Text, Link, "link"), (Text, ExtraJson, "extraJson"));
};

struct VornLocalNotification : JsonSerializable {
  // ActionType says which text bears the action's parameter: 1 Activity, 2 PackageName, 3 Intent,
  // 4 Url. With ActionType 4 the conversion reads Url and ignores the other three. Date, Hour and
  // Min are texts, not numbers.
  KEYED_FIELDS(JsonSerializable, (int32_t, Type, "type"), (int32_t, ActionType, "actionType"), (int32_t, IconType, "iconType"),
               (int32_t, Lights, "lights"), (int32_t, Ring, "ring"), (int32_t, Vibrate, "vibrate"),
               (int32_t, StyleId, "styleID"), (int64_t, BuilderId, "builderID"), (Text, Content, "content"),
               (Text, CustomContent, "customContent"), (Text, Activity, "activity"),
               (Text, PackageDownloadUrl, "packageDownloadUrl"), (Text, PackageName, "packageName"),
               (Text, IconRes, "iconRes"), (Text, Date, "date"), (Text, Hour, "hour"), (Text, Intent, "intent"),
               (Text, Min, "min"), (Text, Title, "title"), (Text, Url, "url"), (Text, RingRaw, "ringRaw"),
               (Text, SmallIcon, "smallIcon"));
};

struct VornGroupMessage : JsonSerializable {
  // SendGroupMessage takes this as an optional and sends its JSON; an empty optional never reaches
  // the library.
  KEYED_FIELDS(JsonSerializable, (int32_t, Type, "type"), (int32_t, ActionReport, "actionReport"), (Text, Title, "title"),
               (Text, Desc, "desc"), (Text, Link, "link"), (Text, ExtraJson, "extraJson"));
};

}  // namespace Talvo
