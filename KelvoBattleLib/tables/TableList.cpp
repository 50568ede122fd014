/*
 * Holds the ordered list of functions that each make the loader of one table, and answers lookups
 * of a loader or its position by table name. loaders() turns the list into one shared array on
 * first use; positionOf() searches this array, and GetLoader() goes through positionOf(). A table
 * thus has the same index in the list, in the array and in the results. Writing struct or class in
 * a template argument declares the table type on the spot, so the list needs no definition of it.
 */
#include <algorithm>

#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {

// The order is part of the binary format.
static constexpr std::unique_ptr<ILoader> (*tableList[])() = {
    loaderOf<struct ItemModelTable>,
    loaderOf<struct ItemRankProbTable>,
    loaderOf<struct IdentifyGradeCostTable>,
    loaderOf<struct StrengthGradeTable>,
    loaderOf<class ItemTable>,
    loaderOf<class ItemFlagTable>,
    loaderOf<struct MaterialTypeTable>,
    loaderOf<struct CostumeKindTypeTable>,
    loaderOf<struct DisabledKindTypeTable>,
    loaderOf<struct ItemTempObjectTable>,
    loaderOf<struct ItemCraftProbMultiTable>,
    loaderOf<class ItemSkillTable>,
    loaderOf<struct TeamParameter>,
    loaderOf<struct BattleParameter>,
    loaderOf<struct QuestChapterTable>,
    loaderOf<struct SettingsTable>,
    loaderOf<struct ProjectileTable>,
    loaderOf<struct ChrModelTable>,
    loaderOf<class ChrTable>,
    loaderOf<class SeqTable>,
    loaderOf<class MasteryTable>,
    loaderOf<class SkillTable>,
    loaderOf<class FacialAniTable>,
    loaderOf<class LevelTable>,
    loaderOf<class ArenaTable>,
    loaderOf<struct GuildBattleFieldTable>,
    loaderOf<struct ItemUpgradeTable>,
    loaderOf<struct PetUpgradeTable>,
    loaderOf<struct VehicleUpgradeTable>,
    loaderOf<class BaseAbilityTable>,
    loaderOf<struct AbilityCalcParameter>,
    loaderOf<struct MonsterStateTable>,
    loaderOf<struct SkillLevelValueTable>,
    loaderOf<class ItemOptionListTable>,
    loaderOf<class EmotionTable>,
    loaderOf<class QuestTable>,
    loaderOf<class SpawnInfoTable>,
    loaderOf<struct InfTowerSpawnInfoTable>,
    loaderOf<struct FieldInfoTable>,
    loaderOf<class FieldTable>,
    loaderOf<struct VehicleTable>,
    loaderOf<struct PetTable>,
    loaderOf<struct RewardTable>,
    loaderOf<struct SoundTable>,
    loaderOf<struct VoiceClipVolumeTable>,
    loaderOf<struct ResourceTable>,
    loaderOf<class StoreTable>,
    loaderOf<OpaqueTable>,  // only used by the servers
    loaderOf<class StoreTable_Group>,
    loaderOf<OpaqueTable>,  // only used by the servers
    loaderOf<struct StoreMenuTable>,
    loaderOf<class CraftTable>,
    loaderOf<class ExtractTable>,
    loaderOf<class HarvestTable>,
    loaderOf<struct HarvestJobTable>,
    loaderOf<struct JobTable>,
    loaderOf<struct QuestScrollRewardTable>,
    loaderOf<struct ContentsUnlockTable>,
    loaderOf<struct AbilityLevelValueTable>,
    loaderOf<struct AbilityTierValueTable>,
    loaderOf<class AbilityReviseTable>,
    loaderOf<struct LicenseAttrTable>,
    loaderOf<struct MonsterLevelExpTable>,
    loaderOf<struct MonsterInitialEquipTable>,
    loaderOf<struct MonsterInitialCostumeTable>,
    loaderOf<class AchievementTable>,
    loaderOf<struct ImgTable>,
    loaderOf<struct ImgRewardBoxTable>,
    loaderOf<class CollectionTable>,
    loaderOf<class ItemStrengthenTable>,
    loaderOf<class ItemTierTable>,
    loaderOf<struct ItemTierProbByGotchaTable>,
    loaderOf<struct ItemInheritTable>,
    loaderOf<struct CraftGradeProbTable>,
    loaderOf<struct CraftGradeProbJobTable>,
    loaderOf<struct FishingJobTable>,
    loaderOf<struct PetSkillLevelTable>,
    loaderOf<struct InfTowerTable>,
    loaderOf<struct SceneTransitionTable>,
    loaderOf<struct SceneTransitionCommonTable>,
    loaderOf<struct DieHelpInfoTable>,
    loaderOf<class LevelDifferReduceTable>,
    loaderOf<struct GuildPvPRankRewardTable>,
    loaderOf<struct AbilityIconTable>,
    loaderOf<class SkillTreeTable>,
    loaderOf<struct FamilyTreeTable>,
    loaderOf<struct FamilyTable>,
    loaderOf<struct ExchangeCategoryTable>,
    loaderOf<struct PetAbilityTable>,
    loaderOf<struct VehicleAbilityTable>,
    loaderOf<struct StrengthenProbTable>,
    loaderOf<class NationTable>,
    loaderOf<class FieldRewardTable>,
    loaderOf<class ItemSetBuffTable>,
    loaderOf<struct ItemCombineTable>,
    loaderOf<struct PointRangeTable>,
    loaderOf<struct ExchangeForcedTradableTable>,
    loaderOf<class FieldGuideTable>,
    loaderOf<struct DamageClassAdTable>,
    loaderOf<struct ShowDownSingleTable>,
    loaderOf<struct ShowDownSingleBattleRewardTable>,
    loaderOf<struct DatingTable>,
    loaderOf<struct GameParameters>,
    loaderOf<struct GotchaEfficiencyTable>,
    loaderOf<struct BattleStatusTimeTable>,
    loaderOf<struct ServerOrderTable>,
    loaderOf<struct RebuyTable>,
    loaderOf<struct SlotAddProbTable>,
};
// loaders() fills an array of this size without checking bounds. A longer list would write past
// its end, and a shorter one would leave null loaders at the back, which positionOf() would
// dereference while it compares names. Adding or removing a table therefore means changing the
// list and DataSet::size together.
static_assert(std::size(tableList) == DataSet::size, "DataSet::size must be the number of tables");

