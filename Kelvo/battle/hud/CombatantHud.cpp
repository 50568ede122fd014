/*
 * Runs the plate over a combatant, with its name, guild, marks, health bar and damage numbers.
 * init() binds the plate to a unit, and Invalidate() works out the unit's relation to the hero and
 * from it the texts and colours. onFrame() handles the layout, lets the highlight run out and
 * refreshes the bar, where values already shown are skipped. destroy() ends the registrations and
 * returns the plate to the pool if there is one, so init() must also reset what an earlier unit
 * left behind.
 */
#include "Kelvo/battle/hud/CombatantHud.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/hud/CombatantHudPool.h"
#include "Kelvo/battle/hud/DamageCounter.h"
#include "Kelvo/battle/hud/ShadedLabel.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleTime.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "Kelvo/ui/game/ChaoDescTool.h"
#include "Kelvo/ui/game/ChaoMarkWidget.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "Kelvo/ui/game/NationWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/battle/units/MonsterState.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

RECORDS(CombatantHud)

// --- relation to the hero

HudTypeSub CombatantHud::relationOf(const RelationInfo& info, bool isHpColor) {
  if (info.type == HudType::Monster) {
    // The order decides: a companion or guard keeps its own relation whatever its level.
    if (info.company) return HudTypeSub::Company;
    if (info.guard) return HudTypeSub::Guard;
    // For a hero of level 30, a monster of level 52 is StrongestMob, 42 StrongerMob, 31 NormalMob
    // and 30 WeakenMob.
    if (info.levelsAbove >= 22) return HudTypeSub::StrongestMob;
    if (info.levelsAbove >= 12) return HudTypeSub::StrongerMob;
    return info.levelsAbove >= 1 ? HudTypeSub::NormalMob : HudTypeSub::WeakenMob;
  }
  if (info.type != HudType::Player) return HudTypeSub::Default;
  if (info.hero) return HudTypeSub::Me;
  if (info.observer) return HudTypeSub::Observer;
  if (info.party) return HudTypeSub::Party;
  // Guild membership counts only for the health bar. A guild mate outside the party therefore has
  // a friendly bar, but a name in the colour of Other.
  return isHpColor && info.guild ? HudTypeSub::Guild : HudTypeSub::Other;
}

HudTypeSub CombatantHud::getRelation(bool isHpColor) const {
  auto monster = proxy ? proxy->monster() : nullptr;
  auto& world = WorldProxy::instance;
  if (!monster || !monster->info() || !world || !Session::IsReady()) return HudTypeSub::Default;
  RelationInfo info{.type = type};
  if (type == HudType::Monster) {
    // A summoned unit has an owner, and counts as company when it is on the hero's side.
    bool isSummonedAlly = monster->ownerId() != 0 && world->isOnMySide(*proxy);
    info.company = world->IsCompany(*monster) || isSummonedAlly;
    info.guard = monster->teamFlag == MonsterTeamFlagType::Guard;
    info.levelsAbove = monster->Level() - Session::getHeroLevel();
  } else if (type == HudType::Player) {
    uint64_t guild = monster->getInfo().guildId;
    info.hero = proxy->isUser();
    info.observer = monster->checkState(MonsterStateType::CheatHide);
    info.party = PartyManager::instance && PartyManager::instance->isMember(monster->teamId());
    // 0 stands for no guild; without the first test, two players without a guild would pass as
    // guild mates.
    info.guild = guild != 0 && guild == Session::guildId();
  }
  return relationOf(info, isHpColor);
}

bool CombatantHud::isFriendly(HudTypeSub relation) {
  return relation == HudTypeSub::Me || relation == HudTypeSub::Party || relation == HudTypeSub::Guild ||
         relation == HudTypeSub::Company;
}

Text CombatantHud::withRelationColour(HudTypeSub relation, const Text& name) {
  // Indexed by the value of HudTypeSub, so the order must match the enum. Observer has no entry
  // and has to leave before the lookup.
  static constexpr std::string_view hudColors[] = {
      "ffffff",  // Me
      "cccccc",  // Other
      "00ffff",  // Party
      "ccff00",  // Guild
      "ffcc00",  // Union
      "cccc99",  // OtherGuild
      "cccccc",  // WeakenMob
      "ff9900",  // NormalMob
      "ff6600",  // StrongerMob
      "ff3333",  // StrongestMob
      "cccccc",  // Default
      "00b4ff",  // Company
      "47ff91",  // Guard
  };
  if (relation == HudTypeSub::Observer) return name;  // plates of observers are never shown
  return format("<color=#{0}>{1}</color>", hudColors[int(relation)], name);
}

