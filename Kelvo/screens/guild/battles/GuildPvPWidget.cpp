/*
 * Draws the guild war page: the season's phase and ranking, the own guild's results, and the
 * reward for its rank. Refresh asks for the ranking, keeps the reply in result_ and copies season,
 * phase and phase end to DataStore. DoInvalidate then draws from both, taking results from result_
 * and the phase from the store, and stays blank while either is missing. A phase change reported
 * by the store redraws the page at once, and OnStart passes result_ on to GuildPvPWindow.
 */
#include "Kelvo/screens/guild/battles/GuildPvPWidget.h"

#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/arena/RankingWidget.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/screens/guild/battles/GuildBattleRules.h"
#include "Kelvo/screens/guild/battles/GuildPvPWindow.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/screens/guild/GuildSimpleInfoWidget.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ShowDownTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildPvPRankingItem, GuildPvPWidget)

using SceneHelper::setActive;
using Phase = GuildPvPSeasonPhase;

// --- GuildPvPRankingItem

void GuildPvPRankingItem::plain(Node& node) {
  using namespace PlainParts;
  constexpr float points = 88;
  setFixedLayout(node, {look.column, look.icon});
  bg = addPlate(node, "bg", look.row, look.round);
  ranking = addPlain<RankingWidget>(node, "place");
  pin(ranking->node(), {0, 0.5f}, {});
  guild = addPlain<GuildSimpleInfoWidget>(node, "guild");
  stretch(guild->node(), {0, 0}, {1, 1}, {look.icon, 0}, {points, 0});
  tmp_point = addText(node, "points", {}, {}, look.small);
  addCaption(*tmp_point, "captions", "Point count");
  stretch(tmp_point->node(), {1, 0}, {1, 1}, {-points, 0}, {look.gap, 0});
}

void GuildPvPRankingItem::setInfo(const Ref<GuildPvPRankingInfo>& info) {
  constexpr Colour own{1, 1, 0.8f, 1}, other{1, 1, 1, 1};
  // Both colours are written, so a row that showed the own guild before does not keep its tint.
  // guildInfo must not be null here; DoInvalidate removes entries without one before the grid gets
  // them.
  if (bg) bg->colour = info->guildInfo->id == DataStore::myGuildId() ? own : other;
  if (ranking) ranking->Set(info->ranking);
  GUIHelper::setInt(tmp_point, info->point);
  if (guild) guild->Set(info->guildInfo);
}

// --- GuildPvPWidget

void GuildPvPWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float line = 28, rewards = 72;
  node.name = "season";
  rankingGrid = addPlainGrid(node, "ranking", {look.column, look.icon});
  rankingGrid->setEmptyText("GuildWindow", "season.noguilds");
  auto& face = addPart(node, "standing", {}, {look.column, 5 * line + rewards + look.gap});
  face.add<FitContent>();
  standing = face;
  float top = 0;
  // Places a label at the current top, which is captured by reference, and leaves moving top to
  // the caller, so labels made without a step in between share a line. Only a label that ends at 1
  // and does not start at 0 is right-aligned: the time (0.7 to 1) is, the points (0.24 to 0.95)
  // are not.
  auto text = [&](const char* name, float left, float right, const char* key = nullptr) -> Label& {
    auto side = right == 1 && left > 0 ? TextSide::Right : TextSide::Left;
    auto& label = below(addText(face, name, look.small, side), top, line, {}, {left, right});
    if (key) localize(label, "GuildWindow", key);
    return label;
  };
  // The three phase captions lie on top of each other on the first line; DoInvalidate shows the
  // one that matches the phase.
  for (auto [panel, key] : {std::pair(&inBattlePanel, "season.battle"),
                            {&closingPanel, "season.closing"},
                            {&offSeasonPanel, "season.off"}}) {
    auto& label = text(key, 0, 0.7f, key);
    label.setSize(look.normal);
    label.colour = look.title;
    *panel = label.node();
  }
  tmp_period = text("time", 0.7f, 1);
  top += line + look.gap;
  // Two lines high, so the rank stands beside both the points and the battles. With top at 28 plus
  // the gap, it covers the next 56 units, and those two labels take 28 each.
  myRank = below(addPlain<RankingWidget>(face, "rank"), top, 2 * line, {}, {0, 0.2f});
  localize(*myRank->tmp_txt, "arena", "yourplace");
  myRank->tmp_txt->setSize(look.normal);
  shrinkToFit(*myRank->tmp_txt);
  tmp_point = text("points", 0.24f, 0.95f, "season.points");
  top += line;
  tmp_winDrawLose = text("battles", 0.24f, 0.95f, "season.battles");
  shrinkToFit(*tmp_winDrawLose);
  top += line;
  text("reward", 0, 0.9f, "season.reward").colour = look.faint;
  top += line;
  auto& grid = addPart(face, "rewards", {}, {});
  below(grid, top, rewards);
  rewardGrid = grid.add<GridLayout>();
  rewardGrid->setCell({look.icon, look.icon});
  rewardGrid->setSpacing({look.gap, look.gap});
  // top has not moved since the reward grid was placed, so this text lies in the grid's place.
  // drawReward shows one or the other.
  noReward = text("noreward", 0, 0.9f, "season.noreward").node();
  Btn_Receive = addPlain<Button>(node, "Btn_TakeTheReward");
  Btn_Start = addPlain<Button>(node, "Btn_Fight");
}

void GuildPvPWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Receive, *this, &GuildPvPWidget::OnReceive);
  GUIHelper::AddButtonHandler(Btn_Start, *this, &GuildPvPWidget::OnStart);
}

// Listens only while the page is enabled; onDisable ends the subscription.
void GuildPvPWidget::onEnable() {
  if (auto store = DataStore::instance)
    listening_ = store->GuildPvPStateChanged.listen(*this, &GuildPvPWidget::OnStateChanged);
}

void GuildPvPWidget::Show(bool show) {
  if (show) Refresh();
  WidgetWindow::Show(show);
}

void GuildPvPWidget::storeSeason(const GetGuildPvPRanking::Result& reply) {
  auto store = DataStore::instance;
  if (!store) return;
  store->guildPvPSeason = reply.season;
  store->guildPvPPhase = reply.phase;
  store->guildPvPPhaseEndSec = reply.phaseEndSec;
}

void GuildPvPWidget::Refresh() {
  NetMsgExtension::RequestWithLock(make<GetGuildPvPRanking>(), *this,
                                   [](GuildPvPWidget& self, GetGuildPvPRanking::Result& reply) {
                                     self.result_ = Result(&reply);
                                     // Must run before the redraw, as DoInvalidate reads the phase
                                     // and its end from the store, not from the reply.
                                     storeSeason(reply);
                                     self.Invalidate();
                                   });
}

// A new season resets the guild's results at once, before the new ranking arrives.
void GuildPvPWidget::OnStateChanged(Phase phase) {
  if (phase == Phase::InBattle) {
    if (result_) {
      // Changes a copy, because the object behind result_ may be shared: OnStart hands the same
      // Ref to GuildPvPWindow, whose numbers would change too.
      result_ = make<GetGuildPvPRanking::Result>(*result_);
      result_->myGuildPoint = result_->myGuildPvPWin = result_->myGuildPvPLose = result_->myGuildPvPDraw = 0;
      result_->myGuildRank = 0;
    }
    Refresh();
  }
  // Runs for every phase and does not wait for Refresh, so the new phase and the zeroed results
  // are visible while the request is under way.
  InvalidateNow();
}

