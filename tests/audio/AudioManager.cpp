/*
 * Calls the audio manager directly and checks what it passes on to the sound engine: where events
 * are posted, how they are stopped, which reverbs apply, and when callbacks report. The fixture
 * adds a lamp to the level of RecordedSound, so that sounds on a given object can be told from
 * those that fall back to the manager's own object, "Audio". Posting hands back a playing id, with
 * which a sound can later be stopped or its callback cancelled.
 */
#include "audio/RecordedSound.h"

namespace Talvo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Fixed numbers from several groups pin the hash. If it changed, ids computed here would no longer
// match those stored in the sound data.
TEST(SoundIds, AreTheHashesThatTheSoundProjectUses) {
  using namespace SoundIds;
  EXPECT_EQ(BANKS::INIT, 0x50C63A23u);
  EXPECT_EQ(EVENTS::PLAY_A__HUB_WIND_TOP, 0xF534B8E7u);
  EXPECT_EQ(STATES::ST_KODAMA_MUTE::GROUP, 0xCA6163C2u);
  EXPECT_EQ(STATES::ST_KODAMA_MUTE::STATE::ST_KODAMA_MUTE_OFF, 0xF30CFD48u);
  EXPECT_EQ(BUSSES::MASTER_AUDIO_BUS, 0xE2B7BC37u);
  EXPECT_EQ(SoundId("Pause_Game").value, 0x1F7CE2F6u);   // level data writes names in mixed case
}

class AudioManagerTest : public RecordedSound {
 protected:
  SceneObject& lamp = World::Create("Lamp");
};

TEST_F(AudioManagerTest, EventsSoundWhereTheyArePosted) {
  // An event without a name gives the playing id 0 and never reaches the engine.
  EXPECT_EQ(audio.LaunchEventIfValid(AudioEventRef(), &lamp), 0u);
  EXPECT_EQ(audio.LaunchEventIfValid("", &lamp), 0u);
  EXPECT_THAT(Heard(), IsEmpty());

  std::uint32_t first = audio.LaunchEventIfValid("Play_Sfx_Fish_Flyby", &lamp);
  EXPECT_GT(audio.LaunchEventIfValid("Play_HUD_Positive"), first);
  EXPECT_THAT(Heard(), ElementsAre("Post PLAY_SFX_FISH_FLYBY on Lamp", "Post PLAY_HUD_POSITIVE on Audio"));

  // The call takes the id by reference and sets it to 0, so the second stop with the same variable
  // does nothing. Times go in as seconds and out as whole milliseconds: 0.0004 becomes 0, and 0.25
  // becomes 250.
  audio.StopEventInstance(first, 0.0004f);
  EXPECT_EQ(first, 0u);
  audio.StopEventInstance(first, 1);
  audio.StopEvent("Play_Sfx_Fish_Flyby", 0.25f);
  EXPECT_THAT(Heard(), ElementsAre("StopPlaying, 0 ms", "Stop PLAY_SFX_FISH_FLYBY on Audio, 250 ms"));
}

