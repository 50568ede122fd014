/*
 * Shows the player's currencies as a row of items, with a panel for all points and a short
 * description box. The static functions act on infobar_, which onBegin or SetInstance sets.
 * Refresh passes through InfoBar::Invalidate to the items, which read their amounts from the
 * session's team info and rewrite their labels only on a change. onFrame keeps the row within its
 * parent's width and hides the description after a while.
 */
#include "Kelvo/ui/windows/InfoBar.h"

#include "engine/platform/Input.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/motion/ScaleTween.h"
#include "Kelvo/ui/parts/PointInfoItem.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/Layer.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(InfoBarItem, InfoBar)

// --- InfoBarItem

// Called after each server reply, even while the character's records are incomplete. A missing record counts as 0.
int64_t InfoBarItem::getValue(ValueType type) {
  auto team = Session::getTeamInfo();
  if (!team) return 0;
  switch (type) {
    case ValueType::Gold:
      return team->getPoint(RewardType::Gold);
    case ValueType::Crystal:
      return team->cash ? team->getPoint(RewardType::Crystal) : 0;
    case ValueType::WarpPoint:
      return team->getPoint(RewardType::WarpPoint);
    case ValueType::Topaz:
      return team->getPoint(RewardType::Topaz);
    case ValueType::Mileage:
      return team->userPoints ? team->getPoint(RewardType::Mileage) : 0;
    case ValueType::SkillPoint:
      return team->skillInfo ? team->getSkillPoint() : 0;
    case ValueType::MasteryPoint:
      return team->skillInfo ? team->getMasteryPoint() : 0;
    case ValueType::ArenaPoint:
      return team->getPoint(RewardType::ArenaPoint);
    case ValueType::SkyLight:
      return team->getPoint(RewardType::SkyLight);
    case ValueType::WrappingPaper:
      return team->inventory ? team->getWrappingPaperPoint() : 0;
    case ValueType::JobPoint:
      return 0;
  }
  return 0;
}

void InfoBarItem::Invalidate() {
  auto now = getValue(valueType);
  // value_ starts at -1, so a first amount of 0 is still written.
  if (now == value_) return;
  if (tmp_label) {
    GUIHelper::setLong(tmp_label, now, true);
    // The first amount appears without animation; a later change, say from 500 to 450, plays it.
    if (value_ != -1)
      ScaleTween::Play(tmp_label->node(), 1.2f, 1, 0.5f, false, EaseValue::Method::EaseInOut, EaseValue::Style::Once);
  }
  value_ = now;
}

// Shows the name and the amount. The width adapts to the text.
void InfoBarItem::plain(Node& node) {
  Rect::of(node).setSize({0, look.strip});
  node.add<FitContent>().setFit(Axis::Horizontal, Fit::Preferred);
  auto& line = node.add<LineLayout>();
  line.setAxis(Axis::Horizontal);
  line.setPadding({look.gap, look.gap, 0, 0});
  line.setSpacing(look.margin);
  PlainParts::addBackground(node, look.panel);
  auto add = [&](const char* name, TextSide side, float textSize) -> Label& {
    auto& label = PlainParts::addText(node, name, {}, {}, textSize);
    label.side = side;
    return label;
  };
  auto& name = add("name", TextSide::Left, look.small);
  name.colour = look.faint;
  // Only the category is set here. InfoBar::plain adds the key, which is the name of the value
  // type.
  name.node().add<LabelLocalFormat>().category = "pointnames";
  node.get<InfoBarItem>()->tmp_label = add("tmp_label", TextSide::Right, look.normal);
}

void InfoBarItem::onWake() { GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &InfoBarItem::OnClick); }

// Returns the store page that sells the currency, or None.
static StoreMenuCategory pageFor(InfoBarItem::ValueType type) {
  switch (type) {
    case InfoBarItem::ValueType::Gold:
      return StoreMenuCategory::Gold;
    case InfoBarItem::ValueType::Crystal:
      return StoreMenuCategory::Crystal;
    case InfoBarItem::ValueType::WarpPoint:
      return KelvoBuildSetting::currentSetting().buildStage == BuildStage::STAGE2 ? StoreMenuCategory::GoldShop
                                                                                  : StoreMenuCategory::Event;
    case InfoBarItem::ValueType::WrappingPaper:
      return StoreMenuCategory::Topaz;
    // The remaining currencies have no store page, so OnClick shows their description.
    default:
      return StoreMenuCategory::None;
  }
}

void InfoBarItem::OnClick() {
  auto page = pageFor(valueType);
  if (page != StoreMenuCategory::None)
    GoToShop::OpenStore(page);
  else if (auto bar = node().getAbove<InfoBar>())
    bar->ShowDesc(valueType);
}

