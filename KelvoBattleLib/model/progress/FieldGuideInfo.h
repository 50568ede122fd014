#pragma once
#include <array>

#include "KelvoBattleLib/model/Schemas.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace KelvoBattleLib {

struct FieldGuideData;

// A character's progress in an entry of the weekly field guide. subId is the id of the entry.
struct FieldGuideInfoSchema : TeamCombinedElementSchemaBase {
  TYPE_CODE(1410)
  using TeamCombinedElementSchemaBase::TeamCombinedElementSchemaBase;

  int week = 0;
  std::array<int, 5> counts{};  // count of each target
  bool rewarded = false;
  bool completed = false;
  FIELDS(base<TeamCombinedElementSchemaBase>(this), week, named("count1", counts[0]), named("count2", counts[1]),
         named("count3", counts[2]), named("count4", counts[3]), named("count5", counts[4]), rewarded, completed)

  void SetCount(int index, int val);  // index starts at 1; no effect if out of range
};

// A character's field guide, which lists monsters to hunt and items to obtain, with other entries each week. The weeks
// repeat.
struct FieldGuideInfo : Record {
  struct SeasonInfo {
    int phase = 0;  // also the seed of the weekly pools
    uint32_t phaseEndSec = 0;
  };

  Dict<int, Ref<FieldGuideInfoSchema>> infos = empty;  // records of the current week
  Dict<int, List<int>> completing = empty;             // counts of each target
  Set<int> completed = empty;
  Set<int> elementRewarded = empty;
  Set<int> specialRewarded = empty;
  void sync(ISynchronizer& s) override;

  // Not on the wire.
  List<Ref<FieldGuideInfoSchema>> expiredList = empty;  // records of other weeks
  int weeks = 0;                                        // the current week, starting at 1
  SeasonInfo seasonInfo;

  FieldGuideInfo() = default;
  // The records are used once UpdateSeasonInfo() is called.
  explicit FieldGuideInfo(List<Ref<FieldGuideInfoSchema>> fieldGuideInfos) : savedInfos_(std::move(fieldGuideInfos)) {}
  void UpdateSeasonInfo(const SeasonInfo& season);
  void UpdateDatas(List<Ref<FieldGuideInfoSchema>> fieldGuideInfos);  // no effect if the list is empty
  void DelAll();                                                      // clears everything of the current week
  void Reset();

  Ref<FieldGuideInfoSchema> GetSchema(int id) const { return infos.get(id); }
  Ref<FieldGuideInfoSchema> UpdateSchema(int id, int week, const List<int>& completings);
  // Completes an entry immediately. Returns null if the design data doesn't contain it.
  Ref<FieldGuideInfoSchema> ClearMission(uint64_t team, int id);
  bool IsMatchWeek(int id) const;  // also true for an unknown entry

  List<int> GetCompletings(int id) const { return completing.get(id); }
  int GetCompletingCount(int id, int index) const { return GetCompletings(id).get(index); }
  void SetCompletings(int id, List<int> counts) { completing.set(id, std::move(counts)); }
  List<int> AddCompletings(int id, int index, int addCount, int maxValue, int minValue);
  bool RemoveCompleting(int id) { return completing.remove(id); }
  bool IsCompleting(int id) const;
  bool IsCompleting(int id, int index) const;

  void AddCompleted(int id);
  bool IsCompleted(int id) const { return completed.has(id); }
  int GetCompletedCount(FieldGuideType type) const;
  bool AddElementRewarded(int id) { return elementRewarded.add(id); }
  bool IsElementRewarded(int id) const { return elementRewarded.has(id); }
  int GetElementRewardedCount(FieldGuideType type) const;  // excludes special rewards
  bool AddSpecialRewarded(int id) { return specialRewarded.add(id); }
  bool IsSpecialRewarded(int id) const { return specialRewarded.has(id); }

  // --- entries offered each week (client and server determine the same ones independently)

  static constexpr int AddCntLimit = 30;  // screens don't show more entries of a pool

  static int CheckWeek(int days);  // week of a game day, starting at 1
  bool CheckWeeks() const;         // whether `weeks` is still the current week
  // Draws the pools of the current week. The seed is the season's phase. The pools are thread-local.
  static void UpdateSeedData(int newSeed, int level);
  static bool IsAvailableSeed();
  // Returns, for each type, indices into FieldGuideTable::getByWeek() in ascending order.
  static const std::array<List<int>, 2>& GetFieldguideIndexList();
  // Returns the entries that players see: the first ones of the pool, taken from the given week.
  static List<Ptr<const FieldGuideData>> GetOffered(FieldGuideType type, int week);

 private:
  List<Ref<FieldGuideInfoSchema>> savedInfos_;
};

}  // namespace KelvoBattleLib
