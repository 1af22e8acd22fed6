#pragma once
// Decides where the main camera looks. Settings records stand on a stack by priority; the one on top rules, and a
// change blends from what the old one gives to what the new one gives.

#include <vector>

#include "core/boot/IGameListener.h"
#include "core/time/Timer.h"
#include "platform/drawing/Camera.h"
#include "presentation/camera/CameraSettings.h"
#include "save/ComponentSaveGameListener.h"

namespace Talvo {

class CameraController : public ComponentSaveGameListener, public IGameListener {
  COMPONENT(CameraController, ComponentSaveGameListener);

 public:
  static CameraController* Main();                           // that of the main manager; none before start-up

  // Something to look at: an object, with an offset, or a place.
  struct CameraTarget {
    Vector3 Position() const { return m_Object ? m_Object->Position() + m_Place : m_Place; }
    void Reset(SceneObject& object, const Vector3& offset = {}) { *this = {&object, offset}; }
    void Reset(const Vector3& place) { *this = {nullptr, place}; }

    Ref<SceneObject> m_Object;
    Vector3 m_Place;
  };

  ::platform::Camera& Camera() const;
  SharedCameraSettings DefaultCameraSettings = std::make_shared<CameraSettings>();   // always at the bottom
  const SharedCameraSettings& GetCurrentSettings() const { return ActiveCameraSettings.back(); }
  static SharedCameraSettings GetCameraSettingsInPosition(const Vector3& position);   // of the zone there; none without

  void ActivateSettings(const SharedCameraSettings& settings);
  void DeactivateSettings(SharedCameraSettings settings);
  void OnActiveSettingsDeleted(SharedCameraSettings settings);          // its owner goes away: no blend
  bool IsInterpolating(const SharedCameraSettings& settings) const;     // at either end of the blend
  void StopCameraInterpolation();
  void ResetCamera(SharedCameraSettings settings = nullptr);            // there at once; none keeps the current record
  void Teleport(const Vector3& position, const SharedCameraSettings& settings = nullptr);

  void StartCameraShake(float time, float intensity);        // 1 is the usual intensity
  void SetCameraShakeIntesity(float intensity);
  void StopCameraShake() { m_CameraShakeTimer.Stop(); }
  bool IsCameraShakeStarted() const { return m_CameraShakeTimer.IsStarted(); }
  float GetCameraShakeProgressRatio() const { return m_CameraShakeTimer.GetProgressRatio(); }

  static Vector3 GetMainCharacterPosition();                 // the middle of her sprite

  void PrepareSection(SectionType section) override;
  void OnGameEnded() override;

  void OnCreate() override;
  void OnLateUpdate() override;
  void OnDestroy() override;

 private:
  // How far the evaluation of one record has come; a blend runs two.
  struct CameraTransientData {
    Vector3 PreviousPosition, PreviousPositionNoOffset;              // as computed last
    Vector3 PreviousTargetPosition, PreviousTargetPositionNoOffset;  // as aimed at last
    float VerticalTargetPosition = 0, VerticalTargetSpeed = 0;
    Utils::SpatialParameters Weights{0, 0, 0, 0}, PastTargetWeights{0, 0, 0, 0};

    void Reset(const Vector3& position, const Vector3& offset);
    void TakeOver();                                                 // goes on under another record
    void Move(const Vector3& delta);
  };

  bool Push(const SharedCameraSettings& settings);           // false when it stands on the stack already
  void ChangeSettings(const SharedCameraSettings& from, const SharedCameraSettings& to, bool blend);
  void BeginTemporarySettings(const SharedCameraSettings& to, float progress);
  void StartFresh(const CameraSettings& settings, CameraTransientData& data) const;
  void AdaptAspectRatio();                                   // at the start, and when the window changes its shape
  void ListSaved(SavedFields& saved) override;

  // --- CameraPosition.cpp: the place that a record gives
  Vector3 CalculateCameraPosition(const CameraSettings& settings, CameraTransientData& data, bool speedLimits) const;
  Vector3 CalculateLocalOffset(const CameraSettings& settings, const CameraTransientData& data) const;
  static Vector3 GetTrackedTargetPosition(const CameraSettings& settings);
  static Vector3 GetTargetPosition(const CameraSettings& settings, const CameraTransientData& data);
  static void UpdateSpatialWeights(const CameraSettings& settings, CameraTransientData& data, bool atOnce);
  Vector3 CheckCameraLimits(const CameraSettings& settings, const Vector3& candidate) const;
  Vector3 UpdateVerticalLockedMovement(const CameraSettings& settings, CameraTransientData& data,
                                       Vector3 position) const;
  Vector3 ApplyCameraShake(Vector3 position) const;

  Rect PlayerArea{0.03f, 0.07f, 0.94f, 0.86f};               // the part of the view that she stays in
  float m_CameraMovementMaxSpeed = 200;                      // last smoothing, per second
  float m_CameraShakeSpeed = 15;
  Vector2 m_CameraShakeScale{0.6f, 1};
  bool m_Smooth = true;

  mutable Ref<::platform::Camera> m_Camera;
  CameraProjection m_Projection;
  int m_ScreenWidth = 0, m_ScreenHeight = 0;                 // that the projection was made for
  std::vector<SharedCameraSettings> ActiveCameraSettings;    // the current one last
  SharedCameraSettings m_PreviousCameraSettings;             // where a running blend comes from
  SharedCameraSettings TemporarySettings = std::make_shared<CameraSettings>();   // the view of an interrupted blend
  CameraTransientData m_CurrentCameraTransientData, m_PreviousCameraTransientData;
  float m_InterpolationTimeLeft = 0;
  bool m_TeleportedSkipActivation = false, m_TeleportedSkipDeactivation = false;   // the next change does not blend
  Vector3 m_LastTargetPosition;                              // before the last smoothing
  Timer m_CameraShakeTimer;
  Vector2 m_CameraShakeCurrentIntensity;

  Vector3 m_DeserializedPosition, m_DeserializedLocalOffset;
  bool m_DeserializedIsDefaultCamera = false;

  // Nothing reads these.
  SharedCameraSettings DebugCameraSettings = std::make_shared<CameraSettings>();
};

}  // namespace Talvo
