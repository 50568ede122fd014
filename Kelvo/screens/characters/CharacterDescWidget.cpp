/*
 * Fills a character sheet from a live unit or a MonsterInfo, with an optional guild record. The
 * Set() overloads end in DoSet(), which stores the input and redraws at once, so DoInvalidate()
 * can later redraw from the stored fields. The ability values come from abilities(), but for the
 * player's own character the session is asked first for battle power, attack and defence.
 * InfoWidget puts the sheet in a scroll view and forwards redraws to it.
 */
#include "Kelvo/screens/characters/CharacterDescWidget.h"

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/ScrollView.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/characters/CharacterStatsWidget.h"
#include "Kelvo/screens/guild/GuildDescTool.h"
#include "Kelvo/ui/game/ChaoDescTool.h"
#include "Kelvo/ui/game/ChaoMarkWidget.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "Kelvo/ui/game/MonsterClassWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/game/SkillDescTool.h"
#include "Kelvo/ui/game/SkillIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeStringUtil.h"

namespace Kelvo {

RECORDS(CharacterDescWidget, InfoWidget)

using SceneHelper::setActive;

// --- plain template

// Two blocks, side by side if the screen is wide enough.
void CharacterDescWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float line = 26;
  // Height used so far in the current block. Parts placed without changing it share a line, so
  // each finished line must add its own height before the next part is placed.
  float down = 0;
  Live<Node> block;
  auto begin = [&](const char* name) {
    block = create(name, &node).add<Rect>().node();
    down = 0;
  };
  // Call this after the last line of a block, because the block's height is whatever `down` has
  // reached by then.
  auto end = [&] { setFixedLayout(*block, {look.column, down}); };
  auto place = [&]<class T>(T& part, float left, float right, float height) -> T& {
    return below(part, down, height, Vector2::one * look.gap / 2, {left, right});
  };
  auto text = [&](const char* name, float left, float right, TextSide side, float height = line) -> Live<Label> {
    return place(addText(*block, name, look.small, side), left, right, height);
  };

  begin("who");
  tmp_name = text("tmp_name", 0, 0.7f, TextSide::Left, 30);
  tmp_name->setSize(look.large);
  tmp_name->colour = look.title;
  tmp_lv = text("tmp_lv", 0.7f, 1, TextSide::Right, 30);
  down += 34;
  classType = place(addPlain<MonsterClassWidget>(*block, "classType"), 0, 0.5f, line);
  classType->tmp_label->setSize(look.small);
  tmp_race = text("tmp_race", 0.5f, 1, TextSide::Right);
  down += line;
  expSlider = addGauge(*block, "expSlider", {}, {}, look.title);
  place(*expSlider, 0, 1, 4);
  down += 4;
  tmp_exp = text("tmp_exp", 0, 1, TextSide::Right, 20);
  addCaption(*tmp_exp, "points", "exp");
  down += 20;
  tmp_createdate = text("tmp_createdate", 0, 1, TextSide::Left, 20);
  tmp_createdate->colour = look.faint;
  // The localised text is a pattern that showOwn() fills with the creation date.
  localize(*tmp_createdate, "etcmsg", "begun").textSetByCode = true;
  auto& chao = addPart(*block, "chao", {}, {});
  place(Rect::of(chao), 0.65f, 1, 20);
  chaoMark = addPlain<ChaoMarkWidget>(chao, "chaoMark");
  pin(chaoMark->node(), {0, 0.5f}, {});
  tmp_chaoName = addLine(chao, "tmp_chaoName", {0, 0}, {1, 1}, 24, 0);
  down += 26;
  int column = 0;
  // Each pass fills one third of the width, with left edges at 0, 1/3 and 2/3. The caption goes at
  // `down` and the number 18 below it; then `down` is set back so that the next column starts at
  // the same height. The step past both lines follows after the loop.
  for (auto [label, caption] :
       {std::pair(&tmp_battlepower, "Power"), {&tmp_attack, "Attack"}, {&tmp_defense, "Defence"}}) {
    float left = float(column++) / 3;
    auto name = text("caption", left, left + 1 / 3.f, TextSide::Centre, 18);
    name->colour = look.faint;
    name->setText(caption);
    down += 18;
    *label = text("number", left, left + 1 / 3.f, TextSide::Centre);
    (*label)->setSize(look.normal);
    down -= 18;
  }
  down += 18 + line + look.gap;

