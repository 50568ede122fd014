/*
 * Runs the page where a guild picks a raid boss, opens it, joins the fight and looks at
 * participants and rewards. Show fills the list and picks a first raid; the base page then calls
 * requestSummons, whose reply goes into the guild's raidList and into myParticipants_ and triggers
 * a redraw. DoInvalidate joins the selected raid's table data with the guild's live raid in a
 * GuildSummon, lets the base page draw the common parts and adds health, rewards and rest time.
 * The button handlers look the live raid up again by field id instead of keeping it, since a new
 * reply can replace it.
 */
#include "Kelvo/screens/guild/battles/GuildRaidsWidget.h"

#include <algorithm>

#include "engine/ui/Slider.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/screens/dungeons/RewardPreviewPanel.h"
#include "Kelvo/screens/guild/battles/GuildRaidParticipants.h"
#include "Kelvo/screens/guild/battles/GuildRaidStoneWidget.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/screens/guild/members/GuildDonateWidget.h"
#include "Kelvo/screens/social/mail/MailWindow.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LevelText.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/guild/GuildDungeonMessages.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldRewardTable.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(GuildRaidItemWidget, GuildRaidsWidget)

using SceneHelper::setActive;
using State = GuildSummon::State;
static constexpr auto content = ContentType::Battle_GuildRaid;

// Joins the fixed data of a raid field with the guild's live raid on it. With a null info just the
// field's own data and the state are filled in, so a caller may use isActive or isClosed as proof
// that info exists.
static GuildSummon summonOf(const GuildRaidData& field, const Ref<GuildRaidSchema>& info) {
  GuildSummon summon{.fieldId = field.id,
                     .name = MonsterDescTool::BuildName(field.bossType()),
                     .info = Data::row<FieldInfoTable>(field.id),
                     .state = GuildRaidSchema::GetState(info)};
  if (!info) return summon;
  summon.isActive = info->isActive();
  summon.isClosed = info->isInCooltime();
  summon.playEnd = info->raidPlayEndTime();
  summon.curPlayers = info->curPlayers;
  return summon;
}

// --- GuildRaidItemWidget

void GuildRaidItemWidget::setInfo(const Raid& data, const Ref<GuildRaidSchema>& info, bool selected,
                                  Callback<const Raid&> callback) {
  auto summon = summonOf(*data, info);
  // Worked out before draw, because summon is moved into it.
  bool rests = summon.isClosed && !summon.isActive;
  draw(std::move(summon), selected, [callback, data] { callback(data); });
  // Has to follow draw, which clears this label.
  if (rests) UITimeUpdater::SetRemainTime(tmp_cooltime, info->timeLimit);
}

// --- GuildRaidsWidget

void GuildRaidsWidget::plain(Node& node) {
  using namespace PlainParts;
  node.name = "raids";
  // Comes first, as it creates the battle and rest panels that the lines below fill.
  plainPage(node, "Btn_CallTheBoss");
  auto& bar = addGauge(*battlePanel, "health", {}, {}, {0.7f, 0.25f, 0.2f, 1});
  // One line down, under the player count and the remaining time that plainPage puts on the
  // panel's first line.
  below(bar.node(), plainLine, plainLine);
  auto& back = bar.node().add<Image>();
  back.bare = look.field;
  back.hitTarget = false;
  hpGauge = bar;
  tmp_hp = addText(bar.node(), "text", {}, {}, look.small);
  tmp_hp->rect().fill({look.gap, 0});
  addCaption(*tmp_hp, "captions", "Hp");
  tmp_hp->node().findBelow("caption")->get<Label>()->colour = look.text;  // readable on the bar
  // Shares the panel's first line with the caption from plainPage, which is aligned to the left.
  tmp_resetTime = addText(*cooltimePanel, "reset", {}, {}, look.small);
  below(tmp_resetTime->node(), 0, plainLine);
  tmp_resetTime->side = TextSide::Right;
  Btn_Participants = addPlain<Button>(node, "Btn_WhoFought");
  Btn_ReceiveReward = addPlain<Button>(node, "Btn_RewardsByMail");
  Btn_ViewRewardReady = addPlain<Button>(node, "Btn_WhatItGives");
  Btn_Donate = addPlain<Button>(node, "Btn_Donate");
  donate = addScreen<GuildDonateWidget>(node, "donate");
  participantList = addScreen<GuildRaidParticipantList>(node, "fighters");
  rewardInfo = addPlain<RewardPreviewPanel>(node, "rewards");
  auto& rewards = rewardInfo->node();
  stretch(rewards, {0, 0}, {1, 1});  // covers the page
  // Raises the bottom of the panel's present children to leave room for the close button. The
  // button is added after this loop, so it isn't stretched with them.
  for (auto* list : rewards.children())
    stretch(*list, list->rect()->anchorMin(), list->rect()->anchorMax(), {0, look.line + look.gap});
  rewardInfo->objCloseReward = addPlain<Button>(rewards, "Btn_Back").node();
  // Anchored to the bottom edge: it starts one gap above it, is look.line high and takes the
  // middle 30% of the width.
  stretch(*rewardInfo->objCloseReward, {0.35f, 0}, {0.65f, 0}, {0, look.gap}, {0, -look.gap - look.line});
  // The panels start hidden. Close would otherwise find one active and close that instead of the
  // page.
  for (auto* panel : {&donate->node(), &participantList->node(), &rewardInfo->node()}) panel->setActive(false);
  skipPlainFields(node, {"tmp_resetTimeShort", "Btn_ParticipantsRest", "Btn_ViewRewardBattle", "Btn_ViewRewardRest"});
}

