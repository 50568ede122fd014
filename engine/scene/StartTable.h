#pragma once
#include "engine/Base.h"
#include "TovakCoreLib/log/Logger.h"

namespace engine {

// Registry by name, filled when an engine starts: component classes, screens. Each name stands for one thing: a second
// one is an error, and the first stays.
template <class T>
class StartTable {
 public:
  void add(const Text& name, const T& row) {
    auto*& known = rows_.getOrAdd(name);
    if (!known) known = &row;
    if (known != &row) Logger::error("There are two of the name " + name.str() + ", the later one is left out");
  }
  const T* find(const Text& name) const { return rows_.get(name); }
  const Dict<Text, const T*>& rows() const { return rows_; }
  void clear() { rows_.clear(); }

 private:
  Dict<Text, const T*> rows_ = empty;
};

}  // namespace engine
