#pragma once

namespace platform {
class Collider;
}

namespace Talvo {

// What a ColliderEventTrigger elsewhere in the level tells of the girl's coming and going.
class RemoteTriggerableObject {
 public:
  virtual ~RemoteTriggerableObject() = default;
  virtual void OnColliderEnterTrigger(platform::Collider& collider) = 0;
  virtual void OnColliderExitTrigger(platform::Collider& collider) = 0;
};

}  // namespace Talvo
