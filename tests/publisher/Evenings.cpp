// Evenings as players have them: two accounts and somebody without one, on two devices that share one cloud, over a line
// that comes and goes. Whatever happens in whatever order, no game is lost and none is mixed with another.
// --gtest_random_seed=N plays other evenings.

#include <gmock/gmock.h>

#include <deque>
#include <map>
#include <set>

#include "platform/animation/Graph.h"
#include "platform/math/Random.h"
#include "publisher/LoginAnswer.h"
#include "publisher/sdk/LocalAccount.h"
#include "publisher/sdk/Vorn.h"
#include "publisher/sdk/VornError.h"
#include "publisher/sdk/VornMessageCenter.h"
#include "publisher/sdk/VornOperation.h"
#include "publisher/services/AccountSettings.h"
#include "publisher/services/LocalGameService.h"
#include "publisher/services/LoginScreen.h"
#include "publisher/services/MorvOstrelManager.h"
#include "save/SaveGameFixture.h"

namespace Talvo {
namespace {

constexpr const char* Devices[] = {"phone", "tablet"};
// The "0" is whoever plays without an account. It comes last so that Range(0, 2), which leaves out
// its upper end, picks only ann or bob to sign in.
constexpr const char* Players[] = {"ann", "bob", "0"};
constexpr SectionType Sections[] = {SectionType::Progress, SectionType::Persistent};

// What is saved of a game: whose it is, which one, and how many saves lie behind it, those of the games that it replaced
// included.
struct Saved {
  std::string player;
  int game = 0, saves = 0, door = 0;   // the door belongs to a scene that comes and goes

  static std::optional<Saved> From(const std::optional<Json>& section) {
    if (!section || !section->Find("Player")) return {};
    Json s = *section;
    return Saved{s.AsString("Player"), s.AsInt("Game"), s.AsInt("Value"), s.AsInt("Door")};
  }
};

// The part of the game that is there all the time. It writes who plays, which game it is and how
// often it was saved into both sections, so that the checks can tell from a copy whose it is and
// how old.
class Story : public Component, public ISaveGameListener {
  COMPONENT(Story, Component);

 public:
  Saved now, lasting;   // in the two sections

  void OnCreate() override {
    auto* saves = MainManager::SaveGameManager();
    for (SectionType section : Sections)
      if (saves) saves->RegisterSaveGameListener(section, *this, false);
  }
  // Sets its own keys alone, so a number that a Door left in the section stays beside them.
  void SerializeSection(SectionType type, Json& section) override {
    const Saved& saved = Of(type);
    section.Set("Player", saved.player);
    section.Set("Game", saved.game);
    section.Set("Value", saved.saves);
  }
  void DeserializeSection(SectionType type, Json& section) override { Of(type) = Saved::From(section).value_or(Saved()); }
  void ResetSection(SectionType type) override { Of(type) = {}; }

 private:
  Saved& Of(SectionType type) { return type == SectionType::Progress ? now : lasting; }
};
FIELDS(Story);

// Stands for the objects of a scene that is loaded and left. Its number must match the game's
// number beside it in the section; otherwise two games were mixed.
class Door : public Component, public ISaveGameListener {
  COMPONENT(Door, Component);

 public:
  int game = 0;
  void SerializeSection(SectionType, Json& section) override { section.Set("Door", game); }
  void DeserializeSection(SectionType, Json& section) override { game = section.AsInt("Door"); }
};
FIELDS(Door);

// Plays random steps on one device at a time and checks the saves on both devices and in the cloud
// after each. Two device folders hold the players' saves, and a link in each leads to the one
// cloud folder. The checks read the files from the disk and not through the save manager, so they
// do not depend on what it believes to have saved.
class Evenings : public SaveGameFixture {
 protected:
  using SendBuffer = void (*)(std::uint64_t, const char*, const std::uint8_t*, int32_t);
  enum class Line { Good, Late, Deaf, Dead };   // late answers, none, not even requests

  struct Step {
    const char* name;
    int weight;
    void (Evenings::*happens)();
  };
  static const Step Steps[];

