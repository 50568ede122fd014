/*
 * Shows the flag of one nation and passes that nation to a callback when tapped. A tap does not
 * mark the widget as selected by itself: that changes only through SetSelected.
 */
#include "Kelvo/ui/game/NationWidget.h"

#include "engine/ui/Image.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/content/SocialTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(NationWidget)

void NationWidget::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {96, 72});
  node.get<Image>()->hitTarget = true;
  auto& frame = addPlate(node, "selected", chosen, look.round);
  selected = frame.node();
  img = addPicture(node, "img", {}, {look.icon, look.icon}, {0, 0, 0, 0});
}

void NationWidget::Set(Nationality nation) {
  nation_ = nation;
  auto row = Data::row<NationTable>(nation);
  node().setActive(bool(row));
  if (!img) return;
  img->node().setActive(bool(row));
  if (row) GUIHelper::setSprite(img, row->icon);
}

void NationWidget::SetSelected(bool isSelected) { SceneHelper::setActive(selected, isSelected); }

void NationWidget::SetCallback(Callback<Nationality> callback) {
  // The handler is added with the first callback and then stays, so a later call replaces only the
  // callback and a tap is not reported twice.
  if (!std::exchange(btnRegistered_, true))
    GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &NationWidget::OnClick);
  callback_ = std::move(callback);
}

void NationWidget::OnClick() {
  if (callback_) callback_(nation_);
}

}  // namespace Kelvo
