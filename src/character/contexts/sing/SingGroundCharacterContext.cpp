/*
 * Runs a song on the ground, from a standing or running start until the button is let go or the
 * ground is lost. The song begins past the middle of the opening animation, where StartSinging()
 * chooses a held song or a short one by whether the button is still down. A held song chains its
 * voices, the marker callback of one launching the next. When she loses the ground the song ends
 * at once, and she hovers until m_GoToInAirTimer lets her fall. EndSinging() has to run just once
 * per song, since it moves on the voice for the next.
 */
#include "character/contexts/sing/SingGroundCharacterContext.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "character/CharacterComponent.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/Moves.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/CharacterAudio.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"

namespace Talvo {

using Action = CustomInputManager::InputAction;
using Sound = SoundIds::EVENTS;

FIELDS(SingGroundSettings, Gravity, SlowDownFactor, GoToInAirTime, SingSettings, TapSingSettings, SpriteRotation);
FIELDS(SingInAirContextSettings, Gravity, TerminalVelocity, TimeWithoutGravityOnStartSinging, SingSettings,
       SpriteRotation);

namespace {

constexpr float RunningSpeed = 3;          // faster, she runs on into the song
constexpr float GroundReach = 0.3f;
constexpr std::uint32_t PlayVoice[] = {Sound::PLAY_SFX_SING_VOICE_01, Sound::PLAY_SFX_SING_VOICE_02,
                                       Sound::PLAY_SFX_SING_VOICE_03};
constexpr std::uint32_t StopVoice[] = {Sound::STOP_SFX_SING_VOICE_01, Sound::STOP_SFX_SING_VOICE_02,
                                       Sound::STOP_SFX_SING_VOICE_03};

void SetSingState(SoundId state) {
  if (AudioManager* audio = MainManager::AudioManager()) audio->SetState(SoundIds::STATES::ST_SING::GROUP, state);
}

}  // namespace

void SingGroundCharacterContext::Begin() {
  CharacterController2D& controller = Owner.Controller();
  controller.ActivateController(CharacterController2D::ControllerType::Ground, false);
  Owner.SetSpriteRotationMode(Owner.Settings().Sing.Ground.SpriteRotation);
  m_DidStartSinging = false;
  m_CanKeepSinging = true;
  m_CurrentSingVoicePlayingID = AudioManager::INVALID_INSTANCE_ID;
  SetSingState(SoundIds::STATES::ST_SING::STATE::ST_SING_ACTIVATE);
  // Clamped before it is read twice: below for the slide, and in UpdateAnimationState() to tell a
  // running start. The length is what is limited, so a fast fall costs sideways speed too.
  controller.SetVelocity(ClampLength(controller.Velocity(), Owner.Settings().Agility.Ground.RunSpeed));
  m_SlideSpeed = controller.Velocity().x;
  m_CustomState = State::None;
  UpdateAnimationState();
}

void SingGroundCharacterContext::End(CharacterStates) {
  Owner.DisableSpriteRotationMode();
  Owner.CanSingNextVoice = true;
  Owner.IsDoneSingingVoice = false;
  // A started timer means that losing the ground has already ended the song. Stopping the timer
  // before this test would end the song twice and skip a voice, as m_DidStartSinging stays set.
  if (!m_GoToInAirTimer.IsStarted()) EndSinging();
  m_GoToInAirTimer.Stop();
  SetSingState(SoundIds::STATES::ST_SING::STATE::ST_SING_DEFAULT);
}

void SingGroundCharacterContext::Update() {
  const float dt = Utils::DeltaTime;
  Vector2 displacement;
  if (!m_GoToInAirTimer.IsStarted()) {
    const float fall =
        Owner.Controller().Velocity().y - Owner.GetSignedGravity(Owner.Settings().Sing.Ground.Gravity) * dt;
    displacement = {SlideToAStop(), fall * dt};
  }
  Owner.Controller().Move(displacement, false);
  UpdateAnimationState();
}

// Out of a run, and only over ground that she can stand on.
float SingGroundCharacterContext::SlideToAStop() {
  if (m_CustomState != State::Run_Tr_Idle) return 0;
  m_SlideSpeed = Brake(Owner, m_SlideSpeed, Owner.Settings().Sing.Ground.SlowDownFactor);
  // Ground is looked for one step ahead: at 3 units per second and a frame of 0.02 s, 0.06 units.
  const float step = m_SlideSpeed * Utils::DeltaTime;
  const RaycastHit hit = GroundAhead(Owner, step, GroundReach);
  const auto* line = hit.object ? hit.object->GetComponent<CustomEdgeCollider>() : nullptr;
  EdgeInformation edge;
  // The order counts: the lookup needs a line, and edge is read only once the lookup has
  // succeeded. A failed test sets the speed to 0, so the displacement is worked out again instead
  // of reusing step.
  if (!line || !line->GetEdgeInformationAtPosition(hit.point, edge) || edge.IsNotGroundable) m_SlideSpeed = 0;
  return m_SlideSpeed * Utils::DeltaTime;
}

void SingGroundCharacterContext::TestTransitions() {
  const bool sings = m_CanKeepSinging && Owner.Input().IsActionPressed(Action::Sing);
  // The opening plays to its end even when the button is let go, so a tap still gets its short
  // song. After that m_CanKeepSinging, false for a tap, lets her leave.
  const bool begins = m_CustomState == State::Tr_Idle || m_CustomState == State::Run_Tr_Idle;
  auto fall = [&] {
    if (Owner.IsGrounded()) return false;
    if (!m_GoToInAirTimer.IsStarted()) {
      EndSinging();
      m_GoToInAirTimer.Start(Owner.Settings().Sing.Ground.GoToInAirTime);
    }
    return m_GoToInAirTimer.IsElapsed() && GoTo(CharacterStates::AgilityInAir);
  };
  // fall() acts as well as tests, ending the song and starting the hover, so it is asked only when
  // no slide took over. During the hover it returns false, and IsGrounded() bars the last way out.
  Owner.TryTransitionToAgilitySlide() || fall() ||
      (Owner.IsGrounded() && !sings && !begins && GoTo(CharacterStates::AgilityGround));
}

// --- the song ----------------------------------------------------------------------------------------------------

void SingGroundCharacterContext::StartSinging() {
  // UpdateAnimationState() calls this again and again in the second half of the opening, so the
  // first guard is needed. The timer guard keeps a song from starting in the hover.
  if (m_DidStartSinging || m_GoToInAirTimer.IsStarted()) return;
  m_DidStartSinging = true;
  m_CanKeepSinging = Owner.Input().IsActionPressed(Action::Sing);
  const SingGroundSettings& settings = Owner.Settings().Sing.Ground;
  if (SingManager* manager = MainManager::SingManager())
    manager->StartSinging(m_CanKeepSinging ? settings.SingSettings : settings.TapSingSettings, Owner.VisualSingObject);
  if (m_CanKeepSinging) LaunchSingEvent();
  Owner.LaunchAudioEvent(m_CanKeepSinging ? Sound::PLAY_SFX_SING_START : Sound::PLAY_SFX_SING_TAP);
}

void SingGroundCharacterContext::EndSinging() {
  if (!m_DidStartSinging) return;
  if (SingManager* manager = MainManager::SingManager()) manager->StopSinging();
  if (m_CanKeepSinging) {
    // Cancelled before the voices are stopped, so that no marker calls OnEndSingEvent() and
    // launches a voice into a song that is over.
    if (AudioManager* audio = MainManager::AudioManager()) audio->CancelEventCallback(m_CurrentSingVoicePlayingID);
    for (std::uint32_t voice : StopVoice) {
      Owner.LaunchAudioEvent(voice);
      Owner.LaunchAudioEvent(Sound::PLAY_SFX_SING_STOP);
    }
    IncreaseCurrentSingVoice();
  }
  if (Owner.AlwaysUseFirstSingVoice) m_CurrentSingVoice = 0;
}

void SingGroundCharacterContext::LaunchSingEvent() {
  if (Owner.AlwaysUseFirstSingVoice) m_CurrentSingVoice = 0;
  CharacterAudio* audio = Owner.Character().Audio();
  if (!audio) return;
  m_CurrentSingVoicePlayingID = audio->LaunchEvent(
      PlayVoice[m_CurrentSingVoice],
      {.kinds = SoundCallback::Marker, .owner = &Owner, .call = [this](SoundCallback::Kind) { OnEndSingEvent(); }});
}

void SingGroundCharacterContext::OnEndSingEvent() {
  // With CanSingNextVoice cleared the chain stops after this voice, and IsDoneSingingVoice stays
  // set until End() resets both.
  if (!Owner.CanSingNextVoice) {
    Owner.IsDoneSingingVoice = true;
  } else if (Owner.IsInSing()) {
    IncreaseCurrentSingVoice();
    LaunchSingEvent();
  }
}

void SingGroundCharacterContext::IncreaseCurrentSingVoice() {
  // After voice 2, (2 + 1) % 3 leads back to 0, which keeps the index inside PlayVoice; its length
  // has to match MAX_SING_VOICES.
  m_CurrentSingVoice = Owner.AlwaysUseFirstSingVoice ? 0 : (m_CurrentSingVoice + 1) % MAX_SING_VOICES;
}

// --- sub-states --------------------------------------------------------------------------------------------------

bool SingGroundCharacterContext::ShouldChangeDirection() const {
  const float x = Owner.Input().GetHorizontalInput();
  // Looking left and pushing right compares true with false and asks for a turn. There is no
  // threshold: any input but 0 will do.
  return x != 0 && Owner.IsLookingLeft() != (x < 0);
}

void SingGroundCharacterContext::UpdateAnimationState() {
  switch (m_CustomState) {
    case State::None:
      SwitchToState(std::fabs(Owner.Controller().Velocity().x) > RunningSpeed ? State::Run_Tr_Idle : State::Tr_Idle);
      break;
    case State::Tr_Idle:
    case State::Run_Tr_Idle:
      if (Finished()) SwitchToState(State::Idle);
      else if (Progress() > 0.5f) StartSinging();
      break;
    case State::Idle:
      if (ShouldChangeDirection()) SwitchToState(State::Idle_Turn);
      break;
    case State::Idle_Turn:
      if (Finished()) SwitchToState(ShouldChangeDirection() ? State::Idle_Turn : State::Idle);
      break;
  }
}

SingGroundCharacterContext::SubStateTable SingGroundCharacterContext::SubStates() const {
  using A = Animation;
  static constexpr SubStateEntry Rows[] = {
      {State::Tr_Idle, A::Girl_Agility_Idle_Tr_Sing},
      {State::Run_Tr_Idle, A::Girl_Agility_Run_Tr_Sing},
      {State::Idle, A::Girl_Sing_Idle},
      {State::Idle_Turn, A::Girl_Sing_Idle_Turn, true},
  };
  return Rows;
}

int SingGroundCharacterContext::TrySynchAnimations(Animation nextAnimation) {
  if (nextAnimation != Animation::Girl_Agility_Run_Tr_Sing) return MainCharacterContext::TrySynchAnimations(nextAnimation);
  const Animation current = Owner.GetCurrentAnimation();   // only a whole step of a run leads into its first frame
  const bool steps = current == Animation::Girl_Agility_Run ||
                     (current == Animation::Girl_Agility_Land_Tr_Run && Owner.GetCurrentFrameNumber() > 12);
  // Landing into a run starts the clip at 0 from frame 13 on, but at 2 up to frame 12.
  return steps ? 0 : 2;
}

SingGroundCharacterContext::SynchTable SingGroundCharacterContext::Synchs() const {
  using A = Animation;
  // The idle starts at frame 10 after a turn and at frame 2 after a running start; a standing
  // start has no row.
  static constexpr Synch Rows[] = {
      {A::Girl_Sing_Idle, A::Girl_Sing_Idle_Turn, 10},
      {A::Girl_Sing_Idle, A::Girl_Agility_Run_Tr_Sing, 2},
  };
  return Rows;
}

}  // namespace Talvo
