/*
 * Shows the badge picture of a grade and can act as a button that passes that grade to a callback.
 * Set() stores the grade and draws its badge, and a click later hands the stored grade to the
 * callback.
 */
#include "Kelvo/ui/game/ItemGradeWidget.h"

#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemGradeWidget)

static TexturePath badgeOf(GradeType grade) {
  static constexpr const char* numbers[] = {nullptr, "03", "04", "05", "06", "08", "09", "10", "11", "P"};
  auto place = size_t(grade);
  // The grade's number is the index, so 1 gives n_grade_03.png; the null at 0 and numbers from 10
  // on give an empty path.
  if (place >= std::size(numbers) || !numbers[place]) return {};
  return TexturePath(format("icon/EquipNEtc_sprite/n_grade_{0}.png", numbers[place]));
}

void ItemGradeWidget::Set(GradeType grade) {
  if (grade == grade_) return;
  grade_ = grade;
  auto badge = badgeOf(grade);
  SceneHelper::setActive(img, !badge.isAbsent());
  if (!img) return;
  GUIHelper::setSprite(img, badge);
  if (setNativeSize && img->sprite()) img->setNativeSize();
}

void ItemGradeWidget::SetCallback(Callback<GradeType> action) {
  callback_ = std::move(action);
  // Only the first call adds the handler; later calls just replace callback_.
  if (!std::exchange(isButton_, true))
    GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &ItemGradeWidget::OnClick);
}

void ItemGradeWidget::plain(Node& node) {
  img = node.add<Image>();
  setNativeSize = false;
  Rect::of(node).setSize(Vector2::one * look.icon);
  auto& line = PlainParts::addPlate(node, "selected", look.title);
  PlainParts::stretch(line, {0.1f, 0}, {0.9f, 0}, {}, {0, -3});
  selected = line.node();
  selected->setActive(false);
}

}  // namespace Kelvo
