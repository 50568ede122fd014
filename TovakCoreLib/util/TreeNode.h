#pragma once
#include <memory>

#include "TovakCoreLib/base/List.h"

namespace TovakCoreLib {

// A value with an ordered list of children, which the node owns. A node never moves in memory.
template <class T>
class TreeNode {
 public:
  // Doesn't add the node to the parent's children; use addChild() for that.
  explicit TreeNode(T data, TreeNode* parent = nullptr)
      : data_(std::move(data)), parent_(parent), level_(parent ? parent->level_ + 1 : 0) {}
  TreeNode(const TreeNode&) = delete;
  TreeNode& operator=(const TreeNode&) = delete;

  T& data() { return data_; }
  const T& data() const { return data_; }
  TreeNode* parent() const { return parent_; }
  int level() const { return level_; }  // 0 for the root
  bool isRoot() const { return !parent_; }
  bool isLeaf() const { return childs_.isEmpty(); }
  int count() const { return childs_.size(); }
  TreeNode& operator[](int i) const { return *childs_[i]; }

  TreeNode& addChild(T value) { return *childs_.add(std::make_unique<TreeNode>(std::move(value), this)); }
  // Returns false if the node isn't a child of this one.
  bool removeChild(const TreeNode& node) {
    return childs_.removeIf([&](auto& child) { return child.get() == &node; }) > 0;
  }
  void clear() { childs_.clear(); }
  // Returns the first child with this value, or null.
  TreeNode* findInChildren(const T& data) const {
    auto* found = childs_.find([&](auto& child) { return child->data_ == data; });
    return found ? found->get() : nullptr;
  }

  // Calls the handler with each node, parents before children. If it returns false, the node's children are skipped.
  template <class Handler>
  void traverse(Handler&& handler) {
    if (!handler(*this)) return;
    for (int i = 0; i < count(); ++i) childs_[i]->traverse(handler);
  }
  // Returns the first node that passes the test, or null. Parents are tested before their children.
  template <class Test>
  TreeNode* find(Test&& test) {
    if (test(*this)) return this;
    for (auto& child : childs_)
      if (auto* found = child->find(test)) return found;
    return nullptr;
  }

 private:
  T data_;
  TreeNode* parent_;
  int level_;
  List<std::unique_ptr<TreeNode>> childs_;
};

}  // namespace TovakCoreLib
