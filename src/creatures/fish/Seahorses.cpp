// Fish that never turn: they wait until the girl has found them, swim past, and are gone.

#include "character/Girl.h"
#include "core/TransformExtensions.h"
#include "core/time/Timer.h"
#include "presentation/animation/SimpleSpriteAnimator.h"
#include "save/persistent/PersistentComponent.h"

namespace Talvo {

// Lets a group of animals swim past once, after the girl comes within the radius of their area.
// The area switches them on, sets them moving, and from the next frame steps those still active.
// An animal holds one heading, is sped up for a moment if she boosts nearby, and switches itself
// off after a set distance. The area saves that it has been triggered, so a loaded game does not
// repeat the scene.
class RoamingAnimal_NotTurn : public Component {
  COMPONENT(RoamingAnimal_NotTurn, Component);

 public:
  void StartMoving() { m_EnableMovement = true; }

  void OnStart() override {
    m_InitialXPosition = Position().x;
    m_InitialSpeed = m_Speed;
    if (!m_GoRight) {
      m_Direction = -1;
      SetLocalScaleX(Object(), -1);
    }
    SimpleAnimator->Init();
  }

  void UpdateMovement() {   // by its area
    SimpleAnimator->OnUpdate();
    if (!m_EnableMovement) return;
    // Slows it before the move, while fright is checked after it. A speed of 5 jumps to 25, and
    // with a drag of 2 the surplus of 20 falls below 0.5 in a little under two seconds.
    if (m_IsScared) m_Speed = Lerp(m_Speed, m_InitialSpeed, m_Drag * Utils::DeltaTime);
    Object().Translate(Object().Right() * (m_Direction * m_Speed * Utils::DeltaTime));
    if (m_IsScared) {
      m_IsScared = m_Speed - m_InitialSpeed >= 0.5f;
    } else if (m_AllowFlee && IsGirlWithin(m_PlayerNearRadius, Position()) && IsGirlInDiveBoost(0.75f)) {
      m_IsScared = true;
      m_Speed *= 5;
    }
    // Measured sideways from where it started. At 5 units per second, 30 units take six seconds,
    // fewer if it was frightened.
    if (std::fabs(Position().x - m_InitialXPosition) > m_DistanceToBeDestroyed) Object().SetActive(false);
  }

 private:
  float m_Speed = 5;                       // units per second
  float m_Drag = 2;                        // how soon it is slow again, per second
  float m_PlayerNearRadius = 4;
  float m_DistanceToBeDestroyed = 30;      // its whole way
  bool m_GoRight = true;
  bool m_AllowFlee = true;
  Ref<SimpleSpriteAnimator> SimpleAnimator;
  float m_InitialSpeed = 0, m_InitialXPosition = 0, m_Direction = 1;
  bool m_IsScared = false;
  bool m_EnableMovement = false;
};
FIELDS(RoamingAnimal_NotTurn, m_Speed, m_Drag, m_PlayerNearRadius, m_DistanceToBeDestroyed, m_GoRight, m_AllowFlee,
       SimpleAnimator);
OPERATIONS(RoamingAnimal_NotTurn, StartMoving);

// Wakes and steps them. They come once in a game.
class RoamingAnimalNotTurnActivateArea : public PersistentComponent {
  COMPONENT(RoamingAnimalNotTurnActivateArea, PersistentComponent);

 public:
  void EnableSeahorses() {
    for (RoamingAnimal_NotTurn* animal : Animals) {
      if (!animal) continue;
      animal->Object().SetActive(true);
      // This merely sets a flag, so it works although the animal, just switched on, may not have
      // started yet.
      animal->StartMoving();
    }
  }

  void OnUpdate() override {
    if (!m_AlreadyActivated) {
      // Both sides are squared, so a radius of 3 is compared as 9.
      if (SqrDistanceToGirl(Position()) > Radius * Radius) return;
      EnableSeahorses();
      m_AlreadyActivated = true;
      return;                                // they start before the next frame
    }
    for (RoamingAnimal_NotTurn* animal : Animals)
      if (animal && animal->Object().ActiveInHierarchy()) animal->UpdateMovement();
  }

 protected:
  void ListSaved(SavedFields& saved) override { saved("AlreadyActivated", m_AlreadyActivated); }
  void DeserializeObject(Json& objectJSON) override {
    // The base class has to load the flag before it is used below. A save from before the meeting
    // switches the area on again, a later one switches it off.
    PersistentComponent::DeserializeObject(objectJSON);
    Object().SetActive(!m_AlreadyActivated);
  }

 private:
  std::vector<Ref<RoamingAnimal_NotTurn>> Animals;
  float Radius = 3;
  bool m_AlreadyActivated = false;
};
FIELDS(RoamingAnimalNotTurnActivateArea, Animals, Radius);
OPERATIONS(RoamingAnimalNotTurnActivateArea, EnableSeahorses);

}  // namespace Talvo