  void SetUp() override {
    SaveGameFixture::SetUp();
    std::filesystem::create_directories(Folder + "/cloud");
    for (const char* device : Devices) {
      std::filesystem::create_directories(Folder + "/" + device);
      std::filesystem::create_symlink(Folder + "/cloud", Folder + "/" + device + "/Cloud copies");
    }
    Switch();
  }
  void TearDown() override {
    SaveGameFixture::TearDown();
    VornLibrary.Withdraw();
    TollaLibrary.Withdraw();
  }

  // --- what happens ------------------------------------------------------------------------------------------------

  void Switch() {   // to the other device, or the program begins anew
    // The old world ends before the folder changes, so whatever it still writes lands on the
    // device that it ran on.
    World::Reset();
    s_Late.clear();
    m_IsLoginOpen = false;
    m_Device = Devices[m_Random.Range(0, 2)];
    Files::SetPersistentFolder(Folder + "/" + m_Device);
    LocalAccount::StandIn();
    VornLibrary.Provide("getLoginRetAdapter", +[] { return strdup(ToString(Login(114)).c_str()); });
    VornLibrary.Provide("autoLoginAdapter", +[] {});
    VornLibrary.Provide("loginAdapter", +[](const char*, const char*, const char*, const char*) {});
    VornLibrary.Provide("switchUserAdapter", +[](int32_t) { return int32_t{1}; });
    SetLine(Line::Good);
    // SetLine has just put the count to 0. A program that begins anew waits for no lost answer, so
    // as far as the line goes it counts as settled at once: 1000 is above the 800 that IsSettled
    // asks for.
    m_SinceLine = 1000;
    Vorn::initialized = false;
    Start();
    Load(R"([{"name": "BootFSM", "Graph": {"states": [
                {"name": "Menu", "actions": [{"type": "AcceptLateLoginAction"}]}, {"name": "Game"}],
              "transitions": [{"event": "BACK MAIN MENU KEVA", "to": "Menu"}, {"event": "PLAY", "to": "Game"}]}}])");
    World::Create("Session").AddComponent<MorvOstrelManager>();
    World::Create("Login").AddComponent<MorvLoginUIPriorityManager>();
    m_Story = &World::Create("Story").AddComponent<Story>();
    // Loading a scene would otherwise take these four away, and m_Story with them.
    for (const char* lasting : {"BootFSM", "Session", "Login", "Story"}) World::KeepAcrossLoads(*World::FindByName(lasting));
    Frames(2);
  }
  void Kill() {   // nothing that was not written comes to the disk any more
    const std::string device = Folder + "/" + m_Device, kept = Folder + "/kept";
    // Links are copied as links. A real copy of the cloud folder would cut this device off from
    // the other one.
    std::filesystem::copy(device, kept, std::filesystem::copy_options::recursive | std::filesystem::copy_options::copy_symlinks);
    World::Reset();
    // Takes the link away but not the cloud behind it. The copy from before the reset then
    // replaces whatever the ending world wrote.
    std::filesystem::remove_all(device);
    std::filesystem::rename(kept, device);
    Switch();
  }
  void Play() {
    GoToMenu();
    if (!Saves().HasValidProgress()) return NewGame();
    Saves().LoadPersistentInfo();
    Saves().LoadSection(SectionType::Progress, true);
    Begin();
  }
  void NewGame() {
    GoToMenu();
    const std::string player = MorvOstrelManager::GetVornOpenId();
    Check();   // a newer game may have come
    // A new game counts on from the most saves seen for this player on this device. After 12 saves
    // its first one is number 13, so CheckCopy can take a lower count for older progress,
    // whichever game replaced which.
    const int before = m_Behind[{m_Device + player, SectionType::Progress}], lasting = m_Behind[{m_Device + player, SectionType::Persistent}];
    Saves().NewGame();
    Begin();
    if (!IsPlaying()) return;
    m_Story->now = {player, ++m_Games, before, 0};
    m_Story->lasting = {player, m_Games, lasting, 0};
    OpenDoor();
  }
  void Save() {
    if (!IsPlaying()) {   // a game that was left may run on for a moment
      if (m_Story->now.game == 0) return;
      ++m_Story->now.saves;
      return Saves().SaveGameProgression();
    }
    // Asked before the save and again after it: the cloud is checked only if the line was good and
    // the player signed in at both ends.
    const bool goesUp = IsSettled();
    Saved &story = m_Story->now, &lasting = m_Story->lasting;
    if (lasting.player.empty())   // the program ended before it was saved
      lasting = {story.player, story.game, m_Behind[{m_Device + story.player, SectionType::Persistent}], 0};
    ++story.saves;
    ++lasting.saves;
    Saves().SaveGameProgression();
    Saves().SavePersistentInfo();
    // One time in three the step ends after 0 to 3 frames, with the save perhaps unfinished, so
    // that the next step, such as a kill or a switch, can fall into it.
    if (m_Random.Range(0, 3) == 0) return Frames(m_Random.Range(0, 4));
    FinishRequests();
    Frames(1);
    const Saved& now = m_Story->now;
    if (!IsPlaying()) return;   // a newer game came
    EXPECT_EQ(ReadFile(now.player, SectionType::Progress).value_or(Saved()).saves, now.saves) << "a save that was done";
    if (!goesUp || !IsSettled()) return;
    EXPECT_EQ(ReadCloud(now.player, SectionType::Progress).value_or(Saved()).saves, now.saves) << "one that went up";
  }
  void SaveSettings() { Saves().SaveConfiguration(); }
  void LeaveAndReturn() {   // the scene with the door
    if (!IsPlaying()) return;
    // The door leaves its number in the section; after some frames a new door must find it there.
    OpenDoor();
    Frames(m_Random.Range(0, 30));
    if (!IsPlaying()) return;
    Door& door = AddDoor();
    EXPECT_EQ(door.game, m_Story->now.game) << "a door that was open";
    World::Destroy(door.Object());
    Saves().UnregisterSaveGameListener(SectionType::Progress, door, false);
  }
  void SignIn() {
    if (!m_IsLoginOpen) LogOut();
    s_Player = Players[m_Random.Range(0, 2)];
    // Sets the count back so that the new login gets 31 more frames before the checks rely on it:
    // 770 + 31 is the first value above 800. A lower count stays, since a changed line needs its
    // full time.
    m_SinceLine = std::min(m_SinceLine, 770);
    MorvOstrelManager::Login(ChannelType::Zuvi);
    Answer(Login(112));
    Frames(m_Random.Range(0, 40));
  }
  void SwitchAccount() {   // another app woke the game with its own account; the player may think better of it
    if (!MorvOstrelManager::Flags.loginSuccedded) return;
    MorvOstrelManager::SwitchUser(true);
    Frames(m_Random.Range(0, 10));
    const bool isCancelled = m_Random.Range(0, 3) == 0;
    // Chosen before the answer is built, as Login and the library's login query both read
    // s_Player. A cancelled switch keeps the old player.
    if (!isCancelled) s_Player = Players[m_Random.Range(0, 2)];
    m_SinceLine = std::min(m_SinceLine, 770);
    Answer(Login(115, isCancelled ? VornError::CANCEL : VornError::SUCCESS));
    Frames(m_Random.Range(0, 40));
  }
  void SignInAgain() {   // after a lost connection
    if (!MorvOstrelManager::Flags.loginSuccedded) return;
    TollaClient::StateChangeEvent.Raise(SigningState::NetworkException, TollaResult());
    Frames(20);
  }
  void FailToSignIn() {
    GoToMenu();
    if (MorvOstrelManager::Flags.KEVALogoutTriggered) return;
    MorvOstrelManager::Logout(true);
    Frames(5);
    MorvOstrelManager::Login(ChannelType::Zuvi);
    Answer(Login(112, VornError::NETWORK_ERROR));
    Frames(5);
    MorvOstrelPopup::LeaveLoginScreen();
    EXPECT_EQ(MorvOstrelManager::GetVornOpenId(), "0") << "who plays without an account";
  }
  void LogOut() {
    MorvOstrelManager::Logout(m_Random.Range(0, 2) == 0);
    m_IsLoginOpen = true;
    Frames(m_Random.Range(0, 5));
  }
  void DeleteAll() {
    GoToMenu();
    const std::string player = MorvOstrelManager::GetVornOpenId();
    World::Create("Settings").AddComponent<MorvOstrelSetUI>().OnDestroyUserInfo();
    EXPECT_FALSE(Files::Exists(Folder + "/" + m_Device + "/" + player + "/Save01/Progress.tvlo.replaced"));
    FinishRequests();
    // 600 frames are 12 seconds of the game's time. By then either the cloud copy is gone or a
    // file on the device still asks for the deletion.
    Frames(600);   // it gives up after some seconds
    EXPECT_TRUE(IsDeletionDue(m_Device, player) || !ReadCloud(player, SectionType::Progress)) << "what " << player << " had deleted";
    m_IsLoginOpen = true;
  }
  void ChangeLine() { SetLine(static_cast<Line>(m_Random.Range(0, 4))); }
  void PlayElsewhere() {   // on a third device, while this one asks for nothing
    // Answers still in the queue were made before the other device plays, so the step is left out
    // rather than mixing the two.
    if (s_Line == Line::Late || !s_Late.empty()) return;
    FinishRequests();
    Frames(10);
    const std::string player = Players[m_Random.Range(0, 2)];
    const std::string path = Folder + "/cloud/" + player;
    const std::string text = Files::ReadText(path).value_or("");
    auto parts = CloudCopy::Split(std::string_view(text).substr(0, text.find('#')));
    if (!parts) return;
    CloudCopy::Texts texts;
    for (std::size_t i = 0; i < kNumSections; ++i) {
      // TakeText hands out the parts in order, so each is taken even if it holds no Story; such a
      // part goes back unchanged.
      texts[i] = parts->TakeText(parts->Lengths[i]);
      auto section = CloudCopy::Decode(texts[i]);
      if (!section || !section->Find("Player")) continue;
      for (int saves = m_Random.Range(1, 5); saves > 0; --saves) {
        section->Set("Value", section->AsInt("Value") + 1);
        CloudCopy::CountSave(*section, CloudCopy::VersionOf(*section));
      }
      texts[i] = CloudCopy::Encode(*section);
    }
    ASSERT_TRUE(Files::Write(path, CloudCopy::Join(texts) + text.substr(text.find('#'))));
  }
  void Wait() { Frames(m_Random.Range(1, 200)); }

  // --- what holds ---------------------------------------------------------------------------------------------------

  void Check() {
    for (const std::string player : Players) {
      for (SectionType section : Sections) {
        for (const char* device : Devices) CheckCopy(device, player, section, ReadFile(player, section, device));
        CheckCopy("cloud", player, section, ReadCloud(player, section));
      }
      const std::string cloud = Files::ReadText(Folder + "/cloud/" + player).value_or("");
      const auto other = cloud.find('#');
      if (other == std::string::npos) continue;
      // When a player's file is first seen, the player's name is added behind the #, as if the
      // other platform had saved there. The text was read before that, so this round still expects
      // a bare #; for ann, later rounds expect #ann.
      const bool isNew = m_OtherParts.insert(player).second && Files::Write(Folder + "/cloud/" + player, cloud + player);
      EXPECT_EQ(cloud.substr(other), isNew ? "#" : "#" + player) << "the other platform's part";
    }
    for (const char* device : Devices)
      for (const char* player : Players) {
        // Comes after the copies: CheckCopy needs to know who was still waiting at the last check
        // to see that a deletion has just been done.
        if (IsDeletionDue(device, player)) m_Due.insert(std::string(device) + player);
        else m_Due.erase(std::string(device) + player);
      }
    const std::string player = MorvOstrelManager::GetVornOpenId();
    EXPECT_FALSE(IsSettled() && m_Due.contains(m_Device + player)) << "what " << player << " had deleted is still there";
  }
  void CheckCopy(const std::string& place, const std::string& player, SectionType section, const std::optional<Saved>& copy) {
    // One memory for each place, player and section. An absent copy clears it, so that the count
    // may start again from any number.
    Saved& before = m_Before[place + "/" + player + "/" + NameOf(section)];
    if (!copy) {
      before = {};
      return;
    }
    // True in the one check after this device's request has left the disk. Then a lower count is
    // allowed in the cloud, but not the same game again.
    const bool isDeleted = place == "cloud" && m_Due.contains(m_Device + player) && !IsDeletionDue(m_Device, player);
    EXPECT_FALSE(isDeleted && copy->game == before.game) << "a deletion that was not done";
    EXPECT_TRUE(isDeleted || copy->saves >= before.saves) << "older progress: " << player << "'s " << NameOf(section) << ", " << place
                                                            << ", " << copy->saves << " for " << before.saves;
    int& behind = m_Behind[{place + player, section}];
    behind = std::max(behind, copy->saves);
    EXPECT_EQ(copy->player, player) << "another player's " << NameOf(section) << ", " << place;
    EXPECT_TRUE(copy->door == 0 || copy->door == copy->game) << "a mixed game of " << player << ", " << place;
    before = *copy;
  }

  // --- means --------------------------------------------------------------------------------------------------------

  void Frames(int count) {
    for (int i = 0; i < count; ++i) {
      World::Frame(0.02f);
      ++m_SinceLine;
      // Every seventh frame lets all waiting answers in. An answer is removed only after it has
      // run: it may bring new ones to the back of the queue, which leaves the running one in
      // place.
      while (!s_Late.empty() && m_SinceLine % 7 == 0) {
        s_Late.front()();
        s_Late.pop_front();
      }
    }
  }
  void FinishRequests() {
    for (int i = 0; i < 20000 && Saves().IsProcessingRequest(); ++i) Frames(1);
    ASSERT_FALSE(Saves().IsProcessingRequest());
  }
  bool IsSettled() {   // nothing waits for an answer that was lost
    return s_Line == Line::Good && m_SinceLine > 800 && MorvOstrelManager::Flags.loginSuccedded;
  }
  bool IsDeletionDue(const std::string& device, const std::string& player) {
    return Files::Exists(Folder + "/" + device + "/" + player + "/Delete cloud copy");
  }
  Graph& Boot() { return *World::FindByName("BootFSM")->GetComponent<Graph>(); }
  bool IsPlaying() { return Boot().ActiveStateName() == "Game"; }
  void GoToMenu() {
    // The flag is cleared in any case, but the screen is left only if nobody has signed in through
    // it.
    if (std::exchange(m_IsLoginOpen, false) && !MorvOstrelManager::Flags.loginSuccedded) MorvOstrelPopup::LeaveLoginScreen();
    Boot().GoTo("Menu");
    FinishRequests();
  }
  void Begin() {
    Boot().GoTo("Game");
    FinishRequests();
    Frames(1);
  }
  Door& AddDoor() {
    Door& door = World::Create("Door").AddComponent<Door>();
    // With true the door is given the section's content at once; LeaveAndReturn reads it without a
    // frame between.
    Saves().RegisterSaveGameListener(SectionType::Progress, door, true);
    return door;
  }
  void OpenDoor() {
    Door& door = AddDoor();
    // Set after AddDoor, whose registration fills the number from the section. The true below
    // writes it back before the door goes.
    door.game = m_Story->now.game;
    Saves().UnregisterSaveGameListener(SectionType::Progress, door, true);
    World::Destroy(door.Object());
  }
  static VornLoginRet Login(int32_t method, int32_t code = 0) { return LoginOf(s_Player, method, code); }
  static void Answer(const VornLoginRet& ret) { VornMessageCenter::OnVornRet(ret.MethodNameId, ToString(ret)); }

  static void Send(std::uint64_t id, const char* method, const std::uint8_t* data, int32_t size) {
    // Copies the name and the bytes, since a late answer runs when the service's own buffers may
    // be long gone.
    const auto arrive = [id, name = std::string(method), copy = std::vector(data, data + size)] {
      s_Game(id, name.c_str(), copy.data(), static_cast<int32_t>(copy.size()));
    };
    if (s_Line == Line::Late) s_Late.push_back(arrive);
    else if (s_Line != Line::Deaf) arrive();
  }
  void SetLine(Line line) {
    s_Line = line;
    m_SinceLine = 0;
    LocalGameService::StandIn();
    // The order matters: the service must take Send before its function is replaced by one that
    // only notes the game's callback. The other way round s_Game would be Send itself, and an
    // answer would never reach the game.
    TollaLibrary.Call("Pemra_setVerelSendBufferCallback", &Send);   // the service answers through the line
    TollaLibrary.Provide("Pemra_setVerelSendBufferCallback", +[](SendBuffer game) { s_Game = game; });
    if (line != Line::Dead) return;
    // On a dead line the request itself fails. StandIn above puts working functions back when the
    // line changes again.
    TollaLibrary.Provide("drevik_tolla_profile_save", +[](const std::uint8_t*, int32_t) -> int64_t { throw std::runtime_error("no line"); });
    TollaLibrary.Provide("drevik_tolla_profile_load", +[]() -> int64_t { throw std::runtime_error("no line"); });
  }

  std::optional<Saved> ReadFile(const std::string& player, SectionType section, std::string device = "") {
    if (device.empty()) device = m_Device;
    const auto bytes = Files::ReadBytes(Folder + "/" + device + "/" + player + "/Save01/" + NameOf(section) + ".tvlo");
    return bytes ? Saved::From(Json::ReadBinary(*bytes)) : std::nullopt;
  }
  std::optional<Saved> ReadCloud(const std::string& player, SectionType section) {
    const std::string text = Files::ReadText(Folder + "/cloud/" + player).value_or("");
    auto parts = CloudCopy::Split(std::string_view(text).substr(0, text.find('#')));
    // The sections lie one behind the other, so those in front must be taken off first: for the
    // section with the value 1, one text.
    for (int i = 0; parts && i < static_cast<int>(section); ++i) parts->TakeText(parts->Lengths[static_cast<std::size_t>(i)]);
    if (!parts) return {};
    return Saved::From(CloudCopy::Decode(parts->TakeText(parts->Lengths[static_cast<std::size_t>(section)])));
  }

  // Static, as the library's callbacks are plain functions that have no fixture to ask.
  static inline std::string s_Player = "ann";
  static inline SendBuffer s_Game = nullptr;
  static inline Line s_Line = Line::Good;
  static inline std::deque<std::function<void()>> s_Late;
  // The flag is 0 unless it is given, so runs without it use seed 1 and play the same evenings.
  platform::Random m_Random{static_cast<unsigned>(GTEST_FLAG_GET(random_seed)) + 1};
  std::string m_Device;
  bool m_IsLoginOpen = false;
  Ref<Story> m_Story;
  int m_SinceLine = 0, m_Games = 0;   // frames; how many were begun
  std::map<std::string, Saved> m_Before;
  std::set<std::string> m_Due;                   // players who wait for the deletion that they asked for
  std::map<std::pair<std::string, SectionType>, int> m_Behind;   // the most saves that a player has had on a device
  std::set<std::string> m_OtherParts;
};

