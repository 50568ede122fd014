#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"

namespace engine {
class LineLayout;
}
namespace KelvoBattleLib {
struct FamilyMemberInfo;
}

namespace Kelvo {

class AvatarWidget;
class ItemIconWidget;

// A member of the player's families in a list, or a request between him and somebody, with the answers that he has.
// Families change by what the server tells alone, so a press only asks it.
class FamilyUserListItem : public WidgetBase {
 public:
  // Couple that wants to adopt the player. The head of the family comes first.
  struct ParentsAdoptInfo {
    Live<Node> root;
    Live<AvatarWidget> avatar01, avatar02;
    FIELDS(root, avatar01, avatar02)
  };

  ParentsAdoptInfo parentsAdoptInfo;
  Live<AvatarWidget> avatar;
  Live<LineLayout> btnLayout;
  Live<Node> Btn_propose, Btn_proposeCancel, Btn_child_accept, Btn_child_reject, Btn_spouse_accept, Btn_spouse_reject,
      Btn_spouse_reject02, Btn_delete_child_request, Btn_delete_child_cancel, Btn_delete_child_refuse,
      Btn_delete_child_agree;
  Live<Node> Btn_proposering, Btn_spouse_accepted, Btn_role;  // these only tell something
  Live<ItemIconWidget> ringIcon;
  Live<Label> Txt_roleValue, Txt_status, Txt_remain;
  Live<Node> statusPanel;
  Live<Node> recievedImage;  // it waits for the player
  FIELDS(parentsAdoptInfo, avatar, btnLayout, Btn_propose, Btn_proposeCancel, Btn_child_accept, Btn_child_reject,
         Btn_spouse_accept, Btn_spouse_reject, Btn_spouse_reject02, Btn_delete_child_request, Btn_delete_child_cancel,
         Btn_delete_child_refuse, Btn_delete_child_agree, Btn_proposering, Btn_spouse_accepted, Btn_role, ringIcon,
         Txt_roleValue, Txt_status, Txt_remain, statusPanel, recievedImage)
  static constexpr float plainHeight = 96;
  static void plain(Node& node);

  // Shows nothing until the server has told of the other one.
  void Set(const Ref<FamilyMemberInfo>& member);
  void Set(const Ref<FamilySchema>& request);
  uint64_t teamId() const;  // of the other one

  void onWake() override;

 private:
  void ask();
  void ClearUI();
  void fill(const Ref<AvatarGuildSchema>& info);
  Text role() const;  // the member's, or the player's own in a marriage to come

  void onAddPropose();
  void onRefusePropose();
  void onRefuseParents();
  template <class Message>
  void answerSpouse(bool accepted);
  void partWithChild();

  Ref<FamilyMemberInfo> member_;  // or
  Ref<FamilySchema> request_;
  Text name_;
};

}  // namespace Kelvo
