#pragma once
#include <string>
#include <string_view>

namespace Kelvo {

// Replaces secrets by ***: values named as keys, tokens, coupons, or ids of devices and accounts, and query parameters
// of URLs. Secrets of the signed-in player are replaced everywhere.
std::string maskSecrets(std::string_view text);

}  // namespace Kelvo
