#pragma once
#include "Kelvo/screens/items/GetItemInfo.h"
#include "Kelvo/ui/windows/PopUpBase.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace Kelvo {

// Tells of one thing that the player has got.
class GetItemPopUp : public PopUpBase {
 public:
  Live<Image> icon;
  Live<Label> tmp_name;
  FIELDS(icon, tmp_name)
  static void plain(Node& node);
  void Show(const GetItemInfo& item);
};

// The last few of them, the newest at the bottom.
class GetItemPopupController : public Component {
 public:
  Live<GetItemPopUp> item;  // is copied for each
  float height = 52, shownTime = 2.5f;
  FIELDS(item, height, shownTime)
  static void plain(Node& node);

  void AddItem(const Ref<GetItemInfo>& got, int stillWaiting);
  void onWake() override;

 private:
  List<Live<GetItemPopUp>> shown_ = empty;
};

}  // namespace Kelvo
