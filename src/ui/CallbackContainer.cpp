/*
 * Names m_Callback as the data field of the menu entries' callback component.
 */
#include "ui/CallbackContainer.h"

namespace Talvo {

FIELDS(CallbackContainer, m_Callback);

}  // namespace Talvo
