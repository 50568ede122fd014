#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

struct SkillData;

// The data of a skill: a row of the skill table, or a pet's own copy. Only keeps copies in memory, since rows stay
// there anyway. Counting references to rows would slow down battles on several threads, which share them.
class SkillRow {
 public:
  SkillRow() = default;
  SkillRow(Ptr<const SkillData> row) : data_(row) {}
  SkillRow(Ref<const SkillData> copy);

  const SkillData* get() const { return data_.get(); }
  const SkillData* operator->() const { return &*data_; }
  const SkillData& operator*() const { return *data_; }
  explicit operator bool() const { return bool(data_); }

 private:
  Ptr<const SkillData> data_;
  Ref<const SkillData> copy_;  // null for a row of the table
};

}  // namespace KelvoBattleLib
