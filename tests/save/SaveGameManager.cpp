/*
 * Checks how the save manager queues, writes, loads and resets sections, and what it does when
 * files, the disk, the cloud or the program itself fail. A small listener supplies one number,
 * which the tests follow from memory to the file and to the cloud text and back. Requests are
 * worked off over the frames, so a test either runs them to their end or steps in at a chosen
 * frame. Asking for a save and having it on disk are therefore separate moments in these tests.
 * Starting again destroys all listeners, and new ones have to be registered.
 */
#include "save/SaveGameManager.h"

#include <gmock/gmock.h>
#include <signal.h>
#include <sys/wait.h>

#include "platform/data/Base64.h"
#include "save/ComponentSaveGameListener.h"
#include "save/SaveGameFixture.h"

namespace Talvo {
namespace {

using testing::ElementsAre;

// A listener with one saved number that notes which calls it gets and in what order, so that a
// test can also see which calls did not come.
class Keeper : public ComponentSaveGameListener {
  COMPONENT(Keeper, ComponentSaveGameListener);

 public:
  int value = 0;
  // Answers for loads and resets alike: while it is false, neither can be completed.
  bool ready = true;
  std::vector<std::string> calls;

  void PrepareSection(SectionType) override { calls.push_back("prepare"); }
  bool IsSectionReady(SectionType) override { return ready; }
  void OnSectionActive(SectionType) override { calls.push_back("active"); }
  void ResetSection(SectionType) override { value = 0; }
  bool IsSectionReset(SectionType) override { return ready; }
  void OnFullSectionReset(SectionType) override { calls.push_back("reset"); }
  void DeserializeSection(SectionType section, Json& sectionJSON) override {
    // The base class fills the fields named in ListSaved, so value is already the loaded one when
    // "read" is noted.
    ComponentSaveGameListener::DeserializeSection(section, sectionJSON);
    calls.push_back("read");
  }

