#include "Kelvo/world/models/Factory.h"

namespace Kelvo {

Live<Factory> Factory::Instance() { return {}; }
void Factory::Init(Live<ILoader>) {}
void Factory::Release() {}
Live<Node> Factory::CreateModel(Character&, const List<Ref<ItemSchema>>&, bool, Callback<>) { return {}; }
Live<Node> Factory::DoCreateBase(const ChrData&) { return {}; }
void Factory::DestroyModel(Character&) {}
void Factory::RefreshEquipment(Character&, const List<Ref<ItemSchema>>&) {}
Ref<Equipment> Factory::CreateEquipment(Character&, const EquipInfo&) { return {}; }

}  // namespace Kelvo
