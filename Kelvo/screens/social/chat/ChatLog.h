#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/units/ChaoticDefinition.h"
#include "TovakCoreLib/math/Vector2.h"

namespace KelvoBattleLib {
struct GuildChatItem;
struct GuildNewsSchema;
struct GuildUnionChatItem;
}  // namespace KelvoBattleLib

namespace Kelvo {

ENUM(ChatType, System = -1, Public, Guild, Party, Friend, World, Global, Whisper, WaitingRoom, Pvp, Family, GuildUnion);

// Line of the chat, from a player or from the game.
struct ChatLine {
  ChatType type{};
  uint64_t senderId = 0;  // 0 for what the client says itself
  Text senderName = "";
  Text msg = "";
  Text emotion = "";         // an EmotionTable row
  uint32_t receiveTime = 0;  // Unix seconds; 0 for now
  uint64_t receiver = 0;     // of whispers
  bool isSystemMsg = false;  // nobody has typed it
  ChaoticDefinition::ChaoGrade chaoGrade{};
  int worldIdx = 0;  // the sender's game server
};

// A line of the chat. Lists and screens share it.
struct ChatLog : Object, ChatLine {
  Vector2 _cachedSize;  // its row, once it was measured
  float calculatedHeight = 100;

  ChatLog() = default;
  // Links in place of their tags. None when the text can't be read.
  static Ref<ChatLog> Create(ChatLine line);
  static Ref<ChatLog> Create(const GuildChatItem& item);
  static Ref<ChatLog> Create(const GuildUnionChatItem& item);
  static Ref<ChatLog> Create(const GuildNewsSchema& news);  // of unions; none for others
  // Why a line didn't go out; the player sees it at once. None for a reason without a text.
  static Ref<ChatLog> Error(ChatType chatType, const Text& serverErrorMsg);
  static Text errorText(const Text& serverErrorMsg);

  bool IsMyMsg() const;
};

}  // namespace Kelvo
