/*
 * Keeps the settings for summoning, searching and upgrading pets, with built-in defaults. The id
 * lists are indexed by grade, so the order of their entries matters.
 */
#pragma once
#include "KelvoBattleLib/tables/TableData.h"

namespace TovakCoreLib {
class MersenneTwister;
}

namespace KelvoBattleLib {

struct PetSchema;

// The rules for summoning and upgrading pets, and for sending them to search.
struct PetUpgradeTable : KeyValueTable {
  static constexpr int MaxLevel = 30;
  static constexpr int maxGrade = 5;

  // Fills abilityRateByLevel; the other settings get their defaults from the initializers below.
  PetUpgradeTable();

  List<Text> summonRewardIds = {"Shop_Pet_summon_1", "Shop_Pet_summon_2", "Shop_Pet_summon_3"};
  // The first entry is for grade 0, so the numbers are one behind: grade 1 gives "Search_Pet_0"
  // and grade 5 "Search_Pet_4".
  List<Text> searchRewardIds = {"Search_Pet_none", "Search_Pet_0", "Search_Pet_1",
                                "Search_Pet_2",    "Search_Pet_3", "Search_Pet_4"};  // by grade
  List<float> abilityRateByLevel;
  List<Text> summonPetStoreIds = {"summonpet_1", "summonpet_2", "summonpet_3"};
  float searchDuration = 30;
  float maxIntimacy = 100;
  float intimacyPerGift = 10;
  FIELDS(summonRewardIds, searchRewardIds, abilityRateByLevel, summonPetStoreIds, searchDuration, maxIntimacy,
         intimacyPerGift)

  float getAbilityRateByLevel(int level) const { return abilityRateByLevel.get(level); }
  Text getSummonPetStoreId(int grade) const { return summonPetStoreIds.get(grade); }
  // The reverse of getSummonPetStoreId: "summonpet_2" gives 1.
  int getSummonLevel(const Text& storeId) const { return summonPetStoreIds.indexOf(storeId); }  // -1 if there is none
  Text getSearchReward(int grade) const { return searchRewardIds.get(grade); }
  int getSearchRewardCount(const PetSchema& pet, TovakCoreLib::MersenneTwister& random) const;
  bool CanLevelUp(const PetSchema& pet) const;
};

}  // namespace KelvoBattleLib
