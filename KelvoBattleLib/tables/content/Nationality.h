#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Nationalities that players can select in their profile.
ENUM(Nationality, None, Korean, Philippine, Chinese, French, German, Indian, Japanese, Russian, Portuguese, Spanish,
     Thai, Singapore, English, Malaysia);

}  // namespace KelvoBattleLib
