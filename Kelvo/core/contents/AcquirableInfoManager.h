#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {
struct CraftData;
}

namespace Kelvo {

// Finds the sources of an item, such as shops, recipes and fields.
class AcquirableInfoManager : public Module<AcquirableInfoManager> {
 public:
  // A source: a recipe, or a field where the item is sold, gathered, dropped by a field boss, or found in general.
  struct AcquirableData : Record {
    ContentType contentType{};
    ItemType craftId{};
    Text fieldId;
    RaceType fieldBossRaceType;
    Text npcId;
    bool recipe = false;  // the shop sells the recipe, not the item itself
    ResourceData::ResourceType resourceType = ResourceData::ResourceType::none;
    FIELDS(contentType, craftId, fieldId, fieldBossRaceType, npcId, recipe, named("resourceId", resourceType))

    AcquirableData() = default;
    explicit AcquirableData(const CraftData& recipe);
    explicit AcquirableData(const FieldData& field);

    Text BuildString() const;
    void OnClick() const;  // opens the source, or shows why that isn't possible
    bool isAvailable() const;
    friend bool operator==(const AcquirableData& a, const AcquirableData& b);

   private:
    Ptr<const CraftData> craft() const;
    Ptr<const FieldData> field() const;
  };
  using Sources = List<Ref<AcquirableData>>;

  static Sources GetAcquirableDatas(ItemType itemType);  // sorted by content type, then by text
  void invalideCache(ItemType itemType) { cached_.remove(itemType); }

  Routine Init() override;
  void OnLowMemory() override { cached_.clear(); }

 private:
  static void addFieldSources(Sources& sources, const FieldData& field, const ItemData& item);
  static Sources build(ItemType itemType);
  Dict<ItemType, Sources> cached_ = empty;
};

}  // namespace Kelvo
