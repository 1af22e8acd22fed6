/*
 * Passes the calls of a native library on to objects of the game. A call arrives in one of the
 * OnSend functions with an object's number, and is posted to the world; there PostTo looks the
 * object up and Perform picks its method by name. Objects put themselves on a shared list when
 * constructed, and are announced to the library by Init or, once the manager exists, by their own
 * constructor. The manager updates them and drops the removable ones.
 */
#include "publisher/services/VerelObjectManager.h"

#include <cstring>

#include "platform/system/Clock.h"

namespace Talvo {

FIELDS(VerelObjectManager);

namespace {

// Made with new and never freed, so that objects destroyed during static destruction still find
// the list to leave.
std::vector<VerelObject*>& Objects() {
  static auto& objects = *new std::vector<VerelObject*>;
  return objects;
}
Ref<VerelObjectManager> s_Instance;

void Announce(const VerelObject& object) { TollaLibrary.Call("Pemra_addPlatformObject", object.ObjectId, object.TypeName); }
// Also runs in the manager's destructor, where an exception that got out would end the program.
void AnnounceEnd(const VerelObject& object) {
  try {
    TollaLibrary.Call("Pemra_removePlatformObject", object.ObjectId);
  } catch (const std::exception& e) {
    Log::Error(e.what());
  }
}

template <class Call>
void PostTo(std::uint64_t id, Call call) {
  // Captures the number and not a pointer: the object may be gone when the call runs, and then
  // nothing happens. Returning after the match keeps the loop off a list that the call may have
  // changed.
  World::Post([id, call = std::move(call)] {
    for (VerelObject* object : Objects())
      if (object->ObjectId == id) return call(*object);
  });
}

void Perform(std::uint64_t id, const char* method, std::int32_t result, const std::uint8_t* data, std::int32_t length) {
  std::vector<std::uint8_t> copy;
  // The bytes are the caller's, so the posted call carries a copy. A null pointer or a length of 0
  // or less leaves it empty.
  if (data && length > 0) copy.assign(data, data + length);
  PostTo(id, [name = std::string(method ? method : ""), result, copy = std::move(copy), hasData = data != nullptr](VerelObject& object) {
    static constexpr std::uint8_t Nothing = 0;   // no data is not the same as data without bytes
    // An empty text gives 0 bytes at a non-null address, a bare result 0 bytes at null, which
    // RaiseDecoded ignores.
    const VerelBytes bytes = copy.empty() ? VerelBytes(hasData ? &Nothing : nullptr, std::size_t{0}) : VerelBytes(copy);
    for (const VerelMethod& m : object.Methods)
      if (name == m.name) return m.call(result, bytes);
  });
}

// --- what the service calls ----------------------------------------------------------------------------------------

void OnSendMessage(std::uint64_t id, const char* method, const char* text) {
  Perform(id, method, 0, reinterpret_cast<const std::uint8_t*>(text), text ? static_cast<std::int32_t>(std::strlen(text)) : 0);
}
void OnSendResult(std::uint64_t id, const char* method, std::int32_t result) { Perform(id, method, result, nullptr, 0); }
void OnSendBuffer(std::uint64_t id, const char* method, const std::uint8_t* data, std::int32_t length) {
  Perform(id, method, 0, data, length);
}
void OnSendResultBuffer(std::uint64_t id, const char* method, std::int32_t result, const std::uint8_t* data, std::int32_t length) {
  Perform(id, method, result, data, length);
}
void OnSendVoidMethod(std::uint64_t id, std::int32_t methodId) {
  PostTo(id, [methodId](VerelObject& object) { object.PerformVoidMethodWithId(methodId); });
}
// Nothing in the game takes pointers into the service's memory.
void OnSendStruct(std::uint64_t, const char*, const void*) {}
void OnSendResultStruct(std::uint64_t, const char*, const void*, std::int32_t) {}
void OnSendResultStructBuffer(std::uint64_t, const char*, const void*, std::int32_t, const void*, std::int32_t) {}

}  // namespace

// --- objects -------------------------------------------------------------------------------------------------------

static std::uint64_t NextId() {
  static std::uint64_t s_Next = 1;
  return s_Next++;
}

VerelObject::VerelObject(const char* typeName, std::span<const VerelMethod> methods)
    : ObjectId(NextId()), TypeName(typeName), Methods(methods) {
  Objects().push_back(this);
  if (s_Instance) Announce(*this);
}
VerelObject::~VerelObject() { std::erase(Objects(), this); }

void VerelObject::Update(float seconds) {
  OnUpdate(seconds);
  // A time of 0.05 with frames of 0.03 goes to 0.02 and then to -0.01, which calls OnTimeOut once;
  // after that it stands still until it is set again.
  if (UpdateTimeLeft > 0 && (UpdateTimeLeft -= seconds) <= 0) OnTimeOut();
}

// --- the manager ---------------------------------------------------------------------------------------------------

void VerelObjectManager::Init() {
  if (s_Instance) return;
  TollaLibrary.Call("Pemra_setVerelSendMessageCallback", &OnSendMessage);
  TollaLibrary.Call("Pemra_setVerelSendStructCallback", &OnSendStruct);
  TollaLibrary.Call("Pemra_setVerelSendResultCallback", &OnSendResult);
  TollaLibrary.Call("Pemra_setVerelSendResultStructCallback", &OnSendResultStruct);
  TollaLibrary.Call("Pemra_setVerelSendBufferCallback", &OnSendBuffer);
  TollaLibrary.Call("Pemra_setVerelSendResultBufferCallback", &OnSendResultBuffer);
  TollaLibrary.Call("Pemra_setVerelSendResultStructBufferCallback", &OnSendResultStructBuffer);
  TollaLibrary.Call("Pemra_setVerelSendVoidMethodCallback", &OnSendVoidMethod);
  // Comes after the callbacks are set, so that the library can reach an object as soon as it hears
  // of it.
  for (const VerelObject* object : Objects()) Announce(*object);
  SceneObject& object = World::Create("VerelObjectManager");
  World::KeepAcrossLoads(object);
  s_Instance = &object.AddComponent<VerelObjectManager>();
}

VerelObjectManager::~VerelObjectManager() {
  // Goes over a copy, so that an object that registers another or deletes itself in OnAppQuit does
  // not upset the loop.
  for (VerelObject* object : std::vector(Objects())) object->OnAppQuit();
  for (const VerelObject* object : Objects()) AnnounceEnd(*object);
}

void VerelObjectManager::OnUpdate() {
  // By index, with the size read anew: an update may construct objects, which can move the list's
  // storage.
  for (std::size_t i = 0; i < Objects().size(); ++i) Objects()[i]->Update(Clock::Delta());
  // The list owns nothing: a dropped object lives on, and its destructor then finds nothing to
  // erase.
  std::erase_if(Objects(), [](const VerelObject* object) {
    if (object->Removable) AnnounceEnd(*object);
    return object->Removable;
  });
}

void VerelObjectManager::OnDisable() {
  for (VerelObject* object : Objects()) object->OnManagerDisable();
}

}  // namespace Talvo
