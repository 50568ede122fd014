/*
 * Returns an empty string from each conversion, whatever numbers, texts or flags it is given.
 */
#include "Kelvo/ui/WithComma.h"

namespace Kelvo::WithComma {

std::string Convert(int64_t) { return {}; }
std::string ConvertWithPrefix(std::string_view, int64_t, std::string_view) { return {}; }
std::string Rate(int64_t, int64_t, bool) { return {}; }
std::string Range(int64_t, int64_t, bool) { return {}; }

}  // namespace Kelvo::WithComma