void CombatantHud::RefreshHudType() {
  relationType = getRelation(false);
  relationTypeHp = getRelation(true);
  SetDirty();
}

// --- lifecycle

void CombatantHud::init(Combatant& combatant) {
  HudBase::init(combatant);
  setEnabled(true);
  if (HUDVisibleManager::Instance) HUDVisibleManager::Instance->subscribe(*this);
  // A reused plate keeps its damage counter and only clears it; a new one is loaded the first
  // time.
  if (_damageCounter)
    _damageCounter->Clear();
  else if (AssetLoader::Instance)
    _damageCounter = AssetLoader::Instance->LoadUI<DamageCounter>(ResourcePath(dmgCounterResrcPath), node(), true);
  if (_damageCounter) _damageCounter->init(combatant);

  if (fixedHud) {
    keepAt(node().worldPos());
  } else {
    auto body = combatant.character();
    auto centre = body ? body->CenterBone() : nullptr;
    // Follows the body's centre bone, or the combatant's node if there is none. The lambda holds
    // its own copy of proxy, since destroy() clears the member, and asks for the offset anew at
    // each call.
    UIFollowTarget::StartFollow(
        centre ? *centre : combatant.node(), [owner = proxy] { return owner ? owner->getAddPos() : Vector3(); }, *this);
  }
  // No real alpha or share is negative, so the setters below find a difference and write
  // everything again. Otherwise a reused plate that last had alpha 1 would return early and leave
  // its graphics as they were.
  _nameAlpha = _hpBarAlpha = -1;
  shown_ = {-1, -1, -1, -1};
  if (hpBarRoot) {
    hpBarRoot->setActive(true);
    // Collected once here, as setHPBarAlpha() has to fade each graphic of the bar.
    hpBarGraphics = hpBarRoot->getBelow<Graphic>(true);
  }
  setMarks();
  setNameAlpha(1);
  // Must be known before Invalidate(), which stops early on a hidden plate.
  if (HUDVisibleManager::Instance) visible = HUDVisibleManager::Instance->isVisible(*this);
  Invalidate();
  highlightTimer = 0;
  Refresh();
}

void CombatantHud::setMarks() {
  auto field = proxy->worldProxy() ? proxy->worldProxy()->fieldData() : nullptr;
  if (nationality) {
    bool global = field && field->type == BattleType::GlobalField && proxy->monster();
    nationality->node().setActive(global);
    if (global) nationality->Set(Nationality(proxy->monster()->teamFlag));  // each side is a nation
  }
  if (!attrIcon) return;
  auto info = proxy->monsterInfo();
  auto row = info ? info->data() : nullptr;
  auto images = Data::table<ImgTable>();
  bool hasAttr = row && row->attrType != AttributeType::None && images;
  // Switched off explicitly as well, since the plate may have shown the icon of an earlier unit.
  attrIcon->node().setActive(hasAttr);
  if (hasAttr) GUIHelper::setSprite(attrIcon, images->getAttrImg(row->attrType));
}

void CombatantHud::destroy() {
  if (_damageCounter) _damageCounter->Clear();
  if (HUDVisibleManager::Instance) HUDVisibleManager::Instance->unsubscribe(*this);
  LocalStringMgr::UnregisterInvalidator(*this);
  UIFollowTarget::StopFollow(*this);
  // From here on Refresh() and Invalidate() find no unit and leave the texts and the bar alone.
  proxy = nullptr;
  if (CombatantHudPool::Instance)
    CombatantHudPool::Instance->Release(*this);
  else
    engine::destroy(node());
}

void CombatantHud::activate(bool show) {
  // While the manager hides the plate the call is ignored altogether, also for show = false.
  if (HUDVisibleManager::Instance && !HUDVisibleManager::Instance->isVisible(*this)) return;
  SetDirty();
  highlightTimer = 0;
  Refresh();
  setNameAlpha(1);
  setShouldShow(show);
}

