/*
 * Measures on mouse clicks how long copying templates and creating characters takes. The work runs
 * synchronously within onFrame(), so the game stands still until the measurements are logged.
 */
#include "Kelvo/devtools/workbenches/ModelLoadTest.h"

#include "Kelvo/devtools/workbenches/DesktopInput.h"
#include "Kelvo/world/models/Character.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/Stopwatch.h"

namespace Kelvo {

RECORDS(ModelLoadTest)

template <class F>
static void measure(std::string_view name, F work) {
  Stopwatch watch;
  work();
  // Converts to units of 100 ns: 1.5 ms is logged as 15000.
  Logger::log(format("{0} {1}", name, int64_t(watch.milliseconds() * ticksPerMillisecond)));
}

void ModelLoadTest::onFrame() {
  auto input = DesktopInput::now();
  if (input.left.wentDown) makeOne();
  if (input.right.wentDown) makeHundred();
}

void ModelLoadTest::makeOne() {
  for (auto& original : res)
    if (original) measure(original->name, [&] { copy(*original); });
  for (auto race : races) Data::GetChrData(race);  // loads the data first, so that it isn't measured
  for (auto race : races) measure(toText(race), [&] { Character::create(UINT64_MAX, race, {}, {.myChr = true}); });
}

void ModelLoadTest::makeHundred() {
  // Empty entries of the list are skipped. The time logged is the total for the hundred copies,
  // not the average.
  for (auto& original : res)
    if (original)
      measure(original->name, [&] {
        for (int i = 0; i < 100; ++i) copy(*original);
      });
}

}  // namespace Kelvo
