/*
 * Creates the map object of an NPC and runs the timelines and effects of a visit. init() sorts
 * unlisted timelines into the completion list, and show() switches everything off. startVisit()
 * then plays the begin lists and returns the duration, stopVisit() ends them, and completeVisit()
 * plays the completion lists. The quest and task numbers passed to these three have no influence
 * here.
 */
#include "Kelvo/world/field/FieldSettingNpc.h"

#include <algorithm>

#include "engine/play/AnimationPlayer.h"
#include "engine/play/TimelinePlayer.h"
#include "Kelvo/quests/QuestTimelineController.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(FieldSettingNpc::NpcOperSeq, FieldSettingNpc)

Live<FieldSettingNpc> FieldSettingNpc::create(Node& parent, const Text& id, NpcType type, const RaceType& race,
                                              const Text& arg) {
  NpcPointData point;
  point.id = id;
  point.npcType = type;
  point.race = race;
  point.arg = arg;
  return create(parent, point);
}

Live<FieldSettingNpc> FieldSettingNpc::create(Node& parent, const NpcPointData& point) {
  auto& node = engine::create(point.id.str(), &parent);
  node.setWorldPos(point.pos);
  node.setRot(Quaternion::Euler(0, point.angle, 0));
  auto& made = node.add<FieldSettingNpc>();
  // Keeps a clone, since the overload above passes a local point.
  made.npcPoint = point.Clone();
  return made;
}

void FieldSettingNpc::init() {
  // The timeline of the quest controller stays out of the list, or completeVisit() would start it
  // too. Listed players are skipped, so a second init() adds no duplicates.
  auto ofQuest = timelineController ? timelineController->timeline() : nullptr;
  for (auto& player : node().getBelow<TimelinePlayer>(true))
    if (!onBeginPds.contains(player) && !onCompletePds.contains(player) && player != ofQuest) onCompletePds.add(player);
}

static void play(const List<Live<TimelinePlayer>>& players, bool on) {
  for (auto& player : players)
    if (player) on ? player->play() : player->stop();
}

static void show(const List<Live<Node>>& effects, bool on) {
  for (auto& effect : effects)
    if (effect) effect->setActive(on);
}

void FieldSettingNpc::show(bool shouldShow) {
  node().setActive(shouldShow);
  for (auto* players : {&onBeginPds, &onCompletePds}) play(*players, false);
  // The qualifier is needed because the member show() hides the static function of the same name.
  for (auto* effects : {&onBeginEffects, &onCompleteEffects}) Kelvo::show(*effects, false);
  if (shouldShow && !timelineController) timelineController = node().get<QuestTimelineController>();
}

bool FieldSettingNpc::hasSomethingToPlay() const {
  return !onBeginPds.isEmpty() || !onCompletePds.isEmpty() || !onBeginEffects.isEmpty() || !onCompleteEffects.isEmpty();
}

const FieldSettingNpc::NpcOperSeq* FieldSettingNpc::operSeqOf(int questId, int taskIdx) const {
  return npcOperSeqs.find(
      [&](auto& each) { return each.questId == questId && each.taskIdx == taskIdx && !each.seq.isEmpty(); });
}

float FieldSettingNpc::startVisit(int, int) {
  float length = 0;
  for (auto& player : onBeginPds)
    if (player) length = std::max(length, player->length());
  play(onBeginPds, true);
  Kelvo::show(onBeginEffects, true);
  // A positive operateTime replaces the longest begin timeline: lengths 2 and 3 give 3, but with
  // operateTime 1.5 the result is 1.5. The controller plays in either case, and its own duration
  // counts only if the length is still 0.
  if (operateTime > 0) length = operateTime;
  if (!timelineController) return length;
  timelineController->Play();
  return length == 0 ? timelineController->duration() : length;
}

void FieldSettingNpc::stopVisit(int, int) {
  play(onBeginPds, false);
  Kelvo::show(onBeginEffects, false);
}

void FieldSettingNpc::completeVisit(int, int) {
  play(onCompletePds, true);
  Kelvo::show(onCompleteEffects, true);
}

List<Vector3> FieldSettingNpc::getPathPoints() const {
  List<Vector3> points;
  if (npcPoint) points = npcPoint->pathPoints;
  // A difference of world positions, without the NPC's rotation: from (5, 0, 5) to a target at (5,
  // 0, 7) it is (0, 0, 2).
  if (pathPointTarget) points.add(pathPointTarget->worldPos() - node().worldPos());
  return points;
}

}  // namespace Kelvo
