#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace engine {
class Label;
}  // namespace engine
namespace KelvoBattleLib {
struct ItemSchema;
struct MaterialSchema;
struct PetSchema;
struct RewardItem;
struct VehicleSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

class ItemIconWidget;

// The entries of which rewards are made.
class RewardWidget_Item : public Component {
 public:
  Live<ItemIconWidget> icon;
  Live<Label> tmp_labelName, tmp_labelDesc;
  FIELDS(icon, tmp_labelName, tmp_labelDesc)
  void Set(const Ref<ItemSchema>& /*item*/, int /*count*/) {}
  void Set(const Ref<MaterialSchema>& /*material*/) {}
  void Set(const Ref<PetSchema>& /*pet*/) {}
  void Set(const Ref<VehicleSchema>& /*vehicle*/) {}
  void Set(ItemType /*itemType*/, int /*min*/, int /*max*/) {}
  void Set(const RewardItem& /*item*/, bool /*noCount*/) {}
};

class RewardWidget_Point : public Component {
 public:
  Live<Label> tmp_labelAmt;
  Live<Node> received;
  FIELDS(tmp_labelAmt, received)
  void Set(int64_t /*amount*/) {}
  void Set(int64_t /*min*/, int64_t /*max*/) {}
};

}  // namespace Kelvo
