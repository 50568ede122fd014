/*
 * Runs the battle panels of the guild modes: two dungeons with a time limit, a flag battle between
 * a red and a blue side, and a field with sky light towers. The frame methods read the times from
 * the battle's parameters or from the elapsed ticks of the simulation, so no countdown is stored
 * here. In the flag battle, onEvent turns notifications into notices, score changes and flag
 * colours, while the entity methods keep flagMark_ pointing at the flag's mark on the minimap. The
 * base class must be initialised first, because the refresh methods reach the battle through
 * simul(). The plain methods build the widgets that all of this fills.
 */
#include "Kelvo/battle/widgets/GuildBattleUIs.h"

#include <cstdlib>

#include "engine/ui/Plain.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/DamageRankingWidget.h"
#include "Kelvo/battle/widgets/PlainBoard.h"
#include "Kelvo/battle/widgets/PlainNotices.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/maps/MinimapWidget.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/ModeObjects.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(GuildRaidDungeonUI, GuildExpDungeonUI, GuildPvPUI, GuildBattleFieldUI)

using SceneHelper::setActive;

// The callback copies both arguments, so it can run long after this call has returned. The lock is
// tested when it runs, not when it is made. Without a page the window just opens, and a page is
// called with the guild id 0.
Callback<> guildWindowOpener(GuildPage page, bool clearWindowStack) {
  return [=] {
    if (ContentsLockManager::isLocked(ContentLockType::Guild)) return;
    auto window = WindowManager::open<GuildWindow>(clearWindowStack);
    if (window && page) (window.get()->*page)(0);
  };
}

// --- dungeons

template <class Param>
static void showLimit(const DungeonUI& ui, const Live<BattleTimer>& timer) {
  // Null without a simulation, in which case the timer keeps its current state.
  auto param = ui.simul() ? ui.simul()->param().template as<Param>() : nullptr;
  if (!param || !timer) return;
  // The area index is negative until the first area begins. Until then the timer stays hidden and
  // limitTime isn't read.
  bool hasBegun = param->curArea >= 0;
  setActive(timer, hasBegun);
  if (hasBegun) timer->SetRemainTimeUntil(param->limitTime);
}

// The window can't open right away, since the field has to be entered first. The opener is
// therefore handed over as a callback.
static void leaveFor(GuildPage page) { FieldBattleSceneParam::GoBackToField(guildWindowOpener(page)); }

void GuildRaidDungeonUI::onFrame() {
  DungeonUI::onFrame();
  showLimit<GuildRaidBattleParam>(*this, timer);
}
void GuildRaidDungeonUI::OnExit() {
  // The action captures nothing, so it doesn't depend on this panel when the player confirms.
  confirmExit("confirm_exit_dungeon", [] { leaveFor(&GuildWindow::showGuildRaid); });
}

void GuildExpDungeonUI::onFrame() {
  DungeonUI::onFrame();
  showLimit<GuildExpDungeonBattleParam>(*this, timer);
}
void GuildExpDungeonUI::OnExit() {
  confirmExit("confirm_exit_dungeon", [] { leaveFor(&GuildWindow::showGuildExpDungeon); });
}

// --- flag battles

Ref<GuildPvPBattleParam> GuildPvPUI::param() const {
  // Looked up anew on each call and null without a simulation, so callers have to test the result.
  return simul() ? simul()->param().as<GuildPvPBattleParam>() : nullptr;
}

// Passes a copy to the base class, because the world is still needed for the minimap afterwards.
void GuildPvPUI::init(Ref<BattleSimulation> simul) {
  DungeonUI::init(simul);
  if (minimap) minimap->init(simul->world().fieldData(), false);
  refreshTimer();
  refreshScoreBoard();
  auto menu = MainUI::mainMenuWindow();
  if (menu && menu->minimap) setActive(menu->minimap->root, true);
}

void GuildPvPUI::onFrame() {
  DungeonUI::onFrame();
  if (!simul()) return;
  setActive(wavePanel, false);  // preparing an area shows it again
  refreshTimer();
}

