#include "core/ChapterManager.h"

namespace Talvo {

FIELDS(ChapterManager);

}  // namespace Talvo
