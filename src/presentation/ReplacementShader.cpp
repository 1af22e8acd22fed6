/*
 * Gives the camera beside it a replacement shader by name with the tag XRay while enabled, and
 * clears only the name when disabled.
 */
#include "presentation/ReplacementShader.h"

#include "platform/drawing/Camera.h"

namespace Talvo {

FIELDS(ReplacementShader, XRayShader);

void ReplacementShader::OnEnable() {
  Camera* camera = GetComponent<Camera>();
  if (!camera || XRayShader.empty()) return;
  camera->replacementShader = XRayShader;
  camera->replacementTag = "XRay";
}

void ReplacementShader::OnDisable() {
  if (Camera* camera = GetComponent<Camera>()) camera->replacementShader.clear();
}

}  // namespace Talvo
