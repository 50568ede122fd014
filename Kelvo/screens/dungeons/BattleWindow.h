#pragma once
#include <functional>

#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace Kelvo {

// The entry window of a kind of battle: its name, rules, rewards, hours and tickets. It lies on the main screen and
// hides no other window.
class BattleWindow : public WidgetWindow {
 public:
  Live<Label> tmp_title, tmp_rule;
  Live<TabMenu> Btn_Rule, Btn_RewardInfo;
  Live<Node> RuleObj;
  Live<Node> hours;  // all that tells when it is open; hidden where it always is
  FIELDS(base<WidgetWindow>(this), tmp_title, tmp_rule, Btn_Rule, Btn_RewardInfo, RuleObj, hours)
  static void plain(Node& node);

  bool closeOthers() const override { return false; }
  bool shouldBeClosedByOthers() const override { return false; }
  void Show(bool show) override;
  bool Close() override;  // folds the rules first
  void OnCloseWindowBtn() override;
  void SelectField(const Text& fieldId);
  virtual void SelectField(Ptr<const FieldData>) {}  // none, or of another kind of battle, changes nothing
  virtual void onShowRewarInfo(bool show);
  virtual void onShowRule(bool show);

  void onWake() override;
  void onFrame() override;

 protected:
  std::function<bool()> closeCallback;  // true keeps it open
  void setTitle(const Text& dungeonId);
  void setRule(const Text& dungeonId);
  // Outside its hours, or without tickets, the buttons only say why, and this is false. Both labels may be the same
  // one: tickets win.
  bool InvalidateContentStatus(ContentType type, const Text& fieldId, Live<Label> remainTime, Live<Label> remainTickets,
                               const List<Live<Button>>& btns);

  // Asks the server, unless the window still waits for an answer. Closing it ends the wait.
  template <class X, class M, class F = std::nullptr_t, class E = std::nullptr_t>
  static void askOnce(X& window, const Ref<M>& request, F onReply = {}, E onError = {}) {
    if (window.asked_) return;
    window.asked_ = request;
    NetMsgExtension::RequestWithLock(request, window, onReply, onError);
  }

 private:
  void onTabChange(Live<TabMenu> tab);

  OpenRequest asked_;
  bool needsUpdateRemainSec_ = false;
  int lastSecsUpdated_ = -1;  // of the game day
};

}  // namespace Kelvo
