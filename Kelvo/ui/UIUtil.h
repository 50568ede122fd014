#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace Kelvo::UIUtil {

Text ColorToHex(const Colour& colour);                     // "FFCC00", without the opacity
Colour HexToColor(std::string_view hex, float alpha = 1);  // throws for what isn't such a text
int CalcTotalPage(int count, int countPerPage);            // the index of the last page

}  // namespace Kelvo::UIUtil
