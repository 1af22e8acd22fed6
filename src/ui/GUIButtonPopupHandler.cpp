#include "ui/GUIButtonPopupHandler.h"

namespace Talvo {

FIELDS(GUIButtonPopupHandler);

}  // namespace Talvo
