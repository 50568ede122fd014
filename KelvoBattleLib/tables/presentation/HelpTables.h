#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/DataTable.h"

// Advice for players who died, tips for loading screens, and the order of game servers.
namespace KelvoBattleLib {

ENUM(DieHelpInfoType, None, WorldBoss, FieldBoss, GuildBoss, InfTowerPet, InfTowerVehicle, DailyQuest, DailyBoss);

// Advice that is shown after the hero has died.
struct DieHelpInfoData : CSVTableData {
  DieHelpInfoType type{};
  TexturePath mainimg, iconimg;
  DieHelpInfoType GetId() const { return type; }
  FIELDS(type, mainimg, iconimg)
};
struct DieHelpInfoTable : DataTable<DieHelpInfoData> {
  void OnPostLoadData(bool) override {}
};

struct TipData : Record {
  Text tip;
  FIELDS(tip)
};
struct TipTable : KeyValueTable {  // loaded from a file of its own; not part of the table set
  List<Ref<const TipData>> tips;
  FIELDS(tips)
};

// The position of a game server in the server list.
struct ServerOrderData : CSVTableData {
  int id = 0;
  int order = 0;
  FIELDS(named("server", id), order)
};
struct ServerOrderTable : DataTable<ServerOrderData> {};

}  // namespace KelvoBattleLib
