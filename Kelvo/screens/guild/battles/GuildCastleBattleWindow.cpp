/*
 * Lets a guild choose a castle, see who bids for it or owns it, place a bid and enter the siege.
 * Updates of the store and clicks on a castle both end in Invalidate(), and DoInvalidate() then
 * redraws everything from one CastleView, a snapshot of the store taken by view(). The grids are
 * given their sources in Show(), and they ask for a view of their own whenever they refresh. A
 * castle whose state hasn't arrived is drawn with dashes. The page can be built from a template or
 * by plain(), so parts may be absent and are tested before use.
 */
#include "Kelvo/screens/guild/battles/GuildCastleBattleWindow.h"

#include <algorithm>

#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/dungeons/DungeonStages.h"
#include "Kelvo/screens/guild/battles/GuildCastleBidWindow.h"
#include "Kelvo/screens/guild/GuildInfoWindow.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/screens/guild/GuildSimpleInfoWidget.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildCastleWidget, GuildCastleParticipantItem, GuildCastleBattleWindow)

using SceneHelper::setActive;
using Phase = CastleInfo::Phase;

// The phase's own name is the key, so every phase that can be shown needs an entry of that name in
// the castlephases texts.
Text CastleDescTool::buildPhase(Phase phase) { return LocalStringMgr::getString("castlephases", toText(phase)); }

// --- GuildCastleWidget

void GuildCastleWidget::plain(Node& node) {
  auto parts = DungeonStages::plainTwoLines(node);
  tmp_name = parts.name;
  tmp_owner = parts.right;
  img = parts.picture;
  selected = parts.selected;
  // A black plate at 40% opacity over the whole row marks a closed castle; setInfo() switches it
  // on and off.
  auto& shade = PlainParts::addPlate(node, "locked", {0, 0, 0, 0.4f}, look.round);
  lockIcon = shade.node();
  auto& chosen = *parts.selected->get<Image>();
  chosen.bare = look.button;
  chosen.round = look.round;
}

void GuildCastleWidget::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &GuildCastleWidget::OnClick);
}

// Fills a row that may have shown another castle before, so each part is set in both cases,
// including the selection and the lock.
void GuildCastleWidget::setInfo(const Castle& castle, bool isSelected) {
  data = castle;
  setActive(selected, isSelected);
  DungeonStages::showPicture(*castle, tmp_name, img);
  auto state = DataStore::instance ? DataStore::instance->getCastle(castle->id) : nullptr;
  // A dash stands for three cases alike: no store, a castle without a known state, and a castle
  // without an owner.
  if (tmp_owner) tmp_owner->setText(state && state->ownerGuild ? state->ownerGuild->name : Text("-"));
  // A locked castle stays in the list, grey and under the plate. Only those with a Disable lock
  // are left out, by the page's Show().
  bool isClosed = ContentsLockManager::isFieldLocked(castle->id, false);
  GUIHelper::setGrayScale(img, isClosed);
  setActive(lockIcon, isClosed);
}

void GuildCastleWidget::OnClick() {
  // Asks for the lock again instead of relying on what was drawn, since it may have changed in the
  // meantime. data is null until setInfo() has run.
  if (!data || ContentsLockManager::isFieldLocked(data->id)) return;
  if (callback) callback(data);
}

// --- GuildCastleParticipantItem

void GuildCastleParticipantItem::plain(Node& node) {
  using namespace PlainParts;
  // Width of the strip at the right edge. The guild's info ends where it begins, and the bid and
  // the owner's crown both lie in it, so Set() must show only one of the two.
  constexpr float bid = 116;
  setFixedLayout(node, {look.column, look.line}, look.row);
  ownBg = addFrame(node, "own", look.row);
  guild = addPlain<GuildSimpleInfoWidget>(node, "guild");
  stretch(guild->node(), {0, 0}, {1, 1}, {4, 3}, {bid, 3});
  auto& free = addText(node, "free", {}, {}, look.small);
  free.rect().fill();
  free.colour = look.faint;
  localize(free, "GuildWindow", "freeplace");
  waiting = free.node();
  bidInfo = addPart(node, "bid", {}, {});
  stretch(*bidInfo, {1, 0}, {1, 1}, {-bid, 0}, {look.gap, 0});
  tmp_bid = addText(*bidInfo, "stones", look.small);
  addCaption(*tmp_bid, "GuildWindow", "stones");
  auto& crown = addText(node, "owner", {}, {}, look.normal);
  stretch(crown.node(), {1, 0}, {1, 1}, {-bid, 0}, {look.gap, 0});
  crown.side = TextSide::Right;
  crown.setText("★");
  crown.colour = look.title;
  ownerMark = crown.node();
}

