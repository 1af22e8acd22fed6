#pragma once
// Words in any script. A text is laid out when it is first seen and again only when something about it has changed.

#include <memory>
#include <string>
#include <vector>

#include "platform/drawing/Renderer.h"

namespace platform {

ENUM_TABLE(TextAlignment, Left, Center, Right);
ENUM_TABLE(TextPlace, Top, Middle, Bottom);

// What a label on the glass and a text in the world have in common.
class TextBlock {
 public:
  std::string text;                  // <color=#f2b705>a part</color> may have its own colour
  std::string term;                  // shown while there is no text: what the player's language has for it
  std::string font = "LXGWWenKai-Regular.ttf";   // a file of the data folder "fonts" or of the system
  float fontSize = 40;               // in the units of whoever shows it
  float lineSpacing = 1;
  TextAlignment alignment = TextAlignment::Center;
  TextPlace place = TextPlace::Middle;
  bool wraps = true;

 protected:
  // Lines no longer than `width` (0: as long as they are), sharp at so many pixels to a unit.
  void LayOut(float width, float pixelsPerUnit) const;
  Vector2 LaidOutSize() const { return m_Size; }

  // Calls draw(Triangles) for each piece, so that the text lies in `area`.
  template <class F>
  void ForEachPiece(const Rect& area, const Color& tint, F&& draw) const {
    for (const Piece& piece : m_Pieces) {
      const auto corners = CornersOf<Vector3>(PlaceOf(piece, area));
      const auto uvs = CornersOf<Vector2>(piece.uv);
      draw(Triangles{.vertices = corners, .uvs = uvs, .indices = QuadIndices,
                     .tint = piece.hasColor ? piece.color.WithAlpha(piece.color.a * tint.a) : tint,
                     .texture = m_Texture.get()});
    }
  }

 private:
  // Letters of one line and one colour.
  struct Piece {
    Vector2 position, size;          // units, from the top left of the text
    float lineWidth;
    Rect uv;
    bool hasColor;
    Color color;
  };
  Rect PlaceOf(const Piece& piece, const Rect& area) const;

  struct Key {                       // what the layout was made from
    std::string text, font;
    float fontSize = 0, lineSpacing = 0, width = 0, pixelsPerUnit = 0;
    bool wraps = false;
  };
  mutable Key m_Key;
  mutable std::vector<Piece> m_Pieces;
  mutable std::shared_ptr<Texture> m_Texture;
  mutable Vector2 m_Size;
};

// A text in the world.
class TextRenderer : public Renderer, public TextBlock {
  COMPONENT(TextRenderer, Renderer);

 public:
  Color color = Color::White;
  float width = 0;                   // units, about the object; 0: lines are as long as they are

  TextRenderer() { fontSize = 1; }
  Vector2 TextSize() const;          // in its own units
  Bounds3 WorldBounds() const override;
  void Draw(Painter& painter) override;
};

}  // namespace platform
