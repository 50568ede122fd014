#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A rank: a medal for the top ranks, a number for all others. To add it to a list row:
//   row.place = addPlain<RankingWidget>(node, "place");
//   PlainParts::pin(row.place->node(), {0, 0.5f}, {look.gap, 0});
class RankingWidget : public Component {
 public:
  Live<Image> img;
  Live<Label> tmp_txt;
  List<Asset<Sprite>> rankSprites = empty;  // medals, starting with rank 1
  FIELDS(img, tmp_txt, rankSprites)
  void plain(Node& node);  // has the size of an icon

  void Set(uint32_t rank);  // 0 if the player has no rank
};

}  // namespace Kelvo
