#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace engine {
class RawImage;
}  // namespace engine
namespace KelvoBattleLib {
struct AvatarGuildSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// The photo of a player, or the face of his race.
class PhotoWidget : public WidgetBase {
 public:
  Live<RawImage> img;
  FIELDS(img)
  void Set(const Ref<AvatarGuildSchema>& /*avatar*/) {}
};

}  // namespace Kelvo
