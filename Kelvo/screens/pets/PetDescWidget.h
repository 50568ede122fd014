#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct IRebuyable;
struct PetAbilityData;
}  // namespace KelvoBattleLib

namespace Kelvo {

class ItemGradeWidget;

// A line with an ability that a pet or vehicle gives its owner.
class PetVehicleWidget : public Component {
 public:
  Live<Label> tmp_typetxt, tmp_val;
  FIELDS(tmp_typetxt, tmp_val)
  void plain(Node& node);
};

// Description of a pet or vehicle. All parts of the template are optional.
class CompanionDescWidget : public WidgetBase {
 public:
  Live<Node> statusTitle, statusLine, statusItems;  // shown if there are abilities
  Live<Image> icon;
  Live<Label> tmp_name, tmp_status, tmp_desc, tmp_history, tmp_maxLevel;
  Live<ItemGradeWidget> grade;
  Live<PetVehicleWidget> petVeicleWidget;  // template for the lines of abilities

 protected:
  template <class Row>
  void showKind(Ptr<const Row> row);
  void SetStats(const IRebuyable& owned, Ptr<const PetAbilityData> abilities, const char* levelTable);
  static void addHead(Node& node, CompanionDescWidget& widget);
  static void addAbilities(Node& node, CompanionDescWidget& widget);

 private:
  Live<PetVehicleWidget> GetPetVehicleWidget();  // returns an unused line, or creates one
  List<Live<PetVehicleWidget>> itemlist_ = empty;
};

class PetDescWidget : public CompanionDescWidget {
 public:
  Live<Label> tmp_skilldesc;
  FIELDS(statusTitle, statusLine, statusItems, icon, tmp_name, tmp_status, grade, tmp_desc, tmp_history, tmp_skilldesc,
         petVeicleWidget, tmp_maxLevel)
  void plain(Node& node);

  void Set(const Ref<PetSchema>& pet);
  void Set(const PetData& row);  // a type of pet that the player doesn't own
  void DoInvalidate() override;

 private:
  Ref<PetSchema> pet_;
  Ref<MonsterInfo> monster_;  // the pet as a unit in battle
};

class VehicleDescWidget : public CompanionDescWidget {
 public:
  Live<Label> tmp_speed, tmp_speed_desc;
  FIELDS(statusTitle, statusLine, statusItems, icon, tmp_name, tmp_status, grade, tmp_desc, tmp_history, tmp_speed,
         tmp_speed_desc, petVeicleWidget, tmp_maxLevel)
  void plain(Node& node);

  void Set(const Ref<VehicleSchema>& vehicle);
  void Set(const VehicleData& row);
  void DoInvalidate() override;

 private:
  Ref<VehicleSchema> vehicle_;
};

}  // namespace Kelvo
