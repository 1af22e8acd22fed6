/*
 * Lets one fish at a time follow the girl, chosen by touching its trigger. Taking a fish sends the
 * others back, and static fields record the kind taken, her speeds without a fish and the single
 * cloud of butterflies. A blue fish raises her dive speeds in the shared settings, so they must be
 * written back when it is lost. Once she is in the air or on the ground the fish stops following;
 * a red one then sets its butterflies around her until she lands, dives or flaps.
 */
#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/controller/CharacterController2D.h"
#include "core/boot/MainManager.h"
#include "world/flaps/LightnessFlapComponent.h"
#include "world/movers/Followers.h"

namespace Talvo {

// A fish that swims along with her under water: a blue one makes her fast, a red one becomes butterflies in the air.
class ProtoGameplayFish : public Component {
  COMPONENT(ProtoGameplayFish, Component);

 public:
  NESTED_ENUM_TABLE(FishType, RedFish = 0, BlueFish = 1, None = 2);
  NESTED_ENUM_TABLE(FishMode, Idle = 0, Following = 1, Butterflies = 2);

  FishType Kind() const { return fishType; }
  void StopFollowing();
  static void RestoreSpeeds();

  // Static fields outlast the fish themselves; a kind left over from earlier ones would make
  // OnTriggerEnter ignore new fish of that kind.
  void OnCreate() override { lastTakenFish = FishType::None; }
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;
  void OnTriggerEnter(Collider&) override;

 private:
  struct DiveSpeeds {
    float maxSpeed, boostMaxSpeed, acceleration, boostAcceleration;
  };
  // This needs the main character to exist, so OnStart and RestoreSpeeds check for her first. It
  // returns a reference, and what is written through it changes her settings directly.
  static DiveSwimSettings& Dive() { return MainManager::MainCharacter()->ContextSettings()->Dive.Swim; }
  static bool IsGirlIn(CharacterStates context) {
    return MainManager::MainCharacter()->ContextFSM()->IsInContext(context);
  }

  void SetFollowing(bool follows) {
    if (followCharacter) followCharacter->SetEnabled(follows);
    if (followCharacterRotation) followCharacterRotation->SetEnabled(follows);
  }
  void RaiseSpeeds();
  void BecomeButterflies();
  void EndButterflies();

  // --- of all fish
  static inline FishType lastTakenFish = FishType::None;
  static inline Ref<SceneObject> butterfliesObject;
  static inline std::optional<DiveSpeeds> initialSpeeds;       // hers, without a fish
  static inline Ref<ProtoGameplayFish> fastFish;               // whoever raised them

