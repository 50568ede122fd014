#pragma once
#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "TovakCoreLib/math/Vector3.h"

// One entry of a team file for balance tests: one or more units of the same race.
namespace KelvoBattleLib {

struct SpawnUnit {
  struct Item {
    ItemType type{};
    uint8_t strengthen = 0;
    OptionSlotNum optionSlotNum{};
    int line = 0;  // line number in the text, for error messages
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
  List<Skill> skilllist = empty;  // empty for all skills of the race
  int line = 0;                   // line number of the race
  struct Unknown {
    Text key;
    int line = 0;
  };
  List<Unknown> unknown = empty;  // lines with an unknown key
};

struct BalanceTextParser {
  // Entries are separated by "//" lines. Each has lines such as "race,X", "level,N", "count,N",
  // "item,type=T,strengthen=N,grade=Num2" and "skill,type=N,level=N". A "break" line ends the text. Throws an Error
  // with the line number for an invalid value.
  static List<SpawnUnit> Read(std::string_view text, std::string_view name);
  static List<SpawnUnit> ReadFile(const std::string& path);
  static std::string DeleteSpacing(std::string str);  // removes all spaces, unless the text begins with one
};
// Checks a team against the design data in use. Returns a message for each unknown race, item or skill, and for a team
// without units.
List<Text> validateTeam(const List<SpawnUnit>& team, std::string_view name);

// Start positions for a team, in a square spiral.
class BalanceGrid {
 public:
  float width = 3, height = 3;  // distance between neighbouring positions
  void Init(const Vector3& startpos);
  void Reset() { Init(currentPos_); }
  Vector3 GetPos();

 private:
  Vector3 currentPos_, direction_;
  int currentDirCount_ = 1, maxDirCount_ = 1, dirChangeCount_ = 0;
  bool isFirst_ = false;
};

}  // namespace KelvoBattleLib
