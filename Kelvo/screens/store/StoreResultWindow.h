#pragma once
#include "Kelvo/screens/store/BuyAgainWidgets.h"
#include "Kelvo/screens/store/StoreResultItem.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class FullScreenBlockButton;
class ModelViewer;
class PositionTween;
class SmartGrid;

// Part of the intro. Ends it when the timeline activates this node.
class StoreResultTimelineEvent : public Component {
 public:
  Callback<> callback;
  void onEnable() override;
};

// Shows received items as cards, which open one after another. The best ones wait for a tap each.
class StoreResultWindow : public WidgetWindow {
 public:
  using Elem = StoreResultElem;
  using IRecombineWidget = StoreRecombineWidget::IRecombineWidget;

  // Shows all cards at once, as large as possible.
  struct CardTable : Component {
    Live<GridLayout> cards;
    FIELDS(cards)
    void onFrame() override;
  };

  Live<SmartGrid> grid;
  Live<Node> bg;
  Live<ModelViewer> modelViewer;
  Live<TimelinePlayer> director;  // plays the intro
  Live<StoreResultTimelineEvent> timeEvent;
  Live<Node> mailSentObj, mailSentToMe, mailSendToOthers;  // shown if the reward was sent by mail
  Live<Node> bottomPanelObj;
  Live<PositionTween> bottomAni;
  Live<StoreRebuyWidget> rebuyPanel;
  Live<StoreRecombineWidget> recombinePanel;
  Live<FullScreenBlockButton> fullScreenBlockButton;
  float rewardJumpTime = 5.58f;  // seconds; from then on, the model leaves space for the cards
  Live<StoreResultMoveAnimation> animationStoreResultItem;
  FIELDS(base<WidgetWindow>(this), grid, bg, modelViewer, director, timeEvent, mailSentObj, mailSentToMe,
         mailSendToOthers, bottomPanelObj, bottomAni, rebuyPanel, recombinePanel, fullScreenBlockButton, rewardJumpTime,
         animationStoreResultItem)
  void plain(Node& node);
  StoreResultWindow() { showCloseBtn = false; }

  // Applies the reward to the character, unless it was sent by mail, and shows it.
  static Live<StoreResultWindow> showResultEff(const Ref<RewardInfo>& reward, uint64_t mailSentTarget,
                                               GradeType highGradeEffect = GradeType::S,
                                               const Ref<SystemMsgConfig>& config = nullptr, Callback<> onClosed = {});
  // The same for a reward that has already been applied. Returns null if there is no such window.
  static Live<StoreResultWindow> showCards(const Ref<RewardInfo>& reward, uint64_t mailSentTarget,
                                           GradeType highGradeEffect = GradeType::S,
                                           const Ref<SystemMsgConfig>& config = nullptr, Callback<> onClosed = {});
  void SetRebuy(const StoreData& storeData);  // offers to buy the same again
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
  void setTapHandler(Callback<> action);

  List<Live<StoreResultItem>> storeResultList_ = empty;
  bool introEnded_ = false;  // whether the intro has ended
  GradeType highGradeEffect_{};
  Ref<SystemMsgConfig> systemMsgConfig_;
};

}  // namespace Kelvo
