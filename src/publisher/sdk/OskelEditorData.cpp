#include "publisher/sdk/OskelEditorData.h"

#include <sstream>

#include "platform/data/Files.h"
#include "platform/data/Words.h"
#include "platform/system/Log.h"
#include "publisher/sdk/VornLog.h"
#include "publisher/sdk/VornMessageCenter.h"

namespace Talvo {
namespace OskelEditorData {
namespace {

std::string DataFilePath() {
  const bool isPackage = Files::Exists(g_ProjectFolder + "/Assets/DrevikSDK/Scripts/VornCore/Vorn");
  return g_ProjectFolder + (isPackage ? "/Assets/DrevikSDK/Scripts/VornCore/Vorn/OskelEditor/Data/" : "/Assets/Vorn/Scripts/OskelEditor/Data/");
}

}  // namespace

std::string GetData(const std::string& filePath) {
  if (auto text = Files::ReadText(filePath)) return *text;
  VornLog::Log("File Not Exist, " + filePath);
  Files::CreateFolders(filePath.substr(0, filePath.rfind('/')));
  Files::Write(filePath, std::string_view());
  return "";
}

void WriteLoginData(const std::string& data) {
  if (!Files::Write(DataFilePath() + "LoginData.txt", data)) VornLog::Log("LoginData.txt cannot be written");
}

std::string GetLoginData(VornMethodNameID methodId, const std::string& channel, const std::string& subChannel) {
  const std::string name = channel + subChannel;
  if (name.find_first_of("/\\") != std::string::npos) throw std::invalid_argument("a channel is no path");
  std::string text = GetData(DataFilePath() + name + "LoginData.txt");
  if (text.empty()) return text;
  if (!channel.empty()) WriteLoginData(text);
  try {
    auto ret = ReadRecord<VornLoginRet>(text);
    ret.MethodNameId = static_cast<int32_t>(methodId);
    ret.Token = g_MockToken;
    return ToString(ret);
  } catch (const std::exception& e) {
    VornLog::Log("Wrong VornLoginRet data " + text);
    VornLog::Log(StackText(e));
    return text;
  }
}

std::string GetLogoutData() { return GetData(DataFilePath() + "LogoutData.txt"); }

std::string GetConfig(const std::string& key) {
  const auto text = Files::ReadText(g_ProjectFolder + "/Assets/" + AndroidConfigPath);
  if (!text) Log::Error(std::string("There is no VornConfig.ini in Android SDK, path = ") + AndroidConfigPath);
  std::istringstream lines(text.value_or(""));
  for (std::string line; std::getline(lines, line);) {
    const std::size_t sign = line.find('=');
    if (sign == std::string::npos || Trim(line.substr(0, sign)) != key) continue;
    line.erase(0, sign + 1);
    return std::string(Trim(line.substr(0, line.find('='))));
  }
  return "";
}

}  // namespace OskelEditorData

void VornLogin::OskelEditorLogin(VornMethodNameID methodId, const std::string& channel, const std::string& subChannel) {
  const std::string data = OskelEditorData::GetLoginData(methodId, channel, subChannel);
  if (data.empty()) return VornLog::Log("Simulator data is empty. channel=" + channel);
  VornMessageCenter::OnVornRet(static_cast<int32_t>(methodId), data);
}
void VornLogin::OskelEditorConnect(VornMethodNameID methodId, const std::string& channel, const std::string& subChannel) {
  OskelEditorLogin(methodId, channel, subChannel);
}
void VornLogin::OskelEditorLogout() {
  const std::string data = OskelEditorData::GetLogoutData();
  if (data.empty()) return VornLog::Log("Simulator Logout data is empty.");
  VornMessageCenter::OnVornRet(static_cast<int32_t>(VornMethodNameID::VORN_LOGIN_LOGOUT), data);
}

}  // namespace Talvo
