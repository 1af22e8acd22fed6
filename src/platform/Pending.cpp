/*
 * Supplies an empty weak Render, which a strong definition replaces at link time.
 */
#include "platform/Graphics.h"
namespace platform {
__attribute__((weak)) void Graphics::Render() {}
}
