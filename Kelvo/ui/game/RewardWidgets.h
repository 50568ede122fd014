#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct TexturePath;
}

namespace Kelvo {

class ItemIconWidget;

// The entries of a reward.
class RewardWidget_Item : public Component {
 public:
  Live<ItemIconWidget> icon;
  Live<Label> tmp_labelName, tmp_labelDesc;
  FIELDS(icon, tmp_labelName, tmp_labelDesc)
  void plain(Node& node);

  void Set(const Ref<ItemSchema>& item, int count);
  void Set(const Ref<MaterialSchema>& material);
  void Set(const Ref<PetSchema>& pet);
  void Set(const Ref<VehicleSchema>& vehicle);
  void Set(ItemType itemType, int min, int max);  // shows the number only if min and max are equal
  void Set(const RewardItem& item, bool noCount);
  void Set(const TexturePath& picture);

 private:
  void showGroup(const RewardItem& item);
};

class RewardWidget_Point : public Component {
 public:
  Live<Image> icon;  // used if the template has no picture for its type of points
  Live<Label> tmp_labelAmt;
  Live<Node> received;  // shown by code that checks whether the player already has the reward
  FIELDS(icon, tmp_labelAmt, received)
  void plain(Node& node);
  void Set(int64_t amount) { Set(amount, amount); }
  void Set(int64_t min, int64_t max);
};

class RewardWidget_Monster : public Component {
 public:
  Live<Label> tmp_labelName, tmp_labelClassType;
  Live<Node> ratingStars;
  FIELDS(tmp_labelName, tmp_labelClassType, ratingStars)
  void Set(const MonsterInfo& monster);
};

}  // namespace Kelvo
