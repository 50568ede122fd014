/*
 * Turns a tap on the battle scene into a chosen target, with a short list when several lie under
 * the pointer. OnPicking casts a ray and hands the hits to Show, which clicks the first and, for
 * two or more, fills the tags through setData. A tap on a tag comes back through
 * processSelectTarget. Targets are marked with onPicked(true) while listed and unmarked by close,
 * which onFrame also calls when the list has expired.
 */
#include "Kelvo/battle/hud/PickedPlayerHUD.h"

#include <algorithm>

#include "engine/platform/Input.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(PickedPlayerTag, PickedPlayerHUD)

// --- PickedPlayerTag

static Text buildTag(const PickingTarget& target) {
  using enum PickingTarget::TargetType;
  auto type = target.getTargetType();
  const char* colour = type == Dungeon ? "33ccff" : type == Player ? "cccccc" : "ffcc33";
  auto text = format("<color=#{0}>{1}</color>", colour, target.getTagName());
  if (type == Dungeon) text += " " + LocalStringMgr::getString("buttontxt", "enter").str();
  return text;
}

void PickedPlayerTag::onWake() {
  // The list is looked up among the ancestors at the time of the click, so a tag without one
  // ignores it.
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](PickedPlayerTag& self) {
    if (auto list = self.node().getAbove<PickedPlayerHUD>()) list->processSelectTarget(self.target_);
  });
}

void PickedPlayerTag::Set(Live<PickingTarget> target) {
  constexpr float margin = 15;
  target_ = target;
  if (!tmp_name || !target) return;
  tmp_name->setText(buildTag(*target));
  // The label's left offset, its text and a right margin: with the plain template, a text 100 wide
  // gives 15 + 100 + 15 = 130.
  Rect::of(node()).setSize(Axis::Horizontal, tmp_name->rect().anchoredPos().x + tmp_name->preferredWidth() + margin);
}

// --- PickedPlayerHUD

void PickedPlayerHUD::onWake() { close(); }

bool PickedPlayerHUD::OnPicking() {
  constexpr float nowhere = 100'000;
  auto& pointer = input().pointer().pos;
  // A pointer beyond this bound counts as no pointer at all, so nothing is cast and an open list
  // stays.
  if (pointer.x > nowhere) return false;
  auto ray = BattleCamera::instance ? BattleCamera::instance->ScreenPointRenderTargetToRay(pointer) : std::nullopt;
  if (!ray) {
    Logger::error("Can't select a player: there is no battle camera");
    return false;
  }
  auto hits = PickingTarget::RaycastAll(*ray);
  Show(hits);
  return !hits.isEmpty();
}

void PickedPlayerHUD::Show(List<Live<PickingTarget>> list) {
  if (isOpened()) close();
  if (list.isEmpty()) return;
  // This happens before sorting, so the click goes to the first hit of the ray and not to the
  // first row of the list.
  list[0]->onClick();
  if (list.size() < 2) return;
  auto typeOf = [](const Live<PickingTarget>& target) { return target ? int(target->getTargetType()) : 0; };
  std::stable_sort(list.begin(), list.end(), [&](auto& x, auto& y) { return typeOf(x) < typeOf(y); });
  setData(list);
  SceneHelper::setActive(container, true);
  // Zero makes the next onFrame check the distances at once.
  distanceCheckDelay_ = 0;
  curLiveTime_ = totalLiveTime;
}

void PickedPlayerHUD::setData(const List<Live<PickingTarget>>& list) {
  int shown = 0;
  for (int i = 0; i < tags.size(); ++i) {
    bool isShown = i < viewCount && list.has(i) && list[i];
    if (isShown) {
      list[i]->onPicked(true);
      tags[i]->Set(list[i]);
      ++shown;
    }
    tags[i]->node().setActive(isShown);
  }
  if (!grid) return;
  constexpr float gap = 3;
  // Each shown row counts with one gap: two rows of the plain template take (44 + 3) * 2 = 94,
  // plus the padding.
  Rect::of(grid->node())
      .setSize(Axis::Vertical, (grid->cell().y + gap) * float(shown) + grid->padding().total(Axis::Vertical));
}

void PickedPlayerHUD::processSelectTarget(Live<PickingTarget> target) {
  // Closing comes first because it unmarks the listed targets; the chosen one is then marked
  // again.
  close();
  if (!target) return;
  target->onClick();
  target->onPicked(true);
}

void PickedPlayerHUD::close() {
  for (auto& tag : tags) {
    if (!tag->node().active()) break;
    if (auto handler = tag->getHandler()) handler->onPicked(false);
  }
  SceneHelper::setActive(container, false);
}

bool PickedPlayerHUD::isAnyTooFar() const {
  auto& world = WorldProxy::instance;
  if (!world) return false;
  auto hero = world->hero();
  // Without a hero the distances are taken from the origin.
  auto heroPos = hero ? hero->getPos() : Vector3();
  return tags.any([&](auto& tag) {
    auto handler = tag->node().active() ? tag->getHandler() : nullptr;
    return handler && (handler->getTagPos() - heroPos).magnitude() > disableDistance;
  });
}

void PickedPlayerHUD::onFrame() {
  if (!isOpened()) return;
  distanceCheckDelay_ -= frameTime.delta;
  curLiveTime_ -= frameTime.delta;
  int valid = 0;
  for (auto& tag : tags)
    if (auto handler = tag->node().active() ? tag->getHandler() : nullptr; handler && handler->isValid()) ++valid;
  // A single remaining target leaves nothing to choose.
  if (curLiveTime_ < 0 || valid <= 1) return close();
  if (distanceCheckDelay_ >= 0) return;
  // Adding to the delay instead of resetting it carries the overrun along: a frame of 0.03 after a
  // delay of 0 leaves 0.07 until the next check, so short frames average one check in 0.1 seconds.
  distanceCheckDelay_ += 0.1f;
  if (isAnyTooFar()) close();
}

// --- plain templates

static constexpr Vector2 tagSize{260, 44};

void PickedPlayerTag::plain(Node& node) {
  using namespace PlainParts;
  Rect::of(node).setSize(tagSize);
  node.add<FitContent>();
  addBackground(node);
  auto& name = addText(node, "name", {}, tagSize, look.normal);
  name.side = TextSide::Left;
  name.rect().setAnchors({0, 0.5f}, {0, 0.5f});
  name.rect().setPivot({0, 0.5f});
  name.rect().setAnchoredPos({15, 0});
  tmp_name = name;
}

void PickedPlayerHUD::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, tagSize);
  auto& panel = addPicture(node, "container", {}, tagSize, look.panel, look.round);
  container = panel.node();
  auto& grid = panel.node().add<GridLayout>();
  grid.setCell(tagSize - Vector2(2 * look.gap, 0));
  grid.setSpacing({0, 3});
  grid.setPadding({look.gap, look.gap, look.gap, look.gap});
  grid.setLines(GridLines::Columns, 1);
  this->grid = grid;
  for (int i = 0; i < viewCount; ++i) tags.add(addPlain<PickedPlayerTag>(panel.node(), "tag" + std::to_string(i)));
}

}  // namespace Kelvo
