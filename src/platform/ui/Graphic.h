#pragma once
// What is seen in the rectangles on the glass.

#include "platform/drawing/Sprite.h"
#include "platform/drawing/Text.h"
#include "platform/ui/Canvas.h"

namespace platform {

// Something to be seen in the rectangle of its object.
class Graphic : public Component {
  COMPONENT(Graphic, Component);

 public:
  Color color = Color::White;

  // Fades a second colour in, which multiplies the first; in real time, also while the game stands still.
  void CrossFadeColor(const Color& target, float seconds);
  Color ShownColor() const;

  virtual void Draw(Painter& painter, const Rect& rect, const Color& tint) = 0;

 protected:
  void DrawPart(Painter& painter, const Rect& rect, const Rect& uv, const Color& tint, const Texture* texture);

 private:
  Color m_FadeFrom = Color::White, m_FadeTo = Color::White;
  float m_FadeStart = 0, m_FadeSeconds = 0;
};

class Image : public Graphic, public SpriteHolder {   // no sprite: a plain rectangle
  COMPONENT(Image, Graphic);

 public:
  float border = 0;                           // so much at each side keeps its shape while the middle stretches; units
  bool keepsShape = false;                    // as large as it fits, without being stretched

  void Draw(Painter& painter, const Rect& rect, const Color& tint) override;
};

class Text : public Graphic, public TextBlock {
  COMPONENT(Text, Graphic);

 public:
  Vector2 TextSize() const;                   // of what is shown, units
  void Draw(Painter& painter, const Rect& rect, const Color& tint) override;
};

}  // namespace platform
