/*
 * Hands its three values to the material whenever its camera has rendered, so a change to them
 * needs no further call, and keeps one instance for others to find.
 */
#include "presentation/camera/DilateCamera.h"

namespace Talvo {

FIELDS(DilateCamera, m_Material, DisplacementOffset, Speed, Displacement);
FIELDS(PreviewCamera);

namespace {
Ref<DilateCamera> s_Instance;
const int SpeedID = PropertyId("_Speed");
const int DisplacementID = PropertyId("_Displacement");
const int DisplacementOffsetID = PropertyId("_DisplacementOffset");
}  // namespace

DilateCamera* DilateCamera::Instance() { return s_Instance; }

// The first one created stays the instance; one created while it exists destroys itself.
void DilateCamera::OnCreate() {
  if (s_Instance) World::Destroy(*this);
  else s_Instance = this;
}

// The shader is the level's; what it works with is here.
void DilateCamera::OnCameraRendered(Painter&) {
  if (!m_Material) return;
  m_Material->SetFloat(SpeedID, Speed);
  m_Material->SetFloat(DisplacementID, Displacement);
  m_Material->SetFloat(DisplacementOffsetID, DisplacementOffset);
}

}  // namespace Talvo
