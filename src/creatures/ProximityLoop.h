#pragma once

#include "audio/AudioManager.h"

namespace Talvo {

// A sound that goes on as long as somebody may hear it.
struct ProximityLoop {
  bool playing = false;

  void Update(bool audible, SoundId play, SoundId stop, SceneObject* target = nullptr) {
    if (audible == playing) return;
    playing = audible;
    AudioManager::Post(audible ? play : stop, target);
  }
};

}  // namespace Talvo