void CombatantHud::SetVisible(bool show) {
  visible = show;
  Invalidate();
}

void CombatantHud::OnVisibleUpdated() {
  HudBase::OnVisibleUpdated();
  if (root) root->setActive(visible);
}

// --- texts and marks

void CombatantHud::Invalidate() {
  SetDirty();
  if (root) root->setActive(visible);
  if (tmp_name) tmp_name->node().setActive(visible);
  // A hidden plate keeps its old texts and colours. SetVisible(true) comes through here again and
  // brings them up to date.
  if (!visible || !proxy) return;
  RefreshHudType();
  SetNameAndColor();
  // Changes the colour but leaves alpha alone, which belongs to setHPBarAlpha().
  if (auto image = hp && hp->fill ? hp->fill->node().get<Image>() : nullptr)
    GUIHelper::setColorWithoutAlpha(image, isFriendly(relationTypeHp) ? FriendlyHpColor : EnemyHpColor);
  if (auto info = proxy->monsterInfo()) SetGuild(info->guildId, info->guildName, info->guildMark);
}

void CombatantHud::SetNameAndColor() {
  auto info = proxy->monsterInfo();
  SetChaotic(info ? info->chaoGrade : ChaoticDefinition::ChaoGrade::None, proxy->getName());
  auto unit = proxy->monster();
  // Comes after SetChaotic() because it overwrites the same label: in guild and castle battles the
  // team's colour wins over chaos and relation.
  if (unit && unit->isPlayer()) SetCastleBattle(unit->teamFlag, proxy->getName());
}

bool CombatantHud::SetChaotic(ChaoticDefinition::ChaoGrade step, const Text& name) {
  bool chaotic = step != ChaoticDefinition::ChaoGrade::None;
  // A chaotic grade replaces the colour of the relation.
  if (tmp_name)
    tmp_name->setText(chaotic ? ChaoDescTool::ConvertTextToColorText(name, step, false, "ffffff")
                              : withRelationColour(relationType, name));
  if (chaoMark) chaoMark->Set(step);
  SetDirty();
  return chaotic;
}

void CombatantHud::SetGuild(uint64_t guildId, const Text& guildName, uint64_t markIdx) {
  SetDirty();
  if (tmp_guildname) {
    bool own = guildId != 0 && Session::guildId() == guildId;
    // Unions count for nothing in the battle types that IsUnionFieldCheck() excludes; there an
    // allied guild has the colour of any other guild.
    bool allied = DataStore::instance && DataStore::instance->IsUnion(guildId) && IsUnionFieldCheck();
    auto relation = own ? HudTypeSub::Guild : allied ? HudTypeSub::Union : HudTypeSub::OtherGuild;
    tmp_guildname->node().setActive(!guildName.isEmpty());
    tmp_guildname->setText(guildName.isEmpty() ? "" : withRelationColour(relation, guildName));
  }
  if (!guildmark) return;
  guildmark->node().setActive(markIdx != 0);
  if (markIdx != 0) guildmark->Set(guildId, markIdx);
}

bool CombatantHud::IsUnionFieldCheck() {
  auto type = WorldProxy::getBattleType();
  return type != BattleType::Arena && type != BattleType::GuildPvP && type != BattleType::CastleBattle;
}

bool CombatantHud::SetCastleBattle(int teamFlag, const Text& name) {
  auto type = WorldProxy::getBattleType();
  if (type != BattleType::GuildPvP && type != BattleType::CastleBattle) return false;
  // The result tells whether the battle type uses team colours, even if there is no label to
  // paint.
  if (!tmp_name) return true;
  auto colour = MonsterTeamFlagType::getColor(teamFlag);
  // Adding 0.5 rounds to the nearest step: 0.5 becomes 128, written as 80 in hexadecimal.
  auto part = [](float value) { return int(value * 255 + 0.5f); };
  tmp_name->setText(
      format("<color=#{0:X2}{1:X2}{2:X2}>{3}</color>", part(colour.r), part(colour.g), part(colour.b), name));
  return true;
}

