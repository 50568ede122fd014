#include "Kelvo/ui/game/GuildMarkWidget.h"

#include "engine/assets/Texture.h"
#include "engine/ResetAtStart.h"
#include "engine/ui/Image.h"
#include "Kelvo/assets/TextureUpDownLoader.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildMarkWidget)

// The template that contains it may set another size.
void GuildMarkWidget::plain(Node& node) {
  constexpr float rim = 4;
  PlainParts::setFixedLayout(node, Vector2::one * look.icon);
  auto& frame = PlainParts::addPlate(node, "selected", look.title, look.round);
  frame.rect().fill(Vector2::one * -rim);
  frame.node().setActive(false);
  selected = frame.node();
  sprite = PlainParts::addPlate(node, "sprite", look.field);
  setNative = false;
}

void GuildMarkWidget::Set(uint64_t guildId, uint64_t mark) {
  guildId_ = guildId;
  mark_ = mark;
  if (!sprite) return;
  if (mark > CustomMarkIdx) return load();
  sprite->setEnabled(true);
  TexturePath picture(format("Icon/Guild_sprite/icon_guild_{0:00}.png", mark));
  if (GUIHelper::setSprite(sprite, picture) && setNative) sprite->setNativeSize();
}

// --- photos
// The photo service loads one photo per guild at a time, and ignores requests in the meantime. So all widgets wait
// here, and each takes the photo that it needs.

static std::vector<Live<GuildMarkWidget>>& waiting = resetAtStart();

void GuildMarkWidget::load() {
  sprite->setEnabled(false);
  std::erase_if(waiting, [this](auto& other) { return !other || other.get() == this; });
  waiting.push_back(*this);
  if (auto loader = TextureUpDownLoader::Instance)
    loader->LoadGuildMark(nullptr, int64_t(guildId_), mark_,
                          [guildId = guildId_, mark = mark_](auto& photo) { onLoaded(guildId, mark, photo); });
}

void GuildMarkWidget::onLoaded(uint64_t guildId, uint64_t mark, const Ref<Texture>& photo) {
  std::vector<Live<GuildMarkWidget>> outdated;
  for (auto& widget : std::exchange(waiting, {})) {
    if (!widget || widget->mark_ <= CustomMarkIdx) continue;  // shows something else now
    if (widget->guildId_ != guildId)
      waiting.push_back(widget);
    else if (widget->mark_ == mark)
      widget->show(photo);
    else
      outdated.push_back(widget);
  }
  for (auto& widget : outdated) widget->load();
}

void GuildMarkWidget::show(const Ref<Texture>& photo) {
  if (!sprite) return;
  GUIHelper::setTexture(sprite, photo);
  sprite->setEnabled(bool(photo));
}

void GuildMarkWidget::SetTex(const Ref<Texture>& texture) {
  mark_ = 0;  // keeps a late photo of the guild from replacing this one
  show(texture);
}

// --- other functions

void GuildMarkWidget::SetCallback(Callback<uint64_t> onPick) {
  if (!callback_) {
    if (auto area = node().get<Image>()) area->hitTarget = true;  // receives touches even if the mark has no picture
    GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](GuildMarkWidget& self) { self.callback_(self.mark_); });
  }
  callback_ = std::move(onPick);
}

void GuildMarkWidget::setAlpha(float alpha) { GUIHelper::setAlpha(sprite, alpha); }

}  // namespace Kelvo
