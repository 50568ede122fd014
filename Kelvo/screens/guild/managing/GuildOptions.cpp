/*
 * Limits and cleans notice inputs and sends the changed guild options after a check for forbidden
 * words.
 */
#include "Kelvo/screens/guild/managing/GuildOptions.h"

#include "engine/ui/TextInput.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/social/chat/BadWordChecker.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/windows/Toast.h"
#include "TovakCoreLib/util/Global.h"

namespace Kelvo::GuildOptions {

void limitNotice(TextInput& input) { input.limit = TextLength::GuildNotice; }
void removeTagsWhileTyping(TextInput& input) {
  input.onChanged.add(input, [](TextInput& self, const Text&) { GUIHelper::RemoveTagOfInput(self); });
}

void save(const Ref<GuildChangeOption>& wish, Callback<> onSaved) {
  auto words = BadWordChecker::Instance;
  // Both notices are checked before sending, and one hit stops the whole save, so onSaved doesn't
  // run. Without a BadWordChecker instance the check is skipped.
  if (words && (words->checkBadWordChat(wish->notice) || words->checkBadWordChat(wish->chatNotice)))
    return Toast::ShowMsg(Toast::Key("badword.checked"));
  Callback<GuildChangeOption::Result&> onReply = [onSaved](auto&) { onSaved(); };
  NetMsgExtension::RequestWithLock(wish, onReply);
}

}  // namespace Kelvo::GuildOptions
