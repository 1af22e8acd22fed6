#include "ui/VideoClipResolver.h"

namespace Talvo {

FIELDS(VideoClipResolver);

}  // namespace Talvo
