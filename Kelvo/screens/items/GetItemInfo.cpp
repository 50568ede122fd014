#include "Kelvo/screens/items/GetItemInfo.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"

namespace Kelvo {

GetItemInfo::GetItemInfo(Ref<ItemSchema> got, Ref<TeamUniqueElementSchemaBase> eater)
    : item(std::move(got)), feededTo(std::move(eater)) {}
GetItemInfo::GetItemInfo(Ref<MaterialSchema> got) : material(std::move(got)) {}
GetItemInfo::GetItemInfo(Ref<PetSchema> got) : pet(std::move(got)) {}
GetItemInfo::GetItemInfo(Ref<VehicleSchema> got) : vehicle(std::move(got)) {}
GetItemInfo::GetItemInfo(TexturePath picture, Text message) : text(std::move(message)), icon(std::move(picture)) {}
GetItemInfo::~GetItemInfo() = default;

}  // namespace Kelvo