void CombatantHud::showStat() {
  auto monster = proxy ? proxy->monster() : nullptr;
  // Only for players on the hero's own team.
  if (!tmp_name || !monster || !monster->isPlayer() || !proxy->isMyTeam()) return;
  auto& abilities = monster->abilities();
  auto text = proxy->getName().str();
  constexpr std::pair<const char*, MonsterAbilityType> rows[] = {{"str", MonsterAbilityType::Strength},
                                                                 {"int", MonsterAbilityType::Intelligence},
                                                                 {"agg", MonsterAbilityType::Aggressive},
                                                                 {"agi", MonsterAbilityType::Agility},
                                                                 {"stm", MonsterAbilityType::Stamina}};
  for (auto& [name, ability] : rows) text += format("\n[{0}] {1}", name, abilities.getAbilityDisp(ability));
  text += format("\n[hp] {0}/{1}", monster->getCurHp(), abilities.getAbilityDisp(MonsterAbilityType::MaxHp));
  // Takes the place of the name until SetChaotic() or SetCastleBattle() next sets the label.
  tmp_name->setText(text);
  SetDirty();
}

// --- per-frame update

void CombatantHud::onFrame() {
  if (_isDirty) Layout();
  // Never falls below zero, on which barAlpha() relies.
  highlightTimer = std::max(0.0f, highlightTimer - BattleTime::deltaTime());
  Refresh();
}

float CombatantHud::TextWidth::of(const Label& label) {
  auto* letters = label.font().get();
  // Text, font and size decide the width, so it is measured again only when one of them differs
  // from the last call.
  if (text != label.text() || font != letters || size != label.size()) {
    text = label.text();
    font = letters;
    size = label.size();
    width = label.preferredWidth();
  }
  return width;
}

void CombatantHud::layoutSub_pos(Node& target, float posX) {
  // Leaves the node untouched if it is already in place, so repeating a layout without changes
  // moves nothing.
  if (target.pos().x != posX) target.setPos({posX, target.pos().y, target.pos().z});
}

void CombatantHud::Layout() {
  if (!tmp_name) return;
  // Has to come first: it sets the side and position of the name, from which the icon's place
  // follows.
  layOutTexts();
  if (!attrIcon || !attrIcon->node().active()) return;
  // Places the attribute icon behind the name.
  float text = nameWidth_.of(*tmp_name), box = tmp_name->rect().size().x;
  // The end of the text, measured from the label's centre. In a box of 260, a text of 80 ends at
  // -50 when aligned left and at 40 when centred.
  float end = tmp_name->side == TextSide::Left ? text - box / 2 : text / 2;
  layoutSub_pos(attrIcon->node(), tmp_name->node().pos().x + end + (markspace + attrIcon->rect().size().x) / 2);
}

void CombatantHud::layOutTexts() {
  auto align = [](Label& label, TextSide side) {
    label.side = side;
    label.height = TextHeight::Middle;
  };
  auto widthOf = [](auto& mark) { return mark ? Rect::of(mark->node()).size().x : 0; };
  auto& name = tmp_name->node();
  float nameText = nameWidth_.of(*tmp_name), guildText = tmp_guildname ? guildWidth_.of(*tmp_guildname) : 0;
  float nameBox = tmp_name->rect().size().x, chaosMark = widthOf(chaoMark), guildMark = widthOf(guildmark);
  bool hasChaos = chaoMark && chaoMark->node().active(), hasGuild = guildmark && guildmark->node().active();

  if (!hasGuild) {
    // The chaos mark and the name are centred as one group. With a mark of 16, a name of 80 and a
    // markspace of 4, left is -50, the mark's centre -44 and the name's centre 10.
    float left = -(chaosMark + nameText + markspace) / 2;
    align(*tmp_name, TextSide::Centre);
    if (hasChaos) layoutSub_pos(chaoMark->node(), left + chaosMark / 2 - markspace / 2);
    // Without a chaos mark the name returns to the middle, where it may have been moved from by an
    // earlier layout.
    layoutSub_pos(name, hasChaos ? left + chaosMark + nameText / 2 + markspace : 0);
    if (!tmp_guildname) return;
    align(*tmp_guildname, TextSide::Centre);
    return layoutSub_pos(tmp_guildname->node(), 0);
  }
  // Places the guild mark in front of both texts, which are aligned to the left.
  float width = std::max(nameText, guildText);
  if (hasChaos && tmp_guildname) width = std::max(chaosMark + markspace + nameText, guildText);
  // With a guild mark of 22, texts of 80 and a markspace of 4, left is -53; the mark's centre lies
  // at -44 and the texts run from -27 to 53.
  float left = -(guildMark + width + markspace) / 2;
  // The centre of a label whose left edge is where the texts begin, since positions refer to the
  // centre of the box.
  float texts = left + guildMark + markspace + nameBox / 2;
  align(*tmp_name, TextSide::Left);
  layoutSub_pos(guildmark->node(), left + guildMark / 2 - markspace / 2);
  if (tmp_guildname) {
    align(*tmp_guildname, TextSide::Left);
    layoutSub_pos(tmp_guildname->node(), texts);
  }
  if (hasChaos) layoutSub_pos(chaoMark->node(), texts + chaosMark / 2 - nameBox / 2);
  // Shifts the whole box, so that the text begins behind the chaos mark.
  layoutSub_pos(name, hasChaos ? texts + chaosMark + markspace : texts);
}

