#pragma once
#include "Kelvo/devtools/TestClick.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

namespace Kelvo {

class AutoScrollRect;
class SmartGrid;

// An icon for a kind of monster that a quest asks to hunt.
class QuestHuntMonsterIcon : public Component {
 public:
  Live<Image> icon;
  Live<Label> monsterName;
  FIELDS(icon, monsterName)
  void Set(const RaceType& race);
};

// The details of a quest in the journal.
class QuestDetailWindow : public WidgetBase {
 public:
  Live<Node> noQuest, root;  // only one of them is visible
  Live<Label> tmp_title, tmp_desctitle, tmp_desc;
  Live<SmartGrid> monsterGrid;
  Live<GridLayout> rewardGrid;
  Live<Node> rewardItemBg;  // template of an empty cell
  Live<AutoScrollRect> autoScrollRect, descAutoScrollRect;
  Live<Button> Btn_Accept, Btn_Drop;
  Live<Node> Btn_Cleared;
  FIELDS(named("empty", noQuest), root, tmp_title, tmp_desctitle, tmp_desc, monsterGrid, rewardGrid, rewardItemBg,
         autoScrollRect, descAutoScrollRect, Btn_Accept, Btn_Drop, Btn_Cleared)
  void plain(Node& node);

  void Set(Ptr<const QuestData> quest);  // null shows an empty page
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
  Ptr<const QuestData> lastReward_;  // quest whose rewards are in the grid
  TestClick click_{3, 1};
};

}  // namespace Kelvo
