/*
 * Draws one row of the party list and the menu that opens for it. A row doesn't keep its member's
 * state: Set stores the id and the view, then setState picks between invited, away and online, and
 * activeState fills in the details for an online member. The menu does keep the state given to
 * Show, because follow reads it at the press. Requests about a member go through askFor, so they
 * wait for the player's consent. Row and menu both get the share of experience from expRateWith,
 * which may write a missing level into the shared state.
 */
#include "Kelvo/screens/social/party/PartyMemberWidget.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/Slider.h"
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/control/MoveToBehaviour.h"
#include "Kelvo/battle/hud/ExpGainWidget.h"
#include "Kelvo/battle/hud/ShadedLabel.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/PhotoWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/world/maps/ChannelWidget.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/battle/units/AbilityCalcParameter.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PartyMemberWidget, PartyPopUpMenu)

using SceneHelper::setActive;

// Asks for confirmation, then sends the request with `value` in `field`. Any answer closes the menu.
template <class Request>
static void askFor(const char* question, uint64_t Request::* field, uint64_t value,
                   Live<PartyPopUpMenu> menu = nullptr) {
  // The member pointer also selects the request: &PartyBan::teamId makes a PartyBan. The value is
  // copied when the question is asked, so a menu that moves on to another member meanwhile doesn't
  // change who is banned.
  MessageWindow::ShowYesNo(question, [=](MessageWindowResultType answer) {
    if (menu) menu->Close();
    if (answer != MessageWindowResultType::Yes) return;
    auto request = make<Request>();
    (*request).*field = value;
    NetMsgExtension::Request(request);
  });
}

// Returns the share of experience, which is lower for much stronger or weaker members. If the server hasn't sent the
// level, looks it up for the next call.
static float expRateWith(PartyMemberState& member) {
  auto team = Session::getTeamInfo();
  int level = member.level;
  // This call still calculates with the 0 read above. The level found goes into the shared state,
  // so a later redraw gets the real rate. If the lookup gives 0, the next call tries again.
  if (level == 0) member.level = uint8_t(AvatarManager::GetLevel(member.teamId));
  return AbilityCalcParameter::calcExpRateByLevelForParty(team ? team->level() : 0, level);
}

// --- PartyMemberWidget

