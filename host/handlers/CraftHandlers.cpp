/*
 * Crafts items from recipes, for players by chance and at a price, and for managers without
 * either. A player's request is checked for recipe, job level, materials, price and space before
 * the successful tries are drawn. Both handlers then use give(), which makes the products, checks
 * that they fit and hands them to the team. Only after that does craftItem take the price and the
 * materials, add job experience and count the goals, so a refusal costs nothing.
 */
#include "host/Characters.h"
#include "host/Goals.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/battle/units/AbilityCalcParameter.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/ItemTierTables.h"
#include "TovakCoreLib/random/MersenneTwister.h"

// Crafting by recipes.
namespace host {

// Guards both handlers. A count below 1 is refused here, so a negative count can't turn a price
// into a gain.
static const CraftData& recipeFor(ItemType type, int count) {
  auto recipe = Data::row<CraftTable>(type);
  if (!recipe || recipe->disabled || !Data::GetItemData(type) || count < 1) throw Refusal("UnknownError");
  return *recipe;
}

// Crafted equipment has a random grade, tier and number of option slots. High job levels raise the last two.
static Ref<RewardInfo> productsOf(const Host& host, const CraftData& recipe, int count, int jobLevel) {
  auto products = make<RewardInfo>();
  auto& item = *Data::GetItemData(recipe.id);
  if (item.isStackable()) {
    // When every try has failed, count is 0 and the products stay empty.
    if (count > 0) products->Merge(Reward::createRewardItem(recipe.id, count));
    return products;
  }
  auto& random = MersenneTwister::instance();
  // Job level and luck multiply: a multiple of 1.5 and a luck of 0.2 give 1.5 * (1 + 0.2) = 1.8,
  // while a luck of 0 changes nothing.
  float moreSlots =
      Data::table<CraftGradeProbJobTable>()->GetProbMultiple(jobLevel) * (1 + host.luck(HotTimeType::CraftSocket));
  float moreTiers =
      Data::table<ItemCraftProbMultiTable>()->GetMultiRate(jobLevel) * (1 + host.luck(HotTimeType::CraftTier));
  for (int i = 0; i < count; ++i) {
    auto slots =
        Data::table<CraftGradeProbTable>()->GetRandomOptionSlotNum(random, recipe.optionSlotNumProbType, moreSlots);
    auto tier = Data::table<ItemTierTable>()->Craft(jobLevel, random, moreTiers);
    auto graded = drawGrade(item, true, host.luck(HotTimeType::CraftGrade));
    products->Merge(Reward::createRewardItem(graded, 1, {.tier = tier, .slotNum = slots}));
  }
  return products;
}

static Ref<CraftItem::Result> give(ClientSession& session, const CraftData& recipe, int made) {
  auto& team = *session.team;
  auto reply = make<CraftItem::Result>();
  auto products = productsOf(session.host, recipe, made, team.team->GetJobLevel(recipe.job));
  // Throws before the team is changed, so callers can put off their own payments until give() has
  // returned.
  if (team.checkApplyReward(products, false) != ApplyRewardResult::Success) throw Refusal("insufficient_inventory");
  reply->reward = clone(products);  // a copy, since the bag may change its records
  takeReward(team, products);
  reply->removed = empty;
  reply->job = recipe.job;
  reply->exp = team.team->GetJobExp(recipe.job);
  return reply;
}

static Ref<CraftItem::Result> craftItem(ClientSession& session, const CraftItem& request) {
  auto& team = *session.team;
  int tries = request.count;
  auto& recipe = recipeFor(request.itemType, tries);
  bool hasLevel = recipe.job == JobType::Event || team.team->GetJobLevel(recipe.job) >= recipe.reqJobLevel;
  if (!recipe.IsAvailable(&team) || !hasLevel || recipe.materials.isEmpty()) throw Refusal("UnknownError");
  // Multiplied in 64 bits, since the count comes from the client: INT_MAX tries at 3 pieces each
  // would overflow an int and could seem affordable.
  for (auto& material : recipe.materials)
    if (team.inventory->countMaterial(material->type) < int64_t(material->count) * tries)
      throw Refusal("InsufficientMaterial");
  int64_t price = int64_t(recipe.price) * tries;
  if (!team.hasPoint(recipe.priceType, price)) throw Refusal("InsufficientGold");
  // Checked before the chance decides, or a full bag would only refuse the successful attempts.
  auto product = Data::GetItemData(recipe.id);
  // Stackable products are checked as one place however many there are, while 16 tries at
  // equipment need 16 places, as if all of them succeeded.
  if (!team.hasEmptyInventory(*product, product->isStackable() ? 1 : tries)) throw Refusal("insufficient_inventory");

  int made = 0;
  float chance = AbilityCalcParameter::calcCraftProbability(recipe.prob);
  // Each comparison adds 0 or 1. With a chance of 0.5, draws of 0.2, 0.7 and 0.4 make 2 products.
  for (int i = 0; i < tries; ++i) made += MersenneTwister::instance().NextFloat() < chance;
  auto reply = give(session, recipe, made);
  team.reducePoint(recipe.priceType, price, reply->points);
  // Failed tries use up materials too: 16 tries at 3 pieces each remove 48, whatever was made.
  for (auto& material : recipe.materials) {
    reply->removed.add(make<MaterialSchema>(team.Id(), material->type, material->count * tries));
    team.inventory->payMaterial(material->type, material->count * tries);
  }
  // Only successful tries give experience. The result replaces the value that give() read before
  // it was added.
  reply->exp = team.team->AddJobExp(recipe.job, recipe.exp * made);
  if (made > 0) {
    Goals::count(team, AchievementTaskType::CraftAny, made);
    // A stack has the grade of its table row and is counted at once with its number. Equipment is
    // counted piece by piece, since each piece has drawn its own grade.
    if (product->isStackable()) Goals::countKind(team, AchievementTaskType::CraftGrade, toText(product->grade), made);
    for (auto& item : reply->reward->items)
      Goals::countKind(team, AchievementTaskType::CraftGrade, toText(item->data()->grade));
  }
  Goals::setProgress(team, AchievementTaskType::MaxJobLevel, team.team->GetJobLevel(recipe.job));
  return reply;
}

static Ref<CraftItem::Result> cheatCraft(ClientSession& session, const CheatCraft& request) {
  // Every try counts as a success, and job level, materials and price aren't checked.
  return give(session, recipeFor(request.itemType, request.count), request.count);
}

Handlers craftHandlers() { return handlers<craftItem, forManagers<cheatCraft>>(); }

}  // namespace host
