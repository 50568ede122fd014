#pragma once
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/parts/ImageMarkWidget.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

class EnumTable;

// A tab: a button that stays selected while its page is shown.
class TabMenu : public Component {
 public:
  List<Live<Node>> on = empty, off = empty;  // nodes shown while the tab is selected, or not selected
  Live<NotifierWidget> notifier;
  List<Live<ImageMarkWidget>> imageMarks = empty;  // receive the text of the tab
  FIELDS(on, off, notifier, imageMarks)
  static void plain(Node& node);

  int key = 0;               // key of its page
  Event<TabMenu&> callback;  // raised after a press

  bool selected() const { return selected_; }
  void setSelected(bool selected);
  Text getText() const;
  void setText(const Text& text);
  void init(const Text& text);
  void init(Ref<EnumTable> enumTable, int key);  // a press shows the page with this key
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

// A group of tabs of which one is selected. The tabs keep it in memory.
class TabMenuGroup : public Object {
 public:
  explicit TabMenuGroup(List<Live<TabMenu>> tabs);
  template <class T>
  static Ref<TabMenuGroup> create(const List<Live<T>>& tabs) {
    return make<TabMenuGroup>(List<Live<TabMenu>>(tabs.begin(), tabs.end()));
  }

  Event<TabMenu&> OnTabChanged;
  std::function<bool(TabMenu&)> OnTabCheck;  // returns false to refuse the press

  const List<Live<TabMenu>>& tabs() const { return tabs_; }
  Live<TabMenu> selected() const;
  void setSelected(Live<TabMenu> tab);
  void setActive(bool on);
  void OnTabClicked(TabMenu& tab);

 private:
  List<Live<TabMenu>> tabs_;
};

}  // namespace Kelvo