// The numbers are weights that add up to 107: a step is a save in 30 of 107 cases and deletes all
// in one.
const Evenings::Step Evenings::Steps[] = {
    {"save", 30, &Evenings::Save},
    {"play", 12, &Evenings::Play},
    {"leave a scene and return", 8, &Evenings::LeaveAndReturn},
    {"wait", 8, &Evenings::Wait},
    {"sign in", 8, &Evenings::SignIn},
    {"switch the account", 3, &Evenings::SwitchAccount},
    {"connect again", 5, &Evenings::SignInAgain},
    {"play elsewhere", 5, &Evenings::PlayElsewhere},
    {"another line", 6, &Evenings::ChangeLine},
    {"save the settings", 4, &Evenings::SaveSettings},
    {"log out", 3, &Evenings::LogOut},
    {"fail to sign in", 3, &Evenings::FailToSignIn},
    {"new game", 3, &Evenings::NewGame},
    {"quit", 4, &Evenings::Switch},
    {"kill", 4, &Evenings::Kill},
    {"delete all", 1, &Evenings::DeleteAll},
};

TEST_F(Evenings, LoseAndMixNoGame) {
  int weights = 0;
  for (const Step& step : Steps) weights += step.weight;
  std::string told;
  for (int i = 0; i < 3000 && !HasFailure(); ++i) {
    int chosen = m_Random.Range(0, weights);
    const Step* step = Steps;
    // Walks off the weights: 35 is past save's 30, which leaves 5, less than play's 12, so play is
    // chosen.
    for (; chosen >= step->weight; ++step) chosen -= step->weight;
    EXPECT_NO_THROW((this->*step->happens)());
    told += std::to_string(i) + " " + m_Device + ", " + MorvOstrelManager::GetVornOpenId() + (IsPlaying() ? " plays " : " in the menu ") +
            std::to_string(m_Story->now.game) + "/" + std::to_string(m_Story->now.saves) + ", line " + std::to_string(static_cast<int>(s_Line)) +
            ": " + step->name + "\n";
    Check();
  }
  // Guards against a run that passes because hardly a game was begun.
  EXPECT_GT(m_Games, 20);
  if (HasFailure()) std::cout << told.substr(told.size() - std::min<std::size_t>(told.size(), 3000));
}

}  // namespace
}  // namespace Talvo
