#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

struct GainExpInfo;
struct TeamTable;

// Experience that it takes to pass one level, by grade from C on.
struct ExpLine : Record {
  List<int64_t> exps = empty;
  bool isNull() const { return exps.isEmpty(); }
  FIELDS(exps)
  COLUMNS(untilEmpty(exps))
};

// Level curve of characters, jobs, pets or vehicles.
struct LevelData : CSVTableDataMultiLine {
  Text id = "";
  List<Ref<const ExpLine>> expLines = empty;  // from level 1 on; none where a level costs nothing
  bool isValid() const { return !id.isEmpty(); }
  FIELDS(id, expLines)
  COLUMNS(id, numberedLines<1>(expLines))

  int MaxLevel() const { return expLines.size(); }
  // A level outside of the curve has what the nearest one has.
  int64_t GetReqExp(int level, GradeType grade) const;
  int64_t GetTotalExp(int level, GradeType grade) const;  // to pass it and all before it
};

struct LevelInfo : Record {
  int level = 0;
  int64_t exp = 0;
  FIELDS(level, exp)
  void SetExp(int exp, const Text& expType);
};

// Where somebody stands on a curve.
struct LevelProgress {
  int level = 0;
  int64_t cur = 0;  // gained since the level began
  int64_t max = 0;  // what the level takes
};

// Experience is counted from the first level on. A curve that there isn't throws.
class LevelTable : public DataTable<LevelData> {
 public:
  // Without an id these take the curve "default".
  int GetLevel(const Text& id, int64_t totalexp, GradeType grade) const;
  float GetExpRate(const Text& id, int64_t totalexp, GradeType grade) const;  // 1 at the end of the last level
  float GetExpRate(int64_t totalexp, GradeType grade) const { return GetExpRate(nullptr, totalexp, grade); }
  LevelProgress calcCurExp(const Text& id, int64_t totalexp, GradeType grade) const;  // for progress bars
  int64_t GetCurExp(const Text& id, int64_t totalexp, GradeType grade) const;         // goes on beyond the last level
  int64_t GetTotalExp(const Text& id, int level, float exprate, GradeType grade) const;

  int64_t GetTotalExp(const Text& id, int level, GradeType grade) const { return Get(id)->GetTotalExp(level, grade); }
  int64_t GetReqExp(const Text& id, int level, GradeType grade) const { return Get(id)->GetReqExp(level, grade); }
  int GetMaxLevel(const Text& id) const { return Get(id)->MaxLevel(); }
  void SetLevel(const Text& id, LevelInfo& info, int level, GradeType grade) const;
  Ref<GainExpInfo> applyGainExp(const Text& id, int curLevel, int64_t curExp, int64_t gainExp, GradeType grade) const;

  // Move a character's experience to the curve that now counts. False when it is there already.
  bool CheckAndConvertExpOld(TeamTable& team, const Text& curExpTableId) const;  // at the same place within the level
  // For characters who were moved wrongly before: gives back what they had, and what they gained since then.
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
  void OnPostLoadData(bool) override {}  // rows wait until somebody asks for them
  int getExp(int level) const;
};

}  // namespace KelvoBattleLib
