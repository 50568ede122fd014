#pragma once
#include <functional>
#include <vector>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class MenuGroup;
class SmartGrid;

// Row of the console's menu, which runs an action or opens a group.
struct MenuRow {
  Text name;
  std::function<void()> press;
  Ref<MenuGroup> group;
  Text key;  // text that filters match; defaults to the name
};

// A page of the menu. Its rows are created on first use and then kept.
class MenuGroup : public Object {
 public:
  using Rows = std::vector<MenuRow>;
  MenuGroup(Text name, std::function<Rows()> makeRows) : name(std::move(name)), makeRows_(std::move(makeRows)) {}

  const Text name;
  void SetFilter(const Text& filter);  // ignores case; an empty filter shows all rows
  const List<const MenuRow*>& filtered() const { return filtered_; }

 private:
  std::function<Rows()> makeRows_;
  Rows rows_;
  List<const MenuRow*> filtered_ = empty;
};

// Menu with the commands of the console, for use without a keyboard.
class ConsoleMenu : public Component {
 public:
  Live<SmartGrid> commandGrid;
  Live<Button> Btn_back;
  Live<Label> menuName;
  Live<TextInput> filter;
  FIELDS(menuName, filter, commandGrid, Btn_back)
  void plain(Node& node);

  void Init();  // opens the first page when called for the first time, and otherwise keeps the last one
  void Enter(const Ref<MenuGroup>& group);
  Ref<MenuGroup> current() const { return path_.isEmpty() ? nullptr : path_.last(); }

  void onWake() override;
  void onBegin() override { Refresh(); }

 private:
  void Refresh();
  void press(int idx);
  void OnBack();
  void OnFilterChanged(const Text& text);

  List<Ref<MenuGroup>> path_ = empty;  // from the first page to the current one
};

Ref<MenuGroup> makeConsoleMenu();

}  // namespace Kelvo
