#pragma once
#include <functional>

#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace engine {
class Button;
class Label;
}  // namespace engine
namespace KelvoBattleLib {
struct FieldData;
}  // namespace KelvoBattleLib

namespace Kelvo {

// The entry window of a kind of battle: its name, rules, rewards, hours and tickets.
class BattleWindow : public WidgetWindow {
 public:
  Live<Label> tmp_title, tmp_rule;
  Live<TabMenu> Btn_Rule, Btn_RewardInfo;
  Live<Node> RuleObj;
  FIELDS(base<WidgetWindow>(this), tmp_title, tmp_rule, Btn_Rule, Btn_RewardInfo, RuleObj)

  bool closeOthers() const override { return false; }
  bool shouldBeClosedByOthers() const override { return false; }
  void SelectField(const Text& /*fieldId*/) {}
  virtual void SelectField(Ptr<const FieldData>) {}
  virtual void onShowRewarInfo(bool /*show*/) {}
  virtual void onShowRule(bool /*show*/) {}

 protected:
  std::function<bool()> closeCallback;  // true keeps it open
  void setTitle(const Text& /*dungeonId*/) {}
  void setRule(const Text& /*dungeonId*/) {}
  void InvalidateContentStatus(ContentType /*type*/, const Text& /*fieldId*/, Live<Label> /*remainTime*/,
                               Live<Label> /*remainTickets*/, const List<Live<Button>>& /*btns*/) {}
};

}  // namespace Kelvo
