#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "Kelvo/devtools/TestClick.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

class ChaoMarkWidget;
class GuildMarkWidget;
class MonsterClassWidget;
class NationWidget;
class PhotoWidget;

// Shows a player in a list. The name is shown at once, the rest after the server's reply.
class AvatarWidget : public Component {
 public:
  static constexpr auto maleDefault = "images/n_com/icon_man.png", femaleDefault = "images/n_com/icon_women.png",
                        otherDefault = "images/n_com/icon_other.png";

  Live<PhotoWidget> Photo;
  Live<Image> imgGender;
  Live<NationWidget> imgNation;
  Live<MonsterClassWidget> classWidget;
  Live<Label> tmp_level, tmp_name, tmp_lastLoginTime, tmp_guildname;
  Live<GuildMarkWidget> guildMark;
  Live<Node> noGuild;
  Live<Image> leaderMark;
  Live<ChaoMarkWidget> chaoMark;
  Live<Node> loading;
  bool setGrayOnOffline = false, levelNumberOnly = false;
  bool showOtherInfoWindow = true;  // tapping the photo opens the player's info
  bool IsLeader = false;
  FIELDS(Photo, imgGender, imgNation, classWidget, tmp_level, tmp_name, tmp_lastLoginTime, tmp_guildname, guildMark,
         noGuild, leaderMark, chaoMark, loading, setGrayOnOffline, levelNumberOnly, showOtherInfoWindow, IsLeader)
  void plain(Node& node);
  void addPlainLastLogin();  // moves the other lines up to make room
  void removePlainClass();   // for narrow places; gives its room to the guild's name

  // With `setClear`, the data of the previous player is hidden until the reply arrives. Players of another server have
  // no info window.
  void Set(uint64_t teamId, const Text& teamName, bool setClear = false, bool isSameServerAvatar = true);
  // For callers that have the record already: call SetReqTeamId(), then SetAvatarInfo().
  void SetReqTeamId(uint64_t teamId, const Text& teamName);
  void SetAvatarInfo(const Ref<AvatarGuildSchema>& info);  // null for a deleted character
  void SetTeamName(const Text& teamName);
  void ClearAvatarInfo();  // hides everything but name and photo
  uint64_t reqTeamId() const { return reqTeamId_; }
  static TexturePath GetGenderIcon(int gender);

  // Updates all widgets that show this player.
  static void OnAvatarInfo(uint64_t teamId, const Ref<AvatarGuildSchema>& avatar);
  void onWake() override;

 private:
  void OnRequestCompleted(uint64_t teamId, const Ref<AvatarGuildSchema>& avatar);
  void OnPhotoClicked();
  void OnCheatClick();
  void showMarks();
  Image& addMark(const char* name, const Vector2& low, const Vector2& high);

  uint64_t reqTeamId_ = 0;
  Ref<AvatarGuildSchema> info_;
  bool isSameServerAvatar_ = true, isListed_ = false;
  TestClick cheatClick_{3, 1};
};

}  // namespace Kelvo
