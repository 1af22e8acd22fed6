/*
 * Runs small levels frame by frame and compares the calls that reach the sound engine with
 * expected lines of text. The fixtures hand their objects as JSON to RecordedSound, which loads
 * them and starts recording; a test then moves the girl, a graph, a timeline or a sprite and reads
 * Heard(). Since Heard() also empties the record, an expectation covers just the time since the
 * last read, and a bare Heard() throws calls away. MusicTest stands apart: it loads a template
 * itself and looks at a graph's state, not at calls.
 */
#include "audio/MusicManager.h"
#include "audio/RecordedSound.h"
#include "core/Utils.h"
#include "platform/animation/Graph.h"
#include "platform/animation/Timeline.h"

namespace Talvo {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// --- volumes and the girl ----------------------------------------------------------------------------------------

constexpr const char* Volumes = R"(
  {"name": "Girl", "tag": "PlayerCollider", "position": [10, 0],
   "components": [{"type": "CircleCollider"}, {"type": "RigidBody", "m_BodyType": "Kinematic"}]},
  {"name": "Door", "position": [10, 0], "components": [{"type": "BoxCollider", "m_IsTrigger": true},
    {"type": "AudioActionTrigger", "Action": {"m_Name": "Play_SFX_Fish_Flyby", "m_TargetObject": "#river"}}]},
  {"name": "River", "id": "river", "position": [20, 0], "components": [{"type": "BoxCollider", "m_IsTrigger": true},
    {"type": "AudioEventArea", "m_StartEvent": "Play_River", "m_StopEvent": "Stop_River", "AmbienceMultiplier": 0.5}]},
  {"name": "Cave", "position": [30, 0], "components": [{"type": "BoxCollider", "m_IsTrigger": true},
    {"type": "AudioEnvironmentArea", "m_Type": "Reverb_Cave"}]},
  {"name": "Other cave", "position": [90, 0], "components": [{"type": "AudioEnvironmentArea", "m_Type": "Reverb_Cave"}]},
  {"name": "Storm", "position": [40, 0], "components": [{"type": "BoxCollider", "m_IsTrigger": true},
    {"type": "AudioStateArea", "StateName": "ST_DesertStorm", "ActivateName": "ST_DesertStorm_On",
     "OffName": "ST_DesertStorm_Off"}]},
  {"name": "Rain", "position": [50, 0], "components": [{"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [4, 4]},
    {"type": "AudioSpatialRTPC", "m_RTPCName": "GP_RainVolume", "m_SpatialType": "RightToLeft", "m_Collider": "#rain"}],
   "id": "rain"},
  {"name": "Fountain", "position": [60, 0], "components": [
    {"type": "AudioDistanceEventArea", "Pivot": "#fountain", "TriggerOnce": true,
     "m_StartEvent": "Play_Fountain", "m_StopEvent": "Stop_Fountain"}], "id": "fountain"})";

// The volumes stand ten or more apart along the x axis, so that a single number says which of them
// the girl is in, and x = 0 lies outside them.
class VolumesTest : public RecordedSound {
 protected:
  VolumesTest() : RecordedSound(Volumes) {}