 protected:
  void ListSaved(SavedFields& saved) override { saved("Value", value); }
};
FIELDS(Keeper);

class SaveGame : public SaveGameFixture {
 protected:
  // The keeper belongs to the world and goes with it, so a test adds a new one after each Start.
  Keeper& AddKeeper(SectionType section = SectionType::Progress) {
    Keeper& keeper = World::Create("Keeper").AddComponent<Keeper>();
    Saves().RegisterSaveGameListener(section, keeper, false);
    return keeper;
  }
  // This asks for the save and returns at once; the file changes in later frames or when the game
  // ends.
  void SaveValue(Keeper& keeper, int value) {
    keeper.value = value;
    Saves().SaveGameProgression();
  }
  // Gives -1 where there is no file that can be read, which none of the tests uses as a saved
  // value.
  int ValueInFile(SectionType section = SectionType::Progress) {
    auto bytes = Files::ReadBytes(FileOf(section));
    return bytes ? Json::ReadBinary(*bytes).AsInt("Value") : -1;
  }
  // Makes the cloud form of a section that holds the number and nothing else, so it lacks whatever
  // a real save stores beside it.
  static std::string TextOf(int value) {
    Json section = Json::Object();
    section.Set("Value", value);
    return CloudCopy::Encode(section);
  }
};

TEST_F(SaveGame, AnotherRunOfTheGameFindsTheStateAndWaitsUntilEverybodyIsReady) {
  EXPECT_FALSE(Saves().HasValidProgress());
  SaveValue(AddKeeper(), 7);
  EXPECT_TRUE(Saves().IsSaving());
  FinishRequests();
  EXPECT_TRUE(Saves().HasValidProgress());

  Start();
  ASSERT_TRUE(Saves().HasValidProgress());
  Keeper& keeper = AddKeeper();
  keeper.ready = false;
  Saves().LoadSection(SectionType::Progress, true);
  FinishRequests();
  // The request has been processed, but the load is not over, because the section waits for its
  // listener. The further frame shows that it goes on waiting.
  Frame();
  EXPECT_EQ(keeper.value, 7);
  EXPECT_TRUE(Saves().IsLoading());
  EXPECT_TRUE(Saves().IsBusy());
  keeper.ready = true;
  Frame();
  // The value was there while the keeper was not ready; activation is the last step and had to
  // wait.
  EXPECT_THAT(keeper.calls, ElementsAre("read", "prepare", "active"));
  EXPECT_FALSE(Saves().IsBusy());
}

TEST_F(SaveGame, WhatIsAskedForWhenTheGameEndsIsStillWritten) {
  // The game ends with the two saves at different points on their way. With 2 frames, for example,
  // 7 and 8 are asked for and 8 must be in the file.
  for (int framesBefore : {0, 1, 2}) {
    Start();
    Keeper& keeper = AddKeeper();
    SaveValue(keeper, framesBefore + 5);
    SaveValue(keeper, framesBefore + 6);
    for (int i = 0; i < framesBefore; ++i) Frame();
    // Destroying the manager has to finish the writing before it returns, as the file is read
    // right after it.
    World::Reset();
    EXPECT_EQ(ValueInFile(), framesBefore + 6);
  }
}

TEST_F(SaveGame, AResetWaitsForItsListenersAndSwallowsSavesOfWhatItClears) {
  Keeper& keeper = AddKeeper();
  SaveValue(keeper, 7);
  FinishRequests();
  keeper.ready = false;
  Saves().ResetGameProgress();
  // The value is cleared at once, but the call that reports the full reset is held back while the
  // listener is not ready.
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_EQ(keeper.value, 0);
  EXPECT_TRUE(keeper.calls.empty());
  // Asked for while the reset is still under way, so it is dropped: neither this 8 nor the cleared
  // 0 may reach the file.
  SaveValue(keeper, 8);
  keeper.ready = true;
  FinishRequests();
  EXPECT_THAT(keeper.calls, ElementsAre("reset"));
  EXPECT_EQ(ValueInFile(), 7) << "a reset leaves the file alone";
}

TEST_F(SaveGame, ANewGameDeletesTheOldFilesAndIsRemembered) {
  SaveValue(AddKeeper(), 7);
  FinishRequests();
  Saves().NewGame();
  EXPECT_TRUE(SaveGameManager::newGameAndNotSavedYet);
  FinishRequests();
  // Looks at the disk again, so that the next check speaks of the files and not of what was
  // remembered about them.
  Saves().RefreshFileInfos();
  EXPECT_FALSE(Saves().HasValidProgress());
  EXPECT_FALSE(Saves().IsBusy());
  // The flag survives the whole new game and is cleared by the first save that is completed after
  // it.
  Saves().SaveGameProgression();
  FinishRequests();
  EXPECT_FALSE(SaveGameManager::newGameAndNotSavedYet);
}

TEST_F(SaveGame, ASaveRightAfterANewGameWritesNothing) {
  SaveValue(AddKeeper(), 7);
  FinishRequests();
  Saves().NewGame();   // Progress comes second
  Saves().SaveGameProgression();
  FinishRequests();
  EXPECT_FALSE(Files::Exists(FileOf(SectionType::Progress)));
}

TEST_F(SaveGame, ADamagedFileIsRefusedAndKeptAside) {
  // One entry is given with its length because it contains zero bytes, at which a plain C string
  // would end.
  const std::string damaged[] = {"", "\x07", "\x03\x01x", std::string("\x02\x01\0\0\0", 5), "\x02\xff\xff\xff\x7f"};
  Keeper& keeper = AddKeeper();
  keeper.value = 3;
  for (const std::string& content : damaged) {
    SCOPED_TRACE(testing::PrintToString(content));
    Files::CreateFolders(Folder + "/0/Save01");
    ASSERT_TRUE(Files::Write(FileOf(SectionType::Progress), content));
    Saves().RefreshFileInfos();
    Saves().LoadSection(SectionType::Progress, true);
    FinishRequests();
    // A refused file must not reach the listener in any way: it is not read, and the section is
    // neither prepared nor activated.
    EXPECT_TRUE(keeper.calls.empty());
    EXPECT_EQ(keeper.value, 3);
    EXPECT_FALSE(Saves().HasValidProgress());
    // The kept copy has the exact bytes, and in each round it has to replace the one of the round
    // before.
    EXPECT_EQ(Files::ReadText(FileOf(SectionType::Progress) + ".damaged"), content);
  }
}

TEST_F(SaveGame, ADamagedFileIsKeptAlsoWhereNobodyLoadsItFirst) {
  // The file is endangered in two ways: a new game deletes it, or a save writes over it without a
  // load before.
  for (bool isNewGame : {true, false}) {
    Start();
    Keeper& keeper = AddKeeper();
    Files::CreateFolders(Folder + "/0/Save01");
    // The first round leaves a copy behind, which would let the second pass without making its
    // own.
    Files::Remove(FileOf(SectionType::Progress) + ".damaged");
    ASSERT_TRUE(Files::Write(FileOf(SectionType::Progress), "damaged"));
    if (isNewGame) Saves().NewGame();
    FinishRequests();
    SaveValue(keeper, 1);
    FinishRequests();
    EXPECT_EQ(ValueInFile(), 1);
    EXPECT_EQ(Files::ReadText(FileOf(SectionType::Progress) + ".damaged"), "damaged");
  }
}

TEST_F(SaveGame, AListenerThatFailsCostsTheOthersNothing) {
  class Broken : public ISaveGameListener, public Entity {
   public:
    void DeserializeSection(SectionType, Json&) override {}
    void SerializeSection(SectionType, Json&) override { throw std::runtime_error("broken"); }
  } broken;
  // Registered before the keeper, so its exception must not end the round through the listeners
  // before the keeper has its turn.
  Saves().RegisterSaveGameListener(SectionType::Progress, broken, false);
  SaveValue(AddKeeper(), 4);
  FinishRequests();
  EXPECT_EQ(ValueInFile(), 4);
}

TEST_F(SaveGame, ASaveDoesNotWaitForEverForTheCloud) {
  SaveValue(AddKeeper(), 1);
  int frames = 0;
  for (; Saves().IsSaving() && frames < 2000; ++frames) {
    World::Post([this] { Saves().saveToCloudEnded = false; });   // takes back whatever the session answered
    Frame();
  }
  EXPECT_FALSE(Saves().IsSaving());
  // 500 frames of 0.02 s are 10 s of game time, the least that the cloud is given before the save
  // goes on without it.
  EXPECT_GE(frames, 500);

  SaveValue(AddKeeper(), 2);
  Saves().LoadGameProgress();   // which needs the disk alone
  for (frames = 0; Saves().IsProcessingRequest() && frames < 2000; ++frames) {
    World::Post([this] { Saves().saveToCloudEnded = false; });
    Frame();
  }
  // Fewer than 100 frames are less than 2 s, so the load cannot have sat out the long wait for the
  // cloud.
  EXPECT_LT(frames, 100);
}

TEST_F(SaveGame, TheCloudCopyReplacesTheSectionsThatItHas) {
  Keeper &keeper = AddKeeper(), &lasting = AddKeeper(SectionType::Persistent);
  SaveValue(keeper, 1);
  FinishRequests();
  std::string text = TextOf(2), length = std::to_string(text.size());

  // The text begins with three lengths, each ended by a $, and the bodies follow without
  // separators. The second length is that of Progress and the third that of Persistent. A length
  // that is no number, is negative or goes beyond the text makes the copy refused, while blanks
  // and a plus sign around a good number are accepted.
  struct {
    std::string data;
    int progress, persistent;   // in the files afterwards
  } cases[] = {
      {"0$0$0$", 1, -1},
      {"", 1, -1},
      {"0$0$0$$", 1, -1},
      {"x$0$0$", 1, -1},
      {"99999999999$0$0$", 1, -1},
      {"0$-1$0$" + text, 1, -1},
      {"0$8$0$AgAA", 1, -1},
      {"0$4$0$!!!!", 1, -1},
      {"0$ +" + length + " $0$" + text, 2, -1},
      {"0$" + length + "$8$" + text + "AwFhAwFh", 2, -1},   // the second is no object
      {"0$0$" + length + "$" + text, 2, 2},
  };
  // The order matters, as all cases work on the same files. The refused ones come first, while
  // Progress holds 1 and Persistent has no file, which reads as -1.
  for (const auto& c : cases) {
    SCOPED_TRACE(c.data);
    Saves().UpdateWithCloudData(c.data);
    EXPECT_EQ(ValueInFile(), c.progress);
    EXPECT_EQ(ValueInFile(SectionType::Persistent), c.persistent);
  }
  EXPECT_EQ(keeper.value, 1) << "the game under way is not disturbed";
  EXPECT_EQ(lasting.value, 2) << "what outlasts it would be lost with the next save";
  EXPECT_TRUE(Files::Exists(FileOf(SectionType::Progress) + ".replaced")) << "it may have been the newer one";

  // The next save sends up what came down, and not nothing in its place.
  SaveValue(keeper, 3);
  EXPECT_FALSE(Saves().IsProcessingRequest()) << "the newer game is gone on with, not replaced";
  // Once the game holds what came from the cloud, it may be saved again, and the same call that
  // did nothing before now writes the 3.
  Saves().LoadSection(SectionType::Progress, true);
  FinishRequests();
  SaveValue(keeper, 3);
  FinishRequests();
  std::string sent = Saves().CloudText();
  CloudCopy::Parts parts = CloudCopy::Split(sent).value();
  // Each TakeText removes its part from the front of Bodies. After the first two parts just the
  // Persistent text is left, which must be what came down.
  parts.TakeText(parts.Lengths[0]);
  EXPECT_EQ(CloudCopy::Decode(parts.TakeText(parts.Lengths[1])).value().AsInt("Value"), 3);
  EXPECT_EQ(parts.Bodies, text);
}

TEST_F(SaveGame, ACopyThatAnEarlierEditionPlayedOnIsNewer) {
  SaveValue(AddKeeper(), 7);
  FinishRequests();
  // Taken from the real file and not from TextOf, so that the copy carries everything the save had
  // stored beside the number.
  Json section = Json::ReadBinary(*Files::ReadBytes(FileOf(SectionType::Progress)));
  section.Set("Value", 50);   // it keeps the count of saves as it found it
  const std::string data = CloudCopy::Join({"", CloudCopy::Encode(section), ""});
  Start();
  Saves().UpdateWithCloudData(data);
  EXPECT_EQ(ValueInFile(), 50);
  EXPECT_EQ(Json::ReadBinary(*Files::ReadBytes(FileOf(SectionType::Progress) + ".replaced")).AsInt("Value"), 7);
  Saves().NewGame();
  FinishRequests();
  // The same text was accepted before the new game. Now it must be refused, or the deleted
  // progress would come back.
  Saves().UpdateWithCloudData(data);
  EXPECT_FALSE(Saves().HasValidProgress()) << "the very game that was ended";
}

TEST_F(SaveGame, WhatALoadReplacesIsNotSavedOverItsFile) {
  SaveValue(AddKeeper(), 7);
  FinishRequests();
  Start();
  Keeper& keeper = AddKeeper();
  Saves().LoadSection(SectionType::Progress, true);
  // The load is already waiting, so this 1 belongs to a game that is about to be replaced. Writing
  // it would destroy the 7 that the load is to bring.
  SaveValue(keeper, 1);
  FinishRequests();
  EXPECT_EQ(keeper.value, 7);
  EXPECT_EQ(ValueInFile(), 7);
}

TEST_F(SaveGame, ALoadThatACloudCopyOvertakesBringsTheCopy) {
  Keeper& keeper = AddKeeper();
  SaveValue(keeper, 1);
  FinishRequests();
  Saves().LoadSection(SectionType::Progress, true);
  Frame();   // the old file is being read
  std::string text = TextOf(2);
  Saves().UpdateWithCloudData("0$" + std::to_string(text.size()) + "$0$" + text);
  FinishRequests();
  // The load began with the file that held 1 but must deliver the 2 that replaced it meanwhile.
  EXPECT_EQ(keeper.value, 2);
  EXPECT_EQ(ValueInFile(), 2);
}

TEST_F(SaveGame, ALoadThatEndsWithItsGameLeavesNothingForTheNext) {
  Keeper& keeper = AddKeeper();
  SaveValue(keeper, 1);
  FinishRequests();
  Saves().LoadSection(SectionType::Progress, true);
  Frame();   // it is being read
  Saves().EndGame();
  while (Saves().IsEndingGame()) Frame();
  keeper.value = 0;
  Files::Remove(FileOf(SectionType::Progress));
  Saves().RefreshFileInfos();
  Saves().LoadSection(SectionType::Progress, true);
  FinishRequests();
  // The file was gone before this load was asked for, so a 1 here could only be left from the read
  // that was cut short.
  EXPECT_EQ(keeper.value, 0);
}

TEST_F(SaveGame, RequestsGoToTheAccountThatTheyWereMadeFor) {
  Keeper& keeper = AddKeeper();
  SaveValue(keeper, 1);
  SaveValue(keeper, 2);
  std::string other = Folder + "/other";
  Files::SetPersistentFolder(other);
  // Both saves are still waiting when the account changes. Folder was set when the fixture was
  // made, so ValueInFile goes on looking into the first account.
  Saves().InitialiseSaveGame();
  EXPECT_FALSE(Saves().HasValidProgress());
  FinishRequests();
  EXPECT_EQ(ValueInFile(), 2);
  EXPECT_FALSE(Files::Exists(other));
  EXPECT_EQ(Saves().CloudText(), "0$0$0$") << "nothing of one player goes to the cloud of another";
}

TEST_F(SaveGame, GoesOnWithWhatTheDiskRefusesAndTriesAgain) {
  Keeper& keeper = AddKeeper();
  // A plain file stands where the folder "0" is needed, so nothing below it can be written until
  // it is removed.
  ASSERT_TRUE(Files::CreateFolders(Folder) && Files::Write(Folder + "/0", "in the way"));
  SaveValue(keeper, 1);
  SaveValue(keeper, 2);
  FinishRequests();
  EXPECT_EQ(ValueInFile(), -1);
  keeper.value = 0;
  // Nothing is on the disk, yet the refused save is still held in memory. It counts as progress,
  // and the load below gets its 2 from there.
  EXPECT_TRUE(Saves().HasValidProgress());
  Saves().LoadGameProgress();
  FinishRequests();
  EXPECT_EQ(keeper.value, 2);
  ASSERT_TRUE(Files::Remove(Folder + "/0"));
  // No new save is asked for: within 400 frames, 8 s of game time, the manager has to try the
  // refused one again by itself.
  for (int i = 0; i < 400; ++i) Frame();
  EXPECT_EQ(ValueInFile(), 2);
}

TEST_F(SaveGame, ARefusedSaveNeverReplacesANewerGame) {
  const std::string text = TextOf(2);
  // The newer game, with the value 2, comes once from the cloud and once from a later save, while
  // the older 1 has been refused by the disk.
  for (bool comesFromCloud : {true, false}) {
    SCOPED_TRACE(comesFromCloud);
    Keeper& keeper = AddKeeper();
    std::filesystem::remove_all(Folder + "/0");
    ASSERT_TRUE(Files::CreateFolders(Folder) && Files::Write(Folder + "/0", "in the way"));
    SaveValue(keeper, 1);
    if (comesFromCloud) {
      Frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(20));   // it is refused, and nobody has heard yet
      Saves().UpdateWithCloudData("0$" + std::to_string(text.size()) + "$0$" + text);
      FinishRequests();
      Frame();
      ASSERT_TRUE(Files::Remove(Folder + "/0"));
    } else {
      FinishRequests();
      ASSERT_TRUE(Files::Remove(Folder + "/0"));
      SaveValue(keeper, 2);
      for (int i = 0; i < 1000 && ValueInFile() != 2; ++i) {
        World::Post([this] { Saves().saveToCloudEnded = false; });   // the cloud has not answered
        Frame();
      }
      // The file has its 2, but the save still waits for the cloud, so the restart below
      // interrupts it at that very point.
      ASSERT_TRUE(Saves().IsSaving());
    }
    // Ending the game writes what is still held back; if that were the refused 1, it would now
    // replace the 2.
    Start();
    EXPECT_EQ(ValueInFile(), 2);
  }
}

TEST_F(SaveGame, WhatACloudCopyReplacesIsKeptFirstWhateverTheDiskRefuses) {
  const std::string text = TextOf(9), kept = FileOf(SectionType::Progress) + ".replaced", full = kept + ".new";
  // Each case says what happens while the copy from the cloud is held back, and what the file
  // holds after that; -1 stands for no file.
  const struct {
    const char* then;
    std::function<void()> happens;
    int value;   // in the file afterwards
  } cases[] = {
      {"there is room again", [&] { Files::Remove(full); }, 9},
      {"the game ends", [&] { Files::Remove(full), Start(); }, 9},
      {"a still newer one comes", [&] { Saves().UpdateWithCloudData(CloudCopy::Join({"", TextOf(10), ""})), Files::Remove(full); }, 10},
      {"another player was there", [&] {
         Files::SetPersistentFolder(Folder + "/other");
         Saves().InitialiseSaveGame();
         Files::SetPersistentFolder(Folder);
         Saves().InitialiseSaveGame();
         Files::Remove(full);
         EXPECT_EQ(CloudCopy::Split(Saves().CloudText())->Bodies, text) << "the older one goes up";
       }, 9},
      {"a new game begins", [&] { Saves().NewGame(), FinishRequests(); }, -1},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.then);
    std::filesystem::remove_all(Folder + "/0");
    Start();
    SaveValue(AddKeeper(), 1);
    FinishRequests();
    // A folder takes the name under which the kept copy is first written, so the old game cannot
    // be put aside and the file must not be replaced yet.
    ASSERT_TRUE(Files::CreateFolders(full));
    Saves().UpdateWithCloudData(CloudCopy::Join({"", text, ""}));
    EXPECT_EQ(ValueInFile(), 1);
    c.happens();
    for (int i = 0; i < 400; ++i) Frame();
    EXPECT_EQ(ValueInFile(), c.value);
    // What is kept is the 1 that was in the file in every case. Where 10 follows 9, the 9 was
    // never in the file and must not take its place.
    EXPECT_EQ(Json::ReadBinary(Files::ReadBytes(kept).value()).AsInt("Value"), 1);
  }
}

