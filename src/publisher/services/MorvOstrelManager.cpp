/*
 * Carries a player's session from the account library to the game service and the save game, and
 * back out again. A successful login reaches LoginCallback, which keeps the ticket and calls
 * InitTolla; the service answers through StateChangeCallBack, and OnSignedIn then loads the
 * player's data. Logout leads to FinishLogout, which drops the ticket and detaches the service's
 * handlers. The flags, the current player and the ticket are shared by these steps, so the order
 * in which they are read and reset matters. Timers go on in place of answers that do not come.
 */
#include "publisher/services/MorvOstrelManager.h"

#include <charconv>

#include "core/boot/MainManager.h"
#include "core/device/MorvDebugConsole.h"
#include "platform/animation/Graph.h"
#include "platform/data/Files.h"
#include "platform/system/Clock.h"
#include "publisher/sdk/Vorn.h"
#include "publisher/sdk/VornError.h"
#include "publisher/sdk/VornLogin.h"
#include "publisher/sdk/VornTools.h"
#include "publisher/services/LoginScreen.h"
#include "publisher/services/MorvKEVAPopup.h"
#include "save/SaveGameManager.h"
#include "ui/touch/PollingButton.h"

namespace Talvo {

constexpr float AutoLoginDelay = 1;                            // seconds of real time, like all here
// ReConnect tries at once and then after each pause, so at 0, 3 and 10 seconds. The number of
// pauses also tells StateChangeCallBack when the tries are used up.
constexpr float ReConnectPauses[] = {3, 7};
constexpr float AutoLoginPatience = 8;
constexpr float LoginPatience = 45;   // until the game goes on without it
constexpr float LoginCancelDelay = 1;
constexpr float SwitchPatience = 30;
constexpr float LogoutPatience = 4;
constexpr float ForcedLogoutPatience = 0.1f;

constexpr const char* OtherDevice = "您已在别处设备登录！";

FIELDS(PublisherPages, ZuviContract, OstrelPolicy, ChildrenPolicy, AddictionPolicy, CustomerService, Beian);
FIELDS(MorvOstrelManager, KEVAPopup, m_Pages, m_GameID, m_GameKey, m_TollaUrl, m_ZuviAppID, m_MewloAppID, m_VornGameID);

namespace {

// The player sees `shown` through GetLoginPlatformName, while `name` is what the account library
// uses. A null `succeeds` means that there is nothing to log, so LoginCallback tests it first.
struct LoginChannel {
  ChannelType type;
  const char *name, *shown, *succeeds;
};
constexpr LoginChannel LoginChannels[] = {
    {ChannelType::Mewlo, VornChannel::Mewlo, "Mewlo", "Mewlo login succeeds"},
    {ChannelType::Zuvi, VornChannel::Zuvi, "Zuvi", "Zuvi login succeeds"},
    {ChannelType::Guest, VornChannel::Guest, "游客", "Guest login succeeds"},
    {ChannelType::AppleSign, VornChannel::Apple, "AppleId", "AppleSign login succeeds"},
    {ChannelType::GameCenter, VornChannel::GameCenter, "", nullptr},
};
// The result points into the constant table and stays valid; an unknown name gives null, which
// callers have to test.
const LoginChannel* FindChannel(std::string_view name) {
  for (const LoginChannel& channel : LoginChannels)
    if (channel.name == name) return &channel;
  return nullptr;
}
std::string PlatformConvertToVorn(ChannelType type) {
  for (const LoginChannel& channel : LoginChannels)
    if (channel.type == type) return channel.name;
  MorvDebugConsole::Log("ConverPlatform Unknown ChannelType " + NameOf(type));
  return "";
}

void Log(const std::string& text) { MorvDebugConsole::Log(text); }

// There from a forced logout to the next login.
std::string ForcedLogoutMark() { return Files::PersistentFolder() + "/Logged out"; }

// The service's library may be missing, or lack a function.
template <class Call>
bool Try(Call&& call) {
  // False means that the call threw. What the call itself returns is lost, so a refusal that comes
  // back as a value must be handled inside it, as SignInToTolla does by calling LoginFailed.
  try {
    call();
    return true;
  } catch (const std::exception& e) {
    Log::Error(std::string("game service: ") + e.what());
    return false;
  }
}

}  // namespace

void MorvOstrelManager::BackToMainMenu() {
  SceneObject* boot = World::FindByName("BootFSM");
  Graph* graph = boot ? boot->GetComponent<Graph>() : nullptr;
  if (!graph) return Log::Error("BootFSM is missing. Is this possible?");
  Log("bootFSM.SendEvent - BACK MAIN MENU KEVA");
  graph->SendEvent("BACK MAIN MENU KEVA");
}

// --- life ----------------------------------------------------------------------------------------------------------

void MorvOstrelManager::OnCreate() {
  // A second object returns here before m_IsSession is set. The destructor tests that field, so
  // the end of such an object does not wipe the state the first one works with.
  if (!BecomeInstance()) return;
  m_IsSession = true;
  Log("MorvOstrelManager created");
  // The file carries a forced logout over the end of the program; OnSignedIn clears both the flag
  // and the file.
  Flags.KEVALogoutTriggered = Files::Exists(ForcedLogoutMark());
  Vorn::isDebug = true;
  Try([] { Vorn::Init(); });
  VornLogin::LoginRetEvent.Add<&MorvOstrelManager::LoginCallback>(*this);
  VornLogin::LoginBaseRetEvent.Add<&MorvOstrelManager::WakeupCallback>(*this);
}

void MorvOstrelManager::OnStart() {
  auto login = []() -> Routine {
    co_await RealSeconds(AutoLoginDelay);
    Log("Attempting Automatic Login");
    VornLogin::AutoLogin();
  };
  // The wait begins before the delay in the routine, so of its 8 seconds the library has about 7
  // to answer.
  WaitForAnswer(AutoLoginPatience);
  StartRoutine(*this, login());
}

void MorvOstrelManager::OnDestroy() {
  VornLogin::LoginRetEvent.Remove<&MorvOstrelManager::LoginCallback>(*this);
  VornLogin::LoginBaseRetEvent.Remove<&MorvOstrelManager::WakeupCallback>(*this);
}

MorvOstrelManager::~MorvOstrelManager() {
  if (!m_IsSession) return;
  // This state is not bound to one object, so without the reset a later session would begin with
  // the last one's player and ticket.
  Flags = {};
  canInteractWithLogin = false;
  s_Player = Player::Nobody;
  m_LoginRet.reset();
  m_WasLoginCancelled = false;
  m_Account.clear();
}

// Who comes back from another app without an answer may ask again, and is not sent on without a login: the first time.
// Where that app never leads to one there must be another way in.
void MorvOstrelManager::OnFocus(bool focused) {
  if (!focused) return;
  const bool isLoginAwaited = m_AnswerWait && m_Awaited == VornMethodNameID::VORN_LOGIN_LOGIN;
  // On the first return the 45 seconds of Login stop, and GoOnWithoutLogin no longer comes. On a
  // later return hasComeBack is already true, and the timer runs on.
  if (isLoginAwaited && !std::exchange(Flags.hasComeBack, true)) m_AnswerWait.Stop();
  Flags.loginRequestOngoing = false;
}

// --- the account library -------------------------------------------------------------------------------------------

void MorvOstrelManager::Login(ChannelType channel) {
  MorvOstrelManager* session = Instance();
  if (!session) return;
  Flags.manualLoginTriggered = Flags.loginRequestOngoing = true;
  // A login the player asks for gives SignInToTolla a fresh right to ask the library once more.
  session->m_HasAskedAgain = m_WasLoginCancelled = false;
  // This reads m_Awaited, so it must come before the new login is entered there. Otherwise a login
  // that still runs would not be counted, and its late cancel would end the new one.
  session->GiveUpLogin();
  session->m_Awaited = VornMethodNameID::VORN_LOGIN_LOGIN;
  session->m_AskedSince = Clock::UnscaledTime();
  session->m_AnswerWait.Stop();
  session->m_AnswerWait = session->After(LoginPatience, &MorvOstrelManager::GoOnWithoutLogin);
  Log(std::string(TAG) + "----------------- Login: " + NameOf(channel));
  const std::string name = PlatformConvertToVorn(channel);
  if (channel == ChannelType::Mewlo && !VornTools::IsAppInstalled(AppInstall_Android, ""))
    VornLogin::Login(name, "", "", R"({"QRCode":true})");
  else
    VornLogin::Login(name, "", "", "");
}

// True once a login has been unanswered for more than a second. Unscaled time is used, so a game
// whose time stands still counts too. OnFocus clears loginRequestOngoing, after which this is
// false again.
bool MorvOstrelManager::IsLoginSlow() {
  const MorvOstrelManager* session = Instance();
  const bool isAsked = session && session->m_Awaited == VornMethodNameID::VORN_LOGIN_LOGIN && Flags.loginRequestOngoing;
  return isAsked && Clock::UnscaledTime() - session->m_AskedSince > LoginCancelDelay;
}

// Does nothing once the library has answered, because m_Awaited is empty by then; a sign-in to the
// game service goes on. The library is not told of the cancel. GiveUpLogin counts the login
// instead, so that Counts can drop its answer.
void MorvOstrelManager::CancelLogin() {
  MorvOstrelManager* session = Instance();
  if (!session || session->m_Awaited != VornMethodNameID::VORN_LOGIN_LOGIN) return;
  Log("The player cancels the login");
  session->GiveUpLogin();
  session->m_AnswerWait.Stop();
  Flags.manualLoginTriggered = Flags.loginRequestOngoing = false;
}

bool MorvOstrelManager::MayPlayWithoutLogin() { return !m_WasLoginCancelled && !Flags.KEVALogoutTriggered; }

// If a ticket is already here, ChooseAccount takes its account although the game service has not
// answered yet. Without one the account is empty, and GetVornOpenId gives "0".
void MorvOstrelManager::PlayWithoutLogin() {
  s_Player = Player::WithoutLogin;
  ChooseAccount();
}

void MorvOstrelManager::GiveUpLogin() {
  // The comparison adds 1 or 0: an automatic login that is given up is not counted.
  m_GivenUp += m_Awaited == VornMethodNameID::VORN_LOGIN_LOGIN;
  m_Awaited.reset();
}

// An answer does not say to which login it belongs. While one that was given up may still be answered, a cancel or a
// timeout is taken for its, and so is everything that comes while no other is awaited. The library also signs players
// in unasked, as when a chat app starts the game: that counts while nobody is there.
bool MorvOstrelManager::Counts(VornMethodNameID login, int32_t code) {
  const bool isOver = code == VornError::CANCEL || code == VornError::TIMEOUT || code == VornError::QRCODE_TIMEOUT;
  // Say one login was given up and a second is awaited, so m_GivenUp is 1. A CANCEL is taken for
  // the first: the count falls to 0 and the second stays awaited. A SUCCESS passes on to the next
  // test and counts for the second.
  if (login == VornMethodNameID::VORN_LOGIN_LOGIN && m_GivenUp > 0 && (isOver || login != m_Awaited)) {
    --m_GivenUp;
    return false;
  }
  if (login == m_Awaited) return true;
  // A running wait with no awaited login means that InitTolla is at work. An unasked login
  // accepted now would replace the ticket in the middle of that.
  const bool isSigningIn = m_AnswerWait && !m_Awaited;   // to the game service
  const bool isSomebodyThere = s_Player != Player::Nobody || isSigningIn;
  return code == VornError::SUCCESS && !isSomebodyThere;
}

void MorvOstrelManager::LoginCallback(const VornLoginRet& loginRet) {
  Log(std::string(TAG) + " LoginCallback - manualLoginTriggered: " + std::to_string(Flags.manualLoginTriggered));
  const auto id = static_cast<VornMethodNameID>(loginRet.MethodNameId);
  const bool hasSucceeded = loginRet.RetCode == VornError::SUCCESS;
  const bool isSwitch = id == VornMethodNameID::VORN_LOGIN_SWITCHUSER;
  const bool isLogin = id == VornMethodNameID::VORN_LOGIN_AUTOLOGIN || id == VornMethodNameID::VORN_LOGIN_LOGIN;
  if (isLogin) {
    if (!Counts(id, loginRet.RetCode)) return Log("Nobody waits for this login");
    m_Awaited.reset();
    m_GivenUp = 0;
    m_WasLoginCancelled = loginRet.RetCode == VornError::CANCEL;
  }
  const std::string channel = loginRet.Channel.value_or("");
  if ((isLogin || isSwitch) && hasSucceeded) {
    // This must be worked out before m_LoginRet is replaced below, or the new ticket would be
    // compared with itself. When it is true, the session with the game service simply goes on.
    const bool isSame = isSwitch && mSigningState == SigningState::SignedIn && m_LoginRet && loginRet.OpenId == m_LoginRet->OpenId;
    m_LoginRet = loginRet;
    if (isLogin) GiveNewGame();
    m_SwitchWait.Stop();
    loginPlatform = channel;
    if (const LoginChannel* known = FindChannel(channel); known && known->succeeds) Log(known->succeeds);
    // For another account this turns false until OnSignedIn, so HasCloud refuses uploads in
    // between, and a missing answer ends in LoginFailed.
    if (isSwitch) Flags.loginSuccedded = isSame;
    if (!isSame) InitTolla();
  } else if (isSwitch && m_LoginRet) {
    // A switch that fails while a ticket is held does not count as a failed login: the player goes
    // back to the account from before.
    KeepAccount();
  } else {
    Log("Login failed");
    LoginFailed();
  }
  Log("OnLoginRetEvent: " + std::to_string(loginRet.MethodNameId) + " RetCode: " + std::to_string(loginRet.RetCode) +
      " Channel: " + channel + " ChannelID: " + std::to_string(loginRet.ChannelId));
}

// What was begun without an account while its player was signing in is theirs, even if the program ends first.
void MorvOstrelManager::GiveNewGame() {
  SaveGameManager* saves = MainManager::SaveGameManager();
  // m_Account still has its old value here, as ChooseAccount moves it to the new ticket after the
  // service has signed in. An empty one therefore means that the game was begun without an
  // account.
  const bool hasNoAccount = s_Player == Player::WithoutLogin && m_Account.empty();
  if (saves && hasNoAccount) saves->GiveNewGameTo(m_LoginRet->OpenId.value_or(""));
}

void MorvOstrelManager::WakeupCallback(const VornBaseRet& baseRet) {
  switch (static_cast<VornMethodNameID>(baseRet.MethodNameId)) {
    case VornMethodNameID::VORN_LOGIN_LOGOUT:
      if (std::exchange(m_HasGoneOnWithoutLogout, false)) break;   // the next player may have signed in
      // A logout that neither the player nor a forced logout began is taken for a login elsewhere.
      // The flags are read before FinishLogout resets them.
      if (!Flags.manualLogoutTriggered && !Flags.KEVALogoutTriggered) Tell(OtherDevice);
      FinishLogout();
      break;
    case VornMethodNameID::VORN_LOGIN_WAKEUP:
      HandleDiffAccount(baseRet);
      break;
    default:
      break;
  }
  Log("WakeupCallback baseRet.MethodNameId: " + std::to_string(baseRet.MethodNameId) + " RetCode: " + std::to_string(baseRet.RetCode));
}

// Another app woke the game, perhaps with another account than it has.
void MorvOstrelManager::HandleDiffAccount(const VornBaseRet& baseRet) {
  Log("HandleDiffAccount baseRet.RetCode：" + std::to_string(baseRet.RetCode));
  // Two codes have an effect: LOGIN_NEED_LOGIN ends the session, and LOGIN_NEED_SELECT_ACCOUNT
  // asks the player. The others, and codes not listed, leave everything as it is.
  switch (baseRet.RetCode) {
    case VornError::SUCCESS: return Log("异账号:   使用原有票据登录，游戏无需处理");
    case VornError::LOGIN_URL_USER_LOGIN: return Log("异账号:   先什么都不处理，走之前登录流程");
    case VornError::LOGIN_NEED_LOGIN:
      Log("票据均无效，进入登录页面");
      return FinishLogout();
    case VornError::LOGIN_NEED_SELECT_ACCOUNT:
      Log("========HandleDiffAccount LOGIN_NEED_SELECT_ACCOUNT");
      return SwitchUserShowPop();
    case VornError::LOGIN_ACCOUNT_REFRESH: return Log("异账号:   刷新登录票据,游戏无需处理");
  }
}

void MorvOstrelManager::SwitchUserShowPop() {
  Log("SwitchUserShowPop ");
  if (KEVAPopup) KEVAPopup->ShowMessagePanel("警告", "登录账号和游戏账号不一致，是否切换账号？", MorvKEVAPopup::MessageType::SWITCH_USER);
}

void MorvOstrelManager::Logout(bool fromLogoutButton) {
  Log(std::string(TAG) + " Logout - fromLogoutButton: " + std::to_string(fromLogoutButton));
  s_Player = Player::Nobody;
  if (MorvOstrelManager* session = Instance()) {   // without one no login screen comes that would take the flags back
    if (!fromLogoutButton) {
      Flags.KEVALogoutTriggered = true;
      if (Files::CreateFolders(Files::PersistentFolder())) Files::Write(ForcedLogoutMark(), "");
      Flags.loginRequestOngoing = Flags.loginSuccedded = false;
    }
    Flags.manualLogoutTriggered = fromLogoutButton;
    // With m_HasAskedToSignIn still set, StateChangeCallBack would ignore the SignedOut state that
    // follows from this logout.
    session->m_HasAskedToSignIn = session->m_HasGoneOnWithoutLogout = false;
    session->m_LogoutWait.Stop();
    // The timer starts before the library is asked. If the answer came within that call and the
    // timer began afterwards, the logout would be finished twice.
    session->m_LogoutWait = session->After(fromLogoutButton ? LogoutPatience : ForcedLogoutPatience, &MorvOstrelManager::GoOnWithoutLogout);
  }
  VornLogin::Logout("", "", false);
  Try([] { TollaClient::SignOut(); });
}

void MorvOstrelManager::GoOnWithoutLogout() {
  // FinishLogout runs here already, so WakeupCallback has to swallow the late answer. The flag is
  // used up by one answer, and the next Logout clears it too.
  m_HasGoneOnWithoutLogout = true;
  FinishLogout();
}

void MorvOstrelManager::FinishLogout() {
  m_LogoutWait.Stop();
  s_Player = Player::Nobody;
  GiveUpLogin();
  // Through the base type just the LoginFlags part is reset; whatever else Flags holds keeps its
  // value.
  static_cast<LoginFlags&>(Flags) = {};
  m_LoginRet.reset();
  // The game service must not go on, or connect again, with the login that has ended.
  const bool isSigningIn = std::exchange(m_HasAskedToSignIn, false);
  // The signing state has to be read before TollaCleanup, which sets it to SignedOut.
  if (isSigningIn || mSigningState == SigningState::SignedIn) Try([] { TollaClient::SignOut(); });
  TollaCleanup();
  StopReConnect();
}

void MorvOstrelManager::SwitchUser(bool toLaunchUser) {
  MorvOstrelManager* session = Instance();
  if (toLaunchUser && session) {
    Try([] { TollaClient::SignOut(); });
    // Because of this state, LoginCallback does not take even the same account for unchanged and
    // signs in again. KeepAccount needs it as well, to sign the old account back in when no answer
    // comes within 30 seconds.
    session->mSigningState = SigningState::SignedOut;
    session->m_SwitchWait.Stop();
    session->m_SwitchWait = session->After(SwitchPatience, &MorvOstrelManager::KeepAccount);
    Flags.IsSwitchUsering = true;
  }
  VornLogin::SwitchUser(toLaunchUser);
}

void MorvOstrelManager::KeepAccount() {
  m_SwitchWait.Stop();
  // Going back to the old account does not by itself lead to the main menu. LoadAndUpdateData can
  // still set the flag again when ChooseAccount returns true.
  Flags.IsSwitchUsering = false;
  if (m_LoginRet && mSigningState != SigningState::SignedIn) InitTolla();
}

// --- the end of a login --------------------------------------------------------------------------------------------

void MorvOstrelManager::LoginFailed() {
  m_AnswerWait.Stop();
  Flags.loginRequestOngoing = Flags.loginSuccedded = false;
  // The player hears of a failure if they asked for the login themselves, and hears of it once,
  // since the exchange clears the flag. An automatic login fails silently.
  if (std::exchange(Flags.manualLoginTriggered, false)) ManualLoginFinished(false);
}

void MorvOstrelManager::ManualLoginFinished(bool succeded) {
  Log("ManualLoginFinished succeded：" + std::to_string(succeded));
  SceneObject* object = World::FindByTag("LoginPopup");
  auto* popup = object ? object->GetComponent<MorvOstrelPopup>() : nullptr;
  if (!popup) return;
  PollingButton::waitingForExclusive = nullptr;
  popup->ShowPopup(succeded ? MorvOstrelPopup::PopupType::SUCCESS : MorvOstrelPopup::PopupType::FAILURE);
}

RoutineHandle MorvOstrelManager::After(float seconds, void (MorvOstrelManager::*call)()) {
  // The lambda captures nothing and gets its values as parameters, which the routine keeps as its
  // own copies. Captures would live in the lambda object, and that is gone when After returns,
  // long before the wait ends.
  auto wait = [](MorvOstrelManager& session, float limit, void (MorvOstrelManager::*goOn)()) -> Routine {
    co_await RealSeconds(limit);
    Log("The publisher did not answer in time");
    (session.*goOn)();
  };
  return StartRoutine(*this, wait(*this, seconds, call));
}

void MorvOstrelManager::WaitForAnswer(float seconds) {
  // One wait serves the automatic login, the sign-in and the load in turn; a new step stops the
  // old limit, so that it cannot fire in the middle of the next.
  m_AnswerWait.Stop();
  m_AnswerWait = After(seconds, &MorvOstrelManager::GoOnWithoutAnswer);
}

void MorvOstrelManager::GoOnWithoutAnswer() {
  // A copy that still arrives is now dropped by OnLoadRemoteData, and LoadRemoteData may ask
  // again.
  m_IsSendLoadData = false;
  if (!Flags.loginSuccedded) return LoginFailed();
  if (std::exchange(Flags.manualLoginTriggered, false)) ManualLoginFinished(true);   // only the cloud copy is missing
}

void MorvOstrelManager::GoOnWithoutLogin() {
  if (!MayPlayWithoutLogin()) return;   // then it takes as long as it takes
  // Unlike in CancelLogin, m_Awaited stays set, so a login that succeeds later still counts. If
  // the player has begun a game by then, StateChangeCallBack holds it back as a late login.
  Flags.manualLoginTriggered = Flags.loginRequestOngoing = false;
  MorvOstrelPopup::LeaveLoginScreen();
}

std::string MorvOstrelManager::GetLoginPlatformName() {
  MorvOstrelManager* session = Instance();
  const LoginChannel* channel = session ? FindChannel(session->loginPlatform) : nullptr;
  return channel ? channel->shown : "";
}

void MorvOstrelManager::OpenPage(std::string PublisherPages::*page) {
  if (MorvOstrelManager* session = Instance()) OpenPage(session->m_Pages.*page);
}
void MorvOstrelManager::OpenPage(const std::string& url) {
  // The address may come from outside, and could name anything that the device opens.
  if (!url.starts_with("https://") && !url.starts_with("http://")) return Tell("暂时无法打开此页面。");
  VornWebView::OpenUrl(url, VornWebViewOrientation::Auto, false, true, "", false);
}

// --- the game service ----------------------------------------------------------------------------------------------

void MorvOstrelManager::InitTolla() {
  Log(std::string(TAG) + " InitTolla -  ");
  // This replaces the longer wait that Login started; LoadRemoteData starts it anew for the cloud
  // copy.
  WaitForAnswer(ServicePatience);
  if (!Try([this] { SignInToTolla(); })) LoginFailed();
}

void MorvOstrelManager::SignInToTolla() {
  InitializeInfo info;
  // No exception comes from bad text: "12ab" gives 12, and text that does not start with a number
  // leaves GameID at its initial value.
  std::from_chars(m_GameID.data(), m_GameID.data() + m_GameID.size(), info.GameID);
  info.GameKey = m_GameKey;
  info.TollaUrl = m_TollaUrl;
  info.ZuviAppID = m_ZuviAppID;
  info.MewloAppID = m_MewloAppID;
  info.VornGameID = m_VornGameID;
  if (!TollaClient::Initialize(info)) {
    Log("Init Tolla error!");
    return LoginFailed();
  }
  TollaCleanup();   // each handler once, however many logins there were; and no upload of one account for the next
  ExtendService::KevaInstructionEvent.Add<&MorvOstrelManager::OnKevaInstruction>(*this);
  TollaClient::StateChangeEvent.Add<&MorvOstrelManager::StateChangeCallBack>(*this);
  ProfileService::FlushRemoteDataEvent.Add<&MorvOstrelManager::OnFlushRemoteData>(*this);
  ProfileService::LoadRemoteDataEvent.Add<&MorvOstrelManager::OnLoadRemoteData>(*this);
  Log("Tolla InitTolla Start");

  const std::optional<VornLoginRet> login = VornLogin::GetLoginRet();
  if (!login) return LoginFailed();
  if (login->RetCode != VornError::SUCCESS) {
    // One repeat is allowed. Without the limit, a ticket that stays invalid would send the game
    // round from Login to LoginCallback to InitTolla and back to here.
    if (std::exchange(m_HasAskedAgain, true)) return LoginFailed();
    VornLog::Log("need login");
    // Without this, Counts would not recognise the answer to the login asked for below as an
    // awaited one.
    m_Awaited = VornMethodNameID::VORN_LOGIN_LOGIN;
    return VornLogin::Login(login->Channel, "", "", "");
  }
  // LoginCallback has set this already, but TollaCleanup above cleared it.
  loginPlatform = login->Channel.value_or("");
  TollaClient::SignInEvent.Add<&MorvOstrelManager::OnTollaSignIn>(*this);
  // Set before the call, so that a SignedOut of the previous login is ignored even if it arrives
  // while SignIn runs. An empty m_LoginRet makes value() throw, which InitTolla turns into a
  // failed login.
  m_HasAskedToSignIn = true;
  if (!TollaClient::SignIn(ChannelType::WESK, "", m_LoginRet.value())) return LoginFailed();
  Log("Tolla SignIn : WESK");
}

void MorvOstrelManager::TollaCleanup() {
  Log("TollaCleanup");
  mSigningState = SigningState::SignedOut;
  m_HasLateLogin = false;
  loginPlatform.clear();
  ExtendService::KevaInstructionEvent.Remove<&MorvOstrelManager::OnKevaInstruction>(*this);
  TollaClient::StateChangeEvent.Remove<&MorvOstrelManager::StateChangeCallBack>(*this);
  TollaClient::SignInEvent.Remove<&MorvOstrelManager::OnTollaSignIn>(*this);
  ProfileService::FlushRemoteDataEvent.Remove<&MorvOstrelManager::OnFlushRemoteData>(*this);
  ProfileService::LoadRemoteDataEvent.Remove<&MorvOstrelManager::OnLoadRemoteData>(*this);
  m_IsSendLoadData = false;   // the answers are not heard any more
  // With the handlers gone, no answer can lead to EndCloudStep any more, and whoever waits for
  // this flag would wait on.
  if (SaveGameManager* saves = MainManager::SaveGameManager()) saves->saveToCloudEnded = true;
}

// Logs the result and detaches itself; what follows from the sign-in is decided in
// StateChangeCallBack.
void MorvOstrelManager::OnTollaSignIn(const TollaResult& result) {
  Log(result.IsSuccess() ? "Tolla SignIn Success" : "Tolla SignIn Error: " + ToString(result.ErrorCode));
  TollaClient::SignInEvent.Remove<&MorvOstrelManager::OnTollaSignIn>(*this);
}

void MorvOstrelManager::StateChangeCallBack(SigningState state, const TollaResult& result) {
  Log("ATTENTION: StateChangeCallBack Start state:" + NameOf(state));
  if (state == SigningState::SignedOut && m_HasAskedToSignIn) return;   // of the login before
  // Any state that gets this far, SigningIn included, belongs to the new sign-in, so a SignedOut
  // after it is a real one.
  m_HasAskedToSignIn = false;
  switch (state) {
    case SigningState::SignedOut:
      TollaCleanup();
      return StopReConnect();
    case SigningState::SigningIn:
      return;
    case SigningState::SignedIn:
      // Someone who is already playing without a login is not moved to another save game.
      // mSigningState stays SignedOut, so HasCloud is false until AcceptLateLogin. A switch is
      // excepted, because there the player asked for the change.
      m_HasLateLogin = s_Player == Player::WithoutLogin && !Flags.IsSwitchUsering && result.IsSuccess();
      if (m_HasLateLogin) m_AnswerWait.Stop();   // it ends no game
      else OnSignedIn(result);
      return StopReConnect();
    case SigningState::NetworkException:
      Log("StateChangeCallBack state is : " + NameOf(state) + " error code :" + ToString(result.ErrorCode));
      Log("NetworkException retryConnectIndex is : " + std::to_string(retryConnectIndex));
      if (retryConnectIndex == 0) {
        m_ReConnect = StartRoutine(*this, ReConnect());
      } else if (retryConnectIndex > static_cast<int>(std::size(ReConnectPauses))) {
        LoginFailed();
        TollaCleanup();
      }
      return;
    case SigningState::Error:
      if (result.ExtCode2 == 1 || result.ExtCode2 == 2) KEVA_ShowPopupAndForceLogout(NoticeTitle, OtherDevice);
      return;
  }
}

void MorvOstrelManager::AcceptLateLogin() {
  MorvOstrelManager* session = Instance();
  // The mark is set for successful sign-ins alone, so the result was not kept; OnSignedIn gets a
  // default one in its place. The exchange lets a late login be accepted once.
  if (session && std::exchange(session->m_HasLateLogin, false)) session->OnSignedIn({});
}

void MorvOstrelManager::OnSignedIn(const TollaResult& result) {
  Log("ATTENTION: StateChangeCallBack state SignedIn");
  if (!result.IsSuccess()) {
    Log("StateChangeCallBack Error");
    return LoginFailed();
  }
  Log("StateChangeCallBack Success");
  // This and loginSuccedded must both be set before LoadAndUpdateData. HasCloud tests the two, and
  // without them OnLoadRemoteData would drop the copy.
  mSigningState = SigningState::SignedIn;
  s_Player = Player::SignedIn;
  Flags.loginRequestOngoing = Flags.KEVALogoutTriggered = false;
  Files::Remove(ForcedLogoutMark());
  Flags.loginSuccedded = true;
  LoadAndUpdateData();
  // After a manual login the screen stays until ManualLoginFinished has shown the result, which
  // happens when the cloud copy has come or its wait is over.
  if (!Flags.manualLoginTriggered) MorvOstrelPopup::LeaveLoginScreen();   // it opened before the answer came
  // Tested after LoadAndUpdateData, which sets the flag too when ChooseAccount returns true.
  if (std::exchange(Flags.IsSwitchUsering, false)) BackToMainMenu();
}

Routine MorvOstrelManager::ReConnect() {
  const auto signIn = [this] {
    // Counted before the call: a NetworkException that arrives during SignIn would otherwise still
    // find 0 and start a second routine.
    ++retryConnectIndex;
    Try([] { TollaClient::SignIn(ChannelType::WESK, "", m_LoginRet.value()); });
  };
  signIn();
  for (float pause : ReConnectPauses) {
    co_await RealSeconds(pause);
    signIn();
  }
}

void MorvOstrelManager::StopReConnect() {
  if (retryConnectIndex <= 0) return;
  // A lost connection that came back to a valid login holds type 1 notices off for a while; after
  // a failed one there is no such pause.
  if (Flags.loginSuccedded) {
    m_Keva1Wait.Stop();
    m_Keva1Wait = StartRoutine(*this, WaitCanShowKeva1());
  }
  m_ReConnect.Stop();
  // Back at 0, the next NetworkException starts a new series of tries.
  retryConnectIndex = 0;
}

}  // namespace Talvo
