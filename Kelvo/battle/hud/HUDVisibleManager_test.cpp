/*
 * Tests which plates the options show. The first test runs a table of owners and relations through
 * the static rule, without a scene. The second changes the live options and expects the subscribed
 * plates to follow at once. The third needs a real battle: a hero dies and is revived while the
 * plates are hidden.
 */
#include "Kelvo/battle/hud/HUDVisibleManager.h"

#include "Kelvo/battle/hud/CombatantHud.h"
#include "Kelvo/battle/hud/HudTest.h"
#include "Kelvo/core/OptionManager.h"

namespace Kelvo {
namespace {

using Manager = HUDVisibleManager;
using Owner = Manager::Owner;
using State = Manager::HudVisibleState;

TEST(HudVisible, DependsOnTheOptions) {
  struct {
    Owner owner;
    HudTypeSub relation;
    const char *shown, *playersHidden;  // for HideAll, OnlyParty and ShowAll
  } cases[] = {
      {Owner::Fighter, HudTypeSub::Me, "-++", "-++"},       {Owner::Fighter, HudTypeSub::Party, "-++", "---"},
      {Owner::Fighter, HudTypeSub::Other, "--+", "---"},    {Owner::Fighter, HudTypeSub::Default, "--+", "---"},
      {Owner::Fighter, HudTypeSub::Observer, "---", "---"}, {Owner::Monster, HudTypeSub::NormalMob, "+++", "+++"},
      {Owner::MyPet, HudTypeSub::Default, "+++", "+++"},    {Owner::OtherPet, HudTypeSub::Default, "+++", "---"},
      {Owner::Unknown, HudTypeSub::Me, "---", "---"},
  };
  // Gives one sign for each state in the order of the loop, so "--+" means that ShowAll alone
  // shows the plate. The choice is a copy, so changing its state does not reach the caller.
  auto row = [](Owner owner, HudTypeSub relation, Manager::Choice choice) {
    std::string row;
    for (auto state : {State::HideAll, State::OnlyParty, State::ShowAll}) {
      choice.state = state;
      row += Manager::isVisible(owner, relation, choice) ? '+' : '-';
    }
    return row;
  };
  for (auto& [owner, relation, shown, playersHidden] : cases) {
    EXPECT_EQ(row(owner, relation, {}), shown) << toText(owner) << " " << toText(relation);
    EXPECT_EQ(row(owner, relation, {.hidePlayer = true}), playersHidden) << toText(owner) << " " << toText(relation);
  }
  // The switch for monsters overrules the state: the same plate gives "+++" in the table above.
  EXPECT_EQ(row(Owner::Monster, HudTypeSub::NormalMob, {.monsterHudActive = false}), "---");
  EXPECT_EQ(row(Owner::MyPet, HudTypeSub::Default, {.petHudActive = false}), "---");
}

TEST_F(KelvoTest, PlatesFollowTheOptions) {
  module<OptionManager>();
  auto& manager = module<HUDVisibleManager>();
  auto plate = [](CombatantHud::HudType type) {
    auto& hud = create("hud").add<CombatantHud>();
    hud.root = create("root", &hud.node());
    hud.type = type;
    return Live<CombatantHud>(hud);
  };
  auto wolf = plate(CombatantHud::HudType::Monster), other = plate(CombatantHud::HudType::Player);
  auto shown = [&] { return std::pair(wolf->root->active(), other->root->active()); };
  for (auto& hud : {wolf, other, other}) manager.subscribe(hud);
  EXPECT_EQ(shown(), std::pair(true, true));
  auto& options = OptionManager::options();
  // As in the table, HideAll hides the other player but not the monster.
  options.hudvisible.set(0);
  EXPECT_EQ(shown(), std::pair(true, false));
  options.monsterHudVisible.set(0);
  EXPECT_EQ(shown(), std::pair(false, false));
  options.hudvisible.set(2);
  // The stored option runs opposite to Choice::hidePlayer: here 0 hides the players and 1 shows
  // them.
  options.hidePlayer.set(0);
  EXPECT_EQ(shown(), std::pair(false, false));
  manager.unsubscribe(other);  // even though it was subscribed twice
  // This would show the other player again if one of his two subscriptions were left. The wolf
  // stays hidden because monsterHudVisible is still 0.
  options.hidePlayer.set(1);
  EXPECT_EQ(shown(), std::pair(false, false));
}

TEST_F(FighterHudTest, RevivalWhilePlatesAreHiddenRestoresTheName) {
  auto& hero = addPlayer(1, "Ann");
  hero.dead(nullptr, false, false);
  for (int i = 0; i < 6; ++i) frame(1);
  // The name must have faded out completely, or the revival would have nothing to restore.
  EXPECT_EQ(hero.hud()->tmp_name->colour.a, 0);
  OptionManager::options().hudvisible.set(0);
  hero.revive(true);
  OptionManager::options().hudvisible.set(2);
  EXPECT_EQ(hero.hud()->tmp_name->colour.a, 1);
}

}  // namespace
}  // namespace Kelvo
