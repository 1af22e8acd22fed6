#pragma once

#include "publisher/sdk/VornLogin.h"

namespace Talvo {

// What the account library answers about a player.
inline VornLoginRet LoginOf(const std::string& player, int32_t method, int32_t code = 0) {
  VornLoginRet ret;
  ret.MethodNameId = method;
  ret.RetCode = code;
  ret.OpenId = ret.Token = ret.Pf = ret.PfKey = player;
  ret.TokenExpire = 1;
  ret.Channel = "Zuvi";
  ret.ChannelInfo = "{}";
  return ret;
}

}  // namespace Talvo
