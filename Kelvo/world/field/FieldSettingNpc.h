#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "Kelvo/world/npcs/LobbyNpcMove.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"

namespace Kelvo {

class QuestTimelineController;

ENUM(ChrDirType, ToNpc, SameDirWithNpc);  // where the hero looks during a visit

// Settings for an NPC on the map of a field. The node has the id of the NPC's point as its name.
class FieldSettingNpc : public Component {
 public:
  // Animations of the NPC for a task of a quest.
  struct NpcOperSeq {
    int questId = 0, taskIdx = 0;
    Text seq, afterIdleSeq;
    bool moveOnTaskComplete = false;  // the NPC then walks along its path
    FIELDS(questId, taskIdx, seq, afterIdleSeq, moveOnTaskComplete)
  };
  Ref<NpcPointData> npcPoint;
  Live<Node> pathPointTarget;  // additional last point of the path
  ChrDirType chrDirType{};
  Text operateSeq = "";
  List<NpcOperSeq> npcOperSeqs = empty;
  Text dispName = "";
  Live<FieldSettingNpc> parentNpc;                                       // NPC that this one replaces during a quest
  List<Live<TimelinePlayer>> onBeginPds = empty, onCompletePds = empty;  // played when a visit begins or is completed
  List<Live<Node>> onBeginEffects = empty, onCompleteEffects = empty;
  float operateTime = 0;  // seconds that a visit takes; 0 for the length of its timelines
  Text idleSeq = "";
  Live<QuestTimelineController> timelineController;
  Live<AnimationPlayer> anim;  // set if the NPC is an animated object, not a character
  TexturePath shopIconImage;
  StoreMenuCategory shopCategory{};
  Text shopDialogId = "";
  LobbyNpcMove::MoveType aloneMoveType{};
  float aloneMoveSpeed = 2;
  Text patrolSeq = "";  // animation for walking
  Text idleChatBalloon = "", taskCompleteBalloon = "";
  FIELDS(npcPoint, pathPointTarget, chrDirType, operateSeq, npcOperSeqs, dispName, parentNpc, onBeginPds, onCompletePds,
         onBeginEffects, onCompleteEffects, operateTime, idleSeq, timelineController, anim, shopIconImage, shopCategory,
         shopDialogId, aloneMoveType, aloneMoveSpeed, patrolSeq, idleChatBalloon, taskCompleteBalloon)

  static Live<FieldSettingNpc> create(Node& parent, const Text& id, NpcType type, const RaceType& race,
                                      const Text& arg);
  static Live<FieldSettingNpc> create(Node& parent, const NpcPointData& point);
  void init();  // timelines that aren't listed are played when a visit is completed
  void show(bool shouldShow);
  bool hasSomethingToPlay() const;  // whether a visit has any timelines or effects
  bool hasBalloonText() const { return !idleChatBalloon.isEmpty() || !taskCompleteBalloon.isEmpty(); }
  const NpcOperSeq* operSeqOf(int questId, int taskIdx) const;  // null if the task has no animation

  float startVisit(int questId, int taskIdx);  // returns the duration in seconds
  void stopVisit(int questId, int taskIdx);
  void completeVisit(int questId, int taskIdx);
  List<Vector3> getPathPoints() const;  // relative to the NPC
};

}  // namespace Kelvo
