#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/content/Nationality.h"

// Names of servers and addresses.
namespace Kelvo::SystemDescTool {

Text BuildServerName(int serverIdx);  // asks to select a server if the index has no name
Text BuildServerStatus(uint8_t status);
List<std::pair<Text, Text>> GetAddressList(Nationality nationality);
Text GetAddress(const Text& nation, const Text& addrKey);

}  // namespace Kelvo::SystemDescTool
