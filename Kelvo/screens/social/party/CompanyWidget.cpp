/*
 * Shows the companions of the hero in a grid of small rows with picture, health bar and level.
 * SetMembers picks the companions from the entities it is given, and fill hands them to the grid.
 * A row sets picture, level and mark once in Set, while the health is read again every frame.
 */
#include "Kelvo/screens/social/party/CompanyWidget.h"

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/Slider.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CompanyMemberWidget, CompanyWidget)

static constexpr Vector2 rowSize{166, 30};

void CompanyMemberWidget::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, rowSize);
  node.get<Image>()->bare = look.panel;
  node.get<Image>()->round = look.round;
  icon = addPicture(node, "icon", {}, {26, 26}, look.field);
  pin(icon->node(), {0, 0.5f}, {4, 0});
  hp = addGauge(node, "hp", {}, {}, {0.85f, 0.3f, 0.3f, 1});
  // The bar starts at 34, just behind the icon, which ends at 4 + 26 = 30.
  stretch(hp->node(), {0, 0.4f}, {0.55f, 0.6f}, {34, 0});
  constexpr float mark = 20;
  lv = addText(node, "lv", {}, {}, 16);
  // Takes the remaining width but leaves 20 at the right edge free for the mark.
  stretch(lv->node(), {0.55f, 0}, {1, 1}, {}, {mark, 0});
  vip = pin(HudLook::addIcon(node, "protect", {}, mark), {1, 0.5f}, {-4, 0}).node();
}

void CompanyMemberWidget::Set(const Ref<Entity>& entity) {
  unit_ = entity.as<Monster>();
  if (unit_) {
    if (auto row = Data::row<ChrTable>(unit_->getInfo().raceType)) GUIHelper::setSprite(icon, row->model().chricon);
    GUIHelper::setLevel(lv, unit_->Level());
  }
  auto field = WorldProxy::getFieldData();
  // Set in both directions, so a reused row loses the mark of the companion it showed before.
  SceneHelper::setActive(vip, field && field->isVip(entity->getUid()));
  // Fills the bar at once instead of one frame later.
  onFrame();
}

void CompanyMemberWidget::onFrame() {
  if (unit_) GUIHelper::setValue(hp, unit_->getCurHpRatio());
}

void CompanyWidget::plain(Node& node) {
  using namespace PlainParts;
  // Room for two columns and three lines: 332 wide and 3 * 32 = 96 high.
  setFixedLayout(node, {2 * rowSize.x, 3 * (rowSize.y + 2)});
  grid = addPlain<SmartGrid>(node, "grid");
  auto& cells = *grid->node().get<GridLayout>();
  cells.setCell(rowSize);
  cells.setSpacing({0, 2});
  cells.setPadding({});
  auto& view = grid->scroll->node();
  Rect::of(view).fill();
  auto& back = *view.get<Image>();  // the rows have their own background
  back.bare = {0, 0, 0, 0};
  back.hitTarget = false;
}

void CompanyWidget::onEnable() { fill(); }

void CompanyWidget::SetMembers(const List<Ref<Entity>>& entities) {
  members_ = empty;
  auto hero = WorldProxy::getHero();
  for (auto& entity : entities) {
    bool isFoe = hero && hero->isEnemy(entity.as<Monster>().get());  // excludes bosses without a side in the data
    // Without a WorldProxy nobody is accepted and the list ends up empty. Without a hero there are
    // no foes, and IsCompany alone decides.
    if (entity && !isFoe && WorldProxy::instance && WorldProxy::instance->IsCompany(*entity)) members_.add(entity);
  }
  fill();
}

// Also runs from onEnable, so the rows match members_ whenever the widget is switched on.
void CompanyWidget::fill() {
  if (grid) grid->show<CompanyMemberWidget>(members_);
}

}  // namespace Kelvo
