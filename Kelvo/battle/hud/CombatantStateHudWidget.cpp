/*
 * Shows the bonuses and states of one monster as a strip of icons, with a list of descriptions
 * that opens on a click. invalidate collects everything anew into stateViews_: set bonuses, party
 * bonus, families, the chaos dungeon and the monster's own states. The strip and the list both
 * draw from these views through IMonsterStateView, so the cells needn't know where a bonus comes
 * from. The plain methods build the same widgets in code, and onWake attaches handlers to the
 * icons that exist by then.
 */
#include "Kelvo/battle/hud/CombatantStateHudWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/windows/Layer.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/FamilyTables.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemSetBuffTable.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "KelvoBattleLib/tables/units/AbilityTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(CombatantStateHud, CombatantStateDetail, CombatantStateHudWidget)

using SceneHelper::setActive;

static BuffUnits toUnits(const List<Ref<const SkillBuffUnit>>& buffs) { return BuffUnits(buffs.begin(), buffs.end()); }

// A missing icon hides the image, so a cell that is filled again doesn't keep the picture of its
// previous state.
static void showIcon(const Live<Image>& image, const TexturePath& icon) {
  SceneHelper::setActive(image, !icon.isAbsent());
  if (image && !icon.isAbsent()) GUIHelper::setSprite(image, icon);
}

// Bonuses of a party or an equipment set have no icon, so this returns the icon of the first ability that they raise.
static TexturePath iconOf(const IMonsterStateView& view) {
  auto icon = view.Icon();
  if (!icon.isAbsent() || view.Units().isEmpty()) return icon;
  auto ability = Data::row<AbilityIconTable>(view.Units()[0]->abilityType);
  // Without a row for the ability the absent icon is returned, and showIcon then hides the image.
  return ability ? ability->icon : icon;
}

// --- bonuses that aren't states

namespace {

// Presents the bonuses of a family as if they were a state. It refers to the table row instead of
// copying it, so it must not outlive the loaded table. The units are converted once and kept,
// because Units returns a reference.
class FamilyBuffState : public Object, public IMonsterStateView {
 public:
  explicit FamilyBuffState(const FamilyData& family) : family_(family), units_(toUnits(family.buffs)) {}
  TexturePath Icon() const override { return family_.relationicon; }
  Text NameCategory() const override { return "familybuffs"; }
  Text NameKey() const override { return std::to_string(family_.id); }
  bool IsGood() const override { return true; }
  int ItemSkillBuffType() const override { return 0; }
  const BuffUnits& Units() const override { return units_; }

 private:
  const FamilyData& family_;
  const BuffUnits units_;
};

}  // namespace

TexturePath ChaosDungeonExpBonusState::Icon() const {
  auto images = Data::table<ImgTable>();
  return images ? images->getFieldImg("chaosexpbonus") : TexturePath();
}

const BuffUnits& ChaosDungeonExpBonusState::Units() const {
  // Static because a reference is returned. The bonus has no ability units; its effects are
  // written by AppendDesc instead.
  static const BuffUnits none = empty;
  return none;
}

// Adds one line for the number of players and one for the number of races, each with its own rate.
// Without the parameters the text stays as it is.
void ChaosDungeonExpBonusState::AppendDesc(std::string& text) const {
  auto parameters = Data::table<GameParameters>();
  if (!parameters || !parameters->chaosDungeon) return;
  auto& rates = *parameters->chaosDungeon;
  auto line = [&](const char* key, int count, float rate) {
    text += LocalStringMgr::getFormat("chaosexpbonus", key, {count, GUIHelper::buildPercent(rate, 0)}).str() + "\n";
  };
  line("clientnum", clientNum_, rates.GetExpBonusRateByClientNum(clientNum_));
  line("racetypes", raceTypeNum_, rates.GetExpBonusRateByRaceTypes(raceTypeNum_));
}

// --- CombatantStateHudWidget

void CombatantStateHudWidget::onWake() {
  GUIHelper::AddButtonHandler(showMore, *this, &CombatantStateHudWidget::OnShowMore);
  // A click on an icon toggles the same list as the button. Icons added after this point would get
  // no handler.
  for (auto& hud : stateHuds)
    GUIHelper::AddButtonHandler(Live<Node>(hud->node()), *this, &CombatantStateHudWidget::OnShowMore);
  GUIHelper::AddButtonHandler(listObj, *this, &CombatantStateHudWidget::CloseDetail);
  Layer::add(listObj, *this, &CombatantStateHudWidget::CloseDetail);
  setActive(listObj, false);
}

void CombatantStateHudWidget::init(Ref<Monster> monster) {
  monster_ = std::move(monster);
  invalidate();
}

