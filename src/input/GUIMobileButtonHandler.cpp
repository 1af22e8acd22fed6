/*
 * Gives a component that adds no members its empty FIELDS list.
 */
#include "input/GUIMobileButtonHandler.h"

namespace Talvo {

FIELDS(GUIMobileButtonHandler);

}  // namespace Talvo
