/*
 * Fills a HUD list with units from the hero's world and lets the player tap an enemy to target it.
 * Refresh() collects the combatants that pass CheckFilter(), sorts them into filtered_ and tells
 * the grid to redraw; the grid's callbacks then read filtered_ and hand each unit to a
 * TargetSelectListItem. onFrame() repeats this on a timer and drives the gauge. The option window
 * saves each toggle in ClientSaveData, where CheckFilter() reads it, and refreshes the list
 * through TargetSelectWidget::instance.
 */
#include "Kelvo/battle/hud/TargetSelectWidget.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "engine/ui/Slider.h"
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/social/FriendList.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/HeroPortraitWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(TargetSelectListItem, TargetSelectWidget, TargetSelectOptionTabMenu, TargetSelectOptionWindow)

static float distanceOf(const Monster& x, const Monster& y) { return MathHelper::CalcDist2D(x.getPos(), y.getPos()); }

// --- TargetSelectListItem

void TargetSelectListItem::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &TargetSelectListItem::OnClick);
}

// Players and field bosses have the same layout.
void TargetSelectListItem::plain(Node& node) {
  using namespace PlainParts;
  // The strip of 62 on the right is kept free for the distance: 44 for the number and 18 for the
  // unit. The number is shifted by a further 18, so that it ends where the "m" begins.
  constexpr float away = 62, unit = 18;
  setFixedLayout(node, {268, 64}, look.row);
  avt = addPlain<AvatarWidget>(node, "avt");
  stretch(avt->node(), {0, 0}, {1, 1}, {}, {away, 0});
  avt->removePlainClass();
  monsterIcon = addPlain<HeroPortraitWidget>(node, "monsterIcon");
  pin(monsterIcon->node(), {0, 0.5f}, {look.gap / 2, 0});
  monsterName = addText(node, "monsterName", {}, {}, look.normal);
  stretch(monsterName->node(), {0, 0}, {1, 1}, {look.icon + 2 * look.gap, 0}, {away, 0});
  monsterName->side = TextSide::Left;
  shrinkToFit(*monsterName);
  auto& metres = pin(addText(node, "metres", {}, {unit, 24}, look.small), {1, 0.5f}, {-6, 0});
  metres.setText("m");
  distance = pin(addText(node, "distance", {}, {away - unit, 24}, look.small), {1, 0.5f}, {-6 - unit, 0});
  distance->side = TextSide::Right;
  auto& mark = addPicture(node, "enemy", {}, {4, 40}, {0.85f, 0.25f, 0.25f, 1});
  pin(mark.node(), {1, 0.5f}, {});
  enemy = mark.node();
}

// Without an AvatarWidget, a player is shown with class and name.
void TargetSelectListItem::Set(Monster& hero, Monster& monster) {
  // The row keeps a link and not the unit itself. OnClick() resolves it again, so a tap does
  // nothing once the link yields no unit.
  monster_ = monster.getLink();
  bool hasAvatar = monster.isPlayer() && avt;
  // Both layouts are switched on each call, because the same row may get a boss where it had a
  // player before.
  SceneHelper::setActive(avt, hasAvatar);
  SceneHelper::setActive(monsterIcon, !hasAvatar);
  SceneHelper::setActive(monsterName, !hasAvatar);
  if (hasAvatar) avt->Set(monster.teamId(), monster.teamName(), false, true);
  auto race = monster.getInfo().raceType;
  if (monsterIcon && !hasAvatar) monsterIcon->Set(race, false, false);
  if (monsterName && !hasAvatar)
    monsterName->setText(monster.isPlayer() ? monster.teamName() : MonsterDescTool::BuildName(race));
  SceneHelper::setActive(enemy, hero.isEnemy(&monster));
  // Shows one decimal, such as 12.3. The value is computed only here, so it stands still until the
  // row is set again.
  if (distance) distance->setText(format("{0:0.0}", distanceOf(hero, monster)));
}

