#include "core/ConfigurationManager.h"

namespace Talvo {

FIELDS(ConfigurationManager);

}  // namespace Talvo
