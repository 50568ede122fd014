#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/math/Values.h"

namespace KelvoBattleLib {
struct AreaData;
struct FieldBossPointData;
struct SpawnPointData;
struct TriggerPointData;
}  // namespace KelvoBattleLib

// Points and areas that the makers of a field place on its map, each at a node of its own. A tool reads them and writes
// the design data of the field.
namespace Kelvo {

class FieldSettingNpc;

// --- monsters

struct SpawnPoint : Record {
  Text spawnInfoId = "";  // in this field
  Text dispName = "";
  int area = 0;
  Vector3 pos;
  float angle = 0;
  int teamFlag = 1;
  Text monsterUid = "", assignment = "";
  bool boss = false;
  float keepTime = 0;
  List<Vector3> pathPoints = empty;
  Live<Node> pathPointTarget;
  uint64_t uid = 0;  // made with the first export, and kept
  FIELDS(spawnInfoId, dispName, area, pos, angle, teamFlag, monsterUid, assignment, boss, keepTime, pathPoints,
         pathPointTarget, uid)

  RaceType race() const { return RaceType(spawnInfoId.view()); }
  void GenUid();  // another one when it has become a boss, or is none any more
  Text BuildSpawnInfoId(const Text& fieldId) const;
  Ref<SpawnPointData> ToData(const Text& fieldId);

 protected:
  void fill(SpawnPointData& data, const Text& fieldId);
};

struct FieldBossPoint : SpawnPoint {
  int groupId = -1;
  float probability = 1;
  FIELDS(base<SpawnPoint>(this), groupId, probability)
  Ref<FieldBossPointData> ToData(const Text& fieldId);
};

class FieldSettingSpawn : public Component {
 public:
  Ref<SpawnPoint> spawnPoint = make<SpawnPoint>();
  FIELDS(spawnPoint)
  static FieldSettingSpawn& create(Node& parent, const Text& spawnInfoId, const Vector3& pos, float angle);
  Ref<SpawnPointData> ToData(const Text& fieldId) const;
};

class FieldSettingFieldBoss : public Component {
 public:
  Ref<FieldBossPoint> point = make<FieldBossPoint>();
  FIELDS(point)
  static FieldSettingFieldBoss& create(Node& parent, const Text& spawnInfoId, const Vector3& pos, float angle);
};

// --- triggers: something happens when the hero comes there

ENUM(TriggerType, None, HeroInRange, MonsterNotInRange = 100);
struct TriggerPoint : Record {
  List<TriggerType> condition = empty;  // all of them, tested in this order
  Vector3 pos;
  int nodeIndex = 0;     // its number for the server
  float range = 0;       // of the hero and of monsters
  bool oneTime = false;  // fires once
  float startDelay = 0;  // seconds before the conditions count, each time
  FIELDS(condition, pos, nodeIndex, range, oneTime, startDelay)
};
namespace TriggerPointUtil {
Text getName(const List<TriggerType>& condition);
Text getName(const TriggerPoint& point);
Ref<TriggerPointData> ToData(const TriggerPoint& point);
}  // namespace TriggerPointUtil

class FieldSettingTrigger : public Component {
 public:
  Ref<TriggerPoint> triggerPoint = make<TriggerPoint>();
  FIELDS(triggerPoint)
  static FieldSettingTrigger& create(Node& parent, const List<TriggerType>& conditions, const Vector3& pos,
                                     float range);
  static FieldSettingTrigger& create(Node& parent, Ref<TriggerPoint> point);
};

// --- parts of a dungeon, and what is to do there

struct QuestTaskSetting : Record {
  QuestTaskType type{};
  List<RaceType> raceTypes;
  TexturePath icon;
  int reqValue = 1;
  Live<FieldSettingNpc> npc;
  Text dlg = "";
  float probability = 0;
  List<Text> extraNpcs;
  Text resourceId = "";
  List<Vec3> path;
  Text failtoast = "";
  FIELDS(type, raceTypes, icon, reqValue, npc, dlg, probability, extraNpcs, resourceId, path, failtoast)

  Ref<const QuestTask> toData(const Text& fieldId) const;
  static Ref<QuestTaskSetting> fromData(const QuestTask& src, const Node& tr);  // his NPC stands below `tr`
};

struct AreaDataSetting : Record {
  int area = 0;
  std::optional<Vec3> pos;
  float angle = 0;
  float gapx = 2, gapz = 2;
  float startDelayInSec = 0.5f;
  float limittime = 0;
  Text predialog = "", postdialog = "";
  List<Ref<QuestTaskSetting>> tasks = empty;
  FIELDS(area, pos, angle, gapx, gapz, startDelayInSec, limittime, predialog, postdialog, tasks)

  Ref<AreaData> toData(const Text& fieldId) const;
  void fromData(const AreaData& src, const Node& tr);
};

class FieldSettingArea : public Component {
 public:
  Ref<AreaDataSetting> data = make<AreaDataSetting>();
  FIELDS(data)
};

class FieldSettingQuestStep : public Component {
 public:
  List<Ref<QuestTaskSetting>> datas = empty;
  FIELDS(datas)
  List<Ref<const QuestTask>> toData(const Text& fieldId) const;
};

class SplineControllPoint : public Component {};

}  // namespace Kelvo
