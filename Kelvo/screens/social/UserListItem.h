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

// A player in a list, with what one can do about him. A press on the row whispers to him.
class UserListItem : public WidgetBase {
 public:
  Live<AvatarWidget> avatar;
  Live<Button> Btn_showDetail, Btn_blockCencel, Btn_breakRelation, Btn_invite, Btn_addFriend;
  Live<Node> invited;  // in place of the button
  Live<LineLayout> btnLayout;
  FIELDS(avatar, Btn_showDetail, Btn_blockCencel, Btn_breakRelation, Btn_invite, Btn_addFriend, invited, btnLayout)
  static void plain(Node& node);

  // The second callback runs once the server has told of him and the row is complete.
  void Set(const Ref<ITeamIdName>& idName, Callback<uint64_t> inviteCallback = {}, Callback<> onPhotoLoaded = {});
  uint64_t teamId() const;
  Text teamName() const;
  Text getRelation() const;  // his rank in the player's guild, or what he is to him; in faint letters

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
