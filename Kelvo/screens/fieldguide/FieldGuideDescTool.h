#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace KelvoBattleLib {
struct FieldGuideReward;
struct FieldGuideThumbnail;
}  // namespace KelvoBattleLib

// Names and pictures of the field guide.
namespace Kelvo::FieldGuideDescTool {

Text BuildName(int id);
Text BuildTypeName(FieldGuideType type);
// Of the monster or the item that is wanted; none without one. The second one lies over the first.
std::pair<TexturePath, TexturePath> getIconTex(FieldGuideType type, const FieldGuideThumbnail& target);
void applyRewardInfo(Live<Image> image, const FieldGuideReward& reward);

// Takes a reward from the server, unless it lies in the mailbox.
void receive(const Ref<RewardInfo>& reward, bool isInMailbox);

}  // namespace Kelvo::FieldGuideDescTool
