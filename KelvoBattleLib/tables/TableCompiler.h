#pragma once
#include <cstdint>
#include <vector>

namespace KelvoBattleLib {

// Builds the binary table set from raw files, and keeps the tables in use. If there is any error, logs each one with
// its position and returns no bytes.
std::vector<uint8_t> compileTables();

}  // namespace KelvoBattleLib
