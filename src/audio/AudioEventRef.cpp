#include "audio/AudioEventRef.h"

namespace Talvo {

FIELDS(AudioEventRef, m_Id);

}  // namespace Talvo
