#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"

// Texts about families.
namespace Kelvo::FamilyDescTool {

Text BuildName(int id);  // name of a relation
Text BuildTypeName(FamilyMemberType type);
Text BuildFamilyBufText(int id);  // bonuses of a relation or a wedding ring, one per line; "---" if there are none

}  // namespace Kelvo::FamilyDescTool
