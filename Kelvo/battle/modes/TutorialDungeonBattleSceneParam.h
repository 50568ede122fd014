#pragma once
#include "engine/view/Bounds.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"

namespace Kelvo {

class HeroSkillBtn;
class LobbyNpcMove;
class TutorialDungeonUI;
class TutorialOverlayWindow;

// The first battle of a new character: a cut-scene, three lessons, and another cut-scene. Then the character enters the
// world.
class TutorialDungeonBattleSceneParam : public BattleSceneParam {
 public:
  struct TimelineSetting {
    Live<Node> obj;  // node with the TimelinePlayer
    int startFrame = 0, endFrame = -1;
    FIELDS(obj, startFrame, endFrame)
  };
  bool TestTimeline = false;  // for designers: the cut-scenes stay at their end
  List<TimelineSetting> befores = empty, afters = empty;
  Text startDlg, moveTutorialEndDlg, area2Dlg;
  Live<Node> moveTutorialTarget;  // marks the destination
  Bounds targetZone;              // relative to moveTutorialTarget
  Live<Node> timelineLight, playLight;
  FIELDS(base<BattleSceneParam>(this), TestTimeline, befores, afters, startDlg, moveTutorialEndDlg, area2Dlg,
         moveTutorialTarget, targetZone, timelineLight, playLight)

  BattleType battleType() const override { return BattleType::TutorialDungeon; }
  void doInit() override;
  Routine doStartArea(int area, Ref<AreaStartedNotify> notify) override;
  Routine initTest(Text fieldId) override;
  void OnSkip();  // ends the tutorial immediately

  void onWake() override;
  void onFrame() override;
  void onDestroy() override;

 private:
  Routine PlayTimelines(float delay, bool mainUIShow, bool closeLast, List<TimelineSetting> timelines,
                        Callback<> callback);
  Routine playOne(TimelineSetting timeline);
  void SetLight(bool timeline);

  Routine TutorialMove();
  Routine TutorialAttack();
  Routine TutorialSkill();
  Routine WaitForButton(List<Live<Button>> buttons);
  bool IsPlayerInRect() const;

  void OnGameResult(TutorialDungeon_Result::Result& message);
  void moveNpcs();
  void StartAfterTimeline(float delay);
  void onAfterEnds();

  Live<TutorialDungeonUI> ui_;
  Live<TutorialOverlayWindow> overlay_;
  List<Live<LobbyNpcMove>> moves_ = empty;
  bool skipTimeline_ = false, beforeTimelineEnded_ = false, afterTimelineStarted_ = false;
  bool skipTutorial_ = false;
  bool returning_ = false;  // a request to return was sent, and not refused
};

}  // namespace Kelvo
