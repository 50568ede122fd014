#pragma once
#include "Kelvo/core/contents/NoticeDataManager.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class SmartGrid;
class TabMenu;
class TabMenuGroup;

// An entry of the news.
class NoticeEventBtn : public Component {
 public:
  Live<Node> newMark;
  FIELDS(newMark)
  void plain(Node& node);

  void Set(const Ref<NoticeInfoScheme>& notice, uint64_t currentId, Callback<uint64_t> callback);
  void onWake() override;

 private:
  uint64_t curIndex_ = 0;
  Callback<uint64_t> clickCallBack_;
};

// News: notices, and events that may link to the store. Each entry is a text or an image.
class NoticeEventWindow : public WidgetWindow {
 public:
  using NoticeDataType = NoticeDataManager::NoticeDataType;
  Live<TabMenu> Tab_Notice, Tab_Event;
  Live<SmartGrid> gridBtns;
  Live<Node> noticeEventBody;  // clicking it runs the action of an event
  Live<Label> noDataMsg, noticeMsg;
  Live<ScrollView> noticeImg;
  Live<Node> loadingMark;  // remains active if an image can't be loaded
  Live<Node> closeBtn;
  FIELDS(base<WidgetWindow>(this), Tab_Notice, Tab_Event, gridBtns, noticeEventBody, noDataMsg, noticeMsg, noticeImg,
         loadingMark, closeBtn)
  void plain(Node& node);

  void selectTab(NoticeDataType type);
  uint64_t selectedId() const { return selectedId_; }  // 0 if nothing is selected
  const List<Ref<NoticeInfoScheme>>& curInfoList() const { return curInfoList_; }

  bool closeOthers() const override { return false; }
  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  NoticeDataType shownType() const;
  void tabChanged();
  void processSelect(uint64_t id);
  void showPicture(const NoticeInfoScheme& notice);
  void onPicture(uint64_t id, bool success);
  void showRows();
  void noticeAction();

  Ref<TabMenuGroup> tabs_;
  uint64_t selectedId_ = 0;
  List<Ref<NoticeInfoScheme>> curInfoList_ = empty;
};

}  // namespace Kelvo
