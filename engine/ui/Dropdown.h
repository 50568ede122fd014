#pragma once
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"

namespace engine {

// Shows the selected option, and a list of all options while it is open.
class Dropdown : public Control, public ClickHandler {
 public:
  Live<PlainLabel> caption;
  Live<Node> list;  // inactive while the dropdown is closed
  Live<Node> item;  // template of an option inside the list; has a label
  FIELDS(base<Control>(this), caption, list, item, named("options", options_), named("value", value_))

  const List<Text>& options() const { return options_; }
  void setOptions(List<Text> options);  // selects the first option without raising onChanged
  void rename(List<Text> options);      // replaces the texts after a language change; keeps the selection
  int value() const { return value_; }  // index of the selected option; -1 if there is none
  void setValue(int option);
  Event<int> onChanged;  // raised only if the selection changes

  bool isOpen() const { return bool(cover_); }
  void open();
  void close();

  void onWake() override { show(); }
  void onDisable() override;
  void onPointerClick(PointerEvent&) override;

 protected:
  virtual void fillList();  // creates the items and resizes the list to fit them

 private:
  void show();

  List<Text> options_ = empty;
  int value_ = 0;
  std::vector<Live<Node>> items_;
  Live<Node> cover_;   // covers the screen behind the open list, and closes the list when pressed
  Vector3 closedPos_;  // position of the list before it was moved onto the screen
};

}  // namespace engine