// A slot is taken only if the bid exists and names a guild. A taken slot shows the guild with
// either the crown or the bid, and any other slot shows the text for a free place.
void GuildCastleParticipantItem::Set(const Ref<CastleBattleBidDetail>& bid, bool isMyGuild, bool bidding,
                                     bool isOwner) {
  bool isTaken = bid && bid->guildInfo;
  setActive(waiting, !isTaken);
  if (guild && isTaken) guild->Set(bid->guildInfo);
  setActive(guild, isTaken);
  setActive(ownerMark, isTaken && isOwner);
  setActive(bidInfo, isTaken && !isOwner);
  if (bid) GUIHelper::setInt(tmp_bid, bid->bid);
  setActive(ownBg, isTaken && isMyGuild);
  // Free places matter only while guilds can still bid. In the other phases an empty slot
  // disappears altogether.
  node().setActive(isTaken || bidding);
}

// --- GuildCastleBattleWindow

void GuildCastleBattleWindow::plain(Node& node) {
  using namespace PlainParts;
  node.name = "castles";
  constexpr float line = 26, row = look.line;
  castleGrid = addPlainGrid(node, "castles", {look.column, look.icon + look.gap});
  // Three lines of text take 3 * 26 = 78. Below them come the top row and a list three rows high,
  // which need 4 * row + 12, so 4 are left at the bottom.
  auto& face = addPart(node, "siege", {}, {look.column, 3 * line + 4 * (row + 4)});
  face.add<FitContent>();
  float top = 0;
  // Places a label at the current top, which is captured by reference. Labels made before top
  // moves on share a line, and left and right are fractions of the width: the phase takes 0 to 0.6
  // and the time 0.6 to 1.
  auto text = [&](const char* name, float left, float right, TextSide side, const char* key = nullptr) -> Label& {
    auto& label = below(addText(face, name, look.small, side), top, line, {}, {left, right});
    if (key) localize(label, "GuildWindow", key);
    return label;
  };
  tmp_phase = text("phase", 0, 0.6f, TextSide::Left);
  tmp_phase->setSize(look.normal);
  tmp_phase->colour = look.title;
  tmp_remainTime = text("time", 0.6f, 1, TextSide::Right);
  for (auto& label : {tmp_phase, tmp_remainTime}) shrinkToFit(*label);
  top += line;
  // Depending on the phase, this line shows the bids, the number of guilds in the siege, or its winner.
  auto& bidding = addPane(face, "bidding");
  below(bidding, top, line);
  tmp_bidCount = addText(bidding, "bids", look.small, TextSide::Left);
  localize(*tmp_bidCount, "GuildWindow", "castle.bids");
  tmp_bidRank = addText(bidding, "rank", look.small, TextSide::Right);
  localize(*tmp_bidRank, "GuildWindow", "castle.rank");
  biddingPanel = bidding;
  tmp_battleCount = text("guilds", 0, 1, TextSide::Left, "castle.guilds");
  noBiddingPanel = tmp_battleCount->node();
  // Lies on the same line as the bids. drawUnknown() doesn't switch either of them, so without
  // this both would be visible until the first castle state arrives.
  noBiddingPanel->setActive(false);
  tmp_victory = text("victory", 0, 1, TextSide::Left, "castle.victory");
  victoryPanel = tmp_victory->node();
  top += line;
  ownerEmpty = text("free", 0, 1, TextSide::Left, "castle.free").node();
  top += line;
  owner = addPlain<GuildCastleParticipantItem>(face, "first");
  below(*owner, top, row, Vector2::one * look.gap);  // same margins as the rows below
  top += row;
  bidGrid = addPlain<SmartGrid>(face, "others");
  bidGrid->setEmptyText("GuildWindow", "castle.noothers");
  auto& places = bidGrid->scroll->node();
  below(places, top, 3 * (row + 4));
  // Makes the list's background transparent.
  places.get<Image>()->bare = {0, 0, 0, 0};
  bidGrid->node().get<GridLayout>()->setCell({look.column, row});
  bidGrid->node().get<GridLayout>()->setSpacing({0, 4});
  Btn_Bid = addPlain<Button>(node, "Btn_Bid");
  Btn_Enter = addPlain<Button>(node, "Btn_ToTheSiege");
  Btn_OwnerStore = addPlain<Button>(node, "Btn_CastleShop");
  bidWindow = addScreen<GuildCastleBidWindow>(node, "offer");
  bidWindow->node().setActive(false);
  // Nothing is assigned to these fields here, which is why drawPanels() tests ownerInfo before it
  // calls a method on it.
  skipPlainFields(
      node, {"ownerInfo", "tmp_castleName", "castleImg", "ownerStorePanel", "actionImg", "battleImg", "victoryImg"});
}

void GuildCastleBattleWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_Bid, *this, &GuildCastleBattleWindow::OnBid, "castle_bidding");
  GUIHelper::AddButtonHandler(Btn_Enter, *this, &GuildCastleBattleWindow::OnEnter, "castle_join");
  GUIHelper::AddButtonHandler(Btn_OwnerStore, *this, &GuildCastleBattleWindow::OnOwnerStore);
  if (bidWindow) GuildWindow::GuildWidget::coverWindow(*bidWindow);
}

// False means that the page has stayed open. A later call, with the bid window inactive, goes on
// to close the page itself.
bool GuildCastleBattleWindow::Close() {
  if (!bidWindow || !bidWindow->isActive()) return WidgetWindow::Close();
  bidWindow->Close();
  return false;
}

Ref<DataStore::Castle> GuildCastleBattleWindow::castleState() const {
  // Also null before a castle has been selected. A result that isn't null therefore proves that
  // both selected_ and the store exist, and callers rely on this.
  return selected_ && DataStore::instance ? DataStore::instance->getCastle(selected_->id) : nullptr;
}

// Gathers what the rules for the buttons and the drawing need, so that one redraw works with one
// set of values. Without a store the castle is null, and the page is drawn as unknown.
GuildBattleRules::CastleView GuildCastleBattleWindow::view() const {
  GuildBattleRules::CastleView view{.castle = castleState(), .guildId = DataStore::myGuildId()};
  auto store = DataStore::instance;
  if (!store) return view;
  auto own = store->getMyGuild();
  view.phase = store->castleBattlePhase;
  // Without a guild there are no stones to bid.
  view.stones = own ? own->info->skylight : 0;
  // This and the next value cover all castles, not just the selected one, because a guild's hold
  // on or bid for one castle affects what it may do at another.
  view.ownsAny = store->isOwnerOfCastle(view.guildId);
  view.bidsForAny = store->isBidderOfCastle(view.guildId);
  view.mayBid = GuildJoinStateSchema::hasJoinedGuild(Session::guildJoinState(), GuildSchema::MemberType::SubMaster);
  return view;
}

