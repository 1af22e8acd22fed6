/*
 * Takes calls from libraries and posts them to the world; the object is looked up only when the
 * posted job runs.
 */
#include "platform/World.h"
#include "platform/data/Fields.h"
#include "platform/system/Log.h"
#include "platform/system/NativeLibrary.h"

extern "C" void PlatformCall(const char* object, const char* operation, const char* text) {
  // Copies the texts, since the caller's pointers may be gone by then; null becomes an empty text.
  const auto orEmpty = [](const char* given) { return std::string(given ? given : ""); };
  platform::World::Post([object = orEmpty(object), operation = orEmpty(operation), text = orEmpty(text)] {
    platform::SceneObject* target = platform::World::FindByName(object);
    if (!target || target->Call(operation, text) == 0)
      platform::Log::Error("A library calls \"" + operation + "\" of \"" + object + "\", which is not there");
  });
}
