/*
 * Shows which friends are online in a menu with two tabs, and announces those who arrive where the
 * hero is. SocialWidget fills its grid from the social group of the session, again whenever a tab
 * is chosen or a member's state changes while it is open. For an arrival it first gets the avatar
 * and then hands the member to SocialMemberNotifier. That class takes a row from its pool, fills
 * it, lets it fly out of the menu button and back, and frees it at the end.
 */
#include "Kelvo/screens/social/SocialWidget.h"

#include "engine/play/Tween.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/screens/social/UserListItem.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "Kelvo/ui/game/MonsterClassWidget.h"
#include "Kelvo/ui/game/PhotoWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SocialMemberNotifier, SocialWidget)

// --- SocialWidget

void SocialWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 size{540, 320};
  // The offset is a fraction of the panel's height: if line and gap were 40 together, it would be
  // -40 / 320 = -0.125.
  auto& panel = addPlainPanel(node, size, {0, -(look.line + look.gap) / size.y});  // above the button
  for (auto [tab, name, caption, share] :
       {std::tuple(&sameTab, "sameTab", "Here", 0.f), {&otherTab, "otherTab", "Elsewhere", 0.5f}}) {
    *tab = addPlain<TabMenu>(panel, name);
    (*tab)->setText(caption);
    // Each tab takes half of the width, from 0 to 0.5 and from 0.5 to 1.
    stretch((*tab)->node(), {share, 1}, {share + 0.5f, 1}, {4, -look.line}, {4, 4});
  }
  smartGrid = addPlain<SmartGrid>(panel, "smartGrid");
  stretch(smartGrid->scroll->node(), {0, 0}, {1, 1}, {4, 4}, {4, look.line + 4});
  smartGrid->setEmptyText("ChatWindow", "nobody");
  notifier = addPlain<SocialMemberNotifier>(node, "notifier");
  pin(notifier->node(), {0.5f, 1}, {});
}

void SocialWidget::onEnable() {
  MenuDropDown::onEnable();
  // The tabs are grouped only the first time. Otherwise each enabling would add another group with
  // another listener.
  if (tabGroup_) return;
  tabGroup_ = TabMenuGroup::create(List<Live<TabMenu>>{sameTab, otherTab});
  tabGroup_->OnTabChanged.add(*this, &SocialWidget::onSelectTab);
}

void SocialWidget::Show() {
  // Set here as well, because before the first onEnable() there is no tab group to do it.
  isSameState_ = true;
  if (tabGroup_) tabGroup_->setSelected(sameTab);
  MenuDropDown::Show();
}

void SocialWidget::onSelectTab(TabMenu& tab) {
  isSameState_ = sameTab.get() == &tab;
  DoInvalidate();
}

void SocialWidget::DoInvalidate() {
  // Without a team there is no group to ask for, and the grid keeps what it shows.
  auto group = Session::getTeamInfo() ? Session::socialGroup() : nullptr;
  if (!group || !smartGrid) return;
  auto field = WorldProxy::getFieldId();
  auto state = WorldProxy::getBattleStateId();
  auto members = isSameState_ ? group->getSameStateMembers(field, state) : group->getOtherStateMembers(field, state);
  smartGrid->show<UserListItem>(members);
  // Every refresh scrolls back to the start, also one caused by a member coming or going.
  smartGrid->setPos(0);
}

void SocialWidget::onMemberNotify(const Ref<SocialMember>& member, SocialMemberState state) {
  // The same field isn't enough: it may be running in several battle states, and the friend has to
  // be in the hero's.
  bool isHere = member->fieldId == WorldProxy::getFieldId() && member->battleStateId == WorldProxy::getBattleStateId();
  if (state == SocialMemberState::Enter && isHere && notifier && btn())
    AvatarManager::Get(member->teamId, notifier->node(),
                       [self = Live(*this), member, told = false](uint64_t, auto&) mutable {
                         // The avatar may come after the menu has gone, or be reported more than
                         // once. The friend is announced just the first time.
                         if (self && self->btn() && !std::exchange(told, true))
                           self->notifier->fireOne(*self->btn(), member);
                       });
  if (isOpened()) DoInvalidate();
}

// --- SocialMemberNotifier, which appears on its own and therefore receives no touches

