#include "KelvoBattleLib/tables/fields/FieldTable.h"

#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(FieldData, FieldTable)

template <>
std::unique_ptr<ILoader> loaderOf<FieldTable>() {
  return std::make_unique<SealedFolderLoader<FieldTable>>("FieldDatas", [] { return FileShield(Data::shield()); });
}

[[noreturn]] static void notBuilt() { throw Error("not built"); }

void FieldTable::Add(Ref<FieldData> field) {
  fields.add(field);
  all_.set(field->id, field);
}
void FieldTable::Remove(const Text& id) {
  fields.removeIf([&](auto& field) { return field->id == id; });
  all_.remove(id);
}
Ptr<FieldData> FieldTable::Get(const Text& id) const { return all_.get(id).get(); }

Ptr<const FieldData> FieldTable::getChaosDungeonByItemType(ItemType) const { notBuilt(); }
int FieldTable::getWarpCost(const FieldData&, const FieldData&) const { notBuilt(); }

}  // namespace KelvoBattleLib
