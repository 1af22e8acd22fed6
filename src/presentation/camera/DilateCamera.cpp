#include "presentation/camera/DilateCamera.h"

namespace Talvo {

FIELDS(DilateCamera, m_Material, DisplacementOffset, Speed, Displacement);
FIELDS(PreviewCamera);

namespace {
Ref<DilateCamera> s_Instance;
}

DilateCamera* DilateCamera::Instance() { return s_Instance; }

void DilateCamera::OnCreate() {
  if (s_Instance) World::Destroy(*this);
  else s_Instance = this;
}

// The shader is the level's; what it works with is here.
void DilateCamera::OnCameraRendered(Painter&) {
  if (!m_Material) return;
  m_Material->SetFloat(PropertyId("_Speed"), Speed);
  m_Material->SetFloat(PropertyId("_Displacement"), Displacement);
  m_Material->SetFloat(PropertyId("_DisplacementOffset"), DisplacementOffset);
}

}  // namespace Talvo
