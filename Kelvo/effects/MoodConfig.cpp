#include "Kelvo/effects/MoodConfig.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MoodConfig)

Live<MoodConfig> MoodConfig::instance() { return {}; }
void MoodConfig::apply() {}

}  // namespace Kelvo
