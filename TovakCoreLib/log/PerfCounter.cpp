/*
 * Builds a tree of timed sections and keeps a stack of those that are open. Entering a section
 * finds or creates it below the top of the stack and restarts its watch; leaving it pops it and
 * adds the elapsed time. update() hands the tree to the strategy, which may report and clear it.
 * Nothing is recorded while the strategy is absent or inactive.
 */
#include "TovakCoreLib/log/PerfCounter.h"

#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"

namespace TovakCoreLib {

std::string PerfCounter::Section::getFullname() const {
  return parent_ ? parent_->getFullname() + "/" + name_.str() : name_.str();
}

// Can be negative: the root is never entered, so its own total stays 0 while its children's totals
// are subtracted.
int64_t PerfCounter::Section::getSelf() const {
  int64_t self = getTotal();
  for (auto [name, child] : childs_) self -= child->getTotal();
  return self;
}

// Only resets the numbers. The sections remain, so pointers to them stay valid.
void PerfCounter::Section::clearResult() {
  count_ = 0;
  accumed_ = 0;
  for (auto [name, child] : childs_) child->clearResult();
}

std::string PerfCounter::Section::buildResult() const {
  auto text = format("{0},{1},{2},{3},{4}\n", name_, getFullname(), getTotal(), getSelf(), count_);
  for (auto [name, child] : childs_) text += child->buildResult();
  return text;
}

PerfCounter::Section& PerfCounter::Section::child(std::string_view name) {
  if (auto* known = childs_.find(name)) return **known;
  // Each section is allocated separately, so its address, which the stack and its children hold,
  // doesn't change when the map grows.
  return *childs_.add(name, std::make_unique<Section>(name, this));
}

PerfCounter& PerfCounter::null() {
  static PerfCounter counter;
  return counter;
}

void PerfCounter::setStrategy(Ref<IPerfStrategy> strategy) {
  strategy_ = std::move(strategy);
  stack_.clear();
  root_.clearResult();
}

bool PerfCounter::isActive() const { return strategy_ && strategy_->isActive(); }

bool PerfCounter::enterSection(std::string_view name) {
  if (!isActive()) return false;
  auto& section = (stack_.empty() ? root_ : *stack_.back()).child(name);
  stack_.push_back(&section);
  // Counted on entry, so a section that update() drops has a count but no time.
  ++section.count_;
  section.watch_.restart();
  return true;
}

void PerfCounter::leave() {
  if (!isActive()) return;
  if (stack_.empty()) return Logger::log("Stack is empty");
  auto& section = *stack_.back();
  stack_.pop_back();
  // Fractions are kept between visits: twice 2.5 ms adds up to 5, not 4.
  section.accumed_ += section.watch_.milliseconds();
}

void PerfCounter::update() {
  if (!isActive()) return;
  if (!stack_.empty()) {
    Logger::warning(format("[PerfCounter] stack is not empty {0}", stack_.size()));
    stack_.clear();
  }
  strategy_->onUpdate(root_);
}

PerfStrategyPeakDetect::PerfStrategyPeakDetect(float peakSec, OnPeakDetected onPeakDetected)
    : peakLimitInMs_(toLong(peakSec * 1000)), onPeakDetected_(std::move(onPeakDetected)) {}

void PerfStrategyPeakDetect::onUpdate(PerfCounter::Section& root) {
  bool peak = false;
  // Compares whole milliseconds, so with a limit of 500 a section of 499.9 ms counts as 499 and
  // isn't a peak.
  for (auto [name, child] : root.getChilds()) peak |= child->getTotal() >= peakLimitInMs_;
  if (peak && onPeakDetected_) onPeakDetected_(root);
  root.clearResult();
}

}  // namespace TovakCoreLib
