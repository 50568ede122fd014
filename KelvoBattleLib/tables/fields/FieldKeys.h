#pragma once
#include "KelvoBattleLib/Base.h"

// Keys by which other tables and events refer to fields and their areas.
namespace KelvoBattleLib {

struct FieldIdWithDifficulty {
  Text fieldId = "";
  int difficulty = 0;
  FIELDS(named("id.fieldId", fieldId), named("id.difficulty", difficulty))

  static FieldIdWithDifficulty MakeKey(Text fieldId, int difficulty) { return {std::move(fieldId), difficulty}; }
  friend bool operator==(const FieldIdWithDifficulty&, const FieldIdWithDifficulty&) = default;
};
std::string toText(const FieldIdWithDifficulty& key);  // dungeon_a:3

// Stage ids of events that stand for areas of a field.
struct StageID {
  static constexpr int AllArea = 999'990;
  static constexpr bool IsForAreaID(int stageId) { return stageId >= first && stageId <= AllArea; }
  static constexpr int ToAreaID(int stageId) { return (stageId - first) / 10; }
  static constexpr int ToStageID(int areaId) { return areaId * 10 + first; }

 private:
  static constexpr int first = 900'000;
};

}  // namespace KelvoBattleLib

template <>
struct std::hash<KelvoBattleLib::FieldIdWithDifficulty> {
  size_t operator()(const KelvoBattleLib::FieldIdWithDifficulty& key) const {
    return std::hash<TovakCoreLib::Text>()(key.fieldId) ^ size_t(key.difficulty) << 2;
  }
};
