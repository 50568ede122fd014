/*
 * Turns battle data into the texts and icons that widgets show. A name or description is looked up
 * in LocalStringMgr by a category and a key made from the id or enum value. Numbers take a second
 * path: BuildAbilityValue picks the format by ability type, while amountText formats rates and
 * plain amounts. The SetText functions join both paths and write to labels, each of which may be
 * null.
 */
#include "Kelvo/ui/game/MonsterDescTool.h"

#include <cmath>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LevelText.h"
#include "KelvoBattleLib/battle/units/AbilityCalcParameter.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"
#include "KelvoBattleLib/tables/units/AbilityTables.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo::MonsterDescTool {

// --- units

static Text textOf(const char* category, int key) { return LocalStringMgr::getString(category, std::to_string(key)); }

Text BuildName(RaceType race) {
  return race.isAbsent() ? Text("<<null>>") : LocalStringMgr::getString("characternames", race.rtype());
}
Text BuildName(const MonsterInfo& unit) { return BuildName(unit.raceType); }
Text BuildName(const Monster& unit) {
  return unit.teamName().isEmpty() ? BuildName(unit.getInfo().raceType) : Text(unit.teamName());
}

Text BuildName(const Text& race) {
  static const Text names = "characternames";
  if (auto name = LocalStringMgr::getString(names, race, true); !name.isEmpty()) return name;
  if (auto dot = race.view().find('.'); dot != std::string_view::npos)
    if (auto name = LocalStringMgr::getString(names, race.view().substr(dot + 1), true); !name.isEmpty()) return name;
  return LocalStringMgr::getString(names, race);
}

std::string BuildNameWithLevel(const MonsterInfo& unit) {
  return format("{0} {1}", levelText(unit.level), BuildName(unit.raceType));
}
Text BuildDesc(RaceType race) { return LocalStringMgr::getString("characterdescs", race.rtype()); }
Text BuildRaceGroupName(const Text& group) { return LocalStringMgr::getString("racegroupnames", group); }
Text BuildClassName(BaseAbilityClassType classType) {
  return LocalStringMgr::getString("classtypenames", toText(classType));
}
Text BuildRaceBonus(const MonsterInfo&) { return ""; }

std::string BuildMagicAttrName(AttributeType attribute) { return toText(attribute); }
std::string BuildMagicAttrName(const MonsterInfo& unit) {
  auto row = Data::row<ChrTable>(unit.raceType);
  return row ? BuildMagicAttrName(row->attrType) : "";
}

std::string_view GetMagicAttrIconName(AttributeType attribute) {
  switch (attribute) {
    case AttributeType::None:
      return "Icon_Material_All";
    case AttributeType::Fire:
      return "Icon_Material_Fire";
    case AttributeType::Ice:
      return "Icon_Material_Ice";
    case AttributeType::Lightning:
      return "Icon_Material_Lightning";
    case AttributeType::Poison:
      return "Icon_Material_Poison";
    default:
      return "";
  }
}

// --- jobs, masteries and other categories

Text BuildJobName(JobType job) { return LocalStringMgr::getString("jobnames", toText(job)); }
Text BuildJobDesc(JobType job) { return LocalStringMgr::getString("jobdescs", toText(job)); }
Text BuildMasteryName(int mastery) { return textOf("masterynames", mastery); }
Text BuildMasteryDesc(int mastery) { return textOf("masterydescs", mastery); }
Text BuildItemCraftCategory(const Text& category) { return LocalStringMgr::getString("craftcategories", category); }

Text BuildCastleBattleTowerName(int tower) { return textOf("castlebattletowernames", tower); }
Text BuildCastleBattleTowerName(const Text& towerId) {
  constexpr size_t prefix = std::string_view("tower_").size();
  int index = 0;
  // The length is checked before substr, which throws if it starts past the end. "tower_3" leaves
  // "3" and becomes tower 3; "tow" is too short and "tower_x" has no number, so both return the
  // message with the id in it.
  if (towerId.view().size() < prefix || !tryParse(towerId.view().substr(prefix), index))
    return "TowerIdMustStartsWith(tower_) " + towerId.str();
  return BuildCastleBattleTowerName(index);
}

Text BuildFriendType(FriendType type) { return LocalStringMgr::getString("friendtypes", toText(type)); }
Text BuildPrefName(int tendency) { return textOf("tendencynames", tendency); }
Text BuildShowDownTier(RankTierType tier) { return textOf("showdowntiers", int(tier)); }

// --- states and abilities

Text BuildStateName(MonsterStateType state, bool returnNull) {
  return LocalStringMgr::getString("statetypes", toText(state), returnNull);
}

Text BuildAbilityTypeName(MonsterAbilityType type, bool showMaxVal) {
  auto name = LocalStringMgr::getString("abilitytypes", toText(type));
  // Without showMaxVal no table is fetched, so max stays empty and the plain name is returned, as
  // for an ability without a maximum. The maximum is formatted as a full value, not as an
  // increase: a resistance factor of 1.2 reads "20%".
  auto formulas = showMaxVal ? Data::table<AbilityCalcParameter>() : nullptr;
  auto max = formulas ? formulas->GetMaxValue(type) : std::nullopt;
  if (!max) return name;
  return format("{0} ({1}:{2})", name, LocalStringMgr::getString("etcmsg", "max"),
                BuildAbilityValue(type, *max, false));
}