  tmp_desc = text("tmp_desc", 0, 1, TextSide::Left, 60);
  tmp_desc->setWraps(true);
  down += 64;
  auto& guild = addPart(*block, "guildPanel", {}, {});
  place(Rect::of(guild), 0, 1, line);
  guildPanel = guild;
  guildMark = addPlain<GuildMarkWidget>(guild, "guildMark");
  guildMark->setNative = false;
  Rect::of(guildMark->node()).setSize({24, 24});
  pin(guildMark->node(), {0, 0.5f}, {});
  tmp_guildName = addLine(guild, "tmp_guildName", {0.1f, 0}, {0.42f, 1});
  tmp_guildPosition = addLine(guild, "tmp_guildPosition", {0.42f, 0}, {0.72f, 1}, look.gap, look.gap);
  for (auto& label : {tmp_guildName, tmp_guildPosition}) shrinkToFit(*label);
  tmp_guildJoinDate = addLine(guild, "tmp_guildJoinDate", {0.72f, 0}, {1, 1}, 0, 0, TextSide::Right);
  auto noGuild = text("noGuildPanel", 0, 1, TextSide::Left);
  noGuild->colour = look.faint;
  localize(*noGuild, "etcmsg", "noguild");
  noGuildPanel = noGuild->node();
  down += line;
  end();

  begin("abilities");
  using enum MonsterAbilityType;
  // Only a right-hand row moves `down`, so the twelve entries take six lines of 32, or 192 in all.
  // Keep the count even: with an odd one, the height of the last row would be missing and the
  // skills would be placed over it.
  static constexpr std::pair<MonsterAbilityType, int> abilities[] = {
      {Strength, 50},        {Intelligence, 50},   {Agility, 50},        {Stamina, 50},
      {MaxHp, 500},          {MaxMp, 200},         {PhysicalAttack, 50}, {MagicalAttack, 50},
      {PhysicalDefense, 50}, {MagicalDefense, 50}, {CriticalChance, 1},  {EvadeChance, 1}};
  bool isRight = false;
  for (auto [type, gauge] : abilities) {
    auto& row = addPlain<CharacterStatsWidget>(*block, "stat");
    row.type = type;
    row.setStateColors.maxGauge = gauge;
    place(row, isRight ? 0.5f : 0, isRight ? 1 : 0.5f, 28);
    if (isRight) down += 32;
    isRight = !isRight;
  }
  constexpr float skill = 44;  // all six fit into the narrow columns of wide screens
  skills = addPlainGrid(*block, "skills", {skill, skill});
  skills->node().get<GridLayout>()->setStretches(false);
  constexpr float skillRow = skill + 2 * look.gap;
  place(Rect::of(skills->scroll->node()), 0, 1, skillRow);
  down += skillRow;
  end();
  node.add<PlainLayout>();
  node.add<LayoutSize>().setPreferred({2 * look.column + 3 * look.gap, -1});
  addBackground(node);
}

// --- setting the content

void CharacterDescWidget::onWake() { stats_ = node().getBelow<CharacterStatsWidget>(true); }

void CharacterDescWidget::Set(const Ref<Monster>& who, const Ref<GuildJoinStateSchema>& guild) {
  unit_ = who;
  DoSet(who ? who->info() : nullptr, guild);
}

void CharacterDescWidget::Set(const Ref<MonsterInfo>& who, const Ref<GuildJoinStateSchema>& guild) {
  // Must be reset before DoSet(), which builds a context of its own only if there is no unit. A
  // unit left from an earlier call would otherwise keep supplying the abilities.
  unit_ = nullptr;
  DoSet(who, guild);
}

void CharacterDescWidget::Set(const Ref<MonsterInfo>& who, uint64_t guildId, const Text& guildName, uint64_t mark) {
  auto guild = make<GuildJoinStateSchema>();
  guild->guildId = guildId;
  guild->guildName = guildName;
  guild->mark = mark;
  guild->joined = guild_.joined;
  guild->memberType = guild_.rank;
  Set(who, guild);
}