void GuildRaidsWidget::onWake() {
  // The base adds the handlers for opening and joining a raid.
  GuildSummonPage::onWake();
  GUIHelper::AddButtonHandler(Btn_Donate, *this, &GuildRaidsWidget::OnDonate);
  GUIHelper::AddButtonHandler(Btn_ReceiveReward, *this,
                              [](GuildRaidsWidget&) { WindowManager::open<MailWindow>(true); });
  // The plain look has no Btn_ParticipantsRest, so each button is checked before it gets its
  // handler.
  for (auto& button : {Btn_Participants, Btn_ParticipantsRest})
    if (button) GUIHelper::AddButtonHandler(button, *this, &GuildRaidsWidget::OnShowParticipants);
  for (auto& button : {Btn_ViewRewardReady, Btn_ViewRewardBattle, Btn_ViewRewardRest})
    if (button) GUIHelper::AddButtonHandler(button, *this, &GuildRaidsWidget::OnViewReward);
  // The element type is spelled out because the two panels have different types, from which a
  // braced list can't deduce one.
  for (Live<WidgetBase> panel : std::initializer_list<Live<WidgetBase>>{donate, participantList})
    if (panel) GuildWindow::GuildWidget::coverWindow(*panel);
}

const List<GuildRaidsWidget::Raid>& GuildRaidsWidget::raidDatas() {
  // The locks are applied when the list is first loaded; later calls return the stored list as it
  // is.
  if (!raidDatas_.isAbsent()) return raidDatas_;
  raidDatas_ = Data::table<FieldTable>()->guildRaids;
  if (auto locks = ContentsLockManager::Instance)
    raidDatas_.removeIf([&](auto& raid) { return locks->isLock_Field(raid->id); });
  return raidDatas_;
}

// Gives null without a data store, without a guild, or when the guild has no raid on this field.
Ref<GuildRaidSchema> GuildRaidsWidget::findRaidInfo(const Text& fieldId) const {
  auto own = DataStore::instance ? DataStore::instance->getMyGuild() : nullptr;
  return own ? own->raidList.getIf([&](auto& raid) { return raid->fieldId == fieldId; }) : nullptr;
}

Ref<GuildRaidParticipant> GuildRaidsWidget::ownResult() const {
  auto info = selected_ ? findRaidInfo(selected_->id) : nullptr;
  // Both ids have to match: the raid id keeps a result from another raid, even on the same field,
  // from counting for this one.
  return info ? myParticipants_.getIf(
                    [&](auto& one) { return one->teamId == Session::teamId() && one->raidId == info->Id; })
              : nullptr;
}

void GuildRaidsWidget::SetSelected(const Raid& raid) {
  selected_ = raid;
  // The redraw also refreshes the list through drawSummon, which moves the highlight to the new
  // row.
  Invalidate();
}