// A small photo, and beside it the name, with the member's state below.
void PartyMemberWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 size{166, 30};
  // Text starts at 30, just right of the photo, which is 26 wide and begins at 2.
  constexpr float left = 30, textSize = 15;
  setFixedLayout(node, size);
  bg = node.get<Image>();
  bg->bare = {1, 1, 1, 1};
  onlineColor = HudLook::glass;
  offlineColor = disabledColor = HudLook::glass * Colour{1, 1, 1, 0.6f};
  bg->hitTarget = true;
  bg->round = look.round / 2;
  // Makes a line of text half as high as its parent: `low` 0.5 gives the upper half, 0 the lower
  // one.
  auto text = [&](Node& parent, const char* name, float low, const char* says = "") -> Label& {
    auto& label =
        stretch(addText(parent, name, textSize, TextSide::Left), {0, low}, {1, low + 0.5f}, {left, 0}, {5, 0});
    label.setText(says);
    return label;
  };
  auto& avatar = addPane(node, "avatar").add<AvatarWidget>();
  avatar.Photo = addPlain<PhotoWidget>(avatar.node(), "Photo");
  Rect::of(avatar.Photo->node()).setSize({26, 26});
  pin(avatar.Photo->node(), {0, 0.5f}, {2, 0});
  auto& leader = addPicture(node, "leaderMark", {}, {16, 16}, {0, 0, 0, 0});
  pin(leader.node(), {0, 0}, {0, -2});
  auto& star = addText(leader.node(), "star", textSize);
  star.setText("★");
  star.colour = look.title;
  avatar.leaderMark = leader;
  auto& names = addPane(node, "hidable");
  hidable = names;
  // Width kept free for the level. A row 166 wide leaves 166 - 30 - 21 = 115 for the name.
  constexpr float level = 21;
  auto& place = addPane(names, "name");
  place.add<Mask>();  // the longest names don't fit in portrait
  stretch(place, {0, 0}, {1, 1}, {left, 0}, {level, 0});
  // Stretched a second time, without the margins from `text`, since `place` already has them.
  avatar.tmp_name = stretch(text(place, "tmp_name", 0.5f), {0, 0.5f}, {1, 1});
  shrinkToFit(*avatar.tmp_name);
  avatar.tmp_level = text(names, "tmp_level", 0.5f);
  avatar.tmp_level->side = TextSide::Right;
  avatar.tmp_level->colour = look.title;
  avatar.levelNumberOnly = true;
  this->avatar = avatar;
  // Both labels can share the lower half, as setState shows the first only without a state and the
  // second only with one.
  for (auto [part, name, says] :
       {std::tuple(&inviting, "inviting", "Invited"), {&disconnected, "disconnected", "Away"}}) {
    auto& label = text(node, name, 0, says);
    shrinkToFit(label);
    *part = label.node();
  }
  auto& unfold = text(node, "unfold", 0.5f, "»");
  unfold.side = TextSide::Right;
  unfold.setSize(look.normal);
  clickAreaOnMinimized = unfold.node();
  // The bars, the place and the quest label overlap in here. activeState shows at most one of
  // them.
  auto& info = addPane(node, "info");
  this->info = info;
  info.add<Mask>();                                                   // long names of places don't fit in portrait
  gauge = addPicture(info, "gauge", {}, {}, {0, 0, 0, 0.4f}).node();  // visible behind empty bars
  stretch(*gauge, {0, 0}, {1, 0.45f}, {left, 2}, {5, 0});
  hp = addGauge(*gauge, "hp", {}, {}, {0.88f, 0.35f, 0.35f, 1});
  stretch(hp->node(), {0, 0.5f}, {1, 0.95f});
  mp = addGauge(*gauge, "mp", {}, {}, {0.4f, 0.6f, 0.95f, 1});
  stretch(mp->node(), {0, 0.1f}, {1, 0.4f});
  mapChannel = text(info, "mapChannel", 0);
  shrinkToFit(*mapChannel);
  auto& quest = text(info, "questDungeon", 0, "On a quest");
  shrinkToFit(quest);
  questDungeon = quest.node();
  expGain = addPlain<ExpGainWidget>(node, "expGain");
  expGain->expLabel->setSize(textSize);
  pin(expGain->node(), {0.5f, 0}, {left / 2, -5});  // over the bars, since it must not cover the name
  // In the corners of the photo, since the rest is full.
  auto addDot = [&](const char* name, float low, const Colour& colour) -> Live<Node> {
    auto& dot = addPicture(node, name, {}, {8, 8}, colour, 4);
    pin(dot.node(), {0, 0.5f}, {22, low});
    return dot.node();
  };
  buff = addDot("buff", 9, {0.35f, 0.85f, 0.45f, 1});
  debuff = addDot("debuff", -1, {0.95f, 0.3f, 0.3f, 1});
  expPenalty = addText<ShadedLabel>(node, "expPenalty", {}, {30, 12}, 12);
  pin(*expPenalty, {0, 0}, {0, 1});
  flagHolder = pin(HudLook::addIcon(node, "guildpvp", {}, 14), {0, 1}, {0, 1}).node();
  // The plain layout has no node for this field, which activeState only hides.
  skipPlainFields(node, {"following"});
}

void PartyMemberWidget::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &PartyMemberWidget::OnClick);
}

// Can be called again for another member. The view must be stored before setState runs, because
// activeState reads isFieldParty_ and maximized_.
void PartyMemberWidget::Set(uint64_t teamId, const Ref<PartyMemberState>& state, const View& view,
                            Callback<uint64_t> onSelect) {
  onClickCallback_ = std::move(onSelect);
  teamId_ = teamId;
  isFieldParty_ = view.isFieldParty;
  maximized_ = view.maximized;
  setActive(hidable, view.maximized);
  setActive(clickAreaOnMinimized, !view.maximized);
  if (state && state->level) AvatarManager::UpdateLevel(teamId, state->level);  // newer than the cached level
  if (avatar) {
    avatar->showOtherInfoWindow = view.maximized;
    avatar->IsLeader = view.isMaster;
    avatar->Set(teamId, nullptr);
  }
  setState(state, view.partyDisabled);
}

