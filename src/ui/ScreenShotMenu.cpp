#include "ui/ScreenShotMenu.h"

namespace Talvo {

FIELDS(ScreenShotMenu);

}  // namespace Talvo
