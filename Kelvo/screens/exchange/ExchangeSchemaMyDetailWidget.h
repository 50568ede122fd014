/*
 * Declares a detail view for an own listing that adds only the display and leaves cancelling,
 * reclaiming and withdrawing to its base class.
 */
#pragma once
#include "Kelvo/screens/exchange/ExchangeSchemaWidget.h"

namespace Kelvo {

class ItemGradeWidget;

// Details of one of the player's own listings. No screen uses it yet.
class ExchangeSchemaMyDetailWidget : public ExchangeOwnListing {
 public:
  Live<ItemIconWidget> icon;
  Live<Label> tmp_name, tmp_price, tmp_remainTime;
  Live<ItemAvailableClassesWidget> availableClasses;
  Live<ItemGradeWidget> grade;
  Live<Label> strengthen;
  Live<Button> Btn_Cancel, Btn_ReclaimCanceled, Btn_Withdraw;
  FIELDS(icon, tmp_name, tmp_price, tmp_remainTime, availableClasses, grade, strengthen, Btn_Cancel,
         Btn_ReclaimCanceled, Btn_Withdraw)

  void Set(const Ref<ExchangeSchema>& listing);
  void DoInvalidate() override;
  void onWake() override;

 protected:
  // OnCancel checks this: with false the cancel request goes out at once, without a question to
  // the player.
  bool asksBeforeCancel() const override { return false; }
};

}  // namespace Kelvo
