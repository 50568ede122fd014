/*
 * Turns the data of a unit into a list of traits, each with a name and, where the tables have one,
 * a picture. GetAttributes() collects them in display order: race group, class, then the effects
 * of the skills. Skill effects are first gathered as pairs of id and group, so that duplicates can
 * be dropped and the rest sorted; only then does the id lead to picture and name.
 */
#include "Kelvo/ui/game/MonsterAttibuteUtil.h"

#include <algorithm>

#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/AbilityTables.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"

namespace Kelvo::MonsterAttibuteUtil {

static TexturePath imageOf(const Text& id) {
  auto images = Data::table<ImgTable>();
  return images ? images->getFieldImg(id) : TexturePath();
}
static Text nameOf(const Text& id) { return LocalStringMgr::getString("monsterattibutes", id); }

List<Attr> GetAttributes(const ChrData& chr) {
  List<Attr> attributes = empty;
  DoSetReceGroup(chr, attributes);
  DoSetClassType(chr, attributes);
  DoSetSkillAttributes(chr, attributes);
  return attributes;
}

void DoSetReceGroup(const ChrData& chr, List<Attr>& attributes) {
  Text id = format("raceGroupName_{0}", chr.raceGroupType);
  if (auto image = imageOf(id); !image.isAbsent()) attributes.add({image, nameOf(id)});
}

void DoSetClassType(const ChrData& chr, List<Attr>& attributes) {
  auto image = imageOf(format("classType_{0}", chr.classType));
  // A class without its own picture takes icon_S of its ability row; with no such row it is left
  // out.
  if (image.isAbsent()) {
    auto row = Data::row<BaseAbilityTable>(chr.classType);
    if (!row) return;
    image = row->icon_S;
  }
  attributes.add({image, MonsterDescTool::BuildClassName(chr.classType), true});
}

void DoSetSkillAttributes(const ChrData& chr, List<Attr>& attributes) {
  auto skills = Data::table<SkillTable>();
  if (!skills) return;
  SkillAttrs found = empty;
  for (auto& skill : skills->GetSkills(chr.GetSkillId()))
    for (auto* oper : {skill->oper0.get(), skill->oper1.get(), skill->operSelf.get()})
      if (oper) DoAddSkillOperAttributes(found, *oper);
  // The sort is stable, so effects of one group keep the order in which the skills gave them.
  // Unlike race groups, effects without a picture stay in the list.
  std::stable_sort(found.begin(), found.end(), [](auto& a, auto& b) { return a.second < b.second; });
  for (auto& [id, group] : found) attributes.add({imageOf(id), nameOf(id)});
}

void DoAddSkillOperAttributes(SkillAttrs& attributes, const SkillOperation& oper) {
  // The id is also the key for duplicates: direct harm by Fire gives "damageAttr_Fire" once,
  // however many skills have it, while dotOp with Fire gives "dotOp_Fire", a separate trait.
  // Healing has no value, so its id is just the group.
  auto add = [&](SortNum group, std::string_view value) {
    Text id = value.empty() ? toText(group) : format("{0}_{1}", group, value);
    if (!attributes.any([&](auto& known) { return known.first == id; })) attributes.add({id, group});
  };
  auto addHarm = [&](SortNum group, auto& op) {
    if (op && op->attrType != AttributeType::NoDamage && op->attrType != AttributeType::None)
      add(group, toText(op->attrType));
  };
  if (auto& state = oper.abnormalStateOp; state && state->abnormalStateType2 != MonsterStateType::NoState &&
                                          state->abnormalStateType2 != MonsterStateType::None)
    add(SortNum::abnormalStateOp, toText(state->abnormalStateType2));
  addHarm(SortNum::dotOp, oper.dotOp);
  addHarm(SortNum::damageAttr, oper.damageOp);
  if (oper.healOp && oper.healOp->amount) add(SortNum::healOp, "");
}

}  // namespace Kelvo::MonsterAttibuteUtil
