#include "Kelvo/ui/game/PhotoWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Look.h"
#include "Kelvo/assets/TextureUpDownLoader.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PhotoWidget)

void PhotoWidget::plain(Node& node) {
  auto& picture = PlainParts::addBackground(node, look.field);
  Rect::of(node).setSize(Vector2::one * look.icon);
  node.get<PhotoWidget>()->img = picture;
}

void PhotoWidget::Set(const Ref<AvatarGuildSchema>& avatar) {
  if (teamId_) AvatarManager::unsubscribe(teamId_, *this);
  if (!avatar) return;
  teamId_ = avatar->teamId;
  AvatarManager::subscribe(teamId_, *this);
  raceType_ = avatar->raceType;
  if (!SetPhoto(avatar->photoUid)) showFace();
}

// Passes no image to the photo service, which would show a late photo on it even if it belongs to another player by
// then. Instead, all widgets that show this player display the loaded photo.
bool PhotoWidget::SetPhoto(uint64_t photoUid) {
  if (photoUid == std::exchange(photoUid_, photoUid)) return photoUid != 0;  // already shown or loading
  if (photoUid == 0 || !TextureUpDownLoader::Instance) return false;
  return TextureUpDownLoader::Instance->LoadUserLicense(nullptr, int64_t(teamId_), photoUid,
                                                        [teamId = teamId_, photoUid](bool isThere) {
                                                          for (auto& widget : AvatarManager::subscribers(teamId))
                                                            if (widget) widget->onLoaded(photoUid, isThere);
                                                        });
}

void PhotoWidget::onLoaded(uint64_t photoUid, bool isThere) {
  if (photoUid != photoUid_) {  // the player has changed the photo in the meantime
    if (auto wanted = std::exchange(photoUid_, 0)) SetPhoto(wanted);
  } else if (isThere) {
    TextureUpDownLoader::Instance->LoadUserLicense(img, int64_t(teamId_), photoUid, nullptr);
  } else {
    showFace();
  }
}

void PhotoWidget::showFace() {
  auto row = Data::row<ChrTable>(raceType_);
  if (!row) return;
  GUIHelper::setSprite(img, row->model().chricon);
  SceneHelper::setActive(img, true);
}

void PhotoWidget::Clear() {
  if (teamId_) AvatarManager::unsubscribe(teamId_, *this);
  teamId_ = photoUid_ = 0;
  if (img) img->setSprite(nullptr);
}

void PhotoWidget::SetTex(const Ref<Texture>& texture) {
  Clear();  // keeps the player's previous photo from replacing this one
  if (texture) GUIHelper::setTexture(img, texture);
}

Ref<Texture> PhotoWidget::scaleTexture(const Texture& texture) { return texture.scaled(photoSize, photoSize); }

// Shows a photo that was loaded while the widget was inactive.
void PhotoWidget::onEnable() {
  if (!teamId_) return;
  AvatarManager::subscribe(teamId_, *this);
  if (auto wanted = std::exchange(photoUid_, 0)) SetPhoto(wanted);
}
void PhotoWidget::onDisable() {
  if (teamId_) AvatarManager::unsubscribe(teamId_, *this);
}

}  // namespace Kelvo
