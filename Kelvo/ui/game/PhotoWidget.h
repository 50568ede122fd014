#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

// The photo of a player, or the face of his race.
class PhotoWidget : public WidgetBase {
 public:
  static constexpr int photoSize = 96;  // pixels, of a photo that is uploaded

  Live<Image> img;
  FIELDS(img)
  static void plain(Node& node);

  void Set(const Ref<AvatarGuildSchema>& avatar);
  void Clear();
  void SetTex(const Ref<Texture>& texture);  // one that the player has picked, and that belongs to nobody yet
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
