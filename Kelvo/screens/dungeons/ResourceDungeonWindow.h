#pragma once
#include "engine/assets/Asset.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "Kelvo/screens/dungeons/BattleWindow.h"

namespace engine {
class Image;
class Sprite;
}  // namespace engine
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
  static void plain(Node& node);
  void Set(const ResourceDungeonData& data, bool isSelected);
};

// Where one queues for a resource dungeon, and leaves the queue. Only closing it while one doesn't wait hides it.
class ResourceDungeonWindow : public BattleWindow, public IReceiveFilter {
 public:
  ENUM(State, None, Waiting, Starting);

  Live<SmartGrid> stageList;
  Live<Button> Btn_Start, Btn_Leave, Btn_Close;
  Live<Label> dungeonName, dungeonStatus, dungeonQueueTicket;
  Live<Label> remainTime;  // also of the tickets
  Live<Node> waiting, starting;
  List<Asset<Sprite>> startCountSprites;  // from 1 on
  Live<Image> startCountImg;
  Live<Label> tmp_startCount;  // shows the number where there are no pictures
  Live<Button> btnMoreTime;
  Live<Label> tmp_remain_moreTimeItem;
  Live<Button> m_viewReward;
  Live<RewardPreviewPanel> rewardInfo;
  FIELDS(base<BattleWindow>(this), stageList, Btn_Start, Btn_Leave, Btn_Close, dungeonName, dungeonStatus,
         dungeonQueueTicket, remainTime, waiting, starting, startCountSprites, startCountImg, tmp_startCount,
         btnMoreTime, tmp_remain_moreTimeItem, m_viewReward, rewardInfo)
  static void plain(Node& node);

  State state() const { return state_; }
  Ptr<const ResourceDungeonData> selected() const { return selected_; }
  void OnSelect(Ptr<const ResourceDungeonData> data);  // remembered on this device
  void OnStart();
  void OnLeave();
  void OnViewReward();

  using BattleWindow::SelectField;
  void SelectField(Ptr<const FieldData> data) override;
  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;
  void OnMsg(const Ref<NetMsgResult>& message) override;
  void onWake() override;

 private:
  void askStatus();
  void setWaiting(int reservationNumber);
  void setStarting(int64_t startTime);
  void showCount();
  void DoLeave();
  Routine redrawEachSecond();

  State state_{};
  Ptr<const ResourceDungeonData> selected_;
  int64_t startTime_ = 0;         // in ticks of the game clock
  int dungeonParticipants_ = -1;  // nobody has told yet
  int queueTicketNumber_ = 0;
  int saveStartingCount_ = 5;  // what the picture shows
  Handle counting_;
};

}  // namespace Kelvo
