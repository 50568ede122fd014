/*
 * Declares the widget in which a slot is filled. It is the selection grid's handler for items,
 * pets and vehicles at once, and the schema type picks the overload; all three share the test for
 * equipped things and the way room is made. Set has to come before the handler methods are used,
 * because they read the collection and slot that it stores.
 */
#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/screens/enhancement/picking/ItemSelectGrid.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace Kelvo {

// Lets the player select the items to give up for a slot.
class CollectionImprintWidget : public WidgetBase,
                                public ItemSelectGrid::Handler<ItemSchema>,
                                public ItemSelectGrid::Handler<PetSchema>,
                                public ItemSelectGrid::Handler<VehicleSchema> {
 public:
  Live<ItemIconWidget> icon;
  // The count shows how many items the player has and how many are required.
  Live<Label> tmp_name, tmp_count, tmp_price;
  Live<ItemSelectGrid> itemSelectGrid;
  Live<Button> Btn_Confirm;
  Live<Node> fxImprint;
  FIELDS(icon, tmp_name, tmp_count, tmp_price, itemSelectGrid, Btn_Confirm, fxImprint)
  void plain(Node& node);

  void Set(Ptr<const CollectionData> collection, int matIdx);
  void OnConfirm();

  void RefreshItems(List<Ref<ItemSchema>>& items) override;
  void RefreshItems(List<Ref<PetSchema>>& pets) override;
  void RefreshItems(List<Ref<VehicleSchema>>& vehicles) override;
  using Checkers = List<Ref<ButtonHandler::IChecker>>;
  Checkers GetCheckers(const Ref<ItemSchema>& item) override;
  Checkers GetCheckers(const Ref<PetSchema>& pet) override { return {notEquipped(pet->Id)}; }
  Checkers GetCheckers(const Ref<VehicleSchema>& vehicle) override { return {notEquipped(vehicle->Id)}; }
  // More than a query: makeRoom may deselect an earlier choice before it accepts the new one.
  bool CheckToAdd(const Ref<ItemSchema>&) override { return makeRoom(); }
  bool CheckToAdd(const Ref<PetSchema>&) override { return makeRoom(); }
  bool CheckToAdd(const Ref<VehicleSchema>&) override { return makeRoom(); }
  // The price and the button depend on the selection, so each change needs another DoInvalidate.
  void onChanged() override { Invalidate(); }

  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  // Checks nothing itself: collection_ must be set and matIdx_ must be in range.
  const CollectionMaterial& material() const { return *collection_->materials[matIdx_]; }
  Ref<ItemSelectGrid::IListSupplier> supplier();
  Text nameOfMaterial() const;
  bool isEquipped(uint64_t id) const;
  Ref<ButtonHandler::IChecker> notEquipped(uint64_t id) const;
  bool makeRoom();
  Routine imprinting();

  // Null until the first Set.
  Ptr<const CollectionData> collection_;
  int matIdx_ = 0;
  // The last imprint request; OnConfirm does nothing while it is open.
  OpenRequest openRequest_;
};

}  // namespace Kelvo