void GuildRaidsWidget::Show(bool show) {
  if (show) {
    if (grid) {
      grid->show<GuildRaidItemWidget>(*this, raidDatas(), [](GuildRaidsWidget& self, auto& raid, auto& item) {
        // The raid and the selection are looked up each time a row is filled, so a refresh shows
        // the current state without building the list anew.
        item.setInfo(raid, self.findRaidInfo(raid->id), raid == self.selected_,
                     whileAlive(self, &GuildRaidsWidget::SetSelected));
      });
      grid->setPos(0);
    }
    auto& all = Data::table<FieldTable>()->guildRaids;
    // Selects the first raid on the first Show, and again on the first one after Close. Hiding the
    // page leaves isShown_ set, so a raid the player picked is still selected when the page comes
    // back.
    if (!std::exchange(isShown_, true) && !all.isEmpty()) selected_ = all.first();
    // The flash belongs to the moment of summoning; onCreated turns it on.
    setActive(summonEffect, false);
    using enum IngamePushManager::PushType;
    // Opening the page removes the pending notices about guild raids.
    if (auto notices = IngamePushManager::Instance)
      for (auto seen : {Guild_RaidOpen, Guild_RaidSuccess, Guild_RaidFail}) notices->Remove(seen);
  } else {
    if (donate && donate->isActive()) donate->Show(false);
    // Goes through Close so that onClose runs and an open list gives the page its effects back.
    if (participantList) participantList->Close();
    if (rewardInfo) rewardInfo->Show(false);
  }
  GuildSummonPage::Show(show);
}

void GuildRaidsWidget::requestSummons() {
  NetMsgExtension::Request(make<GetGuildRaidList>(), *this,
                           [](GuildRaidsWidget& self, GetGuildRaidList::Result& reply) {
                             // The guild is looked up when the reply arrives, as the player may
                             // have left it since the request.
                             if (auto own = DataStore::instance ? DataStore::instance->getMyGuild() : nullptr)
                               own->raidList = reply.list;
                             // Stored together with raidList before the redraw, because ownResult
                             // matches the two by raid id.
                             self.myParticipants_ = reply.myParticipants;
                             self.Invalidate();
                           });
}

bool GuildRaidsWidget::Close() {
  isShown_ = false;
  // Closes at most one panel for each call and returns false, so the page itself stays open. With
  // the rewards open, the first Close hides them and the next one reaches the page.
  for (Live<WidgetBase> panel : std::initializer_list<Live<WidgetBase>>{donate, participantList, rewardInfo})
    if (panel && panel->isActive()) {
      panel->Close();
      return false;
    }
  return GuildSummonPage::Close();
}

// --- content

static Text titleOf(const GuildRaidData& raid) {
  auto name = MonsterDescTool::BuildName(raid.bossType());
  auto spawns = Data::table<SpawnInfoTable>()->getListOfField(raid.id);
  // A field without spawns has no level to show, so the name stands alone.
  if (spawns.isEmpty()) return name;
  // Uses the highest level among the spawns: with levels 30 and 45 the title shows 45.
  return format("{0}  {1}", levelText(spawns.maxBy([](auto& spawn) { return spawn->level; })->level), name);
}

void GuildRaidsWidget::DoInvalidate() {
  // drawSummon uses the guild without checking it, so this has to stop a redraw without one.
  if (!selected_ || !guild()) return;
  auto info = findRaidInfo(selected_->id);
  auto summon = summonOf(*selected_, info);
  bool rests = summon.isClosed && !summon.isActive;
  drawSummon(summon, GuildBattleRules::raidTexts, Data::table<GameParameters>()->guildParameters->maxGuildRaidMemebers,
             rests);
  bool fought = bool(ownResult());
  setActive(Btn_ReceiveReward, summon.isClosed && fought);
  for (auto& button : {Btn_Participants, Btn_ParticipantsRest}) setActive(button, summon.isClosed);
  // The plain template has a single button for all three states.
  bool isForAll = !Btn_ViewRewardBattle && !Btn_ViewRewardRest;
  // With the single button, isForAll keeps it visible in each state. Otherwise the three buttons
  // take turns by state.
  setActive(Btn_ViewRewardReady, isForAll || summon.state == State::Empty);
  setActive(Btn_ViewRewardBattle, summon.state == State::Activated);
  // Left out for a player who fought, who gets Btn_ReceiveReward once the raid is closed.
  setActive(Btn_ViewRewardRest, summon.state == State::InCooltime && !fought);
  // An open preview is filled again, as the selection may have changed beneath it.
  if (rewardInfo && rewardInfo->isActive()) viewReward();
  if (tmp_name) tmp_name->setText(titleOf(*selected_));
  if (tmp_desc) tmp_desc->setText(MonsterDescTool::BuildDesc(selected_->bossType()));
  setActive(tmp_duration, !summon.isClosed);
  // info isn't null here, because summonOf sets isActive from it.
  if (summon.isActive) {
    GUIHelper::setValue(hpGauge, info->remainHp);
    GUIHelper::setPercent2(tmp_hp, info->remainHp, 2);
  }
  setActive(tmp_resetTime, rests);
  setActive(tmp_resetTimeShort, rests);
  if (!rests) return;
  // Asks for another redraw when the rest ends, so the page changes even if the player does
  // nothing.
  InvalidateAt(info->timeLimit);
  UITimeUpdater::SetRemainTime(tmp_resetTime, info->timeLimit);
  UITimeUpdater::SetRemainTime(tmp_resetTimeShort, info->timeLimit, true);
}

