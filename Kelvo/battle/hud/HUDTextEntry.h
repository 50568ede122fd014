#pragma once
#include "engine/assets/Asset.h"
#include "engine/assets/Sprite.h"
#include "engine/ResetAtStart.h"
#include "engine/view/Box.h"
#include "engine/view/Colour.h"
#include "Kelvo/battle/hud/UIFollowTarget.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"

namespace Kelvo {

using ColouredLines = List<std::pair<Text, Colour>>;

// A number or text that rises above a unit, moved by a HUDText.
class HUDTextEntry : public UIFollowTargetHandlerBase {
 public:
  // Sprites shared by all entries, set by the first DamageCounter. There are either ten digits or none.
  static inline Dict<AttributeType, Asset<Sprite>>& attrSprites = resetAtStart();
  static inline List<Asset<Sprite>>&digitSprites = resetAtStart(), &digitSpritesCritical = resetAtStart();

  double time = 0;  // game time at which it was taken from the pool
  float stay = 0;   // seconds before it moves
  double movementStart() const { return time + stay; }
  float yOffset = 0, xOffset = 0;
  float yOffsetStart = 0, xOffsetStart = 0;
  float scaleOffset = 1;
  float yOffsetRate = 1, xOffsetRate = 1;

  List<Live<Label>> texts = empty;
  Live<Image> attr;
  List<Live<Image>> numbers = empty;  // the last one is the units digit
  Live<Node> numRoot;
  Live<Node> root;  // the node that is moved and scaled
  FIELDS(texts, attr, numbers, numRoot, root)
  void plain(Node& node);

  void setText(const Text& text, const Colour& color);
  void setTexts(const ColouredLines& lines);  // the first line is the lowest
  void setText(AttributeType attrType, int val, const Colour& color, bool isCritical);
  void setAlpha(float alpha);
  const Colour& color() const { return _color; }
  void setColor(const Colour& color);
  void updateLocalPosition(float offsetY);
  Box area() const;  // the area of its icon and its texts or digits at their final size, relative to the parent

 private:
  void markElement(AttributeType element);  // shows its icon beside the text
  void setDigit(int pos, int digit, bool critical, Vector3& position);
  void hidePictures();
  Colour _color;
};

}  // namespace Kelvo
