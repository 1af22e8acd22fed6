#pragma once
// A small creature that follows paths, for whoever holds it.

#include "core/Game.h"

namespace Talvo {

class Boid;
class IBoidPath;

class IBoidOwner {
 public:
  virtual ~IBoidOwner() = default;
  virtual void AcquireBoid(Boid& boid) = 0;
  virtual void ReleaseBoid(Boid& boid) = 0;
};

class Boid : public Component {
  COMPONENT(Boid, Component);

 public:
  IBoidOwner* Owner() const { return m_Owner; }       // none: free
  void RequestOwnership(IBoidOwner* newOwner);        // the old owner lets it go first
  IBoidPath* TargetPath() const { return m_TargetPath; }
  void SetTargetPath(IBoidPath* path) { m_TargetPath = path; }

 private:
  Ref<IBoidOwner> m_Owner;
  IBoidPath* m_TargetPath = nullptr;
};

}  // namespace Talvo
