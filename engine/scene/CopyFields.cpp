/*
 * Copies the listed fields from original components to their copies, using one tape per pair. The
 * first sync() call visits the original and appends each value to the tape; after rewind(), the
 * second visits the copy and takes the values back in the same order. References to other copied
 * objects are redirected through Copies on the way.
 */
#include "engine/scene/CopyFields.h"

#include <any>

#include "engine/assets/Asset.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/util/Json.h"

namespace engine {

namespace {

// Records the fields of one component, then writes them to another in the same order.
class FieldTape : public JsonValues<FieldTape> {
 public:
  explicit FieldTape(const Copies& copies) : copies_(copies) {}
  void rewind() { reading_ = true; }

  bool reading() const override { return reading_; }
  using JsonValues::value;
  void value(Segment& v) override { member(v); }
  void enumeration(int32_t& v, NamesOf) override { member(v); }
  void enumerations(List<int32_t>& v, NamesOf) override { member(v); }

  void record(RefBase& record, const RecordType& type) override {
    // The flag goes on the tape first, since it decides on playback whether a new record is made
    // before its fields are read, so the copy gets its own record.
    bool here = bool(record);
    member(here);
    if (reading_) record.set(here ? type.make().object() : nullptr);
    if (here) static_cast<Record*>(record.object())->sync(*this);
  }
  Presence presence(bool here) override {
    member(here);
    return here ? Presence::Present : Presence::Absent;
  }
  Presence beginCollection(int& count, CollectionKind, int) override {
    member(count);
    return count < 0 ? Presence::Absent : Presence::Present;
  }
  void customValue(std::string_view type, void* member) override {
    if (type == "Live") {
      auto& field = *static_cast<LiveField*>(member);
      auto* target = field.get();
      // On playback this replaces target with the original's target, which find() then maps to its
      // copy. Null and targets outside the copied tree come back unchanged.
      this->member(target);
      if (reading_) field.set(copies_.find(target));
    } else if (type == "Asset") {
      auto& field = *static_cast<AssetField*>(member);
      Ref<Object> asset = field.object();
      Text path = field.path();
      this->member(asset);
      this->member(path);
      if (reading_) field.set(asset.get(), path);
    } else {
      ISynchronizer::customValue(type, member);
    }
  }

 private:
  friend class JsonValues<FieldTape>;
  template <class T>
  void member(T& v) {
    // The any_cast needs exactly the type that was recorded, so both passes must visit the same
    // fields in the same order.
    if (reading_)
      v = std::any_cast<T&&>(std::move(values_.at(next_++)));
    else
      values_.emplace_back(v);
  }

  const Copies& copies_;
  std::vector<std::any> values_;
  size_t next_ = 0;
  bool reading_ = false;
};

}  // namespace

void copyFields(const Copies& copies) {
  for (auto [original, copy] : copies.components()) {
    FieldTape tape(copies);
    original->type().sync(*original, tape);
    tape.rewind();
    copy->type().sync(*copy, tape);
  }
}

}  // namespace engine
