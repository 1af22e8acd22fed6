// The way from a login to the cloud copy, with the stand-ins of the publisher's two libraries.

#include <gmock/gmock.h>
#include <sys/mman.h>
#include <sys/wait.h>

#include <atomic>
#include <csignal>
#include <cstring>

#include "platform/math/Random.h"
#include "publisher/LoginAnswer.h"
#include "publisher/sdk/LocalAccount.h"
#include "publisher/sdk/Vorn.h"
#include "publisher/sdk/VornError.h"
#include "publisher/sdk/VornMessageCenter.h"
#include "publisher/sdk/VornOperation.h"
#include "publisher/services/LocalGameService.h"
#include "publisher/services/MorvKEVAPopup.h"
#include "publisher/services/MorvOstrelManager.h"
#include "save/SaveGameFixture.h"

namespace Talvo {
namespace {

// The progress of a game: who plays, and how far they came.
class Progress : public Component, public ISaveGameListener {
  COMPONENT(Progress, Component);

 public:
  std::string player;
  int value = 0;

  // Without a save manager the component still works, but nothing it holds is saved or loaded.
  void OnCreate() override {
    if (auto* saves = MainManager::SaveGameManager()) saves->RegisterSaveGameListener(SectionType::Progress, *this, false);
  }
  void SerializeSection(SectionType, Json& section) override {
    section.Set("Player", player);
    section.Set("Value", value);
  }
  void DeserializeSection(SectionType, Json& section) override {
    player = section.AsString("Player");
    value = section.AsInt("Value");
  }
  // The value 0 stands for no game, so tests save from 1 upwards and read 0 as nothing found.
  void ResetSection(SectionType) override { player.clear(), value = 0; }
};
FIELDS(Progress);

// Tests with both libraries replaced, where the test itself plays the account library: it decides
// when an answer to a login comes, what it says, or that none comes. The files in Folder and the
// cloud copies outlast Begin(), so a test can start the program again and see what was kept.
class Session : public SaveGameFixture {
 protected:
  void SetUp() override {
    LocalAccount::StandIn();
    LocalGameService::StandIn();
    // The replacements are plain function pointers, which a lambda converts to only if it captures
    // nothing. That is why the player is read from a static.
    VornLibrary.Provide("getLoginRetAdapter", +[] { return strdup(ToString(LoginOf(s_Player, 112)).c_str()); });
    // These two do nothing, so a login stays open until the test calls Answer().
    VornLibrary.Provide("autoLoginAdapter", +[] {});
    VornLibrary.Provide("loginAdapter", +[](const char*, const char*, const char*, const char*) {});
    SaveGameFixture::SetUp();
    Begin();
  }
  void TearDown() override {
    // The base goes first, while the libraries are still provided, so that whatever ends with it
    // can still call them.
    SaveGameFixture::TearDown();
    VornLibrary.Withdraw();
    TollaLibrary.Withdraw();
  }

  // Starts the program, or starts it again in the middle of a test. The objects are new, so
  // m_Progress must be set anew; s_Player keeps its name.
  void Begin() {
    Vorn::initialized = false;
    Start();
    World::Create("Session").AddComponent<MorvOstrelManager>();
    m_Progress = &World::Create("Progress").AddComponent<Progress>();
  }
  // Hands the answer over as text under its method's number. Its effect shows only after some
  // frames, so follow it with Frames().
  void Answer(const VornLoginRet& ret) { VornMessageCenter::OnVornRet(ret.MethodNameId, ToString(ret)); }
  void SignIn(const std::string& player) {
    // Must be set before the answer is heard, since getLoginRetAdapter builds its result from it
    // and CloudPath() uses it.
    s_Player = player;
    MorvOstrelManager::Login(ChannelType::Zuvi);
    Answer(LoginOf(player, 112));
    Frames(40);   // the answers are heard one a frame
    FinishRequests();
  }
  void Play(const std::string& player) {   // goes on with their game, or begins one
    SignIn(player);
    if (Saves().HasValidProgress()) Load();
    else Saves().NewGame();
    FinishRequests();
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) Frame();
  }
  // Steps of 0.02 s add up in a float, so the last frame may fall a little early or late. Callers
  // ask for slightly more than the wait they test, such as 3.1.
  void Seconds(float seconds) {
    for (float t = 0; t < seconds; t += 0.02f) World::Frame(0.02f);
  }
  // Only begins the save. Without FinishRequests() after it, the save may still be under way,
  // which some tests want.
  void Save(int value) {
    m_Progress->player = s_Player;
    m_Progress->value = value;
    Saves().SaveGameProgression();
  }
  void BeginGame(int value) {   // a new one, and saves it
    Saves().NewGame();
    // The end of the old game is carried out before the first save of the new one is asked for.
    FinishRequests();
    Save(value);
    FinishRequests();
  }
  int Load() {
    Saves().LoadSection(SectionType::Progress, true);
    FinishRequests();
    return m_Progress->value;
  }
  std::string CloudPath() { return Folder + "/Cloud copies/" + s_Player; }
  // Gives an empty text when there is no copy, so comparing with "" tells whether anything was
  // sent up.
  std::string Cloud() {
    TollaLibrary.Call("drevik_tolla_quit");   // all that was sent is there
    return Files::ReadText(CloudPath()).value_or("");
  }

