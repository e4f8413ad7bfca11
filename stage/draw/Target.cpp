/*
 * Wraps a texture in a framebuffer so that it can be drawn into. When smooth, drawing goes to a
 * second framebuffer with several samples for each pixel, and End resolves it into the texture.
 * Begin notes the framebuffer and viewport in use and End restores them, so the two belong in
 * pairs, and one target can be drawn within another's pair.
 */
#include "stage/draw/Target.h"

#include "base/Journal.h"
#include "stage/draw/Graphics.h"

#include <epoxy/gl.h>

constexpr int SAMPLES = 2;

std::unique_ptr<Target> Target::Make(int width, int height, bool smooth)
{
    // Errors left by earlier calls are taken out first, or the check below would blame them on
    // this target.
    while (glGetError() != GL_NO_ERROR) {
    }
    std::unique_ptr<Target> target(new Target(width, height, smooth));
    glBindFramebuffer(GL_FRAMEBUFFER, smooth ? target->smoothFrame : target->frame);
    const GLenum status = glCheckFramebufferStatus(GL_FRAMEBUFFER);
    // Leaves the window's framebuffer bound, whatever was bound before.
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    if (status == GL_FRAMEBUFFER_COMPLETE && glGetError() == GL_NO_ERROR) return target;
    Journal::Warning(Format("Failed to create RenderTexture of {0} x {1} with {2} samples", width, height, smooth ? SAMPLES : 1));
    return nullptr;
}

Target::Target(int width, int height, bool smooth) : picture(Texture::Make(Pixels(width, height)))
{
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture->Id(), 0);
    if (smooth) {
        glGenRenderbuffers(1, &smoothPicture);
        glBindRenderbuffer(GL_RENDERBUFFER, smoothPicture);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, SAMPLES, GL_RGBA8, width, height);
        glGenFramebuffers(1, &smoothFrame);
        glBindFramebuffer(GL_FRAMEBUFFER, smoothFrame);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, smoothPicture);
    }
}

Target::~Target()
{
    if (!Graphics::IsOn()) return;
    // Without smoothing the other two names are 0, which OpenGL skips when deleting.
    glDeleteFramebuffers(1, &frame);
    glDeleteFramebuffers(1, &smoothFrame);
    glDeleteRenderbuffers(1, &smoothPicture);
}

void Target::Begin(Color background)
{
    // before[0] takes the framebuffer, before[1] to before[4] the viewport's x, y, width and
    // height.
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, before);
    glGetIntegerv(GL_VIEWPORT, before + 1);
    glBindFramebuffer(GL_FRAMEBUFFER, smoothFrame ? smoothFrame : frame);
    glViewport(0, 0, Width(), Height());
    // The picture holds multiplied colours, so white at alpha 0.5 clears to 0.5 in all four
    // channels.
    glClearColor(background.r * background.a, background.g * background.a, background.b * background.a, background.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

const std::shared_ptr<Texture>& Target::End()
{
    if (smoothFrame) {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, smoothFrame);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame);
        // Both rectangles have the same size, as OpenGL demands when it resolves samples.
        glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(before[0]));
    glViewport(before[1], before[2], before[3], before[4]);
    return picture;
}

void Target::CopyToWindow() const
{
    // Reads the plain frame, never the smooth one, so End has to come first.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, Width(), Height(), 0, Height(), Width(), 0, GL_COLOR_BUFFER_BIT,
                      GL_NEAREST); // its first row is the upper
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}