void GuildCastleBattleWindow::Show(bool show) {
  // Done for hiding as well as for showing, so the page doesn't come back with an old offer on
  // top.
  if (bidWindow) bidWindow->Show(false);
  if (show) {
    // A list of its own, since the removal below must not touch the table that other code reads.
    List<Castle> castles = Data::table<FieldTable>()->CastleBattleDatas;
    // Sets a castle only if there is none yet, so the player's choice is still there when the page
    // is shown again.
    if (!selected_ && !castles.isEmpty()) selected_ = castles.first();
    if (auto locks = ContentsLockManager::Instance)
      castles.removeIf(
          [&](auto& castle) { return locks->GetLock_Field(castle->id) == ContentsLockManager::LockType::Disable; });
    if (castleGrid)
      castleGrid->show<GuildCastleWidget>(*this, castles, [](GuildCastleBattleWindow& self, auto& castle, auto& row) {
        row.setInfo(castle, castle == self.selected_);
        row.callback = whileAlive(self, &GuildCastleBattleWindow::onCastleSelected);
      });
    if (bidGrid)
      bidGrid->show<GuildCastleParticipantItem>(
          *this,
          [](GuildCastleBattleWindow& self) {
            auto view = self.view();
            if (view.phase == Phase::Bid) return CastleInfo::MaxBidCount;
            // The first entry belongs to the row above the list. Three bids give 2 rows here; an
            // empty list would give -1 and is raised to 0.
            return view.castle ? std::max(0, view.castle->bidList.size() - 1) : 0;
          },
          [](GuildCastleBattleWindow& self, int idx, GuildCastleParticipantItem& item) {
            auto view = self.view();
            // Row 0 shows entry 1, and so on. While bidding there can be more rows than entries;
            // bid is then null, and the row is drawn as free.
            auto bid = view.castle ? view.castle->bidList.get(idx + 1) : nullptr;
            item.Set(bid, bid && bid == view.ownBid(), view.phase == Phase::Bid, false);
          });
  }
  WidgetWindow::Show(show);
}

void GuildCastleBattleWindow::subscribeCastleState(bool subscribe) {
  // Ends the old subscription first, so repeated calls can't leave two listeners. The new one
  // starts before the request goes out, so the first update isn't missed.
  listening_.end();
  if (subscribe && DataStore::instance)
    listening_ = DataStore::instance->CastleStateChanged.listen(
        *this, [](GuildCastleBattleWindow& self, Phase, Phase, auto&) { self.OnCastleState(); });
  auto request = make<CastleState_Subscribe>();
  request->subscribe = subscribe;
  NetMsgExtension::Request(request);
}

// Also redraws after a change of another castle, since a bid there prevents bidding here.
void GuildCastleBattleWindow::OnCastleState() {
  if (isActive() && selected_) Invalidate();
}

void GuildCastleBattleWindow::onCastleSelected(const Castle& castle) {
  // The redraw that follows moves the mark in the castle list and fills the other rows with the
  // new castle's bids.
  selected_ = castle;
  Invalidate();
}

// --- content

void GuildCastleBattleWindow::DoInvalidate() {
  // Comes before the check for an unknown castle. Otherwise the bids of the castle selected before
  // would stay on the page.
  for (auto& grid : {castleGrid, bidGrid})
    if (grid) grid->Refresh(true);
  auto now = view();
  GuildBattleRules::applyConditions(Btn_Bid, now.toBid());
  GuildBattleRules::applyConditions(Btn_Enter, now.toEnter(WorldProxy::isInField()));
  if (!now.castle) return drawUnknown();
  bool isBidding = now.phase == Phase::Bid;
  // The two buttons take turns: bidding in the Bid phase, entering in the others. The conditions
  // applied above decide whether the visible one can be used.
  setActive(Btn_Bid, isBidding);
  setActive(Btn_Enter, !isBidding);
  GUIHelper::SetInteractable(Btn_OwnerStore, now.isOwner(), Toast::Key("store.show_fail"));
  drawPanels(now);
  if (tmp_phase) tmp_phase->setText(CastleDescTool::buildPhase(now.phase));
  // The store needs no test here, because now.castle could only come from it.
  UITimeUpdater::SetRemainTime(tmp_remainTime, DataStore::instance->castleBattlePhaseEndSec);
  GUIHelper::setFormat(tmp_battleCount, {now.castle->bidList.size()});
  GUIHelper::setFormat(tmp_bidCount, {now.bidders()});
  // A rank of 0 means that the guild has none, and a dash is shown for it.
  GUIHelper::setFormat(tmp_bidRank, {now.rank() ? FormatValue(now.rank()) : FormatValue("-")});

  auto first = now.castle->bidList.get(0);
  bool isMine = first && first == now.ownBid();
  // An owner takes the place of the first bidder in the top row. The row accepts only a bid, so
  // one is made just to carry the guild; its amount stays hidden because Set() shows the crown
  // instead.
  if (auto& holder = now.castle->ownerGuild) {
    first = make<CastleBattleBidDetail>();
    first->guildInfo = holder;
  }
  if (owner) owner->Set(first, isMine, isBidding, bool(now.castle->ownerGuild));
  WidgetWindow::DoInvalidate();
  // exchange() returns the old value, so the late redraw is started by the first complete drawing
  // only. Without the flag, that redraw would start another one, and so on every second. The
  // unknown state returns earlier and doesn't use it up.
  if (!std::exchange(wasDrawn_, true)) start(redrawLater());
}

