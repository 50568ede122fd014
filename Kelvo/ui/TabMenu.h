#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class NotifierWidget;

// A button that stays pressed while its page is shown.
class TabMenu : public Component {
 public:
  List<Live<Node>> on = empty, off = empty;  // seen while it is selected, or not
  Live<NotifierWidget> notifier;
  FIELDS(on, off, notifier)

  int key = 0;
  Event<TabMenu&> callback;  // after a press

  bool selected() const { return selected_; }
  void setSelected(bool selected);
  Text getText() const;
  void setText(const Text& text);
  void init(const Text& text);
  virtual void OnClick();

 private:
  bool selected_ = false;
};

// Tabs of which one is selected.
class TabMenuGroup : public Object {
 public:
  explicit TabMenuGroup(List<Live<TabMenu>> tabs);

  Event<TabMenu&> OnTabChanged;
  std::function<bool(TabMenu&)> OnTabCheck;  // false refuses the press

  const List<Live<TabMenu>>& tabs() const { return tabs_; }
  Live<TabMenu> selected() const;
  void setSelected(Live<TabMenu> tab);
  void setActive(bool on);

 private:
  void OnTabClicked(TabMenu& tab);
  List<Live<TabMenu>> tabs_;
};

}  // namespace Kelvo
