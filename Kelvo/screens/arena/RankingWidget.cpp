#include "Kelvo/screens/arena/RankingWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(RankingWidget)

void RankingWidget::plain(Node& node) {
  constexpr Vector2 size{look.icon, look.icon};
  PlainParts::setFixedLayout(node, size);
  auto& number = PlainParts::addText(node, "place", {}, {}, look.large);
  number.rect().fill();
  number.colour = look.title;
  node.get<RankingWidget>()->tmp_txt = number;
  skipPlainFields(node, {"img"});
}

void RankingWidget::Set(uint32_t rank) {
  bool hasMedal = rank > 0 && rank <= uint32_t(rankSprites.size());
  SceneHelper::setActive(img, hasMedal);
  SceneHelper::setActive(tmp_txt, !hasMedal);
  if (hasMedal && img) img->setSprite(rankSprites[int(rank) - 1]);
  if (rank == 0 && tmp_txt)
    tmp_txt->setText("-");
  else if (!hasMedal)
    GUIHelper::setFormat(tmp_txt, {int(rank)});
}

}  // namespace Kelvo
