/*
 * Declares the lobby of the normal dungeons and the rows of its list. The window holds the
 * selection, while a row stores none and is told by each Set() whether it is selected. Until a
 * dungeon is selected, there are no details to draw and nothing to start.
 */
#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/screens/dungeons/BattleWindow.h"

namespace KelvoBattleLib {
struct NormalDungeonData;
}

namespace Kelvo {

class RewardPreviewPanel;
class SmartGrid;
class UILabel;

// A normal dungeon in the list.
class NormalDungeonStage : public Component {
 public:
  Live<Label> tmp_title, tmp_limitTime;  // the latter shows the remaining tickets
  Live<Image> img;
  Live<Node> selected, pkMode;
  FIELDS(tmp_title, img, tmp_limitTime, selected, pkMode)
  void plain(Node& node);
  void Set(const NormalDungeonData& data, bool isSelected);
};

// Lobby of the normal dungeons.
class NormalDungeonWindow : public BattleWindow {
 public:
  Live<SmartGrid> stageList;
  Live<Button> Btn_Start;
  Live<Label> remainTime, title, recommendedLevel, maxMemberCount, limitTime;
  Live<Button> btnMoreTime;
  Live<Label> tmp_remain_moreTimeItem;
  Live<UILabel> tmp_reqLv;
  // For the required level in tmp_reqLv, depending on whether the team has reached it. plain()
  // replaces disableColor with a lighter red.
  Colour enableColor = {1, 1, 1, 1}, disableColor = {1, 0, 0, 1};
  Live<Button> m_viewReward;
  Live<RewardPreviewPanel> rewardInfo;
  FIELDS(base<BattleWindow>(this), stageList, Btn_Start, remainTime, title, recommendedLevel, maxMemberCount, limitTime,
         btnMoreTime, tmp_remain_moreTimeItem, tmp_reqLv, enableColor, disableColor, m_viewReward, rewardInfo)
  void plain(Node& node);

  Ptr<const NormalDungeonData> selected() const { return selected_; }
  void OnSelect(Ptr<const NormalDungeonData> data);  // saved on this device
  void OnStart();
  void OnViewReward();

  using BattleWindow::SelectField;
  // The using-declaration keeps the base's other overloads callable, which this override would
  // otherwise hide.
  void SelectField(Ptr<const FieldData> data) override;
  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  void showRewards();

  Ptr<const NormalDungeonData> selected_;
};

}  // namespace Kelvo
