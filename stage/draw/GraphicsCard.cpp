/*
 * Asks OpenGL about the card through two helpers that call it only while Graphics is on, since
 * such calls need a connection.
 */
#include "stage/draw/GraphicsCard.h"

#include "stage/draw/Graphics.h"

#include <epoxy/gl.h>

static std::string AskForText(GLenum what)
{
    const GLubyte* const text = Graphics::IsOn() ? glGetString(what) : nullptr;
    // OpenGL may also answer null, which counts as unknown.
    return text ? reinterpret_cast<const char*>(text) : "Unknown";
}

static int AskForNumber(GLenum what)
{
    // Stays 0 when OpenGL rejects the question and writes nothing.
    GLint number = 0;
    if (Graphics::IsOn()) glGetIntegerv(what, &number);
    return number;
}

std::string GraphicsCard::Name() { return AskForText(GL_RENDERER); }
std::string GraphicsCard::Vendor() { return AskForText(GL_VENDOR); }
std::string GraphicsCard::Version() { return AskForText(GL_VERSION); }
std::string GraphicsCard::ShaderVersion() { return AskForText(GL_SHADING_LANGUAGE_VERSION); }
int GraphicsCard::LargestTexture() { return AskForNumber(GL_MAX_TEXTURE_SIZE); }
int GraphicsCard::Targets() { return AskForNumber(GL_MAX_DRAW_BUFFERS); }

std::optional<int64_t> GraphicsCard::Memory()
{
    if (!Graphics::IsOn() || !epoxy_has_gl_extension("GL_NVX_gpu_memory_info")) return std::nullopt;
    // The extension counts in units of 1024 bytes. Widening comes before the shift: 8388608 (8
    // GiB) would overflow an int.
    return int64_t(AskForNumber(GL_GPU_MEMORY_INFO_DEDICATED_VIDMEM_NVX)) << 10;
}

bool GraphicsCard::Can(int version, const char* extension)
{
    return Graphics::IsOn() && (epoxy_gl_version() >= version || epoxy_has_gl_extension(extension));
}