  // Moves both the girl's object, which carries the collider, and the global position, then runs
  // one frame so that the volumes can react. What it returns is therefore the sound of that one
  // step.
  std::vector<std::string> GoTo(float x) {
    World::FindByName("Girl")->SetPosition({x, 0, 0});
    Utils::MainCharacterPosition = {x, 0, 0};
    Frames(1);
    return Heard();
  }
};

// One long walk whose steps build on each other: what was already triggered, sent or destroyed
// decides what the later visits sound like, so lines cannot be reordered freely.
TEST_F(VolumesTest, AreHeardWhereSheIs) {
  EXPECT_THAT(GoTo(10), ElementsAre("Post PLAY_SFX_FISH_FLYBY on River"));   // she began inside
  GoTo(0);
  EXPECT_THAT(GoTo(10), IsEmpty());                                          // only the first time
  // The multiplier is sent on the first visit alone, because leaving does not set it back and the
  // second visit would repeat the same value. Start and stop both read "Post on Audio", since
  // Heard() leaves out ids that have no name in SoundIds.h.
  for (int visit = 0; visit < 2; ++visit) {
    if (visit == 0)
      EXPECT_THAT(GoTo(20), ElementsAre("SetParameter GP_AMBIANCEMULTIPLIER = 0.5", "Post on Audio"));
    else
      EXPECT_THAT(GoTo(20), ElementsAre("Post on Audio"));
    EXPECT_THAT(GoTo(0), ElementsAre("Post on Audio"));
  }
  // A second area with the same reverb is switched off before she enters the first and destroyed
  // while she stands in it. Its end must not take away the reverb that the first one still holds,
  // hence the silence in the next frame.
  SceneObject& otherCave = *World::FindByName("Other cave");
  otherCave.SetActive(false);
  EXPECT_THAT(GoTo(30), Contains("SetReverbs BUS_AUX_REVERB_CAVE on Audio"));
  World::Destroy(otherCave);
  EXPECT_THAT(GoTo(30), IsEmpty());
  EXPECT_THAT(GoTo(0), ElementsAre("SetReverbs on Audio"));
  EXPECT_THAT(GoTo(40), ElementsAre("SetState ST_DESERTSTORM ST_DESERTSTORM_ON"));
  EXPECT_THAT(GoTo(0), ElementsAre("SetState ST_DESERTSTORM ST_DESERTSTORM_OFF"));
  // The box is 4 wide around x = 50, so it runs from 48 to 52, and the value grows from right to
  // left: at 49 it is (52 - 49) / 4 = 75 percent. Leaving on the left gives the full 100.
  EXPECT_THAT(GoTo(49), ElementsAre("SetParameter GP_RAINVOLUME on Audio = 75"));
  EXPECT_THAT(GoTo(0), ElementsAre("SetParameter GP_RAINVOLUME on Audio = 100"));
  // The fountain at 60 has no collider and goes by distance: 5 away it starts, 5.1 away it stops.
  // Coming back to its very centre stays silent because of TriggerOnce.
  EXPECT_THAT(GoTo(55), ElementsAre("Post on Audio"));                       // just in reach
  EXPECT_THAT(GoTo(54.9f), ElementsAre("Post on Audio"));
  EXPECT_THAT(GoTo(60), IsEmpty());
}

// Destroying an area while she is inside has to post its stop event, or the river would go on
// sounding without its object. GoTo() has already taken the calls of the entry out of the record.
TEST_F(VolumesTest, EndWithTheirObject) {
  GoTo(20);
  World::Destroy(*World::FindByName("River"));
  Frames(1);
  EXPECT_THAT(Heard(), ElementsAre("Post on Audio"));
}

// --- graphs ------------------------------------------------------------------------------------------------------

class SoundGraphTest : public RecordedSound {
 protected:
  // A chain in which each state waits for the FINISHED of its own action. "No bank" names no bank
  // on purpose and must finish all the same, "Battle" has no way out, and "Quiet" can be reached
  // only through GoTo().
  SoundGraphTest() : RecordedSound(R"({"name": "Logic", "components": [{"type": "Graph", "states": [
      {"name": "Bank", "actions": [{"type": "AudioActionGraph",
         "Action": {"m_Action": "LoadBank", "m_Name": "BNK_Level_Sky", "m_LoadBankAsync": true}}],
       "transitions": [{"event": "FINISHED", "to": "No bank"}]},
      {"name": "No bank", "actions": [{"type": "AudioActionGraph",
         "Action": {"m_Action": "LoadBank", "m_LoadBankAsync": true}}],
       "transitions": [{"event": "FINISHED", "to": "Later"}]},
      {"name": "Later", "actions": [{"type": "AudioPlaySoundWithDelayAction", "EventName": "Play_HUD_Positive"}],
       "transitions": [{"event": "FINISHED", "to": "Song"}]},
      {"name": "Song", "actions": [{"type": "AudioMusicActionGraph", "EventOnStart": "Play_M_Credits",
         "ExitOnEndSound": true}], "transitions": [{"event": "FINISHED", "to": "Battle"}]},
      {"name": "Battle", "actions": [{"type": "AudioMusicActionGraph", "EventOnStart": "Play_M_BirdBoss_Battle",
         "EventOnExit": "Stop_M_BirdBoss_Battle"}]},
      {"name": "Quiet"}]}]})") {}

  // The base class has loaded the level before this member is initialised, so the search finds the
  // graph.
  Graph& graph = *World::Find<Graph>();
};

