#pragma once
#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "TovakCoreLib/math/Vector3.h"

// The line-ups of balance tests, from text files.
namespace KelvoBattleLib {

struct SpawnUnit {
  struct Item {
    ItemType type{};
    uint8_t strengthen = 0;
    OptionSlotNum optionSlotNum{};
    int line = 0;  // in the text, for who complains about it
  };
  struct Skill {
    int type = 0;
    int level = 0;
    int line = 0;
  };
  Text racestr = "";
  int level = 1;
  int count = 1;
  List<Item> itemlist = empty;
  List<Skill> skilllist = empty;  // none for all that the race has
  int line = 0;                   // of its race
  struct Unknown {
    Text key;
    int line = 0;
  };
  List<Unknown> unknown = empty;  // lines that mean nothing
};

struct BalanceTextParser {
  // An entry begins with "//"; its lines are "race,X", "level,N", "count,N", "item,type=T,strengthen=N,grade=Num2" and
  // "skill,type=N,level=N". A line "break" ends the text. Throws, with the line's number, for a value that is none.
  static List<SpawnUnit> Read(std::string_view text, std::string_view name);
  static List<SpawnUnit> ReadFile(const std::string& path);
  static std::string DeleteSpacing(std::string str);  // all but a space in front
};
// Faults of a team by the design data in use: a line for each race, item or skill that there isn't, and for a team
// without anybody.
List<Text> faultsOf(const List<SpawnUnit>& team, std::string_view name);

// Places for a team, on a square spiral.
class BalanceGrid {
 public:
  float width = 3, height = 3;  // of a step
  void Init(const Vector3& startpos);
  void Reset() { Init(currentPos_); }
  Vector3 GetPos();

 private:
  Vector3 currentPos_, direction_;
  int currentDirCount_ = 1, maxDirCount_ = 1, dirChangeCount_ = 0;
  bool isFirst_ = false;
};

}  // namespace KelvoBattleLib