static std::string amountText(Amount::Type type, float value) {
  if (type != Amount::Type::RATE) return format(" {0:F2}", value);
  // Rounds to hundredths of a percent before choosing the format: 0.125 gives 1250, then 12.5 and
  // " 12.50%", while 0.15 gives 15 and " 15%".
  float percent = std::nearbyint(value * 10000) / 100;
  return format(GUIHelper::hasDecimalPoint(percent) ? " {0:F2}%" : " {0:F0}%", percent);
}

std::string BuildAmount(const Ref<const Amount>& amount) { return amount ? amountText(amount->type, amount->val) : ""; }

std::string BuildAbilityValue(MonsterAbilityType type, float value, bool isInc) {
  using enum MonsterAbilityType;
  bool isFactor =
      isResistAbility(type) || isAttrAttackAbility(type) || isTenacityAbility(type) || isDamageRaceAbility(type);
  // A factor of 1.2 becomes 0.2 and reads "20%". An increase of 0.2 is already a difference, and
  // subtracting here would turn it into -0.8.
  if (isFactor && !isInc) value -= 1;
  switch (type) {
    case Strength:
    case Intelligence:
    case Aggressive:
    case Agility:
    case Stamina:
    case AllBase:
    case ClassMainBase:
    case MaxHp:
    case HpRecover:
    case MaxMp:
    case MpRecover:
    case PhysicalAttack:
    case MagicalAttack:
    case PhysicalDefense:
    case MagicalDefense:
    case HpHeal:
    case MpHeal:
      return GUIHelper::buildFloat(value, 0, true);
    case MoveSpeed:
    case AttackSpeed:
      return GUIHelper::buildFloat(value, 2, false);
    case ImmuneToAbnormalState:
    case IncreaseImmune:
      return GUIHelper::buildPercent(value, 1, true);
    case IncreaseSummonHp:
    case PoisonAttack:
    case FireAttack:
    case IceAttack:
    case LightningAttack:
    case ExpBonus:
    case VehicleAbilityIncrease:
    case PetAbilityIncrease:
    case PhysicalAttackAttr:
    case ExpBonusFieldOnly:
    case PvPDmgRateUp:
      // No upper limit here: 2.5 reads "250%", where the calls that pass true as the third
      // argument stop at "100%".
      return GUIHelper::buildPercent(value, 2);
    case FieldDropBonus:
    case HarvestRateUp:
    case HarvestTimeReduce:
      return "";
    default: {
      // Depends on the order of the enum. A value from CriticalChance to PvPDmgRateUp without its
      // own case gets a percentage limited to 100%, except for the classes; a value after
      // PvPDmgRateUp gives an empty text until it has a case.
      bool isClass = type >= Class_Archer && type <= Class_Wizard;
      bool isShown = type >= CriticalChance && type <= PvPDmgRateUp && !isClass;
      return isShown ? GUIHelper::buildPercent(value, 2, true) : "";
    }
  }
}

void SetText(Live<Label> name, Live<Label> value, MonsterAbilityType type, float number, bool isInc, bool showMaxVal) {
  if (name) name->setText(BuildAbilityTypeName(type, showMaxVal));
  if (value) value->setText(BuildAbilityValue(type, number, isInc));
}

void SetText(Live<Label> name, Live<Label> value, MonsterAbilityType type, const Amount& amount, float base,
             bool finalOnly) {
  if (name) name->setText(BuildAbilityTypeName(type));
  if (!value) return;
  // Rates keep the format of amountText. Other amounts use the ability's own format and count as
  // increases, so that no 1 is subtracted from a factor.
  auto text = [&](float number) {
    return amount.type == Amount::Type::RATE ? amountText(amount.type, number) : BuildAbilityValue(type, number, true);
  };
  value->setWraps(false);
  auto whole = text(amount.val);
  // With an amount of 120 MaxHp and a base of 100, the label reads 120(100+20), with the last
  // number in its own colour.
  if (!finalOnly && amount.val != base)
    whole += format("<color=#ffffff><size=13>({0}+<color=#33cc99>{1}</color>)</size></color>", text(base),
                    text(amount.val - base));
  value->setText(whole);
}

void SetAmountMinMaxText(Live<Label> label, const Amount& min, const Amount& max) {
  auto text = [](const Amount& amount) { return std::string(trim(amountText(amount.type, amount.val))); };
  if (label) label->setText(format("{0} ~ {1}", text(min), text(max)));
}

void setAbilityIcon(Live<Image> icon, MonsterAbilityType type) {
  if (!icon) return;
  auto row = Data::row<AbilityIconTable>(type);
  GUIHelper::setSprite(icon, row ? row->icon : TexturePath());
}

// Grade 2 shows child "3". A grade outside 0 to 4 matches no child and hides all five.
void SetGrade(int grade, Node& stars) {
  for (int i = 1; i <= 5; ++i) SceneHelper::setActive(stars.childAt(std::to_string(i)), i == grade + 1);
}

// No separator is needed, since the amount brings its own leading space; a null amount leaves just
// the name.
std::string BuildBufText(const SkillBuffUnit& unit) {
  return BuildAbilityTypeName(unit.abilityType).str() + BuildAmount(unit.amount);
}

std::string BuildShield(const MonsterShield& shield) {
  return format("{0} {1}", LocalStringMgr::getString("shieldtypes", toText(shield.shieldType)), shield.hp);
}

}  // namespace Kelvo::MonsterDescTool
