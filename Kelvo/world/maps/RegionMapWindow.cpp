/*
 * Shows one field at a time as a large map and turns taps on it into a walk of the hero or a paid
 * warp. plain() builds the controls, onWake() connects their handlers, and Set() chooses the field
 * in fieldData_, which the other methods read. Set() fills the map and the list, while
 * DoInvalidate() refreshes the title, the points and the buttons, so a change of field needs both,
 * as in goTo(). Entities come from a subscription that Show() starts and ends, and they are used
 * only while the shown field is the hero's own.
 */
#include "Kelvo/world/maps/RegionMapWindow.h"

#include "engine/platform/Input.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/view/Camera.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleScene.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/screens/characters/MonsterToolTip.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "Kelvo/world/maps/FieldInfoWidget.h"
#include "Kelvo/world/maps/MinimapListStore.h"
#include "Kelvo/world/maps/MinimapWidget.h"
#include "Kelvo/world/maps/PlainMaps.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/FieldObjects.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(RegionMapWindow)

static constexpr float markSeconds = 999;  // long enough for the hero to arrive

void RegionMapWindow::plain(Node& node) {
  node.add<FitContent>();
  Rect::of(node).fill();
  node.add<Image>().bare = {0, 0, 0, 0};
  node.get<Image>()->hitTarget = false;  // the world map behind it must receive touches

  minimap = addPlain<MinimapWidget>(node, "minimap");
  auto& map = *minimap;
  map.heroPosCentered = false;
  map.mapViewport = map.root->rect();
  auto& view = *map.iconPivot->node().parent();
  Rect::of(view).fill();
  map.clicktarget->setParent(&view, false);
  map.clicktarget->setIndex(map.iconPivot->node().index());  // below the marks, which receive taps first
  map.tmp_fieldName->node().parent()->setActive(false);

  // From top to bottom: the name of the field, the warp points with the buttons, and the map with the list.
  tmp_fieldName = PlainParts::addText(node, "tmp_fieldName", look.large, TextSide::Left);
  tmp_fieldName->colour = look.title;
  PlainParts::shrinkToFit(*tmp_fieldName);
  PlainParts::below(*tmp_fieldName, 0, look.line);
  constexpr float points = 216, second = look.line + look.gap;
  tmp_movePoint = PlainParts::addText(node, "tmp_movePoint", look.normal);
  PlainParts::addCaption(*tmp_movePoint, "captions", "Warp points");
  PlainParts::below(*tmp_movePoint, second, look.line, {0, -points}, {0, 0});
  const std::pair<Live<Button>*, const char*> buttons[] = {{&Btn_WarpPoint, "Btn_BuyMore"},
                                                           {&Btn_MyPosition, "Btn_WhereAmI"},
                                                           {&Btn_Prev, "Btn_Back"},
                                                           {&Btn_Next, "Btn_Next"}};
  // The four buttons share the width to the right of the points. With a row of 1016, 800 remain
  // after the points, so the second button (0.25 to 0.5) goes from 254 + 162 = 416 to 508 + 108 =
  // 616, which is 200 wide less the gap. The right offset counts inwards, hence its minus sign.
  float share = 0;  // fraction of the width next to the points that is already used
  for (auto& [field, name] : buttons) {
    *field = addPlain<Button>(node, name);
    (*field)->node().get<Image>()->bare = look.otherButton;
    float next = share + 0.25f;
    PlainParts::below((*field)->node(), second, look.line, {points * (1 - share) + look.gap, -points * (1 - next)},
                      {share, next});
    share = next;
  }
  auto& page = create("page", &node);
  PlainParts::stretch(page, {0, 0}, {1, 1}, {}, {0, plainHead});
  // The ground reaches 2000 beyond the map on all sides. The mask cuts it off at the edges of the
  // page, or it would also cover the title and the buttons above.
  page.add<Mask>();
  map.node().setParent(&page, false);
  auto& ground = PlainParts::addPlate(map.node(), "ground", look.field);  // covers the world map
  ground.rect().fill(Vector2::one * -2000);
  ground.hitTarget = true;
  ground.node().setIndex(0);
  info = addPlain<FieldInfoWidget>(page, "info");
  // Since the list is a child of the page itself, MapPage treats this as a map with a side panel
  // and not as the world map.
  auto& room = page.add<MapPage>();
  room.map = map.node().rect();
  room.side = info->node().rect();
  map.linkWidge = *info;
  pkMark = PlainParts::pin(HudLook::addIcon(map.node(), "pk", {}, 32), {0, 1}, {look.gap, -look.gap});
}