void TargetSelectListItem::OnClick() {
  auto* monster = monster_ ? monster_->get() : nullptr;
  auto* hero = WorldProxy::getHero();
  auto panel = MainUI::heroControlWidget();
  // Everything is checked at the moment of the tap, since the list may be some seconds old. Rows
  // of units that aren't enemies are only informative and ignore taps.
  if (!monster || !hero || !panel || !panel->getUseHandler() || !hero->isEnemy(monster)) return;
  panel->getUseHandler()->SetMainTarget(*hero, monster);
  if (auto& controller = panel->getHeroController()) controller->TargetedAttack = true;
}

// --- TargetSelectWidget

void TargetSelectWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 size{300, 176};  // ends above the joystick
  constexpr float head = 44;
  Rect::of(node).setSize(size);
  node.add<FitContent>();
  addBackground(node, look.panel);
  // Middle of the head strip, measured from the centre of the panel: 176 / 2 - 44 / 2 = 66. The
  // buttons span -142 to -2 and 2 to 142, which together is the width of the gauge below them.
  float top = size.y / 2 - head / 2;
  Btn_Refresh = addTextButton(node, "refresh", {-72, top}, {140, 30}, "Refresh");
  Btn_Option = addTextButton(node, "options", {72, top}, {140, 30}, "Options");
  for (auto& button : {Btn_Refresh, Btn_Option}) HudLook::makeGlass(button->node());
  refreshSlider = addGauge(node, "next", {0, top - 18}, {284, 3}, look.title);
  grid = addPlain<SmartGrid>(node, "grid");
  // The rows must leave the head free at the top but only a gap at the bottom. With a gap of 8,
  // the margins are 26 on both ends, and the shift by -18 turns them into 44 above and 8 below.
  auto& rows = Rect::of(grid->scroll->node());
  rows.fill({look.gap, (head + look.gap) / 2});
  rows.setAnchoredPos({0, (look.gap - head) / 2});
  grid->node().get<GridLayout>()->setCell({268, 64});
}

void TargetSelectWidget::onWake() {
  instance = this;
  if (grid) {
    grid->show<TargetSelectListItem>(
        *this, [](TargetSelectWidget& self) { return self.filtered_.size(); },
        [](TargetSelectWidget& self, int idx, TargetSelectListItem& cell) {
          // The index is checked because the grid asks for cells on its own, and filtered_ may
          // have become shorter since. hero_ is null until the first successful Refresh().
          if (self.hero_ && self.filtered_.has(idx)) cell.Set(*self.hero_, *self.filtered_[idx]);
        });
  }
  GUIHelper::AddButtonHandler(Btn_Refresh, *this, &TargetSelectWidget::Refresh);
  GUIHelper::AddButtonHandler(Btn_Option, *this,
                              [](TargetSelectWidget&) { WindowManager::open<TargetSelectOptionWindow>(); });
}

static bool isFriend(uint64_t teamId) {
  return FriendList::instance && FriendList::instance->IsFriend(teamId) == FriendType::Friend;
}

// For a player, one matching relation whose option is on is enough; an option that is off doesn't
// exclude anybody. A friend in the hero's guild is still listed with Guild off and Friend on.
bool TargetSelectWidget::CheckFilter(Monster& hero, Monster& monster) {
  using enum TargetSelectOption;
  auto isOn = ClientSaveData::GetTargetSelectOption;
  if (&monster == &hero) return false;
  if (!monster.isPlayer()) {
    auto field = WorldProxy::getFieldData();
    // isInField() comes first, so that the field data is only used in a field. Non-players that
    // aren't bosses are never listed.
    return WorldProxy::isInField() && monster.boss() && isOn(field->isPKArea() ? PKFieldBoss : FieldBoss);
  }

  uint64_t id = monster.getUid();
  auto store = DataStore::instance;
  if (store && store->IsFamily(id) && isOn(Family)) return true;
  if (isFriend(id) && isOn(Friend)) return true;
  auto guild = Session::guildJoinState();
  // The guild's ID is read only behind this check. A hero who hasn't joined a guild matches
  // neither Guild nor UnionGuild.
  if (GuildJoinStateSchema::hasJoinedGuild(guild, GuildSchema::MemberType::Member)) {
    if (monster.getGuildId() == guild->guildId && isOn(Guild)) return true;
    if (store && store->IsUnion(monster.getGuildId()) && isOn(UnionGuild)) return true;
  }
  auto party = PartyManager::instance;
  if (party && party->isMember(id) && isOn(Party)) return true;
  // Reached also by friends or guild members whose own option is off; they are then listed only if
  // they count as enemies.
  return isOn(OtherPlayer) && monster.isEnemy(&hero);
}

