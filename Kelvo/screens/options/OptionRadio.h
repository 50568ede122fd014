#pragma once
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/ui/lists/TabMenu.h"

namespace Kelvo {

// A row of buttons that selects the value of an option. The first button stands for 0.
class OptionRadio : public Component {
 public:
  List<Live<TabMenu>> btns = empty;
  FIELDS(btns)
  void plain(Node& node);
  static void plainChoices(Node& node, std::initializer_list<const char*> texts);

  void init(const SystemOption& option, Callback<> onChanged = {});
  void updateSelected();

 private:
  void onTabChanged(TabMenu& tab);

  Ref<TabMenuGroup> group_;
  const SystemOption* option_ = nullptr;
  Callback<> onChanged_;
};

}  // namespace Kelvo
