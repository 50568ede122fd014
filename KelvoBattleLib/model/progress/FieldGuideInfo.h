#pragma once
#include <array>

#include "KelvoBattleLib/model/Schemas.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace KelvoBattleLib {

struct FieldGuideData;

// Entry of the weekly field guide, which is its subId.
struct FieldGuideInfoSchema : TeamCombinedElementSchemaBase {
  TYPE_CODE(1410)
  using TeamCombinedElementSchemaBase::TeamCombinedElementSchemaBase;

  int week = 0;
  std::array<int, 5> counts{};  // of each target
  bool rewarded = false;
  bool completed = false;
  FIELDS(base<TeamCombinedElementSchemaBase>(this), week, named("count1", counts[0]), named("count2", counts[1]),
         named("count3", counts[2]), named("count4", counts[3]), named("count5", counts[4]), rewarded, completed)

  void SetCount(int index, int val);  // from 1 on; others are ignored
};

// A character's field guide: a book of things to hunt and to obtain, with other entries each week. Its weeks repeat.
struct FieldGuideInfo : Record {
  struct SeasonInfo {
    int phase = 0;  // also the seed of the weekly pools
    uint32_t phaseEndSec = 0;
  };

  Dict<int, Ref<FieldGuideInfoSchema>> infos = empty;  // this week's
  Dict<int, List<int>> completing = empty;             // the count of each target
  Set<int> completed = empty;
  Set<int> elementRewarded = empty;
  Set<int> specialRewarded = empty;
  void sync(ISynchronizer& s) override;

  // Not on the wire.
  List<Ref<FieldGuideInfoSchema>> expiredList = empty;  // of other weeks
  int weeks = 0;                                        // the current one, from 1 on
  SeasonInfo seasonInfo;

  FieldGuideInfo() = default;
  // The records count from the moment that the season is known.
  explicit FieldGuideInfo(List<Ref<FieldGuideInfoSchema>> fieldGuideInfos) : savedInfos_(std::move(fieldGuideInfos)) {}
  void UpdateSeasonInfo(const SeasonInfo& season);
  void UpdateDatas(List<Ref<FieldGuideInfoSchema>> fieldGuideInfos);  // no records change nothing
  void DelAll();                                                      // all of this week
  void Reset();

  Ref<FieldGuideInfoSchema> GetSchema(int id) const { return infos.get(id); }
  Ref<FieldGuideInfoSchema> UpdateSchema(int id, int week, const List<int>& completings);
  // Completes an entry at once; none for one that the design data lacks.
  Ref<FieldGuideInfoSchema> ClearMission(uint64_t team, int id);
  bool IsMatchWeek(int id) const;  // true for an unknown entry, too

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
  int GetElementRewardedCount(FieldGuideType type) const;  // without special ones
  bool AddSpecialRewarded(int id) { return specialRewarded.add(id); }
  bool IsSpecialRewarded(int id) const { return specialRewarded.has(id); }

  // --- which entries a week offers. Client and server find the same ones by themselves.

  static constexpr int AddCntLimit = 30;  // screens show no more of a pool

  static int CheckWeek(int days);  // of a game day, from 1 on
  bool CheckWeeks() const;         // whether `weeks` is still the current one
  // Draws this week's pools, for this thread. The seed is the season's phase.
  static void UpdateSeedData(int newSeed, int level);
  static bool IsAvailableSeed();
  // For each type, places in FieldGuideTable::getByWeek, in their order.
  static const std::array<List<int>, 2>& GetFieldguideIndexList();
  // Entries of a pool that players see: its first ones, from those of that week.
  static List<Ptr<const FieldGuideData>> GetOffered(FieldGuideType type, int week);

 private:
  List<Ref<FieldGuideInfoSchema>> savedInfos_;
};

}  // namespace KelvoBattleLib
