#pragma once
#include "engine/assets/Asset.h"
#include "engine/assets/Sprite.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/math/Values.h"

namespace Kelvo {

// The portrait of a race.
class HeroPortraitWidget : public Component {
 public:
  ENUM(IconType, Full, InGame, Normal);
  struct Mood {
    Text key = "";
    Asset<Sprite> sprite;
    FIELDS(key, sprite)
  };

  Live<Image> sprite;    // defaults to the image on the same node
  Live<Image> bg;        // shows the same picture
  bool dontSet = false;  // ignores SetState()
  List<Mood> sprites = empty;
  FIELDS(named("_sprite", sprite), named("_bg", bg), dontSet, sprites)

  // `withPivot` only has an effect in DoSet().
  void SetFull(const RaceType& race, bool withPivot) { SetFullWithIconType(race, withPivot, IconType::Full); }
  void Set(const RaceType& race, bool ingame, bool withPivot) {
    SetFullWithIconType(race, withPivot, ingame ? IconType::InGame : IconType::Normal);
  }
  void SetFullWithIconType(const RaceType& race, bool withPivot, IconType type);
  void DoSet(const RaceType& race, const TexturePath& icon, bool withPivot);
  void SetState(const Text& postfix);
  RaceType raceType() const { return raceType_; }
  const TexturePath& baseSprite() const { return baseSprite_; }

  void plain(Node& node);

 private:
  Live<Image> picture() const;
  RaceType raceType_;
  TexturePath baseSprite_;
  Tuple2 pivot_;
};

}  // namespace Kelvo
