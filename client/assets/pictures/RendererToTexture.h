#pragma once

#include "base/Task.h"
#include "stage/draw/Picture.h"

/// Takes a small picture of what the Picture of its object shows, and hands it to another.
///
///     co_await capture.RenderToTexture();
///     capture.SetRenderTexture();
class RendererToTexture : public Kind<RendererToTexture> {
public:
    static constexpr int SIZE = 32; // pixels to each side, whatever its form

    Ref<Picture> AdditionalSpriteRenderer;
    FIELDS_OF(RendererToTexture, AdditionalSpriteRenderer)

    /// When everything has moved in this frame. Nothing is taken without a way to draw.
    Task<> RenderToTexture();
    /// The other shows what was taken last, stretched to the size that the original had.
    void SetRenderTexture();

private:
    std::shared_ptr<Texture> renderTexture;
    Vec2 takenSize;
};
