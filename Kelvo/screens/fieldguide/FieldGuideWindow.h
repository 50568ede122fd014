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

// Monsters to hunt and items to obtain, with new entries each week. The parameter is the type to show first. After
// reporting enough entries of a type, the player can receive a special reward.
class FieldGuideWindow : public WidgetWindow {
 public:
  using Param = FieldGuideType;

  // Applies the counts that the server sends, even while the window is closed.
  struct GlobalNetReceiver : Living, IReceiveFilter {
    static void init();               // called at each sign-in, since it may create a new client
    static inline Event<> onCounted;  // raised when a count has changed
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
  void plain(Node& node);

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;
  void onFrame() override;

 private:
  Ref<TabData> selectedTab() const;
  Ptr<const FieldGuideData> specialReward() const;  // for the selected type and the current week
  void showSpecialReward();
  void OnTabChanged(const TabData& tab);
  void OnStateChanged(int newSeed);
  void OnTabSpecialReward();
  void OnGetSpecialReward();
};

}  // namespace Kelvo
