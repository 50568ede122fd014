#pragma once
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/parts/ImageMarkWidget.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

class EnumTable;

// A button that stays pressed while its page is shown.
class TabMenu : public Component {
 public:
  List<Live<Node>> on = empty, off = empty;  // seen while it is selected, or not
  Live<NotifierWidget> notifier;
  List<Live<ImageMarkWidget>> imageMarks = empty;  // are told its text
  FIELDS(on, off, notifier, imageMarks)
  static void plain(Node& node);

  int key = 0;               // of its page
  Event<TabMenu&> callback;  // after a press

  bool selected() const { return selected_; }
  void setSelected(bool selected);
  Text getText() const;
  void setText(const Text& text);
  void init(const Text& text);
  void init(Ref<EnumTable> enumTable, int key);  // a press shows that page
  virtual void OnClick();

  void onWake() override;

 private:
  Ref<EnumTable> enumTable_;
  bool selected_ = false;
};

class TabMenuStrengthen : public TabMenu {
 public:
  FIELDS(base<TabMenu>(this))
  void setStrengthen(int value);
};
class TabMenuTier : public TabMenu {
 public:
  FIELDS(base<TabMenu>(this))
  void setTier(int value);
};
class TabMenuJob : public TabMenu {
 public:
  FIELDS(base<TabMenu>(this))
  JobType job{};
};

// Tabs of which one is selected. They tell it of their presses for as long as somebody holds it.
class TabMenuGroup : public Object {
 public:
  explicit TabMenuGroup(List<Live<TabMenu>> tabs);
  template <class T>
  static Ref<TabMenuGroup> create(const List<Live<T>>& tabs) {
    return make<TabMenuGroup>(List<Live<TabMenu>>(tabs.begin(), tabs.end()));
  }

  Event<TabMenu&> OnTabChanged;
  std::function<bool(TabMenu&)> OnTabCheck;  // false refuses the press

  const List<Live<TabMenu>>& tabs() const { return tabs_; }
  Live<TabMenu> selected() const;
  void setSelected(Live<TabMenu> tab);
  void setActive(bool on);
  void OnTabClicked(TabMenu& tab);

 private:
  List<Live<TabMenu>> tabs_;
  std::vector<Subscription> presses_;
};

}  // namespace Kelvo
