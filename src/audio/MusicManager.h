#pragma once
// Chooses the music: each musical situation is a state of the music graph, which plays it.

#include "core/Game.h"
#include "core/boot/IGameListener.h"

namespace platform {
class Graph;
}

namespace Talvo {

class MusicManager : public Component, public IGameListener {
  COMPONENT(MusicManager, Component);

 public:
  NESTED_ENUM_TABLE(MusicState, Silence = -10, Lighthouse = 0, Hub = 10, Mill = 20, Forest_Loop01 = 30,
                    Forest_Loop02 = 40, Forest_Loop_BeforeApples = 45, Forest_Kodama01 = 60, Forest_Kodama02 = 65,
                    Forest_Stem = 70, Forest_Return = 80, Tower_Loop = 90, Tower_First_Entry = 100,
                    Tower_Second_Entry = 110, Tower_Stem = 120, Tower_BirdBoss_Loop = 130,
                    Tower_BirdBoss_PauseBattle = 135, Tower_BirdBoss_FinalLoop = 140, Cave_Loop01 = 150,
                    Cave_Loop02 = 160, Cave_Loop03 = 170, Cave_Stem = 180, Cave_EelAmbient = 190, Cave_Return = 200,
                    SkyLoop = 210, Count = 10000);

  void SetMusicState(MusicState state);   // nothing happens when it plays already
  static std::string_view GetState(MusicState state);   // the name of the graph's state
  void OnGameEnded() override { SetMusicState(MusicState::Silence); }

 private:
  Ref<Graph> MusicStateFSM;
};

}  // namespace Talvo
