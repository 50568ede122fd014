#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/messages/items/WarehouseMessages.h"

namespace KelvoBattleLib {
struct SimpleTeamInfo;
}

namespace Kelvo {

class ItemIconWidget;
class PriceWidget;
class SelectChrSlot;
class SmartGrid;

// Wraps an item of the storage and sends it to another character of the account.
class SendSealedItemWidget : public WidgetBase {
 public:
  Live<Button> Btn_Close, Btn_Send, Btn_Cancel;
  Live<SmartGrid> grid;
  int itemEmptyCount = 10;    // minimum number of cells
  Live<ItemIconWidget> icon;  // the item to send
  Live<Label> tmp_name;
  Live<PriceWidget> paper;  // the wrapping paper that it costs
  FIELDS(Btn_Close, Btn_Send, Btn_Cancel, grid, itemEmptyCount, icon, tmp_name, paper)
  void plain(Node& node);

  static bool canReceive(const SimpleTeamInfo& character);  // whether the character has a storage and isn't the sender
  void Set(uint64_t charId, uint64_t itemId);               // selects the receiver and the item
  void SendItem();

  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  void selectTeam(const Ref<SimpleTeamInfo>& character);
  void onSent(uint64_t itemId, WarehouseSendItem::eResultState result);
  void fillCell(int idx, SelectChrSlot& slot);

  struct {
    uint64_t charId = 0, itemId = 0;
  } selectedInfo_;
  OpenRequest openRequest_;
};

}  // namespace Kelvo
