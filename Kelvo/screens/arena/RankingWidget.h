#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A place in a ranking: a medal for the first ones, a number for all others. In a row of a list:
//   row.place = addPlain<RankingWidget>(node, "place");
//   PlainParts::pin(row.place->node(), {0, 0.5f}, {look.gap, 0});
class RankingWidget : public Component {
 public:
  Live<Image> img;
  Live<Label> tmp_txt;
  List<Asset<Sprite>> rankSprites = empty;  // from the first place on
  FIELDS(img, tmp_txt, rankSprites)
  static void plain(Node& node);  // as large as an icon; without medals

  void Set(uint32_t rank);  // 0 for who has none
};

}  // namespace Kelvo
