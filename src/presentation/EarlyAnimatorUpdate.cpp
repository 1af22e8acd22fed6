/*
 * Switches the animator off at the start and from then on steps it by hand in each update.
 */
#include "presentation/EarlyAnimatorUpdate.h"

#include "core/Utils.h"

namespace Talvo {

FIELDS(EarlyAnimatorUpdate, m_Animator);

void EarlyAnimatorUpdate::OnStart() { m_Animator->SetEnabled(false); }
void EarlyAnimatorUpdate::OnUpdate() { m_Animator->Step(Utils::DeltaTime); }

}  // namespace Talvo
