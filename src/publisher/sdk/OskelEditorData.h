#pragma once
// Plays the account library while the game is being made: logins and logouts answer with prepared text files.

#include "publisher/sdk/VornMethodNameID.h"
#include "publisher/sdk/VornRecords.h"

namespace Talvo {

namespace OskelEditorData {

inline constexpr const char* AndroidConfigPath = "Plugins/Android/assets/VornConfig.ini";
inline constexpr const char* iOSConfigPath = "Plugins/iOS/DrevikSDK/VornCore/VornAppSetting.bundle/VornConfig.ini";
inline std::string g_ProjectFolder = ".";   // holds Assets
inline std::string g_MockToken = "LOCALSIMULATION_00000000000000000000000000000000";   // of every simulated login

std::string GetData(const std::string& filePath);   // makes a missing file, empty
std::string GetLoginData(VornMethodNameID methodId, const std::string& channel, const std::string& subChannel);
std::string GetLogoutData();
void WriteLoginData(const std::string& data);
std::string GetConfig(const std::string& key);

}  // namespace OskelEditorData

namespace VornLogin {
void OskelEditorLogin(VornMethodNameID methodId, const std::string& channel, const std::string& subChannel);
void OskelEditorConnect(VornMethodNameID methodId, const std::string& channel, const std::string& subChannel);
void OskelEditorLogout();
}  // namespace VornLogin

}  // namespace Talvo
