/*
 * Lets leaders edit the joining rules and notices of a guild, on a full page with tabs and in a
 * short form with a dropdown. Both collect the values in a GuildChangeOption and hand it to
 * GuildOptions::save. The page takes its guild from the GuildManagerWindow around it, while the
 * short form looks it up in DataStore by the id given to Set, so Set has to come before Show. On
 * the page, Show selects the tabs and DoInvalidate fills the inputs, and the tables from joinTabs
 * and limitTabs translate between tabs and values in both directions.
 */
#include "Kelvo/screens/guild/managing/GuildManageBasicWidget.h"

#include <algorithm>

#include "engine/ui/Dropdown.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/guild/GuildBasicWidget.h"
#include "Kelvo/screens/guild/GuildDescTool.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/screens/guild/GuildRights.h"
#include "Kelvo/screens/guild/managing/GuildManagerWindow.h"
#include "Kelvo/screens/guild/managing/GuildMarkChangeWidget.h"
#include "Kelvo/screens/guild/managing/GuildOptions.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildManageBasicWidget, GuildInfoChangeWidget)

using JoinType = GuildSchema::JoinType;

// --- plain template

// Adds a question with its answers in a row.
static std::vector<TabMenu*> addAnswers(Node& column, const char* name, const char* question,
                                        std::initializer_list<const char*> answers) {
  using namespace PlainParts;
  constexpr float caption = 24;
  auto& group = addPart(column, name, {}, {look.column, caption + look.line});
  group.add<FitContent>();
  auto& text = below(addText(group, "question", look.small, TextSide::Left), 0, caption);
  text.colour = look.faint;
  localize(text, "GuildWindow", question);
  std::vector<TabMenu*> tabs;
  float share = 1 / float(answers.size());
  for (auto* answer : answers) {
    // The tabs added so far give the position. With three answers the share is 1/3, so the tabs
    // start at 0, 1/3 and 2/3 of the width.
    float left = share * float(tabs.size());
    auto& tab = *tabs.emplace_back(&addPlain<TabMenu>(group, answer));
    stretch(tab.node(), {left, 0}, {left + share, 0}, {2, 0}, {2, -look.line});
    useSmallText(tab.node());
  }
  return tabs;
}

void GuildManageBasicWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float side = 64;
  node.name = "rules";
  auto& head = addPart(node, "face", {}, {look.column, side});
  head.add<FitContent>();
  mark = addMark(head, side);
  pin(mark->node(), {0, 0.5f}, {});
  Btn_ChangeMark = addTextButton(head, "Btn_ChangeMark", {}, {200, look.line}, "Change emblem");
  pin(Btn_ChangeMark->node(), {0, 0.5f}, {side + look.margin, 0});
  // The indices below follow the order of these names, so a changed order here needs the same
  // change there.
  auto joinTypes = addAnswers(node, "joinTypes", "whojoins", {"open", "needallow", "inviteonly"});
  JoinType_Open = joinTypes[0];
  JoinType_NeedAllow = joinTypes[1];
  JoinType_InviteOnly = joinTypes[2];
  // The node name of each tab is also the key of its text, so a renamed answer needs a text under
  // the new name.
  for (auto* tab : joinTypes)
    localize(*tab->node().getBelow<Label>(true).front(), "guildjointypes", Text(tab->node().name));
  auto limits = addAnswers(node, "limits", "fromlevel", {"1", "20", "30", "40", "50"});
  LimitLv_None = limits[0];
  LimitLv_20 = limits[1];
  LimitLv_30 = limits[2];
  LimitLv_40 = limits[3];
  LimitLv_50 = limits[4];
  input_notice = addPlain<TextInput>(node, "Notice");
  input_chatnotice = addPlain<TextInput>(node, "Notice_in_the_chat");
  Btn_Save = addPlain<Button>(node, "Btn_Save");
  Btn_Destroy = addPlain<Button>(node, "Btn_Disband");
  changeMark = addScreen<GuildMarkChangeWidget>(node, "mark");
  // Stays hidden until OnChangeMark shows it.
  changeMark->node().setActive(false);
  skipPlainFields(node, {"Btn_UploadMark"});
}

// --- selected settings

std::vector<std::pair<Live<TabMenu>, JoinType>> GuildManageBasicWidget::joinTabs() const {
  // Open comes first because tabFor and valueOf fall back to the first entry.
  return {{JoinType_Open, JoinType::Open},
          {JoinType_InviteOnly, JoinType::InviteOnly},
          {JoinType_NeedAllow, JoinType::NeedAllow}};
}
std::vector<std::pair<Live<TabMenu>, int>> GuildManageBasicWidget::limitTabs() const {
  // The levels must rise from entry to entry, since Show wants the highest one that fits and
  // tabFor returns the last. The first entry, 0, stands for no limit and is also the fallback.
  return {{LimitLv_None, 0}, {LimitLv_20, 20}, {LimitLv_30, 30}, {LimitLv_40, 40}, {LimitLv_50, 50}};
}

