#pragma once
#include "Kelvo/ui/WidgetBase.h"

namespace KelvoBattleLib {
class Entity;
struct FieldData;
struct NpcPointData;
}  // namespace KelvoBattleLib

namespace Kelvo {

// One mark on a map.
class MinimapMark : public Component {
 public:
  ENUM(MarkType, None, Hero, Enemy, QuestTarget, WarpPointIn, Npc, MonsterSpawnArea, FieldBoss, TmpTarget, Chaos,
       CastleBattleTowerPoint, NpcShop, Resource_Harvest, Resource_Fishing, Resource_Mining, Flag, TeamMember,
       EventShop, Storm, DropBox, SkyLightTower, Identify, Sell, NpcFamilyShop, DungeonBoss);
  MarkType type{};
  FIELDS(type)
};

// A field's map with who and what is there.
class MinimapWidget : public WidgetBase {
 public:
  void init(Ptr<const FieldData> data, bool enforce);
  void OnEnterHero(bool enterField);
  void Clear();
  Ptr<const FieldData> fieldData() const;
  void SetChannelText(bool enable, int number);

  Live<MinimapMark> AddEntity(Entity& entity);
  void RemoveEntity(Entity& entity);
  void setEntityList(List<Ref<Entity>> list);
  static void ApplyShopTypeInfoToMark(const NpcPointData& npc, MinimapMark& mark);
  void ShowTmpMark(MinimapMark::MarkType type, const Vector3& worldPos, float seconds);
  void SetTowerState(uint64_t towerId, int teamFlag, float buildingRate);
};

}  // namespace Kelvo