// --- buttons

void GuildRaidsWidget::OnCreate() {
  if (!selected_) return;
  // Passes no live raid, so the summon describes one still to be opened, even if an earlier raid
  // on the field is known.
  create<CreateGuildRaid>(*this, content, summonOf(*selected_, nullptr),
                          [](GuildRaidsWidget&, const Ref<GuildRaidSchema>& raid) {
                            if (auto own = DataStore::instance ? DataStore::instance->getMyGuild() : nullptr)
                              own->addRaid(raid);
                          });
}

void GuildRaidsWidget::OnEnter() {
  auto info = selected_ ? findRaidInfo(selected_->id) : nullptr;
  if (!info || ContentsLockManager::isBattleLocked(content)) return;
  auto request = make<EnterGuildRaidBattle>();
  request->raidId = info->Id;
  NetMsgExtension::RequestWithLock(request);
}

void GuildRaidsWidget::showEffects(bool on) {
  auto info = selected_ ? findRaidInfo(selected_->id) : nullptr;
  // Turning the effects back on leaves this one off if the raid is no longer active.
  setActive(summonedEffect, on && info && info->isActive());
  setActive(stoneWidget, on);
  if (!grid) return;
  // A cell can be empty or hold something other than a raid row.
  for (auto& cell : grid->Objs())
    if (auto item = cell ? cell->get<GuildRaidItemWidget>() : nullptr) item->setEffectActive(on);
}

void GuildRaidsWidget::OnShowParticipants() {
  auto info = selected_ ? findRaidInfo(selected_->id) : nullptr;
  if (!info || !participantList) return;
  // Set before Ask, so it is in place by the time the list can be closed. The Live reference lets
  // the callback notice that the page is gone.
  participantList->onClose = [self = Live(*this), info] {
    Logger::log(format("participantList closed {0}", info->isActive()));
    if (self) self->showEffects(true);
  };
  // The effects go off when the reply has opened the list, not at the click. If no reply comes
  // they stay on, as no closing would follow to restore them.
  participantList->Ask(info->Id, [self = Live(*this)] {
    if (self) self->showEffects(false);
  });
}

void GuildRaidsWidget::OnReceiveReward() {
  auto info = selected_ ? findRaidInfo(selected_->id) : nullptr;
  // ownResult may be null; Receive then skips lowering the count.
  if (info && !ContentsLockManager::isBattleLocked(content))
    GuildRaidReward::Receive(info->Id, ownResult(), Callback<>(*this, &GuildRaidsWidget::Invalidate));
}

void GuildRaidsWidget::OnViewReward() {
  if (!selected_ || !rewardInfo) return;
  // The same button opens and closes the preview. It is filled after opening, and DoInvalidate
  // keeps it up to date from then on.
  rewardInfo->Show(!rewardInfo->isActive());
  if (rewardInfo->isActive()) viewReward();
}

// Needs a selected raid and the preview panel; both callers check for them.
void GuildRaidsWidget::viewReward() {
  List<Text> ids = empty;
  // Several rewards of a field can share an id, and each id is listed once, in order of first
  // appearance: a, b, a becomes a, b.
  for (auto& reward : Data::table<FieldRewardTable>()->GetFieldRewards(selected_->id))
    if (!ids.contains(reward->id)) ids.add(reward->id);
  rewardInfo->Set(MonsterDescTool::BuildName(selected_->bossType()), ids);
}

void GuildRaidsWidget::OnDonate() {
  if (donate) donate->Show(true);
}

}  // namespace Kelvo
