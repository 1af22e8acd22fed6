/*
 * Collects shapes and texts from static calls in queues, and turns them into triangles once the
 * camera has rendered. Lines, circles and quads share one mesh and one draw call, while texts are
 * laid out as labels on a plane just before the camera. Each element carries a remaining life that
 * OnUpdate runs down. A separate graph class keeps recent values and queues them as screen lines.
 */
#include "debug/DebugGraphics.h"

#include "core/Colors.h"
#include "core/TransformExtensions.h"
#include "core/boot/MainManager.h"
#include "debug/DebugOptions.h"
#include "platform/drawing/Camera.h"

namespace Talvo {

FIELDS(DebugGraphics, m_lineMat);

bool DebugGraphics::IsDrawing() { return s_Drawing && s_Drawing->IsActiveAndEnabled(); }

// --- the queues --------------------------------------------------------------------------------------------------

void DebugGraphics::DrawLine(const Vector3& start, const Vector3& end, const Color& color, float life) {
  // A dash length of 0 stands for a solid line.
  DrawDottedLine(start, end, color, 0, life);
}
void DebugGraphics::DrawDottedLine(const Vector3& start, const Vector3& end, const Color& color, float dottedLength,
                                   float life) {
  Add(m_lines, {{color, life}, start, end, dottedLength});
}
void DebugGraphics::DrawLine2D(Vector2 start, Vector2 end, const Color& color, float life, float width) {
  Add(m_lines2D, {{color, life}, start, end, width});
}
void DebugGraphics::DrawCircle(const Vector3& center, float radius, const Color& color, float life) {
  if (radius > 0) Add(m_circles, {{color, life}, center, radius});
}
void DebugGraphics::DrawQuad(const Vector3& center, float width, float height, const Color& color, float life) {
  Add(m_quads, {{color, life}, center, width, height});
}
void DebugGraphics::DrawAxis(const Transform& pose, float scale, float life) {
  DrawLine(pose.Position(), pose.Position() + pose.Right() * scale, {1, 0, 0}, life);
  DrawLine(pose.Position(), pose.Position() + pose.Up() * scale, {0, 1, 0}, life);
}
void DebugGraphics::DrawText(std::string text, const Vector3& position, const Color& color, int fontSize, float life,
                             PositionType type) {
  Add(m_texts, {{color, life}, std::move(text), position, fontSize, type});
}

void DebugGraphics::OnCreate() {
  // Without debug options the component removes itself and s_Drawing is not set here, so IsDrawing
  // does not report it.
  if (MainManager::DebugOptions()) s_Drawing = this;
  else World::Destroy(static_cast<Component&>(*this));
}

void DebugGraphics::OnUpdate() {
  ForEachQueue([](auto& queue) {
    // An element with a life of 0 goes at the next update, even when no time has passed.
    std::erase_if(queue, [](DebugElement& element) { return (element.m_life -= Utils::DeltaTime) <= 0; });
  });
}

// --- drawing -----------------------------------------------------------------------------------------------------

// A pixel is wider in the world the farther away it is.
void DebugGraphics::AddSegment(const Vector3& start, const Vector3& end, const Color& color, float pixels) {
  const Camera& camera = *GetComponent<Camera>();
  auto point = [&](const Vector3& p) {
    // The visible height at that depth divided by the picture's height: a half view of 5 on 1000
    // rows makes a pixel 0.01 wide. The depth is held at the near plane or beyond, so a point
    // behind the camera gets no zero or negative width. Each end has its own width, and the strip
    // tapers with distance.
    const float pixel = 2 * camera.HalfView(Max(p.z - Position().z, camera.nearPlane)).y / camera.PictureSize().y;
    return StripPoint{p, pixels * pixel, color};
  };
  AddStrip(m_Mesh, std::array{point(start), point(end)});
}

void DebugGraphics::AddLine(const Line& line) {
  const Vector3 way = line.m_end - line.m_start, dash = Normalize(way) * line.m_dottedLength;
  Vector3 start = line.m_start;
  if (line.m_dottedLength > 0) {
    // A dash and its gap take two dash lengths, so a line of 10 with dashes of 1 gets 5. The cap
    // bounds the work for tiny dashes on long lines.
    const int dashes = Min(ToIntSaturated(Length(way) / (2 * line.m_dottedLength)), 1000);
    for (int i = 0; i < dashes; ++i, start += dash * 2) AddSegment(start, start + dash, line.m_color);
  }
  // For a solid line this is the whole of it; for a dotted one, what remains after the last gap.
  AddSegment(start, line.m_end, line.m_color);
}

void DebugGraphics::AddCircle(const Circle& circle) {
  constexpr int Segments = 50;
  auto point = [&](int i) {
    const float angle = 2 * Pi * static_cast<float>(i) / Segments;
    // Starts at the top and goes clockwise, in the plane; the depth of the centre is not used.
    return Vector3(Vector2(circle.m_center) + Vector2(std::sin(angle), std::cos(angle)) * circle.m_radius);
  };
  for (int i = 0; i < Segments; ++i) AddSegment(point(i), point(i + 1), circle.m_color);
}

void DebugGraphics::AddQuad(const Quad& quad) {
  // The quad is a level strip from its left to its right edge, as thick as the quad is high: width
  // 4 and height 2 give points 2 to each side, with thickness 2.
  const Vector3 center(quad.m_center.x, quad.m_center.y), half(quad.m_width / 2, 0);
  AddStrip(m_Mesh, std::array{StripPoint{center - half, quad.m_height, quad.m_color},
                              StripPoint{center + half, quad.m_height, quad.m_color}});
}

void DebugGraphics::Label::Draw(Painter& painter, const Text& content, const Vector3& topLeft, float pixel) {
  text = content.m_text;
  fontSize = static_cast<float>(content.m_fontSize) * pixel;
  alignment = TextAlignment::Left;
  place = TextPlace::Top;
  LayOut(0, 1 / pixel);
  auto draw = [&](const Vector3& at, const Color& color) {
    ForEachPiece({at.x, at.y, 0, 0}, color, [&](Triangles triangles) {
      // These corners replace the vertices that the piece points to, so they must live until the
      // painter has drawn it.
      std::array<Vector3, 4> corners;
      for (std::size_t i = 0; i < corners.size(); ++i) corners[i] = WithZ(triangles.vertices[i], at.z);
      triangles.vertices = corners;
      painter.Draw(triangles, nullptr);
    });
  };
  // Drawn first and one pixel to the right and down, so that the text itself covers it.
  draw(topLeft + Vector3(pixel, -pixel), Colors::Black);   // its shadow
  draw(topLeft, content.m_color);
}

void DebugGraphics::OnCameraRendered(Painter& painter) {
  const DebugOptions* options = MainManager::DebugOptions();
  const Camera* camera = GetComponent<Camera>();
  if (!camera || !options || !options->Engine.ApplicationAndStats.DebugGraphics)
    return ForEachQueue([](auto& queue) { queue.clear(); });

  m_Mesh.Clear();
  for (const Line& line : m_lines) AddLine(line);
  for (const Circle& circle : m_circles) AddCircle(circle);
  for (const Quad& quad : m_quads) AddQuad(quad);
  // Everything given in screen parts lies on this plane, one unit ahead of the camera. The pixel
  // size for texts is taken at the same distance of 1, and the two must change together.
  const float glass = Position().z + 1;
  // Callers count y from the top and the viewport from the bottom, so part (0, 0) becomes (0, 1).
  auto onGlass = [&](Vector2 part) { return camera->ViewportToWorld({part.x, 1 - part.y}, glass); };
  for (const Line2D& line : m_lines2D)
    AddSegment(onGlass(line.m_start), onGlass(line.m_end), line.m_color, line.m_width);

  static const int ColorId = PropertyId("_Color");
  const bool isTinted = m_lineMat && m_lineMat->Has(ColorId);
  painter.Draw({.vertices = m_Mesh.vertices, .colors = m_Mesh.colors, .indices = m_Mesh.triangles,
                .tint = isTinted ? m_lineMat->GetColor(ColorId) : Color::White}, nullptr);

  // Labels are reused by position and their number never shrinks; Draw sets text, size and
  // alignment afresh each time.
  if (m_Labels.size() < m_texts.size()) m_Labels.resize(m_texts.size());
  const float pixel = 2 * camera->HalfView(1).y / camera->PictureSize().y;
  for (std::size_t i = 0; i < m_texts.size(); ++i) {
    const Text& text = m_texts[i];
    Vector2 part(text.m_position);
    if (text.m_type == PositionType::World) {
      const Vector3 seen = camera->WorldToViewport(text.m_position);
      // A point nearer than the near plane or behind the camera has no sensible place on the
      // screen.
      if (seen.z < camera->nearPlane) continue;
      part = {seen.x, 1 - seen.y};
    }
    m_Labels[i].Draw(painter, text, onGlass(part), pixel);
  }
}

// --- a graph -----------------------------------------------------------------------------------------------------

DebugLineGraph::DebugLineGraph() : m_Color(Colors::Azure) {}

void DebugLineGraph::UpdateValue(float newValue) {
  // Two values are the least that make a line; a size of 1 would also divide by zero below.
  if (m_BufferSize < 2) return m_Buffer.clear();
  const auto size = static_cast<std::size_t>(m_BufferSize);
  // Keeps the newest values and leaves room for one. If the size was lowered to 4 while 6 are
  // held, 3 go and 3 stay. This goes on while nothing is drawn, so the history is there when
  // drawing begins.
  if (m_Buffer.size() >= size) m_Buffer.erase(m_Buffer.begin(), m_Buffer.end() - static_cast<std::ptrdiff_t>(size - 1));
  m_Buffer.push_back(newValue);
  if (!DebugGraphics::IsDrawing()) return;
  auto point = [&](std::size_t i) {
    // The width is shared out by full size, so a graph still filling grows from the left. The
    // largest value lies at the top edge and 0 at the bottom; values outside that range leave the
    // rectangle.
    return Vector2(m_Rect.x + m_Rect.width * static_cast<float>(i) / static_cast<float>(size - 1),
                   m_Rect.yMax() - m_Rect.height * m_Buffer[i] / m_MaxValue);
  };
  for (std::size_t i = 1; i < m_Buffer.size(); ++i) DebugGraphics::DrawLine2D(point(i - 1), point(i), m_Color, 0, m_LineWidth);
}

}  // namespace Talvo
