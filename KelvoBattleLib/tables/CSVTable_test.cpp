#include "KelvoBattleLib/tables/CSVTable.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/CSVWriter.h"

namespace KelvoBattleLib {
namespace {

ENUM(Grade, None, C, B, A);
ENUM_CATALOGUE(Goods, None, Potion = 9);
ENUM(Ability, None = -1, Strength, MaxHp);
enum Flags { NoSell = 16, NoTrade = 32 };

struct Amount : Record {
  bool rate = false;
  float value = 0;
  void sync(ISynchronizer& s) override { syncAmount(s, rate, value); }
};

struct Buff : Record {
  Ability ability = Ability::None;
  Ref<Amount> amount;
  int minStrengthen = 0;
  bool isNull() const { return ability == Ability::None; }
  FIELDS(ability, amount, minStrengthen)
};

struct ItemRow : CSVTableData {
  Goods id{};
  Grade grade = Grade::C;
  List<Text> groups;
  List<Ref<Buff>> buffs;
  TexturePath icon;
  float sight = 5;
  int flag = 0;
  Goods representative{};
  FIELDS(id, grade, groups, buffs, icon, sight, flag, representative)
  COLUMNS(id, grade, groups, upTo<3>(buffs), icon, orElse(sight, 0.f), bit(flag, NoSell), bit(flag, NoTrade),
          lenient(representative))
};

RECORDS(Buff, ItemRow)

TEST(CSVTable, Rows) {
  auto rows = readRows<ItemRow>("header\npotion,,a;;b;,,5,,MaxHp,10%,2,,,,icon/x/Sword,,true,,\n", "ItemTable.csv",
                                [](const TableException& e) { FAIL() << toText(e); });
  ASSERT_EQ(rows.size(), 1);
  EXPECT_EQ(writeRows(rows, "header"), "header\nPotion,C,a;b,MaxHp,10%,2,,,,,,,icon/x/Sword.png,0,TRUE,FALSE,None\n");
}

}  // namespace
}  // namespace KelvoBattleLib
