#pragma once
#include "Kelvo/net/IReceiveFilter.h"
#include "Kelvo/screens/arena/SearchSound.h"
#include "Kelvo/screens/dungeons/BattleWindow.h"
#include "KelvoBattleLib/messages/arena/SeasonPhases.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "TovakCoreLib/base/DateTime.h"

namespace KelvoBattleLib {
struct ShowDownSingleData;
struct ShowDownSingleTeamSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

class ClearRewardWidget_ShowDownSingle;
class DungeonWaitingRoom_ShowDownSingle;

// The player's standing in a showdown season.
class ShowDownSingleStateWidget : public WidgetBase {
 public:
  Live<Image> tierIcon;
  Live<Label> tmp_ranking, tmp_rating, tmp_tier;
  Live<Node> isBattleObj;  // shown instead of the ranking while the player is in a battle
  FIELDS(tierIcon, tmp_ranking, tmp_rating, tmp_tier, isBattleObj)
  void plain(Node& node);

  void Set() { InvalidateNow(); }
  void SetMyRanking(int season, uint32_t myRanking, bool inBattle);
  void DoInvalidate() override;

 private:
  int season_ = 0;
  uint32_t myRank_ = 0;
  bool inBattle_ = false;
};

// Lobby of the free-for-all showdown, where a finished season's reward is claimed. The season's data is shown once the
// server has sent it.
class ShowDownSingleWindow : public BattleWindow, public IReceiveFilter {
 public:
  struct DayEffect {
    DayOfWeek dayOfWeek{};
    Live<Node> obj;
    FIELDS(dayOfWeek, obj)
  };

  Live<Label> timeDay1, timeDay2, remainTime, round;
  Live<ShowDownSingleStateWidget> stateWidget;
  List<DayEffect> dayEffects = empty;  // only the current day's mark is active
  Live<Button> Btn_Minimize, Btn_GameStart, Btn_CancelBattle, Btn_ClaimReward, Btn_GoToStore;
  Live<Node> full, minimized;  // at most one of them is active
  Live<Node> finding;
  Live<DungeonWaitingRoom_ShowDownSingle> waitingRoom;
  Live<ClearRewardWidget_ShowDownSingle> rewardWidget;
  FIELDS(base<BattleWindow>(this), timeDay1, timeDay2, remainTime, round, stateWidget, dayEffects, Btn_Minimize,
         Btn_GameStart, Btn_CancelBattle, Btn_ClaimReward, Btn_GoToStore, full, minimized, finding, waitingRoom,
         rewardWidget)
  void plain(Node& node);

  static Ref<ShowDownSingleTeamSchema> showDownSingle();  // null without a signed-in character
  void RefreshInfo();
  void EnterQueue();
  void OnClaimReward();
  void DoClaimReward();
  void OnGoToStore();
  void SetMinimized(bool on);

  void Show(bool show) override;
  void DoInvalidate() override;
  void onShowRewarInfo(bool show) override;
  void OnMsg(const Ref<NetMsgResult>& message) override;
  void onWake() override;
  void onEnable() override { Invalidate(); }
  void onDisable() override { search_.end(); }

 private:
  bool linkCloseFunction();
  void foldWithRoom(bool folded);
  void onRoomClosed();
  List<ItemType> earned() const;
  void showHours();

  uint32_t myRanking_ = 0;
  int season_ = 0;  // 0 until the server has replied
  ShowDownSingleSeasonPhase phase_{};
  SearchSound search_;
  bool isFolded_ = false;  // whether the waiting room is folded
};

}  // namespace Kelvo