void PartyMemberWidget::setState(const Ref<PartyMemberState>& state, bool partyDisabled) {
  bool isOnline = state && state->online();
  setActive(inviting, !state);
  setActive(disconnected, state && !isOnline);
  setActive(info, isOnline);
  // Being offline outweighs the disabled look, so a member who is away looks the same whichever
  // party has priority.
  if (bg) bg->colour = !isOnline ? offlineColor : partyDisabled ? disabledColor : onlineColor;
  if (!isOnline) return;
  GUIHelper::setValue(hp, state->getHp());
  GUIHelper::setValue(mp, state->getMp());
  if (!state->fieldId.isEmpty()) {
    auto field = Data::row<FieldTable>(state->fieldId);
    isQuestDungeon_ = field && field->isQuestDungeon();
    if (mapChannel && !isQuestDungeon_)
      mapChannel->setText(format("{0} {1}", ChannelWidget::GetChannelText(state->channelNumber),
                                 FieldDescTool::buildFieldName(state->fieldId)));
  }
  activeState(*state);
}

// The field alone isn't enough, since the same field can run as several battles: members with
// equal field ids, but battle states 5 and 6, are apart.
static bool isHere(const PartyMemberState& state) {
  return state.fieldId == WorldProxy::getFieldId() && state.battleStateId == WorldProxy::getBattleStateId();
}

// Shows one kind of place: the quest label in a quest dungeon, else the bars for a member in the
// hero's battle, else the name of his place. The last one needs an unfolded row, so a minimized
// row shows none of them for a member elsewhere.
void PartyMemberWidget::activeState(PartyMemberState& state) {
  setActive(gauge, isHere(state) && !isQuestDungeon_);
  setActive(mapChannel, !isHere(state) && !isQuestDungeon_ && maximized_);  // needs as much room as the name
  setActive(questDungeon, isQuestDungeon_);
  setActive(buff, state.buffs != 0);
  setActive(debuff, state.debuffs != 0);
  setActive(flagHolder, state.flagHolder());
  setActive(following, false);
  // Read before expRateWith, which may fill in a missing level. If the level was 0 and becomes 40,
  // the rate still belongs to 0, and a test of the new level could show a penalty that doesn't
  // apply.
  int level = state.level;
  float rate = expRateWith(state);
  bool isLess = rate < 1 && level != 0 && isFieldParty_;
  setActive(expPenalty, isLess);
  if (isLess) GUIHelper::setPercent(expPenalty, rate, 0, true);
}

void PartyMemberWidget::AddExp(int64_t exp) {
  if (expGain) expGain->AddExp(exp);
}

void PartyMemberWidget::OnClick() {
  auto party = PartyManager::instance;
  // Whether the member is only invited is read from the label that setState switched, since the
  // row keeps no state. Only the leader of the field party gets the question; any other press goes
  // to the callback given to Set.
  if (!party || !party->IsMaster() || !inviting || !inviting->active()) {
    if (onClickCallback_) onClickCallback_(teamId_);
    return;
  }
  askFor("party.invitecancel", &PartyInviteCancel::targetId, teamId_);
}

// --- PartyPopUpMenu

