#pragma once
#include "Kelvo/net/IReceiveFilter.h"
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/screens/shops/ShopWindow.h"
#include "KelvoBattleLib/messages/stores/EventShopMessages.h"

namespace Kelvo {

class EventShopWindow;

class EventShopDetailWindow : public ShopDetailWindow {
 public:
  FIELDS(base<ShopDetailWindow>(this))
  static void plain(Node& node) { ShopDetailWindow::plain(node); }
  Buyable buyableCount(const StoreData& data) const override;  // also limited by the stock of the shop

 protected:
  void OnBuy() override;
};

// A shop that is in a field for an hour, with a few rare items. Players can replace these for some crystals. The server
// counts the purchases of each player; the limits of the store don't apply.
class EventShopWindow : public ShopWindow, public IReceiveFilter {
 public:
  using ShopItem = EventShop_GetStatus::Result::ShopItem;
  Live<Image> m_priceIcon;  // for replacing the goods
  Live<Label> m_priceText;
  Live<Button> m_btnRefresh;
  FIELDS(base<ShopWindow>(this), m_priceIcon, m_priceText, m_btnRefresh)
  void plain(Node& node);

  void Set(const Text& npcid) override;
  int GetBuyableCount(const Text& storeId) const;
  void SetBuyableCount(const Text& storeId, int count, bool invalidate);
  // Sets the shop in a request that costs something. Returns false while the previous one is unanswered.
  bool prepareRequest(const auto& request) {
    request->shopType = shopType_;
    request->shopID = shopID_;
    return beginRequest(request);
  }

  // Notifies the player when shops appear and disappear, even if no window is open.
  struct GlobalNetReceiver : engine::Living, IReceiveFilter {
    static void init();  // called at each sign-in
    void OnMsg(const Ref<NetMsgResult>& message) override;
  };

  bool Close() override;  // closes after the server has confirmed that the player leaves
  void OnMsg(const Ref<NetMsgResult>& message) override;
  void DoInvalidate() override;
  void onWake() override;
  void onFrame() override;

 protected:
  bool FilterError(LobbyNpc& seller) override { return !sells(seller, NpcType::EventShop); }
  void onOpened() override { greet(); }

 private:
  void onEntered(EventShop_Enter::ResultEx& reply);
  void OnRefresh();
  void take(const EventShop_GetStatus::Result& result);
  void closeNow();
  bool beginRequest(const Ref<NetMsgBase>& request);
  void UpdateTimeText();

  EventShopDefinition::ShopType shopType_{};
  Text shopID_;  // empty while the player isn't in the shop
  bool leaving_ = false;
  OpenRequest openRequest_;
  int64_t endTime_ = 0, timeLeft_ = -1;  // Unix time in seconds, and the displayed seconds
  List<Ref<ShopItem>> shopItems_ = empty;
  int refreshCost_ = 0;  // in crystals
};

}  // namespace Kelvo