// --- InfoBar

void InfoBar::SetActive(bool on) {
  if (!infobar_) return;
  infobar_->node().setActive(on);
  // The points panel is closed whether the bar is being shown or hidden.
  infobar_->showPoints(false);
}

void InfoBar::Set(const List<InfoBarItem::ValueType>& shows) {
  if (!infobar_) return;
  for (auto& item : infobar_->items) {
    item->node().setActive(shows.contains(item->valueType));
    // Items left out here catch up in onEnable when they are shown again.
    if (item->isActiveAndEnabled()) item->Invalidate();
  }
}

void InfoBar::MoveTo(const Live<Rect>& place) {
  // Before the first move no place has been saved, so a null place has nothing to undo.
  if (!infobar_ || (!place && !infobar_->defaultPlace_)) return;
  auto& own = Rect::of(infobar_->node());
  // Has to happen before the anchors change below, or the usual place would be lost.
  if (!infobar_->defaultPlace_) infobar_->defaultPlace_ = anchorOf(own);
  auto stand = place ? anchorOf(*place) : *infobar_->defaultPlace_;
  // The place's lower anchor serves as both, so the bar keeps its own size even if the place is
  // stretched between two anchors.
  own.setAnchors(stand.anchor, stand.anchor);
  own.setPivot(stand.pivot);
  own.setAnchoredPos(stand.pos);
  own.node().setScale(place ? place->node().scale() : Vector3::one);
  auto row = own.node().findBelow("row");
  // The row lines up on the side of the pivot: 0 is left, 0.5 the centre and 1 right.
  if (auto line = row ? row->get<LineLayout>() : nullptr) line->setAlign({stand.pivot.x, 0.5f});
  SceneHelper::setActive(infobar_->btn_showAll, !place);  // other places are too narrow for it
  if (place) infobar_->showPoints(false);
}

void InfoBar::Refresh() {
  // A hidden bar can be skipped, since its items update in onEnable.
  if (infobar_ && infobar_->node().active()) infobar_->Invalidate();
}

void InfoBar::Invalidate() {
  // Without team info each amount would read as 0; returning keeps the last ones on display.
  if (!Session::getTeamInfo()) return;
  for (auto& item : items) item->Invalidate();
}

// The panel with all points, below the bar.
static Node& addPoints(Node& bar) {
  // The area has no height. Its width matters, because calcPointPanelPos takes the right limit of
  // the list from it.
  auto& area = PlainParts::addPart(bar, "points", {}, {540, 0});
  auto& place = Rect::of(area);
  place.setAnchors({0.5f, 0}, {0.5f, 0});
  place.setPivot({0.5f, 1});
  place.setAnchoredPos({0, -look.gap});
  area.setActive(false);
  // The list has to be the first child of the area, since calcPointPanelPos moves child 0.
  auto& list = PlainParts::addPicture(area, "list", {}, {260, 0}, look.row, look.round);
  list.hitTarget = true;
  PlainParts::pin(list, {0.5f, 1}, {});
  list.node().add<LineLayout>().setResizes(false);
  list.node().add<FitContent>().setFit(Axis::Vertical, Fit::Preferred);
  for (auto& entry : enumNames<InfoBarItem::ValueType>().entries()) {
    auto type = InfoBarItem::ValueType(entry.value);
    // These two get no line in the panel, though InfoBar::plain makes items for them that Set can
    // show.
    if (type == InfoBarItem::ValueType::JobPoint || type == InfoBarItem::ValueType::WrappingPaper) continue;
    addPlain<PointInfoItem>(list.node(), entry.name).type = type;
  }
  return area;
}

