#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/screens/shops/ShopWindow.h"

namespace Kelvo {

class ConsentWidget;

// Lets the player divorce, or leave the family of his parents, for a price.
class FamilyLeaveWindow : public ShopWindow {
 public:
  ENUM(FamilyLeaveType, Divorce, FamilyLeave);

  Live<Button> btn_applyDivorce, btn_applyLeaveFamily, btn_cancel;
  Live<ConsentWidget> divorcePopupWidget, familyLeavePopupWidget;
  FIELDS(base<ShopWindow>(this), btn_applyDivorce, btn_applyLeaveFamily, btn_cancel, divorcePopupWidget,
         familyLeavePopupWidget)
  void plain(Node& node);

  void OpenWidget(FamilyLeaveType type);
  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 protected:
  bool FilterError(LobbyNpc& seller) override;
  void onOpened() override { greet(); }

 private:
  struct LeaveKind;
  static const LeaveKind leaveKinds[];  // indexed by FamilyLeaveType
  void hidePopups();
  void nameSpouse();
  void leave(const LeaveKind& kind);
  OpenRequest openRequest_;
};

}  // namespace Kelvo
