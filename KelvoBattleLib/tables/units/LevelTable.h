#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

struct GainExpInfo;
struct TeamTable;

// The experience required to complete one level, by grade from C.
struct ExpLine : Record {
  List<int64_t> exps = empty;
  bool isNull() const { return exps.isEmpty(); }
  FIELDS(exps)
  COLUMNS(untilEmpty(exps))
};

// An experience curve for characters, jobs, pets or vehicles.
struct LevelData : CSVTableDataMultiLine {
  Text id = "";
  List<Ref<const ExpLine>> expLines = empty;  // from level 1; null if a level requires no experience
  bool isValid() const { return !id.isEmpty(); }
  FIELDS(id, expLines)
  COLUMNS(id, numberedLines<1>(expLines))

  int MaxLevel() const { return expLines.size(); }
  // Returns the value of the nearest level if the level is outside the curve.
  int64_t GetReqExp(int level, GradeType grade) const;
  int64_t GetTotalExp(int level, GradeType grade) const;  // to complete this level and all levels before it
};

struct LevelInfo : Record {
  int level = 0;
  int64_t exp = 0;
  FIELDS(level, exp)
  void SetExp(int exp, const Text& expType);
};

// A level, and the progress within it.
struct LevelProgress {
  int level = 0;
  int64_t cur = 0;  // experience gained in this level
  int64_t max = 0;  // experience required for this level
};

// Experience is counted in total, from the first level. Throws if there is no such curve.
class LevelTable : public DataTable<LevelData> {
 public:
  // Without an id, these use the curve "default".
  int GetLevel(const Text& id, int64_t totalexp, GradeType grade) const;
  // Returns the progress within the level, which is 1 at the end of the last level.
  float GetExpRate(const Text& id, int64_t totalexp, GradeType grade) const;
  float GetExpRate(int64_t totalexp, GradeType grade) const { return GetExpRate(nullptr, totalexp, grade); }
  LevelProgress calcCurExp(const Text& id, int64_t totalexp, GradeType grade) const;  // for progress bars
  int64_t GetCurExp(const Text& id, int64_t totalexp, GradeType grade) const;         // continues beyond the last level
  int64_t GetTotalExp(const Text& id, int level, float exprate, GradeType grade) const;

  int64_t GetTotalExp(const Text& id, int level, GradeType grade) const { return Get(id)->GetTotalExp(level, grade); }
  int64_t GetReqExp(const Text& id, int level, GradeType grade) const { return Get(id)->GetReqExp(level, grade); }
  int GetMaxLevel(const Text& id) const { return Get(id)->MaxLevel(); }
  void SetLevel(const Text& id, LevelInfo& info, int level, GradeType grade) const;
  Ref<GainExpInfo> applyGainExp(const Text& id, int curLevel, int64_t curExp, int64_t gainExp, GradeType grade) const;

  // Convert a character's experience to the current curve. Return false if it already uses this curve.
  bool CheckAndConvertExpOld(TeamTable& team, const Text& curExpTableId) const;  // keeps the progress within the level
  // For characters whose experience was converted wrongly before: restores the backup, and adds what was gained since
  // then.
  bool CheckAndConvertExpNew(TeamTable& team, const Text& curExpTableId, int64_t expBackedUp,
                             int64_t& expGainedAfterConverted) const;
  int64_t DoConvertExpOld(const Text& savedExpTableId, const Text& curExpTableId, int64_t exp) const;

 private:
  const LevelData& curve(const Text& id) const { return *Get(id.isEmpty() ? "default" : id); }
};

struct MonsterLevelExpData : CSVTableData {
  int level = -1;
  int exp = 0;
  int GetId() const { return level; }
  FIELDS(level, exp)
};
struct MonsterLevelExpTable : DataTable<MonsterLevelExpData> {
  void OnPostLoadData(bool) override {}  // decodes rows on first access
  int getExp(int level) const;
};

}  // namespace KelvoBattleLib
