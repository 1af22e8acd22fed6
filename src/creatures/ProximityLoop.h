#pragma once

#include "audio/AudioManager.h"

namespace Talvo {

// A sound that goes on as long as somebody may hear it.
struct ProximityLoop {
  SoundId play, stop;
  bool playing = false;

  void Update(bool audible, SceneObject* target = nullptr) {
    if (audible == playing) return;
    playing = audible;
    AudioManager::Post(audible ? play : stop, target);
  }
};

}  // namespace Talvo
