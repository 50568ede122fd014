/*
 * Shows the portrait of a race and swaps it for a mood picture on request. The Set functions look
 * up the icon in the race's model and end in DoSet(), which puts it on the main image and the
 * optional background; SetState() later replaces just the sprites.
 */
#include "Kelvo/ui/game/HeroPortraitWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(HeroPortraitWidget, HeroPortraitWidget::Mood)

// A single image, on its own node.
void HeroPortraitWidget::plain(Node& node) {
  PlainParts::addBackground(node, look.field);
  Rect::of(node).setSize(Vector2::one * look.icon);
  // With _sprite left null, picture() falls back to the image on this node.
  skipPlainFields(node, {"_sprite", "_bg"});
}

Live<Image> HeroPortraitWidget::picture() const { return sprite ? sprite : node().get<Image>(); }

void HeroPortraitWidget::SetFullWithIconType(const RaceType& race, bool /*withPivot*/, IconType type) {
  raceType_ = race;
  auto row = race.isAbsent() ? nullptr : Data::GetChrData(race);
  if (!row) return;
  auto& model = row->model();
  DoSet(race,
        type == IconType::Normal   ? model.chricon
        : type == IconType::InGame ? model.chriconInGame
                                   : model.chriconFull,
        false);
}

void HeroPortraitWidget::DoSet(const RaceType& race, const TexturePath& icon, bool withPivot) {
  raceType_ = race;
  // SetState() leaves this path alone, so baseSprite() still names the base portrait while a mood
  // is shown.
  baseSprite_ = icon;
  auto image = picture();
  GUIHelper::setSprite(image, icon);
  if (bg) GUIHelper::setSprite(bg, icon);
  if (auto row = Data::GetChrData(race)) pivot_ = row->model().iconpivot;
  if (withPivot && image) image->node().setPos({float(pivot_.x), float(pivot_.y), 0});
}

void HeroPortraitWidget::SetState(const Text& postfix) {
  if (dontSet) return;
  // An unknown postfix keeps the current picture. The loop doesn't stop at a match, so the last of
  // several equal keys wins.
  for (auto& mood : sprites) {
    if (mood.key != postfix) continue;
    if (auto image = picture()) image->setSprite(mood.sprite);
    if (bg) bg->setSprite(mood.sprite);
  }
}

}  // namespace Kelvo
