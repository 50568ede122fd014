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

// A player as lists show him. His name is there at once, the rest as soon as the server has told of him.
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
  bool showOtherInfoWindow = true;  // when somebody taps the photo
  bool IsLeader = false;
  FIELDS(Photo, imgGender, imgNation, classWidget, tmp_level, tmp_name, tmp_lastLoginTime, tmp_guildname, guildMark,
         noGuild, leaderMark, chaoMark, loading, setGrayOnOffline, levelNumberOnly, showOtherInfoWindow, IsLeader)
  static void plain(Node& node);

  // With `setClear` nothing of somebody else stays while one waits. Nobody can look at players of another server.
  void Set(uint64_t teamId, const Text& teamName, bool setClear = false, bool isSameServerAvatar = true);
  // For who has the record already: first the one, then the other.
  void SetReqTeamId(uint64_t teamId, const Text& teamName);
  void SetAvatarInfo(const Ref<AvatarGuildSchema>& info);  // none for a deleted character
  void SetTeamName(const Text& teamName);
  void ClearAvatarInfo();  // all but the name
  uint64_t reqTeamId() const { return reqTeamId_; }
  static TexturePath GetGenderIcon(int gender);

  static void OnAvatarInfo(uint64_t teamId, const Ref<AvatarGuildSchema>& avatar);  // for all that show him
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
