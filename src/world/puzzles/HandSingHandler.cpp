/*
 * Closes a hand while she sings near it, opens it when she falls silent, and sends an event to a
 * graph once it has closed. While she is near, OnUpdate compares her singing with
 * m_AnimationPlaying and so picks Open, WaitToClose or Wait. The end of the closing animation
 * comes in through OnAnimationEnded, which sets m_ShowingVideo; from then on OnUpdate does
 * nothing. Two flags on her that govern her voice are set on the way, and OnDisable puts them
 * back.
 */
#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "core/MirroredAnimation.h"
#include "core/boot/MainManager.h"
#include "core/triggers/ListenableTrigger.h"
#include "input/CustomInputManager.h"
#include "platform/animation/Graph.h"
#include "ui/tutorials/DelayedSingTutorialHanlder.h"

namespace Talvo {

// The great hand that closes while she sings in it and opens again when she stops. Closed, it lets the story go on.
class HandSingHandler : public Component, public ITriggerListener {
  COMPONENT(HandSingHandler, Component);

 public:
  void OnEnable() override {
    if (m_OnlyFirstSingVoiceListenableTrigger) m_OnlyFirstSingVoiceListenableTrigger->RegisterListener(*this);
  }
  void OnDisable() override {
    if (m_OnlyFirstSingVoiceListenableTrigger) m_OnlyFirstSingVoiceListenableTrigger->UnregisterListener(*this);
    // After the closing, OnAnimationEnded has already stopped the rumble, so it isn't touched
    // again.
    if (m_AnimationPlaying && !m_ShowingVideo) StopRumble();
    if (m_PlayerNear) AllowNextVoice(true);
    UseFirstVoiceOnly(false);
  }
  void OnListenedTriggerEnter(ListenableTrigger&, Collider*) override { UseFirstVoiceOnly(true); }
  void OnListenedTriggerExit(ListenableTrigger&, Collider*) override { UseFirstVoiceOnly(false); }

  void OnTriggerEnter(Collider&) override {
    AllowNextVoice(false);
    m_PlayerNear = true;
  }
  void OnTriggerExit(Collider&) override {
    AllowNextVoice(true);
    if (GUIButtonPopupHandler* popups = MainManager::GUIButtonPopupHandler()) popups->EndCurrentTutorial();
    m_ShowTutorial = true;
    m_PlayerNear = false;
    DelayedTutorial.Stop();
  }

  void OnUpdate() override {
    const MainCharacterContextFSM* girl = GirlMoves();
    if (!m_PlayerNear || m_ShowingVideo || !girl) return;
    AllowNextVoice(false);
    const bool sings = girl->IsInSing();
    // If the hand closes and she still sings, none of these applies and the animation runs on.
    if (m_AnimationPlaying && !sings) Open();
    else if (!m_AnimationPlaying && sings) WaitToClose();
    else if (!m_AnimationPlaying) Wait();
    DelayedTutorial.Update();
  }

  // By the hand's animations.
  void OnAnimationEnded() {
    // Only the end of the closing counts, not that of the opening animation.
    if (!m_Animator->CurrentState().IsName("Scene01")) return;
    DelayedTutorial.End();
    if (m_CinematicFSM) m_CinematicFSM->SendEvent("TRIGGER");
    m_ShowingVideo = true;
    StopRumble();
  }

 private:
  void Wait() {
    // Once per silence: a new song sets the flag again, so the tutorial starts over after it.
    if (std::exchange(m_ShowTutorial, false)) DelayedTutorial.Start();
    // Silence resets the delay: if it is 0.2 seconds, songs of 0.15 with pauses between them never
    // add up.
    m_StartAnimationTimer.Stop();
  }
  void WaitToClose() {
    m_ShowTutorial = true;
    if (!m_StartAnimationTimer.IsStarted()) m_StartAnimationTimer.Start(m_AnimationDelay);
    if (!m_StartAnimationTimer.IsElapsed()) return;
    m_StartAnimationTimer.Stop();
    m_AnimationPlaying = true;
    // If the hand is still opening, it closes from the mirrored time and doesn't jump to the open
    // pose first.
    m_Animator->Play("Scene01", m_Animator->CurrentState().IsName("Scene02") ? MirroredTime(*m_Animator) : 0);
    AudioManager::Post(SoundIds::EVENTS::PLAY_SFX_INSIDEBOSS_HAND_BACKGROUND, &Object());
    // StopRumble ends this when she falls silent, when the hand has closed or when the handler is
    // disabled.
    RumbleSettings{.Duration = 0, .Intensity = 2}.Execute();
  }
  void Open() {
    m_AnimationPlaying = false;
    PlayMirrored(*m_Animator, "Scene02");
    AudioManager::Post(SoundIds::EVENTS::PLAY_SFX_INSIDEBOSS_HAND_OPENING, &Object());
    StopRumble();
  }

  static void AllowNextVoice(bool allow) {
    if (MainCharacterContextFSM* girl = GirlMoves()) girl->CanSingNextVoice = allow;
  }
  static void UseFirstVoiceOnly(bool only) {
    if (MainCharacterContextFSM* girl = GirlMoves()) girl->AlwaysUseFirstSingVoice = only;
  }
  static void StopRumble() {
    if (CustomInputManager* input = MainManager::InputManager()) input->StopRumble();
  }

  Ref<Animator> m_Animator;              // closes with Scene01 and opens with Scene02
  float m_AnimationDelay = 0.2f;         // seconds of song before it moves
  Ref<Graph> m_CinematicFSM;
  Ref<ListenableTrigger> m_OnlyFirstSingVoiceListenableTrigger;
  DelayedSingTutorialHanlder DelayedTutorial;
  Timer m_StartAnimationTimer;
  bool m_AnimationPlaying = false;       // it closes
  bool m_PlayerNear = false;
  bool m_ShowTutorial = true;
  bool m_ShowingVideo = false;           // closed: the story has taken over
};
FIELDS(HandSingHandler, m_Animator, m_AnimationDelay, m_CinematicFSM, m_OnlyFirstSingVoiceListenableTrigger,
       DelayedTutorial);
OPERATIONS(HandSingHandler, OnAnimationEnded);

}  // namespace Talvo
