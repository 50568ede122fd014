/*
 * Drives the game through its fields in table order, between random fields, or through a range of
 * letters in the public chat. The visits and the warps both start with GoToBattle() and then wait
 * for the arrival, because the next step needs the world of the new field. The visiting scenario
 * collects quest ids from the NPCs present and plays them one after another.
 */
#include "Kelvo/devtools/scenarios/WanderingScenarios.h"

#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/quests/QuestTimelineController.h"
#include "Kelvo/world/field/FieldSettingNpc.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/random/RandomPicks.h"

namespace Kelvo {

// --- visiting fields

Routine TestScenario_Field::DoTest(Ref<Context>, Ref<Config> config) {
  auto fields = Data::table<FieldTable>()->fields;
  for (int i = 0; i < fields.size(); ++i) {
    Text id = fields[i]->id;
    FieldBattleSceneParam::GoToBattle(id, false, {}, {});
    co_await WaitForBattleStage(60, [id](auto& field) { return field.id == id; });
    auto quests = questsHere();
    // The quests of a field share a new context, so their counts don't mix with those of other
    // fields or reach the context passed in.
    auto context = make<Context>();
    for (int j = 0; j < quests.size(); ++j) co_await DoPlayQuest(quests[j], context, config);
    co_await seconds(3);
  }
}

List<int> TestScenario_Field::questsHere() {
  List<int> quests = empty;
  for (auto [id, npc] : WorldProxy::instance->npcs()) {
    int quest = npc && HasTimeline(*npc) ? parseQuestId(npc->setting()->node().name) : 0;
    if (quest != 0 && !quests.contains(quest)) quests.add(quest);
  }
  return quests;
}

bool TestScenario_Field::HasTimeline(const LobbyNpc& npc) {
  return npc.setting() && npc.setting()->node().get<QuestTimelineController>();
}

int TestScenario_Field::parseQuestId(const Text& setting) {
  constexpr std::string_view mark = "_q_f";
  auto name = setting.str();
  auto at = name.find(mark);
  if (at == name.npos) return 0;
  try {
    // In "scout_q_f1_3" the mark is at 5, first is 9 and gap is 10, so the parts "1" and "3" give
    // 1 * 100 + 3 = 103. A further underscore ends the second number; without one, substr() stops
    // at the end of the name.
    auto first = at + mark.size(), gap = name.find('_', first);
    if (gap == name.npos) throw Error("the name needs two numbers");
    return parse<int>(name.substr(first, gap - first)) * 100 +
           parse<int>(name.substr(gap + 1, name.find('_', gap + 1) - gap - 1));
  } catch (const Error& wrong) {
    Log(format("parseQuestId failed {0} {1}", node().name, wrong.what()), LogType::Error);
    return 0;
  }
}

Routine TestScenario_MoveField::DoTest(Ref<Context>, Ref<Config>) {
  for (;;) {
    while (!isInField()) co_await seconds(1);
    auto field = Pick(Data::table<FieldTable>()->fields, MersenneTwister::instance());
    auto gate = field ? field->npcs.getIf([](auto& npc) { return npc->npcType == NpcType::WarpPointOut; }) : nullptr;
    if (!gate) {
      // Without this pause, a run of fields with no way out would keep the loop from yielding.
      co_await nextFrame();
      continue;
    }
    int cost = Data::table<FieldTable>()->getWarpCost(*WorldProxy::getFieldData(), *field);
    if (teamInfo()->team->warppoint < cost) co_await CheatPoint(RewardType::WarpPoint, 30);
    // Shared with the callback, which may still be called after this routine has been stopped and
    // its locals are gone.
    auto arrived = std::make_shared<bool>(false);
    FieldBattleSceneParam::GoToBattle(field->id, true, gate->id, [arrived] { *arrived = true; });
    co_await until([arrived] { return *arrived; });
    co_await seconds(5);
  }
}

// --- chat

Routine TestScenario_Chat::DoTest(Ref<Context>, Ref<Config>) {
  constexpr char16_t first = 0xAC00, end = 0xD7A3;
  constexpr size_t maxLength = 20;
  std::u16string msg;
  for (char16_t letter = first; letter < end; ++letter) {
    msg += letter;
    // std::exchange() hands over the letters and leaves msg empty for the next batch.
    if (msg.size() > maxLength) co_await Say(std::exchange(msg, {}));
  }
  if (!msg.empty()) co_await Say(msg);
}

Routine TestScenario_Chat::Say(std::u16string msg) {
  auto request = make<ChatPublic>();
  request->msg = toUtf8(msg);
  // The reply is awaited although its content doesn't matter, so the messages go out one at a
  // time.
  co_await Ask(request, [](auto&) {});
  co_await seconds(0.1f);
}

}  // namespace Kelvo
