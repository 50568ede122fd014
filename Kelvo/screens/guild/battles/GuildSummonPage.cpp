/*
 * Holds what pages for guild bosses have in common: the list row, the layout of the plain page,
 * the timing of requests and the drawing of one selected summon. A derived page builds a
 * GuildSummon and passes it to draw for a row or to drawSummon for the page. onFrame calls the
 * derived requestSummons whenever nextRequest_ has run out; showing the page or a change of the
 * guild sets it to 0 to force a new request. Levels and stones come from the guild of the
 * surrounding GuildInfoWindow, while the right to open a boss comes from the player's own
 * membership.
 */
#include "Kelvo/screens/guild/battles/GuildSummonPage.h"

#include "engine/play/Particles.h"
#include "engine/ui/Image.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/EffectAutoDestroy.h"
#include "Kelvo/screens/guild/battles/GuildRaidStoneWidget.h"
#include "Kelvo/screens/guild/GuildInfoWindow.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/ui/game/LevelEffects.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildSummonItem, GuildSummonPage)

using SceneHelper::setActive;
using State = GuildSummon::State;

// Takes the guild from the window around the part, so it is null when there is no such window.
static Ref<DataStore::Guild> shownGuild(const WidgetBase& part) {
  auto window = part.getParent<GuildInfoWindow>();
  return window ? window->guild() : nullptr;
}

// A field without an info row counts as still in development. Its requirements are then 0, but
// isLocked keeps it locked all the same.
bool GuildSummon::isDeveloping() const { return !info || info->isDevelopState(); }
int GuildSummon::reqLevel() const { return info ? info->reqGuildLevel : 0; }
int GuildSummon::reqStones() const { return info ? info->reqSkylight : 0; }

// --- GuildSummonItem

void GuildSummonItem::plainItem(Node& node, const char* callable) {
  using namespace PlainParts;
  // Texts start to the right of the icon, which itself sits half a gap from the edge.
  constexpr float left = look.icon + 2 * look.gap;
  setFixedLayout(node, {look.column, look.icon + look.gap});
  node.get<Image>()->hitTarget = true;
  auto& item = *node.get<GuildSummonItem>();
  // Four plates on the same area, of which draw shows one. The first entry names its type so that
  // the others can be plain braces.
  for (auto [part, name, colour] : {std::tuple(&item.bgNormal, "normal", look.row),
                                    {&item.bgSelected, "selected", look.button},
                                    {&item.bgCooltime, "resting", look.field},
                                    {&item.bgCooltimeSelected, "restingselected", look.disabled}}) {
    *part = addPlate(node, name, colour, look.round).node();
  }
  item.img = addPicture(node, "img", {}, {look.icon, look.icon}, look.field);
  pin(item.img->node(), {0, 0.5f}, {look.gap / 2, 0});
  item.tmp_name =
      stretch(addText(node, "name", look.normal, TextSide::Left), {0, 0.5f}, {1, 1}, {left, 0}, {look.gap, 4});
  // Adds a label to the lower half of the row. With a key it is a fixed caption on the left;
  // without one it is on the right and is filled with a time later, so a caption and a time fit
  // side by side.
  auto below = [&](const char* name, const char* key = nullptr) -> Label& {
    auto& label = stretch(addText(node, name, look.small, key ? TextSide::Left : TextSide::Right), {0, 0}, {1, 0.5f},
                          {left, 4}, {look.gap, 0});
    if (key) localize(label, "GuildWindow", key);
    return label;
  };
  item.stateEmpty = addPart(node, "empty", {}, {});
  item.stateActivated = below("open", "open").node();
  item.stateInCooltime = below("rests", "rests").node();
  item.summonable = below("callable", callable).node();
  item.tmp_remainTime = below("remaining");
  item.tmp_cooltime = below("rest");
  item.locked = addPlate(node, "locked", {0, 0, 0, 0.5f}, look.round).node();
  item.tmp_reqLevel = below("level", "guildlevel");
}

void GuildSummonItem::onWake() { GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &GuildSummonItem::OnClick); }

Ref<DataStore::Guild> GuildSummonItem::guild() const { return shownGuild(*this); }

bool GuildSummonItem::isLocked() const {
  auto shown = guild();
  // Below the required level means locked: level 4 of 5 is locked, level 5 isn't. Without a guild
  // to compare with, the level locks nothing.
  return summon_.isDeveloping() || (shown && shown->Level() < summon_.reqLevel());
}

