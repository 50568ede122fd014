#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "TovakCoreLib/base/Event.h"

namespace Kelvo {

// The emblem of a guild: a built-in mark, or a photo uploaded by its leaders.
class GuildMarkWidget : public WidgetBase {
 public:
  static constexpr int MaxMarkNum = 36;             // built-in marks that can be chosen are 1 to 36
  static constexpr uint64_t CustomMarkIdx = 10000;  // a higher mark is the id of a photo

  Live<Image> sprite;
  Live<Node> selected;    // frame of a selected mark
  bool setNative = true;  // resizes the image to its sprite
  FIELDS(sprite, selected, setNative)
  void plain(Node& node);

  void Set(uint64_t guildId, uint64_t mark);
  void SetTex(const Ref<Texture>& texture);     // shows a photo that isn't uploaded yet
  void SetCallback(Callback<uint64_t> onPick);  // makes it a button; the callback receives the mark
  void setAlpha(float alpha);

 private:
  void load();
  void show(const Ref<Texture>& photo);
  static void onLoaded(uint64_t guildId, uint64_t mark, const Ref<Texture>& photo);

  uint64_t guildId_ = 0, mark_ = 0;
  Callback<uint64_t> callback_;
};

}  // namespace Kelvo
