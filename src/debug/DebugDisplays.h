#pragma once
// Small displays for scenes of the developers, drawn by DebugGraphics.

#include "core/time/Timer.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

class DrawGridLines : public Component {
  COMPONENT(DrawGridLines, Component);

 public:
  NESTED_ENUM_TABLE(Alignment, Center = 0, BottomLeft = 1);   // where its object is

  Vector3 GetLowerLeftDrawPoint(int squaresWide, int squaresHigh) const;   // of a grid about its object

  void OnCreate() override;
  void OnUpdate() override;

 private:
  Alignment alignment = Alignment::Center;
  Color gridColor{0, 0, 0, 0.25f};
  float gridSpacingX = 0.6f, gridSpacingY = 0.6f;
  int blocksWide = 100, blocksHigh = 100;
  bool drawSubdivisions = true;
  Color subdivisionsColor{0, 0, 0, 0.1f};
  int subdivisionsX = 2, subdivisionsY = 2;                   // of each block
};

// The triangles of the mesh on its object, each in a colour of its own.
class ShowMeshInfo : public Component {
  COMPONENT(ShowMeshInfo, Component);

 public:
  void OnStart() override;
  void OnUpdate() override;

 private:
  std::shared_ptr<Mesh> m_Mesh;
};

// How many frames a second there are, in the corner of the screen.
class FPSCounter : public Component {
  COMPONENT(FPSCounter, Component);

 public:
  const std::string& Text() const { return m_FPSText; }
  const Color& TextColor() const { return m_Color; }          // green, yellow or red

  void OnStart() override;
  void OnUpdate() override;

 private:
  UnscaledTimer m_UpdateTime;
  float m_LastUpdate = 0;
  int m_FramesInterval = 0;                                   // since then
  std::string m_FPSText;
  Color m_Color;
};

}  // namespace Talvo
