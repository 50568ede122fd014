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

// A member of the player's family in a list, or a family request, with buttons for the possible answers. The buttons
// only send requests, since families change only by messages from the server.
class FamilyUserListItem : public WidgetBase {
 public:
  // The couple that wants to adopt the player, with the head of the family first.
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
  Live<Node> Btn_proposering, Btn_spouse_accepted, Btn_role;  // for information only
  Live<ItemIconWidget> ringIcon;
  Live<Label> Txt_roleValue, Txt_status, Txt_remain;
  Live<Node> statusPanel;
  Live<Node> recievedImage;  // shown if the player has to answer
  FIELDS(parentsAdoptInfo, avatar, btnLayout, Btn_propose, Btn_proposeCancel, Btn_child_accept, Btn_child_reject,
         Btn_spouse_accept, Btn_spouse_reject, Btn_spouse_reject02, Btn_delete_child_request, Btn_delete_child_cancel,
         Btn_delete_child_refuse, Btn_delete_child_agree, Btn_proposering, Btn_spouse_accepted, Btn_role, ringIcon,
         Txt_roleValue, Txt_status, Txt_remain, statusPanel, recievedImage)
  static constexpr float plainHeight = 96;
  void plain(Node& node);

  // Shows nothing until the server has sent the other player's data.
  void Set(const Ref<FamilyMemberInfo>& member);
  void Set(const Ref<FamilySchema>& request);
  uint64_t teamId() const;  // id of the other player

  void onWake() override;

 private:
  void ask();
  void ClearUI();
  void fill(const Ref<AvatarGuildSchema>& info);
  Text role() const;  // the member's role, or the player's own role in a proposed marriage

  void onAddPropose();
  void onRefusePropose();
  void onRefuseParents();
  template <class Message>
  void answerSpouse(bool accepted);
  void partWithChild();

  Ref<FamilyMemberInfo> member_;  // either this or request_ is set
  Ref<FamilySchema> request_;
  Text name_;
};

}  // namespace Kelvo
