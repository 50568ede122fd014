/*
 * Keeps two tables by notification type: the notifiers that count what is pending, and the badges
 * that show it. Notify redraws the badges listed under a type, and each one asks check for the sum
 * of its own types and shows or hides its icon. LocalSavedNotifier works beside these tables: it
 * keeps a set of ids for the signed-in character, saves it through ClientSaveData and redraws a
 * badge list of its own. Notifiers should be registered before the badges, since a badge without
 * them counts 0 until its next redraw.
 */
#include "Kelvo/ui/mainscreen/NotifierManager.h"

#include <algorithm>
#include <map>

#include "engine/ResetAtStart.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/platform/IngamePushWidget.h"
#include "Kelvo/screens/achievements/AchievementNotifiers.h"
#include "Kelvo/screens/characters/collections/CollectionNotifier.h"
#include "Kelvo/screens/characters/skills/MasteryWidget.h"
#include "Kelvo/screens/characters/skills/SkillWindow.h"
#include "Kelvo/screens/enhancement/crafting/CraftNotifiers.h"
#include "Kelvo/screens/events/EventNotifiers.h"
#include "Kelvo/screens/fieldguide/FieldGuideNotifiers.h"
#include "Kelvo/screens/pets/CompanionNotifier.h"
#include "Kelvo/screens/social/chat/ChatNotifiers.h"
#include "Kelvo/screens/social/mail/MailWindow.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MenuNotifiers.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Split.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(NotifierWidget)

namespace {

using Widgets = std::vector<Live<NotifierWidget>>;

// Badges don't unregister when they are destroyed. Their entries turn null, and redraw() drops
// them.
struct Tables {
  std::map<NotifierManager::NotifyType, std::vector<Ref<Notifier>>> notifiers;
  std::map<NotifierManager::NotifyType, Widgets> widgets;
};
Tables& tables() {
  static Tables& tables = resetAtStart();
  return tables;
}

// Works on a copy, since Invalidate() is virtual and may register further badges, which would
// invalidate the iterators of the list. The second null test is for badges destroyed while an
// earlier one was updated. An exception is logged for its own badge, so the rest are still
// redrawn.
void redraw(Widgets& widgets) {
  std::erase_if(widgets, [](auto& widget) { return !widget; });
  for (auto& widget : Widgets(widgets)) {
    try {
      if (widget) widget->Invalidate();
    } catch (...) {
      Logger::exception("While updating a badge");
    }
  }
}

}  // namespace

// Registers the notifiers of all features.
void NotifierManager::init() {
  registerNotifier(NotifyType::EventData, make<EventDataNotifier>());
  registerNotifier(NotifyType::IngamePush, make<IngamePushNotifier>());
  registerNotifier(NotifyType::Collection, make<CollectionNotifier>());
  registerNotifier(NotifyType::Mastery, make<MasteryNotifier>());
  registerNotifier(NotifyType::Skill, make<SkillNotifier>());
  registerNotifier(NotifyType::Pet, make<PetNotifier>());
  registerNotifier(NotifyType::Vehicle, make<VehicleNotifier>());
  registerNotifier(NotifyType::Chat, make<ChatNotifier>());
  registerNotifier(NotifyType::Whisper, make<WhisperNotifier>());
  registerNotifier(NotifyType::Achievement, make<AchievementNotifier>());
  registerNotifier(NotifyType::Mission, make<MissionNotifier>());
  registerNotifier(NotifyType::Mail, make<MailNotifier>());
  registerNotifier(NotifyType::Fieldguide, make<FieldguideNotifier>());
  registerNotifier(NotifyType::Warehouse, make<WarehouseNotifier>());
  registerNotifier(NotifyType::Craft, make<CraftNotifier>());
}

// Drops the badges as well as the notifiers. A badge that outlives this isn't entered again by
// Register(), because its registered_ stays true.
void NotifierManager::Clear() { tables() = {}; }

void NotifierManager::registerNotifier(NotifyType type, Ref<Notifier> notifier) {
  tables().notifiers[type].push_back(std::move(notifier));
}

void NotifierManager::RegisterWidget(NotifyType type, NotifierWidget& widget) {
  tables().widgets[type].push_back(widget);
}

// Asks the types in the order of the list and sums all notifiers of one type before testing the
// sum. With {Mail, Chat}, counts of 0 and 3 give 3, but 2 and 3 give 2.
int NotifierManager::check(const List<NotifyType>& types) {
  if (!Session::getTeamInfo()) return 0;
  int sum = 0;
  for (auto type : types) {
    auto found = tables().notifiers.find(type);
    if (found == tables().notifiers.end()) continue;
    for (auto& notifier : found->second) sum += notifier->check();
    if (sum > 0) break;
  }
  return sum;
}

// A badge with several types is in several lists, so a change of one of them is enough to redraw
// it.
void NotifierManager::Notify(NotifyType type) {
  if (auto found = tables().widgets.find(type); found != tables().widgets.end()) redraw(found->second);
}

// NotifierWidget

