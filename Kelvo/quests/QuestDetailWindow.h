#pragma once
#include "Kelvo/devtools/TestClick.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

namespace Kelvo {

class AutoScrollRect;
class SmartGrid;

// A kind of monster that a quest asks for.
class QuestHuntMonsterIcon : public Component {
 public:
  Live<Image> icon;
  Live<Label> monsterName;
  FIELDS(icon, monsterName)
  void Set(const RaceType& race);
};

// The page of a quest in the journal.
class QuestDetailWindow : public WidgetBase {
 public:
  Live<Node> noQuest, root;  // one of them is seen
  Live<Label> tmp_title, tmp_desctitle, tmp_desc;
  Live<SmartGrid> monsterGrid;
  Live<GridLayout> rewardGrid;
  Live<Node> rewardItemBg;  // an empty cell
  Live<AutoScrollRect> autoScrollRect, descAutoScrollRect;
  Live<Button> Btn_Accept, Btn_Drop;
  Live<Node> Btn_Cleared;
  FIELDS(named("empty", noQuest), root, tmp_title, tmp_desctitle, tmp_desc, monsterGrid, rewardGrid, rewardItemBg,
         autoScrollRect, descAutoScrollRect, Btn_Accept, Btn_Drop, Btn_Cleared)
  static void plain(Node& node);

  void Set(Ptr<const QuestData> quest);  // none for an empty page
  void DoInvalidate() override;
  void onWake() override;

 private:
  void OnAccept();
  void OnDrop();
  void onTestLineClicked(bool completed);
  void showTexts();
  void showRewards();
  void redrawJournal();

  Ptr<const QuestData> quest_;
  Ptr<const QuestData> lastReward_;  // whose rewards are in the grid
  TestClick click_{3, 1};
};

}  // namespace Kelvo
