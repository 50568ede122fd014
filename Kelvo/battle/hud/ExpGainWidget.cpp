#include "Kelvo/battle/hud/ExpGainWidget.h"

#include "Kelvo/ui/game/PlainParts.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/motion/AlphaAnimation.h"
#include "Kelvo/ui/text/WithComma.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

RECORDS(ExpGainWidget)

// Whatever lets it fade begins anew.
static void showAgain(Node& node) {
  node.setActive(false);
  node.setActive(true);
}

void ExpGainWidget::AddExp(int64_t exp) {
  if (exp <= 0 || !expLabel) return;
  expLabel->setText("EXP +" + WithComma::Convert(exp));
  showAgain(expLabel->node());
}

void ExpGainWidget::AddPoint(RewardType type, int64_t amount) {
  if (amount <= 0 || !point) return;
  point->Set(StorePriceInfo(type, toInt(amount)), toInt(amount));
  showAgain(point->node());
}

void ExpGainWidget::plain(Node& node) {
  using namespace PlainParts;
  standFree(node, {200, 24});
  auto& label = addText(node, "exp", {}, {200, 24}, look.normal);
  label.colour = look.title;
  label.node().add<AlphaAnimation>().alphaCurve.keys = {
      {0, 0, 0, 8}, {0.125f, 1, 8, 0}, {2, 1, 0, -2}, {2.5f, 0, -2, 0}};
  label.node().setActive(false);
  node.get<ExpGainWidget>()->expLabel = label;
}

}  // namespace Kelvo
