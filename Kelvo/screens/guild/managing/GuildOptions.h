#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "TovakCoreLib/base/Event.h"

// Helpers for the settings that leaders change.
namespace Kelvo::GuildOptions {

void limitNotice(TextInput& input);
void removeTagsWhileTyping(TextInput& input);

// Refuses notices with forbidden words. DataStore is updated before `onSaved` runs.
void save(const Ref<GuildChangeOption>& wish, Callback<> onSaved);

}  // namespace Kelvo::GuildOptions
