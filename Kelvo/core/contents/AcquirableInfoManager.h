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

// Sources of an item: where one gets it.
class AcquirableInfoManager : public Module<AcquirableInfoManager> {
 public:
  // A recipe, or a field: there somebody sells it, it is gathered, a boss has it, or anybody may.
  struct AcquirableData : Record {
    ContentType contentType{};
    ItemType craftId{};
    Text fieldId;
    RaceType fieldBossRaceType;
    Text npcId;
    bool recipe = false;  // the shop sells the recipe
    ResourceData::ResourceType resourceType = ResourceData::ResourceType::none;
    FIELDS(contentType, craftId, fieldId, fieldBossRaceType, npcId, recipe, named("resourceId", resourceType))

    AcquirableData() = default;
    explicit AcquirableData(const CraftData& recipe);
    explicit AcquirableData(const FieldData& field);

    Text BuildString() const;
    void OnClick() const;  // leads there, or says why not
    bool isAvailable() const;
    friend bool operator==(const AcquirableData& a, const AcquirableData& b);

   private:
    Ptr<const CraftData> craft() const;
    Ptr<const FieldData> field() const;
  };
  using Sources = List<Ref<AcquirableData>>;

  static Sources GetAcquirableDatas(ItemType itemType);  // by content, then by their texts
  void invalideCache(ItemType itemType) { cached_.remove(itemType); }

  Routine Init() override;
  void OnLowMemory() override { cached_.clear(); }

 private:
  static void addFieldSources(Sources& sources, const FieldData& field, const ItemData& item);
  static Sources build(ItemType itemType);
  Dict<ItemType, Sources> cached_ = empty;
};

}  // namespace Kelvo
