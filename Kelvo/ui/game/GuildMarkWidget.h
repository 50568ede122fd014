#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace engine {
class Image;
}

namespace Kelvo {

// The emblem of a guild: a built-in one by its number, or the photo that its leaders have sent.
class GuildMarkWidget : public WidgetBase {
 public:
  static constexpr uint64_t CustomMarkIdx = 10000;  // what is above is the id of a photo

  Live<Image> sprite;
  bool setNative = true;  // as large as its picture
  FIELDS(sprite, setNative)
  static void plain(Node& node);

  void Set(uint64_t guildId, uint64_t mark);
  void setAlpha(float alpha);
};

}  // namespace Kelvo
