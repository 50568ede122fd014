#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace KelvoBattleLib {
struct TeamUniqueElementSchemaBase;
}

namespace Kelvo {

class ItemIconWidget;

// Something that the player has received, for the pop-ups that announce it.
struct IGetItemInfo : Object {
  virtual bool checkEquipNow() const = 0;  // whether it is better than the current one and can be equipped now
  virtual void setTo(Live<ItemIconWidget> icon, Live<Label> desc, bool nameonly) const = 0;
  virtual void equipNow() const = 0;
};

struct GetItemInfo : IGetItemInfo {
  explicit GetItemInfo(Ref<ItemSchema> got, Ref<TeamUniqueElementSchemaBase> eater = nullptr);
  explicit GetItemInfo(Ref<MaterialSchema> got);
  explicit GetItemInfo(Ref<PetSchema> got);
  explicit GetItemInfo(Ref<VehicleSchema> got);
  ~GetItemInfo() override;

  // Exactly one of these is set.
  Ref<ItemSchema> item;
  Ref<MaterialSchema> material;
  Ref<PetSchema> pet;
  Ref<VehicleSchema> vehicle;
  Ref<TeamUniqueElementSchemaBase> feededTo;  // the pet or vehicle to which the item was fed

  bool checkEquipNow() const override;
  void setTo(Live<ItemIconWidget> icon, Live<Label> desc, bool nameonly) const override;
  void equipNow() const override;  // refuses an item that still waits for room in the bag
  bool ExistCheck() const;         // whether the player still has it; always true for stacks
};

// A message with a picture of its own, such as for a quest task.
struct GetMessageInfo : IGetItemInfo {
  GetMessageInfo(TexturePath picture, Text message) : picture(std::move(picture)), text(std::move(message)) {}
  TexturePath picture;
  Text text;

  bool checkEquipNow() const override { return false; }
  void setTo(Live<ItemIconWidget> icon, Live<Label> desc, bool nameonly) const override;
  void equipNow() const override {}
};

}  // namespace Kelvo