TEST_F(SoundGraphTest, StatesLastAsLongAsTheirSounds) {
  std::vector<std::pair<std::string, int>> states{{"", 0}};   // with the frames that each lasted
  // The bound of 100 frames in one state ends the loop if a sound never reports its end; the
  // comparison below then fails instead of the test hanging.
  while (states.back().first != "Battle" && states.back().second < 100) {
    Frames(1);
    if (states.back().first != graph.ActiveStateName()) states.push_back({graph.ActiveStateName(), 0});
    ++states.back().second;
  }
  // Whole-number division: 10 to 19 frames of 0.1 s count as 1, fewer than 10 as 0. "No bank" is
  // missing from the expected list because it is entered and left within one frame and so is never
  // seen at the end of one.
  for (auto& [name, duration] : states) duration /= 10;   // in seconds
  EXPECT_THAT(states, ElementsAre(std::pair("", 0), std::pair("Bank", 0), std::pair("Later", 1), std::pair("Song", 3),
                                  std::pair("Battle", 0)));
}

TEST_F(SoundGraphTest, BattleMusicThatStaysSilentIsStartedThreeTimes) {
  Frames(1);
  Heard();
  graph.GoTo("Battle");
  Frames(50);
  EXPECT_THAT(Heard(), ElementsAre("Post PLAY_M_BIRDBOSS_BATTLE on Audio"));   // it reported its duration

  SoundEngine::Suspend();   // nothing reports any more
  // Entering the state again starts the music anew, now without any report. The Heard() after it
  // discards that first start, which is why only two of the three starts appear in the list below.
  graph.GoTo("Battle");
  Heard();
  // After 0.9 s there is no second attempt yet. The following 10 s are long enough to show that
  // the attempts also come to an end.
  Frames(9);
  EXPECT_THAT(Heard(), IsEmpty());
  Frames(100);
  std::string start = "Post PLAY_M_BIRDBOSS_BATTLE on Audio", stop = "Stop PLAY_M_BIRDBOSS_BATTLE on Audio, 0 ms";
  EXPECT_THAT(Heard(), ElementsAre(stop, start, stop, start));

  graph.GoTo("Battle");
  // After 1.1 s the first stop has been sent and its start is still due. Leaving the state has to
  // drop that start: in the next 3 s only the exit event may be heard.
  Frames(11);
  Heard();
  graph.GoTo("Quiet");      // between a stop and the next start
  Frames(30);
  EXPECT_THAT(Heard(), ElementsAre("Post STOP_M_BIRDBOSS_BATTLE on Audio"));
}

// Goes through the enum by its table, so a situation added later is checked too and fails if the
// graph has no state of that name. The single frame before lets the components start; after that
// the graph must change within SetMusicState() itself, as no further frame runs.
TEST(MusicTest, EachSituationHasItsMusic) {
  World::Reset();
  SceneObject& music = World::Instantiate(World::LoadTemplate("templates/Music.json"));
  World::Frame(0.1f);
  MusicManager& manager = *music.GetComponent<MusicManager>();
  const Graph& graph = *music.GetComponent<Graph>();
  for (const auto& row : EnumRows<MusicManager::MusicState>()) {
    auto state = static_cast<MusicManager::MusicState>(row.value);
    // Count is the number of situations, not one of them.
    if (state == MusicManager::MusicState::Count) continue;
    manager.SetMusicState(state);
    EXPECT_EQ(graph.ActiveStateName(), MusicManager::GetState(state));
  }
  World::Reset();
}

// --- timelines ---------------------------------------------------------------------------------------------------

