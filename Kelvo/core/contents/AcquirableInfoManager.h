#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

// Where an item comes from.
class AcquirableInfoManager : public Module<AcquirableInfoManager> {
 public:
  struct AcquirableData : Object {
    ContentType contentType{};
    ItemType craftId{};
    Text fieldId, npcId;
    virtual Text BuildString() const = 0;
    virtual void OnClick() const = 0;  // leads there
    virtual bool isAvailable() const = 0;
  };
  static List<Ref<AcquirableData>> GetAcquirableDatas(ItemType itemType) {
    return Instance ? Instance->datasOf(itemType) : List<Ref<AcquirableData>>(empty);
  }

 protected:
  virtual List<Ref<AcquirableData>> datasOf(ItemType itemType) = 0;
};

}  // namespace Kelvo
