#include "ui/MenuSelectionPlanet.h"

namespace Talvo {

FIELDS(MenuSelectionPlanet);

}  // namespace Talvo