// Wraps ability units in a state made only for display, so that a bonus passes through the same
// cells as a real state. The negative keepTime means no time limit, and the detail cell shows a
// time only from 0 upwards.
void CombatantStateHudWidget::addBonus(MonsterStateType type, BuffUnits units) {
  auto state = make<MonsterState>();
  state->init(LegacyState{.type = type, .isGood = true, .units = std::move(units), .keepTime = -1});
  add(state);
}

void CombatantStateHudWidget::addEquipSet() {
  auto& info = monster_->getInfo();
  auto sets = Data::table<ItemSetBuffTable>();
  auto row = info.data();
  if (!sets || !row) return;
  auto found = sets->FindSetBuff(*row, info.items);
  // The steps of a set bonus have consecutive state types, so the order of the enum matters. A
  // strengthen step of 2 gives the value two after ItemSetBuffStrengthen.
  auto after = [](MonsterStateType first, int step) { return MonsterStateType(int(first) + step); };
  // The two bonuses are independent: a set can give both, one or neither.
  if (auto bonus = found.strengthenBuff)
    addBonus(after(MonsterStateType::ItemSetBuffStrengthen, found.strengthen), toUnits(bonus->buffs));
  if (auto bonus = found.gradeBuff)
    addBonus(after(MonsterStateType::ItemSetBuffGrade, int(found.grade)), toUnits(bonus->buffs));
}

void CombatantStateHudWidget::addChaosDungeon() {
  if (WorldProxy::getBattleType() != BattleType::ChaosDungeon) return;
  int players = 0;
  // A set, because a race counts once however many players have it. Three players of whom two
  // share a race give 3 players and 2 races. Units that aren't players are skipped.
  Set<RaceType> races = empty;
  for (auto [uid, combatant] : WorldProxy::instance->combatants()) {
    auto monster = combatant ? combatant->monster() : nullptr;
    if (!monster || !monster->isPlayer()) continue;
    ++players;
    races.add(monster->getInfo().raceType);
  }
  add(make<ChaosDungeonExpBonusState>(players, races.size()));
}

// Rebuilds all views and then the widgets. The order of the calls is the order of the icons, so
// the bonuses come before the monster's states and are the last to be cut off when the strip is
// too short.
void CombatantStateHudWidget::invalidate() {
  stateViews_.clear();
  if (!monster_) return;
  addEquipSet();
  // No party manager counts as a bonus of 0, which adds no icon.
  if (float bonus = PartyManager::instance ? PartyManager::instance->getPartyExpBonus() : 0; bonus != 0)
    addBonus(MonsterStateType::PartyExpBonus, {make<SkillBuffUnit>(MonsterAbilityType::ExpBonus, Amount::Rate(bonus))});
  for (int id : monster_->getInfo().families)
    if (auto family = Data::row<FamilyTable>(id)) add(make<FamilyBuffState>(*family));
  addChaosDungeon();
  // A state without units, shield and icon has nothing to show and is left out.
  for (auto& state : monster_->states.getAllState())
    if (!state->units().isEmpty() || state->Shield() || !state->Icon().isAbsent()) add(state);

  // Icons without a view are hidden, and views without an icon appear only in the list. With six
  // icons and eight views the strip shows six, while the count and the list have eight.
  for (int i = 0; i < stateHuds.size(); ++i) {
    stateHuds[i]->node().setActive(stateViews_.has(i));
    if (stateViews_.has(i)) stateHuds[i]->Set(*stateViews_[i].view);
  }
  SceneHelper::setActive(showMore, !stateViews_.isEmpty());
  // Showing and hiding icons changes the room they take, so their parent is laid out again.
  if (!stateHuds.isEmpty() && stateHuds[0]->node().parent())
    SceneHelper::rebuildLayoutSafe(Rect::of(*stateHuds[0]->node().parent()));
  GUIHelper::setInt(tmp_bufCount, stateViews_.size());
  // Closing comes before the check below, so an empty list isn't filled once more.
  if (stateViews_.isEmpty()) CloseDetail();
  if (listObj && listObj->active()) invalidateDetails();
}

void CombatantStateHudWidget::OnShowMore() {
  if (!listObj) return;
  listObj->setActive(!listObj->active());
  // invalidate leaves a closed list alone, so its cells may be out of date and are filled on
  // opening.
  if (listObj->active()) invalidateDetails();
}

void CombatantStateHudWidget::CloseDetail() { setActive(listObj, false); }

void CombatantStateHudWidget::invalidateDetails() {
  if (!detailGrid) return;
  detailGrid->show<CombatantStateDetail>(stateViews_,
                                         [](const View& one, CombatantStateDetail& cell) { cell.Set(*one.view); });
}

// --- CombatantStateHud and CombatantStateDetail

void CombatantStateHud::Set(const IMonsterStateView& view) {
  showIcon(image, iconOf(view));
  setActive(plusIcon, view.ShowPlus());
}

