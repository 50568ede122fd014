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

// Content of a chat message, from a player or from the game.
struct ChatLine {
  ChatType type{};
  uint64_t senderId = 0;  // 0 for messages that the client creates itself
  Text senderName = "";
  Text msg = "";
  Text emotion = "";         // id of a row in EmotionTable
  uint32_t receiveTime = 0;  // Unix seconds; 0 stands for now
  uint64_t receiver = 0;     // only for whispers
  bool isSystemMsg = false;  // not typed by a player
  ChaoticDefinition::ChaoGrade chaoGrade{};
  int worldIdx = 0;  // the sender's game server
};

// A chat message, shared by lists and screens.
struct ChatLog : Object, ChatLine {
  Vector2 _cachedSize;  // size of its bubble, once it was measured
  float calculatedHeight = 100;

  ChatLog() = default;
  // Replaces tags with links. Returns null if the text can't be parsed.
  static Ref<ChatLog> Create(ChatLine line);
  static Ref<ChatLog> Create(const GuildChatItem& item);
  static Ref<ChatLog> Create(const GuildUnionChatItem& item);
  static Ref<ChatLog> Create(const GuildNewsSchema& news);  // null unless the news is about a union
  // Creates a message that explains why sending has failed, and shows it as a toast. Returns null if there is no text
  // for the error.
  static Ref<ChatLog> Error(ChatType chatType, const Text& serverErrorMsg);
  static Text errorText(const Text& serverErrorMsg);

  bool IsMyMsg() const;
};

}  // namespace Kelvo
