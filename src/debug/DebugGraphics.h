#pragma once
// Lines, shapes and words of the developers over the picture of a camera. Whoever has something to show queues it each
// frame, or once with the seconds that it shall stay:
//
//   DebugGraphics::DrawLine(Position(), target, Color::White);
//
// They are seen while a DebugGraphics is on the camera's object, and forgotten where there is none. It ends itself in a
// scene without DebugOptions.

#include "core/Game.h"
#include "platform/drawing/Material.h"
#include "platform/drawing/Mesh.h"
#include "platform/drawing/Painter.h"
#include "platform/drawing/Text.h"

namespace Talvo {

class DebugGraphics : public Component, public CameraEffect {
  COMPONENT(DebugGraphics, Component);

 public:
  static constexpr int StepOrder = -890;             // what is old goes before the frame's own is queued
  static constexpr float kDefaultDottedLenght = 0.1f;
  NESTED_ENUM_TABLE(PositionType, World = 0, Screen = 1);   // on the screen: parts of it, from the top left

  static bool IsDrawing();                           // worth the trouble of queueing much

  static void DrawLine(const Vector3& start, const Vector3& end, const Color& color, float life = 0);
  static void DrawDottedLine(const Vector3& start, const Vector3& end, const Color& color,
                             float dottedLength = kDefaultDottedLenght, float life = 0);
  static void DrawLine2D(Vector2 start, Vector2 end, const Color& color, float life = 0, float width = 1);   // pixels
  static void DrawCircle(const Vector3& center, float radius, const Color& color, float life = 0);
  static void DrawQuad(const Vector3& center, float width, float height, const Color& color, float life = 0);
  static void DrawAxis(const Transform& pose, float scale = 1, float life = 0);
  static void DrawText(std::string text, const Vector3& position, const Color& color, int fontSize = 14, float life = 0,
                       PositionType type = PositionType::Screen);

  void SetMaterial(std::shared_ptr<Material> material) { m_lineMat = std::move(material); }   // tints what is no text
  void Stop() { m_texts.clear(); }

  void OnCreate() override;
  void OnUpdate() override;
  void OnCameraRendered(Painter& painter) override;

 private:
  struct DebugElement {
    Color m_color;
    float m_life = 0;                                // seconds left; each is seen in one frame at least
  };
  struct Line : DebugElement {
    Vector3 m_start, m_end;
    float m_dottedLength = 0;                        // 0: solid
  };
  struct Line2D : DebugElement {
    Vector2 m_start, m_end;
    float m_width = 1;
  };
  struct Circle : DebugElement {
    Vector3 m_center;
    float m_radius = 0;
  };
  struct Quad : DebugElement {
    Vector3 m_center;
    float m_width = 0, m_height = 0;
  };
  struct Text : DebugElement {
    std::string m_text;
    Vector3 m_position;
    int m_fontSize = 0;
    PositionType m_type = PositionType::World;
  };
  template <class F>
  static void ForEachQueue(F&& f) { f(m_lines), f(m_lines2D), f(m_circles), f(m_quads), f(m_texts); }
  template <class T>
  static void Add(std::vector<T>& queue, T element) {
    if (IsDrawing()) queue.push_back(std::move(element));
  }

  // A text of the last frame that is drawn again needs no new letters.
  struct Label : TextBlock {
    void Draw(Painter& painter, const Text& content, const Vector3& topLeft, float pixel);
  };

  void AddSegment(const Vector3& start, const Vector3& end, const Color& color, float pixels = 1);
  void AddLine(const Line& line);
  void AddCircle(const Circle& circle);
  void AddQuad(const Quad& quad);

  static inline Ref<DebugGraphics> s_Drawing;        // the last one that was created
  static inline std::vector<Line> m_lines;
  static inline std::vector<Line2D> m_lines2D;
  static inline std::vector<Circle> m_circles;
  static inline std::vector<Quad> m_quads;
  static inline std::vector<Text> m_texts;

  std::shared_ptr<Material> m_lineMat;
  Mesh m_Mesh;                                       // of all that is no text
  std::vector<Label> m_Labels;                       // one a text, in their order
};

// The latest values of something, as a line on the screen.
class DebugLineGraph {
 public:
  Color m_Color;
  int m_BufferSize = 200;                            // below 2 it keeps none
  float m_LineWidth = 1;
  float m_MaxValue = 10;                             // at the top
  Rect m_Rect{0, 0.5f, 1, 1};                        // parts of the screen, from the top left

  DebugLineGraph();
  void UpdateValue(float newValue);                  // once a frame: draws it too
  const std::vector<float>& Values() const { return m_Buffer; }

 private:
  std::vector<float> m_Buffer;
};

}  // namespace Talvo