template <class Tabs>
static Ref<TabMenuGroup> groupOf(const Tabs& tabs) {
  List<Live<TabMenu>> all = empty;
  for (auto& [tab, value] : tabs) all.add(tab);
  return TabMenuGroup::create(all);
}

// Returns the last tab whose value fits, or the first tab if none does.
template <class Tabs, class Fits>
static Live<TabMenu> tabFor(const Tabs& tabs, Fits fits) {
  // For a required level of 35, the entries 0, 20 and 30 fit and 40 doesn't, so LimitLv_30 is
  // found. A join type fits one entry at most, so there the order matters only for the fallback.
  auto found = tabs.front().first;
  for (auto& [tab, value] : tabs)
    if (fits(value)) found = tab;
  return found;
}

template <class Tabs>
static auto valueOf(const Tabs& tabs, const Ref<TabMenuGroup>& group) {
  // The group is null until Show has run with a guild. Then, or with nothing selected, the result
  // is the value of the first entry: JoinType::Open or level 0. The test of selected in the loop
  // keeps a tab that is null from matching a missing selection.
  auto selected = group ? group->selected() : nullptr;
  for (auto& [tab, value] : tabs)
    if (selected && tab == selected) return value;
  return tabs.front().second;
}

JoinType GuildManageBasicWidget::getJoinType() const { return valueOf(joinTabs(), joinTypes_); }
int GuildManageBasicWidget::getLimitLevel() const { return valueOf(limitTabs(), limitLvs_); }

// --- lifecycle and buttons

void GuildManageBasicWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_ChangeMark, *this, &GuildManageBasicWidget::OnChangeMark);
  GUIHelper::AddButtonHandler(Btn_Save, *this, &GuildManageBasicWidget::OnSave);
  GUIHelper::AddButtonHandler(Btn_Destroy, *this, &GuildManageBasicWidget::OnDestroyGuild);
  if (changeMark) GuildWindow::GuildWidget::coverWindow(*changeMark);
  for (auto& input : {input_notice, input_chatnotice})
    if (input) GuildOptions::limitNotice(*input);
  if (input_notice) GuildOptions::removeTagsWhileTyping(*input_notice);
}

static Ref<DataStore::Guild> guildOf(const WidgetBase& page) {
  // Null if the page isn't inside a GuildManagerWindow or the window has no guild. Callers must
  // check this.
  auto window = page.getParent<GuildManagerWindow>();
  return window ? window->guild() : nullptr;
}

void GuildManageBasicWidget::Show(bool show) {
  auto guild = show ? guildOf(*this) : nullptr;
  if (guild) {
    // Both groups are created together on the first Show with a guild and then kept, so one test
    // is enough for the two.
    if (!joinTypes_) {
      joinTypes_ = groupOf(joinTabs());
      limitLvs_ = groupOf(limitTabs());
    }
    // The join type must match exactly, while the level takes the highest tab that isn't above the
    // saved one.
    joinTypes_->setSelected(tabFor(joinTabs(), [&](JoinType type) { return type == guild->info->joinType; }));
    limitLvs_->setSelected(tabFor(limitTabs(), [&](int level) { return level <= guild->info->joinReqLevel; }));
  }
  WidgetBase::Show(show);
}

// Updates the input with the guild's notice, unless the player has typed something else.
static void showNotice(Live<TextInput> input, Text& given, const Text& notice) {
  if (!input) return;
  auto typed = input->text().view();
  // If the page wrote "A" and the input still holds "A", a new notice "B" replaces it. If the
  // player has typed "C", the input and the remembered text both stay as they are.
  if (typed != given.view() && typed != notice.view()) return;
  if (typed != notice.view()) input->setTextQuietly(notice);
  // Remembers what the input really holds. If the input altered the notice, a copy of the notice
  // itself would differ from it, and the next redraw would take the difference for the player's
  // typing.
  given = input->text();
}

// Drops what the player has typed. The inputs and the remembered texts must be reset together: as
// they are equal again, the next DoInvalidate may write the guild's notices.
void GuildManageBasicWidget::resetInput() {
  for (auto& input : {input_notice, input_chatnotice})
    if (input) input->setTextQuietly("");
  notice_ = chatNotice_ = "";
}

void GuildManageBasicWidget::DoInvalidate() {
  auto guild = guildOf(*this);
  if (!guild) return;
  auto& face = *guild->info;
  if (mark) mark->Set(face.Id, face.mark);
  showNotice(input_notice, notice_, face.notice);
  showNotice(input_chatnotice, chatNotice_, guild->chatNotice);
  // The rights depend on the player's own membership, on this guild and on its member count, so
  // they are worked out again at each redraw.
  auto own = Session::guildJoinState();
  auto may = GuildRights::leading(own, face.Id, guild->getMemberCount());
  for (auto& button : {Btn_ChangeMark, Btn_UploadMark, Btn_Save}) GUIHelper::SetInteractable(button, may.change);
  GUIHelper::SetInteractable(Btn_Destroy, may.disband, Toast::Key("guild", "destroyerror"));
}

