/*
 * Shows one slot of a collection: the icon of what it needs, the number imprinted so far, and a
 * mark for its state. Set reads all this from the team at the time of the call, so it has to run
 * again after an imprint or a completion. If handleEvent is on, a click passes the slot's index to
 * onClick and a long press opens a tooltip. setObtained plays a short effect over the slot.
 */
#include "Kelvo/screens/characters/collections/CollectionMaterialWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/characters/collections/CollectionDescTool.h"
#include "Kelvo/screens/characters/collections/CollectionNotifier.h"
#include "Kelvo/screens/characters/collections/CollectionRules.h"
#include "Kelvo/screens/items/details/ItemTooltip.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CollectionMaterialWidget)

using SceneHelper::setActive;

void CollectionMaterialWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr Colour good{0.25f, 0.62f, 0.32f, 1}, shine{1, 0.85f, 0.4f, 0.6f};
  setFixedLayout(node, Vector2::one * 88);
  node.get<Image>()->hitTarget = true;
  icon = addPlain<ItemIconWidget>(node, "icon");
  icon->node().add<CanvasGroup>().input = false;  // clicks go to the slot
  icon->node().rect()->fill();
  tmp_num = addLine(node, "num", {0, 0}, {1, 0.3f}, 0, 0, TextSide::Right);
  auto mark = [&](const char* name, const Colour& colour, const char* sign) -> Live<Node> {
    // Placed by fractions, because lists show the slot at 44 and the details show it at 88. The
    // mark covers 0.32 of each side, about 28 at full size.
    auto& plate = stretch(addPlate(node, name, colour, look.round), {0.68f, 0.36f}, {1, 0.68f});
    addText(plate.node(), "sign", look.small).setText(sign);
    return plate.node();
  };
  canCompleted = mark("canCompleted", look.button, "+");
  completed = mark("completed", good, "✓");
  completedAll = mark("completedAll", good, "★");
  notifier = addPane(node, "notifier").add<CollectionNotifierWidget>();
  auto& dot = addPicture(notifier->node(), "dot", {}, {}, look.title, look.round);  // scales with the slot
  stretch(dot.node(), {0.04f, 0.76f}, {0.24f, 0.96f});
  notifier->notifyIcon = dot.node();
  fxObtain = addPlate(node, "obtain", shine).node();
  fxObtain->setActive(false);
}

void CollectionMaterialWidget::onWake() {
  // Read only on waking, so a later change of the flag neither adds nor removes the handlers.
  if (!handleEvent) return;
  GUIHelper::AddLongButtonHandler(
      node(), *this,
      [](CollectionMaterialWidget& self) {
        // Reads matIdx_ at the time of the click, so a cell that Set has moved to another slot
        // reports the new index.
        if (self.onClick) self.onClick(self.matIdx_);
      },
      &CollectionMaterialWidget::openTooltip, [](CollectionMaterialWidget&) {});
}

void CollectionMaterialWidget::openTooltip() {
  // Nothing to describe until Set has run.
  if (!collection_) return;
  auto& material = *collection_->materials[matIdx_];
  if (collection_->type == CollectionType::Pet)
    ItemTooltip::Show(make<PetSchema>(0, 0, material.matId), node());
  else if (collection_->type == CollectionType::Vehicle)
    ItemTooltip::Show(make<VehicleSchema>(0, 0, material.matId), node());
  else
    ItemTooltip::Show(material.getItemType(), node());
}

void CollectionMaterialWidget::Set(Ptr<const CollectionData> collection, int matIdx) {
  auto team = Session::getTeamInfo();
  // Without a team the slot keeps what it showed before.
  if (!team) return;
  collection_ = collection;
  matIdx_ = matIdx;
  auto& material = *collection->materials[matIdx];
  bool isDone = team->isCollectionCompleted(collection->id);
  bool isFull = CollectionRules::countMissing(*team, *collection, matIdx) == 0;
  if (icon) CollectionDescTool::SetIconTex(*collection, material, *icon);
  GUIHelper::setRate(tmp_num, team->getCollectionImprinted(*collection, matIdx), material.count, false);
  setActive(tmp_num, !isFull);
  // The plus marks an open slot for which the team has something to give. With 1 of 2 imprinted
  // and a suitable item at hand, both the number and the plus are visible. A full slot gets the
  // tick until the whole collection is completed, and then the star.
  setActive(canCompleted, !isFull && CollectionRules::CalcHaveCount(*team, *collection, material) > 0);
  setActive(completed, isFull && !isDone);
  setActive(completedAll, isDone);
  if (notifier) notifier->Set(collection, matIdx);
}

// Returns without waiting for the effect, so the caller sets the pace from one slot to the next.
void CollectionMaterialWidget::setObtained() { start(obtain()); }

Routine CollectionMaterialWidget::obtain() {
  setActive(fxObtain, true);
  co_await seconds(1.5f);
  setActive(fxObtain, false);
}

// If the slot is disabled in the middle of the effect, obtain may not get to hide it, and the
// shine would still be there when the slot is shown again.
void CollectionMaterialWidget::onDisable() { setActive(fxObtain, false); }

}  // namespace Kelvo
