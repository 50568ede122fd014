#pragma once
#include "Kelvo/screens/store/BuyAgainWidgets.h"
#include "Kelvo/screens/store/StoreResultItem.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class FullScreenBlockButton;
class ModelViewer;
class PositionTween;
class SmartGrid;

// Stands in the film before the cards, and ends it when it is switched on.
class StoreResultTimelineEvent : public Component {
 public:
  Callback<> callback;
  void onEnable() override;
};

// Turns over what somebody has got, card by card. The best ones wait for a tap each.
class StoreResultWindow : public WidgetWindow {
 public:
  using Elem = StoreResultElem;
  using IRecombineWidget = StoreRecombineWidget::IRecombineWidget;

  Live<SmartGrid> grid;
  Live<Node> bg;
  Live<ModelViewer> modelViewer;
  Live<TimelinePlayer> director;  // of the film
  Live<StoreResultTimelineEvent> timeEvent;
  Live<Node> mailSentObj, mailSentToMe, mailSendToOthers;  // that it has gone by mail
  Live<Node> bottomPanelObj;
  Live<PositionTween> bottomAni;
  Live<StoreRebuyWidget> rebuyPanel;
  Live<StoreRecombineWidget> recombinePanel;
  Live<FullScreenBlockButton> fullScreenBlockButton;
  float rewardJumpTime = 5.58f;  // from there on the model has the cards beside it
  Live<StoreResultMoveAnimation> animationStoreResultItem;
  FIELDS(base<WidgetWindow>(this), grid, bg, modelViewer, director, timeEvent, mailSentObj, mailSentToMe,
         mailSendToOthers, bottomPanelObj, bottomAni, rebuyPanel, recombinePanel, fullScreenBlockButton, rewardJumpTime,
         animationStoreResultItem)
  static void plain(Node& node);
  StoreResultWindow() { showCloseBtn = false; }

  // Gives the reward to the character, unless it went by mail to a team, and shows it.
  static Live<StoreResultWindow> showResultEff(const Ref<RewardInfo>& reward, uint64_t mailSentTarget,
                                               GradeType highGradeEffect = GradeType::S,
                                               const Ref<SystemMsgConfig>& config = nullptr, Callback<> onClosed = {});
  // The same for one that he has already. None where there is no such window.
  static Live<StoreResultWindow> showCards(const Ref<RewardInfo>& reward, uint64_t mailSentTarget,
                                           GradeType highGradeEffect = GradeType::S,
                                           const Ref<SystemMsgConfig>& config = nullptr, Callback<> onClosed = {});
  void SetRebuy(const StoreData& storeData);  // offers to buy it once more
  void SetRecombine(Live<IRecombineWidget> recombineWidget);

  const List<Live<StoreResultItem>>& cards() const { return storeResultList_; }
  void onClick();

  bool shouldBeOnCloseBtnList() const override { return true; }
  bool closeOthers() const override { return false; }
  void DoInvalidate() override;
  void onWake() override;
  void onEnable() override;
  void onDisable() override;

 private:
  void Set(const Ref<RewardInfo>& reward, uint64_t mailSentTarget, GradeType highGradeEffect);
  void turnCards();
  void SetStoreResultList();
  void OpenCard(StoreResultItem& card);
  void OnCompleteFlipAnimation();
  void NextHighGradeCardOpen();
  void catchTaps(Callback<> action);

  List<Live<StoreResultItem>> storeResultList_ = empty;
  bool turning_ = false;  // the film is over
  GradeType highGradeEffect_{};
  Ref<SystemMsgConfig> systemMsgConfig_;
};

}  // namespace Kelvo
