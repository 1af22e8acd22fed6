// Each component of the game lives through a short life with its defaults, whatever a level forgets to fill in.

#include <gtest/gtest.h>

#include <set>

#include "core/boot/MainManager.h"
#include "platform/Component.h"
#include "platform/data/AllTypes.h"
#include "platform/system/Log.h"

using namespace Talvo;

namespace {

void LiveWith(const TypeInfo& type) {
  Ref<SceneObject> object = &World::Create(type.name);   // some end themselves
  object->AddComponent(type);
  for (int i = 0; i < 3; ++i) World::Frame(0.02f);
  Ref<SceneObject> copy = object ? &World::Instantiate(*object) : nullptr;
  for (bool active : {false, true}) {
    if (object) object->SetActive(active);
    World::Frame(0.02f);
  }
  if (copy) World::Destroy(*copy);
  if (object) World::Destroy(*object);
  World::Frame(0.02f);
}

}  // namespace

// One that its base has too, or that differs from another in upper and lower case alone, is out of reach.
TEST(EveryComponent, AndRecordFindsEachOfItsFields) {
  for (const TypeInfo* type : AllTypes())
    for (const Field& field : type->fields) EXPECT_EQ(type->FindField(field.name), &field) << type->name << " " << field.name;
}

TEST(EveryComponent, LivesWithItsDefaults) {
  const std::set<std::string> ofOtherTests{"Hopper", "MorvDebugSettings", "SaveEar", "Witness"};   // these need what their tests give them
  Log::SetQuiet(true);   // what is not filled in is an error of the level, and told as such
  for (const TypeInfo* type : AllTypes()) {
    if (!type->component || !type->component->construct || ofOtherTests.contains(type->name)) continue;
    for (bool inTheGame : {false, true}) {
      World::Reset();
      if (inTheGame) World::Create("Main").AddComponent<MainManager>();
      LiveWith(*type);
    }
  }
  Log::SetQuiet(false);
  World::Reset();
}
