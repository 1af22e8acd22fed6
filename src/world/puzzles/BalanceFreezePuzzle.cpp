/*
 * Moves a balance between its two ends and its middle according to the pan that she stands on, her
 * weight and the last frozen copy. The triggers only set flags; OnUpdate runs the storm of the
 * base class first, then lets the pan give a little under her, and last lets her weight move it.
 * How far it goes depends on a heavy copy in the zones by the pans, and the same measure decides
 * whether a new heavy copy may stay. Of the states only Balanced is saved.
 */
#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "core/boot/MainManager.h"
#include "core/triggers/ListenableTrigger.h"
#include "platform/animation/Animator.h"
#include "world/puzzles/FreezeGameplayArea.h"

namespace Talvo {

// A balance with two pans that her weight moves. A copy of her stone form that stands in the way stops it halfway: that
// is what it takes to bring it into balance.
class BalanceFreezePuzzle : public FreezeGameplayArea, public ITriggerListener {
  COMPONENT(BalanceFreezePuzzle, FreezeGameplayArea);

 public:
  NESTED_ENUM_TABLE(State, LeftUp = 0, Balanced = 1, RightUp = 2);

  void OnEnable() override {
    for (ListenableTrigger* pan : {m_WeightLeftTrigger.Get(), m_WeightRightTrigger.Get()})
      if (pan) pan->RegisterListener(*this);
  }
  void OnDisable() override {
    for (ListenableTrigger* pan : {m_WeightLeftTrigger.Get(), m_WeightRightTrigger.Get()})
      if (pan) pan->UnregisterListener(*this);
    FreezeGameplayArea::OnDisable();
  }
  void OnListenedTriggerEnter(ListenableTrigger& trigger, Collider*) override {
    if (&trigger == m_WeightLeftTrigger) OnListenedLeftTriggerEnter2D();
    else OnListenedRightTriggerEnter2D();
  }
  void OnListenedTriggerExit(ListenableTrigger&, Collider*) override { LeavePans(); }

  // Also for levels, whose own triggers may stand for the pans.
  void OnListenedLeftTriggerEnter2D() { m_IsInsideAnyTrigger = m_InsideLeftTrigger = true; }
  void OnListenedRightTriggerEnter2D() {
    m_IsInsideAnyTrigger = true;
    m_InsideLeftTrigger = false;
  }
  void OnListenedLeftTriggerExit2D() { LeavePans(); }
  void OnListenedRightTriggerExit2D() { LeavePans(); }

  void OnUpdate() override {
    // The base goes first, so that a copy left in this frame already counts below.
    FreezeGameplayArea::OnUpdate();
    const MainCharacterContextFSM* girl = GirlMoves();
    if (!girl || !m_Animator) return;
    UpdateHints(girl->IsGrounded());
    if (m_IsInsideAnyTrigger && girl->ShouldApplyHeavyWeight()) ApplyWeight();
  }

 protected:
  bool IsValidFreeze() const override {
    if (!FreezeGameplayArea::IsValidFreeze() || IsMoving()) return false;
    // While she could still push her pan down, a new heavy copy is refused. The copy before is
    // asked for, because LeaveCopy has by now moved the sprite to her, and LastCopy no longer
    // tells where the old one stood.
    return !IsHeavyFreeze() || !m_IsInsideAnyTrigger || IsDown() || GetMovingSegments(PreviousCopy()) == 0;
  }
  void ListSaved(SavedFields& saved) override {
    bool completed = m_State == State::Balanced;
    saved("Completed", completed);
    if (!saved.IsReading() || !completed) return;
    m_State = State::Balanced;
    if (m_Animator) m_Animator->Play("RightDownOneFromTop", 1);
  }

 private:
  static constexpr int Free = 2;               // segments from one end to the other

  // --- the pan that she stands on
  void LeavePans() { m_IsInsideAnyTrigger = m_InsideLeftTrigger = false; }
  // The end at which her pan is down is named after the other pan, which is then up: for the left
  // pan it is RightUp.
  State Down() const { return m_InsideLeftTrigger ? State::RightUp : State::LeftUp; }
  bool IsDown() const { return m_State == Down(); }

  void ApplyWeight() {
    if (IsMoving() || IsDown()) return;
    // A light copy doesn't hold the balance: one in the way is broken here, and GetMovingSegments
    // gives it the full way.
    BreakLightCopyInTheWay();
    const int segments = GetMovingSegments(LastCopy());
    if (segments <= 0) return;
    // From RightUp, on the right pan: without a heavy copy there are 2 segments, RightDownTwo
    // plays and the state becomes LeftUp. With 1 segment RightDownOneFromTop plays and the state
    // becomes Balanced. From the middle, a step ends at Down().
    const bool fromMiddle = m_State == State::Balanced, halfway = !fromMiddle && segments == 1;
    if (m_InsideLeftTrigger)
      m_Animator->Play(fromMiddle ? NameId("LeftDownOneFromMid")
                       : halfway  ? NameId("LeftDownOneFromTop")
                                  : NameId("LeftDownTwo"));
    else
      m_Animator->Play(fromMiddle ? NameId("RightDownOneFromMid")
                       : halfway  ? NameId("RightDownOneFromTop")
                                  : NameId("RightDownTwo"));
    // Set when the animation starts, so from here on only IsMoving tells whether the pans have
    // arrived.
    m_State = halfway ? State::Balanced : Down();
  }