// Builds the array at the first call and returns the same one from then on. If several threads
// make the first call, the language lets one of them build it while the others wait.
const std::array<std::unique_ptr<ILoader>, DataSet::size>& DataSet::loaders() {
  static const auto loaders = [] {
    std::array<std::unique_ptr<ILoader>, size> made;
    // Keeps the order, so made[4] is the loader of ItemTable, the fifth line of the list.
    std::ranges::transform(tableList, made.begin(), [](auto* loader) { return loader(); });
    return made;
  }();
  return loaders;
}

// Takes a table name or a path that begins with one: "ArenaTable" and "ArenaTable/x" give the same
// loader, since substr() keeps the whole text if there is no slash. The loader still belongs to
// the shared array, so the caller must not delete it. Null for unknown and opaque tables.
const ILoader* DataSet::GetLoader(std::string_view datapath) {
  int position = positionOf(datapath.substr(0, datapath.find('/')));
  return position < 0 ? nullptr : loaders()[position].get();
}

int DataSet::positionOf(std::string_view table) {
  auto& all = loaders();
  auto found = std::ranges::find(all, table, &ILoader::name);
  // The test for the end must come first, since there is no loader to ask at that place. Opaque
  // tables keep their index in the list but give -1, like unknown names.
  return found == all.end() || (*found)->isOpaque() ? -1 : int(found - all.begin());
}

void DataSet::throwMissingLine(std::string_view table) {
  throw Error(format("loaderOf<struct {0}> is missing in TableList.cpp", table));
}

}  // namespace KelvoBattleLib
