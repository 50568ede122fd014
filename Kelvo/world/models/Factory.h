#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace KelvoBattleLib {
struct ChrData;
struct EquipInfo;
struct ItemSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

class Character;
class Equipment;

// Builds models, and decides what they wear.
class Factory : public Component {
 public:
  // Loads templates; the client's loader of assets does.
  struct ILoader {
    virtual ~ILoader() = default;
    virtual Ref<Node> LoadGameObject(const ResourcePath& path, bool checkTemplate, bool addToCache) = 0;
    virtual Routine LoadGameObjectAsync(ResourcePath path, bool checkTemplate, bool addToCache,
                                        Callback<Ref<Node>> callback) = 0;
  };
  static Live<Factory> Instance();  // made on first use
  static void Init(Live<ILoader> loader);
  static void Release();

  Live<Node> CreateModel(Character& chr, const List<Ref<ItemSchema>>& items, bool loadAsync,
                         Callback<> onLoadCompleted);
  Live<Node> DoCreateBase(const ChrData& data);  // without parts, from the pool if it has one
  void DestroyModel(Character& chr);
  void RefreshEquipment(Character& chr, const List<Ref<ItemSchema>>& items);
  Ref<Equipment> CreateEquipment(Character& chr, const EquipInfo& part);
};

}  // namespace Kelvo
