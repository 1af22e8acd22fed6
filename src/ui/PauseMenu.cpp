#include "ui/PauseMenu.h"

namespace Talvo {

FIELDS(PauseMenu);

}  // namespace Talvo
