#pragma once
#include "engine/Base.h"
#include "TovakCoreLib/log/Logger.h"

namespace engine {

// Registry of component classes or screens by name, filled when an engine starts. A duplicate name is logged as an
// error, and the first entry remains.
template <class T>
class ClassRegistry {
 public:
  void add(const Text& name, const T& row) {
    auto*& known = rows_.getOrAdd(name);
    if (!known) known = &row;
    if (known != &row) Logger::error("Duplicate name " + name.str() + ": the later entry is ignored");
  }
  const T* find(const Text& name) const { return rows_.get(name); }
  const Dict<Text, const T*>& rows() const { return rows_; }
  void clear() { rows_.clear(); }

 private:
  Dict<Text, const T*> rows_ = empty;
};

}  // namespace engine
