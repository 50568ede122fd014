#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace KelvoBattleLib {
struct SkillOperation;
}

// The traits of a unit, as shown on screens: its race group, its class, and what its skills do.
namespace Kelvo::MonsterAttibuteUtil {

struct Attr {
  TexturePath tex;  // may be null
  Text str;
  bool alignImage = false;  // keeps the aspect ratio of the picture
};

ENUM(SortNum, damageAttr, dotOp, abnormalStateOp, healOp);  // in the order in which they are shown
using SkillAttrs = List<std::pair<Text, SortNum>>;

List<Attr> GetAttributes(const ChrData& chr);
void DoSetReceGroup(const ChrData& chr, List<Attr>& attributes);  // skips groups without a picture
void DoSetClassType(const ChrData& chr, List<Attr>& attributes);
void DoSetSkillAttributes(const ChrData& chr, List<Attr>& attributes);
void DoAddSkillOperAttributes(SkillAttrs& attributes, const SkillOperation& oper);

}  // namespace Kelvo::MonsterAttibuteUtil
