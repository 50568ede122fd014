#include "Kelvo/world/models/ModelViewer.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ModelViewer)

}  // namespace Kelvo