TEST_F(SaveGame, NothingOfAGameThatWasDeletedLiesBesideItsFile) {
  ASSERT_TRUE(Files::CreateFolders(Folder + "/0/Save01"));
  // Three sections with four endings make 12 files. The folder must be empty at the end, so a
  // single ending that is overlooked fails the test.
  for (SectionType section : {SectionType::Config, SectionType::Progress, SectionType::Persistent})
    for (const char* ending : {".new", ".replaced", ".replaced.new", ".damaged"})
      ASSERT_TRUE(Files::Write(FileOf(section) + ending, "of a killed program"));
  Saves().DeleteKeptCopies();
  EXPECT_TRUE(std::filesystem::is_empty(Folder + "/0/Save01"));
}

TEST_F(SaveGame, TellsDevelopersHowItIs) {
  AddKeeper(SectionType::Config);
  Saves().SaveConfiguration();
  EXPECT_THAT(Saves().GetDebugText(), testing::StartsWith("SaveGame Info\nSections: \n"
                                                          "    Config: Listeners 2, Loaded True, Active, Exists False\n"));
  // No frame has passed since the save was asked for, so it still stands in the list of requests.
  EXPECT_THAT(Saves().GetDebugText(), testing::EndsWith("\nRequests:\nConfigSave"));
}

