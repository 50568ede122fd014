#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace Kelvo::UIUtil {

Text ColorToHex(const Colour& colour);                     // "FFCC00", without alpha
Colour HexToColor(std::string_view hex, float alpha = 1);  // throws an Error if hex is malformed
int CalcTotalPage(int count, int countPerPage);            // returns the index of the last page, from 0

}  // namespace Kelvo::UIUtil
