#pragma once
#include "Kelvo/ui/mainscreen/MenuDropDown.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"

namespace Kelvo {

class SmartGrid;
class TabMenu;
class TabMenuGroup;

// Announces friends who come to the hero's field. Their names fly out of a button and back into it.
class SocialMemberNotifier : public WidgetBase {
 public:
  struct PooledObj {
    Live<Node> obj;
    bool bUsed = false;
  };
  Live<Node> rowTemplate;  // contains a UserListItem
  FIELDS(named("template", rowTemplate))
  void plain(Node& node);

  void fireOne(Node& button, const Ref<SocialMember>& member);
  const std::vector<PooledObj>& objs() const { return objs_; }
  void onEnable() override;

 private:
  void reserveObj(int count);
  int getObj();  // reserves a row and returns its index in the pool
  void fly(int place, Live<Node> button);
  void returnToPool(int place);

  std::vector<PooledObj> objs_;
};

// The friends who are online, on two tabs: those in the hero's battle, and all others.
class SocialWidget : public MenuDropDown {
 public:
  Live<TabMenu> sameTab, otherTab;
  Live<SmartGrid> smartGrid;
  Live<SocialMemberNotifier> notifier;
  FIELDS(base<MenuDropDown>(this), sameTab, otherTab, smartGrid, notifier)
  void plain(Node& node);

  using MenuDropDown::Show;
  void Show() override;
  void DoInvalidate() override;
  void onMemberNotify(const Ref<SocialMember>& member, SocialMemberState state);
  void onEnable() override;

 private:
  void onSelectTab(TabMenu& tab);
  Ref<TabMenuGroup> tabGroup_;
  bool isSameState_ = true;
};

}  // namespace Kelvo
