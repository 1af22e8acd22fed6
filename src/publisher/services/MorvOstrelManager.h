#pragma once
// The player's session with the publisher: it starts the account library, signs in by itself or from the login screen, then
// signs in to the game service, and brings the save game and its cloud copy together. Without it, and whenever the publisher
// does not answer, the game is played on this device alone.
//
//   start -> AutoLogin -> LoginCallback -> InitTolla -> SignedIn -> cloud copy -> ManualLoginFinished
//
// Counts says which answer does: that to the last login that was asked for (m_Awaited), however late it comes, or one
// that nobody asked for while nobody is there. The main menu opens the login screen while nobody plays (IsLoginNeeded),
// and takes over a login that came late (AcceptLateLogin).
//
// One object has it, kept across scenes. What screens and buttons ask is static, for there may be no session.

#include "core/SingleInstance.h"
#include "platform/scene/Routine.h"
#include "publisher/sdk/VornMethodNameID.h"
#include "publisher/sdk/VornTools.h"
#include "publisher/services/TollaClient.h"

namespace Talvo {

class MorvKEVAPopup;

struct PublisherPages {   // addresses; an empty one opens nothing
  std::string ZuviContract, OstrelPolicy, ChildrenPolicy, AddictionPolicy, CustomerService, Beian;
  RECORD(PublisherPages);
};

struct LoginScreenFlags {               // until the login screen is left
  bool policyAccepted = false;          // its box is ticked
  bool manualLogoutTriggered = false;   // it opened for a logout: from the button,
  bool KEVALogoutTriggered = false;     // or a forced one: nobody plays without a login, in a later run neither
  bool hasComeBack = false;             // from another app, without an answer
};
struct LoginFlags {                     // from the login to the logout
  bool manualLoginTriggered = false;    // from a button, whose player waits for the result
  bool loginRequestOngoing = false;
  bool loginSuccedded = false;          // signed in to the game service
  bool IsSwitchUsering = false;         // the next login is another account's
};

class MorvOstrelManager : public Component, public SingleInstance<MorvOstrelManager> {
  COMPONENT(MorvOstrelManager, Component);

 public:
  static constexpr const char* TAG = "MorvOstrelManager";
  static constexpr const char* AppInstall_Android = VornApp::Mewlo;

  // --- what screens ask --------------------------------------------------------------------------------------------

  static inline struct : LoginScreenFlags, LoginFlags {} Flags;
  static inline bool canInteractWithLogin = false;       // the login screen is open and nothing lies over it

  bool IsSigningIn() const { return m_AnswerWait && !Flags.loginSuccedded; }
  static void Login(ChannelType channel);                // from a button of the login screen
  static bool IsLoginSlow();                             // the player may cancel it, or take the time: to scan a code, say
  static void CancelLogin();
  static bool MayPlayWithoutLogin();                     // who could not be signed in
  static void PlayWithoutLogin();
  static bool IsLoginNeeded() { return Instance() && s_Player == Player::Nobody; }   // until then no game begins
  static void AcceptLateLogin();                         // that of who plays without it; no game is under way
  static void Logout(bool fromLogoutButton);
  static std::string GetVornOpenId();                    // of who plays; "0" without an account
  static std::string GetLoginPlatformName();             // as players know it
  static void SwitchUser(bool toLaunchUser);             // the answer to which account is meant
  static void OpenPage(const std::string& url);          // in the library's web view
  static void OpenPage(std::string PublisherPages::*page);
  static void BackToMainMenu();

  // --- the cloud copy ----------------------------------------------------------------------------------------------

  static bool ChooseAccount();                                 // whose game the menu offers. True when another's is under way
  static void UpdateRemoteData();                              // ends with SaveGameManager::saveToCloudEnded
  static void SaveDataToRemote(const std::string& saveData);   // only what has been merged with the copy; ends so too
  static void DeleteRemoteData();                              // now or at the next login; then the player is logged out

  // --- notices -----------------------------------------------------------------------------------------------------

  static constexpr const char* NoticeTitle = "提示";
  static void Tell(const std::string& msg);              // something that the player must know
  void KEVA_ShowPopup(const std::string& title, const std::string& msg);
  void KEVA_ShowPopupAndForceLogout(const std::string& title, const std::string& msg);
  void KEVA_ShowUrl(const std::string& url);