  // --- a copy in the way: under this pan, or above the other one
  Collider* Bottom() const { return m_InsideLeftTrigger ? m_LeftBottomPlatformDetection : m_RightBottomPlatformDetection; }
  Collider* Top() const { return m_InsideLeftTrigger ? m_RightTopPlatformDetection : m_LeftTopPlatformDetection; }
  static bool IsIn(const Collider* zone, const FrozenCopy& copy) {
    return zone && copy.isValid && zone->Contains(Vector2(copy.position));
  }

  // Tells how many segments her pan can sink, where 0 means that it is blocked. Only a valid heavy
  // copy in one of the two zones can change the result from Free.
  int GetMovingSegments(const FrozenCopy& copy) const {
    if (!copy.isHeavy) return Free;
    if (IsIn(Bottom(), copy)) {
      // With the centre of the zone at height 3, a copy at 2.2 is 0.8 away and leaves one segment,
      // while one at 2.8 leaves none. From the middle, a copy under the pan blocks it wholly.
      const float fromMiddle = std::abs(copy.position.y - Bottom()->WorldBounds().Center().y);
      return m_State != State::Balanced && fromMiddle > 0.5f ? 1 : 0;
    }
    // The cast drops the fraction: a zone that begins at height 4 and a copy at 5.7 give 1.
    if (IsIn(Top(), copy)) return static_cast<int>(copy.position.y - Top()->WorldBounds().min.y);
    return Free;
  }
  void BreakLightCopyInTheWay() {
    const FrozenCopy copy = LastCopy();
    // IsIn asks for a valid copy, so one that is already breaking isn't broken again.
    if (!copy.isHeavy && (IsIn(Bottom(), copy) || IsIn(Top(), copy))) SetAsNonValidFrozen(0);
  }

  // --- it gives a little under her, when it could move
  void UpdateHints(bool isGrounded) {
    if (!m_IsInsideAnyTrigger) {
      if (IsPlayingAnimation({"RightDownOneOn", "RightDownOneOnIdle", "MidOnLeft", "MidOnLeftIdle", "LeftDownOneOn",
                              "LeftDownOneOnIdle", "MidOnRight", "MidOnRightIdle"}))
        m_Animator->SetBool("IsInsideAnyTrigger", false);
      return;
    }
    if (!isGrounded || IsDown() || GetMovingSegments(LastCopy()) <= 0) return;
    // Only a resting or released balance begins to give. Without this check the animation would
    // start anew in each frame that she stands there.
    if (!IsPlayingAnimation({"LeftDownIdle", "MidIdle", "RightDownIdle", "LeftDownOneOff", "RightDownOneOff",
                             "MidOffLeft", "MidOffRight"})) return;
    if (m_State == State::Balanced) m_Animator->Play(m_InsideLeftTrigger ? NameId("MidOnLeft") : NameId("MidOnRight"));
    else m_Animator->Play(m_InsideLeftTrigger ? NameId("RightDownOneOn") : NameId("LeftDownOneOn"));
    m_Animator->SetBool("IsInsideAnyTrigger", true);
  }

  bool IsMoving() const {
    return IsPlayingAnimation({"LeftDownTwo", "LeftDownOneFromTop", "LeftDownOneFromMid", "RightDownTwo",
                               "RightDownOneFromTop", "RightDownOneFromMid"});
  }
  bool IsPlayingAnimation(std::initializer_list<NameId> states) const {
    // Without an animator the balance counts as standing still.
    if (!m_Animator) return false;
    const std::int32_t current = m_Animator->CurrentState().shortNameHash;
    return std::any_of(states.begin(), states.end(), [&](NameId state) { return state.hash == current; });
  }

  Ref<ListenableTrigger> m_WeightLeftTrigger, m_WeightRightTrigger;   // the pans
  // Where a copy is in the way of a pan.
  Ref<Collider> m_LeftBottomPlatformDetection, m_LeftTopPlatformDetection;
  Ref<Collider> m_RightBottomPlatformDetection, m_RightTopPlatformDetection;
  Ref<Animator> m_Animator;
  State m_State = State::RightUp;
  bool m_IsInsideAnyTrigger = false, m_InsideLeftTrigger = false;
};
FIELDS(BalanceFreezePuzzle, m_WeightLeftTrigger, m_WeightRightTrigger, m_LeftBottomPlatformDetection,
       m_LeftTopPlatformDetection, m_RightBottomPlatformDetection, m_RightTopPlatformDetection, m_Animator);
OPERATIONS(BalanceFreezePuzzle, OnListenedLeftTriggerEnter2D, OnListenedRightTriggerEnter2D, OnListenedLeftTriggerExit2D,
           OnListenedRightTriggerExit2D);

}  // namespace Talvo