void GuildSummonItem::draw(GuildSummon summon, bool selected, Callback<> onSelected) {
  // Stored first, because isLocked and setEffectActive read summon_.
  summon_ = std::move(summon);
  onSelected_ = std::move(onSelected);
  setEffectActive(true);
  auto shown = guild();
  bool isOpenOrRests = summon_.isActive || summon_.isClosed;
  setActive(locked, isLocked());
  // A boss in development shows no level, since reaching one wouldn't unlock it.
  setActive(tmp_reqLevel, isLocked() && !summon_.isDeveloping());
  GUIHelper::setFormat(tmp_reqLevel, {summon_.reqLevel()});
  if (tmp_name) tmp_name->setText(summon_.name);
  if (auto pictures = Data::table<ImgTable>()) GUIHelper::setSprite(img, pictures->getFieldImg(summon_.fieldId));
  // Marks a boss that could be opened now: unlocked, neither open nor resting, and with enough
  // stones.
  setActive(summonable, !isLocked() && !isOpenOrRests && shown && shown->hasSkylight(summon_.reqStones()));
  setActive(tmp_remainTime, isOpenOrRests);
  // Drops the time from an earlier drawing. The rest time isn't started here; setInfo of the raid
  // row does that after draw.
  UITimeUpdater::Clear(tmp_cooltime);
  if (summon_.isActive)
    UITimeUpdater::SetRemainTime(tmp_remainTime, summon_.playEnd);
  else
    UITimeUpdater::Clear(tmp_remainTime);
  // isClosed and selected together pick one of the four backgrounds: a closed, unselected boss
  // gets bgCooltime.
  setActive(bgNormal, !summon_.isClosed && !selected);
  setActive(bgSelected, !summon_.isClosed && selected);
  setActive(bgCooltime, summon_.isClosed && !selected);
  setActive(bgCooltimeSelected, summon_.isClosed && selected);
}

// Shows the marker of the current state, or none of the three when on is false. The raid page uses
// this to hide them while its participant list is open.
void GuildSummonItem::setEffectActive(bool on) {
  setActive(stateEmpty, on && summon_.state == State::Empty);
  setActive(stateActivated, on && summon_.state == State::Activated);
  setActive(stateInCooltime, on && summon_.state == State::InCooltime);
}

void GuildSummonItem::OnClick() {
  // Checked before isLocked, which is true for a boss in development as well and would show the
  // message about the level.
  if (summon_.isDeveloping())
    Toast::ShowMsg(Toast::Key("contents.locked.develop"));
  else if (isLocked())
    Toast::ShowMsg(Toast::KeyWithParam("guildraid.reqlevel", {summon_.reqLevel()}));
  // Runs for a locked boss too, so the player can still look at it.
  if (onSelected_) onSelected_();
}

// --- GuildSummonPage

void GuildSummonPage::plainPage(Node& node, const char* openCaption) {
  using namespace PlainParts;
  constexpr float line = plainLine, stone = GuildRaidStoneWidget::plainHeight, text = 42;
  // The node must already hold the page, as the result is used without a check.
  auto& page = *node.get<GuildSummonPage>();
  page.grid = addPlainGrid(node, "list", {look.column, look.icon + look.gap});
  // High enough for the picture, the description and three lines: the duration, then two for the
  // panels below it.
  auto& face = addPart(node, "face", {}, {look.column, stone + text + 3 * line});
  face.add<FitContent>();
  page.stoneWidget = addPlain<GuildRaidStoneWidget>(face, "stones");
  below(*page.stoneWidget, 0, stone);
  float top = stone;
  auto add = [&](Node& parent, const char* name, float at, float height, const char* key = nullptr) -> Label& {
    auto& label = below(addText(parent, name, look.small, TextSide::Left), at, height);
    shrinkToFit(label);
    if (key) localize(label, "GuildWindow", key);
    return label;
  };
  page.tmp_name = add(face, "name", 0, line);
  // Moves the name up beside the picture, into the space GuildRaidStoneWidget leaves above its
  // stones.
  below(*page.tmp_name, 4, line, {stone + look.gap, 0});
  page.tmp_name->setSize(look.normal);
  page.tmp_name->colour = look.title;
  page.tmp_desc = add(face, "text", top, text);
  page.tmp_desc->setWraps(true);
  // Moves top past the description before using it: the duration sits at 72 + 42 = 114, and the
  // next line moves top below it as well.
  page.tmp_duration = add(face, "duration", top += text, line, "openfor");
  top += line;
  for (auto [panel, name] :
       {std::pair(&page.readyPanel, "ready"), {&page.battlePanel, "battle"}, {&page.cooltimePanel, "rest"}}) {
    *panel = addPart(face, name, {}, {});
    // During a rest the ready and the rest panel are both visible, so the rest panel starts one
    // line lower.
    stretch(**panel, {0, 0}, {1, 1}, {}, {0, panel == &page.cooltimePanel ? top + line : top});
  }
  shrinkToFit(add(*page.readyPanel, "text", 0, line, "ready"));
  page.tmp_participants = below(add(*page.battlePanel, "players", 0, line), 0, line, {}, {0, 0.45f});
  addCaption(*page.tmp_participants, "captions", "Players");
  page.tmp_playTime = add(*page.battlePanel, "time", 0, line);
  page.tmp_playTime->side = TextSide::Right;
  add(*page.cooltimePanel, "text", 0, line, "rests");
  page.Btn_Create = addPlain<Button>(node, openCaption);
  // Has the caption of Btn_Create because it stands in for it when the player's rank is too low;
  // drawSummon shows one of the two.
  page.Btn_Enter_Fake = addPlain<Button>(node, openCaption);
  page.Btn_Enter = addPlain<Button>(node, "Btn_Enter");
  auto& picture = page.stoneWidget->img->node();
  page.summonEffect = LevelEffects::addPlainFlash(picture, "opens", {1, 0.85f, 0.4f, 0.8f})->node();
  page.summonedEffect = LevelEffects::addPlainGlow(picture);
  page.joinableEffect = LevelEffects::addPlainGlow(page.Btn_Enter->node());
}