void SocialMemberNotifier::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {});
  constexpr Vector2 size{190, look.line};
  auto& row = addPart(node, "template", {}, {look.line, look.line});
  auto& item = addPlain<UserListItem>(row, "item");
  destroyNow(item.btnLayout->node());
  Rect::of(item.node()).setSize(size);
  pin(item.node(), {1, 0.5f}, {});
  auto& avatar = *item.avatar;
  stretch(avatar.node(), {0, 0}, {1, 1});
  // The row is narrow, so the avatar gives up these parts, and the photo and name are laid out
  // anew below.
  for (auto* part : {&avatar.tmp_level->node(), &avatar.tmp_guildname->node(), &avatar.guildMark->node(),
                     &avatar.classWidget->node(), &avatar.tmp_lastLoginTime->node()})
    destroyNow(*part);
  Rect::of(avatar.Photo->node()).setSize(Vector2::one * (look.line - look.gap));
  stretch(avatar.tmp_name->node(), {0, 0}, {1, 1}, {look.line + 4, 0}, {look.gap, 0});
  for (auto& part : row.getBelow<Graphic>(true)) part->hitTarget = false;
  // The template itself stays hidden; fireOne() shows copies of it.
  row.setActive(false);
  node.get<SocialMemberNotifier>()->rowTemplate = row;
}

void SocialMemberNotifier::onEnable() {
  constexpr int atFirst = 3;
  if (rowTemplate) reserveObj(atFirst);
  // Frees rows that were still marked as used when the notifier was last disabled.
  for (int i = 0; i < int(objs_.size()); ++i) returnToPool(i);
}

// The count is the size the pool should reach, not the number of rows to add.
void SocialMemberNotifier::reserveObj(int count) {
  while (int(objs_.size()) < count) {
    auto& row = copy(*rowTemplate, &node());
    row.setScale(Vector3::one);
    row.setPos({});
    objs_.push_back({row});
  }
}

// Takes the first free row. If all three are in use, place is 3, the pool grows to 6 and row 3 is
// returned. Growing copies the template, so that has to exist.
int SocialMemberNotifier::getObj() {
  constexpr int more = 3;
  int place = 0;
  while (place < int(objs_.size()) && objs_[place].bUsed) ++place;
  if (place == int(objs_.size())) reserveObj(place + more);
  objs_[place].bUsed = true;
  return place;
}

void SocialMemberNotifier::returnToPool(int place) {
  objs_[place].bUsed = false;
  if (auto& row = objs_[place].obj) row->setActive(false);
}

void SocialMemberNotifier::fireOne(Node& button, const Ref<SocialMember>& member) {
  if (!rowTemplate) return;
  int place = getObj();
  auto& row = *objs_[place].obj;
  row.setWorldPos(button.toWorld(Rect::of(button).box().centre()));
  // Keeps only the button's horizontal position; the height is that of the notifier.
  row.setPos({row.pos().x, 0, row.pos().z});
  row.setActive(true);
  auto items = row.getBelow<UserListItem>(true);
  if (items.empty()) return row.setActive(false);
  // The flight waits until the item reports that it is filled, and starts once even if that is
  // reported again. The row is passed on by its index, which stays valid because the pool never
  // shrinks.
  items.front()->Set(member, {}, [self = Live(*this), place, to = Live(button), told = false]() mutable {
    if (self && !std::exchange(told, true)) self->fly(place, to);
  });
}

// Takes 1.5 seconds: the row grows for 0.5, rests for 0.5, then moves to the button while
// shrinking for 0.5.
void SocialMemberNotifier::fly(int place, Live<Node> button) {
  constexpr float time = 0.5f;  // seconds per step
  SoundPlayer::play("friend_notification");
  auto row = objs_[place].obj;
  tweenScale(*row, Vector3::one, time).ease(Ease::OutBounce).onDone([=, self = Live(*this)] {
    if (!self || !row || !button) return;
    tweenWorldPos(*row, button->toWorld(Rect::of(*button).box().centre()), time).delay(time);
    // Only now may the row be used again; freed earlier, it could be given to another friend in
    // mid-flight. It is left at scale zero, from which its next flight grows.
    tweenScale(*row, {}, time).delay(time).onDone([=] {
      if (self) self->returnToPool(place);
    });
  });
}

}  // namespace Kelvo
