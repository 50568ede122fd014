#pragma once
#include <string>
#include <string_view>

namespace Kelvo {

// The text with *** in place of what may sign somebody in or pay for something: values whose names speak of keys,
// tokens, coupons and ids of devices and accounts, and what addresses ask for. Those of the player who is signed in go
// wherever they stand.
std::string maskSecrets(std::string_view text);

}  // namespace Kelvo
