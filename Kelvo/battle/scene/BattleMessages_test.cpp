/*
 * Hands server messages to the controller of a field battle and checks what they change in the
 * simulation, the signed-in character and the main screen. The fixture starts the battle without
 * units; a test adds the hero as `me`, another player as `bea`, or nobody, and then sends its
 * messages. Some tests send the same message for both, because the client runs its own hero's
 * actions itself but takes the server's word for everyone else.
 */
#include "Kelvo/battle/scene/BattleMessages.h"

#include "engine/ui/Label.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/hud/CombatantHudPool.h"
#include "Kelvo/battle/hud/CombatantStateHudWidget.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/modes/ModeTest.h"
#include "Kelvo/screens/rooms/DungeonRoomInvitePopUp.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/path/NavPath.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/dungeons/ResourceDungeonMessages.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/messages/items/VehicleMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"

namespace Kelvo {
namespace {

// The player and another one on a field, with the main screen.
struct BattleMessagesTest : ModeTest {
  static constexpr uint64_t bea = 7;
  static constexpr auto potion = ItemType(50), apple = ItemType(51);
  BattleMessagesTest() {
    field->id = "camp";
    field->type = BattleType::Field;
    field->sizex = field->sizez = 20;
    showMainScreen();
    begin<FieldBattleSceneParam>(make<FieldBattleParam>());
    // Race and type match the info that enter() creates, a Crusader with skill type 1, so
    // findSkill(1) finds this row's skill on every unit added there.
    skill->raceType = RaceType("Crusader");
    skill->skillType = 1;
    auto skills = make<SkillTable>();
    skills->Add(skill);
    battle.put(skills);
    auto items = make<ItemTable>();
    for (auto type : {potion, apple}) {
      auto row = make<ItemData>();
      row->id = type;
      // The potion refers to item skill 4, which the test of used items puts into its table. The
      // apple has 0 and therefore no item skill.
      row->itemSkill = type == potion ? 4 : 0;
      items->Add(row);
    }
    battle.put(items);
  }
  Monster& enter(uint64_t uid) {
    auto info = Battle::infoOf("Crusader");
    // Each unit gets a team of its own with the same id as the unit, like separate players.
    info->Id = info->teamId = uid;
    info->skillInfos.add(make<MonsterSkillInfo>())->skillType = 1;
    return battle.add(info, 0);
  }
  template <class T, class F>
  void push(uint64_t uid, F fill) {
    // Only for messages that have a monsterUid. Messages without one are built in the tests and go
    // to OnMsg() directly.
    auto message = make<T>();
    message->monsterUid = uid;
    fill(*message);
    controller->OnMsg(message);
  }
  static std::string toast() {
    // Empty if no toast was ever created, or if the last one is hidden again.
    auto shown = find<Toast>();
    return shown && shown->node().active() ? shown->tmp_msg->text().str() : "";
  }
  Ref<SkillData> skill = make<SkillData>();
};

TEST_F(BattleMessagesTest, UsedItemsHealAndAddTheirState) {
  battle.put<ItemSkillTable>("4,1,,,0,10\n");
  auto& hero = enter(me);
  auto use = [&](ItemType item, bool isIgnored) {
    // Both values start at 10 each time, so the server's 11 and 12 show whether the result was
    // applied.
    hero.setCurHp(10);
    hero.setCurMp(10);
    push<UseItem::Result>(me, [&](auto& used) {
      used.itemType = item;
      used.ignoreResult = isIgnored;
      used.stateUid = 9;
      used.hp = 11;
      used.mp = 12;
    });
    return format("{0} {1}{2}", hero.getCurHp(), hero.getCurMp(), hero.states.getItemSkillState(1) ? " buffed" : "");
  };
  // Without an item skill, even the hp and mp in the message are left alone.
  EXPECT_EQ(use(apple, false), "10 10");
  EXPECT_EQ(use(potion, true), "10 10");
  EXPECT_EQ(use(potion, false), "11 12 buffed");

  // The message carries new totals, not gains: health goes from 11 to 13, where adding would give
  // 24.
  push<PeaceRecoverNotify>(me, [](auto& rest) { rest.hp = 13, rest.mp = 14; });
  EXPECT_EQ(std::pair(hero.getCurHp(), hero.getCurMp()), std::pair(13.f, 14.f));
}

TEST_F(BattleMessagesTest, BuffsOfTheHeroAreListedUntilTheyEnd) {
  auto& hero = enter(me);
  auto& row = *MainUI::heroControlWidget()->stateHud;
  auto add = [&](uint64_t who) {
    push<LegacyStateAdded>(who, [](auto& added) {
      added.stateUid = 5;
      added.type = MonsterStateType::Immune;
      added.keepTime = 30;
      added.units = {make<SkillBuffUnit>(MonsterAbilityType::MaxHp, Amount::Point(5))};
    });
  };
  enter(bea);
  // Buffs of others must not enter the hero's list. Both states use uid 5, so the uid alone can't
  // tell the list whose buff it is.
  add(bea);
  EXPECT_EQ(row.tmp_bufCount->text(), "0");
  add(me);
  EXPECT_EQ(row.tmp_bufCount->text(), "1");
  // Some time may have passed since the message, hence the tolerance of one second.
  EXPECT_NEAR(row.views()[0].view->KeepTime(), 30, 1);
  EXPECT_TRUE(hero.checkState(MonsterStateType::Immune));
  // Refers to the state by the uid it was added with, not by its type.
  push<StateRemoved>(me, [](auto& removed) { removed.stateIds = {5}; });
  EXPECT_EQ(row.tmp_bufCount->text(), "0");
}

TEST_F(BattleMessagesTest, OtherPlayersRide) {
  battle.put<VehicleTable>("pony,,,,9\n");
  auto& other = enter(bea);
  push<RideVehicle::Result>(bea, [](auto& ride) { ride.vehicleType = "pony"; });
  EXPECT_TRUE(other.isRiding());
  // No vehicle is filled in, which means that the player has dismounted.
  push<RideVehicle::Result>(bea, [](auto&) {});
  EXPECT_FALSE(other.isRiding());
  // A move also says what the player rides, so it mounts the unit again without a separate ride
  // message.
  push<MoveState::Result>(bea, [](auto& move) {
    move.pos = Vec3(3, 0, 4);
    move.dirIdx = 4;
    move.vehicleType = "pony";
  });
  EXPECT_TRUE(other.isRiding());
  EXPECT_EQ(other.getPos(), Vector3(3, 0, 4));
  EXPECT_TRUE(other.isMovingDesired());
}

TEST_F(BattleMessagesTest, HeroDoesNotTurnBackWhenTheServerConfirmsAnEarlierMove) {
  auto& hero = enter(me);
  // Orders the hero to x, runs one update and returns the x it is heading for now.
  auto walk = [&](float x) {
    MainUI::skillUseHandler()->moveTo(hero, {x, 0, 0}, 0.1f, false);
    mode->simul()->update(1);
    return hero.moveToTarget().getTarget().getPos(*battle.world).x;
  };
  // A copy of the first order below, built before the hero moves, so its path begins at the
  // starting point.
  auto confirmed = make<MoveToTargetCmd>();
  confirmed->monsterUid = me;
  confirmed->target = SkillTarget(Vector3(8, 0, 0));
  confirmed->dist = 0.1f;
  confirmed->path = NavPath::buildPath(*battle.world, hero.getPos(), {8, 0, 0});
  EXPECT_EQ(walk(8), 8);
  // The hero has already turned round when the confirmation of the move to 8 arrives. Applying it
  // would send the hero back to 8, so the target must still be -8 at the end.
  EXPECT_EQ(walk(-8), -8);
  auto news = make<NetMsg_CmdReq::Notify>();
  // The command travels as its type and serialized bytes, from which the client has to restore it.
  news->type = confirmed->type();
  news->buf = CmdSerializer::serialize(*confirmed);
  controller->OnMsg(news);
  mode->simul()->update(1);
  EXPECT_EQ(hero.moveToTarget().getTarget().getPos(*battle.world).x, -8);
}

TEST_F(BattleMessagesTest, HeroDropsItsSkillWhenTheServerPlacesItElsewhere) {
  auto& hero = enter(me);
  // The skill is selected for the old place, so it must not go on after the server has moved the
  // hero.
  EXPECT_TRUE(hero.selectSkill(1, SkillTarget(Vector3(1, 0, 0)), 5, {.force = true}));
  EXPECT_TRUE(hero.hasSelectedSkill());
  auto news = make<AreaPreparedNotify>();
  auto place = news->positions.add(make<PosRotByTeamId>());
  place->monsterUid = me;
  place->pos = {{3, 0, 4}, 90};
  controller->OnMsg(news);
  EXPECT_EQ(hero.getPos(), Vector3(3, 0, 4));
  EXPECT_FALSE(hero.hasSelectedSkill());
}

TEST_F(BattleMessagesTest, ServerStartsAndEndsTheSkillsOfOthersOnly) {
  for (uint64_t uid : {me, bea}) {
    auto& unit = enter(uid);
    auto& used = *unit.findSkill(1);
    push<SkillActivated>(uid, [](auto& start) {
      start.skillType = 1;
      start.skillRunId = 8;
      start.pos = {{3, 0, 4}, 90};
    });
    EXPECT_EQ(used.isActivated(), uid == bea) << "the client has started the hero's skill itself";
    EXPECT_EQ(unit.getPos() == Vector3(3, 0, 4), uid == bea);
    // Run 7 is a different use and must leave run 8 active. Only the second message ends it, so
    // for the other player the skill is active after 7 and not after 8. The hero's skill was never
    // started here and stays inactive throughout.
    for (int run : {7, 8}) {
      push<SkillDeactivated>(uid, [&](auto& end) {
        end.skillType = 1;
        end.skillRunId = run;
      });
      EXPECT_EQ(used.isActivated(), uid == bea && run == 7) << "only the message about this use must end the skill";
    }
  }
}

TEST_F(BattleMessagesTest, PlatesFollowNewsAboutTheirPlayers) {
  // Created before the unit enters, because the unit's plate is used right away.
  module<CombatantHudPool>();
  auto& unit = enter(bea);
  auto& plate = *controller->worldProxy()->findCombatant(&unit)->hud();
  auto news = make<RefreshInfo>();
  unit.info()->teamName = "Bea the Bold";
  news->uid = bea;
  news->snapshot = make<EntitySnapshot>(Entity::Write(unit));
  // The new name was only set while the snapshot was written. Now the unit has its old name back,
  // so the plate can only get "Bea the Bold" from the message.
  unit.info()->teamName = "Bea";
  controller->OnMsg(news);
  EXPECT_EQ(plate.tmp_name->text(), "<color=#cccccc>Bea the Bold</color>");

  auto guild = make<GuildInfoChangedNotify>();
  guild->memberId = bea;
  guild->guildName = "Larks";
  // Guild id 0 means no guild: the plate is cleared although the message still carries the name
  // "Larks".
  for (uint64_t id : {5, 0}) {
    guild->guildId = id;
    controller->OnMsg(guild);
    EXPECT_EQ(plate.tmp_guildname->text(), id ? "<color=#cccc99>Larks</color>" : "");
  }
}

// --- notices

TEST_F(BattleMessagesTest, RewardsAreAddedToTheCharacter) {
  enter(me);
  auto news = make<RewardNotify>();
  news->reward = make<RewardInfo>();
  news->reward->points->Add(RewardType::Gold, 10);
  // The toast comes in addition to the reward; the gold is credited all the same.
  news->inventoryFull = true;
  controller->OnMsg(news);
  EXPECT_EQ(team->getPoint(RewardType::Gold), 10);
  EXPECT_EQ(toast(), "<<toasts>>#inventory.full_hunt");

  auto ore = make<HarvestResult>();
  ore->success = true;
  ore->job = JobType::Mining;
  ore->exp = 70;
  // The same 10 gold once more, on top of the first, makes 20.
  ore->reward = news->reward;
  controller->OnMsg(ore);
  EXPECT_EQ(team->getPoint(RewardType::Gold), 20);
  EXPECT_EQ(team->team->GetJobExp(JobType::Mining), 70);
}

TEST_F(BattleMessagesTest, KillsBetweenPlayersAreRecorded) {
  auto news = make<PvpStateNotify>();
  // Both sides get a record, though only the killer's name is checked.
  for (auto* who : {&news->killer, &news->victim}) *who = make<AvatarGuildSchema>();
  news->killer->teamName = "Ann";
  controller->OnMsg(news);
  ASSERT_EQ(team->getPvpInfoCount(), 1);
  EXPECT_EQ(team->getPvpInfo(0)->killer->teamName, "Ann");
}

TEST_F(BattleMessagesTest, InvitationsOfBlockedPlayersAreHidden) {
  team->blockUserInfo = make<BlockUserInfo>();
  team->blockUserInfo->Add(bea, "Bea");
  // Gives the session the team again now that its block list has been replaced.
  Session::instance->setTeamInfo(team, nullptr, nullptr, empty, empty);
  auto invitation = make<DungeonRoomInvite::Notify>();
  invitation->dungeonId = "cave";
  // The blocked player comes first. The other way round, the popup of the allowed invitation could
  // still be open when the blocked one is checked.
  for (uint64_t who : {bea, uint64_t(8)}) {
    invitation->invitor = make<AvatarGuildSchema>();
    invitation->invitor->teamId = who;
    controller->OnMsg(invitation);
    advanceTime(0.5f);
    EXPECT_EQ(MainUI::popups.roomInvite->isActive(), who != bea);
  }
}

TEST_F(BattleMessagesTest, MineMayBreakEquipment) {
  team->inventory = make<Inventory>(me);
  auto item = make<ItemSchema>();
  item->Id = 33;
  item->type = int(apple);
  team->inventory->addItem(item);
  auto news = make<ResourceDungeon_BreakItems>();
  // 32 isn't in the inventory. It comes first to show that an unknown item doesn't keep the next
  // one from being damaged.
  news->itemIDs = {32, 33};
  controller->OnMsg(news);
  EXPECT_TRUE(item->GetFlag(ItemFlag::Damaged, true));
}

}  // namespace
}  // namespace Kelvo