void GuildSummonPage::onWake() {
  GUIHelper::AddButtonHandler(Btn_Create, *this, &GuildSummonPage::OnCreate, "raid_summon");
  GUIHelper::AddButtonHandler(Btn_Enter, *this, &GuildSummonPage::OnEnter, "raid_join");
  // Pressing this button sends nothing; drawSummon gives it its own conditions.
  GUIHelper::AddButtonHandler(Btn_Enter_Fake, *this, [](GuildSummonPage&) {});
  // A change of the guild makes the next frame ask for the summons again.
  if (auto store = DataStore::instance)
    store->GuildInfoChanged.add(*this, [](GuildSummonPage& self, bool) { self.nextRequest_ = 0; });
}

void GuildSummonPage::Show(bool show) {
  if (show) nextRequest_ = 0;
  WidgetWindow::Show(show);
}

void GuildSummonPage::onFrame() {
  if (!DataStore::myGuildId() || !TimeUtil::isExpired(nextRequest_)) return;  // the guild may have ended
  constexpr USec breath = 1;  // the server's day may begin a moment later
  // Set before the request is sent, so the following frames don't send it again while the reply is
  // pending. The next one is due after the game day changes.
  nextRequest_ = TimeUtil::getNextGameDayUsec() + breath;
  requestSummons();
}

// Without a join state the page has no guild, even if the window shows one.
Ref<DataStore::Guild> GuildSummonPage::guild() const { return Session::guildJoinState() ? shownGuild(*this) : nullptr; }

void GuildSummonPage::drawSummon(const GuildSummon& summon, const GuildBattleRules::OpeningTexts& texts, int maxPlayers,
                                 bool rests) {
  // Used below without a check, so a caller must make sure that guild() isn't null.
  auto shown = guild();
  // Asks for at least the Elder type in the guild shown here, so a rank in another guild doesn't
  // count.
  bool isRanked =
      GuildJoinStateSchema::hasJoinedGuild(Session::guildJoinState(), GuildSchema::MemberType::Elder, shown->Id());
  GuildBattleRules::Opening opening{summon.isDeveloping(), summon.isClosed, shown->hasSkylight(summon.reqStones()),
                                    shown->Level(), summon.reqLevel()};
  setActive(Btn_Create, isRanked);
  GuildBattleRules::applyConditions(Btn_Create, toOpen(opening, texts));
  setActive(Btn_Enter_Fake, !isRanked);
  GuildBattleRules::applyConditions(Btn_Enter_Fake, toOpenWithoutRank(opening, texts));
  // Joining works from the field; elsewhere the button is disabled and carries a message with the
  // reason.
  GUIHelper::SetInteractable(Btn_Enter, WorldProxy::isInField(), Toast::Key("notinfield"));
  bool isActive = summon.isActive;
  setActive(Btn_Enter, isActive);
  // The duration comes from the table row, which a field may lack; the label then keeps its text.
  if (tmp_duration && summon.info) {
    auto time = TimeStringUtil::GetTimeString(summon.info->duration, TimeStringUtil::fmtStr().plain);
    GUIHelper::setFormat(tmp_duration, {time});
  }
  if (stoneWidget) stoneWidget->Set(*shown, summon.fieldId, summon.name, summon.reqStones(), isActive);
  // These labels sit on the battle panel, which is hidden while the boss isn't open.
  if (isActive) {
    GUIHelper::setRate(tmp_participants, summon.curPlayers, maxPlayers);
    UITimeUpdater::SetRemainTime(tmp_playTime, summon.playEnd);
  }
  setActive(cooltimePanel, rests);
  // Stays on during a rest, together with the rest panel.
  setActive(readyPanel, !isActive);
  setActive(battlePanel, isActive);
  setActive(summonedEffect, isActive);
  setActive(joinableEffect, isActive);
  // Draws the rows again, so their state and highlight match the page after a reply or a new
  // selection.
  if (grid) grid->Refresh(true);
}

// Too few stones give a message and false. With enough stones the answer depends on whether the
// content is locked.
bool GuildSummonPage::mayCreate(const DataStore::Guild& guild, ContentType content, const GuildSummon& summon) {
  if (guild.hasSkylight(summon.reqStones())) return !ContentsLockManager::isBattleLocked(content);
  Toast::ShowMsg(Toast::Key("guildraid.notenoughstone"));
  return false;
}

void GuildSummonPage::onCreated() {
  // Redraws first, so the page shows the new summon even when there is no effect to play.
  Invalidate();
  if (!summonEffect) return;
  summonEffect->setActive(true);
  // The effect isn't destroyed when it ends, so the same node can play again at the next
  // summoning.
  EffectAutoDestroy::Init(*summonEffect, {.battleResrcPool = false, .shouldDestroy = false});
}

}  // namespace Kelvo