// Counts towards one of three ticks: startTick before the battle, then limitTick, and extendedTick
// if the limit has passed with equal scores. With 2:2 at the limit the extended sign replaces the
// title, whereas 3:2 keeps limitTick and the title. As nothing is remembered, a change of the
// scores takes effect on the next frame.
void GuildPvPUI::refreshTimer() {
  auto now = param();
  if (!now) return;
  bool isExtended = now->started() && TimeUtil::isExpired(now->limitTick) && now->redScore == now->blueScore;
  int64_t end = !now->started() ? now->startTick : isExtended ? now->extendedTick : now->limitTick;
  if (timer) timer->SetRemainTimeUntil(end);
  setActive(extended, isExtended);
  setActive(timerTitle, !isExtended);
}

void GuildPvPUI::refreshScoreBoard() {
  auto now = param();
  if (!now) return;
  GUIHelper::setInt(redScore, now->redScore);
  GUIHelper::setInt(blueScore, now->blueScore);
  if (redGuild) redGuild->setText(now->GetGuildName(MonsterTeamFlagType::Red));
  if (blueGuild) blueGuild->setText(now->GetGuildName(MonsterTeamFlagType::Blue));
}

// Has no effect while there is no mark, which is the case without a minimap or after the flag was
// removed.
void GuildPvPUI::setFlagColour(int teamFlag) {
  if (flagMark_) flagMark_->SetTowerColor(teamFlag, 1);
}

// Only enemies are marked, so units that were added before the hero get their marks now.
static void markUnits(MinimapWidget& minimap, const BattleWorld& world) {
  for (auto& unit : world.all<Monster>()) minimap.AddEntity(*unit);
}

// The mark of a flag is kept, so that later events can recolour it without a search. The hero's
// arrival marks the monsters again, as the ones added earlier couldn't yet be told apart as
// enemies.
void GuildPvPUI::onEntityAdded(Entity& entity) {
  auto mark = minimap ? minimap->AddEntity(entity) : nullptr;
  if (minimap && WorldProxy::instance && WorldProxy::instance->isHero(&entity)) markUnits(*minimap, simul()->world());
  auto* flag = dynamic_cast<Flag*>(&entity);
  if (!flag) return;
  flagMark_ = mark;
  // The flag may already have a holder when it is added, so its colour can't wait for the next
  // event.
  if (auto now = param()) setFlagColour(now->getPlayerTeamFlag(flag->holder()));
}

// Forgets the mark before the minimap removes the entity. Any flag clears it, so this relies on
// there being one flag at a time.
void GuildPvPUI::onEntityRemoved(Entity& entity) {
  if (dynamic_cast<Flag*>(&entity)) flagMark_ = nullptr;
  if (minimap) minimap->RemoveEntity(entity);
}

// Null if the entity with this id isn't a flag. Dereferences simul() without a test, which holds
// because onEvent returns early when param() is null, as it is without a simulation.
static Flag* flagOf(const GuildPvPUI& ui, const GuildPvPBattle_StateNotify& notify) {
  return dynamic_cast<Flag*>(ui.simul()->world().findEntity(notify.flagId));
}

// Shared by a drop and a score, since both take the flag from its holder. Observer stands for
// neither side here, as it does for a draw in showEnd.
void GuildPvPUI::dropFlag(const GuildPvPBattle_StateNotify& notify) {
  if (auto* flag = flagOf(*this, notify)) flag->Drop(notify.flagPos);
  setFlagColour(MonsterTeamFlagType::Observer);
}