// Hides whatever depends on an owner or a winner. Each part comes back with the next known state:
// owner through its Set(), the others through drawPanels().
void GuildCastleBattleWindow::drawUnknown() {
  GUIHelper::SetInteractable(Btn_OwnerStore, false);
  UITimeUpdater::Clear(tmp_remainTime);
  setActive(owner, false);
  setActive(ownerInfo, false);
  setActive(ownerEmpty, false);
  setActive(victoryPanel, false);
  if (tmp_phase) tmp_phase->setText("-");
  for (auto& label : {tmp_battleCount, tmp_bidCount, tmp_bidRank}) GUIHelper::setFormat(label, {"-"});
}

// Shows just one of three panels: the siege in Prepase and Battle, the victory in a Result with an
// owner, and the bids in any other case. A Result without an owner thus falls back to the bids.
// Needs a view whose castle isn't null.
void GuildCastleBattleWindow::drawPanels(const GuildBattleRules::CastleView& view) {
  auto& holder = view.castle->ownerGuild;
  bool isBattle = view.phase == Phase::Prepase || view.phase == Phase::Battle;
  bool isWon = view.phase == Phase::Result && holder;
  setActive(biddingPanel, !isBattle && !isWon);
  setActive(noBiddingPanel, isBattle);
  setActive(victoryPanel, isWon);
  setActive(ownerStorePanel, isWon && view.isOwner());
  setActive(actionImg, view.phase == Phase::Bid);
  setActive(battleImg, isBattle);
  setActive(victoryImg, view.phase == Phase::Result);
  setActive(ownerEmpty, !holder);
  setActive(ownerInfo, isWon);
  // From here on holder is known to exist.
  if (!isWon) return;
  if (ownerInfo) ownerInfo->Set(holder);
  GUIHelper::setFormat(tmp_victory, {holder->name});
  DungeonStages::showPicture(*selected_, tmp_castleName, castleImg);
}

// Redraws once after a second, for parts of a template whose layout is late.
Routine GuildCastleBattleWindow::redrawLater() {
  co_await seconds(1);
  Invalidate();
}

// --- buttons

void GuildCastleBattleWindow::OnBid() {
  auto now = view();
  if (!now.castle || ContentsLockManager::isBattleLocked(ContentType::Battle_Castle) || !bidWindow) return;
  // Set() reads the castle without a test, so the check above must stay, and it comes before
  // Show() so that the window opens with this castle's limits.
  bidWindow->Set(now);
  bidWindow->Show(true);
}

// The server's error text is already shown as a toast. A general toast follows, unless the player has just left the
// siege and must wait before entering again.
void GuildCastleBattleWindow::OnEnter() {
  if (!castleState() || ContentsLockManager::isBattleLocked(ContentType::Battle_Castle)) return;
  auto request = make<CastleBattle_Enter>();
  // selected_ can't be null here, since castleState() has returned a castle.
  request->castleId = selected_->id;
  NetMsgExtension::Request(
      request, *this, [](GuildCastleBattleWindow&, CastleBattle_Enter::Result&) {},
      [](GuildCastleBattleWindow&, const ReqError& error) {
        // serverError may be null, for instance if the request failed without an answer. That
        // doesn't count as having to wait, so the toast is shown.
        bool mustWait = error.serverError && error.serverError->msg == "cooltime_for_castlebattle";
        if (!mustWait) Toast::ShowMsg(Toast::Key("guilcastlebattle.fail"));
      });
}

void GuildCastleBattleWindow::OnOwnerStore() {
  // Null if the page isn't inside a guild info window; the button then does nothing.
  auto window = getParent<GuildInfoWindow>();
  if (castleState() && window && window->Tab_CastleStore) window->selectTab(window->Tab_CastleStore);
}

}  // namespace Kelvo
