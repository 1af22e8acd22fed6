/*
 * Chooses which camera record frames the view and how the picture passes from one to the next.
 * Records wait in a list sorted by priority; a change of the current one ends in ChangeSettings,
 * which cuts or blends. A blend runs on two sets of transient data, for the old and the new
 * record, and m_InterpolationTimeLeft tells how far it is. The two teleport flags turn the next
 * activation or deactivation into a cut. Saved values are read in ListSaved and put to use in
 * PrepareSection.
 */
#include "presentation/camera/CameraController.h"

#include <algorithm>

#include "core/boot/MainManager.h"
#include "platform/drawing/Screen.h"
#include "platform/physics/Layers.h"
#include "platform/physics/Physics.h"
#include "presentation/camera/CameraSettingsZone.h"
#include "save/SaveGameManager.h"

namespace Talvo {

FIELDS(CameraController, PlayerArea, m_CameraMovementMaxSpeed, m_CameraShakeSpeed, m_CameraShakeScale, m_Smooth,
       DefaultCameraSettings, DebugCameraSettings);

namespace {
constexpr const char* LayerName = "CharacterTrigger";   // of the camera zones
constexpr Vector2 ShakeDefaultIntensity{0.01641238f, 0.02886748f};
constexpr Vector3 UnlimitedSpeed{100, 100, 100};        // what a record without a limit counts as in a blend

Vector3 SpeedOf(const CameraSettings& settings) { return settings.SpeedLimit ? settings.Speed : UnlimitedSpeed; }
}  // namespace

// --- life --------------------------------------------------------------------------------------------------------

CameraController* CameraController::Main() { return MainManager::MainCamera(); }

void CameraController::OnCreate() {
  if (!Utils::IsUnique(*this)) return World::Destroy(Object());
  TemporarySettings->Name = "Temporary";
  DefaultCameraSettings->Name = "Default";
  DefaultCameraSettings->Priority = CameraSettings::LowestPriority + 1;
  DefaultCameraSettings->Target = nullptr;

  ActiveCameraSettings.reserve(5);
  // The list must hold the default before anything asks for the current record, as ResetCamera
  // does below.
  ActiveCameraSettings.push_back(DefaultCameraSettings);
  m_PreviousCameraSettings = DefaultCameraSettings;
  m_LastTargetPosition = Position();
  AdaptAspectRatio();
  if (SaveGameManager* save = MainManager::SaveGameManager())
    save->RegisterSaveGameListener(SectionType::Progress, *this, false);
  if (MainManager::MainCharacter()) ResetCamera(DefaultCameraSettings);
}

void CameraController::OnDestroy() {
  if (SaveGameManager* save = MainManager::SaveGameManager())
    save->UnregisterSaveGameListener(SectionType::Progress, *this, false);
}

::platform::Camera& CameraController::Camera() const {   // may be asked for before this is created
  if (!m_Camera) m_Camera = GetComponent<::platform::Camera>();
  return *m_Camera;
}

void CameraController::AdaptAspectRatio() {
  if (m_ScreenWidth == Screen::Width() && m_ScreenHeight == Screen::Height()) return;
  m_ScreenWidth = Screen::Width();
  m_ScreenHeight = Screen::Height();
  m_Projection = CameraProjection::ForScreen();
  const float bars = m_Projection.Bars();
  // Equal strips stay free below and above the picture: with bars at 0.1 the viewport starts at
  // 0.1 and is 0.8 high.
  Camera().viewport = {0, bars, 1, 1 - 2 * bars};
}

// --- the stack ---------------------------------------------------------------------------------------------------

SharedCameraSettings CameraController::GetCameraSettingsInPosition(const Vector3& position) {
  static std::array<Collider*, 8> hits;
  int layer = Layers::NumberOf(LayerName);
  SharedCameraSettings best;
  int count = layer < 0 ? 0 : Physics::OverlapPoint(Vector2(position), Layers::MaskOf(layer), hits);
  for (int i = 0; i < count; ++i) {
    const auto* zone = hits[static_cast<std::size_t>(i)]->GetComponent<CameraSettingsZone>();
    // The lowest priority number wins, and between equals the collider listed first. Without a
    // zone the result stays null.
    if (zone && (!best || zone->CameraSettings->Priority < best->Priority)) best = zone->CameraSettings;
  }
  return best;
}

bool CameraController::Push(const SharedCameraSettings& settings) {
  if (std::find(ActiveCameraSettings.begin(), ActiveCameraSettings.end(), settings) != ActiveCameraSettings.end())
    return false;
  // Searches from the back for the nearest record that ranks equal or lower, and base() points
  // just behind it. With priorities 11, 5, 2 from front to back, a new 5 gives 11, 5, 5, 2: after
  // its equal, before the higher rank.
  auto above = std::find_if(ActiveCameraSettings.rbegin(), ActiveCameraSettings.rend(),
                            [&](const SharedCameraSettings& other) { return other->Priority >= settings->Priority; });
  ActiveCameraSettings.insert(above.base(), settings);
  return true;
}

void CameraController::ActivateSettings(const SharedCameraSettings& settings) {
  SharedCameraSettings previous = GetCurrentSettings();
  if (!settings || !Push(settings)) return;
  // A record that goes in beneath the current one changes nothing on screen yet, but still uses up
  // the skip flag.
  if (GetCurrentSettings() != previous) ChangeSettings(previous, GetCurrentSettings(), !m_TeleportedSkipActivation);
  m_TeleportedSkipActivation = false;
}

// The record is taken by value, since a reference to an entry of the list would not survive the
// erase. The default stays in the list, so there is a record to fall back on.
void CameraController::DeactivateSettings(SharedCameraSettings settings) {
  bool wasCurrent = settings == GetCurrentSettings();
  if (settings != DefaultCameraSettings) std::erase(ActiveCameraSettings, settings);
  if (wasCurrent) ChangeSettings(settings, GetCurrentSettings(), !m_TeleportedSkipDeactivation);
  m_TeleportedSkipDeactivation = false;
}

// Cuts instead of blending, since a deleted record must not go on as the old end of a blend. For
// the same reason a running blend stops when the record is its old end.
void CameraController::OnActiveSettingsDeleted(SharedCameraSettings settings) {
  bool wasCurrent = settings == GetCurrentSettings();
  if (settings != DefaultCameraSettings) std::erase(ActiveCameraSettings, settings);
  if (wasCurrent) ChangeSettings(settings, GetCurrentSettings(), false);
  else if (settings == m_PreviousCameraSettings) StopCameraInterpolation();
  m_TeleportedSkipDeactivation = false;
}

bool CameraController::IsInterpolating(const SharedCameraSettings& settings) const {
  return m_InterpolationTimeLeft > 0 && (settings == m_PreviousCameraSettings || settings == GetCurrentSettings());
}

void CameraController::StopCameraInterpolation() {
  m_InterpolationTimeLeft = 0;
  m_PreviousCameraSettings = DefaultCameraSettings;
}

// --- blends ------------------------------------------------------------------------------------------------------

void CameraController::ChangeSettings(const SharedCameraSettings& from, const SharedCameraSettings& to, bool blend) {
  // Jumps when no blend is wanted, nothing changes or the new record has no blend time. A blend
  // that does start thus has a length above zero to divide by.
  if (!blend || from == to || to->InterpolationTime <= 0) {
    if (to->SmoothSpatialParameters) UpdateSpatialWeights(*to, m_CurrentCameraTransientData, true);
    return StopCameraInterpolation();
  }
  if (m_InterpolationTimeLeft <= 0) {   // the old record goes on beside the new one
    // The copy comes first, because TakeOver and StartFresh overwrite the data that the old record
    // needs to go on.
    m_PreviousCameraTransientData = m_CurrentCameraTransientData;
    m_PreviousCameraSettings = from;
    m_CurrentCameraTransientData.TakeOver();
    StartFresh(*to, m_CurrentCameraTransientData);
    m_InterpolationTimeLeft = to->InterpolationTime;
    return;
  }
  // The exact comparison works because the time left is still the very value assigned when the
  // blend began. Its new end is exchanged, and the old end stays.
  if (m_InterpolationTimeLeft == from->InterpolationTime) {   // the running blend has not moved yet
    StartFresh(*to, m_CurrentCameraTransientData);
    m_InterpolationTimeLeft = to->InterpolationTime;
    return;
  }
  // The running blend took its length from the record it was heading for, here from. With a length
  // of 2 and 0.5 left, progress is 0.75.
  const float progress = 1 - m_InterpolationTimeLeft / from->InterpolationTime;
  if (to == m_PreviousCameraSettings) {   // back again, from where it stands
    std::swap(m_CurrentCameraTransientData, m_PreviousCameraTransientData);
    m_PreviousCameraSettings = from;
    // Turning back keeps the share of both ends. At progress 0.75 the old record still has 0.25;
    // with a length of 1 it gets 0.75 left to run, which is progress 0.25 towards it.
    m_InterpolationTimeLeft = to->InterpolationTime * progress;
    return;
  }
  // Has to run before StartFresh, which overwrites the current positions from which the lag is
  // measured.
  BeginTemporarySettings(from, progress);
  m_CurrentCameraTransientData.TakeOver();
  StartFresh(*to, m_CurrentCameraTransientData);
  m_InterpolationTimeLeft = to->InterpolationTime;
}

// On to a third record: the view of this moment, kept at its distance from the girl, takes the old one's place. It
// trails her by as much as both ends do: from a standstill, the picture of who runs would stop for a moment.
void CameraController::BeginTemporarySettings(const SharedCameraSettings& to, float progress) {
  // Here to is the record that the interrupted blend was heading for, not the third one. Speed and
  // area check are taken from both ends before m_PreviousCameraSettings is replaced below.
  const Vector3 centre = GetMainCharacterPosition();
  const auto trailing = [](const CameraTransientData& data) {
    return data.PreviousTargetPositionNoOffset - data.PreviousPositionNoOffset;
  };
  const Vector3 behind = Utils::SmoothStepVector3(trailing(m_PreviousCameraTransientData),
                                                  trailing(m_CurrentCameraTransientData), progress);
  CameraSettings& frozen = *TemporarySettings;
  frozen.Speed = Utils::SmoothStepVector3(SpeedOf(*m_PreviousCameraSettings), SpeedOf(*to), progress);
  frozen.UseScreenOffset = false;
  frozen.CheckPlayerArea = m_PreviousCameraSettings->CheckPlayerArea && to->CheckPlayerArea;
  frozen.LocalOffset = m_LastTargetPosition - centre + behind * 2;   // it lags behind its target, and that behind her
  m_PreviousCameraSettings = TemporarySettings;
  m_PreviousCameraTransientData = {};
  m_PreviousCameraTransientData.VerticalTargetPosition = centre.y;
  StartFresh(frozen, m_PreviousCameraTransientData);
  // StartFresh leaves no lag, so it is put back here. On one axis, with her at 10, the last target
  // position at 12 and a lag of 1, the offset is 12 - 10 + 2 = 4. If her position is the target
  // and no limit applies, target and camera both start at 14; the subtractions make them 13 and
  // 12, so the camera begins where the view was.
  m_PreviousCameraTransientData.PreviousPositionNoOffset -= behind;
  m_PreviousCameraTransientData.PreviousTargetPosition -= behind;
  m_PreviousCameraTransientData.PreviousPosition -= behind * 2;
}

// Puts the data on its target without any lag, once with offset and limits and once without. The
// weights come first because both calculations receive them through data.
void CameraController::StartFresh(const CameraSettings& settings, CameraTransientData& data) const {
  if (settings.NeedsSpatialWeights()) UpdateSpatialWeights(settings, data, !settings.SmoothSpatialParameters);
  Vector3 target = GetTargetPosition(settings, data);
  data.PreviousPositionNoOffset = data.PreviousTargetPositionNoOffset = target;
  data.PreviousPosition = data.PreviousTargetPosition =
      CheckCameraLimits(settings, target + CalculateLocalOffset(settings, data));
}

void CameraController::CameraTransientData::Reset(const Vector3& position, const Vector3& offset) {
  *this = {};
  PreviousPosition = PreviousTargetPosition = position;
  PreviousPositionNoOffset = PreviousTargetPositionNoOffset = position - offset;
  VerticalTargetPosition = position.y;
}

void CameraController::CameraTransientData::TakeOver() {
  PastTargetWeights = Weights;
  // Starts from the height reached so far, so it must be read before StartFresh replaces
  // PreviousPosition.
  VerticalTargetPosition = PreviousPosition.y;
  VerticalTargetSpeed = 0;
}

// Shifting all positions by the same delta keeps the distances between them, so the lag survives a
// teleport.
void CameraController::CameraTransientData::Move(const Vector3& delta) {
  for (Vector3* p :
       {&PreviousPosition, &PreviousPositionNoOffset, &PreviousTargetPosition, &PreviousTargetPositionNoOffset})
    *p += delta;
  VerticalTargetPosition += delta.y;
}

void CameraController::ResetCamera(SharedCameraSettings settings) {
  const SharedCameraSettings current = GetCurrentSettings();
  if (!settings) settings = current;
  if (settings != current) {
    m_TeleportedSkipActivation = settings != DefaultCameraSettings;
    m_TeleportedSkipDeactivation = current != DefaultCameraSettings;
    ActivateSettings(settings);
  }
  m_TeleportedSkipActivation = false;   // whatever she enters from here blends
  StopCameraInterpolation();
  m_LastTargetPosition = CalculateCameraPosition(*settings, m_CurrentCameraTransientData, false);
  Object().SetPosition(m_LastTargetPosition);
}

void CameraController::Teleport(const Vector3& position, const SharedCameraSettings& settings) {
  // The difference must be taken before the object moves. From x 5 to 105 it is 100, and a last
  // target position of 6 becomes 106.
  Vector3 delta = position - Position();
  Object().SetPosition(position);
  m_LastTargetPosition += delta;
  m_CurrentCameraTransientData.Move(delta);
  StopCameraInterpolation();   // its old end stayed behind
  const SharedCameraSettings current = GetCurrentSettings();
  if (!settings || settings == current) return;
  m_TeleportedSkipActivation = true;
  m_TeleportedSkipDeactivation = current != DefaultCameraSettings;
  ActivateSettings(settings);
}

// --- shake -------------------------------------------------------------------------------------------------------

void CameraController::StartCameraShake(float time, float intensity) {
  m_CameraShakeTimer.Start(time);
  SetCameraShakeIntesity(intensity);
}
void CameraController::SetCameraShakeIntesity(float intensity) {
  // Scales the constant, not the last value, so repeated calls do not add up, and a running shake
  // keeps its timer.
  m_CameraShakeCurrentIntensity = ShakeDefaultIntensity * intensity;
}

// --- saving ------------------------------------------------------------------------------------------------------

void CameraController::ListSaved(SavedFields& saved) {
  Vector3 position = Position(), offset = CalculateLocalOffset(*GetCurrentSettings(), m_CurrentCameraTransientData);
  Color background = MainManager::GetBackgroundColor();
  bool isDefault = GetCurrentSettings() == DefaultCameraSettings;
  saved("CameraPosition", position);
  saved("CameraLocalOffset", offset);
  saved("CameraBackgroundColor", background);
  saved("IsDefaultCamera", isDefault);
  if (!saved.IsReading()) return;
  // Reading only stores the position; the camera moves in PrepareSection, which can first reject
  // bad values.
  m_DeserializedPosition = position;
  m_DeserializedLocalOffset = offset;
  m_DeserializedIsDefaultCamera = isDefault;
  MainManager::SetBackgroundColor(background, 0);
}

void CameraController::OnGameEnded() {
  StopCameraShake();
  // Cleared first, so ResetCamera finds the default as the current record and activates nothing.
  ActiveCameraSettings.assign(1, DefaultCameraSettings);
  ResetCamera(DefaultCameraSettings);
}

void CameraController::PrepareSection(SectionType) {
  ActiveCameraSettings.assign(1, DefaultCameraSettings);
  StopCameraInterpolation();
  // A camera behind the world, or nowhere, would show nothing for the rest of the game.
  if (!IsFinite(m_DeserializedPosition) || !IsFinite(m_DeserializedLocalOffset) || m_DeserializedPosition.z >= 0) {
    ResetCamera(DefaultCameraSettings);
  } else {
    Object().SetPosition(m_DeserializedPosition);
    m_LastTargetPosition = m_DeserializedPosition;
    m_CurrentCameraTransientData.Reset(m_DeserializedPosition, m_DeserializedLocalOffset);
  }
  // Has to follow the branches above, because ResetCamera clears this flag. With it set, the first
  // record activated after loading cuts instead of blending from the restored view.
  m_TeleportedSkipActivation = !m_DeserializedIsDefaultCamera;   // she stands in a zone
  m_TeleportedSkipDeactivation = false;
}

}  // namespace Talvo
