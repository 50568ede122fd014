#pragma once
#include "engine/assets/Asset.h"
#include "engine/assets/Sprite.h"
#include "engine/view/Colour.h"
#include "Kelvo/battle/hud/UIFollowTarget.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"

namespace Kelvo {

using ColouredLines = List<std::pair<Text, Colour>>;

// A number or a few words that rise over a fighter. Its emitter moves it.
class HUDTextEntry : public UIFollowTargetHandlerBase {
 public:
  // The pictures of all of them, which the first damage counter brings. Of the digits there are ten or none.
  static inline Dict<AttributeType, Asset<Sprite>> attrSprites;
  static inline List<Asset<Sprite>> digitSprites, digitSpritesCritical;
  static void StaticInit();

  double time = 0;  // when it was taken from the pool
  float stay = 0;   // seconds before it moves
  double movementStart() const { return time + stay; }
  float yOffset = 0, xOffset = 0;
  float yOffsetStart = 0, xOffsetStart = 0;
  float scaleOffset = 1;
  float yOffsetRate = 1, xOffsetRate = 1;

  List<Live<Label>> texts = empty;
  Live<Image> attr;
  List<Live<Image>> numbers = empty;  // the last one for the units
  Live<Node> numRoot;
  Live<Node> root;  // moves and grows
  FIELDS(texts, attr, numbers, numRoot, root)
  static void plain(Node& node);

  void setText(const Text& text, const Colour& color);
  void setTexts(const ColouredLines& lines);  // the first one lowest
  void setText(AttributeType attrType, int val, const Colour& color, bool isCritical);
  void setAlpha(float alpha);
  const Colour& color() const { return _color; }
  void setColor(const Colour& color);
  void updateLocalPosition(float offsetY);

 private:
  void setDigit(int pos, int digit, bool critical, Vector3& position);
  void hidePictures();
  Colour _color;
};

}  // namespace Kelvo
