/*
 * Lifts parts of a plate to another parent while empty pivot nodes hold their places in the plate.
 * init creates a pivot for each part and reparents the part; place then copies the pivot's size
 * and world position to it, and onLateFrame can repeat that. release reverses the move, and
 * onDestroy removes the lifted parts, which would otherwise outlive the plate under their new
 * parent.
 */
#include "Kelvo/battle/hud/SeperatableComponent.h"

#include "Kelvo/battle/hud/HUDVisibleManager.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SeperatableComponent)

void SeperatableComponent::onWake() { hud = node().get<IVisibleHUD>(); }

void SeperatableComponent::SetParent(Live<Node> node) {
  parent = node;
  // An inactive plate that traces the hierarchy waits for onEnable, so its parts don't appear
  // while it is hidden.
  if (isActiveAndEnabled() || !traceHierachy) init();
}

void SeperatableComponent::init() {
  if (inited || !parent) return;
  constexpr Vector2 halfV{0.5f, 0.5f};
  for (auto& piece : seperatables) {
    if (!piece) continue;
    auto& part = Rect::of(*piece);
    auto& pivot = create(piece->name, piece->parent().get()).add<Rect>();
    pivot.node().setScale(piece->scale());
    pivot.setPivot(part.pivot());
    pivot.setAnchors(part.anchorMin(), part.anchorMax());
    pivot.setSizeDelta(part.sizeDelta());
    pivot.setAnchoredPos(part.anchoredPos());

    piece->setParent(parent.get(), true);
    // With both anchors in the centre the size no longer depends on the new parent, so place can
    // set it directly from the pivot.
    part.setAnchors(halfV, halfV);
    piece->setScale(pivot.node().scale());
    pivots.push_back({part, pivot});
    place(pivots.back());
  }
  inited = true;
}

void SeperatableComponent::place(const Pair& pair) {
  if (!pair.part || !pair.pivot) return;
  pair.part->setSize(pair.pivot->size());
  pair.part->node().setWorldPos(pair.pivot->node().worldPos());
}

void SeperatableComponent::release() {
  for (auto& [part, pivot] : std::exchange(pivots, {})) {
    if (!part || !pivot) continue;
    auto& node = part->node();
    node.setParent(pivot->node().parent().get(), false);
    // Anchors go back before the size delta, which is measured against them.
    part->setAnchors(pivot->anchorMin(), pivot->anchorMax());
    part->setSizeDelta(pivot->sizeDelta());
    node.setScale(pivot->node().scale());
    node.setPos(pivot->node().pos());
    destroy(pivot->node());
  }
  parent = nullptr;
  inited = false;
}

Live<Node> SeperatableComponent::getPivot(const Node& part) const {
  for (auto& pair : pivots)
    if (pair.part && &pair.part->node() == &part && pair.pivot) return pair.pivot->node();
  return nullptr;
}

void SeperatableComponent::show(bool on) {
  for (auto& pair : pivots)
    if (pair.part) pair.part->node().setActive(on);
}

void SeperatableComponent::onEnable() {
  init();
  if (!traceHierachy) return;
  auto manager = HUDVisibleManager::Instance;
  show(!hud || !manager || manager->isVisible(*hud));
  _shouldSyncPos = true;
}

void SeperatableComponent::onLateFrame() {
  if (!parent || !inited || !_shouldSyncPos) return;
  // Without syncPos the flag drops here, so this is the last placement until the flag is set
  // again.
  _shouldSyncPos = syncPos;
  for (auto& pair : pivots) place(pair);
}

void SeperatableComponent::onDisable() {
  if (traceHierachy) show(false);
}

void SeperatableComponent::onDestroy() {
  for (auto& pair : std::exchange(pivots, {}))
    if (pair.part) destroy(pair.part->node());
}

}  // namespace Kelvo
