#pragma once
// Objects of the game that the game service calls by number and by the name of a method. It calls from any thread; they hear
// it on the main thread, in order, at the beginning of a frame.

#include <span>

#include "core/Game.h"
#include "platform/system/NativeLibrary.h"
#include "publisher/Event.h"
#include "publisher/services/Verel.h"

namespace Talvo {

inline constexpr NativeLibrary TollaLibrary{"tolla"};

using VerelBytes = std::span<const std::uint8_t>;

struct VerelMethod {
  const char* name;
  void (*call)(std::int32_t result, VerelBytes data);
};

class VerelObject {
 public:
  VerelObject(const char* typeName, std::span<const VerelMethod> methods);   // registers it, for good unless it is removable
  virtual ~VerelObject();

  const std::uint64_t ObjectId;
  const char* const TypeName;
  const std::span<const VerelMethod> Methods;
  float UpdateTimeLeft = -1;   // seconds until OnTimeOut
  bool Removable = false;      // forgotten with the next frame

  void Update(float seconds);
  virtual void OnUpdate(float) {}
  virtual void OnTimeOut() {}
  virtual void PerformVoidMethodWithId(std::int32_t) {}
  virtual void OnAppQuit() {}
  virtual void OnManagerDisable() {}
};

// A method of the service's answers: raises the event with the record, unless nobody listens or it is damaged.
template <auto& event>
void RaiseDecoded(std::int32_t, VerelBytes data) {
  [&]<class Record>(const Event<void(const Record&)>& heard) {
    Record record;
    if (!heard.Empty() && data.data() && Decode(record, data)) heard.Raise(record);
  }(event);
}

class VerelObjectManager : public Component {
  COMPONENT(VerelObjectManager, Component);

 public:
  static void Init();   // makes it, kept across scenes; from here on the service can call

  ~VerelObjectManager() override;
  void OnUpdate() override;
  void OnDisable() override;
};

}  // namespace Talvo
