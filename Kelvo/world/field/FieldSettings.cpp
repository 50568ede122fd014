/*
 * Creates map nodes for spawns, field bosses and triggers, and converts the settings on such nodes
 * into new design data records. An area or quest step converts its tasks in turn and passes the
 * field id down to them. Areas and tasks can also be read back, with NPCs found again by the names
 * of their nodes. Exporting a spawn can change the setting, because its uid is made on the way and
 * stays there.
 */
#include "Kelvo/world/field/FieldSettings.h"

#include "Kelvo/world/field/FieldSettingNpc.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/util/Uid.h"

namespace Kelvo {

RECORDS(SpawnPoint, FieldBossPoint, FieldSettingSpawn, FieldSettingFieldBoss, TriggerPoint, FieldSettingTrigger,
        QuestTaskSetting, AreaDataSetting, FieldSettingArea, FieldSettingQuestStep)

// Creates a node with this name, position and angle, and adds the component.
template <class Setting>
static Setting& place(Node& parent, const Text& name, const Vector3& pos, float angle) {
  auto& node = create(name.str(), &parent);
  node.setWorldPos(pos);
  node.setWorldRot(Quaternion::Euler(0, angle, 0));
  return node.add<Setting>();
}

static Vec3 toVec3(const Vector3& point) { return Vec3(point); }

// --- monsters

void SpawnPoint::GenUid() {
  // A uid of 0 means that none was made yet. Whether the old one was for a boss is read from the
  // uid itself, so switching `boss` in either direction makes this test fail and a new uid is
  // generated.
  if (uid != 0 && Uid::isBoss(uid) == boss) return;
  uid = Uid::genSpawn(boss ? EntityIdFlag::AI | EntityIdFlag::Boss : EntityIdFlag::AI);
}

// Field "F1" and spawn "M01" give "F1.M01".
Text SpawnPoint::BuildSpawnInfoId(const Text& fieldId) const { return format("{0}.{1}", fieldId, spawnInfoId); }

void SpawnPoint::fill(SpawnPointData& data, const Text& fieldId) {
  // Has to run before `uid` is copied below, or the first export would carry 0.
  GenUid();
  data.spawnInfoId = BuildSpawnInfoId(fieldId);
  data.area = area;
  data.pos = Vec3(pos);
  data.angle = angle;
  data.teamFlag = teamFlag;
  data.monsterUid = uid;
  data.assignment = assignment;
  data.boss = boss;
  data.keepTime = keepTime;
  data.pathPoints = pathPoints.convertAll(toVec3);
}

Ref<SpawnPointData> SpawnPoint::ToData(const Text& fieldId) {
  auto data = make<SpawnPointData>();
  fill(*data, fieldId);
  return data;
}

// Shares fill() with plain spawns, so common members are exported the same way. This hides
// SpawnPoint::ToData and doesn't override it: a call through a SpawnPoint returns the plain
// record, without group and probability.
Ref<FieldBossPointData> FieldBossPoint::ToData(const Text& fieldId) {
  auto data = make<FieldBossPointData>();
  fill(*data, fieldId);
  data->groupId = groupId;
  data->probability = probability;
  return data;
}

FieldSettingSpawn& FieldSettingSpawn::create(Node& parent, const Text& spawnInfoId, const Vector3& pos, float angle) {
  auto& made = place<FieldSettingSpawn>(parent, spawnInfoId, pos, angle);
  made.spawnPoint->spawnInfoId = spawnInfoId;
  return made;
}

Ref<SpawnPointData> FieldSettingSpawn::ToData(const Text& fieldId) const {
  auto data = spawnPoint->ToData(fieldId);
  // The target becomes the last point of the exported record, not of the setting, so repeated
  // exports don't pile up points.
  if (auto& target = spawnPoint->pathPointTarget) data->pathPoints.add(Vec3(target->worldPos() - spawnPoint->pos));
  return data;
}

FieldSettingFieldBoss& FieldSettingFieldBoss::create(Node& parent, const Text& spawnInfoId, const Vector3& pos,
                                                     float angle) {
  auto& made = place<FieldSettingFieldBoss>(parent, spawnInfoId, pos, angle);
  made.point->spawnInfoId = spawnInfoId;
  return made;
}

// --- triggers

Text TriggerPointUtil::getName(const List<TriggerType>& condition) {
  // One or two conditions appear in the name. An empty list, or three and more, give plain
  // "Trigger", so several nodes can share a name.
  if (condition.size() == 1) return format("Trigger[{0}]", condition[0]);
  if (condition.size() == 2) return format("Trigger[{0}][{1}]", condition[0], condition[1]);
  return "Trigger";
}

Text TriggerPointUtil::getName(const TriggerPoint& point) { return getName(point.condition); }

// Conditions, range and delay are not part of this record; they stay with the setting.
Ref<TriggerPointData> TriggerPointUtil::ToData(const TriggerPoint& point) {
  auto data = make<TriggerPointData>();
  data->pos = Vec3(point.pos);
  data->nodeIndex = point.nodeIndex;
  data->activeSelf = true;
  return data;
}

FieldSettingTrigger& FieldSettingTrigger::create(Node& parent, const List<TriggerType>& conditions, const Vector3& pos,
                                                 float range) {
  auto& made = place<FieldSettingTrigger>(parent, TriggerPointUtil::getName(conditions), pos, 0);
  made.triggerPoint->condition = conditions;
  made.triggerPoint->range = range;
  // Triggers made this way fire once and wait 5 seconds, unlike a plain TriggerPoint, whose
  // defaults are false and 0.
  made.triggerPoint->oneTime = true;
  made.triggerPoint->startDelay = 5;
  return made;
}

FieldSettingTrigger& FieldSettingTrigger::create(Node& parent, Ref<TriggerPoint> point) {
  // Name and position are read before the point is moved away in the next step. The point must not
  // be null, and the component keeps this very record, not a copy.
  auto& made = place<FieldSettingTrigger>(parent, TriggerPointUtil::getName(*point), point->pos, 0);
  made.triggerPoint = std::move(point);
  return made;
}

// --- areas and tasks of a dungeon

Ref<const QuestTask> QuestTaskSetting::toData(const Text& fieldId) const {
  auto data = make<QuestTask>();
  data->type = type;
  data->raceTypes = raceTypes;
  data->icon = icon;
  data->reqValue = reqValue;
  data->fieldId = fieldId;
  // Design data can't refer to a map object, so the NPC is stored by the name of its node.
  // Renaming the node therefore changes the exported id.
  data->npcId = npc ? npc->node().name : "";
  data->dlg = dlg;
  data->probability = probability;
  data->extraNpcs = extraNpcs;
  data->resourceId = resourceId;
  data->path = path.convertAll([](auto& point) { return point.ToVector3(); });
  data->failtoast = failtoast;
  return data;
}

Ref<QuestTaskSetting> QuestTaskSetting::fromData(const QuestTask& src, const Node& tr) {
  auto setting = make<QuestTaskSetting>();
  setting->type = src.type;
  setting->raceTypes = src.raceTypes;
  setting->icon = src.icon;
  setting->reqValue = src.reqValue;
  // If no node below `tr` matches the id, the setting is still returned, with `npc` left unset.
  // The field id is not restored, as the setting has no member for it.
  if (auto npc = tr.childAt(src.npcId)) setting->npc = npc->get<FieldSettingNpc>();
  setting->dlg = src.dlg;
  setting->probability = src.probability;
  setting->extraNpcs = src.extraNpcs;
  setting->resourceId = src.resourceId;
  setting->path = src.path.convertAll(toVec3);
  setting->failtoast = src.failtoast;
  return setting;
}

// Copies the members that setting and design data have in common, which are all except the tasks.
template <class To, class From>
static void copyArea(To& to, const From& from) {
  // Works in both directions, for export and for reading back, so a member added here must have
  // the same name in AreaData and AreaDataSetting.
  to.area = from.area;
  to.pos = from.pos;
  to.angle = from.angle;
  to.gapx = from.gapx;
  to.gapz = from.gapz;
  to.startDelayInSec = from.startDelayInSec;
  to.limittime = from.limittime;
  to.predialog = from.predialog;
  to.postdialog = from.postdialog;
}

Ref<AreaData> AreaDataSetting::toData(const Text& fieldId) const {
  auto data = make<AreaData>();
  copyArea(*data, *this);
  data->tasks = tasks.convertAll([&](auto& task) { return task->toData(fieldId); });
  return data;
}

void AreaDataSetting::fromData(const AreaData& src, const Node& tr) {
  copyArea(*this, src);
  // Replaces the whole task list, so tasks that the setting held before are dropped.
  tasks = src.tasks.convertAll([&](auto& task) { return QuestTaskSetting::fromData(*task, tr); });
}

List<Ref<const QuestTask>> FieldSettingQuestStep::toData(const Text& fieldId) const {
  return datas.convertAll([&](auto& task) { return task->toData(fieldId); });
}

}  // namespace Kelvo