void PartyPopUpMenu::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 button{170, 48}, everywhere{4000, 4000};
  constexpr float gap = 6, margin = gap;
  setFixedLayout(node, {});
  auto& beside = addPicture(node, "beside", {}, everywhere, {0, 0, 0, 0});
  beside.hitTarget = true;
  this->beside = beside.node().add<Button>();
  auto& place = addPart(node, "place", {}, {});  // has no layout, so that the panel can have its own
  auto& panel = addPicture(place, "panel", {}, {button.x + 2 * margin, 0}, look.panel, look.round);
  // Takes the presses between the buttons, which would otherwise reach the closing button behind
  // the panel.
  panel.hitTarget = true;
  // Held by its upper left corner, so hidden buttons shorten the panel from below and its top
  // stays in place.
  panel.rect().setPivot({0, 1});
  auto& column = panel.node().add<LineLayout>();  // the height depends on the visible buttons
  column.setResizes(false);
  column.setStretches(false);
  column.setPadding({margin, margin, margin, margin});
  column.setSpacing(gap);
  panel.node().add<FitContent>().setFit(Axis::Vertical, Fit::Preferred);
  avatar = addPart(panel.node(), "avatar", {}, {button.x, 28}).add<AvatarWidget>();
  avatar->tmp_name = addText(avatar->node(), "name", look.normal);
  avatar->tmp_name->colour = look.title;
  shrinkToFit(*avatar->tmp_name);
  for (auto [label, name, category, key] : {std::tuple(&buffCnt, "buffs", "captions", "Helpful effects"),
                                            {&debuffCnt, "debuffs", "captions", "Harmful effects"},
                                            {&expPenalty, "exp", "points", "exp"}}) {
    *label = addText(panel.node(), name, {}, {button.x, 22}, look.small);
    addCaption(**label, category, key);
  }
  for (auto [press, caption] : {std::pair(&Btn_Follow, "Follow"),
                                {&Btn_SetMaster, "Hand over"},
                                {&Btn_Ban, "Send away"},
                                {&Btn_Leave, "Leave"}})
    *press = addTextButton(panel.node(), caption, {}, button, caption);
  node.setActive(false);
}

// The handlers are set up once and read teamId_ when pressed, so they act on the member of the
// latest Show.
void PartyPopUpMenu::onWake() {
  Layer::add(node(), *this, &PartyPopUpMenu::Close);
  GUIHelper::AddButtonHandler(beside, *this, &PartyPopUpMenu::Close);
  GUIHelper::AddButtonHandler(Btn_Ban, *this,
                              [](PartyPopUpMenu& self) { askFor("party.ban", &PartyBan::teamId, self.teamId_, self); });
  GUIHelper::AddButtonHandler(Btn_SetMaster, *this, [](PartyPopUpMenu& self) {
    askFor("party.setmaster", &PartySetMaster::teamId, self.teamId_, self);
  });
  GUIHelper::AddButtonHandler(Btn_Leave, *this,
                              [](PartyPopUpMenu& self) { askFor("party.leave", &PartyLeave::partyId, 0, self); });
  GUIHelper::AddButtonHandler(Btn_Follow, *this, &PartyPopUpMenu::follow);
}

// The state must not be null, so this can't be used for invited players; PartyWidget::ShowPopUp
// checks it. The reference is kept, so follow sees changes made to that object later.
void PartyPopUpMenu::Show(uint64_t teamId, const Ref<PartyMemberState>& state, bool isMaster, bool isFieldParty) {
  Show(true);
  teamId_ = teamId;
  state_ = state;
  if (avatar) avatar->Set(teamId, nullptr);
  GUIHelper::setInt(buffCnt, state->buffs);
  GUIHelper::setInt(debuffCnt, state->debuffs);
  GUIHelper::setPercent(expPenalty, expRateWith(*state), 0, true);
  // The hero can only leave, even as leader. For another member, the leader of the field party
  // gets the other three buttons, and anyone else just Btn_Follow. The hero's own entry in a
  // dungeon party would get none.
  bool isSelf = teamId == Session::teamId();
  setActive(Btn_Ban, isMaster && !isSelf && isFieldParty);
  setActive(Btn_SetMaster, isMaster && !isSelf && isFieldParty);
  setActive(Btn_Leave, isSelf && isFieldParty);
  setActive(Btn_Follow, !isSelf);
}

// Changes to the channel of the member first. Once the hero is there, he follows the member.
void PartyPopUpMenu::follow() {
  Close();
  if (!state_->online()) return Toast::ShowMsg(Toast::Key("notconnected"));
  constexpr float near = 3;
  int here = MainUI::ChannelNumber();
  bool isSameField = state_->fieldId == WorldProxy::getFieldId();
  // With the hero in channel 1 and the member in 4, this asks to change to 4. The same channel and
  // field but another battle takes this path too, while a member in another field of this channel
  // is followed directly. The call ends here, so following after the change takes another press.
  if (state_->channelNumber != here || (isSameField && !isHere(*state_)))
    return PartyManager::MoveToChannel(here, state_->channelNumber);
  if (auto hero = MainUI::heroController())
    hero->Behave(make<FollowBehaviour>(teamId_, near, Callback<>(), Callback<bool>()));
}

}  // namespace Kelvo
