/*
 * Builds the guild's dungeon page and the rows of its list. Rows and detail view are both drawn
 * from a GuildSummon, which summonOf makes out of table data, the active record if there is one,
 * and the openings left today. The records are kept in expDungeons_, which a server reply replaces
 * as a whole and setInfo changes one at a time. DoInvalidate reads them together with selected_
 * and draws nothing until a dungeon is chosen and guild() yields one.
 */
#include "Kelvo/screens/guild/battles/GuildExpDungeonWidget.h"

#include <algorithm>

#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/screens/guild/battles/GuildRaidStoneWidget.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/messages/guild/GuildDungeonMessages.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(GuildExpDungeonItemWidget, GuildExpDungeonWidget)

using SceneHelper::setActive;
static constexpr auto content = ContentType::Battle_GuildExpDungeon;

// Play end and player count are read only from an active record, since info may be null. isActive
// and isClosed do not exclude each other: while the day's last opening is still running, remaining
// is 0 and both are true.
static GuildSummon summonOf(const GuildExpDungeonData& field, const Ref<GuildExpDungeonSchema>& info, int remaining) {
  GuildSummon summon{.fieldId = field.id,
                     .name = FieldDescTool::buildFieldName(field.id),
                     .info = Data::row<FieldInfoTable>(field.id),
                     .state = GuildSummon::State(GuildExpDungeonSchema::GetState(info, remaining)),
                     .isActive = info && info->isActive(),
                     .isClosed = remaining < 1};
  if (!summon.isActive) return summon;
  summon.playEnd = info->PlayEndTime();
  summon.curPlayers = info->curPlayers;
  return summon;
}

static Text remainText(int count) { return LocalStringMgr::getFormat("GuildWindow", "cooltime.remaincount", {count}); }

// --- GuildExpDungeonItemWidget

void GuildExpDungeonItemWidget::setInfo(const Dungeon& data, const Ref<GuildExpDungeonSchema>& info,
                                        int remainExpDungeonCount, bool selected, Callback<const Dungeon&> callback) {
  auto summon = summonOf(*data, info, remainExpDungeonCount);
  // Worked out before draw, because summon is moved into it and must not be read afterwards. The
  // lock is asked for only once the row has been drawn.
  bool isFree = !summon.isActive && !summon.isClosed;
  draw(std::move(summon), selected, [callback, data] { callback(data); });
  isFree &= !isLocked();
  setActive(summonable, isFree);
  if (isFree && tmp_cooltime) tmp_cooltime->setText(remainText(remainExpDungeonCount));
}

// --- GuildExpDungeonWidget

void GuildExpDungeonWidget::plain(Node& node) {
  using namespace PlainParts;
  node.name = "dungeons";
  // Has to come first: the lines below dereference tmp_duration and cooltimePanel, which this
  // method does not create itself.
  plainPage(node, "Btn_OpenTheDungeon");
  auto& face = *tmp_duration->node().parent();
  tmp_remainCount = addText(face, "today", {}, {}, look.small);
  below(*tmp_remainCount, GuildRaidStoneWidget::plainHeight + 42, plainLine, {}, {0.5f, 1});
  tmp_remainCount->side = TextSide::Right;
  tmp_resetTime = addText(*cooltimePanel, "reset", {}, {}, look.small);
  below(tmp_resetTime->node(), 0, plainLine);
  tmp_resetTime->side = TextSide::Right;
}

List<GuildExpDungeonWidget::Dungeon> GuildExpDungeonWidget::catalogue() {
  auto dungeons = Data::table<FieldTable>()->guildExpDungeons;
  // The sort below dereferences each dungeon's FieldInfoTable row, so dungeons without one have to
  // go first.
  dungeons.removeIf([](auto& dungeon) { return !Data::row<FieldInfoTable>(dungeon->id); });
  // Stable, so dungeons with the same level keep their table order: levels 5, 3, 5 become 3, then
  // the two fives as they stood.
  std::ranges::stable_sort(dungeons, {}, [](auto& one) { return Data::row<FieldInfoTable>(one->id)->reqGuildLevel; });
  return dungeons;
}

GuildExpDungeonWidget::Records GuildExpDungeonWidget::findExpDungeonInfo(const Text& fieldId) const {
  auto found = expDungeons_;
  found.removeIf([&](auto& one) { return one->fieldId != fieldId; });
  return found;
}
Ref<GuildExpDungeonSchema> GuildExpDungeonWidget::findActiveExpDungeonInfo(const Text& fieldId) const {
  return expDungeons_.getIf([&](auto& one) { return one->fieldId == fieldId && one->isActive(); });
}
int GuildExpDungeonWidget::remaining(const Text& fieldId) const {
  // Records of the dungeon count whether they are active or not. With a limit of 3 and two
  // records, one opening is left.
  return Data::table<GameParameters>()->guildParameters->maxExpDungeonPerDay - findExpDungeonInfo(fieldId).size();
}

