#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct TexturePath;
}

namespace Kelvo {

// A second picture on top of an image.
class SubImgHolder : public Component {
 public:
  Live<Image> childImg;
  FIELDS(childImg)

  static void SetSprite(Image& image, const TexturePath& subTex);  // an empty path hides it
  static SubImgHolder& DoCreate(Image& image);
  void DoSetSprite(const TexturePath& subTex);
  void Clear();
};

}  // namespace Kelvo
