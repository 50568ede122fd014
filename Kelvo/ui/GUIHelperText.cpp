/*
 * Turns numbers, levels, rates, experience and localized patterns into text and puts it into
 * labels. The build functions return a string and the matching set functions pass it to setText(),
 * which ignores a null label, so both give the same wording. Patterns go through fillText(), which
 * also repairs Korean particles. The RemoveTag functions work the other way and strip markup from
 * a text, in the end from what was typed into an input.
 */
#include "Kelvo/ui/GUIHelperText.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "Kelvo/ui/text/LevelText.h"
#include "Kelvo/ui/text/WithComma.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"

namespace Kelvo::GUIHelper {

namespace {

std::string fixed(float number, int places) {
  // Builds a format such as F2; the clamp keeps a negative or large number of places from getting
  // into it.
  return FormatValue(number).text("F" + std::to_string(std::clamp(places, 0, 5)));
}

// Converts a ratio to percent, rounded to this many decimals (half to even).
float percentOf(float rate, int places) {
  // A rate of 0.12345 with 1 place becomes 12.345, then 123.45, rounded 123, and so 12.3. Ties go
  // to the even neighbour: 0.125 with 0 places gives 12, and 0.375 gives 38.
  double value = rate * 100, unit = std::pow(10.0, places);
  return float(std::nearbyint(value * unit) / unit);
}

}  // namespace

void setText(Live<PlainLabel> label, const Text& text) {
  if (label) label->setText(text);
}

// Compares the printed forms, which relies on format() writing a whole float without decimals:
// 12.5 differs from 12, while 12.0 prints the same.
bool hasDecimalPoint(float value) { return format("{0}", value) != std::to_string(toInt(value)); }

std::string buildInt(int val, bool withComma) { return withComma ? WithComma::Convert(val) : std::to_string(val); }
void setInt(Live<Label> label, int val, bool withComma) { setText(label, buildInt(val, withComma)); }
// Zero gives an empty text, so the label is blank and doesn't show x0.
std::string buildCount(int val) { return val == 0 ? "" : WithComma::ConvertWithPrefix("x", val); }
void setCount(Live<Label> label, int val) { setText(label, buildCount(val)); }
void setLong(Live<Label> label, int64_t val, bool withComma) {
  setText(label, withComma ? WithComma::Convert(val) : std::to_string(val));
}
void setLevel(Live<Label> label, int lv) { setText(label, levelText(lv)); }
std::string getStrengthenString(int strengthen) { return format("+{0}", strengthen); }
void setStrengthen(Live<Label> label, int strengthen) { setText(label, getStrengthenString(strengthen)); }
// The sprite index is the tier plus 2, so tier 1 asks for sprite 3.
std::string getTierString(int tier) { return format("<sprite={0}>", tier + 2); }
void setTier(Live<Label> label, int tier) { setText(label, getTierString(tier)); }
void setRange(Live<Label> label, int64_t aval, int64_t bval) { setText(label, WithComma::Range(aval, bval, false)); }
void setRate(Live<Label> label, int64_t aval, int64_t bval, bool withSpace) {
  setText(label, WithComma::Rate(aval, bval, withSpace));
}
void setRate(Live<Label> label, int aval, int bval, std::string_view notenough1, std::string_view notenough2) {
  // The bool as fourth argument selects the int64_t overload, so this is no recursion. The two
  // colours are used only if the first value is too small.
  if (aval >= bval) return setRate(label, aval, bval, false);
  setText(label, format("<color=#{0}>{1}</color><color=#{2}>/{3}</color>", notenough1, WithComma::Convert(aval),
                        notenough2, WithComma::Convert(bval)));
}

std::string buildFloat(float number, int places, bool withComma) {
  // With commas the number passes through toInt(), so its decimals are lost and places has no
  // effect.
  return withComma ? buildInt(toInt(number), true) : fixed(number, places);
}
void setFloat(Live<Label> label, float number, int places, bool withComma) {
  setText(label, buildFloat(number, places, withComma));
}
void setFloat(Live<PlainLabel> label, float number, int places) { setText(label, fixed(number, places)); }

std::string buildPercent(float rate, int places, bool limit100Percent) {
  float percent = percentOf(limit100Percent ? std::min(rate, 1.0f) : rate, places);
  // Here places controls the rounding and not the digits printed: 0.1234 with 2 places is rounded
  // to 12.34 but printed as 12.3%, and 0.12 as 12%.
  return fixed(percent, hasDecimalPoint(percent) ? 1 : 0) + "%";
}
void setPercent(Live<Label> label, float rate, int places, bool limit100Percent) {
  setText(label, buildPercent(rate, places, limit100Percent));
}
void setPercent2(Live<Label> label, float rate, int places) {
  float percent = percentOf(std::min(rate, 1.0f), places);
  // Prints all the places, unlike buildPercent(), unless the value is whole: 0.1234 with 2 places
  // gives 12.34%, 0.125 gives 12.50% and 0.5 gives 50%. The rate is always capped at 1.
  setText(label, fixed(percent, hasDecimalPoint(percent) ? places : 0) + "%");
}

static void showExp(Live<Label> label, Live<Slider> gauge, const Text& text, float share) {
  setText(label, text);
  if (gauge) setValue(gauge, share);
}

void SetExp(const Text& type, GradeType grade, int level, int64_t totalExp, Live<Label> label, Live<Slider> gauge) {
  auto levels = Data::table<LevelTable>();
  // Tested first, so the experience lookups below are not made for the highest level. The level is
  // the caller's and isn't compared with totalExp.
  if (level == levels->GetMaxLevel(type)) return showExp(label, gauge, "MAX", 1);
  showExp(label, gauge,
          WithComma::Rate(levels->GetCurExp(type, totalExp, grade), levels->GetReqExp(type, level, grade), true),
          levels->GetExpRate(type, totalExp, grade));
}

void SetExp(const Text& type, GradeType grade, int64_t totalExp, Live<Label> label, Live<Slider> gauge) {
  auto levels = Data::table<LevelTable>();
  int level = levels->GetLevel(type, totalExp, grade);
  int64_t required = levels->GetReqExp(type, level, grade), current = levels->GetCurExp(type, totalExp, grade);
  // With the monster table, the highest level still shows progress until its requirement is met:
  // 300 of 1000 fills the gauge to 0.3, and MAX appears from 1000 on. Other tables show MAX as
  // soon as the level is reached.
  bool continues = type == Data::table<GameParameters>()->monsterExpTableId && current < required;
  if (level == levels->GetMaxLevel(type) && !continues) return showExp(label, gauge, "MAX", 1);
  // A requirement of 0 counts as a full gauge, which also avoids dividing by zero.
  showExp(label, gauge, WithComma::Rate(current, required, true), required > 0 ? float(current) / float(required) : 1);
}

Text fillText(const Text& pattern, const FormatArgs& args) {
  Text text = formatValues(pattern, args);
  // Korean particles depend on the sound at the end of the word before them, so they can be chosen
  // only after the values are filled in. A text without a parenthesis has no alternatives to
  // resolve and skips the step.
  bool hasParticles = LocalStringMgr::CurLang() == LanguageType::Korean && text.view().find('(') != std::string::npos;
  return hasParticles ? LocalStringMgr::fixParticles(text) : text;
}

void setParamToLocalString(Live<Label> label, FormatArgs args) {
  if (!label) return;
  auto own = label->node().get<LabelLocalFormat>();
  // A label with its own string key keeps its pattern and receives only the values. Without one
  // the values themselves become the text, so 3 and 5 show as "3 5".
  if (own && !own->stringkey.isEmpty())
    own->setParams(std::move(args));
  else
    label->setText(join(args, " "));
}
void setFormat(Live<Label> label, FormatArgs args) { setParamToLocalString(label, std::move(args)); }
void setFormat(Live<Label> label, const Text& category, const Text& key, const FormatValue& value) {
  setFormat2(label, LocalStringMgr::getString(category, key), value);
}
void setFormat2(Live<Label> label, const Text& pattern, const FormatValue& value) {
  setText(label, fillText(pattern, {value}));
}

bool RemoveTag(Text& text) {
  auto start = text.view().find('<');
  // If there is no opening bracket, the search starts at npos and finds nothing, so the test below
  // covers both cases.
  auto end = text.view().find('>', start);
  if (start == std::string::npos || end == std::string::npos) return false;
  std::string left = text.str(), tag = left.substr(start, end + 1 - start);
  // Removes every copy of the first tag found, but no other tag: a closing tag differs from its
  // opening tag and needs another call. The search resumes where the last copy was cut out.
  for (auto at = start; at != std::string::npos; at = left.find(tag, at)) left.erase(at, tag.size());
  text = std::move(left);
  return true;
}

bool RemoveTagAndCRLF(Text& text) {
  // Without a tag the text stays as it is, line breaks included. Only one kind of tag is removed
  // per call.
  if (!RemoveTag(text)) return false;
  auto left = text.str();
  std::erase_if(left, [](char c) { return c == '\n' || c == '\r'; });
  text = std::move(left);
  return true;
}

void RemoveTagOfInput(TextInput& input) {
  auto text = input.text();
  // A pair of opening and closing tags takes two rounds. Each successful round shortens the text,
  // so the loop comes to an end.
  bool changed = false;
  while (RemoveTag(text)) changed = true;
  // The input is written only after a real change, so text without tags is not set again.
  if (changed) input.setText(text);
}

}  // namespace Kelvo::GUIHelper
