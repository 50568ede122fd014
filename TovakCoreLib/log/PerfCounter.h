#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "TovakCoreLib/base/Dict.h"
#include "TovakCoreLib/base/Ref.h"
#include "TovakCoreLib/log/Stopwatch.h"

namespace TovakCoreLib {

struct IPerfStrategy;

// Measures the time spent in a tree of named sections:
//   auto section = pf.enter("skills");  // until the end of the block
// Its strategy decides when to measure, and receives the results at each update(). Without a strategy, the overhead is
// negligible.
class PerfCounter {
 public:
  class Section {
   public:
    Section(std::string_view name, const Section* parent) : name_(name), parent_(parent) {}

    std::string getFullname() const;                        // root/battle/skills
    int64_t getTotal() const { return int64_t(accumed_); }  // in whole milliseconds
    int64_t getSelf() const;                                // without child sections
    int getCount() const { return count_; }
    const auto& getChilds() const { return childs_; }
    void clearResult();
    // Returns a line for each section: name, full name, total, self, count.
    std::string buildResult() const;

   private:
    friend class PerfCounter;
    Section& child(std::string_view name);

    Text name_;
    const Section* parent_;
    Dict<Text, std::unique_ptr<Section>> childs_;
    int count_ = 0;
    double accumed_ = 0;
    Stopwatch watch_;
  };

  // Leaves the section when it is destroyed.
  class SectionEnterDesc {
   public:
    explicit SectionEnterDesc(PerfCounter* pf) : pf_(pf) {}
    SectionEnterDesc(SectionEnterDesc&& other) noexcept : pf_(std::exchange(other.pf_, nullptr)) {}
    ~SectionEnterDesc() { close(); }
    void close() {
      if (auto* pf = std::exchange(pf_, nullptr)) pf->leave();
    }
    // Leaves the section and enters the next one beside it.
    void next(std::string_view name) {
      if (!pf_) return;
      pf_->leave();
      if (!pf_->enterSection(name)) pf_ = nullptr;
    }

   private:
    PerfCounter* pf_;
  };

  PerfCounter() = default;
  PerfCounter(const PerfCounter&) = delete;
  PerfCounter& operator=(const PerfCounter&) = delete;
  // A counter that never measures, for callers that don't need one.
  static PerfCounter& null();

  void setStrategy(Ref<IPerfStrategy> strategy);
  bool isActive() const;
  [[nodiscard]] SectionEnterDesc enter(std::string_view name) {
    return SectionEnterDesc(strategy_ && enterSection(name) ? this : nullptr);
  }
  void update();
  std::string buildResult() const { return root_.buildResult(); }

 private:
  bool enterSection(std::string_view name);  // false if nothing is being measured
  void leave();

  Section root_{"root", nullptr};
  std::vector<Section*> stack_;
  Ref<IPerfStrategy> strategy_;
};

struct IPerfStrategy : Object {
  virtual bool isActive() const = 0;
  virtual void onUpdate(PerfCounter::Section& root) = 0;
};

// Reports each update in which a top-level section took too long.
class PerfStrategyPeakDetect : public IPerfStrategy {
 public:
  using OnPeakDetected = std::function<void(const PerfCounter::Section& root)>;
  PerfStrategyPeakDetect(float peakSec, OnPeakDetected onPeakDetected);
  bool isActive() const override { return true; }
  void onUpdate(PerfCounter::Section& root) override;

 private:
  int64_t peakLimitInMs_;
  OnPeakDetected onPeakDetected_;
};

// Measures for a limited time.
class PerfStrategyTime : public IPerfStrategy {
 public:
  explicit PerfStrategyTime(float seconds) : seconds_(seconds) {}
  bool isActive() const override { return watch_.milliseconds() < double(seconds_) * 1000; }
  void onUpdate(PerfCounter::Section&) override {}

 private:
  float seconds_;
  Stopwatch watch_;
};

}  // namespace TovakCoreLib
