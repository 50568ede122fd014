/*
 * Shows gained experience and points as two separate texts, which plain() builds hidden and each
 * gain fills and fades in and out again.
 */
#include "Kelvo/battle/hud/ExpGainWidget.h"

#include "Kelvo/battle/hud/ShadedLabel.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/motion/AlphaAnimation.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/text/WithComma.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ExpGainWidget)

// Restarts the fade animation of the node.
static void showAgain(Node& node) {
  // Switching the node off first matters when a gain arrives while the last one is still visible.
  node.setActive(false);
  node.setActive(true);
}

void ExpGainWidget::AddExp(int64_t exp) {
  // Zero and negative amounts leave the current text untouched.
  if (exp <= 0 || !expLabel) return;
  expLabel->setText("EXP +" + WithComma::Convert(exp));
  showAgain(expLabel->node());
}

void ExpGainWidget::AddPoint(RewardType type, int64_t amount) {
  if (amount <= 0 || !point) return;
  point->Set(type, amount);
  showAgain(point->node());
}

static void fades(Node& node) {
  // Rises to full opacity in 0.125 seconds, holds until 2 and is gone at 2.5. The slopes match: 1
  // / 0.125 = 8 and -1 / 0.5 = -2.
  node.add<AlphaAnimation>().alphaCurve.keys = {{0, 0, 0, 8}, {0.125f, 1, 8, 0}, {2, 1, 0, -2}, {2.5f, 0, -2, 0}};
  node.setActive(false);
}

void ExpGainWidget::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {200, 24});
  auto& label = addText<ShadedLabel>(node, "exp", {}, {200, 24}, look.normal);
  label.colour = look.title;
  fades(label.node());
  auto& points = addPart(node, "point", {0, -28}, {200, 24});
  auto& price = points.add<PriceWidget>();
  price.setIconNativeSize = false;
  price.icon = addPicture(points, "icon", {-36, 0}, {24, 24}, {0, 0, 0, 0});
  price.tmp_num = addText<ShadedLabel>(points, "num", {24, 0}, {90, 24}, look.normal);
  price.tmp_num->side = TextSide::Left;
  fades(points);
  expLabel = label;
  point = price;
}

}  // namespace Kelvo
