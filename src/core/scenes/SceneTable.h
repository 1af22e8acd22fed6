#pragma once
// All scenes, and where they lie. A scene file says two things beside its "objects":
//   "lands": ["Forest"]     what it is a part of, or lies behind; the first one's sounds come with it
//   "span": [-15, 40]       how far a level reaches, where that is farther than its links
// Everything else follows from that. The files are read once.

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/scenes/WorldManager.h"

namespace Talvo {

struct SceneTable {
  struct Beginning {
    WorldManager::SceneID scene;
    float x;
  };
  std::vector<WorldManager::SceneInfo> scenes;
  std::map<std::string, std::optional<Range>> lands;   // from where to where their levels reach
  std::map<std::string, Beginning> beginnings;         // by the ComponentID of the chapter's spawn point

  // What has to be there when a chapter begins, with the scene of its spawn point at the end; none without that.
  std::vector<WorldManager::SceneID> ScenesAround(const std::string& spawnPoint) const;

  static const SceneTable& Get();
  static void Forget();   // the files are others now
};

}  // namespace Talvo
