#pragma once
// The runtime's side of the routines.

#include "platform/scene/Routine.h"

namespace platform {

class RoutineRunner {
 public:
  static RoutineHandle Start(Component& owner, Routine routine);
  static void Continue(bool endOfFrame);   // resumes those whose wait is over
  static void Reset();

 private:
  static void Resume(struct Run& run);
};

}  // namespace platform