  ~MorvOstrelManager() override;
  void OnCreate() override;
  void OnStart() override;
  void OnDestroy() override;
  void OnFocus(bool focused) override;

 private:
  static constexpr float ServicePatience = 15;           // seconds of real time

  bool Counts(VornMethodNameID login, int32_t code);
  void GiveUpLogin();
  void LoginCallback(const VornLoginRet& loginRet);
  void GiveNewGame();
  void WakeupCallback(const VornBaseRet& baseRet);
  void HandleDiffAccount(const VornBaseRet& baseRet);
  void SwitchUserShowPop();
  void KeepAccount();                                    // the other one was not signed in
  void FinishLogout();
  void GoOnWithoutLogout();
  void InitTolla();
  void SignInToTolla();
  void TollaCleanup();
  void StateChangeCallBack(SigningState state, const TollaResult& result);
  void OnSignedIn(const TollaResult& result);
  void OnTollaSignIn(const TollaResult& result);
  Routine ReConnect();
  void StopReConnect();
  void LoginFailed();
  void ManualLoginFinished(bool succeded);
  void WaitForAnswer(float seconds);                     // to a login or a download; by then it has failed
  void GoOnWithoutAnswer();
  void GoOnWithoutLogin();
  RoutineHandle After(float seconds, void (MorvOstrelManager::*call)());   // of real time, unless it is stopped

  void LoadAndUpdateData();
  void LoadRemoteData();
  void OnLoadRemoteData(const LoadDataResponseInfo& buffer);
  void OnFlushRemoteData(const FlushDataResponseInfo& info);
  void ApplyRemoteData(const std::string& data);
  bool HasCloud() const;
  static void EndCloudStep();
  void FinishDeletion(bool succeded);

  void OnKevaInstruction(const KevaResponse& response);
  void ExecuteKevaInstruction(const KevaInstruction& instruction, const std::string& traceId);
  void OnReportExcute(const ReportResponse& response);
  Routine WaitCanShowKeva1();

  // --- settings ----
  Ref<MorvKEVAPopup> KEVAPopup;
  PublisherPages m_Pages;
  std::string m_GameID, m_GameKey, m_TollaUrl, m_ZuviAppID, m_MewloAppID, m_VornGameID;

  // --- the login ----
  bool m_IsSession = false;                              // not one that came later and ends at once
  enum class Player { Nobody, WithoutLogin, SignedIn };
  static inline Player s_Player = Player::Nobody;        // until a logout; a lost connection ends nothing
  static inline std::optional<VornLoginRet> m_LoginRet;  // the last successful one; none after a logout
  static inline bool m_WasLoginCancelled = false;        // the last one, by the player in the other app
  std::optional<VornMethodNameID> m_Awaited{VornMethodNameID::VORN_LOGIN_AUTOLOGIN};   // whose answer counts
  int m_GivenUp = 0;                                     // earlier ones, whose answers may still come
  float m_AskedSince = 0;                                // real time
  bool m_HasLateLogin = false;                           // signed in, and the player plays on without it
  SigningState mSigningState = SigningState::SignedOut;
  std::string loginPlatform;                             // the channel of the last successful login
  bool m_HasAskedAgain = false;                          // for a login that the library did not have after all
  bool m_HasAskedToSignIn = false;                       // and the game service has not begun to
  bool m_HasGoneOnWithoutLogout = false;                 // its answer may still come
  int retryConnectIndex = 0;                             // the attempt to connect again that is under way
  RoutineHandle m_ReConnect, m_AnswerWait, m_LogoutWait, m_SwitchWait;

  // --- the cloud copy ----
  static inline std::string m_Account;                   // who plays
  bool m_IsSendLoadData = false;                         // a download is under way
  int64_t m_LoadRemoteAsyncId = 0, m_FlushRemoteAsyncId = 0;
  std::string m_IOSDataBuffer;                           // the other platform's part, sent back with every upload
  bool m_IsDeleting = false, m_SendsDeletion = false;
  RoutineHandle m_DeletionWait;

  // --- notices ----
  int pendingReportExecute = 0;
  bool isUnShowKeva1 = false;                            // for a moment after a lost connection
  RoutineHandle m_Keva1Wait;
};

}  // namespace Talvo