TEST_F(AudioManagerTest, FourEnvironmentsAreHeard) {
  using Bus = SoundIds::AUX_BUSSES;
  // Five different environments with one given twice: the duplicate takes no second place, and the
  // fifth, BUS_AUX_REVERB_SMALL, has to wait because only four can be heard.
  for (std::uint32_t bus : {Bus::BUS_AUX_REVERB_BIG, Bus::BUS_AUX_REVERB_BIG, Bus::BUS_AUX_REVERB_CAVE,
                            Bus::BUS_AUX_REVERB_EXTERIOR, Bus::BUS_AUX_REVERB_MED, Bus::BUS_AUX_REVERB_SMALL})
    audio.ActivateEnvironment(bus);
  Heard();
  // An object receives the current reverbs just before the event is posted on it, so that the
  // sound begins with them.
  audio.LaunchEventIfValid("Play_HUD_Positive", &lamp);
  EXPECT_THAT(Heard(), ElementsAre("SetReverbs BUS_AUX_REVERB_BIG BUS_AUX_REVERB_CAVE BUS_AUX_REVERB_EXTERIOR "
                                   "BUS_AUX_REVERB_MED on Lamp",
                                   "Post PLAY_HUD_POSITIVE on Lamp"));
  // One call is enough although this environment was activated twice; activations are not counted.
  audio.DeactivateEnvironment(Bus::BUS_AUX_REVERB_BIG);   // lets the fifth in
  EXPECT_THAT(Heard(), ElementsAre("SetReverbs BUS_AUX_REVERB_CAVE BUS_AUX_REVERB_EXTERIOR BUS_AUX_REVERB_MED "
                                   "BUS_AUX_REVERB_SMALL on Audio"));
  for (std::uint32_t bus : {Bus::BUS_AUX_REVERB_CAVE, Bus::BUS_AUX_REVERB_EXTERIOR, Bus::BUS_AUX_REVERB_MED,
                            Bus::BUS_AUX_REVERB_SMALL})
    audio.DeactivateEnvironment(bus);
  // Only the last line matters here: an empty list of reverbs, which clears those on the manager's
  // object.
  EXPECT_EQ(Heard().back(), "SetReverbs on Audio");
  audio.LaunchEventIfValid("Play_HUD_Positive", &lamp);   // keeps the echoes that it has
  EXPECT_THAT(Heard(), ElementsAre("Post PLAY_HUD_POSITIVE on Lamp"));
}

TEST_F(AudioManagerTest, Mutes) {
  audio.SetMuteAll(AudioManager::MuteAllType::MuteAll);
  EXPECT_THAT(Heard(), ElementsAre("SetState ST_MIXER_MUTEALL ST_MIXER_MUTEALL_ACTIVATE", "Post STOP_ALL_GAME on Audio"));
  audio.SetMuteAll(AudioManager::MuteAllType::MuteAll_FromMenu);
  EXPECT_THAT(Heard(), ElementsAre("Post STOP_ALL_GAME_FADE on Audio"));
}

TEST_F(AudioManagerTest, PlayingSoundsReportAsLongAsSomebodyListens) {
  std::vector<std::uint32_t> kinds;
  SceneObject& listener = World::Create("Listener");
  // The component named here owns the callback; reports are to end when its object is destroyed.
  // The three flags are combined, and each report brings a single kind.
  SoundCallback callback{SoundCallback::EndOfEvent | SoundCallback::Marker | SoundCallback::Duration,
                         &listener.AddComponent<AudioManager>(), [&](SoundCallback::Kind kind) { kinds.push_back(kind); }};
  audio.LaunchEventIfValid("Play_SFX_Sing_Voice_01", nullptr, callback);
  std::uint32_t cancelled = audio.LaunchEventIfValid("Play_SFX_Sing_Voice_01", nullptr, callback);
  // Both posts share one callback, but cancelling goes by playing id: three reports arrive below,
  // not six.
  audio.CancelEventCallback(cancelled);
  EXPECT_THAT(kinds, IsEmpty());
  // Reports come during frames, never from the post itself, and 4 s are enough for the sound to
  // end.
  for (int i = 0; i < 40; ++i) World::Frame(0.1f);
  EXPECT_THAT(kinds, ElementsAre(SoundCallback::Duration, SoundCallback::Marker, SoundCallback::EndOfEvent));

  kinds.clear();
  std::uint32_t stopped = audio.LaunchEventIfValid("Play_SFX_Sing_Voice_01", nullptr, callback);
  World::Frame(0.1f);
  // A sound stopped early never gets to its marker but still reports its end, on which waiting
  // code can rely.
  audio.StopEventInstance(stopped, 0);
  World::Frame(0.1f);
  EXPECT_THAT(kinds, ElementsAre(SoundCallback::Duration, SoundCallback::EndOfEvent));

  kinds.clear();
  audio.LaunchEventIfValid("Play_SFX_Sing_Voice_01", nullptr, callback);
  World::Destroy(listener);
  for (int i = 0; i < 40; ++i) World::Frame(0.1f);
  EXPECT_THAT(kinds, IsEmpty());
}

}  // namespace
}  // namespace Talvo
