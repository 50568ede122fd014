#pragma once
#include <functional>
#include <vector>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class MenuGroup;
class SmartGrid;

// Row of the console's menu: it does something, or opens a group.
struct MenuRow {
  Text name;
  std::function<void()> press;
  Ref<MenuGroup> group;
  Text key;  // by which a filter finds it; without one it is the name
};

// A page of the menu. Its rows are made when somebody first looks, and stay.
class MenuGroup : public Object {
 public:
  using Rows = std::vector<MenuRow>;
  MenuGroup(Text name, std::function<Rows()> makeRows) : name(std::move(name)), makeRows_(std::move(makeRows)) {}

  const Text name;
  void SetFilter(const Text& filter);  // in any letter case; an empty one shows all
  const List<const MenuRow*>& filtered() const { return filtered_; }

 private:
  std::function<Rows()> makeRows_;
  Rows rows_;
  List<const MenuRow*> filtered_ = empty;
};

// The commands of the console for who would rather tap than type.
class ConsoleMenu : public Component {
 public:
  Live<SmartGrid> commandGrid;
  Live<Button> Btn_back;
  Live<Label> menuName;
  Live<TextInput> filter;
  FIELDS(menuName, filter, commandGrid, Btn_back)
  static void plain(Node& node);

  void Init();  // the first time; from then on it opens where it was left
  void Enter(const Ref<MenuGroup>& group);
  Ref<MenuGroup> current() const { return path_.isEmpty() ? nullptr : path_.last(); }

  void onWake() override;
  void onBegin() override { Refresh(); }

 private:
  void Refresh();
  void press(int idx);
  void OnBack();
  void OnFilterChanged(const Text& text);

  List<Ref<MenuGroup>> path_ = empty;  // from the first page to the one at hand
};

Ref<MenuGroup> makeConsoleMenu();

}  // namespace Kelvo
