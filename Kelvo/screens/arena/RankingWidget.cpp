/*
 * Shows a rank either as a medal or as text: plain loads the medal sprites in the order of the
 * ranks, and Set picks between picture and text by comparing the rank with the number of sprites.
 */
#include "Kelvo/screens/arena/RankingWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(RankingWidget)

void RankingWidget::plain(Node& node) {
  constexpr float size = look.icon, medal = 44;
  constexpr int medals = 3;
  PlainParts::setFixedLayout(node, {size, size});
  tmp_txt = PlainParts::addText(node, "place", {}, {}, look.large);
  tmp_txt->rect().fill();
  tmp_txt->colour = look.title;
  img = PlainParts::addPicture(node, "medal", {}, {medal, medal}, {});
  for (int rank = 1; rank <= medals; ++rank) {
    TexturePath path(format("ui/rank/{0}.png", rank));
    rankSprites.add({ResourceLoadHelper::LoadAsset<Sprite>(path), path.path()});
  }
}

void RankingWidget::Set(uint32_t rank) {
  // With three sprites, rank 3 takes the one at index 2, rank 4 becomes a number and rank 0 a
  // dash.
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
