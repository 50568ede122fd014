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
  Buyable buyableCount(const StoreData& data) const override;  // as often as the shop has it

 protected:
  void OnBuy() override;
};

// Shop that stands in a field for an hour, with few things that others don't have. For some crystals it brings others.
// The server counts what it sells to whom; limits of the store don't hold.
class EventShopWindow : public ShopWindow, public IReceiveFilter {
 public:
  using ShopItem = EventShop_GetStatus::Result::ShopItem;
  Live<Image> m_priceIcon;  // of other goods
  Live<Label> m_priceText;
  Live<Button> m_btnRefresh;
  FIELDS(base<ShopWindow>(this), m_priceIcon, m_priceText, m_btnRefresh)
  static void plain(Node& node);

  void Set(const Text& npcid) override;
  int GetBuyableCount(const Text& storeId) const;
  void SetBuyableCount(const Text& storeId, int count, bool invalidate);
  // Names the shop in a request that costs something. False while the last one waits for its answer.
  bool address(const auto& request) {
    request->shopType = shopType_;
    request->shopID = shopID_;
    return isNext(request);
  }

  // Tells about shops that come and go, whatever is open.
  struct GlobalNetReceiver : engine::Living, IReceiveFilter {
    static void init();  // at each sign-in
    void OnMsg(const Ref<NetMsgResult>& message) override;
  };

  bool Close() override;  // when the server knows it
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
  bool isNext(const Ref<NetMsgBase>& request);
  void UpdateTimeText();

  EventShopDefinition::ShopType shopType_{};
  Text shopID_;  // none while the player isn't inside
  bool leaving_ = false;
  OpenRequest asked_;
  int64_t endTime_ = 0, timeLeft_ = -1;  // in Unix seconds, and in seconds as they are shown
  List<Ref<ShopItem>> shopItems_ = empty;
};

}  // namespace Kelvo
