#include "Kelvo/ui/windows/InfoBar.h"

#include "engine/platform/Input.h"
#include "engine/ui/Label.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/motion/ScaleTween.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(InfoBarItem, InfoBar)

// --- one value

int64_t InfoBarItem::getValue(ValueType type) {
  auto team = Session::getTeamInfo();
  if (!team) return 0;
  switch (type) {
    case ValueType::Gold:
      return team->getPoint(RewardType::Gold);
    case ValueType::Crystal:
      return team->getPoint(RewardType::Crystal);
    case ValueType::WarpPoint:
      return team->getPoint(RewardType::WarpPoint);
    case ValueType::Topaz:
      return team->getPoint(RewardType::Topaz);
    case ValueType::Mileage:
      return team->getPoint(RewardType::Mileage);
    case ValueType::SkillPoint:
      return team->getSkillPoint();
    case ValueType::MasteryPoint:
      return team->getMasteryPoint();
    case ValueType::ArenaPoint:
      return team->getPoint(RewardType::ArenaPoint);
    case ValueType::SkyLight:
      return team->getPoint(RewardType::SkyLight);
    case ValueType::WrappingPaper:
      return team->getWrappingPaperPoint();
    case ValueType::JobPoint:
      return 0;
  }
  return 0;
}

void InfoBarItem::Invalidate() {
  auto now = getValue(valueType);
  if (now == value_) return;
  if (tmp_label) {
    GUIHelper::setLong(tmp_label, now, true);
    if (value_ != -1)
      ScaleTween::Play(tmp_label->node(), 1.2f, 1, 0.5f, false, EaseValue::Method::EaseInOut, EaseValue::Style::Once);
  }
  value_ = now;
}

void InfoBarItem::onWake() { GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &InfoBarItem::OnClick); }

// Gold, crystals, warp points and paper lead to the store, as soon as it opens.
void InfoBarItem::OnClick() {
  if (auto bar = node().getAbove<InfoBar>()) bar->ShowDesc(valueType);
}

// --- the bar

void InfoBar::SetActive(bool on) {
  if (!infobar_) return;
  infobar_->node().setActive(on);
  if (on) return;
  SceneHelper::setActive(infobar_->pointPanel, false);
  SceneHelper::setActive(infobar_->pointPanelActiveEff, false);
}

void InfoBar::Set(const List<InfoBarItem::ValueType>& shows) {
  if (!infobar_) return;
  for (auto& item : infobar_->items) {
    item->node().setActive(shows.contains(item->valueType));
    if (item->takesPart()) item->Invalidate();
  }
}

void InfoBar::Refresh() {
  if (infobar_ && infobar_->node().active()) infobar_->Invalidate();
}

void InfoBar::Invalidate() {
  if (!Session::getTeamInfo()) return;
  for (auto& item : items) item->Invalidate();
}

void InfoBar::onWake() {
  SceneHelper::setActive(desc, false);
  GUIHelper::AddButtonHandler(btn_showAll, *this, &InfoBar::togglePointsPanel);
  if (!pointPanel) return;
  for (auto& button : pointPanel->getBelow<CloseWindowBtn>(true))
    button->onClose.add(*this, [](InfoBar& self) { SceneHelper::setActive(self.pointPanelActiveEff, false); });
}

void InfoBar::onBegin() {
  Invalidate();
  infobar_ = *this;
}

void InfoBar::togglePointsPanel() {
  if (!pointPanel) return;
  bool show = !pointPanel->active();
  pointPanel->setActive(show);
  SceneHelper::setActive(pointPanelActiveEff, show);
  if (show) calcPointPanelPos();
}

// Under its button, and within the panel.
void InfoBar::calcPointPanelPos() {
  constexpr float margin = 15;
  if (!pointPanel || pointPanel->childCount() == 0 || !btn_showAll) return;
  auto& content = pointPanel->child(0);
  auto& rect = Rect::of(content);
  auto pos = content.worldPos();
  content.setWorldPos({btn_showAll->worldPos().x, pos.y, pos.z});
  float past = rect.anchoredPos().x + rect.size().x / 2 - (Rect::of(*pointPanel).size().x / 2 - margin);
  if (past > 0) rect.setAnchoredPos({rect.anchoredPos().x - past, rect.anchoredPos().y});
}

void InfoBar::ShowDesc(InfoBarItem::ValueType type) {
  if (tmp_desc) tmp_desc->setText(LocalStringMgr::getString("pointdescs", toText(type)));
  SceneHelper::setActive(desc, true);
  descTime_ = 0;
}

void InfoBar::onFrame() {
  if (!desc || !desc->active()) return;
  descTime_ += frameTime.delta;
  if (descTime_ >= descDuration || input().pointer().wentDown) desc->setActive(false);
}

}  // namespace Kelvo
