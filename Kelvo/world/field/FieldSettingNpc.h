#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "Kelvo/world/npcs/LobbyNpcMove.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"

namespace Kelvo {

class QuestTimelineController;

ENUM(ChrDirType, ToNpc, SameDirWithNpc);  // where the hero looks during a visit

// Behaviour of an NPC as the field's makers have set it. Its node has the name of his point.
class FieldSettingNpc : public Component {
 public:
  // Animations of an NPC for one task of a quest.
  struct NpcOperSeq {
    int questId = 0, taskIdx = 0;
    Text seq, afterIdleSeq;
    bool moveOnTaskComplete = false;  // he then walks his path
    FIELDS(questId, taskIdx, seq, afterIdleSeq, moveOnTaskComplete)
  };
  Ref<NpcPointData> npcPoint;
  Live<Node> pathPointTarget;  // one more point of his path
  ChrDirType chrDirType{};
  Text operateSeq = "";
  List<NpcOperSeq> npcOperSeqs = empty;
  Text dispName = "";
  Live<FieldSettingNpc> parentNpc;                                       // in whose place he stands for a quest
  List<Live<TimelinePlayer>> onBeginPds = empty, onCompletePds = empty;  // of a visit
  List<Live<Node>> onBeginEffects = empty, onCompleteEffects = empty;
  float operateTime = 0;  // seconds of a visit; 0 for as long as its timelines
  Text idleSeq = "";
  Live<QuestTimelineController> timelineController;
  Live<AnimationPlayer> anim;  // he is a thing that moves, no character
  TexturePath shopIconImage;
  StoreMenuCategory shopCategory{};
  Text shopDialogId = "";
  LobbyNpcMove::MoveType aloneMoveType{};
  float aloneMoveSpeed = 2;
  Text patrolSeq = "";  // how he walks
  Text idleChatBalloon = "", taskCompleteBalloon = "";
  FIELDS(npcPoint, pathPointTarget, chrDirType, operateSeq, npcOperSeqs, dispName, parentNpc, onBeginPds, onCompletePds,
         onBeginEffects, onCompleteEffects, operateTime, idleSeq, timelineController, anim, shopIconImage, shopCategory,
         shopDialogId, aloneMoveType, aloneMoveSpeed, patrolSeq, idleChatBalloon, taskCompleteBalloon)

  static Live<FieldSettingNpc> create(Node& parent, const Text& id, NpcType type, const RaceType& race,
                                      const Text& arg);
  static Live<FieldSettingNpc> create(Node& parent, const NpcPointData& point);
  void init();  // timelines that nobody has listed play when a visit is over
  void show(bool shouldShow);
  bool hasSomethingToPlay() const;  // for a visit of the hero
  bool hasBalloonText() const { return !idleChatBalloon.isEmpty() || !taskCompleteBalloon.isEmpty(); }
  const NpcOperSeq* operSeqOf(int questId, int taskIdx) const;  // that plays something

  float startVisit(int questId, int taskIdx);  // its length in seconds
  void stopVisit(int questId, int taskIdx);
  void completeVisit(int questId, int taskIdx);
  List<Vector3> getPathPoints() const;  // seen from him
};

}  // namespace Kelvo
