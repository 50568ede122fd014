#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/Nationality.h"

namespace Kelvo {

// The flag of a nation, hidden if the nation has no row. Players can choose a nation from several of these.
class NationWidget : public WidgetBase {
 public:
  Live<Image> img;
  Live<Node> selected;
  FIELDS(img, selected)
  void plain(Node& node);

  void Set(Nationality nation);
  void SetSelected(bool isSelected);
  void SetCallback(Callback<Nationality> callback);  // called on a tap

 private:
  void OnClick();
  Nationality nation_{};
  Callback<Nationality> callback_;
  bool btnRegistered_ = false;
};

}  // namespace Kelvo