class TimelineSoundTest : public RecordedSound {
 protected:
  // The second clip lasts 0.04 s, less than a frame of 0.1 s, and names no event: passing it must
  // be silent.
  TimelineSoundTest() : RecordedSound(R"({"name": "Scene", "components": [{"type": "Timeline", "playOnStart": false,
      "tracks": [{"type": "AudioTimelineLaunchEventTrack", "clips": [
        {"type": "AudioTimelineLaunchEventClip", "start": 0.25, "duration": 0.5, "EventName": "Play_HUD_Positive"},
        {"type": "AudioTimelineLaunchEventClip", "start": 1.95, "duration": 0.04}]}]}]})") {}
  Timeline& timeline = *World::Find<Timeline>();
};

TEST_F(TimelineSoundTest, EachPassOverAClipIsHeard) {
  timeline.Play();
  Frames(3);
  EXPECT_THAT(Heard(), IsEmpty());
  Frames(5);
  EXPECT_THAT(Heard(), ElementsAre("Post PLAY_HUD_POSITIVE on Audio"));
  // Going back to the start makes the clip due again, although it has sounded before.
  timeline.SetTime(0);
  Frames(10);
  EXPECT_THAT(Heard(), ElementsAre("Post PLAY_HUD_POSITIVE on Audio"));
  Frames(12);
  EXPECT_FALSE(timeline.IsPlaying());

  // Starting at 1 skips the first clip, which ends at 0.75. The empty record at the end also
  // covers the 12 frames before, in which the nameless clip was passed.
  timeline.initialTime = 1;   // behind the clip
  timeline.Play();
  Frames(5);
  EXPECT_THAT(Heard(), IsEmpty());
}

// --- animations --------------------------------------------------------------------------------------------------

class AnimationSoundTest : public RecordedSound {
 protected:
  AnimationSoundTest() : RecordedSound(R"(
      {"name": "Crab", "id": "crab", "components": [{"type": "AudioEventHandler", "m_SoundObject": "#crab",
          "Events": ["Play_SFX_Lighthouse_Crabs_Hide"]}]},
      {"name": "Reach", "id": "reach", "position": [10, 0], "components": [
        {"type": "AudioEventHandlerDistanceEnabler", "AudioEventHandler": ["#crab"], "Pivot": "#reach"}]},
      {"name": "Fish", "id": "fish", "components": [{"type": "SpriteRenderer"},
        {"type": "AudioSimpleSpriteAnimator", "m_Renderer": "#fish",
         "m_Animations": [{"Duration": 0.4, "Loop": true, "Sprites": [null, null, null, null]}],
         "m_AudioEvents": [{"FrameIdx": 2, "Event": "Play_SFX_Sky_Fish"}]}]})") {}
};

TEST_F(AnimationSoundTest, HandlersPlayNearTheGirl) {
  SceneObject& crab = *World::FindByName("Crab");
  auto playAt = [&](float x) {
    Utils::MainCharacterPosition = {x, 0, 0};
    Frames(1);
    Heard();
    // The handler has one event, so only index 0 plays; -1 and 1 lie outside the list and must do
    // nothing.
    for (double index : {-1, 0, 1}) crab.Call("PlayAudioEventByIndex", index);
    crab.Call("PlayAudioGlobalEvent", std::string("Play_HUD_Positive"));
    return Heard();
  };
  // The pivot is at x = 10: 5 away the handler is off, for its own events and for global ones, and
  // 4 away it is on. The frame in playAt lets the enabler notice the new distance before the calls
  // are made.
  EXPECT_THAT(playAt(5), IsEmpty());   // just out of reach
  EXPECT_THAT(playAt(6), ElementsAre("Post PLAY_SFX_LIGHTHOUSE_CRABS_HIDE on Crab", "Post PLAY_HUD_POSITIVE on Audio"));
}

TEST_F(AnimationSoundTest, FramesSoundOnceInEachPass) {
  // A pass of 0.4 s with four sprites shows each for 0.1 s, so frame 2 begins at 0.2, 0.6 and 1.0,
  // three times within 1.25 s. It stays for about ten steps each time but may sound only at the
  // first.
  for (int i = 0; i < 125; ++i) World::Frame(0.01f);   // three passes
  EXPECT_EQ(Heard(), std::vector<std::string>(3, "Post PLAY_SFX_SKY_FISH on Audio"));
}

}  // namespace
}  // namespace Talvo