void GuildPvPUI::onEvent(const GuildPvPBattle_StateNotify& notify) {
  using enum GuildPvPBattle_StateNotify::EventType;
  auto now = param();
  if (!now) return;
  // Translates the team id into a side once, because capture, score and end all need it. A side
  // may have no guild, for instance Observer after a draw, so the guild is tested before its name
  // is read.
  int side = now->getPlayerTeamFlag(notify.teamId);
  auto guild = now->guilds.get(side);
  Text name = guild ? guild->name : Text("");
  switch (notify.evt) {
    case BattleStarted:
      return showNotice(start);
    case FlagCaptured:
      // If the flag isn't found, the colour and the notice still follow the event.
      if (auto* flag = flagOf(*this, notify)) flag->Hold(notify.teamId);
      setFlagColour(side);
      showNotice(flagCaptured);
      return GUIHelper::setParamToLocalString(flagCapturedTxt, {name});
    case FlagDropped:
      dropFlag(notify);
      return showNotice(flagDropped);
    case Scored:
      // Changes the scores that refreshTimer compares, so a goal that breaks a tie in the extended
      // time also ends the extended sign on the next frame.
      now->addScore(side);
      dropFlag(notify);
      showNotice(scored);
      // Both marks are set each time, so the mark of the side that scored before goes out.
      setActive(redScored, side == MonsterTeamFlagType::Red);
      setActive(blueScored, side == MonsterTeamFlagType::Blue);
      return GUIHelper::setParamToLocalString(scoredTxt, {name});
    case BattleEnded:
      showEnd(side);
      // This text names the winner and the winner's points to both sides. The player's own points
      // are set separately in showEnd.
      return GUIHelper::setParamToLocalString(victoryTxt,
                                              {name, Data::table<GameParameters>()->guildPvP->winner_point});
    default:
      return;
  }
}

// Observer as the winner means a draw. Otherwise the hero's team decides, and without a hero the
// result is shown as a defeat. Exactly one of the three titles ends up active.
void GuildPvPUI::showEnd(int winner) {
  auto world = WorldProxy::instance;
  auto* hero = world ? world->heroMonster() : nullptr;
  bool isDraw = winner == MonsterTeamFlagType::Observer;
  bool isWon = !isDraw && hero && hero->teamFlag == winner;
  for (auto& notice : {start, flagCaptured, flagDropped, scored}) setActive(notice, false);  // the panel covers them
  setActive(end, true);
  setActive(end_draw, isDraw);
  setActive(end_win, isWon);
  setActive(end_lose, !isDraw && !isWon);
  setActive(drawTxt, isDraw);
  setActive(victoryTxt, !isDraw);
  auto& rules = *Data::table<GameParameters>()->guildPvP;
  int points = isDraw ? rules.draw_point : isWon ? rules.winner_point : rules.loser_point;
  // The sign is part of the format, so the number itself must be positive: 5 gives "+5", 0 gives
  // "+0" and -3 gives "-3".
  if (pointTxt) pointTxt->setText(format(points < 0 ? "-{0}" : "+{0}", std::abs(points)));
}

// Unlike the dungeons, this asks for no particular page and has the window stack cleared.
void GuildPvPUI::OnExit() {
  confirmExit("confirm_exit_dungeon", [] { FieldBattleSceneParam::GoBackToField(guildWindowOpener(nullptr, true)); });
}

// --- sky light towers

void GuildBattleFieldUI::init(Ref<BattleSimulation> simul) {
  // Has to come first, since refreshTimer uses simul() without a test.
  DungeonUI::init(std::move(simul));
  refreshTimer();
  setPlaying(false);
}

void GuildBattleFieldUI::setPlaying(bool on) { setActive(playing, on); }

// Elapsed ticks can be negative before the battle starts. They then count as 0, so the timer
// stands at 60 seconds until the start, and 45 seconds later it shows 15.
void GuildBattleFieldUI::refreshTimer() {
  constexpr float duration = 60;  // seconds
  if (timer) timer->SetRemainTime(GameTime::secToTicks(duration), std::max<int64_t>(simul()->elapsedTicks(), 0));
}

void GuildBattleFieldUI::onFrame() {
  DungeonUI::onFrame();
  if (!simul()) return;
  refreshTimer();
  auto menu = MainUI::mainMenuWindow();
  if (!menu || !menu->minimap) return;
  // Each tower gets the same team value, so the remaining rate is what changes from frame to
  // frame.
  for (auto& tower : simul()->world().all<SkyLightTower>())
    menu->minimap->SetTowerState(tower->getUid(), MonsterTeamFlagType::Observer, tower->GetRemainRate());
}

// --- plain templates

using namespace PlainParts;

void GuildRaidDungeonUI::plain(Node& node) {
  // Creates the wave panel that removeWavePanel destroys, so the two calls can't be swapped.
  DungeonUI::plain(node);
  removeWavePanel(*this);
  timer = addTimer(node);
  damageRankWidget = addRanking<DamageRankingWidget>(node);
}

