/*
 * Follows a found collectible from the touch through saving to a new start. A touch alone does not
 * make it count yet; SavePersistentInfo does, once its requests are finished, and
 * LoadPersistentInfo brings it back after Start has cleared it. The signs go by that same progress
 * when they choose their sprite.
 */
#include "../save/SaveGameFixture.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/Renderer.h"
#include "platform/physics/Collider.h"
#include "save/progress/PlayerProgressionManager.h"

using namespace Talvo;

namespace {

using ID = PlayerProgressionManager::CollectibleID;

class CollectiblesTest : public SaveGameFixture {
 protected:
  Component& Find(const char* type, const std::string& fields) {
    return *Load(R"([{"id": "it", "components": [{"type": "SpriteRenderer"}, {"type": "CircleCollider"},
        {"type": ")" + std::string(type) + "\", " + fields + "}]}]").Roots().front()->GetComponent(type);
  }
  // The object's own collider plays the visitor.
  static void Touch(Component& it) { it.OnTriggerEnter(*it.GetComponent<Collider>()); }
  bool IsTaken(ID id) { return MainManager::PlayerProgression()->HasCollectible(id); }
};

}  // namespace

TEST_F(CollectiblesTest, WhatWasFoundStaysFound) {
  const std::string collectible = R"("m_CollectibleID": "Cave_2")";
  const std::string sign = collectible + R"(, "m_SelfRenderer": "#it", "m_CollectedSprite": "Chest_Assets#open")";
  Component& shown = Find("CollectibleSpriteSwitch", sign);
  auto changed = [](Component& it) { return it.GetComponent<SpriteRenderer>()->sprite != nullptr; };
  Touch(Find("CollectibleComponent", collectible));
  Frame();
  EXPECT_FALSE(IsTaken(ID::Cave_2) || changed(shown)) << "counts from the next save on";
  Saves().SavePersistentInfo();
  FinishRequests();
  EXPECT_TRUE(IsTaken(ID::Cave_2));
  Touch(shown);
  EXPECT_TRUE(changed(shown));

  Start();
  EXPECT_FALSE(IsTaken(ID::Cave_2));
  Saves().LoadPersistentInfo();
  FinishRequests();
  EXPECT_TRUE(IsTaken(ID::Cave_2));
  EXPECT_FALSE(IsTaken(ID::Cave_1));
  // Made after loading, this sign has to show the open chest by itself, without a touch.
  Component& signLater = Find("CollectibleSpriteSwitch", sign);
  Frame();
  EXPECT_TRUE(changed(signLater));
}