// Fills a cell of the list. Every part is set or hidden on each call, since the grid may use the
// cell for another view.
void CombatantStateDetail::Set(const IMonsterStateView& view) {
  showIcon(image, iconOf(view));
  setActive(plusIcon, view.ShowPlus());
  auto name = LocalStringMgr::getString(view.NameCategory(), view.NameKey());
  if (tmp_name) {
    tmp_name->setText(name);
    tmp_name->colour = view.IsGood() ? bufColor : debufColor;
  }
  setActive(bufBg, view.IsGood());
  setActive(debufBg, !view.IsGood());
  showIcon(smallImage, ItemDescTool::getSlotIconPath(view.ItemSkillBuffType()));

  std::string text;
  // Each part ends with a line break, and the last one is trimmed below. If no part yields any
  // text, the name stands in for the description.
  for (auto& unit : view.Units()) text += MonsterDescTool::BuildBufText(*unit) + "\n";
  if (auto shield = view.Shield()) text += MonsterDescTool::BuildShield(*shield) + "\n";
  if (view.StateType() != MonsterStateType::None)
    text += MonsterDescTool::BuildStateName(view.StateType(), true).str() + "\n";
  view.AppendDesc(text);
  if (tmp_text) tmp_text->setText(text.empty() ? name : Text(trim(text)));

  float keepTime = view.KeepTime();
  SceneHelper::setActive(tmp_time, keepTime >= 0);
  // The updater gets the end time, which is the current time plus the time left. A state with
  // exactly 0 left still shows its time.
  if (keepTime >= 0)
    UITimeUpdater::SetRemainTimePlane(tmp_time, TimeUtil::GetCurrentUSec() + USec(toInt(keepTime)), true);
  setActive(infiniteTime, false);
}

// --- plain templates

void CombatantStateHud::plain(Node& node) {
  using namespace PlainParts;
  Rect::of(node).setSize({26, 26});
  node.add<FitContent>();
  addBackground(node, HudLook::glass, 6);
  auto& picture = addPicture(node, "image", {}, {22, 22}, {0.35f, 0.75f, 0.6f}, 4);
  image = picture;
  // plusIcon stays empty in this look although Set still hands it to setActive, which must accept
  // that.
  skipPlainFields(node, {"plusIcon"});
}

static constexpr Vector2 detailSize{308, 100};  // with room for three effects

void CombatantStateDetail::plain(Node& node) {
  using namespace PlainParts;
  // The texts start at left, past the icon with a gap on both sides. The name also leaves 60 free
  // at its right end for the time.
  constexpr float icon = 32, line = 24, time = 60, left = icon + 2 * look.gap;
  setFixedLayout(node, detailSize);
  addPlate(node, "back", look.row, look.round);
  image = pin(addPicture(node, "image", {}, {icon, icon}, {0, 0, 0, 0}), {0, 1}, {look.gap, -look.gap});
  tmp_name = below(addText(node, "tmp_name", look.small, TextSide::Left), 4, line, {left, time});
  tmp_time = below(addText(node, "tmp_time", look.small, TextSide::Right), 4, line, {left, look.gap});
  // Starts at 4 + 24 = 28 and is 3 * 24 - 4 = 68 high, so it ends at 96 within the cell's height
  // of 100.
  auto& text = below(addText(node, "tmp_text", look.small, TextSide::Left), 4 + line, 3 * line - 4, {left, look.gap});
  text.height = TextHeight::Top;
  tmp_text = text;
  skipPlainFields(node, {"bufBg", "debufBg", "smallImage", "plusIcon", "infiniteTime"});
}

void CombatantStateHudWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr int signs = 6;
  constexpr float step = 30;
  // An icon of 26 and a space of 4 make one step of 30. Six icons and one more step for the button
  // give a width of 210.
  setFixedLayout(node, {step * (signs + 1), 28});
  auto& line = addPart(node, "signs", {}, {});
  Rect::of(line).fill();
  lineUp(line, 0, 4);
  for (int i = 0; i < signs; ++i) stateHuds.add(addPlain<CombatantStateHud>(line, "state" + std::to_string(i)));
  showMore = addTextButton(line, "more", {}, {28, 26}, "");
  HudLook::makeGlass(showMore->node());
  tmp_bufCount = addText(showMore->node(), "count", {}, {28, 26}, look.small);
  auto& list = addPicture(node, "list", {60, -160}, {340, 280}, look.panel, look.round);
  // The panel must receive clicks, because onWake makes a click on it close the list.
  list.hitTarget = true;
  listObj = list.node();
  detailGrid = addPlain<SmartGrid>(list.node(), "details");
  Rect::of(detailGrid->scroll->node()).fill({look.gap, look.gap});
  // The grid's cells need the size that CombatantStateDetail fixes for itself.
  detailGrid->node().get<GridLayout>()->setCell(detailSize);
  list.node().setActive(false);
}

}  // namespace Kelvo
