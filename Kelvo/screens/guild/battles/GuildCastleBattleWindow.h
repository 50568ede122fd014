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
  static void plain(Node& node);

  using Castle = Ref<const CastleBattleData>;
  Castle data;
  Callback<const Castle&> callback;
  void setInfo(const Castle& castle, bool isSelected);
  void OnClick();
  void onWake() override;
};

// A place in its next siege: the owner's, a bidder's, or a free one.
class GuildCastleParticipantItem : public WidgetBase {
 public:
  Live<GuildSimpleInfoWidget> guild;
  Live<Node> waiting, ownerMark, bidInfo, ownBg;
  Live<Label> tmp_bid;
  FIELDS(guild, waiting, ownerMark, bidInfo, ownBg, tmp_bid)
  static void plain(Node& node);

  void Set(const Ref<CastleBattleBidDetail>& bid, bool isMyGuild, bool bidding, bool isOwner);
};

// Sieges: guilds bid for them, and enter them. The server tells of the castles for as long as somebody sees this page.
// It knows the player's own guild alone, whichever the window shows.
class GuildCastleBattleWindow : public WidgetWindow {
 public:
  Live<SmartGrid> castleGrid, bidGrid;
  Live<GuildCastleParticipantItem> owner;  // or the first bidder, while nobody owns it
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
  static void plain(Node& node);

  using Castle = GuildCastleWidget::Castle;
  Ref<DataStore::Castle> castleState() const;  // none until the server tells
  void onCastleSelected(const Castle& castle);
  void OnBid();
  void OnEnter();
  void OnOwnerStore();

  void Show(bool show) override;
  bool Close() override;  // the bid first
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
