/*
 * Couples a lobby window, built on QueueWindow, with the cell that draws one dungeon of its list.
 * The window owns the choice; a cell is only told through Set() what to draw and whether it is the
 * selected one.
 */
#pragma once
#include "Kelvo/screens/dungeons/QueueWindow.h"

namespace KelvoBattleLib {
struct ResourceDungeonData;
}

namespace Kelvo {

class RewardPreviewPanel;
class SmartGrid;

// A resource dungeon in the list.
class ResourceDungeonStage : public Component {
 public:
  Live<Label> tmp_title;
  Live<Image> img;
  Live<Node> selected;
  FIELDS(tmp_title, img, selected)
  void plain(Node& node);
  void Set(const ResourceDungeonData& data, bool isSelected);
};

// Lobby of the resource dungeons.
class ResourceDungeonWindow : public QueueWindow {
 public:
  Live<SmartGrid> stageList;
  Live<Button> Btn_Leave, Btn_Close;
  Live<Button> btnMoreTime;
  Live<Label> tmp_remain_moreTimeItem;
  Live<Button> m_viewReward;
  // May be null; the window checks it before each use.
  Live<RewardPreviewPanel> rewardInfo;
  FIELDS(base<QueueWindow>(this), stageList, Btn_Leave, Btn_Close, btnMoreTime, tmp_remain_moreTimeItem, m_viewReward,
         rewardInfo)
  void plain(Node& node);

  Ptr<const ResourceDungeonData> selected() const { return selected_; }
  void OnSelect(Ptr<const ResourceDungeonData> data);  // saved on this device
  void OnStart();
  void OnLeave();
  void OnViewReward();

  using BattleWindow::SelectField;
  // An override hides the base's other overloads of the same name, so the using line above brings
  // them back.
  void SelectField(Ptr<const FieldData> data) override;
  void Show(bool show) override;
  void DoInvalidate() override;
  void OnMsg(const Ref<NetMsgResult>& message) override;
  void onWake() override;

 private:
  void showRewards();
  void DoLeave() override;

  // Null until a dungeon is chosen. Hiding the window doesn't clear it.
  Ptr<const ResourceDungeonData> selected_;
};

}  // namespace Kelvo
