/*
 * Turns chat lines, guild messages, union news and server errors into the shared ChatLog objects
 * that lists and screens show. The other overloads fill a ChatLine and pass it to
 * Create(ChatLine), where the time, the links and the emotion text are settled. A null result
 * means that there is nothing to show, so callers must test for it.
 */
#include "Kelvo/screens/social/chat/ChatLog.h"

#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/guild/GuildDescTool.h"
#include "Kelvo/ui/mainscreen/TextLinkHandler.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/tables/content/SocialTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace Kelvo {

Ref<ChatLog> ChatLog::Create(ChatLine line) try {
  auto log = make<ChatLog>();
  static_cast<ChatLine&>(*log) = std::move(line);
  if (log->receiveTime == 0) log->receiveTime = TimeUtil::GetCurrentUSec();
  // Only text with a sender and without the system flag goes through onlyLinks(); union news and
  // errors, which have senderId 0, skip it.
  bool typed = log->senderId != 0 && !log->isSystemMsg;
  auto text = typed ? TextLinkHandlerHelper::onlyLinks(log->msg) : log->msg;
  log->msg = TextLinkHandlerHelper::convertLink(text, log->senderName);
  // An Ani emotion replaces the message with a localized text; another type leaves msg as it is,
  // and the widget draws from the emotion id.
  auto emotion = log->emotion.isEmpty() ? nullptr : Data::row<EmotionTable>(log->emotion);
  if (emotion && emotion->type == EmotionData::Type::Ani)
    log->msg = LocalStringMgr::getString("emotionmsg", log->emotion);
  return log;
} catch (const TovakCoreLib::Error&) {
  return nullptr;
}

static ChatLine lineOf(ChatType type, const GuildChatItem& item) {
  return {.type = type,
          .senderId = item.senderId,
          .senderName = item.senderName,
          .msg = item.isEmotion() ? Text("") : item.msg,
          .emotion = item.isEmotion() ? item.emotion() : Text(""),
          .receiveTime = item.sendTime()};
}
Ref<ChatLog> ChatLog::Create(const GuildChatItem& item) { return Create(lineOf(ChatType::Guild, item)); }
Ref<ChatLog> ChatLog::Create(const GuildUnionChatItem& item) { return Create(lineOf(ChatType::GuildUnion, item)); }

Ref<ChatLog> ChatLog::Create(const GuildNewsSchema& news) try {
  if (!GuildDescTool::isOfUnion(news.type)) return nullptr;
  return Create({.type = ChatType::Guild,
                 .msg = GuildDescTool::buildUnionType(news.type, news.strArg),
                 .receiveTime = TimeUtil::ToUSec(toOffset(Uid::getTime(news.Id))),
                 .isSystemMsg = true});
} catch (const TovakCoreLib::Error&) {
  return nullptr;
}

Text ChatLog::errorText(const Text& serverErrorMsg) {
  auto text = LocalStringMgr::getString("toasts", serverErrorMsg, true);
  return text.isEmpty() ? LocalStringMgr::getString("errormsgs", serverErrorMsg, true) : text;
}

Ref<ChatLog> ChatLog::Error(ChatType chatType, const Text& serverErrorMsg) {
  auto text = errorText(serverErrorMsg);
  if (text.isEmpty()) return nullptr;
  // The toast appears even if Create() then returns null.
  Toast::ShowMsg(text);
  return Create({.type = chatType, .msg = text, .isSystemMsg = true});
}

// The test for 0 keeps client-made messages from matching if teamId() is 0 as well.
bool ChatLog::IsMyMsg() const { return senderId != 0 && !isSystemMsg && senderId == Session::teamId(); }

}  // namespace Kelvo