// The badge covers the upper left corner of its parent, since numbers are on the right.
void NotifierWidget::plain(Node& node) {
  constexpr float size = 22;
  node.add<FitContent>();  // keeps PlainLayout from rearranging the children
  auto& rect = Rect::of(node);
  // The node becomes the left half of the parent's upper edge, without height, and the icon hangs
  // from its left end.
  rect.setAnchors({0, 1}, {0.5f, 1});
  rect.setSizeDelta({});
  rect.setAnchoredPos({});
  auto& icon = create("Icon", &node).add<Image>();
  icon.rect().setAnchors({0, 1}, {0, 1});
  icon.rect().setSize({size, size});
  // On a low button, half of the icon is above the edge, where it covers no text. A row would clip it.
  auto parent = node.parent();
  bool isOnButton = parent && (parent->get<Button>() || parent->get<TabMenu>());
  constexpr float within = size / 2 + 2, low = 60;
  // The centre of the icon is 22 / 2 + 2 = 13 from both edges, which leaves a margin of 2. On a
  // button lower than 60 it is only 2 below the upper edge, so 9 of the 22 stand out.
  icon.rect().setAnchoredPos({within, isOnButton && Rect::of(*parent).size().y < low ? -2 : -within});
  icon.bare = look.title;
  icon.round = size / 2;
  // Otherwise the icon would take presses meant for the button under it.
  icon.hitTarget = false;
  auto& count = create("Count", &icon.node()).add<Label>();
  count.rect().fill();
  count.setSize(look.small);
  count.setWraps(false);
  count.side = TextSide::Centre;
  count.colour = look.field;
  count.hitTarget = false;
  notifyIcon = icon.node();
  tmp_countLabel = count;
  icon.node().setActive(false);
}

// An early call and onBegin() may both come here, and registered_ stops the second. The types must
// be set before, since DoRegister() reads them only once.
void NotifierWidget::Register() {
  if (registered_) return;
  DoRegister();
  Invalidate();
}

void NotifierWidget::DoRegister() {
  registered_ = true;
  for (auto type : types) NotifierManager::RegisterWidget(type, *this);
}

int NotifierWidget::Check() { return NotifierManager::check(types); }

void NotifierWidget::Invalidate() {
  int count = Check();
  if (tmp_countLabel) tmp_countLabel->setText(std::to_string(count));
  icon().setActive(count > 0);
}

void NotifierWidget::SetOff() { icon().setActive(false); }

// LocalSavedNotifier

Dict<std::string, Ref<LocalSavedNotifier>>& LocalSavedNotifier::all() {
  static Dict<std::string, Ref<LocalSavedNotifier>>& all = resetAtStart(empty);
  return all;
}

// Makes the notifier at its first use, so that all badges and callers of a type share one cache.
LocalSavedNotifier& LocalSavedNotifier::of(std::string_view type) {
  auto& found = all().getOrAdd(std::string(type));
  if (!found) {
    found = make<LocalSavedNotifier>();
    found->type_ = type;
  }
  return *found;
}

// Team 7 and type "ItemSchema" give "LSN.7.ItemSchema". Ids that are already stored are lost if
// this form changes.
Text LocalSavedNotifier::BuildKey(uint64_t teamId, std::string_view type) {
  return format("LSN.{0}.{1}", teamId, type);
}

// The cached set has to go too, or the next Save() would write the removed ids back.
void LocalSavedNotifier::RemoveSaved(uint64_t teamId, std::string_view type) {
  ClientSaveData::RemoveKey(BuildKey(teamId, type));
  if (auto& known = of(type); known.loadedTeamId_ == teamId) known.cachedSet_ = {};
}

// The cache holds one character's ids. It is loaded again when teamId has changed, so switching
// characters needs no call.
Set<Text>& LocalSavedNotifier::ids() {
  if (!cachedSet_.isAbsent() && loadedTeamId_ == teamId) return cachedSet_;
  loadedTeamId_ = teamId;
  // Empty, not absent: a character without saved ids is then loaded only once.
  cachedSet_ = empty;
  auto saved = ClientSaveData::GetString(BuildKey(teamId, type_));
  for (auto id : split(saved, idSplitToken))
    if (!id.empty()) cachedSet_.add(id);
  return cachedSet_;
}

// Saves under the character the set was loaded for, so ids() must have run before. An id must not
// contain the split token, or it would be loaded as two.
void LocalSavedNotifier::Save() {
  ClientSaveData::SetString(BuildKey(loadedTeamId_, type_), join(cachedSet_, idSplitToken));
}

int LocalSavedNotifier::GetCount() { return ids().size(); }

bool LocalSavedNotifier::Check(const Text& id) { return !id.isEmpty() && ids().has(id); }

// Compares only the beginning: "sword" matches "sword.long", but "swordfish" too. An empty
// category is refused first because it would match every id.
bool LocalSavedNotifier::CheckCategory(const Text& category) {
  if (category.isEmpty()) return false;
  for (auto& id : ids())
    if (id.str().starts_with(category.str())) return true;
  return false;
}

void LocalSavedNotifier::AddNew(const Text& id) {
  ids().add(id);
  Save();
  InvalidateWidgets();
}

// Writes to the device only if the id was still in the set.
void LocalSavedNotifier::Read(const Text& id) {
  if (ids().remove(id)) Save();
  InvalidateWidgets();
}

// The DoRegister() of LocalSavedNotifierWidgetBase leaves registered_ false, so the same badge may
// arrive twice and has to be searched for.
void LocalSavedNotifier::RegisterWidget(NotifierWidget& widget) {
  if (std::find(widgets_.begin(), widgets_.end(), Live(widget)) == widgets_.end()) widgets_.push_back(widget);
}

void LocalSavedNotifier::InvalidateWidgets() { redraw(widgets_); }

}  // namespace Kelvo
