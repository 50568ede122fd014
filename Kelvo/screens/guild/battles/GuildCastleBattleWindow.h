#pragma once
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/screens/guild/battles/GuildBattleRules.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct CastleBattleData;
}

namespace Kelvo {

class GuildCastleBidWindow;
class GuildSimpleInfoWidget;
class SmartGrid;

// A castle in the list.
class GuildCastleWidget : public WidgetBase {
 public:
  Live<Node> selected, lockIcon;
  Live<Label> tmp_name, tmp_owner;
  Live<Image> img;
  FIELDS(selected, lockIcon, tmp_name, tmp_owner, img)
  void plain(Node& node);

  using Castle = Ref<const CastleBattleData>;
  Castle data;
  Callback<const Castle&> callback;
  void setInfo(const Castle& castle, bool isSelected);
  void OnClick();
  void onWake() override;
};

// A slot in the castle's next siege: the owner, a bidder, or free.
class GuildCastleParticipantItem : public WidgetBase {
 public:
  Live<GuildSimpleInfoWidget> guild;
  Live<Node> waiting, ownerMark, bidInfo, ownBg;
  Live<Label> tmp_bid;
  FIELDS(guild, waiting, ownerMark, bidInfo, ownBg, tmp_bid)
  void plain(Node& node);

  void Set(const Ref<CastleBattleBidDetail>& bid, bool isMyGuild, bool bidding, bool isOwner);
};

// Page for bidding for sieges and entering them. The client subscribes to castle updates only while the page is
// visible. It always refers to the player's own guild, whichever guild the window shows.
class GuildCastleBattleWindow : public WidgetWindow {
 public:
  Live<SmartGrid> castleGrid, bidGrid;
  Live<GuildCastleParticipantItem> owner;  // the castle's owner, or the first bidder if there is none
  Live<GuildSimpleInfoWidget> ownerInfo;
  Live<Label> tmp_phase, tmp_remainTime, tmp_battleCount, tmp_bidCount, tmp_bidRank, tmp_victory, tmp_castleName;
  Live<Image> castleImg;
  Live<Node> biddingPanel, noBiddingPanel, victoryPanel, ownerStorePanel;
  Live<Node> actionImg, battleImg, victoryImg, ownerEmpty;
  Live<Button> Btn_Bid, Btn_Enter, Btn_OwnerStore;
  Live<GuildCastleBidWindow> bidWindow;
  FIELDS(base<WidgetWindow>(this), castleGrid, bidGrid, owner, ownerInfo, tmp_phase, tmp_remainTime, tmp_battleCount,
         tmp_bidCount, tmp_bidRank, tmp_victory, tmp_castleName, castleImg, biddingPanel, noBiddingPanel, victoryPanel,
         ownerStorePanel, actionImg, battleImg, victoryImg, ownerEmpty, Btn_Bid, Btn_Enter, Btn_OwnerStore, bidWindow)
  void plain(Node& node);

  using Castle = GuildCastleWidget::Castle;
  Ref<DataStore::Castle> castleState() const;  // null until the server has sent it
  void onCastleSelected(const Castle& castle);
  void OnBid();
  void OnEnter();
  void OnOwnerStore();

  void Show(bool show) override;
  bool Close() override;  // closes an open bid window first
  void DoInvalidate() override;
  void onWake() override;
  void onEnable() override { subscribeCastleState(true); }
  void onDisable() override { subscribeCastleState(false); }

 private:
  void subscribeCastleState(bool subscribe);
  void OnCastleState();
  GuildBattleRules::CastleView view() const;
  void drawPanels(const GuildBattleRules::CastleView& view);
  void drawUnknown();
  Routine redrawLater();

  Castle selected_;
  Subscription listening_;
  bool wasDrawn_ = false;
};

namespace CastleDescTool {
Text buildPhase(CastleInfo::Phase phase);
}

}  // namespace Kelvo
