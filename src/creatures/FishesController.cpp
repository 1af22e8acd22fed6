#include "creatures/FishesController.h"

namespace Talvo {

FIELDS(FishesController);

}  // namespace Talvo
