/*
 * Turns a musical situation into the name of a state and sends the music graph there.
 * SetMusicState asks GetState for the name, compares it with the graph's active state and moves
 * the graph only if they differ. Without a graph the request is dropped.
 */
#include "audio/MusicManager.h"

#include "platform/animation/Graph.h"

namespace Talvo {

FIELDS(MusicManager, MusicStateFSM);

void MusicManager::SetMusicState(MusicState state) {
  std::string_view name = GetState(state);
  if (MusicStateFSM && MusicStateFSM->ActiveStateName() != name) MusicStateFSM->GoTo(name);
}

std::string_view MusicManager::GetState(MusicState state) {
  // The texts have to match the names of the graph's states, and they do not simply follow from
  // the enum: the bird boss states, for one, have no "Tower" in front.
  switch (state) {
    case MusicState::Silence: return "Silence";
    case MusicState::Lighthouse: return "Lighthouse";
    case MusicState::Hub: return "Hub";
    case MusicState::Mill: return "Mill";
    case MusicState::Forest_Loop01: return "Forest Loop01";
    case MusicState::Forest_Loop02: return "Forest Loop02";
    case MusicState::Forest_Loop_BeforeApples: return "Forest Loop BeforeApples";
    case MusicState::Forest_Kodama01: return "Forest Kodama01";
    case MusicState::Forest_Kodama02: return "Forest Kodama02";
    case MusicState::Forest_Stem: return "Forest Stem";
    case MusicState::Forest_Return: return "Forest Return";
    case MusicState::Tower_Loop: return "Tower Loop";
    case MusicState::Tower_First_Entry: return "Tower First Entry";
    case MusicState::Tower_Second_Entry: return "Tower Second Entry";
    case MusicState::Tower_Stem: return "Tower Stem";
    case MusicState::Tower_BirdBoss_Loop: return "Bird Boss Loop";
    case MusicState::Tower_BirdBoss_PauseBattle: return "Bird Boss Pause Battle";
    case MusicState::Tower_BirdBoss_FinalLoop: return "Bird Boss Final Loop";
    case MusicState::Cave_Loop01: return "Cave Loop01";
    case MusicState::Cave_Loop02: return "Cave Loop02";
    case MusicState::Cave_Loop03: return "Cave Loop03";
    case MusicState::Cave_Stem: return "Cave Stem";
    case MusicState::Cave_EelAmbient: return "Cave Eel Ambient";
    case MusicState::Cave_Return: return "Cave Return";
    case MusicState::SkyLoop: return "Sky Loop";
    case MusicState::Count: break;
  }
  // Reached by Count and by numbers that are no enumerator.
  return "NONE";
}

}  // namespace Talvo
