#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "TovakCoreLib/base/Event.h"

// The rules that leaders set for their guild.
namespace Kelvo::GuildOptions {

void limitNotice(TextInput& input);
void withoutTags(TextInput& input);  // whatever is typed

// Refuses notices with words that nobody shall read. The store knows the new rules before `onSaved` runs.
void save(const Ref<GuildChangeOption>& wish, Callback<> onSaved);

}  // namespace Kelvo::GuildOptions
