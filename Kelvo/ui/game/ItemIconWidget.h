#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace engine {
class Image;
class Label;
}  // namespace engine
namespace KelvoBattleLib {
struct ItemSchema;
struct MaterialSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// One thing that somebody has, wins or buys, in a grid.
class ItemIconWidget : public Component {
 public:
  Live<Image> icon;
  Live<Label> tmp_name, tmp_num;
  FIELDS(icon, tmp_name, tmp_num)

  void Set(const ItemSchema& item);
  void Set(const MaterialSchema& material, int num);  // below 0 for as many as there are
  void SetPoint(RewardType type, int64_t num);

 private:
  void show(ItemType type, int num);
};

}  // namespace Kelvo
