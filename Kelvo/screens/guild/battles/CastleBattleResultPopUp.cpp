/*
 * Builds a small banner and fills it with a castle's owner and name. The layout step stores the
 * text's format in fmt, and Show sets its two parameters, opens the pop-up and schedules its
 * closing.
 */
#include "Kelvo/screens/guild/battles/CastleBattleResultPopUp.h"

#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CastleBattleResultPopUp)

void CastleBattleResultPopUp::plain(Node& node) {
  using namespace PlainParts;
  coverScreen(node);
  node.add<AvoidOverlap>();
  constexpr Vector2 size{380, look.line};
  auto& panel = addPicture(node, "castle", {}, size, look.panel);
  panel.round = look.round;
  pin(panel.node(), {0.5f, 1}, {0, -228});
  auto& text = addText(panel.node(), "text", {}, size, look.normal);
  text.colour = look.title;
  shrinkToFit(text);
  node.get<CastleBattleResultPopUp>()->fmt = localize(text, "GuildWindow", "castle.won");
}

void CastleBattleResultPopUp::Show(const CastleStateNotify::Info& castle) {
  auto& owner = castle.ownerGuild;
  // A castle may have no owner, or one without a name. Both are shown as a dash.
  bool hasName = owner && !owner->name.isEmpty();
  if (fmt) fmt->setParams({hasName ? owner->name : Text("-"), FieldDescTool::buildFieldName(castle.castleId)});
  DoShow();
  // Runs after DoShow and closes the pop-up with a delay, 5 by default, so the player needn't act.
  Close(closeDelay);
}

}  // namespace Kelvo
