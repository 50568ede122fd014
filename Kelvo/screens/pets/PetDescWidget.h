#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct IRebuyable;
struct PetAbilityData;
}  // namespace KelvoBattleLib

namespace Kelvo {

class ItemGradeWidget;

// Ability that a pet or vehicle gives its owner.
class PetVehicleWidget : public Component {
 public:
  Live<Label> tmp_typetxt, tmp_val;
  FIELDS(tmp_typetxt, tmp_val)
  static void plain(Node& node);
};

// All about one pet or vehicle. A template may lack any of the parts.
class CompanionDescWidget : public WidgetBase {
 public:
  Live<Node> statusTitle, statusLine, statusItems;  // around the abilities
  Live<Image> icon;
  Live<Label> tmp_name, tmp_status, tmp_desc, tmp_history, tmp_maxLevel;
  Live<ItemGradeWidget> grade;
  Live<PetVehicleWidget> petVeicleWidget;  // the template of the abilities

 protected:
  template <class Row>
  void showKind(Ptr<const Row> row);
  void SetStats(const IRebuyable& owned, Ptr<const PetAbilityData> abilities, const char* levelTable);
  static void addHead(Node& node, CompanionDescWidget& widget);
  static void addAbilities(Node& node, CompanionDescWidget& widget);

 private:
  Live<PetVehicleWidget> GetPetVehicleWidget();  // one that is free
  List<Live<PetVehicleWidget>> itemlist_ = empty;
};

class PetDescWidget : public CompanionDescWidget {
 public:
  Live<Label> tmp_skilldesc;
  FIELDS(statusTitle, statusLine, statusItems, icon, tmp_name, tmp_status, grade, tmp_desc, tmp_history, tmp_skilldesc,
         petVeicleWidget, tmp_maxLevel)
  static void plain(Node& node);

  void Set(const Ref<PetSchema>& pet);
  void Set(const PetData& row);  // one that nobody owns
  void DoInvalidate() override;

 private:
  Ref<PetSchema> pet_;
  Ref<MonsterInfo> monster_;  // as it fights
};

class VehicleDescWidget : public CompanionDescWidget {
 public:
  Live<Label> tmp_speed, tmp_speed_desc;
  FIELDS(statusTitle, statusLine, statusItems, icon, tmp_name, tmp_status, grade, tmp_desc, tmp_history, tmp_speed,
         tmp_speed_desc, petVeicleWidget, tmp_maxLevel)
  static void plain(Node& node);

  void Set(const Ref<VehicleSchema>& vehicle);
  void Set(const VehicleData& row);
  void DoInvalidate() override;

 private:
  Ref<VehicleSchema> vehicle_;
};

}  // namespace Kelvo
