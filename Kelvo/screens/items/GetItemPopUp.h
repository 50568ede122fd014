#pragma once
#include "Kelvo/screens/items/GetItemInfo.h"
#include "Kelvo/ui/windows/PopUpBase.h"

namespace Kelvo {

// Tells of one thing that the player has got.
class GetItemPopUp : public PopUpBase {
 public:
  float closeDelay = 5;
  Live<ItemIconWidget> icon;
  Live<Button> Btn_EquipNow;
  Live<Label> tmp_desc;
  FIELDS(closeDelay, icon, Btn_EquipNow, tmp_desc)
  static void plain(Node& node);

  void Show(const Ref<IGetItemInfo>& item);
  void OnEquipNow();

  void onWake() override;
  void onFrame() override;  // its time stands still while somebody speaks

 private:
  Ref<IGetItemInfo> item_;
};

// The last few of them. Each new one pushes the others a place further, and the last place is where they fade.
class GetItemPopupController : public Component {
 public:
  Live<GetItemPopUp> item;  // is copied for each
  List<Live<Node>> savePos = empty;
  FIELDS(item, savePos)
  static void plain(Node& node);

  void AddItem(const Ref<IGetItemInfo>& got, int stillWaiting);  // the more of them, the faster
  void onWake() override;

 private:
  struct GetItemPopupData {
    Live<GetItemPopUp> popup;
    int index = 0;  // of its place
    bool fades = false;
  };
  void UpMovePopup(float duration);
  void AlphaStart(const Live<GetItemPopUp>& popup);
  Routine fadeLater(Live<GetItemPopUp> popup);

  List<GetItemPopupData> shown_ = empty;
};

}  // namespace Kelvo
