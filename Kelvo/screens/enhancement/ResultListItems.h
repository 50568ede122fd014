#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class ItemIconWidget;

// Keeps the items of a request in the window's list for a while, so that the player sees the result.
class SentItems {
 public:
  static constexpr float shownSeconds = 3;

  void set(const List<Ref<ItemSchema>>& items);
  void clear() { set(empty); }
  int64_t until() const { return until_; }  // end of that time in ticks
  List<Ref<ItemSchema>> items() const;      // empty after that time
  // Returns these items in their old places, followed by the other selected ones.
  List<Ref<ItemSchema>> followedBy(const List<Ref<ItemSchema>>& selected) const;

 private:
  List<Ref<ItemSchema>> items_ = empty;
  int64_t until_ = 0;
};

// An item that is identified again.
class ItemMultiReidentifyListItem : public Component {
 public:
  Live<ItemIconWidget> icon;
  Live<Node> successEff;
  FIELDS(icon, successEff)
  void plain(Node& node);

  void Set(const Ref<ItemSchema>& item);
  void PlayEffect();
  void onDisable() override;
};

// An item that may gain a slot.
class ItemSlotAddResultListItem : public Component {
 public:
  ENUM(Result, None, Try, Success);
  Live<ItemIconWidget> icon;
  Live<Node> tryEff, successEff;
  FIELDS(icon, tryEff, successEff)
  void plain(Node& node);

  void Set(const Ref<ItemSchema>& item);
  void PlayEffect(Result result);
  void onDisable() override { PlayEffect(Result::None); }
};

}  // namespace Kelvo
