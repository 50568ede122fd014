#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "TovakCoreLib/base/Event.h"

namespace Kelvo {

// The emblem of a guild: a built-in one by its number, or the photo that its leaders have sent.
class GuildMarkWidget : public WidgetBase {
 public:
  static constexpr int MaxMarkNum = 36;             // built-in ones that can be chosen, from 1 on
  static constexpr uint64_t CustomMarkIdx = 10000;  // what is above is the id of a photo

  Live<Image> sprite;
  Live<Node> selected;    // seen around a chosen one
  bool setNative = true;  // as large as its picture
  FIELDS(sprite, selected, setNative)
  static void plain(Node& node);

  void Set(uint64_t guildId, uint64_t mark);
  void SetTex(const Ref<Texture>& texture);     // a photo that hasn't been sent yet
  void SetCallback(Callback<uint64_t> onPick);  // it can be pressed from now on, and tells which mark it shows
  void setAlpha(float alpha);

 private:
  void load();
  void show(const Ref<Texture>& photo);
  static void onLoaded(uint64_t guildId, uint64_t mark, const Ref<Texture>& photo);

  uint64_t guildId_ = 0, mark_ = 0;
  Callback<uint64_t> callback_;
};

}  // namespace Kelvo
