#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/EquipInfo.h"

namespace Kelvo {

class Character;
class Equipment;
class Vehicle;

// Builds models and puts on what they wear. Where there is no art yet, something plain stands in for it.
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
  static void Release();  // the next one is new; this one ends what it has begun
  static void StaticInit();

  // The model is the character's, with all that it wears; loaded later, it gets that over the frames to come.
  Live<Node> CreateModel(Character& chr, const List<Ref<ItemSchema>>& items, bool loadAsync,
                         Callback<> onLoadCompleted);
  Live<Node> DoCreateBase(const ChrData& data);  // without parts, from the pool if it has one
  static void DestroyModel(Character& chr);      // or gives it back
  void RefreshEquipment(Character& chr, const List<Ref<ItemSchema>>& items);

  // None for what isn't shown: the animation of a face, or a part whose template is missing.
  Ref<Equipment> CreateEquipment(Character& chr, const EquipInfo& part);
  Routine CreateEquipmentAsync(Ref<Character> chr, EquipInfo part);
  Ref<Node> LoadResrc(const ResourcePath& path, bool addToCache);
  Routine LoadResrcAsync(ResourcePath path, bool addToCache, Callback<Ref<Node>> callback);

  Live<Vehicle> CreateVehicle(Ptr<const VehicleData> data, bool loadAsync, Node& parent, Callback<> onLoadCompleted);

 private:
  class Work;
  Ref<Node> load(const ResourcePath& path, bool checkTemplate, bool addToCache);
  void DoCreateModel(Character& chr, const List<Ref<ItemSchema>>& items);
  Routine DoCreateModelAsync(Ref<Character> chr, List<Ref<ItemSchema>> items, Callback<> onLoadCompleted);
  void DoCreateVehicle(Vehicle& vehicle, const Ref<Node>& original);
  Routine DoCreateVehicleAsync(Live<Vehicle> vehicle, Callback<> onLoadCompleted);

  Live<ILoader> loader_;
  int works_ = 0;  // that go on over several frames
  bool released_ = false;
};

}  // namespace Kelvo