void RegionMapWindow::onWake() {
  if (minimap) {
    GUIHelper::AddButtonHandler(minimap->clicktarget, *this, &RegionMapWindow::OnMinimapClicked);
    if (auto handler = minimap->clicktarget->get<ButtonHandler>()) handler->SetAutoRefreshGraphics(false);
    minimap->onMinimapMark.add(*this, &RegionMapWindow::OnMinimapMark);
    minimap->linkWidge = info;
  }
  GUIHelper::AddButtonHandler(Btn_Prev, *this, &RegionMapWindow::OnPrev);
  GUIHelper::AddButtonHandler(Btn_Next, *this, &RegionMapWindow::OnNext);
  GUIHelper::AddButtonHandler(Btn_MyPosition, *this, &RegionMapWindow::OnMyPosition);
  GUIHelper::AddButtonHandler(Btn_WarpPoint, *this, &RegionMapWindow::OnWarpPoint);
}

// MainUI refers to this window just while it is enabled; onDisable() takes the reference back.
void RegionMapWindow::onEnable() {
  if (MainUI::instance) MainUI::instance->RegionMap = *this;
}
void RegionMapWindow::onDisable() {
  if (MainUI::instance) MainUI::instance->RegionMap = nullptr;
}

// --- content

void RegionMapWindow::Show(bool show) {
  // The parent comes first, because isActive() needs the whole chain of parents to be active.
  SceneHelper::setActive(node().parent(), show);
  WidgetWindow::Show(show);
  if (info) info->Close();
  // The minimap of a field stays hidden until Set() shows it again.
  if (fieldData_ && fieldData_->isField()) minimap->Show(false);
  // Ending the old subscription first keeps a repeated Show(true) from receiving each list twice.
  // When hiding, no new one follows.
  entityList_.end();
  if (auto scene = BattleScene::instance(); show && scene)
    entityList_ = scene->minimapStore_Entity()->Subscribe(whileAlive(*this, &RegionMapWindow::OnEntityList));
}

void RegionMapWindow::OnEntityList(const List<Ref<Entity>>& list) {
  // The entities belong to the field where the hero is. While another field is browsed, they would
  // appear at meaningless places.
  if (!fieldData_ || WorldProxy::getFieldId() != fieldData_->id) return;
  minimap->setEntityList(list);
  info->setEntityList(list);
}

void RegionMapWindow::Set(const Text& fieldId, bool enforce) {
  auto field = Data::row<FieldTable>(fieldId);
  // An unknown id returns before anything changes, so the previous field stays on display, and
  // fieldData_ isn't null again once a field has been set.
  if (!field) return;
  minimap->Show(true);
  fieldData_ = field;
  minimap->init(fieldData_, enforce);
  info->Set(fieldData_);
  // Comes last, since OnEntityList() compares with the new fieldData_ and adds to what init() and
  // info->Set() have prepared. It supplies the current entities without waiting for the next
  // update.
  if (auto scene = BattleScene::instance()) OnEntityList(scene->minimapStore_Entity()->list());
}

void RegionMapWindow::DoInvalidate() {
  if (!fieldData_) return;
  if (tmp_fieldName) tmp_fieldName->setText(FieldDescTool::buildFieldName(fieldData_->id));
  if (auto team = Session::getTeamInfo()) GUIHelper::setInt(tmp_movePoint, team->team->warppoint);
  SceneHelper::setActive(pkMark, fieldData_->pkMode);
  // Must run before the two buttons are updated, since each is visible only if there is a field to
  // go to.
  findChapters();
  SceneHelper::setActive(Btn_Prev, !prevField_.isEmpty());
  SceneHelper::setActive(Btn_Next, !nextField_.isEmpty());
}

// Skips chapters in the same field, since the story may stay there for several.
void RegionMapWindow::findChapters() {
  // Cleared first, so that a field without chapters ends up with neither button.
  prevField_ = nextField_ = {};
  auto table = Data::table<QuestChapterTable>();
  auto own = table ? table->getChaptersByField(fieldData_->id) : List<Ptr<const QuestChapterData>>();
  if (own.isEmpty()) return;
  // Walks through the ids one by one until the field changes or an id is missing, so the ids must
  // have no gaps. With chapters 1 town, 2 road, 3 road and 4 lake, starting at 2, a step of -1
  // finds town at once, while a step of 1 passes over 3 and finds lake.
  auto leave = [&](int step) -> Text {
    for (auto next = table->Get(own[0]->id + step); next; next = table->Get(next->id + step))
      if (next->fieldId != fieldData_->id) return next->fieldId;
    return {};
  };
  prevField_ = leave(-1);
  nextField_ = leave(1);
}

// The argument may refer to prevField_ or nextField_, which DoInvalidate() overwrites, so don't
// use it after that call.
void RegionMapWindow::goTo(const Text& fieldId) {
  Set(Text(fieldId), true);
  DoInvalidate();
}
void RegionMapWindow::OnMyPosition() { goTo(WorldProxy::getFieldId()); }

