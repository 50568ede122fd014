#pragma once
#include <cstdint>
#include <vector>

namespace KelvoBattleLib {

// Builds the stored table set from raw files, which must be without any fault: each one is an error line with its
// place, and then nothing comes out. The tables are the data in use from then on.
std::vector<uint8_t> compileTables();

}  // namespace KelvoBattleLib
