/*
 * Checks which marks localNumber() writes for pairs of selected language and phone locale, and
 * that the helpers for prices and rates use it. The locale comes from a replaced device, the
 * language from LocalData.
 */
#include "Kelvo/ui/text/LocalNumber.h"

#include "engine/platform/TestDevice.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/text/WithComma.h"

namespace Kelvo {
namespace {

// Stands in for a phone whose locale is `place`.
struct PhoneFrom : TestDevice {
  explicit PhoneFrom(Text place) : place(std::move(place)) {}
  Text locale() const override { return place; }
  const Text place;
};

struct LocalNumbers : KelvoTest {
  TestPlatform platform;
};

TEST_F(LocalNumbers, HaveTheMarksOfTheSelectedLanguage) {
  using enum LanguageType;
  constexpr const char *english = "1,234,567.8", *swapped = "1.234.567,8";
  // The language decides first: English keeps its marks on a Brazilian phone, and Portuguese swaps
  // them on an American one. The locale matters for Spanish alone, where Mexico differs from Spain
  // and Argentina.
  const struct {
    LanguageType language;
    const char *locale, *number;
  } cases[] = {
      {English, "pt-BR", english}, {Korean, "ko-KR", english},  {Chinese, "zh-CN", english},
      {Thai, "th-TH", english},    {Spanish, "es-ES", swapped}, {Spanish, "es-AR", swapped},
      {Spanish, "es-MX", english}, {Spanish, "en-US", swapped}, {Portuguese, "en-US", swapped},
  };
  for (auto& [language, locale, number] : cases) {
    setDevice(make<PhoneFrom>(locale));
    LocalData::setCurNation(language);
    EXPECT_EQ(localNumber(1234567.8, "N1"), number) << toText(language) << " on a phone with " << locale;
  }
}

TEST_F(LocalNumbers, AreUsedForPricesAndRates) {
  LocalData::setCurNation(LanguageType::Portuguese);
  EXPECT_EQ(WithComma::Rate(-1500, 0, true), "-1.500 / 0");
  EXPECT_EQ(GUIHelper::buildPercent(0.125f, 1), "12,5%");
  EXPECT_EQ(GUIHelper::buildFloat(1234.5f, 2, false), "1234,50");
  // Portuguese is still selected here, yet plain format() keeps the English marks.
  EXPECT_EQ(format("{0:N1}", 1234.5), "1,234.5") << "logs and messages must not depend on the language";
}

}  // namespace
}  // namespace Kelvo
