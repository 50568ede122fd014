#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

// The photo of a player, or the portrait of the character's race.
class PhotoWidget : public WidgetBase {
 public:
  static constexpr int photoSize = 96;  // width and height of an uploaded photo, in pixels

  Live<Image> img;
  FIELDS(img)
  void plain(Node& node);

  void Set(const Ref<AvatarGuildSchema>& avatar);
  void Clear();
  void SetTex(const Ref<Texture>& texture);  // shows a photo that the player has picked but not uploaded yet
  static Ref<Texture> scaleTexture(const Texture& texture);

  void onEnable() override;
  void onDisable() override;

 private:
  bool SetPhoto(uint64_t photoUid);
  void showFace();
  void onLoaded(uint64_t photoUid, bool isThere);

  uint64_t teamId_ = 0, photoUid_ = 0;
  RaceType raceType_;
};

}  // namespace Kelvo
