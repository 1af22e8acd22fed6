#include "platform/Graphics.h"
#include "platform/Layers.h"
#include "platform/Physics.h"
namespace platform {
__attribute__((weak)) void Physics::OnMoved(SceneObject&) {}
__attribute__((weak)) void Physics::Step() {}
__attribute__((weak)) void Physics::Reset() {}
__attribute__((weak)) void Graphics::Render() {}
__attribute__((weak)) int Layers::NumberOf(std::string_view) { return -1; }
}
