#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Nations that players name in their profile.
ENUM(Nationality, None, Korean, Philippine, Chinese, French, German, Indian, Japanese, Russian, Portuguese, Spanish,
     Thai, Singapore, English, Malaysia);

}  // namespace KelvoBattleLib
