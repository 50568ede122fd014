#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace KelvoBattleLib {
struct TeamUniqueElementSchemaBase;
}

namespace Kelvo {

class ItemIconWidget;

// Something that the player has got, for the pop-ups that tell of it.
struct IGetItemInfo : Object {
  virtual bool checkEquipNow() const = 0;  // whether it is better than what the character uses, and can be used at once
  virtual void setTo(Live<ItemIconWidget> icon, Live<Label> desc, bool nameonly) const = 0;
  virtual void equipNow() const = 0;
};

struct GetItemInfo : IGetItemInfo {
  explicit GetItemInfo(Ref<ItemSchema> got, Ref<TeamUniqueElementSchemaBase> eater = nullptr);
  explicit GetItemInfo(Ref<MaterialSchema> got);
  explicit GetItemInfo(Ref<PetSchema> got);
  explicit GetItemInfo(Ref<VehicleSchema> got);
  ~GetItemInfo() override;

  // One of them is there.
  Ref<ItemSchema> item;
  Ref<MaterialSchema> material;
  Ref<PetSchema> pet;
  Ref<VehicleSchema> vehicle;
  Ref<TeamUniqueElementSchemaBase> feededTo;  // the pet or vehicle that ate the item

  bool checkEquipNow() const override;
  void setTo(Live<ItemIconWidget> icon, Live<Label> desc, bool nameonly) const override;
  void equipNow() const override;  // what still waits for room in the bag is refused
  bool ExistCheck() const;         // whether the player still has it
};

// Deed of the hero, with a picture of its own.
struct GetMessageInfo : IGetItemInfo {
  GetMessageInfo(TexturePath picture, Text message) : picture(std::move(picture)), text(std::move(message)) {}
  TexturePath picture;
  Text text;

  bool checkEquipNow() const override { return false; }
  void setTo(Live<ItemIconWidget> icon, Live<Label> desc, bool nameonly) const override;
  void equipNow() const override {}
};

}  // namespace Kelvo
