#pragma once
#include "Kelvo/screens/items/GetItemInfo.h"
#include "Kelvo/ui/windows/PopUpBase.h"

namespace Kelvo {

// Announces one thing that the player has received.
class GetItemPopUp : public PopUpBase {
 public:
  float closeDelay = 5;
  Live<ItemIconWidget> icon;
  Live<Button> Btn_EquipNow;
  Live<Label> tmp_desc;
  FIELDS(closeDelay, icon, Btn_EquipNow, tmp_desc)
  void plain(Node& node);

  void Show(const Ref<IGetItemInfo>& item);
  void OnEquipNow();

  void onWake() override;
  void onFrame() override;  // the closing timer pauses while a dialog is playing

 private:
  Ref<IGetItemInfo> item_;
};

// Shows the latest pop-ups. Each new one moves the others one position further, and they fade out at the last position.
class GetItemPopupController : public Component {
 public:
  Live<GetItemPopUp> item;  // template of the pop-ups
  List<Live<Node>> savePos = empty;
  FIELDS(item, savePos)
  void plain(Node& node);

  void AddItem(const Ref<IGetItemInfo>& got, int stillWaiting);  // the pop-ups move faster if many are still waiting
  void onWake() override;

 private:
  struct GetItemPopupData {
    Live<GetItemPopUp> popup;
    int index = 0;  // index in savePos
    bool fades = false;
  };
  void UpMovePopup(float duration);
  void AlphaStart(const Live<GetItemPopUp>& popup);
  Routine fadeLater(Live<GetItemPopUp> popup);

  List<GetItemPopupData> shown_ = empty;
};

}  // namespace Kelvo