void GuildExpDungeonUI::plain(Node& node) {
  DungeonUI::plain(node);
  removeWavePanel(*node.get<GuildExpDungeonUI>());
  node.get<GuildExpDungeonUI>()->timer = addTimer(node);
}

void GuildBattleFieldUI::plain(Node& node) {
  DungeonUI::plain(node);
  removeWavePanel(*node.get<GuildBattleFieldUI>());
  node.get<GuildBattleFieldUI>()->timer = addTimer(node);
  skipPlainFields(node, {"playing"});
}

void GuildPvPUI::plain(Node& node) {
  constexpr const char* texts = "guildbattle";
  DungeonUI::plain(node);
  removeWavePanel(*this);
  timer = addTimer(node);
  // The tuples hold pointers to the members, so one pass builds a side's plate and stores its
  // parts. The factor -1 puts red on the left and 1 puts blue on the right.
  for (auto [label, guild, mark, name, side] : {std::tuple(&redScore, &redGuild, &redScored, "red", -1.f),
                                                {&blueScore, &blueGuild, &blueScored, "blue", 1.f}}) {
    constexpr Vector2 size{104, 54};
    auto& plate = addPicture(node, name, {}, size, HudLook::glass, look.round);
    // In landscape the centres lie at 510 - 54 = 456 and 510 + 54 = 564. They are 108 apart, which
    // leaves a gap of 4 between plates 104 wide.
    placeByOrientation(plate.node(), {0.5f, 1}, {510 + side * 54, 100}, {242 + side * 54, 172});
    auto& score = addText(plate.node(), "score", {0, -9}, {size.x, 36}, look.large);
    auto& owner = addText(plate.node(), "guild", {0, 16}, {size.x - look.gap, 20}, look.small);
    // Guild names vary in length, while the plate has a fixed width.
    shrinkToFit(owner);
    score.colour = owner.colour =
        MonsterTeamFlagType::getColor(side < 0 ? MonsterTeamFlagType::Red : MonsterTeamFlagType::Blue);
    *label = score;
    *guild = owner;
    auto& last = addPicture(plate.node(), "last", {0, -24}, {32, 4}, look.title);
    last.node().setActive(false);
    *mark = last.node();
  }
  // A child of the timer, so it moves and disappears together with it.
  auto& longer = addText<ShadedLabel>(timer->node(), "extended", {0, -30}, {120, 22}, look.small);
  longer.colour = look.title;
  localize(longer, texts, "extended");
  longer.node().setActive(false);
  extended = longer.node();

  auto& notices = addNotices(node);
  // Only the node is kept, because this text has no values to fill in, unlike the ones for a
  // capture or a score.
  start = PlainParts::addNotice(notices, texts, "start").node();
  for (auto [notice, label, key] : {std::tuple(&flagCaptured, &flagCapturedTxt, "flagcaptured"),
                                    {&flagDropped, &flagDroppedTxt, "flagdropped"},
                                    {&scored, &scoredTxt, "scored"}}) {
    *label = PlainParts::addNotice(notices, texts, key);
    *notice = (*label)->node();
  }

  auto& end = addEnd(node, 130);
  // The local variable hides the member of the same name, hence the explicit this.
  this->end = end;
  // The three titles share one place, which works because showEnd activates a single one. The same
  // goes for the two texts below.
  for (auto [part, key] : {std::pair(&end_win, "win"), {&end_draw, "draw"}, {&end_lose, "lose"}}) {
    auto& title = addText(end, key, {0, 40}, {400, 36}, look.large);
    title.colour = look.title;
    localize(title, texts, key);
    *part = title.node();
  }
  for (auto [label, key] : {std::pair(&victoryTxt, "victory"), {&drawTxt, "nobody"}}) {
    auto& text = addText(end, key, {0, 4}, {400, 30}, look.normal);
    localize(text, texts, key);
    *label = text;
  }
  // The panel is 130 high and reaches from -65 to 65. The title covers 22 to 58, the text -11 to
  // 19 and the points -52 to -16, so the lines don't touch.
  pointTxt = addText(end, "points", {0, -34}, {400, 36}, look.large);

  minimap = addPlain<MinimapWidget>(node, "minimap");  // covers the one on the main screen, which has no flag
  skipPlainFields(node, {"timerTitle"});
}

}  // namespace Kelvo
