#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"

// Texts about families.
namespace Kelvo::FamilyDescTool {

Text BuildName(int id);  // of a bond
Text BuildTypeName(FamilyMemberType type);
Text BuildFamilyBufText(int id);  // what a bond or a wedding ring gives, a line each; "---" for nothing

}  // namespace Kelvo::FamilyDescTool
