#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace KelvoBattleLib {
struct SkillOperation;
}

// Traits of a unit for screens: its race group, its class, and what its skills do.
namespace Kelvo::MonsterAttibuteUtil {

struct Attr {
  TexturePath tex;  // may be none
  Text str;
  bool alignImage = false;  // as wide as its picture
};

ENUM(SortNum, damageAttr, dotOp, abnormalStateOp, healOp);  // in the order of the screen
using SkillAttrs = List<std::pair<Text, SortNum>>;

List<Attr> GetAttributes(const ChrData& chr);
void DoSetReceGroup(const ChrData& chr, List<Attr>& attributes);  // those that nobody has drawn are left out
void DoSetClassType(const ChrData& chr, List<Attr>& attributes);
void DoSetSkillAttributes(const ChrData& chr, List<Attr>& attributes);
void DoAddSkillOperAttributes(SkillAttrs& attributes, const SkillOperation& oper);

}  // namespace Kelvo::MonsterAttibuteUtil
