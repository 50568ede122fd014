/*
 * Draws one room of a list and reports taps on it. Set stores the room with its callback and
 * invalidates the item, DoInvalidate writes the room to the fields, and a tap passes it back.
 */
#include "Kelvo/screens/rooms/DungeonRoomListItem.h"

#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(DungeonRoomListItem)

void DungeonRoomListItem::plain(Node& node) {
  using namespace PlainParts;
  constexpr float number = 60;
  node.add<FitContent>();
  addBackground(node);
  Rect::of(node).setSize({400 + number, look.icon + 2 * look.gap});
  master = addPlain<AvatarWidget>(node, "master");
  pin(master->node(), {0, 0.5f}, {look.gap, 0});
  auto& count = addText(node, "memberCount", {}, {number, look.line}, look.normal);
  pin(count.node(), {1, 0.5f}, {-look.gap, 0});
  memberCount = count;
}

void DungeonRoomListItem::onWake() {
  // The whole node acts as the button. The handler reads the members at the tap, so a later Set
  // needs no new handler.
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](DungeonRoomListItem& self) {
    if (self.callback_) self.callback_(self.info_);
  });
}

void DungeonRoomListItem::Set(const Room& room, Callback<const Room&> onClick) {
  info_ = room;
  callback_ = std::move(onClick);
  Invalidate();
}

void DungeonRoomListItem::DoInvalidate() {
  // Before the first Set there is nothing to draw.
  if (!info_) return;
  if (master) master->Set(info_->masterId, "");
  GUIHelper::setInt(memberCount, info_->memberCount);
}

}  // namespace Kelvo