// Replaces an earlier record of the same dungeon, which counts towards the daily limit again once the next list
// arrives.
void GuildExpDungeonWidget::setInfo(const Ref<GuildExpDungeonSchema>& info) {
  expDungeons_.replaceOrAdd(info, [&](auto& one) { return one->fieldId == info->fieldId; });
}

void GuildExpDungeonWidget::SetSelected(const Dungeon& dungeon) {
  selected_ = dungeon;
  Invalidate();
}

void GuildExpDungeonWidget::Show(bool show) {
  if (show) {
    auto dungeons = catalogue();
    if (grid) {
      grid->show<GuildExpDungeonItemWidget>(
          *this, dungeons, [](GuildExpDungeonWidget& self, auto& dungeon, auto& item) {
            item.setInfo(dungeon, self.findActiveExpDungeonInfo(dungeon->id), self.remaining(dungeon->id),
                         dungeon == self.selected_, whileAlive(self, &GuildExpDungeonWidget::SetSelected));
          });
      grid->setPos(0);
    }
    // exchange gives the old value, so the first dungeon is chosen only on the first Show after
    // creation or Close; a repeated Show(true) keeps the player's choice. The flag is set even
    // when the catalogue is empty.
    if (!std::exchange(isShown_, true) && !dungeons.isEmpty()) selected_ = dungeons.first();
    setActive(summonEffect, false);
    using enum IngamePushManager::PushType;
    if (auto notices = IngamePushManager::Instance)
      for (auto seen : {Guild_ExpDungeonOpen, Guild_ExpDungeonClose}) notices->Remove(seen);
  }
  GuildSummonPage::Show(show);
}

void GuildExpDungeonWidget::requestSummons() {
  NetMsgExtension::Request(make<GetGuildExpDungeonList>(), *this,
                           [](GuildExpDungeonWidget& self, GetGuildExpDungeonList::Result& reply) {
                             self.expDungeons_ = reply.list;
                             self.Invalidate();
                           });
}

bool GuildExpDungeonWidget::Close() {
  isShown_ = false;
  return GuildSummonPage::Close();
}

void GuildExpDungeonWidget::DoInvalidate() {
  if (!selected_ || !guild()) return;
  int left = remaining(selected_->id);
  auto summon = summonOf(*selected_, findActiveExpDungeonInfo(selected_->id), left);
  // The last argument is true only when no opening is left and the dungeon is not running. With a
  // limit of 2 and two records, the second still active, left is 0 but the argument stays false.
  drawSummon(summon, GuildBattleRules::dungeonTexts,
             Data::table<GameParameters>()->guildParameters->maxGuildExpDungeonMemebers, !summon.isActive && left == 0);
  if (tmp_name) tmp_name->setText(summon.name);
  if (tmp_desc) tmp_desc->setText(FieldDescTool::buildFieldDesc(selected_->id));
  if (tmp_remainCount) {
    if (auto text = tmp_remainCount->node().get<LabelLocalFormat>()) text->textSetByCode = true;
    tmp_remainCount->setText(remainText(left));
  }
  UITimeUpdater::SetRemainTime(tmp_resetTime, TimeUtil::getNextGameDayUsec());
}

// --- buttons

void GuildExpDungeonWidget::OnCreate() {
  // Describes the dungeon as not yet opened: without a record it is inactive, and 1 for remaining
  // keeps isClosed false.
  if (selected_)
    create<CreateGuildExpDungeon>(*this, content, summonOf(*selected_, nullptr, 1), &GuildExpDungeonWidget::setInfo);
}

void GuildExpDungeonWidget::OnEnter() {
  // Looked up at the press instead of taken from the last drawing. The request needs the Id of the
  // active record, not the dungeon's id from the tables, so without an active record there is
  // nothing to enter.
  auto info = selected_ ? findActiveExpDungeonInfo(selected_->id) : nullptr;
  if (!info || ContentsLockManager::isBattleLocked(content)) return;
  auto request = make<EnterGuildExpDungeonBattle>();
  request->dungeonId = info->Id;
  NetMsgExtension::RequestWithLock(request);
}

}  // namespace Kelvo