  FishType fishType = FishType::RedFish;
  Ref<SceneObject> redFishPrefab, butterfliesPrefab, blueFishPrefab, fishPrefab;
  float flapSpeed = 18, flapAngle = 10;                        // of the butterflies
  bool resetSpeed = true;                                      // a red fish takes the speed of a blue one away
  bool doNotInvert = false;                                    // the butterflies stay upright when gravity is turned
  float diveMaxSpeed = 15, boostMaxSpeed = 20, diveAcceleration = 25, boostAcceleration = 35;
  FishMode fishMode = FishMode::Idle;
  Ref<SceneObject> fishObject;
  Ref<FollowCharacter> followCharacter;
  Ref<FollowCharacterRotation> followCharacterRotation;
};
FIELDS(ProtoGameplayFish, fishType, redFishPrefab, butterfliesPrefab, blueFishPrefab, fishPrefab, flapSpeed, flapAngle,
       resetSpeed, doNotInvert, diveMaxSpeed, boostMaxSpeed, diveAcceleration, boostAcceleration);

void ProtoGameplayFish::OnStart() {
  if (!MainManager::MainCharacter()) return SetEnabled(false);
  const DiveSwimSettings& dive = Dive();
  // Taken once, by the first fish to start, before a fish has raised anything. A fish that starts
  // later must not store speeds that are already raised as if they were hers.
  if (!initialSpeeds)
    initialSpeeds = {dive.MaxSpeed, dive.BoostMaxSpeed, dive.InputAcceleration, dive.BoostInputAcceleration};
  // For a fish of kind None, the fishPrefab set in its fields stays in use.
  if (fishType == FishType::RedFish) fishPrefab = redFishPrefab;
  if (fishType == FishType::BlueFish) fishPrefab = blueFishPrefab;
  fishObject = &World::Instantiate(*fishPrefab, Position());
  fishObject->SetParent(&Object());
  fishObject->SetLocalScale(Object().LocalScale());
  followCharacter = fishObject->GetInChildren<FollowCharacter>();
  followCharacterRotation = fishObject->GetInChildren<FollowCharacterRotation>();
}

void ProtoGameplayFish::OnDestroy() {
  // Another fish may be destroyed while the fast one still swims with her, so only the one that
  // raised the speeds gives them back.
  if (fastFish == this) RestoreSpeeds();
  if (fishMode == FishMode::Following) lastTakenFish = FishType::None;   // the next one of its kind may come along
}

// --- under water -------------------------------------------------------------------------------------------------

void ProtoGameplayFish::OnTriggerEnter(Collider&) {
  // While a red fish follows, touching it again or touching another red one changes nothing.
  if (fishType == lastTakenFish) return;
  // StopFollowing clears lastTakenFish, so this loop has to run before the new kind is stored.
  for (ProtoGameplayFish* fish : World::FindAll<ProtoGameplayFish>())
    if (fish != this) fish->StopFollowing();
  lastTakenFish = fishType;
  fishMode = FishMode::Following;
  SetFollowing(true);
  if (fishType == FishType::BlueFish) RaiseSpeeds();
  else if (fishType == FishType::RedFish && resetSpeed) RestoreSpeeds();
}

// Puts the visible fish back at this component's own place, which did not move with her. The
// checks let it run on a fish that has not started yet and has no fishObject.
void ProtoGameplayFish::StopFollowing() {
  lastTakenFish = FishType::None;
  fishMode = FishMode::Idle;
  SetFollowing(false);
  if (fishObject) fishObject->SetPosition(Position());
  if (followCharacterRotation) followCharacterRotation->ResetRotations();
}

void ProtoGameplayFish::RaiseSpeeds() {
  DiveSwimSettings& dive = Dive();
  // Max only ever raises: with 15 here, a speed of 10 becomes 15, while one of 18 stays.
  dive.MaxSpeed = Max(dive.MaxSpeed, diveMaxSpeed);
  dive.BoostMaxSpeed = Max(dive.BoostMaxSpeed, boostMaxSpeed);
  dive.InputAcceleration = Max(dive.InputAcceleration, diveAcceleration);
  dive.BoostInputAcceleration = Max(dive.BoostInputAcceleration, boostAcceleration);
  fastFish = this;
}

void ProtoGameplayFish::RestoreSpeeds() {
  fastFish = nullptr;
  if (!initialSpeeds || !MainManager::MainCharacter()) return;
  DiveSwimSettings& dive = Dive();
  dive.MaxSpeed = initialSpeeds->maxSpeed;
  dive.BoostMaxSpeed = initialSpeeds->boostMaxSpeed;
  dive.InputAcceleration = initialSpeeds->acceleration;
  dive.BoostInputAcceleration = initialSpeeds->boostAcceleration;
}

// --- in the air --------------------------------------------------------------------------------------------------

void ProtoGameplayFish::OnUpdate() {
  using Context = CharacterStates;
  if (fishMode == FishMode::Following && (IsGirlIn(Context::DiveSwimInAir) || IsGirlIn(Context::AgilityGround))) {
    // This sets the mode to Idle, so it must come before BecomeButterflies, which sets it to
    // Butterflies.
    StopFollowing();
    if (fishType == FishType::BlueFish) RestoreSpeeds();
    if (fishType == FishType::RedFish) BecomeButterflies();
  } else if (fishMode == FishMode::Butterflies) {
    if (butterfliesObject) butterfliesObject->SetPosition(Utils::MainCharacterPosition);
    if (IsGirlIn(Context::AgilityGround) || IsGirlIn(Context::DiveSwim) || IsGirlIn(Context::LightnessFlap))
      EndButterflies();
  }
}

void ProtoGameplayFish::BecomeButterflies() {
  // The mode changes even if a cloud is already there; this fish then moves the shared cloud along
  // with her and may end it.
  fishMode = FishMode::Butterflies;
  if (butterfliesObject || !butterfliesPrefab) return;
  const bool inverted = MainManager::MainCharacter()->Controller()->State().Inversed() && !doNotInvert;
  // Turned gravity adds half a turn to the prefab's own angle, so 30 becomes 210. Otherwise the
  // cloud starts without rotation, whatever the prefab has.
  const Quaternion rotation = inverted ? Quaternion::AroundZ(180 + butterfliesPrefab->Rotation().z) : Quaternion();
  butterfliesObject = &World::Instantiate(*butterfliesPrefab, Utils::MainCharacterPosition, rotation, &Object());
  if (auto* flap = butterfliesObject->GetInChildren<LightnessFlapComponent>()) {
    flap->FlapSpeed = flapSpeed;
    flap->FlapMaxAngle = flapAngle;
  }
}

void ProtoGameplayFish::EndButterflies() {
  fishMode = FishMode::Idle;
  if (!butterfliesObject) return;
  auto* flap = butterfliesObject->GetInChildren<LightnessFlapComponent>();
  // An unused flap is taken from her surroundings before its object is switched off.
  if (flap && !flap->IsUsed()) MainManager::MainCharacter()->Environment()->LeaveLightnessFlap(*flap);
  butterfliesObject->SetActive(false);
  // The exchange empties the shared reference at once, so a new cloud can appear during the 1.5
  // seconds in which the old one, already inactive, waits to be destroyed.
  World::Delay(*this, 1.5f, [cloud = std::exchange(butterfliesObject, nullptr)] {
    if (cloud) World::Destroy(*cloud);
  });
}

// Where such fish do not go on.
class ProtoGameplayFishStopper : public Component {
  COMPONENT(ProtoGameplayFishStopper, Component);

 public:
  void OnTriggerStay(Collider& other) override {
    // The spawned fish is a child of the object with the component, so the search goes upward from
    // whatever collider came in.
    auto* fish = other.Object().GetInParents<ProtoGameplayFish>();
    if (!fish) return;
    using Kind = ProtoGameplayFish::FishType;
    if ((fish->Kind() == Kind::BlueFish && stopBlueFish) || (fish->Kind() == Kind::RedFish && stopRedFish))
      fish->StopFollowing();
    ProtoGameplayFish::RestoreSpeeds();
  }

 private:
  bool stopRedFish = true, stopBlueFish = true;
};
FIELDS(ProtoGameplayFishStopper, stopRedFish, stopBlueFish);

}  // namespace Talvo
