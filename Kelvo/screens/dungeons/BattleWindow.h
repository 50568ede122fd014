#pragma once
#include <functional>

#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace Kelvo {

// Base of all lobbies: name, rules, rewards, opening hours and tickets of a battle mode. Belongs to the main screen,
// and closes no other windows.
class BattleWindow : public WidgetWindow {
 public:
  Live<Label> tmp_title, tmp_rule;
  Live<TabMenu> Btn_Rule, Btn_RewardInfo;
  Live<Node> RuleObj;
  Live<Node> hours;  // parent of the opening hours; hidden if the mode is always open
  FIELDS(base<WidgetWindow>(this), tmp_title, tmp_rule, Btn_Rule, Btn_RewardInfo, RuleObj, hours)
  static void plain(Node& node);

  bool closeOthers() const override { return false; }
  bool shouldBeClosedByOthers() const override { return false; }
  void Show(bool show) override;
  bool Close() override;  // closes the rules first if they are open
  void OnCloseWindowBtn() override;
  void SelectField(const Text& fieldId);
  virtual void SelectField(Ptr<const FieldData>) {}  // ignores null and fields of other modes
  virtual void onShowRewarInfo(bool show);
  virtual void onShowRule(bool show);

  void onWake() override;
  void onFrame() override;

 protected:
  std::function<bool()> closeCallback;  // returns true to keep the window open
  void setTitle(const Text& dungeonId);
  void setRule(const Text& dungeonId);
  // Returns whether the player can enter. Outside the opening hours or without tickets, clicking the buttons only shows
  // the reason. If both labels are the same, it shows the tickets.
  bool InvalidateContentStatus(ContentType type, const Text& fieldId, Live<Label> remainTime, Live<Label> remainTickets,
                               const List<Live<Button>>& btns);

  // Sends the request, unless the window is still waiting for a reply. Closing the window ends the wait.
  template <class X, class M, class F = std::nullptr_t, class E = std::nullptr_t>
  static void requestOnce(X& window, const Ref<M>& request, F onReply = {}, E onError = {}) {
    if (window.openRequest_) return;
    window.openRequest_ = request;
    NetMsgExtension::RequestWithLock(request, window, onReply, onError);
  }

 private:
  void onTabChange(Live<TabMenu> tab);

  OpenRequest openRequest_;
  bool needsUpdateRemainSec_ = false;
  int lastSecsUpdated_ = -1;  // in seconds since the start of the game day
};

}  // namespace Kelvo
