#pragma once
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"

namespace engine {

// Shows the chosen one of several options, and all of them in a list while it is open.
class Dropdown : public Control, public ClickHandler {
 public:
  Live<PlainLabel> caption;
  Live<Node> list;  // switched off while closed
  Live<Node> item;  // in the list: the sample of an option, with a label
  FIELDS(base<Control>(this), caption, list, item, named("options", options_), named("value", value_))

  const List<Text>& options() const { return options_; }
  void setOptions(List<Text> options);  // chooses the first without an event
  void rename(List<Text> options);      // the same ones in another language: what is chosen stays
  int value() const { return value_; }  // -1 for none
  void setValue(int option);
  Event<int> onChanged;  // only when the choice changes

  bool isOpen() const { return bool(cover_); }
  void open();
  void close();

  void onWake() override { show(); }
  void onDisable() override;
  void onPointerClick(PointerEvent&) override;

 protected:
  virtual void fillList();  // makes the items, and brings the list to their size

 private:
  void show();

  List<Text> options_ = empty;
  int value_ = 0;
  std::vector<Live<Node>> items_;
  Live<Node> cover_;   // closes the list when something else is pressed
  Vector3 closedPos_;  // of the list, which opens where it can be seen
};

}  // namespace engine
