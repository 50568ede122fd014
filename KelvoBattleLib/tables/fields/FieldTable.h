#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/fields/FieldTypes.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/TableData.h"
#include "TovakCoreLib/math/Values.h"

namespace KelvoBattleLib {

struct AreaData;
struct FieldBossPointData;
struct NpcPointData;
struct SpawnPointData;

// A field or dungeon.
struct FieldData : Record {
  Text id;
  Text map;  // the scene that shows it
  std::optional<Vec3> centerPos;
  float rot = 0;
  int sizex = 12, sizez = 20;  // in cells of the grid
  int maxUser = 0;             // in one instance; below 1 it is up to the kind
  TexturePath minimap;
  float minimapX = 0, minimapY = 0;
  float minimapRot = 0;
  float minimapScale = 0;
  Text bgmid;
  bool bgmLoop = false;
  List<Text> ambients;
  float ambientInterval = 0;
  BattleType type{};
  List<Ref<SpawnPointData>> spawns;
  List<Ref<NpcPointData>> npcs;
  List<Ref<AreaData>> areas;
  List<Ref<FieldBossPointData>> fieldBosses;
  bool pkMode = false;
  FIELDS(id, map, centerPos, rot, sizex, sizez, maxUser, minimap, minimapX, minimapY, minimapRot, minimapScale, bgmid,
         bgmLoop, ambients, ambientInterval, type, spawns, npcs, areas, fieldBosses, pkMode)

  Text GetId() const { return id; }
};

class FieldTable : public ITableBase {
 public:
  using RowType = FieldData;
  using Key = Text;

  List<Ref<FieldData>> fields;  // the open ones
  FIELDS(fields)

  void Add(Ref<FieldData> field);
  void Remove(const Text& id);
  Ptr<FieldData> Get(const Text& id) const;
  const Dict<Text, Ref<FieldData>>& GetAll() const { return all_; }

  Ptr<const FieldData> getChaosDungeonByItemType(ItemType ticketType) const;
  int getWarpCost(const FieldData& start, const FieldData& end) const;

 private:
  Dict<Text, Ref<FieldData>> all_ = empty;
};

}  // namespace KelvoBattleLib
