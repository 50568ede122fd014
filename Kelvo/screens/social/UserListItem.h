#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace engine {
class LineLayout;
}
namespace KelvoBattleLib {
struct ITeamIdName;
}

namespace Kelvo {

class AvatarWidget;

// A player in a list, with buttons for actions. A press on the row opens a whisper to him.
class UserListItem : public WidgetBase {
 public:
  Live<AvatarWidget> avatar;
  Live<Button> Btn_showDetail, Btn_blockCencel, Btn_breakRelation, Btn_invite, Btn_addFriend;
  Live<Node> invited;  // shown in place of the button after an invitation
  Live<LineLayout> btnLayout;
  FIELDS(avatar, Btn_showDetail, Btn_blockCencel, Btn_breakRelation, Btn_invite, Btn_addFriend, invited, btnLayout)
  void plain(Node& node);

  // onPhotoLoaded runs once the player's data has arrived and the row is complete.
  void Set(const Ref<ITeamIdName>& idName, Callback<uint64_t> inviteCallback = {}, Callback<> onPhotoLoaded = {});
  uint64_t teamId() const;
  Text teamName() const;
  Text getRelation() const;  // rank in the player's guild, or else the relation to the player; formatted in grey

  void onWake() override;

 private:
  void onAvatar(const Ref<AvatarGuildSchema>& info);
  void whisper();
  void showDetail();
  void breakRelation();
  void addFriend();
  void cancelBlock();

  Ref<ITeamIdName> idName_;
  Callback<uint64_t> inviteCallback_;
};

}  // namespace Kelvo