// Sends all four settings at once, including those that the player hasn't touched, as the tabs and
// inputs show them now.
void GuildManageBasicWidget::OnSave() {
  auto wish = make<GuildChangeOption>();
  wish->joinType = getJoinType();
  wish->limitLevel = getLimitLevel();
  wish->notice = input_notice ? input_notice->text() : Text("");
  wish->chatNotice = input_chatnotice ? input_chatnotice->text() : Text("");
  GuildOptions::save(wish, [] { Toast::ShowMsg(Toast::Key("guild", "savechanges")); });
}

// Sends the request only after the player has confirmed. The callbacks capture nothing from the
// page, so they still work if it is gone when the reply comes.
void GuildManageBasicWidget::OnDestroyGuild() {
  MessageWindow::ask("guild.confirmdestroy", [] {
    NetMsgExtension::RequestWithLock(make<GuildDestroy>(), [](GuildDestroy::Result&) {
      // Must come before the refresh, so that the window is rebuilt for a player without a guild.
      Session::instance->setGuildJoinState(nullptr);
      GuildWindow::Refresh(true);
    });
  });
}

void GuildManageBasicWidget::OnChangeMark() {
  auto guild = guildOf(*this);
  if (!changeMark || !guild) return;
  // The widget gets the guild and its current mark before it appears.
  changeMark->Set(guild->Id(), guild->info->mark);
  changeMark->Show(true);
}

// --- GuildInfoChangeWidget

static constexpr JoinType joinTypes[] = {JoinType::Open, JoinType::NeedAllow, JoinType::InviteOnly};

void GuildInfoChangeWidget::plain(Node& node) {
  node.name = "RulesWindow";
  notice = addPlain<TextInput>(node, "Notice");
  chatNotice = addPlain<TextInput>(node, "Notice_in_the_chat");
  joinTypeDrop = addPlain<Dropdown>(node, "Who_may_join");
  Btn_Confirm = addPlain<Button>(node, "Btn_Save");
}

void GuildInfoChangeWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &GuildInfoChangeWidget::OnConfirm);
  for (auto& input : {notice, chatNotice}) {
    if (!input) continue;
    GuildOptions::limitNotice(*input);
    GuildOptions::removeTagsWhileTyping(*input);
  }
}

static Ref<DataStore::Guild> knownGuild(uint64_t guildId) {
  // Null if there is no DataStore yet or it doesn't have the guild.
  return DataStore::instance ? DataStore::instance->getGuild(guildId) : nullptr;
}

void GuildInfoChangeWidget::Set(uint64_t guildId) {
  // The id is kept for Show and OnConfirm, which look the guild up again and so see its current
  // record. The notices are written here, but the join type is selected only in Show.
  guildId_ = guildId;
  auto guild = knownGuild(guildId);
  if (!guild) return;
  if (notice) notice->setText(guild->info->notice);
  if (chatNotice) chatNotice->setText(guild->chatNotice);
}

void GuildInfoChangeWidget::Show(bool show) {
  auto guild = show ? knownGuild(guildId_) : nullptr;
  if (guild && joinTypeDrop) {
    List<Text> names = empty;
    // The options follow the order of the joinTypes array, because OnConfirm uses the selected
    // index to read the type from it.
    for (auto type : joinTypes) names.add(GuildDescTool::buildJoinType(type));
    joinTypeDrop->setOptions(names);
    auto* now = std::ranges::find(joinTypes, guild->info->joinType);
    // NeedAllow, for example, gives 1. A type that isn't in the array gives -1, which OnConfirm
    // reads as no choice and so keeps the saved type.
    joinTypeDrop->setValue(now == std::end(joinTypes) ? -1 : int(now - joinTypes));
  }
  WidgetBase::Show(show);
  if (show && joinTypeDrop) SceneHelper::showDropdownOnLayer(*joinTypeDrop, "UI");
}

void GuildInfoChangeWidget::OnConfirm() {
  auto guild = knownGuild(guildId_);
  if (!guild) return;
  auto wish = make<GuildChangeOption>();
  int chosen = joinTypeDrop ? joinTypeDrop->value() : -1;
  wish->joinType = chosen < 0 ? guild->info->joinType : joinTypes[chosen];
  // This form has no control for the level, so the saved one is sent back unchanged. The same goes
  // for a notice whose input is missing.
  wish->limitLevel = guild->info->joinReqLevel;
  wish->notice = notice ? notice->text() : guild->info->notice;
  wish->chatNotice = chatNotice ? chatNotice->text() : guild->chatNotice;
  // The form may be destroyed before the save is done, so the callback holds a Live pointer and
  // tests it. It redraws the page around the form before it closes the form.
  GuildOptions::save(wish, [self = Live(*this)] {
    if (!self) return;
    if (auto page = self->getParent<GuildBasicWidget>()) page->Invalidate();
    self->Close();
  });
}

}  // namespace Kelvo
