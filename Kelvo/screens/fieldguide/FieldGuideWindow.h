#pragma once
#include "Kelvo/net/IReceiveFilter.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace KelvoBattleLib {
struct FieldGuideData;
}

namespace Kelvo {

class FieldGuideDetailWidget;
class FieldGuideListWidget;

// A book of monsters to hunt and things to obtain, with other entries each week. It is opened with the kind to show.
// Who has reported enough entries of a kind gets a special reward.
class FieldGuideWindow : public WidgetWindow {
 public:
  using Param = FieldGuideType;

  // Counts what the server says, whether the book is open or not.
  struct GlobalNetReceiver : Living, IReceiveFilter {
    static void init();               // also at each sign-in, which may bring another client
    static inline Event<> onCounted;  // for who shows it
    void OnMsg(const Ref<NetMsgResult>& message) override;
  };
  struct TabData : TabMenuGroupWidget::ITabData {
    explicit TabData(FieldGuideType type) : type(type) {}
    Text getText() const override;
    void initNotifier(TabMenu& tab, Live<NotifierWidget> badge) override;
    const FieldGuideType type;
  };

  Live<TabMenuGroupWidget> tabs;
  Live<FieldGuideListWidget> list;
  Live<FieldGuideDetailWidget> detail;
  Live<Label> completedDescription;
  Live<Image> iconGetSpecialReward;
  Live<Button> btnGetSpecialReward;
  FIELDS(base<WidgetWindow>(this), tabs, list, detail, completedDescription, iconGetSpecialReward, btnGetSpecialReward)
  static void plain(Node& node);

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  Ref<TabData> selectedTab() const;
  Ptr<const FieldGuideData> specialReward() const;  // of the selected kind, this week
  void showSpecialReward();
  void OnTabChanged(const TabData& tab);
  void OnStateChanged(int newSeed);
  void OnTabSpecialReward();
  void OnGetSpecialReward();
};

}  // namespace Kelvo