// A strip at the top of the screen with an item for each currency; Set() selects the visible ones. Pressing an item
// opens the store or shows a description. The button at the end shows all of them.
void InfoBar::plain(Node& node) {
  PlainParts::setFixedLayout(node, {308, look.strip});  // a longer row extends beyond both ends
  PlainParts::pin(node, {0.5f, 1}, {0, -look.gap});
  auto& row = create("row", &node);
  PlainParts::lineUp(row, 0.5f, look.gap);
  Rect::of(row).fill();
  for (auto& entry : enumNames<InfoBarItem::ValueType>().entries()) {
    auto& item = addPlain<InfoBarItem>(row, entry.name);
    item.valueType = InfoBarItem::ValueType(entry.value);
    // front() needs a match; the name label made in InfoBarItem::plain provides it.
    item.node().getBelow<LabelLocalFormat>(true).front()->stringkey = entry.name;
    // This covers Gold and Crystal, the first two values, so it depends on the order of the enum.
    if (item.valueType <= InfoBarItem::ValueType::Crystal) HudLook::replaceNameWithIcon(item.node(), lower(entry.name));
    items.add(item);
  }
  auto& all = PlainParts::addTextButton(row, "Btn_AllPoints", {}, {look.strip, look.strip}, "…").node();
  btn_showAll = all;
  pointPanelActiveEff = PlainParts::addPlate(all, "open", PlainParts::chosen, look.round).node();
  pointPanelActiveEff->setActive(false);
  pointPanel = addPoints(node);
  auto& desc = PlainParts::addPicture(node, "desc", {0, -2 * look.strip}, {400, 2 * look.strip}, look.panel);
  desc.round = look.round;
  this->desc = desc.node();
  tmp_desc = PlainParts::addText(desc.node(), "tmp_desc", {}, {}, look.small);
  tmp_desc->rect().fill({look.gap, 0});
  tmp_desc->setWraps(true);
}

void InfoBar::onWake() {
  SceneHelper::setActive(desc, false);
  GUIHelper::AddButtonHandler(btn_showAll, *this, &InfoBar::togglePointsPanel);
  if (!pointPanel) return;
  Layer::add(pointPanel, *this, [](InfoBar& self) { self.showPoints(false); });
  // A close button in the panel doesn't go through showPoints, so the open mark beside the panel
  // has to be switched off here.
  for (auto& button : pointPanel->getBelow<CloseWindowBtn>(true))
    button->onClose.add(*this, [](InfoBar& self) { SceneHelper::setActive(self.pointPanelActiveEff, false); });
}

void InfoBar::onBegin() {
  Invalidate();
  // From here on the static functions reach this bar, in place of any earlier one.
  infobar_ = *this;
}

void InfoBar::togglePointsPanel() {
  if (!pointPanel) return;
  showPoints(!pointPanel->active());
  // Done at each opening, since btn_showAll moves when the row's width or the bar's place changes.
  if (pointPanel->active()) calcPointPanelPos();
}

void InfoBar::showPoints(bool show) {
  for (auto& part : {pointPanel, pointPanelActiveEff}) SceneHelper::setActive(part, show);
}

// Places the panel's content below btn_showAll, but not beyond the right edge.
void InfoBar::calcPointPanelPos() {
  constexpr float margin = 15;
  if (!pointPanel || pointPanel->childCount() == 0 || !btn_showAll) return;
  auto& content = pointPanel->child(0);
  auto& rect = Rect::of(content);
  auto pos = content.worldPos();
  content.setWorldPos({btn_showAll->worldPos().x, pos.y, pos.z});
  // How far the right edge passes the limit. In a panel 540 wide the limit is 270 - 15 = 255 from
  // the centre. A list 260 wide at x = 170 ends at 300, so past is 45 and the list moves to 125,
  // where it ends at 255.
  float past = rect.anchoredPos().x + rect.size().x / 2 - (Rect::of(*pointPanel).size().x / 2 - margin);
  if (past > 0) rect.setAnchoredPos({rect.anchoredPos().x - past, rect.anchoredPos().y});
}

void InfoBar::ShowDesc(InfoBarItem::ValueType type) {
  if (tmp_desc) tmp_desc->setText(LocalStringMgr::getString("pointdescs", toText(type)));
  SceneHelper::setActive(desc, true);
  // Restarted, so that a new description gets its full time even if another was open.
  descTime_ = 0;
}

// Shrinks a row that is wider than the screen, such as the store's in portrait if the player owns a lot.
static void fitScreen(InfoBar& bar) {
  auto row = bar.node().findBelow("row");
  auto area = bar.node().parent() ? bar.node().parent()->rect() : nullptr;
  if (!row || !area) return;
  // The preferred width ignores the row's scale, so the result doesn't build on that of the last
  // frame. With a room of 400, a row of 500 is scaled by 0.8, while one of 300 stays at 1.
  float room = area->size().x - 2 * look.gap, width = preferredSize(Rect::of(*row), Axis::Horizontal);
  row->setScale(Vector3::one * (width > room ? room / width : 1));
}

void InfoBar::onFrame() {
  // Repeated each frame, since amounts, visible items and the parent's size can change the width.
  fitScreen(*this);
  if (!desc || !desc->active()) return;
  descTime_ += frameTime.delta;
  // A new press anywhere hides the description before its time is up.
  if (descTime_ >= descDuration || input().pointer().wentDown) desc->setActive(false);
}

}  // namespace Kelvo