float CombatantHud::barAlpha(float highlight, float fade, float resting) {
  // With a resting alpha of 0.4 and a fade of 1, a highlight of 0.5 gives 0.7. As highlight isn't
  // negative, a fade of 0 takes the other branch and is never divided by.
  return highlight < fade ? MathHelper::Lerp(resting, 1, highlight / fade) : 1;
}

void CombatantHud::Refresh() {
  if (!proxy || !proxy->monster()) return;
  float resting = proxy->getHPChanged() ? normalAlpha : fullAlpha;
  // ShowAlways overrides both the highlight and the resting alpha.
  setHPBarAlpha(ShowAlways ? 1 : barAlpha(highlightTimer, highlightFade, resting));
  setHpRatio(proxy->getHPRatio());
}

void CombatantHud::setNameAlpha(float alpha) {
  if (alpha == _nameAlpha) return;
  _nameAlpha = alpha;
  GUIHelper::setAlpha(tmp_name, alpha);
  GUIHelper::setAlpha(tmp_guildname, alpha);
  if (guildmark) guildmark->setAlpha(alpha);
  // Holds only until the next Refresh(), which sets the bar's own alpha again.
  setHPBarAlpha(alpha);
  if (chaoMark) chaoMark->setAlpha(alpha);
}

void CombatantHud::setHPBarAlpha(float alpha) {
  if (alpha == _hpBarAlpha) return;
  _hpBarAlpha = alpha;
  // A bar faded out completely is switched off instead of being kept as transparent graphics.
  if (hpBarRoot) hpBarRoot->setActive(alpha > 0);
  for (auto& graphic : hpBarGraphics) GUIHelper::setAlpha(graphic, alpha);
}

Monster::HpAndShields CombatantHud::toCumulative(const Monster::HpAndShields& shares) {
  float sum = shares.hp + shares.none + shares.magical + shares.physical;
  float scale = sum > 1 ? 1 / sum : 1;
  Monster::HpAndShields ends{.hp = shares.hp * scale};
  ends.none = ends.hp + shares.none * scale;
  ends.magical = ends.none + shares.magical * scale;
  ends.physical = ends.magical + shares.physical * scale;
  return ends;
}

void CombatantHud::setHpRatio(const Monster::HpAndShields& shares) {
  // Compares the shares as given, before scaling, with those of the last call, so an unchanged
  // unit costs no gauge updates.
  if (shares.hp == shown_.hp && shares.none == shown_.none && shares.magical == shown_.magical &&
      shares.physical == shown_.physical)
    return;
  shown_ = shares;
  auto ends = toCumulative(shares);
  GUIHelper::setValue(hp, ends.hp);
  GUIHelper::setValue(none, ends.none);
  GUIHelper::setValue(magical, ends.magical);
  GUIHelper::setValue(physical, ends.physical);
}

// --- hits and states

void CombatantHud::showHitInfo(Live<ClientProxy> attacker, const DamageInfo& dmgInfo) {
  if (!proxy) return;
  // Independent of the option below: the bar lights up even if the player has turned the numbers
  // off.
  if (visible) setHighlight();
  int shown = OptionManager::options().dmgvisible.get();
  bool own = (attacker && attacker->isMyTeam()) || proxy->isMyTeam();
  // 0 shows no numbers, 1 only those where the attacker or the victim is on the hero's team, and
  // other values show all.
  if (_damageCounter && shown != 0 && (shown != 1 || own)) _damageCounter->showDamage(attacker, dmgInfo);
}