void TargetSelectWidget::Refresh() {
  auto& world = WorldProxy::instance;
  auto* hero = world ? world->heroMonster() : nullptr;
  // Without a hero the old list and the old tick stay, so onFrame() tries again in the next frame
  // instead of waiting for a whole interval.
  if (!hero) return;
  hero_ = hero;
  lastRefreshTick_ = TimeUtil::GetCurrentTick();
  filtered_.clear();
  for (auto [uid, combatant] : world->combatants())
    if (auto monster = combatant ? combatant->monster() : nullptr; monster && CheckFilter(*hero, *monster))
      filtered_.add(monster);
  // Stable, so that units at equal distances keep the order in which the world lists them.
  std::stable_sort(filtered_.begin(), filtered_.end(),
                   [&](auto& x, auto& y) { return distanceOf(*hero_, *x) < distanceOf(*hero_, *y); });
  if (grid) grid->Refresh(true);
}

void TargetSelectWidget::onFrame() {
  constexpr int64_t refreshInterval = 50'000'000;  // ticks, which are 5 seconds
  // The ticks are subtracted as integers, because a float would lose the low digits of a large
  // count. After 20,000,000 ticks the share is 0.4.
  float share = float(TimeUtil::GetCurrentTick() - lastRefreshTick_) / float(refreshInterval);
  if (share >= 1) {
    Refresh();
    share = 0;
  }
  // The share is negative if the clock has been set back since the last refresh.
  if (refreshSlider) refreshSlider->setValue(std::max(share, 0.f));
}

// --- options

void TargetSelectOptionTabMenu::onWake() {
  TabMenu::onWake();
  // Each tap inverts this entry alone, so several can be selected together. The option must be
  // saved before the refresh, which reads it from ClientSaveData.
  callback.add(*this, [](TargetSelectOptionTabMenu& self, TabMenu&) {
    self.setSelected(!self.selected());
    ClientSaveData::SetTargetSelectOption(self.option_, self.selected());
    if (TargetSelectWidget::instance) TargetSelectWidget::instance->Refresh();
  });
}

void TargetSelectOptionTabMenu::Set(TargetSelectOption option) {
  option_ = option;
  setText(LocalStringMgr::getString("TargetSelectOptionWindow", format("TargetSelectOption_{0}", toText(option))));
  setSelected(ClientSaveData::GetTargetSelectOption(option));
}

// The rows have the height of buttons, so that all fit without scrolling.
void TargetSelectOptionWindow::plain(Node& node) {
  playerGrid = addPlainGrid(node, "playerGrid", {look.column, look.line});
  monsterGrid = addPlainGrid(node, "monsterGrid", {look.column, look.line});
}

void TargetSelectOptionWindow::DoInvalidate() {
  using enum TargetSelectOption;
  auto fill = [](const Live<SmartGrid>& grid, List<TargetSelectOption> options) {
    if (!grid) return;
    grid->show<TargetSelectOptionTabMenu>(std::move(options));
  };
  // The two lists together hold the eight options that CheckFilter() asks for. An option added
  // there needs an entry here, or the player can't switch it in this window.
  fill(playerGrid, {Party, Family, Friend, Guild, UnionGuild, OtherPlayer});
  fill(monsterGrid, {PKFieldBoss, FieldBoss});
  WidgetWindow::DoInvalidate();
}

}  // namespace Kelvo
