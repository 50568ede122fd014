#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace KelvoBattleLib {
struct FieldGuideReward;
struct FieldGuideThumbnail;
}  // namespace KelvoBattleLib

// Names, icons and rewards of the field guide.
namespace Kelvo::FieldGuideDescTool {

Text BuildName(int id);
Text BuildTypeName(FieldGuideType type);
// Returns the icon of the monster or item, and an image to draw on top of it. Both are empty if there is no such
// target.
std::pair<TexturePath, TexturePath> getIconTex(FieldGuideType type, const FieldGuideThumbnail& target);
void applyRewardInfo(Live<Image> image, const FieldGuideReward& reward);

// Applies a reward from the server, unless it was sent by mail.
void receive(const Ref<RewardInfo>& reward, bool isInMailbox);

}  // namespace Kelvo::FieldGuideDescTool
