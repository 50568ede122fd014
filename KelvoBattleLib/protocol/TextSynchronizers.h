#pragma once
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/math/Vector3.h"

// Writers that convert records to texts, with the names of the members. They can't read.
namespace KelvoBattleLib {

// Base of both formats. A member is either converted to text or passed to unsupported().
class TextSynchronizer : public ISynchronizer {
 public:
  bool reading() const final { return false; }

  void value(bool& v) override { store(v ? "True" : "False", !v); }
  void value(int8_t& v) override { number(int(v)); }
  void value(uint8_t& v) override { number(int(v)); }
  void value(uint16_t& v) override { number(int(v)); }
  void value(int32_t& v) override { number(v); }
  void value(uint32_t& v) override { number(v); }
  void value(int64_t& v) override { number(v); }
  void value(uint64_t& v) override { number(v); }
  void value(float& v) override { number(v); }
  void value(double& v) override { number(v); }
  void value(Text& v) override { store(v, v.isEmpty()); }
  void value(DateTime& v) override { composite(v); }
  void value(Vector3& v) override { composite(v); }
  void value(Vec3& v) override { composite(v); }
  void value(GridPos& v) override { composite(v); }
  void value(Tuple2& v) override { composite(v); }
  void value(List<uint8_t>& v) override { list(v); }
  void value(List<int32_t>& v) override { list(v); }
  void value(List<int64_t>& v) override { list(v); }
  void value(List<uint64_t>& v) override { list(v); }
  void value(List<float>& v) override { list(v); }
  void value(List<Text>& v) override { list(v); }
  void value(List<Vector3>& v) override { list(v); }
  void value(Bytes&) override { unsupported(); }
  void value(Segment&) override { unsupported(); }
  void value(List<bool>&) override { unsupported(); }
  void value(List<Vec3>&) override { unsupported(); }
  void value(Set<int32_t>&) override { unsupported(); }
  void enumeration(int32_t& v, NamesOf names) override { store(enumText(names(), v), false); }
  void enumerations(List<int32_t>& v, NamesOf names) override;
  void path(Text& v) override { composite(v); }
  void record(RefBase&, const RecordType&) override { unsupported(); }
  Presence presence(bool) override;
  Presence vectorPresence(bool isPresent) override;
  Presence beginCollection(int&, CollectionKind, int) override;

 protected:
  TextSynchronizer() : ISynchronizer(true) {}
  void beginStruct(std::string_view) override;
  void endStruct() override { --inner_; }
  bool isInner() const { return inner_ > 0; }  // inside a nested record
  bool showsSecrets() const override { return false; }
  virtual void store(Text text, bool isDefault) = 0;
  virtual void storeComposite(std::string text) = 0;  // for members with several values
  virtual void unsupported() = 0;                     // for members that have no text form

 private:
  int inner_ = 0;
  template <class T>
  void number(T v) {
    store(format("{0}", v), v == 0);
  }
  template <class T>
  void composite(const T& v) {
    storeComposite(format("{0}", v));
  }
  template <class T>
  void list(const List<T>& v) {
    storeComposite(join(v, ";"));
  }
};

// Writes to a dictionary. Throws if the record has members that aren't plain values.
class DictionarySynchronizer final : public TextSynchronizer {
 public:
  explicit DictionarySynchronizer(Dict<Text, Text>& dic, bool removeDefaults = false)
      : dic_(dic), removeDefaults_(removeDefaults) {}

 private:
  void store(Text text, bool isDefault) override;
  void storeComposite(std::string) override { unsupported(); }
  [[noreturn]] void unsupported() override;

  Dict<Text, Text>& dic_;
  const bool removeDefaults_;
};

struct XmlElement {
  Text name;
  Dict<Text, Text> attributes = empty;
  friend std::string toText(const XmlElement& element);  // <item id="3" name="Ann"/>
};

// Writes to the attributes of an XML element. Omits members without a text form.
class SynchronizerXml final : public TextSynchronizer {
 public:
  explicit SynchronizerXml(XmlElement& elem) : elem_(elem) {}

 private:
  void store(Text text, bool) override;
  void storeComposite(std::string text) override { store(std::move(text), false); }
  void unsupported() override {}

  XmlElement& elem_;
};

}  // namespace KelvoBattleLib
