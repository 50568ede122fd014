#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct FamilyMemberInfo;
}

namespace Kelvo {

class AvatarWidget;
class ItemIconWidget;

// A position in the family tree, with the relative and the bonuses of this relation.
class FamilyTreeIcon : public WidgetBase {
 public:
  // Position in the family tree. The value is the id of its row in FamilyTable.
  ENUM(RelationType, None, Father = 101, Mother, Me, Spouse, Sibling1, Sibling2, Child1, Child2, Child3, Ring);

  RelationType id{};
  Live<Label> buffTextValue, tmp_name, tmp_relation;
  Live<AvatarWidget> avatar;
  Live<Node> selected;
  FIELDS(id, buffTextValue, tmp_name, tmp_relation, avatar, selected)
  void plain(Node& node);

  Callback<FamilyTreeIcon&> callback;  // called after a tap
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
  List<Live<Node>> ringIcons = empty;  // shown around the wedding rings if the player is married
  Live<ItemIconWidget> weddingRing1, weddingRing2;
  Live<Label> ringBuffValue;
  FIELDS(icons, ringIcons, weddingRing1, weddingRing2, ringBuffValue)
  void plain(Node& node);

  Callback<FamilyTreeIcon&> onSelectedCallback;
  Live<FamilyTreeIcon> selected() const { return selected_; }  // the icon tapped last
  Live<FamilyTreeIcon> findIcon(FamilyTreeIcon::RelationType type) const;
  void DoInvalidate() override;
  void onWake() override;

 private:
  void onSelected(FamilyTreeIcon& icon);
  Live<FamilyTreeIcon> selected_;
};

}  // namespace Kelvo
