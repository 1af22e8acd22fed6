#include "ui/MainMenu.h"

namespace Talvo {

FIELDS(MainMenu);

}  // namespace Talvo