void RegionMapWindow::OnWarpPoint() {
  // Points may have been bought in the shop, so the count is refreshed when it closes.
  if (auto store = GoToShop::OpenStore(StoreMenuCategory::Consumption))
    store->onClosed = whileAlive(*this, &RegionMapWindow::DoInvalidate);
}

void RegionMapWindow::ShowMonsterToolTip(const SpawnInfoData& spawnInfoData, Node& linked) {
  if (auto tooltip = MainUI::monsterTooltip()) tooltip->Show(spawnInfoData.GetId(), linked);
}
void RegionMapWindow::ShowMonsterToolTip(const BossMark& bossMark, Node& linked) {
  if (auto tooltip = MainUI::monsterTooltip()) tooltip->Show(bossMark.spawnInfoId, linked);
}

void RegionMapWindow::Transition(const Vector3& from) {
  if (transitionDuration == 0) return;
  auto& map = minimap->node();
  // The resting place is stored only once. A later call may come while the map is still moving,
  // and its position at that moment would become the wrong target.
  if (!minimapOriPos_) minimapOriPos_ = map.worldPos();
  map.setWorldPos(from);
  map.setScale(transitionScaleFrom);
  tweenWorldPos(map, *minimapOriPos_, transitionDuration).ease(transitionEaseType);
  tweenScale(map, Vector3::one, transitionDuration).ease(transitionEaseType);
}

// --- moving the hero

void RegionMapWindow::sendHero(const Vector3& place, float dist) {
  // The place may be in another field, which is why the id of the shown field goes with it.
  if (auto control = MainUI::heroControlWidget()) control->moveTo(fieldData_->id, place, dist);
  minimap->ShowTmpMark(MinimapMark::MarkType::TmpTarget, place, markSeconds);
}

void RegionMapWindow::OnMinimapClicked() {
  auto ui = MainUI::instance;
  // With a scale of 0, a point on the map can't be converted to a place in the field.
  if (!ui || !ui->fieldData() || !fieldData_ || fieldData_->minimapScale == 0) return;
  auto& surface = Rect::of(*minimap->clicktarget);
  Vector2 point;
  if (!screenToLocal(surface, input().pointer().pos, ui->uiCamera.get(), point) || !surface.box().contains(point))
    return;
  // The point is relative to the click target, and the marks use the same conversion with their
  // own positions, so both must share one origin.
  auto place = fieldData_->calcWorldPosition(point, minimap->mapScale());
  auto world = ui->worldProxy() ? ui->worldProxy()->world() : nullptr;
  // The world knows only the obstacles of the hero's field, so a tap on another field is accepted
  // unchecked.
  if (fieldData_->id == ui->fieldData()->id && world && !world->Unclosed(place)) return;
  constexpr float exactly = 0.1f;
  sendHero(place, exactly);
}

void RegionMapWindow::OnMinimapMark(MinimapMark& mark) {
  auto ui = MainUI::instance;
  if (!mark.npc || !ui || !ui->fieldData() || !fieldData_) return;
  bool isGate = mark.npc->npcType == NpcType::WarpPointIn;
  if (isGate && fieldData_->id != ui->fieldData()->id) return askForWarp(mark.npc->id);
  constexpr float usual = -1;
  // A gate stands still, so its position from the table is enough, and this works even for a map
  // with a scale of 0.
  if (isGate) return sendHero(mark.npc->pos, usual);
  // NPCs may walk, so use the current position of the mark.
  if (fieldData_->minimapScale != 0)
    sendHero(fieldData_->calcWorldPosition(mark.node().pos(), minimap->mapScale()), usual);
}

void RegionMapWindow::askForWarp(const Text& warpPointId) {
  constexpr int maxCost = 99;
  // Requires MainUI::fieldData(), which OnMinimapMark() has checked before calling this.
  int cost = Data::table<FieldTable>()->getWarpCost(*MainUI::fieldData(), *fieldData_);
  // Tested before the points, so that nobody is sent to the shop for a field that can't be reached
  // at any price.
  if (cost > maxCost) return Toast::ShowMsg(Toast::Key("inaccessable_field"));
  auto team = Session::getTeamInfo();
  // Having exactly the cost is enough: at a cost of 2, one point leads to the shop and two lead to
  // the question.
  if (!team || team->team->warppoint < cost) {
    GoToShop::Point("insufficient_warppoint", RewardType::WarpPoint);
    return;
  }
  // Copied for the callback, because the window may show another field by the time the player
  // answers.
  auto fieldId = fieldData_->id;
  MessageWindow::ask("confirmwarp", {cost, FieldDescTool::buildFieldName(fieldId)}, [fieldId, warpPointId] {
    FieldBattleSceneParam::GoToBattle(fieldId, true, warpPointId, {});
    // An active quest would lead the hero back out of the new field.
    if (QuestManager::instance) QuestManager::instance->activateQuest(nullptr, false);
  });
}

}  // namespace Kelvo
