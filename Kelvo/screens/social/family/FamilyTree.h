#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct FamilyMemberInfo;
}

namespace Kelvo {

class AvatarWidget;
class ItemIconWidget;

// A place in the tree: who stands there, and what that bond gives.
class FamilyTreeIcon : public WidgetBase {
 public:
  // Place in the family tree, by the id of its row in the table of families.
  ENUM(RelationType, None, Father = 101, Mother, Me, Spouse, Sibling1, Sibling2, Child1, Child2, Child3, Ring);

  RelationType id{};
  Live<Label> buffTextValue, tmp_name, tmp_relation;
  Live<AvatarWidget> avatar;
  Live<Node> selected;
  FIELDS(id, buffTextValue, tmp_name, tmp_relation, avatar, selected)
  static void plain(Node& node);

  Callback<FamilyTreeIcon&> callback;  // after a tap
  Ref<FamilyMemberInfo> GetFamilyMemberInfo() const;
  void SetSelected(bool on);
  void DoInvalidate() override;
  void onWake() override;

 private:
  void fill(const Ref<AvatarGuildSchema>& info);
};

class FamilyTreePanelWidget : public WidgetBase {
 public:
  List<Live<FamilyTreeIcon>> icons = empty;
  List<Live<Node>> ringIcons = empty;  // around the rings of who is married
  Live<ItemIconWidget> weddingRing1, weddingRing2;
  Live<Label> ringBuffValue;
  FIELDS(icons, ringIcons, weddingRing1, weddingRing2, ringBuffValue)
  static void plain(Node& node);

  Callback<FamilyTreeIcon&> onSelectedCallback;
  Live<FamilyTreeIcon> selected() const { return selected_; }  // the last one tapped
  Live<FamilyTreeIcon> findIcon(FamilyTreeIcon::RelationType type) const;
  void DoInvalidate() override;
  void onWake() override;

 private:
  void onSelected(FamilyTreeIcon& icon);
  Live<FamilyTreeIcon> selected_;
};

}  // namespace Kelvo
