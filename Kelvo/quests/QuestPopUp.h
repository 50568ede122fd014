#pragma once
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/PopUpBase.h"

namespace engine {
class Toggle;
}

namespace Kelvo {

// A pop-up for receiving the reward of a quest, or for accepting or dropping a daily quest. With auto progress, the
// reward is received after a delay.
class QuestPopUp : public PopUpBase {
 public:
  using PopUpType = MainUI::QuestPopUpType;

  Live<Label> tmp_chapter, tmp_title;
  Live<GridLayout> pointGrid, itemGrid;
  Live<Node> rewardPoints, rewardItems;  // parents of the grids
  Live<Button> Btn_Close, Btn_Accept, Btn_Drop, Btn_Receive;
  Live<Toggle> Btn_mainQuestAutoProgress;
  int delayTime = 2;  // seconds until auto progress receives the reward
  FIELDS(tmp_chapter, tmp_title, pointGrid, itemGrid, rewardPoints, rewardItems, Btn_Close, Btn_Accept, Btn_Drop,
         Btn_Receive, Btn_mainQuestAutoProgress, delayTime)
  void plain(Node& node);

  PopUpType popupType() const { return popupType_; }
  void Show(const Ref<QuestInfo>& quest, PopUpType popupType);
  void OnReject();
  void OnAccept();
  void OnDrop();
  void OnReceive();

  void onWake() override;
  void onFrame() override;

 private:
  void showRewards();
  void setAutoProgress(bool on);
  void restartAutoDelay();

  Ref<QuestInfo> quest_;
  PopUpType popupType_{};
  double nextTime_ = 0;  // time from which auto progress may receive the reward
};

// A banner that shows the title of a new task.
class QuestTaskStartPopUp : public PopUpBase {
 public:
  float closeDelay = 5;
  Live<Label> tmp_title;
  FIELDS(closeDelay, tmp_title)
  void plain(Node& node);
  void Show(const QuestInfo& quest);
};

// A banner that is shown when a chapter of the story is completed.
class QuestChapterCompletePopUp : public PopUpBase {
 public:
  float closeDelay = 5;
  Live<Label> tmp_title;
  FIELDS(closeDelay, tmp_title)
  void plain(Node& node);
  void Show(int chapter);
};

// A quest pop-up that waits for the main screen.
class QuestPopUpQueue : public IPopupQueue {
 public:
  QuestPopUpQueue(Ref<QuestInfo> quest, QuestPopUp::PopUpType popupType)
      : quest_(std::move(quest)), popupType_(popupType) {}
  bool show(MainUI& ui) override;
  void hide(MainUI& ui) override;
  bool isCompleted(MainUI& ui) override;

 private:
  const Ref<QuestInfo> quest_;
  const QuestPopUp::PopUpType popupType_;
  bool showed_ = false;
};
class QuestChapterCompletePopUpQueue : public IPopupQueue {
 public:
  explicit QuestChapterCompletePopUpQueue(int chapter) : chapter_(chapter) {}
  bool show(MainUI& ui) override;
  void hide(MainUI& ui) override;
  bool isCompleted(MainUI& ui) override;

 private:
  const int chapter_;
};

}  // namespace Kelvo