void CharacterDescWidget::DoSet(const Ref<MonsterInfo>& who, const Ref<GuildJoinStateSchema>& guild) {
  info_ = who;
  // Resetting first means that a null `guild` leaves the id at 0, which showGuild() treats as
  // having no guild.
  guild_ = {};
  if (guild) guild_ = {guild->guildId, guild->mark, guild->guildName, guild->joined, guild->memberType};
  chaoStep_ = who ? who->chaoGrade : ChaoticDefinition::ChaoGrade();
  // Built from a copy, so the abilities stay those of the moment of this call even if the caller
  // changes `who` later. `info_` still refers to the caller's object, so a redraw does pick up a
  // changed name or level.
  ownContext_ = who && !unit_ ? std::make_shared<MonsterAbilityContext>(clone(who)) : nullptr;
  DoInvalidate();
}

// Returns null if neither a unit nor a MonsterInfo is set. The pointer belongs to the unit or to
// `ownContext_`, so fetch it anew for each redraw instead of keeping it.
MonsterAbilityContext* CharacterDescWidget::abilities() const {
  return unit_ ? &unit_->abilities() : ownContext_.get();
}

// --- redraw

void CharacterDescWidget::DoInvalidate() {
  if (info_)
    showCharacter();
  else
    clear();
  // Guild and chaotic grade are stored apart from `info_`, so they are drawn without a character
  // too. This comes after clear(), which blanks the grade's name.
  showGuild();
  if (chaoMark) chaoMark->Set(chaoStep_);
  GUIHelper::setText(tmp_chaoName, ChaoDescTool::GetCalcChaoNickName(chaoStep_));
  setActive(tmp_chaoName, chaoStep_ != ChaoticDefinition::ChaoGrade());
}

// The second test also protects showOwn(), which uses the session's team info without checking it
// for null.
static bool isOwn(const MonsterInfo& info) { return info.teamId == Session::teamId() && Session::getTeamInfo(); }

void CharacterDescWidget::showCharacter() {
  // Recalculates the abilities before showPower() and the stat rows below read them.
  if (auto* context = abilities()) context->applyAndCalcAll();
  // May be null if the table has no row for the race. The parts that need the row are then
  // skipped, including showSkills(), which looks it up again without a check.
  auto row = Data::row<ChrTable>(info_->raceType);
  // A character with a team id gets the player's name; id 0 means there is no player, so the name
  // is built from the unit's own data.
  GUIHelper::setText(tmp_name, info_->teamId ? Text(info_->teamName) : MonsterDescTool::BuildName(*info_));
  setActive(tmp_lv, true);
  GUIHelper::setLevel(tmp_lv, info_->level);
  setActive(tmp_exp, isOwn(*info_));
  if (isOwn(*info_)) showOwn();
  GUIHelper::setText(tmp_desc, MonsterDescTool::BuildDesc(info_->raceType));
  if (row) GUIHelper::setText(tmp_race, MonsterDescTool::BuildRaceGroupName(toText(row->raceGroupType)));
  setActive(classType, true);
  if (classType && row) classType->Set(row->classType);
  showPower();
  // The rows are collected once, in onWake(). Before that the list is empty and no stat is drawn,
  // and rows added later aren't updated.
  for (auto& stat : stats_)
    if (stat) stat->Set(abilities());
  if (skills && row) showSkills();
}

void CharacterDescWidget::showOwn() {
  auto& team = *Session::getTeamInfo()->team;
  GUIHelper::SetExp(Data::table<GameParameters>()->monsterExpTableId, GradeType::None, team.exp, tmp_exp, expSlider);
  GUIHelper::setFormat(tmp_createdate, {TimeStringUtil::ConvertToDateString(team.created)});
}

// For the player's own character, shows the current values instead of those passed to Set().
void CharacterDescWidget::showPower() {
  // `fresh` must live until the end of the method, since `context` is only a plain pointer into
  // it. If the session has no context, the values fall back to those of abilities().
  auto fresh = isOwn(*info_) ? Session::GetAbilityContext() : nullptr;
  auto* context = fresh ? fresh.get() : abilities();
  if (!context) return;
  GUIHelper::setInt(tmp_battlepower, context->getBattlePower());
  GUIHelper::setFloat(tmp_attack, BattleParameter::calcAttackPower(*context), 0, true);
  GUIHelper::setFloat(tmp_defense, BattleParameter::calcDefensePower(*context), 0, true);
}