void GuildPvPWidget::DoInvalidate() {
  auto store = DataStore::instance;
  setActive(standing, result_ && store);
  // drawReward relies on this check, as it dereferences result_ and the store without testing
  // them.
  if (!result_ || !store) return;
  auto phase = store->guildPvPPhase;
  setActive(inBattlePanel, phase == Phase::InBattle);
  setActive(closingPanel, phase == Phase::Closing);
  setActive(offSeasonPanel, phase == Phase::OffSeason);
  UITimeUpdater::SetRemainTime(tmp_period, store->guildPvPPhaseEndSec);
  if (rankingGrid) {
    auto rankings = result_->rankings;
    rankings.removeIf([](auto& entry) { return !entry->guildInfo; });
    rankingGrid->show<GuildPvPRankingItem>(rankings,
                                           [](auto& entry, GuildPvPRankingItem& item) { item.setInfo(entry); });
  }
  if (myRank) myRank->Set(result_->myGuildRank);
  GUIHelper::setFormat(tmp_point, {GUIHelper::buildInt(result_->myGuildPoint, true)});
  GUIHelper::setFormat(tmp_winDrawLose, {result_->myGuildPvPWin, result_->myGuildPvPDraw, result_->myGuildPvPLose});
  drawReward();
  GuildBattleRules::applyConditions(Btn_Start, GuildBattleRules::toFight(phase, WorldProxy::isInField()));
}

void GuildPvPWidget::drawReward() {
  auto reward = Data::table<GuildPvPRankRewardTable>()->getRankReward(result_->myGuildRank);
  setActive(noReward, !reward);
  setActive(rewardGrid, bool(reward));
  // exchange stores the new id and returns the old one, so the icons are rebuilt only when the
  // reward changes. Going from "a" to "b" rebuilds them once; the next redraw finds "b" and skips
  // it. With no reward the stored id stays, and if the same reward returns, the grid is merely
  // shown again.
  if (reward && rewardGrid && std::exchange(rewardId_, reward->rewardId) != reward->rewardId)
    RewardWidget::SetGrid(reward->rewardId, *rewardGrid, RewardWidget::RewardPointType::WithBg);
  auto team = Session::getTeamInfo();
  // Without team data the season last claimed counts as 0.
  GuildBattleRules::applyConditions(Btn_Receive,
                                    GuildBattleRules::toClaim(bool(reward), DataStore::instance->guildPvPSeason,
                                                              team ? team->team->guildPvPRewardReceivedSeason : 0));
}

// --- buttons

void GuildPvPWidget::OnStart() {
  // Held in a local because closing the guild window can take this page with it; nothing after
  // Close reads a member. The ranking is set before the battle window opens, so that window has
  // numbers to show before its own reply.
  auto result = result_;
  if (auto window = GuildWindow::instance) window->Close();
  if (ContentsLockManager::isBattleLocked(ContentType::Battle_GuildPvP)) return;
  GuildPvPWindow::Set(result);
  BattleMenu::Open<GuildPvPWindow>();
}

void GuildPvPWidget::OnReceive() {
  if (ContentsLockManager::isBattleLocked(ContentType::Battle_GuildPvP)) return;
  NetMsgExtension::RequestWithLock(make<ReceiveGuildPvPRankingReward>(), *this,
                                   [](GuildPvPWidget& self, ReceiveGuildPvPRankingReward::Result& reply) {
                                     // The claimed season and the reward go into the session even
                                     // if the page is gone by now; only the redraw at the end
                                     // needs the page.
                                     if (auto team = Session::getTeamInfo())
                                       team->team->guildPvPRewardReceivedSeason = reply.receivedSeason;
                                     // Item and point messages are turned off, since the pop-up
                                     // below presents the same reward.
                                     Session::applyReward(reply.reward, {.showGetItem = false, .showGetPoint = false});
                                     if (MainUI::instance && reply.reward)
                                       MainUI::instance->showRewardPopUp(reply.reward);
                                     // Lets drawReward check the claim button against the season
                                     // just stored.
                                     if (!self.isDestroyed()) self.InvalidateNow();
                                   });
}

}  // namespace Kelvo
