/*
 * Manages the choice between world and global chat messages that cost an item. SetActiveItem
 * records the chosen type and adapts icons, emotion tabs and background, while UpdateItemCount
 * shows how many of each item the player has. checkLevel tells whether the hero may chat, and
 * explains a refusal in a toast.
 */
#include "Kelvo/screens/social/chat/WorldChatWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/social/chat/EmotionWidget.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(WorldChatWidget)

using SceneHelper::setActive;

ItemType WorldChatWidget::itemOf(ChatType type) {
  auto rules = Data::table<GameParameters>();
  if (!rules) return ItemType::None;
  // Every type other than Global gets the world item.
  return type == ChatType::Global ? rules->ChatGlobalWorldItem : rules->ChatWorldItem;
}

int WorldChatWidget::countOf(ChatType type) {
  auto team = Session::getTeamInfo();
  // Counts as 0 until the team and its inventory are present.
  return team && team->inventory ? toInt(team->inventory->countMaterial(itemOf(type))) : 0;
}

void WorldChatWidget::SetActiveItem(std::optional<ChatType> type) {
  speaker_ = type;
  setActive(speakerIcon, isOn());
  setActive(worldIcon, !isOn(ChatType::Global));
  setActive(globalIcon, isOn(ChatType::Global));
  if (!emotionWidget) return;
  // Emotions aren't offered while a speaker is on, so an open panel is closed and its tabs are
  // hidden.
  if (isOn()) emotionWidget->Hide();
  setActive(emotionWidget->Tab_Ani, !isOn());
  setActive(emotionWidget->Tab_Emoticon, !isOn());
  if (emotionWidget->background)
    emotionWidget->background->colour = isOn(ChatType::Global) ? bgGlobalColor : isOn() ? bgColor : bgOriginalColor;
}

void WorldChatWidget::UpdateItemCount() {
  for (auto& [label, type] : {std::pair(worldCount, ChatType::World), {globalCount, ChatType::Global}})
    if (label) label->setText(LocalStringMgr::getFormat("ChatWindow", "chatworldspeaker", {countOf(type)}));
}

bool WorldChatWidget::checkLevel() const {
  // The limit itself is enough: with a limit of 10, level 10 passes and 9 doesn't.
  if (Session::getHeroLevel() >= levelLimit) return true;
  Toast::ShowMsg(Toast::KeyWithParam("chatting.levellimit", {levelLimit}));
  return false;
}

}  // namespace Kelvo