  // Nothing resets it between tests, so a test that depends on the player has to name one.
  static inline std::string s_Player;
  Ref<Progress> m_Progress;
};

// Each case begins a login and lets it go wrong in its own way. Afterwards both flags must be
// down, or a player would be kept waiting. The cases share one session, so what one does to a
// library is still there for the next.
TEST_F(Session, LeavesNobodyWaiting) {
  auto& flags = MorvOstrelManager::Flags;
  const struct {
    const char* what;
    std::function<void()> happens;
  } cases[] = {
      {"a refusal", [&] { Answer(LoginOf("ann", 112, VornError::SYSTEM_ERROR)); }},
      {"another answer", [&] { Answer(LoginOf("ann", 113)); }},
      {"no answer", [&] { Seconds(46); }},
      {"a login without its tokens", [&] { auto ret = LoginOf("ann", 112); ret.Pf.reset(); Answer(ret); }},
      {"no game service", [&] { TollaLibrary.Withdraw(); Answer(LoginOf("ann", 112)); }},
      {"a game service that refuses", [&] {
         // Brings back the whole library, which the case before withdrew, before a single function
         // of it is replaced.
         LocalGameService::StandIn();
         TollaLibrary.Provide("drevik_tolla_initialize", +[](const std::uint8_t*, int32_t) { return int32_t{0}; });
         Answer(LoginOf("ann", 112));
       }},
      {"one that does not answer", [&] {
         LocalGameService::StandIn();
         TollaLibrary.Provide("drevik_tolla_signin", +[](int32_t) {});
         Answer(LoginOf("ann", 112));
         // Nothing reports the end of this sign-in, so only the passing of time can end the wait.
         Seconds(16);
       }},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    MorvOstrelManager::Login(ChannelType::Zuvi);
    c.happens();
    Frames(5);
    EXPECT_FALSE(flags.manualLoginTriggered);
    EXPECT_FALSE(flags.loginRequestOngoing);
    // A save has to come to its end too, whatever became of the login.
    Save(1);
    FinishRequests();
  }
}

// The answers do not say to which login they belong.
TEST_F(Session, OnlyTheLoginThatIsWaitedForCounts) {
  const auto& flags = MorvOstrelManager::Flags;
  // Three codes in two orders, less the one skipped below, make five rounds. In each, a first
  // login is cancelled and a second begun, so two answers are due: ann's for the cancelled one,
  // bob's for the one that counts.
  for (const int code : {VornError::TIMEOUT, VornError::CANCEL, VornError::SUCCESS})
    for (const bool comesFirst : {true, false}) {
      SCOPED_TRACE(std::to_string(code) + (comesFirst ? " comes first" : " comes last"));
      if (comesFirst && code == VornError::SUCCESS) continue;   // then that player is signed in
      const auto answerCancelled = [&] {
        Answer(LoginOf("ann", 112, code));
        Frames(40);
      };
      MorvOstrelManager::Login(ChannelType::Zuvi);
      MorvOstrelManager::CancelLogin();
      MorvOstrelManager::Login(ChannelType::Zuvi);
      if (comesFirst) answerCancelled();
      // A timeout or a cancellation that came first must be put down to the cancelled login and
      // leave the second one waiting.
      EXPECT_TRUE(flags.loginRequestOngoing);
      s_Player = "bob";
      Answer(LoginOf("bob", 112));
      Frames(40);
      // Bob is signed in by now, so even a success for ann may not take his place.
      if (!comesFirst) answerCancelled();
      EXPECT_TRUE(flags.loginSuccedded);
      EXPECT_EQ(MorvOstrelManager::GetVornOpenId(), "bob");
      // The next round needs a session in which nobody is signed in.
      MorvOstrelManager::Logout(true);
      Frames(5);
    }

  MorvOstrelManager::Login(ChannelType::Zuvi);
  MorvOstrelManager::CancelLogin();
  MorvOstrelManager::Login(ChannelType::Zuvi);
  // Unlike a timeout or a cancellation, this error ends the wait even though it may belong to the
  // cancelled login.
  Answer(LoginOf("bob", 112, VornError::NETWORK_ERROR));
  Frames(5);
  EXPECT_FALSE(flags.loginRequestOngoing) << "without a connection its player need not wait";
}

// As when a chat app starts the game.
TEST_F(Session, ALoginThatNobodyAskedForCountsUntilSomebodyIsThere) {
  for (const int method : {111, 112})
    for (const bool hasFailed : {true, false}) {
      SCOPED_TRACE(std::to_string(method) + (hasFailed ? " after" : " before") + " the answer to the first login");
      Begin();
      const auto fail = [&] {
        Answer(LoginOf("", 111, VornError::LOGIN_NO_CACHED_DATA));
        Frames(2);
      };
      if (hasFailed) fail();
      // No Login() came before this. The assignment also lets getLoginRetAdapter speak of ann.
      Answer(LoginOf(s_Player = "ann", method));
      if (!hasFailed) fail();
      for (int i = 0; i < 2; ++i) {   // while she is being signed in, and later
        // In the first pass her sign-in has had at most two frames, in the second it is complete.
        // Bob's answer must change nothing in either.
        Answer(LoginOf("bob", method));
        Frames(40);
        EXPECT_TRUE(MorvOstrelManager::Flags.loginSuccedded);
        EXPECT_EQ(MorvOstrelManager::GetVornOpenId(), "ann");
      }
    }
}

// The login took too long, and its player went on without it. It succeeds while they play; then they come to the menu,
// or end the program.
TEST_F(Session, AGameThatWasBegunWhileItsLoginWasUnderWayIsTheAccounts) {
  for (const std::string own : {"nothing", "a game here", "a game in the cloud"})
    for (const bool quits : {false, true}) {
      SCOPED_TRACE(own + (quits ? ", quits" : ""));
      // Gives each round a player of its own, such as stays7, quits11 or quits19 from the length
      // of the text, so no files or cloud copies are left over from another round.
      const std::string player = (quits ? "quits" : "stays") + std::to_string(own.size());
      const std::string folder = Folder + "/" + player;
      if (own != "nothing") {
        Play(player);
        for (int i = 0; i < 3; ++i) Save(7), FinishRequests();
        // One of the two copies is deleted next, so the cloud's must surely exist, or the round
        // would test nothing.
        ASSERT_NE(Cloud(), "");
        if (own == "a game here") std::filesystem::remove(CloudPath());
        else std::filesystem::remove_all(folder);
      }
      Begin();
      s_Player = player;
      MorvOstrelManager::Login(ChannelType::Zuvi);
      MorvOstrelManager::PlayWithoutLogin();
      // The account may have a game, but who plays without a login must not be shown it.
      EXPECT_FALSE(Saves().HasValidProgress());
      BeginGame(1);
      Answer(LoginOf(player, 112));
      Frames(40);
      EXPECT_EQ(MorvOstrelManager::GetVornOpenId(), "0") << "it ends no game";
      if (quits) {
        // The program starts again without EndGame() or AcceptLateLogin(), so the claim on the
        // game has to be found on disk.
        Begin();
        SignIn(player);
      } else {
        Saves().EndGame();
        while (Saves().IsEndingGame()) Frames(1);
        MorvOstrelManager::AcceptLateLogin();
        // Asked before any frame has run. A game that is only in the cloud cannot be here yet,
        // hence the exception.
        EXPECT_TRUE(Saves().HasValidProgress() || own == "a game in the cloud") << "the menu goes on showing it";
        Frames(40);
      }
      EXPECT_EQ(MorvOstrelManager::GetVornOpenId(), player);
      // The game begun without the login, with 1, becomes the account's only if it had none.
      // Otherwise its own, with 7, stays, and a .replaced file must lie beside it.
      EXPECT_EQ(Load(), own == "nothing" ? 1 : 7);
      EXPECT_EQ(Files::Exists(folder + "/Save01/Progress.tvlo.replaced"), own != "nothing");
      EXPECT_FALSE(Files::Exists(FileOf(SectionType::Progress))) << "nobody else finds it";
    }

  // One of an earlier evening, without an account, is nobody's.
  Begin();
  // No login is under way here, so this game is tied to no account. Going on with it later, during
  // a login, must not tie it to one either.
  MorvOstrelManager::PlayWithoutLogin();
  BeginGame(1);
  Begin();
  MorvOstrelManager::Login(ChannelType::Zuvi);
  MorvOstrelManager::PlayWithoutLogin();
  EXPECT_EQ(Load(), 1);
  Answer(LoginOf(s_Player = "ann", 112));
  Frames(40);
  MorvOstrelManager::AcceptLateLogin();
  EXPECT_EQ(MorvOstrelManager::GetVornOpenId(), "ann");
  EXPECT_FALSE(Saves().HasValidProgress());
  EXPECT_TRUE(Files::Exists(FileOf(SectionType::Progress)));
}

// Each section is a file of its own.
TEST_F(Session, AMoveToAnAccountThatWasCutShortIsFinishedByTheNextLogin) {
  s_Player = "ann";
  MorvOstrelManager::Login(ChannelType::Zuvi);
  MorvOstrelManager::PlayWithoutLogin();
  BeginGame(1);
  Saves().SavePersistentInfo();
  FinishRequests();
  Answer(LoginOf("ann", 112));
  Frames(40);
  // Ends the program after the login has come but before it was accepted. The test then moves the
  // files itself.
  World::Reset();
  const std::string memories = FileOf(SectionType::Persistent), account = Folder + "/ann/Save01";
  ASSERT_TRUE(Files::CreateFolders(account));
  // One section has moved and Progress has not. The next login must bring the rest instead of
  // taking the account's folder for complete.
  std::filesystem::rename(memories, account + "/Persistent.tvlo");
  Begin();
  SignIn("ann");
  EXPECT_TRUE(Saves().HasValidProgress());
  EXPECT_EQ(Load(), 1);
}

// Somebody else's, or the automatic one at last.
TEST_F(Session, ALoginThatNobodyAskedForTakesNoGameOfWhoPlaysWithoutAnAccount) {
  for (const int method : {111, 112}) {
    SCOPED_TRACE(method);
    Begin();
    MorvOstrelManager::Login(ChannelType::Zuvi);
    // This ends the login that was asked for, so the game begun below belongs to no login.
    Answer(LoginOf("", 112, VornError::NETWORK_ERROR));
    Frames(5);
    MorvOstrelManager::PlayWithoutLogin();
    BeginGame(1);
    Answer(LoginOf(s_Player = "ann", method));
    Frames(40);
    // There must be nothing to accept: the player stays "0", and after another start the game is
    // still there without an account.
    MorvOstrelManager::AcceptLateLogin();
    EXPECT_EQ(MorvOstrelManager::GetVornOpenId(), "0");
    Begin();
    MorvOstrelManager::PlayWithoutLogin();
    EXPECT_EQ(Load(), 1);
  }
}

// It may also come just before the game begins, or to who begins none.
TEST_F(Session, ALateLoginTakesItsOwnPlayersGameAlone) {
  // Leaves a login that succeeded after its player had gone on without it, and that was not
  // accepted yet.
  const auto signInLate = [&](const std::string& player) {
    Begin();
    s_Player = player;
    MorvOstrelManager::Login(ChannelType::Zuvi);
    MorvOstrelManager::PlayWithoutLogin();
    Answer(LoginOf(player, 112));
    Frames(40);
  };
  signInLate("ann");
  // Here the answer came before the game was begun, and the game must still become ann's.
  BeginGame(1);
  MorvOstrelManager::AcceptLateLogin();
  EXPECT_EQ(Load(), 1);

  for (const bool quits : {true, false}) {
    SCOPED_TRACE(quits);
    const std::string player = quits ? "bob" : "eve";
    signInLate(player);
    // Bob leaves without accepting, eve accepts; neither has begun a game. What is saved without a
    // login after the next start must not fall to them.
    if (!quits) MorvOstrelManager::AcceptLateLogin();
    Begin();
    MorvOstrelManager::PlayWithoutLogin();
    Save(2);   // a chapter: nothing was forgotten for it
    FinishRequests();
    Begin();
    SignIn(player);
    EXPECT_FALSE(Saves().HasValidProgress());
    // Shows that the file stayed where it was, and clears it away for the next round.
    EXPECT_TRUE(Files::Remove(FileOf(SectionType::Progress))) << "the game of who plays without a login";
  }
}

// The account library may know them from an earlier day, or sign them in while they play.
TEST_F(Session, WithoutTheGameServiceThePlayersOwnGameIsThere) {
  Play("ann");
  Save(7);
  FinishRequests();
  // Starts with the account library knowing ann while the game service is absent. The open ID must
  // then still be hers, and with it her folder.
  const auto beginWithoutService = [&] {
    Begin();
    TollaLibrary.Withdraw();
    Answer(LoginOf("ann", 111));
    Frames(5);
    MorvOstrelManager::PlayWithoutLogin();
  };
  beginWithoutService();
  EXPECT_EQ(MorvOstrelManager::GetVornOpenId(), "ann");
  EXPECT_EQ(Load(), 7);

  // Another player signs in late, and gets nothing of hers.
  BeginGame(8);
  LocalGameService::StandIn();
  MorvOstrelManager::Login(ChannelType::Zuvi);
  Answer(LoginOf(s_Player = "bob", 112));
  Frames(40);
  // Bob's login waits while ann's game goes on, and takes effect only when it is accepted.
  EXPECT_EQ(MorvOstrelManager::GetVornOpenId(), "ann");
  MorvOstrelManager::AcceptLateLogin();
  EXPECT_EQ(MorvOstrelManager::GetVornOpenId(), "bob");
  EXPECT_FALSE(Saves().HasValidProgress());

  // With her folder gone, the 9 loaded at the end can only come from the game begun below.
  std::filesystem::remove_all(Folder + "/ann");
  Begin();
  TollaLibrary.Withdraw();
  MorvOstrelManager::PlayWithoutLogin();
  BeginGame(9);
  Answer(LoginOf("ann", 111));
  Frames(5);
  beginWithoutService();
  EXPECT_EQ(Load(), 9) << "begun while she was signing in";
}

TEST_F(Session, ConnectsAgainThreeTimes) {
  SignIn("ann");
  // Static, as the replaced function cannot capture; set to 0 apart, since the initial value would
  // not return if the test ran again.
  static int s_SignIns;
  s_SignIns = 0;
  TollaLibrary.Provide("drevik_tolla_signin", +[](int32_t) { ++s_SignIns; });
  const auto lose = [&] {
    TollaClient::StateChangeEvent.Raise(SigningState::NetworkException, TollaResult());
  };
  // The first loss brings a try at once. After the second loss the next try comes within 3.1 s,
  // and a third within 7.1 s more without another loss. A loss after that ends the login.
  lose();
  EXPECT_EQ(s_SignIns, 1);
  lose();
  Seconds(3.1f);
  EXPECT_EQ(s_SignIns, 2);
  Seconds(7.1f);
  EXPECT_EQ(s_SignIns, 3);
  EXPECT_TRUE(MorvOstrelManager::Flags.loginSuccedded);
  lose();
  EXPECT_FALSE(MorvOstrelManager::Flags.loginSuccedded);
  LocalGameService::StandIn();
  SignIn("ann");
  EXPECT_TRUE(MorvOstrelManager::Flags.loginSuccedded);
}

TEST_F(Session, SwitchesToAnotherAccountOrKeepsTheOld) {
  VornLibrary.Provide("switchUserAdapter", +[](int32_t) { return int32_t{1}; });
  SignIn("ann");
  // The order matters: bob comes last, because the two cases before him expect ann to be still
  // there.
  const struct {
    const char *what, *plays;
    std::function<void()> happens;
  } answers[] = {
      {"cancelled", "ann", [&] { Answer(LoginOf("", 115, VornError::CANCEL)); }},
      {"never answered", "ann", [&] { Seconds(31); }},
      {"done", "bob", [&] { Answer(LoginOf(s_Player = "bob", 115)); }},
  };
  for (const auto& answer : answers) {
    SCOPED_TRACE(answer.what);
    MorvOstrelManager::SwitchUser(true);
    Frames(5);
    answer.happens();
    Frames(40);
    EXPECT_TRUE(MorvOstrelManager::Flags.loginSuccedded);
    EXPECT_EQ(MorvOstrelManager::GetVornOpenId(), answer.plays);
    FinishRequests();
    // Gives the game service something to send, though no game is begun.
    Saves().SaveConfiguration();
    FinishRequests();
    EXPECT_NE(Cloud(), "") << "signed in to the game service too";
    // Without this the next round could find the copy of this one and pass without having sent
    // any.
    std::filesystem::remove(CloudPath());
  }
}

TEST_F(Session, GoesOnWithoutTheAnswerToALogout) {
  auto& flags = MorvOstrelManager::Flags;
  // Takes the call and gives no answer, so the logout has to end by itself within the 5 s below.
  VornLibrary.Provide("logoutAdapter", +[](const char*, const char*, int32_t) {});
  SignIn("ann");
  MorvOstrelManager::Logout(true);
  Seconds(5);
  EXPECT_FALSE(flags.loginSuccedded);
  SignIn("bob");
  // Ann's logout is answered when bob is already in, and must not log him out.
  VornMessageCenter::OnVornRet(117, R"({"methodNameID":117})");   // at last
  Frames(5);
  EXPECT_TRUE(flags.loginSuccedded);
}

TEST_F(Session, IsNotLoggedOutOfWhenThereIsNone) {
  World::Reset();
  for (bool fromButton : {false, true}) MorvOstrelManager::Logout(fromButton);
  EXPECT_FALSE(MorvOstrelManager::Flags.manualLogoutTriggered);   // the next login would wait for a menu
  EXPECT_FALSE(MorvOstrelManager::Flags.KEVALogoutTriggered);
}

TEST_F(Session, ConnectsAgainAfterAnotherQueryHasFailed) {
  SignIn("ann");
  auto failed = LoginOf("ann", 116, VornError::NETWORK_ERROR);
  // A login without Pf is refused, so taking this answer for the login would make the connection
  // below fail.
  failed.Pf.reset();
  Answer(failed);
  Frames(2);
  TollaClient::StateChangeEvent.Raise(SigningState::NetworkException, TollaResult());
  Frames(10);
  EXPECT_TRUE(MorvOstrelManager::Flags.loginSuccedded);
}

TEST_F(Session, DoesNotConnectAgainWithALoginThatHasEnded) {
  SignIn("ann");
  static int s_SignIns;
  s_SignIns = 0;
  TollaLibrary.Provide("drevik_tolla_signin", +[](int32_t) { ++s_SignIns; });
  int errors = 0;
  const int listener = Log::AddListener([&](Log::Level, std::string_view text) { errors += text.starts_with("game service:"); });
  VornMessageCenter::OnVornRet(119, R"({"methodNameID":119,"retCode":1012})");   // a wake-up without a valid ticket
  Frames(5);
  TollaClient::StateChangeEvent.Raise(SigningState::NetworkException, TollaResult());
  // Longer than the waits between the tries in ConnectsAgainThreeTimes, so a late try would be
  // counted too.
  Seconds(11);
  // The listener holds a reference to a local variable and must go before that does.
  Log::RemoveListener(listener);
  EXPECT_EQ(s_SignIns, 0);
  EXPECT_EQ(errors, 0);
  EXPECT_FALSE(MorvOstrelManager::Flags.loginSuccedded);
}

TEST_F(Session, SendsUpASaveThoughTheOneBeforeWasLeftInTheMiddle) {
  Play("ann");
  TollaLibrary.Provide("drevik_tolla_profile_load", +[]() -> int64_t { return 0; });   // never answers
  Save(1);
  // Just enough to get the save under way; it is then left hanging when the library is replaced.
  Frames(10);
  LocalGameService::StandIn();
  Play("bob");
  Save(2);
  FinishRequests();
  EXPECT_EQ(Cloud(), Saves().CloudText() + "#");
}

// The cloud's answer finds an empty place where the player has just ended a game.
TEST_F(Session, AGameThatWasEndedOnAFullDiskStaysEnded) {
  for (bool quits : {true, false}) {
    Play("ann");
    for (int value = 1; value < 4; ++value) Save(value);
    FinishRequests();
    const std::string full = Folder + "/ann/Save01/Progress.tvlo.ended/full";   // no file can take its place
    // A file of that name would keep the folder from being created.
    Files::Remove(Folder + "/ann/Save01/Progress.tvlo.ended");
    ASSERT_TRUE(Files::CreateFolders(full));
    // Ending the game cannot put its file aside, since a file cannot replace a folder. That it has
    // ended must be remembered in some other way, or the next sign-in would bring it back.
    Saves().NewGame();
    FinishRequests();
    if (quits) {
      std::filesystem::remove_all(Folder + "/ann/Save01/Progress.tvlo.ended");
      Begin();
    } else {
      SignIn("bob");
    }
    SignIn("ann");
    EXPECT_FALSE(Saves().HasValidProgress()) << (quits ? "after another start" : "after another player");
  }
}

TEST_F(Session, ADamagedGameIsToldUnlessTheCloudHasIt) {
  for (bool hasCloud : {true, false}) {
    SCOPED_TRACE(hasCloud);
    Play("ann");
    Save(1);
    Saves().SavePersistentInfo();
    FinishRequests();
    ASSERT_NE(Cloud(), "");
    for (const char* section : {"Progress", "Persistent"})
      ASSERT_TRUE(Files::Write(Folder + "/ann/Save01/" + section + ".tvlo", "damaged"));
    if (!hasCloud) { ASSERT_TRUE(Files::Remove(CloudPath())); }
    World::Reset();
    Begin();
    // The bare manager from Begin() gives way to the template, whose children can hold the popup
    // that told() looks for.
    World::Destroy(*World::FindByName("Session"));
    Frames(1);
    SceneObject& session = World::Instantiate(World::LoadTemplate("templates/account/Session.json"));
    const auto told = [&] { return session.GetInChildren<MorvKEVAPopup>() != nullptr; };
    Frames(1);
    for (bool isFirstTime : {true, false}) {
      SignIn("ann");
      Load();
      Saves().ActivateLoadedGameProgress();
      Frames(2);
      // Told once, and only if nothing could replace the game; the second sign-in must be silent.
      EXPECT_EQ(told(), !hasCloud && isFirstTime);
      // Otherwise the second pass would find the popup of the first.
      if (told()) session.GetInChildren<MorvKEVAPopup>()->HidePopup(true);
    }
    EXPECT_EQ(m_Progress->value, hasCloud ? 1 : 0);
  }
}

// Children play, lose the connection, switch between two players, and have their data deleted; each is killed at some
// moment. Whoever comes next finds for each player what was finished last; on a new device, what had reached the cloud.
TEST_F(Session, LosesNothingWhenKilledAtAnyMoment) {
  // Lies in memory shared with the children, so what a child wrote is still there after it was
  // killed. saves runs on through all rounds, so a higher value is a later save, whoever made it.
  struct Seen {
    int finished[2], uploaded[2], saves, found;
    char steps[200];   // of the round, the last ones: who, and what happened
    std::atomic<bool> plays;
  };
  void* memory = mmap(nullptr, sizeof(Seen), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  Seen& seen = *new (memory) Seen{};
  World::Reset();   // a fork takes no threads along
  constexpr const char* Players[] = {"ann", "bob"};

  const auto play = [&](unsigned seed) {
    alarm(60);   // should nobody be left to end it
    platform::Random random(seed);
    int who = random.Range(0, 2);
    bool isOnline = true;
    const auto enter = [&] {
      LocalGameService::StandIn();
      isOnline = true;
      Play(Players[who]);
      seen.found = m_Progress->value;
      // Finding more than finished is allowed: a save cut off by the kill may have reached the
      // disk. Finding less means a loss. _exit leaves without running the parent's clean-up in the
      // child.
      if (seen.found < seen.finished[who]) _exit(2);
      if (m_Progress->value > 0 && m_Progress->player != Players[who]) _exit(3);
    };
    Begin();
    enter();
    seen.plays = true;
    for (;;) {
      Save(++seen.saves);
      const int step = random.Range(0, 10);
      // Drops the oldest three characters: 196 bytes move to the front, and the last four take an
      // entry such as "a7 " with its closing zero.
      std::memmove(seen.steps, seen.steps + 3, sizeof seen.steps - 4);
      std::snprintf(seen.steps + sizeof seen.steps - 4, 4, "%c%d ", Players[who][0], step);
      switch (step) {
        case 0:   // in the middle of the save
          Frames(random.Range(0, 3));
          who = 1 - who;
          enter();
          // Skips the bookkeeping below, since nobody waited for this save to finish.
          continue;
        case 1:
          // Lowered before the deletion begins. In the other order, a kill in between would make a
          // rightly missing game look lost.
          seen.finished[who] = seen.uploaded[who] = 0;
          MorvOstrelManager::DeleteRemoteData();
          Saves().ForgetCloudCopy();
          Saves().NewGame();
          while (MorvOstrelManager::Flags.loginSuccedded) Frames(1);
          enter();
          continue;
        case 2:
          isOnline = false;
          // Uploads fail until enter() brings the library back. Meanwhile finished rises and
          // uploaded stays.
          TollaLibrary.Provide("drevik_tolla_profile_save", +[](const std::uint8_t*, int32_t) -> int64_t { throw std::runtime_error("offline"); });
          break;
      }
      FinishRequests();
      // Noted only after the requests are done, so a kill before this line leaves the older,
      // smaller demand.
      seen.finished[who] = m_Progress->value;
      if (isOnline) seen.uploaded[who] = m_Progress->value;
    }
  };
  for (unsigned round = 1; round <= 300; ++round) {
    seen.plays = false;
    std::memset(seen.steps, ' ', sizeof seen.steps - 1);
    const pid_t child = fork();
    if (child == 0) play(round);
    // Stays 0 while the child runs. In three of four rounds the parent waits until the child
    // plays; in the fourth the kill may fall into its start.
    int status = 0;
    while (round % 4 != 0 && !seen.plays && waitpid(child, &status, WNOHANG) == 0) std::this_thread::sleep_for(std::chrono::microseconds(200));
    // Spreads the kills over 0 to 15 ms: 7919 microseconds in round 1, 838 in round 2.
    std::this_thread::sleep_for(std::chrono::microseconds(round * 7919 % 15000));
    // A child that ended by itself was already waited for, and its number must not be used again.
    if (status == 0) {
      kill(child, SIGKILL);
      waitpid(child, &status, 0);
    }
    // Being killed by the parent is the one good end. An exit with 2 or 3, a crash or the alarm
    // fails the round, and the steps tell what led there.
    ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) << "round " << round << ": " << WEXITSTATUS(status) << ", " << seen.found << " of "
                                                                     << testing::PrintToString(seen.finished) << " after" << seen.steps;
    if (round % 7 != 0) continue;
    std::filesystem::remove_all(Folder + "/" + Players[round % 2]);   // a new device
    // Round 7 takes bob's folder, round 14 ann's. From then on only what had reached the cloud can
    // be asked for.
    seen.finished[round % 2] = seen.uploaded[round % 2];
  }
  // Guards against children that are killed before they do anything, which would let every round
  // pass.
  EXPECT_GT(seen.saves, 100);
  munmap(memory, sizeof(Seen));
}

}  // namespace
}  // namespace Talvo
