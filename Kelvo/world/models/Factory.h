#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/EquipInfo.h"

namespace Kelvo {

class Character;
class Equipment;
class Vehicle;

// Creates models and their equipment. Missing models are replaced by a simple stand-in.
class Factory : public Component {
 public:
  // Loads templates. Implemented by the AssetLoader.
  struct ILoader {
    virtual ~ILoader() = default;
    virtual Ref<Node> LoadGameObject(const ResourcePath& path, bool checkTemplate, bool addToCache) = 0;
    virtual Routine LoadGameObjectAsync(ResourcePath path, bool checkTemplate, bool addToCache,
                                        Callback<Ref<Node>> callback) = 0;
  };
  static Live<Factory> Instance();  // created on first use
  static void Init(Live<ILoader> loader);
  static void Release();  // the next call to Instance() creates a new factory; the old one finishes its running tasks

  // Creates the model of a character with its equipment. With loadAsync, the equipment is added during the next frames.
  Live<Node> CreateModel(Character& chr, const List<Ref<ItemSchema>>& items, bool loadAsync,
                         Callback<> onLoadCompleted);
  Live<Node> DoCreateBase(const ChrData& data);  // without equipment; taken from the pool if possible
  static void DestroyModel(Character& chr);      // or returns it to the pool
  void RefreshEquipment(Character& chr, const List<Ref<ItemSchema>>& items);

  // Returns null if there is nothing to show: for a facial animation, or if the template is missing.
  Ref<Equipment> CreateEquipment(Character& chr, const EquipInfo& part);
  Routine CreateEquipmentAsync(Ref<Character> chr, EquipInfo part);
  Ref<Node> LoadResrc(const ResourcePath& path, bool addToCache);
  Routine LoadResrcAsync(ResourcePath path, bool addToCache, Callback<Ref<Node>> callback);

  Live<Vehicle> CreateVehicle(Ptr<const VehicleData> data, bool loadAsync, Node& parent, Callback<> onLoadCompleted);

 private:
  class RunningTask;
  Ref<Node> load(const ResourcePath& path, bool checkTemplate, bool addToCache);
  void DoCreateModel(Character& chr, const List<Ref<ItemSchema>>& items);
  Routine DoCreateModelAsync(Ref<Character> chr, List<Ref<ItemSchema>> items, Callback<> onLoadCompleted);
  void DoCreateVehicle(Vehicle& vehicle, const Ref<Node>& original);
  Routine DoCreateVehicleAsync(Live<Vehicle> vehicle, Callback<> onLoadCompleted);

  Live<ILoader> loader_;
  int runningTasks_ = 0;  // number of tasks that are running over several frames
  bool released_ = false;
};

}  // namespace Kelvo