void CombatantHud::showHeal(float amount, bool isFriend) {
  // A heal on a hidden plate shows nothing at all, whereas showHitInfo() still passes damage on to
  // the counter.
  if (!visible) return;
  if (_damageCounter) _damageCounter->showHeal(toInt(amount), isFriend);
  setHighlight();
}

bool CombatantHud::IsEnabledStateVisible() {
  // Without an OptionManager the states are shown.
  return !OptionManager::Instance || OptionManager::options().hudstatevisible.get() == 1;
}

void CombatantHud::onAddState(MonsterState& state, bool showText) {
  if (!showText || !visible || !proxy || !_damageCounter || !IsEnabledStateVisible()) return;
  // The state, its effects and its shield are reported between one begin() and end(), as they
  // belong to one event.
  _damageCounter->begin();
  _damageCounter->showState(state.getType(), true);
  for (auto& unit : state.units()) doShowBuf(*unit);
  if (auto shield = state.Shield()) _damageCounter->showShield(*proxy, shield->shieldType);
  _damageCounter->end();
}

void CombatantHud::doShowBuf(const SkillBuffUnit& unit) {
  // An effect without an amount, or with an amount of 0, counts as a gain.
  _damageCounter->showBuf(unit.abilityType, !unit.amount || unit.amount->val >= 0);
}

void CombatantHud::onRemoveState(MonsterState& state) {
  if (!visible || !_damageCounter || !IsEnabledStateVisible()) return;
  // Reports only the state itself, not the effects it had.
  _damageCounter->begin();
  _damageCounter->showState(state.getType(), false);
  _damageCounter->end();
}

// --- plain template

template <class Mark>
static Mark& addMark(Node& parent, std::string name, const Vector2& pos, float size, const Colour& colour) {
  // A corner radius of half the size makes the picture round.
  auto& picture = PlainParts::addPicture(parent, std::move(name), pos, {size, size}, colour, size / 2);
  auto& mark = picture.node().add<Mark>();
  mark.sprite = picture;
  mark.setNative = false;
  return mark;
}

void CombatantHud::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {260, 60});
  // The plate is 60 high and positions count from its centre, so a height of 6 becomes -24.
  auto place = [](float y) { return Vector2(0, y - 30); };  // relative to the lower edge of the plate
  root = addPart(node, "root", {}, {260, 60});
  hpBarRoot = addPart(*root, "hpBarRoot", place(6), {92, 9});
  addPicture(*hpBarRoot, "back", {}, {94, 11}, {0, 0, 0, 0.6f});
  constexpr Vector2 bar{90, 7};
  // The gauges share one place and each later one covers those before it. As setHpRatio() sets
  // cumulative ends, only the part beyond the next gauge stays visible, so health has to come
  // last.
  physical = addGauge(*hpBarRoot, "physical", {}, bar, {1, 0.72f, 0.3f});
  magical = addGauge(*hpBarRoot, "magical", {}, bar, {0.45f, 0.6f, 1});
  none = addGauge(*hpBarRoot, "none", {}, bar, {0.92f, 0.94f, 1});
  hp = addGauge(*hpBarRoot, "hp", {}, bar, EnemyHpColor);
  attrIcon = addPicture(*root, "attrIcon", place(22), {14, 14}, {0, 0, 0, 0});
  // The flag is 20 wide and starts at 52, just right of the bar, whose back ends at 47.
  auto& flag = addPicture(*root, "nationality", place(6) + Vector2(62, 0), {20, 14}, {0.8f, 0.82f, 0.86f});
  nationality = flag.node().add<NationWidget>();
  nationality->img = flag;
  guildmark = addMark<GuildMarkWidget>(*root, "guildmark", place(30), 22, {0.95f, 0.8f, 0.4f});
  chaoMark = addMark<ChaoMarkWidget>(*root, "chaoMark", place(22), 16, {0.9f, 0.25f, 0.3f});
  tmp_name = addText<ShadedLabel>(*root, "tmp_name", place(22), {260, 18}, 16);
  tmp_guildname = addText<ShadedLabel>(*root, "tmp_guildname", place(39), {260, 16}, 14);
}

}  // namespace Kelvo