// A child saves 1, 2, 3, ... and reports each save that is done; it is killed at some moment. What is in the file then
// is the last one that was reported, or the one after it.
TEST_F(SaveGame, SurvivesBeingKilledAtAnyMoment) {
  World::Reset();   // a fork takes no threads along
  int last = 0;
  for (int round = 0; round < 12; ++round) {
    int pipes[2];
    ASSERT_EQ(pipe(pipes), 0);
    pid_t child = fork();
    if (child == 0) {
      alarm(60);   // should nobody be left to end it
      Start();
      Keeper& keeper = AddKeeper();
      for (int value = last + 1;; ++value) {
        SaveValue(keeper, value);
        while (Saves().IsProcessingRequest()) World::Frame(0.02f);
        // Reported once the request is done, so a number that arrives at the parent must already
        // be in the file. _exit leaves without the cleanup that belongs to the parent's test run.
        if (write(pipes[1], &value, sizeof value) < 0) _exit(1);
      }
    }
    // The parent gives up its own writing end; otherwise the pipe would never end after the child
    // is dead, and the reading loop below would hang.
    close(pipes[1]);
    // Not before the first save, then sooner or later.
    ASSERT_EQ(read(pipes[0], &last, sizeof last), static_cast<ssize_t>(sizeof last));
    // The delay grows from 0 to 18.7 ms over the 12 rounds, so the kill falls at different moments
    // of a save.
    std::this_thread::sleep_for(std::chrono::microseconds(round * 1700));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    // Reads the reports that were still in the pipe, each over the one before, so that last ends
    // as the newest.
    while (read(pipes[0], &last, sizeof last) == static_cast<ssize_t>(sizeof last)) {
    }
    close(pipes[0]);
    int found = ValueInFile();
    EXPECT_TRUE(found == last || found == last + 1) << found << " after " << last;
    // The next child goes on with the number after this one, so a value left from an earlier round
    // cannot pass for a new save.
    last = found;
  }
}

}  // namespace
}  // namespace Talvo
