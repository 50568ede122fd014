/*
 * Joins grouped numbers with prefixes, postfixes and separators. The other functions pass their
 * numbers through Convert(), so zero looks the same in each.
 */
#include "Kelvo/ui/text/WithComma.h"

#include "TovakCoreLib/base/Format.h"

namespace Kelvo::WithComma {

std::string Convert(int64_t val) { return val == 0 ? "0" : grouped(val); }
std::string ConvertWithPrefix(std::string_view prefix, int64_t val, std::string_view postfix) {
  return std::string(prefix) + Convert(val) + std::string(postfix);
}
// For 1500 and 2000 this gives "1,500 / 2,000", or "1,500/2,000" without spaces.
std::string Rate(int64_t aval, int64_t bval, bool withSpace) {
  return Convert(aval) + (withSpace ? " / " : "/") + Convert(bval);
}
std::string Range(int64_t aval, int64_t bval, bool withSpace) {
  return Convert(aval) + (withSpace ? " - " : "-") + Convert(bval);
}

}  // namespace Kelvo::WithComma
