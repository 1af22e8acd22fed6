/*
 * Three independent components that hand their lines or text to DebugGraphics again on every
 * update. The grid and the mesh display first ask whether anything is being drawn and otherwise
 * skip the work. The frame counter measures over intervals of unscaled time and shows its last
 * result in between.
 */
#include "debug/DebugDisplays.h"

#include "core/Colors.h"
#include "core/boot/MainManager.h"
#include "debug/DebugGraphics.h"
#include "debug/DebugOptions.h"
#include "platform/drawing/Screen.h"

namespace Talvo {

constexpr float RefreshSeconds = 0.5f;
constexpr float GoodFrames = 55, FairFrames = 45;   // a second
constexpr Vector2 FPSPlace{10, 10};                 // pixels from the top left
constexpr int FPSFontSize = 17;

FIELDS(DrawGridLines, alignment, gridColor, gridSpacingX, gridSpacingY, blocksWide, blocksHigh, drawSubdivisions,
       subdivisionsColor, subdivisionsX, subdivisionsY);
FIELDS(ShowMeshInfo);
FIELDS(FPSCounter);

// --- the grid ----------------------------------------------------------------------------------------------------

void DrawGridLines::OnCreate() {
  Object().tag = "EditorOnly";
  Object().SetLayer(5);
}

// Goes back half the grid's size from the object: 100 squares of 0.6 are 60 wide, so the corner
// lies 30 to the left.
Vector3 DrawGridLines::GetLowerLeftDrawPoint(int squaresWide, int squaresHigh) const {
  return {Position().x - static_cast<float>(squaresWide) * gridSpacingX / 2,
          Position().y - static_cast<float>(squaresHigh) * gridSpacingY / 2};
}

void DrawGridLines::OnUpdate() {
  if (!DebugGraphics::IsDrawing()) return;
  const Vector3 origin = alignment == Alignment::Center ? GetLowerLeftDrawPoint(blocksWide, blocksHigh) : Position();
  const Vector3 right(static_cast<float>(blocksWide) * gridSpacingX, 0), up(0, static_cast<float>(blocksHigh) * gridSpacingY);
  // Draws one line more than there are cells, to close the far edge: 100 blocks of 2 subdivisions
  // take 201 lines. They are spread over side, and each runs the length of along.
  auto lines = [&](int blocks, int subdivisions, const Vector3& side, const Vector3& along, const Color& color) {
    const int count = blocks * subdivisions;
    for (int i = 0; i <= count; ++i) {
      // A fraction of the whole side puts the last line exactly on the edge, without summed
      // rounding errors. With no blocks the single line lies at the origin, and the division by
      // zero is avoided.
      const Vector3 start = origin + (count > 0 ? side * (static_cast<float>(i) / static_cast<float>(count)) : Vector3());
      DebugGraphics::DrawLine(start, start + along, color);
    }
  };
  if (drawSubdivisions) {
    if (subdivisionsY > 0) lines(blocksHigh, subdivisionsY, up, right, subdivisionsColor);
    if (subdivisionsX > 0) lines(blocksWide, subdivisionsX, right, up, subdivisionsColor);
  }
  lines(blocksHigh, 1, up, right, gridColor);
  lines(blocksWide, 1, right, up, gridColor);
}

// --- a mesh ------------------------------------------------------------------------------------------------------

void ShowMeshInfo::OnStart() {
  // Fetched once, so a different mesh given to the filter later is not followed.
  if (const MeshFilter* filter = GetComponent<MeshFilter>()) m_Mesh = filter->mesh;
}

void ShowMeshInfo::OnUpdate() {
  if (!m_Mesh || !DebugGraphics::IsDrawing()) return;
  const std::vector<int>& corners = m_Mesh->triangles;
  // Three indices make a triangle; an incomplete group at the end is passed over.
  for (std::size_t k = 0; k + 2 < corners.size(); k += 3) {
    const Color color = Colors::ColorMap(static_cast<float>(k / 3) / static_cast<float>(corners.size() / 3));
    auto corner = [&](std::size_t i) {
      // The remainder turns corner 3 into corner 0, which closes the triangle.
      return Object().TransformPoint(m_Mesh->vertices[static_cast<std::size_t>(corners[k + i % 3])]);
    };
    for (std::size_t i = 0; i < 3; ++i) DebugGraphics::DrawLine(corner(i), corner(i + 1), color);
  }
}

// --- the frame rate ----------------------------------------------------------------------------------------------

void FPSCounter::OnStart() {
  m_LastUpdate = Utils::UnscaledTime;
  m_UpdateTime.Start(RefreshSeconds);
  // Switches off the frame rate display of the debug options while this one is in use.
  if (DebugOptions* options = MainManager::DebugOptions()) options->Engine.ApplicationAndStats.ShowFPS = false;
}

void FPSCounter::OnUpdate() {
  // Frames in which no unscaled time passes are not counted, but the text is still drawn.
  if (Utils::UnscaledDeltaTime > 0) {
    ++m_FramesInterval;
    if (m_UpdateTime.IsElapsed()) {
      m_UpdateTime.Start(RefreshSeconds);
      // Divides by the time that really passed, since the timer is noticed a little late: 30
      // frames in 0.52 seconds give 57.7, shown as 58. The colour goes by the unrounded rate, so
      // 54.6 reads 55 but is yellow.
      const float fps = static_cast<float>(m_FramesInterval) / (Utils::UnscaledTime - m_LastUpdate);
      m_FPSText = std::to_string(RoundToInt(fps));
      m_Color = fps >= GoodFrames ? Color(0, 1, 0) : fps >= FairFrames ? Color(1, 1, 0) : Color(1, 0, 0);
      m_LastUpdate = Utils::UnscaledTime;
      m_FramesInterval = 0;
    }
  }
  // Turns pixels into parts of the screen, so the distance from the corner stays the same at every
  // resolution.
  const Vector2 place(FPSPlace.x / static_cast<float>(Screen::Width()), FPSPlace.y / static_cast<float>(Screen::Height()));
  DebugGraphics::DrawText(m_FPSText, place, m_Color, FPSFontSize);
}

}  // namespace Talvo