void CharacterDescWidget::showSkills() {
  auto race = Data::row<ChrTable>(info_->raceType)->GetSkillId();
  auto all = Data::table<SkillTable>()->GetSkills(race);
  if (all.isEmpty()) return Logger::error(format("Not found skill id, skill id: {0}", race));
  List<Ptr<const SkillData>> learned = empty;
  for (auto& skill : all)
    if (!skill->isDefault) learned.add(skill->Build(uint8_t(info_->getSkillLevel(skill->skillType))));
  skills->show<SkillIconWidget>(*this, learned, [](CharacterDescWidget& self, auto& skill, SkillIconWidget& cell) {
    cell.Set(skill, self.info_->getSkillLevel(skill->skillType), false);
    // Removes the handler of an earlier redraw. If the grid hands out the same cell again, one tap
    // would otherwise call onSkillSelected() several times.
    cell.callback.clear();
    cell.callback.add(self, [](CharacterDescWidget& self, SkillIconWidget& icon) { self.onSkillSelected(icon); });
  });
  // Each redraw puts the list back to its start, even if the character is the same.
  skills->setPos(0);
}

void CharacterDescWidget::onSkillSelected(const SkillIconWidget& icon) {
  // clear() leaves the skill cells alone, so a tap can still arrive when there is no character to
  // describe the skill for.
  if (!info_ || !icon.skillData()) return;
  auto& skill = *icon.skillData();
  // Takes the place of the race's description until the next redraw, when showCharacter() writes
  // that one again.
  GUIHelper::setText(tmp_desc, SkillDescTool::buildDesc(*info_, skill));
  if (onSkillClicked) onSkillClicked(skill);
}

// Empties the sheet when there is no character. Attack and defence show 0, whereas the battle
// power becomes blank; level and class are hidden and come back in showCharacter().
void CharacterDescWidget::clear() {
  for (auto& label : {tmp_name, tmp_desc, tmp_race, tmp_battlepower, tmp_chaoName}) GUIHelper::setText(label, "");
  setActive(tmp_lv, false);
  setActive(classType, false);
  for (auto& stat : stats_)
    if (stat) stat->Set(nullptr);
  GUIHelper::setInt(tmp_attack, 0);
  GUIHelper::setInt(tmp_defense, 0);
}

void CharacterDescWidget::showGuild() {
  // The id alone decides: a guild record with id 0 counts as no guild, even if it has a name.
  bool hasGuild = guild_.id != 0;
  setActive(guildPanel, hasGuild);
  setActive(noGuildPanel, !hasGuild);
  setActive(guildMark, hasGuild);
  setActive(tmp_guildName, hasGuild);
  // The labels keep the texts of the previous guild, but in the plain template they are inside the
  // panel that was just hidden.
  if (!hasGuild) return;
  if (guildMark) guildMark->Set(guild_.id, guild_.mark);
  GUIHelper::setText(tmp_guildName, guild_.name);
  GUIHelper::setText(tmp_guildPosition, GuildDescTool::buildMemberType(guild_.rank));
  GUIHelper::setText(tmp_guildJoinDate, TimeStringUtil::ConvertToDateString(guild_.joined));
}

// --- InfoWidget

void InfoWidget::plain(Node& node) {
  node.add<FitContent>();
  auto& size = node.add<LayoutSize>();  // takes more of the available height than other lists
  size.setMin({-1, 420});
  size.setFlexible({-1, 1});
  auto& content = addPlainScroll(node, "scroll");
  // addPlainScroll() returns the content, so the view itself has to be looked up among the nodes
  // above it.
  auto& view = *content.node().getAbove<ScrollView>();
  Rect::of(view.node()).fill();
  scroll = view;
  desc = addPlain<CharacterDescWidget>(content.node(), "desc");
  content.node().add<LineLayout>();
  content.node().add<FitContent>().setFit(Axis::Vertical, Fit::Preferred);
}

void InfoWidget::toTop() {
  if (scroll) scroll->setNormalized({1, 1});
}

// The sheet holds all the data, so this redraws it directly; Set() must have reached `desc` before
// there is a character to show.
void InfoWidget::DoInvalidate() {
  if (desc) desc->DoInvalidate();
}

}  // namespace Kelvo
