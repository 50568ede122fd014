/*
 * Turns whole numbers into grouped text, either alone, between a prefix and a postfix, or as a
 * pair with a separator.
 */
#pragma once
#include "Kelvo/Base.h"

// Formats numbers with thousands separators: 1,234,567.
namespace Kelvo::WithComma {

std::string Convert(int64_t val);
std::string ConvertWithPrefix(std::string_view prefix, int64_t val, std::string_view postfix = {});
std::string Rate(int64_t aval, int64_t bval, bool withSpace);   // 3 / 10
std::string Range(int64_t aval, int64_t bval, bool withSpace);  // 3-10

}  // namespace Kelvo::WithComma
