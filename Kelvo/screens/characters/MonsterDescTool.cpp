#include "Kelvo/screens/characters/MonsterDescTool.h"

#include "Kelvo/core/LocalStringMgr.h"

namespace Kelvo::MonsterDescTool {

Text BuildName(RaceType race) { return LocalStringMgr::getString("characternames", race.rtype()); }

}  // namespace Kelvo::MonsterDescTool
