/*
 * Turns each kind of system message into a text, an icon, a tap action and a notice. The overloads
 * of text, icon, onTap and showNotice are chosen at compile time for the message type, and builder
 * wraps them in functions that take the base type. SystemMsgBuilder::find then picks the right set
 * by type name at run time. A new message type needs a text overload and an entry in the table
 * there; for the rest, general versions step in.
 */
#include "Kelvo/screens/social/chat/SystemMsgBuilder.h"

#include <algorithm>

#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/NoticeDataManager.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/characters/collections/CollectionDescTool.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/screens/pets/PetDescTool.h"
#include "Kelvo/screens/pets/VehicleDescTool.h"
#include "Kelvo/screens/social/chat/SystemMsgStore.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/mainscreen/TextLinkHandler.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/time/TimeStringUtil.h"

namespace Kelvo {

namespace {

Text line(const Text& key, const FormatArgs& args) {
  return LocalStringMgr::getFormatAllowNull("systemmsg", key, args);
}
// Joins type and kind with a dot, so that one message type can have several texts: the kind "item"
// gives a key that ends in ".item".
template <class E>
Text keyOf(const SystemMsgBase& msg, const E& kind) {
  return format("{0}.{1}", msg.type(), kind);
}
Text nameOf(const Ref<AvatarGuildSchema>& who) { return who ? who->teamName : Text(); }
Text timeUntil(uint32_t end, const TimeStringUtil::FmtStrSet& form) {
  return TimeStringUtil::GetRemainTimeString(end, form, true);
}

void showPlayer(const Ref<AvatarGuildSchema>& who) {
  if (!who) return;
  AvatarManager::UpdateAvatar(who);
  MainUI::showOtherChrInfo(who->teamId);
}

void openGuildPage(void (GuildWindow::*page)(uint64_t guildId)) {
  if (ContentsLockManager::isLocked(ContentLockType::Guild)) return;
  WindowManager::open("GuildWindow");
  // The instance is read only after the window was opened, and it may still be null. Passing the
  // page as a member pointer lets all guild pages share the lock check.
  if (GuildWindow::instance) (*GuildWindow::instance.*page)(DataStore::myGuildId());
}

// --- texts

Text text(const DungeonSchedule& msg) {
  return line(keyOf(msg, msg.evt),
              {FieldDescTool::buildFieldName(msg.fieldId), timeUntil(msg.time, TimeStringUtil::fmtStr().plain)});
}
Text text(const EventSchedule& msg) { return line(keyOf(msg, msg.evt), {""}); }
Text text(const FieldBossKilledNotify& msg) {
  FormatArgs args = {nameOf(msg.killer), FieldDescTool::buildFieldName(msg.fieldId),
                     MonsterDescTool::BuildName(msg.bossType)};
  // The text for no items gets three arguments. With items, their joined names follow as a fourth,
  // so the two keys need different texts.
  if (msg.items.isEmpty()) return line(keyOf(msg, "noitem"), args);
  auto names = msg.items.convertAll([](ItemType item) { return ItemDescTool::BuildName(item, true, false); });
  args.push_back(join(names, ", "));
  return line(keyOf(msg, "item"), args);
}
Text text(const GetCollection& msg) {
  auto row = Data::row<CollectionTable>(msg.collectionId);
  // The empty text also keeps showNotice from showing anything.
  if (!row || !msg.avt) return nullptr;
  return line(msg.type(), {nameOf(msg.avt), CollectionDescTool::BuildTypeName(row->type),
                           CollectionDescTool::BuildName(msg.collectionId)});
}
Text text(const GetItem& msg) {
  return line(msg.type(), {nameOf(msg.avt), ItemDescTool::BuildNameWithStrengthen(msg.itemType, msg.strengthen)});
}
Text text(const GetPetVehicle& msg) {
  using enum GetPetVehicle::GetMethod;
  // typeSid is an id of a pet for these two methods and of a vehicle for the others. A further pet
  // method must be added here, or its id would be looked up among the vehicles.
  bool pet = msg.getMethod == NormalPet || msg.getMethod == CombinePet;
  return line(keyOf(msg, msg.getMethod),
              {nameOf(msg.avt), ItemDescTool::BuildGradeName(msg.grade),
               pet ? PetDescTool::buildName(msg.typeSid) : VehicleDescTool::buildName(msg.typeSid)});
}
Text text(const InfTowerScore& msg) { return line(msg.type(), {nameOf(msg.avt), msg.stage}); }
Text text(const ItemStrengthen& msg) {
  return line(msg.type(), {nameOf(msg.avt), ItemDescTool::BuildName(msg.itemType, true, false), msg.strengthen});
}
Text text(const PkNotify& msg) { return line(msg.type(), {nameOf(msg.killer), nameOf(msg.victim)}); }
Text text(const SeasonPhaseNotify& msg) {
  // The key comes from the content and the phase, not from the message type, so each pair can have
  // its own words.
  return line(format("{0}.{1}", msg.contentType, msg.phase),
              {timeUntil(msg.phaseEndSec, TimeStringUtil::fmtStr().remainToEnd)});
}

Text text(const LocalEnterBattleStateLog& msg) {
  return line(msg.type(), {FieldDescTool::buildFieldName(msg.fieldId)});
}
Text text(const LocalGetExpLog& msg) { return line(msg.type(), {msg.expGain->gainExp}); }
Text text(const LocalGetItemLog& msg) { return line(msg.type(), {ItemDescTool::BuildNameWithStrengthen(*msg.item)}); }
Text text(const LocalGetMaterialLog& msg) {
  return line(msg.type(), {ItemDescTool::BuildName(msg.mat->type(), true, false), msg.mat->num});
}
template <class T>
Text gradeOf(const T& animal) {
  return animal.data() ? Text(toText(animal.data()->grade)) : Text();
}
Text text(const LocalGetPetLog& msg) {
  return line(msg.type(), {gradeOf(*msg.Pet), PetDescTool::buildName(msg.Pet->type)});
}
Text text(const LocalGetVehicleLog& msg) {
  return line(msg.type(), {gradeOf(*msg.Vehicle), VehicleDescTool::buildName(msg.Vehicle->type)});
}

bool isOwnKill(const LocalPvpLog& msg) { return msg.killer && msg.killer->teamId == Session::teamId(); }
Text text(const LocalPvpLog& msg) {
  auto link = [](const Text& name) {
    // convertLink works on the pattern and must keep the {0}, because the name is put in
    // afterwards.
    return Text(format(TextLinkHandlerHelper::convertLink("<chr>{0}</chr>", ""), name));
  };
  auto killer = nameOf(msg.killer), victim = nameOf(msg.victim);
  // The link is always on the opponent, the same player that a tap on the row shows.
  return isOwnKill(msg) ? line(format("{0}_Kill", msg.type()), {killer, link(victim)})
                        : line(format("{0}_Die", msg.type()), {link(killer), victim});
}

// --- icons; most events have none

using Icon = std::optional<TexturePath>;
// Message types without an overload of their own convert to the base class and end up here. An
// overload for the exact type wins over this one.
Icon icon(const SystemMsgBase&) { return {}; }
Icon iconOf(ItemType type) {
  auto row = Data::GetItemData(type);
  return row ? ItemDescTool::getIcon(*row).first : Icon();
}
Icon icon(const LocalGetItemLog& msg) { return iconOf(msg.item->itemType()); }
Icon icon(const LocalGetMaterialLog& msg) { return iconOf(msg.mat->type()); }
// For pets and vehicles. An ItemType goes to the plain function above, which is preferred over a
// template.
template <class T>
Icon iconOf(const T& animal) {
  return animal.data() ? animal.data()->icon : TexturePath();
}
Icon icon(const LocalGetPetLog& msg) { return iconOf(*msg.Pet); }
Icon icon(const LocalGetVehicleLog& msg) { return iconOf(*msg.Vehicle); }
Icon icon(const LocalPvpLog&) { return TexturePath("Images/main_default/icon_pk_on.png"); }

// --- taps

void onTap(const SystemMsgBase&) {}
template <class T>
  requires requires(const T& msg) { msg.avt; }
void onTap(const T& msg) {
  showPlayer(msg.avt);
}
void onTap(const DungeonSchedule& msg) {
  static constexpr std::pair<ContentType, std::string_view> windows[] = {
      {ContentType::Battle_Arena, "ArenaWindow"},
      {ContentType::Battle_ShowDownSingle, "ShowDownSingleWindow"},
      {ContentType::Battle_WorldBoss, "WorldBossWindow"},
  };
  auto field = Data::row<FieldTable>(msg.fieldId);
  // Only these contents have a window to open. A tap on another dungeon, or on a field that is not
  // in the table, does nothing.
  for (auto& [content, window] : windows)
    if (field && field->GetContentType() == content) BattleMenu::Open(window);
}
void onTap(const FieldBossKilledNotify& msg) { showPlayer(msg.killer); }
void onTap(const PkNotify& msg) { showPlayer(msg.killer); }
void onTap(const LocalPvpLog& msg) {
  // Shows the opponent: the victim if the player was the killer, otherwise the killer. Both must
  // be known.
  if (msg.killer && msg.victim) showPlayer(isOwnKill(msg) ? msg.victim : msg.killer);
}
void onTap(const SeasonPhaseNotify& msg) {
  if (msg.contentType == ContentType::Battle_Castle) openGuildPage(&GuildWindow::showGuildCastleBattle);
  if (msg.contentType == ContentType::Battle_GuildPvP) openGuildPage(&GuildWindow::showGuildPvP);
}
// Opens the bag, and the details of the item if the player still has it.
void onTap(const LocalGetItemLog& msg) {
  auto row = Data::GetItemData(msg.item->itemType());
  // Costumes have their own window, so the bag stays closed for them.
  if (row && row->isCostume()) {
    WindowManager::open("CostumeWindow");
    return;
  }
  auto window = WindowManager::open<CharacterWindow>();
  // Searched by Id, so another item of the same type does not count.
  auto item = Session::getTeamInfo()->findItem(msg.item->Id);
  if (window && item) window->showItemDetail(item);
}
void onTap(const LocalGetMaterialLog& msg) {
  auto window = WindowManager::open<CharacterWindow>();
  // Materials are searched by type, so the details are those of the stack the player has now, not
  // of the amount in the message.
  auto stack = Session::getTeamInfo()->inventory->findMaterial(msg.mat->type());
  if (window && stack) window->showMaterialDetail(stack);
}
void onTap(const LocalGetPetLog&) { WindowManager::open("PetWindow"); }
void onTap(const LocalGetVehicleLog&) { WindowManager::open("VehicleWindow"); }

// --- notices

template <class T>
void showNotice(const T& msg) {
  // The text can be empty, for instance for a collection that is not in the table. No notice
  // appears then.
  auto words = text(msg);
  if (!words.isEmpty() && NoticeDataManager::Instance) NoticeDataManager::Instance->registerDirectMsgImmediately(words);
}
void showNotice(const SeasonPhaseNotify& msg) {
  // The explicit template argument selects the general version above. A plain call would choose
  // this overload again and never end.
  showNotice<SeasonPhaseNotify>(msg);
  auto team = Session::getTeamInfo();
  if (msg.contentType != ContentType::FieldGuide || !team) return;
  if (auto& guide = team->fieldGuideInfo) {
    // The comparison needs the old end time, so it comes before UpdateSeasonInfo. A repeated
    // message with the same end time keeps the entries.
    if (guide->seasonInfo.phaseEndSec != msg.phaseEndSec) guide->Reset();  // the same entries return some weeks later
    guide->UpdateSeasonInfo({msg.phase, msg.phaseEndSec});
  }
  // Needs only the message and the team, so it also runs when the team has no guide info.
  FieldGuideInfo::UpdateSeedData(msg.phase, team->fieldguideStartLevel());
  NotifierManager::Notify(NotifierManager::NotifyType::Fieldguide);
}

// Each function casts the message back to T, and the cast is not checked at run time. A builder
// must therefore get only messages of the type it was made for. The values are given by position,
// so their order has to match SystemMsgBuilder.
template <class T>
constexpr SystemMsgBuilder builder() {
  return {typeName<T>(), [](const SystemMsgBase& msg) { return text(static_cast<const T&>(msg)); },
          [](const SystemMsgBase& msg) { return icon(static_cast<const T&>(msg)); },
          [](const SystemMsgBase& msg) { onTap(static_cast<const T&>(msg)); },
          [](const SystemMsgBase& msg) { showNotice(static_cast<const T&>(msg)); }};
}
// Shows no notice for events that the player has caused himself.
template <class T>
constexpr SystemMsgBuilder ownBuilder() {
  // Text, icon and tap stay the same, so these events still work as rows of the log.
  auto made = builder<T>();
  made.showNotice = [](const SystemMsgBase&) {};
  return made;
}

}  // namespace

// Returns null for a type that is not in the table. The table is static, so a returned pointer
// stays valid after the call and can be kept.
Ptr<const SystemMsgBuilder> SystemMsgBuilder::find(std::string_view type) {
  static const SystemMsgBuilder all[] = {
      builder<DungeonSchedule>(),
      builder<EventSchedule>(),
      builder<FieldBossKilledNotify>(),
      builder<GetCollection>(),
      builder<GetItem>(),
      builder<GetPetVehicle>(),
      builder<InfTowerScore>(),
      builder<ItemStrengthen>(),
      builder<PkNotify>(),
      builder<SeasonPhaseNotify>(),
      ownBuilder<LocalEnterBattleStateLog>(),
      ownBuilder<LocalGetExpLog>(),
      ownBuilder<LocalGetItemLog>(),
      ownBuilder<LocalGetMaterialLog>(),
      ownBuilder<LocalGetPetLog>(),
      ownBuilder<LocalGetVehicleLog>(),
      ownBuilder<LocalPvpLog>(),
  };
  // Compares only the type names, so the name in an entry must equal the one that is searched,
  // letter for letter.
  auto found = std::ranges::find(all, type, &SystemMsgBuilder::type);
  return found == std::end(all) ? nullptr : found;
}

}  // namespace Kelvo
